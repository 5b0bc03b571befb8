/*
 * Turns requests from the UI and the managers into walks. A handler picks the kind of walk, the
 * stop range and the destination, and Go hands them to SetMove. Init subscribes the handlers and
 * starts a routine that waits for the scene and then looks for a walk stored in CsIngameData.
 * Resume sends such a walk through the same handler as a new request, so its conditions are
 * checked anew. If it can't go on, it is ended and the UI is told.
 */
using System.Globalization;

namespace Mrvn;

// Requests for a walk, and how it continues in the next place.
public partial class CsPlayThemeMoveMove
{
    /// <summary>
    /// Distances from the goal at which a walk may stop. Walks to an NPC use his own
    /// InteractionMaxRange instead.
    /// </summary>
    const float c_flPointRange = 2;
    const float c_flCartRange = 1.5f;
    const float c_flMonsterRange = 4;

    /// <summary>Height given to points picked on a map, which has no heights.</summary>
    const float c_flMapHeight = 100;

    /// <summary>Valleys may be so much lower than the zero of their land.</summary>
    const float c_flDeepest = 50;

    /// <summary>
    /// The base call comes first because it sets m_csPlayer, which the handlers and RestartAutoPlay
    /// need. An event added here must be removed in Uninit, or it would still reach a theme without
    /// a player.
    /// </summary>
    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        CsGameEventToIngame.Instance.EventPartyCalled += OnEventPartyCalled;
        CsGameEventToIngame.Instance.EventMapMove += OnEventMapMove;
        CsGameEventToIngame.Instance.EventNpcAutoMove += OnEventNpcAutoMove;
        CsDungeonManager.Instance.EventMyHeroDungeonEnterMoveStop += OnEventMyHeroDungeonEnterMoveStop;
        CsFishingQuestManager.Instance.EventFishingNpcAutoMove += OnEventFishingNpcAutoMove;
        CsNationWarManager.Instance.EventMoveToNationWarMonster += OnEventMoveToNationWarMonster;
        CsNationWarManager.Instance.EventNationWarFinished += OnEventNationWarFinished;
        CsCartManager.Instance.EventAutoMoveToCart += OnEventAutoMoveToCart;
        CsEliteManager.Instance.EventAutoMoveToEliteMonster += OnEventAutoMoveToEliteMonster;
        CsTrueHeroQuestManager.Instance.EventTrueHeroQuestAutoMove += OnEventTrueHeroQuestAutoMove;
        // Update skips a moving hero unless this is set, so a walk would get no updates until he
        // stood still.
        m_bUpdateOnMove = true;
        RestartAutoPlay();
    }

    public override void Uninit()
    {
        CsGameEventToIngame.Instance.EventPartyCalled -= OnEventPartyCalled;
        CsGameEventToIngame.Instance.EventMapMove -= OnEventMapMove;
        CsGameEventToIngame.Instance.EventNpcAutoMove -= OnEventNpcAutoMove;
        CsDungeonManager.Instance.EventMyHeroDungeonEnterMoveStop -= OnEventMyHeroDungeonEnterMoveStop;
        CsFishingQuestManager.Instance.EventFishingNpcAutoMove -= OnEventFishingNpcAutoMove;
        CsNationWarManager.Instance.EventMoveToNationWarMonster -= OnEventMoveToNationWarMonster;
        CsNationWarManager.Instance.EventNationWarFinished -= OnEventNationWarFinished;
        CsCartManager.Instance.EventAutoMoveToCart -= OnEventAutoMoveToCart;
        CsEliteManager.Instance.EventAutoMoveToEliteMonster -= OnEventAutoMoveToEliteMonster;
        CsTrueHeroQuestManager.Instance.EventTrueHeroQuestAutoMove -= OnEventTrueHeroQuestAutoMove;
        base.Uninit();
    }

    public void OnEventPartyCalled(int nContinentId, int nNationId, Vector3 vtPosition)
    {
        // The order matters: if MayEnter refuses, nothing is tried, and the message appears only
        // if Go fails although CanSetOff agrees.
        if (
            GoTo.MayEnter(nContinentId)
            && !Go(EnAutoMovePlay.Move, c_flPointRange, nContinentId, nNationId, vtPosition)
            && GoTo.CanSetOff()
        )
            CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, CsConfiguration.Instance.GetString("A29_TXT_02001"));
    }

    /// <summary>Returns false if the point isn't walkable or can't be reached.</summary>
    public bool OnEventMapMove(int nContinentId, int nNationId, Vector3 vtPosition, int nPortalId)
    {
        // Only a point with the map's height in the place where the hero is now can be put on the
        // ground, since the ray needs that scene. A point elsewhere goes on unchanged.
        if (vtPosition.Y == c_flMapHeight && nContinentId == m_csMyHeroInfo!.LocationId)
        {
            // The ray starts at height 100 and is 150 long, so it finds ground down to -50. A
            // miss, or a hit on something not tagged NavMesh, gives the origin, which the next
            // test takes as not walkable.
            vtPosition = CheckMovePosition(vtPosition);
            if (vtPosition.Near(default))
            {
                Log.Info("OnEventMapMove   >>   Don't Move Position,  Becauese Don't have Navmesh");
                m_csPlayer!.SetAutoPlay(null);
                return false;
            }
            vtPosition = m_csPlayer!.EndOfWay(vtPosition);
        }
        return Go(EnAutoMovePlay.Move, c_flPointRange, nContinentId, nNationId, vtPosition, nPortalId: nPortalId);
    }

    public bool OnEventNpcAutoMove(int nNationId, CsNpcInfo? csNpcInfo) => GoToNpc(EnAutoMovePlay.Npc, nNationId, csNpcInfo);
    public void OnEventFishingNpcAutoMove(CsNpcInfo? csNpcInfo) => GoToNpc(EnAutoMovePlay.Fishing, OwnNationId, csNpcInfo);

    public void OnEventMoveToNationWarMonster(int nNationId, int nContinentId, Vector3 vtPosition) =>
        Go(EnAutoMovePlay.NationWar, c_flMonsterRange, nContinentId, nNationId, vtPosition);

    /// <summary>There is nothing left to fight for, and the hero may be on the way to the enemy's land.</summary>
    void OnEventNationWarFinished(Guid guidDeclarationId, int nWinNationId)
    {
        // Walks of another kind go on, and so does this one while IsNaionWar still reports a war.
        if (m_enAutoMovePlay == EnAutoMovePlay.NationWar && !CsNationWarManager.Instance.IsNaionWar())
            End(m_csPlayer!);
    }

    public void OnEventAutoMoveToEliteMonster(int nContinentId, Vector3 vtPosition) =>
        Go(EnAutoMovePlay.EliteMonster, c_flMonsterRange, nContinentId, OwnNationId, vtPosition);

    public void OnEventTrueHeroQuestAutoMove(int nContinentId, int nNationId, Vector3 vtPosition) =>
        Go(EnAutoMovePlay.TrueHero, c_flPointRange, nContinentId, nNationId, vtPosition);

    public void OnEventAutoMoveToCart()
    {
        // The first cart that applies wins: main quest, then guild, then supply support. A resumed
        // walk to a cart is chosen anew here, so one stored as SupplyCart becomes MainCart if a
        // main quest with a cart is active by then.
        var main = CsMainQuestManager.Instance;
        if (main.MainQuest is { MainQuestType: EnMainQuestType.Cart } && main.MainQuestState != EnMainQuestState.None)
            Go(EnAutoMovePlay.MainCart, c_flCartRange, main.CartContinentId, OwnNationId, main.CartPosition);
        else if (CsGuildManager.Instance.GuildSupplySupportQuestPlay is { } play)
            Go(EnAutoMovePlay.GuildSupplyCart, c_flCartRange, play.CartContinentId, OwnNationId, play.CartPosition);
        else
            Go(EnAutoMovePlay.SupplyCart, c_flCartRange, CsSupplySupportQuestManager.Instance.CartContinentId, OwnNationId,
                CsSupplySupportQuestManager.Instance.CartPosition);
    }

    public void OnEventMyHeroDungeonEnterMoveStop() => m_csPlayer!.SetAutoPlay(null);

    /// <summary>
    /// Without an NPC this returns false before Go is called, so a walk in progress is left alone.
    /// </summary>
    bool GoToNpc(EnAutoMovePlay enKind, int nNationId, CsNpcInfo? csNpcInfo) =>
        csNpcInfo != null
        && Go(enKind, csNpcInfo.InteractionMaxRange, csNpcInfo.ContinentId, nNationId, csNpcInfo.Position, csNpcInfo.NpcId);

    bool Go(EnAutoMovePlay enKind, float flStopRange, int nContinentId, int nNationId, Vector3 vtPos, int nNpcId = 0, int nPortalId = 0)
    {
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"CsPlayThemeMoveMove: {enKind} to {vtPos} on continent {nContinentId} of nation {nNationId}"
            )
        );
        // Set before SetMove, so that the new walk doesn't begin with the stop range of the last
        // one.
        m_csPlayer!.AutoMoveStopRange = flStopRange;
        return SetMove(enKind, nContinentId, nNationId, vtPos, nNpcId, nPortalId);
    }

    /// <summary>The ground below a point on the map, or the origin if it isn't walkable.</summary>
    public static Vector3 CheckMovePosition(Vector3 vtPosition) =>
        Physics.Raycast(vtPosition, -Vector3.UnitY, c_flMapHeight + c_flDeepest, out var hit, Physics.Layers("Terrain"))
            && hit.Node.Tag == "NavMesh"
            ? hit.Point
            : default;

    public void RestartAutoPlay() => RunOnPlayer(DelayStart());

    /// <summary>
    /// Decides what becomes of a stored walk. Key and kind are cleared at the end whichever branch
    /// ran, so the same walk isn't resumed twice.
    /// </summary>
    IEnumerator<Wait> DelayStart()
    {
        yield return Wait.Until(() => Ingame.ActiveScene);
        var enKind = (EnAutoMovePlay)Ingame.AutoPlaySub;
        // Both stored values must agree: for kind 3 the key has to be 3 plus 1000 times the Move
        // mode. The key of another theme fails this test.
        if (Ingame.AutoPlayKey == MakeTypeKey(EnAutoMode.Move, (int)enKind))
        {
            if (Ingame.IngameManagement?.IsContinent() == true)
                Resume(enKind);
            // Resume returns nothing, so success shows in whether this theme now runs. This
            // catches a dungeon, where Resume is skipped, a kind whose condition no longer holds,
            // and a goal that was refused.
            if (!IsThisAutoPlaying)
                GiveUp();
        }
        else if (m_csPlayer != null && !m_csPlayer.IsAutoPlaying)
            TellOfEnd(); // the connection was lost before he could set out
        (Ingame.AutoPlayKey, Ingame.AutoPlaySub) = (0, 0);
    }

    /// <summary>A dungeon has called the hero away from his journey, or there is no reason for it any more.</summary>
    void GiveUp()
    {
        m_csPlayer!.SetAutoPlay(null);
        TellOfEnd();
    }

    static void TellOfEnd()
    {
        ForgetGoal();
        CsGameEventToUI.Instance.OnEventAutoStop(EnAutoStateType.Move);
    }

    /// <summary>
    /// A kind whose condition fails matches no case, so nothing starts and DelayStart gives up.
    /// Fishing, cart and elite walks use the hero's own nation, whatever nation was stored.
    /// </summary>
    void Resume(EnAutoMovePlay enKind)
    {
        var (nContinentId, nNationId, vtPos) = (Data.AutoMoveLocationId, Data.AutoMoveNationId, Data.AutoMoveObjectPos);
        switch (enKind)
        {
            case EnAutoMovePlay.Move: OnEventMapMove(nContinentId, nNationId, vtPos, Ingame.AutoPortalId); break;
            case EnAutoMovePlay.Npc: OnEventNpcAutoMove(nNationId, Data.GetNpcInfo(Ingame.AutoPlayNpcId)); break;
            case EnAutoMovePlay.Fishing: OnEventFishingNpcAutoMove(Data.GetNpcInfo(Ingame.AutoPlayNpcId)); break;
            // The stored position isn't used for carts; the handler asks the managers for the
            // cart's position again.
            case EnAutoMovePlay.MainCart:
            case EnAutoMovePlay.SupplyCart when CsSupplySupportQuestManager.Instance.CartInstanceId != 0:
            case EnAutoMovePlay.GuildSupplyCart when CsGuildManager.Instance.GuildSupplySupportQuestPlay != null:
                OnEventAutoMoveToCart();
                break;
            case EnAutoMovePlay.NationWar when CsNationWarManager.Instance.IsNaionWar():
                OnEventMoveToNationWarMonster(nNationId, nContinentId, vtPos);
                break;
            case EnAutoMovePlay.EliteMonster: OnEventAutoMoveToEliteMonster(nContinentId, vtPos); break;
            case EnAutoMovePlay.TrueHero: OnEventTrueHeroQuestAutoMove(nContinentId, nNationId, vtPos); break;
        }
    }
}
