/*
 * Raises the enchant level of the chosen costume, by single attempts or by a series, and shows the
 * present level, the cost and the gain of the next one. Both buttons go through
 * SendCostumeEnchant, which checks the costume, its level and the material before it sends. The
 * series is the routine EnchantAll, held in m_levelUp; it learns through m_bAnswered whether its
 * last attempt got a result. Hiding the page, choosing a costume or the end of a costume's period
 * stops the series.
 */
namespace Mrvn;

/// <summary>
/// Enchants a costume, once or repeatedly up to the highest level or until the material runs out. Each failure adds lucky points.
/// </summary>
public class CsPopupCostumeEnchant : CostumeWork
{
    const float c_flPause = .1f;

    /// <summary>
    /// The running series, or null when there is none. OnClickEnchantAll starts a series only on
    /// null, so a second click during a series does nothing.
    /// </summary>
    Routine? m_levelUp;
    /// <summary>
    /// Set to false before each attempt of a series and to true by OnEventCostumeEnchant. If it is
    /// still false after the wait, the series ends.
    /// </summary>
    bool m_bAnswered;

    protected override void InitializeUI()
    {
        GetLabel("TextPopupName").Text = Text("A151_TXT_00021");
        GetLabel("TextMaxLevel").Text = Text("A151_TXT_00026");
        GetLabel("TextLuckyPoint").Text = Text("A151_TXT_00022");
        GetLabel("ButtonClose/Text").Text = Text("A151_TXT_00025");
        Bind("ButtonEnchant", "A151_TXT_00023", () => SendCostumeEnchant());
        Get<Button>("ButtonEnchant").Repeats = true;
        Bind("ButtonEnchantAll", "A151_TXT_00024", OnClickEnchantAll);
    }

    protected override void Hidden()
    {
        base.Hidden();
        StopEnchanting();
    }

    /// <summary>
    /// The series must stop first: each attempt reads Chosen anew, so a running series would go on
    /// with the newly chosen costume and spend material on it.
    /// </summary>
    protected override void Choose(CsHeroCostume costume)
    {
        StopEnchanting();
        base.Choose(costume);
    }

    // Enchanting

    static CsCostumeEnchantLevel? LevelOf(CsHeroCostume costume) => Data.GetCostumeEnchantLevel(costume.EnchantLevel);

    /// <summary>
    /// Compares with the last entry, so the list has to run from the lowest level to the highest.
    /// With an empty list the right side is null and no costume counts as highest.
    /// </summary>
    static bool IsHighest(CsHeroCostume costume) => costume.EnchantLevel == Data.CostumeEnchantLevelList.LastOrDefault()?.EnchantLevel;

    /// <summary>
    /// The price of a step stands in the entry of the level it starts from: going from level 3 to 4
    /// is paid according to entry 3.
    /// </summary>
    static Cost CostOf(CsCostumeEnchantLevel level) =>
        Cost.Of(Data.GetItem(Config.CostumeEnchantItemId)!, level.NextLevelRequiredItemCount);

    /// <summary>Returns whether an attempt has been sent.</summary>
    bool SendCostumeEnchant()
    {
        // No costume, the highest level or a level without data ends the attempt silently; only a
        // lack of material brings a message.
        if (Chosen is not { } costume || IsHighest(costume) || LevelOf(costume) is not { } level)
            return false;
        var bCovered = CostOf(level).IsCovered;
        if (bCovered)
            Costumes.SendCostumeEnchant(costume.HeroCostumeId);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A22_TXT_02002"));
        return bCovered;
    }

    void OnClickEnchantAll() => m_levelUp ??= Run(EnchantAll());

    void StopEnchanting()
    {
        Stop(m_levelUp);
        m_levelUp = null;
    }

    /// <summary>Sends the next attempt after the answer to the last one. An error ends the series.</summary>
    IEnumerator<Wait> EnchantAll()
    {
        do
        {
            // An earlier request may still be open, for instance from the single button, so the
            // series waits before its first attempt too.
            yield return Wait.Until(() => !Costumes.WaitResponse);
            // This has to stand between the wait and the sending, or the answer to an earlier
            // request would count as the answer to this one.
            m_bAnswered = false;
            if (!SendCostumeEnchant())
                break;
            yield return Wait.Until(() => !Costumes.WaitResponse);
            yield return Wait.Seconds(c_flPause);
        }
        while (m_bAnswered);
        m_levelUp = null;
    }

