/*
 * These works have no button: CsOffers registers them only to know what the hero is doing. Events
 * matched by handler name, or through Hears, call Begin and End. Where a BreakOff handler exists,
 * it sends the cancel to the server before it ends the work.
 */
namespace Mrvn;

/// <summary>Reading a return scroll.</summary>
public sealed class CsWorkReturnScroll : CsWork
{
    public CsWorkReturnScroll() : base(Hub)
    {
        // Separate hubs raise events of this name. This one must also notify the server, while the
        // next only ends the work.
        ToUI.EventReturnScrollUseCancel += BreakOff;
        CsGameEventToIngame.Instance.EventReturnScrollUseCancel += End; // the server interrupts the hero
    }

    /// <summary>
    /// The field holds a moment on the Time.Real clock, not a span: 105 at time 100 gives 5
    /// seconds.
    /// </summary>
    void OnEventReturnScrollUseStart() => Begin(Say("A02_TXT_00024"), CsUIData.Instance.ReturnScrollRemainingCastTime - Time.Real);

    [Hears("EventReturnScrollUseCancel", "EventReturnScrollUseFinished")]
    void OnStopped() => End();

    /// <summary>The hero moves or dies.</summary>
    void BreakOff()
    {
        CsCommandEventManager.Instance.SendReturnScrollUseCancel();
        End();
    }
}

/// <summary>Stealing an item from a stunned monster.</summary>
public sealed class CsWorkGroggyMonsterItemSteal : CsWork
{
    public CsWorkGroggyMonsterItemSteal() : base(Hub) => ToUI.EventGroggyMonsterItemStealCancel += BreakOff;

    void OnEventGroggyMonsterItemStealStart() => Begin(Say("A17_TXT_04003"), CsGameConfig.Instance.MonsterStealDuration);

    [Hears("EventGroggyMonsterItemStealCancel", "EventGroggyMonsterItemStealFinished")]
    void OnStopped() => End();

    void BreakOff()
    {
        CsCommandEventManager.Instance.SendGroggyMonsterItemStealCancel();
        End();
    }
}

/// <summary>Waiting for a bite, repeated while there is bait.</summary>
public sealed class CsWorkFishing() : CsWork(Manager)
{
    static CsFishingQuestManager Manager => CsFishingQuestManager.Instance;

    [Hears("EventFishingStart")]
    void Cast()
    {
        // With 10 casts in the quest and 3 in the manager, the text gets 7.
        if (Data.FishingQuest is { } quest)
            Begin(Say("A46_TXT_01001", quest.CastingCount - Manager.CastingCount), quest.CastingInterval);
    }

    void OnEventFishingCastingCompleted()
    {
        // Each completed cast restarts the gauge until Fishing is false.
        if (Manager.Fishing)
            Cast();
        else
            End();
    }

    [Hears("EventFishingCanceled", "EventMyHeroFishingCanceled")]
    void OnStopped() => End();
}
