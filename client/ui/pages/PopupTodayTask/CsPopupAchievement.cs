/*
 * Shows a block of four activity rewards with a points slider, and sends the claim for the next
 * one due. The last claimed number, kept in MyHero, drives the page: FirstNo derives the block
 * from it, and DrawBox the look and the click action of each box. A claim changes nothing here
 * until its event runs Draw again. The window with a reward's contents sits inside
 * ButtonPopupClose, so switching that node on or off shows or hides it.
 */
namespace Mrvn;

/// <summary>
/// Rewards for daily activity points, shown four at a time and claimed in order. Clicking one that isn't available yet shows its contents.
/// </summary>
public class CsPopupAchievement : CsPopupSub
{
    const int c_nBoxes = 4, c_nPointsOfBlock = 100;

    /// <summary>
    /// Reward numbers start at 1 and are claimed in order, so this is also how many have been
    /// claimed. With 12 rewards, FirstNo is 1 for 0 to 3 claimed, 5 for 4 to 7, and 9 from 8 on,
    /// even at 12.
    /// </summary>
    static int Taken => MyHero.ReceivedAchievementRewardNo;

    /// <summary>The first of the four rewards on display. After the last one has been claimed, the last four stay.</summary>
    static int FirstNo => Math.Min(Taken, Data.AchievementRewardList.Count - 1) / c_nBoxes * c_nBoxes + 1;

    protected override void InitializeUI()
    {
        GetLabel("AchievementFrame/TextAchievement").Text = Text("A50_TXT_00002");
        Get<Slider>("AchievementFrame/SliderAchievement").Max = c_nPointsOfBlock;
        Bind(Get<Button>("ButtonPopupClose"), HideReward);
        EscapeKey.Closes(Get<Node>("ButtonPopupClose"), HideReward);
    }

    void HideReward() => Get<Node>("ButtonPopupClose").Active = false;

    [Hears("EventAchievementRewardReceive", "EventTodayTaskUpdated", "EventTaskConsignmentStart", "EventDateChanged")]
    protected override void Draw()
    {
        GetLabel("AchievementFrame/TextAchievementPoint").Text = MyHero.AchievementDailyPoint.ToString("#,##0");
        // The slider covers the points of the block on display, assuming 100 for each block before
        // it. With FirstNo 5, 5 / 4 gives 1, so 130 points show as 30. Points outside the block
        // are clamped to its ends.
        Get<Slider>("AchievementFrame/SliderAchievement").Value = Taken >= Data.AchievementRewardList.Count ? c_nPointsOfBlock
            : Math.Clamp(MyHero.AchievementDailyPoint - FirstNo / c_nBoxes * c_nPointsOfBlock, 0, c_nPointsOfBlock);
        for (var i = 0; i < c_nBoxes; i++)
            DrawBox(Get<Button>($"AchievementFrame/ButtonRewardList/ButtonRewardItem{i}"), i);
    }

    void DrawBox(Button box, int nIndex)
    {
        // The last block may be incomplete: with 10 rewards, numbers 11 and 12 give null and their
        // boxes are hidden.
        var reward = Data.GetAchievementReward(FirstNo + nIndex);
        box.Node.Active = reward != null;
        if (reward == null)
            return;
        var bTaken = reward.RewardNo <= Taken;
        // Enough points aren't sufficient: the reward must also be the one right after the last
        // claimed.
        var bReady = reward.RewardNo == Taken + 1 && MyHero.AchievementDailyPoint >= reward.RequiredAchievementPoint;
        UI.SetImage(box.Node, $"GUI/Common/ico_gift0{(bTaken ? 3 : bReady ? 2 : 1)}");
        GetLabel(box.Node, "Text").Text = reward.RequiredAchievementPoint.ToString("#,##0");
        // A box that isn't ready stays clickable, because the click shows its contents.
        box.Interactable = !bTaken;
        Bind(box, () =>
        {
            if (bReady)
                CsCommandEventManager.Instance.SendAchievementRewardReceive(MyHero.ReceivedAchievementRewardDate, reward.RewardNo);
            else
                UpdateRewardItemPopup(reward, nIndex);
        });
    }

    /// <summary>Opens above the reward that was clicked.</summary>
    void UpdateRewardItemPopup(CsAchievementReward reward, int nIndex)
    {
        var window = Get<Node>("ButtonPopupClose/ImageBackground");
        GetLabel(window, "TextName").Text = Text("A50_TXT_01004", reward.RequiredAchievementPoint);
        // Moves the window sideways to the clicked box and keeps its own height.
        window.Rect.Position = new(
            Get<Node>($"AchievementFrame/ButtonRewardList/ButtonRewardItem{nIndex}").Rect.Position.X,
            window.Rect.Position.Y
        );
        // Goes through the cells of the layout until one is missing, hiding those without an
        // entry. The assignment in the condition also guards the index used below.
        for (var i = 0; window.Find($"RewardItemGrid{i}") is { } grid; i++)
            if (grid.Active = i < reward.AchievementRewardEntryList.Count)
            {
                var item = reward.AchievementRewardEntryList[i].ItemReward;
                UI.DisplayItem(grid.Get("ItemSlot"), item);
                GetLabel(grid, "TextItemName").Text = item.Item.Name;
            }
        Get<Node>("ButtonPopupClose").Active = true;
    }
}
