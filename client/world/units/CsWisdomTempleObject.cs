namespace Mrvn;

/// <summary>In the temple of wisdom: a crystal of the colour puzzle, or a chest that appears after a solved riddle.</summary>
public class CsWisdomTempleObject : CsDungeonObject
{
    const string c_strAnimStart = "start";
    const string c_strIdle = "Idle";
    const float c_flMargin = 1;

    /// <summary>Seconds that a crystal takes to disappear and reappear.</summary>
    const float c_flTurnTime = 2;

    /// <summary>The colours of the model, by the crystal's object id.</summary>
    static readonly string[] s_astrColour = ["", "", "green", "gold", "violet", "red"];

    Node? m_trCrystal_Light;
    Routine? m_routine;
    bool m_bRewardObject;

    /// <summary>The record of the crystal's current colour.</summary>
    public CsWisdomTempleColorMatchingObject? WisdomTempleColorMatchingObject => Temple?.GetWisdomTempleColorMatchingObject(m_nObjectId);
    public float InteractionDuration =>
        (m_bRewardObject ? Temple?.PuzzleRewardObjectInteractionDuration : WisdomTempleColorMatchingObject?.InteractionDuration) ?? 0;
    public bool IsRewardObject => m_bRewardObject;

    static CsWisdomTemple? Temple => CsDungeonManager.WisdomTemple;

    public void Init(long lInatenceId, int nObjectId, int nRow, int nCol, Vector3 vtPos)
    {
        m_trCrystal_Light = Node.Find("Crystal_Light");
        var crystal = Temple?.GetWisdomTempleColorMatchingObject(nObjectId);
        SetUp(
            lInatenceId,
            nObjectId,
            vtPos,
            (crystal?.InteractionMaxRange ?? c_flMargin) - c_flMargin,
            crystal?.Scale ?? 1
        );
        Node.Name = $"{nRow}{nCol}";
        SetColorMatchingObjectColor();
    }

    public void Init(long lInatenceId, float flMaxRange, float flScale, Vector3 vtPos)
    {
        m_bRewardObject = true;
        SetUp(lInatenceId, 0, vtPos, flMaxRange - c_flMargin, flScale);
    }

    /// <summary>Whether the crystal is neither appearing nor disappearing.</summary>
    public bool IsIdle() => m_animator != null && m_animator.State is { Tag: c_strIdle };

    /// <summary>Called when the server has changed the crystal.</summary>
    /// <param name="bMatching">it was part of a matching row and is replaced by another crystal</param>
    /// <param name="bMonsterKill">it was changed by the death of a spirit</param>
    public void ChangeObject(long lInatenceId, int nObjectId, bool bMatching, bool bMonsterKill)
    {
        Log.Info($"ChangeObject   lInatenceId {lInatenceId} // nObjectId = {nObjectId} // bMatching = {bMatching}");
        Arm(false);
        ReleaseButton();
        ResetSelection();
        (m_lInstanceId, m_nObjectId) = (lInatenceId, nObjectId);
        Stop(m_routine);
        m_routine = Run(bMonsterKill ? Flare() : Change(bMatching));
    }

    IEnumerator<Wait> Change(bool bMatching)
    {
        if (bMatching)
        {
            Trigger("finish");
            yield return Wait.Seconds(c_flTurnTime);
        }
        SetColorMatchingObjectColor();
        yield return Wait.Frame;
        if (bMatching)
            Trigger(c_strAnimStart);
        yield return Wait.Seconds(bMatching ? c_flTurnTime : 0.5f);
        Arm(true);
        m_routine = null;
    }

    IEnumerator<Wait> Flare()
    {
        ShowLight(true);
        yield return Wait.Seconds(1);
        SetColorMatchingObjectColor(bLight: true);
        Arm(true);
        m_routine = null;
    }

    /// <summary>The puzzle is solved. The scene removes the crystals.</summary>
    public void ColorMatchingFinish()
    {
        Stop(m_routine);
        m_routine = null;
        Close();
    }

    void SetColorMatchingObjectColor(bool bLight = false)
    {
        if (m_nObjectId > 0 && m_nObjectId < s_astrColour.Length && Node.Find<Figure>() is { } figure)
            figure.Variant = s_astrColour[m_nObjectId];
        ShowLight(bLight);
    }

    void ShowLight(bool bShow)
    {
        if (m_trCrystal_Light != null)
            m_trCrystal_Light.Active = bShow;
    }
}
