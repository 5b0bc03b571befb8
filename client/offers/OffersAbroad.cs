/*
 * Each class turns its manager's events into an offer for the button. CsOffers creates them by
 * reflection, so they need parameterless constructors, and it passes a press on to Accept, which
 * only asks the manager to start. The gauge begins later, when the manager's own event reaches the
 * handler that calls Begin; other events or states call End. Handlers are matched to events by
 * name or through Hears, so renaming one breaks the link.
 */
namespace Mrvn;

// What quests have heroes do in other nations.

/// <summary>An NPC whose pockets hold letters. The panel shows the search itself, so there is no gauge.</summary>
public sealed class CsOfferSecretLetter() : CsOffer(EnInteraction.SecretLetter, Manager)
{
    static CsSecretLetterQuestManager Manager => CsSecretLetterQuestManager.Instance;

    public override string Icon => "GUI/MainUI/ico_speak";
    public override void Accept() => Manager.StartSecretLetterPickStart();

    /// <summary>In the other nations, the same person carries nothing for this hero.</summary>
    protected override bool IsAsked =>
        Manager.SecretLetterState is EnSecretLetterState.Accepted or EnSecretLetterState.Executed
        && Data.MyHeroInfo?.InitEntranceLocationParam == Manager.TargetNationId;

    void OnEventInteractionArea(bool bEnter) => Near(bEnter);
    /// <summary>
    /// Zero seconds put the end at the present moment, so IsRunning is false at once. EventBegin
    /// still fires and makes CsOffers replace whatever work it held.
    /// </summary>
    void OnEventSecretLetterPickStart() => Begin("", 0);

    [Hears("EventSecretLetterPickCompleted", "EventSecretLetterPickCanceled", "EventMyHeroSecretLetterPickCanceled")]
    void OnStopped() => End();
}

/// <summary>A heap of boxes.</summary>
public sealed class CsOfferMysteryBox() : CsOffer(EnInteraction.MysteryBox, Manager)
{
    static CsMysteryBoxQuestManager Manager => CsMysteryBoxQuestManager.Instance;

    public override void Accept() => Manager.StartMysteryBoxPickStart();

    /// <summary>
    /// The nation only matters once the state is Executed; while it is Accepted, the hero may be
    /// anywhere.
    /// </summary>
    protected override bool IsAsked =>
        Manager.MysteryBoxState == EnMysteryBoxState.Accepted || (Manager.MysteryBoxState == EnMysteryBoxState.Executed && IsAbroad);

    void OnEventInteractionArea(bool bEnter) => Near(bEnter);
    /// <summary>
    /// A PickCount of 2 puts 3 into the text. Without quest data the duration is 0.
    /// </summary>
    void OnEventMysteryBoxPickStart() => Begin(Say("A51_TXT_01001", Manager.PickCount + 1), Data.MysteryBoxQuest?.InteractionDuration ?? 0);

    [Hears("EventMysteryBoxPickCompleted", "EventMysteryBoxPickCanceled", "EventMyHeroMysteryBoxPickCancel")]
    void OnStopped() => End();
}

/// <summary>Something to set on fire.</summary>
public sealed class CsOfferDimensionRaid() : CsOffer(EnInteraction.DimensionRaid, Manager)
{
    static CsDimensionRaidQuestManager Manager => CsDimensionRaidQuestManager.Instance;

    public override string Icon => "GUI/MainUI/ico_interaction_fire";
    public override void Accept() => Manager.StartDimensionRaidInteractionStart();

    protected override bool IsAsked => Manager.DimensionRaidState == EnDimensionRaidState.Accepted && IsAbroad;

    void OnEventInteractionArea(bool bEnter) => Near(bEnter);

    void OnEventDimensionRaidInteractionStart() =>
        Begin(
            Data.DimensionRaidQuest?.GetDimensionRaidQuestStep(Manager.Step)?.TargetInteractionText,
            Data.DimensionRaidQuest?.TargetInteractionDuration ?? 0
        );

    /// <summary>
    /// A cancel leaves Near alone; here only the area event and completion change it.
    /// </summary>
    [Hears("EventMyHeroDimensionRaidInteractionCancel", "EventDimensionRaidInteractionCanceled")]
    void OnStopped() => End();

    // It can only be burned once.
    void OnEventDimensionRaidInteractionCompleted()
    {
        End();
        Near(false);
    }
}

/// <summary>A spot from which to taunt a whole nation.</summary>
public sealed class CsOfferTrueHero() : CsOffer(EnInteraction.TrueHeroQuest, Manager)
{
    static CsTrueHeroQuestManager Manager => CsTrueHeroQuestManager.Instance;

    public override string Icon => "GUI/MainUI/ico_interaction_provoke";
    public override void Accept() => Manager.MyHeroTrueHeroQuestInteractionStart();

    void OnEventChangeInteractionState(EnInteractionState enInteractionState)
    {
        // ViewButton leads to Near(true) and End, interacting to Near(false) and Begin, any other
        // state to Near(false) and End. End may thus run when nothing has begun, which merely sets
        // the end time to 0.
        Near(enInteractionState == EnInteractionState.ViewButton);
        if (enInteractionState == EnInteractionState.interacting)
            Begin(Manager.TrueHeroQuest?.TargetObjectInteractionText, Manager.TrueHeroQuest?.TargetObjectInteractionDuration ?? 0);
        else
            End();
    }
}
