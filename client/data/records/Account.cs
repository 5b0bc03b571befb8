using ClientCommon;

namespace Mrvn;

[Packet<PDCashProductPurchaseCount>]
public partial class CsCashProductPurchaseCount
{
    int m_nCount;

    public CsCashProductPurchaseCount(int nProductId, int nCount)
        : this(new PDCashProductPurchaseCount { productId = nProductId, count = nCount }) { }
}

/// <summary>The account's progress in an event that rewards purchased diamonds.</summary>
[Packet<PDAccountChargeEvent>]
public partial class CsAccountChargeEvent
{
    int m_nAccUnOwnDia;
    [From("rewardedMissions")] readonly List<int> m_listRewardedMission;

    public bool IsRewardedMission(int nMissionNo) => m_listRewardedMission.Contains(nMissionNo);
}

/// <summary>The account's progress in an event that rewards spent diamonds.</summary>
[Packet<PDAccountConsumeEvent>]
public partial class CsAccountConsumeEvent
{
    int m_nAccDia;
    [From("rewardedMissions")] readonly List<int> m_listRewardedMission;

    public bool IsRewardedMission(int nMissionNo) => m_listRewardedMission.Contains(nMissionNo);
}
