/*
 * Supplies the popup's contents for wings, costumes and creature cards. Each class is a Thing that
 * fills the slot, the head and the body from game data when asked. DrawCostume stands outside the
 * classes because a hero's costume and a costume item share it. Rows and option lists are filled
 * from templates that the popup holds.
 */
namespace Mrvn;

// Wings, costumes and cards, which are only shown and have no button to use them.
public partial class CsPopupItemInfo
{
    /// <summary>A hero's wings, with the combined bonuses of all his wings and wing parts.</summary>
    sealed class Wings(
        int nWingId,
        int nWingLevel,
        int nWingStep,
        IReadOnlyList<CsWing> listWing,
        IReadOnlyList<CsHeroWingPart> listWingPart
    ) : Thing
    {
        public override string Name => Data.GetWing(nWingId)?.Name ?? "";
        public override string Area => "Wing";

        public override void DrawSlot(Node slot)
        {
            // Clears whatever the slot showed before. This has to come before the two images are
            // set, or it would hide them too.
            foreach (var child in slot.Children)
                child.Active = false;
            ShowImage(slot.Get("ImageIcon"), $"GUI/Items/wing_{nWingId}");
            ShowImage(slot.Get("ImageFrameRank"), "GUI/Items/frm_rank01");
        }

        public override void Draw(CsPopupItemInfo popup, Node head, Node body)
        {
            var step = Data.GetWingStep(nWingStep);
            GetLabel(head, "TextGrade").Text = step == null ? "" : Text("A22_TXT_01003", step.ColorCode, nWingLevel, step.Name);
            // Adds up all the given parts and wings, not just the wing on display: parts worth 300
            // and wings worth 200 show 500.
            var lPower = listWingPart.Sum(part => part.GetBattlePower()) + listWing.Sum(wing => wing.BattlePower);
            GetLabel(head, "TextBattlePower").Text = Text("INPUT_CP", lPower.ToString("#,##0"));
            // One row for each part, with no merging; the name comes from the part's data and the
            // value from the hero's own part.
            DrawOptions(body.Get("BaseOption"), "BaseOptionList", "A02_TXT_00029", popup.m_goBaseOption, listWingPart
                .Select(part => (Data.GetWingPart(part.PartId)?.Attr.Name ?? "", part.AttrValue.ToString("#,##0"), (string?)null)));
            // Wings that raise the same attribute share a row: two with 100 and 50 appear once
            // with 150.
            DrawOptions(
                body.Get("AddOption"),
                "AddOptionList",
                "A02_TXT_00013",
                popup.m_goOption,
                listWing.GroupBy(
                    wing => wing.Attr,
                    (attr, wings) => (attr.Name, wings.Sum(wing => wing.AttrValueInfo.Value).ToString("#,##0"), (string?)null)
                )
            );
        }

        /// <summary>
        /// Each shortcut is left out while its content is locked, so the list can be empty. Note
        /// that the WingEquip content guards the WingAppearance page.
        /// </summary>
        public override IEnumerable<Shortcut> Shortcuts =>
        [
            .. UI.MenuContentOpen((int)EnMenuContentId.WingEnchant)
                ? [Open("A02_BTN_00040", EnMainMenu.Wing, EnSubMenu.WingEnchant)]
                : Array.Empty<Shortcut>(),
            .. UI.MenuContentOpen((int)EnMenuContentId.WingEquip)
                ? [Open("A02_BTN_00041", EnMainMenu.Wing, EnSubMenu.WingAppearance)]
                : Array.Empty<Shortcut>(),
        ];
    }

    /// <summary>
    /// A costume that the hero owns, with his enchant level and remaining time, unlike a costume
    /// item, which is drawn at level 0.
    /// </summary>
    public sealed class Costume(CsHeroCostume csHeroCostume) : Thing
    {
        readonly CsCostume m_csCostume = csHeroCostume.Costume;

        public override string Name => m_csCostume.Name;
        public override string Area => "Costume";

        /// <summary>
        /// Goes the opposite way to a costume item, which finds its costume through Value1.
        /// Searches the item list on each read and gives the first match, or null if no item stands
        /// for this costume.
        /// </summary>
        public CsItem? AsItem => Data.ItemList.Find(item => item.EnItemType == EnItemType.Costume && item.Value1 == m_csCostume.CostumeId);

