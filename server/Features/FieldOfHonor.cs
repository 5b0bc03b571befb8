/*
 * Keeps a ranking of heroes and champions, lets heroes duel a copy of a rival, and pays rewards by
 * rank. FieldOfHonorInfo shows the rivals and remembers them in Page, and a challenge picks one of
 * them by its rank. The challenge creates a Duel with a copy from CopyOf, and
 * FieldOfHonorChallenge then enters it. Fallen or TimeOver leads to Finish, which has Settle
 * change the ladder and both histories before it pays. Apart from that, Post fixes the ranks at
 * midnight, and FieldOfHonorRankingRewardReceive pays by those fixed ranks, not by the live
 * ladder.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The arena: a ladder of all heroes and champions. A hero who beats somebody of a higher rank takes that rank. The rival is a
/// copy that the challenger's client leads.
/// </summary>
sealed class FieldOfHonor : Runs
{
    const int Rivals = 5, MostRemembered = 8;

    /// <summary>
    /// Heroes deal as much damage as monsters can take. These factors make a duel last half a minute instead of five seconds.
    /// </summary>
    const int Endurance = 4;
    /// <summary>
    /// Scales the offense of the copy in Weakened: 1000 becomes 200.
    /// </summary>
    public const float Restraint = .2f;

    WPDFieldOfHonor Row => Data.Rows.fieldOfHonor;

    protected override int PlaysAllowed(Hero hero) => VipOf(hero).fieldOfHonorEnterCount;

    // The ladder

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // These are the ranks of last midnight. A hero who wasn't on the ladder then gets 0.
        var (board, duels) = (Game.World.Peek<Board>(), hero.Peek<Duels>());
        (login.dailyFieldOfHonorRankingNo, login.dailyfieldOfHonorRanking) = (board.No, board.Places.GetValueOrDefault(hero.Id));
        (login.rewardedDailyFieldOfHonorRankingNo, login.fieldOfHonorDailyPlayCount) = (duels.RewardedNo, PlaysOf(hero));
    }

    /// <summary>
    /// The ids of all participants, the best first. Whoever asks starts at the bottom, once its level is high enough for the arena.
    /// </summary>
    List<Guid> Ladder(Hero newcomer)
    {
        // This is the stored list itself, not a copy. Settle swaps entries in what this method
        // returns, and that is how a new rank is kept.
        var ladder = Game.World.State<Board>().Ladder;
        // Champions who aren't on the ladder yet join at the bottom, the strongest first. On an
        // empty ladder this gives the starting order.
        ladder.AddRange(
            Game.Champions.Where(champion => !ladder.Contains(champion.Id))
                .OrderByDescending(champion => champion.BattlePower)
                .Select(champion => champion.Id)
        );
        // Ids that belong to neither a hero nor a champion drop out, and everybody below moves up.
        ladder.RemoveAll(id => The<Profiles>().Known(id) == null && ChampionOf(id) == null);
        // A hero below the required level stays off the ladder, so IndexOf gives -1 and its rank
        // is shown as 0.
        if (!ladder.Contains(newcomer.Id) && newcomer.Peek<HeroSheet>().Level >= Row.requiredHeroLevel)
            ladder.Add(newcomer.Id);
        return ladder;
    }

    Champion? ChampionOf(Guid id) => Game.Champions.FirstOrDefault(champion => champion.Id == id);

    /// <summary>Whom the hero may challenge: the next ones above it and, near the top, some below.</summary>
    (int Place, Guid Id)[] RivalsOf(Hero hero)
    {
        var ladder = Ladder(hero);
        var mine = ladder.IndexOf(hero.Id) + 1;
        // False sorts before true, so places above the hero come first, the nearest leading, and
        // places below fill what is left of the five. Rank 10 gets 5 to 9, while rank 3 gets 1, 2,
        // 4, 5 and 6. The last Order puts the chosen ones back in ladder order.
        return
        [
            .. Enumerable
                .Range(1, ladder.Count)
                .Where(place => place != mine)
                .OrderBy(place => place > mine)
                .ThenBy(place => Math.Abs(place - mine))
                .Take(Rivals)
                .Order()
                .Select(place => (place, ladder[place - 1])),
        ];
    }

    FieldOfHonorInfoResponseBody FieldOfHonorInfo(Hero hero)
    {
        Require(hero.Sheet.Level >= Row.requiredHeroLevel, 101);
        var (ladder, rivals) = (Ladder(hero), RivalsOf(hero));
        // The challenge names a rank, not a hero. Keeping the list makes sure that the rank still
        // means the rival whom the player saw, even if the ladder has changed meanwhile.
        hero.Moment<Page>().Rivals = rivals;
        return new()
        {
            date = Now.DateTime,
            myRanking = ladder.IndexOf(hero.Id) + 1,
            successiveCount = hero.Peek<Duels>().Won,
            playCount = PlaysOf(hero),
            histories = [.. hero.Peek<Duels>().Past],
            matchedRankings = [.. rivals.Select(rival => Show(rival.Id, rival.Place))],
        };
    }

    PDFieldOfHonorHero Show(Guid id, int place)
    {
        var known = The<Profiles>().Show(id);
        // CopyTo fills the fields that both records share. The three below have other names in the
        // target and are set by hand.
        var shown = known.CopyTo(new PDFieldOfHonorHero { ranking = place });
        (shown.equippedSubGears, shown.wingParts, shown.realAttrs) = (
            known.equippedHeroSubGears,
            known.heroWingParts,
            known.realAttrValues
        );
        return shown;
    }

    FieldOfHonorTopRankingListResponseBody FieldOfHonorTopRankingList(Hero hero)
    {
        var ladder = Ladder(hero);
        // At least one rank is shown, even if the configured count is 0. The pattern "is var
        // known" matches anything, so the null branch is never taken.
        return new()
        {
            myRanking = ladder.IndexOf(hero.Id) + 1,
            rankings =
            [
                .. ladder
                    .Take(Math.Max(1, Data.Config.rankingDisplayMaxCount))
                    .Select(
                        (id, i) =>
                            The<Profiles>().Show(id) is var known
                ? new PDFieldOfHonorRanking
                {
                    ranking = i + 1,
                    heroId = id,
                    name = known.name,
                    nationId = known.nationId,
                    battlePower = known.battlePower,
                }
                : null!
    ),
],
        };
    }

    /// <summary>
    /// An id that isn't on the ladder is shown with rank 0, because IndexOf gives -1.
    /// </summary>
    FieldOfHonorRankerInfoResponseBody FieldOfHonorRankerInfo(Hero hero, FieldOfHonorRankerInfoCommandBody command) =>
        new() { ranker = Show(command.heroId, Ladder(hero).IndexOf(command.heroId) + 1) };

    // Once a day the ranks are fixed, and each earns a reward.

    [Midnight]
    void Post()
    {
        var board = Game.World.State<Board>();
        board.No++;
        // A snapshot, so duels fought later in the day don't change the reward. ToDictionary
        // throws on a repeated id, so the ladder must hold each id once, which the Contains checks
        // in Ladder see to.
        board.Places = board.Ladder.Select((id, i) => (id, i)).ToDictionary(one => one.id, one => one.i + 1);
        foreach (var hero in All)
            Tell(
                hero,
                new SEBFieldOfHonorDailyRankingUpdatedEventBody { rankingNo = board.No, ranking = board.Places.GetValueOrDefault(hero.Id) }
            );
    }

    FieldOfHonorRankingRewardReceiveResponseBody FieldOfHonorRankingRewardReceive(Hero hero)
    {
        var (board, duels) = (Game.World.Peek<Board>(), hero.State<Duels>());
        var place = board.Places.GetValueOrDefault(hero.Id);
        // Both ends belong to the range: a row from 4 to 10 covers rank 7 as well as 4 and 10. If
        // several rows match, all of their rewards are paid.
        var rewards = Data
            .Rows.fieldOfHonorRankingRewards.Where(row => row.highRanking <= place && place <= row.lowRanking)
            .Select(row => row.itemRewardId)
            .ToArray();
        Require(place > 0 && rewards.Length > 0, 101);
        // One reward per posting. The number of the last paid posting is compared, so the next
        // midnight, which raises No, opens the reward again. Before the first posting both numbers
        // are 0, but Places is empty and the check above refuses already.
        Require(duels.RewardedNo != board.No, 102);
        duels.RewardedNo = board.No;
        return new()
        {
            rewardedRankingNo = board.No,
            booties =
            [
                .. rewards
                    .Select(Data.ItemReward)
                    .OfType<WPDItemReward>()
                    .Select(row => new PDItemBooty
                    {
                        id = row.itemId,
                        count = row.itemCount,
                        owned = row.itemOwned,
                    }),
            ],
            changedInventorySlots = The<Mails>().Hand(hero, rewards),
        };
    }

    // The duel

    void ContinentExitForFieldOfHonorChallenge(Hero hero, ContinentExitForFieldOfHonorChallengeCommandBody command)
    {
        // Uses the rivals last shown, or the present ones if the hero hasn't opened the page. The
        // ladder check then refuses a rival who has dropped out since.
        var rival = Array.Find(hero.Moment<Page>().Rivals ?? RivalsOf(hero), rival => rival.Place == command.targetRanking);
        Require(Ladder(hero).Contains(rival.Id), 101);
        Admit(hero, Row);
        var run = new Duel(new Place(Game), Row) { RivalId = rival.Id };
        run.Rival = CopyOf(run.RivalId, hero, new(Row.targetXPosition, Row.targetYPosition, Row.targetZPosition), Row.targetYRotation);
        // The key is the id of the copy, which differs from RivalId. Fallen compares with the same
        // id to tell who lost.
        run.Place.Copies[run.Rival.Seen.id] = run.Rival;
        Open(run, hero);
    }

    /// <summary>A copy with a leader gets an id of its own, because the original may be in play, or be the challenger's friend.</summary>
    public HeroCopy CopyOf(Guid id, Hero? leader, PDVector3 at, float rotationY)
    {
        // The id must belong to a hero or a champion. Heroes are described as others see them,
        // while champions are converted from their profile.
        var seen = The<Profiles>().Known(id) is { } rival ? The<Entrance>().Describe(rival) : Seen(The<Profiles>().Show(id));
        var attrs = Weakened(The<Profiles>().Known(id) is { } known ? The<Growth>().AttrsOf(known) : StrengthOf(ChampionOf(id)!));
        seen.id = leader == null ? id : Guid.NewGuid();
        // Both values come from the weakened attributes, so the copy starts with full health at
        // the strength it fights with, whatever health the original has left.
        seen.maxHP = seen.hp = attrs[Attr.MaxHp];
        (seen.position, seen.rotationY) = (at, rotationY);
        (seen.isRiding, seen.isFishing, seen.isBattleMode, seen.transformationMonsterId) = (false, false, false, 0);
        seen.isDistorting = false;
        return new(leader, seen, attrs);
    }

    static PDHero Seen(HeroInfoResponseBody champion)
    {
        // The two pieces of gear have another type in the target record, so they are converted
        // separately. Missing gear stays null.
        var seen = champion.CopyTo(new PDHero());
        (seen.equippedWeapon, seen.equippedArmor) = (
            champion.equippedWeapon?.CopyTo(new PDHeroMainGear()),
            champion.equippedArmor?.CopyTo(new PDHeroMainGear())
        );
        return seen;
    }

    static Attrs Weakened(Attrs own)
    {
        // Starts from nothing, so attributes not named here don't reach the copy. Health of 5000
        // becomes 20000 and offense of 1000 becomes 200, while defense, Smash and Guard stay as
        // they are.
        var attrs = new Attrs();
        attrs.Add(Attr.MaxHp, own[Attr.MaxHp] * Endurance);
        foreach (var attr in new[] { Attr.PhysicalOffense, Attr.MagicalOffense, Attr.Attack })
            attrs.Add(attr, (int)(own[attr] * Restraint));
        foreach (var attr in new[] { Attr.PhysicalDefense, Attr.MagicalDefense, Attr.Smash, Attr.Guard })
            attrs.Add(attr, own[attr]);
        return attrs;
    }

    /// <summary>
    /// The base values of the champion's class at its level, plus gear and skills. Those add the same to every class, as much per point of
    /// battle power as played heroes have on average.
    /// </summary>
    public Attrs StrengthOf(Champion champion)
    {
        const float health = .29f, attack = .02f, defense = .012f;
        var attrs = new Attrs();
        // Without a row for this class and level, the result stays empty and battle power adds
        // nothing.
        if (Data.JobLevel(champion.JobId, champion.Level) is not { } row)
            return attrs;
        attrs.Add(
            Data,
            row.maxHpAttrValueId,
            row.physicalOffenseAttrValueId,
            row.magicalOffenseAttrValueId,
            row.physicalDefenseAttrValueId,
            row.magicalDefenseAttrValueId
        );
        // Grows evenly with the level: 1 at level 30 and 1.5 at level 60. It scales attack and
        // defense but not health.
        var late = .5f + champion.Level / 60f; // at low levels, battle power consists mostly of health
        // At level 30, a battle power of 100000 adds about 29000 health, 2000 attack and 1200 to
        // each defense.
        attrs.Add(Attr.MaxHp, (int)(health * champion.BattlePower));
        attrs.Add(Attr.Attack, (int)(attack * late * champion.BattlePower));
        attrs.Add(Attr.PhysicalDefense, (int)(defense * late * champion.BattlePower));
        attrs.Add(Attr.MagicalDefense, (int)(defense * late * champion.BattlePower));
        return attrs;
    }

    /// <summary>
    /// Second half of the challenge, which needs the Duel opened before. Fill puts the rival into
    /// the answer.
    /// </summary>
    FieldOfHonorChallengeResponseBody FieldOfHonorChallenge(Hero hero) => (FieldOfHonorChallengeResponseBody)Enter(hero, "Challenge");

    protected override void Fill(Run run, Hero hero, Body body)
    {
        if (body is FieldOfHonorChallengeResponseBody entry)
            entry.targetHero = ((Duel)run).Rival.Seen;
        else if (body is FieldOfHonorAbandonResponseBody left)
        {
            // Leaving a duel that has begun is settled as a loss first, so the win streak read
            // below is already 0. Before the beginning, leaving costs nothing on the ladder or in
            // the streak.
            if (HasBegun(run, hero))
                GaveUp(run, hero);
            (left.successiveCount, left.honorPoint) = (hero.Peek<Duels>().Won, hero.Sheet.HonorPoint);
        }
    }

    protected override void StartStep(Run run) => Tell(run.Place.Heroes, new SEBFieldOfHonorStartEventBody());

    /// <summary>
    /// The challenger's client leads the rival, and could let it stand there and take hits. After a while the server makes it strike back.
    /// </summary>
    protected override void Tend(Run run)
    {
        const int patience = 5;
        var duel = (Duel)run;
        // Strikes only when KeptOff has reached the limit, the last blow is at least a second old
        // and exactly one hero is in the place, whom the pattern also names.
        if (duel.Rival.KeptOff < patience || duel.NextBlow > Now || run.Place.Heroes is not [var hero])
            return;
        duel.NextBlow = Now.AddSeconds(1);
        The<Battle>().Attack(duel.Rival, run.Place, hero, hero.Position, force: 1);
    }

    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        // If the copy fell, the challenger has won. Any other id means a loss. A duel that is
        // already over isn't finished again.
        if (RunIn<Duel>(place) is { IsOver: false } run)
            Finish(run, isWon: heroId == run.Rival.Seen.id);
    }

    /// <summary>
    /// A rival still standing when the time is up has held its rank, so this is a loss.
    /// </summary>
    protected override void TimeOver(Run run) => Finish((Duel)run, isWon: false);

    /// <summary>
    /// Goes to Settle directly and not through Finish, so giving up is recorded but earns no honor
    /// points, experience or deed.
    /// </summary>
    protected override void GaveUp(Run run, Hero hero) => Settle(hero, (Duel)run, isWon: false);

    protected override bool GivesBack => false;

    void Finish(Duel run, bool isWon) => End(run, isWon ? "Clear" : "Fail", hero =>
    {
        // Comes first, because the outcome below reports the rank and the win streak that result
        // from it.
        Settle(hero, run, isWon);
        Count(hero, Deed.FieldOfHonor);
        // A reward id without a row adds 0.
        hero.Sheet.HonorPoint += (int)(
            Data.One(
                Data.Rows.honorPointRewards,
                row => row.honorPointRewardId,
                isWon ? Row.winnerHonorPointRewardId : Row.loserHonorPointRewardId
            )?.value
            ?? 0
        );
        var gained = The<Growth>().Gain(hero, Numbers.Worth(hero.Sheet.Level, isWon ? 3 : 1));
        return new Outcome
        {
            myRanking = Ladder(hero).IndexOf(hero.Id) + 1,
            successiveCount = hero.Peek<Duels>().Won,
            honorPoint = hero.Sheet.HonorPoint,
            acquiredExp = gained,
            level = hero.Sheet.Level,
            exp = hero.Sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = hero.Sheet.Hp,
        };
    });

    /// <summary>A win can only improve the hero's rank. Both sides keep a record of the duel.</summary>
    void Settle(Hero hero, Duel run, bool isWon)
    {
        var ladder = Ladder(hero);
        // These count from 0, so a smaller index is a better rank, and -1 means not on the ladder.
        // Indexes are looked up now, at the end of the duel, because the ladder may have changed
        // during it.
        var (mine, his) = (ladder.IndexOf(hero.Id), ladder.IndexOf(run.RivalId));
        // Beating rank 5 from rank 10 swaps indexes 9 and 4, while beating rank 12 changes
        // nothing. The test also rules out -1 on either side, so the swap never uses an invalid
        // index.
        var takesPlace = isWon && his >= 0 && his < mine;
        if (takesPlace)
            (ladder[mine], ladder[his]) = (ladder[his], ladder[mine]);
        hero.State<Duels>().Won = isWon ? hero.State<Duels>().Won + 1 : 0;
        Remember(hero, isChallenger: true, isWon, mine, takesPlace ? his : mine, run.RivalId, run.Rival.Seen.name);
        // Champions keep no history. For the rival the result is reversed, and its new rank is the
        // challenger's old one if they have swapped.
        if (The<Profiles>().Known(run.RivalId) is { } rival)
            Remember(rival, isChallenger: false, !isWon, his, takesPlace ? mine : his, hero.Id, hero.Sheet.Name!);
    }

    void Remember(Hero hero, bool isChallenger, bool isWon, int before, int after, Guid otherId, string otherName)
    {
        var past = hero.State<Duels>().Past;
        // Turns indexes into ranks by adding 1, so a side that isn't on the ladder is recorded
        // with 0. The flag isChallenged is true in the history of the hero who made the challenge.
        past.Insert(
            0,
            new()
            {
                isChallenged = isChallenger,
                isWin = isWon,
                oldRanking = before + 1,
                ranking = after + 1,
                targetHeroId = otherId,
                targetHeroName = otherName,
                regTime = Now,
            }
        );
        // One entry is added per call, so removing one is enough: the ninth sits at index 8.
        if (past.Count > MostRemembered)
            past.RemoveAt(MostRemembered);
    }

    sealed class Duel(Place place, WPDFieldOfHonor row) : Run(place, row)
    {
        /// <summary>The hero or champion that is copied.</summary>
        public Guid RivalId { get; init; }
        /// <summary>
        /// Set right after the duel is created and before Open, because Tend, Fallen and Fill read
        /// it without a check.
        /// </summary>
        public HeroCopy Rival = null!;
        /// <summary>
        /// Starts in the distant past, so the first blow isn't delayed.
        /// </summary>
        public DateTimeOffset NextBlow;
    }

    /// <summary>Whom the player sees at which rank. They may have changed places since.</summary>
    sealed class Page
    {
        /// <summary>
        /// Null until the hero has opened the arena's page. A challenge then works out the rivals
        /// itself.
        /// </summary>
        public (int Place, Guid Id)[]? Rivals;
    }

    sealed class Board
    {
        /// <summary>
        /// The live order, the best first. A rank is the index plus 1.
        /// </summary>
        public List<Guid> Ladder = [];

        /// <summary>The ranks of last midnight, and how often they have been fixed.</summary>
        public Dictionary<Guid, int> Places = [];
        public int No;
    }

    sealed class Duels
    {
        /// <summary>Wins in a row.</summary>
        public int Won;
        /// <summary>
        /// The value of Board.No for which this hero last took the reward.
        /// </summary>
        public int RewardedNo;

        /// <summary>The latest first.</summary>
        public List<PDFieldOfHonorHistory> Past = [];
    }

    sealed class Outcome
    {
        public int myRanking, successiveCount, honorPoint, level, maxHP, hp;
        public long acquiredExp, exp;
    }
}
