using System.Globalization;
using System.Text.Json;
using Mrvn;
using SampleWorld;

namespace Tests.Evenings;

// Nobody wants to wait thirty evenings to see how one fight goes: KEEP=folder saves the game at every fifth level, and FROM=folder/1-20
// continues from there.
public sealed partial class EveningsTests
{
    const string Note = "hero.json";

    /// <summary>Which hero it was, and when.</summary>
    sealed record Saved(string Token, Guid HeroId, int Evening, DateTimeOffset At);

    Saved? _from;

    void Pack()
    {
        if (Environment.GetEnvironmentVariable("KEEP") is not { } home || Hero.Sheet.Level % 5 != 0)
            return;
        var folder = Directory
            .CreateDirectory(
                Path.Combine(home, string.Create(CultureInfo.InvariantCulture, $"{Game.Data.BaseJob(Hero.Sheet.JobId)}-{Hero.Sheet.Level}"))
            )
            .FullName;
        Copy(Folder, folder);
        File.WriteAllText(
            Path.Combine(folder, Note),
            JsonSerializer.Serialize(new Saved(_client.Token, _client.HeroId, _evening, Clock.GetUtcNow()))
        );
    }

    void Unpack()
    {
        if (Environment.GetEnvironmentVariable("FROM") is not { } folder)
            return;
        Copy(folder, Folder);
        _from = JsonSerializer.Deserialize<Saved>(File.ReadAllText(Path.Combine(folder, Note)))!;
        Clock.Pass((_from.At - Clock.GetUtcNow()).TotalSeconds);
    }

    /// <summary>
    /// FROM=folder/1-20 STAND=1 measures how long a hero lasts who stands still among the fiercest herd of its level, with the potions that
    /// its client drinks automatically.
    /// </summary>
    void Stand()
    {
        var herd = Wildlife
            .Herds.Where(herd =>
                LevelOf(herd) <= Hero.Sheet.Level
                && Data.monsters.First(row => row.monsterId == herd.MonsterId).visibilityRange > 0
                && herd.ContinentId != Ids.Continent.TallowCross
            )
            .MaxBy(LevelOf)!;
        Vector3 center = new(herd.Center.X, herd.Center.Y, herd.Center.Z);
        var (flasks, began) = (_client.Do(() => Chores.Flasks), Minutes);
        while (Hero.Sheet.ContinentId != herd.ContinentId || Vector3.Distance(_client.Position, center) > 3)
        {
            _client.Do(() =>
            {
                if (CsIngameData.Instance.ActiveScene && Player.State == CsHero.EnState.Idle)
                    CsGameEventToIngame.Instance.OnEventMapMove(herd.ContinentId, Me.InitEntranceLocationParam, center, 0);
            });
            Pass(1);
        }
        for (began = Minutes; Hero.Sheet.Hp > 0 && Minutes - began < 15; Pass(1))
            if ((int)((Minutes - began) * 60) % 20 == 0)
                Tell($"{(Minutes - began) * 60,4:0} s: {Hero.Sheet.Hp} health, {_client.Do(() => Foes)}");
        Tell(
            $"Level {Hero.Sheet.Level}: {(Hero.Sheet.Hp > 0 ? "still stands" : "has fallen")} after {(Minutes - began) * 60:0} s, {flasks - _client.Do(() => Chores.Flasks)} flasks"
        );
    }

    static void Copy(string from, string to)
    {
        foreach (var file in Directory.GetFiles(from))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)), true);
    }
}
