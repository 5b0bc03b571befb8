/*
 * Lets heroes send each other presents and thanks, and keeps the points that these bring.
 * PresentSend and PresentReply pass a Parcel to Hand, which either delivers it at once or stores
 * it in the receiver's Esteem until Arrived. The points are counted in Esteem by week and for all
 * time, and Sorted turns them into rankings on request. Post fixes the weekly places on the Board,
 * which belongs to the whole world, and the two reward commands pay out from there. The code reads
 * through Peek and takes State where it may change something.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Presents between heroes. The giver earns generosity, the receiver popularity. Every Monday the rankings of the past week are fixed in
/// each nation, and the best can claim a reward.
/// </summary>
sealed class Presents : Rules
{
    /// <summary>
    /// Moves on by itself on Monday, whereas Board.Week stays behind until Post has run. That
    /// difference is how Post notices that a week has ended.
    /// </summary>
    DateTime Week => ThisMonday;

    public override void Start()
    {
        // Matters for a new world only. With the week left at its default, the first Post would
        // see a difference and raise the ranking number for a week that was never counted.
        var board = Game.World.State<Board>();
        if (board.Week == default)
            board.Week = Week;
    }

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var (board, mine) = (Game.World.Peek<Board>(), hero.Peek<Esteem>());
        (login.weeklyPresentPopularityPoint, login.weeklyPresentContributionPoint) = (mine.Popularity.On(Week), mine.Generosity.On(Week));
        // Both rankings share one number because Post fixes them together.
        login.nationWeeklyPresentPopularityPointRankingNo = login.nationWeeklyPresentContributionPointRankingNo = board.No;
        (login.nationWeeklyPresentPopularityPointRanking, login.nationWeeklyPresentContributionPointRanking) = (
            board.Popular.GetValueOrDefault(hero.Id),
            board.Generous.GetValueOrDefault(hero.Id)
        );
        (login.rewardedNationWeeklyPresentPopularityPointRankingNo, login.rewardedNationWeeklyPresentContributionPointRankingNo) = (
            mine.PopularRewardedNo,
            mine.GenerousRewardedNo
        );
    }

    /// <summary>Hands over what came while the hero was offline, as soon as the player can see it.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        var greeting = hero.Moment<Greeting>();
        if (greeting.IsDone)
            return;
        // From now on Hand delivers directly, and later changes of place return early above.
        greeting.IsDone = true;
        if (hero.Peek<Esteem>().Waiting.Count == 0)
            return;
        // A parcel whose sender is no longer known is dropped without a word, since the whole list
        // is cleared afterwards.
        foreach (var parcel in hero.State<Esteem>().Waiting)
            if (The<Profiles>().Known(parcel.From) is { } sender)
                Deliver(hero, sender, parcel);
        hero.State<Esteem>().Waiting.Clear();
    }

    PresentSendResponseBody PresentSend(Hero hero, PresentSendCommandBody command)
    {
        var target = The<Profiles>().Known(command.targetHeroid);
        Require(target != null && target != hero, 101);
        var present = (Data.Rows.presents ?? []).FirstOrDefault(row => row.presentId == command.presentId) ?? throw Refuse(102);
        Require(VipOf(hero).vipLevel >= present.requiredVipLevel && The<Nations>().MayGive(hero), 103);
        // The payment stands after the other checks and before the first change, so that a refused
        // present neither costs anything nor gives points.
        hero.Sheet.PayDia(present.requiredDia, 104);
        var (mine, theirs) = (hero.State<Esteem>(), target.State<Esteem>());
        // The week's Monday is the key of the weekly count, while the all-time sum just grows. A
        // hero who gives 10 points in each of two weeks has 10 for the current week and 20 in all.
        mine.Generosity.Add(Week, present.contributionPoint);
        mine.AllGenerosity += present.contributionPoint;
        theirs.Popularity.Add(Week, present.popularityPoint);
        theirs.AllPopularity += present.popularityPoint;
        theirs.Thanks.Add(hero.Id);
        // Has to follow the points above, because Deliver tells the receiver the new weekly total.
        Hand(target, hero, new() { From = hero.Id, PresentId = present.presentId });
        Tell(All, new SEBHeroPresentEventBody
        {
            presentId = present.presentId,
            senderId = hero.Id,
            senderName = hero.Sheet.Name,
            senderNationId = hero.Sheet.NationId,
            targetId = target.Id,
            targetName = target.Peek<HeroSheet>().Name,
            targetNationId = target.Peek<HeroSheet>().NationId,
        });
        return new()
        {
            weekStartDate = Week,
            weeklyPresentContributionPoint = mine.Generosity.On(Week),
            ownDia = hero.Sheet.OwnDia,
            unOwnDia = hero.Sheet.UnOwnDia,
        };
    }

    /// <summary>One thank-you for each present.</summary>
    void PresentReply(Hero hero, PresentReplyCommandBody command)
    {
        var giver = The<Profiles>().Known(command.targetHeroid);
        // Remove takes out one entry and returns false if there is none, so this check also uses
        // up the thank-you. After two presents from the same giver, two replies pass and a third
        // is refused.
        Require(giver != null && hero.State<Esteem>().Thanks.Remove(giver.Id), 101);
        // PresentId stays 0, which Deliver takes as the sign of a thank-you.
        Hand(giver, hero, new() { From = hero.Id });
    }

    /// <summary>
    /// A hero who is online but hasn't been greeted yet gets the parcel through Waiting too, so
    /// Arrived hands it over together with the older ones, in the order in which they came.
    /// </summary>
    void Hand(Hero hero, Hero sender, Parcel parcel)
    {
        if (hero.Session != null && hero.Moment<Greeting>().IsDone)
            Deliver(hero, sender, parcel);
        else
            hero.State<Esteem>().Waiting.Add(parcel);
    }

    /// <summary>
    /// Week and points are those at the time of delivery. A present sent last week and delivered
    /// today is announced with this week's total, which may not include it.
    /// </summary>
    void Deliver(Hero hero, Hero sender, Parcel parcel)
    {
        var from = sender.Peek<HeroSheet>();
        Tell(hero, parcel.PresentId == 0
            ? new SEBPresentReplyReceivedEventBody { senderId = sender.Id, senderName = from.Name, senderNationId = from.NationId }
            : new SEBPresentReceivedEventBody
            {
                presentId = parcel.PresentId,
                senderId = sender.Id,
                senderName = from.Name,
                senderNationId = from.NationId,
                weekStartDate = Week,
                weeklyPresentPopularityPoint = hero.Peek<Esteem>().Popularity.On(Week),
            });
    }

    // The rankings: all-time for all players, and weekly for the hero's nation.

    ServerPresentPopularityPointRankingResponseBody ServerPresentPopularityPointRanking(Hero hero) =>
        ListPopular<ServerPresentPopularityPointRankingResponseBody>(hero, Sorted(0, one => one.AllPopularity));

    /// <summary>
    /// Computed live from the current week, so it differs from the fixed places on the Board, which
    /// decide the rewards.
    /// </summary>
    NationWeeklyPresentPopularityPointRankingResponseBody NationWeeklyPresentPopularityPointRanking(Hero hero) =>
        ListPopular<NationWeeklyPresentPopularityPointRankingResponseBody>(
            hero,
            Sorted(hero.Peek<HeroSheet>().NationId, one => one.Popularity.On(Week))
        );

    ServerPresentContributionPointRankingResponseBody ServerPresentContributionPointRanking(Hero hero) =>
        ListGenerous<ServerPresentContributionPointRankingResponseBody>(hero, Sorted(0, one => one.AllGenerosity));

    NationWeeklyPresentContributionPointRankingResponseBody NationWeeklyPresentContributionPointRanking(Hero hero) =>
        ListGenerous<NationWeeklyPresentContributionPointRankingResponseBody>(
            hero,
            Sorted(hero.Peek<HeroSheet>().NationId, one => one.Generosity.On(Week))
        );

    /// <summary>
    /// Fills one response type and copies it to T, so that the server's and the nation's ranking
    /// share this code.
    /// </summary>
    T ListPopular<T>(Hero hero, List<Placed> places) where T : class, new()
    {
        var rows = places.Select(place =>
        {
            var row = Shown(place).CopyTo(new PDPresentPopularityPointRanking());
            row.popularityPoint = place.Points;
            return row;
        }).ToArray();
        // The hero's own row is looked up before the list is cut: if 50 rows are displayed, a hero
        // in place 73 still sees it. Without any points there is no such row, and myRanking is
        // null. At least one row is displayed even if the configured number is 0.
        return new ServerPresentPopularityPointRankingResponseBody
        {
            myRanking = Array.Find(rows, row => row.heroId == hero.Id),
            rankings = rows.Take(Math.Max(1, Data.Config.presentPopularityPointRankingDisplayMaxCount)).ToArray(),
        }.CopyTo(new T());
    }

    T ListGenerous<T>(Hero hero, List<Placed> places) where T : class, new()
    {
        var rows = places.Select(place =>
        {
            var row = Shown(place).CopyTo(new PDPresentContributionPointRanking());
            row.contributionPoint = place.Points;
            return row;
        }).ToArray();
        return new ServerPresentContributionPointRankingResponseBody
        {
            myRanking = Array.Find(rows, row => row.heroId == hero.Id),
            rankings = rows.Take(Math.Max(1, Data.Config.presentContributionPointRankingDisplayMaxCount)).ToArray(),
        }.CopyTo(new T());
    }

    /// <summary>
    /// The part that both rankings have in common. The callers add the points, whose field has a
    /// different name in each.
    /// </summary>
    static PDRanking Shown(Placed place)
    {
        var sheet = place.Hero.Peek<HeroSheet>();
        return new()
        {
            ranking = place.No,
            heroId = place.Hero.Id,
            nationId = sheet.NationId,
            jobId = sheet.JobId,
            name = sheet.Name,
            level = sheet.Level,
        };
    }

    /// <summary>The most points first; ties are in alphabetical order.</summary>
    List<Placed> Sorted(int nationId, Func<Esteem, int> pointsOf) =>
        Game
            .People.Heroes.Where(hero =>
                hero.Peek<HeroSheet>() is { Name: not null } sheet && (nationId == 0 || sheet.NationId == nationId)
            )
            .Select(hero => (Hero: hero, Points: pointsOf(hero.Peek<Esteem>()))).Where(one => one.Points > 0)
            .OrderByDescending(one => one.Points)
            .ThenBy(one => one.Hero.Peek<HeroSheet>().Name, StringComparer.Ordinal)
            .Select((one, i) => new Placed(i + 1, one.Hero, one.Points))
            .ToList();

    /// <summary>Fixes the rankings when a week has ended, or several while the server was off.</summary>
    [Midnight]
    void Post()
    {
        // The places must be computed while Board.Week still names the old week, and only then may
        // it move on. On other days both weeks are equal and nothing happens. After several weeks
        // offline, only the week noted on the board is ranked, and the number rises by one.
        var board = Game.World.State<Board>();
        if (board.Week == Week)
            return;
        (board.Popular, board.Generous) = (PlacesOf(one => one.Popularity.On(board.Week)), PlacesOf(one => one.Generosity.On(board.Week)));
        (board.No, board.Week) = (board.No + 1, Week);
        // Heroes without a place are told too, with a ranking of 0.
        foreach (var hero in All)
        {
            Tell(
                hero,
                new SEBNationWeeklyPresentPopularityPointRankingUpdatedEventBody
                {
                    rankingNo = board.No,
                    ranking = board.Popular.GetValueOrDefault(hero.Id),
                }
            );
            Tell(
                hero,
                new SEBNationWeeklyPresentContributionPointRankingUpdatedEventBody
                {
                    rankingNo = board.No,
                    ranking = board.Generous.GetValueOrDefault(hero.Id),
                }
            );
        }
    }

    /// <summary>
    /// Places start from 1 in each nation. ToDictionary throws if an id comes twice, so the nation
    /// rows need distinct ids, and none may be 0, which Sorted takes to mean everybody.
    /// </summary>
    Dictionary<Guid, int> PlacesOf(Func<Esteem, int> pointsOf) =>
        (Data.Rows.nations ?? [])
            .SelectMany(nation => Sorted(nation.nationId, pointsOf))
            .ToDictionary(place => place.Hero.Id, place => place.No);

    NationWeeklyPresentPopularityPointRankingRewardReceiveResponseBody NationWeeklyPresentPopularityPointRankingRewardReceive(Hero hero)
    {
        var (board, mine) = (Game.World.Peek<Board>(), hero.State<Esteem>());
        // 0 if the hero has no place; the check below refuses that even if a reward row should
        // begin at 0.
        var place = board.Popular.GetValueOrDefault(hero.Id);
        // The high ranking is the smaller number: place 2 belongs to a row from 1 to 3.
        var group = (Data.Rows.weeklyPresentPopularityPointRankingRewardGroups ?? []).FirstOrDefault(row =>
            place >= row.highRanking && place <= row.lowRanking
        );
        Require(place > 0 && group != null, 101);
        // One claim for each posted ranking. The next Post replaces the places, so a reward not
        // claimed by then is lost.
        Require(mine.PopularRewardedNo != board.No, 102);
        mine.PopularRewardedNo = board.No;
        var rewards = (Data.Rows.weeklyPresentPopularityPointRankingRewards ?? [])
            .Where(row => row.groupNo == group.groupNo)
            .Select(row => row.itemRewardId);
        return new() { rewardedRankingNo = board.No, changedInventorySlots = The<Mails>().Hand(hero, rewards) };
    }

    /// <summary>
    /// Works like the popularity reward but remembers its own number, so a hero placed in both
    /// rankings can claim both.
    /// </summary>
    NationWeeklyPresentContributionPointRankingRewardReceiveResponseBody NationWeeklyPresentContributionPointRankingRewardReceive(Hero hero)
    {
        var (board, mine) = (Game.World.Peek<Board>(), hero.State<Esteem>());
        var place = board.Generous.GetValueOrDefault(hero.Id);
        var group = (Data.Rows.weeklyPresentContributionPointRankingRewardGroups ?? []).FirstOrDefault(row =>
            place >= row.highRanking && place <= row.lowRanking
        );
        Require(place > 0 && group != null, 101);
        Require(mine.GenerousRewardedNo != board.No, 102);
        mine.GenerousRewardedNo = board.No;
        var rewards = (Data.Rows.weeklyPresentContributionPointRankingRewards ?? [])
            .Where(row => row.groupNo == group.groupNo)
            .Select(row => row.itemRewardId);
        return new() { rewardedRankingNo = board.No, changedInventorySlots = The<Mails>().Hand(hero, rewards) };
    }

    sealed record Placed(int No, Hero Hero, int Points);

    /// <summary>What a hero has given and received. The weekly counts start on Monday.</summary>
    sealed class Esteem
    {
        public DailyCount Popularity = new(), Generosity = new();
        /// <summary>
        /// The last two hold the number of the ranking whose reward was claimed last. 0 means none,
        /// as posted rankings start with 1.
        /// </summary>
        public int AllPopularity, AllGenerosity, PopularRewardedNo, GenerousRewardedNo;

        /// <summary>The heroes still to be thanked, once for each present.</summary>
        public List<Guid> Thanks = [];
        public List<Parcel> Waiting = [];
    }

    /// <summary>A present or, if there is none, a thank-you.</summary>
    sealed class Parcel
    {
        public Guid From;
        public int PresentId;
    }

    sealed class Greeting
    {
        public bool IsDone;
    }

    sealed class Board
    {
        /// <summary>
        /// The number of rankings posted so far, 0 before the first.
        /// </summary>
        public int No;

        /// <summary>The week whose points count towards the next places.</summary>
        public DateTime Week;
        /// <summary>
        /// From the hero's id to the place in its nation. Heroes without points are missing.
        /// </summary>
        public Dictionary<Guid, int> Popular = [], Generous = [];
    }
}
