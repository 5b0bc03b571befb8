/*
 * Describes the maze, which is open all day and limited by time played instead of by the number of
 * plays.
 */
namespace Mrvn;

/// <summary>The underground maze: everybody has so much time a day.</summary>
sealed class UndergroundMazeKind() : CsDungeonKind(EnDungeon.UndergroundMaze, EnSubMenu.TimeLimitDungeon, 1)
{
    public override IDungeon? Row => Data.UndergroundMaze;
    public override string Info => Text("A43_TXT_00003");
    public override bool IsOpenAllDay => true;
    public override int? LimitTime() => Data.UndergroundMaze?.LimitTime;
    /// <summary>
    /// Shows the time left today: a limit of 3600 with 600 used passes 3000 to the clock.
    /// </summary>
    public override string Count => Times.Clock(Data.UndergroundMaze!.LimitTime - Data.UndergroundMaze.UndergroundMazeDailyPlayTime);
}
