using System.Globalization;

namespace Mrvn;

// Talking to NPCs, the waypoint ring, and the route between continents.
public partial class CsMyPlayer
{
    const float c_flTalkRange = 4;

    /// <summary>The cosine of the angle at which the hero still looks at somebody.</summary>
    const float c_flFacing = 0.999f;

    /// <summary>Neighbouring continents connected by two portals, and which portal to use. 0 means the nearer one.</summary>
    static readonly (int From, int To, int First, int Second, int Choice)[] s_aPortalPair =
        [(6, 2, 62, 64, 0), (2, 1, 21, 22, 21), (2, 6, 21, 22, 0), (2, c_nAnyContinent, 21, 22, 22)];
    const int c_nAnyContinent = -1;

    CsWayPointObject? m_csWayPointObject;

    float m_flHeard;

    /// <summary>The player has pressed his way through a talk and not let go since.</summary>
    bool IsStillPressing => App.Input.PressesSince <= m_flHeard;

    /// <summary>The player wants to talk to an NPC nearby.</summary>
    void OnEventRequestNpcDialog()
    {
        var tr = IsStillPressing ? null : FindNpc(Node.Position);
        if (tr == null)
            return;
        SelectTarget(tr, true);
        ChangeState(EnState.Idle);
        RaiseArrivalMoveByTouch(true);
        if (!m_bQuestDialog && m_trTarget != null && m_trTarget.Tag == "Npc")
            TalkTo(m_trTarget);
        LookAtPosition(tr.Position);
        m_bQuestDialog = false;
    }

    /// <summary>The player has heard somebody out.</summary>
    public void HasHeard() => m_flHeard = Time.Real;

    bool Faces(Node tr) => Vector3.Dot(Flat(Node.Forward), Flat(tr.Position - Node.Position)) >= c_flFacing;

    void TalkTo(Node trNpc)
    {
        LookAtPosition(trNpc.Position);
        var nNpcId = Ingame?.GetNpcId(trNpc) ?? 0;
        var bWar = CsNationWarManager.Instance.IsNationWarNpc(nNpcId);
        Log.Info($"MoveByTouch   >>>   {(bWar ? "NationWarNpcDialog()   " : "OnEventArrivalNpcByTouch    ")} nNpcId = {nNpcId}");
        if (bWar)
            CsNationWarManager.Instance.NationWarNpcDialog();
        else
            ToUI.OnEventArrivalNpcByTouch(nNpcId);
        Ingame?.NpcDialog(nNpcId);
    }

    /// <summary>Turns the hero towards a speaker, for other players too.</summary>
    /// <param name="bStop">Also stops a hero who is running past.</param>
    public void ListenTo(Node trSpeaker, bool bStop)
    {
        if (bStop && IsStateKindOfMove())
        {
            ToUI.OnEventJoystickReset();
            ChangeState(EnState.Idle);
        }
        if (!IsStateIdle)
            return;
        if (!Faces(trSpeaker))
            LookAtPosition(trSpeaker.Position);
        ForceSyncMoveDataWithServer(false);
    }

    public Node? FindNpc(Vector3 vtPos) => FindTarget(vtPos, vtPos, "Npc", "Npc", c_flTalkRange, -1, -1);

    /// <summary>Shows the waypoint ring. The type None hides it.</summary>
    public void SetWayPoint(Vector3 vtPos, EnWayPointType enNewWayPointType, float flRaius)
    {
        if (m_csWayPointObject == null && !m_bIsDestroying)
            m_csWayPointObject = World.LoadAsset<Template>("Prefab/WayPoint")?.Create(Node.Parent, "WayPoint").Find<CsWayPointObject>();
        if (m_csWayPointObject != null)
            m_csWayPointObject.SetWayPoint(enNewWayPointType, vtPos, flRaius);
    }

    /// <summary>The next stage of the hero's automatic way is there.</summary>
    public bool IsLedTo(Vector3 vtPos) =>
        IsAutoPlaying && m_csWayPointObject != null && m_csWayPointObject.WayPointType != EnWayPointType.None
        && Vector3.Distance(m_csWayPointObject.WayPointPos with { Y = vtPos.Y }, vtPos) < 1;

    bool OnEventCheckQuestAreaInHero()
    {
        var bInside = m_csWayPointObject != null && m_csWayPointObject.WayPointType != EnWayPointType.None
            && IsTargetInDistance(m_csWayPointObject.WayPointPos, m_csWayPointObject.Radius);
        Log.Info($"OnEventCheckQuestAreaInHero()    >>>  {(bInside ? "true" : "false")}");
        return bInside;
    }

    /// <summary>The next position on the way to a continent of a nation: a portal or a travel NPC. Zero if there is no route.</summary>
    public Vector3 ChaseContinent(int nNation, int nContinentId)
    {
        var natTrans = Data.NpcInfoList.Find(npc => npc.NpcType == (int)EnNpcType.NationTransmission);
        var conTrans = Data.NpcInfoList.Find(npc => npc.NpcType == (int)EnNpcType.ContinentTransmission);
        var (nHere, nNationHere) = (m_csMyHeroInfo!.LocationId, m_csMyHeroInfo.InitEntranceLocationParam);
        var bConTransTakes = conTrans != null && nNationHere == NationId && conTrans.ContinentId == nHere && !IsTransformationStateCart();
        if (nNation != nNationHere && natTrans != null)
        {
            if (natTrans.ContinentId == nHere)
                return natTrans.Position;
            if (bConTransTakes)
                return conTrans!.Position;
            nContinentId = natTrans.ContinentId;
        }
        if (nHere == 2 && nContinentId == natTrans?.ContinentId && bConTransTakes)
            return conTrans!.Position;
        return FindPortalOfPair(nHere, nContinentId)?.Position ?? PortalSearch.FirstTo(nHere, nContinentId)?.Position ?? default;
    }

    CsPortal? FindPortalOfPair(int nFrom, int nTo)
    {
        var pair = Array.Find(s_aPortalPair, pair => pair.From == nFrom && (pair.To == nTo || pair.To == c_nAnyContinent));
        if (Data.GetPortal(pair.First) is not { } first || Data.GetPortal(pair.Second) is not { } second)
            return null;
        var bSecond =
            pair.Choice == 0 ? GetDistanceFormTarget(second.Position) < GetDistanceFormTarget(first.Position) : pair.Choice == pair.Second;
        return bSecond ? second : first;
    }
}
