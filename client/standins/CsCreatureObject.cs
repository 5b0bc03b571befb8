/*
 * Places a creature 1.5 units in front of its owner, once, without following.
 */
namespace Mrvn;

public class CsCreatureObject : CsMoveUnit
{
    public void Init(CsCreature csCreature, Node trOwner) => Node.Position = trOwner.Position + trOwner.Forward * 1.5f;
}
