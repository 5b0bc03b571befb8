using System.Globalization;

namespace Mrvn;

/// <summary>The purpose of an automatic walk.</summary>
public enum EnAutoMovePlay
{
    None,
    Move,
    Npc,
    Fishing,
    MainCart,
    SupplyCart,
    NationWar,
    GuildSupplyCart,
    EliteMonster,
    GuildFarmNpc,
    TrueHero,
}

/// <summary>
/// Walks to a given place, through portals into other continents and nations if need be. The destination is kept outside, in <see
/// cref="CsGameData"/> and <see cref="CsIngameData"/>, so that the walk can continue in the next place.
/// </summary>
public partial class CsPlayThemeMoveMove : CsPlayThemeMove
{
    const float c_flWayPointRadius = 4;
    const float c_flPortalRange = 1;

    EnAutoMovePlay m_enAutoMovePlay;

    /// <summary>The first step is taken even if the hero isn't idle.</summary>
    bool m_bAutoStart;

    /// <summary>The destination is in another place, where the walk has to continue.</summary>
    bool m_bSavable;
    bool m_bTartgetNpc;

    /// <summary>The envoy to other nations has already been asked.</summary>
    bool m_bTravelAsked;

    static CsGameData Data => CsGameData.Instance;
    static CsIngameData Ingame => CsIngameData.Instance;

    int OwnNationId => m_csMyHeroInfo!.Nation?.NationId ?? 0;

    /// <summary>The hero is on the continent and in the nation of its destination.</summary>
    bool IsInTargetPlace => IsInPlace(Data.AutoMoveLocationId, Data.AutoMoveNationId);

    bool IsInPlace(int nContinentId, int nNationId) =>
        nContinentId == m_csMyHeroInfo!.LocationId && NationOnWay(nContinentId, nNationId) == m_csMyHeroInfo.InitEntranceLocationParam;

    /// <summary>Neutral continents are the same for all nations, so nobody has to travel to another nation to get there.</summary>
    int NationOnWay(int nContinentId, int nNationId) =>
        Data.GetContinent(nContinentId) is { IsNationTerritory: false } ? m_csMyHeroInfo!.InitEntranceLocationParam : nNationId;

    /// <summary>The player has chosen a portal of this place.</summary>
    bool IsToPortal => IsInTargetPlace && Ingame.AutoPortalId != 0;

    /// <summary>The guild island has no onward route: the hero sails home and continues from there.</summary>
    static bool IsSailing => CsGuildManager.IsOnIsland && Data.GetContinent(Data.AutoMoveLocationId) != null;

    public override int GetTypeSub() => (int)m_enAutoMovePlay;
    public override bool IsSavable() => m_bSavable;

    protected override void StartAutoPlay() => m_timer.Init(c_flInterval);

    protected override void StopAutoPlay(bool bNotify)
    {
        if (!IsThisAutoPlaying)
            return;
        Log.Info($"CsPlayThemeMoveMove.StopAutoPlay()  {bNotify}");
        ForgetGoal();
        m_enAutoMovePlay = EnAutoMovePlay.None;
        if (bNotify)
            CsGameEventToUI.Instance.OnEventAutoStop(EnAutoStateType.Move);
    }

    static void ForgetGoal() =>
        (Data.AutoMoveObjectPos, Data.AutoMoveLocationId, Data.AutoMoveNationId, Ingame.AutoPlayNpcId) = (default, 0, 0, 0);

    /// <summary>Returns false if there is no route.</summary>
    bool SetMove(EnAutoMovePlay enKind, int nContinentId, int nNationId, Vector3 vtPos, int nNpcId, int nPortalId)
    {
        var player = m_csPlayer!;
        m_bSavable = !IsInPlace(nContinentId, nNationId);
        // No path leads out of a dungeon, so the hero continues what it is doing there.
        if (m_bSavable && Ingame.IngameManagement?.IsContinent() != true && !CsGuildManager.IsOnIsland)
        {
            if (CsUIData.Instance.DungeonInNow != EnDungeon.None)
                return false;
            StopOthers(player);
            SetGoal(nContinentId, nNationId, vtPos, nNpcId, nPortalId);
            SetOutOnArrival(enKind);
            return true;
        }
        if (enKind == EnAutoMovePlay.Move)
            player.ResetBattleMode();
        (m_bTartgetNpc, m_bTravelAsked) = (nNpcId != 0, false);
        player.SetAutoPlay(null);
        SetGoal(nContinentId, nNationId, vtPos, nNpcId, nPortalId);
        if (!IsSailing && !ShowWay(player))
        {
            ForgetGoal();
            return false;
        }
        m_enAutoMovePlay = enKind;
        player.SetAutoPlay(this, bNotify: false);
        m_bAutoStart = true;
        return true;
    }

