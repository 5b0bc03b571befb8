/*
 * Supplies a small hand-made game world to the server tests. Build returns the tables that the
 * game reads, while Wild says where slimes stand, what comes in the dungeon and what drops. The
 * rows refer to each other by id, so a changed id has to change in each table and in Wild too.
 * Wild and Luck are made once and shared by whatever tests use them, so a test must not alter them
 * in place.
 */
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>Two continents with a portal, a monster, a job and three quests: just enough for the rules that every hero needs.</summary>
static class SmallWorld
{
    public const int Home = 1, Abroad = 2, Slime = 10, Potion = 101, Sword = 1000;

    /// <summary>
    /// Each call makes new tables, so a test may alter rows without disturbing another. Columns
    /// left out keep their defaults: positions without y and z lie on the x axis.
    /// </summary>
    public static WPDGameDatas Build() => new()
    {
        gameConfig = new()
        {
            maxHeroCount = 2,
            startContinentId = Home,
            saftyRevivalContinentId = Home,
            freeImmediateRevivalDailyCount = 1,
            specialSkillId = 2,
            specialSkillMaxLak = 4,
            accelerationRequiredMoveDuration = 2,
            accelerationMoveSpeed = 1500,
            monsterGroggyDuration = 10,
            monsterStealDuration = 2,
        },
        nations = [new() { nationId = 1 }, new() { nationId = 2 }],
        jobs = [new() { jobId = 1, moveSpeed = 1500 }],
        attrs = [new() { attrId = 1, battlePowerFactor = 1 }],
        attrValues = [Value(50), Value(200), Value(300)],
        jobLevelMasters = [new() { level = 1, nextLevelUpExp = 100 }, new() { level = 2, nextLevelUpExp = 1000 }],
        jobLevels = [Level(1, hp: 200), Level(2, hp: 300)],
        jobSkills = [new() { jobId = 1, skillId = 1, castRange = 25 }, new() { jobId = 1, skillId = 2, castRange = 25 }],
        jobSkillHits =
        [
            new()
            {
                // This hit brings 2 lak and specialSkillMaxLak is 4, so two hits reach the
                // maximum. Skill id 2 also stands in jobCommonSkills with a range of its own, 5
                // instead of 25.
                jobId = 1,
                skillId = 1,
                hitId = 1,
                damageFactor = 1,
                acquireLak = 2,
            },
            new()
            {
                jobId = 1,
                skillId = 2,
                hitId = 1,
                damageFactor = 9,
            },
        ],
        jobCommonSkills = [new() { skillId = 2, castRange = 5, coolTime = 1, mentalStrengthDamage = 60 }],
        locations = [new() { locationId = 1, accelerationEnabled = true }],
        continents =
        [
            new()
            {
                // Home is laid out along the x axis: the object at -10, the npc at 20, the first
                // quest's goal at 30, the slimes around 40 and the portal at 100.
                continentId = Home,
                locationId = 1,
                sceneName = "Home",
            },
            new()
            {
                continentId = Abroad,
                locationId = 2,
                sceneName = "Abroad",
                requiredHeroLevel = 2,
            },
        ],
        portals =
        [
            new() { portalId = 1, continentId = Home, xPosition = 100, radius = 2, linkedPortalId = 2 },
            new() { portalId = 2, continentId = Abroad, exitXPosition = 7, linkedPortalId = 1 },
        ],
        npcs = [new() { npcId = 1, continentId = Home, xPosition = 20, interactionMaxRange = 4 }],
        continentObjects = [new() { objectId = 5, interactionDuration = 2, interactionMaxRange = 3, isPublic = true, regenTime = 5 }],
        continentObjectArranges = [new() { continentId = Home, arrangeNo = 3, objectId = 5, xPosition = -10 }],
        monsters =
        [
            new()
            {
                // One cast of common skill 2 takes 60 of the 100 mental strength, so it needs two.
                // Stealing gives item reward 1, which is 25 potions at 20 to a slot, so two slots.
                monsterId = Slime,
                maxHp = 120,
                physicalOffense = 100,
                visibilityRange = 5,
                activeAreaRadius = 20,
                moveSpeed = 200,
                battleMoveSpeed = 400,
                skillCastingInterval = 2, attackStopRange = 2, moveEnabled = true, attackEnabled = true, level = 1,
                tamingEnabled = true, mentalStrength = 100, stealRadius = 3, stealSuccessRate = 10_000, stealItemRewardId = 1,
            },
        ],
        monsterOwnSkills = [new() { monsterId = Slime, skillId = 7 }],
        monsterSkills = [new() { skillId = 7, castRange = 3 }],
        monsterSkillHits = [new() { skillId = 7, hitId = 1, damageFactor = 1 }],
        items = [new() { itemId = Potion, itemType = 1 }],
        itemTypes = [new() { itemType = 1, maxCountPerInventorySlot = 20 }],
        mainGears = [new() { mainGearId = Sword, mainGearType = 1, jobId = 1, tier = 1, grade = 2 }],
        mainGearTypes = [new() { mainGearType = 1, categoryId = 1 }],
        mainGearBaseAttrEnchantLevels = [new() { mainGearId = Sword, attrId = 2, attrValueId = 50 }],
        expRewards = [new() { expRewardId = 1, value = 120 }],
        goldRewards = [new() { goldRewardId = 1, value = 30 }],
        itemRewards = [new() { itemRewardId = 1, itemId = Potion, itemCount = 25 }],
        mainQuests =
        [
            new()
            {
                // The npc reaches from 16 to 24 and the goal from 28 to 32, so accepting the quest
                // does not already fulfil it. Its 120 exp exceed the 100 that level 1 needs, and
                // Abroad requires level 2. Quest 4 stands before quest 3 below, so here a quest
                // has to be found by its number, not by its index.
                mainQuestNo = 1,
                type = 1,
                startNpcId = 1,
                targetContinentId = Home,
                targetXPosition = 30,
                targetRadius = 2,
                targetCount = 1,
                expRewardId = 1,
                goldRewardId = 1,
            },
            new() { mainQuestNo = 2, type = 2, targetMonsterId = Slime, targetContinentId = Home, targetCount = 2 },
            new() { mainQuestNo = 4, type = 5, targetDungeonId = 9, targetCount = 1 },
            new() { mainQuestNo = 3, type = 4, targetContinentObjectId = 5, targetContinentId = Home, targetCount = 1 },
        ],
        mainQuestDungeons = [new() { dungeonId = 9, startXPosition = 490, startDelayTime = 1, limitTime = 60, exitDelayTime = 5 }],
        mainQuestDungeonSteps =
        [
            new()
            {
                // The hero starts at 490 and the goal spans 494 to 496, so this step takes a walk.
                // Step 2 has no goal; its slimes come from the wave in Wild.
                dungeonId = 9,
                step = 1,
                type = 1,
                targetXPosition = 495,
                targetRadius = 1,
                goldRewardId = 1,
            },
            new()
            {
                dungeonId = 9,
                step = 2,
                type = 2,
            },
        ],
        mainQuestRewards =
        [
            new()
            {
                // The last row repeats the potions for job 9, which jobs does not contain, so a
                // hero of job 1 who gets 50 instead of 25 shows that the job was ignored.
                mainQuestNo = 1,
                type = 1,
                mainGearId = Sword,
            },
            new()
            {
                mainQuestNo = 1,
                type = 3,
                itemRewardId = 1,
            },
            new()
            {
                mainQuestNo = 1,
                type = 3,
                itemRewardId = 1,
                jobId = 9,
            },
        ],
    };

