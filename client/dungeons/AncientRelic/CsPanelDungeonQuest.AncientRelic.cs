/*
 * Opens the guide window when a wave begins that has a guide to display, and when the manager
 * reports a monster skill to warn of.
 */
namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    void OnEventAncientRelicWaveStart()
    {
        if (Dungeons.AncientRelicStepWave is { IsGuideDisplay: true } wave)
            OpenNpcDungeonGuide(wave.GuideTitle, wave.GuideContent, wave.GuideImageName);
    }

    void OnEventAncientRelicMonsterSkillCasting(CsAncientRelicMonsterSkillCastingGuide guide) =>
        OpenNpcDungeonGuide(guide.GuideTitle, guide.GuideContent, guide.GuideImageName);
}
