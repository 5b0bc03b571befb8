/*
 * Tracks the hero's part in the guild altar: today's contribution, the spell being cast, the
 * monster being fought and the reward. Each activity begins with a Send method, and its flag is
 * set only when the response reports success. Donations are booked in the response, while spell
 * and defense end with a server event that clears the flag. All three book their points through
 * RaiseSpirit, which updates hero and guild together. The spell flag is also read by the farm
 * code, which treats casting as being busy.
 */
using ClientCommon;

namespace Mrvn;

// The guild altar: donations, a spell, and a monster to drive off.
public partial class CsGuildManager
{
    /// <summary>The hero's contribution to the altar today.</summary>
    [Daily] int m_nGuildMoralPoint;
    /// <summary>
    /// The day to which m_nGuildMoralPoint belongs. The two are always written together, because
    /// the number means nothing without its date.
    /// </summary>
    [Daily] DateTime m_dtGuildMoralPointDate;
    DateTime m_dtGuildAltarRewardReceivedDate;

    /// <summary>Whether the hero is at the altar.</summary>
    bool m_bAltarEnter;
    [As(null)] bool m_bSpellInjection;
    [As("IsGuildDefense")] bool m_bGuildDefense;
    /// <summary>
    /// This id and the position below are set when a defense starts and aren't cleared at its end.
    /// They mean something only while m_bGuildDefense is true.
    /// </summary>
    long m_lDefenseMonsterInstanceId;
    Vector3 m_vtDefenseMonsterPos;
    /// <summary>
    /// Assigned through the property GuildAltarDefenseMissionRemainingCoolTime, at login and when a
    /// defense starts. The end of a defense doesn't touch it.
    /// </summary>
    [Deadline] float m_flGuildAltarDefenseMissionRemainingCoolTime;

    public event Delegate<bool>? EventGuildAltarGoOut;
    public event Delegate? EventGuildAltarDonate;
    public event Delegate? EventGuildAltarRewardReceive;
    public event Delegate? EventGuildAltarSpellInjectionMissionStart;
    public event Delegate? EventMyHeroGuildAltarSpellInjectionMissionCancel;
    public event Delegate? EventGuildAltarSpellInjectionMissionCompleted;
    public event Delegate? EventGuildAltarSpellInjectionMissionCanceled;
    public event Delegate<Guid>? EventHeroGuildAltarSpellInjectionMissionStarted;
    public event Delegate<Guid>? EventHeroGuildAltarSpellInjectionMissionCompleted;
    public event Delegate<Guid>? EventHeroGuildAltarSpellInjectionMissionCanceled;
    public event Delegate? EventGuildAltarDefenseMissionStart;
    public event Delegate? EventGuildAltarDefenseMissionCompleted;
    public event Delegate? EventGuildAltarDefenseMissionFailed;
    public event Delegate<bool, long>? EventGuildAltarCompleted;

    static CsGuildAltar? Altar => CsGameData.Instance.GuildAltar;

    /// <summary>Whether the hero has reached today's limit.</summary>
    public bool IsHeroSpiritFull => m_nGuildMoralPoint >= Altar?.DailyHeroMaxMoralPoint;
    bool IsAltarFull => m_csGuild?.MoralPoint >= Altar?.DailyGuildMaxMoralPoint;

    /// <summary>A running cooldown doesn't mean that a defense is in progress: no monster survives a login.</summary>
    void SetGuildAltar(int nGuildMoralPoint, DateTime dtDate, float flRest, DateTime dtRewardReceivedDate)
    {
        (m_bAltarEnter, m_bSpellInjection, m_bGuildDefense) = (false, false, false);
        (m_nGuildMoralPoint, m_dtGuildMoralPointDate, m_dtGuildAltarRewardReceivedDate) = (nGuildMoralPoint, dtDate, dtRewardReceivedDate);
        GuildAltarDefenseMissionRemainingCoolTime = flRest;
    }

