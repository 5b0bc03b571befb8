/*
 * Shows a row for each kind of potion with the number used, the total gain and the stock, and
 * sends requests to use one potion or all of them. Draw rebuilds the rows and buttons after each
 * event it hears, so the click handlers only send and change nothing on the page themselves.
 * IsUsable decides for the single buttons and for the common one alike.
 */
namespace Mrvn;

/// <summary>Attribute potions, which make the hero a little stronger for good. The limit for each kind grows with his level.</summary>
public class CsPopupHeroAttrPotion : Popup
{
    const string c_strUseAll = "ImageBackground/ImageLine/ButtonHeroAttrPotionUseAll";

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A155_TXT_00001");
        GetLabel("ImageBackground/ImageLine/TextDescription").Text = Text("A155_TXT_00005");
        Bind(c_strUseAll, "A155_TXT_00004", CsCommandEventManager.Instance.SendHeroAttrPotionUseAll);
    }

    static int MaxCount => MyHero.JobLevel!.LevelMaster.PotionAttrMaxCount;

    /// <summary>
    /// A kind the hero has not used yet has no entry in his list and counts as 0.
    /// </summary>
    static int UseCountOf(CsPotionAttr potion) =>
        MyHero.HeroPotionAttrList.Find(drunk => drunk.PotionAttr.PotionAttrId == potion.PotionAttrId)?.Count ?? 0;

    /// <summary>
    /// Both conditions are needed: with a limit of 10 and 10 used, the button stays off however
    /// many potions are in the bag.
    /// </summary>
    static bool IsUsable(CsPotionAttr potion) => UseCountOf(potion) < MaxCount && Cost.Of(potion.ItemRequired).IsCovered;

    [Hears("EventHeroAttrPotionUse", "EventHeroAttrPotionUseAll", "EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>("ImageBackground/HeroAttrPotionList"), Data.PotionAttrList, DrawPotion);
        // One usable kind is enough to enable the button for all.
        UI.DisplayButtonInteractable(Get<Button>(c_strUseAll), Data.PotionAttrList.Exists(IsUsable));
    }

    static void DrawPotion(Node row, CsPotionAttr potion)
    {
        var (nUsed, cost) = (UseCountOf(potion), Cost.Of(potion.ItemRequired));
        GetLabel(row, "TextAttrName").Text = potion.Attr.Name;
        // This is the whole gain so far, not that of the next potion: 3 used at 20 each show 60.
        GetLabel(row, "TextAttrValue").Text = (nUsed * potion.AttrValueInc.Value).ToString("#,##0");
        UI.DisplayItem(row.Get("ItemSlot"), potion.ItemRequired, true, (int)cost.Have);
        var count = GetLabel(row, "ItemSlot/Item/TextCount");
        (count.Text, count.Color) = (cost.Have.ToString("#,##0"), cost.IsCovered ? UI.ColorWhite : UI.ColorRed);
        row.Get<Image>("ItemSlot/ImageCooltime").Fill = cost.IsCovered ? 0 : 1;
        GetLabel(row, "ImageDailyUseCount/Text").Text = Text("A155_TXT_00002");
        GetLabel(row, "ImageDailyUseCount/TextValue").Text = Text("A155_TXT_00006", nUsed, MaxCount);
        var use = row.Get<Button>("ButtonHeroAttrPotionUse");
        GetLabel(use.Node, "Text").Text = Text("A155_TXT_00003");
        UI.DisplayButtonInteractable(use, IsUsable(potion));
        use.Node.Get("ImageNotice").Active = use.Interactable;
        use.Repeats = true;
        Bind(use, () => CsCommandEventManager.Instance.SendHeroAttrPotionUse(potion.PotionAttrId));
    }
}
