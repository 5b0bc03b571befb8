using ClientCommon;

namespace Server;

/// <summary>Dungeons about points, which are worth gold and experience. The best result of each difficulty is shown to everybody.</summary>
abstract class PointRuns : PartyRuns
{
    /// <summary>The difficulties in the game data, each for a range of hero levels.</summary>
    protected abstract IEnumerable<object> Difficulties { get; }

    /// <summary>An item that everybody gets on top.</summary>
    protected abstract (int ItemId, int Count) Prize { get; }

    /// <summary>The prices in gems for twice and three times the experience.</summary>
    protected abstract (int Twice, int Thrice) Prices { get; }

    protected abstract Body RecordNews(Best best);

    Grade GradeOf(int difficulty) =>
        Difficulties.Select(row => row.CopyTo(new Grade())).FirstOrDefault(grade => grade.difficulty == difficulty) ?? throw Refuse(107);

    protected override bool IsFor(Hero hero, int difficulty) =>
        GradeOf(difficulty) is var grade
        && hero.Peek<HeroSheet>().Level is var level
        && grade.minHeroLevel <= level
        && level <= grade.maxHeroLevel;

    protected override Run Create(int difficulty) => new Match(new Place(Game), Row) { Difficulty = difficulty };

    /// <summary>A hero who has come back hears how far the others have got.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        base.Arrived(hero, place);
        if (RunIn<Match>(place) is { Points: > 0 } run)
            Tell(hero, News("PointAcquisition", new Total { point = run.Points }));
    }

    protected void Score(Match run, int points)
    {
        run.Points += points;
        Tell(run.Place.Heroes, News("PointAcquisition", new Total { point = run.Points }));
    }

    protected void Win(Match run, int points)
    {
        run.Points += points;
        End(run, "Clear", hero => Reward(run, hero));
    }

    /// <summary>Points give experience even if the run fails.</summary>
    protected override void TimeOver(Run run) => End(run, "Fail", hero => Gains(hero, Teach((Match)run, hero, PointsWorth((Match)run))));

    long PointsWorth(Match run) => Data.ExpReward(GradeOf(run.Difficulty).pointExpRewardId) * run.Points;

    Outcome Reward(Match run, Hero hero)
    {
        var grade = GradeOf(run.Difficulty);
        var gained = Teach(run, hero, Data.ExpReward(grade.expRewardId) + PointsWorth(run));
        hero.Sheet.Gold += Data.GoldReward(grade.goldRewardId) + Data.GoldReward(grade.pointGoldRewardId) * run.Points;
        Remember(run, hero);
        var outcome = Gains(hero, gained);
        var loot = Hand(hero, [Prize]);
        (outcome.point, outcome.booty, outcome.changedInventorySlots) = (run.Points, loot.booties[0], loot.changedInventorySlots);
        return outcome;
    }

    long Teach(Match run, Hero hero, long exp)
    {
        var gained = The<Growth>().Gain(hero, exp);
        // More experience isn't for sale if the hero can't gain any.
        if (exp > 0 && The<Growth>().CanLearn(hero))
            run.Learned[hero] = exp;
        return gained;
    }

    Outcome Gains(Hero hero, long gained) => new()
    {
        acquiredExp = gained,
        level = hero.Sheet.Level,
        exp = hero.Sheet.Exp,
        maxHP = The<Growth>().MaxHpOf(hero),
        hp = hero.Sheet.Hp,
        gold = hero.Sheet.Gold,
        maxGold = hero.Sheet.MaxGold,
    };

    /// <summary>Once after the end, a hero can buy more experience for purchased gems: as much again, or twice as much.</summary>
    [Command("*AdditionalRewardExpReceive")]
    More MoreExp(Hero hero, CommandBody command)
    {
        var times = command.CopyTo(new Choice()).rewardExpType;
        var run = RunOf<Match>(hero);
        Require(times is 1 or 2 && run?.Learned.ContainsKey(hero) == true, 101);
        var price = times == 1 ? Prices.Twice : Prices.Thrice;
        Require(hero.Sheet.UnOwnDia >= price, 102);
        hero.Sheet.PayUnOwnDia(price);
        run.Learned.Remove(hero, out var learned);
        return Gains(hero, The<Growth>().Gain(hero, learned * times)).CopyTo(new More { unOwnDia = hero.Sheet.UnOwnDia });
    }

    // Records

    protected IEnumerable<Best> BestOf(Hero hero) => hero.Peek<Records>().Of(GetType().Name);
    protected IEnumerable<Best> BestOfAll => Game.World.Peek<Records>().Of(GetType().Name);

    void Remember(Match run, Hero hero)
    {
        var sheet = hero.Sheet;
        var best = new Best
        {
            heroId = hero.Id,
            heroName = sheet.Name ?? "",
            heroJobId = sheet.JobId,
            heroNationId = sheet.NationId,
            difficulty = run.Difficulty,
            point = run.Points,
        };
        hero.State<Records>().Beats(GetType().Name, best);
        if (Game.World.State<Records>().Beats(GetType().Name, best))
            Tell(All, RecordNews(best));
    }

    public sealed class Best
    {
        public Guid heroId;
        public string heroName = "";
        public int heroJobId, heroNationId, difficulty, point;
    }

    public new sealed class Records
    {
        public Dictionary<string, List<Best>> Kinds = [];

        public IEnumerable<Best> Of(string kind) => Kinds.GetValueOrDefault(kind) ?? [];

        /// <summary>Replaces the previous result if this one is better.</summary>
        public bool Beats(string kind, Best best)
        {
            if (!Kinds.TryGetValue(kind, out var all))
                Kinds[kind] = all = [];
            if (all.Exists(other => other.difficulty == best.difficulty && other.point >= best.point))
                return false;
            all.RemoveAll(other => other.difficulty == best.difficulty);
            all.Add(best);
            return true;
        }
    }

    protected sealed class Match(Place place, object row) : Run(place, row)
    {
        public int Points, Fallen;

        /// <summary>The experience won by those who may still buy more of it.</summary>
        public Dictionary<Hero, long> Learned { get; } = [];
    }

    protected sealed class Grade
    {
        public int difficulty, minHeroLevel, maxHeroLevel;
        public long goldRewardId, expRewardId, pointGoldRewardId, pointExpRewardId;
    }

    protected sealed class Choice
    {
        public int rewardExpType;
    }

    sealed class Total
    {
        public int point;
    }

    class Outcome
    {
        public int point, level, maxHP, hp;
        public long acquiredExp, exp, gold, maxGold;
        public PDItemBooty? booty;
        public PDInventorySlot[]? changedInventorySlots;
    }

    sealed class More : Outcome
    {
        public int unOwnDia;
    }
}
