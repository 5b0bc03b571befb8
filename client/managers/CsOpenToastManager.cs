namespace Mrvn;

/// <summary>The toasts for what opens with the hero's level.</summary>
public class CsOpenToastManager : CsManager
{
    public static CsOpenToastManager Instance => CsSingleton<CsOpenToastManager>.GetInstance();

    public void Init() => Subscribe();
}
