/*
 * Draws each named model four times side by side, turned to different sides, and saves one picture
 * per name. Run reuses one Set for all names: it clears the scene, lets Show place the figures and
 * the camera inside App.Do, and saves once that call is over. Show takes spacing and camera
 * distance from the model's own bounds, so small and huge models both fill the picture.
 */
using Engine.Art;

namespace Shots.World;

/// <summary>Models from four sides, one picture each; near shows the head.</summary>
sealed class ModelCommand : ICommand
{
    public string Name => "model";
    public string Help => "MODEL[@variant]... [near] --clip Idle --choices armor:102  models from four sides";

    public bool Run(Arguments given)
    {
        string choices = given["choices"] ?? "", clip = given["clip"] ?? "Idle";
        // Taken out before the loop, which would otherwise look for a model called "near".
        bool near = given.Words.Remove("near");
        _ = given.Name; // there must be one
        using var stage = new Set();
        foreach (string name in given.Words)
        {
            stage.App.Do(() =>
            {
                stage.Clear();
                Show(stage, name, choices, clip, near);
            });
            stage.Save(given.File(name));
        }
        return true;
    }

    static void Show(Set stage, string name, string choices, string clip, bool near)
    {
        stage.Ground("", 0);
        var model = stage.App.Library.Model(name.Split('@')[0], choices, 2);
        var mesh = model.Mesh;
        Console.WriteLine(
            $"{name}: {mesh.Vertices.Length} vertices, world quality {stage.App.Library.Model(name.Split('@')[0], choices).Mesh.Vertices.Length}"
        );
        float scale = model.Scale * (name.Contains('@') ? model.Variants[name.Split('@')[1]].Scale : 1);
        int eye = model.Rig.Find("R_Eye");
        // What people hold may overlap their neighbour.
        float width = MathF.Max(mesh.High.X - mesh.Low.X, mesh.High.Z - mesh.Low.Z) * (eye >= 0 ? .62f : 1.4f);
        float h = MathF.Max(mesh.High.Y, width) * scale;
        float top = eye >= 0 ? model.Rig.Bones[eye].Rest.Y * scale : h * .8f;
        float[] yaws = [180, 215, 270, 0];
        // The offsets -1.5, -.5, .5 and 1.5 centre the row on x = 0; the clip is shown at 0, .3,
        // .6 and .9.
        for (int i = 0; i < 4; i++)
            Set.Put(name, choices, new((i - 1.5f) * (near ? .62f : h * .78f), 0, 0), yaws[i]).Animator.Show(clip, .3f * i);
        stage.Look(
            near
                ? new CameraView(new(0, top + .25f, -6.4f), new(0, top - .02f, 0), 13)
                : new CameraView(new(0, h * .9f, -h * 6.6f), new(0, h * .5f, 0), 15)
        );
    }
}
