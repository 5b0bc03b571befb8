namespace Mrvn;

/// <summary>Old tales: each has a card and is for heroes between two levels.</summary>
sealed class StoryDungeonKind(int nStory) : CsDungeonKind(EnDungeon.StoryDungeon, EnSubMenu.StoryDungeon, nStory)
{
    const int c_nPlayed = -1;

    /// <summary>The one that is being played, whichever it is.</summary>
    public StoryDungeonKind() : this(c_nPlayed) { }

    public override IDungeon? Row => Index == c_nPlayed ? Manager.StoryDungeon : Data.StoryDungeonList[Index];
    public override IEnumerable<CsDungeonKind> Cards => Data.StoryDungeonList.Select((_, i) => new StoryDungeonKind(i));

    public override int? Card =>
        Data.StoryDungeonList.FindIndex(story => story.RequiredHeroMinLevel <= MyHero.Level && MyHero.Level <= story.RequiredHeroMaxLevel) is >= 0 and var nCard ? nCard : null;
}
