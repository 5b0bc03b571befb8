/*
 * Keeps the room's progress panel up to date. Wave and gold are read from the dungeon manager at
 * every drawing, while the remaining monsters are counted here from the events.
 */
namespace Mrvn;

// Zivezo's room: shows the wave, the remaining monsters and the gold.
public partial class CsPanelDungeonQuest
{
    /// <summary>
    /// Goes up with each spawn and down with each kill reward or failed kill.
    /// </summary>
    int m_nOsirisRoomRemainingMonsterCount;

    void OnEventOsirisRoomEnter()
    {
        // Reset before drawing, so that a second visit does not start with the last one's
        // monsters.
        m_nOsirisRoomRemainingMonsterCount = 0;
        DrawOsirisRoom();
        Get<Node>("PanelOsirisRoom").Active = true;
    }

    void OnEventOsirisRoomWaveStart() => DrawOsirisRoom();

    void OnEventOsirisRoomMonsterSpawn()
    {
        m_nOsirisRoomRemainingMonsterCount++;
        DrawOsirisRoom();
    }

    /// <summary>
    /// A monster leaves the count by giving gold or by not being killed. The count stops at 0 even
    /// if more such events than spawns arrive.
    /// </summary>
    [Hears("EventOsirisRoomRewardGoldAcquisition", "EventOsirisRoomMonsterKillFail")]
    void OnOneLess()
    {
        m_nOsirisRoomRemainingMonsterCount = Math.Max(0, m_nOsirisRoomRemainingMonsterCount - 1);
        DrawOsirisRoom();
    }

    void DrawOsirisRoom()
    {
        const string c_strPanel = "PanelOsirisRoom/ImageBackground/";
        // Shows 0 as the wave until the first one has started.
        GetLabel(c_strPanel + "ImageCurrentWave/TextWave").Text = Text("INPUT_SLASH", Dungeons.OsirisRoomDifficultyWave?.WaveNo ?? 0,
            Dungeons.OsirisRoomDifficulty?.OsirisRoomDifficultyWaveList.Count ?? 0);
        GetLabel(c_strPanel + "ImageCurrentMonster/TextMonster").Text = m_nOsirisRoomRemainingMonsterCount.ToString("#,##0");
        GetLabel(c_strPanel + "ImageCurrentGold/TextGold").Text = Dungeons.OsirisRoomTotalGoldAcquisitionValue.ToString("#,##0");
    }
}
