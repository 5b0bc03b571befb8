/*
 * Keeps the two figures the board shows in the training grounds and formats them when asked. The
 * experience starts from zero when the hero leaves the continent and grows with each gain, while
 * every wave start sets a new end time and may open a guide.
 */
using ClientCommon;

namespace Mrvn;

// The training grounds: shows the experience gained and the time left for the wave.
public partial class CsPanelDungeonQuest
{
    /// <summary>
    /// Not a duration but the moment on the Time.Real clock when the wave ends: a wave of 60
    /// seconds that starts at 100 stores 160.
    /// </summary>
    float m_flExpWaveRemainingTime;
    long m_lExpDungeonPoint;

    /// <summary>
    /// With an end at 160, a clock at 130.5 gives 29, as the cast drops the fraction. After the
    /// end, Max keeps it at 0.
    /// </summary>
    internal string TextOfExpDungeon(IDungeonTarget target) =>
        string.Format(target.TargetContent, m_lExpDungeonPoint.ToString("#,##0"), Math.Max(0, (int)(m_flExpWaveRemainingTime - Time.Real)));

    void OnEventContinentExitForExpDungeonEnter() => m_lExpDungeonPoint = 0;

    void OnEventExpAcquisition(long lExp) => m_lExpDungeonPoint += lExp;

    void OnEventExpDungeonWaveStart(PDExpDungeonMonsterInstance[] aMonster, PDExpDungeonLakChargeMonsterInstance? lakChargeMonster)
    {
        if (CsDungeonManager.ExpDungeon is not { } dungeon || Dungeons.ExpDungeonDifficultyWave is not { } wave)
            return;
        m_flExpWaveRemainingTime = Time.Real + wave.WaveLimitTime;
        // The monster full of lak comes first: if it appears in wave 1, its guide replaces the
        // opening one.
        if (lakChargeMonster != null)
            OpenNpcDungeonGuide(dungeon.GuideTitle, dungeon.LakChargeMonsterAppearContent, dungeon.GuideImageName);
        else if (wave.WaveNo == 1)
            OpenNpcDungeonGuide(dungeon.GuideTitle, dungeon.StartGuideContent, dungeon.GuideImageName);
    }

    void OnEventLakMonsterDead()
    {
        if (CsDungeonManager.ExpDungeon is { } dungeon)
            OpenNpcDungeonGuide(dungeon.GuideTitle, dungeon.LakChargeMonsterKillContent, dungeon.GuideImageName);
    }
}
