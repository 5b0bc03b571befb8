using ClientCommon;

namespace Server;

/// <summary>
/// Quest carts, which only their owner can drive. A parked cart stays where it was left, visible to others, until its owner leaves the
/// game. At the next login it is there again.
/// </summary>
sealed class Carts : Rules
{
    /// <summary>Clients report their position only a few times a second, so it may differ by this much.</summary>
    const float Tolerance = 3;

    /// <summary>Nobody goes farther from the cart to defend it.</summary>
    const float Near = 15;

    /// <summary>Hands over a cart. Its new owner is driving it already, since clients don't know yet where it would stand.</summary>
    public PDCartInstance HandOver(Hero hero, int cartId, int type)
    {
        TakeBack(hero);
        The<Transformations>().End(hero, isOver: false); // or the cart would be as tough as the monster that he was
        var yard = hero.State<Yard>();
        (yard.CartId, yard.Type, yard.Hp) = (cartId, type, The<Growth>().MaxHpOf(hero));
        var cart = Make(hero, yard);
        Drive(cart);
        return Seen(cart);
    }

    /// <summary>Replaces the cart with a better one. The driver stays seated.</summary>
    public void Change(Cart cart, int cartId)
    {
        var before = cart.CartId;
        Game.Store.OrElse(() => cart.CartId = before);
        cart.Owner.State<Yard>().CartId = cart.CartId = cartId;
        Tell(InView(cart.Owner), new SEBCartChangedEventBody { instanceId = cart.InstanceId, cartId = cartId });
    }

    /// <summary>Removes the cart when the quest is over.</summary>
    public void TakeBack(Hero hero)
    {
        if (hero.Peek<Yard>().CartId == 0)
            return;
        var (own, cart) = (hero.Moment<Own>(), CartOf(hero));
        Game.Store.OrElse(() => own.Cart = cart);
        if (cart != null)
            Remove(cart);
        own.Cart = null;
        hero.State<Yard>().CartId = 0;
    }

    public Cart? CartOf(Hero hero) => hero.Moment<Own>().Cart;
    public bool IsDriving(Hero hero) => CartOf(hero) is { IsDriven: true };

    /// <summary>Whether the hero's cart stands near the hero.</summary>
    public bool IsWaiting(Hero hero) =>
        CartOf(hero) is { IsDriven: false, Place: { } place } cart
        && place == hero.Place
        && cart.Position.DistanceTo(hero.Position) <= Near;

    /// <summary>The speed of the cart that the hero is driving, in centimetres per second.</summary>
    public int? SpeedOf(Hero hero) =>
        CartOf(hero) is { IsDriven: true } cart ? cart.FastUntil > Now ? Data.Config.cartHighSpeed : Data.Config.cartNormalSpeed : null;

    /// <summary>Fills in where the cart of the hero's quest is, for a hero who returns.</summary>
    public void Find(Hero hero, PDHeroMainQuest quest)
    {
        if (CartOf(hero) is { Type: PDCartInstance.kType_MainQuest } cart && hero.Peek<Yard>() is var yard)
            (quest.cartInstanceId, quest.cartContinentId, quest.cartPosition, quest.cartRotationY) = (
                cart.InstanceId,
                yard.ContinentId,
                yard.Position,
                yard.RotationY
            );
    }

    /// <summary>Creates the cart of a returning hero where it was left.</summary>
    public void Restore(Hero hero)
    {
        if (hero.State<Yard>() is { CartId: > 0 } yard && CartOf(hero) == null)
            Park(Make(hero, yard), yard);
    }

    Cart Make(Hero hero, Yard yard)
    {
        var own = hero.Moment<Own>();
        var cart = new Cart(Game.NewId(), yard.CartId, yard.Type, hero) { MaxHp = The<Growth>().MaxHpOf(hero), Hp = Math.Max(1, yard.Hp) };
        Game.Store.OrElse(() =>
        {
            Remove(cart);
            own.Cart = null;
        });
        return own.Cart = cart;
    }

