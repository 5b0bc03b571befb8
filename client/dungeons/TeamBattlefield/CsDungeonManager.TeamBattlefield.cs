using ClientCommon;

namespace Mrvn;

public enum EnBattlefieldState
{
    None, Waiting, Playing, End,
}

// The battle of two teams. The game protocol doesn't support it yet: nothing is sent, no events are raised, and its page stays hidden.
// Everything that scenes, panels and automatic play need is here, so that only these methods and events have to change when it opens.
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

    /// <param name="bReset">Clears the list; the other parameters are ignored.</param>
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
    public void SendContinentExitForTeamBattlefieldEnter() { } // closed, like the methods below
    public void SendTeamBattlefieldEnter() { } // closed
    public void SendTeamBattlefieldExit() { } // closed
    public void SendTeamBattlefieldAbandon() { } // closed
    public void SendTeamBattlefieldRevive() { } // closed

#pragma warning disable CS0067 // nothing raises these while it is closed
    /// <summary>Whether the hero may enter now, whether it is open, whether it is over, and how many are waiting.</summary>
    public event Delegate<bool, bool, bool, int>? EventTeamBattlefieldInfo;
    public event Delegate? EventTeamBattlefieldInfoFail;
    public event Delegate? EventContinentExitForTeamBattlefieldEnter;
    public event Delegate<Guid, PDVector3, float, PDHero[]>? EventTeamBattlefieldEnter;
    public event Delegate<PDTeamBattlefieldMember[]>? EventTeamBattlefieldPlayWaitStart;
    public event Delegate? EventTeamBattlefieldStart;
    public event Delegate? EventTeamBattlefieldPointAcquisition;
    public event Delegate? EventHeroTeamBattlefieldPointAcquisition;
    /// <summary>How long the hero is invulnerable, its position and its direction.</summary>
    public event Delegate<float, PDVector3, float>? EventTeamBattlefieldRevive;
    public event Delegate<int>? EventTeamBattlefieldExit;
    public event Delegate<bool, long, int>? EventTeamBattlefieldAbandon;
    public event Delegate<int>? EventTeamBattlefieldBanished;
    public event Delegate<int, int, bool, long>? EventTeamBattlefieldClear;
    public event Delegate? EventTeamBattlefieldServerBestRecordUpdated;
#pragma warning restore CS0067
}
