using WebCommon;

namespace SampleWorld;

/// <summary>
/// Ordeals: three fires, each with several tasks, one after another. They lead players to the activities that heroes live on.
/// </summary>
public static class OrdealQuestFacts
{
    /// <summary>Shown on the pages as the reward. Heroes can't own this item.</summary>
    public const int Lesson = 3695;

    /// <summary>The value of a passed trial and of a passed ordeal, in minutes of hunting.</summary>
    public const int TrialMinutes = 6, OrdealMinutes = 24;

    public const int MountLevel = 3, WingLevel = 5, Bounties = 6, Monsters = 7, Raids = 13, HolyWar = 14, Merit = 17, Rank = 18;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenOrdealQuests()
    {
        const int hour = 3600;
        Item(OrdealQuestFacts.Lesson, 36, grade: 4, price: 0);
        Ordeal(1, level: 15,
            [(OrdealQuestFacts.Monsters, 60, 0), (OrdealQuestFacts.Monsters, 120, 0)],
            [(OrdealQuestFacts.Bounties, 1, 0), (OrdealQuestFacts.Bounties, 2, 0)],
            [(OrdealQuestFacts.MountLevel, 3, 0), (OrdealQuestFacts.Merit, 60, 8 * hour)]);
        Ordeal(2, level: 24,
            [(OrdealQuestFacts.Monsters, 150, 0), (OrdealQuestFacts.Monsters, 250, 0)],
            [(OrdealQuestFacts.WingLevel, 3, 0), (OrdealQuestFacts.Bounties, 3, 0)],
            [(OrdealQuestFacts.Merit, 150, 8 * hour), (OrdealQuestFacts.Rank, 3, 24 * hour)]);
    }

    /// <param name="slots">for each fire its tasks: the type, the amount, and after how many seconds waiting is enough</param>
    void Ordeal(int no, int level, params (int Type, int Count, int Seconds)[][] slots)
    {
        _data.ordealQuests +=
        [
            new()
            {
                questNo = no,
                nameKey = "ORDEAL_NAME",
                descriptionKey = $"ORDEAL_TEXT_{no}",
                requiredHeroLevel = level,
                availableRewardItemId = OrdealQuestFacts.Lesson,
            },
        ];
        _data.ordealQuestMissions += [.. from slot in slots.Index() from mission in slot.Item.Index() select new WPDOrdealQuestMission
        {
            questNo = no,
            slotIndex = slot.Index,
            missionNo = mission.Index + 1,
            nameKey = $"ORDEAL_TRIAL_{mission.Item.Type}",
            type = mission.Item.Type,
            targetCount = mission.Item.Count,
            autoCompletionRequiredTime = mission.Item.Seconds, availableRewardItemId = OrdealQuestFacts.Lesson,
        }];
    }
}
