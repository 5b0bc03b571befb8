/*
 * Offers three ways to take the same reward, priced by the hero's rest time and sized by his
 * level. The buttons only send a command; the popup stays until the answer event reaches
 * ClosePopup. Draw runs again whenever the bag changes, and closes the popup if there is no price
 * to show.
 */
namespace Mrvn;

/// <summary>Experience for the time the hero was offline: free, or more of it for gold or gems.</summary>
public class CsPopupRestReward : Page
{
    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    static CsRestRewardTime? Price => Data.GetRestRewardTime(MyHero.RestTime);

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A33_NAME_00001");
        GetLabel("ImageBackground/Text").Text = Text("A33_TXT_00001");
        Bind(Get<Button>("ImageBackground/ButtonClose"), ClosePopup);
        EscapeKey.Closes(Node, ClosePopup);
        Bind(Get<Button>("ImageBackground/RewardList/RewardFree/ButtonAccept"), Commands.SendRestRewardReceiveFree);
        Bind(Get<Button>("ImageBackground/RewardList/RewardGold/ButtonAccept"), Commands.SendRestRewardReceiveGold);
        Bind(Get<Button>("ImageBackground/RewardList/RewardDia/ButtonAccept"), Commands.SendRestRewardReceiveDia);
    }

    /// <summary>
    /// What the hero can pay may change while the popup is open, so the buttons and the amounts of
    /// gold and gems are drawn again with the bag.
    /// </summary>
    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        if (Price is not { } price)
        {
            // This destroys the node, so nothing may be drawn after it.
            ClosePopup();
            return;
        }
        var level = MyHero.JobLevel.LevelMaster;
        GetLabel("ImageBackground/TextExpValue").Text = Text("A33_TXT_01001", level.ExpReward.ToString("#,###"));
        DrawWay("RewardFree", Text("A33_TXT_00002"), level.ExpReward, Text("A33_BTN_00001"), true);
        DrawWay(
            "RewardGold",
            Text("A33_TXT_01002", Config.RestRewardGoldReceiveExpPercentage),
            level.ExpRewardByGold,
            price.RequiredGold.ToString("#,##0"),
            Cost.Gold(price.RequiredGold).IsCovered
        );
        DrawWay(
            "RewardDia",
            Text("A33_TXT_01002", Config.RestRewardDiaReceiveExpPercentage),
            level.ExpRewardByDia,
            price.RequiredDia.ToString("#,##0"),
            Cost.Gems(price.RequiredDia).IsCovered
        );
        GetLabel("ImageBackground/ImageGold/Text").Text = MyHero.Gold.ToString("#,##0");
        GetLabel("ImageBackground/ImageDia/Text").Text = MyHero.Dia.ToString("#,##0");
    }

    void DrawWay(string strWay, string strName, long lExp, string strPrice, bool bCovered)
    {
        var way = Get<Node>("ImageBackground/RewardList/" + strWay);
        GetLabel(way, "TextName").Text = strName;
        GetLabel(way, "TextExpValue").Text = lExp.ToString("#,##0");
        var button = way.Get<Button>("ButtonAccept");
        GetLabel(button.Node, "Text").Text = strPrice;
        // An offer the hero can't pay for stays visible with its price, but its button is disabled
        // and its coin half transparent.
        UI.DisplayButtonInteractable(button, bCovered);
        // Looked up with Find and checked, so a button without a coin picture is fine too.
        if (button.Node.Find<Image>("Image") is { } coin)
            coin.Color = Color.White with { A = bCovered ? 1 : .5f };
    }

    /// <summary>Hides the parent panel too, unless it still shows something else, such as the revival popup.</summary>
    [Hears("EventRestRewardReceiveFree", "EventRestRewardReceiveGold", "EventRestRewardReceiveDia")]
    void ClosePopup()
    {
        // Has to be read before the node is destroyed, because the panel is still needed
        // afterwards.
        var panel = Node.Parent!;
        // Destroyed at once, so that this popup no longer counts among the children in the next
        // line. Otherwise the panel would never be found empty.
        Node.DestroyNow();
        panel.Active = panel.Children.Length > 0;
    }
}
