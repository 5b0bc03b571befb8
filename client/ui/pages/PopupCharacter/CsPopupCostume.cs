/*
 * Shows the hero and a list of his costumes, each row with its remaining time and a button to put
 * it on or take it off. Draw rebuilds the list on the events it hears, while EverySecond refreshes
 * just the timers in between. The effect, enchant and collection windows go through Open, which
 * keeps the current one in m_popup, and ShowList hides the costume area as long as that field
 * isn't null.
 */
namespace Mrvn;

/// <summary>
/// The wardrobe: the hero in front of the mirror, and all his costumes. Windows for working on a costume open in place of the list.
/// </summary>
public class CsPopupCostume : CsPopupSub
{
    const string c_strPlace = "GUI/PopupCharacter/",
        c_strList = "Costume/Scroll View/Viewport/Content",
        c_strTimer = "CostumeTime/TextTimer";

    Template m_goCostumeItem;
    /// <summary>
    /// The window standing in for the list. The list's visibility depends on comparing this field
    /// with null.
    /// </summary>
    Popup? m_popup;

    static CsCostumeManager Costumes => CsCostumeManager.Instance;

    protected override object[] Sources => [Hub, Costumes];

    protected override void InitializeUI()
    {
        GetLabel("Costume/TextNoCostume").Text = Text("A151_TXT_00013");
        Bind("Costume/TextNoCostume/ButtonShop", "A151_TXT_00014", CsPopupDiaShop.Open);
        Bind("Costume/ButtonEffect", "A151_TXT_00010", OpenPopupCostumeEffect);
        Bind("Costume/ButtonEnchant", "A151_TXT_00011", OpenPopupCostumeEnchant);
        Bind("Costume/ButtonDyeing", "A151_TXT_00012", () => Open<CsPopupCostumeCollection>("PopupCostumeCollection"));
    }

    /// <summary>Costumes and their effects are sold for gems.</summary>
    static bool HasShop => MenuButtons.IsOffered(EnMainMenu.DiaShop, EnSubMenu.DiaShop);

    public void OpenPopupCostumeEffect() => Open<CsPopupCostumeEffect>("PopupCostumeEffect");
    public void OpenPopupCostumeEnchant() => Open<CsPopupCostumeEnchant>("PopupCostumeEnchant");

    /// <summary>Only one at a time, as each replaces the list.</summary>
    void Open<T>(string strPopup) where T : Popup
    {
        // The old window has to be closed before the field is overwritten, as no other reference
        // to it is kept here.
        if (m_popup != null)
            m_popup.Close();
        m_popup = Popup.Open<T>(c_strPlace + strPopup, this);
        // Hides the list at once instead of waiting for the next Update.
        ShowList();
    }

    protected override void Update()
    {
        base.Update();
        // Nothing here is called when a window closes, so Update checks for it and brings the list
        // back.
        ShowList();
    }

    void ShowList() => Get<Node>("Costume").Active = m_popup == null;

    protected override void EverySecond()
    {
        // Pairs rows and costumes by position, so the rows must keep the order in which Draw
        // filled them. Zip stops at the shorter side: a row without a costume is left as it is.
        foreach (var (row, costume) in Get<Node>(c_strList).Children.Zip(Costumes.HeroCostumeList))
            GetLabel(row, c_strTimer).Text = LeftOf(costume);
    }

    internal static string LeftOf(CsHeroCostume costume)
    {
        // RemainingTime is compared with the clock, so it is a point on Time.Real and not a
        // duration. An expired costume is held at 0 seconds.
        var left = TimeSpan.FromSeconds(Math.Max(0, Math.Floor(costume.RemainingTime - Time.Real)));
        // Costumes with a limit of 0 days have their own text, whatever the time left. Otherwise
        // the two largest units are shown: 93,784 seconds give 1 day and 2 hours, 3,725 seconds 1
        // hour and 2 minutes, 59.9 seconds 0 minutes and 59 seconds.
        return costume.Costume.PeriodLimitDay == 0 ? Text("A151_TXT_00006")
            : left.TotalDays >= 1 ? Text("A151_TXT_00007", left.Days, left.Hours)
            : left.TotalHours >= 1 ? Text("A151_TXT_00008", left.Hours, left.Minutes)
            : Text("A151_TXT_00009", left.Minutes, left.Seconds);
    }

