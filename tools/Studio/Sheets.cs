/*
 * Draws the pictures behind the studio's commands, each on a Stage of its own that lives as long
 * as the method. The methods build the scene inside App.Do, point a camera at it and then write a
 * file. Model, Effects and Scene write through Stage.Save, which makes the folder; Moves and
 * Portrait export their image themselves, so their folder must exist already. Put is the shared
 * step that sets up a figure with its animator.
 */
using Raylib_cs;

namespace Tools;

/// <summary>Pictures for people who make one thing: a model from all sides, its clips in moments, effects one beside the other, a place.</summary>
static class Sheets
{
    /// <summary>
    /// The model may carry a variant after an @ sign: "a@b" gives location a and variant b, and
    /// without the sign the variant is empty. A model that cannot be read ends the run here instead
    /// of giving a picture with a gap.
    /// </summary>
    static (Figure Figure, Animator Animator) Put(string model, string choices, Vector3 at, float yaw, float detail = 2)
    {
        var node = new Node(model) { Position = at, Rotation = Pose.Yaw(yaw) };
        var figure = node.Add<Figure>();
        var parts = model.Split('@');
        (figure.Location, figure.Variant, figure.Choices, figure.Detail) = (parts[0], parts.Length > 1 ? parts[1] : "", choices, detail);
        if (figure.Model is null) throw new FormatException($"{model} cannot be read");
        return (figure, node.Add<Animator>());
    }

    /// <summary>One model from four sides; near shows the head.</summary>
    public static void Model(string name, string file, string clip, string choices, bool near)
    {
        using var stage = new Stage();
        stage.App.Do(() =>
        {
            stage.Ground("", 0);
            var model = stage.App.Library.Model(name.Split('@')[0], choices, 2);
            var mesh = model.Mesh;
            Console.WriteLine($"{name}: {mesh.Vertices.Length} vertices, world quality {stage.App.Library.Model(name.Split('@')[0], choices).Mesh.Vertices.Length}");
            float scale = model.Scale * (name.Contains('@') ? model.Variants[name.Split('@')[1]].Scale : 1);
            // The size that sets spacing and camera distance. Long or wide models count with .62
            // of their extent, so one that is 1 high and 3 long gets 1.86 at scale 1, and the
            // camera stands about 12.3 away.
            float h = MathF.Max(mesh.High.Y, MathF.Max(mesh.High.X - mesh.Low.X, mesh.High.Z - mesh.Low.Z) * .62f) * scale;
            int eye = model.Rig.Find("R_Eye");
            // The near view aims at the right eye's resting height. A rig without that bone gets
            // four fifths of the size instead.
            float top = eye >= 0 ? model.Rig.Bones[eye].Rest.Y * scale : h * .8f;
            float[] yaws = [180, 215, 270, 0];
            // The places lie evenly around the middle: with a size of 2 they are -2.34, -.78, .78
            // and 2.34. Each figure is .3 further into the clip than the one before, so the four
            // sides also show different moments.
            for (int i = 0; i < 4; i++) Put(name, choices, new((i - 1.5f) * (near ? .62f : h * .78f), 0, 0), yaws[i]).Animator.Show(clip, .3f * i);
            stage.Look(near ? new CameraView(new(0, top + .25f, -6.4f), new(0, top - .02f, 0), 13) : new CameraView(new(0, h * .9f, -h * 6.6f), new(0, h * .5f, 0), 15));
        });
        stage.Save(file);
    }

    /// <summary>Every clip of a model as a row of eight moments.</summary>
    public static void Moves(string name, string file, string only, float yaw, string choices)
    {
        // The window is exactly one cell large, so each picture fits into the page without
        // scaling.
        const int cell = 200, count = 8;
        using var stage = new Stage(cell, cell);
        var model = stage.App.Library.Model(name, choices);
        // Whole names, parted by commas without spaces and with matching case; an empty text takes
        // all clips.
        var clips = model.Clips.All.Where(c => only == "" || only.Split(',').Contains(c.Name)).ToList();
        var page = Raylib.GenImageColor(cell * count, cell * clips.Count, Raylib_cs.Color.Black);
        float h = MathF.Max(model.Rig.Bones.Max(b => b.Rest.Y) * 1.3f, (model.Mesh.High.X - model.Mesh.Low.X) * .8f) * model.Scale;
        for (int row = 0; row < clips.Count; row++)
            for (int i = 0; i < count; i++)
            {
                var c = clips[row];
                stage.App.Do(() =>
                {
                    // Removes the figure, floor and camera of the cell before, so floor, figure
                    // and view are made again for each moment.
                    stage.Clear();
                    stage.Ground("", 0);
                    // A loop ends where it begins, so its eight moments stop one step before the
                    // end: 1.6 seconds give 0 to 1.4. Other clips are divided by seven, so the
                    // last moment is their very end.
                    Put(name, choices, default, yaw, 1).Animator.Show(c.Name, c.Length * i / (c.Loop ? count : count - 1), c.Name == "Run" ? 6 : c.Name == "Walk" ? 2 : 0);
                    stage.Look(new CameraView(new(0, h * 1.2f, -h * 5.2f), new(0, h * .5f, 0), 18));
                });
                var picture = stage.Picture();
                Raylib.ImageDraw(ref page, picture, new Rectangle(0, 0, cell, cell), new Rectangle(i * cell, row * cell, cell, cell), Raylib_cs.Color.White);
                Raylib.UnloadImage(picture);
            }
        Raylib.ExportImage(page, file);
        Console.WriteLine(string.Join(", ", clips.Select(c => $"{c.Name} {c.Length:0.00}s")));
    }

