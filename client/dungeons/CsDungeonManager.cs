using System.Collections;
using System.Reflection;
using ClientCommon;
using ClientCommon.Shapes;

namespace Mrvn;

/// <summary>
/// State of a single run: it is cleared when a run of this kind ends, and at every login. Without a kind, it is cleared after every run.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OfRunAttribute(EnDungeonPlay enKind = EnDungeonPlay.None) : Attribute
{
    public EnDungeonPlay Kind => enKind;
}

/// <summary>
/// A hero's points, and when the last of them was won, in ticks: among heroes with equal points, the earliest ranks highest.
/// </summary>
public abstract class CsPointValue(Guid guidHeroId, string strHeroName, int nPoint, long lPointUpdatedTimeTicks)
{
    public Guid HeroId => guidHeroId;
    public string HeroName => strHeroName;
    public int Point { get; set; } = nPoint;
    public long PointUpdatedTimeTicks { get; set; } = lPointUpdatedTimeTicks;
}

/// <summary>
/// The client side of all dungeons: one file per kind, and here what they have in common. A run leads from the continent (<see
/// cref="SetOut"/>, <see cref="LeaveContinent"/>) into the dungeon's scene (<see cref="Arrived"/>), to its result, and home (<see
/// cref="Left"/>).
/// </summary>
[Properties]
public partial class CsDungeonManager : CsManager
{
    public static CsDungeonManager Instance => CsSingleton<CsDungeonManager>.GetInstance();

    static readonly FieldInfo[] s_aRunField =
    [
        .. typeof(CsDungeonManager)
            .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
            .Where(field => field.IsDefined(typeof(OfRunAttribute))),
    ];

    /// <summary>The dungeon being played.</summary>
    EnDungeonPlay m_enDungeonPlay;

    /// <summary>Automatic play is on.</summary>
    bool m_bAuto;

    /// <summary>The hero has arrived and may fight.</summary>
    [OfRun, As(null)] bool m_bDungeonStart;

    /// <summary>
    /// <see cref="EventDungeonClear"/> has been raised. The next arrival resets this again, because monsters fall until their scene is
    /// gone.
    /// </summary>
    [OfRun, As(null)] bool m_bDungeonClear;

    [OfRun] int m_nDifficulty;
    EnDungeonEnterType m_enDungeonEnterType;
    [OfRun] int m_nPortalId;
    [OfRun] long m_lBuffBoxInstanceId;

    // Sent by the server when the hero enters a dungeon for several heroes: seconds from that moment on.
    float m_flMultiDungeonRemainingStartTime;
    float m_flMultiDungeonRemainingLimitTime;

    public override void Login(HeroLoginResponseBody login) => Init();

    public void Init() => Subscribe();

    void ForgetRun(Predicate<EnDungeonPlay> ofKind)
    {
        foreach (var enKind in m_dicMatching.Keys.Where(enKind => ofKind(enKind)).ToArray())
            m_dicMatching.Remove(enKind);
        foreach (var field in s_aRunField.Where(field => ofKind(field.GetCustomAttribute<OfRunAttribute>()!.Kind)))
            if (field.GetValue(this) is IDictionary table)
                table.Clear();
            else
                field.SetValue(this, null);
    }

    protected override void Alert(string strMessage) => CsErrorMessageManager.Instance.OnEventAlert(strMessage);

    // Entering

    /// <summary>The hero is about to leave for a dungeon and must stand still.</summary>
    public event Delegate? EventMyHeroDungeonEnterMoveStop;
    public void OnEventMyHeroDungeonEnterMoveStop() => EventMyHeroDungeonEnterMoveStop?.Invoke();

    /// <summary>Asks the server to let the hero leave the continent. Returns false if another command is pending.</summary>
    bool SetOut(CommandBody body)
    {
        if (!CanSend)
            return false;
        OnEventMyHeroDungeonEnterMoveStop();
        return Command(body);
    }

    // Responses: bDone says whether the server has done what it was asked to. If it hasn't, the player has already been told why.

    void LeaveContinent(bool bDone, EnDungeonPlay enKind, Delegate? tell)
    {
        if (bDone)
            LeaveContinent(enKind, tell);
    }

    /// <summary>The server has taken the hero off the continent; the dungeon's scene is loaded next.</summary>
    void LeaveContinent(EnDungeonPlay enKind, Delegate? tell)
    {
        m_enDungeonPlay = enKind;
        tell?.Invoke();
        EventDungeonSetOut?.Invoke();
    }

    /// <summary>Applies what all entry responses have in common. The kind has already applied the rest.</summary>
    void Arrived(int? nLocationId, IArrival arrival, Action tell)
    {
        if (arrival is IStaminaSpent spent)
            MyHero.SetStamina(false, spent.stamina);
        if (arrival is IRunClock clock) // a hero who joins late finds it running
            (m_flMultiDungeonRemainingStartTime, m_flMultiDungeonRemainingLimitTime) = (clock.remainingStartTime, clock.remainingLimitTime);
        MyHero.LocationId = nLocationId ?? MyHero.LocationId;
        (MyHero.Hp, MyHero.PaidImmediateRevivalDailyCount) = (arrival.hp, arrival.paidImmediateRevivalDailyCount);
        (m_bDungeonStart, m_bDungeonClear) = (true, false);
        tell();
        EventDungeonArrived?.Invoke();
    }

