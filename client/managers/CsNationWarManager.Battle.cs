/*
 * Follows a running nation war: who holds which post, the calls and joint attacks that were
 * ordered, the hero's own counters, and the result. The list of posts is filled by the response to
 * SendNationWarInfo and then kept current by the events for battle, death and spawn. Orders come
 * in as a response to the hero's own command or as a server event, and both take the same setter
 * for count, date and cool time. State is changed before the matching event is raised, so
 * subscribers can read the manager's members at once.
 */
using ClientCommon;

namespace Mrvn;

// The battle: who holds which post, the officers' orders, the hero's record, and the result.
public partial class CsNationWarManager
{
    /// <summary>The post whose fall brings the war's guide, and whose return removes him.</summary>
    internal const int c_nWall = 7;

    /// <summary>The monsters holding the posts. A post that was destroyed, or hasn't respawned yet, has none.</summary>
    [As(null)] readonly List<PDSimpleNationWarMonsterInstance> m_listSimpleNationWarMonster = [];
    /// <summary>
    /// Hands out the list itself, not a copy: callers see later changes, and must not add or remove
    /// entries while the manager relies on them.
    /// </summary>
    public List<PDSimpleNationWarMonsterInstance> ListSimpleNationWarMonsterInstance => m_listSimpleNationWarMonster;

    /// <summary>
    /// The four counters hold totals from the server. Single updates replace them during the war,
    /// and the result replaces them all once more.
    /// </summary>
    int m_nNationWarKillCount;
    int m_nNationWarAssistCount;
    int m_nNationWarDeadCount;
    int m_nNationWarImmediateRevivalCount;

    /// <summary>
    /// The count belongs to the date beside it, so both are only set together, in SetCalls. The
    /// joint attack's pair below works alike, through SetConvergingAttacks.
    /// </summary>
    [Daily] int m_nDailyNationWarCallCount;
    [Daily] DateTime m_dtNationWarCallCountDate;
    [Daily] int m_nDailyNationWarConvergingAttackCount;
    [Daily] DateTime m_dtNationWarConvergingAttackCountDate;

    /// <summary>When the next call and the next joint attack can be ordered, in game time.</summary>
    float m_flNationWarCallRemainingCoolTime;
    float m_flNationWarConvergingAttackRemainingCoolTime;

    /// <summary>The post that everyone is ordered to attack or defend; 0 for none.</summary>
    int m_nNationWarConvergingAttackTargetArrangeId;

    /// <summary>Argument of the last command.</summary>
    [As(null)] int m_nAskedArrangeId;

    /// <summary>
    /// The field holds a moment, not a duration. If 30 arrives at game time 100, it becomes 130; at
    /// 110 this gives 20, and at 140 Math.Max turns -10 into 0.
    /// </summary>
    public float NationWarCallRemainingCoolTime => Math.Max(0, m_flNationWarCallRemainingCoolTime - Time.Now);
    public float NationWarConvergingAttackRemainingCoolTime => Math.Max(0, m_flNationWarConvergingAttackRemainingCoolTime - Time.Now);

    public event Delegate<PDSimpleNationWarMonsterInstance[]>? EventNationWarInfo;
    public event Delegate<int>? EventNationWarMonsterBattleModeStart;
    public event Delegate<int>? EventNationWarMonsterBattleModeEnd;
    public event Delegate<int>? EventNationWarMonsterDead;
    public event Delegate<int>? EventNationWarMonsterEmergency;
    public event Delegate<int, int>? EventNationWarMonsterSpawn;

    /// <summary>
    /// The events with "My" answer the hero's own order; those without it come from the server's
    /// message about an order.
    /// </summary>
    public event Delegate? EventMyNationWarCall;
    public event Delegate<Guid, string, int, DateTime>? EventNationWarCall;
    public event Delegate? EventMyNationWarConvergingAttack;
    public event Delegate<int>? EventNationWarConvergingAttack;
    public event Delegate? EventNationWarConvergingAttackFinished;

