/*
 * Lets the scene choose the help topic once the popup is open.
 */
namespace Mrvn;

public abstract class CsPopupHelp : CsUIView
{
    public abstract void SetHelp(EnMainMenu enMainMenu);
}
