/*
 * Runs guild membership and ranks, and builds the guild records that clients receive. Belonging to
 * a guild is the GuildId on the hero's sheet, while rank, contribution and waiting times are in
 * the hero's Membership. The command methods check their conditions first and then go through
 * Join, Leave or HandOver, which change those fields and tell the other members and the heroes in
 * view. Login and Logout stamp when a hero was last in play, and the midnight rule uses that to
 * replace absent masters. Leave also ends a guild that has nobody left.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Guilds: who belongs to them, who leads them, and how heroes join and leave.</summary>
sealed partial class Guilds : Rules
{
    /// <summary>
    /// A smaller number is a higher rank, so "&lt;= Officer" means officer or above, and ascending
    /// order puts the master first. Hall and Laboratory are building ids, not ranks.
    /// </summary>
    const int Master = 1, Vice = 2, Officer = 3, Plain = 4, Hall = 1, Laboratory = 2, DaysWithoutMaster = 7;

    /// <summary>With long names, a list of more guilds wouldn't fit into one frame.</summary>
    const int MostListed = 350;

    /// <summary>Lists only show the beginning of a notice, and whether there is more.</summary>
    const int NoticeInList = 21;

    /// <summary>
    /// Built at the first access and then kept in the property's backing field, so later calls work
    /// on the same register.
    /// </summary>
    GuildRegister Register => field ??= new(Game.Store);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var member = hero.State<Membership>();
        // Starts a new count of absence, so that a returning master isn't replaced on account of
        // the days before.
        member.Seen = Now;
        (login.guild, login.guildMemberGrade) = (GuildOf(hero) is { } guild ? Shown(guild) : null!, GradeOf(hero));
        (login.totalGuildContributionPoint, login.guildContributionPoint) = (member.TotalContribution, member.Contribution);
        // FreeAt lies in the past, or has its default, for a hero who may join at once; the
        // negative difference then becomes 0. With FreeAt 90 seconds ahead, the client gets 90.
        login.guildRejoinRemainingTime = Math.Max(0, (float)(member.FreeAt - Now).TotalSeconds);
        // Applications are kept with the guild that received them, so the hero's own have to be
        // gathered from all guilds.
        login.guildApplications = Register
            .All.SelectMany(other =>
                other.Peek<GuildSheet>().Applications.Where(paper => paper.HeroId == hero.Id).Select(paper => Shown(other, paper))
            )
            .ToArray();
        (login.dailyGuildApplicationCount, login.dailyGuildDonationCount) = (member.Applications.On(Today), member.Donations.On(Today));
        login.guildSkills = member.Skills.Select(skill => new PDHeroGuildSkill { id = skill.Key, level = skill.Value }).ToArray();
        login.guildDailyRewardReceivedDate = member.GiftDate;
    }

    public override void Logout(Hero hero)
    {
        // IsAbsent measures from this moment once the session is gone.
        hero.State<Membership>().Seen = Now;
        // The invitation will be gone when the hero returns, so it expires now and the hero can be invited again.
        foreach (var (id, open) in _invitations.Where(open => open.Value.TargetId == hero.Id).ToArray())
            _invitations[id] = open with { Until = Now };
    }

    public override void Describe(Hero hero, PDHero record)
    {
        // Without a guild the record's guild fields stay as they are.
        if (GuildOf(hero) is { } guild)
            (record.guildId, record.guildName, record.guildMemberGrade) = (guild.Id, guild.Peek<GuildSheet>().Name, GradeOf(hero));
    }

    GuildListResponseBody GuildList(Hero hero)
    {
        // Grouped once for the sorting, counting and listing below. A lookup gives an empty
        // sequence for an unknown key, so a guild without members needs no special case.
        var members = MembersOfAll();
        // False sorts before true, so guilds with room come first, and larger ones lead within
        // each group. Sorting has to precede Take: beyond the limit, the smallest of the full
        // guilds are dropped first.
        return new()
        {
            guilds = Register
                .All.Where(guild => guild.Peek<GuildSheet>().NationId == hero.Peek<HeroSheet>().NationId)
                .OrderBy(guild => IsFull(guild, members[guild.Id]))
                .ThenByDescending(guild => members[guild.Id].Count())
                .Take(MostListed)
                .Select(guild => InList(guild, Sorted(members[guild.Id])))
                .ToArray(),
        };
    }

    GuildCreateResponseBody GuildCreate(Hero hero, GuildCreateCommandBody command)
    {
        var (name, sheet) = (command.guildName, hero.Sheet);
        Require(name != null && Lobby.IsValidName(name) && !Data.IsBanned(name), 101);
        // The wait after leaving a guild also holds for founding one, not just for joining.
        Require(GuildOf(hero) == null && hero.State<Membership>().FreeAt <= Now, 102);
        // Names are unique across all nations and regardless of case: "Wolves" rules out "wolves".
        Require(!Register.All.Any(other => string.Equals(other.Peek<GuildSheet>().Name, name, StringComparison.OrdinalIgnoreCase)), 103);
        Require(sheet.Level >= Data.Config.guildRequiredHeroLevel, 104);
        Require(VipOf(hero).vipLevel >= Data.Config.guildCreationRequiredVipLevel, 105);
        // Paid after the other checks, so a hero refused for its name, level or VIP level loses
        // nothing.
        sheet.PayDia(Data.Config.guildCreationRequiredDia, 106);
        var guild = Register.Add();
        // The sheet has to be filled before Join, which sends the guild's name to the heroes
        // nearby.
        var book = guild.Sheet;
        (book.Name, book.NationId, book.Founded) = (name, sheet.NationId, Now.DateTime);
        // Every building in the data starts at level 1. Two rows with the same buildingId would
        // make ToDictionary throw.
        book.Buildings = (Data.Rows.guildBuildings ?? []).ToDictionary(row => row.buildingId, _ => 1);
        Join(hero, guild, Master);
        return new()
        {
            guild = Shown(guild),
            guildMemberGrade = Master,
            maxHP = The<Growth>().Refresh(hero).MaxHp,
            ownDia = sheet.OwnDia,
            unOnwDia = sheet.UnOwnDia,
        };
    }

    /// <summary>
    /// MembersOf already sorts, so the client gets the highest rank first.
    /// </summary>
    GuildMemberTabInfoResponseBody GuildMemberTabInfo(Hero hero) =>
        new()
        {
            members = MembersOf(GuildOf(hero) ?? throw Refuse(101)).Select(InList).ToArray(),
            date = Today,
            dailyBanishmentCount = hero.State<Membership>().Banishments.On(Today),
        };

    void GuildNoticeSet(Hero hero, GuildNoticeSetCommandBody command)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        Require(GradeOf(hero) == Master, 102);
        // A missing notice counts as an empty one and clears the old text. A configured length of
        // zero or less falls back to 100 characters.
        var (notice, most) = (command.notice ?? "", Data.Config.guildNoticeMaxLength is > 0 and var length ? length : 100);
        Require(notice.Length <= most && !Data.IsBanned(notice), 103);
        guild.Sheet.Notice = notice;
        Tell(Others(hero), new SEBGuildNoticeChangedEventBody { notice = notice });
    }

    /// <summary>The master has to hand over the guild first. When the last member leaves, the guild ends.</summary>
    GuildExitResponseBody GuildExit(Hero hero)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        // With one member the master may go, and Leave ends the guild. With two or more, the
        // master is refused until the rank has been handed over.
        Require(GradeOf(hero) != Master || MembersOf(guild).Count() == 1, 102);
        Leave(hero, guild, isBanished: false);
        // Refreshed after Leave, so that the values sent are those of a hero without a guild.
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new()
        {
            maxHp = maxHp,
            hp = hp,
            previousContinentId = hero.Sheet.ContinentId,
            previousNationId = Continents.NationShownTo(hero),
        };
    }

    void GuildMemberBanish(Hero hero, GuildMemberBanishCommandBody command)
    {
        var (guild, target) = With(hero, command.targetMemberId, 101, 102);
        // Officers and above may banish, but only those strictly below them: an officer (3) can
        // banish a plain member (4), not another officer. The same comparison keeps heroes from
        // banishing themselves.
        Require(GradeOf(hero) <= Officer && GradeOf(target) > GradeOf(hero), 103);
        var count = hero.State<Membership>().Banishments;
        // The limit belongs to the hero who banishes, not to the guild, so each officer has a
        // separate allowance.
        Require(count.On(Today) < Data.Config.guildDailyBanishmentMaxCount, 104);
        count.Add(Today);
        Leave(target, guild, isBanished: true);
        var (maxHp, hp) = The<Growth>().Refresh(target);
        Tell(
            target,
            new SEBGuildBanishedEventBody
            {
                maxHp = maxHp,
                hp = hp,
                previousContinentId = target.Sheet.ContinentId,
                previousNationId = Continents.NationShownTo(target),
            }
        );
    }

    /// <summary>The master appoints all ranks, a vice master only officers. Whoever loses a rank is an ordinary member again.</summary>
    void GuildAppoint(Hero hero, GuildAppointCommandBody command)
    {
        var (guild, target) = With(hero, command.targetMemberId, 101, 102);
        var (own, old, grade) = (GradeOf(hero), GradeOf(target), command.targetMemberGrade);
        // The target must rank below the appointer, which also rules out appointing oneself.
        Require(own <= Vice && old > own, 103);
        // The new rank must be below the appointer's own and differ from the old one. A master (1)
        // can give 2, 3 or 4, a vice master (2) only 3 or 4. Rank 1 can't be given here; that
        // takes GuildMasterTransfer.
        Require(grade > own && grade <= Plain && grade != old, 104);
        // The target doesn't hold the new rank yet, so it isn't in the count, and "<" leaves room
        // for exactly one more. Demotion to Plain has no limit.
        Require(grade != Vice || CountOf(guild, Vice) < Data.Config.guildViceMasterCount, 105);
        Require(grade != Officer || CountOf(guild, Officer) < Data.Config.guildLordCount, 106);
        target.State<Membership>().Grade = grade;
        Tell(Others(hero), new SEBGuildAppointedEventBody
        {
            appointerId = hero.Id,
            appointerName = hero.Sheet.Name,
            appointerGrade = own,
            appointeeId = target.Id,
            appointeeName = target.Peek<HeroSheet>().Name,
            appointeeGrade = grade,
        });
        // Has to follow the change of Grade, because the event is built from the current rank.
        ShowToOthers(target);
    }

    GuildMasterTransferResponseBody GuildMasterTransfer(Hero hero, GuildMasterTransferCommandBody command)
    {
        var (_, target) = With(hero, command.targetMemberId, 101, 102);
        // With accepts the hero's own id, so handing over to oneself is ruled out here.
        Require(GradeOf(hero) == Master && target != hero, 103);
        HandOver(hero, target);
        // Read after the swap, so this is the heir's former rank: a master who hands over to an
        // officer gets 3.
        return new() { memberGrade = GradeOf(hero) };
    }

    /// <summary>The two swap ranks. Everybody is told except the old master, who gets an answer.</summary>
    void HandOver(Hero master, Hero heir)
    {
        (master.State<Membership>().Grade, heir.State<Membership>().Grade) = (GradeOf(heir), Master);
        Tell(Others(master), new SEBGuildMasterTransferredEventBody
        {
            transfererId = master.Id,
            transfererName = master.Peek<HeroSheet>().Name,
            transfereeId = heir.Id,
            transfereeName = heir.Peek<HeroSheet>().Name,
        });
        // Both ranks have changed by now, so each event carries the new one.
        ShowToOthers(master);
        ShowToOthers(heir);
    }

    /// <summary>If a guild's master has been away for a week, the next in rank who hasn't becomes master.</summary>
    [Midnight]
    void ReplaceAbsentMasters()
    {
        // Sorted puts the master first and the others by rank, then contribution, so the first one
        // found who isn't absent is the heir. An empty guild doesn't match the pattern, and where
        // everybody is absent the master stays.
        var members = MembersOfAll();
        foreach (var guild in Register.All)
            if (
                Sorted(members[guild.Id]).ToArray() is [var master, .. var others]
                && IsAbsent(master)
                && Array.Find(others, hero => !IsAbsent(hero)) is { } heir
            )
                HandOver(master, heir);
    }

    /// <summary>
    /// Seen is stamped on login, logout and joining, so it says nothing about a hero still in play;
    /// hence the test for a session. The comparison is strict: exactly seven days away isn't absent
    /// yet.
    /// </summary>
    bool IsAbsent(Hero hero) => hero.Session == null && hero.Peek<Membership>().Seen < Now.AddDays(-DaysWithoutMaster);

    /// <summary>Called before a hero is deleted, so that its guild doesn't count it any longer and isn't left without a master.</summary>
    public void Forget(Hero hero)
    {
        // Comes before the guild check, because a hero without a guild may still have applications
        // open.
        WithdrawApplications(hero);
        if (GuildOf(hero) is not { } guild)
            return;
        // The heir is the next in rank, even if absent. A master who is the only member has no
        // heir, and Leave then ends the guild.
        if (GradeOf(hero) == Master && MembersOf(guild).FirstOrDefault(other => other != hero) is { } heir)
            HandOver(hero, heir);
        Leave(hero, guild, isBanished: false);
    }

    /// <summary>
    /// Checks nothing itself: room in the guild, the waiting time and an existing guild are the
    /// caller's concern.
    /// </summary>
    void Join(Hero hero, Guild guild, int grade)
    {
        // Open applications and invitations end here, so that they can't lead a member into a
        // second guild.
        WithdrawApplications(hero);
        foreach (var (id, _) in _invitations.Where(open => open.Value.TargetId == hero.Id).ToArray())
            _invitations.Remove(id);
        // Set before anyone is told, since the events below are addressed and filled by the hero's
        // guild.
        hero.Sheet.GuildId = guild.Id;
        // A hero who joins while offline keeps the old Seen, so being admitted doesn't pass for
        // having been in play.
        var member = hero.State<Membership>();
        (member.Grade, member.Seen) = (grade, hero.Session == null ? member.Seen : Now);
        Tell(Others(hero), new SEBGuildMemberEnterEventBody { heroId = hero.Id, name = hero.Sheet.Name });
        ShowToOthers(hero);
    }

    /// <summary>The hero loses its contribution to this guild, but its guild skills work again in the next one.</summary>
    void Leave(Hero hero, Guild guild, bool isBanished)
    {
        // Sent while the hero still belongs to the guild; once GuildId is cleared, its members
        // could no longer be found through the hero.
        Tell(Others(hero), new SEBGuildMemberExitEventBody { heroId = hero.Id, name = hero.Sheet.Name, isBanished = isBanished });
        // Features are called before the guild and rank are cleared, so they can still look up
        // both.
        foreach (var feature in Game.Features)
            feature.LeftGuild(hero);
        hero.Sheet.GuildId = default;
        // Skills, GiftDate and the daily counts of applications and banishments stay, so changing
        // guilds doesn't renew those. Donations start afresh.
        var member = hero.State<Membership>();
        (member.Grade, member.Contribution, member.TotalContribution, member.Donations) = (0, 0, 0, new());
        // The wait is the same for leaving and for being banished.
        member.FreeAt = Now.AddSeconds(Data.Config.guildRejoinIntervalTime);
        ShowToOthers(hero);
        // The leaver's GuildId is already cleared, so only those who remain are counted. If there
        // are none, the guild and what belongs to it are removed.
        if (MembersOf(guild).Any())
            return;
        ForgetRequestsOf(guild);
        Register.Remove(guild);
        The<GuildTerritory>().Remove(guild);
    }

    /// <summary>
    /// Call it after a change, as it reads the current state. After Leave it sends a default id, an
    /// empty name and rank 0, which takes the guild off the hero for those in view.
    /// </summary>
    void ShowToOthers(Hero hero) => Tell(InView(hero), new SEBHeroGuildInfoUpdatedEventBody
    {
        heroId = hero.Id,
        guildId = GuildOf(hero)?.Id ?? default,
        guildName = GuildOf(hero)?.Peek<GuildSheet>().Name ?? "",
        guildMemberGrade = GradeOf(hero),
    });

    // Members and ranks

    /// <summary>All guilds that exist.</summary>
    public IEnumerable<Guild> Existing => Register.All;

    /// <summary>
    /// Follows the GuildId on the hero's sheet, the same field that MembersOf and Present compare,
    /// so Join and Leave need to change nothing else for a hero to move.
    /// </summary>
    public Guild? GuildOf(Hero hero) => Register.Find(hero.Peek<HeroSheet>().GuildId);

    /// <summary>The hero's rank; 0 without a guild.</summary>
    public int GradeOf(Hero hero) => GuildOf(hero) == null ? 0 : hero.Peek<Membership>().Grade;

    /// <summary>
    /// Includes heroes who are offline. The query is deferred: each Count, Any or ToArray on the
    /// result goes through all heroes again.
    /// </summary>
    IEnumerable<Hero> MembersOf(Guild guild) => Sorted(Game.People.Heroes.Where(hero => hero.Peek<HeroSheet>().GuildId == guild.Id));

    /// <summary>By guild. Rules about all guilds need it, because going through all heroes for each guild takes too long.</summary>
    ILookup<Guid, Hero> MembersOfAll() => Game.People.Heroes.ToLookup(hero => hero.Peek<HeroSheet>().GuildId);

    /// <summary>The highest rank first, then those who have contributed most.</summary>
    IEnumerable<Hero> Sorted(IEnumerable<Hero> members) => members
        .OrderBy(GradeOf)
        .ThenByDescending(hero => hero.Peek<Membership>().TotalContribution)
        .ThenByDescending(hero => hero.Peek<HeroSheet>().Level);

    public IEnumerable<Hero> Present(Guild guild) => All.Where(hero => hero.Peek<HeroSheet>().GuildId == guild.Id);
    IEnumerable<Hero> Others(Hero hero) => InGuild(hero).Where(other => other != hero);

    (Guild Guild, Hero Member) With(Hero hero, Guid memberId, int codeWithoutGuild, int codeIfStranger)
    {
        // A hero that doesn't exist and one from another guild get the same refusal. The caller's
        // own id passes, so callers have to exclude it where it matters.
        var guild = GuildOf(hero) ?? throw Refuse(codeWithoutGuild);
        return (guild, Game.People.Hero(memberId) is { } member && GuildOf(member) == guild ? member : throw Refuse(codeIfStranger));
    }

    int CountOf(Guild guild, int grade) => MembersOf(guild).Count(hero => GradeOf(hero) == grade);

    /// <summary>
    /// A rank without a row, such as 0 where the data has none, gives an empty record instead of
    /// null.
    /// </summary>
    public WPDGuildMemberGrade RightsOf(Hero hero) => Data.One(Data.Rows.guildMemberGrades, row => row.memberGrade, GradeOf(hero)) ?? new();

    /// <summary>The level of a guild is that of its hall.</summary>
    public int LevelOf(Guild guild) => Math.Max(1, LevelOf(guild, Hall));

    /// <summary>
    /// A building that the guild doesn't have counts as level 0; the public overload raises the
    /// hall's level to at least 1.
    /// </summary>
    static int LevelOf(Guild guild, int buildingId) => guild.Peek<GuildSheet>().Buildings.GetValueOrDefault(buildingId);

    bool IsFull(Guild guild) => IsFull(guild, MembersOf(guild));

    /// <summary>
    /// With a maximum of 30, 29 members leave room and 30 don't. A level without a row allows 0
    /// members, so such a guild is always full.
    /// </summary>
    bool IsFull(Guild guild, IEnumerable<Hero> members) =>
        members.Count() >= (Data.One(Data.Rows.guildLevels, row => row.level, LevelOf(guild))?.maxMemberCount ?? 0);

    // The records that clients receive

    PDGuild Shown(Guild guild)
    {
        var (sheet, blessing) = (guild.Peek<GuildSheet>(), guild.Peek<Blessing>());
        var record = new PDGuild
        {
            id = guild.Id,
            name = sheet.Name,
            notice = sheet.Notice,
            lastBlessingBuffStartDate = blessing.Date,
            isBlessingBuffRunning = blessing.Until > Now,
            buildingPoint = sheet.BuildingPoint,
            fund = sheet.Fund,
            applicationCount = sheet.Applications.Count,
            buildingInsts = sheet
                .Buildings.Select(building => new PDGuildBuildingInstance { buildingId = building.Key, level = building.Value })
                .ToArray(),
        };
        // Runs last, so that other features can add to the finished record or replace its values.
        foreach (var feature in Game.Features)
            feature.Describe(guild, record);
        return record;
    }

    PDSimpleGuild InList(Guild guild, IEnumerable<Hero> members)
    {
        // The first member is taken for the master, so the sequence has to come from Sorted.
        // Without members, the master's id and name stay empty.
        var (sheet, master) = (guild.Peek<GuildSheet>(), members.FirstOrDefault());
        // The smaller of the two lengths keeps the range inside a short notice: 50 characters are
        // cut to 21, 5 stay 5.
        return new()
        {
            id = guild.Id,
            name = sheet.Name,
            notice = sheet.Notice[..Math.Min(sheet.Notice.Length, NoticeInList)],
            level = LevelOf(guild),
            masterId = master?.Id ?? default,
            masterName = master?.Peek<HeroSheet>().Name ?? "",
            memberCount = members.Count(),
        };
    }

    PDGuildMember InList(Hero hero)
    {
        // Takes Grade directly, without GradeOf's check for a guild, so it is meant for heroes
        // known to be members.
        var (sheet, member) = (hero.Peek<HeroSheet>(), hero.Peek<Membership>());
        return new()
        {
            id = hero.Id,
            name = sheet.Name,
            jobId = sheet.JobId,
            level = sheet.Level,
            vipLevel = VipOf(hero).vipLevel,
            totalContributionPoint = member.TotalContribution,
            memberGrade = member.Grade,
            isLoggedIn = hero.Session != null,
            logoutElapsedTime = hero.Session != null ? 0 : Math.Max(0, (float)(Now - member.Seen).TotalSeconds),
        };
    }

    /// <summary>A hero's guild state.</summary>
    sealed class Membership
    {
        /// <summary>
        /// Grade may only be relied on while the hero has a guild, which is why other code asks
        /// GradeOf.
        /// </summary>
        public int Grade, Contribution, TotalContribution;
        public DailyCount Applications = new(), Banishments = new(), Donations = new();
        /// <summary>
        /// Skill id to level.
        /// </summary>
        public Dictionary<int, int> Skills = [];
        public DateTime GiftDate;

        /// <summary>When the hero was last in play, and when it may join a guild again.</summary>
        public DateTimeOffset Seen, FreeAt;
    }
}
