/*
 * Fills the common item slot with items, goods, mounts, creatures and cards, and holds the helpers
 * that the gear slots use too. A display method first calls Begin or InitializeItemSlot, which
 * prepares fonts and arrow sprites and hides the red mark, and then sets the icon, labels, grade
 * frame and size. The small reward slot has a simpler layout and skips that step. A slot node can
 * be filled again with something else, so each method also hides or empties the parts it doesn't
 * use.
 */
namespace Mrvn;

public enum EnItemSlotSize { Medium, Small, Large }

// The slots in which every page shows items; see GUI/Common/ItemSlot.
public partial class CsUIData
{
    const string c_strItems = "GUI/Items/", c_strCommon = "GUI/Common/";

    static readonly Color s_colorEnchantLevel = Color.Of(175, 213, 122), s_colorSubGearLevel = Color.Of(144, 167, 242);

    /// <summary>
    /// Both sprites are loaded by the first InitializeItemSlot and then shared by all slots.
    /// SetArrow reads them, so it must run after that.
    /// </summary>
    [As(null)] Sprite? m_spriteUpArrow;
    [As(null)] Sprite? m_spriteDownArrow;

    /// <summary>
    /// The hero's data must be loaded before a slot is compared with it; the null check is only
    /// suppressed here.
    /// </summary>
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    public void InitializeItemSlot(Node trSlot)
    {
        m_spriteUpArrow ??= LoadAsset<Sprite>(c_strItems + "ico_up");
        m_spriteDownArrow ??= LoadAsset<Sprite>(c_strItems + "ico_down");
        SetFont(trSlot.Get<Label>("Gear/TextLevel"));
        SetFont(trSlot.Get<Label>("Item/TextCount"));
        Show(trSlot, "ImageRed", false);
    }

    static void Show(Node trSlot, string strChild, bool bShow) => trSlot.Get(strChild).Active = bShow;

    /// <summary>
    /// Exactly one of the groups "Gear" and "Item" is shown, and both are set each time because the
    /// slot may have held the other kind before. Runs before the other setters, as it hides
    /// ImageRed.
    /// </summary>
    void Begin(Node trSlot, string? strName, bool bIsGear, bool bOwned)
    {
        InitializeItemSlot(trSlot);
        Tip.On(trSlot).Text = strName ?? "";
        Show(trSlot, "Gear", bIsGear);
        Show(trSlot, "Item", !bIsGear);
        Show(trSlot, "ImageOwn", bOwned);
    }

    void SetIcon(Node trSlot, string strLocation) => SetImage(trSlot.Get("ImageIcon"), strLocation);

    /// <summary>The frame shows the grade.</summary>
    void SetGrade(Node trSlot, int nGrade) => SetImage(trSlot.Get("ImageFrameRank"), $"{c_strItems}frm_rank{nGrade:00}");

    /// <summary>
    /// Without a colour the label keeps the one it has, which is enough when the text is only being
    /// cleared.
    /// </summary>
    static void SetLabel(Node trSlot, string strLabel, string strText, Color? color = null)
    {
        var label = trSlot.Get<Label>(strLabel);
        label.Text = strText;
        if (color != null)
            label.Color = color;
    }

    /// <summary>
    /// The size is a scale of the whole slot, set outright and not multiplied, so repeated calls
    /// don't add up. A value outside the enum leaves the scale alone.
    /// </summary>
    static void SetSize(Node trSlot, EnItemSlotSize itemSlotSize) => trSlot.LocalScale = itemSlotSize switch
    {
        EnItemSlotSize.Medium => new(1),
        EnItemSlotSize.Small => new(.64f),
        EnItemSlotSize.Large => new(1.27f),
        _ => trSlot.LocalScale,
    };

    /// <summary>Shows whether the gear is better or worse than what the hero wears in that slot; no arrow if they are equal.</summary>
    void SetArrow(Node trSlot, long lDifference)
    {
        // Only the sign matters, so callers may pass 1 for "better". Sprite and colour are left
        // untouched while the arrow is hidden.
        var arrow = trSlot.Get<Image>("Gear/ImageBattlePower");
        arrow.Node.Active = lDifference != 0;
        if (lDifference != 0)
            (arrow.Sprite, arrow.Color) = lDifference > 0 ? (m_spriteUpArrow, ColorGreen) : (m_spriteDownArrow, ColorRed);
    }

