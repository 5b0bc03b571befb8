/*
 * Sells a hero in a running dungeon a timed boost to its attributes, paid in gold or dia. The
 * purchase sits in the run's Blessings, where StrengthenBesides looks it up. Watch calls
 * EndBlessings at the start of each run's turn to drop boosts that have run out or outlived the
 * run.
 */
using ClientCommon;
using WebCommon;

namespace Server;

// Blessings that heroes buy inside, for a limited time. They exist in every kind that has such a command in the protocol.
abstract partial class Runs
{
    [Command("*MoneyBuffActivate")]
    Blessed MoneyBuffActivate(Hero hero, CommandBody command)
    {
        const int gold = 1;
        var run = RunOf<Run>(hero) is { IsOver: false } running && hero.Sheet.Hp > 0 ? running : throw Refuse(101);
        var buff = Data.One(Data.Rows.moneyBuffs, row => row.buffId, command.CopyTo(new Chosen()).buffId) ?? throw Refuse(102);
        if (buff.moneyType == gold)
            hero.Sheet.PayGold(buff.moneyAmount, 103);
        else
            hero.Sheet.PayDia(buff.moneyAmount, 103);
        // Stored before the refresh, because StrengthenBesides reads it from the run. Buying again
        // replaces the old blessing and its end time, so times don't add up.
        run.Blessings[hero] = (buff, Now.AddSeconds(buff.lifetime));
        return new()
        {
            maxHP = The<Growth>().Refresh(hero).MaxHp,
            gold = hero.Sheet.Gold,
            ownDia = hero.Sheet.OwnDia,
            unOwnDia = hero.Sheet.UnOwnDia,
        };
    }

    /// <summary>Blessings end when their time is up, and at the latest with the run.</summary>
    void EndBlessings(Run run)
    {
        // Copied first, since the loop removes entries.
        foreach (var (hero, blessing) in run.Blessings.Where(held => run.IsOver || held.Value.EndsAt <= Now).ToArray())
        {
            run.Blessings.Remove(hero);
            var (maxHp, hp) = The<Growth>().Refresh(hero);
            // A blessing whose time is up counts as finished even if the run is over too.
            Tell(hero, News(blessing.EndsAt <= Now ? "MoneyBuffFinished" : "MoneyBuffCancel", new Health { maxHP = maxHp, hp = hp }));
        }
    }

    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        if (RunOf<Run>(hero)?.Blessings.TryGetValue(hero, out var blessing) != true)
            return;
        // Only the part beyond 1 is passed on: a factor of 1.25 becomes 0.25.
        foreach (var row in Data.Many(Data.Rows.moneyBuffAttrs, row => row.buffId, blessing.Buff.buffId))
            attrs.Affect(row.attrId, row.attrFactor - 1);
    }

    protected sealed class Chosen
    {
        public int buffId;
    }

    sealed class Health
    {
        public int maxHP, hp;
    }

    sealed class Blessed
    {
        public int maxHP, ownDia, unOwnDia;
        public long gold;
    }
}
