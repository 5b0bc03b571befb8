using ClientCommon;

namespace Server;

/// <summary>
/// Rivalry between nations: on continents and in the underground maze, heroes of different nations can attack each other, unless their
/// nations are allies. Striking a rival down is worth merit, but only once in a while, and not to heroes far above the rival's level.
/// Whoever has lost twice is left alone, so that nobody can ruin a player's evening.
/// </summary>
sealed class Pvp : Rules
{
    const int MeritForKill = 10, MeritForAssist = 5, MostLevelsAbove = 10;

    /// <summary>How near the victor's party has to be to share in the victory.</summary>
    const float Near = 30;

    /// <summary>A hero who arrives or gets up before a rival's eyes is invincible for so many seconds.</summary>
    const int PeaceOnArrival = 5;

    /// <summary>Further arrivals within this period don't count, or going to and fro through a gate would be safe for ever.</summary>
    static readonly TimeSpan s_betweenArrivals = TimeSpan.FromSeconds(30);

    static readonly TimeSpan s_blowCounts = TimeSpan.FromSeconds(10), s_worthNothing = TimeSpan.FromHours(1);

    /// <summary>A hero who loses a second fight or cart to rivals within this period is left alone for as long.</summary>
    static readonly TimeSpan s_respite = TimeSpan.FromHours(1);

    /// <summary>Whether the hero is where nations meet.</summary>
    public bool IsInTheOpen(Hero hero) => hero.Place is { IsContinent: true } || The<UndergroundMaze>().IsInside(hero);

    public override bool AreFoes(Hero hero, Hero other)
    {
        var (own, foreign) = (hero.Peek<HeroSheet>().NationId, other.Peek<HeroSheet>().NationId);
        return foreign != own && foreign != The<NationAlliances>().AllyOf(own) && IsInTheOpen(hero);
    }

    /// <summary>A war between the two nations has rules and rewards of its own.</summary>
    bool AreRivals(Hero hero, Hero other) => AreFoes(hero, other) && !The<NationWars>().AreFoes(hero, other);

    /// <summary>Remembers who has hit a hero, because everybody who helps to strike it down is rewarded.</summary>
    public void Remember(Hero hero, Guid attackerId) => hero.Moment<Wounds>().By[attackerId] = Now;

    /// <summary>
    /// Whether the hero is in a fight in which another hero has just struck it. Calls are a way out of a fight with monsters, but not of
    /// this. Whoever has got up elsewhere since is free.
    /// </summary>
    public bool IsUnderAttack(Hero hero) =>
        The<Battle>().IsFighting(hero) && hero.Moment<Wounds>().By.Values.Any(struck => struck > Now - s_blowCounts);

    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        if (
            by is not PDHeroAttacker { heroId: var victorId }
            || place.Heroes.Find(hero => hero.Id == victorId) is not { } victor
            || Game.People.Hero(heroId) is not { } fallen
        )
            return;
        Lose(fallen, victor);
        if (fallen.Peek<Feats>().WorthNothingUntil > Now)
            return;
        var (party, wounds, level) = (InParty(victor).ToArray(), fallen.Moment<Wounds>().By, fallen.Peek<HeroSheet>().Level);
        foreach (var hero in place.Heroes.Where(IsRewarded).ToArray())
        {
            fallen.State<Feats>().WorthNothingUntil = Now + s_worthNothing;
            Reward(hero, isAssist: hero != victor);
        }

