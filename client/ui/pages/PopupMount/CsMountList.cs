/*
 * Lists all mounts, with a title that separates the hero's own from the rest. Draw sorts and
 * counts them and lets DrawMount fill each entry. A click on an entry goes to Choose, which stores
 * the id in UI and announces it. This list hears the same event and redraws with the new choice.
 */
namespace Mrvn;

/// <summary>All existing mounts, the hero's own first. The pages beside the list work on the selected one.</summary>
public class CsMountList : CsPopupSub
{
    Template m_goToggleMount;
    Node m_trMountListContent;

    protected override void InitializeUI()
    {
        m_trMountListContent = Get<Node>("MountListPanel/ImageBackground/Scroll View/Viewport/Content");
        GetLabel(m_trMountListContent, "TextNoMount").Text = Text("A19_TXT_00006");
    }

    [Hears("EventMountSelected", "EventMountEquip", "EventMountItemUse", "EventMountLevelUp")]
    protected override void Draw()
    {
        List<CsMount> listMount =
        [
            .. Data.MountList.OrderBy(mount => MyHero.GetHeroMount(mount.MountId) == null).ThenBy(mount => mount.MountId),
        ];
        // Owned mounts are sorted to the front, so their number is also the position of the first
        // one that isn't owned.
        var nOwned = listMount.Count(mount => MyHero.GetHeroMount(mount.MountId) != null);
        var title = m_trMountListContent.Get("TextNoMount");
        // The title has the same parent as the entries. It is moved before they are filled and
        // gets its final place only afterwards.
        title.ToFront();
        Rows.Fill(m_trMountListContent, m_goToggleMount, listMount, DrawMount, UI.ChosenMount, Choose);
        title.Active = nOwned < listMount.Count;
        // With 3 owned mounts out of 10, the title stands at position 3, between the two groups.
        // If the hero owns them all, it is hidden.
        title.Order = nOwned;
    }

    void DrawMount(Node entry, CsMount csMount)
    {
        var (heroMount, bEquipped) = (MyHero.GetHeroMount(csMount.MountId), csMount.MountId == MyHero.EquippedMountId);
        // A mount that isn't owned borrows the first quality in its list for the icon. If there is
        // none either, the icon of quality 1 is used. The name is colored only for owned mounts.
        var quality = heroMount?.MountLevel?.MountLevelMaster?.MountQualityMaster
            ?? csMount.MountQualityList.FirstOrDefault()?.MountQualityMaster;
        GetLabel(entry, "TextList/TextLevel").Text = Text("INPUT_LEVEL", heroMount?.Level ?? 0);
        GetLabel(entry, "TextList/TextName").Text =
            heroMount == null || quality == null ? csMount.Name : $"<color={quality.ColorCode}>{csMount.Name}</color>";
        GetLabel(entry, "TextEquip").Text = Text("A19_TXT_00001");
        GetLabel(entry, "TextAcquisition").Text = csMount.AcquisitionText;
        UI.SetImage(entry.Get("ItemSlot/ImageIcon"), $"GUI/Common/mount_{csMount.MountId}_{quality?.Quality ?? 1}");
        GetLabel(entry, "ButtonEquip/Text").Text = Text("A19_BTN_00001");
        Bind(entry.Get<Button>("ButtonEquip"), () => CsCommandEventManager.Instance.SendMountEquip(csMount.MountId));
        entry.Get("TextList/TextLevel").Active = heroMount != null;
        entry.Get("TextAcquisition").Active = heroMount == null;
        entry.Get("TextEquip").Active = bEquipped;
        // Only an owned mount that isn't equipped yet can be equipped, so the button and the
        // equipped mark don't appear together.
        entry.Get("ButtonEquip").Active = heroMount != null && !bEquipped;
    }

    /// <summary>
    /// The id is stored before the event goes out, because the argument is evaluated first.
    /// Listeners that read UI.SelectMountId already find the new one.
    /// </summary>
    static void Choose(CsMount csMount) => Hub.OnEventMountSelected(UI.SelectMountId = csMount.MountId);
}