    void OnEventCostumeEnchant(bool bLevelChanged)
    {
        // A failed attempt counts as an answer just like a gained level, so the series goes on
        // after bad luck.
        m_bAnswered = true;
        Hub.OnEventToastMessage(EnToastType.Normal, Text(bLevelChanged ? "A151_TXT_00034" : "A151_TXT_00035"));
    }

    /// <summary>Close if there is no costume left.</summary>
    void OnEventCostumePeriodExpired()
    {
        StopEnchanting();
        if (Chosen == null)
            Close();
    }

    // What the page shows

    [Hears("EventCostumeItemUse", "EventBagChanged")]
    protected override void Draw()
    {
        DrawCostumes();
        var costume = Chosen;
        // False without a costume and at the highest level; the two cases differ below in that
        // only the highest level shows TextMaxLevel.
        var bOpen = costume != null && !IsHighest(costume);
        foreach (var strPart in (ReadOnlySpan<string>)["EnchantFrame/Image", "EnchantFrame/ItemSlot", "TextLuckyPoint", "EnchantAttrList"])
            Get<Node>(strPart).Active = bOpen;
        foreach (var strPart in (ReadOnlySpan<string>)["EnchantFrame/ItemSlotCostume", "EnchantLevelList"])
            Get<Node>(strPart).Active = costume != null;
        Get<Node>("TextMaxLevel").Active = costume != null && !bOpen;
        UI.DisplayButtonInteractable(Get<Button>("ButtonEnchant"), bOpen);
        UI.DisplayButtonInteractable(Get<Button>("ButtonEnchantAll"), bOpen);
        if (costume == null)
            return;
        Get<Button>("ButtonEnchant").Meaning = costume.EnchantLevel; // the next level may cost more
        var thing = new CsPopupItemInfo.Costume(costume);
        thing.DrawSlot(Get<Node>("EnchantFrame/ItemSlotCostume"));
        GetLabel("EnchantFrame/ItemSlotCostume/TextItemName").Text = thing.AsItem is { } item ? NameOf(item) : "";
        UI.UpdateEnchantLevelIcon(Get<Node>("EnchantLevelList"), costume.EnchantLevel);
        if (bOpen && LevelOf(costume) is { } level)
            DrawNext(costume, level);
    }

    void DrawNext(CsHeroCostume costume, CsCostumeEnchantLevel level)
    {
        var (cost, slot) = (CostOf(level), Get<Node>("EnchantFrame/ItemSlot"));
        UI.DisplayItem(slot, cost.Item!, true, (int)cost.Have);
        GetLabel(slot, "TextItemName").Text = NameOf(cost.Item!);
        var count = GetLabel(slot, "Item/TextCount");
        (count.Text, count.Color) = (Text("INPUT_SLASH", cost.Have, cost.Need), cost.IsCovered ? UI.ColorWhite : UI.ColorRed);
        var luck = Get<Slider>("TextLuckyPoint/SliderLuckyPoint");
        (luck.Max, luck.Value) = (level.NextLevelMaxLuckyValue, costume.LuckyValue);
        var next = Data.GetCostumeEnchantLevelAttrList(costume.HeroCostumeId, costume.EnchantLevel + 1);
        Rows.Fill(
            Get<Node>("EnchantAttrList"),
            Data.GetCostumeEnchantLevelAttrList(costume.HeroCostumeId, costume.EnchantLevel).OrderBy(attr => attr.Attr.AttrId),
            (row, attr) =>
        {
            GetLabel(row, "TextAttrName").Text = attr.Attr.Name;
            GetLabel(row, "TextAttrValue").Text = attr.AttrValue.Value.ToString("#,##0");
            // An attribute that the next level does not list keeps its present value, so its
            // increase shows as 0. With 120 now and 150 next, the row shows 120 and 30.
            var nNext = next.Find(other => other.Attr == attr.Attr)?.AttrValue.Value ?? attr.AttrValue.Value;
            GetLabel(row, "TextIncAttrValue").Text = (nNext - attr.AttrValue.Value).ToString("#,##0");
        });
    }

    static string NameOf(CsItem item) => $"<color={item.ItemGrade.ColorCode}>{item.Name}</color>";

    protected override void DrawInfo(Node info, CsHeroCostume costume)
    {
        info.Get("CostumeTime").Active = false;
        UI.UpdateEnchantLevelIcon(info.Get("CostumeLevelList"), costume.EnchantLevel);
    }
}
