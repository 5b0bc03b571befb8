/*
 * Follows the hero's run with the guild's supply cart. The run itself is two fields, the cart's
 * record and the deadline, which SetGuildSupplySupport fills and UpdateGuildSupplySupportState
 * clears; the deadline alone decides the state. The day's start count lives on the guild, because
 * one member's start counts for the others too. Accepting stores the count and the run, and
 * completing or failing clears the run but leaves the count.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Has no value for a finished run: afterwards the state is None again, and the guild's start count
/// is what prevents another.
/// </summary>
public enum EnGuildSupplySupportState { None, Accepted }

// The guild's supply cart, driven against the clock. The guild keeps track of how often it went out today.
public partial class CsGuildManager
{
    /// <summary>Where the cart was left.</summary>
    CsGuildSupplySupportQuestPlay? m_csGuildSupplySupportQuestPlay;

    /// <summary>When the time is up, in <see cref="Time.Real"/>; 0 if no run is in progress.</summary>
    float m_flGuildSupplySupportQuestRemainingTime;

    public event Delegate? EventUpdateSupplySupportState;
    public event Delegate<PDGuildSupplySupportQuestCartInstance>? EventGuildSupplySupportQuestAccept;
    /// <summary>
    /// The hero's own run was completed: whether he gained a level, then the experience acquired.
    /// EventGuildSupplySupportQuestCompleted has the same shape but is for another member's cart.
    /// </summary>
    public event Delegate<bool, long>? EventGuildSupplySupportQuestComplete;
    public event Delegate? EventGuildSupplySupportQuestStarted;
    public event Delegate<bool, long>? EventGuildSupplySupportQuestCompleted;
    public event Delegate? EventGuildSupplySupportQuestFail;

    public static CsGuildSupplySupportQuest? GuildSupplySupportQuest => CsGameData.Instance.GuildSupplySupportQuest;

    /// <summary>
    /// Comparing a float with 0 exactly works here because 0 is assigned as a marker, not
    /// calculated. The clock doesn't end the run: with a deadline of 260 the state is still
    /// Accepted at 300, until a completion, a failure or a reset clears it.
    /// </summary>
    public EnGuildSupplySupportState GuildSupplySupportState =>
        m_flGuildSupplySupportQuestRemainingTime == 0 ? EnGuildSupplySupportState.None : EnGuildSupplySupportState.Accepted;

    /// <summary>
    /// Kept on the guild object, so it goes away with the guild: without one it reads as 0 and a
    /// write is dropped.
    /// </summary>
    public int DailyGuildSupplySupportQuestStartCount
    {
        get => m_csGuild?.DailyGuildSupplySupportQuestStartCount ?? 0;
        set => m_csGuild?.DailyGuildSupplySupportQuestStartCount = value;
    }
    public DateTime DailyGuildSupplySupportQuestStartCountDate
    {
        get => m_csGuild?.DailyGuildSupplySupportQuestStartDate ?? default;
        set => m_csGuild?.DailyGuildSupplySupportQuestStartDate = value;
    }

    /// <summary>Whether the hero can start a run now: their rank permits it, and nobody has started one today.</summary>
    public bool CanSupply =>
        m_csGuild is { DailyGuildSupplySupportQuestStartCount: 0 } && m_csGuildMemberGrade is { GuildSupplySupportQuestEnabled: true };

    /// <summary>
    /// Starts or restores a run, from an accepted request or at login; null means that there is
    /// none. Both fields change before the event, so listeners don't see a cart without a deadline.
    /// </summary>
    public void SetGuildSupplySupport(PDGuildSupplySupportQuestPlay? play)
    {
        m_csGuildSupplySupportQuestPlay = play == null ? null : new(play);
        // Turns the time left into a moment: 60 left at time 200 gives 260.
        m_flGuildSupplySupportQuestRemainingTime = play == null ? 0 : Time.Real + play.remainingTime;
        EventUpdateSupplySupportState?.Invoke();
    }

    public void UpdateGuildSupplySupportState(bool bReset)
    {
        // Both are cleared together, because the state looks at the deadline alone and a leftover
        // cart record would contradict it. Without a reset, just the event is raised.
        if (bReset)
            (m_csGuildSupplySupportQuestPlay, m_flGuildSupplySupportQuestRemainingTime) = (null, 0);
        EventUpdateSupplySupportState?.Invoke();
    }

    public void SendGuildSupplySupportQuestAccept() => Command(new GuildSupplySupportQuestAcceptCommandBody());
    public void SendGuildSupplySupportQuestComplete() => Command(new GuildSupplySupportQuestCompleteCommandBody());

    void OnEventResGuildSupplySupportQuestAccept(int nReturnCode, GuildSupplySupportQuestAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A72_ERROR_001", 5))
            return;
        (DailyGuildSupplySupportQuestStartCountDate, DailyGuildSupplySupportQuestStartCount) = (
            responseBody.date,
            responseBody.dailyGuildSupplySupportQuestStartCount
        );
        // The hero starts out on the cart. Its position is updated whenever he gets off.
        SetGuildSupplySupport(
            new()
            {
                cartInstanceId = responseBody.cartInst.instanceId,
                cartContinentId = MyHero.LocationId,
                cartPosition = responseBody.cartInst.position,
                remainingTime = responseBody.remainingTime,
            }
        );
        // Follows EventUpdateSupplySupportState, which SetGuildSupplySupport has raised. This one
        // adds the cart instance, which isn't stored here as such.
        EventGuildSupplySupportQuestAccept?.Invoke(responseBody.cartInst);
    }

    void OnEventResGuildSupplySupportQuestComplete(int nReturnCode, GuildSupplySupportQuestCompleteResponseBody responseBody)
    {
        if (!WasCompleted(nReturnCode, "A72_ERROR_002", 4))
            return;
        Earn(
            responseBody.guildContributionPoint,
            responseBody.totalGuildContributionPoint,
            responseBody.giFund,
            responseBody.giBuildingPoint
        );
        var bLevelUp = ApplyExp(responseBody.level, responseBody.exp, responseBody.maxHP, responseBody.hp);
        // Clears the run after the rewards are applied and before the completion event, so
        // listeners find the state None and the new contribution points.
        UpdateGuildSupplySupportState(true);
        EventGuildSupplySupportQuestComplete?.Invoke(bLevelUp, responseBody.acquiredExp);
    }

    /// <summary>
    /// Records that the guild's run for today has started, which makes CanSupply false once the
    /// count is above 0. The hero's own run isn't touched.
    /// </summary>
    void OnEventEvtGuildSupplySupportQuestStarted(SEBGuildSupplySupportQuestStartedEventBody eventBody)
    {
        (DailyGuildSupplySupportQuestStartCountDate, DailyGuildSupplySupportQuestStartCount) = (
            eventBody.date,
            eventBody.dailyGuildSupplySupportQuestStartCount
        );
        EventGuildSupplySupportQuestStarted?.Invoke();
    }

    /// <summary>Another member's cart arrived while the hero was there.</summary>
    void OnEventEvtGuildSupplySupportQuestCompleted(SEBGuildSupplySupportQuestCompletedEventBody eventBody)
    {
        // Passes the present Fund back in, so this call brings no new figure for it; the building
        // points are left out.
        Earn(eventBody.guildContributionPoint, eventBody.totalGuildContributionPoint, Fund);
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        // The hero's own run isn't reset, because the cart that arrived was not his.
        EventGuildSupplySupportQuestCompleted?.Invoke(bLevelUp, eventBody.acquiredExp);
    }

    void OnEventEvtGuildSupplySupportQuestFail(SEBGuildSupplySupportQuestFailEventBody eventBody)
    {
        // No rewards are given and the start count stays, so a failed run still uses up the
        // guild's start for today.
        UpdateGuildSupplySupportState(true);
        EventGuildSupplySupportQuestFail?.Invoke();
    }
}
