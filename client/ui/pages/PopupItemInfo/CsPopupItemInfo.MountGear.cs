/*
 * Presents one piece of mount gear, taken from the hero's own object, in the item popup. The popup
 * calls Draw with nodes of the MainGear area, so parts of that area for which mount gear has no
 * content are switched off there. Name, grade and base attributes come from the shared definition,
 * while battle power and extra options come from the hero's piece. Use sends a command or shows a
 * toast and leaves closing to the popup's equip and unequip handlers.
 */
namespace Mrvn;

public partial class CsPopupItemInfo
{
    /// <summary>Mount gear. It uses the same template parts as weapons and armour.</summary>
    sealed class MountGear(CsHeroMountGear csHeroMountGear) : Thing
    {
        readonly CsMountGear m_csMountGear = csHeroMountGear.MountGear;

        /// <summary>
        /// Looked up again at each read, so UseKey and Use go by what is worn at that moment and
        /// not by what was worn when the popup opened.
        /// </summary>
        bool IsWorn => MyHero.EquippedMountGearList.Contains(csHeroMountGear.Id);

        public override string Name => Colored(m_csMountGear.Name, m_csMountGear.MountGearGrade.ColorCode);
        public override string Area => "MainGear";
        /// <summary>
        /// Differs from Area because the details borrow the MainGear nodes, while the buttons on
        /// the left go into a child of LeftButtonList called MountGear.
        /// </summary>
        public override string ShortcutArea => "MountGear";

        public override void DrawSlot(Node slot) => UI.DisplayItemSlot(slot, m_csMountGear, csHeroMountGear.Owned);

        public override void DrawCell(Node slot) => UI.DisplayItemSlot(slot, csHeroMountGear);

        public override void Draw(CsPopupItemInfo popup, Node head, Node body)
        {
            head.Get("EnchantIconList").Active = false;
            GetLabel(head, "State/TextGrade").Text = m_csMountGear.MountGearGrade.Name; // its name is in the line above
            GetLabel(head, "State/TextQuality").Text = m_csMountGear.MountGearQuality.Name;
            head.Get("State/TextJob").Active = false;
            GetLabel(head, "State/TextLevel").Text = Text("A02_TXT_01002", m_csMountGear.RequiredHeroLevel);
            GetLabel(head, "State/TextBattlePower").Text = Text("INPUT_CP", csHeroMountGear.BattlePower.ToString("#,##0"));
            (string Key, int Value)[] attrs =
            [
                ("ATTR_NAME_1", m_csMountGear.MaxHp),
                ("ATTR_NAME_2", m_csMountGear.PhysicalOffense),
                ("ATTR_NAME_3", m_csMountGear.MagicalOffenseAttr),
                ("ATTR_NAME_4", m_csMountGear.PhysicalDefense), ("ATTR_NAME_5", m_csMountGear.MagicalDefense),
            ];
            // Attributes that are 0 get no row: with 120, 0, 0, 35 and 0, just ATTR_NAME_1 and
            // ATTR_NAME_4 are listed. The null colour makes Colored return the text as it is.
            DrawOptions(body.Get("BaseOption"), "BaseOptionList", "A02_TXT_00012", popup.m_goBaseOption, attrs
                .Where(attr => attr.Value > 0).Select(attr => (Text(attr.Key), attr.Value.ToString("#,##0"), (string?)null)));
            body.Get("SetOption").Active = false;
            DrawOptions(
                body.Get("AddOption"),
                "AddOptionList",
                "A02_TXT_00013",
                popup.m_goOption,
                csHeroMountGear.HeroMountGearOptionAttrList.Select(attr =>
                    (attr.Attr.Name, attr.AttrValueInfo.Value.ToString("#,##0"), (string?)attr.MountGearOptionAttrGrade.ColorCode)
                )
            );
        }

        /// <summary>
        /// Evaluated when the popup draws its shortcuts. The refine button depends on its menu
        /// content being open, and Share adds its button if the chat panel exists.
        /// </summary>
        public override IEnumerable<Shortcut> Shortcuts =>
        [
            .. UI.MenuContentOpen((int)EnMenuContentId.MountGearRefine)
                ? [new("A02_BTN_00029", Refine)]
                : Array.Empty<Shortcut>(),
            .. Share(csHeroMountGear),
        ];

        /// <summary>Opens the page with this piece selected.</summary>
        void Refine()
        {
            Hub.OnEventPopupOpen(EnMainMenu.Mount, EnSubMenu.MountGearRefine, null);
            UI.MountGearId = csHeroMountGear.Id; // only now, because this page may have been open before and forgets its selection
        }

        public override bool HasUse => true; // equip or take off
        public override bool IsUsable => MyHero.Level >= m_csMountGear.RequiredHeroLevel;
        public override string UseKey => IsWorn ? "A02_BTN_00035" : "A02_BTN_00031";

        public override void Use(Popup popup)
        {
            // Taking a piece off needs room in the bag, so with a full bag a toast appears,
            // nothing is sent and the popup stays open. Putting one on is not held up by a full
            // bag.
            if (!IsWorn)
                Commands.SendMountGearEquip(csHeroMountGear.Id);
            else if (MyHero.IsInventoryFull)
                Hub.OnEventToastMessage(EnToastType.Error, Text("A02_ERROR_01701"));
            else
                Commands.SendMountGearUnequip(csHeroMountGear.Id);
        }
    }
}
