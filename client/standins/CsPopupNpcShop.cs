/*
 * Leaves it to a subclass to display the shop for an NPC id.
 */
namespace Mrvn;

/// <summary>Somebody's shop.</summary>
public abstract class CsPopupNpcShop : CsUIView
{
    public abstract void DisplayPopupNpcShop(int nNpcId);
}
