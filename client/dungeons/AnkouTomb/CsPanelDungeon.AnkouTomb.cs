using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventAnkouTombClear(bool bLevelUp, long lExp, PDItemBooty booty)
    {
        var difficulty = Data.AnkouTomb.GetAnkouTombDifficulty(Dungeons.Difficulty);
        EndedWithPoints(true, Dungeons.AnkouTombPoint, lExp, difficulty?.GoldReward, difficulty?.PointGoldReward, booty,
            Dungeons.SendAnkouTombAdditionalRewardExpReceive, Data.AnkouTomb.Exp2xRewardRequiredUnOwnDia, Data.AnkouTomb.Exp3xRewardRequiredUnOwnDia);
    }

    void OnEventAnkouTombFail(bool bLevelUp, long lExp) => EndedWithPoints(false, Dungeons.AnkouTombPoint, lExp);

    void OnEventAnkouTombAdditionalRewardExpReceive(bool bLevelUp, long lExp) => ShowMoreExp(lExp);
}
