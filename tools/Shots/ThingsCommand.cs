/*
 * Writes a grid of things as the text of a template, which the studio builds and saves as one
 * picture. Run checks the kinds, filters the things and sizes the sheet; Sheet places them by the
 * same constants, so grid and picture stay in step.
 */
namespace Shots;

/// <summary>
/// One sheet with everything that a player can own, as small as in lists of rewards. Without the names, it tests whether a thing can be
/// recognised by its picture.
/// </summary>
sealed class ThingsCommand : ICommand
{
    /// <summary>
    /// A cell's width and height are in units of the screen, not in pixels.
    /// </summary>
    const int Columns = 12, Width = 104, Height = 112;

    public string Name => "things";
    public string Help =>
        "[items | tack | artifacts | presents | creatures | gear | accessories]... [--names no] [--out FOLDER]  a sheet with all things of the game and their names, or with numbers to guess them by";

    public bool Run(Arguments given)
    {
        using var studio = new Studio();
        var all = Thing.All(studio.Home);
        if (given.Words.Find(word => !all.Exists(thing => thing.Kind == word)) is { } unknown)
            throw new FormatException(
                $"there are no things called '{unknown}', only: {string.Join(", ", all.Select(thing => thing.Kind).Distinct())}"
            );
        var wanted = all.FindAll(thing => given.Words.Count == 0 || given.Words.Contains(thing.Kind));
        var names = given["names"] != "no";
        // Rounds the rows up: 25 things need (25 + 11) / 12 = 3 rows, which makes a sheet of 1248
        // by 336.
        var size = new Vector2(Columns * Width, (wanted.Count + Columns - 1) / Columns * Height);
        studio.Build(Studio.Of("things", Sheet(studio, wanted, names), size));
        // The kinds join the file's name, so sheets of different kinds don't replace one another.
        studio.Save(given.File(string.Join('-', given.Words.Prepend(names ? "things" : "things-unnamed"))));
        return true;
    }

    /// <summary>
    /// The thing with index 13 lands at x=104, y=112. The spaces left in the raw string matter:
    /// they make each column a child of the box, and slot and label children of the column.
    /// </summary>
    static string Sheet(Studio studio, List<Thing> things, bool names)
    {
        var lines = new List<string> { "box style=ground" };
        foreach (var (i, thing) in things.Index())
            lines.Add($"""
                  column at=top-left x={i % Columns * Width} y={i / Columns * Height} w={Width} pad=4,6,4,0 gap=3 align=center
                    Common/ItemSlot scale=.64 icon={studio.Pages.Pictures.Resolve(thing.Picture).Icon} grade={thing.Grade}
                    label w={Width - 8} lines=2 align=center style=tiny text="{(names ? thing.Name : $"{i + 1}")}"
                """);
        return string.Join('\n', lines);
    }
}
