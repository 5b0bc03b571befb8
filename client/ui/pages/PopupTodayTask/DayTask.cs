namespace Mrvn;

/// <summary>A task of the day as it is for the hero now: closed, open at certain hours, how far, done. Dungeons know all of that themselves.</summary>
public sealed record DayTask(CsTodayTask Row)
{
    static CsGameData Data => CsGameData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) => string.Format(CsConfiguration.Instance.GetString(strKey), arguments);

    /// <summary>The tasks of a tab: each shows one category.</summary>
    public static IEnumerable<DayTask> Of(EnSubMenu enTab) =>
        Data.TodayTaskList.Where(task => task.TodayTaskCategory?.CategoryId == enTab - EnSubMenu.TodayTaskExp + 1).Select(task => new DayTask(task));

    /// <summary>Of several tales the one that is open to the hero.</summary>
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

    /// <summary>The hero needs a guild for it, and has none.</summary>
    public bool WantsGuild => CsGuildManager.Instance.Guild == null
        && Row.TodayTaskType is (>= EnTodayTaskType.GuildMissionQuest and <= EnTodayTaskType.GuildHunting);

    // When

    IEnumerable<(int Start, int End)> Hours => Row.TodayTaskType switch
    {
        EnTodayTaskType.HolyWarQuest => Data.HolyWarQuest?.HolyWarQuestScheduleList.Select(hours => (hours.StartTime, hours.EndTime)),
        EnTodayTaskType.FieldBoss => Data.FieldBossEvent?.FieldBossEventScheduleList.Select(hours => (hours.StartTime, hours.EndTime)),
        EnTodayTaskType.DimensionInfiltrationEvent when Data.DimensionInfiltrationEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.BattleFieldSupportEvent when Data.BattlefieldSupportEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.GuildFarmQuest when Data.GuildFarmQuest is { EndTime: > 0 } hours => [(hours.StartTime, hours.EndTime)],
        EnTodayTaskType.SafeTimeEvent when Data.SafeTimeEvent is { } hours => [(hours.StartTime, hours.EndTime)],
        _ => Dungeon?.Hours.Select(hours => (hours.StartTime, hours.EndTime)),
    } ?? [];

    static int Now => (int)MyHero.CurrentDateTime.TimeOfDay.TotalSeconds;

    public bool IsTime => !Hours.Any() || Hours.Any(hours => hours.Start <= Now && Now < hours.End);

    /// <summary>The hours that run or come next; tomorrow's first ones when today's are over. Nothing if it can be done at any time.</summary>
    public string? Window => !Hours.Any() ? null : Hours.OrderBy(hours => hours.Start).FirstOrDefault(hours => Now < hours.End, Hours.MinBy(hours => hours.Start)) is var (nStart, nEnd)
        ? Text("A50_TXT_01003", nStart / 3600 % 24, (nStart / 60 % 60).ToString("00"), nEnd / 3600 % 24, (nEnd / 60 % 60).ToString("00")) : null;

    // How far

    int Done => Row.TodayTaskType == EnTodayTaskType.WeeklyQuest
        ? Math.Max(0, (CsWeeklyQuestManager.Instance.HeroWeeklyQuest?.RoundNo ?? 1) - 1)
        : MyHero.GetHeroTodayTask(Row.TaskId)?.ProgressCount ?? 0;

    int Most
    {
        get
        {
            Row.Init();         // follows the hero's level and VIP level
            return Row.MaxCount;
        }
    }

    public bool IsDone => Most is > 0 and var nMost && Done >= nMost;

    public string Progress => Most is > 0 and var nMost ? Text(Row.TodayTaskType == EnTodayTaskType.WeeklyQuest ? "A50_TXT_01009" : "A50_TXT_01001", Math.Min(Done, nMost), nMost) : Text("A50_TXT_01007");

    /// <summary>Now or later today.</summary>
    public bool IsStillToday => Lock == null && !IsDone && (!Hours.Any() || Now <= Hours.Max(hours => hours.End));

    public bool IsOpen => Lock == null && !IsDone && IsTime;
}
