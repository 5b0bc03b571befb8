using ClientCommon;

namespace Mrvn;

/// <summary>Titles.</summary>
[Properties]
public partial class CsTitleManager : CsManager
{
    public static CsTitleManager Instance => CsSingleton<CsTitleManager>.GetInstance();

    readonly List<CsHeroTitle> m_listCsHeroTitle = [];
    int m_nDisplayTitleId;
    int m_nActivationTitleId;

    public void Init(PDHeroTitle[]? titles, int nDisplayTitleId, int nActivationTitleId)
    {
        Subscribe();
        m_listCsHeroTitle.Refill((titles ?? []).Select(title => new CsHeroTitle(title)));
        (m_nDisplayTitleId, m_nActivationTitleId) = (nDisplayTitleId, nActivationTitleId);
    }

    public CsHeroTitle? GetHeroTitle(int nTitleId) => m_listCsHeroTitle.Find(nTitleId, title => title.Title?.TitleId);

    public void SendTitleItemUse(int nSlotIndex) => Command(new TitleItemUseCommandBody { slotIndex = nSlotIndex });
}
