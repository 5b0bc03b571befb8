namespace Mrvn;

/// <summary>Accomplishments, and the best values that they are measured by.</summary>
[Properties]
public partial class CsAccomplishmentManager : CsManager
{
    public static CsAccomplishmentManager Instance => CsSingleton<CsAccomplishmentManager>.GetInstance();

    int m_nAccSoulCoveterPlayCount;
    int m_nAccEpicBaitItemUseCount;
    int m_nAccLegendBaitItemUseCount;
    long m_lMaxGold;
    long m_lMaxBattlePower;
    int m_nMaxAcquisitionMainGearGrade;
    int m_nMaxEquippedMainGearEnchantLevel;
    int m_nAccomplishmentLevel;

    public void Init(
        int[]? anRewardedAccomplishments, int nAccMonsterKillCount, int nAccSoulCoveterPlayCount, int nAccEpicBaitItemUseCount,
        int nAccLegendBaitItemUseCount, int nAccNationWarWinCount, int nAccNationWarKillCount, int nAccNationWarCommanderKillCount,
        int nAccNationWarImmediateRevivalCount, long lMaxGold, long lMaxBattlePower, int nMaxAcquisitionMainGearGrade,
        int nMaxEquippedMainGearEnchantLevel, int nAccomplishmentLevel, int nAccomplishmentPoint)
    {
        Subscribe();
        m_nAccSoulCoveterPlayCount = nAccSoulCoveterPlayCount;
        (m_nAccEpicBaitItemUseCount, m_nAccLegendBaitItemUseCount) = (nAccEpicBaitItemUseCount, nAccLegendBaitItemUseCount);
        (m_lMaxGold, m_lMaxBattlePower) = (lMaxGold, lMaxBattlePower);
        (m_nMaxAcquisitionMainGearGrade, m_nMaxEquippedMainGearEnchantLevel) = (nMaxAcquisitionMainGearGrade, nMaxEquippedMainGearEnchantLevel);
        m_nAccomplishmentLevel = nAccomplishmentLevel;
    }

    /// <summary>The game has no command for it.</summary>
    public void SendAccomplishmentPointItemUse(int nSlotIndex, int nUseCount) { }

    public bool CheckAccomplishmentNotice() => false;
}
