/*
 * Turns what members contribute into strength for the guild and themselves. Donations and the
 * deeds that other features report through Reward or RewardAll raise the guild's fund and building
 * points and the members' contribution. GuildBuildingLevelUp spends the guild's share and
 * GuildSkillLevelUp the member's own. The two meet in Strengthen, where the laboratory's level
 * caps how much of each skill counts. The rankings are worked out afresh from the members' battle
 * power on each request.
 */
using ClientCommon;

namespace Server;

/// <summary>Donations, and what the guild makes of them: buildings, skills, a daily gift, and its rank among the guilds.</summary>
sealed partial class Guilds
{
    /// <summary>
    /// A laboratory of level 3 lets skills count up to level 30, so one learned to 34 gives the
    /// attributes of level 30.
    /// </summary>
    const int SkillLevelsPerLaboratory = 10;

    /// <summary>The level of the laboratory limits how much of the learned skills counts.</summary>
    public override void Strengthen(Hero hero, Attrs attrs)
    {
        if (GuildOf(hero) is not { } guild)
            return;
        var most = SkillLevelsPerLaboratory * LevelOf(guild, Laboratory);
        // Only the rows of the one capped level are added, so a row must hold the full bonus of
        // its level, not the step from the level below. The learned level itself stays unchanged.
        foreach (var (id, level) in hero.Peek<Membership>().Skills)
            foreach (
                var row in Data.Many(Data.Rows.guildSkillLevelAttrValues, row => (row.guildSkillId, row.level), (id, Math.Min(level, most)))
            )
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    /// <summary>
    /// The rewards for a member's deed, to the hero and to the guild. Other members are told; the hero's own answer carries the values.
    /// </summary>
    public void Reward(Hero hero, int contribution, long fund, int buildingPoints)
    {
        if (GuildOf(hero) is not { } guild)
            return;
        // Both totals rise together, but learning a skill lowers only Contribution, so
        // TotalContribution keeps what has been earned overall.
        var (member, sheet) = (hero.State<Membership>(), guild.Sheet);
        (member.Contribution, member.TotalContribution) = (member.Contribution + contribution, member.TotalContribution + contribution);
        sheet.Fund += fund;
        sheet.BuildingPoint += buildingPoints;
        // A zero amount sends no event. A donation, for example, passes 0 building points, so the
        // others hear only about the fund.
        if (fund != 0)
            Tell(Others(hero), new SEBGuildFundChangedEventBody { fund = sheet.Fund });
        if (buildingPoints != 0)
            Tell(Others(hero), new SEBGuildBuildingPointChangedEventBody { buildingPoint = sheet.BuildingPoint });
    }

    /// <summary>The same for all members who are in play. The calling feature tells them, so nothing is sent here.</summary>
    public void RewardAll(Guild guild, int contribution, long fund, int buildingPoints)
    {
        (guild.Sheet.Fund, guild.Sheet.BuildingPoint) = (guild.Sheet.Fund + fund, guild.Sheet.BuildingPoint + buildingPoints);
        // The guild's share is added once, however many are present, while each member in play
        // gets the full contribution. Members who are offline get none.
        foreach (var hero in Present(guild))
        {
            var member = hero.State<Membership>();
            (member.Contribution, member.TotalContribution) = (member.Contribution + contribution, member.TotalContribution + contribution);
        }
    }

    /// <summary>The values that answers of other features report about the hero and its guild.</summary>
    public (int Contribution, int TotalContribution, long Fund, int BuildingPoint) StateOf(Hero hero) =>
        (
            hero.Peek<Membership>().Contribution,
            hero.Peek<Membership>().TotalContribution,
            GuildOf(hero)?.Peek<GuildSheet>().Fund ?? 0,
            GuildOf(hero)?.Peek<GuildSheet>().BuildingPoint ?? 0
        );

    GuildDonateResponseBody GuildDonate(Hero hero, GuildDonateCommandBody command)
    {
        const int gold = 1;
        var (sheet, member, guild) = (hero.Sheet, hero.State<Membership>(), GuildOf(hero) ?? throw Refuse(101));
        var entry = Data.One(Data.Rows.guildDonationEntries, row => row.entryId, command.entryId) ?? throw Refuse(101);
        Require(member.Donations.On(Today) < VipOf(hero).guildDonationMaxCount, 102);
        // Paying is the last step that can refuse, so the donation is counted and rewarded only
        // once the money has been taken.
        if (entry.moneyType == gold)
            sheet.PayGold(entry.moneyAmount, 103);
        else
            sheet.PayDia((int)entry.moneyAmount, 103);
        member.Donations.Add(Today);
        // Must come before the answer is built, which reads the raised contribution and fund.
        Reward(hero, Data.Contribution(entry.guildContributionPointRewardId), Data.GuildFund(entry.guildFundRewardId), 0);
        return new()
        {
            date = Today,
            dailyDonationCount = member.Donations.On(Today),
            gold = sheet.Gold,
            ownDia = sheet.OwnDia,
            unOwnDia = sheet.UnOwnDia,
            totalContributionPoint = member.TotalContribution,
            contributionPoint = member.Contribution,
            fund = guild.Sheet.Fund,
        };
    }

    /// <summary>No building may have a higher level than the hall. A higher laboratory makes all members stronger at once.</summary>
    GuildBuildingLevelUpResponseBody GuildBuildingLevelUp(Hero hero, GuildBuildingLevelUpCommandBody command)
    {
        var guild = GuildOf(hero) ?? throw Refuse(101);
        var (sheet, level) = (guild.Sheet, LevelOf(guild, command.buildingId));
        Require(RightsOf(hero).guildBuildingLevelUpEnabled, 102);
        // The row of the current level holds the price of the next one. Going from 4 to 5 pays
        // what row 4 says.
        var cost = Data.One(Data.Rows.guildBuildingLevels, row => (row.buildingId, row.level), (command.buildingId, level))
            ?? throw Refuse(103);
        // The highest level is where the table ends: without a row for the next level there is
        // nothing to build.
        Require(Data.One(Data.Rows.guildBuildingLevels, row => (row.buildingId, row.level), (command.buildingId, level + 1)) != null, 104);
        // With a hall of level 5, another building may go from 4 to 5 but not from 5 to 6. The
        // hall itself is limited only by its table.
        Require(command.buildingId == Hall || level < LevelOf(guild, Hall), 105);
        Require(sheet.BuildingPoint >= cost.nextLevelUpGuildBuildingPoint && sheet.Fund >= cost.nextLevelUpGuildFund, 106);
        // Stored before the members are refreshed below, because Strengthen reads the laboratory's
        // level.
        sheet.Buildings[command.buildingId] = level + 1;
        sheet.Fund -= cost.nextLevelUpGuildFund;
        // The answer doesn't carry the points, so the hero is told like everybody else.
        sheet.BuildingPoint -= cost.nextLevelUpGuildBuildingPoint;
        Tell(InGuild(hero), new SEBGuildBuildingPointChangedEventBody { buildingPoint = sheet.BuildingPoint });
        Tell(Others(hero), new SEBGuildFundChangedEventBody { fund = sheet.Fund });
        // Clients recalculate when told about the building, so they need their new health first.
        if (command.buildingId == Laboratory)
            foreach (var member in InGuild(hero))
                The<Growth>().RefreshAndTell(member);
        Tell(Others(hero), new SEBGuildBuildingLevelUpEventBody { buildingId = command.buildingId, buildingLevel = level + 1 });
        return new() { level = level + 1, fund = sheet.Fund };
    }

    GuildSkillLevelUpResponseBody GuildSkillLevelUp(Hero hero, GuildSkillLevelUpCommandBody command)
    {
        var (guild, member) = (GuildOf(hero) ?? throw Refuse(101), hero.State<Membership>());
        // A skill not yet learned counts as 0, so the first step asks for level 1. Unlike with
        // buildings, the requirements stand in the row of the level to be reached.
        var level = member.Skills.GetValueOrDefault(command.skillId) + 1;
        var next = Data.One(Data.Rows.guildSkillLevels, row => (row.guildSkillId, row.level), (command.skillId, level))
            ?? throw Refuse(101);
        Require(LevelOf(guild, Laboratory) >= next.requiredLaboratoryLevel, 102);
        Require(member.Contribution >= next.requiredGuildContributionPoint, 103);
        member.Contribution -= next.requiredGuildContributionPoint;
        member.Skills[command.skillId] = level;
        // Refresh runs after the new level is stored, so the reported max HP already includes it.
        return new() { level = level, contributionPoint = member.Contribution, maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    GuildDailyRewardReceiveResponseBody GuildDailyRewardReceive(Hero hero)
    {
        var (guild, member) = (GuildOf(hero) ?? throw Refuse(101), hero.State<Membership>());
        var row = Data.One(Data.Rows.guildLevels, row => row.level, LevelOf(guild)) ?? throw Refuse(101);
        // The date is kept with the hero's membership, so each member can take the gift once a
        // day. Which gift it is depends on the guild's level.
        Require(member.GiftDate.Date != Today, 102);
        member.GiftDate = Today;
        return new() { date = Today, changedInventorySlots = The<Mails>().Hand(hero, [row.dailyItemRewardId]) };
    }

    ServerGuildRankingResponseBody ServerGuildRanking(Hero hero) => Ranking(hero, _ => true);

    /// <summary>
    /// Guilds of other nations are left out before the ranks are given, so ranks count within the
    /// nation and start at 1.
    /// </summary>
    NationGuildRankingResponseBody NationGuildRanking(Hero hero) =>
        Ranking(hero, guild => guild.NationId == hero.Peek<HeroSheet>().NationId).CopyTo(new NationGuildRankingResponseBody());

    /// <summary>A guild's might is that of all its members together.</summary>
    ServerGuildRankingResponseBody Ranking(Hero hero, Func<GuildSheet, bool> takesPart)
    {
        var members = MembersOfAll();
        // Guilds of equal might are ordered by name, which keeps the list the same between
        // requests. They still get different ranks, such as 2 and 3.
        var rows = Register.All.Where(guild => takesPart(guild.Peek<GuildSheet>()))
            .Select(guild => RankingRow(guild, Sorted(members[guild.Id])))
            .OrderByDescending(row => row.might).ThenBy(row => row.guildName, StringComparer.Ordinal).ToArray();
        for (var i = 0; i < rows.Length; i++)
            rows[i].ranking = i + 1;
        // The hero's own guild is looked up before the list is cut, so it gets its rank even if it
        // is too low to be displayed. The field is null if no ranked guild matches. The list shows
        // at least one guild, even if the configured maximum is 0.
        return new()
        {
            myGuildRanking = Array.Find(rows, row => row.guildId == hero.Peek<HeroSheet>().GuildId),
            guildRankings = rows.Take(Math.Max(1, Data.Config.guildRankingDisplayMaxCount)).ToArray(),
        };
    }

    /// <summary>
    /// Takes the first member as the master, so the members must come sorted with the master in
    /// front, as Ranking passes them. Without members the row has an empty name, a default id and a
    /// might of 0.
    /// </summary>
    PDGuildRanking RankingRow(Guild guild, IEnumerable<Hero> members)
    {
        var (sheet, master) = (guild.Peek<GuildSheet>(), members.FirstOrDefault());
        return new()
        {
            guildId = guild.Id,
            guildName = sheet.Name,
            nationId = sheet.NationId,
            guildMasterId = master?.Id ?? default,
            guildMasterName = master?.Peek<HeroSheet>().Name ?? "",
            might = members.Sum(member => The<Growth>().BattlePowerOf(member)),
        };
    }
}
