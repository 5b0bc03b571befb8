/*
 * Builds the wanted shots one after the other in a single Studio and saves a picture of each. Run
 * gathers them through Wanted and lets options from the command line replace a shot's own size and
 * zoom; Take builds one and cuts it out. Faults are collected on the way and printed at the end,
 * so one of them doesn't keep the other pictures from being written.
 */
namespace Shots;

/// <summary>Pictures of pages: the compositions of shots.ui, or any single template.</summary>
sealed class PagesCommand : ICommand
{
    const float Margin = 24;

    public string Name => "pages";
    public string Help =>
        "[PART OF A NAME | GUI/SOME/TEMPLATE]... [--size 1024x720] [--zoom 1.5] [--texts 1.3] [--out FOLDER]  pictures of content/shots.ui or of a template";

    public bool Run(Arguments given)
    {
        var faults = new List<string>();
        using var studio = new Studio { Faults = fault => faults.Add(fault.Message) };
        studio.App.Screen.TextScale = given.Number("texts", 1);
        var shots = studio.Shots();
        // Two words can match the same shot, which is then taken once.
        var wanted = given.Words.Count == 0 ? shots : given.Words.SelectMany(w => Wanted(w, shots, studio)).Distinct().ToList();
        foreach (var shot in wanted)
            Take(studio, shot with { Size = given.Size ?? shot.Size, Zoom = given.Number("zoom", shot.Zoom) }, given);
        faults.AddRange(studio.Log.Where(l => l.Level >= LogLevel.Error).Select(l => l.Text));
        faults.ForEach(Console.Error.WriteLine);
        return wanted.Count > 0 && faults.Count == 0;
    }

    static IEnumerable<Shot> Wanted(string word, List<Shot> shots, Studio studio)
    {
        // An exact name wins over parts of names, so a shot can be had alone even if others
        // contain its name.
        if (shots.Find(s => s.Name == word) is { } exact) return [exact];
        if (shots.FindAll(s => s.Name.Contains(word, StringComparison.OrdinalIgnoreCase)) is { Count: > 0 } some) return some;
        if ((studio.App.Store.Find(word + ".ui") ?? studio.App.Store.Find($"GUI/{word}.ui")) is null)
            throw new FormatException($"no shot and no template is called '{word}'" + Words.Closest(word, shots.Select(s => s.Name)));
        return [Studio.Alone(word, new(1280, 720))];
    }

    static void Take(Studio studio, Shot shot, Arguments given)
    {
        var root = studio.Build(shot);
        // Only a name with a slash is cut out. With the margin of 24, a button from 100 to 180 is
        // saved from 76 to 204; one that starts at 10 is cut at the screen's edge, 0.
        var alone = shot.Name.Contains('/') ? root.InnerAt(0).Rect.Area : default;
        var all = root.Rect.Area;
        // A row or a button is cut out of the empty screen.
        Area? part = alone.Width <= 0 || alone == all ? null
            : new(
                Math.Max(0, alone.Left - Margin),
                Math.Max(0, alone.Top - Margin),
                Math.Min(all.Right, alone.Right + Margin),
                Math.Min(all.Bottom, alone.Bottom + Margin)
            );
        studio.Save(given.File(shot.Name), part);
    }
}
