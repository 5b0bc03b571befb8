namespace Mrvn;

/// <summary>
/// A daily task as it currently is for the hero: locked, open at certain hours, in progress or done. For dungeons this comes from their
/// <see cref="CsDungeonKind"/>.
/// </summary>
public sealed record DayTask(CsTodayTask Row)
{
    /// <summary>Each category has a tab of the same name.</summary>
    enum EnTodayTaskCategories { TodayTaskExp = 1, TodayTaskItem, TodayTaskLimit }

    static CsGameData Data => CsGameData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);

    /// <summary>The tasks on a tab, which shows one category.</summary>
    public static IEnumerable<DayTask> Of(EnSubMenu enTab) =>
        Data
            .TodayTaskList.Where(task => $"{(EnTodayTaskCategories?)task.TodayTaskCategory?.CategoryId}" == $"{enTab}")
            .Select(task => new DayTask(task));

    /// <summary>If the dungeon has several cards (story dungeons), the first one that isn't locked.</summary>
    CsDungeonKind? Dungeon =>
        Enum.TryParse<EnDungeon>(Row.TodayTaskType.ToString(), out var enDungeon)
            ? CsDungeonKind.Of(enDungeon)?.Cards.OrderBy(card => card.Lock != null).FirstOrDefault()
            : null;

    int RequiredLevel => Row.TodayTaskType switch
    {
        EnTodayTaskType.DimensionRaidQuest => Data.DimensionRaidQuest?.RequiredHeroLevel,
        EnTodayTaskType.MysteryBoxQuest => Data.MysteryBoxQuest?.RequiredHeroLevel,
        EnTodayTaskType.SecretLetterQuest => Data.SecretLetterQuest?.RequiredHeroLevel,
        EnTodayTaskType.FishingQuest => Data.FishingQuest?.RequiredHeroLevel,
        EnTodayTaskType.BountyHunterQuest => CsGameConfig.Instance.BountyHunterQuestRequiredHeroLevel,
        EnTodayTaskType.HolyWarQuest => Data.HolyWarQuest?.RequiredHeroLevel,
        EnTodayTaskType.ThreatOfFarmQuest => Data.ThreatOfFarmQuest?.RequiredHeroLevel,
        EnTodayTaskType.SupplySupportQuest => Data.SupplySupportQuest?.RequiredHeroLevel,
        EnTodayTaskType.DailyQuest => Data.DailyQuest?.RequiredHeroLevel,
        EnTodayTaskType.WeeklyQuest => Data.WeeklyQuest?.RequiredHeroLevel,
        EnTodayTaskType.TrueHero => Data.TrueHeroQuest?.RequiredHeroLevel,
        EnTodayTaskType.FieldBoss => Data.FieldBossEvent?.RequiredHeroLevel,
        EnTodayTaskType.CreatureFarm => Data.CreatureFarmQuest?.RequiredHeroLevel,
        EnTodayTaskType.GuildMissionQuest or EnTodayTaskType.GuildSupply or EnTodayTaskType.GuildHunting => CsGameConfig
            .Instance
            .GuildRequiredHeroLevel,
        _ => null,
    } ?? 0;

    /// <summary>Why the task isn't available to this hero yet; null if it is.</summary>
    public string? Lock =>
        Dungeon is { } dungeon ? dungeon.Lock
        : MyHero.Level < RequiredLevel ? Text("A50_TXT_01005", RequiredLevel)
        : null;

    /// <summary>
    /// Tasks that can't be started from here: the war has its own page, the dragon nest is entered from the dungeon page, and an Osiris
    /// room without difficulties can't be entered at all.
    /// </summary>
    public bool IsHidden => Lock == null && Row.TodayTaskType switch
    {
        EnTodayTaskType.NationWar or EnTodayTaskType.DragonNest => true,
        EnTodayTaskType.OsirisRoom => Data.OsirisRoom?.OsirisRoomDifficultyList is not { Count: > 0 },
        _ => false,
    };

    /// <summary>Only officers may drive the guild's supply cart.</summary>
    public bool IsAllowed =>
        WantsGuild
        || Row.TodayTaskType != EnTodayTaskType.GuildSupply
        || CsGuildManager.Instance.MyGuildMemberGrade is { GuildSupplySupportQuestEnabled: true };

    /// <summary>The task requires a guild and the hero has none.</summary>
    public bool WantsGuild => CsGuildManager.Instance.Guild == null
        && Row.TodayTaskType is (>= EnTodayTaskType.GuildMissionQuest and <= EnTodayTaskType.GuildHunting);

    // Opening hours

    /// <summary>Empty if the task is open all day.</summary>
    IEnumerable<(int Start, int End)> Hours => Schedule.Where(hours => hours is not (0, >= 24 * 3600));

    IEnumerable<(int Start, int End)> Schedule => Row.TodayTaskType switch
    {
        EnTodayTaskType.HolyWarQuest => Data.HolyWarQuest?.HolyWarQuestScheduleList.Select(hours => (hours.StartTime, hours.EndTime)),
        EnTodayTaskType.DimensionInfiltrationEvent when Data.DimensionInfiltrationEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.BattleFieldSupportEvent when Data.BattlefieldSupportEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.GuildFarmQuest when Data.GuildFarmQuest is { EndTime: > 0 } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.SafeTimeEvent when Data.SafeTimeEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        _ => Dungeon?.Hours.Select(hours => (hours.StartTime, hours.EndTime)),
    } ?? [];

    /// <summary>Events that happen at their hours whether or not the hero takes part. Their hours are always shown.</summary>
    public bool IsEvent =>
        Row.TodayTaskType
            is EnTodayTaskType.DimensionInfiltrationEvent
                or EnTodayTaskType.BattleFieldSupportEvent
                or EnTodayTaskType.SafeTimeEvent;

    static int Now => (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;

    public bool IsTime => !Hours.Any() || Hours.Any(hours => hours.Start <= Now && Now < hours.End);

    /// <summary>
    /// The current or next opening hours; after the last ones today, the first ones of tomorrow. Null if the task is always open.
    /// </summary>
    public string? Window => WindowOf(Hours);

    /// <summary>The text about the task's time. Field bosses have fixed hours too, although the hero can set off at any time.</summary>
    public string When =>
        Row.TodayTaskType switch
        {
            EnTodayTaskType.HolyWarQuest or EnTodayTaskType.DimensionInfiltrationEvent => Window,
            EnTodayTaskType.FieldBoss => WindowOf(
                Data.FieldBossEvent?.FieldBossEventScheduleList.Select(hours => (hours.StartTime, hours.EndTime)) ?? []
            ),
            _ => null,
        } ?? Row.EventTimeText;

    static string? WindowOf(IEnumerable<(int Start, int End)> windows) => !windows.Any() ? null
        : windows.OrderBy(hours => hours.Start).FirstOrDefault(hours => Now < hours.End, windows.MinBy(hours => hours.Start))
            is var (nStart, nEnd)
        ? Text(
            "A50_TXT_01003",
            nStart / 3600 % 24,
            (nStart / 60 % 60).ToString("00"),
            (nEnd / 3600 % 24).ToString("00"),
            (nEnd / 60 % 60).ToString("00")
        )
    : null;

    // Progress

    /// <summary>The progress counted by the server or, before it has counted anything, what the client knows about the task.</summary>
    int Done => Counted is not { } nCounted ? Begun : Row.TodayTaskType != EnTodayTaskType.DailyQuest ? nCounted
        : Math.Max(
            0,
            nCounted - CsDailyQuestManager.Instance.HeroDailyQuestList.Count(quest => quest is { IsAccepted: true, Completed: false })
        ); // the server already counts accepted quests

    int? Counted => MyHero.GetHeroTodayTask(Row.TaskId)?.ProgressCount;

    int Begun => Row.TodayTaskType switch
    {
        EnTodayTaskType.WeeklyQuest => Rounds,
        _ when CsGuildManager.Instance.Guild is null => 0,
        EnTodayTaskType.GuildMissionQuest when IsGivenAway(CsTaskConsignment.GuildMission) => Most,
        EnTodayTaskType.GuildHunting => IsGivenAway(CsTaskConsignment.GuildHunting)
            ? Most
            : CsGuildManager.Instance.DailyGuildHuntingQuestStartCount,
        EnTodayTaskType.GuildSupply => IsMissed ? 1 : 0,
        _ => 0,
    };

    static int Rounds => Math.Max(0, (CsWeeklyQuestManager.Instance.HeroWeeklyQuest?.RoundNo ?? 1) - 1);

    static bool IsGivenAway(int nConsignmentId) => MyHero.GetHeroTaskConsignmentStartCount(nConsignmentId) != null;

    /// <summary>The guild's supply run has already been used today, by another member.</summary>
    public bool IsMissed => Row.TodayTaskType == EnTodayTaskType.GuildSupply && Counted == null
        && CsGuildManager.Instance
            is { GuildSupplySupportState: EnGuildSupplySupportState.None, Guild.DailyGuildSupplySupportQuestStartCount: 1 };

    int Most
    {
        get
        {
            Row.Init(); // the maximum depends on the hero's level and VIP level
            return Row.MaxCount;
        }
    }

    /// <summary>Tasks that are never done for the day.</summary>
    bool IsEndless =>
        IsEvent
        || Row.TodayTaskType
            is EnTodayTaskType.FieldOfHonor
                or EnTodayTaskType.ArtifactRoom
                or EnTodayTaskType.HolyWarQuest
                or EnTodayTaskType.FieldBoss;

    /// <summary>The time left in the maze, which is limited by time instead of entries.</summary>
    static TimeSpan MazeTime => IsGivenAway(CsTaskConsignment.Maze) ? default
        : TimeSpan.FromSeconds(Math.Max(0, Data.UndergroundMaze?.LimitTime - Data.UndergroundMaze?.UndergroundMazeDailyPlayTime ?? 0));

    bool IsMaze => Row.TodayTaskType == EnTodayTaskType.UndergroundMaze;

    /// <summary>Tasks with opening hours are never done: they open again, and a ticket may allow another entry.</summary>
    public bool IsDone => IsMaze ? MazeTime == default : !IsEndless && !Hours.Any() && Done >= Most;

    public string Progress => IsEndless ? Text("A50_TXT_01007")
        : IsMaze ? Text("A50_TXT_01008", MazeTime.Hours.ToString("00"), MazeTime.Minutes.ToString("00"), MazeTime.Seconds.ToString("00"))
        : Row.TodayTaskType == EnTodayTaskType.WeeklyQuest ? Text("A50_TXT_01009", Rounds, Most)
        : Hours.Any() && Dungeon?.Plays is var (nLeft, nMost) ? Text("A50_TXT_01001", nMost - nLeft, nMost)
        : Text("A50_TXT_01001", Math.Min(Done, Most), Most);

    /// <summary>
    /// Dungeons that open briefly several times a day. Between those hours they are listed after the tasks that can be done now.
    /// </summary>
    bool IsOftenOpen =>
        Row.TodayTaskType
            is EnTodayTaskType.RuinsReclaim
                or EnTodayTaskType.WarMemory
                or EnTodayTaskType.AnkouTomb
                or EnTodayTaskType.TradeShip;

    /// <summary>Can be done now or later today.</summary>
    public bool IsStillToday => Lock == null && !IsDone && (IsTime || !IsOftenOpen && Now <= Hours.Max(hours => hours.End));

    public bool IsOpen => Lock == null && !IsDone && IsTime;
}
