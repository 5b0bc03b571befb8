/*
 * Describes the tomb as a dungeon with opening hours and party matching; its schedule and limit of
 * plays come from its own data, not from the VIP level.
 */
namespace Mrvn;

/// <summary>The tomb of Ankou.</summary>
sealed class AnkouTombKind() : CsDungeonKind(EnDungeon.AnkouTomb, EnSubMenu.TimeLimitDungeon, 6)
{
    public override IDungeon? Row => Data.AnkouTomb;
    public override (EnDungeonMatchingState State, float EndsAt) Matching => (Manager.AnkouTombMatchingState, Manager.AnkouTombMatchingRemainingTime);
    public override string Info => Text("A162_TXT_00006");
    /// <summary>
    /// A limit of 2 with 3 plays gives (0, 2), not a negative rest.
    /// </summary>
    public override (int Left, int Most)? Plays => (Math.Max(0, Data.AnkouTomb!.EnterCount - Data.AnkouTomb!.PlayCount), Data.AnkouTomb!.EnterCount);
    public override int Stamina => Data.AnkouTomb!.RequiredStamina;
    public override IEnumerable<IOpenHours> Hours => Data.AnkouTomb!.AnkouTombScheduleList;

    /// <summary>The server says how long a party has, for who comes later.</summary>
    public override int? LimitTime() => (int)Manager.MultiDungeonRemainingLimitTime;
}
