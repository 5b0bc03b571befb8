/*
 * Lets the scene pass on, after opening, whether a reward is receivable.
 */
namespace Mrvn;

public abstract class CsPopupHalidomCollection : CsUIView
{
    public abstract void InitializeUI(bool bRewardReceivable);
}
