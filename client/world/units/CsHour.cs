namespace Mrvn;

/// <summary>
/// Sets the time of day for a dungeon that is played on a continent's map. The previous time returns when the dungeon ends.
/// </summary>
public class CsHour : Component
{
    float m_flHour = Air.Noon;
    float m_flBefore;

    protected override void Created() => m_flBefore = Change(m_flHour);
    protected override void Destroyed() => Change(m_flBefore);

    static float Change(float flHour)
    {
        var air = Air.Main;
        if (air == null)
            return flHour;
        (var flBefore, air.Hour) = (air.Hour, flHour);
        return flBefore;
    }
}