    void Park(Cart cart, Yard yard)
    {
        (cart.IsDriven, cart.Position, cart.RotationY) = (false, yard.Position, yard.RotationY);
        Put(cart, The<Continents>().PlaceOf(yard.ContinentId, yard.NationId));
    }

    static void Put(Cart cart, Place place)
    {
        cart.Place = place;
        place.Carts[cart.InstanceId] = cart;
    }

    void Remove(Cart cart)
    {
        if (cart.Place is not { } place)
            return;
        Tell(place.Around(cart).Where(other => other != cart.Owner).ToArray(), new SEBCartExitEventBody { instanceId = cart.InstanceId });
        place.Forget(cart);
        cart.Place = null;
    }

    public override void Logout(Hero hero)
    {
        if (CartOf(hero) is not { } cart)
            return;
        if (cart.IsDriven)
            Leave(cart);
        hero.State<Yard>().Hp = cart.Hp;
        Remove(cart);
        hero.Moment<Own>().Cart = null;
    }

    /// <summary>
    /// A cart goes through gates with its driver and has no place in between. It doesn't go into dungeons or on the hero's other journeys,
    /// but stays where it was last driven.
    /// </summary>
    public override void Arrived(Hero hero, Place place)
    {
        EndDrive(hero);
        if (CartOf(hero) is not { IsDriven: true } cart)
            return;
        if (place.IsContinent && cart.Place is null)
        {
            Game.Store.OrElse(() => Remove(cart));
            Put(cart, place);
            return;
        }
        Remove(cart);
        Park(cart, hero.Peek<Yard>());
    }

    /// <summary>The record that others see. The owner's client already has the cart that its hero is driving.</summary>
    public PDCartInstance Seen(Cart cart)
    {
        var (record, sheet) = (PDCartInstance.Create(cart.Type)!, cart.Owner.Peek<HeroSheet>());
        (record.instanceId, record.cartId, record.level, record.maxHP, record.hp) = (
            cart.InstanceId,
            cart.CartId,
            sheet.Level,
            cart.MaxHp,
            cart.Hp
        );
        (record.isHighSpeed, record.remainingAccelCoolTime) = (cart.FastUntil > Now, RestOf(cart));
        (record.position, record.rotationY) = (cart.Position, cart.RotationY);
        (record.ownerId, record.ownerName, record.ownerNationId) = (cart.Owner.Id, sheet.Name, sheet.NationId);
        record.rider = cart.IsDriven ? The<Entrance>().Describe(cart.Owner) : null;
        return record;
    }

    // Driving

    CartGetOnResponseBody CartGetOn(Hero hero, CartGetOnCommandBody command)
    {
        var cart = CartOf(hero) is { } own && own.InstanceId == command.instanceId ? own : throw Refuse(101);
        Require(!cart.IsDriven, 102);
        Require(cart.Place == hero.Place && cart.Position.DistanceTo(hero.Position) <= ReachOf(cart) + Tolerance, 103);
        Require(hero.Sheet.Hp > 0, 104);
        Require(!The<Battle>().IsFighting(hero), 105);
        Drive(cart);
        var seen = Seen(cart);
        Tell(InView(hero), new SEBCartGetOnEventBody { heroId = hero.Id, cartInst = seen });
        return new() { cartInst = seen };
    }

    float ReachOf(Cart cart) => Data.One(Data.Rows.carts, row => row.cartId, cart.CartId)?.ridableRange ?? 0;

    void Drive(Cart cart)
    {
        TimedWork.BreakOff(cart.Owner);
        The<Mounts>().GetOff(cart.Owner);
        The<Transformations>().End(cart.Owner, isOver: false); // its client shows it driving as itself
        Game.Store.OrElse(() => cart.IsDriven = false);
        cart.IsDriven = true;
        if (cart.Owner.Place is { } place)
            Put(cart, place);
        Remember(cart.Owner);
    }

