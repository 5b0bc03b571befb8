/*
 * Draws the selected mount: its name, model, bonuses and the gear slots. Nothing is stored here.
 * Draw reads the choice from UI and the hero's own copy from MyHero each time, and it hears the
 * events that can change either of them. A mount the hero doesn't own is still shown, but without
 * the bonus list and with the potion button turned off. DrawGear fills the slots, which depend on
 * the hero and not on the mount.
 */
namespace Mrvn;

/// <summary>The selected mount in its stable, with its bonuses and the gear shared by all mounts.</summary>
public class CsMountInfo : CsPopupSub
{
    protected override void InitializeUI()
    {
        Bind("ButtonPotionAttr", "A158_TXT_00007", OnClickMountAttrPotion);
        GetLabel("TextNoHeroMount").Text = Text("A19_TXT_00009");
    }

    static void OnClickMountAttrPotion() => Hub.OnEventOpenPopupMountAttrPotion(UI.ChosenMount!.MountId);

    [Hears(
        "EventMountSelected",
        "EventMountEquip",
        "EventMountLevelUp",
        "EventMountAwakeningLevelUp",
        "EventMountAttrPotionUse",
        "EventMountItemUse",
        "EventMountGearEquip", "EventMountGearUnequip", "EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        // Everything below relies on a chosen mount, so this check must stay in front.
        if (!ShowWork(UI.ChosenMount != null))
            return;
        var (mount, heroMount) = (UI.ChosenMount!, MyHero.GetHeroMount(UI.ChosenMount!.MountId));
        // A mount that isn't owned is presented at level 1.
        GetLabel("TextMountName").Text = Text("INPUT_LEVEL_NAME", heroMount?.Level ?? 1, mount.Name);
        Get<Node>("TextNoHeroMount").Active = heroMount == null;
        Get<Node>("MountAttrList").Active = heroMount != null;
        // The rows are only filled when there is level data. For a mount that isn't owned, the
        // list was hidden above.
        if (heroMount?.MountLevel is { } level)
            Rows.Fill(Get<Node>("MountAttrList"), AttrsOf(mount, level), DrawAttr);
        // The factor is stored as a fraction: 0.125 is shown as 12.5. It matters only for an owned
        // mount that isn't equipped, and a missing awakening row counts as 0.
        GetLabel("ImageIcoMark/TextEquipmentAttrFactor").Text = heroMount == null || mount.MountId == MyHero.EquippedMountId
            ? Text("A158_TXT_00001")
            : Text("A158_TXT_00002", ((heroMount.MountAwakeningLevelMaster?.UnequippedAttrFactor ?? 0) * 100).ToString("0.#"));
        UI.DisplayButtonInteractable(Get<Button>("ButtonPotionAttr"), heroMount != null);
        Get<Node>("ButtonPotionAttr/ImageNotice").Active = heroMount != null && CsPopupMountPotionAttr.IsHungry(heroMount);
        // The hero's own mount names its current model. Otherwise the model of the first quality
        // is shown, and if there is none, the stage isn't touched.
        if ((heroMount?.TemplateName ?? mount.MountQualityList.FirstOrDefault()?.TemplateName) is { } strTemplate)
            Stage.On(Get<Node>("3DMount")).Show("Prefab/MountObject/" + strTemplate);
        Rows.Fill(Get<Node>("MountGearList"), Data.MountGearTypeList.OrderBy(type => type.SlotIndex), DrawGear);
    }

    /// <summary>
    /// Speed belongs to the mount and is the same at each level, while the other five values come
    /// from the level row. A MoveSpeed of 450 is shown as 4.5.
    /// </summary>
    static (string Name, string Value)[] AttrsOf(CsMount csMount, CsMountLevel level) =>
    [
        (Text("A19_TXT_00005"), Text("A19_TXT_01003", csMount.MoveSpeed / 100f)),
        Attr(EnAttr.MaxHp, level.MaxHp),
        Attr(EnAttr.PhysicalOffense, level.PhysicalOffense),
        Attr(EnAttr.MagicalOffense, level.MagicalOffense),
        Attr(EnAttr.PhysicalDefense, level.PhysicalDefense), Attr(EnAttr.MagicalDefense, level.MagicalDefense),
    ];

    static (string, string) Attr(EnAttr enAttr, int nValue) => (Data.GetAttr(enAttr)?.Name ?? "", nValue.ToString("#,##0"));

    static void DrawAttr(Node row, (string Name, string Value) attr)
    {
        GetLabel(row, "TextName").Text = attr.Name;
        GetLabel(row, "TextValue").Text = attr.Value;
    }

    void DrawGear(Node slot, CsMountGearType type)
    {
        // A type without slot data opens at level 0, so it isn't locked for anyone.
        var nOpenLevel = type.MountGearSlot?.OpenHeroLevel ?? 0;
        var (bLocked, gear) = (MyHero.Level < nOpenLevel, MyHero.GetEquippedMountGearBySlotIndex(type.SlotIndex));
        slot.Get("ImageLock").Active = bLocked;
        GetLabel(slot, "ImageLock/TextLock").Text = Text("A19_TXT_01001", nOpenLevel);
        // A slot shows one of three things: the lock, the gear or the empty frame. The lock wins,
        // so gear in a locked slot stays hidden.
        slot.Get("ItemSlot").Active = !bLocked && gear != null;
        slot.Get("ImageEquip").Active = !bLocked && gear == null;
        UI.SetImage(slot.Get("ImageEquip"), $"GUI/PopupMount/frm_pet_equip{type.SlotIndex}");
        if (gear == null)
            return;
        UI.DisplayItemSlot(slot.Get("ItemSlot"), gear);
        Bind(slot.Get<Button>("ItemSlot"), () => CsPopupItemInfo.Show(this, gear, new(EnPopupItemInfoPositionType.Center, ButtonOn: true)));
    }
}
