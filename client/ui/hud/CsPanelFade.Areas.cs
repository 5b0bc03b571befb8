namespace Mrvn;

// The name of the place, once the player can see it.
public partial class CsPanelFade
{
    void AreaToast()
    {
        if (Dungeons.DungeonPlay == EnDungeonPlay.None)
            ContinentToast();
        else if (GetDungeon() is var (strMessage1, strMessage2))
            Hub.OnEventToastChangeArea(EnToastType.ChangeAreaDungeon, strMessage1 ?? "", strMessage2 ?? "", true);
    }

    /// <summary>Land without a nation is nobody's, so it is friendly.</summary>
    static void ContinentToast()
    {
        if (Data.GetContinent(MyHero.LocationId) is not { } continent)
            return;
        var nNationId = MyHero.InitEntranceLocationParam;
        var nation = Data.GetNation(nNationId);
        if (nation != null || nNationId == 0)
            Hub.OnEventToastChangeArea(EnToastType.ChangeAreaContinent, continent.Name, nation?.Name ?? "", nation == null || nation == MyHero.Nation);
    }

    static (string?, string?)? GetDungeon() => Dungeons.DungeonPlay switch
    {
        EnDungeonPlay.MainQuest => (CsMainQuestDungeonManager.Instance.MainQuestDungeon?.Name, CsMainQuestDungeonManager.Instance.MainQuestDungeon?.Description),
        EnDungeonPlay.Story => Dungeons.StoryDungeon is { } dungeon ? (dungeon.Name, dungeon.SubName) : null,
        EnDungeonPlay.Exp => (Text("A32_TXT_00007"), WithLevel(Data.ExpDungeon?.Name, Data.ExpDungeon?.GetExpDungeonDifficulty(Dungeons.ExpDungeonDifficultyWave?.Difficulty ?? 0)?.RequiredHeroLevel)),
        EnDungeonPlay.Gold => (Text("A39_TXT_00004"), WithLevel(Data.GoldDungeon?.Name, Dungeons.GoldDungeonDifficulty?.RequiredHeroLevel)),
        EnDungeonPlay.UndergroundMaze => (Text("A43_TXT_00003"), Dungeons.UndergroundMazeFloor?.Name),
        EnDungeonPlay.ArtifactRoom => (Text("A47_TXT_03001"), Data.ArtifactRoom?.Name),
        EnDungeonPlay.AncientRelic => (Text("A40_TXT_00009"), Data.AncientRelic?.Name),
        EnDungeonPlay.FieldOfHonor => (Text("A31_TXT_00013"), Data.FieldOfHonor?.Name),
        EnDungeonPlay.SoulCoveter => (Text("A74_TXT_00002"), Data.SoulCoveter?.Name),
        EnDungeonPlay.Elite => (Text("A87_TXT_00001"), Data.EliteDungeon?.Name),
        EnDungeonPlay.ProofOfValor => (Text("A89_TXT_03001"), Data.ProofOfValor?.Name),
        EnDungeonPlay.WisdomTemple => (Text("A105_TXT_00005"), Data.WisdomTemple?.Name),
        EnDungeonPlay.RuinsReclaim => (Text("A110_TXT_00010"), Data.RuinsReclaim?.Name),
        EnDungeonPlay.InfiniteWar => (Text("A112_TXT_00003"), Data.InfiniteWar?.Name),
        EnDungeonPlay.FearAltar => (Dungeons.FearAltarStage?.Name, Data.FearAltar?.Name),
        EnDungeonPlay.WarMemory => (Text("A121_TXT_00006"), Data.WarMemory?.Name),
        EnDungeonPlay.OsirisRoom => (Text("A39_TXT_00004"), Data.OsirisRoom?.Name),
        EnDungeonPlay.Biography => (Dungeons.BiographyQuestDungeon?.Name, Dungeons.BiographyQuestDungeon?.Description),
        EnDungeonPlay.DragonNest => (Text("A144_TXT_00016"), Data.DragonNest?.Name),
        EnDungeonPlay.AnkouTomb => (Text("A162_TXT_00006"), Data.AnkouTomb?.Name),
        EnDungeonPlay.TradeShip => (Text("A164_TXT_00802"), Data.TradeShip?.Name),
        _ => null,
    };

    static string WithLevel(string? strName, int? nLevel) => Text("PUBLIC_TXT_DUNLV", strName, nLevel);
}