    /// <summary>Clients also send this after they were told that the hero is off the cart.</summary>
    public void CartGetOff(Hero hero)
    {
        if (CartOf(hero) is not { IsDriven: true } cart)
            return;
        Leave(cart);
        if (cart.Place == null)
        {
            Park(cart, hero.Peek<Yard>()); // he has got off in a gate, and arrives behind it on foot
            return;
        }
        Tell(InView(hero), new SEBCartGetOffEventBody { instanceId = cart.InstanceId, hero = The<Entrance>().Describe(hero) });
        // Its driver would look for it where his client has left it, and others where they have seen him fall.
        if (The<Movement>().IsBehind(hero) || hero.Peek<HeroSheet>().Hp <= 0)
            ShowAnew(cart);
    }

    void Leave(Cart cart)
    {
        Remember(cart.Owner);
        SlowDown(cart);
        var yard = cart.Owner.Peek<Yard>();
        (cart.IsDriven, cart.Position, cart.RotationY) = (false, yard.Position, yard.RotationY);
        cart.Owner.Moment<Own>().DrivesOnUntil = Now + Session.LongestSilence;
    }

    /// <summary>The hero does something for which his client must know that he is off the cart.</summary>
    public void EndDrive(Hero hero) => hero.Moment<Own>().DrivesOnUntil = default;

    /// <summary>A driver who gets off drives on until his client has heard of it.</summary>
    bool DrivesOn(Hero hero) => hero.Moment<Own>().DrivesOnUntil > Now;

    /// <summary>Saves the place of a cart that is being driven.</summary>
    public void Remember(Hero hero)
    {
        if (CartOf(hero) is { IsDriven: true } && hero.Place is { IsContinent: true } place)
            Remember(hero, place.ContinentId, place.NationId, hero.Position, hero.RotationY);
    }

    /// <summary>Puts the cart of a hero who is in no place where the hero will appear.</summary>
    public static void Recall(Hero hero)
    {
        var sheet = hero.Peek<HeroSheet>();
        Remember(hero, sheet.ContinentId, sheet.ContinentNationId, sheet.Position, sheet.RotationY);
    }

    static void Remember(Hero hero, int continentId, int nationId, PDVector3 position, float rotationY)
    {
        var yard = hero.State<Yard>();
        (yard.ContinentId, yard.NationId, yard.Position, yard.RotationY) = (continentId, nationId, position, rotationY);
    }

    void CartMove(Hero hero, CEBCartMoveEventBody move)
    {
        if (IsDriving(hero) || DrivesOn(hero))
            The<Movement>()
                .Follow(
                    hero,
                    new()
                    {
                        heroId = hero.Id,
                        placeInstanceId = move.placeInstanceId,
                        position = move.position,
                        rotationY = move.rotationY,
                    }
                );
    }

    // The cart's moves tell others all they need to know.
    void CartMoveStart(Hero hero) { }

    /// <summary>On a bad line, a driver gets off later than he wanted. His cart must stand there, or he couldn't get on again.</summary>
    void CartMoveEnd(Hero hero)
    {
        if (!DrivesOn(hero) || CartOf(hero) is not { IsDriven: false, Place: { } place } cart || place != hero.Place
            || cart.Position.DistanceTo(hero.Position) <= Tolerance)
            return;
        Remember(hero, place.ContinentId, place.NationId, hero.Position, hero.RotationY);
        (cart.Position, cart.RotationY) = (hero.Position, hero.RotationY);
        ShowAnew(cart);
    }

    CartAccelerateResponseBody CartAccelerate(Hero hero)
    {
        var cart = CartOf(hero) is { IsDriven: true } own ? own : throw Refuse(101);
        var succeeds = cart.RestsUntil <= Now;
        if (succeeds)
        {
            cart.FastUntil = Now.AddSeconds(Data.Config.cartHighSpeedDuration);
            cart.RestsUntil = cart.FastUntil.AddSeconds(Data.Config.cartAccelCoolTime);
            Tell(InView(hero), new SEBCartHighSpeedStartEventBody { instanceId = cart.InstanceId });
        }
        return new() { isSuccess = succeeds, remainingAccelCoolTime = RestOf(cart) };
    }