    /// <summary>A quest that was to continue outside would call the hero away from there.</summary>
    void StopOthers(CsMyPlayer player)
    {
        player.SetAutoPlay(null);
        foreach (var kind in CsQuestKinds.Instance.All.Where(kind => kind.Auto))
            kind.Stop(this);
    }

    /// <summary>The hero is already leaving the dungeon.</summary>
    static void SetOutOnArrival(EnAutoMovePlay enKind) =>
        (Ingame.AutoPlayKey, Ingame.AutoPlaySub) = (MakeTypeKey(EnAutoMode.Move, (int)enKind), (int)enKind);

    static void SetGoal(int nContinentId, int nNationId, Vector3 vtPos, int nNpcId, int nPortalId)
    {
        (Data.AutoMoveObjectPos, Data.AutoMoveLocationId, Data.AutoMoveNationId) = (vtPos, nContinentId, nNationId);
        (Ingame.AutoPlayNpcId, Ingame.AutoPortalId) = (nNpcId, nPortalId);
    }

    bool ShowWay(CsMyPlayer player)
    {
        if (NextPosition(player) is not { } vtNext)
            return false;
        player.SetWayPoint(vtNext, m_bTartgetNpc && IsInTargetPlace ? EnWayPointType.Npc : EnWayPointType.Move, c_flWayPointRadius);
        if (player.DisplayPath != null)
            player.DisplayPath.SetPath(vtNext);
        return true;
    }

