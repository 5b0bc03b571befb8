using WebCommon;

namespace SampleWorld;

/// <summary>What heroes do in neighbouring nations: boxes, letters, a raid, a hunt at set hours, and a dare.</summary>
sealed partial class WorldBuilder
{
    const int LetterLevel = 20, RaidLevel = 27, HolyWarLevel = 29, TrueHeroLevel = 30;

    /// <summary>The value of boxes and letters by grade: in minutes of hunting, and in merit for the nation.</summary>
    static readonly (double Minutes, int Merit)[] s_finds = [(2, 10), (3, 20), (4, 30), (6, 40), (8, 50)];

    [Feature]
    void OpenAbroad()
    {
        const int raid = 2002, holyWar = 2004, boxes = 2006, letters = 2007, trueHero = 2082;
        PeopleOfTheTown();
        MysteryBox();
        SecretLetter();
        DimensionRaid();
        HolyWar();
        TrueHero();
        OpenContent(boxes, AbroadLevel);
        OpenContent(letters, LetterLevel);
        OpenContent(raid, RaidLevel);
        OpenContent(holyWar, HolyWarLevel);
        Content(4, "today", (trueHero, TrueHeroLevel, 0));
        DayTask(Deed.MysteryBox, "BOX", OrdealQuestFacts.Lesson, caughtUpIn: Ids.Item.MeritRibbon);
        DayTask(Deed.SecretLetter, "LETTER", OrdealQuestFacts.Lesson, caughtUpIn: Ids.Item.MeritRibbon);
        DayTask(Deed.DimensionRaid, "RAID", Ids.Item.SupplyBox);
        DayTask(Deed.HolyWar, "HOLYWAR", OrdealQuestFacts.Lesson);
        DayTask(Deed.TrueHero, "TRUEHERO", Ids.Item.GoldPouch);
        foreach (var task in _data.todayTasks[^3..])
            task.achievementPoint = 30;
    }

    void PeopleOfTheTown()
    {
        Person(Ids.Npc.Bertil, "merchant", "figure-elder", new(-13.4f, 1, -18, 40), Ids.Continent.TallowCross);
        Person(Ids.Npc.Ansel, "innkeeper", "figure-elder", new(17, 1, -14, 310), Ids.Continent.TallowCross);
        Person(Ids.Npc.Roan, "guard-1", "figure-warden", new(-4, 1, -29, 30), Ids.Continent.TallowCross);
        Person(Ids.Npc.Elske, "child-girl", "figure-ranger", new(8, 1, -16, 200), Ids.Continent.TallowCross);
        Person(Ids.Npc.Boxes, "boxes", "figure-elder", new(-22, 1, -4, 70), Ids.Continent.TallowCross);
        Person(Ids.Npc.Postman, "priest", "figure-elder", new(-8, 1, 12, 150), Ids.Continent.TallowCross);
        Spot[] fires = [new(34, 1, 9.5f), new(4, 1, 44), new(-34, 1, 9.5f)];
        foreach (var (i, fire) in fires.Index())
            Person(Ids.Npc.FirstFire + i, "bonfire", "figure-elder", fire, Ids.Continent.TallowCross);
    }

    /// <summary>Merit for the nation. The rows for gifts use the amounts as their ids, so these have an offset.</summary>
    long Merit(int amount)
    {
        const long apart = 100_000;
        if (!_data.exploitPointRewards.Any(row => row.exploitPointRewardId == apart + amount))
            _data.exploitPointRewards += [new() { exploitPointRewardId = apart + amount, value = amount }];
        return apart + amount;
    }
}
