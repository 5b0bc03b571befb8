/*
 * Accepts a state number for a flight object without acting on it.
 */
namespace Mrvn;

public class CsFlightObject : Component
{
    public void ChangeState(int nState) { }
}