    /// <summary>
    /// The destination, or the next portal or envoy on the way there. Without a route the hero stays where it is, instead of walking to the
    /// result of an earlier search.
    /// </summary>
    Vector3? NextPosition(CsMyPlayer player)
    {
        if (IsInTargetPlace)
            return Data.AutoMoveObjectPos;
        var vtNext = player.ChaseContinent(NationOnWay(Data.AutoMoveLocationId, Data.AutoMoveNationId), Data.AutoMoveLocationId);
        if (!vtNext.Near(default))
            return vtNext;
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"CsPlayThemeMoveMove: no way to continent {Data.AutoMoveLocationId}"));
        End(player);
        return null;
    }

    protected override void UpdateAutoPlay()
    {
        var player = m_csPlayer!;
        if (IsWithSomebody || player.SkillStatus.IsStatusPlayAnim || (!player.IsStateIdle && !m_bAutoStart))
            return;
        if (IsSailing)
            CsGuildManager.Instance.SendGuildTerritoryExit();
        else if (
            (Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto || m_enAutoMovePlay == EnAutoMovePlay.Move)
            && NextPosition(player) is { } vtNext
        )
            MoveOn(player, vtNext);
        m_bAutoStart = false;
    }

    /// <summary>The hero walks right into a portal: its usual stopping distance may be larger than the portal.</summary>
    void MoveOn(CsMyPlayer player, Vector3 vtNext)
    {
        if (!IsInTargetPlace && Data.GetPortalList(m_csMyHeroInfo!.LocationId).Any(portal => portal.Position.Near(vtNext)))
            MovePlayer(vtNext, c_flPortalRange, false);
        else if (!MovePlayer(vtNext, IsToPortal ? c_flPortalRange : player.AutoMoveStopRange, m_bTartgetNpc))
            return;
        else if (IsInTargetPlace)
            Arrive(player); // it was already there, so no end of a walk will be reported
        else if (!m_bTravelAsked && FindEnvoyOnWay(player) is { } envoy)
            TravelOn(player, envoy);
    }

    public override void ArrivalMoveToPos()
    {
        var player = m_csPlayer!;
        var bAtGoal = player.MovePos.Near(Data.AutoMoveObjectPos);
        if (Ingame.PlayerAutoMode == EnPlayerAutoMode.Manual)
        {
            if (bAtGoal)
                End(player);
        }
        else if (IsThisAutoPlaying && m_enAutoMovePlay == EnAutoMovePlay.NationWar)
            ArriveForWar(player);
        else if (IsThisAutoPlaying && bAtGoal)
            Arrive(player);
    }

    void ArriveForWar(CsMyPlayer player)
    {
        if (IsInTargetPlace)
            End(player);
        else if (!m_bTravelAsked && FindEnvoyOnWay(player) is { } envoy)
            TravelOn(player, envoy);
    }

    /// <summary>The envoy to the destination's nation, if the hero is beside one.</summary>
    CsNpcInfo? FindEnvoyOnWay(CsMyPlayer player) =>
        NationOnWay(Data.AutoMoveLocationId, Data.AutoMoveNationId) == m_csMyHeroInfo!.InitEntranceLocationParam
            ? null
        : Data.NpcInfoList.Find(npc =>
            npc.NpcType == (int)EnNpcType.NationTransmission
            && npc.ContinentId == m_csMyHeroInfo.LocationId
            && player.IsTargetInDistance(npc.Position, npc.InteractionMaxRange)
        );

    /// <summary>
    /// The journey is requested only once, and the walk continues on the other side. A hero whose level is too low is told so.
    /// </summary>
    void TravelOn(CsMyPlayer player, CsNpcInfo envoy)
    {
        if (m_enAutoMovePlay == EnAutoMovePlay.NationWar && CsNationWarManager.Instance.WaitResponse)
            return; // it would not be heard; the hero asks again right away
        m_bTravelAsked = player.IsQuestDialog = true;
        player.LookAtPosition(envoy.Position);
        if (m_enAutoMovePlay == EnAutoMovePlay.NationWar)
            CsNationWarManager.Instance.NationTransmissionReadyOK();
        else
            CsGameEventToUI.Instance.OnEventArrivalNpcByAuto(envoy.NpcId, Data.AutoMoveNationId);
    }

    void Arrive(CsMyPlayer player)
    {
        Log.Info($"CsPlayThemeMoveMove.ArrivalMoveToPos()  {m_enAutoMovePlay}");
        player.ChangeState(CsHero.EnState.Idle);
        ActOnArrival(player);
        End(player);
    }

    void ActOnArrival(CsMyPlayer player)
    {
        switch (m_enAutoMovePlay)
        {
            case EnAutoMovePlay.Npc:
                player.ResetBattleMode(); // or it would run straight back to the hunt
                RunOnPlayer(Speak(player, Ingame.AutoPlayNpcId, Data.AutoMoveNationId));
                break;
            case EnAutoMovePlay.Fishing:
                CsFishingQuestManager.Instance.ArrivalNpcDialog();
                Ingame.IngameManagement?.NpcDialog(Ingame.AutoPlayNpcId);
                break;
            case EnAutoMovePlay.MainCart:
                GetOnCart(player, CsMainQuestManager.Instance.CartInstanceId);
                break;
            case EnAutoMovePlay.SupplyCart:
                GetOnCart(player, CsSupplySupportQuestManager.Instance.CartInstanceId);
                break;
            case EnAutoMovePlay.GuildSupplyCart:
                GetOnCart(player, CsGuildManager.Instance.GuildSupplySupportQuestPlay?.CartInstanceId ?? 0);
                break;
        }
    }

    static IEnumerator<Wait> Speak(CsMyPlayer player, int nNpcId, int nNationId)
    {
        if (EscapeKey.KeepsTalksWaiting)
        {
            TellWhyHeWaits();
            yield return Wait.Until(() => !EscapeKey.KeepsTalksWaiting || !player.IsStateIdle);
            if (!player.IsStateIdle || player.IsAutoPlaying)
                yield break; // the player has gone on to something else
        }
        CsGameEventToUI.Instance.OnEventArrivalNpcByAuto(nNpcId, nNationId);
    }

    static void GetOnCart(CsMyPlayer player, long lInstanceId)
    {
        if (!player.IsTransformationStateCart())
            CsCartManager.Instance.SendCartGetOn(lInstanceId);
    }

    void End(CsMyPlayer player)
    {
        m_enAutoMovePlay = EnAutoMovePlay.None;
        player.SetAutoPlay(null);
    }

    /// <summary>A walk to a portal ends inside it; a walk through a portal continues on the other side.</summary>
    public override void EnterPortal(int nPortalId)
    {
        if (m_enAutoMovePlay != EnAutoMovePlay.Move || nPortalId != Ingame.AutoPortalId)
            return;
        Ingame.AutoPlaySub = 0;
        m_csPlayer!.SetAutoPlay(null);
    }
}
