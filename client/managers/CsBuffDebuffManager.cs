namespace Mrvn;

/// <summary>What makes the hero stronger or weaker for a while.</summary>
public class CsBuffDebuffManager : CsManager
{
    public static CsBuffDebuffManager Instance => CsSingleton<CsBuffDebuffManager>.GetInstance();

    public void Init() => Subscribe();
}
