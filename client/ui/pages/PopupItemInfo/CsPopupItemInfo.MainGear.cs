/*
 * Shows a piece of main gear in the popup and offers to enchant, refine, share, equip or unequip
 * it. The definition csMainGear is always read, while csHeroMainGear is null for a mere reward,
 * and that null decides what is left out: battle power in the head, extra options and the use
 * button. Draw fills the head, the base values with their enchant gain, the extra options and the
 * set bonus. Use sends a command and leaves the popup as it is.
 */
namespace Mrvn;

public partial class CsPopupItemInfo
{
    /// <summary>A weapon or armour: one that a hero owns, or a possible reward.</summary>
    sealed class MainGear(CsMainGear csMainGear, CsHeroMainGear? csHeroMainGear = null) : Thing
    {
        /// <summary>
        /// Takes the definition from the piece itself, so the two can't disagree.
        /// </summary>
        public MainGear(CsHeroMainGear gear) : this(gear.MainGear, gear) { }

        int EnchantLevel => csHeroMainGear?.EnchantLevel ?? 0;
        /// <summary>
        /// A reward is never worn, even if the hero wears gear of the same kind.
        /// </summary>
        bool IsWorn => csHeroMainGear != null && MyHero.HeroMainGearEquippedList.Contains(csHeroMainGear);

        public override string Name => Colored(csMainGear.Name, csMainGear.MainGearGrade.ColorCode);
        public override string Area => "MainGear";

        /// <summary>
        /// A reward has no battle power of its own, so the slot falls back on the definition's.
        /// Comparing Owned with true turns the missing piece into false.
        /// </summary>
        public override void DrawSlot(Node slot) =>
            UI.DisplayItemSlot(
                slot,
                csMainGear,
                EnchantLevel,
                csHeroMainGear?.BattlePower ?? csMainGear.BattlePower,
                csHeroMainGear?.Owned == true
            );

        public override void Draw(CsPopupItemInfo popup, Node head, Node body)
        {
            head.Get("EnchantIconList").Active = EnchantLevel > 0;
            UI.UpdateEnchantLevelIcon(head.Get("EnchantIconList"), EnchantLevel);
            GetLabel(head, "State/TextGrade").Text = csMainGear.MainGearGrade.Name;
            GetLabel(head, "State/TextQuality").Text = csMainGear.MainGearQuality.Name;
            // Gear without a job uses the general job name, JOB_NAME_0.
            GetLabel(head, "State/TextJob").Text = Text("INPUT_JOB", csMainGear.Job?.Name ?? Text("JOB_NAME_0"));
            GetLabel(head, "State/TextLevel").Text = Text("A02_TXT_01002", csMainGear.MainGearTier.RequiredHeroLevel);
            GetLabel(head, "State/TextBattlePower").Text =
                csHeroMainGear == null ? "" : Text("INPUT_CP", csHeroMainGear.BattlePower.ToString("#,##0"));
            DrawOptions(
                body.Get("BaseOption"),
                "BaseOptionList",
                "A02_TXT_00012",
                popup.m_goBaseOption,
                csMainGear.MainGearBaseAttrList.Select(BaseAttr)
            );
            // The options belong to a single piece, so a reward hides the section; the empty list
            // lets the same call run for it.
            body.Get("AddOption").Active = csHeroMainGear != null;
            DrawOptions(body.Get("AddOption"), "AddOptionList", "A02_TXT_00013", popup.m_goOption, (csHeroMainGear?.OptionAttrList ?? [])
                .Select(attr => (attr.Attr.Name, attr.Value.ToString("#,##0"), (string?)attr.MainGearOptionAttrGrade.ColorCode)));
            DrawSet(popup, body.Get("SetOption"));
        }

        /// <summary>The base value, followed by what enchanting adds.</summary>
        (string Name, string Value, string? Color) BaseAttr(CsMainGearBaseAttr attr)
        {
            // Level 0 is the plain value. If it is 100 and the value at the current level is 160,
            // the text gets 100 and 60. A level without an entry falls back on the plain value,
            // which makes the gain 0.
            var nPlain = attr.GetMainGearBaseAttrEnchantLevel(0)?.Value ?? 0;
            var nGain = (attr.GetMainGearBaseAttrEnchantLevel(EnchantLevel)?.Value ?? nPlain) - nPlain;
            var strPlain = nPlain.ToString("#,##0");
            return (attr.Attr.Name, EnchantLevel == 0 ? strPlain : Text("A02_TXT_ENCHANTED", strPlain, nGain.ToString("#,##0")), null);
        }

        /// <summary>The bonus for wearing a matching weapon and armour. Greyed out unless the hero wears both.</summary>
        void DrawSet(CsPopupItemInfo popup, Node section)
        {
            // Tier, grade and quality together name the set; gear that belongs to none hides the
            // section.
            var set = Data.GetMainGearSet(csMainGear.MainGearTier.Tier, csMainGear.MainGearGrade.Grade, csMainGear.MainGearQuality.Quality);
            section.Active = set != null;
            if (set == null)
                return;
            // Two things must hold: this very piece is worn, and the hero's complete set is this
            // one. A spare piece of the same set in the bag therefore stays grey.
            var color = IsWorn && MyHero.GetMainGearSet() == set ? UI.ColorMellow : UI.ColorGray;
            GetLabel(section, "TextName").Text = set.Name;
            Rows.Fill(section.Get("SetOptionList"), popup.m_goBaseOption, set.MainGearSetAttrList, (row, attr) =>
            {
                (row.Get<Label>().Text, row.Get<Label>().Color) = (attr.Attr.Name, color);
                (GetLabel(row, "TextValue").Text, GetLabel(row, "TextValue").Color) = (attr.AttrValueInfo.Value.ToString("#,##0"), color);
            });
        }

        /// <summary>
        /// Expects a piece that a hero owns, since Share and the pages opened by Work need
        /// csHeroMainGear. The first two entries drop out while their content is locked.
        /// </summary>
        public override IEnumerable<Shortcut> Shortcuts =>
        [
            .. Work("A02_BTN_00028", EnMenuContentId.MainGearEnchant, EnSubMenu.MainGearEnchant),
            .. Work("A02_BTN_00029", EnMenuContentId.MainGearRefine, EnSubMenu.MainGearRefine),
            .. Share(csHeroMainGear!),
        ];

        /// <summary>Opens a page with this piece selected.</summary>
        IEnumerable<Shortcut> Work(string strKey, EnMenuContentId enContent, EnSubMenu enSubMenu) =>
            !UI.MenuContentOpen((int)enContent) ? [] : [new(strKey, () =>
            {
                // The selection is stored before the page is requested, so that the page can find
                // it when it opens.
                UI.MainGearId = csHeroMainGear!.Id;
                Hub.OnEventPopupOpen(EnMainMenu.MainGear, enSubMenu, null);
            }),
        ];

        /// <summary>
        /// Keeps rewards away from Use, which relies on csHeroMainGear being set.
        /// </summary>
        public override bool HasUse => csHeroMainGear != null;
        public override bool IsUsable => UI.IsForMyHero(csMainGear);
        public override string UseKey => IsWorn ? "A02_BTN_00035" : "A02_BTN_00031";

        public override void Use(Popup popup)
        {
            // Taking gear off needs no check of the hero, but putting it on does. A piece that is
            // neither worn nor fit for him sends nothing.
            if (IsWorn)
                Commands.SendMainGearUnequip(csHeroMainGear!.Id);
            else if (IsUsable)
                Commands.SendMainGearEquip(csHeroMainGear!.Id);
        }
    }
}
