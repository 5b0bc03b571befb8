using ClientCommon;

namespace Mrvn;

/// <summary>The change of the job.</summary>
public partial class CsJobChangeManager : CsManager
{
    public static CsJobChangeManager Instance => CsSingleton<CsJobChangeManager>.GetInstance();

    public void Init(PDHeroJobChangeQuest? jobChangeQuest) => Subscribe();

    public bool IsInteractionQuest(int nObjectId) => false;
}
