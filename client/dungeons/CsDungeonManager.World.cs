/*
 * Passes on what callers report about monsters, NPCs and heroes: each method raises its event at
 * once and stores nothing, so late subscribers miss earlier calls.
 */
using ClientCommon;

namespace Mrvn;

// Events from monsters and places, and from what the hero walks into.
public partial class CsDungeonManager
{
    public event DelegateR<Rect?, EnDungeonPlay, long, CsMonsterInfo, bool, int>? EventCreateMonsterHUD;
    /// <summary>
    /// Adds the current run's kind, which is None after ResetDungeon. The result is null without
    /// listeners; with several, the last one subscribed supplies it.
    /// </summary>
    public Rect? OnEventCreateMonsterHUD(long lInstanceId, CsMonsterInfo csMonsterInfo, bool bBoss, int nHalidomId) =>
        EventCreateMonsterHUD?.Invoke(m_enDungeonPlay, lInstanceId, csMonsterInfo, bBoss, nHalidomId);
    public event Delegate<long>? EventDeleteMonsterHUD;
    public void OnEventDeleteMonsterHUD(long lInstanceId) => EventDeleteMonsterHUD?.Invoke(lInstanceId);
    public event DelegateR<Rect?, int>? EventCreateUndergroundMazeNpcHUD;
    public Rect? CreateUndergroundMazeNpcHUD(int nNpcId) => EventCreateUndergroundMazeNpcHUD?.Invoke(nNpcId);
    public event Delegate? EventOsirisRoomMonsterKillFail;
    public void OnEventOsirisRoomMonsterKillFail() => EventOsirisRoomMonsterKillFail?.Invoke();
    public event Delegate? EventLakMonsterDead;
    public void LakMonsterDead() => EventLakMonsterDead?.Invoke();
    public event Delegate? EventUpdateDungeonMember;
    // The same event under another name.
    public event Delegate? EventUpdateAncientRelicMember
    {
        // Both names share one list of handlers: a listener added under each is called twice per
        // UpdateDungeonMember.
        add => EventUpdateDungeonMember += value;
        remove => EventUpdateDungeonMember -= value;
    }
    public void UpdateDungeonMember() => EventUpdateDungeonMember?.Invoke();
    public event Delegate<Guid>? EventPartyDungeonHeroExit;
    /// <summary>
    /// Doesn't raise EventUpdateDungeonMember; listeners to that one hear only of
    /// UpdateDungeonMember calls.
    /// </summary>
    public void OnEventPartyDungeonHeroExit(Guid guidHeroId) => EventPartyDungeonHeroExit?.Invoke(guidHeroId);

}
