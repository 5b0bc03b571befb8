namespace Mrvn;

// The quest shown on the quest pages.
public partial class CsUIData
{
    /// <summary>The quest selected in the quest list. By default, or once it is gone, <see cref="ChosenQuest"/> is the first one.</summary>
    public (EnQuestType Type, int Param) QuestKey { get; set; }

    /// <summary>The same for quests that haven't been accepted yet.</summary>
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

    public CsQuestEntry? ChosenNewQuest =>
        CsQuestKindSub.Offered.ToList() is { Count: > 0 } offered ? offered.Find(quest => quest.Param == NewQuestId) ?? offered[0] : null;
}
