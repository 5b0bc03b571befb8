/*
 * Describes the tomb of Ankou to code that works with any CsDungeonKind. Unlike a dungeon with a
 * single setting, its stages are difficulties, so rewards, records and the required level are
 * looked up by nStage. DefaultStage picks the difficulty from the hero's level, and CanEnter
 * refuses the 0 that it returns when none fits.
 */
namespace Mrvn;

/// <summary>The tomb of Ankou.</summary>
sealed class AnkouTombKind() : CsDungeonKind(EnDungeon.AnkouTomb, EnSubMenu.TimeLimitDungeon, (int)EnTimeLimitDungeonType.AnkouTomb)
{
    public override IDungeon? Row => Data.AnkouTomb;
    public override string Info => Text("A162_TXT_00001");
    /// <summary>
    /// Held at 0 if more plays are counted than allowed: 2 allowed and 3 played gives (0, 2).
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (Math.Max(0, Data.AnkouTomb!.EnterCount - Data.AnkouTomb!.PlayCount), Data.AnkouTomb!.EnterCount);
    public override int Stamina => Data.AnkouTomb!.RequiredStamina;
    public override IEnumerable<IOpenHours> Hours => Data.AnkouTomb!.AnkouTombScheduleList;

    /// <summary>
    /// A single line stands for the whole schedule, however many entries it has; it is marked while
    /// the tomb is open.
    /// </summary>
    public override IEnumerable<(string Text, bool IsNow)> HoursToShow => [(Text("A162_TXT_00002"), IsOpenNow)];
    public override (string Caption, string Heroes)? Company => UpTo(Data.AnkouTomb!.EnterMaxMemberCount);

    /// <summary>The server sends the remaining time, because a hero may join a run that has already begun.</summary>
    public override int? LimitTime() => (int)Manager.MultiDungeonRemainingLimitTime;
    public override string Description => Data.AnkouTomb!.Description;

    /// <summary>The hero's level determines the difficulty; 0 if none fits.</summary>
    public override int DefaultStage =>
        Data.AnkouTomb!.AnkouTombDifficultyList.Find(difficulty =>
            difficulty.MinHeroLevel <= MyHero.Level && MyHero.Level <= difficulty.MaxHeroLevel
        )?.Difficulty
        ?? 0;

    /// <summary>
    /// Stage 0 is ruled out before the base class is asked, as it has no difficulty behind it.
    /// </summary>
    public override bool CanEnter(int nStage) => nStage != 0 && base.CanEnter(nStage);

    /// <summary>
    /// Shows the lowest level of the chosen difficulty, or the dungeon's own required level if the
    /// stage has no entry, as with 0. Of the base class's lines only InfoCount is kept.
    /// </summary>
    public override IEnumerable<(string Line, string Value)> Lines(int nStage) =>
    [
        ("InfoLevel", (Data.AnkouTomb!.GetAnkouTombDifficulty(nStage)?.MinHeroLevel ?? Data.AnkouTomb!.RequiredHeroLevel).ToString()),
        .. base.Lines(nStage).Where(line => line.Line == "InfoCount"),
    ];

    /// <summary>
    /// A stage without a difficulty gives an empty list, so callers needn't check for null.
    /// </summary>
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.AnkouTomb!.GetAnkouTombDifficulty(nStage)?.AnkouTombAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item))
        ?? [];

    /// <summary>
    /// The two records are independent: either can be null while the other is shown.
    /// </summary>
    public override CsDungeonRecords? Records(int nStage) => new(
        Data.AnkouTomb!.GetServerHeroAnkouTombBestRecord(nStage) is { } best ? (best.HeroName, best.Point) : null,
        Data.AnkouTomb!.GetMyHeroAnkouTombBestRecord(nStage) is { } mine ? (mine.HeroName, mine.Point) : null
    );

    public override (string?, string?) Area => (Text("A162_TXT_00006"), Title);
    public override EnDungeonView View => EnDungeonView.Staged;
    public override bool CallsWhenOpen => true;
    public override bool HasMoneyBuffs => true;
}

// Interfaces of its game data.
partial class CsAnkouTomb : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonTarget, IDungeonPlace;
partial class CsAnkouTombSchedule : IOpenHours;
