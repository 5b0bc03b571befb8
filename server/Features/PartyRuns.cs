using ClientCommon;

namespace Server;

/// <summary>
/// Dungeons for several heroes. A hero who wants to enter waits in a room for others who want the same. When the room is full, or nobody
/// else has come for a while, they all set out together. A hero who is still alone then goes alone, unless it wanted to bring its party.
/// </summary>
abstract class PartyRuns : Runs
{
    enum Stage { None, Searching, Ready, Complete }

    /// <summary>Why a hero was removed from a room, numbered as clients know it.</summary>
    enum EnMatchingRoomBanishedType { Dead = 1, CartRide, OpenTime, Item, Location, DungeonEnter }

    readonly List<Room> _rooms = [];

    /// <summary>The dungeon in the game data: who may enter, how many heroes, and how long they wait.</summary>
    protected abstract object Row { get; }

    /// <summary>Creates a run for the heroes of a room.</summary>
    protected abstract Run Create(int difficulty);

    /// <summary>Whether a difficulty is meant for this hero. Refuses one that doesn't exist.</summary>
    protected virtual bool IsFor(Hero hero, int difficulty) => true;

    /// <summary>When the dungeon is open, in seconds of the day. By default it always is.</summary>
    protected virtual IEnumerable<(int Start, int End)> Hours => [];

    /// <summary>The event that offers a hero the way back to the others.</summary>
    protected virtual string Invitation => "MatchingRoomPartyEnter";

    bool IsOpenNow =>
        !Hours.Any() || Hours.Any(hours => hours.Start <= Now.TimeOfDay.TotalSeconds && Now.TimeOfDay.TotalSeconds < hours.End);

    Terms Rule => field ??= Row.CopyTo(new Terms());

    [Command("*MatchingStart")]
    Standing MatchingStart(Hero hero, CommandBody command)
    {
        var wish = command.CopyTo(new Wish());
        Require(!wish.isPartyEntrance || The<Parties>().IsMaster(hero), 101);
        Admit(hero, Row, codeOffRoad: 107);
        Require(IsOpenNow, 106);
        Require(IsFor(hero, wish.difficulty), 108);
        // The leader has taken the hero along while this command was on its way. Searching alone would leave the others behind.
        if (!wish.isPartyEntrance && RoomOf(hero) is { } joined && joined.Heroes[hero] != default)
            return StandingOf(joined);
        var company = wish.isPartyEntrance
            ? InParty(hero)
                .Where(member => member != hero && MayGo(member, Row) && IsFor(member, wish.difficulty))
                .Take(Rule.enterMaxMemberCount - 1)
                .ToArray()
            : [];
        Require(!wish.isPartyEntrance || company.Length > 0, 102);
        foreach (var one in company.Prepend(hero))
            StopSearching(one);
        var room = Join(wish, [hero, .. company]);
        foreach (var member in company)
            Tell(member, News("MatchingRoomPartyEnter", StandingOf(room)));
        TellStanding(room, except: [hero, .. company]);
        return StandingOf(room);
    }

    Room Join(Wish wish, Hero[] heroes)
    {
        var room = _rooms.Find(room =>
            room.Difficulty == wish.difficulty
            && room.Stage != Stage.Complete
            && room.Heroes.Count + heroes.Length <= Rule.enterMaxMemberCount
        );
        if (room == null)
            _rooms.Add(room = new(wish.difficulty));
        foreach (var hero in heroes)
            room.Heroes[hero] = wish.isPartyEntrance ? hero.Peek<HeroSheet>().PartyId : default;
        Settle(room);
        return room;
    }

    /// <summary>Updates the stage of a room after somebody has joined or left it.</summary>
    void Settle(Room room)
    {
        var most = Rule.enterMaxMemberCount;
        if (room.Heroes.Count < Rule.enterMinMemberCount)
            (room.Stage, room.EndsAt) = (Stage.Searching, default);
        else if (room.Heroes.Count >= most && room.Stage != Stage.Complete)
            Complete(room);
        else if (room.Stage is Stage.None or Stage.Searching)
            (room.Stage, room.EndsAt) = (Stage.Ready, Now.AddSeconds(Rule.matchingWaitingTime));
    }

    void Complete(Room room) => (room.Stage, room.EndsAt) = (Stage.Complete, Now.AddSeconds(Rule.enterWaitingTime));

    void TellStanding(Room room, params Hero[] except) =>
        Tell(room.Heroes.Keys.Except(except), News("MatchingStatusChanged", StandingOf(room)));

    Standing StandingOf(Room room) => new()
    {
        difficulty = room.Difficulty,
        matchingStatus = (int)room.Stage,
        remainingTime = room.EndsAt == default ? 0 : Math.Max(0, (float)(room.EndsAt - Now).TotalSeconds),
    };

    /// <summary>The search may have ended while the command was on its way, because the group has set out, for example.</summary>
    [Command("*MatchingCancel")]
    void MatchingCancel(Hero hero)
    {
        if (RoomOf(hero) is { } room)
            Leave(room, hero);
    }

    Room? RoomOf(Hero hero) => _rooms.Find(room => room.Heroes.ContainsKey(hero));

    void Leave(Room room, Hero hero)
    {
        room.Heroes.Remove(hero);
        room.Run?.Missed.Remove(hero);
        if (room.Heroes.Count == 0)
            _rooms.Remove(room);
        else
        {
            Settle(room);
            TellStanding(room);
        }
    }

