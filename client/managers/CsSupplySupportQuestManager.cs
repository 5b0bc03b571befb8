using ClientCommon;

namespace Mrvn;

/// <summary>The supply support.</summary>
[Properties]
public partial class CsSupplySupportQuestManager : CsManager
{
    public static CsSupplySupportQuestManager Instance => CsSingleton<CsSupplySupportQuestManager>.GetInstance();

    int m_nDailySupplySupportQuestCount;
    int m_nCartContinentId;
    long m_lCartInstanceId;
    Vector3 m_vtCartPosition;
    float m_flCartRotationY;

    public void Init(PDHeroSupplySupportQuest? supplySupportQuest)
    {
        Subscribe();
        (m_nCartContinentId, m_lCartInstanceId) = supplySupportQuest is { } quest ? (quest.cartContinentId, quest.cartInstanceId) : default;
        m_vtCartPosition = supplySupportQuest == null ? default : Net.CsMrvnSession.Translate(supplySupportQuest.cartPosition);
    }

    /// <summary>Where the hero has left the cart.</summary>
    public void SaveCart(int nContinentId, long lInstanceId, Vector3 vtPosition, float flRotationY) =>
        (m_nCartContinentId, m_lCartInstanceId, m_vtCartPosition, m_flCartRotationY) = (nContinentId, lInstanceId, vtPosition, flRotationY);
}
