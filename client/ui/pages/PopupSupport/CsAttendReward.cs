namespace Mrvn;

/// <summary>A gift for every day on which the player comes, in turn; after the last one it begins anew.</summary>
public class CsAttendReward : CsPopupSub
{
    Template m_goAttendRewardItem;

    static bool IsTakenToday => MyHero.ReceivedAttendRewardDate.Date == MyHero.CurrentDateTime.Date;

    /// <summary>The last day of this round that was taken.</summary>
    static int DaysTaken => IsTakenToday || MyHero.ReceivedAttendRewardDay < Data.DailyAttendRewardEntryList[^1].Day ? MyHero.ReceivedAttendRewardDay : 0;

    protected override void InitializeUI()
    {
        GetLabel("TextReceiveComplete").Text = Text("A37_TXT_00006");
        Bind("ButtonReceive", "A37_BTN_00002", () => CsCommandEventManager.Instance.SendAttendRewardReceive(DaysTaken + 1));
    }

    [Hears("EventAttendRewardReceive", "EventDateChanged")]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goAttendRewardItem, Data.DailyAttendRewardEntryList, DrawDay);
        Get<Node>("ButtonReceive").Active = !IsTakenToday;
        Get<Node>("TextReceiveComplete").Active = IsTakenToday;
    }

    static void DrawDay(Node card, CsDailyAttendRewardEntry entry)
    {
        var bTaken = entry.Day <= DaysTaken;
        GetLabel(card, "TextDay").Text = Text("A37_TXT_01001", entry.Day);
        UI.DisplayItem(card.Get("ItemSlotReward"), entry.ItemReward.Item, entry.ItemReward.ItemOwned, entry.ItemReward.ItemCount);
        card.Get("ImageCooltime").Active = card.Get("ImageCheck").Active = bTaken;
        card.Get("ImageMark").Active = !IsTakenToday && entry.Day == DaysTaken + 1;
    }
}
