/*
 * Redraws the points and the wave number on each of the three events named.
 */
namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    [Hears("EventAnkouTombEnter", "EventAnkouTombWaveStart", "EventAnkouTombPointAcquisition")]
    void DrawAnkouTomb() => DrawPoints(Dungeons.AnkouTombPoint, Dungeons.WaveNo, Data.AnkouTomb.WaveCount);
}
