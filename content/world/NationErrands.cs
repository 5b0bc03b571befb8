using WebCommon;

namespace SampleWorld;

/// <summary>What heroes do with the neighbours: boxes, letters, a raid, a hunt at set hours, and a dare.</summary>
sealed partial class WorldBuilder
{
    const int LetterLevel = 20, RaidLevel = 27, HolyWarLevel = 29, TrueHeroLevel = 30;

    /// <summary>What boxes and letters are worth, in minutes of hunting, and how much the nation thanks for them.</summary>
    static readonly (double Minutes, int Merit)[] s_finds = [(2, 10), (3, 20), (4, 30), (6, 40), (8, 50)];

    [Feature]
    void OpenAbroad()
    {
        const int raid = 2002, holyWar = 2004, boxes = 2006, letters = 2007, trueHero = 2082;
        PeopleOfTheTown();
        MysteryBoxes();
        SecretLetters();
        DimensionRaid();
        HolyWar();
        TrueHero();
        OpenContent(boxes, AbroadLevel);
        OpenContent(letters, LetterLevel);
        OpenContent(raid, RaidLevel);
        OpenContent(holyWar, HolyWarLevel);
        Content(4, "today", (trueHero, TrueHeroLevel, 0));
        DayTask(Deed.MysteryBox, "BOX", Ids.Item.GoldPouch, caughtUpIn: Ids.Item.MeritRibbon);
        DayTask(Deed.SecretLetter, "LETTER", Ids.Item.GoldPouch, caughtUpIn: Ids.Item.MeritRibbon);
        DayTask(Deed.DimensionRaid, "RAID", Ids.Item.SupplyBox);
        DayTask(Deed.HolyWar, "HOLYWAR", Ids.Item.SupplyBox);
        DayTask(Deed.TrueHero, "TRUEHERO", Ids.Item.DiaPouch);
        foreach (var task in _data.todayTasks[^3..])
            task.achievementPoint = 30;
    }

    void PeopleOfTheTown()
    {
        Person(Ids.Npc.Bertil, "merchant", "figure-elder", new(-13.4f, 1, -18, 40), Ids.Continent.TallowCross);
        Person(Ids.Npc.Ilse, "innkeeper", "figure-seer", new(17, 1, -14, 310), Ids.Continent.TallowCross);
        Person(Ids.Npc.Roan, "guard-1", "figure-warden", new(-4, 1, -29, 30), Ids.Continent.TallowCross);
        Person(Ids.Npc.Elske, "child-girl", "figure-ranger", new(8, 1, -16, 200), Ids.Continent.TallowCross);
        Person(Ids.Npc.Boxes, "boxes", "figure-elder", new(-22, 1, -4, 70), Ids.Continent.TallowCross);
        Person(Ids.Npc.Postman, "priest", "figure-elder", new(-8, 1, 12, 150), Ids.Continent.TallowCross);
        Spot[] fires = [new(34, 1, 9.5f), new(4, 1, 44), new(-34, 1, 9.5f)];
        foreach (var (i, fire) in fires.Index())
            Person(Ids.Npc.FirstFire + i, "bonfire", "figure-elder", fire, Ids.Continent.TallowCross);
    }

    /// <summary>Merit for the nation. The rows of gifts have their amounts as ids; these stand apart from them.</summary>
    long Merit(int amount)
    {
        const long apart = 100_000;
        if (!_data.exploitPointRewards.Any(row => row.exploitPointRewardId == apart + amount))
            _data.exploitPointRewards += [new() { exploitPointRewardId = apart + amount, value = amount }];
        return apart + amount;
    }

    void MysteryBoxes()
    {
        _data.mysteryBoxQuest = new()
        {
            targetTitleKey = "BOX_TITLE",
            targetContentKey = "BOX_GOAL",
            requiredHeroLevel = AbroadLevel,
            questNpcId = Ids.Npc.Bertil,
            targetNpcId = Ids.Npc.Boxes,
            limitCount = 3,
            interactionDuration = 4,
            descriptionKey = "BOX_STORY",
            startDialogueKey = "BOX_ASK",
            completionDialogueKey = "BOX_THANKS",
            completionTextKey = "BOX_DONE",
        };
        _data.mysteryBoxGrades += [.. s_finds.Select((find, i) => new WPDMysteryBoxGrade { grade = i + 1, exploitPointRewardId = Merit(find.Merit) })];
        _data.mysteryBoxQuestRewards += [.. from find in s_finds.Index() from level in Enumerable.Range(1, LastLevel) select new WPDMysteryBoxQuestReward
        {
            grade = find.Index + 1, level = level, expRewardId = Exp(Worth(level, find.Item.Minutes)),
        }];
    }

    void SecretLetters()
    {
        _data.secretLetterQuest = new()
        {
            targetTitleKey = "LETTERS_TITLE",
            targetContentKey = "LETTERS_GOAL",
            requiredHeroLevel = LetterLevel,
            questNpcId = Ids.Npc.Ilse,
            targetNpcId = Ids.Npc.Postman,
            limitCount = 3,
            interactionDuration = 4,
            descriptionKey = "LETTERS_STORY",
            startDialogueKey = "LETTERS_ASK",
            completionDialogueKey = "LETTERS_THANKS",
            completionTextKey = "LETTERS_DONE",
        };
        _data.secretLetterGrades += [.. s_finds.Select((find, i) => new WPDSecretLetterGrade { grade = i + 1, exploitPointRewardId = Merit(find.Merit) })];
        _data.secretLetterQuestRewards += [.. from find in s_finds.Index() from level in Enumerable.Range(1, LastLevel) select new WPDSecretLetterQuestReward
        {
            grade = find.Index + 1, level = level, expRewardId = Exp(Worth(level, find.Item.Minutes)),
        }];
    }