        bool IsRewarded(Hero hero) =>
            AreRivals(hero, fallen)
            && hero.Peek<HeroSheet>().Level <= level + MostLevelsAbove
            && (
                hero == victor
                || wounds.GetValueOrDefault(hero.Id) > Now - s_blowCounts
                || party.Contains(hero) && hero.Position.DistanceTo(fallen.Position) <= Near
            );
    }

    void Reward(Hero hero, bool isAssist)
    {
        var (feats, ranks) = (hero.State<Feats>(), The<Ranks>());
        ranks.GainMerit(hero, isAssist ? MeritForAssist : MeritForKill);
        (isAssist ? feats.Assists : feats.Kills).Add(Today);
        var news = new SEBPvpKillEventBody
        {
            date = Today,
            killCount = feats.Kills.Count,
            exploitPoint = hero.Sheet.ExploitPoint,
            dailyExploitPoint = ranks.MeritTodayOf(hero),
        };
        Tell(hero, isAssist ? news.CopyTo(new SEBPvpAssistEventBody { assistCount = feats.Assists.Count }) : news);
    }

    /// <summary>A rival has struck the hero down or broken its cart.</summary>
    public void Lose(Hero hero, Hero rival)
    {
        if (!AreRivals(rival, hero))
            return;
        var feats = hero.State<Feats>();
        if (feats.LostAt + s_respite > Now)
            feats.LeftAloneUntil = Now + s_respite;
        feats.LostAt = Now;
    }

    /// <summary>Whether the hero and its cart are to be left alone after two defeats.</summary>
    bool HasRespite(Hero hero) => hero.Peek<Feats>().LeftAloneUntil > Now;

    /// <summary>The same for a rival who attacks. The enemies in a war don't care.</summary>
    public bool HasRespite(Hero hero, Hero rival) => HasRespite(hero) && !The<NationWars>().AreFoes(hero, rival);

    /// <summary>Whether no rival can attack the hero. Where its nation is at war, the enemies can.</summary>
    public bool IsLeftAlone(Hero hero) => !The<NationWars>().IsAtWar(hero) && IsProtected(hero);

    /// <summary>
    /// Whether the hero is at war, but protected from a rival who has no part in it. Then he can't hurt that rival either, unless he gives
    /// up his protection by attacking him openly.
    /// </summary>
    public bool IsSparedBy(Hero rival, Hero hero) =>
        The<NationWars>().IsAtWar(hero) && !The<NationWars>().AreFoes(hero, rival) && IsProtected(hero);

    /// <summary>
    /// Like herds, rivals also leave alone whoever is near enough to somebody to talk and isn't fighting. Nothing protects a hero who is
    /// robbing a neighbouring nation or taunting it.
    /// </summary>
    bool IsProtected(Hero hero) =>
        IsInTheOpen(hero)
        && !The<TimedWork>().IsAt<NationErrands>(hero)
        && !The<TrueHero>().IsHoldingOut(hero)
        && (HasRespite(hero) || !The<Battle>().IsFighting(hero) && The<Monsters>().IsAmongPeople(hero) && HasRivalNear(hero));

    /// <summary>Everybody by nation, counted every second, so that nobody has to look for rivals in a crowd of compatriots.</summary>
    ILookup<int, Hero> _nations = Array.Empty<Hero>().ToLookup(_ => 0);

    [Every(1)]
    void Count() => _nations = All.ToLookup(hero => hero.Peek<HeroSheet>().NationId);

    bool HasRivalNear(Hero hero)
    {
        var own = hero.Peek<HeroSheet>().NationId;
        return _nations
            .Where(nation => nation.Key != own && nation.Key != The<NationAlliances>().AllyOf(own))
            .Any(nation => nation.Any(other => other.Place == hero.Place && Place.IsAround(other, hero) && AreRivals(other, hero)));
    }

    /// <summary>A hero who attacks a rival gives up its own protection. In arenas and wars it doesn't.</summary>
    public void Challenge(Hero hero, Hero target)
    {
        if (hero.Peek<Feats>().LeftAloneUntil > Now && AreRivals(hero, target))
            hero.State<Feats>().LeftAloneUntil = default;
    }

    /// <summary>
    /// A hero has appeared. Whoever struck it down may be waiting there, and the player may still be looking at the loading screen.
    /// </summary>
    public void Appeared(Hero hero, bool isRevived)
    {
        var arrivals = hero.Moment<Arrivals>();
        if (!isRevived && arrivals.NextPeace > Now || !InView(hero).Any(other => AreRivals(other, hero)))
            return;
        arrivals.NextPeace = Now + s_betweenArrivals;
        The<AbnormalStates>().Spare(hero, PeaceOnArrival);
    }

    sealed class Arrivals
    {
        public DateTimeOffset NextPeace;
    }

    /// <summary>When each attacker last hit a hero.</summary>
    sealed class Wounds
    {
        public readonly Dictionary<Guid, DateTimeOffset> By = [];
    }

    sealed class Feats
    {
        public DailyCount Kills = new(), Assists = new();

        /// <summary>Until then, nobody gets merit for striking this hero down again.</summary>
        public DateTimeOffset WorthNothingUntil;

        /// <summary>When the hero last lost a fight or a cart to a rival, and until when that can't happen again.</summary>
        public DateTimeOffset LostAt, LeftAloneUntil;
    }
}
