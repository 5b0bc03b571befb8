using ClientCommon;

namespace Mrvn;

/// <summary>The alliances of the nations.</summary>
public class CsNationAllianceManager : CsManager
{
    public static CsNationAllianceManager Instance => CsSingleton<CsNationAllianceManager>.GetInstance();

    public void Init(PDNationAlliance[]? nationAlliances, PDNationAllianceApplication[]? nationAllianceApplications) => Subscribe();
}
