/*
 * Accepts a state number for a mount without acting on it.
 */
namespace Mrvn;

public class CsMountObject : Component
{
    public void ChangeState(int nState) { }
}
