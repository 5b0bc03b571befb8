/*
 * Draws the live ranking of an infinite war and shows its guide messages. The ranking is redrawn
 * from the manager's point list on entering, on each point event and when a hero leaves. Guide
 * messages take their title and content from the game data through Tell.
 */
namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    /// <summary>
    /// Rebuilds the whole list each time, so it needs no knowledge of what changed, and makes the
    /// panel visible at the end.
    /// </summary>
    [Hears("EventInfiniteWarEnter", "EventInfiniteWarPointAcquisition", "EventHeroInfiniteWarPointAcquisition")]
    void DrawInfiniteWar()
    {
        var points = Dungeons.DicInfiniteWarHeroPoint;
        GetLabel("PanelInfiniteWar/ImageBackground/TextMyPointValue").Text = (points.GetValueOrDefault(MyHero.HeroId)?.Point ?? 0).ToString(
            "#,##0"
        );
        // Among heroes with equal points, the earliest ranks highest.
        Rows.Fill(
            Get<Node>("PanelInfiniteWar/ImageBackground/RankList"),
            points
                .Values.OrderByDescending(hero => hero.Point)
                .ThenBy(hero => hero.PointUpdatedTimeTicks)
                .Select((hero, i) => (Rank: i + 1, Hero: hero)),
            (row, place) =>
        {
            GetLabel(row, "TextRank").Text = place.Rank.ToString();
            GetLabel(row, "TextName").Text = place.Hero.HeroName;
            GetLabel(row, "TextPoint").Text = place.Hero.Point.ToString("#,##0");
        });
        Get<Node>("PanelInfiniteWar").Active = true;
    }

    void OnEventPartyDungeonHeroExit(Guid guidHeroId)
    {
        // Without this check, a hero leaving another kind of dungeon would make the infinite war
        // panel appear, since drawing activates it.
        if (UI.DungeonInNow != EnDungeon.InfiniteWar)
            return;
        Dungeons.RemoveInfiniteWarHero(guidHeroId);
        // Removing a hero raises no event, so the list is redrawn here.
        DrawInfiniteWar();
    }

    void OnEventInfiniteWarStart() => Tell(war => (war.StartGuideTitle, war.StartGuideContent));
    void OnEventInfiniteWarMonsterSpawn() => Tell(war => (war.MonsterSpawnGuideTitle, war.MonsterSpawnGuideContent));
    void OnEventInfiniteWarBuffBoxCreated() => Tell(war => (war.BuffCreationGuideTitle, war.BuffCreationGuideContent));

    /// <summary>
    /// The callers choose only which pair of texts to show; the image is the same for all. Nothing
    /// is shown if the war's data is missing.
    /// </summary>
    void Tell(Func<CsInfiniteWar, (string, string)> what)
    {
        if (Data.InfiniteWar is not { } war)
            return;
        var (strTitle, strContent) = what(war);
        OpenNpcDungeonGuide(strTitle, strContent, war.GuideImageName);
    }
}
