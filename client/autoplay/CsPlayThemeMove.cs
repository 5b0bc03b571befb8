namespace Mrvn;

/// <summary>Base of the themes that walk.</summary>
public class CsPlayThemeMove : CsPlayTheme
{
    public override int GetType() => (int)EnAutoMode.Move;

    /// <summary>True when the hero is there already; otherwise it sets out.</summary>
    public bool MovePlayer(Vector3 vtPos, float flRange, bool bTargetNpc)
    {
        if (m_csPlayer!.IsTargetInDistance(vtPos, flRange))
            return true;
        m_csPlayer.MoveToPos(vtPos, flRange, bTargetNpc);
        return false;
    }
}