        public override void DrawSlot(Node slot)
        {
            // Set in both directions, so a slot hidden for one costume comes back for the next
            // that has an item.
            slot.Active = AsItem != null;
            if (AsItem is { } item)
                UI.DisplayItemSlot(slot, item, true, 0, bDisplayRecommend: false);
        }

        public override void Draw(CsPopupItemInfo popup, Node head, Node body)
        {
            GetLabel(head, "TextType").Text = AsItem?.ItemType.MainCategory.Name ?? "";
            GetLabel(head, "TextRequiredLevel").Text = Text("PUBLIC_REQ_LEVEL", m_csCostume.RequiredHeroLevel);
            GetLabel(head, "TextPeriodLimitDayType").Text = Text(m_csCostume.PeriodLimitDay != 0 ? "A151_TXT_00015" : "A151_TXT_00006");
            // The label is hidden for a costume without a limit, though DrawClock still writes its
            // text.
            head.Get("TextPeriodLimitDay").Active = m_csCostume.PeriodLimitDay != 0;
            DrawClock(head);
            DrawCostume(popup, body, m_csCostume, csHeroCostume.EnchantLevel);
        }

        /// <summary>
        /// Kept apart from Draw so that the remaining time can be refreshed without rebuilding the
        /// bonus rows.
        /// </summary>
        public override void DrawClock(Node head) => GetLabel(head, "TextPeriodLimitDay").Text = CsPopupCostume.LeftOf(csHeroCostume);
    }

    /// <summary>The description of a costume and its bonuses at an enchant level.</summary>
    static void DrawCostume(CsPopupItemInfo popup, Node body, CsCostume? csCostume, int nEnchantLevel)
    {
        GetLabel(body, "TextBasicInform").Text = csCostume?.Description ?? "";
        // Without a costume the list is empty, so the rows are filled from nothing and no lookup
        // is made.
        var attrs = csCostume == null ? [] : Data.GetCostumeEnchantLevelAttrList(csCostume.CostumeId, nEnchantLevel);
        GetLabel(body, "BaseOption/Text").Text = Text("A151_TXT_00033");
        Rows.Fill(body.Get("BaseOption/BaseOptionList"), popup.m_goOption, attrs, (row, attr) =>
        {
            row.Get<Label>().Text = attr.Attr.Name;
            GetLabel(row, "TextValue").Text = attr.AttrValue.Value.ToString("#,##0");
        });
    }

    sealed class Card(CsCreatureCard csCreatureCard) : Thing
    {
        static CsCreatureCardManager Cards => CsCreatureCardManager.Instance;

        public override string Name => Colored(csCreatureCard.Name, csCreatureCard.CreatureCardGrade.ColorCode);
        public override string Area => "Card";
        public override void DrawSlot(Node slot) => UI.DisplayItemSlot(slot, csCreatureCard, false);

        public override void Draw(CsPopupItemInfo popup, Node head, Node body)
        {
            // The data links cards to collections through entries; here each entry is replaced by
            // its collection, one row for each.
            var collections = Data.GetCreatureCardCollectionEntryListByCreatureCard(csCreatureCard.CreatureCardId)
                .ConvertAll(entry => entry.CreatureCardCollection);
            // A card that the hero does not have is counted as 0.
            GetLabel(head, "TextCount").Text = Text(
                "A89_TXT_01001",
                (Cards.GetHeroCreatureCard(csCreatureCard.CreatureCardId)?.Count ?? 0).ToString("#,##0")
            );
            GetLabel(head, "TextType").Text = csCreatureCard.CreatureCardCategory.Name;
            // Shows, say, 2 of 5. The count and the row images below use the same IsActivated
            // test, so they agree.
            GetLabel(head, "TextCollection").Text = Text("A89_TXT_01002", collections.Count(IsActivated), collections.Count);
            Rows.Fill(body, popup.m_goCardCollection, collections, (row, collection) =>
            {
                row.Get<Label>().Text = collection.Name;
                row.Get("Image").Active = IsActivated(collection);
            });
        }

        static bool IsActivated(CsCreatureCardCollection collection) => Cards.GetActivatedCreatureCardCollection(collection.CollectionId);
    }
}