    /// <summary>Effects one beside the other at the same age; a part of the name chooses.</summary>
    public static void Effects(string file, string only, float age, float hour)
    {
        using var stage = new Stage();
        stage.App.Do(() =>
        {
            var place = stage.Ground("village", hour)!;
            var names = stage.App.Library.Effects.Keys.Where(n => n.Contains(only, StringComparison.OrdinalIgnoreCase)).Take(24).ToArray();
            Console.WriteLine(string.Join(", ", names));
            // Makes the grid wider than deep: 24 names give 7 columns and 4 rows.
            int columns = (int)MathF.Ceiling(MathF.Sqrt(names.Length * 1.8f));
            for (int i = 0; i < names.Length; i++)
            {
                // Columns are centred on -38, and the whole-number division gives the row. With 7
                // columns, x runs from -51.8 to -24.2, and the rows lie at -6, -10.6, -15.2 and
                // -19.8.
                var at = place.On((i % columns - (columns - 1) / 2f) * 4.6f - 38, -6 + i / columns * -4.6f);
                Effect.Play(names[i], at).Get<Effect>().Age = age;
                Put("gaia", "", at, 180, 1).Animator.Show("Idle", 0);
            }
            stage.Look(CameraView.Follow(place.On(-38, -7 - names.Length / columns * 2.3f), 0, 28, 3 + columns * 4.2f));
        });
        stage.Save(file);
    }

    /// <summary>A unit as a page shows it on its stage.</summary>
    public static void Portrait(string template, string file, float width, float height)
    {
        using var stage = new Stage();
        stage.App.Screen.Pixels = new(1280, 720);
        var box = stage.App.Do(() =>
        {
            var page = new Node("Page");
            page.MakeUi();
            var box = new Node("3DCharacter", page);
            (box.Rect.Kind, box.Rect.FixedWidth, box.Rect.FixedHeight) = ("stage", width, height);
            var unit = Assets.Get<Template>(template).Create(box);
            (unit.LocalPosition, unit.LocalScale, unit.LocalRotation) = (new(0, -130, 500), new(300), Pose.Yaw(175));
            unit.SetLayerBelow(stage.App.Layer("UIChar"));
            return box;
        });
        stage.App.Step();
        stage.Draw();
        // The box has its own target, which is read after a step and a draw. The image therefore
        // has the size of that target and not of the window.
        var target = stage.View.StageTarget(box)!;
        var image = Raylib.LoadImageFromTexture(new Texture2D { Id = target.Color, Width = target.Width, Height = target.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });
        // Textures that were drawn into are stored with the bottom row first.
        Raylib.ImageFlipVertical(ref image);
        Raylib.ExportImage(image, file);
    }

    /// <summary>A scene as the camera behind a hero shows it.</summary>
    public static void Scene(string name, string file, Vector2 where, float yaw, float pitch, float distance, float hour)
    {
        using var stage = new Stage();
        stage.App.Do(() => Scenes.Load(name));
        for (int i = 0; i < 3; i++) stage.App.Step();
        stage.App.Do(() =>
        {
            // A negative hour keeps the one the scene was loaded with.
            if (hour >= 0) Air.Main!.Hour = hour;
            var place = Scenes.FindFirst<Landscape>()!.Place!;
            // The point 0, 0 equals default and therefore means the start of the place.
            var at = where == default ? place.Start : place.On(where.X, where.Y);
            var hero = Assets.Get<Template>("Prefab/Player/My/Gaia").Create(Scenes.GetNode("Player"), "Hero", at, Pose.Yaw(yaw));
            hero.Get<Animator>().Show("Run", .1f, 6);
            var view = CameraView.Follow(at, yaw, pitch, distance);
            // Moves the scene's own main camera instead of calling Look, so only the eye and the
            // target of the view are used and the field of view stays as it was.
            var camera = Camera.Main!;
            camera.Node.Position = view.Eye;
            camera.Node.LookAt(view.Target);
        });
        stage.Save(file);
        Console.WriteLine($"{stage.DrawCalls} draw calls");
    }
}
