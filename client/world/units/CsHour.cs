namespace Mrvn;

/// <summary>The hour at which a dungeon is played on the map of a continent. With its end the place's own hour comes back.</summary>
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
