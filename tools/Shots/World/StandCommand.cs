/*
 * Pictures a hero in the IntroCharacter scene at a chosen time of a film. The scene is loaded and
 * stepped before the hero's stand is created in it, his own light is switched on, and the film is
 * bound and played. Time then advances in even steps up to the moment to save.
 */
using Engine.Art;

namespace Shots.World;

/// <summary>A hero on the screen where heroes are created or chosen, at a moment of his film.</summary>
sealed class StandCommand : ICommand
{
    public string Name => "stand";
    public string Help => "Gaia|Asura|Deva|Witch --time 1 --film Create  a hero on the screen where heroes are created or chosen";

    public bool Run(Arguments given)
    {
        var job = given.Name;
        using var stage = new Set();
        stage.App.Do(() => Scenes.Load("IntroCharacter"));
        for (int i = 0; i < 3; i++) stage.App.Step();
        stage.App.Do(() =>
        {
            var stand = Assets.Get<Template>($"Prefab/Select/{job}").Create(Scenes.GetNode("CharacterList"));
            Scenes.GetNode("LightList/Light").Get<Node>(job + "_LightSetting").Active = true;
            var timeline = stand.Get<Timeline>();
            timeline.Film = Assets.Get<Film>($"Prefab/Select/TimeLine/{job}{given["film"] ?? "Create"}Timeline");
            timeline.Wrap = Wrap.Hold;
            timeline.Bind(0, stand.Get<Node>("Character"));
            timeline.Bind(1, stand.Get<Node>("Character"));
            timeline.Bind(2, stand.Get<Node>("IntroCamera/CharacterCamera"));
            timeline.Play();
        });
        // Steps of a thirtieth of a second play the film through instead of jumping: time 1 takes
        // about 30 steps.
        for (var t = 0f; t < given.Number("time", 3); t += 1 / 30f) stage.App.Step(1 / 30f);
        stage.Save(given.File("stand-" + job));
        return true;
    }
}
