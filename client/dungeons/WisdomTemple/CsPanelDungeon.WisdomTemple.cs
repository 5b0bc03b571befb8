/*
 * Adds up the items won in a run of the temple and hands the outcome to Ended: a clear carries the
 * totals as rewards, a failure carries none.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    /// <summary>What the riddles have given so far, one entry per item.</summary>
    readonly Dictionary<int, int> m_dicWisdomTempleStepReward = [];

    void OnEventWisdomTempleEnter() => m_dicWisdomTempleStepReward.Clear();

    void OnEventWisdomTempleStepCompleted(bool bLevelUp, long lExp, PDItemBooty? booty)
    {
        // Counts of 2 and 3 for the same item end as one entry of 5; a step without booty adds
        // nothing.
        if (booty != null)
            m_dicWisdomTempleStepReward[booty.id] = m_dicWisdomTempleStepReward.GetValueOrDefault(booty.id) + booty.count;
    }

    void OnEventWisdomTempleClear() =>
        Ended(
            new(true)
            {
                Rewards = [.. m_dicWisdomTempleStepReward.Select(booty => CsDungeonReward.Of(Data.GetItem(booty.Key), booty.Value))],
            }
        );
    void OnEventWisdomTempleFail() => Ended(new(false));
}
