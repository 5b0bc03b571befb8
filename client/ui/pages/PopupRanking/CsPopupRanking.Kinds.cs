/*
 * Describes each ranking as a Kind: its tab, its column headings, how to request it and, for some,
 * a prize. The page calls the current kind's Ask, and the answer comes back through one of the
 * OnEvent handlers, which turns the rows into Places of ready-made text. They all end in
 * Take(Answer), which keeps an answer only while its kind is still the current one. AskAgain just
 * clears m_asked; the next Update notices the difference and sends the request.
 */
namespace Mrvn;

// The available rankings, and how the server's answers are turned into rows.
public partial class CsPopupRanking
{
    /// <summary>
    /// Ask is given the page as an argument because the kinds are built in field initializers,
    /// which can't refer to the instance. Name is finished text, while the keys are looked up on
    /// each draw.
    /// </summary>
    sealed record Kind(EnSubMenu Tab, string Name, string TagKey, string ValueKey, Action<CsPopupRanking> Ask)
    {
        public string MineKey { get; init; } = "A16_TXT_00001";
        public string NameKey { get; init; } = "A16_TXT_00005";
        /// <summary>
        /// Null for a ranking without rewards; the page then hides the reward buttons and
        /// yesterday's rank.
        /// </summary>
        public Prize? Prize { get; init; }
        /// <summary>
        /// Set for the class rankings, so that an answer can be matched to the class that was asked
        /// for.
        /// </summary>
        public int JobId { get; init; }
    }

    /// <summary>A row: rank, nation or class, name, and the value that is ranked.</summary>
    sealed record Place(int No, string? Emblem, string Tag, string Name, string Value);

    /// <summary>
    /// Mine is null if the hero, guild or nation has no rank, and the page shows a substitute text.
    /// Kind tells the page whether the rows belong to the ranking on display.
    /// </summary>
    sealed record Answer(Kind Kind, string? Mine, List<Place> Places);

    /// <summary>A range of ranks that share the same reward.</summary>
    sealed record Band(int High, int Low, IEnumerable<CsItemReward> Rewards);

    /// <summary>
    /// The reward for the hero's rank when the ranking was last closed. <paramref name="No"/> is the number of that ranking,
    /// <paramref name="TakenNo"/> the last one for which he claimed a reward.
    /// </summary>
    sealed record Prize(Func<int> Place, Func<int> No, Func<int> TakenNo, Func<IEnumerable<Band>> Bands, Action Take)
    {
        /// <summary>
        /// Low is the last rank of a band, so the largest Low is the last rank with a reward. With
        /// bands 1-1, 2-3 and 4-10, ranks 1 to 10 are placed, but 0 and 11 aren't. Without bands,
        /// DefaultIfEmpty yields 0 instead of letting Max throw, and nobody is placed.
        /// </summary>
        public bool IsPlaced => Place() > 0 && Place() <= Bands().Select(band => band.Low).DefaultIfEmpty().Max();
        /// <summary>
        /// If ranking 8 was closed last and the last claim was for 7, the reward is ready; once the
        /// claim is for 8 too, it isn't.
        /// </summary>
        public bool IsReady => IsPlaced && No() != TakenNo();
    }

    /// <summary>
    /// Text keys for column headings, not the texts themselves.
    /// </summary>
    const string c_strNation = "A16_TXT_00004", c_strClass = "A16_TXT_00007", c_strPower = "A16_TXT_00012";

    /// <summary>
    /// The kinds below bind their send methods to the managers' instances while the page is being
    /// constructed, so the managers have to exist before it.
    /// </summary>
    static CsCommandEventManager Commands => CsCommandEventManager.Instance;
    static CsPresentManager Presents => CsPresentManager.Instance;

    /// <summary>
    /// Makes a ranking for the individual tab. The request doesn't need the page, so the argument
    /// is dropped.
    /// </summary>
    static Kind Hero(string strNameKey, string strTagKey, string strValueKey, Action ask, Prize? prize = null) =>
        new(EnSubMenu.RankingIndividual, Text(strNameKey), strTagKey, strValueKey, _ => ask()) { Prize = prize };

