namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    // In the altar of fear, only the waves have guides, not the stage

    /// <summary>A hero who arrives late hears about the current wave. Before the first one there is nothing to say.</summary>
    [Hears("EventFearAltarEnter", "EventFearAltarWaveStart")]
    void GuideThroughFear()
    {
        if (Dungeons.FearAltarStageWave is { } wave)
            OpenNpcDungeonGuide(wave.GuideTitle, wave.GuideContent, wave.GuideImageName);
    }
}
