namespace Mrvn;

/// <summary>The board of a dungeon. A kind whose lines need more than its row has a file here with its own events.</summary>
public partial class CsPanelDungeonQuest : CsDungeonBoard
{
    protected override void HidePanels()
    {
        foreach (var strPanel in (ReadOnlySpan<string>)["PanelDungeon", "PanelInfiniteWar", "PanelOsirisRoom"])
            Get<Node>(strPanel).Active = false;
    }

    protected override string TitleOf(CsDungeonKind kind, IDungeonTarget target) => kind.Dungeon switch
    {
        EnDungeon.WisdomTemple => WisdomTempleTexts.Title,
        EnDungeon.WarMemory => WarMemoryTexts.Title,
        _ => base.TitleOf(kind, target),
    };

    protected override string TextOf(CsDungeonKind kind, IDungeonTarget target) => kind.Dungeon switch
    {
        EnDungeon.ExpDungeon => TextOfExpDungeon(target),
        EnDungeon.AncientRelic => TextOfAncientRelic(target),
        EnDungeon.WisdomTemple => WisdomTempleTexts.Target,
        EnDungeon.WarMemory => WarMemoryTexts.Target,
        EnDungeon.BiographyDungeon => string.Format(target.TargetContent, m_strBiographyTarget),
        _ => base.TextOf(kind, target),
    };
}
