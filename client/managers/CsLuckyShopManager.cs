namespace Mrvn;

/// <summary>The lucky shops.</summary>
public partial class CsLuckyShopManager : CsManager
{
    public static CsLuckyShopManager Instance => CsSingleton<CsLuckyShopManager>.GetInstance();

    public void Init(
        DateTime dtDate, float flItemLuckyShopFreePickRemainingTime, int nItemLuckyShopFreePickCount, int nItemLuckyShopPick1TimeCount,
        int nItemLuckyShopPick5TimeCount, float flCreatureCardLuckyShopFreePickRemainingTime, int nCreatureCardLuckyShopFreePickCount,
        int nCreatureCardLuckyShopPick1TimeCount, int nCreatureCardLuckyShopPick5TimeCount) => Subscribe();
}
