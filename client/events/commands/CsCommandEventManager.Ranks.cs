/*
 * Handles the hero's rank, its rewards and skills, the merit he earns from fights, purchases with
 * honor points, and the ranking lists. Requests about a rank or a skill store their target in a
 * field, and the handler applies it to MyHero once Succeeded accepts the return code. The ranking
 * requests store nothing: their handlers wrap the rows and pass them to Hub without keeping them.
 * Only the daily rankings, which the server sends unasked, are written to MyHero.
 */
using ClientCommon;

namespace Mrvn;

// The hero's rank with its skills, merit for defeating rivals, the honor shop, and the rankings of all heroes.
public partial class CsCommandEventManager
{
    /// <summary>
    /// The handler takes the rank reached from here and not from the response.
    /// </summary>
    int m_nTargetRankNo;
    /// <summary>
    /// Shared by selecting an active skill and by levelling up active and passive ones. Each
    /// handler looks it up among the skills of its own kind.
    /// </summary>
    int m_nTargetSkillId;

    public void SendRankAcquire(int nTargetRankNo) =>
        Command(new RankAcquireCommandBody { targetRankNo = nTargetRankNo }, () => m_nTargetRankNo = nTargetRankNo);

    public void SendRankRewardReceive() => Command(new RankRewardReceiveCommandBody());

    public void SendRankActiveSkillSelect(int nTargetSkillId) =>
        RankSkillCommand(nTargetSkillId, new RankActiveSkillSelectCommandBody { targetSkillId = nTargetSkillId });

    public void SendRankActiveSkillLevelUp(int nTargetSkillId) =>
        RankSkillCommand(nTargetSkillId, new RankActiveSkillLevelUpCommandBody { targetSkillId = nTargetSkillId });

    public void SendRankPassiveSkillLevelUp(int nTargetSkillId) =>
        RankSkillCommand(nTargetSkillId, new RankPassiveSkillLevelUpCommandBody { targetSkillId = nTargetSkillId });

    void RankSkillCommand(int nTargetSkillId, CommandBody body) => Command(body, () => m_nTargetSkillId = nTargetSkillId);

    /// <summary>
    /// Passes on Command's result, so the caller can tell whether the purchase was sent.
    /// </summary>
    public bool SendHonorShopProductBuy(int nProductId, int nCount) =>
        Command(new HonorShopProductBuyCommandBody { productId = nProductId, count = nCount });

    public void SendServerBattlePowerRanking() => Command(new ServerBattlePowerRankingCommandBody());

    /// <summary>
    /// The job isn't remembered, and the event raised with the answer doesn't name it, so a
    /// listener has to know which job it asked for.
    /// </summary>
    public void SendServerJobBattlePowerRanking(int nJobId) => Command(new ServerJobBattlePowerRankingCommandBody { jobId = nJobId });

    public void SendServerLevelRanking() => Command(new ServerLevelRankingCommandBody());

    public void SendServerLevelRankingRewardReceive() => Command(new ServerLevelRankingRewardReceiveCommandBody());

    public void SendServerCreatureCardRanking() => Command(new ServerCreatureCardRankingCommandBody());

    public void SendServerIllustratedBookRanking() => Command(new ServerIllustratedBookRankingCommandBody());

    public void SendNationBattlePowerRanking() => Command(new NationBattlePowerRankingCommandBody());

    public void SendNationExploitPointRanking() => Command(new NationExploitPointRankingCommandBody());

    void OnEventResRankAcquire(int nReturnCode, RankAcquireResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A27_ERROR_001", 1))
            return;
        // The rank and its skills are brought to the same number before the strength is applied
        // and Hub is told.
        MyHero.RankNo = m_nTargetRankNo;
        MyHero.UpdateRankSkill(m_nTargetRankNo);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventRankAcquire();
    }

    /// <summary>
    /// The request names no rank, so the reward is recorded for the one the hero holds when the
    /// answer arrives. The date and the rank are stored together.
    /// </summary>
    void OnEventResRankRewardReceive(int nReturnCode, RankRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A27_ERROR_002", 1))
            return;
        (MyHero.RankRewardReceivedDate, MyHero.RankRewardReceivedRankNo) = (responseBody.date, MyHero.RankNo);
        MyHero.Gold = responseBody.gold;
        MergeRewards(responseBody.changedInventorySlots);
        // The highest amount of gold comes from the server too and is kept by the accomplishments,
        // apart from the hero's present gold.
        CsAccomplishmentManager.Instance.MaxGold = responseBody.maxGold;
        Hub.OnEventRankRewardReceive();
    }

    void OnEventResRankActiveSkillSelect(int nReturnCode, RankActiveSkillSelectResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A28_ERROR_002", 1))
            return;
        // Only one active skill is selected at a time, so the new id simply replaces the old one.
        MyHero.SelectedRankActiveSkillId = m_nTargetSkillId;
        Hub.OnEventRankActiveSkillSelect();
    }

    void OnEventResRankActiveSkillLevelUp(int nReturnCode, RankActiveSkillLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A28_ERROR_001", 3))
            return;
        // The new level isn't read from the response but counted up here, so a skill at level 3
        // goes to 4. This handler must therefore run once for each successful request. A skill
        // that isn't found is skipped, while the gold and the bag are still updated.
        if (MyHero.GetHeroRankActiveSkill(m_nTargetSkillId) is { } skill)
            skill.Level++;
        MyHero.Gold = responseBody.gold;
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventRankActiveSkillLevelUp();
    }

