/*
 * Lets the player browse creatures by a character and a grade, which are chosen independently of
 * each other. SetCreature, the character rows and the grade toggles all store both values and
 * redraw, and Draw rebuilds the rows, the toggles and the info pane from them. The pane needs both
 * choices; it then looks up the creature with that pair in the game data.
 */
namespace Mrvn;

/// <summary>All existing creatures, in all grades. Unless it opens for one of them, the player has to choose both first.</summary>
public class CsPopupCreatureBook : Popup
{
    const string c_strFrame = "ImageBackground/FrameInfo/", c_strInfo = c_strFrame + "Chosen/";

    Template m_goItemSlot;
    CsCreatureCharacter? m_csCreatureCharacter;

    /// <summary>0 for none.</summary>
    int m_nGrade;

    public void SetCreature(CsCreature csCreature)
    {
        (m_csCreatureCharacter, m_nGrade) = (csCreature.CreatureCharacter, csCreature.CreatureGrade.Grade);
        Redraw();
    }

    protected override void InitializeUI() => GetLabel("ImageBackground/TextPopupName").Text = Text("A146_TXT_00039");

    protected override void Draw()
    {
        // Picking a row changes the character and keeps the grade, so the player can compare
        // characters within one grade.
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), m_goItemSlot, Data.CreatureCharacterList, (row, character) =>
        {
            UI.SetImage(row.Get("ImageFrameRank"), "GUI/Items/frm_rank01");
            UI.SetImage(row.Get("ImageIcon"), "GUI/Items/" + character.ImageName);
        }, m_csCreatureCharacter, character => Choose(character, m_nGrade));
        Rows.Fill(Get<Node>(c_strFrame + "FrameToggleGrade"), "ToggleGrade", Data.CreatureGradeList, grade => grade.Grade, DrawGrade);
        // With a character but grade 0, or a grade but no character, the pane stays hidden.
        var bChosen = Get<Node>(c_strFrame + "Chosen").Active = m_csCreatureCharacter != null && m_nGrade != 0;
        if (bChosen)
            UpdateCreatureInfo(
                m_csCreatureCharacter!,
                Data.CreatureList.Find(creature =>
                    creature.CreatureCharacter == m_csCreatureCharacter && creature.CreatureGrade.Grade == m_nGrade
                )
            );
    }

    void DrawGrade(Node chip, CsCreatureGrade grade)
    {
        GetLabel(chip, "Label").Text = Text("A146_TXT_01002", grade.ColorCode, grade.Name);
        // Keeps the character, which may still be null when the player picks a grade first.
        Rows.Offer(chip.Get<Toggle>(), grade.Grade, grade.Grade == m_nGrade, nGrade => Choose(m_csCreatureCharacter, nGrade));
    }

    void Choose(CsCreatureCharacter? character, int nGrade)
    {
        (m_csCreatureCharacter, m_nGrade) = (character, nGrade);
        Redraw();
    }

    void UpdateCreatureInfo(CsCreatureCharacter character, CsCreature? creature)
    {
        // Name, colour, description and model come from the character and the grade, because
        // creature is null when the game data has no such pair. The grade itself must exist.
        GetLabel(c_strInfo + "TextName").Text = Text("A146_TXT_01002", Data.GetCreatureGrade(m_nGrade)!.ColorCode, character.Name);
        GetLabel(c_strInfo + "TextRequiredLevel").Text = Text("A146_TXT_00040", character.RequiredHeroLevel);
        // The lock disappears as soon as the hero's level equals the required one.
        Get<Node>(c_strInfo + "IconLock").Active = MyHero.Level < character.RequiredHeroLevel;
        GetLabel(c_strInfo + "TextDescription").Text = character.Description;
        Stage.On(Get<Node>("3DCreature")).Show("Prefab/MonsterObject/" + character.TemplateName);
        // The layout decides how many attributes are shown: counting starts at TextAttr1 and ends
        // at the first missing number, so the labels must be numbered without gaps. Label 1 takes
        // list element 0.
        for (var i = 1; Find<Node>($"{c_strInfo}TextAttr{i}") != null; i++)
        {
            var value = creature?.CreatureBaseAttrValueList.ElementAtOrDefault(i - 1);
            GetLabel($"{c_strInfo}TextAttr{i}").Text = value?.CreatureBaseAttr?.Attr?.Name ?? "";
            // Labels beyond the end of the list are emptied, otherwise they would keep the text of
            // the creature shown before. With 3 values and 5 labels, the last two become blank.
            GetLabel($"{c_strInfo}TextValueAttr{i}").Text =
                value == null ? "" : Text("A146_TXT_00041", value.MinAttrValue, value.MaxAttrValue);
        }
    }
}
