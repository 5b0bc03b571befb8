using ClientCommon;

namespace Server;

/// <summary>
/// Carts of quests: only their owner drives them. Left alone, they stand where they were left, for others to see, until their owner leaves
/// the game; at the next login they stand there again.
/// </summary>
sealed class Carts : Rules
{
    /// <summary>Clients report where they are a few times a second, so somebody may be a little ahead.</summary>
    const float Tolerance = 3;

    /// <summary>Hands a cart over; its new owner sits on it already, since clients don't know yet where it would stand.</summary>
    public PDCartInstance HandOver(Hero hero, int cartId, int type)
    {
        TakeBack(hero);
        var yard = hero.State<Yard>();
        (yard.CartId, yard.Type, yard.Hp) = (cartId, type, The<Growth>().MaxHpOf(hero));
        var cart = Make(hero, yard);
        Drive(cart);
        return Seen(cart);
    }

    /// <summary>A better one in its place; the driver stays where he sits.</summary>
    public void Change(Cart cart, int cartId)
    {
        cart.Owner.State<Yard>().CartId = cart.CartId = cartId;
        Tell(InView(cart.Owner), new SEBCartChangedEventBody { instanceId = cart.InstanceId, cartId = cartId });
    }

    /// <summary>The quest is over.</summary>
    public void TakeBack(Hero hero)
    {
        if (hero.Peek<Yard>().CartId == 0)
            return;
        if (CartOf(hero) is { } cart)
            Remove(cart);
        hero.Moment<Own>().Cart = null;
        hero.State<Yard>().CartId = 0;
    }

    public Cart? CartOf(Hero hero) => hero.Moment<Own>().Cart;
    public bool IsDriving(Hero hero) => CartOf(hero) is { IsDriven: true };

    /// <summary>Where the cart of the hero's quest stands, for who comes back.</summary>
    public void Find(Hero hero, PDHeroMainQuest quest)
    {
        if (CartOf(hero) is { Type: PDCartInstance.kType_MainQuest } cart && hero.Peek<Yard>() is var yard)
            (quest.cartInstanceId, quest.cartContinentId, quest.cartPosition, quest.cartRotationY) = (cart.InstanceId, yard.ContinentId, yard.Position, yard.RotationY);
    }

    /// <summary>Makes the cart of a hero who comes back; it stands where it was left.</summary>
    public void Restore(Hero hero)
    {
        if (hero.State<Yard>() is { CartId: > 0 } yard && CartOf(hero) == null)
            Park(Make(hero, yard), yard);
    }

    Cart Make(Hero hero, Yard yard) => hero.Moment<Own>().Cart =
        new(Game.NewId(), yard.CartId, yard.Type, hero) { MaxHp = The<Growth>().MaxHpOf(hero), Hp = Math.Max(1, yard.Hp) };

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

    /// <summary>A cart goes along through gates, where it is in no place, but neither into dungeons nor with the hero's other ways: it stays where he drove it.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        if (CartOf(hero) is not { IsDriven: true } cart)
            return;
        if (place.IsContinent && cart.Place is null)
        {
            Put(cart, place);
            return;
        }
        Remove(cart);
        Park(cart, hero.Peek<Yard>());
    }

    /// <summary>What others see of it. Its owner isn't shown the cart that he sits on: his client has it.</summary>
    public PDCartInstance Seen(Cart cart)
    {
        var (record, sheet) = (PDCartInstance.Create(cart.Type)!, cart.Owner.Peek<HeroSheet>());
        (record.instanceId, record.cartId, record.level, record.maxHP, record.hp) = (cart.InstanceId, cart.CartId, sheet.Level, cart.MaxHp, cart.Hp);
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
        Require(!The<Transformations>().HasOne(hero), 106);
        Drive(cart);
        var seen = Seen(cart);
        Tell(InView(hero), new SEBCartGetOnEventBody { heroId = hero.Id, cartInst = seen });
        return new() { cartInst = seen };
    }

    float ReachOf(Cart cart) => Data.One(Data.Rows.carts, row => row.cartId, cart.CartId)?.ridableRange ?? 0;

    void Drive(Cart cart)
    {
        The<Mounts>().GetOff(cart.Owner);
        cart.IsDriven = true;
        if (cart.Owner.Place is { } place)
            Put(cart, place);
        Remember(cart.Owner);
    }

    /// <summary>Clients also say so when they have been told that the hero is off.</summary>
    void CartGetOff(Hero hero)
    {
        if (CartOf(hero) is not { IsDriven: true } cart)
            return;
        Leave(cart);
        Tell(InView(hero), new SEBCartGetOffEventBody { instanceId = cart.InstanceId, hero = The<Entrance>().Describe(hero) });
    }

    void Leave(Cart cart)
    {
        Remember(cart.Owner);
        SlowDown(cart);
        var yard = cart.Owner.Peek<Yard>();
        (cart.IsDriven, cart.Position, cart.RotationY) = (false, yard.Position, yard.RotationY);
    }

    [Every(5)]
    void Remember(Hero hero)
    {
        if (CartOf(hero) is { IsDriven: true } && hero.Place is { IsContinent: true } place)
            Remember(hero, place.ContinentId, place.NationId, hero.Position, hero.RotationY);
    }

    static void Remember(Hero hero, int continentId, int nationId, PDVector3 position, float rotationY)
    {
        var yard = hero.State<Yard>();
        (yard.ContinentId, yard.NationId, yard.Position, yard.RotationY) = (continentId, nationId, position, rotationY);
    }

    void CartMove(Hero hero, CEBCartMoveEventBody move)
    {
        if (IsDriving(hero))
            The<Movement>().Move(hero, new() { heroId = hero.Id, placeInstanceId = move.placeInstanceId, position = move.position, rotationY = move.rotationY });
    }

    // Its moves say all that others have to know.
    void CartMoveStart(Hero hero) { }
    void CartMoveEnd(Hero hero) { }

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
        // Who loses the connection in the gate finds his cart behind it, as himself.
        var sheet = hero.Sheet;
        Remember(hero, sheet.ContinentId, sheet.ContinentNationId, sheet.Position, sheet.RotationY);
    }

    CartPortalExitResponseBody CartPortalExit(Hero hero) => new() { entranceInfo = The<Continents>().Arrive(hero) };

    // Blows

    public void Hurt(Cart cart, PDHitResult result, Hero by)
    {
        Tell(Watching(cart), new SEBCartHitEventBody { cartInstanceId = cart.InstanceId, hitResult = result });
        Wear(cart, result.hp, by);
    }

    /// <summary>Who sees the cart, its owner always.</summary>
    public static Hero[] Watching(Cart cart) => [.. (cart.Place?.Around(cart) ?? []).Append(cart.Owner).Distinct()];

    /// <summary>A cart that breaks throws its driver off. A supply run ends with it; whatever else needs one finds it whole again.</summary>
    public void Wear(Cart cart, int hp, Hero by)
    {
        cart.Hp = hp;
        if (cart.Hp > 0)
            return;
        if (cart.IsDriven)
            Leave(cart);
        if (cart.Type == PDCartInstance.kType_SupplySupportQuest)
            The<SupplySupports>().Broken(cart, by);
        else
            cart.Hp = cart.MaxHp;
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
    }
}