    void OnEventResRankPassiveSkillLevelUp(int nReturnCode, RankPassiveSkillLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A28_ERROR_003", 3))
            return;
        // Counted up as for the active skills. A passive skill is paid for with spirit stones
        // instead of items, and it can change the hero's maximum HP, so the strength is applied as
        // well.
        if (MyHero.GetHeroRankPassiveSkill(m_nTargetSkillId) is { } skill)
            skill.Level++;
        (MyHero.Gold, MyHero.SpiritStone) = (responseBody.gold, responseBody.spiritStone);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventRankPassiveSkillLevelUp();
    }

    /// <summary>
    /// Kills and assists differ only in the type of the event: both bring the new points and their
    /// date, and share EarnMerit.
    /// </summary>
    void OnEventEvtPvpKill(SEBPvpKillEventBody eventBody) =>
        EarnMerit(eventBody.exploitPoint, eventBody.dailyExploitPoint, eventBody.date);

    void OnEventEvtPvpAssist(SEBPvpAssistEventBody eventBody) =>
        EarnMerit(eventBody.exploitPoint, eventBody.dailyExploitPoint, eventBody.date);

    /// <summary>The player may be looking at the hero's merit meanwhile.</summary>
    static void EarnMerit(int nExploitPoint, int nDailyExploitPoint, DateTime dtDate)
    {
        // Applied before Hub is told, so that a view refreshed by the event reads the new points.
        ApplyMerit(nExploitPoint, nDailyExploitPoint, dtDate);
        Hub.OnEventBagChanged();
    }

    void OnEventResHonorShopProductBuy(int nReturnCode, HonorShopProductBuyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A55_ERROR_001", 2))
            return;
        // The points left after the purchase, as counted by the server; the client doesn't work
        // out the price.
        MyHero.HonorPoint = responseBody.honorPoint;
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventHonorShopProductBuy();
    }

    /// <summary>
    /// The pattern of the five ranking handlers down to PlaceOf: the hero's own place, which may be
    /// null, and the list of places go to Hub, and a refusal leaves the view as it was.
    /// </summary>
    void OnEventResServerBattlePowerRanking(int nReturnCode, ServerBattlePowerRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventServerBattlePowerRanking(PlaceOf(responseBody.myRanking), Places(responseBody.rankings));
    }

    void OnEventResServerJobBattlePowerRanking(int nReturnCode, ServerJobBattlePowerRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventServerJobBattlePowerRanking(PlaceOf(responseBody.myRanking), Places(responseBody.rankings));
    }

    void OnEventResServerLevelRanking(int nReturnCode, ServerLevelRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventServerLevelRanking(PlaceOf(responseBody.myRanking), Places(responseBody.rankings));
    }

    void OnEventResNationBattlePowerRanking(int nReturnCode, NationBattlePowerRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventNationBattlePowerRanking(PlaceOf(responseBody.myRanking), Places(responseBody.rankings));
    }

    void OnEventResNationExploitPointRanking(int nReturnCode, NationExploitPointRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventNationExploitPointRanking(PlaceOf(responseBody.myRanking), Places(responseBody.rankings));
    }

    /// <summary>
    /// A null entry stays null, so listeners must expect a hero without a place.
    /// </summary>
    static CsRanking? PlaceOf(PDRanking? myRanking) => myRanking == null ? null : new(myRanking);

    /// <summary>
    /// Null becomes an empty list, so listeners can loop over it without a check. The server's
    /// order is kept.
    /// </summary>
    static List<CsRanking> Places(PDRanking[]? rankings) => [.. (rankings ?? []).Select(ranking => new CsRanking(ranking))];

    void OnEventResServerCreatureCardRanking(int nReturnCode, ServerCreatureCardRankingResponseBody responseBody)
    {
        // These rows have a type of their own, so PlaceOf and Places, which make CsRanking, can't
        // be used. The own place may be null here too.
        if (Succeeded(nReturnCode))
            Hub.OnEventServerCreatureCardRanking(responseBody.myRanking == null ? null : new(responseBody.myRanking),
                [.. responseBody.rankings.Select(ranking => new CsCreatureCardRanking(ranking))]);
    }

    void OnEventResServerIllustratedBookRanking(int nReturnCode, ServerIllustratedBookRankingResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventServerIllustratedBookRanking(responseBody.myRanking == null ? null : new(responseBody.myRanking),
                [.. responseBody.rankings.Select(ranking => new CsIllustratedBookRanking(ranking))]);
    }

    void OnEventResServerLevelRankingRewardReceive(int nReturnCode, ServerLevelRankingRewardReceiveResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Remembers which daily ranking has been rewarded, using the number the server confirms,
        // as the request carries none.
        MyHero.RewardedDailyServerLevelRankingNo = responseBody.rewardedRankingNo;
        MergeRewards(responseBody.changedInventorySlots);
        Hub.OnEventServerLevelRankingRewardReceive();
    }

    void OnEventEvtDailyServerLevelRankingUpdated(SEBDailyServerLevelRankingUpdatedEventBody eventBody)
    {
        (MyHero.DailyServerLevelRakingNo, MyHero.DailyServerLevelRanking) = (eventBody.rankingNo, eventBody.ranking);
        Hub.OnEventDailyServerLevelRankingUpdated();
    }

    void OnEventEvtDailyServerNationPowerRankingUpdated(SEBDailyServerNationPowerRankingUpdatedEventBody eventBody)
    {
        // The list is emptied and filled again rather than replaced, so whoever holds a reference
        // to it sees the new ranking. Without the clearing, 3 nations would become 6 entries after
        // the second update.
        MyHero.NationPowerRankingList.Clear();
        MyHero.NationPowerRankingList.AddRange(eventBody.rankings.Select(ranking => new CsNationPowerRanking(ranking)));
        Hub.OnEventDailyServerNationPowerRankingUpdated();
    }
}
