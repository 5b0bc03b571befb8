/*
 * Keeps a Circle for each hero with the ids of friends, blocked heroes, companions, killers and
 * open requests, and looks up the profiles whenever these are shown. A request lies in the circle
 * of the hero who was asked, until FriendApplicationAccept, TurnDown or Withdraw removes it.
 * Friendship is stored twice, once in each circle, so Join is called for both sides and Part
 * removes from both. Ids of deleted heroes are cleared out by Forget at login and before a new
 * request, and the lists sent at login skip any that can't be found.
 */
using ClientCommon;

namespace Server;

/// <summary>
/// Friends, blocked heroes, heroes met on the way, and those who killed the hero. Friendship is mutual. A request to somebody who is
/// offline is kept until they log in. Heroes who ask each other, often at the same moment, are friends without an answer.
/// </summary>
sealed class Friends : Rules
{
    const int MostFound = 20;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var circle = hero.State<Circle>();
        // Comes first, so that the lists below are built from heroes who still exist and the
        // deleted ones no longer take up places under the limits.
        Forget(circle);
        login.friends = ListOf(circle);
        // Shown gives null for a hero who can't be found, and OfType drops the nulls.
        login.tempFriends = circle.Met.Select(Shown).OfType<PDTempFriend>().ToArray();
        login.blacklistEntries = circle.Blocked.Select(The<Profiles>().Known).OfType<Hero>().Select(Blocked).ToArray();
        login.deadRecords = circle.Deaths.Select(Shown).OfType<PDDeadRecord>().ToArray();
    }

    /// <summary>Sends the requests that came in while the hero was offline, as soon as the player can see them.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        var greeting = hero.Moment<Greeting>();
        // Arrived can run again for later places, and this flag keeps the same requests from being
        // sent twice.
        if (greeting.IsDone)
            return;
        greeting.IsDone = true;
        foreach (var asked in hero.Peek<Circle>().Asked)
            if (The<Profiles>().Known(asked.From) is { } applicant)
                Tell(hero, new SEBFriendApplicationReceivedEventBody { app = Paper(asked.No, applicant, hero) });
    }

    FriendListResponseBody FriendList(Hero hero) => new() { friends = ListOf(hero.Peek<Circle>()) };

    /// <summary>
    /// Intersect yields an id once even if the client repeats it, and leaves out ids that aren't
    /// friends. ToArray settles the result before Part begins to change the friend list.
    /// </summary>
    void FriendDelete(Hero hero, FriendDeleteCommandBody command)
    {
        Require(command.friendIds is { Length: > 0 }, 101);
        // Friendships that the other side has already ended count as ended.
        foreach (var id in command.friendIds.Intersect(hero.Peek<Circle>().Friends).ToArray())
            Part(hero, id);
    }

    FriendApplyResponseBody FriendApply(Hero hero, FriendApplyCommandBody command)
    {
        var target = The<Profiles>().Known(command.targetHeroId);
        Require(target != null && target != hero, 101);
        var (mine, theirs) = (hero.Peek<Circle>(), target.State<Circle>());
        Forget(theirs); // or the requests of heroes who come and go would pile up while the target is offline
        // An open request from the hero to the target is refused here, but one in the other
        // direction isn't: it leads to the acceptance below.
        Require(!mine.Friends.Contains(target.Id) && !theirs.Asked.Exists(asked => asked.From == hero.Id), 102);
        Require(!IsFull(mine), 103);
        Require(!IsFull(theirs), 104);
        Require(!mine.Blocked.Contains(target.Id) && !theirs.Blocked.Contains(hero.Id), 105);
        // The number is drawn after the checks, so a refused request uses none. The paper is
        // needed in both branches, since it is also the answer to the command.
        var paper = Paper(++Game.World.State<Register>().LastNo, hero, target);
        // The target has already asked this hero, so that older request is accepted and the new
        // one is never stored. FriendApplicationAccept tells the target. The hero gets two
        // messages: one takes the older request off the list, the other reports the new one as
        // accepted under its own number.
        if (mine.Asked.Find(asked => asked.From == target.Id) is { } asked)
        {
            FriendApplicationAccept(hero, new() { applicationNo = asked.No });
            Tell(hero, new SEBFriendApplicationCanceledEventBody { applicationNo = asked.No });
            Tell(hero, new SEBFriendApplicationAcceptedEventBody { applicationNo = paper.no, newFriend = Shown(target) });
        }
        else
        {
            theirs.Asked.Add(new Question { No = paper.no, From = hero.Id });
            Tell(target, new SEBFriendApplicationReceivedEventBody { app = paper });
        }
        return new() { app = paper };
    }

    FriendApplicationAcceptResponseBody FriendApplicationAccept(Hero hero, FriendApplicationAcceptCommandBody command)
    {
        var mine = hero.State<Circle>();
        var asked = mine.Asked.Find(asked => asked.No == command.applicationNo) ?? throw Refuse(101);
        // The applicant may have been deleted since asking.
        var friend = The<Profiles>().Known(asked.From) ?? throw Refuse(102);
        var theirs = friend.State<Circle>();
        // A full list is no obstacle if the two are friends already, because Join then adds
        // nothing.
        Require(mine.Friends.Contains(friend.Id) || !IsFull(mine), 103);
        Require(theirs.Friends.Contains(hero.Id) || !IsFull(theirs), 104);
        // Removed only after the checks, so a request refused for a full list stays open and can
        // be accepted later.
        mine.Asked.Remove(asked);
        Join(mine, friend.Id);
        Join(theirs, hero.Id);
        Tell(friend, new SEBFriendApplicationAcceptedEventBody { applicationNo = asked.No, newFriend = Shown(hero) });
        return new() { newFriend = Shown(friend) };
    }

    /// <summary>The request may have been withdrawn while the answer was on its way. Then there is nothing left to decline.</summary>
    void FriendApplicationRefuse(Hero hero, FriendApplicationRefuseCommandBody command)
    {
        if (hero.State<Circle>().Asked.Find(asked => asked.No == command.applicationNo) is { } asked)
            TurnDown(hero, asked);
    }

    /// <summary>Heroes of all nations whose names contain the text, the shortest names first.</summary>
    HeroSearchForFriendApplicationResponseBody HeroSearchForFriendApplication(Hero hero, HeroSearchForFriendApplicationCommandBody command)
    {
        // Missing or blank text becomes empty and finds nobody. Without that case it would match
        // every name, since any string contains the empty one.
        var text = command.text?.Trim() ?? "";
        // Heroes without a name are filtered out by the comparison with true, which is why the
        // sorting can rely on Name. Names of equal length are put in ordinal order, so the cut at
        // MostFound doesn't depend on the order of the heroes.
        var found =
            text == ""
                ? []
                : Game
                    .People.Heroes.Where(other =>
                        other != hero && other.Peek<HeroSheet>().Name?.Contains(text, StringComparison.OrdinalIgnoreCase) == true
                    )
            .Select(other => (other.Id, Sheet: other.Peek<HeroSheet>()))
            .OrderBy(other => other.Sheet.Name!.Length)
            .ThenBy(other => other.Sheet.Name, StringComparer.Ordinal)
            .Take(MostFound);
        return new()
        {
            results = found
                .Select(other => new PDSearchHero
                {
                    heroId = other.Id,
                    name = other.Sheet.Name,
                    nationId = other.Sheet.NationId,
                    jobId = other.Sheet.JobId,
                    level = other.Sheet.Level,
                })
                .ToArray(),
        };
    }

    /// <summary>Blocking somebody ends the friendship and declines an open request.</summary>
    BlacklistEntryAddResponseBody BlacklistEntryAdd(Hero hero, BlacklistEntryAddCommandBody command)
    {
        var target = The<Profiles>().Known(command.targetHeroId);
        Require(target != null && target != hero, 101);
        var mine = hero.State<Circle>();
        // Blocking somebody a second time succeeds even when the list is full, because nothing is
        // added.
        Require(mine.Blocked.Contains(target.Id) || mine.Blocked.Count < Math.Max(1, Data.Config.blacklistEntryMaxCount), 102);
        if (!mine.Blocked.Contains(target.Id))
            mine.Blocked.Add(target.Id);
        Part(hero, target.Id);
        // This is the request from the target to the hero. The hero's client is told to drop it,
        // and TurnDown then tells the applicant of the refusal.
        if (mine.Asked.Find(asked => asked.From == target.Id) is { } asked)
        {
            Tell(hero, new SEBFriendApplicationCanceledEventBody { applicationNo = asked.No });
            TurnDown(hero, asked);
        }
        // The other direction: a request the hero had sent, which lies in the target's circle.
        Withdraw(target, hero.Id);
        return new() { newEntry = Blocked(target) };
    }

    /// <summary>
    /// Remove returns false for an id that isn't in the list, and the command is then refused.
    /// </summary>
    void BlacklistEntryDelete(Hero hero, BlacklistEntryDeleteCommandBody command) =>
        Require(hero.State<Circle>().Blocked.Remove(command.targetHeroId), 101);

    public IEnumerable<Hero> Of(Hero hero) => hero.Peek<Circle>().Friends.Select(Game.People.Hero).OfType<Hero>();

    /// <summary>Sends a friend request in the hero's name, unless it would make no sense.</summary>
    public PDFriendApplication? Ask(Hero hero, Hero target) =>
        hero.Peek<Circle>().Friends.Contains(target.Id)
        || target.Peek<Circle>().Asked.Exists(asked => asked.From == hero.Id)
        || IsFull(hero.Peek<Circle>())
        || IsFull(target.Peek<Circle>())
        || HasBlocked(hero, target) || HasBlocked(target, hero) ? null : FriendApply(hero, new() { targetHeroId = target.Id }).app;

    /// <summary>
    /// Looks in one direction only. Ask calls it twice, with the heroes swapped, to cover both.
    /// </summary>
    public static bool HasBlocked(Hero hero, Hero other) => hero.Peek<Circle>().Blocked.Contains(other.Id);

    /// <summary>
    /// Two heroes were on the way together. Each is added to the end of the other's list, and the oldest entry is dropped.
    /// </summary>
    public void Meet(Hero hero, Hero other)
    {
        Remember(hero, other);
        Remember(other, hero);
    }

    void Remember(Hero hero, Hero other)
    {
        var met = hero.State<Circle>().Met;
        // A hero met before gives up the old entry, and otherwise the first one goes if the list
        // is full. With a limit of 3, A B C becomes A C B after meeting B again, and then C B D
        // after meeting D.
        var old = met.Find(one => one.Id == other.Id) ?? (met.Count >= Math.Max(1, Data.Config.tempFriendMaxCount) ? met[0] : null);
        if (old != null)
            met.Remove(old);
        var meeting = new Meeting { Id = other.Id, At = Now };
        met.Add(meeting);
        // The client is told which entry to drop along with the new one. The default id means that
        // none was removed.
        Tell(hero, new SEBTempFriendAddedEventBody { tempFriend = Shown(meeting), removedTempFriendId = old?.Id ?? default });
    }

    /// <summary>Only killers who were there themselves count, not their copies in arenas.</summary>
    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        if (
            by is not PDHeroAttacker attacker
            || Game.People.Hero(heroId) is not { } hero
            || hero.Place != place
            || The<Profiles>().Known(attacker.heroId) is not { } killer
            || killer.Place != place
        )
            return;
        var deaths = hero.State<Circle>().Deaths;
        // Unlike companions, killers aren't merged: the same hero may appear several times. That
        // is why a death has an Id of its own, by which the client can drop exactly one record.
        var old = deaths.Count >= Math.Max(1, Data.Config.deadRecordMaxCount) ? deaths[0] : null;
        if (old != null)
            deaths.Remove(old);
        var death = new Death { Id = Guid.NewGuid(), Killer = killer.Id, At = Now };
        deaths.Add(death);
        Tell(hero, new SEBDeadRecordAddedEventBody { record = Shown(death), removedRecordId = old?.Id ?? default });
    }

    /// <summary>Withdraws the requests of a hero who is deleted. Players who are offline aren't told.</summary>
    public void Forget(Hero hero)
    {
        // Requests are stored with those who were asked, so finding the ones a hero has sent means
        // looking through the others.
        foreach (var other in All)
            Withdraw(other, hero.Id);
    }

    /// <summary>Removes heroes who have been deleted in the meantime.</summary>
    void Forget(Circle circle)
    {
        bool IsGone(Guid id) => The<Profiles>().Known(id) == null;
        // RemoveAll keeps the order of what remains. Met and Deaths depend on that, as their first
        // entry is taken to be the oldest.
        circle.Friends.RemoveAll(IsGone);
        circle.Blocked.RemoveAll(IsGone);
        circle.Met.RemoveAll(met => IsGone(met.Id));
        circle.Deaths.RemoveAll(death => IsGone(death.Killer));
        circle.Asked.RemoveAll(asked => IsGone(asked.From));
    }

    /// <summary>
    /// Changes one side only, so a friendship takes two calls. The check keeps an id from being
    /// listed twice.
    /// </summary>
    static void Join(Circle circle, Guid id)
    {
        if (!circle.Friends.Contains(id))
            circle.Friends.Add(id);
    }

    /// <summary>
    /// Works on either side even if the other has no entry, as removing a missing id does nothing.
    /// If the other hero can't be found, only this side is changed.
    /// </summary>
    void Part(Hero hero, Guid id)
    {
        hero.State<Circle>().Friends.Remove(id);
        Game.People.Hero(id)?.State<Circle>().Friends.Remove(hero.Id);
    }

    /// <summary>Withdraws a hero's friend request.</summary>
    void Withdraw(Hero target, Guid from)
    {
        // Only looks with Peek, and asks for State once there is something to remove. For heroes
        // without such a request nothing changes and nothing is sent.
        if (target.Peek<Circle>().Asked.Find(asked => asked.From == from) is not { } asked)
            return;
        target.State<Circle>().Asked.RemoveAll(one => one.No == asked.No);
        Tell(target, new SEBFriendApplicationCanceledEventBody { applicationNo = asked.No });
    }

    /// <summary>
    /// Tells the applicant, whereas Withdraw tells the one who was asked. The question has to be
    /// the very object in this hero's list, because Question defines no equality and Remove
    /// compares references.
    /// </summary>
    void TurnDown(Hero hero, Question asked)
    {
        hero.State<Circle>().Asked.Remove(asked);
        if (Game.People.Hero(asked.From) is { } applicant)
            Tell(applicant, new SEBFriendApplicationRefusedEventBody { applicationNo = asked.No });
    }

    /// <summary>
    /// A configured limit of zero or less counts as 1, here as for the other lists.
    /// </summary>
    bool IsFull(Circle circle) => circle.Friends.Count >= Math.Max(1, Data.Config.friendMaxCount);

    PDFriend[] ListOf(Circle circle) => circle.Friends.Select(The<Profiles>().Known).OfType<Hero>().Select(Shown).ToArray();

    PDFriend Shown(Hero hero)
    {
        var friend = The<Profiles>().Short(hero).CopyTo(new PDFriend());
        friend.isLoggedIn = hero.Session != null;
        return friend;
    }

    PDBlacklistEntry Blocked(Hero hero)
    {
        var entry = The<Profiles>().Short(hero).CopyTo(new PDBlacklistEntry());
        entry.heroId = hero.Id;
        return entry;
    }

    PDTempFriend? Shown(Meeting meeting)
    {
        var met = The<Profiles>().Known(meeting.Id) is { } other ? The<Profiles>().Short(other).CopyTo(new PDTempFriend()) : null;
        met?.regElapsedTime = Since(meeting.At);
        return met;
    }

    PDDeadRecord? Shown(Death death)
    {
        if (The<Profiles>().Known(death.Killer) is not { } killer)
            return null;
        var record = The<Profiles>().Short(killer).CopyTo(new PDDeadRecord());
        (record.id, record.killerId, record.regElapsedTime) = (death.Id, killer.Id, Since(death.At));
        return record;
    }

    /// <summary>
    /// Clients get an age in seconds instead of a point in time.
    /// </summary>
    float Since(DateTimeOffset at) => (float)(Now - at).TotalSeconds;

    /// <summary>
    /// Names and nations are read when the paper is made. Arrived can therefore rebuild it from the
    /// stored number and sender, and Question needs no more than these two.
    /// </summary>
    static PDFriendApplication Paper(long no, Hero from, Hero target)
    {
        var (applicant, asked) = (from.Peek<HeroSheet>(), target.Peek<HeroSheet>());
        return new()
        {
            no = no,
            applicantId = from.Id,
            applicantName = applicant.Name,
            applicantNationId = applicant.NationId,
            targetId = target.Id,
            targetName = asked.Name,
            targetNationId = asked.NationId,
        };
    }

    sealed class Circle
    {
        public List<Guid> Friends = [], Blocked = [];
        /// <summary>
        /// New entries go to the end, in Deaths too, so index 0 is the oldest.
        /// </summary>
        public List<Meeting> Met = [];
        public List<Death> Deaths = [];

        /// <summary>Friend requests without an answer yet.</summary>
        public List<Question> Asked = [];
    }

    sealed class Meeting
    {
        public Guid Id;
        public DateTimeOffset At;
    }

    sealed class Death
    {
        public Guid Id, Killer;
        public DateTimeOffset At;
    }

    sealed class Question
    {
        public long No;
        public Guid From;
    }

    sealed class Greeting
    {
        public bool IsDone;
    }

    /// <summary>Requests outlive the server, so their numbers must too.</summary>
    sealed class Register
    {
        /// <summary>
        /// Raised before use, so the first request gets number 1.
        /// </summary>
        public long LastNo;
    }
}
