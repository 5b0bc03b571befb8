/*
 * Shows the result of a tomb run with its points and experience, and after a win also gold and
 * booty. MoreAnkouTombExp adds the offers of more experience; the manager sends the request, and
 * its answer arrives at ShowMoreExp.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventAnkouTombClear(bool bLevelUp, long lExp, PDItemBooty booty)
    {
        // If the difficulty isn't found, both gold rewards are passed as null.
        var difficulty = Data.AnkouTomb.GetAnkouTombDifficulty(Dungeons.Difficulty);
        EndedWithPoints(true, Dungeons.AnkouTombPoint, lExp, MoreAnkouTombExp, difficulty?.GoldReward, difficulty?.PointGoldReward, booty);
    }

    void OnEventAnkouTombFail(bool bLevelUp, long lExp) => EndedWithPoints(false, Dungeons.AnkouTombPoint, lExp, MoreAnkouTombExp);

    static CsMoreExp MoreAnkouTombExp =>
        new(
            Data.AnkouTomb.Exp2xRewardRequiredUnOwnDia,
            Data.AnkouTomb.Exp3xRewardRequiredUnOwnDia,
            Dungeons.SendAnkouTombAdditionalRewardExpReceive
        );

    void OnEventAnkouTombAdditionalRewardExpReceive(bool bLevelUp, long lExp) => ShowMoreExp(lExp);
}
