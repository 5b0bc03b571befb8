using ClientCommon;

namespace Mrvn;

/// <summary>The alliances of the nations.</summary>
[Properties]
public partial class CsNationAllianceManager : CsManager
{
    public static CsNationAllianceManager Instance => CsSingleton<CsNationAllianceManager>.GetInstance();

    readonly List<CsNationAlliance> m_listCsNationAlliance = [];

    public void Init(PDNationAlliance[]? nationAlliances, PDNationAllianceApplication[]? nationAllianceApplications)
    {
        Subscribe();
        m_listCsNationAlliance.Refill((nationAlliances ?? []).Select(alliance => new CsNationAlliance(alliance)));
    }

    /// <summary>The nation that another one is allied with; 0 for none.</summary>
    public int GetNationAllianceId(int nNationId) =>
        m_listCsNationAlliance.Find(alliance => alliance.Nations.Contains(nNationId))?.Nations.LastOrDefault(nOther => nOther != nNationId) ?? 0;
}
