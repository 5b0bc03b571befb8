/*
 * Holds which dungeon is being played and passes messages between the world, the interface and the
 * server. Monsters and other objects call the public methods in the middle, and each raises its
 * event for whoever has subscribed. The methods at the end turn something the hero touches into a
 * command and change no state here. Init must run once for the manager to subscribe.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The dungeons.</summary>
[Properties]
public partial class CsDungeonManager : CsManager
{
    public static CsDungeonManager Instance => CsSingleton<CsDungeonManager>.GetInstance();

    /// <summary>The dungeon that is being played.</summary>
    EnDungeonPlay m_enDungeonPlay;

    public void Init() => Subscribe();

    /// <summary>
    /// Rests on the numeric order of EnDungeonPlay: every value below Story gives true, Story and
    /// those above it give false. A member added to that enum has to be placed with this in mind.
    /// </summary>
    public bool DungeonStart() => m_enDungeonPlay < EnDungeonPlay.Story;

    /// <summary>The hero is about to leave for a dungeon and must stand still.</summary>
    public event Delegate? EventMyHeroDungeonEnterMoveStop;
    public void OnEventMyHeroDungeonEnterMoveStop() => EventMyHeroDungeonEnterMoveStop?.Invoke();

    // What monsters tell

    public event Delegate<bool>? EventDungeonResult;
    public void OnEventDungeonResult(bool bSuccess) => EventDungeonResult?.Invoke(bSuccess);
    public event Delegate? EventDungeonClear;
    public void DungeonClear() => EventDungeonClear?.Invoke();
    public event DelegateR<Rect?, EnDungeonPlay, long, CsMonsterInfo, bool, int>? EventCreateMonsterHUD;
    /// <summary>
    /// Adds the current dungeon, so that the subscriber can choose a fitting display. The result is
    /// null if nobody has subscribed; with several subscribers the last one's answer counts.
    /// </summary>
    public Rect? OnEventCreateMonsterHUD(long lInstanceId, CsMonsterInfo csMonsterInfo, bool bBoss, int nHalidomId) => EventCreateMonsterHUD?.Invoke(m_enDungeonPlay, lInstanceId, csMonsterInfo, bBoss, nHalidomId);
    public event Delegate<long>? EventDeleteMonsterHUD;
    public void OnEventDeleteMonsterHUD(long lInstanceId) => EventDeleteMonsterHUD?.Invoke(lInstanceId);
    public event DelegateR<Rect?, int>? EventCreateUndergroundMazeNpcHUD;
    /// <summary>
    /// Null means that no subscriber made a display, so callers have to allow for it.
    /// </summary>
    public Rect? CreateUndergroundMazeNpcHUD(int nNpcId) => EventCreateUndergroundMazeNpcHUD?.Invoke(nNpcId);
    public event Delegate? EventOsirisRoomMonsterKillFail;
    public void OnEventOsirisRoomMonsterKillFail() => EventOsirisRoomMonsterKillFail?.Invoke();
    public event Delegate? EventFearAltarHalidomMonsterKillFail;
    public void OnEventFearAltarHalidomMonsterKillFail() => EventFearAltarHalidomMonsterKillFail?.Invoke();
    public event Delegate? EventFearAltarHalidomMonsterKill;
    public void OnEventFearAltarHalidomMonsterKill() => EventFearAltarHalidomMonsterKill?.Invoke();
    public event Delegate? EventLakMonsterDead;
    public void LakMonsterDead() => EventLakMonsterDead?.Invoke();

    // What the hero walks into

    public void ProofOfValorBuffBoxAcquire(long lInstanceId, CsProofOfValorBuffBox csProofOfValorBuffBox) => Command(new ProofOfValorBuffBoxAcquireCommandBody { buffBoxInstanceId = lInstanceId });
    public void InfiniteWarBuffBoxAcquire(long lInstanceId, CsInfiniteWarBuffBox csInfiniteWarBuffBox) => Command(new InfiniteWarBuffBoxAcquireCommandBody { instanceId = lInstanceId });
    /// <summary>
    /// Only asks the server; the hero is not moved here.
    /// </summary>
    public void RuinsReclaimPortalEnter(int nPortalId) => Command(new RuinsReclaimPortalEnterCommandBody { portalId = nPortalId });
    public void UndergroundMazePortalEnter(int nPortalId) => Command(new UndergroundMazePortalEnterCommandBody { portalId = nPortalId });
}
