/*
 * Shows the blessing quests of both sides, with bOwner telling the shared methods which side they
 * serve: true for blessings given, false for those received. Draw refills both lists every second,
 * which keeps the remaining times running, and again on quest and friend events. A finished quest
 * can be claimed in its own row, or together with the others through a popup that adds up the
 * rewards. That popup is filled when it opens, and closes after a claim is sent or when the page
 * is hidden.
 */
namespace Mrvn;

/// <summary>Level blessings in progress: on the left those the hero has given, on the right those he has received.</summary>
public class CsPopupFriendBless : CsPopupSub
{
    const int c_nOneToOne = (int)EnChattingType.OneToOne;

    Template m_goProspectQuestItem;

    static CsBlessingQuestManager Manager => CsBlessingQuestManager.Instance;

    protected override object[] Sources => [Hub, Manager, CsFriendManager.Instance];

    protected override void InitializeUI()
    {
        BindSide("FrameLeft", "A108_TXT_00004", "A108_TXT_00006", "A108_TXT_00008", true);
        BindSide("FrameRight", "A108_TXT_00005", "A108_TXT_00007", "A108_TXT_01017", false);
        GetLabel("FrameLeft/FrameBottom/TextContent").Text = Text("A108_TXT_00017");
        GetLabel("PopupFriendBlessReward/ImageBackground/TextTitle").Text = Text("A108_TXT_02002");
        GetLabel("PopupFriendBlessReward/ImageBackground/ButtonReceiveAll/TextReceiveAll").Text = Text("A108_BTN_ALL");
        Bind(Get<Button>("PopupFriendBlessReward"), ClosePopupReceiveAll);
        // Gives the escape key the same effect as a click on the popup's own button, so that both
        // end in one method.
        EscapeKey.Closes(Get<Node>("PopupFriendBlessReward"), ClosePopupReceiveAll);
    }

    void BindSide(string strSide, string strTitle, string strNobody, string strBottom, bool bOwner)
    {
        GetLabel(strSide + "/ImageTitle/TextTitle").Text = Text(strTitle);
        GetLabel(strSide + "/FrameList/Viewport/TextNoUser").Text = Text(strNobody);
        GetLabel(strSide + "/FrameBottom/TextTitle").Text = Text(strBottom);
        // Both sides open the same popup; the captured bOwner decides whose rewards it lists and
        // which request it sends.
        Bind(Get<Button>(strSide + "/FrameBottom/ButtonReceive"), () => OpenPopupReceiveAll(bOwner));
    }

    static List<CsHeroProspectQuest> ListOf(bool bOwner) =>
        bOwner ? Manager.HeroProspectQuestOwnerList : Manager.HeroProspectQuestTargetList;

    protected override void EverySecond() => Redraw();

    [Hears(
        "EventOwnerProspectQuestRewardReceive",
        "EventOwnerProspectQuestRewardReceiveAll",
        "EventTargetProspectQuestRewardReceive",
        "EventTargetProspectQuestRewardReceiveAll",
        "EventOwnerProspectQuestCompleted",
        "EventOwnerProspectQuestFailed",
        "EventOwnerProspectQuestTargetLevelUpdated",
        "EventTargetProspectQuestStarted",
        "EventTargetProspectQuestCompleted",
        "EventTargetProspectQuestFailed", "EventFriendApplicationAccepted")]
    protected override void Draw()
    {
        DrawSide(Get<Node>("FrameLeft"), true);
        DrawSide(Get<Node>("FrameRight"), false);
        // DefaultIfEmpty supplies one default value when nobody has blessed the hero, as Max over
        // an empty list of plain numbers would throw. For levels of 30, 50 and 40 the text names
        // 50.
        GetLabel("FrameRight/FrameBottom/TextContent").Text = Text(
            "A108_TXT_01031",
            ListOf(false).Select(quest => quest.BlessingTargetLevel.ProspectQuestObjectiveLevel).DefaultIfEmpty().Max()
        );
    }

    void DrawSide(Node side, bool bOwner)
    {
        var list = ListOf(bOwner);
        // One finished quest is enough to swap the picture at the bottom for the claim button:
        // with three quests of which one is completed, the button shows.
        var bAny = list.Exists(quest => quest.IsCompleted);
        Rows.Fill(side.Get("FrameList/Viewport/Content"), m_goProspectQuestItem, list, (row, quest) => DrawWish(row, quest, bOwner));
        side.Get("FrameList/Viewport/TextNoUser").Active = list.Count == 0;
        // The whole bottom part disappears with an empty list, so what is set inside it matters
        // only while there are quests.
        side.Get("FrameBottom").Active = list.Count > 0;
        side.Get("FrameBottom/ImageReceived").Active = false;
        (side.Get("FrameBottom/ImageNonReceived").Active, side.Get("FrameBottom/ButtonReceive").Active) = (!bAny, bAny);
        GetLabel(side, "FrameBottom/ButtonReceive/Text").Text = Text("A108_BTN_00034");
    }

