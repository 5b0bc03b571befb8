/*
 * Lists the playtime rewards with their state and sends the claim for one that is ready. The page
 * redraws each second, because the clock, the remaining times and the states follow
 * MyHero.DailyAccessTime.
 */
namespace Mrvn;

/// <summary>Rewards for today's playtime.</summary>
public class CsAccessReward : CsPopupSub
{
    Template m_goRewardItem;

    protected override void InitializeUI() => GetLabel("TextTodayAccessTime").Text = Text("A37_TXT_00004");

    [Hears("EventDailyAccessTimeRewardReceive", "EventDateChanged")]
    protected override void Draw()
    {
        GetLabel("TextAccessTimer").Text = Times.Clock(MyHero.DailyAccessTime);
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goRewardItem,
            Data.AccessRewardEntryList,
            DrawEntry
        );
    }

    protected override void EverySecond() => Redraw();

    /// <summary>
    /// The claimed list is tested first, because a claimed entry meets the time condition as well.
    /// </summary>
    static EnGift StateOf(CsAccessRewardEntry entry) =>
        MyHero.ReceivedDailyAccessRewardList.Contains(entry.EntryId) ? EnGift.Taken
        : MyHero.DailyAccessTime >= entry.AccessTime ? EnGift.Ready
        : EnGift.Later;

    static void DrawEntry(Node row, CsAccessRewardEntry entry)
    {
        var enGift = StateOf(entry);
        // Round the elapsed time down, so that a reward that isn't ready never shows 00:00.
        var strLeft =
            enGift == EnGift.Later ? $"{Text("A37_TXT_00005")} {Times.Clock(entry.AccessTime - Math.Floor(MyHero.DailyAccessTime))}" : "";
        // Seconds are rounded up to whole minutes: 60 gives 119 / 60 = 1, and 90 gives 149 / 60 =
        // 2.
        Gift.Draw(row, Text("A37_TXT_PLAY", (entry.AccessTime + 59) / 60), strLeft, entry.AccessRewardItemList.Select(item => item.ItemReward), enGift,
            () => CsCommandEventManager.Instance.SendDailyAccessTimeRewardReceive(entry.EntryId));
    }
}
