using System.Collections;
using System.Reflection;
using ClientCommon;
using ClientCommon.Shapes;

namespace Mrvn;

/// <summary>What belongs to one run: it is empty again when the run of this kind is over, and at every login. Without a kind, after every run.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OfRunAttribute(EnDungeonPlay enKind = EnDungeonPlay.None) : Attribute
{
    public EnDungeonPlay Kind => enKind;
}

/// <summary>A hero with his points and when he got the last of them, in ticks: of two who have as many, the earlier one stands higher.</summary>
public abstract class CsPointValue(Guid guidHeroId, string strHeroName, int nPoint, long lPointUpdatedTimeTicks)
{
    public Guid HeroId => guidHeroId;
    public string HeroName => strHeroName;
    public int Point { get; set; } = nPoint;
    public long PointUpdatedTimeTicks { get; set; } = lPointUpdatedTimeTicks;
}

/// <summary>
/// The client's side of every dungeon: one file a kind, and here what all of them share. A run goes from the road (<see cref="SetOut"/>,
/// <see cref="LeaveContinent"/>) into the dungeon's scene (<see cref="Arrived"/>), to its result, and home (<see cref="Left"/>).
/// </summary>
[Properties]
public partial class CsDungeonManager : CsManager
{
    public static CsDungeonManager Instance => CsSingleton<CsDungeonManager>.GetInstance();

    static readonly FieldInfo[] s_aRunField = [.. typeof(CsDungeonManager).GetFields(BindingFlags.Instance | BindingFlags.NonPublic).Where(field => field.IsDefined(typeof(OfRunAttribute)))];

    /// <summary>The dungeon that is being played.</summary>
    EnDungeonPlay m_enDungeonPlay;

    /// <summary>The hero plays the dungeon by itself.</summary>
    bool m_bAuto;

    /// <summary>The hero has arrived and may fight.</summary>
    [OfRun, As(null)] bool m_bDungeonStart;

    /// <summary>The result has been announced.</summary>
    [OfRun, As(null)] bool m_bDungeonClear;

    [OfRun] int m_nDifficulty;
    EnDungeonEnterType m_enDungeonEnterType;
    [OfRun] int m_nPortalId;
    [OfRun] long m_lBuffBoxInstanceId;

    // What the server said when the hero came into a dungeon for several: seconds from then on.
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

    // In

    /// <summary>The hero is about to leave for a dungeon and must stand still.</summary>
    public event Delegate? EventMyHeroDungeonEnterMoveStop;
    public void OnEventMyHeroDungeonEnterMoveStop() => EventMyHeroDungeonEnterMoveStop?.Invoke();

    /// <summary>Asks the server to let the hero off the continent. False when another command waits for its answer.</summary>
    bool SetOut(CommandBody body)
    {
        if (!CanSend)
            return false;
        OnEventMyHeroDungeonEnterMoveStop();
        return Command(body);
    }

    // The answers: what the server says, and whether it has done what it was asked for. If it hasn't, the player has read why.

    void LeaveContinent(bool bDone, EnDungeonPlay enKind, Delegate? tell)
    {
        if (bDone)
            LeaveContinent(enKind, tell);
    }

    /// <summary>The server has taken the hero off the continent, and the dungeon's scene is loaded next.</summary>
    void LeaveContinent(EnDungeonPlay enKind, Delegate? tell)
    {
        m_enDungeonPlay = enKind;
        tell?.Invoke();
        EventDungeonSetOut?.Invoke();
    }

    /// <summary>The dungeon's scene asks to be let in. It waits for the answer, so this may not be dropped.</summary>
    public void Enter(Action send) => WhenFree(send);

    /// <summary>What every answer to an entry brings. What the kind has besides it has taken before.</summary>
    void Arrived(int? nLocationId, IArrival arrival, Action tell)
    {
        if (arrival is IStaminaSpent spent)
            MyHero.SetStamina(false, spent.stamina);
        if (arrival is IRunClock clock)     // who comes later finds it going
            (m_flMultiDungeonRemainingStartTime, m_flMultiDungeonRemainingLimitTime) = (clock.remainingStartTime, clock.remainingLimitTime);
        MyHero.LocationId = nLocationId ?? MyHero.LocationId;
        (MyHero.Hp, MyHero.PaidImmediateRevivalDailyCount, m_bDungeonStart) = (arrival.hp, arrival.paidImmediateRevivalDailyCount, true);
        tell();
        EventDungeonArrived?.Invoke();
    }

    // What all kinds tell, each time after their own event: whoever doesn't care which kind it is hears these.

    /// <summary>The hero is on his way in, and the dungeon's scene is loaded.</summary>
    public event Delegate? EventDungeonSetOut;

    /// <summary>The hero stands inside, also on the next floor of a maze.</summary>
    public event Delegate? EventDungeonArrived;

    /// <summary>A step or a wave begins.</summary>
    public event Delegate? EventDungeonStepStarted;

    /// <summary>The one fight begins that the whole run is.</summary>
    public event Delegate? EventDungeonRunStarted;

    /// <summary>The same place once more, as another floor: its scene is loaded anew.</summary>
    public event Delegate? EventDungeonNextFloor;

    /// <summary>The hero is on its way home: to which continent, and whether that is another scene than this one.</summary>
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

