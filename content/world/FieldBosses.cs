/*
 * Sets up two field bosses, each in a land of its own. OpenFieldBosses adds the monsters, the
 * event with its timetable, a row for each boss through Giant, the list of possible prizes, a
 * daily task and a calendar notice. The day is cut into equal windows, and both the timetable and
 * the bosses' lifetime come from the one constant hours.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Two field bosses, which wander through the lands. Each appears four times a day, and everybody may attack it.</summary>
public static class FieldBossFacts
{
    public const int Breakwater = 322, LongShadow = 422;
    public const int RequiredLevel = 15;
}

sealed partial class WorldBuilder
{
    const int GiantNotice = 5;

    [Feature]
    void OpenFieldBosses()
    {
        // With 6 there are 24 / 6 = 4 windows, and a boss lives 21600 seconds, just as long as its
        // window. The division drops any rest, so hours must divide 24: with 5 there would be four
        // windows, and nothing after 20:00.
        const int tough = 18, hours = 6;
        Monster(
            FieldBossFacts.Breakwater,
            "breakwater",
            level: 16,
            scale: 1.7f,
            height: 2,
            radius: 1.4f,
            [Slam, Quake],
            tough: tough,
            alert: 9,
            slow: true
        );
        Monster(
            FieldBossFacts.LongShadow,
            "tyrant",
            level: 22,
            scale: .88f,
            height: 4,
            radius: 1.6f,
            [Slam, Quake],
            tough: tough,
            alert: 9,
            slow: true
        );

        _data.fieldBossEvent = new()
        {
            nameKey = "GIANTS_NAME",
            descriptionKey = "TASK_DESC_GIANTS",
            requiredHeroLevel = FieldBossFacts.RequiredLevel,
            rewardRadius = 40,
            fieldBossLifetime = hours * 3600,
        };
        _data.fieldBossEventSchedules +=
        [
            .. Enumerable
                .Range(0, 24 / hours)
                .Select(i => new WPDFieldBossEventSchedule
                {
                    scheduleId = i + 1,
                    startTime = i * hours * 3600,
                    endTime = (i + 1) * hours * 3600,
                }),
        ];
        Giant(1, FieldBossFacts.Breakwater, Ids.Continent.CandleBay, new(-56, 1.25f, -2, 120), Reward(Ids.Item.SupplyBox, 2));
        Giant(2, FieldBossFacts.LongShadow, Ids.Continent.GilderWood, new(42, 1.69f, 23, 240), Reward(Ids.Item.DiaPouch, 1));
        // Names the same items as the prizes in the two Giant calls above. A new prize there
        // belongs here as well.
        int[] finds = [Ids.Item.SupplyBox, Ids.Item.DiaPouch];
        _data.fieldBossEventAvailableRewards +=
        [
            .. finds.Select((item, i) => new WPDFieldBossEventAvailableReward { rewardNo = i + 1, itemId = item }),
        ];

        DayTask(Deed.FieldBoss, "GIANTS", Ids.Item.SupplyBox);
        _data.scheduleNotices += [Notice(GiantNotice, "CALENDAR_GIANTS", minutesBefore: 5)];
    }

    /// <summary>
    /// Takes the name from the monster's id but the image from the boss's own: the first one uses
    /// MONSTER_NAME_322 and giant_1. The id also sets the order in the list.
    /// </summary>
    void Giant(int id, int monster, int continent, Spot at, long prize) => _data.fieldBosss += [new()
    {
        fieldBossId = id,
        nameKey = $"MONSTER_NAME_{monster}",
        imageName = $"giant_{id}",
        monsterArrangeId = monster,
        continentId = continent,
        xPosition = at.X, yPosition = at.Y, zPosition = at.Z, yRotation = at.Yaw, itemRewardId = prize, sortNo = id,
    }];
}
