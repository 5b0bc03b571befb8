/*
 * Takes the player from an ordeal mission to where it can be worked on: a menu, a dungeon, an NPC,
 * an item in the bag or just a hint. OnEventStartOrdealQuestMission chooses the way by mission
 * type, after asking all popups to close. Whatever opens a page goes through WhenClosed, which
 * waits for the class's shared m_trPopupMain to be gone, while walking and toasts start at once.
 */
namespace Mrvn;

// Shortcuts to what an ordeal requires.
public partial class CsSceneMainUI
{
    const int c_nLegend = 5;

    void OnEventStartOrdealQuestMission(CsOrdealQuestMission csOrdealQuestMission)
    {
        // The cast accepts any number. A type without a case below still closes the popups, and
        // then nothing else happens.
        var enType = (EnOrdealQuestMissionType)csOrdealQuestMission.Type;
        // Handled before the popups are told to close, so the page the player is on stays open.
        if (enType == EnOrdealQuestMissionType.BuyStamina)
        {
            CsStaminaBar.OnClickChargeStamina();
            return;
        }
        Hub.OnEventCloseAllPopup();
        switch (enType)
        {
            case EnOrdealQuestMissionType.SoulStoneLevel: LeadTo(EnMenuId.SubGear, EnSubMenu.SubGearSoulstone); break;
            case EnOrdealQuestMissionType.MountLevel: LeadTo(EnMenuId.Mount, EnSubMenu.MountLevelUp); break;
            case EnOrdealQuestMissionType.CreatureLevel: LeadTo(EnMenuId.Creature, EnSubMenu.CreatureTraining); break;
            case EnOrdealQuestMissionType.WingLevel: LeadTo(EnMenuId.Wing, EnSubMenu.WingEnchant); break;
            case EnOrdealQuestMissionType.ExploitPoint or EnOrdealQuestMissionType.Rank: LeadTo(EnMenuId.Rank, EnSubMenu.Class); break;
            case EnOrdealQuestMissionType.AchievePoint: LeadTo(EnMenuId.Achievement, EnSubMenu.Accomplishment); break;
            case EnOrdealQuestMissionType.BountyHunter: LeadToNotice(); break;
            case EnOrdealQuestMissionType.LegendBountyHunter: LeadToLegend(EnItemType.BountyHunter, "A120_TXT_03002"); break;
            case EnOrdealQuestMissionType.LegendFishingBait: LeadToLegend(EnItemType.FishingBait, "A120_TXT_03003"); break;
            case EnOrdealQuestMissionType.LegendSupplySupport: LeadToLegend(EnItemType.SupplySupport, "A120_TXT_03004"); break;
            // Without dungeon data the comparison with null is false, so no case matches and the
            // player stays where the closed menus leave him.
            case EnOrdealQuestMissionType.RuinsReclaim when Data.RuinsReclaim?.RequiredHeroLevel < MyHero.Level:
                WhenClosed(() => GoTo.Dungeon(EnDungeon.RuinsReclaim));
                break;
            case EnOrdealQuestMissionType.WarMemory when Data.WarMemory?.RequiredHeroLevel < MyHero.Level:
                WhenClosed(() => GoTo.Dungeon(EnDungeon.WarMemory));
                break;
            case EnOrdealQuestMissionType.DemensionRaid: WalkTo(Data.DimensionRaidQuest?.QuestNpcInfo); break;
            case EnOrdealQuestMissionType.HolyWar: WalkTo(Data.HolyWarQuest?.QuestNpcInfo); break;
            case EnOrdealQuestMissionType.LegendSecretLetter: WalkTo(Data.SecretLetterQuest?.QuestNpcInfo); break;
            case EnOrdealQuestMissionType.Monster: Say("A120_TXT_03001"); break;
            case EnOrdealQuestMissionType.NationWar: Say("A120_TXT_03005"); break;
        }
    }

    static void Say(string strKey) => Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));

    /// <summary>A menu that was just closed only disappears in the next frame. Until then nothing can open in its place.</summary>
    void WhenClosed(Action open) => Run(Open(open));

    IEnumerator<Wait> Open(Action open)
    {
        // Checked again and again, so if the tabbed menu is opened anew in the meantime, the
        // action waits for that one too. Menus with their own popup don't hold it up.
        yield return Wait.Until(() => m_trPopupMain == null);
        open();
    }

    void LeadTo(EnMenuId enMenuId, EnSubMenu enSubMenu)
    {
        // Asked before the wait. If the menu isn't open to the hero, the request ends without a
        // message.
        if (MenuButtons.IsOpen(enMenuId, enSubMenu))
            WhenClosed(() => MenuButtons.Press(enMenuId, enSubMenu));
    }

    static void WalkTo(CsNpcInfo? npc)
    {
        if (npc == null || !GoTo.CanSetOff() || !GoTo.MayEnter(npc.ContinentId))
            return;
        ToIngame.OnEventMapMove(npc.ContinentId, MyHero.Nation!.NationId, npc.Position, 0);
        GoTo.HasSetOut(EnAutoStateType.Move);
    }

    // Usable items: opens the inventory and selects what the ordeal requires

    static IEnumerable<CsItem> UsableItems(EnItemType enItemType) =>
        Data.ItemList.Where(item => item.EnItemType == enItemType && ItemUse.FitsLevel(item));

    /// <summary>
    /// Shows the highest grade the hero both may use and carries. With usable grades 5 and 3 but
    /// only 3 in the bag, the slot for 5 is null and is skipped, so 3 is shown. If he only carries
    /// items that don't fit his level, nothing happens.
    /// </summary>
    void LeadToNotice()
    {
        if (MyHero.GetItemCountByItemType((int)EnItemType.BountyHunter) < 1)
            Say("A45_TXT_02003");
        else if (
            UsableItems(EnItemType.BountyHunter)
                .OrderByDescending(item => item.Grade)
                .Select(item => MyHero.GetInventorySlotByItemId(item.ItemId))
                .FirstOrDefault(slot => slot != null) is
            { } slot
        )
            ShowInBag(slot);
    }

    /// <summary>
    /// Unlike LeadToNotice, this looks up a single item, the first usable one of grade 5. The
    /// missing message appears only if such an item exists for his level but isn't in the bag.
    /// </summary>
    void LeadToLegend(EnItemType enItemType, string strMissingKey)
    {
        if (UsableItems(enItemType).FirstOrDefault(item => item.Grade == c_nLegend) is not { } legend)
            return;
        if (MyHero.GetInventorySlotByItemId(legend.ItemId) is { } slot)
            ShowInBag(slot);
        else
            Say(strMissingKey);
    }

    void ShowInBag(CsInventorySlot csInventorySlot) => WhenClosed(() =>
    {
        if (MenuButtons.IsOpen(EnMenuId.Inventory, EnSubMenu.Inventory))
            MenuButtons.Press(EnMenuId.Inventory, EnSubMenu.Inventory);
        // Shown even if the inventory couldn't be opened. The with expression makes a changed
        // copy, so ItemPlace.Shown itself keeps its value.
        CsPopupItemInfo.Show(this, csInventorySlot, ItemPlace.Shown with { ButtonOn = true });
    });
}
