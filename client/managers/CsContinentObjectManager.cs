namespace Mrvn;

/// <summary>The objects of a continent that the hero can use.</summary>
public class CsContinentObjectManager : CsManager
{
    public static CsContinentObjectManager Instance => CsSingleton<CsContinentObjectManager>.GetInstance();

    public void Init() => Subscribe();
}
