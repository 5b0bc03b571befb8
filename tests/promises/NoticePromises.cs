/*
 * Checks that each listed page has a mark at first and loses it once the player has pressed what
 * there is to press. Prepare makes a hero with a little of nearly everything; the test puts on
 * gear and a wing, uses a costume and an egg, then goes through s_ways. For each page it repeats
 * rounds in which Find turns every way into a path that can be pressed now, until IsMarked says
 * that the mark is gone or MostRounds is reached. Ways are tried in their order, so the choice of
 * a row stands before the button that acts on it.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Promises;

/// <summary>
/// Red marks: the player finds something to do behind each, and it goes when that is done. Those on presents are in
/// <see cref="GiftPromises"/>.
/// </summary>
public sealed class NoticePromises : PromiseTable
{
    /// <summary>More presses than any page needs for the few materials that the hero has.</summary>
    const int MostRounds = 80;
    /// <summary>
    /// Prepare gives a piece with this id and the test finds it by Single, which throws if there
    /// are none or several.
    /// </summary>
    const int Sword = 1102;

    const string Rows = "/Scroll View/Viewport/Content", Accessory = "SubGearList/ImageBackground" + Rows + "/*",
        Socket = "SubGearSoulstoneInfo/BotFrame/FillSocket/ButtonList/", Ranks = "PopupClassSkill/Frame",
        Creature = "CreatureTraining/", Sets = "CardCollection/Panel";

    /// <summary>
    /// What the player presses, again and again, as far as it is there and ready. An asterisk is a row with a mark, a plus sign one row
    /// after another.
    /// </summary>
    static readonly (EnMenuId Menu, EnSubMenu Tab, string[] Ways)[] s_ways =
    [
        (EnMenuId.Character, EnSubMenu.CharacterInfo,
        [
            "CharacterEquipment/Equipment/ButtonHeroAttrPotion",
            "PopupHeroAttrPotion/ImageBackground/ImageLine/ButtonHeroAttrPotionUseAll",
        ]),
        (EnMenuId.Character, EnSubMenu.Costume, ["PopupCostume/Costume/ButtonEnchant", "PopupCostumeEnchant/ButtonEnchantAll"]),
        (EnMenuId.Skill, EnSubMenu.Skill, ["SkillList/SkillList/*", "SkillLevelUp/Background/ButtonLevelUp"]),
        (EnMenuId.Rank, EnSubMenu.ClassSkill,
        [
            $"{Ranks}ActiveSkill/ImageFrameScrollView{Rows}/+", $"{Ranks}ButtonActiveSkill/ButtonLevelUp",
            $"{Ranks}PassiveSkill/ImageFrameScrollView{Rows}/+", $"{Ranks}ButtonPassiveSkill/ButtonLevelUp",
        ]),
        (EnMenuId.MainGear, EnSubMenu.MainGearEnchant, [$"MainGearList{Rows}/*", "MainGearEnchant/ImageBack/ButtonEnchant"]),
        (EnMenuId.SubGear, EnSubMenu.SubGearLevelUp,
            [Accessory, "SubGearLevelUp/ButtonLevelUpAll", "SubGearLevelUp/ButtonGradeUp", "SubGearLevelUp/ButtonQualityUp"]),
        (EnMenuId.SubGear, EnSubMenu.SubGearSoulstone,
        [
            Accessory, "SubGearSoulstoneInfo/ImageSocketBack/SocketList/*", Socket + "ButtonLevelUp", Socket + "ButtonUnMount",
            $"SubGearSoulstoneInfo/SoulstoneList/ImageBackground{Rows}/+", Socket + "ButtonMount",
        ]),
        (EnMenuId.SubGear, EnSubMenu.SubGearRune,
        [
            Accessory, "SubGearRuneInfo/ImageSocketBack/SocketList/*", $"SubGearRuneInfo/RuneList/ImageBackground{Rows}/+",
            "SubGearRuneInfo/BotFrame/FillSocket/ButtonMount",
        ]),
        (EnMenuId.Mount, EnSubMenu.MountLevelUp,
        [
            "MountLevelUp/ButtonLevelUp", "MountInfo/ButtonPotionAttr", "PopupMountAttrPotion/ImageBackground/ButtonPotionAttr",
            "PopupMountAttrPotion/ImageBackground/ButtonClose",
        ]),
        (EnMenuId.Mount, EnSubMenu.MountAwakening, ["MountAwakeningLevelUp/ButtonAwakening"]),
        (EnMenuId.Wing, EnSubMenu.WingEnchant, ["WingEnchant/WingAttrPartList/+", "WingEnchant/ButtonEnchantAll"]),
        (EnMenuId.Collection, EnSubMenu.CardCollection,
            [$"{Sets}Categories{Rows}/*", $"{Sets}Collection{Rows}/+/ButtonActive", Sets + "Collection/ButtonCategories"]),
        (EnMenuId.Creature, EnSubMenu.CreatureTraining,
        [
            Creature + "PanelAttribute/ButtonPopupVariation", Creature + "PopupVariation/ImageBackground/ButtonVariation",
            Creature + "PopupVariation/ImageBackground/ButtonClose",
            Creature + "PanelAdditional/ButtonPopupSwitch", Creature + "PopupSwitch/ImageBackground/ButtonSwitch",
            Creature + "PopupSwitch/ImageBackground/ButtonClose",
        ]),
        (EnMenuId.Nation, EnSubMenu.NationInfo,
            ["NationInfo/NationInfo/ButtonDonate", "NationInfo/PopupNationDonation/ImageBackground/DonationList/Donation0/Button"]),
        (EnMenuId.LuckyShop, EnSubMenu.LuckyShop,
        [
            "LuckyShop/ImageBackground/LuckyShopItem/ButtonPick1Time", "PopupLuckyShopResult/ButtonBack",
            "LuckyShop/ImageBackground/LuckyShopCard/ButtonPick1Time", "PopupLuckyShopResult/ButtonBack",
        ]),
    ];

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<MainQuests.Story>().No) = (28, 1_000_000, 40);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.VipPoint, hero.Sheet.RankNo) = (50_000_000, 100_000, 2500, 5);
        (hero.Sheet.SpiritStone, hero.Sheet.ExplorationPoint, hero.State<Inventory.Bag>().PaidSlots) = (150, 500, 120);
        // Two of each item, so that upgrades run out of materials before the rounds run out. Items
        // of type 0 are left out as well as food.
        foreach (var item in Data.items.Where(item => item.itemType != 0 && !IsFood(item.itemType)))
            Game.The<Inventory>().Give(hero, item.itemId, 2, owned: true, 0);
        foreach (var gear in Data.subGears) Game.The<SubGears>().Give(hero, gear.subGearId, 0);
        // The list is joined to itself, so each card is given twice: 3 cards make 6 calls.
        foreach (var card in Data.creatureCards.Concat(Data.creatureCards)) Game.The<CreatureCards>().Give(hero, card.creatureCardId);
        Game.The<MainGears>().Give(hero, Sword, owned: true, 0);
        Game.The<Wings>().Give(hero, 1);
        Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
    }

    /// <summary>Creatures are fed by pressing and holding, which has a test of its own.</summary>
    static bool IsFood(int itemType) => itemType == (int)EnItemType.CreatureFood;

    [Fact]
    public void Marks_go_when_everything_behind_them_is_done()
    {
        var sword = Me.Hero.HeroMainGearList.Single(gear => gear.MainGear.MainGearId == Sword);
        Do(() => CsCommandEventManager.Instance.SendMainGearEquip(sword.Id));
        foreach (var gear in Data.subGears) Do(() => CsCommandEventManager.Instance.SendSubGearEquip(gear.subGearId));
        Do(() => CsCommandEventManager.Instance.SendWingEquip(1));
        Do(() => CsCostumeManager.Instance.SendCostumeItemUse(SlotOf(CostumeFacts.CostumeItem + CostumeFacts.Captain)));
        Do(() => CsCreatureManager.Instance.SendCreatureEggUse(SlotOf(CreatureFacts.Egg)));
        Tap("PopupGetCreature/ImageBackground/ButtonOK");
        foreach (var (menu, tab, ways) in s_ways)
        {
            // Without this check, a page that has no mark at first would skip the loop and pass
            // the check after it with nothing pressed.
            Keeps($"a mark on {tab}", IsMarked(menu, tab));
            Me.Do(() => MenuButtons.Press(menu, tab));
            Settle(9);
            Picture($"mark-{tab}");
            var (rounds, pressed) = (0, new List<string>());
            // The mark is looked at between rounds, not between presses. Find runs right before
            // each press, so a later way can use a window or a row that an earlier one has just
            // opened.
            for (; rounds < MostRounds && IsMarked(menu, tab); rounds++)
                foreach (var way in ways)
                    if (Find(way, rounds) is { } node)
                    {
                        pressed.Add(node[(node.LastIndexOf('/') + 1)..]);
                        TapRow(node);
                    }
            // Reaching MostRounds counts as failure, even if the mark goes in that last round. The
            // names of the last eight presses show where it got stuck.
            Keeps($"the mark on {tab} goes", rounds < MostRounds, string.Join(", ", pressed.TakeLast(8)));
            CloseAll();
        }
        AllKept();
    }

    /// <summary>
    /// Settles after each request, as later ones build on what earlier ones changed.
    /// </summary>
    void Do(Action action)
    {
        Me.Do(action);
        Settle(6);
    }

    int SlotOf(int item) => Me.Hero.GetInventorySlotByItemId(item)!.Index;

    bool IsMarked(EnMenuId menu, EnSubMenu tab) =>
        Me.Do(() => Array.Exists(Notice.All, notice => (notice.Menu, notice.Tab) == (menu, tab) && notice.IsDue));

    /// <summary>The path of what to press next; null if it isn't there, or can't be pressed.</summary>
    string? Find(string way, int round)
    {
        // A way without either sign gives -1 and is used as it stands.
        var star = way.IndexOfAny(['*', '+']);
        if (star >= 0)
        {
            var rows = RowsOf(way[..(star - 1)]);
            // An asterisk takes the first row that shows a mark. A plus sign goes by the number of
            // the round: with 3 rows, rounds 0 to 3 take rows 0, 1, 2 and 0 again. The length is
            // tested first because the remainder for an empty list would be a division by zero.
            var row = way[star] == '*' ? Array.Find(rows, row => Me.Shown(row + "/ImageNotice"))
                : rows.Length > 0 ? rows[round % rows.Length]
                : null;
            if (row == null) return null;
            // What follows the sign is put behind the row, so that /+/ButtonActive leads to the
            // button within that row.
            way = row + way[(star + 1)..];
        }
        // If there is a button, it decides by being interactable or not. Only a node without one
        // is accepted for having a toggle, and a node with neither isn't pressed.
        var isReady = Me.Do(() => Scenes.FindNode(way) is { } node && (node.Find<Button>()?.Interactable ?? node.Find<Toggle>() != null));
        return isReady ? way : null;
    }
}
