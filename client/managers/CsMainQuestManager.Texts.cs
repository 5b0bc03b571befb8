/*
 * Builds the line of text that tells the player what to do next in the main quest.
 * ObjectiveMessage picks the case from the quest, the hero's level and the quest state, and
 * TargetMessage fills in the quest's own text according to its type.
 */
namespace Mrvn;

public partial class CsMainQuestManager
{
    /// <summary>The current objective in one line.</summary>
    public string ObjectiveMessage
    {
        get
        {
            if (m_csMainQuest is not { } quest || m_enMainQuestState == EnMainQuestState.Completed)
                return Text("A12_TXT_00003");
            // Checked before the state, so a level that is too low hides whatever the quest would
            // otherwise ask for.
            if (!IsMainQuestLevelAvailable)
                return string.Format(Text("A12_TXT_01003"), quest.RequiredHeroLevel);
            // A quest in state None without a start NPC falls through to TargetMessage, as does
            // one in progress.
            return m_enMainQuestState switch
            {
                EnMainQuestState.None when quest.StartNpc is { } npc => SpeakWith(npc),
                EnMainQuestState.Executed => quest.CompletionNpc is not { } npc ? ""
                : quest.MainQuestType == EnMainQuestType.None ? string.Format(quest.TargetText, npc.Name)
                : SpeakWith(npc),
                _ => TargetMessage(quest),
            };
        }
    }

    static string SpeakWith(CsNpcInfo npc) => string.Format(Text("A12_TXT_01002"), npc.Name);

    /// <summary>
    /// The order of arguments is fixed by type and must fit the placeholders in TargetText: for
    /// Kill, {0} is the monster, {1} the progress and {2} the target, but for Collect {0} is
    /// already the progress. A missing name is formatted as empty text.
    /// </summary>
    string TargetMessage(CsMainQuest quest) => quest.MainQuestType switch
    {
        EnMainQuestType.None or EnMainQuestType.Cart => string.Format(quest.TargetText, quest.CompletionNpc?.Name),
        EnMainQuestType.Move or EnMainQuestType.Dungeon => quest.TargetText,
        EnMainQuestType.Kill => string.Format(quest.TargetText, quest.TargetMonster?.Name, m_nProgressCount, quest.TargetCount),
        EnMainQuestType.Collect => string.Format(quest.TargetText, m_nProgressCount, quest.TargetCount),
        EnMainQuestType.Interaction => string.Format(
            quest.TargetText,
            quest.TargetContinentObject?.Name,
            m_nProgressCount,
            quest.TargetCount
        ),
        _ => "",
    };
}