    readonly Kind m_power = Hero("A16_TXT_00009", c_strNation, c_strPower, Commands.SendServerBattlePowerRanking);
    readonly Kind m_nationPower = Hero("A16_TXT_00010", c_strClass, c_strPower, Commands.SendNationBattlePowerRanking);
    /// <summary>
    /// The page refers to this kind by name, for the mark in the list and for ShowLevels. Its prize
    /// reads place and numbers through functions, so each draw sees the current values. Here a band
    /// has a single reward, wrapped in a list.
    /// </summary>
    readonly Kind m_level = Hero("A16_TXT_00011", c_strNation, "A16_TXT_00006", Commands.SendServerLevelRanking, new(
        () => MyHero.DailyServerLevelRanking, () => MyHero.DailyServerLevelRakingNo, () => MyHero.RewardedDailyServerLevelRankingNo,
        () => Data.LevelRankingRewardList.Select(row => new Band(row.HighRanking, row.LowRanking, [row.ItemReward])),
        Commands.SendServerLevelRankingRewardReceive
    )
);
    readonly Kind m_cards = Hero("A16_TXT_00021", c_strNation, "A16_TXT_00023", Commands.SendServerCreatureCardRanking);
    readonly Kind m_book = Hero("A16_TXT_00022", c_strNation, "A16_TXT_00024", Commands.SendServerIllustratedBookRanking);
    readonly Kind m_popular = Hero("A108_TXT_06003", c_strNation, "A108_TXT_06007", Presents.SendServerPresentPopularityPointRanking);
    /// <summary>
    /// Unlike the level ranking, each group of ranks can hold several rewards, so a band gets the
    /// whole list.
    /// </summary>
    readonly Kind m_popularThisWeek = Hero(
        "A108_TXT_06004",
        c_strNation,
        "A108_TXT_06008",
        Presents.SendNationWeeklyPresentPopularityPointRanking,
        new(
        () => Presents.NationWeeklyPresentPopularityPointRanking,
        () => Presents.NationWeeklyPresentPopularityPointRankingNo,
        () => Presents.RewardedNationWeeklyPresentPopularityPointRankingNo,
        () =>
            Data.WeeklyPresentPopularityPointRankingRewardGroupList.Select(row => new Band(
                row.HighRanking,
                row.LowRanking,
                row.WeeklyPresentPopularityPointRankingRewardList.Select(reward => reward.ItemReward)
            )),
        Presents.SendNationWeeklyPresentPopularityPointRankingRewardReceive));
    readonly Kind m_generous = Hero("A108_TXT_06005", c_strNation, "A108_TXT_06009", Presents.SendServerPresentContributionPointRanking);
    /// <summary>
    /// Place, No and TakenNo have to come from the same ranking, as IsReady compares the two
    /// numbers with each other.
    /// </summary>
    readonly Kind m_generousThisWeek = Hero(
        "A108_TXT_06006",
        c_strNation,
        "A108_TXT_06010",
        Presents.SendNationWeeklyPresentContributionPointRanking,
        new(
        () => Presents.NationWeeklyPresentContributionPointRanking,
        () => Presents.NationWeeklyPresentContributionPointRankingNo,
        () => Presents.RewardedNationWeeklyPresentContributionPointRankingNo,
        () =>
            Data.WeeklyPresentContributionPointRankingRewardGroupList.Select(row => new Band(
                row.HighRanking,
                row.LowRanking,
                row.WeeklyPresentContributionPointRankingRewardList.Select(reward => reward.ItemReward)
            )),
        Presents.SendNationWeeklyPresentContributionPointRankingRewardReceive));
    /// <summary>
    /// Nothing is sent for this one: asking calls the page's own handler, which fills in the answer
    /// at once from the hero's data. Rows stand for nations, with the ruler in the name column,
    /// hence the different headings.
    /// </summary>
    readonly Kind m_nations = new(EnSubMenu.RankingNation, Text("A108_TXT_06011"), "A16_TXT_00027", "A16_TXT_00025", page =>
        page.OnEventDailyServerNationPowerRankingUpdated()
    )
    {
        MineKey = "A16_TXT_00026",
        NameKey = "A16_TXT_00028",
    };
    /// <summary>
    /// Stands in the nation tab but ranks heroes, so it shows their class and keeps the default
    /// headings for name and own rank.
    /// </summary>
    readonly Kind m_merit = new(EnSubMenu.RankingNation, Text("A16_TXT_00013"), c_strClass, "A16_TXT_00014", _ =>
        Commands.SendNationExploitPointRanking()
    );

    readonly Kind m_guilds = Guild("A16_TXT_00019", CsGuildManager.Instance.SendServerGuildRanking);
    readonly Kind m_nationGuilds = Guild("A16_TXT_00020", CsGuildManager.Instance.SendNationGuildRanking);

