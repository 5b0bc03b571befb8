using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Where heroes are: entering and leaving the continents, and who sees whom.</summary>
sealed class Continents : Rules
{
    readonly Dictionary<(int Continent, int Nation), Place> _places = [];

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var sheet = hero.Sheet;
        if (Data.Continent(sheet.ContinentId) == null)
            PutAtStart(hero);
        (login.initEntranceLocationId, login.initEntranceLocationParam) =
            SceneToWakeIn(hero) ?? (Data.Continent(sheet.ContinentId)?.locationId ?? 0, NationShownTo(hero));
        (login.previousContinentId, login.previousNationId) = (sheet.ContinentId, NationShownTo(hero));
    }

    (int LocationId, int Parameter)? SceneToWakeIn(Hero hero)
    {
        foreach (var places in SharedPlaces)
            if (places.SceneToWakeIn(hero) is { } scene)
            {
                hero.Moment<Way>().WakesIn = places;
                The<Revival>().HelpUp(hero); // the server may have stopped while it was lying there
                return scene;
            }
        return null;
    }

    IEnumerable<ISharedPlaces> SharedPlaces => Game.Features.OfType<ISharedPlaces>();

    /// <summary>
    /// A hero who logs out in a dungeon is revived, because nobody there could help it up. It returns to the continent, unless others can
    /// still be met in that place.
    /// </summary>
    public override void Logout(Hero hero)
    {
        var place = hero.Place;
        if (place == null && hero.Moment<Way>().WakesIn == null)
            RememberStay(hero); // it was on its way out
        Leave(hero);
        if (place is { IsContinent: false })
            The<Revival>().HelpUp(hero);
    }

    HeroInitEnterResponseBody HeroInitEnter(Hero hero)
    {
        var way = hero.Moment<Way>();
        (var places, way.WakesIn) = (way.WakesIn, null);
        var info = places?.Return(hero) ?? Arrive(hero);
        return new()
        {
            position = info.position,
            rotationY = info.rotationY,
            placeInstanceId = info.placeInstanceId,
            heroes = info.heroes,
            monsterInsts = info.monsters,
            continentObjectInsts = info.objectInsts,
            cartInsts = info.cartInsts,
        };
    }

    /// <summary>
    /// For the way out of a dungeon, and for a journey whose destination refused the hero: its client has gone back to where the hero was.
    /// </summary>
    PrevContinentEnterResponseBody PrevContinentEnter(Hero hero)
    {
        if (hero.Moment<Way>().From is { } from)
            (hero.Sheet.ContinentId, hero.Sheet.ContinentNationId, hero.Sheet.Position, hero.Sheet.RotationY) = from;
        return new() { entranceInfo = Arrive(hero) };
    }

    ContinentSaftyAreaEnterResponseBody ContinentSaftyAreaEnter(Hero hero)
    {
        Require(hero.Place == null, Refusal.NotAllowed);
        SendToSafety(hero);
        return new() { entranceInfo = Arrive(hero) };
    }

    /// <summary>Sends a hero elsewhere. It is in no place until its client has loaded the scene and enters.</summary>
    /// <param name="nationId">the nation that owns the land, if it isn't the hero's own</param>
    public void Send(Hero hero, int continentId, PDVector3 position, float rotationY, int nationId = 0)
    {
        Leave(hero);
        RememberStay(hero); // even after a crash, it won't wake up in the maze any more
        var (sheet, way, before) = (hero.Sheet, hero.Moment<Way>(), hero.Moment<Way>().From);
        Game.Store.OrElse(() => way.From = before);
        way.From ??= (sheet.ContinentId, sheet.ContinentNationId, sheet.Position, sheet.RotationY);
        (sheet.ContinentId, sheet.Position, sheet.RotationY) = (continentId, position, rotationY);
        sheet.ContinentNationId = Data.Continent(continentId)?.isNationTerritory == true ? nationId > 0 ? nationId : sheet.NationId : 0;
    }

    /// <summary>Whether the hero's level is high enough for a land.</summary>
    public bool IsOpenTo(Hero hero, int continentId) =>
        hero.Peek<HeroSheet>().Level >= (Data.Continent(continentId)?.requiredHeroLevel ?? 0);

    public void SendToSafety(Hero hero)
    {
        var config = Data.Config;
        if (hero.Sheet.ContinentId == config.startContinentId)
            Send(
                hero,
                config.startContinentId,
                Random.Near(
                    new(
                        config.startContinentSaftyRevivalXPosition,
                        config.startContinentSaftyRevivalYPosition,
                config.startContinentSaftyRevivalZPosition
            ),
            config.startContinentSaftyRevivalRadius
        ),
        config.startContinentSaftyRevivalYRotation
    );
        else
            Send(hero, config.saftyRevivalContinentId, Random.Near(new(config.saftyRevivalXPosition, config.saftyRevivalYPosition,
                config.saftyRevivalZPosition), config.saftyRevivalRadius), config.saftyRevivalYRotation);
    }

    /// <summary>Puts a hero on the continent where it was last, or where it was sent.</summary>
    public PDContinentEntranceInfo Arrive(Hero hero, bool isRevival = false)
    {
        var sheet = hero.Sheet;
        return Enter(hero, PlaceOf(sheet.ContinentId, sheet.ContinentNationId), sheet.Position, sheet.RotationY, isRevival);
    }

    /// <summary>
    /// Puts a hero into a place and tells those nearby: the second half of every journey. It is no way out of a fight, because it is
    /// refused while the hero is in a place.
    /// </summary>
    public PDContinentEntranceInfo Enter(Hero hero, Place place, PDVector3 position, float rotationY, bool isRevival = false)
    {
        Require(hero.Place == null, Refusal.NotAllowed);
        var (way, from, wakesIn) = (hero.Moment<Way>(), hero.Moment<Way>().From, hero.Moment<Way>().WakesIn);
        Game.Store.OrElse(() =>
        {
            place.Forget(hero);
            (hero.Place, way.From, way.WakesIn) = (null, from, wakesIn);
        });
        (hero.Place, hero.Position, hero.RotationY) = (place, position, rotationY);
        (way.From, way.WakesIn) = (null, null);
        place.Heroes.Add(hero);
        foreach (var feature in Game.Features)
            feature.Arrived(hero, place);
        RememberStay(hero);

        var view = place.LookAround(hero);
        Tell(place.Notice(hero), new SEBHeroEnterEventBody { hero = The<Entrance>().Describe(hero), isRevivalEnter = isRevival });
        The<Pvp>().Appeared(hero, isRevival);
        return new(place.InstanceId, place.ContinentId, NationShownTo(hero), view.addedHeroes, view.addedMonsterInsts,
            view.addedContinentObjectInsts, view.addedCartInsts, position, rotationY);
    }

    /// <summary>
    /// The nation shown as the owner of the land. Neutral land counts as the hero's own, or the client would lock half its menus.
    /// </summary>
    public static int NationShownTo(Hero hero) => hero.Sheet.ContinentNationId is > 0 and var nation ? nation : hero.Sheet.NationId;

    [Every(0.25)]
    void LookAround(Hero hero)
    {
        if (
            hero.Place?.LookAround(hero) is { } change
            && (
                change.addedHeroes.Length
                    + change.addedMonsterInsts.Length
                    + change.addedContinentObjectInsts.Length
                    + change.addedCartInsts.Length
                    + change.removedCartInsts.Length
            + change.removedHeroes.Length + change.removedMonsterInsts.Length + change.removedContinentObjectInsts.Length > 0))
            Tell(hero, change);
    }

    /// <summary>Whether the hero is where others can meet it, and so returns to the same spot.</summary>
    public bool IsAmongOthers(Hero hero) => hero.Place is { IsContinent: true } || SharedPlaces.Any(places => places.IsInside(hero));

    void RememberStay(Hero hero)
    {
        foreach (var places in SharedPlaces)
            places.Remember(hero);
    }

    /// <summary>Puts a hero who isn't in play at a spot in the place where it was last.</summary>
    public void Recall(Hero hero, PDVector3 position, float rotationY)
    {
        if (!SharedPlaces.Any(places => places.Recall(hero, position, rotationY)))
            (hero.Sheet.Position, hero.Sheet.RotationY) = (position, rotationY);
    }

    /// <summary>Whether a client event refers to the place where the hero is now, not to the previous one.</summary>
    public static bool IsHere(Hero hero, Guid placeInstanceId) => hero.Place?.InstanceId == placeInstanceId;

    public Place PlaceOf(int continentId, int nationId)
    {
        if (!_places.TryGetValue((continentId, nationId), out var place))
            _places[(continentId, nationId)] = place = new Place(Game, continentId, nationId);
        return place;
    }

    /// <summary>Takes a hero out of its place. On a continent it will return to the same spot.</summary>
    public void Leave(Hero hero)
    {
        if (hero.Place is not { } place)
            return;
        TimedWork.BreakOff(hero);
        if (place.IsContinent)
            (hero.Sheet.Position, hero.Sheet.RotationY) = (hero.Position, hero.RotationY);
        RememberStay(hero);
        The<Carts>().Remember(hero);
        hero.Sheet.Journeys++;
        Tell(place.Showing(hero), new SEBHeroExitEventBody { heroId = hero.Id });
        place.Forget(hero);
        hero.Place = null;
    }

    void PutAtStart(Hero hero)
    {
        var config = Data.Config;
        Send(
            hero,
            config.startContinentId,
            Random.Near(new(config.startXPosition, config.startYPosition, config.startZPosition), config.startRadius),
            config.startYRotation
        );
        hero.Moment<Way>().From = null; // the hero was nowhere before
    }

    /// <summary>Only set between two places.</summary>
    sealed class Way
    {
        /// <summary>The hero has logged in, and its client is loading one of these places.</summary>
        public ISharedPlaces? WakesIn;

        /// <summary>Where the hero was before it set out.</summary>
        public (int ContinentId, int NationId, PDVector3 Position, float RotationY)? From;
    }
}

