namespace Mrvn;

/// <summary>Base of themes that walk.</summary>
public class CsPlayThemeMove : CsPlayTheme
{
    public override int GetType() => (int)EnAutoMode.Move;

    /// <summary>Returns true if the hero is already there; otherwise it sets out.</summary>
    public bool MovePlayer(Vector3 vtPos, float flRange, bool bTargetNpc)
    {
        if (m_csPlayer!.IsTargetInDistance(vtPos, flRange))
            return true;
        m_csPlayer.MoveToPos(vtPos, flRange, bTargetNpc);
        if (bTargetNpc)
            m_csPlayer.MoveStopRange = flRange * CsMyPlayer.c_flWellWithin; // a rider stops here and sees the button to talk
        return false;
    }
}
