/*
 * Keeps the hero's kill counts and the list of elite monsters now in the world. Login fills both
 * through Init, and server events then change them one monster at a time. Each handler updates the
 * data first and raises its event last, so listeners can read the new state through MyKillCount
 * and EliteMonsterSpawned. A kill count that reaches a step also shows a message and renews the
 * battle power.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Elite monsters: which of them have spawned, how many the hero has killed, and today's visits to their dungeon.</summary>
[Properties]
public partial class CsEliteManager : CsManager
{
    readonly List<CsHeroEliteMonsterKill> m_listCsHeroEliteMonsterKill = [];
    readonly List<int> m_listSpawnedEliteMonster = [];
    [Daily] int m_nDailyEliteDungeonPlayCount;
    [Daily] DateTime m_dtEliteDungeonPlayCountDate;

    public static CsEliteManager Instance => CsSingleton<CsEliteManager>.GetInstance();

    public event Delegate<int, Vector3>? EventAutoMoveToEliteMonster;
    public event Delegate? EventEliteMonsterSpawn;
    public event Delegate? EventEliteMonsterRemoved;
    public event Delegate? EventEliteMonsterKillCountUpdated;

    public override void Login(HeroLoginResponseBody login) =>
        Init(login.heroEliteMonsterKills, login.spawnedEliteMonsters, login.dailyEliteDungeonPlayCount, login.date);

    public void Init(
        PDHeroEliteMonsterKill[]? heroEliteMonsterKills,
        int[]? anSpawnedEliteMonsters,
        int nDailyEliteDungeonPlayCount,
        DateTime dtDate
    )
    {
        Subscribe();
        // The login may bring null instead of an array; both lists then take it as empty.
        m_listCsHeroEliteMonsterKill.Refill((heroEliteMonsterKills ?? []).Select(kill => new CsHeroEliteMonsterKill(kill)));
        m_listSpawnedEliteMonster.Refill(anSpawnedEliteMonsters ?? []);
        (m_nDailyEliteDungeonPlayCount, m_dtEliteDungeonPlayCountDate) = (nDailyEliteDungeonPlayCount, dtDate);
    }

    public int MyKillCount(int nEliteMonsterId) => GetKill(nEliteMonsterId)?.KillCount ?? 0;

    /// <summary>
    /// Null if the hero has no entry for this monster, which MyKillCount turns into 0 and the
    /// update handler into a new entry.
    /// </summary>
    CsHeroEliteMonsterKill? GetKill(int nEliteMonsterId) =>
        m_listCsHeroEliteMonsterKill.Find(nEliteMonsterId, kill => kill.EliteMonster?.EliteMonsterId);

    /// <summary>
    /// Id 0 stands for no monster and gives false without a look at the list.
    /// </summary>
    public bool EliteMonsterSpawned(int nEliteMonsterId) => nEliteMonsterId != 0 && m_listSpawnedEliteMonster.Contains(nEliteMonsterId);

    /// <summary>Sends the hero there, across continents if necessary.</summary>
    public void AutoMoveToEliteMonster(int nContinentId, Vector3 vtPosition) =>
        EventAutoMoveToEliteMonster?.Invoke(nContinentId, vtPosition);

    void OnEventEvtEliteMonsterSpawn(SEBEliteMonsterSpawnEventBody eventBody)
    {
        m_listSpawnedEliteMonster.Add(eventBody.eliteMonsterId);
        EventEliteMonsterSpawn?.Invoke();
    }

    void OnEventEvtEliteMonsterRemoved(SEBEliteMonsterRemovedEventBody eventBody)
    {
        // Takes out one occurrence and does nothing if the id is not listed; the event is raised
        // either way.
        m_listSpawnedEliteMonster.Remove(eventBody.eliteMonsterId);
        EventEliteMonsterRemoved?.Invoke();
    }

    void OnEventEvtEliteMonsterKillCountUpdated(SEBEliteMonsterKillCountUpdatedEventBody eventBody)
    {
        // The count from the server is a total, so it replaces the old one. The first kill of a
        // kind finds no entry and adds one.
        if (GetKill(eventBody.eliteMonsterId) is { } kill)
            kill.KillCount = eventBody.killCount;
        else
            m_listCsHeroEliteMonsterKill.Add(new(eventBody.eliteMonsterId, eventBody.killCount));
        MyHero.MaxHp = eventBody.maxHP;
        var monster = CsGameData.Instance.GetEliteMonster(eventBody.eliteMonsterId);
        // The count must equal a step exactly: with steps at 10 and 50, an update to 10 gets in
        // here and one to 11 does not. A monster without game data gives null and skips the block,
        // so monster can be used inside without another check.
        if (monster?.EliteMonsterKillAttrValueList.Find(step => step.KillCount == eventBody.killCount) is { } reached)
        {
            CsGameEventUIToUI.Instance.OnEventToastMessage(
                EnToastType.Normal,
                CsConfiguration.Instance.GetString("A87_TXT_03001", monster.Attr.Name, reached.AttrValue.Value)
            );
            // The attribute value belongs to the step, so the battle power is renewed only when
            // one is reached.
            MyHero.UpdateBattlePower(false);
        }
        // Raised for every update, with or without a step, because the count itself has changed.
        EventEliteMonsterKillCountUpdated?.Invoke();
    }
}