/// <summary>Journeys from one continent to another: portals, and people who take travellers along.</summary>
sealed class Transmissions : Rules
{
    /// <summary>Clients report their position only a few times a second, so it may differ by this much.</summary>
    const float Tolerance = 5;

    void PortalEnter(Hero hero, PortalEnterCommandBody command)
    {
        Require(WhyNot(hero, command.portalId) is var code && code == 0, code);
        Pass(hero, command.portalId);
    }

    /// <summary>The reason why a hero can't use a portal; 0 if it can.</summary>
    public int WhyNot(Hero hero, int portalId) =>
        hero.Place is not { IsContinent: true } || hero.Peek<HeroSheet>().Hp <= 0 ? Refusal.NotAllowed
        : Data.Portal(portalId) is not { } portal || Data.Portal(portal.linkedPortalId) is not { } exit ? 101
        : portal.continentId != hero.Sheet.ContinentId
        || hero.Position.DistanceTo(new(portal.xPosition, hero.Position.y, portal.zPosition)) > portal.radius + Tolerance
            ? 102
        : !The<Continents>().IsOpenTo(hero, exit.continentId) ? 103
        : 0;

    /// <summary>A portal leads to land of the same nation.</summary>
    public void Pass(Hero hero, int portalId)
    {
        var exit = Data.Portal(Data.Portal(portalId)!.linkedPortalId)!;
        The<Continents>()
            .Send(
                hero,
                exit.continentId,
                Random.Near(new(exit.exitXPosition, exit.exitYPosition, exit.exitZPosition), exit.exitRadius),
                exit.exitYRotation,
                hero.Sheet.ContinentNationId
            );
    }

