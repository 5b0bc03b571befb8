/*
 * Keeps the task text and the NPC's remarks in line with the temple's events. The start of a step
 * resets m_nPuzzleCount and writes WisdomTempleTexts; later events change the count and redraw the
 * text through DrawPuzzle, until a completed puzzle or the boss replaces it. GuideInTemple shows
 * each remark with the temple's own image.
 */
using ClientCommon;

namespace Mrvn;

// The temple of wisdom: each riddle has its own task and count, and an NPC comments on it.
public partial class CsPanelDungeonQuest
{
    const int c_nPuzzleStep = 1, c_nColourPuzzle = 1;

    /// <summary>The points of the colour puzzle, or the number of empty chests.</summary>
    int m_nPuzzleCount;

    /// <summary>
    /// Needs the temple's game data to be loaded, since the handlers below use it without a check.
    /// </summary>
    static CsWisdomTemple Temple => Data.WisdomTemple!;

    /// <summary>The current task. It stays until the next one begins, even if it is done.</summary>
    internal (string Title, string Text) WisdomTempleTexts { get; private set; } = ("", "");

    /// <summary>Once the riddle is solved, its count no longer matters.</summary>
    void DrawPuzzle()
    {
        // Both numbers are passed whichever puzzle it is, because string.Format ignores an
        // argument that the text has no placeholder for.
        if (
            Dungeons is { WisdomTempleStep: { } step, WisdomTemplePuzzle: { } puzzle }
            && Dungeons.WisdomTempleType != EnWisdomTempleType.PuzzleReward
        )
            WisdomTempleTexts = (
                step.TargetContent,
                $"{puzzle.TargetTitle}\n{string.Format(puzzle.TargetContent, m_nPuzzleCount, Temple.ColorMatchingObjectivePoint)}"
            );
    }

    void GuideInTemple(string strTitle, string strContent) => OpenNpcDungeonGuide(strTitle, strContent, Temple.GuideImageName);

    void OnEventWisdomTempleStepStart(
        PDWisdomTempleMonsterInstance[] aMonster,
        PDWisdomTempleColorMatchingObjectInstance[] aObject,
        int nQuizNo
    )
    {
        // Reset before DrawPuzzle prints it, and before the early return, so that no step begins
        // with the count of the last one.
        m_nPuzzleCount = 0;
        if (Dungeons.WisdomTempleStep is not { } step)
            return;
        GuideInTemple(step.GuideTitle, step.GuideContent);
        // Any other type is a quiz, whose text is the question; a number that isn't in the pool
        // leaves the text empty.
        if (step.Type == c_nPuzzleStep)
            DrawPuzzle();
        else
            WisdomTempleTexts = (step.TargetContent, step.GetWisdomTempleQuizPoolEntry(nQuizNo)?.Question ?? "");
    }

    void OnEventWisdomTempleColorMatchingObjectCheck(PDWisdomTempleColorMatchingObjectInstance[] aObject, int nPoint)
    {
        // A check that changes nothing would otherwise announce a gain of 0.
        if (nPoint != m_nPuzzleCount)
            CountPoints(nPoint);
    }

    void OnEventWisdomTempleColorMatchingMonsterKill(PDWisdomTempleColorMatchingObjectInstance[] aObject, int nPoint) =>
        CountPoints(nPoint);

    void CountPoints(int nPoint)
    {
        // The toast shows the gain, so it has to come before the old count is overwritten: going
        // from 4 to 7 announces 3.
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A105_TXT_03001", nPoint - m_nPuzzleCount));
        m_nPuzzleCount = nPoint;
        DrawPuzzle();
    }

    void OnEventWisdomTempleColorMatchingMonsterCreated() =>
        GuideInTemple(Temple.ColorMatchingMonsterSpawnGuideTitle, Temple.ColorMatchingMonsterSpawnGuideContent);

    /// <summary>Only the chest in the middle tells whether the real one is next to it.</summary>
    void OnEventWisdomTempleFakeTreasureBoxKill(int nRow, int nCol, bool bExistAroundRealTreasureBox)
    {
        if ((nRow, nCol) == (1, 1))
            Hub.OnEventToastMessage(EnToastType.Normal, Text(bExistAroundRealTreasureBox ? "A105_TXT_03003" : "A105_TXT_03002"));
        // This event brings no total, unlike those of the colour puzzle, so the opened chests are
        // counted here.
        m_nPuzzleCount++;
        DrawPuzzle();
    }

    void OnEventWisdomTemplePuzzleCompleted()
    {
        // Written directly, because DrawPuzzle leaves the text alone in the reward stage.
        WisdomTempleTexts = (Temple.PuzzleRewardTargetTitle, Temple.PuzzleRewardTargetContent);
        if (Dungeons.WisdomTemplePuzzle is { PuzzleId: c_nColourPuzzle })
            GuideInTemple(Temple.PuzzleRewardGuideTitle, Temple.PuzzleRewardGuideContent);
        else
            GuideInTemple(Temple.FindTreasureBoxSuccessGuideTitle, Temple.FindTreasureBoxSuccessGuideContent);
    }

    void OnEventWisdomTempleStepCompleted()
    {
        // A puzzle step has already had its closing remark in OnEventWisdomTemplePuzzleCompleted.
        if (Dungeons.WisdomTempleStep is { Type: not c_nPuzzleStep })
            GuideInTemple(Temple.QuizRightAnswerGuideTitle, Temple.QuizRightAnswerGuideContent);
    }

    void OnEventWisdomTempleQuizFail() => GuideInTemple(Temple.QuizWrongAnswerGuideTitle, Temple.QuizWrongAnswerGuideContent);

    void OnEventWisdomTempleBossMonsterCreated()
    {
        WisdomTempleTexts = (Temple.BossMonsterTargetTitle, Temple.BossMonsterTargetContent);
        GuideInTemple(Temple.BossMonsterSpawnGuideTitle, Temple.BossMonsterSpawnGuideContent);
    }
}