    // The objectives page follows kills and revivals; assists and deaths only appear in the result.
    public event Delegate? EventNationWarKillCountUpdated;
    public event Delegate? EventNationWarAssistCountUpdated;
    public event Delegate? EventNationWarDeadCountUpdated;
    public event Delegate? EventNationWarImmediateRevivalCountUpdated;
    public event Delegate<Guid, string, int, int>? EventNationWarMultiKill;
    public event Delegate<Guid, string, int, Guid, string, int, int>? EventNationWarNoblesseKill;

    public event Delegate<PDItemBooty[], long, int, int, PDItemBooty?, PDItemBooty?, bool>? EventNationWarWin;
    public event Delegate<PDItemBooty[], long, int, int, PDItemBooty?, PDItemBooty?, bool>? EventNationWarLose;
    public event Delegate<int, long, PDNationWarRanking[], PDNationWarRanking[]>? EventNationWarResult;

    // Posts

    public PDSimpleNationWarMonsterInstance? GetMonster(int nArrangeId) =>
        m_listSimpleNationWarMonster.Find(monster => monster.monsterArrangeId == nArrangeId);

    /// <summary>Whether this post is under attack.</summary>
    public bool IsNationWarMonsterInBattle(int nArrangeId) => GetMonster(nArrangeId) is { isBattleMode: true };

    /// <summary>
    /// The nation that holds a post. Wizards serve whoever defeated them last; a destroyed post counts for the attackers.
    /// </summary>
    public int HolderOf(int nArrangeId) => GetMonster(nArrangeId)?.nationId ?? MyNationWarDeclaration?.NationId ?? 0;

    /// <summary>The number of wizards serving a nation.</summary>
    public int WizardsOf(int nNationId) => m_listSimpleNationWarMonster.Count(monster => monster.nationId == nNationId
        && CsGameData.Instance.NationWar?.GetNationWarMonsterArrange(monster.monsterArrangeId)
            is { Type: (int)EnNationWarMonsterType.Wizard }
    );

    /// <summary>
    /// Goes through WhenFree, unlike the orders below, so callers needn't check whether another
    /// command is under way.
    /// </summary>
    public void SendNationWarInfo() => WhenFree(() => Command(new NationWarInfoCommandBody()));

    void OnEventResNationWarInfo(int nReturnCode, NationWarInfoResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A70_ERROR_005", 1))
            return;
        m_listSimpleNationWarMonster.Refill(responseBody.monsterInsts);
        EventNationWarInfo?.Invoke(responseBody.monsterInsts);
    }

    void OnEventEvtNationWarMonsterBattleModeStart(SEBNationWarMonsterBattleModeStartEventBody eventBody)
    {
        // A post missing from the list is skipped by SetBattle, but the event is raised all the
        // same.
        SetBattle(eventBody.monsterArrangeId, true);
        EventNationWarMonsterBattleModeStart?.Invoke(eventBody.monsterArrangeId);
    }

    void OnEventEvtNationWarMonsterBattleModeEnd(SEBNationWarMonsterBattleModeEndEventBody eventBody)
    {
        SetBattle(eventBody.monsterArrangeId, false);
        EventNationWarMonsterBattleModeEnd?.Invoke(eventBody.monsterArrangeId);
    }

    void SetBattle(int nArrangeId, bool bBattle)
    {
        if (GetMonster(nArrangeId) is { } monster)
            monster.isBattleMode = bBattle;
    }

    void OnEventEvtNationWarMonsterDead(SEBNationWarMonsterDeadEventBody eventBody)
    {
        // The list changes first, so HolderOf and WizardsOf already give the new holder when the
        // event is raised.
        UpdateSimpleNationWarMonsterList(eventBody.monsterArrangeId);
        // With |=, only the fall of the wall sets the flag; the fall of another post leaves it as
        // it was.
        m_bAppearNpc |= eventBody.monsterArrangeId == c_nWall;
        EventNationWarMonsterDead?.Invoke(eventBody.monsterArrangeId);
    }