    void DimensionRaid()
    {
        _data.dimensionRaidQuest = new()
        {
            contentKey = "RAID_STORY",
            requiredHeroLevel = RaidLevel,
            questNpcId = Ids.Npc.Roan,
            limitCount = 1,
            targetInteractionDuration = 4,
            startDialogueKey = "RAID_ASK",
            completionDialogueKey = "RAID_THANKS",
            completionTextKey = "RAID_DONE",
        };
        _data.dimensionRaidQuestSteps += [.. Enumerable.Range(1, 3).Select(step => new WPDDimensionRaidQuestStep
        {
            step = step, targetTitleKey = "RAID_TITLE", targetContentKey = $"RAID_GOAL_{step}", targetNpcId = Ids.Npc.FirstFire + step - 1, targetInteractionTextKey = "RAID_WORK",
        })];
        _data.dimensionRaidQuestRewards += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDDimensionRaidQuestReward
        {
            level = level, expRewardId = Exp(Worth(level, 6)), exploitPointRewardId = Merit(100), itemRewardId = Reward(Ids.Item.SupplyBox, 1),
        })];
    }

    /// <summary>Four windows a day, so that nobody has to wait for long.</summary>
    void HolyWar()
    {
        const int hour = 3600;
        _data.holyWarQuest = new()
        {
            targetTitleKey = "HOLYWAR_TITLE",
            targetContentKey = "HOLYWAR_GOAL",
            descriptionKey = "HOLYWAR_STORY",
            requiredHeroLevel = HolyWarLevel,
            questNpcId = Ids.Npc.Roan,
            limitTime = 600,
            startDialogueKey = "HOLYWAR_ASK",
            completionDialogueKey = "HOLYWAR_THANKS",
            completionTextKey = "HOLYWAR_DONE",
        };
        _data.holyWarQuestSchedules += [.. Enumerable.Range(0, 4).Select(i => new WPDHolyWarQuestSchedule { scheduleId = i + 1, startTime = i * 6 * hour, endTime = (i + 1) * 6 * hour })];
        _data.scheduleNotices += [Notice(HolyWarNotice, "CALENDAR_HOLYWAR", minutesBefore: 5)];
        (int Kills, int Merit)[] glory = [(5, 40), (15, 80), (30, 120), (45, 160), (60, 200)];
        _data.holyWarQuestGloryLevels += [.. glory.Select((row, i) => new WPDHolyWarQuestGloryLevel { gloryLevel = i + 1, requiredKillCount = row.Kills, exploitPointRewardId = Merit(row.Merit) })];
        _data.holyWarQuestRewards += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDHolyWarQuestReward { level = level, expRewardId = Exp(Worth(level, 18)) })];
    }

    void TrueHero()
    {
        _data.trueHeroQuest = new()
        {
            nameKey = "TRUEHERO_NAME",
            descriptionKey = "TRUEHERO_STORY",
            targetTitleKey = "TRUEHERO_TITLE",
            targetContentKey = "TRUEHERO_WAIT",
            requiredHeroLevel = TrueHeroLevel,
            questNpcId = Ids.Npc.Elske,
            startDialogueKey = "TRUEHERO_ASK",
            completionDialogueKey = "TRUEHERO_THANKS",
            completionTextKey = "TRUEHERO_DONE",
            targetObjectTemplateName = "",
            targetObjectInteractionDuration = 3,
            targetObjectInteractionMaxRange = 4,
            targetObjectScale = 1,
            targetObjectHeight = 1,
            targetObjectRadius = 1,
            targetObjectInteractionTextKey = "TRUEHERO_WORK",
            chattingMessageKey = "TRUEHERO_SHOUT",
        };
        (Spot At, int Item, int Count)[] places = [(new(0, 1, -9), Ids.Item.GoldPouch, 1), (new(0, 1, 18), Ids.Item.GoldPouch, 2), (new(-6, 1, 49), Ids.Item.DiaPouch, 1)];
        _data.trueHeroQuestSteps += [.. places.Select((place, i) => new WPDTrueHeroQuestStep
        {
            stepNo = i + 1, targetContentKey = $"TRUEHERO_GOAL_{i + 1}", targetContinentId = Ids.Continent.TallowCross, targetObjectXPosition = place.At.X, targetObjectYPosition = place.At.Y, targetObjectZPosition = place.At.Z,
            objectiveWaitingTime = 30, itemRewardId = Reward(place.Item, place.Count),
        })];
        _data.trueHeroQuestRewards += [.. Enumerable.Range(1, LastLevel).Select(level => new WPDTrueHeroQuestReward { level = level, expRewardId = Exp(Worth(level, 8)), exploitPointRewardId = Merit(150) })];
    }
}
