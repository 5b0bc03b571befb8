/*
 * Opens an NPC's guide at two moments in the ruins, with title, text and image from the game data.
 */
namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    // The ruins: an NPC explains the curse.
    void OnEventRuinsReclaimStepWaveSkillCast()
    {
        if (Dungeons.RuinsReclaimStep?.GetRuinsReclaimStepWaveSkill(Dungeons.RuinsReclaimStepWave?.WaveNo ?? 0) is { } curse)
            OpenNpcDungeonGuide(curse.GuideTitle, curse.GuideContent, curse.GuideImageName);
    }

    /// <summary>Summoned monsters help their lord to recover.</summary>
    void OnEventRuinsReclaimMonsterSummon()
    {
        // With an interval of 0 the summoned monsters restore nothing, so there is nothing to
        // explain; missing data is skipped the same way.
        if (CsDungeonManager.RuinsReclaim is { SummonMonsterHpRecoveryInterval: > 0 } ruins)
            OpenNpcDungeonGuide(
                ruins.SummonMonsterHpRecoveryGuideTitle,
                ruins.SummonMonsterHpRecoveryGuideContent,
                ruins.SummonMonsterHpRecoveryGuideImageName
            );
    }
}