    /// <summary>Wizards (2 and 3) change sides. Posts 4 to 6 are destroyed, and the wall is gone until it respawns.</summary>
    void UpdateSimpleNationWarMonsterList(int nArrangeId)
    {
        // No entry means that the post is already gone, so a repeated message for a destroyed post
        // changes nothing.
        if (GetMonster(nArrangeId) is not { } monster)
            return;
        // Needed because a wizard's entry stays in the list and would otherwise still count as
        // under attack.
        monster.isBattleMode = false;
        // If nation 3 declared war on nation 5, a wizard of 5 goes over to 3, and one of 3 goes to
        // 5. Without a known war the holder stays. Posts outside 2 to 7 keep their entry and only
        // lose the battle mark.
        if (nArrangeId is 2 or 3 && MyNationWarDeclaration is { } war)
            monster.nationId = monster.nationId != war.NationId ? war.NationId : war.TargetNationId;
        else if (nArrangeId is >= 4 and <= c_nWall)
            m_listSimpleNationWarMonster.Remove(monster);
    }

    void OnEventEvtNationWarMonsterEmergency(SEBNationWarMonsterEmergencyEventBody eventBody) =>
        EventNationWarMonsterEmergency?.Invoke(eventBody.monsterArrangeId);

    void OnEventEvtNationWarMonsterSpawn(SEBNationWarMonsterSpawnEventBody eventBody)
    {
        // A destroyed post has no entry, so one is created. Its maximum of 1 makes it count as
        // full, with 1 of 1 HP; a post still in the list keeps its maximum and gets its HP filled
        // up to it.
        if (GetMonster(eventBody.monsterArrangeId) is not { } monster)
            m_listSimpleNationWarMonster.Add(monster = new() { monsterArrangeId = eventBody.monsterArrangeId, monsterMaxHp = 1 });
        (monster.nationId, monster.monsterHp) = (eventBody.nationId, monster.monsterMaxHp);
        // The counterpart to the fall of the wall: with &=, only the wall's return clears the
        // flag.
        m_bAppearNpc &= eventBody.monsterArrangeId != c_nWall;
        EventNationWarMonsterSpawn?.Invoke(eventBody.monsterArrangeId, eventBody.nationId);
    }

    // Orders

    public void SendNationWarCall() => Command(new NationWarCallCommandBody());

    void OnEventResNationWarCall(int nReturnCode, NationWarCallResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A70_ERROR_0012", 5))
            return;
        // The hero's own call and the event below store the same three values, so it doesn't
        // matter which of them brings the news.
        SetCalls(responseBody.date, responseBody.dailyNationWarCallCount, responseBody.nationWarCallRemainingCoolTime);
        EventMyNationWarCall?.Invoke();
    }

    void OnEventEvtNationWarCall(SEBNationWarCallEventBody eventBody)
    {
        SetCalls(eventBody.date, eventBody.dailyNationWarCallCount, eventBody.nationWarCallRemainingCoolTime);
        EventNationWarCall?.Invoke(eventBody.callerId, eventBody.callerName, eventBody.callerNoblesseId, eventBody.date);
    }

    /// <summary>
    /// The server sends how long is left. Adding Time.Now turns that into a moment, so nothing has
    /// to count down each frame.
    /// </summary>
    void SetCalls(DateTime dtDate, int nCount, float flCoolTime) =>
        (m_dtNationWarCallCountDate, m_nDailyNationWarCallCount, m_flNationWarCallRemainingCoolTime) = (
            dtDate,
            nCount,
            Time.Now + flCoolTime
        );

    /// <summary>
    /// Passes on what Command returns. The post is remembered because the response handler takes
    /// the target from m_nAskedArrangeId.
    /// </summary>
    public bool SendNationWarConvergingAttack(int nTargetMonsterArrangeId) => Command(
        new NationWarConvergingAttackCommandBody { targetMonsterArrangeId = nTargetMonsterArrangeId },
        () => m_nAskedArrangeId = nTargetMonsterArrangeId
    );

