/*
 * Shows the classes that branch off from the hero's present one, compares the selected class with
 * it, and requests the change after a confirmation. The selection is kept in m_csJob: InitializeUI
 * sets it to the first class, a row's toggle replaces it and redraws. Draw then renews the rows,
 * the button and, if there is a selection, the comparison. The popup closes when
 * OnEventHeroJobChange runs.
 */
namespace Mrvn;

/// <summary>
/// Class change: the available classes, how they differ, and the change itself, paid for with the oath from the last trial.
/// </summary>
public class CsPopupJobChange : Popup
{
    const string c_strBack = "ImageBackground/",
        c_strInfo = c_strBack + "JobInfoFrame/",
        c_strChange = c_strInfo + "ImageJobChangeBack/",
        c_strEmblem = "GUI/Common/ico_small_emblem_off_";
    /// <summary>
    /// Opacity of the icons that aren't selected, about .78. The f keeps the division from being
    /// done in whole numbers, which would give 0.
    /// </summary>
    const float c_flPale = 200 / 255f;

    /// <summary>
    /// Null if no class branches off from the hero's. Draw, the button and the click handler each
    /// check for this.
    /// </summary>
    CsJob m_csJob;

    protected override object[] Sources => [Hub, CsJobChangeManager.Instance];

    /// <summary>
    /// A class may be its own parent, and the second condition keeps it out. For a hero of class 1,
    /// with classes 1, 11 and 12 all having parent 1, the result is 11 and 12.
    /// </summary>
    static List<CsJob> Callings => Data.JobList.FindAll(job => job.ParentJobId == MyHero.JobId && job.JobId != job.ParentJobId);

    protected override void InitializeUI()
    {
        GetLabel(c_strBack + "TopFrame/ImageLineLeft/Text").Text = Text("A154_TXT_00003");
        GetLabel(c_strBack + "TextSelectJob").Text = Text("A154_TXT_00002");
        GetLabel(c_strInfo + "ChangeAttr/Text").Text = Text("A154_TXT_00001");
        GetLabel(c_strBack + "TextLimitLevel").Text = Text("A154_TXT_00004", Config.JobChangeRequiredHeroLevel);
        Bind(c_strBack + "ButtonJobChange", "A154_TXT_00003", OnClickJobChange);
        m_csJob = Callings.FirstOrDefault()!;
        Stage.On(Get<Node>(c_strBack + "3DCharacter")).ShowHero();
    }

