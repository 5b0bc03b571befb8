/*
 * Keeps one Place per maze floor, made on first use and shared by the heroes who reach it. A move
 * has two halves: a leaving command checks its rules, takes the hero out of its place and lets
 * Send note the target in Way, then an arriving command calls Enter, which reads Way and puts the
 * hero there. Arrived closes the move by clearing IsGoingOn. Meanwhile Spend counts the seconds
 * inside and sends the hero home at the daily limit, and Fill tops up the monsters. Stay holds the
 * floor for the next login.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// The underground maze: floors that everybody shares, where monsters respawn and only the daily time limit ends a visit. Heroes change
/// floors through a portal, with a guide, or by reviving. Each way has one command for leaving and one for arriving.
/// </summary>
sealed class UndergroundMaze : SharedPlaces<UndergroundMaze.Stay>
{
    /// <summary>
    /// Added to a portal's radius and a guide's range, so a portal with radius 2 still accepts a
    /// hero 5 away.
    /// </summary>
    const float Tolerance = 3;

    /// <summary>How many seconds inside a crash may cost. Saving each hero more often would stall a full server.</summary>
    const int MostUnsaved = 10;

    /// <summary>
    /// Keyed by floor number. FloorOf adds a floor on its first use and it stays from then on.
    /// </summary>
    readonly Dictionary<int, Floor> _floors = [];

    WPDUndergroundMaze Row => Data.Rows.undergroundMaze;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.undergroundMazeDailyPlayTime = SecondsOf(hero);

    /// <summary>
    /// Adds the saved seconds and those still waiting in Way, so 120 saved and 7 unsaved count as
    /// 127 and the limit doesn't lag behind the saving.
    /// </summary>
    public int SecondsOf(Hero hero) => hero.Peek<Visits>().Seconds.On(Today) + hero.Moment<Way>().Unsaved.On(Today);

    // Entering and leaving

    void ContinentExitForUndergroundMazeEnter(Hero hero, ContinentExitForUndergroundMazeEnterCommandBody command)
    {
        var entrance = Data.One(Data.Rows.undergroundMazeEntrances, row => row.floor, command.floor) ?? throw Refuse(103);
        Require(hero.Place is { IsContinent: true } && hero.Sheet.Hp > 0, 104);
        Require(hero.Sheet.Level >= entrance.requiredHeroLevel, 105);
        // With a limit of 3600, a hero who has spent 3599 seconds still gets in and one with 3600
        // is refused.
        Require(SecondsOf(hero) < Row.limitTime && !The<TaskConsignments>().IsGivenAway(hero, SampleWorld.TaskConsignmentFacts.Maze), 106);
        // Comes after all checks, because a refusal past this point would leave the hero without a
        // place.
        The<Continents>().Leave(hero);
        Send(hero, command.floor);
    }

    /// <summary>Sends a hero to a floor, by default to the start of the maze.</summary>
    void Send(Hero hero, int floor, PDVector3? at = null, float? yaw = null)
    {
        // Copies the old floor and flag before they are overwritten, so the action handed to the
        // store can put them back.
        var (way, before) = (hero.Moment<Way>(), (hero.Moment<Way>().Floor, hero.Moment<Way>().IsGoingOn));
        Game.Store.OrElse(() => (way.Floor, way.IsGoingOn) = before);
        (way.Floor, way.IsGoingOn, way.At, way.Yaw) = (
            floor,
            floor > 0,
            at ?? Random.Near(new(Row.startXPosition, Row.startYPosition, Row.startZPosition), Row.startRadius),
            yaw ?? Row.startYRotation
        );
    }

    UndergroundMazeEnterResponseBody UndergroundMazeEnter(Hero hero) => Enter(hero, new UndergroundMazeEnterResponseBody());
    UndergroundMazePortalExitResponseBody UndergroundMazePortalExit(Hero hero) => Enter(hero, new UndergroundMazePortalExitResponseBody());
    UndergroundMazeEnterForTransmissionResponseBody UndergroundMazeEnterForTransmission(Hero hero) =>
        Enter(hero, new UndergroundMazeEnterForTransmissionResponseBody());

    /// <summary>
    /// The second half of every move that a client finishes by command. The caller passes in its
    /// own empty response, and CopyTo fills it from the one Entry built here.
    /// </summary>
    T Enter<T>(Hero hero, T answer, bool isRevival = false) where T : ResponseBody
    {
        var way = hero.Moment<Way>();
        // Floor 0 means that no move into the maze is under way, and a hero who still has a place
        // hasn't left it yet. Both are refused.
        Require(
            way.Floor > 0 && hero.Place == null && !The<TaskConsignments>().IsGivenAway(hero, SampleWorld.TaskConsignmentFacts.Maze),
            101
        );
        var entrance = The<Continents>().Enter(hero, FloorOf(way.Floor).Place, way.At, way.Yaw, isRevival);
        return new Entry
        {
            date = Now.DateTime,
            playtime = SecondsOf(hero),
            hp = hero.Sheet.Hp,
            paidImmediateRevivalDailyCount = The<Revival>().PaidCountOf(hero),
            placeInstanceId = entrance.placeInstanceId,
            position = entrance.position,
            rotationY = entrance.rotationY,
            heroes = entrance.heroes,
            monsterInsts = [.. entrance.monsters.OfType<PDUndergroundMazeMonsterInstance>()],
        }.CopyTo(answer);
    }

    /// <summary>
    /// Way alone isn't enough, since it names the target while the hero is still loading. The null
    /// check matters too: a floor that isn't made yet gives null, which would equal the missing
    /// place of a hero between floors.
    /// </summary>
    public override bool IsInside(Hero hero) =>
        hero.Place != null && hero.Place == _floors.GetValueOrDefault(hero.Moment<Way>().Floor)?.Place;

    /// <summary>A hero who logs out between two floors hasn't left the maze: it wakes up on the floor that it came from.</summary>
    protected override void Note(Hero hero, Stay stay)
    {
        var way = hero.Moment<Way>();
        // During a move the last noted floor stays. On the way home IsGoingOn is false and the
        // hero isn't inside, so Floor becomes 0 and the stay is over.
        if (!way.IsGoingOn)
            stay.Floor = IsInside(hero) ? way.Floor : 0;
        SaveTime(hero);
    }

    /// <summary>
    /// Gives no scene once the day's time is spent, by the same test that guards the entrance.
    /// </summary>
    protected override (int LocationId, int Parameter)? SceneOf(Hero hero, Stay stay) =>
        SecondsOf(hero) < Row.limitTime && !The<TaskConsignments>().IsGivenAway(hero, SampleWorld.TaskConsignmentFacts.Maze)
            ? (Row.locationId, stay.Floor)
            : null;

    protected override PDContinentEntranceInfo Return(Hero hero, Stay stay)
    {
        // A login has no separate arriving command, so both halves of the move run back to back,
        // with the saved position instead of a random one at the start.
        Send(hero, stay.Floor, stay.At, stay.Yaw);
        var way = hero.Moment<Way>();
        return The<Continents>().Enter(hero, FloorOf(way.Floor).Place, way.At, way.Yaw);
    }

    /// <summary>Its response can't tell of a revival, so a fallen hero is still down at home and revives there.</summary>
    UndergroundMazeExitResponseBody UndergroundMazeExit(Hero hero)
    {
        Require(IsInside(hero), 101);
        return SendHome(hero).CopyTo(new UndergroundMazeExitResponseBody { date = Now.DateTime, playTime = SecondsOf(hero) });
    }

    /// <summary>
    /// Shared by leaving on request and by running out of time. The caller copies the result into
    /// its own message.
    /// </summary>
    Home SendHome(Hero hero)
    {
        The<Continents>().Leave(hero);
        // Floor 0 leaves IsGoingOn false and makes Enter refuse, so the hero can't come back in
        // without using an entrance again.
        Send(hero, floor: 0, hero.Position, hero.RotationY);
        return new()
        {
            previousContinentId = hero.Sheet.ContinentId,
            previousNationId = Continents.NationShownTo(hero),
            hp = hero.Sheet.Hp,
        };
    }

    /// <summary>A hero who gets to a continent in any other way has left the maze.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        // On a maze floor Way.Floor must stay, since IsInside compares the hero's place with it.
        // Only a continent resets it.
        var way = hero.Moment<Way>();
        way.IsGoingOn = false;
        if (place.IsContinent)
            way.Floor = 0;
    }

    [Every(1)]
    void Spend(Hero hero)
    {
        // Heroes who are loading between floors have no place, so that time isn't charged.
        if (!IsInside(hero))
            return;
        hero.Moment<Way>().Unsaved.Add(Today);
        // Tested right after counting: with a limit of 3600 and 3595 saved, the fifth unsaved
        // second sends the hero home.
        if (SecondsOf(hero) >= Row.limitTime)
        {
            // Must come before SendHome, which takes the hero out of the floor and reads Hp for
            // the message.
            The<Revival>().HelpUp(hero);
            Tell(hero, SendHome(hero).CopyTo(new SEBUndergroundMazeBanishedEventBody()));
        }
        else if (hero.Moment<Way>().Unsaved.Count >= MostUnsaved)
            SaveTime(hero);
    }

    void SaveTime(Hero hero)
    {
        // Moves the waiting seconds into the saved count without changing their sum: 50 saved and
        // 10 unsaved become 60 and 0. If that is undone, the old count goes back to Unsaved.
        var (way, spent) = (hero.Moment<Way>(), hero.Moment<Way>().Unsaved);
        Game.Store.OrElse(() => way.Unsaved = spent);
        hero.State<Visits>().Seconds.Add(Today, spent.On(Today));
        way.Unsaved = new();
    }

    // From floor to floor

    void UndergroundMazePortalEnter(Hero hero, UndergroundMazePortalEnterCommandBody command)
    {
        var portal = Data.One(Data.Rows.undergroundMazePortals, row => row.portalId, command.portalId);
        // The floor must match as well, or a hero could use a portal whose coordinates happen to
        // be close but which belongs to another floor.
        Require(portal != null && IsInside(hero) && hero.Moment<Way>().Floor == portal.floor && hero.Sheet.Hp > 0, 101);
        Require(hero.Position.DistanceTo(new(portal!.xPosition, portal.yPosition, portal.zPosition)) <= portal.radius + Tolerance, 102);
        // The linked portal decides both the target floor and the spot around which the hero
        // arrives.
        var exit = Data.One(Data.Rows.undergroundMazePortals, row => row.portalId, portal.linkedPortalId)!;
        The<Continents>().Leave(hero);
        Send(
            hero,
            exit.floor,
            Random.Near(new(exit.exitXPosition, exit.exitYPosition, exit.exitZPosition), exit.exitRadius),
            exit.exitYRotation
        );
    }

    void UndergroundMazeTransmission(Hero hero, UndergroundMazeTransmissionCommandBody command)
    {
        var guide = Data.One(Data.Rows.undergroundMazeNpcs, row => row.npcId, command.npcId);
        Require(guide != null && IsInside(hero) && hero.Moment<Way>().Floor == guide.floor && hero.Sheet.Hp > 0
            && hero.Position.DistanceTo(new(guide.xPosition, guide.yPosition, guide.zPosition))
                <= guide.interactionMaxRange + Tolerance,
        101
    );
        // The guide must offer this floor. For one that it doesn't offer, the condition stops
        // there and the entrance row isn't looked up.
        Require(Data.Rows.undergroundMazeNpcTransmissionEntries.Any(entry => (entry.npcId, entry.floor) == (command.npcId, command.floor))
            && hero.Sheet.Level >= Data.One(Data.Rows.undergroundMazeEntrances, row => row.floor, command.floor)!.requiredHeroLevel, 102);
        The<Continents>().Leave(hero);
        // Without a position Send uses the maze's start area, whose coordinates are the same for
        // every floor.
        Send(hero, command.floor);
    }

    void UndergroundMazeRevive(Hero hero)
    {
        Require(IsInside(hero) && hero.Sheet.Hp <= 0, 101);
        var floor = hero.Moment<Way>().Floor;
        The<Continents>().Leave(hero);
        // The target is the floor where the hero fell, but at the start area. Hp stays at 0 until
        // the arriving command raises it.
        Send(hero, floor);
    }

    UndergroundMazeEnterForUndergroundMazeReviveResponseBody UndergroundMazeEnterForUndergroundMazeRevive(Hero hero)
    {
        // Has to be read before Hp is refilled, or no arrival would count as a revival. Hp is
        // refilled before Enter so that the response carries the full value.
        var isRevival = hero.Sheet.Hp <= 0;
        if (isRevival)
            hero.Sheet.Hp = The<Growth>().MaxHpOf(hero);
        return Enter(hero, new UndergroundMazeEnterForUndergroundMazeReviveResponseBody(), isRevival);
    }

    // The monsters

    Floor FloorOf(int floor)
    {
        // A new floor is filled at once, so its first visitor doesn't wait for the timed Fill to
        // find monsters.
        if (!_floors.TryGetValue(floor, out var made))
            Fill(floor, _floors[floor] = made = new(new Place(Game) { LocationId = Row.locationId, Scene = Row.sceneName }));
        return made;
    }

    /// <summary>Fallen monsters return after a while.</summary>
    [Every(15)]
    void Fill()
    {
        foreach (var (floor, place) in _floors)
            Fill(floor, place);
    }

    /// <summary>
    /// Brings each spot back to its monsterCount: a spot for 5 with 3 still standing gets 2 new
    /// ones. Living monsters are matched to their spot through Spots.
    /// </summary>
    void Fill(int floor, Floor filled)
    {
        foreach (var spot in Data.Rows.undergroundMazeMonsterArranges.Where(row => row.floor == floor))
            for (
                var left =
                    spot.monsterCount
                    - filled.Place.Monsters.Values.Count(monster => filled.Spots.GetValueOrDefault(monster.InstanceId) == spot);
                left > 0;
                left--
            )
            {
                var monster = new Monster(Game.NewId(), Data.Arranged(spot.monsterArrangeId)!, filled.Place,
                    Random.Near(new(spot.xPosition, spot.yPosition, spot.zPosition), spot.radius),
                    MonsterInstanceType.UndergroundMazeMonster
                );
                // Without this entry the next Fill wouldn't count the monster and would spawn
                // another in its stead.
                filled.Spots[monster.InstanceId] = spot;
                filled.Place.Monsters[monster.InstanceId] = monster;
                Tell(filled.Place.Notice(monster), new SEBMonsterSpawnEventBody { monster = monster.Seen() });
            }
        // Drops the entries of monsters that are gone, or Spots would grow with every respawn.
        foreach (var gone in filled.Spots.Keys.Where(id => !filled.Place.Monsters.ContainsKey(id)).ToArray())
            filled.Spots.Remove(gone);
    }

    sealed record Floor(Place Place)
    {
        /// <summary>
        /// The spot that each monster came from, by the monster's instance id.
        /// </summary>
        public Dictionary<long, WPDUndergroundMazeMonsterArrange> Spots { get; } = [];
    }

    /// <summary>How long each hero has been inside today.</summary>
    sealed class Visits
    {
        public DailyCount Seconds = new();
    }

    /// <summary>The floor and position where the hero is or will arrive; floor 0 outside the maze.</summary>
    sealed class Way
    {
        public int Floor;
        /// <summary>
        /// Set by Send and read on arrival. Afterwards they don't follow the hero's steps.
        /// </summary>
        public PDVector3 At;
        public float Yaw;

        /// <summary>The hero has set out for that floor, and its client is loading it.</summary>
        public bool IsGoingOn;

        /// <summary>The seconds inside that aren't saved yet.</summary>
        public DailyCount Unsaved = new();
    }

    public sealed class Stay : Server.Stay
    {
        public int Floor;
        public override bool IsOver => Floor == 0;
    }

    sealed class Entry
    {
        public DateTime date;
        public float playtime, rotationY;
        public int hp, paidImmediateRevivalDailyCount;
        public Guid placeInstanceId;
        public PDVector3 position;
        public PDHero[]? heroes;
        public PDUndergroundMazeMonsterInstance[]? monsterInsts;
    }

    sealed class Home
    {
        public int previousContinentId, previousNationId, hp;
    }
}