    static string Text(string strKey, params ReadOnlySpan<object?> values) => CsConfiguration.Instance.GetString(strKey, values);

    // Items

    public void DisplayItemSlot(
        Node trSlot,
        CsInventoryObjectItem csItem,
        bool bIsMine = true,
        EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium,
        bool bDisplayRecommend = true
    ) => DisplayItemSlot(trSlot, csItem.Item, csItem.Owned, csItem.Count, bIsMine, itemSlotSize, bDisplayRecommend);

    public void DisplayItemSlot(
        Node trSlot,
        CsItem? csItem,
        bool bOwned,
        int nCount,
        bool bIsMine = true,
        EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium,
        bool bDisplayRecommend = true
    )
    {
        Begin(trSlot, csItem?.Name, bIsGear: false, bOwned);
        SetIcon(trSlot, IconOf(csItem));
        // A count of 0 shows no number; larger ones are grouped by thousands, 1234 as "1,234"
        // where the culture uses commas.
        SetLabel(trSlot, "Item/TextCount", nCount == 0 ? "" : nCount.ToString("#,##0"), ColorWhite);
        // Only items that can be used are marked when the hero's level doesn't fit. A null item
        // matches neither type, so FitsLevel isn't reached with null.
        Show(trSlot, "ImageRed", csItem?.UsingType is EnUsingType.OnlyOne or EnUsingType.Multiple && !ItemUse.FitsLevel(csItem));
        // The null check comes before IsRecommended, which reads the item without checking it.
        Show(trSlot, "Item/ImageNotice", bDisplayRecommend && bIsMine && csItem != null && IsRecommended(csItem));
        SetGrade(trSlot, csItem?.Grade ?? 0);
        SetSize(trSlot, itemSlotSize);
    }

    /// <summary>An item slot that opens the item's details when clicked. Empty if the game data has no such item.</summary>
    public void DisplayItem(Node trSlot, CsItem? csItem, bool bOwned, int nCount, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium)
    {
        // The recommendation mark stays hidden here because bDisplayRecommend is false, whatever
        // is passed for bIsMine.
        DisplayItemSlot(trSlot, csItem, bOwned, nCount, csItem?.UsingRecommendationEnabled == true, itemSlotSize, bDisplayRecommend: false);
        TellMore(trSlot, csItem);
    }

    /// <summary>
    /// A null reward becomes a null item with count 0, which draws an empty slot that opens
    /// nothing.
    /// </summary>
    public void DisplayItem(Node trSlot, CsItemReward? reward, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium) =>
        DisplayItem(trSlot, reward?.Item, reward?.ItemOwned == true, reward?.ItemCount ?? 0, itemSlotSize);

    /// <summary>
    /// Without an item the handler is null, so there are no details to open.
    /// </summary>
    void TellMore(Node trSlot, CsItem? csItem) =>
        trSlot.Get<Button>().Clicked.Set(csItem == null ? null : () => OnClickItemInfo(csItem), PlayButtonSound);

    // All titles share one icon; wings use the icon of the wing they give.
    static string IconOf(CsItem? csItem) => csItem?.EnItemType switch
    {
        EnItemType.Wing => $"{c_strItems}wing_{csItem.Value1}",
        EnItemType.Title => $"{c_strItems}item_{(int)EnItemType.Title}",
        _ => c_strItems + csItem?.Image,
    };

    /// <summary>
    /// Experience potions are recommended only until the day's uses equal the maximum of the hero's
    /// VIP level.
    /// </summary>
    static bool IsRecommended(CsItem csItem) => csItem.UsingRecommendationEnabled && ItemUse.FitsLevel(csItem) && !ItemUse.IsOwned(csItem)
        && (csItem.EnItemType != EnItemType.ExpPotion || MyHero.ExpPotionDailyUseCount != MyHero.VipLevel.ExpPotionUseMaxCount);

