/*
 * Shows how many attribute potions a mount has taken, what they have brought and how the limit
 * grows with the next quality. DisplayPopupMountAttrPotion sets the mount's id and redraws, and
 * the button sends that same id. The popup keeps no other state: Draw looks the mount up again on
 * each event it hears. IsHungry decides about the button here and about the notice on the mount
 * page.
 */
namespace Mrvn;

/// <summary>Attribute potions, which permanently strengthen a single mount. The limit depends on the mount's quality.</summary>
public class CsPopupMountPotionAttr : Popup
{
    const string c_strBack = "ImageBackground/";

    int m_nMountId;

    static CsItem? Treat => Data.GetItem(Config.MountPotionAttrItemId);

    /// <summary>
    /// nAhead counts qualities upward: at quality 2, a value of 1 looks up quality 3. The callers
    /// handle null, as a mount may have no such quality. Missing level data counts as quality 0.
    /// </summary>
    static CsMountQuality? QualityOf(CsHeroMount mount, int nAhead = 0) =>
        mount.Mount.GetMountQuality((mount.MountLevel?.MountLevelMaster?.MountQualityMaster?.Quality ?? 0) + nAhead);

    /// <summary>Whether the mount can take another potion and the hero has one.</summary>
    public static bool IsHungry(CsHeroMount mount) =>
        mount.PotionAttrCount < QualityOf(mount)?.PotionAttrMaxCount && MyHero.GetItemCount(Config.MountPotionAttrItemId) > 0;

    /// <summary>For players who haven't chosen a mount: the equipped one, or the first if none is.</summary>
    public static void OpenForEquipped() =>
        Hub.OnEventOpenPopupMountAttrPotion(
            MyHero.EquippedMountId != 0 ? MyHero.EquippedMountId : MyHero.HeroMountList.FirstOrDefault()?.Mount.MountId ?? 0
        );

    public void DisplayPopupMountAttrPotion(int nMountId)
    {
        // Must be set before the redraw, since Draw finds the mount by this id.
        m_nMountId = nMountId;
        Redraw();
    }

    protected override void InitializeUI()
    {
        GetLabel(c_strBack + "TextPopupName").Text = Text("A158_TXT_00007");
        GetLabel(c_strBack + "ImagePotionAttrUseCount/Text").Text = Text("A158_TXT_00008");
        // The handler reads m_nMountId at the time of the click, so binding it once is enough for
        // whichever mount is displayed.
        Bind(c_strBack + "ButtonPotionAttr", "A158_TXT_00010", () => CsCommandEventManager.Instance.SendMountAttrPotionUse(m_nMountId));
        Get<Button>(c_strBack + "ButtonPotionAttr").Repeats = true;
    }

    [Hears("EventMountAttrPotionUse", "EventMountLevelUp", "EventBagChanged")]
    protected override void Draw()
    {
        // An id without a hero mount closes the popup. OpenForEquipped passes 0 if the hero has no
        // mounts at all.
        if (MyHero.GetHeroMount(m_nMountId) is not { } mount)
        {
            Close();
            return;
        }
        GetLabel(c_strBack + "ImagePotionAttrUseCount/TextValue").Text = Text(
            "INPUT_SLASH",
            mount.PotionAttrCount,
            QualityOf(mount)?.PotionAttrMaxCount ?? 0
        );
        // Null if the mount has no higher quality, in which case the preview of the next limit is
        // hidden.
        var next = QualityOf(mount, 1);
        Get<Node>(c_strBack + "ImageNextMaxPotionAttrUseCount").Active = next != null;
        if (next != null)
        {
            GetLabel(c_strBack + "ImageNextMaxPotionAttrUseCount/Text").Text = Text(
                "A158_TXT_00009",
                $"<color={next.MountQualityMaster.ColorCode}>{next.MountQualityMaster.Name}</color>"
            );
            GetLabel(c_strBack + "ImageNextMaxPotionAttrUseCount/TextValue").Text = next.PotionAttrMaxCount.ToString("#,##0");
        }
        // Without quality data there is no limit to compare with. A comparison with null is false,
        // so the button is then off.
        UI.DisplayButtonInteractable(Get<Button>(c_strBack + "ButtonPotionAttr"), IsHungry(mount));
        DrawTreat();
        var gained = Data.GetMountPotionAttrCountList(mount.PotionAttrCount);
        // The rows come from the attributes of the whole table and not just from those gained. One
        // that the potions haven't raised yet appears with 0, and table rows without an attribute
        // are dropped.
        Rows.Fill(
            Get<Node>(c_strBack + "ImageAttrBack"),
            Data.MountPotionAttrCountList.Select(row => row.Attr).OfType<CsAttr>().Distinct().OrderBy(attr => attr.AttrId),
            (row, attr) =>
        {
            GetLabel(row, "Text").Text = attr.Name;
            GetLabel(row, "TextValue").Text = (gained.Find(gain => gain.Attr == attr)?.AttrValue.Value ?? 0).ToString("#,##0");
        });
    }

    void DrawTreat()
    {
        var slot = Get<Node>(c_strBack + "ImageIcon/ItemSlot");
        slot.Active = Treat != null;
        if (Treat is not { } treat)
            return;
        var nCount = MyHero.GetItemCount(treat.ItemId);
        UI.DisplayItem(slot, treat, true, nCount);
        var count = slot.Get<Label>("Item/TextCount");
        (count.Node.Active, count.Text, count.Color) = (true, nCount.ToString("#,##0"), nCount > 0 ? UI.ColorWhite : UI.ColorRed);
        // Covers the icon completely when there is no potion left, and not at all otherwise. No
        // time is involved.
        slot.Get<Image>("ImageCooltime").Fill = nCount > 0 ? 0 : 1;
    }
}
