/*
 * Controls how the hero uses the temple's objects and when he fights by himself. Follow translates
 * the manager's stage into m_enWisdomTempleType when a step starts and when a puzzle is completed,
 * and the boss's arrival overrides it. Act fights or stays idle according to that field, while Use
 * asks the manager directly.
 */
namespace Mrvn;

public class CsPlayThemeDungeonWisdomTemple : CsPlayThemeDungeonObjects<CsWisdomTempleObject>
{
    enum WisdomTempleType { None, ColorMatching, FindTreasureBox, Quiz }

    WisdomTempleType m_enWisdomTempleType;

    protected override EnDungeonPlay Kind => EnDungeonPlay.WisdomTemple;
    protected override bool IsStepOn => Manager.WisdomTempleStep != null;

    protected override bool Use(CsWisdomTempleObject csObject)
    {
        // The manager is asked because m_enWisdomTempleType has no value for the reward stage.
        // False means that no interaction was requested.
        switch (Manager.WisdomTempleType)
        {
            case EnWisdomTempleType.ColorMatching:
                Manager.ColorMatchingObjectInteraction(csObject.InstanceId, csObject.ObjectId, csObject.InteractionDuration);
                return true;
            case EnWisdomTempleType.PuzzleReward:
                Manager.PuzzleRewardObjectInteraction(csObject.InstanceId, csObject.InteractionDuration);
                return true;
            default: return false;
        }
    }

    [Hears("EventWisdomTemplePuzzleRewardObjectInteractionFinished", "EventWisdomTemplePuzzleRewardObjectInteractionCancel",
        "EventWisdomTempleColorMatchingObjectInteractionFinished",
        "EventWisdomTempleColorMatchingObjectInteractionCancel",
        "EventWisdomTempleColorMatchingMonsterKill"
    )]
    void OnInteractionEnded()
    {
        // Either sign is enough: the hero may still be in the interaction state, or an object may
        // still be held.
        if (m_csPlayer!.State == CsHero.EnState.Interaction || m_csObject != null)
            EndInteraction();
    }

    void OnEventWisdomTempleStepStart()
    {
        Begin();
        Follow();
    }

    void OnEventWisdomTemplePuzzleCompleted() => Follow();

    /// <summary>
    /// The reward stage becomes None, so Act starts no fight while the chests are being opened.
    /// </summary>
    void Follow() => m_enWisdomTempleType = Manager.WisdomTempleType switch
    {
        EnWisdomTempleType.ColorMatching => WisdomTempleType.ColorMatching,
        EnWisdomTempleType.FindTreasureBox => WisdomTempleType.FindTreasureBox,
        EnWisdomTempleType.Quiz => WisdomTempleType.Quiz,
        _ => WisdomTempleType.None,
    };

    /// <summary>The boss comes after the last riddle, whichever that was.</summary>
    void OnEventWisdomTempleBossMonsterCreated() => m_enWisdomTempleType = WisdomTempleType.Quiz;

    /// <summary>The colour puzzle and its chests are left to the player.</summary>
    protected override void Act()
    {
        if (m_enWisdomTempleType is WisdomTempleType.FindTreasureBox or WisdomTempleType.Quiz)
            DugeonBattle(Centre);
    }
}
