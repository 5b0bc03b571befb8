/*
 * Opens each menu page with the day's counters used up, lets midnight pass, and compares its texts
 * with those of the same page opened afresh. UseUpTheDay prepares the counters and Texts reads the
 * screen without clocks.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Mrvn;

namespace Tests.Views;

/// <summary>Whatever happens while a page is open, it shows the same as a page that is opened afterwards.</summary>
public sealed partial class OpenPageTests : UiTest
{
    [Fact]
    public void Pages_that_are_open_at_midnight_show_the_new_day()
    {
        List<string> stale = [];
        foreach (var (name, show) in App.Do(MenuButtons.Pages))
        {
            App.Do(UseUpTheDay);
            App.Do(show);
            Steps(3);
            App.Do(() =>
            {
                Hero.TimeOffset = Hero.TimeOffset.Date.AddDays(1);
                CsNewDay.Begin(Hero.TimeOffset.Date);
                Hub.OnEventDateChanged();
            });
            Steps(12); // some pages are redrawn every second
            var open = Texts();
            App.Do(Hub.OnEventCloseAllPopup);
            App.Do(show);
            Steps(3);
            // Reports what the fresh page shows and the open one lacked. A text that only the open
            // page had isn't listed by itself.
            stale.AddRange(Texts().Except(open).Select(text => $"{name}: {text}"));
            App.Do(Hub.OnEventCloseAllPopup);
        }
        Assert.True(stale.Count == 0, string.Join("\n", stale));
    }

    /// <summary>
    /// Sets each int field marked as daily to 1, in the managers and the hero. If the counters were
    /// still zero, a page that missed the reset would look right.
    /// </summary>
    static void UseUpTheDay()
    {
        foreach (var owner in App.Singles.OfType<CsManager>().Append<object>(Hero))
            foreach (var field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic))
                if (field.FieldType == typeof(int) && field.IsDefined(typeof(DailyAttribute)))
                    field.SetValue(owner, 1);
    }

    /// <summary>All visible texts without clocks, which go on meanwhile.</summary>
    static List<string> Texts() =>
        [
            .. from canvas in new[] { "Canvas1", "Canvas2" }
               from label in Scenes.GetNode(canvas).FindAll<Label>(hidden: false)
               select $"{label.Node.Path} {Clock().Replace(label.Text, "")}",
        ];

    /// <summary>
    /// Matches times such as 1:05 and 12:30:45.
    /// </summary>
    [GeneratedRegex(@"\d+:\d\d(:\d\d)?")]
    private static partial Regex Clock();
}