    /// <summary>The small slot for rewards. Clicking it opens the item's details.</summary>
    public void DisplaySmallItemSlot(Node trSlot, CsItem? csItem, bool bOwned, int nCount)
    {
        // This slot has a single label, "Text", and no "Gear" or "Item" groups, so Begin can't be
        // used and the font is set here.
        Tip.On(trSlot).Text = csItem?.Name ?? "";
        SetGrade(trSlot, csItem?.Grade ?? 0);
        Show(trSlot, "ImageOwn", bOwned);
        SetIcon(trSlot, c_strItems + csItem?.Image);
        SetFont(trSlot.Get<Label>("Text"));
        SetLabel(trSlot, "Text", nCount == 0 ? "" : nCount.ToString("#,##0"), ColorWhite);
        TellMore(trSlot, csItem);
    }

    // Mounts, creatures and their cards

    public void DisplayMount(Node trSlot, CsMount csMount, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium) =>
        DisplayPlain(trSlot, csMount.Name, $"{c_strCommon}mount_{csMount.MountId}_1", itemSlotSize);

    /// <summary>
    /// The icon depends only on the grade, so cards of one grade look alike here; the overload with
    /// bDim shows the card's own picture.
    /// </summary>
    public void DisplayCreatureCard(Node trSlot, CsCreatureCard csCreatureCard, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium) =>
        DisplayPlain(trSlot, csCreatureCard.Name, $"{c_strCommon}ico_card_{csCreatureCard.CreatureCardGrade.Grade}", itemSlotSize);

    /// <summary>Gold and other currencies, which aren't kept in the bag.</summary>
    public void DisplayGoods(Node trSlot, Cost cost)
    {
        DisplayPlain(trSlot, cost.Name, cost.Icon, EnItemSlotSize.Medium);
        // Goods have no details to open, so a click handler left from an item shown here before
        // must go.
        trSlot.Get<Button>().Clicked.Clear();
    }

    /// <summary>
    /// For things without count, owner or grade of their own: the count is emptied and the frame is
    /// fixed at grade 1.
    /// </summary>
    void DisplayPlain(Node trSlot, string strName, string strIcon, EnItemSlotSize itemSlotSize)
    {
        Begin(trSlot, strName, bIsGear: false, bOwned: false);
        SetIcon(trSlot, strIcon);
        SetLabel(trSlot, "Item/TextCount", "");
        Show(trSlot, "Item/ImageNotice", false);
        SetGrade(trSlot, 1);
        SetSize(trSlot, itemSlotSize);
    }

    /// <summary>Shows the card's own picture.</summary>
    public void DisplayItemSlot(Node trSlot, CsCreatureCard csCreatureCard, bool bDim, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium)
    {
        // Begin would show one of the groups "Gear" and "Item", but a card needs both hidden, and
        // its picture goes into ImageCard in place of ImageIcon.
        InitializeItemSlot(trSlot);
        Tip.On(trSlot).Text = csCreatureCard.Name;
        foreach (var strChild in (ReadOnlySpan<string>)["Gear", "Item", "ImageOwn", "ImageIcon"])
            Show(trSlot, strChild, false);
        // The cooldown overlay serves to dim the card. Fill is set to 1 so that it covers the
        // whole picture.
        Show(trSlot, "ImageCooltime", bDim);
        if (bDim)
            trSlot.Get<Image>("ImageCooltime").Fill = 1;
        SetImage(trSlot.Get("ImageCard"), $"GUI/Card/card_{csCreatureCard.CreatureCardId}");
        Show(trSlot, "ImageCard", true);
        SetGrade(trSlot, csCreatureCard.CreatureCardGrade.Grade);
        SetSize(trSlot, itemSlotSize);
    }

    /// <summary>
    /// Accepts null and then shows an empty name and the frame of grade 0. It leaves the scale as
    /// it is, so a slot filled before at another size keeps that size.
    /// </summary>
    public void DisplayCreature(Node trSlot, CsCreature csCreature)
    {
        InitializeItemSlot(trSlot);
        Tip.On(trSlot).Text = csCreature?.CreatureCharacter?.Name ?? "";
        SetGrade(trSlot, csCreature?.CreatureGrade?.Grade ?? 0);
        SetIcon(trSlot, c_strItems + csCreature?.CreatureCharacter?.ImageName);
        // Hides the parts that other uses of the slot may have left visible, such as the card
        // picture or the dimming.
        foreach (
            var strChild in (ReadOnlySpan<string>)
                ["ImageOwn", "Gear", "Item", "ImageCard", "ImageRed", "ImageCooltime", "ImageCheck", "ImageDim"]
        )
            Show(trSlot, strChild, false);
    }
}
