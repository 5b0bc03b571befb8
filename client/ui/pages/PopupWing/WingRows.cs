/*
 * Fills a list with one row per wing, in the order set by InOrder, and uses the number of owned
 * wings both to place the separator and to decide whether it shows.
 */
namespace Mrvn;

/// <summary>The list of wings: owned ones first, then a separator, then the others.</summary>
static class WingRows
{
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    public static bool IsOwned(CsWing wing) => MyHero.GetHeroWing(wing.WingId) != null;

    /// <summary>
    /// False sorts before true, so the negation puts owned wings first; the id settles the order
    /// within each group.
    /// </summary>
    public static IOrderedEnumerable<CsWing> InOrder(IEnumerable<CsWing> listWing) =>
        listWing.OrderBy(wing => !IsOwned(wing)).ThenBy(wing => wing.WingId);

    public static void Fill(Node content, Node line, Template template, IEnumerable<CsWing> listWing, CsWing? chosen, Action<CsWing> choose)
    {
        CsWing[] aWing = [.. InOrder(listWing)];
        Rows.Fill(content, template, aWing, Draw, chosen, choose);
        // With 2 of 5 wings owned, the line is active at order 2; with 5 of 5 it is hidden,
        // because no row would follow it.
        var nOwned = aWing.Count(IsOwned);
        (line.Active, line.Order) = (nOwned < aWing.Length, nOwned);
        line.Get<Label>().Text = Text("A23_TXT_00003");
    }

    static void Draw(Node row, CsWing wing)
    {
        var bWorn = wing.WingId == MyHero.EquippedWingId;
        CsUIData.Instance.SetImage(row.Get("ItemSlot/ImageIcon"), $"GUI/Items/wing_{wing.WingId}");
        row.Get<Label>("TextName").Text = wing.Name;
        row.Get<Label>("TextPossesion").Text = IsOwned(wing) ? Text("A23_TXT_00001") : wing.AcquisitionText;
        row.Get<Label>("TextEquipment").Text = bWorn ? Text("A23_TXT_00002") : "";
        row.Get("TextEquipment").Active = bWorn;
    }

    static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);
}
