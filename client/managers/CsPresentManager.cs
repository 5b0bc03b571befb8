namespace Mrvn;

/// <summary>Presents between heroes.</summary>
public class CsPresentManager : CsManager
{
    public static CsPresentManager Instance => CsSingleton<CsPresentManager>.GetInstance();

    public void Init(
        int nWeeklyPresentPopularityPoint, int nWeeklyPresentContributionPoint, int nNationWeeklyPresentPopularityPointRankingNo,
        int nNationWeeklyPresentPopularityPointRanking, int nRewardedNationWeeklyPresentPopularityPointRankingNo,
        int nNationWeeklyPresentContributionPointRankingNo, int nNationWeeklyPresentContributionPointRanking,
        int nRewardedNationWeeklyPresentContributionPointRankingNo, DateTime dtDate) => Subscribe();
}
