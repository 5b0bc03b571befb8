/*
 * Handles the two ways of joining, which differ in where they are kept: applications lie in the
 * guild's sheet, invitations only in _invitations. An application ends when an officer accepts or
 * refuses it, when it is withdrawn, or when the guild is over. An invitation is answered by its
 * target or swept up by ForgetOldInvitations once its time has passed. If hero and guild have each
 * asked the other, the second request admits the hero at once through Admit. Conditions are
 * checked again on acceptance, because hero and guild may have changed since the request.
 */
using ClientCommon;

namespace Server;

/// <summary>Ways into a guild: applications, which wait for an answer, and invitations, which expire after a while.</summary>
sealed partial class Guilds
{
    readonly Dictionary<Guid, Invitation> _invitations = [];

    GuildApplyResponseBody GuildApply(Hero hero, GuildApplyCommandBody command)
    {
        var (guild, member) = (Register.Find(command.guildId) ?? throw Refuse(101), hero.State<Membership>());
        Require(GuildOf(hero) == null, 103);
        Require(guild.Peek<GuildSheet>().NationId == hero.Sheet.NationId, 104);
        Require(hero.Sheet.Level >= Data.Config.guildRequiredHeroLevel, 105);
        var papers = guild.Sheet.Applications;
        // At least one application can wait even if the configured maximum is zero or less. With
        // 0, the first passes as 0 < 1 and the second is refused as 1 < 1 fails.
        Require(!IsFull(guild) && papers.Count < Math.Max(1, Data.Config.guildApplicationReceptionMaxCount), 102);
        Require(member.Applications.On(Today) < Data.Config.guildDailyApplicationMaxCount, 106);
        Require(member.FreeAt <= Now, 107);
        Require(!papers.Exists(open => open.HeroId == hero.Id), 108);
        var paper = new GuildApplication { Id = Guid.NewGuid(), HeroId = hero.Id };
        // Counts towards the daily maximum even if an open invitation lets the hero in at once.
        member.Applications.Add(Today);
        // On this path the paper is never added to the guild's list. Its id only tells the client
        // which application was accepted.
        if (IsInvited(hero, guild))
            Admit(hero, guild, paper.Id);
        else
        {
            papers.Add(paper);
            TellCount(guild);
        }
        return new() { application = Shown(guild, paper), date = Today, dailyApplicationCount = member.Applications.On(Today) };
    }

