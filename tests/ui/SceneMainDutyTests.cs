/*
 * Runs the main scene for a few seconds and counts or collects what it raises on the hub: battery
 * and network status, and the notices of the calendar. Handlers are attached before the first
 * step, so nothing is missed. The calendar tests set the hero's clock two seconds before a moment
 * of interest, or just after it, and then let six seconds pass. The search for choice boxes needs
 * no steps, as it reads the bag directly.
 */
using ClientCommon;
using Mrvn;
using WebCommon;

namespace Tests.Views;

/// <summary>What the main scene checks once a second.</summary>
public sealed class SceneMainDutyTests : UiTest
{
    [Fact]
    public void Battery_and_network_status_are_updated_every_second()
    {
        var (batteries, networks) = (0, 0);
        App.Do(() =>
        {
            Hub.EventBatteryStatus += (_, _) => batteries++;
            Hub.EventNetworkStatus += (_, _) => networks++;
        });
        // 4.5 seconds: the fourth update is safely over and the fifth is still to come.
        Steps(45);
        Assert.Equal((4, 4), (batteries, networks));
    }

    [Fact]
    public void Choice_boxes_are_found_in_the_bag()
    {
        Hero.AddInventorySlots([Slot(3, SampleWorld.Ids.Item.Potion), Slot(5, SampleWorld.Ids.Item.TackBox)], true, false, false, false);
        var box = Assert.IsType<CsHeroItem>(Assert.Single(CsSceneMainUI.PickBoxes()));
        Assert.Equal((SampleWorld.Ids.Item.TackBox, true, 2, 5), (box.Item!.ItemId, box.Owned, box.Count, box.InventorySlotIndex));
    }

    // Safe time from 1:00 to 1:10 or over midnight, with a notice five minutes before or without one.
    [Theory]
    [InlineData("00:54:58", 300, "soon")]
    [InlineData("00:55:03", 300, "")]
    [InlineData("00:59:58", 300, "start")]
    [InlineData("00:59:58", 0, "soon")]
    [InlineData("01:09:58", 300, "end")]
    [InlineData("22:59:58", 300, "start", 23 * 3600)]
    public void The_calendar_announces_each_event_once(string time, int before, string expected, int startTime = 3600)
    {
        var heard = new List<string>();
        App.Do(() =>
        {
            var data = CsGameData.Instance;
            // Times are seconds of the day, so 3600 is 1:00 and 4200 is 1:10. A start at 23 * 3600
            // is later than the end, which makes the event run over midnight.
            data.SafeTimeEvent = new(new WPDSafeTimeEvent { startTime = startTime, endTime = 4200 });
            data.ScheduleNoticeList.Clear();
            data.ScheduleNoticeList.Add(
                new(
                    new WPDScheduleNotice
                    {
                        noticeId = (int)EnScheduleNotice.SafeTime,
                        beforeStartNoticeTime = before,
                        beforeStartNoticeKey = "soon",
                        startNoticeKey = "start",
                        endNoticeKey = "end",
                    }
                )
            );
            Hero.TimeOffset = new(
                new DateTime(2026, 5, 5) + TimeSpan.Parse(time, System.Globalization.CultureInfo.InvariantCulture),
                TimeSpan.Zero
            );
            Hub.EventScheduleNotice += heard.Add;
        });
        // From 00:54:58 the clock crosses 00:55:00, 300 seconds before the start, hence "soon".
        // From 00:55:03 that moment is past, and nothing is made up for. With 0 seconds before,
        // the start itself brings "soon" instead of "start".
        Steps(60);
        Assert.Equal(expected, string.Join(" ", heard));
    }

    [Fact]
    public void If_one_round_follows_another_only_the_new_one_is_announced()
    {
        var heard = new List<string>();
        App.Do(() =>
        {
            Hero.TimeOffset = new(new DateTime(2026, 5, 5, 5, 59, 58), TimeSpan.Zero);
            Hub.EventScheduleNotice += heard.Add;
        });
        Steps(60);
        // Just the two starts at 6:00 are expected, in this order. A notice that an earlier round
        // has ended would make the list longer and fail.
        Assert.Equal(new[] { "CALENDAR_GIANTS_START", "CALENDAR_HOLYWAR_START" }.Select(CsConfiguration.Instance.GetString), heard);
    }

    static PDInventorySlot Slot(int index, int item) =>
        new()
        {
            index = index,
            inventoryObject = new PDItemInventoryObject
            {
                itemId = item,
                owned = true,
                count = 2,
            },
        };
}
