/*
 * Checks that a rehearsal, started with Begin and waited for with Await, opens its pages unheard
 * by the running app, and that a failure inside it ends up as a mere line in the log.
 */
using Mrvn;
using SampleWorld;
using Tests.Heroes;

namespace Tests.Views;

public class RehearsalTests : UiTest
{
    [Fact]
    public void Every_page_is_opened_once_in_the_background()
    {
        var heard = 0;
        Hub.EventPopupOpen += (_, _, _) => heard++;
        Rehearsal.Begin(Veteran.Login(), World.Build);
        // A second Begin must be ignored: its factory throws as soon as it is run.
        Rehearsal.Begin(Veteran.Login(), () => throw new InvalidOperationException("one is enough"));

        Assert.InRange(Rehearsal.Await(), 60, 300);
        Steps(2);
        Assert.Equal(0, heard);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_failing_rehearsal_does_no_harm()
    {
        var told = new List<string>();
        App.Logged += line => told.Add($"{line.Level} {line.Text}");
        Rehearsal.Begin(Veteran.Login(), () => throw new InvalidDataException("no data"));

        Assert.Equal(0, Rehearsal.Await());
        Steps(2);
        Assert.Contains(told, line => line.StartsWith("Info") && line.Contains("no data"));
    }
}