    // Common to all kinds, and raised after the kind's own event, for listeners that don't care which kind it is.

    /// <summary>The hero is on its way in, and the dungeon's scene is being loaded.</summary>
    public event Delegate? EventDungeonSetOut;

    /// <summary>The hero is inside, or on the next floor of a maze.</summary>
    public event Delegate? EventDungeonArrived;

    /// <summary>A step or a wave begins.</summary>
    public event Delegate? EventDungeonStepStarted;

    /// <summary>The only fight of the run begins.</summary>
    public event Delegate? EventDungeonRunStarted;

    /// <summary>Another floor in the same scene, which is loaded again.</summary>
    public event Delegate? EventDungeonNextFloor;

    /// <summary>The hero is on its way home. Arguments: the continent, and whether its scene is another one.</summary>
    public event Delegate<int, bool>? EventDungeonLeft;

    void StepStarted(Action tell)
    {
        tell();
        EventDungeonStepStarted?.Invoke();
    }

    void RunStarted(Action tell)
    {
        tell();
        EventDungeonRunStarted?.Invoke();
    }

    void NextFloor(Delegate? tell)
    {
        tell?.Invoke();
        EventDungeonNextFloor?.Invoke();
    }

    // The same for the dungeons of the main quest, which have a manager of their own.
    public void OnEventDungeonArrived() => EventDungeonArrived?.Invoke();
    public void OnEventDungeonStepStarted() => EventDungeonStepStarted?.Invoke();
    public void OnEventDungeonLeft(int nContinentId, bool bChangeScene) => EventDungeonLeft?.Invoke(nContinentId, bChangeScene);

    public event Delegate<int>? EventDungeonEnterFail;

    /// <summary>Returns to the continent that the hero came from.</summary>
    public void DungeonEnterFail()
    {
        Log.Info($"DungeonEnterFail()  {m_enDungeonPlay}");
        ResetDungeon();
        MyHero.MyHeroEnterType = EnMyHeroEnterType.PrevContinent;
        EventDungeonEnterFail?.Invoke(MyHero.PreviousContinentId);
        EventDungeonLeft?.Invoke(MyHero.PreviousContinentId, true);
    }

    /// <summary>The same for a continent that has refused the hero.</summary>
    public void ContinentEnterFail() => DungeonEnterFail();

    /// <summary>Fighting is allowed everywhere except in a dungeon that the hero hasn't reached yet.</summary>
    public bool DungeonStart() => m_enDungeonPlay < EnDungeonPlay.Story || m_bDungeonStart;

    // Leaving

    void Left(bool bDone, IWayHome home, Delegate<int>? tell)
    {
        if (bDone)
            Left(home, tell);
    }

    void Left(IWayHome home, Delegate<int>? tell) => Left(home.hp, home.previousContinentId, home.previousNationId, tell);

    /// <summary>
    /// What all ways home have in common, whether the hero leaves, gives up or is sent away. Effects from inside the dungeon end here.
    /// </summary>
    void Left(int nHp, int nContinentId, int nNationId, Delegate<int>? tell)
    {
        CsBuffDebuffManager.Instance.ResetDungeonBuffDebuffAttrFactor();
        (MyHero.Hp, MyHero.InitEntranceLocationParam, MyHero.MyHeroEnterType) = (nHp, nNationId, EnMyHeroEnterType.PrevContinent);
        StopAutoPlay(this); // automatic play ends with the place; the next run starts it again
        tell?.Invoke(nContinentId);
        EventDungeonLeft?.Invoke(nContinentId, true);
    }

    /// <summary>The hero is outside or on its way home, even if the dungeon's scene is still there.</summary>
    bool IsOut => m_enDungeonPlay == EnDungeonPlay.None || CsSceneMainUI.IsNextPlaceWanted;

    /// <summary>Whether the server can't let the hero out because it already has. The player needn't be told.</summary>
    public bool IsOutAnyway(int nReturnCode)
    {
        const int c_nNotInside = 101;
        return nReturnCode == c_nNotInside && IsOut;
    }

    /// <summary>If the server has already sent the hero home, a second journey there would be refused.</summary>
    new bool HasArrived(int nReturnCode, string strKey = "", int nKnown = 0) =>
        IsOutAnyway(nReturnCode) ? Succeeded(nReturnCode, strKey, nKnown) : base.HasArrived(nReturnCode, strKey, nKnown);

    /// <summary>Whether the hero has been let out.</summary>
    bool HasLeft(int nReturnCode, string strKey, int nKnown) => !IsOutAnyway(nReturnCode) && Succeeded(nReturnCode, strKey, nKnown);

