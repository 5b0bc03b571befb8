namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    // The altar's stage has no guide, its waves have

    void OnEventFearAltarWaveStart()
    {
        if (Dungeons.FearAltarStageWave is { } wave)
            OpenNpcDungeonGuide(wave.GuideTitle, wave.GuideContent, wave.GuideImageName);
    }
}
