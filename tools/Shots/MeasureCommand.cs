/*
 * Prints a table of what frames cost in a real window, then the time it takes to open two pages.
 * Run builds the main screen once and passes Time a series of actions, each of which changes
 * something and paints a frame through the Glass. Open then creates, arranges and paints a page
 * step by step and removes it again. The cases share one screen and one counter, so their order
 * matters: what an earlier case changed is still there in the next.
 */
using System.Diagnostics;

namespace Shots;

/// <summary>Measures what pages cost in a real window: time, draw calls and memory per frame, and for opening a page.</summary>
sealed class MeasureCommand : ICommand
{
    public string Name => "measure";
    public string Help => "  costs of the main screen and of opening a page, in a real window";

    public bool Run(Arguments given)
    {
        using var glass = new Glass(1280, 720, "measure");
        using var studio = new Studio();
        // Declared last and so released first, while the studio and the window still exist.
        using var _ = studio.Pages;
        // Done before the first measurement, so that this reading doesn't count towards a frame.
        studio.Pages.Pictures.ReadAll();
        Console.WriteLine($"{"",-44}{"median",9}{"99 %",9}{"draws",7}{"bytes",9}");
        Time(glass, "empty frame", 200, () => { });

        var root = studio.Build(Studio.Of("hud", "box\n  Scenes/MainUI", new(1280, 720)));
        Time(glass, "main screen, nothing changes", 300, Paint);
        var label = root.FindAll<Label>(hidden: false).Find(l => l.Text.Length > 5)!;
        var count = 0;
        Time(glass, "main screen, one text changes now and then", 300, () =>
        {
            // Only every tenth frame changes the text. The median thus shows a quiet frame, and
            // the 99 % column one with a change if those are slower.
            if (++count % 10 == 0)
                label.Text = $"Text {count}";
            Paint();
        });
        var cool = root.FindAll<Image>(hidden: false).FindAll(i => i.Node.Name == "ImageCoolTime");
        Time(glass, $"main screen, {cool.Count} cooldowns running", 300, () =>
        {
            count++;
            cool.ForEach(c => c.Fill = count % 100 / 100f);
            Paint();
        });
        Time(glass, "main screen, everything painted again", 100, () => { foreach (var r in root.Inner) Redraw(r); Paint(); });

        var plates = studio.App.Do(() => Plates(200));
        Time(glass, "main screen, 200 moving name plates", 200, () =>
        {
            count++;
            // Twenty plates to a row: plate 45 is in column 5 of row 2 and moves around x = 330, y
            // = -180, by up to 20 and 10.
            for (var i = 0; i < plates.Count; i++)
                plates[i].Rect.Position = new(
                    40 + i % 20 * 58 + 20 * MathF.Sin((count + i) * .05f),
                    -60 - i / 20 * 60 - 10 * MathF.Cos((count + i) * .03f)
                );
            Paint();
        });
        // Removed so that the plates don't add to the cost of the pages below.
        plates.ForEach(p => p.DestroyNow());

        var place = studio.App.Do(() => Scenes.GetNode("Canvas2/MainPopupSubMenu"));
        foreach (var page in new[] { "PopupMail/MailList", "PopupCharacter/Inventory" })
            for (var time = 1; time <= 3; time++) Open(glass, studio, place, page, $"{page} opened, time {time}");
        return true;

        void Paint() => glass.Frame(c => studio.Pages.Paint(studio.App, c));
    }

    static List<Node> Plates(int count)
    {
        var plate = new Template(
            App.Current,
            Line.Read("measure", "box size=110x30\n  label Name at=top style=world-small\n  gauge at=bottom size=70x6 style=hp value=.7")[0]
        );
        var panel = Scenes.GetNode("Canvas");
        return Enumerable.Range(0, count).Select(i =>
        {
            var node = plate.Create(panel, "Plate" + i);
            node.Get<Label>("Name").Text = "Wanderer " + i;
            node.Rect.Anchor(0, 1);
            return node;
        }).ToList();
    }

    static void Open(Glass glass, Studio studio, Node place, string location, string what)
    {
        // All readings count from this one start. With 12, 15 and 20 ms the line shows 20 in
        // total, then built 12, arranged 3, painted 5.
        var start = Stopwatch.GetTimestamp();
        var page = studio.App.Do(() => Assets.Get<Template>("GUI/" + location).Create(place));
        var built = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        studio.App.Do(studio.App.Arrange);
        var arranged = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        glass.Frame(c => studio.Pages.Paint(studio.App, c));
        var painted = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Console.WriteLine(
            $"{what,-44}{painted,9:0.00}   built {built:0.0}, arranged {arranged - built:0.0}, painted {painted - arranged:0.0}"
        );
        studio.App.Do(page.DestroyNow);
        // A frame outside the measurement, so that the removal of the page isn't charged to the
        // next one.
        glass.Frame(c => studio.Pages.Paint(studio.App, c));
    }

    static void Redraw(Node node)
    {
        node.UiOrNull?.Redraw();
        foreach (var child in node.Inner) Redraw(child);
    }

    static void Time(Glass glass, string what, int times, Action frame)
    {
        // The name selects this case: the action passed in is replaced by a frame in which Skia
        // paints nothing.
        if (what == "empty frame") frame = () => glass.Frame(_ => { });
        // Warms up with 30 frames that aren't counted. They do advance the counters inside the
        // action.
        for (var i = 0; i < 30; i++) frame();
        var (all, calls, bytes) = (new double[times], Glass.DrawCalls, GC.GetAllocatedBytesForCurrentThread());
        for (var i = 0; i < times; i++)
        {
            var start = Stopwatch.GetTimestamp();
            frame();
            all[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        (calls, bytes) = (Glass.DrawCalls - calls, GC.GetAllocatedBytesForCurrentThread() - bytes);
        Array.Sort(all);
        // The times are sorted: of 200, entry 100 is the median and entry 198 the 99 % value; of
        // 100, that is the slowest. Draws and bytes are averages per frame, the bytes only those
        // allocated on this thread.
        Console.WriteLine($"{what,-44}{all[times / 2],9:0.00}{all[times * 99 / 100],9:0.00}{calls / (float)times,7:0.0}{bytes / times,9}");
    }
}