    /// <summary>
    /// Called for both directions, whatever the name says: true when the hero comes to the altar,
    /// false when the hero leaves it. Listeners get the same value.
    /// </summary>
    public void GuildAltarGoOut(bool bAltarEnter)
    {
        m_bAltarEnter = bAltarEnter;
        EventGuildAltarGoOut?.Invoke(bAltarEnter);
    }

    public bool SendGuildAltarDonate() => Command(new GuildAltarDonateCommandBody());
    public bool SendGuildAltarSpellInjectionMissionStart() => Command(new GuildAltarSpellInjectionMissionStartCommandBody());
    public bool SendGuildAltarDefenseMissionStart() => Command(new GuildAltarDefenseMissionStartCommandBody());
    public void SendGuildAltarRewardReceive() => Command(new GuildAltarRewardReceiveCommandBody());

    /// <summary>
    /// Takes effect at once, without waiting for the server. The flag is cleared first, so a
    /// canceled event that arrives afterwards is ignored and the player isn't told twice. It
    /// doesn't check that a spell is being cast; GuildInteractionCancel does that before calling
    /// it.
    /// </summary>
    public void SendGuildAltarSpellInteractionMissionCancel()
    {
        m_bSpellInjection = false;
        Tell(new CEBGuildAltarSpellInjectionMissionCancelEventBody());
        EventMyHeroGuildAltarSpellInjectionMissionCancel?.Invoke();
    }

    /// <summary>Updates the altar and tells the player how much their own contribution added.</summary>
    void RaiseSpirit(DateTime dtDate, int nGuildMoralPoint, int nMoralPoint)
    {
        // Must be worked out before the next line overwrites the old total. If the hero had 30
        // points and the server reports 50, the toast says 20 more, 50 in all.
        var nMore = nGuildMoralPoint - m_nGuildMoralPoint;
        (m_dtGuildMoralPointDate, m_nGuildMoralPoint) = (dtDate, nGuildMoralPoint);
        // The hero may have left the guild in the meantime. Then only the hero's own points are
        // updated, but the toast and the event still follow.
        if (m_csGuild != null)
            (m_csGuild.MoralPoint, m_csGuild.MoralPointDate) = (nMoralPoint, dtDate);
        CsGameEventUIToUI.Instance.OnEventToastMessage(
            EnToastType.Normal,
            string.Format(Text("A68_TXT_03001"), nMore, nGuildMoralPoint, Altar?.DailyHeroMaxMoralPoint)
        );
        EventGuildMoralPointChanged?.Invoke();
    }

    void OnEventResGuildAltarDonate(int nReturnCode, GuildAltarDonateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A68_ERROR_001", 4))
            return;
        MyHero.Gold = responseBody.gold;
        // RaiseSpirit raises EventGuildMoralPointChanged, so its listeners run before those of
        // EventGuildAltarDonate. Gold is set earlier, so both see the new amount.
        RaiseSpirit(responseBody.date, responseBody.guildMoralPoint, responseBody.giMoralPoint);
        EventGuildAltarDonate?.Invoke();
    }

    void OnEventResGuildAltarSpellInjectionMissionStart(int nReturnCode, GuildAltarSpellInjectionMissionStartResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A68_ERROR_002", 6))
            return;
        // Set only after the server has agreed. From here on Interaction is true, until the spell
        // is completed or cancelled.
        m_bSpellInjection = true;
        EventGuildAltarSpellInjectionMissionStart?.Invoke();
    }

    /// <summary>
    /// Keeps what is needed to find the monster: its instance id and its position, translated from
    /// the server's form into a Vector3. The cooldown starts together with the defense, not after
    /// it, so it can't serve as a sign that one is in progress.
    /// </summary>
    void OnEventResGuildAltarDefenseMissionStart(int nReturnCode, GuildAltarDefenseMissionStartResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A69_ERROR_003", 4))
            return;
        (m_bGuildDefense, m_lDefenseMonsterInstanceId, m_vtDefenseMonsterPos) = (
            true,
            responseBody.monsterInstanceId,
            Net.CsMrvnSession.Translate(responseBody.monsterPosition)
        );
        GuildAltarDefenseMissionRemainingCoolTime = responseBody.remainingCoolTime;
        EventGuildAltarDefenseMissionStart?.Invoke();
    }

