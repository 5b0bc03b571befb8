namespace Mrvn;

/// <summary>A reward for each day on which the player logs in. After the last one, the series starts again.</summary>
public class CsAttendReward : CsPopupSub
{
    Template m_goAttendRewardItem;

    static bool IsTakenToday => MyHero.ReceivedAttendRewardDate.Date == MyHero.CurrentDateTime.Date;

    /// <summary>The last day of this round whose reward was claimed.</summary>
    static int DaysTaken =>
        IsTakenToday || MyHero.ReceivedAttendRewardDay < Data.DailyAttendRewardEntryList.LastOrDefault()?.Day
            ? MyHero.ReceivedAttendRewardDay
            : 0;

    protected override void InitializeUI()
    {
        GetLabel("TextReceiveComplete").Text = Text("A37_TXT_00006");
        Bind("ButtonReceive", "A37_BTN_00002", () => CsCommandEventManager.Instance.SendAttendRewardReceive(DaysTaken + 1));
    }

    [Hears("EventAttendRewardReceive", "EventDateChanged")]
    protected override void Draw()
    {
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goAttendRewardItem,
            Data.DailyAttendRewardEntryList.Append<CsDailyAttendRewardEntry?>(null),
            DrawDay
        );
        Get<Node>("ButtonReceive").Active = !IsTakenToday;
        Get<Node>("TextReceiveComplete").Active = IsTakenToday;
    }

    /// <summary>The last card isn't a day: it shows the extra reward for weekends.</summary>
    static void DrawDay(Node card, CsDailyAttendRewardEntry? entry)
    {
        var (bTaken, reward) = (entry?.Day <= DaysTaken, entry == null ? Config.ItemRewardWeekendAttend : entry.ItemReward);
        GetLabel(card, "TextDay").Text = entry == null ? Text("A37_TXT_00002") : Text("A37_TXT_01001", entry.Day);
        card.Active = reward != null;
        if (reward != null)
        {
            UI.DisplayItem(card.Get("ItemSlotReward"), reward);
            Bind(card.Get<Button>(), () => Hub.OnEventOpenPopupItemInfo(reward.Item));
        }
        card.Get("ImageCooltime").Active = card.Get("ImageCheck").Active = bTaken;
        card.Get("ImageMark").Active = !IsTakenToday && entry?.Day == DaysTaken + 1;
    }
}