    /// <summary>
    /// The same for kinds that never keep anybody inside: if the server refuses, the hero returns to the continent anyway, and the player
    /// is told why.
    /// </summary>
    bool HasLeftOrGoes(int nReturnCode, string strKey, int nKnown)
    {
        if (nReturnCode == 0 || IsOut)
            return HasLeft(nReturnCode, strKey, nKnown);
        DungeonEnterFail();
        return Succeeded(nReturnCode, strKey, nKnown);
    }

    /// <summary>A dead hero has revived. This is raised after the kind's own event; panels listen to it, whatever the kind.</summary>
    public event Delegate? EventDungeonRevive;

    void Revived(bool bDone, IRevival revival, Delegate? tell)
    {
        if (!bDone)
            return;
        (MyHero.Hp, MyHero.PaidImmediateRevivalDate, MyHero.PaidImmediateRevivalDailyCount) = (
            revival.hp,
            revival.date,
            revival.paidImmediateRevivalDailyCount
        );
        tell?.Invoke();
        EventDungeonRevive?.Invoke();
    }

    public void ResetDungeon()
    {
        Log.Info($"ResetDungeon()  {m_enDungeonPlay}");
        ChangeInteractionState(EnInteractionState.None);
        var enKind = m_enDungeonPlay;
        ForgetRun(enField => enField == EnDungeonPlay.None || enField == enKind);
        m_enDungeonPlay = EnDungeonPlay.None;
        Heard();
    }

    /// <summary>Anything about a dungeon has changed, for views that show its state.</summary>
    public event Delegate? EventDungeonChanged;

    /// <summary>A dungeon has given experience, and perhaps a new level. The results say how much it was.</summary>
    public event Delegate<bool>? EventDungeonExpAcquired;

    /// <summary>Whether the message being handled has raised the hero's level; null if it gave no experience.</summary>
    [As(null)] bool? m_bLevelUp;

    new bool ApplyExp(int nLevel, long lExp, int nMaxHp, int nHp)
    {
        m_bLevelUp = CsManager.ApplyExp(nLevel, lExp, nMaxHp, nHp) || m_bLevelUp == true;
        return m_bLevelUp.Value;
    }

    protected override void Heard()
    {
        if (m_bLevelUp is { } bLevelUp)
        {
            m_bLevelUp = null;
            EventDungeonExpAcquired?.Invoke(bLevelUp);
        }
        if (m_bSwept)
        {
            m_bSwept = false;
            EventDungeonSwept?.Invoke();
        }
        EventDungeonChanged?.Invoke();
    }

    /// <summary>The same for the dungeons of the main quest, which have a manager of their own.</summary>
    public void HeardElsewhere() => Heard();

    // Skipping

    /// <summary>The hero has received a dungeon's rewards without playing it.</summary>
    public event Delegate? EventDungeonSwept;

    [As(null)] bool m_bSwept;

    /// <summary>What all skipped dungeons have in common.</summary>
    void Swept(int nStamina, int nFreeSweeps, DateTime dtDate, params PDInventorySlot?[] aSlot)
    {
        MyHero.SetStamina(false, nStamina);
        (MyHero.FreeSweepDailyCount, MyHero.FreeSweepCountDate) = (nFreeSweeps, dtDate);
        MergeSlots(aSlot);
        m_bSwept = true;
    }

    // The end

    public event Delegate<bool>? EventDungeonResult;
    public void DungeonResult(bool bSuccess) => EventDungeonResult?.Invoke(bSuccess);

    public event Delegate? EventDungeonClear;

    /// <summary>The last monster of a cleared dungeon has fallen. Reported once per run.</summary>
    public void DungeonClear()
    {
        if (m_bDungeonClear)
            return;
        m_bDungeonClear = true;
        EventDungeonClear?.Invoke();
    }

    /// <summary>
    /// Announces the end; the remaining monsters fall. If there are none, nothing else would report that the dungeon is cleared.
    /// </summary>
    void Ended(bool bSuccess, Action tell)
    {
        DungeonResult(bSuccess);
        tell();
        if (bSuccess && CsGameData.Instance.ListMonsterObjectInfo.Count == 0)
            DungeonClear();
    }

    // Automatic play

    public event Delegate<EnDungeonPlay>? EventDungeonStartAutoPlay;
    public event Delegate<object, EnDungeonPlay>? EventDungeonStopAutoPlay;

    public void StartAutoPlay()
    {
        if (WaitResponse || m_bAuto)
            return;
        m_bAuto = true;
        EventDungeonStartAutoPlay?.Invoke(m_enDungeonPlay);
    }

    /// <summary>Continues after a staged scene has interrupted automatic play.</summary>
    public void ResumeAutoPlay()
    {
        if (m_bAuto)
            EventDungeonStartAutoPlay?.Invoke(m_enDungeonPlay);
    }

    public void StopAutoPlay(object objCaller)
    {
        if (!m_bAuto)
            return;
        m_bAuto = false;
        EventDungeonStopAutoPlay?.Invoke(objCaller, m_enDungeonPlay);
    }
}
