/*
 * Lets callers open the attainment panel without knowing its concrete class.
 */
namespace Mrvn;

public abstract class CsPanelAttainment : CsUIView
{
    public abstract void OpenPanelAttainment();
}