    [Hears("EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>(c_strBack + "JobChangeList"), Callings, DrawCalling);
        // Runs even without a selection, since the button must then be turned off.
        UpdateButtonJobChange();
        if (m_csJob != null)
            UpdateJobInfoFrame();
    }

    void DrawCalling(Node row, CsJob job)
    {
        var (bChosen, label, icon) = (job == m_csJob, GetLabel(row, "TextName"), row.Get("ImageIcon"));
        row.Get("ImageGlow").Active = bChosen;
        (label.Text, label.Color) = (job.Name, bChosen ? UI.ColorWhite : UI.ColorGray);
        UI.SetImage(icon, c_strEmblem + job.JobId);
        icon.Get<Image>().Color = new Color(1, 1, 1, bChosen ? 1 : c_flPale);
        Rows.Offer(row.Get<Toggle>(), job, bChosen, chosen =>
        {
            m_csJob = chosen;
            Redraw();
        });
    }

    /// <summary>
    /// A level that is too low replaces the button with the text about the required level. At a
    /// sufficient level the button is visible, but stays off without the item or a selected class.
    /// </summary>
    void UpdateButtonJobChange()
    {
        var (nHeld, bOldEnough) = (MyHero.GetItemCount(Config.JobChangeRequiredItemId), MyHero.Level >= Config.JobChangeRequiredHeroLevel);
        Get<Node>(c_strBack + "TextLimitLevel").Active = !bOldEnough;
        var button = Get<Button>(c_strBack + "ButtonJobChange");
        button.Node.Active = bOldEnough;
        UI.DisplayButtonInteractable(button, bOldEnough && nHeld > 0 && m_csJob != null);
        UI.SetImage(button.Get<Node>("ImageIcon"), $"GUI/Items/item_{Config.JobChangeRequiredItemId}");
        GetLabel(button.Node, "ImageIcon/TextValue").Text = nHeld.ToString("#,##0");
    }

    // The selected class

    void UpdateJobInfoFrame()
    {
        UI.SetImage(Get<Node>(c_strInfo + "ImageJobIcon"), c_strEmblem + m_csJob.JobId);
        GetLabel(c_strInfo + "TextJobName").Text = GetLabel(c_strChange + "ImageJobChange/Text").Text = m_csJob.Name;
        GetLabel(c_strInfo + "TextJobInfo").Text = m_csJob.Description;
        GetLabel(c_strChange + "ImageCurrentJob/Text").Text = MyHero.Job.Name;
        // Both sets are taken at the level required for the change, not at the hero's own level,
        // so the difference comes from the class alone. Either is null if the class has no data
        // for that level.
        var (now, then) = (ValuesOf(MyHero.Job), ValuesOf(m_csJob));
        // Rows count from 0 and attribute ids from 1, so row 0 shows attribute 1. The loop ends at
        // the first missing attribute or row. ValuesOf supplies five values in the same order; a
        // sixth row needs a sixth value there, or the index runs out of range.
        for (
            var i = 0;
            Data.GetAttr(i + 1) is { } attr && Find<Node>($"{c_strChange}CurrentJobAttrList/CurrentJobAttr{i}") is var row && row != null;
            i++
        )
        {
            GetLabel(row, "Text").Text = attr.Name;
            GetLabel(row, "TextValue").Text = (now?[i] ?? 0).ToString("#,##0");
            // Shows the gain, not the new value: 1,200 now and 1,500 then give "+300". If either
            // set is missing, it shows "+0".
            GetLabel($"{c_strChange}JobChangeAttrList/TextAttr{i}").Text =
                "+" + (now == null || then == null ? 0 : then[i] - now[i]).ToString("#,##0");
        }
        // The comparison of elements needs one on both sides. With the frame hidden, it doesn't
        // matter that DrawElement then builds an image name without an id and an empty text.
        Get<Node>(c_strInfo + "ChangeAttr").Active = MyHero.Job.Elemental != null && m_csJob.Elemental != null;
        DrawElement("ImageBaseAttr", MyHero.Job);
        DrawElement("ImageChangeAttr", m_csJob);
    }

    /// <summary>The class's values at the level required for the change, in the order of the attribute ids.</summary>
    static int[]? ValuesOf(CsJob job) => job.GetJobLevel(Config.JobChangeRequiredHeroLevel) is not { } level ? null
        :
        [
            level.MaxHpAttrValueInfo.Value,
            level.PhysicalOffenseAttrValueInfo.Value,
            level.MagicalOffenseAttrValueInfo.Value,
            level.PhysicalDefenseAttrValueInfo.Value,
            level.MagicalDefenseAttrValueInfo.Value,
        ];

    void DrawElement(string strPlace, CsJob job)
    {
        var place = Get<Node>($"{c_strInfo}ChangeAttr/{strPlace}");
        UI.SetImage(place.Get("Image"), $"GUI/PopupSkill/ico_skill_property0{job.Elemental?.ElementalId}");
        GetLabel(place, "Text").Text = job.Elemental?.Name ?? "";
    }

    void OnClickJobChange()
    {
        // The item is looked up for its name in the question; without it or a selected class, the
        // click does nothing. The callback uses the local job, so the class sent is the one named
        // in the question, even if m_csJob changes meanwhile.
        if (m_csJob is { } job && Data.GetItem(Config.JobChangeRequiredItemId) is { } item)
            Hub.OnEventConfirm(
                Text("A154_TXT_00005", item.Name, job.Name),
                Text("PUBLIC_BTN_YES"),
                () => CsJobChangeManager.Instance.SendHeroJobChange(job.JobId),
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );
    }

    void OnEventHeroJobChange() => Close();
}
