/*
 * Makes a contact sheet of a model: a row for each chosen clip, with eight moments from left to
 * right. Each cell is a scene of its own, built in a Set whose window is exactly one cell in size,
 * then read back and copied into the page. The page is exported once all rows are filled, and the
 * clip names and lengths are printed in the order of the rows.
 */
using Engine.Art;
using Raylib_cs;

namespace Shots.World;

/// <summary>Every clip of a model as a row of eight moments.</summary>
sealed class MovesCommand : ICommand
{
    public string Name => "moves";
    public string Help => "MODEL --only Run,Walk --yaw 140  the clips of a model in eight moments each";

    public bool Run(Arguments given)
    {
        var (name, choices, only, yaw) = (given.Name, given["choices"] ?? "", given["only"] ?? "", given.Number("yaw", 140));
        const int cell = 200, count = 8;
        using var stage = new Set(cell, cell);
        var model = stage.App.Library.Model(name, choices);
        // Without "only" all clips stay; otherwise names must match exactly, case included, with
        // no spaces around the commas.
        var clips = model.Clips.All.Where(c => only == "" || only.Split(',').Contains(c.Name)).ToList();
        var page = Raylib.GenImageColor(cell * count, cell * clips.Count, Raylib_cs.Color.Black);
        float h = MathF.Max(model.Rig.Bones.Max(b => b.Rest.Y) * 1.3f, (model.Mesh.High.X - model.Mesh.Low.X) * .8f) * model.Scale;
        for (int row = 0; row < clips.Count; row++)
            for (int i = 0; i < count; i++)
            {
                var c = clips[row];
                stage.App.Do(() =>
                {
                    stage.Clear();
                    stage.Ground("", 0);
                    // A looping clip divides by 8, so .8 s is shown at 0 to .7 and its end doesn't
                    // repeat its start; others divide by 7 and reach their last moment.
                    Set.Put(name, choices, default, yaw, 1)
                        .Animator.Show(
                            c.Name,
                            c.Length * i / (c.Loop ? count : count - 1),
                            c.Name == "Run" ? 6
                                : c.Name == "Walk" ? 2
                                : 0
                        );
                    stage.Look(new CameraView(new(0, h * 1.2f, -h * 5.2f), new(0, h * .5f, 0), 18));
                });
                var picture = stage.Picture();
                Raylib.ImageDraw(
                    ref page,
                    picture,
                    new Rectangle(0, 0, cell, cell),
                    new Rectangle(i * cell, row * cell, cell, cell),
                    Raylib_cs.Color.White
                );
                Raylib.UnloadImage(picture);
            }
        Raylib.ExportImage(page, given.File(name + "-moves"));
        Console.WriteLine(string.Join(", ", clips.Select(c => $"{c.Name} {c.Length:0.00}s")));
        return true;
    }
}
