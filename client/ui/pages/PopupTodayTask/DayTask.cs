namespace Mrvn;

/// <summary>A task of the day as it is for the hero now: closed, open at certain hours, how far, done. Dungeons know all of that themselves.</summary>
public sealed record DayTask(CsTodayTask Row)
{
    /// <summary>Each has a tab of its name.</summary>
    enum EnTodayTaskCategories { TodayTaskExp = 1, TodayTaskItem, TodayTaskLimit }

    static CsGameData Data => CsGameData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) => string.Format(CsConfiguration.Instance.GetString(strKey), arguments);

    /// <summary>The tasks of a tab: each shows one category.</summary>
    public static IEnumerable<DayTask> Of(EnSubMenu enTab) =>
        Data.TodayTaskList.Where(task => $"{(EnTodayTaskCategories?)task.TodayTaskCategory?.CategoryId}" == $"{enTab}").Select(task => new DayTask(task));

    /// <summary>Of stories, the first that the hero has neither outgrown nor to wait for.</summary>
    CsDungeonKind? Dungeon => Enum.TryParse<EnDungeon>(Row.TodayTaskType.ToString(), out var enDungeon) ? CsDungeonKind.Of(enDungeon)?.Cards.OrderBy(card => card.Lock != null).FirstOrDefault() : null;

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
        EnTodayTaskType.GuildMissionQuest or EnTodayTaskType.GuildSupply or EnTodayTaskType.GuildHunting => CsGameConfig.Instance.GuildRequiredHeroLevel,
        _ => null,
    } ?? 0;

    /// <summary>Why it isn't for this hero yet.</summary>
    public string? Lock => Dungeon is { } dungeon ? dungeon.Lock : MyHero.Level < RequiredLevel ? Text("A50_TXT_01005", RequiredLevel) : null;

    /// <summary>There is nothing more to do in it from here: the war has a page of its own, the nest is found in the dungeons, and a room without difficulties lets nobody in.</summary>
    public bool IsHidden => Lock == null && Row.TodayTaskType switch
    {
        EnTodayTaskType.NationWar or EnTodayTaskType.DragonNest => true,
        EnTodayTaskType.OsirisRoom => Data.OsirisRoom?.OsirisRoomDifficultyList is not { Count: > 0 },
        _ => false,
    };

    /// <summary>The guild's cart is driven by somebody in office.</summary>
    public bool IsAllowed => WantsGuild || Row.TodayTaskType != EnTodayTaskType.GuildSupply || CsGuildManager.Instance.MyGuildMemberGrade is { GuildSupplySupportQuestEnabled: true };

    /// <summary>The hero needs a guild for it, and has none.</summary>
    public bool WantsGuild => CsGuildManager.Instance.Guild == null
        && Row.TodayTaskType is (>= EnTodayTaskType.GuildMissionQuest and <= EnTodayTaskType.GuildHunting);

    // When

    IEnumerable<(int Start, int End)> Hours => Row.TodayTaskType switch
    {
        EnTodayTaskType.HolyWarQuest => Data.HolyWarQuest?.HolyWarQuestScheduleList.Select(hours => (hours.StartTime, hours.EndTime)),
        EnTodayTaskType.DimensionInfiltrationEvent when Data.DimensionInfiltrationEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.BattleFieldSupportEvent when Data.BattlefieldSupportEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.GuildFarmQuest when Data.GuildFarmQuest is { EndTime: > 0 } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.SafeTimeEvent when Data.SafeTimeEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        _ => Dungeon?.Hours.Select(hours => (hours.StartTime, hours.EndTime)),
    } ?? [];

    /// <summary>Something that happens by itself at its hours, so they are always told.</summary>
    public bool IsEvent => Row.TodayTaskType is EnTodayTaskType.DimensionInfiltrationEvent or EnTodayTaskType.BattleFieldSupportEvent or EnTodayTaskType.SafeTimeEvent;

    static int Now => (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;

    public bool IsTime => !Hours.Any() || Hours.Any(hours => hours.Start <= Now && Now < hours.End);

    /// <summary>The hours that run or come next; tomorrow's first ones when today's are over. Nothing if it can be done at any time.</summary>
    public string? Window => WindowOf(Hours);

    /// <summary>What is told about its time. Giants come at their hours, but the way to them is always open.</summary>
    public string When => (Row.TodayTaskType == EnTodayTaskType.FieldBoss ? WindowOf(Data.FieldBossEvent?.FieldBossEventScheduleList.Select(hours => (hours.StartTime, hours.EndTime)) ?? []) : Window) ?? Row.EventTimeText;

    static string? WindowOf(IEnumerable<(int Start, int End)> windows) => !windows.Any() ? null
        : windows.OrderBy(hours => hours.Start).FirstOrDefault(hours => Now < hours.End, windows.MinBy(hours => hours.Start)) is var (nStart, nEnd)
        ? Text("A50_TXT_01003", nStart / 3600 % 24, (nStart / 60 % 60).ToString("00"), (nEnd / 3600 % 24).ToString("00"), (nEnd / 60 % 60).ToString("00")) : null;

    // How far

    /// <summary>What the server has counted. Before that, what the hero knows of the work itself.</summary>
    int Done => Counted is not { } nCounted ? Begun : Row.TodayTaskType != EnTodayTaskType.DailyQuest ? nCounted
        : Math.Max(0, nCounted - CsDailyQuestManager.Instance.HeroDailyQuestList.Count(quest => quest is { IsAccepted: true, Completed: false }));     // counted from the start

    int? Counted => MyHero.GetHeroTodayTask(Row.TaskId)?.ProgressCount;

    int Begun => Row.TodayTaskType switch
    {
        EnTodayTaskType.WeeklyQuest => Rounds,
        _ when CsGuildManager.Instance.Guild is null => 0,
        EnTodayTaskType.GuildMissionQuest when IsGivenAway(CsTaskConsignment.GuildMission) => Most,
        EnTodayTaskType.GuildHunting => IsGivenAway(CsTaskConsignment.GuildHunting) ? Most : CsGuildManager.Instance.DailyGuildHuntingQuestStartCount,
        EnTodayTaskType.GuildSupply => IsMissed ? 1 : 0,
        _ => 0,
    };

    static int Rounds => Math.Max(0, (CsWeeklyQuestManager.Instance.HeroWeeklyQuest?.RoundNo ?? 1) - 1);

    static bool IsGivenAway(int nConsignmentId) => MyHero.GetHeroTaskConsignmentStartCount(nConsignmentId) != null;

    /// <summary>The guild's cart was out today, and it wasn't the hero who has brought it home.</summary>
    public bool IsMissed => Row.TodayTaskType == EnTodayTaskType.GuildSupply && Counted == null
        && CsGuildManager.Instance is { GuildSupplySupportState: EnGuildSupplySupportState.None, Guild.DailyGuildSupplySupportQuestStartCount: 1 };

    int Most
    {
        get
        {
            Row.Init();         // follows the hero's level and VIP level
            return Row.MaxCount;
        }
    }

    /// <summary>As often as one likes, or whenever its hours come.</summary>
    bool IsEndless => IsEvent || Row.TodayTaskType is EnTodayTaskType.FieldOfHonor or EnTodayTaskType.ArtifactRoom or EnTodayTaskType.HolyWarQuest or EnTodayTaskType.FieldBoss;

    /// <summary>The maze counts the time that one spends in it.</summary>
    static TimeSpan MazeTime => IsGivenAway(CsTaskConsignment.Maze) ? default
        : TimeSpan.FromSeconds(Math.Max(0, Data.UndergroundMaze?.LimitTime - Data.UndergroundMaze?.UndergroundMazeDailyPlayTime ?? 0));

    bool IsMaze => Row.TodayTaskType == EnTodayTaskType.UndergroundMaze;

    /// <summary>What has its hours is there again with them: who has no entry left may have a ticket.</summary>
    public bool IsDone => IsMaze ? MazeTime == default : !IsEndless && !Hours.Any() && Done >= Most;

    public string Progress => IsEndless ? Text("A50_TXT_01007")
        : IsMaze ? Text("A50_TXT_01008", MazeTime.Hours.ToString("00"), MazeTime.Minutes.ToString("00"), MazeTime.Seconds.ToString("00"))
        : Row.TodayTaskType == EnTodayTaskType.WeeklyQuest ? Text("A50_TXT_01009", Rounds, Most)
        : Hours.Any() && Dungeon?.Plays is var (nLeft, nMost) ? Text("A50_TXT_01001", nMost - nLeft, nMost) : Text("A50_TXT_01001", Math.Min(Done, Most), Most);

    /// <summary>These are open again and again, for a short while: between their hours they stand behind what can be done.</summary>
    bool IsOftenOpen => Row.TodayTaskType is EnTodayTaskType.RuinsReclaim or EnTodayTaskType.WarMemory or EnTodayTaskType.AnkouTomb or EnTodayTaskType.TradeShip;

    /// <summary>Now or later today.</summary>
    public bool IsStillToday => Lock == null && !IsDone && (IsTime || !IsOftenOpen && Now <= Hours.Max(hours => hours.End));

    public bool IsOpen => Lock == null && !IsDone && IsTime;
}
