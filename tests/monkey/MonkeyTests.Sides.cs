using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Monkey;

// A player sees what the server knows about the hero, and a refused player can read why.
public sealed partial class MonkeyTests
{
    /// <summary>How many seconds server and client may differ. A hit is only shown when it lands.</summary>
    const int LongestDelay = 10;

    /// <summary>The distance by which positions may differ, since a few steps are always on their way.</summary>
    const float Elbowroom = 8;

    /// <summary>What was refused at random, and everything else that was refused, by its code.</summary>
    readonly List<string> _moods = [];
    readonly Dictionary<string, string> _refused = [];

    /// <summary>For the summary: how often the rules have refused a command, and with which code.</summary>
    readonly Dictionary<string, int> _refusals = [];

    /// <summary>The number that each player read last time. Another player may be refused with the same one later.</summary>
    readonly Dictionary<Guid, string?> _read = [];

    /// <summary>Since when the two sides differ, and in what.</summary>
    readonly Dictionary<Guid, (string How, DateTimeOffset When)> _apart = [];

    void CompareSides(SceneClient client)
    {
        var (apart, now) = (Difference(client), Clock.GetUtcNow());
        if (apart == "" || apart != _apart.GetValueOrDefault(client.HeroId).How) _apart[client.HeroId] = (apart, now);
        else if (now - _apart[client.HeroId].When > TimeSpan.FromSeconds(LongestDelay))
            Fault(apart, $"For the server the hero {apart}\n  {client.Do(State)}");

        foreach (var line in Log.Where(line => line.Contains(" refused with ")))
        {
            var (isMood, number) = (_moods.Remove(line), line.Split(' ')[^1]);
            // If a mood has the same number, it may be the one that the player is about to read.
            if (isMood || _refused.GetValueOrDefault(number) != "") _refused[number] = isMood ? "" : line;
            if (!isMood) _refusals[line] = _refusals.GetValueOrDefault(line) + 1;
        }
        var (code, before) = (client.Do(NumberRead), _read.GetValueOrDefault(client.HeroId));
        _read[client.HeroId] = code;
        if (code != null && code != before && _refused.Remove(code, out var refused) && refused != "")
            Fault(refused, $"{refused}, and the player reads only that number");
    }

    string Difference(SceneClient client)
    {
        var hero = Game.People.Hero(client.HeroId)!;
        // A film ends before the journey home begins.
        if (hero.Session == null || !client.Stands || client.Do(() => CsIngameData.Instance.Directing)) return "";
        return client.Do(() =>
            CsGameData.Instance.MyHeroTransform is not { } node || node == null || node.Find<CsMyPlayer>() is not { } shown ? ""
            : hero.Place?.InstanceId != shown.PlaceInstanceId ? "is elsewhere"
            : hero.Peek<HeroSheet>().Hp <= 0 != shown.Dead ? "is not as dead or alive as he looks"
            : shown.IsStateIdle && Vector3.Distance(Mrvn.Net.CsMrvnSession.Translate(hero.Position), node.Position) > Elbowroom
                ? "stands elsewhere"
            : ""
        );
    }

    /// <summary>The message for a refusal that no page should cause consists only of a number.</summary>
    static string? NumberRead()
    {
        if (!CsPanelModal.IsAsking) return null;
        var (words, message) = (
            CsConfiguration.Instance.GetString("PUBLIC_ERROR_00101").Split("{0}"),
            Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text
        );
        return message.StartsWith(words[0], StringComparison.Ordinal) ? message[words[0].Length..^words[1].Length] : null;
    }
}
