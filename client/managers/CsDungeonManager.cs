namespace Mrvn;

/// <summary>The dungeons.</summary>
public class CsDungeonManager : CsManager
{
    public static CsDungeonManager Instance => CsSingleton<CsDungeonManager>.GetInstance();

    public void Init() => Subscribe();
}
