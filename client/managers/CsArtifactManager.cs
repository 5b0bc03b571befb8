namespace Mrvn;

/// <summary>Artifacts.</summary>
[Properties]
public partial class CsArtifactManager : CsManager
{
    public static CsArtifactManager Instance => CsSingleton<CsArtifactManager>.GetInstance();

    int m_nArtifactNo;
    int m_nArtifactLevel;
    int m_nEquippedArtifactNo;

    public void Init(int nArtifactNo, int nArtifactLevel, int nArtifactExp, int nEquippedArtifactNo)
    {
        Subscribe();
        (m_nArtifactNo, m_nArtifactLevel, m_nEquippedArtifactNo) = (nArtifactNo, nArtifactLevel, nEquippedArtifactNo);
    }
}
