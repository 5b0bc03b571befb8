using ClientCommon;

namespace Mrvn;

// The temple of wisdom: each riddle has its own task and count, and an NPC comments on it.
public partial class CsPanelDungeonQuest
{
    const int c_nPuzzleStep = 1, c_nColourPuzzle = 1;

    /// <summary>The points of the colour puzzle, or the number of empty chests.</summary>
    int m_nPuzzleCount;
    int m_nQuizNo;
    bool m_bTempleBoss;

    static CsWisdomTemple Temple => Data.WisdomTemple!;

    internal (string Title, string Text) WisdomTempleTexts
    {
        get
        {
            if (m_bTempleBoss || Dungeons.WisdomTempleStep is not { } step)
                return (Temple.BossMonsterTargetTitle, Temple.BossMonsterTargetContent);
            if (Dungeons.WisdomTempleType == EnWisdomTempleType.PuzzleReward)
                return (Temple.PuzzleRewardTargetTitle, Temple.PuzzleRewardTargetContent);
            if (step.Type == c_nPuzzleStep && Dungeons.WisdomTemplePuzzle is { } puzzle)
                return (
                    step.TargetContent,
                    $"{puzzle.TargetTitle}\n{string.Format(puzzle.TargetContent, m_nPuzzleCount, Temple.ColorMatchingObjectivePoint)}"
                );
            return (step.TargetContent, step.GetWisdomTempleQuizPoolEntry(m_nQuizNo)?.Question ?? "");
        }
    }

    void GuideInTemple(string strTitle, string strContent) => OpenNpcDungeonGuide(strTitle, strContent, Temple.GuideImageName);

    void OnEventWisdomTempleStepStart(
        PDWisdomTempleMonsterInstance[] aMonster,
        PDWisdomTempleColorMatchingObjectInstance[] aObject,
        int nQuizNo
    )
    {
        (m_nPuzzleCount, m_nQuizNo, m_bTempleBoss) = (0, nQuizNo, false);
        if (Dungeons.WisdomTempleStep is { } step)
            GuideInTemple(step.GuideTitle, step.GuideContent);
    }

    void OnEventWisdomTempleColorMatchingObjectCheck(PDWisdomTempleColorMatchingObjectInstance[] aObject, int nPoint)
    {
        if (nPoint != m_nPuzzleCount)
            CountPoints(nPoint);
    }

    void OnEventWisdomTempleColorMatchingMonsterKill(PDWisdomTempleColorMatchingObjectInstance[] aObject, int nPoint) =>
        CountPoints(nPoint);

    void CountPoints(int nPoint)
    {
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A105_TXT_03001", nPoint - m_nPuzzleCount));
        m_nPuzzleCount = nPoint;
    }

    void OnEventWisdomTempleColorMatchingMonsterCreated() =>
        GuideInTemple(Temple.ColorMatchingMonsterSpawnGuideTitle, Temple.ColorMatchingMonsterSpawnGuideContent);

    /// <summary>Only the chest in the middle tells whether the real one is next to it.</summary>
    void OnEventWisdomTempleFakeTreasureBoxKill(int nRow, int nCol, bool bExistAroundRealTreasureBox)
    {
        if ((nRow, nCol) == (1, 1))
            Hub.OnEventToastMessage(EnToastType.Normal, Text(bExistAroundRealTreasureBox ? "A105_TXT_03003" : "A105_TXT_03002"));
        m_nPuzzleCount++;
    }

    void OnEventWisdomTemplePuzzleCompleted()
    {
        if (Dungeons.WisdomTemplePuzzle is { PuzzleId: c_nColourPuzzle })
            GuideInTemple(Temple.PuzzleRewardGuideTitle, Temple.PuzzleRewardGuideContent);
        else
            GuideInTemple(Temple.FindTreasureBoxSuccessGuideTitle, Temple.FindTreasureBoxSuccessGuideContent);
    }

    void OnEventWisdomTempleStepCompleted()
    {
        if (Dungeons.WisdomTempleStep is { Type: not c_nPuzzleStep })
            GuideInTemple(Temple.QuizRightAnswerGuideTitle, Temple.QuizRightAnswerGuideContent);
    }

    void OnEventWisdomTempleQuizFail() => GuideInTemple(Temple.QuizWrongAnswerGuideTitle, Temple.QuizWrongAnswerGuideContent);

    void OnEventWisdomTempleBossMonsterCreated()
    {
        m_bTempleBoss = true;
        GuideInTemple(Temple.BossMonsterSpawnGuideTitle, Temple.BossMonsterSpawnGuideContent);
    }
}
