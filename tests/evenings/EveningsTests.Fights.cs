using Mrvn;
using Server;

namespace Tests.Evenings;

// How hard is one dungeon? FROM=folder/1-20 FIGHTS=StoryDungeon:3,TradeShip makes the hero fight each of them several times on one evening,
// and do nothing else.
public sealed partial class EveningsTests
{
    const int Rounds = 6;

    void Fight(string wishes)
    {
        SitDown();
        foreach (var wish in wishes.Split(','))
        {
            var dungeon = Enum.Parse<EnDungeon>(wish.Split(':')[0]);
            var kind = _client.Do(() => CsDungeonKind.Of(dungeon)!.Cards.First(card => card.Lock == null));
            var stage = wish.Contains(':')
                ? int.Parse(wish.Split(':')[1], System.Globalization.CultureInfo.InvariantCulture)
                : _client.Do(() => kind.DefaultStage);
            var (before, began) = (_fights.Count, Minutes);
            for (var round = 0; round < Rounds; round++)
            {
                Rest(stage);
                var (deaths, level) = (_deaths, Hero.Sheet.Level);
                _doing = wish;
                _fights.Add((level, Delve(kind, stage), _deaths - deaths));
            }
            Tell($"{wish}: {Sum(_fights[before..])} on level {Hero.Sheet.Level}, {(Minutes - began) / Rounds:0.0} minutes each");
        }
    }

    /// <summary>As if a day had passed, but the hero gains no experience, and all difficulties are open.</summary>
    void Rest(int stage)
    {
        GoesOnUntil(() => Hero.Place is { IsContinent: true } && _client.Stands && !Player.Dead, 1, () => { });
        Game.Run(() =>
        {
            foreach (var record in Hero.State<Runs.Records>().Kinds.Values)
            {
                record.Plays = new();
                for (var easier = 1; easier < stage; easier++)
                    record.Cleared.TryAdd(easier, 1);
            }
            Game.The<Staminas>().Spend(Hero, -Data.gameConfig.maxStamina, 0);
            (Hero.Sheet.Exp, Hero.Sheet.Gold) = (0, Math.Max(Hero.Sheet.Gold, 30_000));
        });
        _house.LookAgain();
        GoesOnUntil(() => _house.IsTidy && !IsReading, 2, () => { });
        _client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.None));
    }
}