    static void DrawWish(Node row, CsHeroProspectQuest quest, bool bOwner)
    {
        // The row names the other hero: the one blessed when the player is the owner, otherwise
        // the one who gave the blessing.
        var (job, nLevel, strName) = bOwner
            ? (quest.TargetJob, quest.TargetLevel, quest.TargetName)
            : (quest.OwnerJob, quest.OwnerLevel, quest.OwnerName);
        UI.SetImage(row.Get("ImageIcon"), $"GUI/Common/ico_small_emblem_off_{job?.JobId}");
        (row.Get("FrameOwnerProspect").Active, row.Get("FrameTargetProspect").Active) = (bOwner, !bOwner);
        // The template has a frame for each side with largely the same child names, so everything
        // below goes through this one variable.
        var frame = row.Get(bOwner ? "FrameOwnerProspect" : "FrameTargetProspect");
        GetLabel(frame, "TextUserName").Text = Text(bOwner ? "A108_TXT_01014" : "A108_TXT_01016", nLevel, strName);
        frame.Get("TextTarget").Active = bOwner;
        GetLabel(frame, "TextTarget").Text = Text("A108_TXT_01029", quest.BlessingTargetLevel.ProspectQuestObjectiveLevel);
        GetLabel(frame, "RemainingTime/TextRemainingTime").Text = Text("A108_TXT_00016");
        GetLabel(frame, "RemainingTime/TextTime").Text = Times.Clock(quest.RemainingTime);
        GetLabel(frame, "RemainingTime/TextFinish").Text = Text("A108_TXT_00018");
        // Clock and finish mark exclude each other. The claim button goes with the finish mark, so
        // an unfinished quest offers no claim.
        frame.Get("RemainingTime/TextRemainingTime").Active = frame.Get("RemainingTime/TextTime").Active = !quest.IsCompleted;
        frame.Get("RemainingTime/TextFinish").Active = frame.Get("ButtonReceive").Active = quest.IsCompleted;
        GetLabel(frame, "ButtonReceive/TextReceive").Text = Text("A108_BTN_00034");

        var first = frame.Get<Button>(bOwner ? "ButtonBless" : "ButtonAddFriend");
        // Cheering is possible until the quest is completed. On the received side the button
        // offers friendship instead, and is hidden if the giver is a friend already; that is why
        // Draw also hears the accepted application.
        first.Node.Active = !quest.IsCompleted && (bOwner || CsFriendManager.Instance.GetFriend(quest.OwnerId) == null);
        GetLabel(first.Node, bOwner ? "TextBless" : "TextAddFriend").Text = Text(bOwner ? "A108_BTN_00024" : "A108_BTN_00025");
        if (bOwner)
        {
            Bind(first, () =>
                CsCommandEventManager.Instance.SendChattingMessageSend(c_nOneToOne, [Text("A108_TXT_CHEER")], null, quest.TargetId)
            );
            Bind(frame.Get<Button>("ButtonReceive"), () => Manager.SendOwnerProspectQuestRewardReceive(quest.InstanceId));
        }
        else
        {
            Bind(first, () => CsFriendManager.Instance.Befriend(quest.OwnerId));
            Bind(frame.Get<Button>("ButtonReceive"), () => Manager.SendTargetProspectQuestRewardReceive(quest.InstanceId));
        }
    }

    // Claiming all at once

    void OpenPopupReceiveAll(bool bOwner)
    {
        // Only completed quests count, and their rewards are grouped by item. If one quest gives 5
        // of an item and another 3 of the same, the popup has a single slot showing 8.
        var rewards = ListOf(bOwner)
            .Where(quest => quest.IsCompleted)
            .SelectMany(quest =>
                bOwner
                    ? quest.BlessingTargetLevel.ProspectQuestOwnerRewardList.Select(reward => reward.ItemReward)
            : quest.BlessingTargetLevel.ProspectQuestTargetRewardList.Select(reward => reward.ItemReward)).GroupBy(reward => reward.Item);
        var popup = Get<Node>("PopupFriendBlessReward");
        popup.Get("ImageBackground").Rect.Position = new(bOwner ? -220 : 220, -50); // over the list it belongs to
        Rows.Fill(popup.Get("ImageBackground/FrameReward"), rewards, (slot, group) =>
            UI.DisplayItem(slot, group.Key, false, group.Sum(reward => reward.ItemCount))
        );
        // Bound anew at each opening, because one button serves both sides and has to send the
        // request for the list just opened.
        Bind(popup.Get<Button>("ImageBackground/ButtonReceiveAll"), () =>
        {
            // The popup closes only if the manager reports true for the request; otherwise it
            // stays open and the player can press again.
            if (bOwner ? Manager.SendOwnerProspectQuestRewardReceiveAll() : Manager.SendTargetProspectQuestRewardReceiveAll())
                ClosePopupReceiveAll();
        });
        popup.Active = true;
    }

    void ClosePopupReceiveAll() => Get<Node>("PopupFriendBlessReward").Active = false;

    /// <summary>
    /// The popup is part of this page, so it is switched off here; otherwise it would still be
    /// open, with old rewards, when the page is shown again.
    /// </summary>
    protected override void Hidden() => ClosePopupReceiveAll();
}
