using Mrvn;
using Tests.Ingame;

namespace Tests.Monkey;

// A press that was meant for something that has just closed or changed must neither cost anything nor send the hero away, and any other
// press must arrive.
public sealed partial class MonkeyTests
{
    /// <summary>Shorter than the time for which such a press is ignored.</summary>
    static readonly TimeSpan s_blink = TimeSpan.FromSeconds(.25);

    /// <summary>Longer than any press is ignored, even by a hand that goes on pressing at the same place.</summary>
    static readonly TimeSpan s_noticed = TimeSpan.FromSeconds(1.1);

    /// <summary>
    /// What a player sees under the pointer, what was there before, and between which two moments it has changed or the pointer has come.
    /// </summary>
    sealed record Sight(Vector2 At, string Seen, string? Before, DateTimeOffset From, DateTimeOffset To);

    readonly Dictionary<Guid, Sight> _sights = [];
    DateTimeOffset _looked;

    void LookUnderPointer(SceneClient client)
    {
        var (at, seen) = client.Do(() => (Input.Position, SeenUnderPointer()));
        var sight = _sights.GetValueOrDefault(client.HeroId);
        if ((sight?.At, sight?.Seen) != (at, seen))
            _sights[client.HeroId] = new(at, seen, sight?.At == at ? sight.Seen : null, _looked, Clock.GetUtcNow());
    }

    static string SeenUnderPointer()
    {
        if (Ui.Hit(Input.Position) is not { } node) return "";
        if (node.FindAbove<Control>() is not { } control) return PathOf(node);
        var texts = control.Node.FindAll<Label>(hidden: false).Select(label => label.Text);
        return $"{PathOf(control.Node)} \"{string.Concat(string.Join(" ", texts).Where(letter => !char.IsDigit(letter)))}\"";
    }

    /// <summary>A mere picture does nothing when it is pressed, so nobody notices if the press is ignored.</summary>
    static bool IsPictureUnderPointer() =>
        Ui.Hit(Input.Position) is { } node && node.FindAbove<IPointerDown>() == null && node.FindAbove<IPointerClick>() == null;

    /// <summary>Presses wherever the pointer is, without looking.</summary>
    void PressBlindly(SceneClient client)
    {
        if (_sights.GetValueOrDefault(client.HeroId) is not { } sight || Lag > 1) return;
        var isSudden = sight.Before != null && Clock.GetUtcNow() - sight.From < s_blink;
        if (_luck.Next(isSudden ? 3 : 30) > 0 || !isSudden && Clock.GetUtcNow() - sight.To < s_noticed) return;
        Did(isSudden ? "presses too late" : "presses again");
        var (purse, way, isPicture) = (PurseOf(client), client.Do(WayOfHero), client.Do(IsPictureUnderPointer));
        client.Do(() => App.Current.Input.Tap(Input.Position.X, Input.Position.Y));
        Steps(1);
        var isTaken = client.Do(() => Input.WasPressed);
        if (!isSudden && !isTaken && !isPicture)
            Fault($"lost press {PlaceOf(sight)}", $"A press of {sight.Seen} is ignored\n  {client.Do(State)}");
        if (!isSudden || !isTaken) return;
        Steps(3);
        if (PurseOf(client) < purse)
            Fault($"costly press {PlaceOf(sight)}", $"A press that was meant for {sight.Before} buys {sight.Seen}\n  {client.Do(State)}");
        // While a film hides the pages, a press can only have been meant for the world.
        if (sight.Before != "" && sight.Seen.EndsWith("PanelTouch") && client.Do(WayOfHero) is { } now && now != way)
            Fault($"stray press {PlaceOf(sight)}", $"A press that was meant for {sight.Before} sends the hero away\n  {client.Do(State)}");
    }

    static string PlaceOf(Sight sight) => string.Concat($"{sight.Before} {sight.Seen}".Where(letter => !char.IsDigit(letter)));

    long PurseOf(SceneClient client) => Game.Run(() =>
    {
        var sheet = Game.People.Hero(client.HeroId)!.Sheet;
        return sheet.Gold + sheet.OwnDia;
    });

    static Vector3? WayOfHero() =>
        CsGameData.Instance.MyHeroTransform is { } node && node != null && node.Find<CsMyPlayer>() is { State: CsHero.EnState.MoveByTouch } hero
            ? hero.MovePos
            : null;
}
