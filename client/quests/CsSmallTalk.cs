namespace Mrvn;

/// <summary>What people say apart from quests: their usual words, or a comment on what the hero has done.</summary>
public static class CsSmallTalk
{
    static CsGameData Data => CsGameData.Instance;

    /// <summary>
    /// NPCs comment on the latest thing the hero has done that they know of. NPC_TALK_31_25 is what NPC 31 says once main quest 25 is
    /// completed, FAVOUR_TALK_59_31 what NPC 31 says once sub quest 59 is. "Latest" means the highest required level.
    /// </summary>
    public static string Of(CsNpcInfo npc)
    {
        var story = Data
            .MainQuestList.Where(quest => quest.GetMainQuestNo() < CsMainQuestManager.Instance.MainQuest?.MainQuestNo)
            .Select(quest => (Level: quest.RequiredHeroLevel, Key: $"NPC_TALK_{npc.NpcId}_{quest.GetMainQuestNo()}"));
        var favours = Data
            .SubQuestList.Where(favour => CsSubQuestManager.Instance.IsThanked(favour.QuestId))
            .Select(favour => (Level: LevelOf(favour), Key: $"FAVOUR_TALK_{favour.QuestId}_{npc.NpcId}"));
        return story
            .Concat(favours)
            .OrderBy(told => told.Level)
            .Select(told => (told.Key, Words: CsConfiguration.Instance.GetString(told.Key)))
            .LastOrDefault(told => told.Words != told.Key)
            .Words
            ?? npc.Dialogue
            ?? "";
    }

    static int LevelOf(CsSubQuest favour) => favour.RequiredConditionType != CsSubQuestManager.ByStory ? favour.RequiredConditionValue
        : Data.GetMainQuest(favour.RequiredConditionValue)?.RequiredHeroLevel ?? 0;
}