    /// <summary>If refused, the current joint attack stays as it is.</summary>
    void OnEventResNationWarConvergingAttack(int nReturnCode, NationWarConvergingAttackResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A70_ERROR_0015", 6))
            return;
        // Only now does the asked post become the target, after the server has agreed.
        m_nNationWarConvergingAttackTargetArrangeId = m_nAskedArrangeId;
        SetConvergingAttacks(
            responseBody.date,
            responseBody.dailyNationWarConvergingAttackCount,
            responseBody.nationWarConvergingAttackReminaingCoolTime
        );
        EventMyNationWarConvergingAttack?.Invoke();
    }

    void OnEventEvtNationWarConvergingAttack(SEBNationWarConvergingAttackEventBody eventBody)
    {
        // The target comes with the message, so m_nAskedArrangeId plays no part here.
        m_nNationWarConvergingAttackTargetArrangeId = eventBody.targetMonsterArrangeId;
        SetConvergingAttacks(
            eventBody.date,
            eventBody.dailyNationWarConvergingAttackCount,
            eventBody.nationWarConvergingAttackReminaingCoolTime
        );
        EventNationWarConvergingAttack?.Invoke(eventBody.targetMonsterArrangeId);
    }

    /// <summary>
    /// Stores the end of the cool time as a moment, as SetCalls does; the target is set separately
    /// by both callers.
    /// </summary>
    void SetConvergingAttacks(DateTime dtDate, int nCount, float flCoolTime) =>
        (m_dtNationWarConvergingAttackCountDate, m_nDailyNationWarConvergingAttackCount, m_flNationWarConvergingAttackRemainingCoolTime) = (
            dtDate,
            nCount,
            Time.Now + flCoolTime
        );

    void OnEventEvtNationWarConvergingAttackFinished(SEBNationWarConvergingAttackFinishedEventBody eventBody)
    {
        // Only the target is cleared. Count and cool time stay, so the next order still has to
        // wait.
        m_nNationWarConvergingAttackTargetArrangeId = 0;
        EventNationWarConvergingAttackFinished?.Invoke();
    }

    // The hero's record

    void OnEventEvtNationWarKillCountUpdated(SEBNationWarKillCountUpdatedEventBody eventBody)
    {
        (m_nNationWarKillCount, CsAccomplishmentManager.Instance.AccNationWarKillCount) = (eventBody.killCount, eventBody.accKillCount);
        EventNationWarKillCountUpdated?.Invoke();
    }

    /// <summary>
    /// The new total replaces the old one, so a repeated message does no harm. The handlers for
    /// kills and immediate revivals also copy an accumulated total to CsAccomplishmentManager;
    /// assists and deaths have none.
    /// </summary>
    void OnEventEvtNationWarAssistCountUpdated(SEBNationWarAssistCountUpdatedEventBody eventBody)
    {
        m_nNationWarAssistCount = eventBody.assistCount;
        EventNationWarAssistCountUpdated?.Invoke();
    }

    void OnEventEvtNationWarDeadCountUpdated(SEBNationWarDeadCountUpdatedEventBody eventBody)
    {
        m_nNationWarDeadCount = eventBody.deadCount;
        EventNationWarDeadCountUpdated?.Invoke();
    }

    void OnEventEvtNationWarImmediateRevivalCountUpdated(SEBNationWarImmediateRevivalCountUpdatedEventBody eventBody)
    {
        (m_nNationWarImmediateRevivalCount, CsAccomplishmentManager.Instance.AccNationWarImmediateRevivalCount) = (
            eventBody.immediateRevivalCount,
            eventBody.accImmediateRevivalCount
        );
        EventNationWarImmediateRevivalCountUpdated?.Invoke();
    }

    /// <summary>
    /// Only announces the kills, with the hero's name and nation. The player's own counters change
    /// through the count messages alone.
    /// </summary>
    void OnEventEvtNationWarMultiKill(SEBNationWarMultiKillEventBody eventBody) =>
        EventNationWarMultiKill?.Invoke(eventBody.heroId, eventBody.heroName, eventBody.nationId, eventBody.killCount);

