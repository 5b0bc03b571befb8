/*
 * Turns the end of a war memory run into the result panel: a win lists points, rank, experience
 * and booty, a loss only the points under a failure text.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventWarMemoryClear(PDWarMemoryRanking[] aRanking, PDItemBooty[] aBooty, long lExp) => Ended(new(true)
    {
        Lines = WarMemoryLines(Array.Find(aRanking, ranking => ranking.heroId == MyHero.HeroId)?.rank),
        Rewards = [CsDungeonReward.Exp(lExp), .. aBooty.Select(CsDungeonReward.Of)],
    });

    void OnEventWarMemoryFail() => Ended(new(false) { Detail = Text("A121_TXT_00004"), Lines = WarMemoryLines(null) });

    static IReadOnlyList<(string, string)> WarMemoryLines(int? nRank)
    {
        var point = (
            Text("A121_TXT_00003"),
            (Dungeons.DicWarMemoryHeroPoint.GetValueOrDefault(MyHero.HeroId)?.Point ?? 0).ToString("#,##0")
        );
        // A null rank, from a loss or from a ranking without this hero, leaves the points line
        // alone.
        return nRank is { } n ? [point, (Text("A121_TXT_00002"), n.ToString("#,##0"))] : [point];
    }
}
