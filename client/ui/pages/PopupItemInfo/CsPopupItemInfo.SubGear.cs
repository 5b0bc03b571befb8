/*
 * Presents an accessory in the item popup, either the hero's own piece or a bare definition
 * wrapped in a new hero object. Draw fills the labels and base attributes, then turns the
 * soulstone and rune sockets of the definition into Socket records, which DrawStones lists as
 * icons or as detailed rows. The two toggles in the template hold the expanded state; the popup
 * redraws when one changes, and Draw reads them again. The shortcuts select this accessory and
 * open a page for working on it, and Use sends the equip or unequip command.
 */
namespace Mrvn;

public partial class CsPopupItemInfo
{
    /// <summary>An accessory with its stones. Possible rewards are shown as new pieces.</summary>
    sealed class SubGear(CsHeroSubGear csHeroSubGear) : Thing
    {
        readonly CsSubGear m_csSubGear = csHeroSubGear.SubGear;

        /// <summary>
        /// Wraps the definition in a temporary hero object, so the rest of the class reads one type
        /// whether or not the hero owns the piece.
        /// </summary>
        public SubGear(CsSubGear gear) : this(new CsHeroSubGear(gear.SubGearId, 1, 0, [], [])) { }

        /// <summary>
        /// Falls back to 1 if there is no level data. A socket that requires grade 1 then counts as
        /// open, and one that requires grade 2 is drawn as locked.
        /// </summary>
        int Grade => csHeroSubGear.SubGearLevel?.SubGearGrade.Grade ?? 1;

        public override string Name => m_csSubGear.Name;
        public override string Area => "SubGear";

        public override void DrawSlot(Node slot) => UI.DisplayItemSlot(slot, m_csSubGear, Grade, csHeroSubGear.Level);

        public override void DrawCell(Node slot) => UI.DisplayItemSlot(slot, csHeroSubGear);

        public override void Draw(CsPopupItemInfo popup, Node head, Node body)
        {
            GetLabel(head, "TextLevel").Text = Text("INPUT_LEVEL", csHeroSubGear.Level);
            GetLabel(head, "TextGrade").Text = csHeroSubGear.SubGearLevel?.SubGearGrade.Name ?? "";
            // A quality of 0 leaves the label blank instead of showing a zero.
            GetLabel(head, "TextQuality").Text = csHeroSubGear.Quality > 0 ? Text("INPUT_QUALITYLEVEL", csHeroSubGear.Quality) : "";
            GetLabel(head, "TextBattlePower").Text = Text("INPUT_CP", csHeroSubGear.BattlePower.ToString("#,##0"));
            DrawOptions(body.Get("BaseOption"), "BaseOptionList", "A02_TXT_00012", popup.m_goOption, csHeroSubGear.AttrValueList
                .Select(attr => (attr.Attr!.Name, attr.Value.ToString("#,##0"), (string?)null)));
            DrawStones(
                body.Get("SoulStone"),
                "SoulStone",
                "A02_TXT_00015",
                popup.m_goSoulStone,
                popup.m_goSoulStoneInfo,
                m_csSubGear.SubGearSoulstoneSocketList.Select(Soulstone)
            );
            DrawStones(
                body.Get("Rune"),
                "Rune",
                "A02_TXT_00017",
                popup.m_goRune,
                popup.m_goRuneInfo,
                m_csSubGear.SubGearRuneSocketList.Select(Rune)
            );
        }

        /// <summary>A socket: empty, filled, or locked until the accessory has been improved.</summary>
        readonly record struct Socket(string Frame, CsItem? Stone, string Lock);

        /// <summary>
        /// Starts from the definition's socket, so one without a stone still gets a place, with
        /// Stone null. The lock goes by grade: at Grade 2 a socket that requires 3 carries a text
        /// naming that grade, and at Grade 3 it is open.
        /// </summary>
        Socket Soulstone(CsSubGearSoulstoneSocket socket) =>
            new(
                $"GUI/Common/frm_mini_socket{socket.ItemType}",
                csHeroSubGear.GetHeroSubGearSoulstoneSocket(socket.SocketIndex)?.Item,
            Grade < socket.RequiredSubGearGrade.Grade ? Text("A02_TXT_01003", socket.RequiredSubGearGrade.Name) : "");

        /// <summary>
        /// Runes unlock by level and not by grade: at level 9 a socket that requires 10 is locked,
        /// at level 10 it is open. The frame is named by the socket's own data instead of being
        /// built from an item type.
        /// </summary>
        Socket Rune(CsSubGearRuneSocket socket) =>
            new(
                "GUI/Common/" + socket.MiniBackgroundImageName,
                csHeroSubGear.GetHeroSubGearRuneSocket(socket.SocketIndex)?.Item,
            csHeroSubGear.Level < socket.RequiredSubGearLevel ? Text("A02_TXT_01004", socket.RequiredSubGearLevel) : "");