    void OnEventResGuildAltarRewardReceive(int nReturnCode, GuildAltarRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A68_ERROR_004", 3))
            return;
        // The date comes from the server's response, not from the client's clock.
        m_dtGuildAltarRewardReceivedDate = responseBody.date;
        MergeRewards(responseBody.changedInventorySlots);
        EventGuildAltarRewardReceive?.Invoke();
    }

    /// <summary>
    /// Unlike the canceled handler, this one doesn't check the flag. The server has counted the
    /// points, so they must be booked even if the player cancelled at the last moment.
    /// </summary>
    void OnEventEvtGuildAltarSpellInjectionMissionCompleted(SEBGuildAltarSpellInjectionMissionCompletedEventBody eventBody)
    {
        m_bSpellInjection = false;
        RaiseSpirit(eventBody.date, eventBody.guildMoralPoint, eventBody.giMoralPoint);
        EventGuildAltarSpellInjectionMissionCompleted?.Invoke();
    }

    void OnEventEvtGuildAltarSpellInjectionMissionCanceled(SEBGuildAltarSpellInjectionMissionCanceledEventBody eventBody)
    {
        // False if the player has already cancelled, in which case the listeners were told then.
        if (!m_bSpellInjection)
            return;
        m_bSpellInjection = false;
        EventGuildAltarSpellInjectionMissionCanceled?.Invoke();
    }

    /// <summary>
    /// A failed defense brings no points, so RaiseSpirit isn't called.
    /// </summary>
    void OnEventEvtGuildAltarDefenseMissionFailed(SEBGuildAltarDefenseMissionFailedEventBody eventBody)
    {
        m_bGuildDefense = false;
        EventGuildAltarDefenseMissionFailed?.Invoke();
    }

    void OnEventEvtGuildAltarDefenseMissionCompleted(SEBGuildAltarDefenseMissionCompletedEventBody eventBody)
    {
        m_bGuildDefense = false;
        RaiseSpirit(eventBody.date, eventBody.guildMoralPoint, eventBody.giMoralPoint);
        EventGuildAltarDefenseMissionCompleted?.Invoke();
    }

    /// <summary>The altar is full for today, and every member present is rewarded.</summary>
    void OnEventEvtGuildAltarCompleted(SEBGuildAltarCompletedEventBody eventBody)
    {
        // Contribution, fund and building points are applied before the event, as are level and
        // experience. Listeners get whether the hero has gained a level, and the experience
        // acquired.
        Earn(eventBody.contributionPoint, eventBody.totalContributionPoint, eventBody.giFund, eventBody.giBuildingPoint);
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHp, eventBody.hp);
        EventGuildAltarCompleted?.Invoke(bLevelUp, eventBody.acquiredExp);
    }

    /// <summary>
    /// This event and the two below only pass on the id of the hero concerned. They leave
    /// m_bSpellInjection alone, which is about the player's own spell.
    /// </summary>
    void OnEventEvtHeroGuildAltarSpellInjectionMissionStarted(SEBHeroGuildAltarSpellInjectionMissionStartedEventBody eventBody) =>
        EventHeroGuildAltarSpellInjectionMissionStarted?.Invoke(eventBody.heroId);
    void OnEventEvtHeroGuildAltarSpellInjectionMissionCanceled(SEBHeroGuildAltarSpellInjectionMissionCanceledEventBody eventBody) =>
        EventHeroGuildAltarSpellInjectionMissionCanceled?.Invoke(eventBody.heroId);
    void OnEventEvtHeroGuildAltarSpellInjectionMissionCompleted(SEBHeroGuildAltarSpellInjectionMissionCompletedEventBody eventBody) =>
        EventHeroGuildAltarSpellInjectionMissionCompleted?.Invoke(eventBody.heroId);
}
