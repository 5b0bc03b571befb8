namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    // In the altar of fear, only the waves have guides, not the stage

    void OnEventFearAltarWaveStart()
    {
        if (Dungeons.FearAltarStageWave is { } wave)
            OpenNpcDungeonGuide(wave.GuideTitle, wave.GuideContent, wave.GuideImageName);
    }
}
