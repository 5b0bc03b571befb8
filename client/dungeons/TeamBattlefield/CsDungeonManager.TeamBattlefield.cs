using ClientCommon;

namespace Mrvn;

public enum EnBattlefieldState
{
    None, Waiting, Playing, End,
}

// The battle of two teams. The game protocol has no word for it yet: nothing is sent and nobody is told anything, and its page stays
// hidden. What scenes, panels and automatic play need of it stands here, so that only these methods and events change on the day it opens.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.TeamBattlefield)] float m_flTeamBattlefieldRemainingEnterWaitingTime;
    [OfRun(EnDungeonPlay.TeamBattlefield)] int m_nTeamBattlefieldKillcount;
    [OfRun(EnDungeonPlay.TeamBattlefield)] int m_nTeamBattlefieldPoint;
    [OfRun(EnDungeonPlay.TeamBattlefield)] EnBattlefieldState m_enBattlefieldState;

    readonly Dictionary<Guid, CsTeamBattlefieldPointValue> m_dicTeamBattlefieldHeroPoint = [];

    public static CsTeamBattlefield? TeamBattlefield
    {
        get => CsGameData.Instance.TeamBattlefield;
        set => CsGameData.Instance.TeamBattlefield = value;
    }

    public IReadOnlyDictionary<Guid, CsTeamBattlefieldPointValue> DicTeamBattlefieldHeroPoint => m_dicTeamBattlefieldHeroPoint;

    public sealed class CsTeamBattlefieldPointValue(Guid guidHeroId, string strHeroName, int nPoint, long lPointUpdatedTimeTicks)
        : CsPointValue(guidHeroId, strHeroName, nPoint, lPointUpdatedTimeTicks);

    /// <param name="bReset">Forgets everybody; the rest doesn't matter then.</param>
    public void SetTeamBattlefieldPoint(Guid guidHeroId, string strHeroName, int nPoint, long lPointUpdatedTimeTicks, bool bReset)
    {
        if (bReset)
            m_dicTeamBattlefieldHeroPoint.Clear();
        else if (m_dicTeamBattlefieldHeroPoint.TryGetValue(guidHeroId, out var value))
            (value.Point, value.PointUpdatedTimeTicks) = (nPoint, lPointUpdatedTimeTicks);
        else
            m_dicTeamBattlefieldHeroPoint[guidHeroId] = new(guidHeroId, strHeroName, nPoint, lPointUpdatedTimeTicks);
    }

    public void TeamBattlefieldEnter() => Log.Info("TeamBattlefieldEnter: closed");
    public void SendTeamBattlefieldInfo() => Log.Info("SendTeamBattlefieldInfo: closed");
    public void SendContinentExitForTeamBattlefieldEnter() { }      // closed, as the following
    public void SendTeamBattlefieldEnter() { }                      // closed
    public void SendTeamBattlefieldExit() { }                       // closed
    public void SendTeamBattlefieldAbandon() { }                    // closed
    public void SendTeamBattlefieldRevive() { }                     // closed

#pragma warning disable CS0067 // Nobody raises them while it is closed.
    /// <summary>Whether one may enter now, whether it is open and over, and how many wait.</summary>
    public event Delegate<bool, bool, bool, int>? EventTeamBattlefieldInfo;
    public event Delegate? EventTeamBattlefieldInfoFail;
    public event Delegate? EventContinentExitForTeamBattlefieldEnter;
    public event Delegate<Guid, PDVector3, float, PDHero[]>? EventTeamBattlefieldEnter;
    public event Delegate<PDTeamBattlefieldMember[]>? EventTeamBattlefieldPlayWaitStart;
    public event Delegate? EventTeamBattlefieldStart;
    public event Delegate? EventTeamBattlefieldPointAcquisition;
    public event Delegate? EventHeroTeamBattlefieldPointAcquisition;
    /// <summary>For how long nobody can hurt the hero, where he stands and where he looks.</summary>
    public event Delegate<float, PDVector3, float>? EventTeamBattlefieldRevive;
    public event Delegate<int>? EventTeamBattlefieldExit;
    public event Delegate<bool, long, int>? EventTeamBattlefieldAbandon;
    public event Delegate<int>? EventTeamBattlefieldBanished;
    public event Delegate<int, int, bool, long>? EventTeamBattlefieldClear;
    public event Delegate? EventTeamBattlefieldServerBestRecordUpdated;
#pragma warning restore CS0067
}