    float RestOf(Cart cart) => Math.Max(0, (float)(cart.RestsUntil - Now).TotalSeconds);

    [Every(0.25)]
    void Tire(Hero hero)
    {
        if (CartOf(hero) is { } cart && cart.FastUntil != default && cart.FastUntil <= Now)
            SlowDown(cart);
    }

    void SlowDown(Cart cart)
    {
        if (cart.FastUntil == default)
            return;
        cart.FastUntil = default;
        Tell(cart.Owner, new SEBMyCartHighSpeedEndEventBody());
        Tell(InView(cart.Owner), new SEBCartHighSpeedEndEventBody { instanceId = cart.InstanceId });
    }

    // Gates

    void CartPortalEnter(Hero hero, CartPortalEnterCommandBody command)
    {
        var cart = CartOf(hero) is { IsDriven: true } own ? own : throw Refuse(101);
        Require(The<Transmissions>().WhyNot(hero, command.portalId) == 0, 101);
        Remove(cart);
        The<Transmissions>().Pass(hero, command.portalId);
        // If the connection is lost in the gate, the cart is found on the other side, like the hero.
        Recall(hero);
    }

    CartPortalExitResponseBody CartPortalExit(Hero hero) => new() { entranceInfo = The<Continents>().Arrive(hero) };

    // Damage

    public void Hurt(Cart cart, PDHitResult result, Hero by)
    {
        Tell(Watching(cart), new SEBCartHitEventBody { cartInstanceId = cart.InstanceId, hitResult = result });
        Wear(cart, result.hp, by);
    }

    /// <summary>Everybody who sees the cart, and always its owner.</summary>
    public static Hero[] Watching(Cart cart) => [.. (cart.Place?.Around(cart) ?? []).Append(cart.Owner).Distinct()];

    /// <summary>
    /// A broken cart throws its driver off. A supply run ends with it; for other quests the cart is whole again afterwards.
    /// </summary>
    public void Wear(Cart cart, int hp, Hero by)
    {
        var before = (cart.IsDriven, cart.Hp);
        Game.Store.OrElse(() => (cart.IsDriven, cart.Hp) = before);
        cart.Hp = hp;
        if (cart.Hp > 0)
            return;
        The<AbnormalStates>().LiftAll(cart); // or it would go on burning once it is whole again
        The<Pvp>().Lose(cart.Owner, by);
        if (cart.IsDriven)
        {
            Leave(cart);
            The<Battle>().StartFight(cart.Owner); // in a fight, clients let their hero get off
        }
        if (cart.Type == PDCartInstance.kType_SupplySupportQuest)
            The<SupplySupports>().Broken(cart, by);
        else
            Mend(cart);
    }

    /// <summary>
    /// Clients remove a broken cart, or go on showing it without health, so they get it anew. An owner who is elsewhere doesn't, or it
    /// would stand there, too.
    /// </summary>
    void Mend(Cart cart)
    {
        cart.Hp = cart.MaxHp;
        ShowAnew(cart);
    }

    void ShowAnew(Cart cart)
    {
        var watching = cart.Place!.Around(cart).ToArray();
        Tell(watching, new SEBCartExitEventBody { instanceId = cart.InstanceId });
        Tell(watching, new SEBCartEnterEventBody { cartInst = Seen(cart) });
    }

    /// <summary>The cart of the hero's quest, and where it was left.</summary>
    public sealed class Yard
    {
        public int CartId, Type, Hp, ContinentId, NationId;
        public PDVector3 Position;
        public float RotationY;
    }

    sealed class Own
    {
        public Cart? Cart;
        public DateTimeOffset DrivesOnUntil;
    }
}
