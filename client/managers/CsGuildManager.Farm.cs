/*
 * Runs the guild's farm quest from accepting it to completing or abandoning it. The quest state
 * isn't stored but worked out from the quest held, the number of starts today and the daily limit,
 * so whatever changes these has to raise EventUpdateFarmQuestState afterwards; Hold and
 * UpdateGuildFarmQuestState do that. Work on the farm is a step of its own: m_bInteraction is set
 * by the start response and cleared when the work is completed or cancelled. Interaction and
 * GuildInteractionCancel also cover the altar's spell.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Accepted means that the work is still to be done, Executed that the quest can be handed in.
/// Competed means that no quest is held and none can be started today, even if the last one was
/// abandoned.
/// </summary>
public enum EnGuildFarmQuestState { None, Accepted, Executed, Competed }

// The farm on the guild's island.
public partial class CsGuildManager
{
    /// <summary>
    /// Counts starts, not completions: it is updated when a quest is accepted, so abandoning one
    /// doesn't give the start back.
    /// </summary>
    [Daily] int m_nDailyGuildFarmQuestStartCount;
    [Daily] DateTime m_dtGuildFarmQuestStartCountDate;
    CsHeroGuildFarmQuest? m_csHeroGuildFarmQuest;

    /// <summary>Whether the hero is working on the farm.</summary>
    [As(null)] bool m_bInteraction;

    public event Delegate? EventUpdateFarmQuestState;
    public event Delegate<bool>? EventFarmInteractionArea;
    public event Delegate<PDHeroGuildFarmQuest>? EventGuildFarmQuestAccept;
    public event Delegate? EventGuildFarmQuestInteractionStart;
    public event Delegate? EventMyHeroGuildFarmQuestInteractionCancel;
    public event Delegate? EventGuildFarmQuestInteractionCompleted;
    public event Delegate? EventGuildFarmQuestInteractionCanceled;
    public event Delegate<bool, long>? EventGuildFarmQuestComplete;
    public event Delegate? EventGuildFarmQuestAbandon;
    public event Delegate<Guid>? EventHeroGuildFarmQuestInteractionStarted;
    public event Delegate<Guid>? EventHeroGuildFarmQuestInteractionCompleted;
    public event Delegate<Guid>? EventHeroGuildFarmQuestInteractionCanceled;

    static CsGuildFarmQuest? Farm => CsGameData.Instance.GuildFarmQuest;

    /// <summary>
    /// A held quest decides first, whatever the count. With a limit of 1, a hero without a quest is
    /// at None before the first start and at Competed after it. Without farm data the comparison
    /// with null is false, which also gives Competed.
    /// </summary>
    public EnGuildFarmQuestState GuildFarmQuestState =>
        m_csHeroGuildFarmQuest is { } quest
            ? quest.IsObjectiveCompleted
                ? EnGuildFarmQuestState.Executed
                : EnGuildFarmQuestState.Accepted
        : m_nDailyGuildFarmQuestStartCount < Farm?.LimitCount ? EnGuildFarmQuestState.None : EnGuildFarmQuestState.Competed;

    /// <summary>The hero is working on the farm or casting the altar's spell, and shouldn't be sent elsewhere.</summary>
    public bool Interaction => m_bInteraction || m_bSpellInjection;

    /// <summary>
    /// The count is set before Hold, because Hold raises an event whose listeners may read
    /// GuildFarmQuestState. Work in progress isn't carried over.
    /// </summary>
    public void SetGuildFarmQuestInfo(PDHeroGuildFarmQuest? heroGuildFarmQuest, int nDailyGuildFarmQuestStartCount, DateTime dtDate)
    {
        (m_nDailyGuildFarmQuestStartCount, m_dtGuildFarmQuestStartCountDate, m_bInteraction) = (
            nDailyGuildFarmQuestStartCount,
            dtDate,
            false
        );
        Hold(heroGuildFarmQuest);
    }

    /// <summary>
    /// Replaces the quest and announces the change. Null means that the hero has none.
    /// </summary>
    void Hold(PDHeroGuildFarmQuest? quest)
    {
        m_csHeroGuildFarmQuest = quest == null ? null : new(quest);
        UpdateGuildFarmQuestState(false);
    }

    /// <summary>
    /// Raises the event in either case; true drops the quest first. The count is left alone, so the
    /// state then becomes None or Competed.
    /// </summary>
    public void UpdateGuildFarmQuestState(bool bReset)
    {
        if (bReset)
            m_csHeroGuildFarmQuest = null;
        EventUpdateFarmQuestState?.Invoke();
    }

    /// <summary>
    /// True only while the work is still to be done. Missing farm or NPC data gives false, since
    /// null equals no id.
    /// </summary>
    public bool IsGuildFarmQuestInteractionNpc(int nNpcId) =>
        GuildFarmQuestState == EnGuildFarmQuestState.Accepted && Farm?.TargetGuildTerritoryNpc?.NpcId == nNpcId;

    /// <summary>Called when the hero reaches or leaves the farm's beds.</summary>
    public void FarmInteractionArea(bool bEnter) => EventFarmInteractionArea?.Invoke(bEnter);
    public void FarmInteraction() => SendGuildFarmQuestInteractionStart();

    public void SendGuildFarmQuestAccept() => Command(new GuildFarmQuestAcceptCommandBody());
    public void SendGuildFarmQuestInteractionStart() => Command(new GuildFarmQuestInteractionStartCommandBody());
    public void SendGuildFarmQuestComplete() => Command(new GuildFarmQuestCompleteCommandBody());
    public void SendGuildFarmQuestAbandon() => Command(new GuildFarmQuestAbandonCommandBody());

    /// <summary>Cancels the work in progress.</summary>
    public void GuildInteractionCancel()
    {
        // Cancels one thing at most, the farm work first. If the hero is doing neither, nothing is
        // sent.
        if (m_bInteraction)
            SendGuildFarmQuestInteractionCancel();
        else if (m_bSpellInjection)
            SendGuildAltarSpellInteractionMissionCancel();
    }

    public void SendGuildFarmQuestInteractionCancel()
    {
        // Cleared before the server is told, so that its canceled event finds the flag down and is
        // ignored.
        m_bInteraction = false;
        Tell(new CEBGuildFarmQuestInteractionCancelEventBody());
        EventMyHeroGuildFarmQuestInteractionCancel?.Invoke();
    }

    /// <summary>Whether a quest was completed. The quest board shows the known refusals and stops auto-play.</summary>
    bool WasCompleted(int nReturnCode, string strKey, int nKnown)
    {
        // Known refusals are numbered from 101. With nKnown at 2, codes 101 and 102 go to the
        // quest board, while 0, 100 and 103 are left to Succeeded, which also decides about
        // success.
        if (nReturnCode <= 100 || nReturnCode > 100 + nKnown)
            return Succeeded(nReturnCode, strKey, nKnown);
        CsGameEventUIToUI.Instance.OnEventQuestCompltedError(FailureText(nReturnCode, strKey, nKnown)!);
        return false;
    }

    void OnEventResGuildFarmQuestAccept(int nReturnCode, GuildFarmQuestAcceptResponseBody responseBody)
    {
        const int nUntold = 102;
        // This code is tested first so that it ends the handler without a message. Succeeded would
        // otherwise report it as a failure.
        if (nReturnCode == nUntold || !Succeeded(nReturnCode, "A58_ERROR_0024", 1))
            return;
        (m_dtGuildFarmQuestStartCountDate, m_nDailyGuildFarmQuestStartCount) = (responseBody.date, responseBody.dailyStartCount);
        // Comes after the count and its date, because it raises EventUpdateFarmQuestState.
        // Listeners of that event run before those of EventGuildFarmQuestAccept.
        Hold(responseBody.quest);
        EventGuildFarmQuestAccept?.Invoke(responseBody.quest);
    }

    void OnEventResGuildFarmQuestInteractionStart(int nReturnCode, GuildFarmQuestInteractionStartResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0025", 6))
            return;
        m_bInteraction = true;
        EventGuildFarmQuestInteractionStart?.Invoke();
    }

    void OnEventResGuildFarmQuestComplete(int nReturnCode, GuildFarmQuestCompleteResponseBody responseBody)
    {
        if (!WasCompleted(nReturnCode, "A58_ERROR_0026", 2))
            return;
        MergeRewards(responseBody.changedInventorySlots);
        // The present Fund is passed back in, so this quest leaves it as it is; completing the
        // altar brings a new value instead.
        Earn(responseBody.guildContributionPoint, responseBody.totalGuildContributionPoint, Fund, responseBody.giBuildingPoint);
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHp, responseBody.hp);
        // Drops the quest after the rewards are booked, so listeners to either event below see the
        // hero's new level and items.
        UpdateGuildFarmQuestState(true);
        EventGuildFarmQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp);
    }

    void OnEventResGuildFarmQuestAbandon(int nReturnCode, GuildFarmQuestAbandonResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0030", 1))
            return;
        UpdateGuildFarmQuestState(true);
        EventGuildFarmQuestAbandon?.Invoke();
    }

    void OnEventEvtGuildFarmQuestInteractionCompleted(SEBGuildFarmQuestInteractionCompletedEventBody eventBody)
    {
        m_bInteraction = false;
        // Raised while the quest still counts as Accepted. The change to Executed follows with
        // Hold, which raises its own event.
        EventGuildFarmQuestInteractionCompleted?.Invoke();
        // Without this check, a late event would bring back a quest that the hero no longer has.
        // The replacement sets only the completed mark, which is what GuildFarmQuestState reads.
        if (m_csHeroGuildFarmQuest != null)
            Hold(new PDHeroGuildFarmQuest { isObjectiveCompleted = true });
    }

    /// <summary>Ignored if the hero cancelled the work: the player knows, and the hero may already be on the way elsewhere.</summary>
    void OnEventEvtGuildFarmQuestInteractionCanceled(SEBGuildFarmQuestInteractionCanceledEventBody eventBody)
    {
        if (!m_bInteraction)
            return;
        m_bInteraction = false;
        EventGuildFarmQuestInteractionCanceled?.Invoke();
    }

    /// <summary>
    /// These three pass on the hero's id and don't touch m_bInteraction, which is about the
    /// player's own work.
    /// </summary>
    void OnEventEvtHeroGuildFarmQuestInteractionStarted(SEBHeroGuildFarmQuestInteractionStartedEventBody eventBody) =>
        EventHeroGuildFarmQuestInteractionStarted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroGuildFarmQuestInteractionCanceled(SEBHeroGuildFarmQuestInteractionCanceledEventBody eventBody) =>
        EventHeroGuildFarmQuestInteractionCanceled?.Invoke(eventBody.heroId);
    void OnEventEvtHeroGuildFarmQuestInteractionCompleted(SEBHeroGuildFarmQuestInteractionCompletedEventBody eventBody) =>
        EventHeroGuildFarmQuestInteractionCompleted?.Invoke(eventBody.heroId);
}
