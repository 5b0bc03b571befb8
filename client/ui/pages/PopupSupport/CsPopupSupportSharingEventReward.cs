/*
 * Fills the page that invites friends by a link and shows what the inviter and the invited friend
 * receive. InitializeUI sets the fixed texts and binds the button to the link request; Draw reads
 * the current sharing event and passes its two reward lists to DrawRewards. The event isn't stored
 * here: it is looked up again whenever Draw runs.
 */
namespace Mrvn;

/// <summary>An invitation link for friends, and the rewards for both sides when somebody uses it.</summary>
public class CsPopupSupportSharingEventReward : CsPopupSub
{
    /// <summary>
    /// Values of RewardRange. c_nBoth passes both tests in Draw, so 1 shows two frames, while 2 or
    /// 3 shows one.
    /// </summary>
    const int c_nBoth = 1, c_nSenderOnly = 2, c_nReceiverOnly = 3;

    Template m_goItemSlot;

    protected override void InitializeUI()
    {
        GetLabel("TextDescriptionBottom").Text = Text(
            CsSharingEventManager.IsServerOnlyHere ? "A166_TXT_HERE" : "A166_TXT_00005"
        );
        GetLabel("ButtonSharing/TextSharing").Text = Text("A166_BTN_00002");
        Bind(Get<Button>("ButtonSharing"), CsSharingEventManager.Instance.RequestFirebaseDynamicLink);
    }

    protected override void Draw()
    {
        // Without a current event the page keeps the texts and frames it had before.
        if (Data.GetCurrentSharingEvent() is not { } sharing)
            return;
        GetLabel("ImageBackground/TextContent").Text = sharing.Description1;
        GetLabel("ImageBackground/FrameDescription/TextDescription").Text = sharing.Description2;
        // The text has a placeholder for the number of friends who have joined, but the server never sends it.
        DrawRewards(
            "ImageFrameSharingReward",
            sharing.RewardRange is c_nBoth or c_nSenderOnly,
            Text("A166_TXT_00001"),
            string.Format(Text("A166_TXT_00002"), 0),
            sharing.SharingEventSenderRewardList.Select(reward => (reward.Item, reward.ItemOwned, reward.ItemCount)));
        DrawRewards(
            "ImageFrameAcceptanceReward",
            sharing.RewardRange is c_nBoth or c_nReceiverOnly,
            Text("A166_TXT_00003"),
            Text("A166_TXT_00004"),
            sharing.SharingEventReceiverRewardList.Select(reward => (reward.Item, reward.ItemOwned, reward.ItemCount)));
    }

    void DrawRewards(
        string strFrame,
        bool bGiven,
        string strTitle,
        string strDescription,
        IEnumerable<(CsItem Item, bool Owned, int Count)> rewards
    )
    {
        // When this side gets nothing the frame is hidden, but its texts and rows are filled all
        // the same, so the list has to be readable in that case too.
        var frame = Get<Node>("ImageBackground/FrameReward/" + strFrame);
        frame.Active = bGiven;
        GetLabel(frame, "TextTitle").Text = strTitle;
        GetLabel(frame, "TextDescription").Text = strDescription;
        Rows.Fill(frame.Get("FrameLayout"), m_goItemSlot, rewards, (slot, reward) =>
            UI.DisplayItem(slot, reward.Item, reward.Owned, reward.Count)
        );
    }
}
