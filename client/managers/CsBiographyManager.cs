using ClientCommon;

namespace Mrvn;

/// <summary>The biographies.</summary>
[Properties]
public partial class CsBiographyManager : CsManager
{
    public static CsBiographyManager Instance => CsSingleton<CsBiographyManager>.GetInstance();

    readonly List<CsHeroBiography> m_listCsHeroBiography = [];

    public void Init(PDHeroBiography[]? biographies)
    {
        Subscribe();
        m_listCsHeroBiography.Refill((biographies ?? []).Select(biography => new CsHeroBiography(biography)));
    }

    public CsHeroBiography? GetHeroBiography(int nBiographyId) => m_listCsHeroBiography.Find(nBiographyId, biography => biography.BiographyId);

    public void SendBiographyStart(int nBiographyId) => Command(new BiographyStartCommandBody { biographyId = nBiographyId });

    public void SendBiographyComplete(int nBiographyId) => Command(new BiographyCompleteCommandBody { biographyId = nBiographyId });

    public bool CheckBiographyNotices() => false;

    public void BiographyQuestMoveObjectiveComplete() => Command(new BiographyQuestMoveObjectiveCompleteCommandBody());

    public bool IsInteractionQuest(int nObjectId) => false;
}
