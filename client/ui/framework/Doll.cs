/*
 * Both public overloads gather a hero's gear and pass it to the private Show, which stores the
 * slot template and the item place, empties the whole doll and then fills the occupied positions.
 * Fill handles gear and costume, while DrawWing handles the wings, which have a button of their
 * own. Calling Show again on the same doll redraws it and reuses the slots created earlier.
 */
namespace Mrvn;

/// <summary>
/// The equipment a hero wears, arranged around him (the "doll" part of a template), for the player's hero and for others. Clicking a piece
/// opens its details.
/// </summary>
public class Doll : Component
{
    const int c_nCostumeSlot = 5;

    Template m_goItemSlot;
    ItemPlace m_place;

    static CsUIData UI => CsUIData.Instance;
    Node List => Node.Get("ItemList");

    public static Doll On(Node node) => node.Find<Doll>() ?? node.Add<Doll>();

    public void Show(CsHeroInfo hero, Template goItemSlot) =>
        Show(
            goItemSlot,
            ItemPlace.OtherHero,
            [hero.HeroMainGearEquippedWeapon, hero.HeroMainGearEquippedArmor],
            hero.EquippedHeroSubGearsList,
            null,
            hero.EquippedWingId,
            hero
        );

    public void Show(CsMyHeroInfo hero, CsHeroCostume? csHeroCostume, Template goItemSlot) =>
        Show(goItemSlot, ItemPlace.Worn, hero.HeroMainGearEquippedList, hero.HeroSubGearList, csHeroCostume, hero.EquippedWingId, hero);

    void Show(
        Template goItemSlot,
        ItemPlace place,
        IEnumerable<CsHeroMainGear?> listMainGear,
        List<CsHeroSubGear> listSubGear,
        CsHeroCostume? csHeroCostume,
        int nWingId,
        CsPopupItemInfo.Thing wings
    )
    {
        (m_goItemSlot, m_place) = (goItemSlot, place);
        // Every position is emptied first, because slots outlive a redraw and a piece taken off
        // since then would otherwise stay visible.
        foreach (var equip in List.Children)
            Show(equip, equip.Find("ItemSlot"), false);
        // OfType drops the null entries of empty hands or armour. An index of 0 is skipped as
        // well, since Equip0 holds the wings.
        foreach (var gear in listMainGear.OfType<CsHeroMainGear>())
            if (gear.MainGear?.MainGearType is { SlotIndex: > 0 and var nSlotIndex })
                Fill(nSlotIndex, slot => DisplayMainGear(slot, gear), gear);
        foreach (var gear in listSubGear.Where(gear => gear is { Equipped: true, SubGear: not null }))
            Fill(gear.SubGear.SlotIndex, slot => UI.DisplayItemSlot(slot, gear), gear);
        if (csHeroCostume?.Costume != null)
            Fill(c_nCostumeSlot, slot => new CsPopupItemInfo.Costume(csHeroCostume).DrawSlot(slot), csHeroCostume);
        DrawWing(nWingId, wings);
    }

    /// <summary>Another hero's gear is neither compared with the player's own nor marked as unusable.</summary>
    void DisplayMainGear(Node slot, CsHeroMainGear gear)
    {
        if (m_place == ItemPlace.OtherHero)
            UI.DisplayItemSlotOtherUser(slot, gear.MainGear, gear.EnchantLevel, gear.BattlePower, gear.Owned);
        else
            UI.DisplayItemSlot(slot, gear);
    }

    void Fill(int nSlotIndex, Action<Node> draw, CsPopupItemInfo.Thing thing)
    {
        var equip = List.Get($"Equip{nSlotIndex}");
        // The new slot gets the name that Find looks for, so each position creates one at most.
        // SlotIndex 3, for example, leads to Equip3/ItemSlot.
        var slot = equip.Find("ItemSlot") ?? m_goItemSlot.Create(equip, "ItemSlot");
        Show(equip, slot, true);
        draw(slot);
        // The click reads m_place only when it happens, so it follows the latest Show.
        UI.SetButton(slot, () => CsPopupItemInfo.Show(this, thing, m_place));
    }

    /// <summary>The outline of an empty place would be visible behind a bow, for example.</summary>
    static void Show(Node equip, Node? slot, bool bWorn)
    {
        equip.Get("ImageEmpty").Active = !bWorn;
        if (slot != null)
            slot.Active = bWorn;
    }

    void DrawWing(int nWingId, CsPopupItemInfo.Thing wings)
    {
        var button = List.Get("Equip0/ButtonWing");
        // Wing id 0 means no wings: the button is hidden and the empty outline shown, though the
        // lines below still run.
        Show(List.Get("Equip0"), button, nWingId != 0);
        Tip.On(button).Text = CsGameData.Instance.GetWing(nWingId)?.Name ?? "";
        UI.SetImage(button.Get("ImageIcon"), $"GUI/Items/wing_{nWingId}");
        UI.SetButton(button, () => CsPopupItemInfo.Show(this, wings, m_place));
    }
}