        /// <summary>Collapsed: a row of stones. Expanded: one line for each stone with its effect.</summary>
        static void DrawStones(Node section, string strKind, string strTitleKey, Template stone, Template info, IEnumerable<Socket> sockets)
        {
            GetLabel(section, "TextName").Text = Text(strTitleKey);
            // The toggle is the one place where the expanded state is kept, so it must be read
            // before anything is filled. Its node has the same name in the rune section, which is
            // why this path is not built from strKind as the list names are.
            var bMore = section.Get<Toggle>("ToggleSoulStone").On;
            GetLabel(section, "ToggleSoulStone/Label").Text = Text(bMore ? "A02_TXT_00023" : "A02_TXT_00022");
            UI.SetImage(section.Get("ToggleSoulStone/Background"), bMore ? "GUI/Common/ico_arrow01_up" : "GUI/Common/ico_arrow01_down");
            var (list, infos) = (section.Get(strKind + "List"), section.Get(strKind + "InfoList"));
            (list.Active, infos.Active) = (!bMore, bMore);
            // Fills just the list that was made visible above. The hidden one is left alone until
            // the toggle changes and the redraw comes through here again.
            Rows.Fill(bMore ? infos : list, bMore ? info : stone, sockets, bMore ? DrawInfo : DrawStone);
        }

        static void DrawStone(Node place, Socket socket)
        {
            UI.SetImage(place.Get("ImageBackground"), socket.Frame);
            ShowImage(place.Get("ImageIcon"), socket.Stone == null ? null : "GUI/Items/" + socket.Stone.Image);
            place.Get("ImageLock").Active = socket.Lock != "";
        }

        static void DrawInfo(Node place, Socket socket)
        {
            // Reuses the collapsed drawing, so the template for the detailed row must also contain
            // the ImageBackground, ImageIcon and ImageLock nodes.
            DrawStone(place, socket);
            GetLabel(place, "TextName").Text = socket.Stone?.Name ?? "";
            // The stone's Value1 is the key of the attribute, and LongValue1 below is the key of
            // its amount. If a lookup finds nothing, that label is left blank.
            GetLabel(place, "TextOptionName").Text = socket.Stone == null ? "" : Data.GetAttr(socket.Stone.Value1)?.Name ?? "";
            GetLabel(place, "TextOptionValue").Text =
                socket.Stone == null ? "" : Data.GetAttrValueInfo(socket.Stone.LongValue1)?.Value.ToString("#,##0") ?? "";
            GetLabel(place, "TextNO").Text = socket.Lock;
            place.Get("TextName").Active = socket.Stone != null;
            place.Get("TextNO").Active = socket.Lock != "";
        }

        public override IEnumerable<Shortcut> Shortcuts =>
        [
            .. Work("A02_BTN_00032", EnMenuContentId.SubGearLevelUp, EnSubMenu.SubGearLevelUp),
            .. Work("A02_BTN_00033", EnMenuContentId.SubGearSoulstone, EnSubMenu.SubGearSoulstone),
            .. Work("A02_BTN_00034", EnMenuContentId.SubGearRune, EnSubMenu.SubGearRune),
            .. Share(csHeroSubGear),
        ];

        /// <summary>
        /// Gives one button or none, so the caller can spread the result into its list without a
        /// test of its own.
        /// </summary>
        IEnumerable<Shortcut> Work(string strKey, EnMenuContentId enContent, EnSubMenu enSubMenu) =>
            !UI.MenuContentOpen((int)enContent) ? [] : [new(strKey, () =>
            {
                // Selects the accessory before the open event is raised, so a page opened by that
                // event can already read the choice.
                UI.SubGearId = m_csSubGear.SubGearId;
                Hub.OnEventPopupOpen(EnMainMenu.SubGear, enSubMenu, null);
            }),
        ];

        public override bool HasUse => true; // equip or take off
        public override string UseKey => csHeroSubGear.Equipped ? "A02_BTN_00035" : "A02_BTN_00031";

        public override void Use(Popup popup)
        {
            // The commands name the accessory by its definition's id, where mount gear sends the
            // id of the single piece. The popup closes when OnEventSubGearEquip or
            // OnEventSubGearUnequip is called.
            if (csHeroSubGear.Equipped)
                Commands.SendSubGearUnequip(m_csSubGear.SubGearId);
            else
                Commands.SendSubGearEquip(m_csSubGear.SubGearId);
        }
    }
}
