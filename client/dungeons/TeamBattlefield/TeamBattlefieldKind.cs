/*
 * Describes the team battle to the dungeon pages, reading everything from its single row of game
 * data. Row may be null, while the texts, lines and rewards go through Battle and need the row to
 * exist.
 */
namespace Mrvn;

/// <summary>The battle of two teams. Its card appears as soon as the game data has a row for it.</summary>
sealed class TeamBattlefieldKind()
    : CsDungeonKind(EnDungeon.TeamBattlefield, EnSubMenu.EventDungeon, (int)EnEventDungeonType.TeamBattlefield)
{
    /// <summary>
    /// Read only where Row isn't null: the members using it have no fallback for a missing row.
    /// </summary>
    static CsTeamBattlefield Battle => Data.TeamBattlefield!;

    public override IDungeon? Row => Data.TeamBattlefield;
    public override string Info => Text("A162_TXT_00001");
    public override string Description => Battle.Description;
    public override bool ShowsStamina => false;
    public override (string Caption, string Heroes)? Company => UpTo(Battle.EnterMaxMemberCount);
    /// <summary>
    /// OpenTime is in seconds from midnight: 72000 shows as 20:00. The format has no days, so 86400
    /// would show as 00:00.
    /// </summary>
    public override IEnumerable<(string Text, bool IsNow)> HoursToShow =>
        [(TimeSpan.FromSeconds(Battle.OpenTime).ToString(@"hh\:mm"), false)];

    public override IEnumerable<(string Line, string Value)> Lines(int nStage) =>
        [("InfoBattlePower", $"{Battle.RecommendBattlePower:#,##0}"), ("InfoTime", Text("A17_TXT_00009", Battle.LimitTime))];

    /// <summary>
    /// A missing reward list gives an empty one, so callers needn't check for null.
    /// </summary>
    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Battle.TeamBattlefieldAvailableRewardList?.Select(reward => CsDungeonReward.Of(reward.Item)) ?? [];

    /// <summary>
    /// The manager's method only writes to the log at present, so no answer follows even though
    /// this returns true.
    /// </summary>
    public override bool AskWhetherOpen()
    {
        Manager.SendTeamBattlefieldInfo();
        return true;
    }

    public override string? SceneName => Battle.SceneName;
    public override bool IsAgainstHeroes => true;
}

/// <summary>Its single value is either a level or a main quest.</summary>
partial class CsTeamBattlefield : IDungeonWithRevival, IRequirement, IDungeonTarget
{
    int IRequirement.RequiredHeroLevel => m_nRequiredConditionValue;
    int IRequirement.RequiredMainQuestNo => m_nRequiredConditionValue;
}
