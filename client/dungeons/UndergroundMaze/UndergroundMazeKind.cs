/*
 * Supplies what is specific to the underground maze among the dungeon kinds. A stage here is the
 * floor of an entrance, and what limits the hero is the time left today, not a number of plays.
 * Left works that time out from the limit and the time used, which the maze scene keeps counting;
 * Count shows it and CanEnter depends on it.
 */
namespace Mrvn;

/// <summary>The underground maze: every hero has a limited time per day.</summary>
sealed class UndergroundMazeKind()
    : CsDungeonKind(EnDungeon.UndergroundMaze, EnSubMenu.TimeLimitDungeon, (int)EnTimeLimitDungeonType.UndergroundMaze)
{
    const int c_nConsignment = 1;

    public override IDungeon? Row => Data.UndergroundMaze;
    public override string Info => Text("A43_BTN_00002");
    public override string Description => Data.UndergroundMaze!.Description;
    public override bool IsOpenAllDay => true; // only the time inside is limited
    public override bool ShowsStamina => false;
    public override int? LimitTime() => Data.UndergroundMaze?.LimitTime;

    /// <summary>The seconds left today; none if the hero has delegated the task.</summary>
    static float Left =>
        MyHero.GetHeroTaskConsignmentStartCount(c_nConsignment) != null
            ? 0
            : Math.Max(0, Data.UndergroundMaze!.LimitTime - Data.UndergroundMaze.UndergroundMazeDailyPlayTime);

    /// <summary>
    /// With a LimitTime of 3600 and 3000 seconds used, this shows 600 seconds as a clock. Time
    /// beyond the limit shows as 0, and so does a consigned task.
    /// </summary>
    public override string Count => Times.Clock(Left);
    public override string CountCaption => Text("A43_TXT_00001");

    public override int DefaultStage => 1;

    /// <summary>
    /// The stage number is the entrance's floor, so Lines can find the entrance again by nStage.
    /// The level requirement goes along with each stage.
    /// </summary>
    public override IReadOnlyList<CsDungeonStage> Stages =>
    [
        .. Data.UndergroundMaze!.UndergroundMazeEntranceList.Select(entrance => new CsDungeonStage(
            entrance.Floor,
            Text("A43_BTN_00004", entrance.Floor),
            NeedsLevel(entrance.RequiredHeroLevel, "PUBLIC_DUN_UNLOCK"))),
    ];

    /// <summary>
    /// A stage without an entrance shows level 0.
    /// </summary>
    public override IEnumerable<(string Line, string Value)> Lines(int nStage) =>
        [
            ("InfoLevel", (Data.UndergroundMaze!.GetUndergroundMazeEntrance(nStage)?.RequiredHeroLevel ?? 0).ToString("#,##0")),
            ("InfoCount", Count),
        ];

    /// <summary>
    /// With no time left, or with the task consigned, no floor can be entered, whatever the base
    /// class says.
    /// </summary>
    public override bool CanEnter(int nStage) => Left > 0 && base.CanEnter(nStage);

    public override (string?, string?) Area => (Text("A43_TXT_00003"), Manager.UndergroundMazeFloor?.Name);
    /// <summary>
    /// The location must be above 0, so that a maze without one does not match a hero whose
    /// InitEntranceLocationId is 0 as well.
    /// </summary>
    public override bool IsWhereHeroWakes =>
        Data.UndergroundMaze is { LocationId: > 0 and var nMaze } && nMaze == MyHero.InitEntranceLocationId;
    public override bool MayRide => true;

    /// <summary>The remaining time of the day.</summary>
    public override float? TimeLeft => LimitTime() - Data.UndergroundMaze?.UndergroundMazeDailyPlayTime;
}

// Interfaces of its game data.
partial class CsUndergroundMaze : IDungeon, IRequirement, IDungeonTarget, IDungeonPlace;
