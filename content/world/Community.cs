/*
 * Builds the tables for the goals, for achievements and titles, for the guild and for the nation.
 * Each feature method first appends the parent rows and then derives the dependent ones, often by
 * reading the parents back from _data, so the order of statements inside a method matters. Ids are
 * mostly positions counted from 1, which means that inserting a row in the middle of a list
 * renumbers the ones after it. Achievements hands its rows to Deeds, which looks at the
 * achievements added so far to decide who gets a title.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Goals, achievements and titles, the guild and the nation.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// What a goal waits for. The number is stored as the type of the entry and also decides which
    /// of its two requirement fields is filled.
    /// </summary>
    const int ByLevel = 1, ByQuest = 2;

    /// <summary>What the hero is told to look forward to next.</summary>
    [Feature]
    void Goals()
    {
        (int Type, int Value, int Item, int Count)[] goals =
        [
            (ByQuest, 4, Ids.Item.SmallPotion, 10), (ByLevel, 4, Ids.Item.WhetstoneShard, 5), (ByQuest, 7, Ids.Item.PolishingCloth, 5), (ByQuest, 10, Ids.Item.SkillPage, 5),
            (ByLevel, 8, Ids.Item.SupplyBox, 1), (ByQuest, 14, Ids.Item.RubySoulstone, 1), (ByQuest, 17, Ids.Item.DiaPouch, 3), (ByLevel, 15, Ids.Item.Whetstone, 5),
            (ByLevel, 20, Ids.Item.ExpPotion, 3), (ByLevel, 30, Ids.Item.DiaPouch, 20),
        ];
        // Only the field that fits the type gets the value, the other stays 0. The second goal
        // (ByLevel, 4) becomes entry 2 with hero level 4 and quest 0; the first (ByQuest, 4) needs
        // quest 4 and level 0.
        _data.attainmentEntries += [.. goals.Select((goal, i) => new WPDAttainmentEntry
        {
            entryNo = i + 1, nameKey = $"GOAL_NAME_{i + 1}", descriptionKey = $"GOAL_DESC_{i + 1}", type = goal.Type,
            requiredHeroLevel = goal.Type == ByLevel ? goal.Value : 0, requiredMainQuestNo = goal.Type == ByQuest ? goal.Value : 0,
        })];
        _data.attainmentEntryRewards += [.. goals.Select((goal, i) => new WPDAttainmentEntryReward { entryNo = i + 1, rewardNo = 1, type = 2, itemRewardId = Reward(goal.Item, goal.Count) })];
    }

    /// <summary>
    /// Titles come before the deeds because the deeds hand them out by id, 1 to 6.
    /// </summary>
    [Feature]
    void Achievements()
    {
        _data.titleCategories += [new() { categoryId = 1, nameKey = "TITLE_GROUP_1" }];
        _data.titleTypes += [new() { type = 1, categoryId = 1, nameKey = "TITLE_SORT_1" }, new() { type = 2, categoryId = 1, nameKey = "TITLE_SORT_2" }];
        // Grades are numbered by position in s_gradeColors. The titles below use grades 2 to 4, so
        // at least four colors are needed.
        _data.titleGrades += [.. s_gradeColors.Select((color, i) => new WPDTitleGrade { grade = i + 1, colorCode = color })];
        // Two sorts of three titles, each with the grades 2, 3 and 4: title 3 is sort 1 and grade
        // 4, title 4 is sort 2 and grade 2 again.
        _data.titles += [.. Enumerable.Range(1, 6).Select(id => new WPDTitle
        {
            titleId = id, nameKey = $"TITLE_NAME_{id}", type = id <= 3 ? 1 : 2, grade = (id - 1) % 3 + 2, acquisitionTextKey = $"TITLE_FROM_{id}", backgroundImageName = $"frm_title_{(id - 1) % 3 + 2}",
        })];
        // Computed from the titles just added. A title of grade 2 gives 12 attack while active,
        // one of grade 4 gives 24; the passive health below is 32 and 64.
        _data.titleActiveAttrs += [.. _data.titles.Select(title => new WPDTitleActiveAttr { titleId = title.titleId, attrId = Ids.Attr.Attack, attrValueId = Value(6 * title.grade) })];
        _data.titlePassiveAttrs += [.. _data.titles.Select(title => new WPDTitlePassiveAttr { titleId = title.titleId, attrId = Ids.Attr.MaxHp, attrValueId = Value(16 * title.grade) })];

        _data.accomplishmentCategories += [.. Enumerable.Range(1, 3).Select(id => new WPDAccomplishmentCategory { categoryId = id, nameKey = $"DEEDS_{id}" })];
        // The order of these calls counts: the types 1, 2, 14, 4, 5 and 3 come first and so bring
        // the titles 1 to 6. A row put among them shifts the titles of those behind it and takes
        // the last one's away.
        Deeds(category: 1, type: 1, first: 5, 10, 20, 30);                  // level
        Deeds(category: 1, type: 2, first: 3000, 10000, 30000);             // battle power
        Deeds(category: 1, type: 14, first: 3, 7, 12);                      // enchantment
        Deeds(category: 2, type: 4, first: 7, 10, 17);                      // the story
        Deeds(category: 2, type: 5, first: 50, 500, 5000);                  // monsters
        Deeds(category: 2, type: 3, first: 1000, 20000, 500000);            // gold
        Deeds(category: 3, type: 13, first: 3, 4, 5);                       // gear
        Deeds(category: 3, type: 15, first: 1, 2, 3);                       // all sets of a kind of cards
        Deeds(category: 3, type: 7, first: 3, 30);                          // good baits
        Deeds(category: 3, type: 8, first: 1, 10);                          // the best baits
        Deeds(category: 2, type: 6, first: 1, 20);                          // the soul coveter
    }

    /// <summary>One achievement a step; the last of the first six rows brings a title, the others something useful.</summary>
    void Deeds(int category, int type, int first, params int[] more)
    {
        // The separate first parameter makes sure that there is at least one step, so the last
        // step below exists.
        int[] steps = [first, .. more];
        // The next free title, counted from the rows that already bring one. It is read before
        // this row's steps are added, and from the seventh call on it is 7, which turns the title
        // off.
        var title = _data.accomplishments.Count(deed => deed.rewardType == 1) + 1;
        // The id is ten times the type plus the step, so type 14 gets 141, 142 and 143. A type may
        // appear in only one call, and with an eleventh step its ids would run into those of the
        // next type.
        _data.accomplishments += [.. steps.Select((value, i) => new WPDAccomplishment
        {
            accomplishmentId = type * 10 + i + 1, categoryId = category, type = type, nameKey = $"DEED_NAME_{type}_{i + 1}", objectiveTextKey = $"DEED_TEXT_{type}", objectiveValue = value,
            point = 10 * (i + 1), rewardType = i == steps.Length - 1 && title <= 6 ? 1 : 2, rewardTitleId = i == steps.Length - 1 && title <= 6 ? title : 0,
            itemRewardId = i == steps.Length - 1 && title <= 6 ? 0 : Reward(Ids.Item.DiaPouch, i + 1), sortNo = type * 10 + i,
        })];
    }

    [Feature]
    void Guild()
    {
        // Room for 20 members at level 1 and 65 at level 10. The altar's reward uses whole
        // division: one skill page at levels 1 and 2, two from level 3, three from 6 and four from
        // 9.
        _data.guildLevels += [.. Enumerable.Range(1, 10).Select(level => new WPDGuildLevel
        {
            level = level, maxMemberCount = 15 + 5 * level, dailyItemRewardId = Reward(Ids.Item.MountFeed, 2 + level), altarItemRewardId = Reward(Ids.Item.SkillPage, 1 + level / 3),
        })];
        // Master, vice master, officer, member.
        _data.guildMemberGrades += [.. Enumerable.Range(1, 4).Select(grade => new WPDGuildMemberGrade
        {
            memberGrade = grade, nameKey = $"GUILD_OFFICE_{grade}", invitationEnabled = grade <= 3, applicationAcceptanceEnabled = grade <= 3, guildFoodWarehouseRewardCollectionEnabled = grade <= 2,
            guildSupplySupportQuestEnabled = grade <= 2, guildBuildingLevelUpEnabled = grade <= 2, guildCallEnabled = grade <= 2, weeklyObjectiveSettingEnabled = grade <= 2, guildBlessingBuffEnabled = grade <= 2,
        })];

        (int Money, int Amount, int Thanks, int Fund)[] gifts = [(1, 1000, 10, 100), (1, 5000, 40, 450), (2, 20, 100, 1000)];
        // The amount is its own id, here and in the fund rewards, so a donation can refer to it
        // without a lookup. Two gifts with the same thanks or the same fund would produce two rows
        // with one id.
        _data.guildContributionPointRewards += [.. gifts.Select(gift => new WPDGuildContributionPointReward { guildContributionPointRewardId = gift.Thanks, value = gift.Thanks })];
        _data.guildFundRewards += [.. gifts.Select(gift => new WPDGuildFundReward { guildFundRewardId = gift.Fund, value = gift.Fund })];
        _data.guildDonationEntries += [.. gifts.Select((gift, i) => new WPDGuildDonationEntry
        {
            entryId = i + 1, nameKey = $"DONATION_{i + 1}", moneyType = gift.Money, moneyAmount = gift.Amount, guildContributionPointRewardId = gift.Thanks, guildFundRewardId = gift.Fund,
        })];

        _data.guildBuildings += [.. Enumerable.Range(1, 2).Select(id => new WPDGuildBuilding { buildingId = id, nameKey = $"GUILD_BUILDING_{id}" })];
        // Costs grow with the square of the level: 900 points and 9000 of the fund at level 3, for
        // either building.
        _data.guildBuildingLevels += [.. from building in _data.guildBuildings from level in Enumerable.Range(1, 10) select new WPDGuildBuildingLevel
        {
            buildingId = building.buildingId, level = level, nextLevelUpGuildBuildingPoint = 100 * level * level, nextLevelUpGuildFund = 1000 * level * level,
        }];
        int[] lessons = [Ids.Attr.MaxHp, Ids.Attr.Attack, Ids.Attr.PhysicalDefense, Ids.Attr.MagicalDefense];
        // Parallel to lessons: what one level of the skill adds to the attribute at the same
        // index.
        int[] worth = [50, 4, 3, 3];
        _data.guildSkills += [.. lessons.Select((_, i) => new WPDGuildSkill { guildSkillId = i + 1, nameKey = $"GUILD_SKILL_{i + 1}" })];
        _data.guildSkillAttrs += [.. lessons.Select((attr, i) => new WPDGuildSkillAttr { guildSkillId = i + 1, attrId = attr })];
        // The laboratory has to rise every ten levels: skill levels 1 to 10 need laboratory 1, 11
        // to 20 need 2, and 21 to 30 need 3.
        _data.guildSkillLevels += [.. from skill in _data.guildSkills from level in Enumerable.Range(1, 30) select new WPDGuildSkillLevel
        {
            guildSkillId = skill.guildSkillId, level = level, requiredGuildContributionPoint = 20 * level, requiredLaboratoryLevel = (level - 1) / 10 + 1,
        }];
        // Skill ids start at 1, hence the step back to the index. Skill 2 at level 10 gives 4 * 10
        // = 40 attack. A skill without an entry in both lessons and worth would index past their
        // end.
        _data.guildSkillLevelAttrValues += [.. _data.guildSkillLevels.Select(level => new WPDGuildSkillLevelAttrValue
        {
            guildSkillId = level.guildSkillId, level = level.level, attrId = lessons[level.guildSkillId - 1], attrValueId = Value(worth[level.guildSkillId - 1] * level.level),
        })];
    }

    /// <summary>
    /// Donations work as in Guild, with amounts as ids, and share its text keys DONATION_1 to
    /// DONATION_3, so a changed text shows up in both.
    /// </summary>
    [Feature]
    void Nation()
    {
        (int Money, int Amount, int Merit, int Fund)[] gifts = [(1, 1000, 10, 100), (1, 10000, 60, 900), (2, 20, 100, 1500)];
        _data.exploitPointRewards += [.. gifts.Select(gift => new WPDExploitPointReward { exploitPointRewardId = gift.Merit, value = gift.Merit })];
        _data.nationFundRewards += [.. gifts.Select(gift => new WPDNationFundReward { nationFundRewardId = gift.Fund, value = gift.Fund })];
        _data.nationDonationEntries += [.. gifts.Select((gift, i) => new WPDNationDonationEntry
        {
            entryId = i + 1, nameKey = $"DONATION_{i + 1}", moneyType = gift.Money, moneyAmount = gift.Amount, exploitPointRewardId = gift.Merit, nationFundRewardId = gift.Fund,
        })];

        // The first office rules and fills the others.
        _data.nationNoblesses += [.. Enumerable.Range(1, 5).Select(id => new WPDNationNoblesse
        {
            noblesseId = id, nameKey = $"NATION_OFFICE_{id}", nationWarDeclarationEnabled = id <= 2, nationCallEnabled = id <= 3, nationWarCallEnabled = id <= 3, nationWarConvergingAttackEnabled = id <= 3, nationAllianceEnabled = id <= 2,
        })];
        // From 1000 health for the first office down to 200 for the fifth. A sixth office would
        // get 0 by this formula.
        _data.nationNoblesseAttrs += [.. _data.nationNoblesses.Select(office => new WPDNationNoblesseAttr { noblesseId = office.noblesseId, attrId = Ids.Attr.MaxHp, attrValueId = Value(1200 - 200 * office.noblesseId) })];
        // Range takes a start and a count, so these are the offices 2 to 5.
        _data.nationNoblesseAppointmentAuthorities += [.. Enumerable.Range(2, 4).Select(id => new WPDNationNoblesseAppointmentAuthority { noblesseId = 1, targetNoblesseId = id })];
    }
}
