/*
 * Loads one scene and gets everything from it in turn: the rows for its marks, a sheet of views
 * for each hour, the map, and figures on draw calls and building time. View puts a hero on the
 * stage for each picture and takes it away again, so the views can share one stage.
 */
using System.Diagnostics;
using Engine.Art;
using Raylib_cs;

namespace Shots.World;

/// <summary>
/// Everything about a land: its map, the views from its marks with one sheet per hour, and the marks in the form that the rows of a world
/// need.
/// </summary>
sealed class LandCommand : ICommand
{
    const int Width = 640, Height = 360, Columns = 3;

    public string Name => "land";
    public string Help =>
        "SCENE --hours 7,12,19 --marks 9 --pitch 7 --distance 8  the map of a land, the views from its marks with one sheet per hour, and the positions of the marks";

    public bool Run(Arguments given)
    {
        using var stage = new Set(Width, Height);
        PlaceCommand.Load(stage, given.Name);
        var place = stage.App.Do(() => Scenes.FindFirst<Landscape>()!.Place!);
        var space = stage.App.Library.Space(place.Name);
        // The height stays blank where nobody can stand on the mark. Invariant formatting keeps
        // the point in decimals, as the rows are meant to be code.
        foreach (var mark in place.Marks)
            Console.WriteLine(
                FormattableString.Invariant($"{mark.Name}: new({mark.At.X}, {space.Foot(mark)?.Y:0.##}, {mark.At.Y}, {mark.Yaw})")
            );
        // The list is a copy, so the mark added below for a place without any doesn't enter the
        // place itself.
        var marks = place.Marks.Take((int)given.Number("marks", 9)).ToList();
        if (marks.Count == 0) marks.Add(new("start", new(place.Start.X, place.Start.Z), 0, 0)); // a dungeon
        var most = 0;
        foreach (var hour in (given["hours"] ?? "7,12,19").Split(','))
        {
            // Rounds the rows up: 7 marks need (7 + 2) / 3 = 3 rows, which makes a sheet of 1920
            // by 1080.
            var sheet = Raylib.GenImageColor(Width * Columns, Height * ((marks.Count + Columns - 1) / Columns), Raylib_cs.Color.Black);
            for (var i = 0; i < marks.Count; i++)
            {
                var view = View(stage, place, marks[i], Rect.Number(hour), given);
                // The view with index 4 goes to column 1 of row 1, at 640, 360.
                Raylib.ImageDraw(
                    ref sheet,
                    view,
                    new(0, 0, Width, Height),
                    new(i % Columns * Width, i / Columns * Height, Width, Height),
                    Raylib_cs.Color.White
                );
                // Raylib's images lie outside the garbage collector's reach, so each view must be
                // released once it is copied, and each sheet once it is exported.
                Raylib.UnloadImage(view);
                most = Math.Max(most, stage.DrawCalls);
            }
            Raylib.ExportImage(sheet, given.File($"{given.Name}-{hour}"));
            Raylib.UnloadImage(sheet);
        }
        SaveMap(place, given.File(given.Name + "-map"));
        var clock = Stopwatch.StartNew();
        Library.OfContent().Place(place.Name);
        Console.WriteLine($"up to {most} draw calls, {place.Things.Count} things, built in {clock.ElapsedMilliseconds} ms");
        return true;
    }

    static void SaveMap(Place place, string file)
    {
        var map = PlaceMap.Paint(place);
        var image = Raylib.GenImageColor(map.Width, map.Height, Raylib_cs.Color.Black);
        for (var y = 0; y < map.Height; y++)
            for (var x = 0; x < map.Width; x++)
                if (map[x, map.Height - 1 - y] is var texel)
                    Raylib.ImageDrawPixel(ref image, x, y, new(texel.R, texel.G, texel.B, texel.A));
        Raylib.ExportImage(image, file);
        Raylib.UnloadImage(image);
    }

    /// <summary>
    /// Returns an image that the caller must unload. A mark on which nobody can stand still gets
    /// its view, from the ground at its position.
    /// </summary>
    static Raylib_cs.Image View(Set stage, Place place, Mark mark, float hour, Arguments given)
    {
        var hero = stage.App.Do(() =>
        {
            Air.Main!.Hour = hour;
            return PlaceCommand.Stand(
                place,
                stage.App.Library.Space(place.Name).Foot(mark) ?? place.On(mark.At.X, mark.At.Y),
                mark.Yaw,
                given.Number("pitch", 7),
                given.Number("distance", 8)
            );
        });
        // Lets .2 s pass in the scene between placing the hero and taking the picture.
        for (var i = 0; i < 2; i++) stage.App.Step(.1f);
        var picture = stage.Picture();
        // Without this, the hero would still stand in the views that follow.
        stage.App.Do(hero.DestroyNow);
        return picture;
    }
}