    /// <summary>
    /// Ends any search, because a hero searches for one dungeon at a time, whatever its kind. If it is this one, the search only continues
    /// in another room, so the hero isn't told that it has ended.
    /// </summary>
    void StopSearching(Hero hero)
    {
        foreach (var kind in Game.Features.OfType<PartyRuns>())
            if (kind.RoomOf(hero) is { } room)
                if (kind == this)
                    Leave(room, hero);
                else
                    kind.Banish(room, hero, EnMatchingRoomBanishedType.DungeonEnter);
    }

    void Banish(Room room, Hero hero, EnMatchingRoomBanishedType reason)
    {
        Tell(hero, News("MatchingRoomBanished", new Banishment { banishType = (int)reason }));
        Leave(room, hero);
        if (hero.Place == null)
            room.Run?.Missed.Add(hero); // he is in a gate, and will be asked again behind it
    }

    public override void Logout(Hero hero)
    {
        var (run, room) = (RunOf<Run>(hero), RoomOf(hero));
        base.Logout(hero);
        if (room != null)
            Leave(room, hero);
        (run ?? room?.Run)?.Missed.Add(hero);
    }

    /// <summary>The run continues without the hero, who gets the entry back. A hero who returns pays for it again.</summary>
    protected override void GaveUp(Run run, Hero hero)
    {
        if (!PayBack(hero))
            return;
        run.Payers.Add(hero);
        run.PaidBack.Add(hero);
    }

    /// <summary>Takes a hero who is back after a lost connection to the others again, unless the player declines.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        base.Arrived(hero, place);
        if (!place.IsContinent || RoomOf(hero) != null || RunWithout(hero) is not { } run)
            return;
        var room = new Room(run.Difficulty)
        {
            Run = run,
            Heroes = { [hero] = default },
            Stage = Stage.Complete,
            EndsAt = Now.AddSeconds(Rule.matchingWaitingTime),
        };
        _rooms.Add(room);
        Tell(hero, News(Invitation, StandingOf(room)));
    }

    [Every(0.25)]
    void Gather()
    {
        foreach (var room in _rooms.ToArray())
        {
            // One who drops out may be the last companion of another.
            while (room.Heroes.Keys.FirstOrDefault(hero => WhyNot(room, hero) != null) is { } hero)
                Banish(room, hero, WhyNot(room, hero)!.Value);
            if (room.EndsAt == default || room.EndsAt > Now || room.Heroes.Count == 0)
                continue;
            if (room.Stage == Stage.Complete)
                SetOut(room);
            else
            {
                Complete(room);
                TellStanding(room);
            }
        }
    }

    /// <summary>What has made it impossible for a hero to enter since the search began; null for nothing.</summary>
    EnMatchingRoomBanishedType? WhyNot(Room room, Hero hero)
    {
        var (sheet, partyId) = (hero.Peek<HeroSheet>(), room.Heroes[hero]);
        var isBetweenPlaces = hero.Place == null && room.Stage == Stage.Complete && room.EndsAt <= Now; // and can't be sent anywhere
        return sheet.Hp <= 0 ? EnMatchingRoomBanishedType.Dead
            : The<Carts>().IsDriving(hero) ? EnMatchingRoomBanishedType.CartRide
            : room.Run is { IsOver: true } || room.Run == null && !IsOpenNow ? EnMatchingRoomBanishedType.OpenTime
            : room.Run?.Payers.Contains(hero) != false && !CanPay(hero) ? EnMatchingRoomBanishedType.Item
            : isBetweenPlaces || hero.Place is { IsContinent: false } ? EnMatchingRoomBanishedType.DungeonEnter
            : partyId != default && (sheet.PartyId != partyId || room.Heroes.Values.Count(id => id == partyId) == 1)
                ? EnMatchingRoomBanishedType.Location
            : null;
    }

    void SetOut(Room room)
    {
        _rooms.Remove(room);
        var run = room.Run ?? Create(room.Difficulty);
        if (room.Run == null)
            Open(run, room.Heroes.Keys);
        foreach (var hero in room.Heroes.Keys)
        {
            if (run.Missed.Remove(hero))
                Join(run, hero);
            var news = Bodies.Event($"ContinentExitFor{GetType().Name}Enter");
            Fill(run, hero, news);
            Tell(hero, news);
        }
    }

    /// <summary>Gives prizes to a hero. What doesn't fit into the bag is mailed.</summary>
    protected Loot Hand(Hero hero, IEnumerable<(int ItemId, int Count)> prizes)
    {
        if (RunOf<Run>(hero) is { } run)
            ForgetDebt(hero, run);
        var all = prizes.ToArray();
        return new()
        {
            changedInventorySlots = The<Mails>().Hand(hero, all.Select(prize => (prize.ItemId, prize.Count, true))),
            booties = [.. all.Select(prize => new PDItemBooty { id = prize.ItemId, count = prize.Count, owned = true })],
        };
    }

    protected sealed class Loot
    {
        public PDItemBooty[] booties = [];
        public PDInventorySlot[] changedInventorySlots = [];
    }

    protected sealed class Terms
    {
        public int enterMinMemberCount, enterMaxMemberCount, matchingWaitingTime, enterWaitingTime;
    }

    protected sealed class Wish
    {
        public bool isPartyEntrance;
        public int difficulty = 1;
    }

    sealed class Standing
    {
        public int difficulty, matchingStatus;
        public float remainingTime;
    }

    sealed class Banishment
    {
        public int banishType;
    }

    sealed class Room(int difficulty)
    {
        public int Difficulty => difficulty;

        /// <summary>The run to return to, if the room is for a returning hero.</summary>
        public Run? Run { get; init; }

        /// <summary>Each hero with the party it came with, if any.</summary>
        public Dictionary<Hero, Guid> Heroes { get; } = [];
        public Stage Stage;
        public DateTimeOffset EndsAt;
    }
}
