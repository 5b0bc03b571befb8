/*
 * Sets up the war between nations from the posts, prizes and monster numbers in NationWarFacts.
 * OpenNationWar marks Brookhollow as the target, links the content to its tab and then runs the
 * War methods, which fill _data. WarHours goes before WarPrizes, because WarPrizes completes the
 * nationWar object that WarHours creates. WarBodies makes the monsters of each nation, and
 * WarPosts refers to them by the ids that Holder computes, so both depend on the same numbering.
 * WarWays takes the places of revival points, guide and exits mostly from Posts, by index.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>A post of the war. Its number decides what happens when it falls: 2 and 3 change sides, 4 to 6 are gone, 7 returns.</summary>
/// <param name="Type">1 commander, 2 wizard, 3 angel, 4 dragon, 5 wall</param>
public sealed record WarSpot(int No, int Type, Spot At, string Body, float Tough);

/// <summary>
/// The war between nations: its posts in Brookhollow, who fights there, and what it is worth. Each nation has monsters of its own.
/// </summary>
public static class NationWarFacts
{
    public const int Level = 21, Content = 173, Guide = 71;

    /// <summary>A nation's monsters begin at 8600 plus 10 times its id: the soldier first, then the holders of the posts.</summary>
    public static int Soldier(int nationId) => 8600 + 10 * nationId;
    /// <summary>
    /// Nation 2 has its soldier at 8620 and the holder of post 6 at 8626. Post numbers have to stay
    /// below 10, or they run into the next nation's ids.
    /// </summary>
    public static int Holder(int nationId, int post) => Soldier(nationId) + post;

    /// <summary>
    /// The order matters: WarWays finds posts by index, which is No minus 1, so the numbers must
    /// run from 1 without gaps.
    /// </summary>
    public static readonly WarSpot[] Posts =
    [
        new(1, 1, new(-36, 2.83f, 27, 140), "captain", 12),
        new(2, 2, new(56, .68f, 4, 250), "wizard", 8),
        new(3, 2, new(-26, .74f, -14, 120), "wizard", 8),
        new(4, 3, new(30, .71f, -6, 200), "captain", 6),
        new(5, 3, new(24, .89f, 22, 200), "captain", 6),
        new(6, 4, new(0, .14f, -46, 180), "drake", 8),
        new(7, 5, new(-26, .72f, 18, 150), "golem-wreck", 6),
    ];

    /// <summary>The order in which the posts are attacked.</summary>
    public static readonly int[] Road = [6, 4, 5, 2, 3, 7, 1];

    public static readonly Spot OffenseStart = new(1, 1.52f, -62), DefenseStart = new(0, 1.11f, 24, 180);

    /// <summary>For the best three of each side, and for one in five of all who took part.</summary>
    public static readonly (int ItemId, int Count)[] RankingPrizes =
    [
        (Ids.Item.DiaPouch, 3),
        (Ids.Item.DiaPouch, 2),
        (Ids.Item.DiaPouch, 1),
    ];
    public static readonly (int ItemId, int Count) LuckyPrize = (Ids.Item.WeaponBox, 1);
}

sealed partial class WorldBuilder
{
    const int DiplomacyTab = 2002;

    /// <summary>Five monsters at once would be too much for one hero if each hit as hard as it does alone.</summary>
    const float InACrowd = .5f;

    [Feature]
    void OpenNationWar()
    {
        // First throws if the land is missing, as it does for the tab below, so continents and
        // submenus have to be loaded by now.
        _data.continents.First(land => land.continentId == Ids.Continent.Brookhollow).isNationWarTarget = true;
        Content(21, "nation", (NationWarFacts.Content, NationWarFacts.Level, 0));
        _data.subMenus.First(tab => tab.subMenuId == DiplomacyTab).contentId = NationWarFacts.Content;
        WarHours();
        WarBodies();
        WarPosts();
        WarWays();
        WarPrizes();
        WarFame();
    }

    /// <summary>These hours in the evening are only a default, because a local server schedules its war soon after its start.</summary>
    void WarHours()
    {
        // Times are seconds of the day: the war runs from 72000 to 73200, which is 20 minutes,
        // declarations end one second before midnight, and the result display ends at midnight.
        _data.nationWar = new()
        {
            declarationEndTime = 86_399,
            declarationRequiredNationFund = 1000,
            weeklyDeclarationMaxCount = 3,
            startTime = 20 * 3600,
            endTime = 20 * 3600 + 20 * 60,
            resultDisplayEndTime = 86_400,
            joinPopupDisplayDuration = 60,
            offenseStartContinentId = Ids.Continent.Brookhollow,
            offenseStartXPosition = NationWarFacts.OffenseStart.X,
            offenseStartYPosition = NationWarFacts.OffenseStart.Y,
            offenseStartZPosition = NationWarFacts.OffenseStart.Z,
            offenseStartYRotationType = FixedYaw,
            offenseStartRadius = 2,
            defenseStartContinentId = Ids.Continent.Brookhollow,
            defenseStartXPosition = NationWarFacts.DefenseStart.X,
            defenseStartYPosition = NationWarFacts.DefenseStart.Y,
            defenseStartZPosition = NationWarFacts.DefenseStart.Z,
            defenseStartYRotationType = FixedYaw,
            defenseStartYRotation = NationWarFacts.DefenseStart.Yaw,
            defenseStartRadius = 2,
            freeTransmissionCount = 3,
            nationCallCount = 3,
            nationCallCoolTime = 180,
            nationCallLifetime = 60,
            nationCallRadius = 3,
            convergingAttackCount = 3,
            convergingAttackCoolTime = 180,
            convergingAttackLifetime = 120,
        };
        _data.scheduleNotices += [Notice(NationWarNotice, "CALENDAR_WAR", minutesBefore: 5)];
        _data.nationWarAvailableDayOfWeeks +=
        [
            .. Enumerable.Range(0, 7).Select(day => new WPDNationWarAvailableDayOfWeek { dayOfWeek = day }),
        ];
    }

    /// <summary>
    /// Each nation gets eight monsters: one soldier and seven holders. Captains and wizards have a
    /// body for each nation, such as "captain-2", while the drake and the wreck share one. Name
    /// keys depend on the post and not on the nation.
    /// </summary>
    void WarBodies()
    {
        foreach (var nation in _data.nations.Select(row => row.nationId).ToArray())
        {
            Fighter(NationWarFacts.Soldier(nation), $"soldier-{nation}", "WAR_SOLDIER", tough: 1);
            foreach (var post in NationWarFacts.Posts)
                Fighter(
                    NationWarFacts.Holder(nation, post.No),
                    post.Body is "captain" or "wizard" ? $"{post.Body}-{nation}" : post.Body,
                    $"WAR_POST_{post.No}",
                    post.Tough
                );
        }
    }

    /// <summary>
    /// Makes one monster and then changes the rows that Monster has just added, so nothing may be
    /// appended to monsters or monsterCharacters in between.
    /// </summary>
    void Fighter(int id, string body, string nameKey, float tough)
    {
        // The drake and the wreck have sizes of their own. For other bodies tough decides: above 1
        // the scale is 1.3, so holders are larger than soldiers, whose tough is 1. The same test
        // below gives Slam to holders only.
        var (scale, height, radius) = body switch
        {
            "drake" => (.65f, 6, 2.2f),
            "golem-wreck" => (1.5f, 2, 1.5f),
            _ => (tough > 1 ? 1.3f : 1, 2, .6f),
        };
        Monster(
            id,
            body,
            NationWarFacts.Level,
            scale,
            height,
            radius,
            tough > 1 ? [Bite, Slam] : [Bite],
            tough,
            alert: 8,
            slow: body == "golem-wreck"
        );
        // The cast drops the fraction, so 25 becomes 12. Only the physical attack is halved here.
        _data.monsters[^1].physicalOffense = (int)(_data.monsters[^1].physicalOffense * InACrowd);
        _data.monsters[^1].nameKey = _data.monsterCharacters[^1].nameKey = nameKey;
    }

    /// <summary>
    /// There is one row for each post, not for each nation: the monster named is the holder from
    /// the first nation, so nations must not be empty. Only the wall, type 5, has a guide and a
    /// regenTime; the other posts get 0 for both.
    /// </summary>
    void WarPosts() => _data.nationWarMonsterArranges += [.. NationWarFacts.Posts.Select(post => new WPDNationWarMonsterArrange
    {
        arrangeId = post.No,
        monsterArrangeId = NationWarFacts.Holder(_data.nations[0].nationId, post.No),
        type = post.Type,
        continentId = Ids.Continent.Brookhollow,
        xPosition = post.At.X,
        yPosition = post.At.Y,
        zPosition = post.At.Z,
        yRotation = post.At.Yaw,
        nationWarNpcId = post.Type == 5 ? NationWarFacts.Guide : 0,
        regenTime = post.Type == 5 ? 300 : 0,
        transmissionXPosition = post.At.X,
        transmissionYPosition = post.At.Y,
        transmissionZPosition = post.At.Z,
        transmissionRadius = 4,
        transmissionYRotationType = FixedYaw,
        transmissionYRotation = post.At.Yaw,
    })];

    /// <summary>Where fallen heroes revive, and the guide who leads the way through the broken wall.</summary>
    void WarWays()
    {
        // Indices are one below the post numbers, so points 2, 3 and 4 lie at posts 4, 5 and 3.
        // The ids are also the priorities, so renumbering changes which point is preferred.
        _data.nationWarRevivalPoints +=
        [
            Grave(1, NationWarFacts.OffenseStart),
            Grave(2, NationWarFacts.Posts[3].At),
            Grave(3, NationWarFacts.Posts[4].At),
            Grave(4, NationWarFacts.Posts[2].At),
        ];
        // Each pair is a revival point and a post it depends on. Point 4 has two rows, for posts 2
        // and 3, while point 1 has none.
        _data.nationWarRevivalPointActivationConditions +=
        [
            .. new[] { (2, 4), (3, 5), (4, 2), (4, 3) }.Select(needs => new WPDNationWarRevivalPointActivationCondition
            {
                revivalPointId = needs.Item1,
                arrangeId = needs.Item2,
            }),
        ];
        // This is post 7, the wall. WarPosts ties the same guide to it through nationWarNpcId, so
        // the two have to stay together.
        var wall = NationWarFacts.Posts[6].At;
        _data.nationWarNpcs += [new()
        {
            npcId = NationWarFacts.Guide,
            nameKey = "WAR_GUIDE",
            nickKey = "WAR_GUIDE_NICK",
            dialogueKey = "WAR_GUIDE_TALK",
            continentId = Ids.Continent.Brookhollow,
            xPosition = wall.X,
            yPosition = wall.Y,
            zPosition = wall.Z,
            yRotation = wall.Yaw, interactionMaxRange = 4, templateName = "guard-3", scale = 1, height = 2, radius = .5f,
        }];
        // Exit numbers equal post numbers: exit 2 leads to post 2, read from index 1.
        _data.nationWarTransmissionExits +=
        [
            .. new[] { 1, 2, 3 }
                .Select(post => (No: post, NationWarFacts.Posts[post - 1].At))
                .Select(exit => new WPDNationWarTransmissionExit
        {
            npcId = NationWarFacts.Guide,
            exitNo = exit.No,
            nameKey = $"WAR_EXIT_{exit.No}",
            continentId = Ids.Continent.Brookhollow,
            xPosition = exit.At.X,
            yPosition = exit.At.Y,
            zPosition = exit.At.Z,
            radius = 3,
            yRotationType = FixedYaw, yRotation = exit.At.Yaw,
        })];
        // The first paid transmission costs 5, the second 10 and the third 15; there is no row for
        // a fourth.
        _data.nationWarPaidTransmissions +=
        [
            .. new[] { 5, 10, 15 }.Select((dia, i) => new WPDNationWarPaidTransmission { transmissionCount = i + 1, requiredDia = dia }),
        ];
    }

    /// <summary>If several are open, the one with the highest number is used.</summary>
    static WPDNationWarRevivalPoint Grave(int id, Spot at) => new()
    {
        revivalPointId = id,
        nameKey = $"WAR_GRAVE_{id}",
        continentId = Ids.Continent.Brookhollow,
        xPosition = at.X,
        yPosition = at.Y,
        zPosition = at.Z,
        radius = 2,
        yRotationType = FixedYaw,
        yRotation = at.Yaw,
        priority = id,
    };

    void WarPrizes()
    {
        const int win = 1, lose = 2, kills = 3, revivals = 4, merit = 1, gems = 2;
        var war = _data.nationWar;
        (war.winNationItemRewardId1, war.winNationItemRewardId2) = (Reward(Ids.Item.SupplyBox, 2), Reward(Ids.Item.GoldPouch, 10));
        (war.loseNationItemRewardId1, war.loseNationItemRewardId2) = (Reward(Ids.Item.SupplyBox, 1), Reward(Ids.Item.GoldPouch, 6));
        (war.winNationExploitPointRewardId, war.loseNationExploitPointRewardId) = (WarMerit(200), WarMerit(120));
        // The returned ids are dropped, so this loop counts only for what Reward itself does with
        // each prize.
        foreach (var (itemId, count) in NationWarFacts.RankingPrizes.Append(NationWarFacts.LuckyPrize))
            Reward(itemId, count);

        // The client shows progress by the position in this list: first winning and losing, then four entries for victories and three for
        // revivals.
        (int Type, int Count, int Reward, int Amount)[] deeds =
            [
                (win, 1, merit, 60),
                (lose, 1, merit, 30),
                (kills, 5, merit, 20),
                (kills, 15, merit, 40),
                (kills, 30, gems, 5),
                (kills, 50, gems, 10),
                (revivals, 1, merit, 10),
                (revivals, 2, merit, 20),
                (revivals, 3, gems, 3),
            ];
        // The place in deeds gives both the number and the name key, so reordering changes them. A
        // deed fills one of the two reward ids and leaves the other 0: the fifth, with a count of
        // 30 and 5 gems, has ownDiaRewardId 5 and exploitPointRewardId 0.
        _data.nationWarHeroObjectiveEntries += [.. deeds.Select((deed, i) => new WPDNationWarHeroObjectiveEntry
        {
            entryNo = i + 1,
            nameKey = $"WAR_DEED_{i + 1}",
            descriptionKey = $"WAR_DEED_TYPE_{deed.Type}",
            type = deed.Type,
            objectiveCount = deed.Count,
            rewardType = deed.Reward,
            exploitPointRewardId = deed.Reward == merit ? WarMerit(deed.Amount) : 0,
            ownDiaRewardId = deed.Reward == gems ? WarGems(deed.Amount) : 0,
        })];
        // Takes its levels from jobLevelMasters, which has to be filled first; an empty list gives
        // no rewards.
        _data.nationWarExpRewards +=
        [
            .. _data.jobLevelMasters.Select(row => new WPDNationWarExpReward
            {
                level = row.level,
                expRewardId = Exp(Numbers.Worth(row.level, 40)),
            }),
        ];
    }

    /// <summary>Accomplishments across all wars: wars won, fights won in them, commanders beaten, and revivals on the spot.</summary>
    void WarFame()
    {
        // The numbers from first onwards are rising goals: 1, 5 and 20 for type 9.
        Deeds(category: 2, type: 9, first: 1, 5, 20);
        Deeds(category: 2, type: 10, first: 25, 250, 1000);
        Deeds(category: 2, type: 11, first: 1, 10);
        Deeds(category: 2, type: 12, first: 3, 30);
    }

    /// <summary>Here, too, the amount is the id.</summary>
    long WarMerit(int amount)
    {
        // An amount can be asked for twice, as 20 is in deeds, and must not give two rows with one
        // id. Unlike Merit, this adds no offset, so it shares ids with the gifts in Nation, where
        // 60 also stands for a value of 60.
        if (!_data.exploitPointRewards.Any(row => row.exploitPointRewardId == amount))
            _data.exploitPointRewards += [new() { exploitPointRewardId = amount, value = amount }];
        return amount;
    }

    long WarGems(int amount)
    {
        // Gems have a table of their own, so 10 gems and 10 merit can both use the id 10 without a
        // clash.
        if (!_data.ownDiaRewards.Any(row => row.ownDiaRewardId == amount))
            _data.ownDiaRewards += [new() { ownDiaRewardId = amount, value = amount }];
        return amount;
    }
}
