using ClientCommon;

namespace Server;

/// <summary>Heroes far behind the strongest hero of the world get more experience from fights.</summary>
sealed class WorldLevel : Rules
{
    int _best;

    int Best => _best > 0 ? _best : _best = Look();

    int Look() => Game.People.Heroes.Select(hero => hero.Peek<HeroSheet>().Level).DefaultIfEmpty(1).Max();

    /// <summary>The best hero may have been deleted.</summary>
    [Every(60)] void LookAgain() => Change(Look());

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.serverMaxLevel = _best = Math.Max(Best, hero.Sheet.Level);

    public override void LevelUp(Hero hero)
    {
        if (hero.Sheet.Level > Best)
            Change(hero.Sheet.Level);
    }

    /// <summary>Clients show how much more experience their heroes get.</summary>
    void Change(int best)
    {
        if (best == _best)
            return;
        _best = best;
        Tell(All, new SEBServerMaxLevelUpdatedEventBody { serverMaxLevel = best });
    }

    public float FactorOf(Hero hero)
    {
        var level = hero.Peek<HeroSheet>().Level;
        return level < Data.Rows.gameConfig.worldLevelExpBuffMinHeroLevel ? 1
            : 1 + ((Data.Rows.worldLevelExpFactors ?? []).FirstOrDefault(row => row.levelGap == Best - level)?.expFactor ?? 0);
    }
}
