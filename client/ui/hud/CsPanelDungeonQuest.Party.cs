/*
 * Shows scores and guide messages in dungeons where several heroes take part. The tomb and the
 * trade ship share one panel, which DrawPoints fills from the current values in Dungeons whenever
 * one of their events is heard. The infinite war has its own panel, whose ranking is rebuilt in
 * full from Dungeons.DicInfiniteWarHeroPoint on entry, on every change of points and when a hero
 * leaves. Guide messages take their text from the game data and end in OpenNpcDungeonGuide.
 */
namespace Mrvn;

// The dungeons for several: points, and who stands where.
public partial class CsPanelDungeonQuest
{
    /// <summary>Only the first room has numbers in it.</summary>
    string TextOfAncientRelic(IDungeonTarget target) => string.Format(target.TargetContent, Dungeons.AncientRelicCurrentPoint, Dungeons.AncientRelicStep?.TargetPoint);

    // Ankou's tomb and the trade ship count points, and waves or decks

    [Hears("EventAnkouTombEnter", "EventAnkouTombWaveStart", "EventAnkouTombPointAcquisition")]
    void DrawAnkouTomb() => DrawPoints(Dungeons.AnkouTombPoint, Dungeons.WaveNo, Data.AnkouTomb.WaveCount);

    [Hears("EventTradeShipEnter", "EventTradeShipStepStart", "EventTradeShipPointAcquisition")]
    void DrawTradeShip() => DrawPoints(Dungeons.TradeShipPoint, Dungeons.TradeShipStep?.StepNo ?? 0, Data.TradeShip.TradeShipStepList.Count);

    /// <summary>
    /// Writes the texts before the panel is activated, so it doesn't open with the values of an
    /// earlier dungeon. Points are grouped by thousands: 12500 becomes "12,500" under an English
    /// culture.
    /// </summary>
    void DrawPoints(int nPoint, int nNow, int nOf)
    {
        const string c_strPanel = "PanelDungeon/ImageBackground/";
        GetLabel(c_strPanel + "ImageAcquirePoint/TextValue").Text = nPoint.ToString("#,##0");
        GetLabel(c_strPanel + "ImageDungeonValue2/Text").Text = Text("A124_TXT_00001");
        GetLabel(c_strPanel + "ImageDungeonValue2/TextValue").Text = Text("INPUT_SLASH", nNow, nOf);
        Get<Node>("PanelDungeon").Active = true;
    }

    // The infinite war

    [Hears("EventInfiniteWarEnter", "EventInfiniteWarPointAcquisition", "EventHeroInfiniteWarPointAcquisition")]
    void DrawInfiniteWar()
    {
        var points = Dungeons.DicInfiniteWarHeroPoint;
        // A hero who has no entry in the table yet is shown with 0 points.
        GetLabel("PanelInfiniteWar/ImageBackground/TextMyPointValue").Text = (points.GetValueOrDefault(MyHero.HeroId)?.Point ?? 0).ToString("#,##0");
        // Of two who have as many, the earlier one stands higher.
        Rows.Fill(Get<Node>("PanelInfiniteWar/ImageBackground/RankList"), points.Values.OrderByDescending(hero => hero.Point).ThenBy(hero => hero.PointUpdatedTimeTicks).Select((hero, i) => (Rank: i + 1, Hero: hero)), (row, place) =>
        {
            GetLabel(row, "TextRank").Text = place.Rank.ToString();
            GetLabel(row, "TextName").Text = place.Hero.HeroName;
            GetLabel(row, "TextPoint").Text = place.Hero.Point.ToString("#,##0");
        });
        Get<Node>("PanelInfiniteWar").Active = true;
    }

    /// <summary>
    /// Other dungeons raise this event too, hence the check of the dungeon. The hero has to be
    /// removed before drawing, or he would keep his row and rank.
    /// </summary>
    void OnEventPartyDungeonHeroExit(Guid guidHeroId)
    {
        if (UI.DungeonInNow != EnDungeon.InfiniteWar)
            return;
        Dungeons.RemoveInfiniteWarHero(guidHeroId);
        DrawInfiniteWar();
    }

    void OnEventInfiniteWarStart() => Tell(war => (war.StartGuideTitle, war.StartGuideContent));
    void OnEventInfiniteWarMonsterSpawn() => Tell(war => (war.MonsterSpawnGuideTitle, war.MonsterSpawnGuideContent));
    void OnEventInfiniteWarBuffBoxCreated() => Tell(war => (war.BuffCreationGuideTitle, war.BuffCreationGuideContent));

    /// <summary>
    /// The callers only pick which two texts to show; the check for missing data and the shared
    /// guide image are kept here, so the selector always receives a war.
    /// </summary>
    void Tell(Func<CsInfiniteWar, (string, string)> what)
    {
        if (Data.InfiniteWar is not { } war)
            return;
        var (strTitle, strContent) = what(war);
        OpenNpcDungeonGuide(strTitle, strContent, war.GuideImageName);
    }

    // The altar's stage has no guide, its waves have

    void OnEventFearAltarWaveStart()
    {
        if (Dungeons.FearAltarStageWave is { } wave)
            OpenNpcDungeonGuide(wave.GuideTitle, wave.GuideContent, wave.GuideImageName);
    }
}
