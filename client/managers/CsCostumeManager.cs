using ClientCommon;

namespace Mrvn;

/// <summary>Costumes.</summary>
[Properties]
public partial class CsCostumeManager : CsManager
{
    public static CsCostumeManager Instance => CsSingleton<CsCostumeManager>.GetInstance();

    readonly List<CsHeroCostume> m_listCsHeroCostume = [];
    int m_nCostumeCollectionId;
    bool m_bCostumeCollectionActivated;

    public void Init(PDHeroCostume[]? costumes, int nEquippedCostumeId, int nCostumeCollectionId, bool bCostumeCollectionActivated)
    {
        Subscribe();
        m_listCsHeroCostume.Refill((costumes ?? []).Select(costume => new CsHeroCostume(costume)));
        (m_nCostumeCollectionId, m_bCostumeCollectionActivated) = (nCostumeCollectionId, bCostumeCollectionActivated);
    }

    public void SendCostumeItemUse(int nSlotIndex) => Command(new CostumeItemUseCommandBody { slotIndex = nSlotIndex });

    public bool CheckCostumeEnchant() => false;
}
