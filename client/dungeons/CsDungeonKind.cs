namespace Mrvn;

/// <summary>
/// A kind of dungeon: its place in the browser and how many seconds a run lasts. What its manager can do has the kind's name in it, such as
/// SendExpDungeonAbandon, and is there as soon as the manager has it.
/// </summary>
/// <param name="Index">See <see cref="Card"/>.</param>
public sealed record CsDungeonKind(EnDungeon Dungeon, EnSubMenu Tab, int Index, Func<int?> LimitTime, string? CalledBy = null)
{
    static CsGameData Data => CsGameData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;
    static CsDungeonManager Manager => CsDungeonManager.Instance;

    public static readonly CsDungeonKind[] All =
    [
        new(EnDungeon.MainQuestDungeon, EnSubMenu.Default, 0, () => CsMainQuestDungeonManager.Instance.MainQuestDungeon?.LimitTime),
        new(EnDungeon.StoryDungeon, EnSubMenu.StoryDungeon, 0, () => Manager.StoryDungeon?.LimitTime),
        new(EnDungeon.ExpDungeon, EnSubMenu.IndividualDungeon, 1, () => Data.ExpDungeon?.LimitTime),
        new(EnDungeon.OsirisRoom, EnSubMenu.IndividualDungeon, 2, () => Data.OsirisRoom?.LimitTime),
        new(EnDungeon.ArtifactRoom, EnSubMenu.IndividualDungeon, 3, () => Data.ArtifactRoom?.LimitTime),
        new(EnDungeon.FieldOfHonor, EnSubMenu.IndividualDungeon, 4, () => Data.FieldOfHonor?.LimitTime),
        new(EnDungeon.ProofOfValor, EnSubMenu.IndividualDungeon, 5, () => Data.ProofOfValor?.LimitTime),
        new(EnDungeon.WisdomTemple, EnSubMenu.IndividualDungeon, 6, () => Data.WisdomTemple?.LimitTime),
        new(EnDungeon.GoldDungeon, EnSubMenu.IndividualDungeon, 7, () => Data.GoldDungeon?.LimitTime),
        new(EnDungeon.FearAltar, EnSubMenu.PartyDungeon, 1, () => Data.FearAltar?.LimitTime),
        new(EnDungeon.AncientRelic, EnSubMenu.PartyDungeon, 2, () => Data.AncientRelic?.LimitTime),
        new(EnDungeon.SoulCoveter, EnSubMenu.PartyDungeon, 3, () => Data.SoulCoveter?.LimitTime),
        new(EnDungeon.DragonNest, EnSubMenu.PartyDungeon, 4, Left),
        new(EnDungeon.UndergroundMaze, EnSubMenu.TimeLimitDungeon, 1, () => Data.UndergroundMaze?.LimitTime),
        new(EnDungeon.RuinsReclaim, EnSubMenu.TimeLimitDungeon, 2, () => Data.RuinsReclaim?.LimitTime),
        new(EnDungeon.InfiniteWar, EnSubMenu.TimeLimitDungeon, 3, Left),
        new(EnDungeon.WarMemory, EnSubMenu.TimeLimitDungeon, 4, () => Data.WarMemory?.LimitTime),
        new(EnDungeon.TradeShip, EnSubMenu.TimeLimitDungeon, 5, Left),
        new(EnDungeon.AnkouTomb, EnSubMenu.TimeLimitDungeon, 6, Left),
        new(EnDungeon.EliteDungeon, EnSubMenu.Default, 0, () => Data.EliteDungeon?.LimitTime),
        new(EnDungeon.BiographyDungeon, EnSubMenu.Default, 0, () => Manager.BiographyQuestDungeon?.LimitTime, "BiographyQuestDungeon"),
    ];

    /// <summary>The server says how long a party has, for who comes later.</summary>
    static int? Left() => (int)Manager.MultiDungeonRemainingLimitTime;

    public static CsDungeonKind? Of(EnDungeon enDungeon) => Array.Find(All, kind => kind.Dungeon == enDungeon);

    /// <summary>Its card on the tab. Stories are for heroes between two levels; none may fit.</summary>
    public int? Card => Dungeon != EnDungeon.StoryDungeon ? Index
        : Data.StoryDungeonList.FindIndex(story => story.RequiredHeroMinLevel < MyHero.Level && MyHero.Level < story.RequiredHeroMaxLevel) is >= 0 and var nStory ? nStory : null;

    /// <summary>The maze can be left and entered again; what one gives up elsewhere is lost.</summary>
    public bool IsOpenAllDay => Dungeon == EnDungeon.UndergroundMaze;

    /// <summary>Asks the server to let the hero out before the end.</summary>
    public void Leave()
    {
        object manager = Dungeon == EnDungeon.MainQuestDungeon ? CsMainQuestDungeonManager.Instance : Manager;
        var strName = $"Send{CalledBy ?? Dungeon.ToString()}{(IsOpenAllDay ? "Exit" : "Abandon")}";
        if (manager.GetType().GetMethod(strName, []) is { } send)
            send.Invoke(manager, null);
        else
            Log.Error($"{manager.GetType().Name} has no {strName}");
    }
}
