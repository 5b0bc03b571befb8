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
        if (Manager.CsHeroOrdealQuest is not { Completed: false, OrdealQuest: { } quest } held)
        {
            Close();
            return;
        }
        GetLabel("ImageBackground/TextName").Text = string.Format(quest.Name, quest.RequiredHeroLevel);
        GetLabel("ImageBackground/TextDescription").Text = quest.Description;
        UI.DisplayItem(Get<Node>("ImageBackground/ItemSlot"), quest.AvailableRewardItem, false, 0);
        var button = Get<Button>("ImageBackground/ButtonReceive");
        button.Interactable = Manager.RewardReceivable;
        GetLabel(button.Node, "Text").Color = Manager.RewardReceivable ? UI.ColorWhite : s_colorClosed;

        foreach (var row in Get<Node>("ImageBackground/Content").Children)
            row.Active = false;
        foreach (var slot in held.HeroOrdealQuestSlotList)
            if (Find<Node>($"ImageBackground/Content/Slot{slot.Index}") is var row && row != null)
                DrawSlot(row, slot, quest);
    }

    void DrawSlot(Node row, CsHeroOrdealQuestSlot slot, CsOrdealQuest quest)
    {
        row.Active = true;
        (row.Get("FrameCompleted").Active, row.Get("FrameNonCompleted").Active) = (slot.IsCompleted, !slot.IsCompleted);
        if (slot.OrdealQuestMission is not { } mission)
        {
            GetLabel(row, "FrameCompleted/TextReceived").Text = Text("A120_TXT_00002");
            UI.SetImage(row.Get("FrameCompleted/ImageReceived"), "GUI/Items/" + quest.AvailableRewardItem.Image);
            return;
        }
        var open = row.Get("FrameNonCompleted");
        UI.DisplaySmallItemSlot(open.Get("ItemSlot64"), mission.AvailableRewardItem ?? quest.AvailableRewardItem, false, 0);
        GetLabel(open, "Content/TextTitle").Text = string.Format(mission.Name, TargetOf(mission));
        open.Get("Content/RemainingTime").Active = mission.AutoCompletable;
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
        open.Get("ButtonStart").Active = !slot.Receivable;
        (GetLabel(open, "ButtonReceive/Text").Text, GetLabel(open, "ButtonStart/Text").Text) = (
            Text("A120_BTN_00002"),
            Text("A120_BTN_00003")
        );
        Bind(open.Get<Button>("ButtonReceive"), () => Manager.SendOrdealQuestSlotComplete(slot.Index));
        Bind(open.Get<Button>("ButtonStart"), () => Hub.OnEventStartOrdealQuestMission(mission));
    }

    static object? TargetOf(CsOrdealQuestMission mission) =>
        mission.Type == (int)EnOrdealQuestMissionType.Rank ? Data.GetRank(mission.TargetCount)?.Name : mission.TargetCount;

    /// <summary>Some trials complete automatically after a waiting time.</summary>
    protected override void EverySecond()
    {
        Redraw();
        var slot = Manager.CsHeroOrdealQuest?.HeroOrdealQuestSlotList.Find(slot =>
            slot is { OrdealQuestMission.AutoCompletable: true, RemainingTime: <= 0 } && !m_setTried.Contains(slot.OrdealQuestMission)
        );
        if (slot == null || Manager.WaitResponse)
            return;
        m_setTried.Add(slot.OrdealQuestMission!);
        Manager.SendOrdealQuestSlotComplete(slot.Index);
    }

    void OnEventOrdealQuestComplete() => Redraw();
}
