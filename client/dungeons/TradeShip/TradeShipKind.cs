/*
 * Supplies what is specific to the trade ship among the dungeon kinds: its text, plays, hours,
 * difficulty, rewards and records. Most of it is read from Data.TradeShip, while the hero's level
 * picks the stage and the VIP level sets the number of plays. A stage here is a difficulty number,
 * and the methods that take nStage look up their row with it.
 */
namespace Mrvn;

/// <summary>The trade ship.</summary>
sealed class TradeShipKind() : CsDungeonKind(EnDungeon.TradeShip, EnSubMenu.TimeLimitDungeon, (int)EnTimeLimitDungeonType.TradeShip)
{
    public override IDungeon? Row => Data.TradeShip;
    public override string Info => Text("A162_TXT_00003");
    /// <summary>
    /// The plays left stop at 0: with a limit of 2 and a PlayCount of 3 the result is (0, 2).
    /// Without a VIP level it is (0, 0).
    /// </summary>
    public override (int Left, int Most)? Plays =>
        (Math.Max(0, (MyHero.VipLevel?.TradeShipEnterCount ?? 0) - Data.TradeShip!.PlayCount), MyHero.VipLevel?.TradeShipEnterCount ?? 0);
    public override int Stamina => Data.TradeShip!.RequiredStamina;
    public override IEnumerable<IOpenHours> Hours => Data.TradeShip!.TradeShipScheduleList;

    public override IEnumerable<(string Text, bool IsNow)> HoursToShow => [(Text("A162_TXT_00004"), IsOpenNow)];
    public override (string Caption, string Heroes)? Company => UpTo(Data.TradeShip!.EnterMaxMemberCount);

    /// <summary>The server sends the remaining time, because a hero may join a run that has already begun.</summary>
    public override int? LimitTime() => (int)Manager.MultiDungeonRemainingLimitTime;
    public override string Description => Data.TradeShip!.Description;
    public override IDungeonTarget? Target => Manager.TradeShipStep;

    /// <summary>The hero's level determines the difficulty; 0 if none fits.</summary>
    public override int DefaultStage =>
        Data.TradeShip!.TradeShipDifficultyList.Find(difficulty =>
            difficulty.MinHeroLevel <= MyHero.Level && MyHero.Level <= difficulty.MaxHeroLevel
        )?.Difficulty
        ?? 0;

    /// <summary>
    /// DefaultStage gives 0 when no difficulty fits the hero's level, so 0 is refused before the
    /// base class is asked.
    /// </summary>
    public override bool CanEnter(int nStage) => nStage != 0 && base.CanEnter(nStage);

    /// <summary>
    /// The level comes from the chosen difficulty, or from the dungeon's own RequiredHeroLevel if
    /// the stage has no row. Of the base class's lines, only InfoCount is kept.
    /// </summary>
    public override IEnumerable<(string Line, string Value)> Lines(int nStage) =>
    [
        ("InfoLevel", (Data.TradeShip!.GetTradeShipDifficulty(nStage)?.MinHeroLevel ?? Data.TradeShip!.RequiredHeroLevel).ToString()),
        .. base.Lines(nStage).Where(line => line.Line == "InfoCount"),
    ];

    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Data.TradeShip!.GetTradeShipDifficulty(nStage)?.TradeShipAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item))
        ?? [];

    /// <summary>
    /// The two records are independent: either is null if the stage has none, but the object that
    /// holds them is still returned.
    /// </summary>
    public override CsDungeonRecords? Records(int nStage) => new(
        Data.TradeShip!.GetServerHeroTradeShipBestRecord(nStage) is { } best ? (best.HeroName, best.Point) : null,
        Data.TradeShip!.GetMyHeroTradeShipBestRecord(nStage) is { } mine ? (mine.HeroName, mine.Point) : null
    );

    public override (string?, string?) Area => (Text("A164_TXT_00802"), Title);
    public override EnDungeonView View => EnDungeonView.Staged;
    public override bool CallsWhenOpen => true;
    public override bool HasMoneyBuffs => true;
}

// Interfaces of its game data.
partial class CsTradeShip : IDungeonWithRevival, IRequirement, IDungeonForSeveral, IDungeonPlace;
partial class CsTradeShipSchedule : IOpenHours;
partial class CsTradeShipStep : IDungeonTarget;
