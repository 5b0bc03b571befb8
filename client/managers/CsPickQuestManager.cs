namespace Mrvn;

/// <summary>
/// Base of the quests for which something is picked up abroad, such as boxes or letters. Each pick may yield a better grade. The best grade
/// ends the quest; with a lower one, the player can keep it or try again.
/// </summary>
public abstract class CsPickQuestManager : CsAbroadQuestManager
{
    public const int BestGrade = 5;

    protected int m_nPickedGrade;

    public int PickedGrade => m_nPickedGrade;
    public int PickCount { get; private set; }

    /// <summary>The player has decided to keep the current grade.</summary>
    public bool LowPickComplete { get; set; }

    public override bool GoesHome => m_enState is EnAbroadState.None or EnAbroadState.Completed || LowPickComplete;

    /// <param name="nPickCount">null without a quest</param>
    protected virtual void SetPicks(int? nPickCount, int nGrade)
    {
        (PickCount, m_nPickedGrade) = (nPickCount ?? 0, nPickCount == null ? 0 : nGrade);
        LowPickComplete &= nPickCount != null;
        m_enState = nPickCount switch
        {
            null => EnAbroadState.None,
            0 => EnAbroadState.Accepted,
            _ => m_nPickedGrade == BestGrade ? EnAbroadState.Completed : EnAbroadState.Executed,
        };
        OnUpdateState();
    }

    protected void Picked(int nPickCount, int nGrade)
    {
        SetPicks(nPickCount, nGrade);
        OnWorkFinished();
    }
}
