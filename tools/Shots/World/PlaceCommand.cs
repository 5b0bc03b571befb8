/*
 * Loads a scene of the game, puts a running hero into it and saves what a camera following him
 * sees. Run calls Load first, because Stand needs the scene's Player node, its main camera and the
 * ground heights of its Place. Scenes without a Player node are pictured with the view they bring
 * along.
 */
using Engine.Art;

namespace Shots.World;

/// <summary>A map scene with a hero in it.</summary>
sealed class PlaceCommand : ICommand
{
    public string Name => "place";
    public string Help =>
        "SCENE --x 0 --z 0 --yaw 0 --pitch 20 --distance 9 --hour 11 --quality 2  a map scene as the camera behind a hero shows it";

    public bool Run(Arguments given)
    {
        var where = new Vector2(given.Number("x", 0), given.Number("z", 0));
        using var stage = new Set(quality: (int)given.Number("quality", 2));
        Load(stage, given.Name);
        stage.App.Do(() =>
        {
            if (given["hour"] is not null) Air.Main!.Hour = given.Number("hour", 0);
            if (Scenes.FindNode("Player") is null) return; // it has its own view
            var place = Scenes.FindFirst<Landscape>()!.Place!;
            // A position of 0,0, given or left out, means the start of the place; any other is set
            // on the ground at that x and z.
            Stand(
                place,
                where == default ? place.Start : place.On(where.X, where.Y),
                given.Number("yaw", 0),
                given.Number("pitch", 20),
                given.Number("distance", 9)
            );
        });
        stage.App.Step();
        stage.Save(given.File(given.Name));
        Console.WriteLine($"{stage.DrawCalls} draw calls");
        return true;
    }

    internal static void Load(Set stage, string scene)
    {
        // Asked first, so that a mistyped name ends in a readable message.
        if (!stage.App.Do(() => Assets.Has<Template>("Scenes/" + scene)))
            throw new FormatException($"there is no scene '{scene}'; they are in content/Scenes");
        stage.App.Do(() => Scenes.Load(scene));
        for (int i = 0; i < 3; i++) stage.App.Step();
    }

    /// <summary>Puts a running hero there and the camera behind him.</summary>
    internal static Node Stand(Place place, Vector3 at, float yaw, float pitch, float distance)
    {
        var hero = Assets.Get<Template>("Prefab/Player/My/Gaia").Create(Scenes.GetNode("Player"), "Hero", at, Pose.Yaw(yaw));
        hero.Get<Animator>().Show("Run", .1f, 6);
        var view = CameraView.Follow(at, yaw, pitch, distance);
        var camera = Camera.Main!;
        // The eye is kept at least .6 above the ground under it, or a hill behind the hero could
        // swallow the camera. LookAt comes after, since the direction depends on the final
        // position.
        camera.Node.Position = view.Eye with { Y = MathF.Max(view.Eye.Y, place.At(view.Eye.X, view.Eye.Z) + .6f) };
        camera.Node.LookAt(view.Target);
        return hero;
    }
}