    PortalExitResponseBody PortalExit(Hero hero) => new() { entranceInfo = The<Continents>().Arrive(hero) };

    void ContinentTransmission(Hero hero, ContinentTransmissionCommandBody command)
    {
        var npc = Data.Npc(command.npcId) ?? throw Refuse(101);
        Require(IsBeside(hero, npc), 102);
        var exit = Data.TransmissionExit(command.npcId, command.exitNo) ?? throw Refuse(103);
        Require(!The<Carts>().IsDriving(hero), 103);
        Require(The<Continents>().IsOpenTo(hero, exit.continentId), 104);
        The<Continents>()
            .Send(hero, exit.continentId, Random.Near(new(exit.xPosition, exit.yPosition, exit.zPosition), exit.radius), exit.yRotation);
    }

    /// <summary>To the same continent in another nation's land.</summary>
    void NationTransmission(Hero hero, NationTransmissionCommandBody command)
    {
        var (npc, config) = (Data.Npc(command.npcId) ?? throw Refuse(101), Data.Config);
        Require(IsBeside(hero, npc), 102);
        Require(
            Data.Nation(command.nationId) != null
                && Continents.NationShownTo(hero) != command.nationId
                && Data.Continent(hero.Sheet.ContinentId)?.isNationTerritory == true
                && !The<Carts>().IsDriving(hero),
            103
        );
        Require(hero.Sheet.Level >= config.nationTransmissionRequiredHeroLevel, 104);
        var exit = new PDVector3(
            config.nationTransmissionExitXPosition,
            config.nationTransmissionExitYPosition,
            config.nationTransmissionExitZPosition
        );
        The<Continents>()
            .Send(
                hero,
                hero.Sheet.ContinentId,
                Random.Near(exit, config.nationTransmissionExitRadius),
                config.nationTransmissionExitYRotation,
                command.nationId
            );
    }

    ContinentEnterForNationTransmissionResponseBody ContinentEnterForNationTransmission(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };

    ContinentEnterForContinentTransmissionResponseBody ContinentEnterForContinentTransmission(Hero hero) =>
        new() { entranceInfo = The<Continents>().Arrive(hero) };

    /// <summary>Whether the hero is near enough to talk, and alive.</summary>
    public static bool IsBeside(Hero hero, WPDNpc npc) =>
        npc.continentId == hero.Place?.ContinentId && hero.Peek<HeroSheet>().Hp > 0
        && hero.Position.DistanceTo(new(npc.xPosition, hero.Position.y, npc.zPosition)) <= npc.interactionMaxRange + Tolerance;
}