    GuildApplicationListResponseBody GuildApplicationList(Hero hero)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        Require(RightsOf(hero).applicationAcceptanceEnabled, 102);
        // Described gives null for an applicant whose profile isn't known, and OfType drops those
        // entries.
        return new() { applications = guild.Peek<GuildSheet>().Applications.Select(Described).OfType<PDGuildApplication>().ToArray() };
    }

    void GuildApplicationAccept(Hero hero, GuildApplicationAcceptCommandBody command)
    {
        var (guild, applicant) = ApplicantOf(hero, command.applicationId);
        // The applicant may have joined another guild, or this one may have filled up, while the
        // paper was waiting.
        Require(GuildOf(applicant) == null, 104);
        Require(!IsFull(guild), 105);
        Admit(applicant, guild, command.applicationId);
    }

    /// <summary>
    /// Shared by an accepted application, an application that meets an invitation and an invitation
    /// that meets an application. It checks nothing itself, so callers must first make sure that
    /// the hero has no guild and that there is room. Max HP is worked out after Join, because
    /// Strengthen adds nothing for a hero without a guild.
    /// </summary>
    void Admit(Hero applicant, Guild guild, Guid applicationId)
    {
        Join(applicant, guild, Plain);
        Tell(
            applicant,
            new SEBGuildApplicationAcceptedEventBody
            {
                applicationId = applicationId,
                guild = Shown(guild),
                memberGrade = Plain,
                maxHp = The<Growth>().Refresh(applicant).MaxHp,
            }
        );
    }

    void GuildApplicationRefuse(Hero hero, GuildApplicationRefuseCommandBody command)
    {
        var (guild, applicant) = ApplicantOf(hero, command.applicationId);
        guild.Sheet.Applications.RemoveAll(paper => paper.Id == command.applicationId);
        TellCount(guild);
        Tell(applicant, new SEBGuildApplicationRefusedEventBody { applicationId = command.applicationId });
    }

    (Guild Guild, Hero Applicant) ApplicantOf(Hero hero, Guid applicationId)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        Require(RightsOf(hero).applicationAcceptanceEnabled, 102);
        // A missing paper and an applicant who can't be found give the same refusal, 103.
        var paper = guild.Peek<GuildSheet>().Applications.Find(paper => paper.Id == applicationId) ?? throw Refuse(103);
        return (guild, Game.People.Hero(paper.HeroId) ?? throw Refuse(103));
    }

    void WithdrawApplications(Hero hero)
    {
        // Guilds are picked by Peek first, so only those that hold a paper of this hero are
        // changed and told their new count.
        foreach (
            var guild in Register
                .All.Where(guild => guild.Peek<GuildSheet>().Applications.Exists(paper => paper.HeroId == hero.Id))
                .ToArray()
        )
        {
            guild.Sheet.Applications.RemoveAll(paper => paper.HeroId == hero.Id);
            TellCount(guild);
        }
    }

    /// <summary>The guild is over, so nobody has to wait for its answer or to answer it.</summary>
    void ForgetRequestsOf(Guild guild)
    {
        foreach (var paper in guild.Peek<GuildSheet>().Applications)
            if (Game.People.Hero(paper.HeroId) is { } applicant)
                Tell(applicant, new SEBGuildApplicationRefusedEventBody { applicationId = paper.Id });
        // Ends the invitations by moving their expiry to now instead of removing them. The next
        // run of ForgetOldInvitations then finds them due, removes them and tells both sides.
        foreach (var (id, open) in _invitations.Where(open => open.Value.GuildId == guild.Id).ToArray())
            _invitations[id] = open with { Until = Now };
    }

    void TellCount(Guild guild) =>
        Tell(Present(guild), new SEBGuildApplicationCountUpdatedEventBody { count = guild.Peek<GuildSheet>().Applications.Count });

    void GuildInvite(Hero hero, GuildInviteCommandBody command)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        Require(RightsOf(hero).invitationEnabled, 101);
        var target = The<Profiles>().Known(command.heroId) ?? throw Refuse(102);
        // The target must be online, since an invitation is delivered as an event and isn't kept
        // for a later login.
        Require(target.Session != null && !Friends.HasBlocked(target, hero), 103);
        Require(GuildOf(target) == null, 104);
        Require(target.Peek<HeroSheet>().NationId == guild.Peek<GuildSheet>().NationId, 105);
        Require(!IsFull(guild), 106);
        Require(target.Peek<HeroSheet>().Level >= Data.Config.guildRequiredHeroLevel, 107);
        // Refuses a second invitation from the same guild while one is open, whoever sent it.
        // Other guilds may still invite the same hero.
        Require(target.Peek<Membership>().FreeAt <= Now && !IsInvited(target, guild), 108);
        if (guild.Peek<GuildSheet>().Applications.Find(paper => paper.HeroId == target.Id) is { } application)
        {
            Admit(target, guild, application.Id); // they have asked each other, so neither has to answer
            return;
        }
        var id = Guid.NewGuid();
        _invitations[id] = new(guild.Id, hero.Id, target.Id, Now.AddSeconds(Data.Config.guildInvitationLifetime));
        Tell(target, new SEBGuildInvitationArrivedEventBody
        {
            invitation = new()
            {
                id = id,
                guildId = guild.Id,
                guildName = guild.Peek<GuildSheet>().Name,
                inviterId = hero.Id,
                inviterName = hero.Sheet.Name,
            },
        });
    }

    /// <summary>
    /// An entry counts for as long as it is in the dictionary. Its expiry isn't compared here but
    /// left to the sweep.
    /// </summary>
    bool IsInvited(Hero hero, Guild guild) => _invitations.Values.Any(open => open.GuildId == guild.Id && open.TargetId == hero.Id);

    GuildInvitationAcceptResponseBody GuildInvitationAccept(Hero hero, GuildInvitationAcceptCommandBody command)
    {
        var open = InvitationOf(hero, command.invitationId);
        // The guild may have ceased to exist since the invitation was sent.
        var guild = Register.Find(open.GuildId) ?? throw Refuse(101);
        Require(GuildOf(hero) == null, 102);
        Require(!IsFull(guild), 103);
        Join(hero, guild, Plain);
        return new() { guild = Shown(guild), memberGrade = Plain, maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    /// <summary>The invitation may have expired while the answer was on its way. Then there is nothing left to decline.</summary>
    void GuildInvitationRefuse(Hero hero, GuildInvitationRefuseCommandBody command)
    {
        // An id that belongs to somebody else's invitation is ignored in the same way, so a hero
        // can decline only its own.
        if (_invitations.GetValueOrDefault(command.invitationId) is not { } open || open.TargetId != hero.Id)
            return;
        _invitations.Remove(command.invitationId);
        if (Game.People.Hero(open.InviterId) is { } inviter)
            Tell(inviter, new SEBGuildInvitationRefusedEventBody { targetId = hero.Id, targetName = hero.Sheet.Name });
    }

    /// <summary>
    /// An unknown id and an invitation meant for another hero are both refused with 101.
    /// </summary>
    Invitation InvitationOf(Hero hero, Guid id) =>
        _invitations.GetValueOrDefault(id) is { } open && open.TargetId == hero.Id ? open : throw Refuse(101);

    [Every(1)]
    void ForgetOldInvitations()
    {
        foreach (var (id, open) in _invitations.Where(open => open.Value.Until <= Now).ToArray())
        {
            _invitations.Remove(id);
            // The event names the target, so if the target can't be found nobody is told. If only
            // the inviter is missing, OfType drops the null and the target still hears of it.
            if (Game.People.Hero(open.TargetId) is { } target)
                Tell(new[] { target, Game.People.Hero(open.InviterId) }.OfType<Hero>(),
                    new SEBGuildInvitationLifetimeEndedEventBody
                    {
                        invitationId = id,
                        targetId = target.Id,
                        targetName = target.Peek<HeroSheet>().Name,
                    }
                );
        }
    }

    static PDHeroGuildApplication Shown(Guild guild, GuildApplication paper) =>
        new()
        {
            id = paper.Id,
            guildId = guild.Id,
            guildName = guild.Peek<GuildSheet>().Name,
        };

    /// <summary>
    /// Returns null if the hero isn't known, which GuildApplicationList filters out.
    /// </summary>
    PDGuildApplication? Described(GuildApplication paper) => The<Profiles>().Known(paper.HeroId) is not { } hero ? null : new()
    {
        id = paper.Id,
        heroId = hero.Id,
        heroName = hero.Peek<HeroSheet>().Name,
        heroJobId = hero.Peek<HeroSheet>().JobId,
        heroLevel = hero.Peek<HeroSheet>().Level,
        heroVipLevel = VipOf(hero).vipLevel,
        heroBattlePower = The<Growth>().BattlePowerOf(hero),
    };

    sealed record Invitation(Guid GuildId, Guid InviterId, Guid TargetId, DateTimeOffset Until);
}