    // The same for the dungeons of the story, which have a manager of their own.
    public void OnEventDungeonArrived() => EventDungeonArrived?.Invoke();
    public void OnEventDungeonStepStarted() => EventDungeonStepStarted?.Invoke();
    public void OnEventDungeonLeft(int nContinentId, bool bChangeScene) => EventDungeonLeft?.Invoke(nContinentId, bChangeScene);

    public event Delegate<int>? EventDungeonEnterFail;

    /// <summary>Back to the continent that the hero came from.</summary>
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

    /// <summary>Fights are allowed everywhere but in a dungeon that the hero has not reached yet.</summary>
    public bool DungeonStart() => m_enDungeonPlay < EnDungeonPlay.Story || m_bDungeonStart;

    // Out

    void Left(bool bDone, IWayHome home, Delegate<int>? tell)
    {
        if (bDone)
            Left(home, tell);
    }

    void Left(IWayHome home, Delegate<int>? tell) => Left(home.hp, home.previousContinentId, home.previousNationId, tell);

    /// <summary>What every way home brings: after leaving, giving up, or being sent away. What made the hero stronger or weaker inside stays there.</summary>
    void Left(int nHp, int nContinentId, int nNationId, Delegate<int>? tell)
    {
        CsBuffDebuffManager.Instance.ResetDungeonBuffDebuffAttrFactor();
        (MyHero.Hp, MyHero.InitEntranceLocationParam, MyHero.MyHeroEnterType) = (nHp, nNationId, EnMyHeroEnterType.PrevContinent);
        StopAutoPlay(this);     // the hero who played by itself is gone with the place, and the next run is begun anew
        tell?.Invoke(nContinentId);
        EventDungeonLeft?.Invoke(nContinentId, true);
    }

    /// <summary>Whether a hero has been let out. Who is outside already needs no reason why not.</summary>
    bool HasLeft(int nReturnCode, string strKey, int nKnown)
    {
        const int c_nNotInside = 101;
        return (nReturnCode != c_nNotInside || m_enDungeonPlay != EnDungeonPlay.None) && Succeeded(nReturnCode, strKey, nKnown);
    }

    /// <summary>The same for kinds in which nobody is kept: whom the server doesn't let out goes back to the continent by himself, and reads why.</summary>
    bool HasLeftOrGoes(int nReturnCode, string strKey, int nKnown)
    {
        if (nReturnCode == 0 || m_enDungeonPlay == EnDungeonPlay.None)
            return HasLeft(nReturnCode, strKey, nKnown);
        DungeonEnterFail();
        return Succeeded(nReturnCode, strKey, nKnown);
    }

    /// <summary>After the kind's own event: a fallen hero stands again. Panels hear this one, whatever the kind.</summary>
    public event Delegate? EventDungeonRevive;

    void Revived(bool bDone, IRevival revival, Delegate? tell)
    {
        if (!bDone)
            return;
        (MyHero.Hp, MyHero.PaidImmediateRevivalDate, MyHero.PaidImmediateRevivalDailyCount) = (revival.hp, revival.date, revival.paidImmediateRevivalDailyCount);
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

    /// <summary>Anything has changed in a dungeon, for views that show how it stands.</summary>
    public event Delegate? EventDungeonChanged;

    /// <summary>A dungeon has brought experience, and perhaps a level. How much it was the results say.</summary>
    public event Delegate<bool>? EventDungeonExpAcquired;

    /// <summary>Whether the message that is being read has raised the level; null without experience.</summary>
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

    /// <summary>The same for the dungeons of the story, which have a manager of their own.</summary>
    public void HeardElsewhere() => Heard();

    // Skipped

    /// <summary>The hero has what a dungeon brings, without playing it.</summary>
    public event Delegate? EventDungeonSwept;

    [As(null)] bool m_bSwept;

    /// <summary>What every skipped dungeon costs.</summary>
    void Swept(int nStamina, int nFreeSweeps, DateTime dtDate, params PDInventorySlot?[] aSlot)
    {
        MyHero.SetStamina(false, nStamina);
        (MyHero.FreeSweepDailyCount, MyHero.FreeSweepCountDate) = (nFreeSweeps, dtDate);
        MergeSlots(aSlot);
        m_bSwept = true;
    }

    // How it ends

    public event Delegate<bool>? EventDungeonResult;
    public void DungeonResult(bool bSuccess) => EventDungeonResult?.Invoke(bSuccess);

    public event Delegate? EventDungeonClear;

    /// <summary>The last monster of a cleared dungeon lies still. Said once a run.</summary>
    public void DungeonClear()
    {
        if (m_bDungeonClear)
            return;
        m_bDungeonClear = true;
        EventDungeonClear?.Invoke();
    }

    /// <summary>Tells of the end; what is left of the monsters falls. If there are none, nobody else would say that it is over.</summary>
    void Ended(bool bSuccess, Action tell)
    {
        DungeonResult(bSuccess);
        tell();
        if (bSuccess && CsGameData.Instance.ListMonsterObjectInfo.Count == 0)
            DungeonClear();
    }

    // The hero plays by itself

    public event Delegate<EnDungeonPlay>? EventDungeonStartAutoPlay;
    public event Delegate<object, EnDungeonPlay>? EventDungeonStopAutoPlay;

    public void StartAutoPlay()
    {
        if (WaitResponse || m_bAuto)
            return;
        m_bAuto = true;
        EventDungeonStartAutoPlay?.Invoke(m_enDungeonPlay);
    }

    /// <summary>Goes on where a show or another floor has come in between.</summary>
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
