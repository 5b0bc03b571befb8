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
        // A rider stops well within the range, where he sees the button to talk.
        m_csPlayer.MoveToPos(bTargetNpc ? CsWalk.ToNpc(vtPos, flRange, flRange * CsMyPlayer.c_flWellWithin) : new(vtPos, flRange));
        return false;
    }
}
