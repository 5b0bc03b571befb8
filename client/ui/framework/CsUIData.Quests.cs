namespace Mrvn;

// The quest that the quest pages are about.
public partial class CsUIData
{
    /// <summary>What the player has chosen in the list of his quests; the story until then, and again when the quest is gone.</summary>
    public (EnQuestType Type, int Param) QuestKey { get; set; }

    /// <summary>The same for quests that wait to be taken.</summary>
    public int NewQuestId { get; set; }

    public (CsQuestKind Kind, CsQuestEntry Entry)? ChosenQuest
    {
        get
        {
            var all = CsQuestKinds.Instance.All.SelectMany(kind => kind.Running.Select(entry => (Kind: kind, Entry: entry))).ToList();
            var nChosen = all.FindIndex(quest => (quest.Kind.Type, quest.Entry.Param) == QuestKey);
            return all.Count == 0 ? null : all[Math.Max(0, nChosen)];
        }
    }

    public CsQuestEntry? ChosenNewQuest => CsQuestKindSub.Offered.ToList() is { Count: > 0 } offered ? offered.Find(quest => quest.Param == NewQuestId) ?? offered[0] : null;
}
