namespace Mrvn;

/// <summary>Artifacts.</summary>
[Properties]
public partial class CsArtifactManager : CsManager
{
    public static CsArtifactManager Instance => CsSingleton<CsArtifactManager>.GetInstance();

    int m_nArtifactNo;
    int m_nArtifactLevel;

    public void Init(int nArtifactNo, int nArtifactLevel, int nArtifactExp, int nEquippedArtifactNo)
    {
        Subscribe();
        (m_nArtifactNo, m_nArtifactLevel) = (nArtifactNo, nArtifactLevel);
    }
}
