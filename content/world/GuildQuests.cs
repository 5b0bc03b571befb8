/*
 * Sets up the work a guild does together: farm, pantry, altar, missions, hunting and supplies,
 * then the daily and weekly objectives, and a pond for fishing. OpenGuildQuests places two quest
 * givers and calls one method for each kind of work, and these fill the tables of the shared
 * _data. GuildHunting creates the trophy item before GuildObjectives lists it. Thanks, Funds and
 * Timber turn an amount into a reward id and add the row when it is missing. Experience is written
 * as one row per level up to LastLevel, with amounts from GuildQuestFacts or Worth.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Server data about the guild's work that is in no table.</summary>
public static class GuildQuestFacts
{
    /// <summary>
    /// The item id of the hunting trophy. GuildHunting creates the item under it, gives it as the
    /// reward and accepts it as the donation, and GuildObjectives shows it.
    /// </summary>
    public const int Trophy = 3651;

    /// <summary>What a completed altar gives to each member, and to the guild.</summary>
    public const int AltarContribution = 20, AltarFund = 300, AltarBuildingPoints = 20;

    /// <summary>Where the beast that threatens the altar appears.</summary>
    public static readonly Spot Lair = new(-6, 1.4f, -8);

    /// <summary>The experience for work that the guild does together, and for a small delivery.</summary>
    public static long Lesson(int level) => Numbers.Worth(level, 5);
    /// <summary>
    /// A fifth of the factor that Lesson uses for the same level.
    /// </summary>
    public static long DeliveryLesson(int level) => Numbers.Worth(level, 1);

    /// <summary>A mission takes a minute, and there are five a day.</summary>
    public static long MissionLesson(int level) => Numbers.Worth(level, 2);
}

/// <summary>The guild's work, on its island and in the lands.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// Tilda, Merle, Ambry and Beans are ids of people in the guild's territory, while Odile and
    /// Garrick are ids for Person and go into the ordinary npc fields. The two kinds are not
    /// interchangeable. Day is 24 * 3600 seconds.
    /// </summary>
    const int Tilda = 901, Merle = 902, Ambry = 903, Beans = 906, Odile = 91, Garrick = 92, Day = 86_400;

    [Feature]
    void OpenGuildQuests()
    {
        // Odile starts both the missions and the supply quest, and Garrick handles the hunting, so
        // their ids must agree with the quests set up below.
        Person(Odile, "librarian-guild", "figure-seer", new(-5, 1.2f, -12.5f, 120));
        Person(Garrick, "hunter", "figure-warden", new(6, 1.2f, -13, 235));
        GuildFarm();
        GuildFoodWarehouse();
        GuildAltar();
        GuildMissions();
        GuildHunting();
        GuildSupplySupport();
        GuildObjectives();
    }

    void GuildFarm()
    {
        Islander(Beans, "beans", new(-15.5f, 1.4f, 2, 90));
        // This relies on Islander having just added Beans at the end of the list; another Islander
        // call in between would give the range to someone else.
        _data.guildTerritoryNpcs[^1].interactionMaxRange = 3; // whoever works there doesn't mean the miller
        // Tilda gives the quest, and the work is done at Beans. The end time is the full length of
        // a day, so no hour is left out.
        _data.guildFarmQuest = new()
        {
            nameKey = "FARM_NAME",
            descriptionKey = "FARM_DESC",
            targetTitleKey = "FARM_NAME",
            targetContentKey = "FARM_GOAL",
            targetCompletionKey = "FARM_BACK",
            endTime = Day,
            limitCount = 3,
            questGuildTerritoryNpcId = Tilda,
            targetGuildTerritoryNpcId = Beans,
            interactionDuration = 5,
            interactionTextKey = "FARM_WORK",
            completionItemRewardId = Reward(Ids.Item.MountFeed, 2),
            completionGuildContributionPointRewardId = Thanks(15),
            completionGuildBuildingPointRewardId = Timber(15),
            questStartDialogueKey = "FARM_ASK",
            questCompletionDialogueKey = "FARM_THANKS",
        };
        // One row for each level from 1 to LastLevel; a hero's level picks the row, so a gap would
        // leave that level without experience.
        _data.guildFarmQuestRewards +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDGuildFarmQuestReward { level = level, expRewardId = Exp(GuildQuestFacts.Lesson(level)) }),
        ];
    }

    void GuildFoodWarehouse()
    {
        // An item type, not an item id: it goes into levelUpRequiredItemType, so the pantry isn't
        // bound to one particular food.
        const int feed = 7;
        _data.guildFoodWarehouse = new()
        {
            nameKey = "PANTRY_NAME",
            limitCount = 5,
            guildTerritoryNpcId = Merle,
            levelUpRequiredItemType = feed,
            fullLevelItemRewardId = Reward(Ids.Item.SupplyBox, 2),
        };
        // Three levels, numbered by their place in the array, which ask for 20, 30 and 50.
        _data.guildFoodWarehouseLevels +=
        [
            .. new[] { 20, 30, 50 }.Select((room, i) => new WPDGuildFoodWarehouseLevel { level = i + 1, nextLevelUpRequiredExp = room }),
        ];
    }

    /// <summary>A member who is alone can fill it alone.</summary>
    void GuildAltar()
    {
        // The same 100 is the most for a hero and for the guild, which is what lets one member
        // reach it. One donation, one spell and one defense bring 20 + 20 + 40 = 80, so a single
        // round is not quite enough.
        const int beast = 601, beastLevel = 10, enough = 100;
        const float forOne = 2.5f; // a hero in the gear from the story can kill it in time
        // The monster is made at level 10, and its id is used again below as the arrangement for
        // the defense.
        Monster(beast, "wisp-grave", beastLevel, scale: 1.4f, height: 2, radius: .9f, [Magic + Slam], tough: forOne, alert: 20);
        _data.guildAltar = new()
        {
            guildTerritoryNpcId = Ambry,
            dailyHeroMaxMoralPoint = enough,
            dailyGuildMaxMoralPoint = enough,
            donationGold = 1000,
            donationRewardMoralPoint = 20,
            spellInjectionDuration = 8,
            spellInjectionRewardMoralPoint = 20,
            defenseMonsterArrangeId = beast,
            defenseRewardMoralPoint = 40,
            defenseCooltime = 60,
            defenseLimitTime = 120,
        };
        // The factors are relative to the beast's own level: both are 1 at hero level 10, and
        // other levels get the ratio of an ordinary monster's health or attack there to that at
        // level 10. Changing beastLevel moves both the monster and this baseline.
        _data.guildAltarDefenseMonsterAttrFactors +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDGuildAltarDefenseMonsterAttrFactor
        {
            heroLevel = level,
            maxHpFactor = (float)(MonsterHp(level) / MonsterHp(beastLevel)),
            offenseFactor = (float)(MonsterAttack(level) / MonsterAttack(beastLevel)),
        })];
    }

    void GuildMissions()
    {
        // The kinds of mission. Mission chooses texts and summoning fields by them, so the number
        // passed has to fit the target that is given.
        const int talk = 1, hunt = 2, summoned = 3, spirit = 4;
        _data.guildMissionQuest = new()
        {
            nameKey = "MISSIONS_NAME",
            limitCount = 5,
            startNpcId = Odile,
            completionItemRewardId = Reward(Ids.Item.GoldPouch, 2),
        };
        // Experience depends on the hero's level alone; the ten missions below share it, as they
        // share the item reward above.
        _data.guildMissionQuestRewards +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDGuildMissionQuestReward { level = level, expRewardId = Exp(GuildQuestFacts.MissionLesson(level)) }),
        ];
        // The ids 1 to 10 are also part of the text keys, so renumbering a mission means renaming
        // its texts.
        Mission(1, talk, npc: Ids.Npc.Pim);
        Mission(2, talk, npc: Ids.Npc.Ysolde);
        Mission(3, hunt, monster: Ids.Monster.GreyBoar, count: 8);
        Mission(4, hunt, monster: Ids.Monster.MossHulk, count: 8);
        Mission(5, hunt, monster: Ids.Monster.RubyScarab, count: 8);
        Mission(6, hunt, monster: Ids.Monster.LeafBoar, count: 10);
        Mission(7, hunt, monster: Ids.Monster.SnowBoar, count: 10);
        Mission(8, summoned, monster: Ids.Monster.OldTusker);
        Mission(9, summoned, monster: Ids.Monster.Tyrant);
        Mission(10, spirit, thing: Ids.Object.Beacon);

        // Of npc, monster and thing, each call names one and leaves the others at 0, which stands
        // for no target of that kind. Count stays 1 unless it is a hunt.
        void Mission(int id, int type, int npc = 0, int monster = 0, int thing = 0, int count = 1)
        {
            // Summoned monsters have no herd. They appear where weaker ones of their land live.
            var (continent, target, radius) = GoalOf(
                npc,
                monster switch
                {
                    Ids.Monster.OldTusker => Ids.Monster.Boar,
                    Ids.Monster.Tyrant => Ids.Monster.Scarab,
                    _ => monster,
                },
                thing
            );
            // Only the place is borrowed from the weaker monster; the ids stored below are still
            // those of the summoned one. For other kinds the summoned id and the time limit are 0.
            _data.guildMissions += [new()
            {
                // Talks and hunts share one goal text per kind, but any other kind looks for a
                // text under its own number, such as MISSION_GOAL_8.
                missionId = id,
                targetTitleKey = "MISSION_TITLE",
                type = type,
                targetDescriptionKey = $"MISSION_TEXT_{id}",
                targetContinentId = continent,
                targetContentKey = type switch { talk => "MISSION_TALK", hunt => "ERRAND_HUNT", _ => $"MISSION_GOAL_{id}" },
                targetXPosition = target.X,
                targetYPosition = target.Y,
                targetZPosition = target.Z,
                targetRadius = radius,
                targetNpcId = npc,
                targetContinentObjectId = thing,
                targetMonsterId = monster,
                targetSummonMonsterArrangeId = type == summoned ? monster : 0,
                targetSummonMonsterRadius = 3,
                targetSummonMonsterKillLimitTime = type == summoned ? 300 : 0,
                targetCount = count,
                guildContributionPointRewardId = Thanks(10), guildFundRewardId = Funds(100), guildBuildingPointRewardId = Timber(10),
            }];
        }
    }

    void GuildHunting()
    {
        // Made first, since the quest's reward and the donation settings at the end of this method
        // both refer to it.
        Item(GuildQuestFacts.Trophy, 36, grade: 3, price: 0);
        _data.guildHuntingQuest = new()
        {
            limitCount = 1,
            questNpcId = Garrick,
            completionDialogueKey = "HUNT_THANKS",
            itemRewardId = Reward(GuildQuestFacts.Trophy, 1),
        };
        (int Level, int Monster, int Thing, int Count)[] hunts =
        [
            (10, Ids.Monster.SandHulk, 0, 8),
            (12, Ids.Monster.StairCrab, 0, 12),
            (17, 0, Ids.Object.Mushroom, 3),
            (19, Ids.Monster.HornedGrub, 0, 12),
            (23, Ids.Monster.SnowBoar, 0, 12),
        ];
        // Index supplies the position, from which the objective's id and text are numbered. The
        // list runs upwards by level, from 10 to 23.
        foreach (var (i, (level, monster, thing, count)) in hunts.Index())
        {
            var (continent, target, radius) = GoalOf(0, monster, thing);
            // A row has either a monster or a thing, with 0 for the other. The test monster > 0
            // settles both the type and the text: the mushrooms at level 17 have monster 0 and so
            // become type 2, gathering.
            _data.guildHuntingQuestObjectives += [new()
            {
                objectiveId = i + 1,
                minHeroLevel = level,
                targetTitleKey = "HUNT_NAME",
                targetContentKey = monster > 0 ? "ERRAND_HUNT" : "ERRAND_GATHER",
                targetDescriptionKey = $"HUNT_TEXT_{i + 1}",
                type = monster > 0 ? 1 : 2,
                targetContinentId = continent,
                targetXPosition = target.X,
                targetYPosition = target.Y,
                targetZPosition = target.Z,
                targetRadius = radius,
                targetContinentObjectId = thing,
                targetMonsterId = monster,
                targetCount = count,
            }];
        }
        (_data.gameConfig.guildHuntingDonationItemId, _data.gameConfig.guildHuntingDonationMaxCount) = (GuildQuestFacts.Trophy, 1);
        // Two separate rewards: a gold pouch for the donation and a supply box for its completion.
        // With the maximum set to 1 above, a single trophy is the most that can be given.
        _data.gameConfig.guildHuntingDonationItemRewardId = Reward(Ids.Item.GoldPouch, 1);
        _data.gameConfig.guildHuntingDonationCompletionItemRewardId = Reward(Ids.Item.SupplyBox, 1);
    }

    void GuildSupplySupport()
    {
        const int wagon = 3, tenMinutes = 600;
        // The quest below refers to this cart by its id, so the two have to keep the same number.
        _data.carts += [Cart(wagon, 2, "cart-post")];
        _data.guildSupplySupportQuest = new()
        {
            nameKey = "SUPPLIES_NAME",
            descriptionKey = "SUPPLIES_DESC",
            limitTime = tenMinutes,
            startNpcId = Odile,
            cartId = wagon,
            completionNpcId = Ids.Npc.Teodric,
            startDialogueKey = "SUPPLIES_ASK",
            completionDialogueKey = "SUPPLIES_THANKS",
            guildBuildingPointRewardId = Timber(20),
            guildFundRewardId = Funds(500),
            completionRewardableRadius = 20,
            completionGuildContributionPointRewardId = Thanks(40),
        };
        // The factor 8 is passed straight to Worth, so a change to Lesson in GuildQuestFacts
        // doesn't reach the supply quest.
        _data.guildSupplySupportQuestRewards +=
        [
            .. Enumerable
                .Range(1, LastLevel)
                .Select(level => new WPDGuildSupplySupportQuestReward { level = level, expRewardId = Exp(Worth(level, 8)) }),
        ];
    }

    /// <summary>
    /// Makes the list of guild contents, the daily tasks behind them, and the goals for a day and a
    /// week. The place in works gives each content its id, order and texts, so inserting a row in
    /// the middle shifts all that follow.
    /// </summary>
    void GuildObjectives()
    {
        // In the order of their ids. The trophy is turned in where it is won, so it has no task of its own.
        (Deed? Deed, int Item, bool IsGoal)[] works =
        [
            (Deed.GuildMission, Ids.Item.GoldPouch, true),
            (Deed.GuildHunting, GuildQuestFacts.Trophy, true),
            (Deed.GuildAltar, Ids.Item.SkillPage, true),
            (Deed.GuildFoodWarehouse, Ids.Item.SupplyBox, true),
            (Deed.GuildFarm, Ids.Item.MountFeed, true),
            (null, Ids.Item.SupplyBox, false),
            (Deed.GuildSupplySupport, OrdealQuestFacts.Lesson, false),
        ];
        foreach (var (i, (deed, item, isGoal)) in works.Index())
        {
            // The trophy's row has no deed and makes no task, but it still uses up number 6. The
            // supply quest after it is therefore GUILD_7 in tasks and contents alike.
            if (deed is { } done)
            {
                // DayTask has to come first: the next line changes the last of todayTasks, which
                // must be the one just added.
                DayTask(done, $"GUILD_{i + 1}", item);
                (_data.todayTasks[^1].categoryId, _data.todayTasks[^1].rewardTextKey) = (3, $"GUILD_GAIN_{i + 1}");
            }
            _data.guildContents += [new()
            {
                // A content without a deed gets task id 0; for the others DeedTable gives the id
                // that belongs to the deed. The first five count as daily objectives and the last
                // two don't.
                guildContentId = i + 1,
                nameKey = $"TASK_NAME_GUILD_{i + 1}",
                descriptionKey = $"TASK_DESC_GUILD_{i + 1}",
                rewardTextKey = $"GUILD_GAIN_{i + 1}",
                eventTimeTextKey = "TASK_ALL_DAY",
                lockTextKey = "TASK_LOCKED",
                isDailyObjective = isGoal, sortNo = i + 1, taskId = deed is { } task ? DeedTable.Of(task).TodayTask : 0,
            }];
        }
        (int Item, int Count)[] gifts = [(Ids.Item.GoldPouch, 1), (Ids.Item.MountFeed, 3), (Ids.Item.Potion, 3)];
        // The rewards come when one, two and three members are done, and step serves as reward
        // number, member count and multiplier at once.
        _data.guildDailyObjectiveRewards += [.. Enumerable.Range(1, 3).Select(step => new WPDGuildDailyObjectiveReward
        {
            rewardNo = step,
            completionMemberCount = step,
            itemReward1Id = Gift(0, step),
            itemReward2Id = Gift(1, step),
            itemReward3Id = Gift(2, step),
        })];
        // Goals of 3, 10 and 20 members. Rewards rise with the goal: pouches and boxes 1, 2, 3 and
        // skill pages 2, 4, 6.
        _data.guildWeeklyObjectives += [.. new[] { 3, 10, 20 }.Select((members, i) => new WPDGuildWeeklyObjective
        {
            objectiveId = i + 1,
            nameKey = $"WEEK_GOAL_{i + 1}",
            descriptionKey = $"WEEK_GOAL_TEXT_{i + 1}",
            completionMemberCount = members,
            itemReward1Id = Reward(Ids.Item.DiaPouch, i + 1),
            itemReward2Id = Reward(Ids.Item.SupplyBox, i + 1),
            itemReward3Id = Reward(Ids.Item.SkillPage, 2 * (i + 1)),
        })];
        // This is the id of the first goal above, the one for 3 members, so a guild that has
        // chosen nothing starts with the easiest.
        _data.gameConfig.defaultGuildWeeklyObjectiveId = 1;

        // Multiplies the basic count by the step: mount feed, at index 1, gives 3, 6 and 9.
        long Gift(int i, int step) => Reward(gifts[i].Item, gifts[i].Count * step);
    }

    /// <summary>At the pond by the quay, in Finn's company, fishing gives more experience.</summary>
    [Feature]
    void OpenGuildPond() =>
        _data.fishingQuestGuildTerritorySpots += [
            new()
            {
                // Unlike the spot by the brook, this one names no continent; it belongs to the
                // table for the guild's territory, so its number 1 doesn't clash with the other.
                spotId = 1,
                xPosition = 17.5f,
                yPosition = -.3f,
                zPosition = -10,
                radius = 7.5f,
            },
        ];

    // The amounts are the ids, as everywhere.

    long Thanks(int amount)
    {
        // Adds the row only if the amount has none yet, so the ten missions that all ask for 10
        // share one row, and the donation rows from Guild are reused when they are there.
        if (!_data.guildContributionPointRewards.Any(row => row.guildContributionPointRewardId == amount))
            _data.guildContributionPointRewards += [new() { guildContributionPointRewardId = amount, value = amount }];
        return amount;
    }

    /// <summary>
    /// Works as Thanks does, on the guild's fund. The missions' 100 is the same id as the fund
    /// reward of the smallest donation.
    /// </summary>
    long Funds(int amount)
    {
        if (!_data.guildFundRewards.Any(row => row.guildFundRewardId == amount))
            _data.guildFundRewards += [new() { guildFundRewardId = amount, value = amount }];
        return amount;
    }

    /// <summary>
    /// The same for building points. The farm, the missions and the supplies ask for 15, 10 and 20,
    /// which makes three rows unless they exist already.
    /// </summary>
    long Timber(int amount)
    {
        if (!_data.guildBuildingPointRewards.Any(row => row.guildBuildingPointRewardId == amount))
            _data.guildBuildingPointRewards += [new() { guildBuildingPointRewardId = amount, value = amount }];
        return amount;
    }
}
