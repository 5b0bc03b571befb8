using ClientCommon;

namespace Server;

/// <summary>Experience, levels, and the attributes that all features together give a hero.</summary>
sealed class Growth : Rules
{
    /// <summary>The minimum health, so that heroes survive in a world without game data.</summary>
    const int LeastHp = 100;

    /// <summary>
    /// The last known battle power of every hero asked about. Lists ask about many heroes who are offline, whose power hardly changes.
    /// </summary>
    readonly Dictionary<Hero, long> _powers = [];

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var sheet = hero.Sheet;
        (login.level, login.exp) = (sheet.Level, sheet.Exp);
        (login.maxHP, login.hp) = (MaxHpOf(hero), sheet.Hp = Math.Min(sheet.Hp, MaxHpOf(hero)));
        login.maxBattlePower = HighestPowerOf(hero);
    }

    public override void Logout(Hero hero) => HighestPowerOf(hero);

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        var sheet = hero.Peek<HeroSheet>();
        if (Data.JobLevel(sheet.JobId, sheet.Level) is { } row)
            attrs.Add(
                Data,
                row.maxHpAttrValueId,
                row.physicalOffenseAttrValueId,
                row.magicalOffenseAttrValueId,
                row.physicalDefenseAttrValueId,
                row.magicalDefenseAttrValueId
            );
    }

    public Attrs AttrsOf(Hero hero) => AttrsOf(hero, out _);

    /// <param name="attack">the part of the attack that also counts as offense in the battle power</param>
    Attrs AttrsOf(Hero hero, out int attack)
    {
        var attrs = new Attrs();
        foreach (var feature in Game.Features)
            feature.Strengthen(hero, attrs);
        attack = attrs[Attr.Attack];
        foreach (var feature in Game.Features)
            feature.StrengthenBesides(hero, attrs);
        attrs.Add(Attr.MaxHp, Math.Max(0, LeastHp - attrs[Attr.MaxHp]));
        return attrs;
    }

    public int MaxHpOf(Hero hero) => The<Transformations>().MaxHpOf(hero) ?? AttrsOf(hero)[Attr.MaxHp];

    /// <summary>Called after the hero's attributes have changed. Returns the health, capped at the new maximum.</summary>
    public (int MaxHp, int Hp) Refresh(Hero hero)
    {
        var (max, sheet) = (MaxHpOf(hero), hero.Sheet);
        sheet.Hp = Math.Min(sheet.Hp, max);
        HighestPowerOf(hero);
        Tell(InView(hero), new SEBHeroMaxHpChangedEventBody { heroId = hero.Id, maxHp = max, hp = sheet.Hp });
        return (max, sheet.Hp);
    }

    /// <summary>Like <see cref="Refresh"/>, but also tells the player: for changes outside a command of the hero.</summary>
    public void RefreshAndTell(Hero hero)
    {
        var (maxHp, hp) = Refresh(hero);
        Tell(hero, new SEBMaxHpChangedEventBody { maxHp = maxHp, hp = hp });
    }

    /// <summary>Calculated like in the hero's own client: attack also counts as offense, and skills have a power of their own.</summary>
    public long BattlePowerOf(Hero hero)
    {
        const int physical = 1;
        if (hero.Session == null && _powers.TryGetValue(hero, out var known))
            return known;
        var attrs = AttrsOf(hero, out var attack);
        attrs.Add(Data.Job(hero.Peek<HeroSheet>().JobId)?.offenseType == physical ? Attr.PhysicalOffense : Attr.MagicalOffense, attack);
        return _powers[hero] =
            The<Skills>().PowerOf(hero) + (Data.Rows.attrs ?? []).Sum(row => (long)attrs[row.attrId] * row.battlePowerFactor);
    }

    [Every(60)] void ReckonAnew() => _powers.Clear();

    /// <summary>Gives experience; a new level heals. Returns how much was really gained, which at the last level is nothing.</summary>
    public long Gain(Hero hero, long exp)
    {
        var (sheet, before) = (hero.Sheet, hero.Sheet.Level);
        if (sheet.Level >= MaxLevel || exp <= 0)
            return 0;
        exp = The<Guilds>().Blessed(hero, exp);
        for (sheet.Exp += exp; sheet.Level < MaxLevel && sheet.Exp >= Needed(sheet.Level); sheet.Level++)
            sheet.Exp -= Needed(sheet.Level);
        if (sheet.Level >= MaxLevel)
            sheet.Exp = Math.Min(sheet.Exp, Needed(sheet.Level)); // the surplus has no use
        if (sheet.Level > before)
            Rise(hero);
        return exp;
    }

    /// <summary>The hero's level and the progress to the next one: 20.5 is halfway to level 21.</summary>
    public double WayOf(Hero hero) =>
        hero.Peek<HeroSheet>() is var sheet && sheet.Level < MaxLevel ? sheet.Level + (double)sheet.Exp / Needed(sheet.Level) : sheet.Level;

    /// <summary>False at the last level, where experience has no use.</summary>
    public bool CanLearn(Hero hero) => hero.Sheet.Level < MaxLevel;

    /// <summary>Like <see cref="Gain"/>, but also tells the player: for experience won outside a command.</summary>
    public void GainInBattle(Hero hero, long exp)
    {
        if (Gain(hero, exp) is > 0 and var gained)
            Tell(
                hero,
                new SEBExpAcquisitionEventBody
                {
                    acquiredExp = gained,
                    level = hero.Sheet.Level,
                    exp = hero.Sheet.Exp,
                    maxHp = MaxHpOf(hero),
                    hp = hero.Sheet.Hp,
                }
            );
    }

    /// <summary>The highest battle power that the hero has ever had.</summary>
    public long HighestPowerOf(Hero hero) => hero.State<Peak>().BattlePower = Math.Max(hero.State<Peak>().BattlePower, BattlePowerOf(hero));

    int MaxLevel => Math.Max(1, (Data.Rows.jobLevelMasters ?? []).Select(row => row.level).DefaultIfEmpty(1).Max());
    long Needed(int level) => Data.Level(level) is { nextLevelUpExp: > 0 and var exp } ? exp : long.MaxValue;

    /// <summary>A new level heals, but doesn't revive: a fallen hero still gains experience from what its party does.</summary>
    void Rise(Hero hero)
    {
        if (hero.Sheet.Hp > 0)
            hero.Sheet.Hp = MaxHpOf(hero);
        Tell(
            InView(hero),
            new SEBHeroLevelUpEventBody
            {
                heroId = hero.Id,
                level = hero.Sheet.Level,
                maxHp = MaxHpOf(hero),
                hp = hero.Sheet.Hp,
            }
        );
        foreach (var feature in Game.Features)
            feature.LevelUp(hero);
    }

    sealed class Peak
    {
        public long BattlePower;
    }
}