    /// <summary>
    /// The tag column holds the guild's name and the name column its master, as filled in by
    /// TakeGuilds. Change the two together.
    /// </summary>
    static Kind Guild(string strNameKey, Action ask) =>
        new(EnSubMenu.RankingGuild, Text(strNameKey), "A16_TXT_00015", "A16_TXT_00017", _ => ask())
        {
            MineKey = "A16_TXT_00018",
            NameKey = "A16_TXT_00016",
        };

    /// <summary>Heroes who have changed class are ranked with their original class.</summary>
    readonly List<Kind> m_listJob =
    [
        .. Data
            .JobList.Where(job => job.ParentJobId == 0 || job.ParentJobId == job.JobId)
            .Select(job => new Kind(EnSubMenu.RankingJob, job.Name, c_strNation, c_strPower, page => page.AskForJob(job.JobId))
            {
                JobId = job.JobId,
            }),
    ];

    /// <summary>
    /// The page filters this by tab and keeps the order, so the first kind of a tab is the one it
    /// opens with. A kind that isn't listed here can't be selected, and a tab without any would
    /// make First throw.
    /// </summary>
    IEnumerable<Kind> AllKinds =>
        [
            m_power,
            m_nationPower,
            m_level,
            m_cards,
            m_book,
            m_popular,
            m_popularThisWeek,
            m_generous,
            m_generousThisWeek,
            m_nations,
            m_merit,
            m_guilds,
            m_nationGuilds,
            .. m_listJob,
        ];

    // Answers

    void OnEventServerBattlePowerRanking(CsRanking? mine, List<CsRanking> list) =>
        Take(m_power, mine, list, row => OfNation(row, row.BattlePower));
    /// <summary>
    /// The tag is the class here, which has to agree with the heading given to m_nationPower.
    /// </summary>
    void OnEventNationBattlePowerRanking(CsRanking? mine, List<CsRanking> list) =>
        Take(m_nationPower, mine, list, row => OfClass(row, row.BattlePower));
    /// <summary>
    /// The level is shown through a text with a placeholder rather than as a plain number, so the 0
    /// is only a filler that gets replaced.
    /// </summary>
    void OnEventServerLevelRanking(CsRanking? mine, List<CsRanking> list) =>
        Take(m_level, mine, list, row => OfNation(row, 0) with { Value = Text("INPUT_LEVEL", row.Level) });
    void OnEventNationExploitPointRanking(CsRanking? mine, List<CsRanking> list) =>
        Take(m_merit, mine, list, row => OfClass(row, row.ExploitPoint));
    void OnEventServerCreatureCardRanking(CsCreatureCardRanking? mine, List<CsCreatureCardRanking> list) =>
        Take(m_cards, mine, list, row => OfNation(row, row.CollectionFamePoint));
    void OnEventServerIllustratedBookRanking(CsIllustratedBookRanking? mine, List<CsIllustratedBookRanking> list) =>
        Take(m_book, mine, list, row => OfNation(row, row.ExplorationPoint));

    /// <summary>The answer doesn't name the class that was requested.</summary>
    void OnEventServerJobBattlePowerRanking(CsRanking? mine, List<CsRanking> list)
    {
        // The class is taken from the last recorded request. If no kind has that id, the answer is
        // dropped.
        if (m_listJob.Find(kind => kind.JobId == m_nAskedJobId) is { } kind)
            Take(kind, mine, list, row => OfNation(row, row.BattlePower));
    }

    void AskForJob(int nJobId)
    {
        // A request made while another is pending is dropped, so the id must stay with the one on
        // its way. If class 1 is pending and the player picks class 2, the id remains 1, the
        // answer is filed under class 1 and ignored by the page, and EverySecond asks for class 2
        // later.
        if (!Commands.WaitResponse)
            m_nAskedJobId = nJobId;
        Commands.SendServerJobBattlePowerRanking(nJobId);
    }

    void OnEventServerPresentPopularityPointRanking(CsPresentPopularityPointRanking? mine, List<CsPresentPopularityPointRanking> list) =>
        TakePopular(m_popular, mine, list);
    void OnEventNationWeeklyPresentPopularityPointRanking(
        CsPresentPopularityPointRanking? mine,
        List<CsPresentPopularityPointRanking> list
    ) => TakePopular(m_popularThisWeek, mine, list);
    void OnEventServerPresentContributionPointRanking(
        CsPresentContributionPointRanking? mine,
        List<CsPresentContributionPointRanking> list
    ) => TakeGenerous(m_generous, mine, list);
    void OnEventNationWeeklyPresentContributionPointRanking(
        CsPresentContributionPointRanking? mine,
        List<CsPresentContributionPointRanking> list
    ) => TakeGenerous(m_generousThisWeek, mine, list);

