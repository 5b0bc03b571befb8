/*
 * Fills the labels and images of a card face, and formats card names and attribute values for the
 * card pages. The face must contain the node names used in Draw. ValueOf divides by 100 for
 * attribute ids 6 to 11 and 20 to 28, so 1250 becomes 12.5, and prints other values as whole
 * numbers with grouping.
 */
namespace Mrvn;

/// <summary>Draws creature cards wherever a page uses the "creaturecard" part.</summary>
static class CardView
{
    static CsUIData UI => CsUIData.Instance;

    /// <param name="nCount">How many of this card the hero has.</param>
    public static void Draw(Node face, CsCreatureCard card, int nCount)
    {
        UI.SetImage(face.Get("ImageCard"), $"GUI/Card/card_{card.CreatureCardId}");
        // A card without a grade yields a path that ends after the underscore instead of an
        // exception; the category icon below works the same way.
        UI.SetImage(face.Get("ImageFrm"), $"GUI/PopupCreatureCard/frm_card_rank_{card.CreatureCardGrade?.Grade}");
        UI.SetImage(face.Get("ImageIcon"), $"GUI/PopupCreatureCard/ico_card_creature_{card.CreatureCardCategory?.CategoryId}");
        Write(face, "TextHp", card.Life.ToString("#,##0"));
        Write(face, "TextAttack", card.Attack.ToString("#,##0"));
        Write(face, "TextName", card.Name);
        Write(face, "TextDescription", card.Description);
        Write(face, "TextCount", nCount.ToString("#,##0"));
    }

    static void Write(Node face, string strLabel, string strText)
    {
        var label = face.Get<Label>(strLabel);
        UI.SetFont(label);
        label.Text = strText;
    }

    /// <summary>
    /// Wraps the name in a rich text colour tag, so the label that shows it must interpret markup.
    /// </summary>
    public static string Colored(string strName, string strColorCode) => $"<color={strColorCode}>{strName}</color>";

    /// <summary>Rates are stored in hundredths of a percent.</summary>
    public static string ValueOf(CsAttr attr, long lValue) =>
        attr.AttrId is >= 6 and <= 11 or >= 20 and <= 28 ? (lValue / 100f).ToString("###.#") : lValue.ToString("#,##0");
}
