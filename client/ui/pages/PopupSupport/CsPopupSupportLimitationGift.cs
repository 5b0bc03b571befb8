/*
 * Shows one card per time window of the gift, with its hours, possible items and current state.
 * DrawSchedule derives the state from the hero's clock and the list of claimed schedules.
 * Data.LimitationGift must exist here; CsPopupSupport gives a lock reason for this tab when it
 * doesn't.
 */
namespace Mrvn;

/// <summary>A gift at certain hours on certain days: one of the items shown.</summary>
public class CsPopupSupportLimitationGift : CsPopupSub
{
    Template m_goItemSlot;

    protected override void InitializeUI() => GetLabel("TextDescription").Text = Data.LimitationGift!.ScheduleText;

    [Hears("EventLimitationGiftRewardReceive", "EventDateChanged")]
    protected override void Draw() => Rows.Fill(
        Node,
        "ImageLimitationGift",
        Data.LimitationGift!.LimitationGiftRewardScheduleList,
        schedule => schedule.ScheduleId,
        DrawSchedule
    );

    void DrawSchedule(Node card, CsLimitationGiftRewardSchedule schedule)
    {
        GetLabel(card, "ImageReciveAllowTime/TextTitle").Text = Text("A102_TXT_00007");
        // Times are seconds since midnight: 45000 gives hour 12 and minute 750 % 60 = 30. An end
        // at 86400 shows as 00:00.
        GetLabel(card, "ImageReciveAllowTime/TextRewardSchedule").Text = Text("A102_TXT_00013",
            Two(schedule.StartTime / 3600 % 24),
            Two(schedule.StartTime / 60 % 60),
            Two(schedule.EndTime / 3600 % 24),
            Two(schedule.EndTime / 60 % 60)
        );
        Rows.Fill(card.Get("LimitedRewardList"), m_goItemSlot, schedule.LimitationGiftAvailableRewardList, (slot, reward) =>
            UI.DisplayItem(slot, reward.Item, false, 0)
        );

        // The start belongs to the window, the end doesn't: with an end at 45000, the button shows
        // at 44999 and the lock at 45000. A claimed gift is locked at any time, so just one of the
        // three parts is visible.
        var nNow = (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;
        var bTaken = MyHero.RewardedLimitationGiftScheduleIdList.Contains(schedule.ScheduleId);
        var bOver = nNow >= schedule.EndTime;
        card.Get("TextReceiveNotAllow").Active = !bTaken && nNow < schedule.StartTime;
        GetLabel(card, "TextReceiveNotAllow").Text = Text("A102_TXT_00009");
        card.Get("ButtonReward").Active = !bTaken && !bOver && nNow >= schedule.StartTime;
        GetLabel(card, "ButtonReward/Text").Text = Text("A102_TXT_00008");
        Bind(card.Get<Button>("ButtonReward"), () => CsCommandEventManager.Instance.SendLimitationGiftRewardReceive(schedule.ScheduleId));
        card.Get("ImageLock").Active = bTaken || bOver;
        var word = GetLabel(card, "ImageLock/TextLock");
        (word.Text, word.Color) = bTaken ? (Text("A102_TXT_00011"), UI.ColorGreen) : (Text("A102_TXT_00010"), UI.ColorRed);
    }

    static string Two(int nValue) => nValue.ToString("00");

    /// <summary>
    /// No event marks the start or end of a window, so the cards have to follow the clock.
    /// </summary>
    protected override void EverySecond() => Redraw();
}