    [Hears(
        "EventCostumeEquip",
        "EventCostumeUnequip",
        "EventCostumeEffectApply",
        "EventCostumePeriodExpired",
        "EventCostumeItemUse",
        "EventCostumeEnchant",
        "EventCostumeCollectionShuffle",
        "EventBagChanged", "EventMainGearEquip", "EventMainGearUnequip", "EventWingEquip")]
    protected override void Draw()
    {
        // The hero is shown again at each draw, including those caused by main gear and wing
        // events.
        Stage.On(Get<Node>("3DCharacter")).ShowHero();
        Rows.Fill(Get<Node>(c_strList), m_goCostumeItem, Costumes.HeroCostumeList, DrawCostume);
        var bAny = Costumes.HeroCostumeList.Count > 0;
        Get<Node>("Costume/TextNoCostume").Active = !bAny;
        Get<Node>("Costume/TextNoCostume/ButtonShop").Active = HasShop;
        UI.DisplayButtonInteractable(Get<Button>("Costume/ButtonEnchant"), bAny);
        Get<Node>("Costume/ButtonEnchant/ImageNotice").Active = Costumes.CheckCostumeEnchant();
        // Without a current set the list is empty and the text reads its counts as 0 and 0.
        var set = Data.GetCostumeCollection(Costumes.CostumeCollectionId)?.CostumeCollectionEntryList ?? [];
        GetLabel("Costume/TextSetAttr").Text = Text(
            "A151_TXT_00001",
            set.Count(entry => Costumes.GetHeroCostume(entry.Costume.CostumeId) != null),
            set.Count
        );
    }

    static void DrawCostume(Node row, CsHeroCostume costume)
    {
        var bWorn = costume.HeroCostumeId == Costumes.EquippedHeroCostumeId;
        // A job with a parent uses the parent's picture: job 12 with parent 3 loads the image
        // ending in _3, as does job 3 itself, whose parent is 0.
        var nJobId = MyHero.Job is { ParentJobId: not 0 } job ? job.ParentJobId : MyHero.Job.JobId;
        UI.SetImage(row.Get("ImageCostume"), $"{c_strPlace}frm_costume_{costume.HeroCostumeId}_{nJobId}");
        GetLabel(row, "TextName").Text = costume.Costume.Name;
        GetLabel(row, "TextAttr").Text = Text("A151_TXT_00003");
        row.Get("TextAttr").Active = costume.Costume.CostumeAttrList.Count > 0;
        GetLabel(row, c_strTimer).Text = LeftOf(costume);
        row.Get("ImageEquip").Active = bWorn;
        GetLabel(row, "ImageEquip/Text").Text = Text("A151_TXT_00004");
        var button = row.Get<Button>("ButtonEquip");
        UI.SetImage(button.Node, bWorn ? "GUI/Common/btn_03" : "GUI/Common/btn_01");
        GetLabel(button.Node, "Text").Text = Text(bWorn ? "A151_TXT_00005" : "A151_TXT_00004");
        // Keeps the id alone. Whether the click equips or unequips is decided when it happens, not
        // when the row was drawn.
        Bind(button, () => OnClickHeroCostumeEquip(costume.HeroCostumeId));
    }

    static void OnClickHeroCostumeEquip(int nCostumeId)
    {
        if (nCostumeId == Costumes.EquippedHeroCostumeId)
            Costumes.SendCostumeUnequip();
        else
            Costumes.SendCostumeEquip(nCostumeId);
    }
}
