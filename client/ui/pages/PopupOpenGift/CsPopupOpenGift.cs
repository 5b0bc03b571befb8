/*
 * Groups the configured rewards by day and draws one row per day, whose button claims all rewards
 * of that day with one command. Draw runs again on a new date, a level-up or a received gift, and
 * ends the page once no day is left to claim.
 */
namespace Mrvn;

/// <summary>Gifts for a hero's first days. Gifts from past days can still be claimed.</summary>
public class CsPopupOpenGift : Popup
{
    static int Today => (MyHero.CurrentDateTime.Date - MyHero.RegDate.Date).Days + 1;

    protected override void InitializeUI() => GetLabel("ImageBackground/TextName").Text = Text("A99_NAME_00001");

    [Hears("EventDateChanged", "EventMyHeroLevelUp", "EventOpenGiftReceive")]
    protected override void Draw()
    {
        var days = Data.OpenGiftRewardList.GroupBy(reward => reward.Day).OrderBy(day => day.Key).ToList();
        // This is also true for an empty list, so the page closes as well when no gifts are
        // configured.
        if (days.TrueForAll(day => MyHero.IsReceivedOpenGiftReward(day.Key)))
            CloseWhenDone();
        else
            Rows.Fill(
                Get<Node>("ImageBackground/Scroll View/Viewport/Content"),
                UI.LoadAsset<Template>("GUI/PopupOpenGift/OpenGiftItem")!,
                days,
                DrawDay
            );
    }

    /// <summary>
    /// The gift of day 3 is Later on day 2 and Ready from day 3 on, without an end, provided the
    /// hero's level suffices.
    /// </summary>
    static EnGift StateOf(int nDay) => MyHero.IsReceivedOpenGiftReward(nDay) ? EnGift.Taken
        : nDay <= Today && MyHero.Level >= Config.OpenGiftRequiredHeroLevel ? EnGift.Ready : EnGift.Later;

    static void DrawDay(Node row, IGrouping<int, CsOpenGiftReward> day)
    {
        var rewards = day.OrderBy(reward => reward.RewardNo).Select(reward => reward.ItemReward).ToList();
        Gift.Draw(row, Text("A99_TXT_01002", day.Key), day.Key == Today ? Text("A99_TXT_00001") : "", rewards, StateOf(day.Key), () =>
            Take(day.Key, rewards)
        );
    }

    static void Take(int nDay, List<CsItemReward> rewards)
    {
        // The bag needs room for the whole day's rewards, because they can't be claimed singly.
        if (MyHero.CheckAddItemAvailable(rewards))
            CsCommandEventManager.Instance.SendOpenGiftReceive(nDay);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A99_TXT_03001"));
    }
}
