/*
 * Lists the personal objectives of the war, each with its icon, texts, progress bar and kind of
 * reward. Draw fills one row per configured entry and runs again when the kill or immediate
 * revival count changes, because the bars are read from the war manager. PictureOf and
 * IsPaidInMerit are shared with CsPopupNationWarResult, so both screens show the same currency for
 * an entry.
 */
namespace Mrvn;

/// <summary>The personal objectives of the war, with progress and rewards.</summary>
public class CsPopupNationWarHeroObjective : CsPopupSub
{
    Template m_goNationWarHeroObjectiveItem;

    static CsNationWarManager War => CsNationWarManager.Instance;

    protected override object[] Sources => [Hub, War];

    [Hears("EventNationWarKillCountUpdated", "EventNationWarImmediateRevivalCountUpdated")]
    protected override void Draw() =>
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goNationWarHeroObjectiveItem,
            Data.NationWar!.NationWarHeroObjectiveEntryList,
            DrawObjective
        );

    static void DrawObjective(Node row, CsNationWarHeroObjectiveEntry entry)
    {
        UI.SetImage(row.Get("ImageIcon"), "GUI/PopupNationWar/ico_world_war_achievements_" + entry.Type);
        GetLabel(row, "NationWarHeroObjectiveInfo/TextName").Text = entry.Name;
        GetLabel(row, "NationWarHeroObjectiveInfo/TextDescription").Text = entry.Description;
        // The value is capped at the goal, so 14 kills towards 10 read as 10 of 10. The label
        // below takes both numbers from the slider and therefore has to be set after it.
        var slider = row.Get<Slider>("NationWarHeroObjectiveInfo/Slider");
        (slider.Max, slider.Value) = (entry.ObjectiveCount, Math.Min(entry.ObjectiveCount, ProgressOf(entry)));
        GetLabel(slider.Node, "Text").Text = Text("INPUT_SLASH", slider.Value, slider.Max);
        UI.SetImage(row.Get("ImageGoods/Image"), PictureOf(entry));
    }

    /// <summary>Winning or losing is only decided at the end.</summary>
    static int ProgressOf(CsNationWarHeroObjectiveEntry entry) => (EnNationWarHeroObjective)entry.Type switch
    {
        EnNationWarHeroObjective.HeroObjectiveKill => War.NationWarKillCount,
        EnNationWarHeroObjective.HeroObjectiveImmediateRevival => War.NationWarImmediateRevivalCount,
        _ => 0,
    };

    internal static string PictureOf(CsNationWarHeroObjectiveEntry entry) =>
        "GUI/Common/" + (IsPaidInMerit(entry) ? "ico_goods06" : "ico_goods02");
    /// <summary>
    /// Reward type 1 pays exploit points; the result screen treats other types as own dia.
    /// </summary>
    internal static bool IsPaidInMerit(CsNationWarHeroObjectiveEntry entry) => entry.RewardType == 1;
}
