/*
 * Builds the infinite war's result window from the final rankings, and starts the countdown on
 * entering. The player's own points come from the manager's list, not from the rankings, and count
 * as 0 if missing.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventInfiniteWarClear(PDInfiniteWarRanking[] aRanking, PDItemBooty[] aBooty, PDItemBooty[] aRankingBooty) => Ended(new(true)
    {
        IsAtOnce = true,
        Lines =
        [
            (
                Text("A112_TXT_00001"),
                (Dungeons.DicInfiniteWarHeroPoint.GetValueOrDefault(MyHero.HeroId)?.Point ?? 0).ToString("#,##0")
            ),
        ],
        People =
        [
            .. aRanking
                .Where(hero => hero.rank > 0)
                .Select(hero => new CsDungeonPerson(hero.name, hero.jobId, hero.rank, hero.point)),
        ],
        Rewards = [.. aBooty.Concat(aRankingBooty).Select(CsDungeonReward.Of)],
    });

    void OnEventInfiniteWarEnter() => CountDown(Dungeons.MultiDungeonRemainingStartTime);
}
