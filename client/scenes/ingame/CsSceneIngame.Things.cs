/*
 * Creates, updates and removes the scene's NPCs, usable objects, carts, obstacles and portals,
 * keeping each kind in a dictionary by id. Creation checks the dictionary, loads a template,
 * creates the model under a named parent node and registers it. Where loading is asynchronous,
 * things can change during the wait: PutNpc therefore checks the dictionary again, and carts use
 * m_cartArrivals, which also gathers events for a cart that is still loading. Removal takes the
 * entry out before destroying the node, and for most kinds counts towards the clean-up in
 * RemoveObjectCheck.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using ClientCommon;

namespace Mrvn;

// NPCs, usable objects, carts, obstacles and portals.
public abstract partial class CsSceneIngame
{
    // NPCs

    protected IEnumerator<Wait> AsyncCreateContinentNpc(CsNpcInfo? csNpcInfo)
    {
        // Only NPCs of the continent the hero is on are created. The dictionary check here merely
        // saves a needless load; the one that prevents duplicates after the wait is in PutNpc.
        if (csNpcInfo == null || csNpcInfo.ContinentId != MyHero.LocationId || m_dicNpcs.ContainsKey(csNpcInfo.NpcId))
            yield break;
        if (Ingame.LoadAssetAsync<Template>("Prefab/NpcObject/" + csNpcInfo.TemplateName) is not { } request)
            yield break;
        yield return Wait.For(request);
        if (request.asset != null)
            PutNpc(csNpcInfo.NpcId, request.asset, csNpcInfo.Position, npc => npc.InitNpc(csNpcInfo));
        else
            Log.Info(
                $"######################          AddNpcAssetAsync     resourceRequest.asset == Null    csNpcInfo.PrefabName = {csNpcInfo.TemplateName}"
            );
    }

    /// <summary>Every nation has such a place, but the war is only fought in one of them.</summary>
    protected IEnumerator<Wait> AsyncCreateNationWarNPC(CsNationWarNpc? csNationWarNpc)
    {
        // A missing continent gives null and so doesn't match the hero's location. The last test
        // compares the nation under attack with the one whose land the hero entered, so elsewhere
        // these NPCs are left out.
        if (
            csNationWarNpc == null
            || m_dicNpcs.ContainsKey(csNationWarNpc.NpcId)
            || csNationWarNpc.Continent?.ContinentId != MyHero.LocationId
            || CsNationWarManager.Instance.MyNationWarDeclaration?.TargetNationId != MyHero.InitEntranceLocationParam
        )
            yield break;
        Log.Info($"############## CreateNationWarNPC() ####################      csNationWarNpc.NpcId = {csNationWarNpc.NpcId}");
        if (Ingame.LoadAssetAsync<Template>("Prefab/NpcObject/" + csNationWarNpc.TemplateName) is not { } request)
            yield break;
        yield return Wait.For(request);
        if (request.asset == null)
        {
            Log.Info(
                $"######################          CreateNationWarNPC     resourceRequest.asset == Null    csNationWarNpc.PrefabName = {csNationWarNpc.TemplateName}"
            );
            yield break;
        }
        // Two more seconds in which the same NPC may be created by another call, which PutNpc then
        // notices.
        yield return Wait.Seconds(2);
        PutNpc(csNationWarNpc.NpcId, request.asset, default, npc => npc.InitNationWarNpc(csNationWarNpc));
    }

    /// <summary>
    /// The compiler fills in strRoutine with the name of the calling method, so the log shows which
    /// coroutine came too late. Pass it by hand only to log another name.
    /// </summary>
    protected void PutNpc(int nNpcId, Template template, Vector3 vtPosition, Action<CsNpc> init, [CallerMemberName] string strRoutine = "")
    {
        // Checked before anything is created, so returning is enough and the NPC already in place
        // stays untouched.
        if (m_dicNpcs.ContainsKey(nNpcId))
        {
            Log.Info($"{strRoutine}: duplicate npcId={nNpcId} (stale coroutine), destroying duplicate");
            return;
        }
        var model = template.Create(Node.Get("Npc"), at: vtPosition);
        _ = (Add<Agent>(model), Add<CapsuleCollider>(model));
        // The NPC is registered before init runs, so code called from init can already find it by
        // its id.
        init(m_dicNpcs[nNpcId] = Add<CsNpc>(model));
    }

    protected void RemoveNpc(int nNpcId) => RemoveUnit(m_dicNpcs, nNpcId);
    protected void ClearNpc() => Clear(m_dicNpcs);

    /// <summary>
    /// An id that isn't registered is neither destroyed nor counted. If the node was already
    /// destroyed elsewhere, the entry still goes and still counts.
    /// </summary>
    void RemoveUnit<TKey, TUnit>(Dictionary<TKey, TUnit> units, TKey id) where TKey : notnull where TUnit : Component
    {
        if (!units.Remove(id, out var unit))
            return;
        if (unit != null)
            unit.Node.Destroy();
        RemoveObjectCheck();
    }

    // Usable objects

    protected void CreateInteractionObject(int nArrangeNo, long lInstanceId, Guid guidHeroId)
    {
        // The arrange number names a place in the continent's list, and that place's ObjectId
        // names the kind of thing. If the instance already exists or either lookup fails, nothing
        // is created. Loading here doesn't yield, so no second check for duplicates is needed.
        if (m_dicInteractionObject.ContainsKey(lInstanceId)
            || Data.GetContinent(MyHero.LocationId)?.ContinentObjectArrangeList.Find(arrange => arrange.ArrangeNo == nArrangeNo)
                is not { } arrange
            || Data.GetContinentObject(arrange.ObjectId) is not { } thing)
            return;
        if (Ingame.LoadAsset<Template>("Prefab/InteractionObject/" + thing.TemplateName) is not { } template)
        {
            Log.Info($"CreateInteractionObject         需要确认预制体名称         PrefabName = {thing.TemplateName}");
            return;
        }
        Other(guidHeroId, _ => Log.Info($" OtherHero正在与 {thing.TemplateName} 进行交互。"));
        var model = template.Create(Node.Get("Object"));
        _ = (Add<CapsuleCollider>(model), Add<Agent>(model));
        var usable = m_dicInteractionObject[lInstanceId] = Add<CsInteractionObject>(model);
        usable.Init(lInstanceId, arrange, thing.Name);
    }

    protected void RemoveInteractionObject(long lInstanceId) => RemoveUnit(m_dicInteractionObject, lInstanceId);
    protected void ClearInteractionObject() => Clear(m_dicInteractionObject);

    // Carts

    protected void Cart(long lInstanceId, Action<CsCartObject> action)
    {
        // Runs the action at once if the cart is there, and otherwise leaves it with
        // m_cartArrivals. CreateCart replays it after the model is put down, so an event that
        // comes in during the load isn't lost.
        if (m_dicCart.TryGetValue(lInstanceId, out var cart) && cart != null)
            action(cart);
        else
            m_cartArrivals.Tell(lInstanceId, action);
    }

    protected IEnumerator<Wait> CreateCart(PDCartInstance? pDCartInstance)
    {
        if (pDCartInstance == null)
            yield break;
        var lInstanceId = pDCartInstance.instanceId;
        // Another call is already loading this cart. Instead of creating a second one, wait for it
        // to finish and then go on to seat the rider from this call's newer data.
        if (m_cartArrivals.IsExpected(lInstanceId)) // and its owner may have got on since then
            yield return Wait.Until(() => !m_cartArrivals.IsExpected(lInstanceId));
        else if (!m_dicCart.ContainsKey(lInstanceId))
        {
            if (m_cartArrivals.Expect(lInstanceId) is not { } news)
                yield break;
            if (Ingame.LoadAssetAsync<Template>(CartModel(pDCartInstance)) is { } request)
            {
                yield return Wait.For(request);
                // Arrive fails if the cart was cancelled during the load, for example by
                // RemoveCart, and then no model may be put down. The second condition concerns
                // only the player's own cart, as && binds tighter than ||.
                if (!m_cartArrivals.Arrive(lInstanceId, news) || pDCartInstance.ownerId == MyHero.HeroId && IsRunOver(pDCartInstance))
                    yield break;
                var put = PutCart(pDCartInstance, request.asset);
                Log.Info(
                    $"1. CreateCart     instanceId = {lInstanceId}  //  PrefabName = {Data.GetCart(pDCartInstance.cartId)?.TemplateName} csCartObject = {put}"
                );
                news.ForEach(happened => Cart(lInstanceId, happened)); // a better cart may have taken its place
            }
            // Also reached when no load could be started. The expectation has to end then too, or
            // other calls waiting above for this id would never continue.
            m_cartArrivals.Cancel(lInstanceId);
        }
        // A cart that already existed comes straight here, so a repeated call only updates its
        // rider. If the model couldn't be loaded there is no entry, and nobody is seated.
        if (m_dicCart.TryGetValue(lInstanceId, out var cart))
            yield return Wait.For(SeatRider(cart, pDCartInstance));
        Log.Info($"CreateCart   csCartObject = {cart}");
    }

    static string? CartModel(PDCartInstance pDCartInstance) =>
        Data.GetCart(pDCartInstance.cartId) is { } cart ? "Prefab/CartObject/" + cart.TemplateName : null;

    CsCartObject? PutCart(PDCartInstance pDCartInstance, Template? template)
    {
        if (template == null)
            return null;
        // Replaces any entry with this id without destroying the old model, so ChangeCart calls
        // RemoveCart first.
        var cart = m_dicCart[pDCartInstance.instanceId] = Add<CsCartObject>(template.Create(Node.Get("Player")));
        cart.Init(pDCartInstance);
        return cart;
    }

    /// <summary>
    /// Ends in one of three ways: a parked cart, the player's own ride, or someone else's. Only the
    /// last has to wait, because that hero may not be in the scene yet.
    /// </summary>
    IEnumerator<Wait> SeatRider(CsCartObject cart, PDCartInstance pDCartInstance)
    {
        Log.Info($"2. CreateCart     pDCartInstance.rider = {pDCartInstance.rider}");
        cart.CartInstance = pDCartInstance;
        cart.ChangeRiding(pDCartInstance.rider != null);
        if (pDCartInstance.rider == null)
        {
            Log.Info("5. CreateCart     NoneRide ");
            if (pDCartInstance.ownerId == MyHero.HeroId)
                Mine(hero => hero.NetEventCartParked(cart));
            yield break;
        }
        if (pDCartInstance.ownerId == MyHero.HeroId)
        {
            Log.Info("3. CreateCart     MyHero ");
            MyHero.CartInstance = pDCartInstance; // a cart that is merely parked isn't the hero's current ride
            Mine(hero => hero.NetEventCartGetOn(cart));
            yield break;
        }
        Log.Info("4. CreateCart     OtherHero ");
        var guidOwner = pDCartInstance.ownerId;
        if (!m_dicHeros.ContainsKey(guidOwner))
            ShowHero(pDCartInstance.rider);
        // The second half ends the wait when the owner's creation was cancelled or failed;
        // otherwise this would wait for a hero who never comes.
        yield return Wait.Until(() => m_dicHeros.ContainsKey(guidOwner) || !m_heroArrivals.IsExpected(guidOwner));
        yield return Wait.Seconds(1);
        // During the waits the cart may have been removed or its rider may have got off, so both
        // are checked again.
        if (cart != null && cart.RidingCart)
            Other(guidOwner, hero => hero.NetEventCartGetOn(cart));
    }

    /// <summary>
    /// Swaps the model of an existing cart in a single step, without yielding. If the owner isn't
    /// in the scene, the cart is still replaced but nobody is seated; if the new model can't be
    /// loaded, the old one is gone and the rider stays off.
    /// </summary>
    protected void ChangeCart(PDCartInstance? pDCartInstance)
    {
        if (pDCartInstance == null || !m_dicCart.ContainsKey(pDCartInstance.instanceId))
            return;
        var owner = FindHero(pDCartInstance.ownerId);
        if (owner is CsHero rider)
        {
            Log.Info(
                rider.IsMyHero
                    ? "1. CartChange     m_csPlayer.HeroId == pDCartInstance.ownerId"
                    : $"2. CreateCart     pDCartInstance.rider = {pDCartInstance.rider?.name}"
            );
            // The rider gets off first, because RemoveCart destroys the old model at once.
            rider.NetEventCartGetOff();
        }
        RemoveCart(pDCartInstance.instanceId);
        if (
            PutCart(pDCartInstance, Ingame.LoadAsset<Template>(CartModel(pDCartInstance))) is not CsCartObject cart
            || owner is not CsHero hero
        )
            return;
        Log.Info(
            hero.IsMyHero
                ? "3. CartChange     m_csPlayer.HeroId == pDCartInstance.ownerId"
                : $"4. CreateCart     pDCartInstance.rider = {pDCartInstance.rider?.name}"
        );
        hero.NetEventCartGetOn(cart);
        if (hero.IsMyHero)
            MyHero.CartInstance = pDCartInstance;
    }

    /// <summary>At once, because another cart with the same id, and so with the same name plate, may take its place.</summary>
    protected void RemoveCart(long lInstanceId)
    {
        // Comes before the dictionary check, because a cart that is still loading has no entry yet
        // and would otherwise appear after its removal.
        m_cartArrivals.Cancel(lInstanceId);
        if (!m_dicCart.Remove(lInstanceId, out var cart))
            return;
        if (cart != null)
            cart.Node.DestroyNow();
        RemoveObjectCheck();
    }

    public virtual void RemoveHeroCart(Guid guidHeroId, long lInstanceId)
    {
        // The hero leaves the cart state while the cart still exists; only then is the cart
        // destroyed.
        Other(guidHeroId, hero =>
        {
            if (hero.IsTransformationStateCart())
                hero.ChangeTransformationState(CsHero.EnTransformationState.None, false, null);
        });
        RemoveCart(lInstanceId);
    }

    protected void ClearCartObject()
    {
        // Carts still loading are given up too, or they would turn up in the emptied scene.
        m_cartArrivals.Clear();
        Clear(m_dicCart);
    }

    // Obstacles and portals

    protected void CreateObstacle(int nObstacleId, Vector3 vtPosition, float flRotationY, float flScale)
    {
        // An obstacle that already exists keeps its position, rotation and scale; to move one,
        // remove it first.
        if (m_dicObstacle.ContainsKey(nObstacleId) || Ingame.LoadAsset<Template>("Prefab/Dungeon/Curtain") is not { } template)
            return;
        var obstacle = m_dicObstacle[nObstacleId] = template.Create(
            Node.Get("Object"),
            nObstacleId.ToString(CultureInfo.InvariantCulture),
            at: vtPosition
        );
        (obstacle.LocalScale, obstacle.Angles) = (new(flScale), new(0, flRotationY, 0));
    }

    protected void RemoveObstacle(int nObstacleId)
    {
        if (!m_dicObstacle.Remove(nObstacleId, out var obstacle))
            return;
        obstacle.Destroy();
        RemoveObjectCheck();
    }

    protected void RemovePortal(int nPortalId)
    {
        if (m_dicPortal.Remove(nPortalId, out var portal) && portal != null)
            portal.Node.Destroy();
    }

    protected void ClearPortal()
    {
        // Goes through the children of the Portal node instead of the dictionary, so portals that
        // were never registered there are destroyed as well.
        foreach (var portal in Node.Get("Portal").Children)
            portal.Destroy();
        m_dicPortal.Clear();
    }
}
