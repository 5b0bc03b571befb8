using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Evenings;

// READ=1: the hero takes all lessons, presses nothing before he has read what has come up, and lists in the end how long each text could be
// read. What is too short then has been taken away by the game.
public sealed partial class EveningsTests
{
    Reading? _reading;

    SceneClient Begin(Action<Hero> equip)
    {
        if (Asked("READ", 0) == 0)
            return Play("Ayla", Asked("JOB", 1), equip);
        var client = Arrive("Ayla", Asked("JOB", 1), equip);
        client.Do(() =>
        {
            foreach (var lesson in Enum.GetValues<EnTutorialType>())
                Settings.Set($"{client.HeroId}{lesson}", 1);
            foreach (var step in Data.menuContentTutorialSteps)
                CsGameData.Instance.GetMenuContent(step.contentId)!.MenuContentTutorialStepList.Add(new(step));
        });
        client.Hero.IsCreateEnter = true;
        _reading = new(() => _client);
        Until(() => client.Stands);
        return client;
    }

    /// <summary>Does what a lesson says, and closes the page to which it has led. Returns true if there was something to do.</summary>
    bool Learns()
    {
        if (_reading == null)
            return false;
        if (Scenes.FindNode("PopupTutorial") is { Rect.Alpha: 1 } lesson)
        {
            if (lesson.Get("ImageEffect").Active)
                App.Current.Input.Tap(lesson.Get("ImageEffect"));
            return true;
        }
        if (!EscapeKey.HasWork)
            return false;
        Press(Key.Escape);
        return true;
    }
}
