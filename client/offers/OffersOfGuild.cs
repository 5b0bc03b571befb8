namespace Mrvn;

/// <summary>The guild's field.</summary>
public sealed class CsOfferGuildFarm() : CsOffer(EnInteraction.GuildFarm, Manager)
{
    static CsGuildManager Manager => CsGuildManager.Instance;

    public override void Accept() => Manager.FarmInteraction();

    void OnEventFarmInteractionArea(bool bEnter) => Near(bEnter);
    void OnEventGuildFarmQuestInteractionStart() => Begin(Data.GuildFarmQuest?.InteractionText, Data.GuildFarmQuest?.InteractionDuration ?? 0);

    [Hears("EventGuildFarmQuestInteractionCanceled", "EventMyHeroGuildFarmQuestInteractionCancel")]
    void OnStopped() => End();

    void OnEventGuildFarmQuestInteractionCompleted()
    {
        End();
        Near(false);
    }
}

/// <summary>The spell at the guild's altar: one after the other, until the day's measure is full. The button only takes it up again.</summary>
public sealed class CsOfferGuildAltar() : CsOffer(EnInteraction.GuildAltarSpellInjection, Manager)
{
    static CsGuildManager Manager => CsGuildManager.Instance;
    static bool IsFull => Manager.GuildMoralPoint >= (Data.GuildAltar?.DailyHeroMaxMoralPoint ?? 0);

    public override void Accept() => Manager.SendGuildAltarSpellInjectionMissionStart();

    void OnEventGuildAltarSpellInjectionMissionStart() => Begin(Say("A68_TXT_00006"), Data.GuildAltar?.SpellInjectionDuration ?? 0);

    void OnEventGuildAltarSpellInjectionMissionCompleted()
    {
        Leave();
        if (!IsFull)
            Manager.SendGuildAltarSpellInjectionMissionStart();
    }

    [Hears("EventGuildAltarSpellInjectionMissionCanceled", "EventMyHeroGuildAltarSpellInjectionMissionCancel")]
    void OnStopped()
    {
        End();
        Near(Manager.AltarEnter);
    }

    void OnEventGuildAltarGoOut(bool bAltar)
    {
        if (!bAltar)
            Near(false);
    }

    void OnEventGuildAltarDefenseMissionStart() => Near(false);

    void OnEventGuildAltarDonate()
    {
        if (IsFull)
            Near(false);
    }

    void Leave()
    {
        End();
        Near(false);
    }
}

/// <summary>The spirit that a mission of the guild asks for. It is a thing of the continent, with an area of its own.</summary>
public sealed class CsOfferGuildMission() : CsOffer(EnInteraction.GuildMission, CsGuildManager.Instance)
{
    public override void Accept() => CsContinentObjectManager.Instance.ContinentObjectInteractionStart();

    void OnEventGuildSpiritArea(bool bEnter) => Near(bEnter);
    void OnEventGuildMissionComplete() => Near(false);

    /// <summary>Who has given up the mission right beside the spirit hears nothing more of it, not even when he leaves.</summary>
    void OnEventUpdateMissionState()
    {
        if (CsGuildManager.Instance.GuildMission is not { Type: (int)EnMissionType.GuildSpirit })
            Near(false);
    }
}
