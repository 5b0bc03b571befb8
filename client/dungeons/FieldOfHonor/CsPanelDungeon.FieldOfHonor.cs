/*
 * Builds the arena's result window. A win and a loss both name the challenged hero and list
 * experience and honour through OfHonor; only a win adds the player's ranking.
 */
namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventFieldOfHonorClear(bool bLevelUp, long lExp, int nHonorPoint) => Ended(new(true)
    {
        Title = Text("A31_TXT_03007", Dungeons.FieldOfHonorTartgetHero?.name),
        Detail = Text("A31_TXT_03008", Data.FieldOfHonor!.MyRanking),
        Rewards = OfHonor(lExp, nHonorPoint),
    });

    void OnEventFieldOfHonorFail(bool bLevelUp, long lExp, int nHonorPoint) =>
        Ended(new(false) { Title = Text("A31_TXT_03009", Dungeons.FieldOfHonorTartgetHero?.name), Rewards = OfHonor(lExp, nHonorPoint) });

    static CsDungeonReward[] OfHonor(long lExp, int nHonorPoint) => [CsDungeonReward.Exp(lExp), CsDungeonReward.Honor(nHonorPoint)];
}
