using ClientCommon;

namespace Server;

/// <summary>Experience, levels, and the attributes that all features together give a hero.</summary>
sealed class Growth : Rules
{
    /// <summary>The minimum health, so that heroes survive in a world without game data.</summary>
    const int LeastHp = 100;

    /// <summary>How many heroes <see cref="LookAfterAbsent"/> has gone through in this round.</summary>
    int _seen;

    /// <summary>Those who were in play when the server stopped and, in an older saved game, everybody.</summary>
    public override void Start() =>
        Game.Try("Growth", () => Reckon(Game.People.Heroes.Where(hero => hero.Peek<HeroSheet>().BattlePower == null)));

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var sheet = hero.Sheet;
        sheet.BattlePower = null;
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

    public Attrs AttrsOf(Hero hero)
    {
        var attrs = new Attrs();
        foreach (var feature in Game.Features)
            feature.Strengthen(hero, attrs);
        attrs.AttackAsOffense = attrs[Attr.Attack];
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
        (sheet.Hp, sheet.BattlePower) = (Math.Min(sheet.Hp, max), null);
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

    /// <summary>
    /// Heroes who aren't in play have it in their sheets, because rankings ask about everybody. It is forgotten there when a hero logs in
    /// or its attributes change, and <see cref="LookAfterAbsent"/> corrects what time or a new version of the game has changed.
    /// </summary>
    /// <param name="attrs">the hero's attributes, if the caller has already worked them out</param>
    public long BattlePowerOf(Hero hero, Attrs? attrs = null) => hero.Session != null
        ? PowerOf(hero, attrs)
        : hero.Peek<HeroSheet>().BattlePower ?? (hero.Sheet.BattlePower = PowerOf(hero, attrs)).Value;

    /// <summary>Calculated like in the hero's own client: attack also counts as offense, and skills have a power of their own.</summary>
    long PowerOf(Hero hero, Attrs? attrs = null)
    {
        const int physical = 1;
        attrs ??= AttrsOf(hero);
        var offense = Data.Job(hero.Peek<HeroSheet>().JobId)?.offenseType == physical ? Attr.PhysicalOffense : Attr.MagicalOffense;
        return The<Skills>().PowerOf(hero) + (Data.Rows.attrs ?? [])
            .Sum(row => (long)(attrs.Own(row.attrId) + (row.attrId == (int)offense ? attrs.AttackAsOffense : 0)) * row.battlePowerFactor);
    }

    /// <summary>Goes round all heroes, a few at a time.</summary>
    [Every(60)]
    void LookAfterAbsent()
    {
        const int atOnce = 50;
        var some = Game.People.Heroes.Skip(_seen).Take(atOnce).ToArray();
        _seen = some.Length < atOnce ? 0 : _seen + atOnce;
        Reckon(some);
    }

    /// <summary>Stores the battle power of those who aren't in play, and frees their memory.</summary>
    void Reckon(IEnumerable<Hero> heroes)
    {
        foreach (var hero in heroes.Where(hero => hero.Session == null && hero.Peek<HeroSheet>().Name != null))
        {
            hero.Sheet.BattlePower = PowerOf(hero);
            hero.Release<HeroSheet>();
        }
    }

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

    /// <summary>What comes with the level, for example wings, can make the hero tougher, so it comes first.</summary>
    void Rise(Hero hero)
    {
        foreach (var feature in Game.Features)
            feature.LevelUp(hero);
        Heal(hero);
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
    }

    /// <summary>A new level heals, but doesn't revive: a fallen hero still gains experience from what its party does.</summary>
    public void Heal(Hero hero)
    {
        if (hero.Sheet.Hp > 0)
            hero.Sheet.Hp = MaxHpOf(hero);
    }

    sealed class Peak
    {
        public long BattlePower;
    }
}