    /// <summary>
    /// Shared by the overall and the weekly ranking; only the kind differs, and it decides whether
    /// the page still wants the answer.
    /// </summary>
    void TakePopular(Kind kind, CsPresentPopularityPointRanking? mine, List<CsPresentPopularityPointRanking> list) =>
        Take(
            new(
                kind,
                mine?.Ranking.ToString("#,##0"),
                [.. list.Select(row => OfNation(row.Ranking, row.Nation, row.Name, row.PopularityPoint))]
            )
        );

    void TakeGenerous(Kind kind, CsPresentContributionPointRanking? mine, List<CsPresentContributionPointRanking> list) =>
        Take(
            new(
                kind,
                mine?.Ranking.ToString("#,##0"),
                [.. list.Select(row => OfNation(row.Ranking, row.Nation, row.Name, row.ContributionPoint))]
            )
        );

    void OnEventServerGuildRanking(CsGuildRanking? mine, List<CsGuildRanking> list) => TakeGuilds(m_guilds, mine, list);
    void OnEventNationGuildRanking(CsGuildRanking? mine, List<CsGuildRanking> list) => TakeGuilds(m_nationGuilds, mine, list);

    /// <summary>
    /// Guild rows have no emblem, so null is passed and the row gets no image path.
    /// </summary>
    void TakeGuilds(Kind kind, CsGuildRanking? mine, List<CsGuildRanking> list) =>
        Take(
            new(
                kind,
                mine?.Ranking.ToString("#,##0"),
                [.. list.Select(row => new Place(row.Ranking, null, row.GuildName, row.GuildMasterName, row.Might.ToString("#,##0")))]
            )
        );

    /// <summary>
    /// Turns rows derived from CsRankingBase into places with the given function. A missing own row
    /// stays null instead of becoming "0", which lets the page tell "no rank" from a number.
    /// </summary>
    void Take<T>(Kind kind, T? mine, List<T> list, Func<T, Place> draw) where T : CsRankingBase =>
        Take(new(kind, mine?.Ranking.ToString("#,##0"), [.. list.Select(draw)]));

    static Place OfNation(CsRankingBase row, long lValue) => OfNation(row.Ranking, row.Nation, row.Name, lValue);
    /// <summary>
    /// Nation 2 gives "GUI/Common/ico_nation2" and its name as the tag. Without a nation the tag is
    /// empty and the path ends without a number.
    /// </summary>
    static Place OfNation(int nPlace, CsNation? nation, string strName, long lValue) =>
        new(nPlace, $"GUI/Common/ico_nation{nation?.NationId}", nation?.Name ?? "", strName, lValue.ToString("#,##0"));
    /// <summary>
    /// As OfNation, but with the class as emblem and tag; a missing class leaves the tag empty.
    /// </summary>
    static Place OfClass(CsRankingBase row, long lValue) =>
        new(row.Ranking, $"GUI/Common/ico_small_emblem_off_{row.Job?.JobId}", row.Job?.Name ?? "", row.Name, lValue.ToString("#,##0"));

    /// <summary>The client already has this ranking, so the server needn't be asked.</summary>
    void OnEventDailyServerNationPowerRankingUpdated() => Take(new(m_nations, MyHero.Nation?.Name,
        [
            .. MyHero.NationPowerRankingList.Select(row =>
                OfNation(row.Ranking, Data.GetNation(row.NationId), RulerOf(row.NationId), row.NationPower)
            ),
        ]
    )
);

    /// <summary>
    /// Empty if the nation or its post isn't known, a fixed text if the post exists but no hero
    /// holds it, otherwise the holder's name. The first test also binds ruler, so the other two can
    /// rely on it.
    /// </summary>
    static string RulerOf(int nNationId)
    {
        const int nRuler = 1;
        return MyHero.GetNationInstance(nNationId)?.GetNationNoblesseInstance(nRuler) is not { } ruler ? ""
            : ruler.HeroId == default ? Text("A61_TXT_00016")
            : ruler.HeroName;
    }

    /// <summary>A ranking has been closed or a reward claimed. Marks and buttons change, so request the ranking again.</summary>
    [Hears(
        "EventDailyServerLevelRankingUpdated",
        "EventServerLevelRankingRewardReceive",
        "EventNationWeeklyPresentPopularityPointRankingRewardReceive",
        "EventNationWeeklyPresentContributionPointRankingRewardReceive",
        "EventNationWeeklyPresentPopularityPointRankingUpdated",
        "EventNationWeeklyPresentContributionPointRankingUpdated"
    )]
    void AskAgain() => m_asked = null;
}