    void OnEventEvtNationWarNoblesseKill(SEBNationWarNoblesseKillEventBody eventBody) => EventNationWarNoblesseKill?.Invoke(
        eventBody.killerId,
        eventBody.killerName,
        eventBody.killerNationId,
        eventBody.deadHeroId,
        eventBody.deadHeroName,
        eventBody.deadNationId,
        eventBody.deadNoblesseId
    );

    // Result

    void OnEventEvtNationWarWin(SEBNationWarWinEventBody e)
    {
        // Win and lose messages are different types, so the shared values are passed one by one,
        // and the exp as a function that TakeRewards calls at the right point.
        var bLevelUp = TakeRewards(e.exploitPoint, e.dailyExploitPoint, e.date, e.ownDia, e.changedInventorySlots, () =>
            ApplyExp(e.level, e.exp, e.maxHp, e.hp)
        );
        // The only state that a win changes and a defeat does not.
        CsAccomplishmentManager.Instance.AccNationWarWinCount = e.accNationWarWinCount;
        EventNationWarWin?.Invoke(
            e.joinBooties,
            e.joinAcquiredExp,
            e.joinAcquiredExploitPoint,
            e.objectiveAchievementAcquiredExploitPoint,
            e.rankingBooty,
            e.luckyBooty,
            bLevelUp
        );
    }

    void OnEventEvtNationWarLose(SEBNationWarLoseEventBody e)
    {
        // The losing side is rewarded the same way, and the event has the same arguments in the
        // same order as for a win.
        var bLevelUp = TakeRewards(e.exploitPoint, e.dailyExploitPoint, e.date, e.ownDia, e.changedInventorySlots, () =>
            ApplyExp(e.level, e.exp, e.maxHp, e.hp)
        );
        EventNationWarLose?.Invoke(
            e.joinBooties,
            e.joinAcquiredExp,
            e.joinAcquiredExploitPoint,
            e.objectiveAchievementAcquiredExploitPoint,
            e.rankingBooty,
            e.luckyBooty,
            bLevelUp
        );
    }

    bool TakeRewards(int nExploitPoint, int nDailyExploitPoint, DateTime dtDate, int nOwnDia, PDInventorySlot[]? slots, Func<bool> applyExp)
    {
        // The reward itself is taken as the sign that the hero took part.
        m_bNationWarJoined = true;
        (MyHero.ExploitPoint, MyHero.DailyExploitPoint, MyHero.ExploitPointDate, MyHero.OwnDia) = (
            nExploitPoint,
            nDailyExploitPoint,
            dtDate,
            nOwnDia
        );
        // Runs after points and diamonds are set and before the inventory is merged. The result is
        // kept because it becomes the level-up argument of the event.
        var bLevelUp = applyExp();
        MergeSlots(slots);
        return bLevelUp;
    }

    /// <summary>
    /// Waits its turn through WhenFree, like SendNationWarInfo.
    /// </summary>
    public void SendNationWarResult() => WhenFree(() => Command(new NationWarResultCommandBody()));

    void OnEventResNationWarResult(int nReturnCode, NationWarResultResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A70_ERROR_0016", 6))
            return;
        (m_nNationWarKillCount, m_nNationWarAssistCount) = (responseBody.myKillCount, responseBody.myAssistCount);
        (m_nNationWarDeadCount, m_nNationWarImmediateRevivalCount) = (responseBody.myDeadCount, responseBody.myImmediateRevivalCount);
        // The counters above are replaced first, so a result page can read the hero's numbers from
        // the manager; the event itself carries only the winner, the exp and both rankings,
        // attackers first.
        EventNationWarResult?.Invoke(
            responseBody.winNationId,
            responseBody.rewardedExp,
            responseBody.offenseNationRankings,
            responseBody.defenseNationRankings
        );
    }
}
