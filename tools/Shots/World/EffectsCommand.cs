/*
 * Sets up to 24 matching effects out in a grid in the village, each with a figure beside it, and
 * saves one picture. Their names are printed in the order of the grid, row by row, as the picture
 * has no labels.
 */
using Engine.Art;

namespace Shots.World;

/// <summary>Effects side by side at the same age, chosen by a part of their name.</summary>
sealed class EffectsCommand : ICommand
{
    public string Name => "effects";
    public string Help => "[part of a name] --age .25 --hour 11  effects side by side";

    public bool Run(Arguments given)
    {
        // Without a word, no name is left out and the first 24 are shown.
        var only = given.Words.FirstOrDefault("");
        var (age, hour) = (given.Number("age", .25f), given.Number("hour", 11));
        using var stage = new Set();
        stage.App.Do(() =>
        {
            var place = stage.Ground("village", hour)!;
            var names = stage.App.Library.Effects.Keys.Where(n => n.Contains(only, StringComparison.OrdinalIgnoreCase)).Take(24).ToArray();
            if (names.Length == 0) throw new FormatException($"no effect has '{only}' in its name; they are in content/effects.txt");
            Console.WriteLine(string.Join(", ", names));
            // Makes the grid wider than deep: 24 effects give √43.2, rounded up to 7 columns, in 4
            // rows.
            int columns = (int)MathF.Ceiling(MathF.Sqrt(names.Length * 1.8f));
            for (int i = 0; i < names.Length; i++)
            {
                var at = place.On((i % columns - (columns - 1) / 2f) * 4.6f - 38, -6 + i / columns * -4.6f);
                // The age is set directly, so no time has to pass in the scene.
                Effect.Play(names[i], at).Get<Effect>().Age = age;
                Set.Put("gaia", "", at, 180, 1).Animator.Show("Idle", 0);
            }
            stage.Look(CameraView.Follow(place.On(-38, -7 - names.Length / columns * 2.3f), 0, 28, 3 + columns * 4.2f));
        });
        stage.Save(given.File("effects" + only));
        return true;
    }
}
