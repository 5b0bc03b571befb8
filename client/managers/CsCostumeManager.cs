using ClientCommon;

namespace Mrvn;

/// <summary>Costumes.</summary>
[Properties]
public partial class CsCostumeManager : CsManager
{
    public static CsCostumeManager Instance => CsSingleton<CsCostumeManager>.GetInstance();

    readonly List<CsHeroCostume> m_listCsHeroCostume = [];
    [As(null)] int m_nEquippedHeroCostumeId;
    int m_nCostumeCollectionId;
    bool m_bCostumeCollectionActivated;

    public void Init(PDHeroCostume[]? costumes, int nEquippedCostumeId, int nCostumeCollectionId, bool bCostumeCollectionActivated)
    {
        Subscribe();
        m_listCsHeroCostume.Refill((costumes ?? []).Select(costume => new CsHeroCostume(costume)));
        (m_nEquippedHeroCostumeId, m_nCostumeCollectionId, m_bCostumeCollectionActivated) = (nEquippedCostumeId, nCostumeCollectionId, bCostumeCollectionActivated);
    }

    CsHeroCostume? Worn => m_listCsHeroCostume.Find(m_nEquippedHeroCostumeId, costume => costume.HeroCostumeId);

    /// <summary>What the own hero wears; 0 for none.</summary>
    public int GetMyHeroCostumeId() => Worn?.HeroCostumeId ?? 0;
    public int GetMyHeroCostumeEffectId() => Worn?.CostumeEffect?.CostumeEffectId ?? 0;

    public void SendCostumeItemUse(int nSlotIndex) => Command(new CostumeItemUseCommandBody { slotIndex = nSlotIndex });

    public bool CheckCostumeEnchant() => false;
}
