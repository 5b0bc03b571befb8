/*
 * Draws the ordeal that CsOrdealQuestManager holds, with one row for each of its slots. Draw runs
 * on the manager's and the hero's events, and EverySecond runs it too so that the waiting times
 * count down. EverySecond also sends the completion of trials whose waiting time is over, using
 * m_setTried to send each just once. When no ordeal is held, Draw closes the page; a completed one
 * is handled by OnEventOrdealQuestComplete.
 */
namespace Mrvn;

/// <summary>The ordeal: its trials with progress, a button to go there and their rewards, and the reward for completing them all.</summary>
public class CsPopupOrdealQuest : Popup
{
    static readonly Color s_colorClosed = Color.Of(108, 113, 117);

    /// <summary>
    /// Trials that the page has tried to complete automatically. Each is tried only once, or a refusal would be repeated forever.
    /// </summary>
    readonly HashSet<CsOrdealQuestMission> m_setTried = [];

    static CsOrdealQuestManager Manager => CsOrdealQuestManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A120_TITLE_00001");
        Bind("ImageBackground/ButtonReceive", "A120_BTN_00002", Manager.SendOrdealQuestComplete);
    }

    [Hears("EventOrdealQuestSlotComplete", "EventOrdealQuestAccepted", "EventOrdealQuestSlotProgressCountsUpdated", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        // Both a missing ordeal and one without quest data end here, so everything below can use
        // held and quest without null checks.
        if (Manager.CsHeroOrdealQuest is not { OrdealQuest: { } quest } held)
        {
            CloseWhenDone();
            return;
        }
        // The quest's name is itself a format string that may contain a place for the required
        // level.
        GetLabel("ImageBackground/TextName").Text = string.Format(quest.Name, quest.RequiredHeroLevel);
        GetLabel("ImageBackground/TextDescription").Text = quest.Description;
        Get<Node>("ImageBackground/ItemSlot").Active = quest.AvailableRewardItem != null;
        UI.DisplayItem(Get<Node>("ImageBackground/ItemSlot"), quest.AvailableRewardItem, false, 0);
        var button = Get<Button>("ImageBackground/ButtonReceive");
        button.Interactable = Manager.RewardReceivable;
        GetLabel(button.Node, "Text").Color = Manager.RewardReceivable ? UI.ColorWhite : s_colorClosed;

        Rows.Fill(Get<Node>("ImageBackground/Content"), held.HeroOrdealQuestSlotList, (row, slot) => DrawSlot(row, slot, quest));
    }

    void DrawSlot(Node row, CsHeroOrdealQuestSlot slot, CsOrdealQuest quest)
    {
        // A slot without a mission, or a mission without an available reward, shows the reward of
        // the ordeal itself.
        var reward = slot.OrdealQuestMission?.AvailableRewardItem ?? quest.AvailableRewardItem;
        (row.Get("FrameCompleted").Active, row.Get("FrameNonCompleted").Active) = (slot.IsCompleted, !slot.IsCompleted);
        // Such a slot has only the completed frame to fill. The method must return here, since
        // everything after it reads the mission.
        if (slot.OrdealQuestMission is not { } mission)
        {
            GetLabel(row, "FrameCompleted/TextReceived").Text = Text("A120_TXT_00002");
            ShowImage(row.Get("FrameCompleted/ImageReceived"), reward == null ? null : "GUI/Items/" + reward.Image);
            return;
        }
        var open = row.Get("FrameNonCompleted");
        open.Get("ItemSlot64").Active = reward != null;
        UI.DisplaySmallItemSlot(open.Get("ItemSlot64"), reward, false, 0);
        // The target is passed as an object because it is a number for most types but a name for
        // ranks.
        GetLabel(open, "Content/TextTitle").Text = string.Format(GroupedNumbers.Instance, mission.Name, TargetOf(mission));
        open.Get("Content/RemainingTime").Active = mission.AutoCompletable;
        // The hours are taken from TotalHours, so that waits of more than a day stay right: 90000
        // seconds give 25:00:00, where Hours would give 01.
        var time = TimeSpan.FromSeconds(slot.RemainingTime);
        GetLabel(open, "Content/RemainingTime/Text").Text = Text(
            "A120_TXT_00001",
            $"{(int)time.TotalHours:00}",
            $"{time.Minutes:00}",
            $"{time.Seconds:00}"
        );
        var bar = open.Get<Slider>("Content/Progress/ProgressBar");
        (bar.Min, bar.Max, bar.Value) = (0, mission.TargetCount, slot.ProgressCount);
        GetLabel(open, "Content/Progress/Text").Text = Text("INPUT_SLASH", slot.ProgressCount, mission.TargetCount);

        open.Get("ImageReceivable").Active = open.Get("ButtonReceive").Active = slot.Receivable;
        // The reverse of the line above, so a slot offers either claiming or setting off and never
        // both.
        open.Get("ButtonStart").Active = !slot.Receivable;
        (GetLabel(open, "ButtonReceive/Text").Text, GetLabel(open, "ButtonStart/Text").Text) = (
            Text("A120_BTN_00002"),
            Text("A120_BTN_00003")
        );
        Bind(open.Get<Button>("ButtonReceive"), () => Manager.SendOrdealQuestSlotComplete(slot.Index));
        Bind(open.Get<Button>("ButtonStart"), () => Hub.OnEventStartOrdealQuestMission(mission));
    }

    /// <summary>
    /// For trials of type Rank the target count is the number of a rank, and the player is shown
    /// that rank's name. An unknown rank gives null, which is formatted as empty text.
    /// </summary>
    static object? TargetOf(CsOrdealQuestMission mission) =>
        mission.Type == (int)EnOrdealQuestMissionType.Rank ? Data.GetRank(mission.TargetCount)?.Name : mission.TargetCount;

    /// <summary>Some trials complete automatically after a waiting time.</summary>
    protected override void EverySecond()
    {
        Redraw();
        // Takes the first slot that is due, so at most one is sent each second and others follow
        // later. The pattern also rejects slots without a mission, which is why the mission can be
        // used below without a check.
        var slot = Manager.CsHeroOrdealQuest?.HeroOrdealQuestSlotList.Find(slot =>
            slot is { OrdealQuestMission.AutoCompletable: true, RemainingTime: <= 0 } && !m_setTried.Contains(slot.OrdealQuestMission)
        );
        // While another command awaits its response, the trial isn't marked as tried, so the next
        // second finds it again.
        if (slot == null || Manager.WaitResponse)
            return;
        // Marked after the check for a pending response, or a trial that was merely held up would
        // be skipped for as long as this page object exists.
        m_setTried.Add(slot.OrdealQuestMission!);
        Manager.SendOrdealQuestSlotComplete(slot.Index);
    }

    /// <summary>An ordeal that was passed can be looked at until the next one begins.</summary>
    void OnEventOrdealQuestComplete()
    {
        // If the ordeal now held isn't a completed one, the page shows it; Draw closes the page by
        // itself when there is none.
        if (Manager.CsHeroOrdealQuest is { Completed: true })
            CloseWhenDone();
        else
            Redraw();
    }
}
