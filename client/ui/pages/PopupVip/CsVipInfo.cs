/*
 * Lists the VIP levels, shows the rewards and benefits of the selected one and lets the hero
 * collect its reward. The selected level is the only state: InitializeUI sets it, Choose changes
 * it and redraws, and both Draw and the receive button read it. DrawRoad needs nothing but a node
 * with the expected children, so other pages can use it too.
 */
namespace Mrvn;

/// <summary>The VIP page: the hero's progress, all VIP levels, and the benefits of the selected one.</summary>
public class CsVipInfo : CsPopupSub
{
    const string c_strHead = "ImageTopBackground/", c_strLevel = "ImageRightBackground/";

    Template m_goToggleVip;
    Template m_goTextVip;
    int m_nSelectVipLevel;

    protected override void InitializeUI()
    {
        // Starts at the hero's own level, but not below the first in the list: level 0 with a list
        // that begins at 1 selects 1.
        m_nSelectVipLevel = Math.Max(MyHero.VipLevel.VipLevel, Data.VipLevelList.FirstOrDefault()?.VipLevel ?? 0);
        Bind(c_strHead + "ButtonDiaCharge", "A54_BTN_00001", OnClickDiaCharge);
        Bind(c_strLevel + "ButtonReceive", "A54_BTN_00002", OnClickReceive);
        GetLabel(c_strLevel + "TextReceived").Text = Text("A37_TXT_00003");
    }

    [Hears("EventVipLevelRewardReceive")]
    protected override void Draw()
    {
        DrawRoad(Get<Node>(c_strHead + "VipInfo"));
        Rows.Fill(
            Get<Node>("ImageLeftBackground/Scroll View/Viewport/Content"),
            m_goToggleVip,
            Data.VipLevelList,
            DrawLevel,
            Data.GetVipLevel(m_nSelectVipLevel),
            Choose
        );
        if (Data.GetVipLevel(m_nSelectVipLevel) is { } level)
            DisplayVipInfo(level);
    }

    public static void DrawRoad(Node vip)
    {
        var road = VipRoad.Now;
        GetLabel(vip, "TextVip").Text = Text("A54_TXT_01002", road.Level);
        road.Draw(vip.Get<Slider>("SliderVipGuage"), GetLabel(vip, "SliderVipGuage/Text"));
        vip.Get("ImageDia").Active = road.HasNext;
        // Names the next level, which doesn't exist at the top; the text sits inside ImageDia,
        // which is hidden then.
        GetLabel(vip, "ImageDia/Text").Text = Text("A54_TXT_01003", road.Missing, road.Level + 1);
    }

    static void DrawLevel(Node toggle, CsVipLevel level)
    {
        GetLabel(toggle, "Text").Text = Text("A54_TXT_01001", level.VipLevel);
        toggle.Get("ImageNotice").Active = MyHero.CheckVipRewardReceivable(level.VipLevel);
    }

    void Choose(CsVipLevel level)
    {
        m_nSelectVipLevel = level.VipLevel;
        Redraw();
    }

    void DisplayVipInfo(CsVipLevel level)
    {
        Rows.Fill(Get<Node>(c_strLevel + "ItemList"), level.VipLevelRewardList.Select(reward => reward.ItemReward),
            (slot, reward) => UI.DisplayItem(slot, reward));
        var bReceived = MyHero.ReceivedVipLevelRewardList.Contains(level.VipLevel);
        var button = Get<Button>(c_strLevel + "ButtonReceive");
        // Level 0 has neither button nor received mark; other levels show exactly one of them. A
        // level still ahead keeps a disabled button, such as level 5 for a hero at 3.
        button.Node.Active = level.VipLevel != 0 && !bReceived;
        UI.DisplayButtonInteractable(button, MyHero.VipLevel.VipLevel >= level.VipLevel);
        Get<Node>(c_strLevel + "TextReceived").Active = level.VipLevel != 0 && bReceived;
        // The benefits are one string split at commas, so a benefit can't contain a comma itself.
        // "a, b" gives two rows; an empty description gives one blank row.
        Rows.Fill(Get<Node>(c_strLevel + "Scroll View/Viewport/Content"), m_goTextVip, level.Description.Split(','), (line, strText) =>
            GetLabel(line, "Text").Text = strText.Trim()
        );
    }

    void OnClickReceive()
    {
        if (MyHero.CheckVipRewardReceivable(m_nSelectVipLevel))
            CsCommandEventManager.Instance.SendVipLevelRewardReceive(m_nSelectVipLevel);
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("PUBLIC_PREPARING"));
    }

    static void OnClickDiaCharge()
    {
        // Close first: closing all popups after opening the charging page would close that one
        // too.
        Hub.OnEventCloseAllPopup();
        Hub.OnEventOpenPopupCharging(false);
    }
}
