/*
 * Describes old tales to the dungeon pages: level range, stages, rewards, remaining plays and the
 * commands to enter or skip. An object stands either for one row of StoryDungeonList, by its
 * index, or for the tale being played, by the index -1. Story resolves both, and nearly everything
 * else reads from it. With -1 and no tale being played Story is null, which only some members
 * allow for.
 */
namespace Mrvn;

/// <summary>Old tales: each has a card of its own, and is meant for a range of levels.</summary>
sealed class StoryDungeonKind(int nStory) : CsDungeonKind(EnDungeon.StoryDungeon, EnSubMenu.StoryDungeon, nStory)
{
    /// <summary>
    /// Must stay outside the valid list indexes, because Story and Card tell the two kinds apart by
    /// it.
    /// </summary>
    const int c_nPlayed = -1;

    /// <summary>Stands for the one being played, whichever it is.</summary>
    public StoryDungeonKind() : this(c_nPlayed) { }

    /// <summary>
    /// An index other than -1 has to be valid, as the list is read without a check.
    /// </summary>
    CsStoryDungeon? Story => Index == c_nPlayed ? Manager.StoryDungeon : Data.StoryDungeonList[Index];

    public override IDungeon? Row => Story;
    public override IEnumerable<CsDungeonKind> Cards => Data.StoryDungeonList.Select((_, i) => new StoryDungeonKind(i));

    /// <summary>
    /// A tale missing from the list gives IndexOf -1, which again means the one being played, so
    /// the result still works.
    /// </summary>
    public override CsDungeonKind Played =>
        Manager.StoryDungeon is { } story ? new StoryDungeonKind(Data.StoryDungeonList.IndexOf(story)) : this;

    /// <summary>
    /// For the tale being played, the card is looked up by the hero's level instead. FindIndex
    /// gives -1 when none fits, which becomes null.
    /// </summary>
    public override int? Card =>
        Index != c_nPlayed ? Index
        : Data.StoryDungeonList.FindIndex(story => story.RequiredHeroMinLevel < MyHero.Level && MyHero.Level < story.RequiredHeroMaxLevel)
            is >= 0
                and var nCard
            ? nCard
        : null;

    public override string Chapter => Text("A17_BTN_00001", Story!.DungeonNo);
    public override IDungeonTarget? Target => Manager.StoryDungeonStep;
    /// <summary>
    /// With 3 entries and 1 played this is (2, 3). The lower bound of 0 keeps a play count above
    /// the limit from showing a negative number.
    /// </summary>
    public override (int Left, int Most)? Plays => (Math.Max(0, Story!.EnterCount - Story.PlayCount), Story.EnterCount);
    public override int Stamina => Story!.RequiredStamina;

    /// <summary>
    /// Both limits are inclusive: a tale for levels 20 to 30 is open at 20 and at 30, and locked at
    /// 19 and 31.
    /// </summary>
    public override string? Lock =>
        MyHero.Level < Story!.RequiredHeroMinLevel ? Text("A17_BTN_00010", Story.RequiredHeroMinLevel)
        : MyHero.Level > Story.RequiredHeroMaxLevel ? Text("A17_BTN_00011")
        : null;

    /// <summary>
    /// Each difficulty opens after the one before it. With 1 as the highest completed, 1 is marked
    /// as completed, 2 is open, and 3 is locked with a text naming 2. With 0, only 1 is open.
    /// </summary>
    public override IReadOnlyList<CsDungeonStage> Stages =>
    [
        .. Story!.StoryDungeonDifficultyList.Select(difficulty => new CsDungeonStage(difficulty.Difficulty, difficulty.Name,
            difficulty.Difficulty <= Story.ClearMaxDifficulty + 1
                ? null
                : Text("A17_BTN_00008", Story.GetStoryDungeonDifficulty(difficulty.Difficulty - 1)?.Name),
            difficulty.Difficulty <= Story.ClearMaxDifficulty)),
    ];

    public override IEnumerable<(string Line, string Value)> Lines(int nStage) =>
    [
        ("InfoLevel", Text("A17_TXT_00008", Story!.RequiredHeroMinLevel, Story.RequiredHeroMaxLevel)),
        ("InfoBattlePower", $"{Story.GetStoryDungeonDifficulty(nStage)?.RecommendBattlePower:#,##0}"),
        ("InfoTime", Text("A17_TXT_00009", Story.LimitTime)),
        .. base.Lines(nStage),
    ];

    public override IEnumerable<CsDungeonReward> Rewards(int nStage) =>
        Story!.GetStoryDungeonDifficulty(nStage)?.StoryDungeonAvailableRewardList.Select(reward => CsDungeonReward.Of(reward.Item)) ?? [];

    /// <summary>Skipping requires having completed every difficulty.</summary>
    public override bool CanSweep(int nStage) => Story!.ClearMaxDifficulty >= Story.StoryDungeonDifficultyList.Count;

    /// <summary>
    /// Only asks to leave the continent. The request to enter the dungeon itself is sent later by
    /// the scene, in SendEnter.
    /// </summary>
    public override void Enter(int nStage) => Manager.SendContinentExitForStoryDungeonEnter(Story!.DungeonNo, nStage);
    public override void Sweep(int nStage) => Manager.SendStoryDungeonSweep(Story!.DungeonNo, nStage);

    public override (string?, string?) Area => (Story?.Name, Story?.SubName);
    public override EnDungeonView View => EnDungeonView.Directed;
    public override float StartYaw => Story?.StartYRotation ?? 0;
    /// <summary>
    /// Takes the first row, not the lowest level, so it depends on the order of the list. An empty
    /// list gives 0.
    /// </summary>
    public override int FirstLevel => Data.StoryDungeonList.FirstOrDefault()?.RequiredHeroMinLevel ?? 0;
}

// Interfaces of its game data.
partial class CsStoryDungeon : IDungeonWithRevival, IDungeonPlace;
partial class CsStoryDungeonStep : IDungeonTarget;
