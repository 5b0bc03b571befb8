using WebCommon;

namespace Mrvn;

public enum EnResourceType { Item, OwnDia, UnOwnDia, Gold, Honor, SoulPowder = 7, SpiritStone }

/// <summary>
/// The server's clock, the currencies and stamina. The device's clock is never trusted: the last server time is extrapolated in real time.
/// A countdown is stored as the moment at which it ends.
/// </summary>
public partial class CsMyHeroInfo
{
    /// <summary>The seconds after which no answer to the special skill will come.</summary>
    const float c_flLongestAnswer = 5;

    static readonly Dictionary<EnResourceType, string> s_dicCurrencyToastKey = new()
    {
        [EnResourceType.Gold] = "PUBLIC_GET_GOLD",
        [EnResourceType.OwnDia] = "PUBLIC_GET_DIA",
        [EnResourceType.UnOwnDia] = "PUBLIC_GET_DIA",
        [EnResourceType.Honor] = "PUBLIC_GET_HONOR",
        [EnResourceType.SoulPowder] = "PUBLIC_GET_SOULP",
    };

    public DateTimeOffset TimeOffset
    {
        get => m_dtOfsTime;
        set => (m_dtOfsTime, m_dateTimeBase, m_flStartRealtimeSinceStartup) = (value, value.DateTime, Time.Real);
    }

    public DateTime DateTimeBase => m_dateTimeBase;
    public float StartRealtimeSinceStartup => m_flStartRealtimeSinceStartup;
    public DateTime CurrentDateTime => m_dateTimeBase.AddSeconds(Time.Real - m_flStartRealtimeSinceStartup);

    /// <summary>The seconds that the hero has been online today. The value keeps counting.</summary>
    public float DailyAccessTime
    {
        get => m_flDailyAccessTime + (Time.Real - m_flStartRealtimeSinceStartup);
        set => m_flDailyAccessTime = value - (Time.Real - m_flStartRealtimeSinceStartup);
    }

    // Seconds left; negative once they are over.
    public float StaminaAutoRecoveryRemainingTime => m_flStaminaAutoRecoveryRemainingTime - Time.Real;
    public float RankActiveSkillRemainingCoolTime
    {
        get => m_flRankActiveSkillRemainingCoolTime - Time.Real;
        set => m_flRankActiveSkillRemainingCoolTime = Time.Real + value;
    }
    public float RookieGiftRemainingTime
    {
        get => m_flRookieGiftRemainingTime - Time.Real;
        set => m_flRookieGiftRemainingTime = Time.Real + value;
    }

    /// <summary>False at the highest level, where experience has no effect.</summary>
    public bool CanLearn => CsGameData.Instance.GetJobLevelMaster(Level + 1) != null;

    public long RequiredExp => JobLevel?.NextLevelUpExp ?? 0;
    public float ExpPercent => RequiredExp == 0 ? 0 : m_lExp * 100f / RequiredExp;

    public int Lak
    {
        get => IsSpendingLak ? 0 : m_nLak;
        set
        {
            m_nLak = value;
            CsGameEventUIToUI.Instance.OnEventLakAcquisition();
        }
    }

    /// <summary>
    /// The special skill has begun, which takes all the lak, but the server hasn't answered. It doesn't answer a hero who has fallen.
    /// </summary>
    public bool IsSpendingLak
    {
        get => Time.Real < m_flSpendingLakUntil;
        set => m_flSpendingLakUntil = value ? Time.Real + c_flLongestAnswer : 0;
    }

    public long Gold { get => m_lGold; set => OnCurrencyAcquired(EnResourceType.Gold, Change(ref m_lGold, value)); }
    public int OwnDia { get => m_nOwnDia; set => OnCurrencyAcquired(EnResourceType.OwnDia, Change(ref m_nOwnDia, value)); }
    public int UnOwnDia { get => m_nUnOwnDia; set => OnCurrencyAcquired(EnResourceType.UnOwnDia, Change(ref m_nUnOwnDia, value)); }
    public int HonorPoint { get => m_nHonorPoint; set => OnCurrencyAcquired(EnResourceType.Honor, Change(ref m_nHonorPoint, value)); }
    public int SoulPowder { get => m_nSoulPowder; set => OnCurrencyAcquired(EnResourceType.SoulPowder, Change(ref m_nSoulPowder, value)); }
    public int Dia => m_nOwnDia + m_nUnOwnDia;

    /// <summary>For a hero whose points don't reach the first level. It grants nothing.</summary>
    static readonly CsVipLevel s_csNoVipLevel = new(new WPDVipLevel());

    public CsVipLevel VipLevel => m_csVipLevel!;
    public int VipPoint
    {
        get => m_nVipPoint;
        set => (m_nVipPoint, m_csVipLevel) = (value, CsGameData.Instance.GetVipLevelByAccVipPoint(value) ?? s_csNoVipLevel);
    }

    static long Change(ref long lAmount, long lNew)
    {
        var lOld = lAmount;
        lAmount = lNew;
        return lNew - lOld;
    }

    static long Change(ref int nAmount, int nNew)
    {
        var nOld = nAmount;
        nAmount = nNew;
        return (long)nNew - nOld;
    }

    /// <summary>Notifies the views of a change, and the player of a gain.</summary>
    static void OnCurrencyAcquired(EnResourceType enType, long lDelta)
    {
        if (lDelta != 0)
            CsGameEventUIToUI.Instance.OnEventBagChanged();
        if (lDelta > 0 && s_dicCurrencyToastKey.TryGetValue(enType, out var strKey))
            CsGameEventUIToUI.Instance.OnEventToastMessage(
                EnToastType.Normal,
                CsConfiguration.Instance.GetString(strKey, lDelta)
            );
    }

    public int Stamina => m_nStamina;

    /// <summary>The next point recovers on a timer, which only runs while stamina is below its maximum.</summary>
    public void SetStamina(bool bAutoRecovery, int nStamina)
    {
        var (nMax, nOld) = (CsGameConfig.Instance.MaxStamina, m_nStamina);
        m_nStamina = nStamina;
        if (nStamina > nOld && nStamina >= nMax)
            m_flStaminaAutoRecoveryRemainingTime = 0;
        else if (nStamina > nOld && bAutoRecovery || nStamina < nOld && nOld >= nMax)
            m_flStaminaAutoRecoveryRemainingTime = Time.Real + CsGameConfig.Instance.StaminaRecoveryTime;
    }
}
