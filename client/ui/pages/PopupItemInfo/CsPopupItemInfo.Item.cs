/*
 * Draws an item into the popup's slot, head and body. Draw writes the main category and then
 * branches on the item's type: costumes, costume effects and the rest each fill labels of their
 * own. The item's Value1 leads to further data, a costume or a title depending on the type. Count
 * and CoolTime are worked out on each read, so a redraw shows the present state.
 */
namespace Mrvn;

public partial class CsPopupItemInfo
{
    /// <summary>An item: in a slot with its stack, or merely on display.</summary>
    sealed partial class Item(CsItem csItem, bool bOwned, int nCount) : Thing
    {
        EnItemType Type => csItem.EnItemType;

        public override string Name => Colored(csItem.Name, csItem.ItemGrade.ColorCode);
        /// <summary>
        /// Draw branches on the same two special types and looks up different label names for each,
        /// so the two switches have to be kept in step.
        /// </summary>
        public override string Area =>
            Type switch
            {
                EnItemType.Costume => "Costume",
                EnItemType.CostumeEffect => "CostumeEffect",
                _ => "Item",
            };

        /// <summary>The current size of the stack.</summary>
        int Count => InBag == null ? nCount : MyHero.GetSame(InBag)?.InventoryObjectItem!.Count ?? 0;

        /// <summary>
        /// Count follows the bag if the item lies in one, and is 0 once the stack can no longer be
        /// found there. The nCount given at creation serves only items outside the bag.
        /// </summary>
        public override void DrawSlot(Node slot) => UI.DisplayItemSlot(slot, csItem, bOwned, Count, csItem.UsingRecommendationEnabled);

        public override void Draw(CsPopupItemInfo popup, Node head, Node body)
        {
            GetLabel(head, "TextType").Text = csItem.ItemType.MainCategory.Name;
            switch (Type)
            {
                case EnItemType.Costume: DrawCostumeItem(popup, head, body); break;
                case EnItemType.CostumeEffect:
                    DrawLevel(head, "TextRequiredLevel");
                    GetLabel(head, "TextDescription").Text = GetLabel(body, "TextEffectInform").Text = csItem.Description;
                    break;
                default:
                    GetLabel(head, "TextUsage").Text = csItem.ItemType.SubCategory?.Name ?? "";
                    DrawLevel(head, "Description/TextRequireLevel");
                    GetLabel(head, "Description/Text").Text = Description;
                    ShowOnly(body, null);
                    break;
            }
        }

        /// <summary>
        /// The path serves both to write the text and to switch the node. With a required level of
        /// 0 the line is hidden; with 30 it is shown with that number.
        /// </summary>
        void DrawLevel(Node head, string strLabel)
        {
            GetLabel(head, strLabel).Text = Text("PUBLIC_REQ_LEVEL", csItem.RequiredMinHeroLevel);
            head.Get(strLabel).Active = csItem.RequiredMinHeroLevel != 0;
        }

        void DrawCostumeItem(CsPopupItemInfo popup, Node head, Node body)
        {
            var csCostume = Data.GetCostume(csItem.Value1);
            // The pattern also fails for a null costume, so bLimited being true proves that
            // csCostume is set. A limit of 7 shows the days label with 7; a limit of 0 hides it.
            var bLimited = csCostume is { PeriodLimitDay: > 0 };
            GetLabel(head, "TextPeriodLimitDayType").Text = csCostume == null ? "" : Text(bLimited ? "A151_TXT_LASTS" : "A151_TXT_00006");
            GetLabel(head, "TextPeriodLimitDay").Text = bLimited ? Text("A151_TXT_DAYS", csCostume!.PeriodLimitDay) : "";
            head.Get("TextPeriodLimitDay").Active = bLimited;
            GetLabel(head, "TextRequiredLevel").Text = csCostume == null ? "" : Text("PUBLIC_REQ_LEVEL", csCostume.RequiredHeroLevel);
            // An item carries no enchant level, so the bonuses are those of level 0. This call
            // also writes TextBasicInform, so the next line must come after it for the item's own
            // description to win.
            DrawCostume(popup, body, csCostume, 0);
            GetLabel(body, "TextBasicInform").Text = csCostume == null ? "" : csItem.Description;
        }

        /// <summary>
        /// The pattern matches any number, 0 included, so a used-up daily allowance is still shown.
        /// Only null, meaning no count to show, leaves the plain description.
        /// </summary>
        string Description => Type == EnItemType.Title ? TitleDescription
            : ItemUse.LeftToday(csItem) is { } nLeft ? $"{csItem.Description}\n{Text("A02_TXT_00031", nLeft)}"
            : csItem.Description;

        /// <summary>Fills in the bonuses of the title: two while it is active, and two permanent ones.</summary>
        string TitleDescription
        {
            get
            {
                if (Data.GetTitle(csItem.Value1) is not { } title)
                    return "";
                var worn = title.TitleActiveAttrList.Select(attr => (attr.Attr.Name, attr.AttrValue.Value));
                var always = title.TitlePassiveAttrList.Select(attr => (attr.Attr.Name, attr.AttrValue.Value));
                // The text receives eight arguments in a fixed order: the first four are the
                // active bonuses, the last four the permanent ones.
                return Text(csItem.Description, [.. Two(worn), .. Two(always)]);
            }
        }

        /// <summary>
        /// Flattens the bonuses into name, value, name, value and pads or cuts to exactly four. One
        /// bonus of 1200 fills the first two places and leaves two as padding; a third bonus is
        /// dropped. The fixed length keeps the permanent bonuses at the same argument positions.
        /// </summary>
        static IEnumerable<object> Two(IEnumerable<(string Name, int Value)> attrs) =>
            attrs.SelectMany(attr => new[] { attr.Name, attr.Value.ToString("#,##0") }).Concat(["", "", "", ""]).Take(4);

        /// <summary>
        /// A share from 0 to 1 of the cooldown still to run, where 1 means that it has just begun.
        /// </summary>
        public override float CoolTime => Type switch
        {
            EnItemType.HpPotion => PartLeft(UI.HpPotionRemainingCoolTime, UI.HpPotionCoolTime),
            EnItemType.ReturnScroll => PartLeft(UI.ReturnScrollRemainingCoolTime, UI.ReturnScrollCoolTime),
            _ => 0,
        };

        /// <summary>
        /// flEnd is a moment on the Time.Real clock, flWhole a duration. With an end at 130, a
        /// clock at 124 and a whole of 10, the result is 0.6. Once the end has passed, the clamp
        /// gives 0, and the test avoids dividing by zero.
        /// </summary>
        static float PartLeft(float flEnd, float flWhole) => flWhole > 0 ? Math.Clamp((flEnd - Time.Real) / flWhole, 0, 1) : 0;
    }
}
