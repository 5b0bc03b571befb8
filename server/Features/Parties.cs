/*
 * Keeps the parties, and each member's link to its party. Membership is stored twice, in
 * Party.Members and in the PartyId of the hero's sheet, and PartyCreate, Join, Remove and End
 * change both together. Commands that only a master may give go through Led first and leave
 * changes of membership to these methods. Two timers run beside them: Report sends members'
 * changed values, and LetGo removes those who have been away too long.
 */
using ClientCommon;

namespace Server;

/// <summary>Parties: founding, joining, leaving and leading them. Invitations have a file of their own.</summary>
sealed partial class Parties : Rules
{
    const int Alone = 101, NotMaster = 102;

    /// <summary>When the server starts, nobody is in play, whatever was last saved.</summary>
    public override void Start()
    {
        // TryAdd keeps a time saved earlier, so an absence goes on counting across the restart.
        // Members without one start at Now; with no entry at all, LetGo would see an absence of
        // zero each time and never let them go.
        foreach (var party in Book.Parties.Values)
            foreach (var member in party.Members)
                party.Away.TryAdd(member, Now);
    }

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        if (PartyOf(hero) is not { } party)
            return;
        party.Away.Remove(hero.Id);
        login.party = Shown(party);
    }

    public override void Logout(Hero hero)
    {
        if (PartyOf(hero) is { } party)
            party.Away[hero.Id] = Now;
        // Runs for heroes without a party too, since they may have been invited.
        LetRequestsEnd(hero);
    }

    PartySurroundingHeroListResponseBody PartySurroundingHeroList(Hero hero) =>
        new() { heroes = Near(hero).Where(other => !HasCompany(other)).Select(The<Profiles>().Short).ToArray() };

    /// <summary>
    /// A party appears once however many of its members are near. One whose master isn't known is
    /// left out, as the master's short profile is needed.
    /// </summary>
    PartySurroundingPartyListResponseBody PartySurroundingPartyList(Hero hero) => new()
    {
        parties = Near(hero).Select(PartyOf).OfType<Party>().Distinct().Where(party => !party.Members.Contains(hero.Id))
            .Select(party => (Party: party, Master: Game.People.Hero(party.Master))).Where(one => one.Master != null)
            .Select(one => new PDSimpleParty
            {
                id = one.Party.Id,
                master = The<Profiles>().Short(one.Master!),
                memberCount = one.Party.Members.Count,
            })
            .ToArray(),
    };

    PartyCreateResponseBody PartyCreate(Hero hero)
    {
        Require(PartyOf(hero) == null, 101);
        var party = new Party { Id = Guid.NewGuid(), Master = hero.Id, Members = [hero.Id] };
        Book.Parties[party.Id] = party;
        hero.Sheet.PartyId = party.Id;
        return new() { party = Shown(party) };
    }

    void PartyExit(Hero hero) => Remove(PartyOf(hero) ?? throw Refuse(Alone), hero.Id, banished: false);

    void PartyMemberBanish(Hero hero, PartyMemberBanishCommandBody command)
    {
        var party = Led(hero);
        Require(command.targetMemberId != hero.Id && party.Members.Contains(command.targetMemberId), 103);
        // Remove tells only those who stay, so the banished member needs this message of its own.
        // A member out of play can be banished too.
        if (Game.People.Hero(command.targetMemberId) is { } member)
            Tell(member, new SEBPartyBanishedEventBody());
        Remove(party, command.targetMemberId, banished: true, except: hero);
    }

    void PartyMasterChange(Hero hero, PartyMasterChangeCommandBody command)
    {
        var party = Led(hero);
        Require(command.targetMemberId != hero.Id && party.Members.Contains(command.targetMemberId), 103);
        Require(Game.People.Hero(command.targetMemberId)?.Session != null, 104);
        // Has to be set before AskNewMaster, which sends the open applications to party.Master.
        party.Master = command.targetMemberId;
        Tell(
            Present(party).Where(member => member != hero),
            new SEBPartyMasterChangedEventBody { masterId = party.Master, callRemainingCoolTime = CoolTimeOf(party) }
        );
        AskNewMaster(party, before: hero);
    }

    /// <summary>Calls the other members to the master's position.</summary>
    void PartyCall(Hero hero)
    {
        var party = Led(hero);
        Require(CoolTimeOf(party) <= 0, 103);
        Require(hero.Place is { IsContinent: true }, 104);
        party.NextCall = Now.AddSeconds(Data.Config.partyCallCoolTime);
        Tell(
            Present(party).Where(member => member != hero),
            new SEBPartyCallEventBody
            {
                continentId = hero.Sheet.ContinentId,
                nationId = Continents.NationShownTo(hero),
                position = hero.Position,
            }
        );
    }

    void PartyDisband(Hero hero)
    {
        var party = Led(hero);
        Tell(Present(party).Where(member => member != hero), new SEBPartyDisbandedEventBody());
        End(party);
    }

    /// <summary>Tells the members whenever something they see of each other has changed.</summary>
    [Every(1)]
    void Report()
    {
        foreach (var party in Game.World.Peek<Roll>().Parties.Values)
        {
            var members = party.Members.Select(Described).ToArray();
            // Only the values listed here trigger an update; a changed name alone doesn't. A new
            // party has no entry in _reported, so its first pass always sends.
            var news = string.Join(
                '|',
                members.Select(member =>
                    (member.id, member.jobId, member.level, member.battlePower, member.hp, member.maxHP, member.isLoggedIn)
                )
            );
            if (_reported.GetValueOrDefault(party.Id) != news)
                Tell(Present(party), new SEBPartyMembersUpdatedEventBody { members = members });
            _reported[party.Id] = news;
        }
    }

    /// <summary>Members who are offline for too long leave the party.</summary>
    [Every(5)]
    void LetGo()
    {
        // At least one second, even if the configured duration is zero or negative.
        var limit = TimeSpan.FromSeconds(Math.Max(1, Data.Config.partyMemberLogOutDuration));
        // Both lists are copied because Remove changes them. The party ends only with its last
        // member, when the inner loop has nobody left, so PartyOf finds it each time. A member
        // without a hero leaves at once, one out of play after the limit.
        foreach (var party in Game.World.Peek<Roll>().Parties.Values.ToArray())
            foreach (
                var gone in party
                    .Members.Where(id =>
                        Game.People.Hero(id) is not { } member || member.Session == null && Now - party.Away.GetValueOrDefault(id, Now) > limit
                    )
                    .ToArray()
            )
                Remove(PartyOf(party.Id)!, gone, banished: false);
    }

    readonly Dictionary<Guid, string> _reported = [];

    /// <summary>Removes a member. If it was the master, the next member in play takes over. The party ends with its last member.</summary>
    void Remove(Party party, Guid memberId, bool banished, Hero? except = null)
    {
        // The member goes first, so that it neither gets the news below nor is chosen as the next
        // master.
        party.Members.Remove(memberId);
        party.Away.Remove(memberId);
        if (Game.People.Hero(memberId) is { } member)
            member.Sheet.PartyId = default;
        Tell(Present(party).Where(other => other != except), new SEBPartyMemberExitEventBody { memberId = memberId, banished = banished });
        if (party.Members.Count == 0)
            End(party);
        else if (party.Master == memberId)
        {
            // Members are in the order they joined. With A, B and C, when A leaves and B is out of
            // play, C becomes master; if C is out of play as well, B does.
            party.Master = (Present(party).FirstOrDefault()?.Id).GetValueOrDefault(party.Members[0]);
            Tell(Present(party), new SEBPartyMasterChangedEventBody { masterId = party.Master, callRemainingCoolTime = CoolTimeOf(party) });
            AskNewMaster(party);
        }
    }

    /// <summary>
    /// Doesn't tell the members; PartyDisband does that beforehand. After Remove the list is
    /// already empty, and in Join it holds only the hero who is moving.
    /// </summary>
    void End(Party party)
    {
        foreach (var member in party.Members.Select(Game.People.Hero).OfType<Hero>())
            member.Sheet.PartyId = default;
        Book.Parties.Remove(party.Id);
        _reported.Remove(party.Id);
        ForgetRequestsOf(party);
    }

    /// <summary>Adds a hero to a party. If the hero was alone in another one, that party ends.</summary>
    void Join(Hero hero, Party party, Hero? except = null)
    {
        // Callers have checked that the hero has no company, so this party has no other member.
        if (PartyOf(hero) is { } own)
            End(own);
        Tell(Present(party).Where(member => member != except), new SEBPartyMemberEnterEventBody { member = Described(hero.Id) });
        // Runs before the hero is added to Members, or it would meet itself.
        foreach (var member in party.Members.Select(Game.People.Hero).OfType<Hero>())
            The<Friends>().Meet(hero, member);
        party.Members.Add(hero.Id);
        hero.Sheet.PartyId = party.Id;
    }

    public bool IsMaster(Hero hero) => PartyOf(hero)?.Master == hero.Id;

    /// <summary>
    /// Refuses with 101 without a party and with 102 for a member who isn't the master.
    /// </summary>
    Party Led(Hero hero)
    {
        var party = PartyOf(hero) ?? throw Refuse(Alone);
        Require(party.Master == hero.Id, NotMaster);
        return party;
    }

    /// <summary>
    /// A party has room for two whatever the configuration says.
    /// </summary>
    bool IsFull(Party party) => party.Members.Count >= Math.Max(2, Data.Config.partyMemberMaxCount);

    IEnumerable<Hero> Near(Hero hero) => InView(hero).Where(other => other.Peek<HeroSheet>().NationId == hero.Peek<HeroSheet>().NationId);

    IEnumerable<Hero> Present(Party party) =>
        party.Members.Select(Game.People.Hero).OfType<Hero>().Where(member => member.Session != null).ToArray();

    /// <summary>
    /// Fifteen seconds before NextCall the result is 15, and from NextCall on it is 0. A new
    /// party's NextCall lies far in the past, so it can call at once.
    /// </summary>
    float CoolTimeOf(Party party) => Math.Max(0, (float)(party.NextCall - Now).TotalSeconds);

    PDParty Shown(Party party) =>
        new()
        {
            id = party.Id,
            masterId = party.Master,
            members = party.Members.Select(Described).ToArray(),
            callRemainingCoolTime = CoolTimeOf(party),
        };

    /// <summary>
    /// A member without a hero still gets an entry, so the list has as many entries as the party
    /// has members.
    /// </summary>
    PDPartyMember Described(Guid id)
    {
        if (Game.People.Hero(id) is not { } hero)
            return new() { id = id, name = "" };
        var sheet = hero.Peek<HeroSheet>();
        return new()
        {
            id = id,
            name = sheet.Name,
            jobId = sheet.JobId,
            level = sheet.Level,
            battlePower = The<Growth>().BattlePowerOf(hero),
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            isLoggedIn = hero.Session != null,
        };
    }

    /// <summary>A hero who is alone in a party can be found, invited and taken along like one without a party.</summary>
    bool HasCompany(Hero hero) => PartyOf(hero) is { Members.Count: > 1 };

    Party? PartyOf(Hero hero) => PartyOf(hero.Peek<HeroSheet>().PartyId);
    Party? PartyOf(Guid id) => Book.Parties.GetValueOrDefault(id);
    Roll Book => Game.World.State<Roll>();

    sealed class Roll
    {
        public Dictionary<Guid, Party> Parties = [];
    }

    sealed class Party
    {
        public Guid Id, Master;
        public List<Guid> Members = [];

        /// <summary>Since when each absent member has been out of play.</summary>
        public Dictionary<Guid, DateTimeOffset> Away = [];
        /// <summary>
        /// Belongs to the party and not to its master, so a change of master doesn't shorten the
        /// wait.
        /// </summary>
        public DateTimeOffset NextCall;
    }
}
