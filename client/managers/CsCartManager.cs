namespace Mrvn;

/// <summary>Carts.</summary>
public class CsCartManager : CsManager
{
    public static CsCartManager Instance => CsSingleton<CsCartManager>.GetInstance();

    public void Init() => Subscribe();
}
