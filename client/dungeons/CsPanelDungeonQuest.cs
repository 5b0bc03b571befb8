namespace Mrvn;

/// <summary>The board of a dungeon. A kind that needs more than the text in its row has a file here with its own events.</summary>
public partial class CsPanelDungeonQuest : CsDungeonBoard
{
    protected override void HidePanels()
    {
        foreach (var strPanel in (ReadOnlySpan<string>)["PanelDungeon", "PanelInfiniteWar", "PanelOsirisRoom"])
            Get<Node>(strPanel).Active = false;
    }

    protected override (string Title, string Text) WordsOf(CsDungeonKind kind, IDungeonTarget target) => kind.WordsOn(this, target);
}
