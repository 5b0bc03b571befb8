using ClientCommon;

namespace Server;

/// <summary>A few dungeons a day can be skipped for free, more of them with guide's notes.</summary>
[StoredAs("Skips")]
sealed class Sweeps : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login) => login.freeSweepDailyCount = Of(hero);

    public int Of(Hero hero) => hero.Peek<Tally>().Free.On(Today);

    /// <summary>Pays for a skip, and returns the slot that the notes were taken from, if any were needed.</summary>
    public PDInventorySlot? Spend(Hero hero, int codeWhenShort)
    {
        if (Of(hero) >= Data.Config.dungeonFreeSweepDailyCount)
            return The<Inventory>().Take(hero, Data.Config.dungeonSweepItemId, 1, codeWhenShort)[0];
        hero.State<Tally>().Free.Add(Today);
        return null;
    }

    sealed class Tally
    {
        public DailyCount Free = new();
    }
}