    /// <summary>
    /// The wave's 9 and 2 match the dungeon and its second step in Build and must follow if those
    /// change. ExpOf ignores its argument and yields 5.
    /// </summary>
    public static Wild Wild { get; } = new()
    {
        Herds = [new(Home, Slime, new(40, 0, 0), Radius: 5, Count: 4, RespawnSeconds: 10)],
        Waves = [new(9, 2, Slime, new Spot(500, 0, 0), new Spot(590, 0, 0))],
        Drops = [new(Slime, Potion, 1, 10_000)],
        ExpOf = _ => 5,
    };

    /// <summary>No starting money and no drops, so that a test knows where everything comes from.</summary>
    public static Luck Luck { get; } = new() { Purse = new(), Finds = [] };

    /// <summary>
    /// The id equals the value, so attrValueId 50 in another table means the value 50.
    /// </summary>
    static WPDAttrValue Value(int value) => new() { attrValueId = value, value = value };
    /// <summary>
    /// The hp is used as an id in attrValues, so each amount also needs its Value row, as 200 and
    /// 300 have.
    /// </summary>
    static WPDJobLevel Level(int level, int hp) =>
        new()
        {
            jobId = 1,
            level = level,
            maxHpAttrValueId = hp,
            physicalOffenseAttrValueId = 50,
        };
}
