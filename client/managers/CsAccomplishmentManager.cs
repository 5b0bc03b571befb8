/*
 * Compares lifetime records with the objectives in the game data to find accomplishments that are
 * reached but not yet rewarded. Login fills the records through Init, and server events later
 * replace some of the counts. UpdateAccomplishmentComplete walks through the waiting
 * accomplishments, announces new ones and claims those with a title. Claims by hand and automatic
 * ones share a response handler, which relies on m_nAccomplishmentId and m_bAsked to know what was
 * claimed and by whom. Successful claims pass through Remember, which takes them off the waiting
 * list.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Accomplishments and the lifetime records they are measured by. The player is told about each one reached; titles are claimed
/// automatically, other rewards by hand.
/// </summary>
[Properties]
public partial class CsAccomplishmentManager : CsManager
{
    /// <summary>
    /// Values of RewardType. The first is claimed by UpdateAccomplishmentComplete and brings a
    /// title; the second makes CheckAccomplishmentNotice return true while it waits for the player.
    /// </summary>
    const int c_nByItself = 1, c_nByHand = 2;

    /// <summary>
    /// Ids whose reward has been claimed. Init replaces the contents, and Remember adds to them
    /// without duplicates.
    /// </summary>
    [As("RewardedAccomplishmentList")] readonly List<int> m_listRewardedAccomplishments = [];
    int m_nAccMonsterKillCount;
    int m_nAccSoulCoveterPlayCount;
    int m_nAccEpicBaitItemUseCount;
    int m_nAccLegendBaitItemUseCount;
    int m_nAccNationWarWinCount;
    int m_nAccNationWarKillCount;
    int m_nAccNationWarCommanderKillCount;
    int m_nAccNationWarImmediateRevivalCount;
    long m_lMaxGold;
    long m_lMaxBattlePower;
    int m_nMaxAcquisitionMainGearGrade;
    int m_nMaxEquippedMainGearEnchantLevel;
    int m_nAccomplishmentLevel;
    int m_nAccomplishmentPoint;
    /// <summary>
    /// The id of the claim in progress. The response handler takes it from here, so it must not
    /// change between a claim and its response.
    /// </summary>
    [As(null)] int m_nAccomplishmentId;
    /// <summary>
    /// True if the player made the claim, false if it was automatic; decides whether a failure is
    /// reported.
    /// </summary>
    [As(null)] bool m_bAsked;

    /// <summary>Accomplishments that the player has already been told about.</summary>
    [As(null)] readonly HashSet<int> m_listAccomplishmentComplete = [];

    /// <summary>Accomplishments whose automatic claim the server refused. The player can still claim them by hand.</summary>
    [As(null)] readonly HashSet<int> m_setAutoClaimFailed = [];

    public static CsAccomplishmentManager Instance => CsSingleton<CsAccomplishmentManager>.GetInstance();

    public event Delegate? EventAccomplishmentRewardReceive;
    public event Delegate? EventAccomplishmentRewardReceiveAll;
    public event Delegate? EventAccMonsterKillCountUpdated;
    public event Delegate? EventAccNationWarCommanderKillCountUpdated;

    // The protocol has no messages for these two, so they are never raised.
    public event Delegate? EventAccomplishmentLevelUp { add { } remove { } }
    /// <summary>
    /// The empty accessors let other code subscribe as usual, but the handler isn't stored.
    /// </summary>
    public event Delegate? EventAccomplishmentPointItemUse { add { } remove { } }

    /// <summary>
    /// Level and points are passed as 0 here rather than read from the login data.
    /// </summary>
    public override void Login(HeroLoginResponseBody login) =>
        Init(
            anRewardedAccomplishments: login.rewardedAccomplishments, nAccMonsterKillCount: login.accMonsterKillCount,
            nAccSoulCoveterPlayCount: login.accSoulCoveterPlayCount, nAccEpicBaitItemUseCount: login.accEpicBaitItemUseCount,
            nAccLegendBaitItemUseCount: login.accLegendBaitItemUseCount, nAccNationWarWinCount: login.accNationWarWinCount,
            nAccNationWarKillCount: login.accNationWarKillCount, nAccNationWarCommanderKillCount: login.accNationWarCommanderKillCount,
            nAccNationWarImmediateRevivalCount: login.accNationWarImmediateRevivalCount, lMaxGold: login.maxGold,
            lMaxBattlePower: login.maxBattlePower, nMaxAcquisitionMainGearGrade: login.maxAcquisitionMainGearGrade,
            nMaxEquippedMainGearEnchantLevel: login.maxEquippedMainGearEnchantLevel, nAccomplishmentLevel: 0, nAccomplishmentPoint: 0);

    public void Init(
        int[]? anRewardedAccomplishments, int nAccMonsterKillCount, int nAccSoulCoveterPlayCount, int nAccEpicBaitItemUseCount,
        int nAccLegendBaitItemUseCount, int nAccNationWarWinCount, int nAccNationWarKillCount, int nAccNationWarCommanderKillCount,
        int nAccNationWarImmediateRevivalCount, long lMaxGold, long lMaxBattlePower, int nMaxAcquisitionMainGearGrade,
        int nMaxEquippedMainGearEnchantLevel, int nAccomplishmentLevel, int nAccomplishmentPoint)
    {
        Subscribe();
        m_listRewardedAccomplishments.Refill(anRewardedAccomplishments);
        (m_nAccMonsterKillCount, m_nAccSoulCoveterPlayCount) = (nAccMonsterKillCount, nAccSoulCoveterPlayCount);
        (m_nAccEpicBaitItemUseCount, m_nAccLegendBaitItemUseCount) = (nAccEpicBaitItemUseCount, nAccLegendBaitItemUseCount);
        (m_nAccNationWarWinCount, m_nAccNationWarKillCount) = (nAccNationWarWinCount, nAccNationWarKillCount);
        (m_nAccNationWarCommanderKillCount, m_nAccNationWarImmediateRevivalCount) = (
            nAccNationWarCommanderKillCount,
            nAccNationWarImmediateRevivalCount
        );
        (m_lMaxGold, m_lMaxBattlePower) = (lMaxGold, lMaxBattlePower);
        (m_nMaxAcquisitionMainGearGrade, m_nMaxEquippedMainGearEnchantLevel) = (
            nMaxAcquisitionMainGearGrade,
            nMaxEquippedMainGearEnchantLevel
        );
        (m_nAccomplishmentLevel, m_nAccomplishmentPoint) = (nAccomplishmentLevel, nAccomplishmentPoint);
    }

    // Progress

    /// <summary>The current value and the value needed to reach the accomplishment.</summary>
    public (long Value, long Objective) ProgressOf(CsAccomplishment accomplishment)
    {
        // Usually the number to reach. For ActivateCreatureCardCollection it is a card category's
        // id instead, and CardSets supplies both numbers. For MaxMainQuest, the quest before the
        // current one counts as the last one done: current quest 12 gives 11, and with no main
        // quest left the value is the number of all main quests. A type without a case of its own
        // has the value 0.
        var lObjective = accomplishment.ObjectiveValue;
        return (EnAccomplishment)accomplishment.Type switch
        {
            EnAccomplishment.MaxLevel => (MyHero.Level, lObjective),
            EnAccomplishment.MaxBattlePower => (m_lMaxBattlePower, lObjective),
            EnAccomplishment.MaxGold => (m_lMaxGold, lObjective),
            EnAccomplishment.MaxMainQuest => (
                CsMainQuestManager.Instance.MainQuest?.MainQuestNo - 1 ?? CsGameData.Instance.MainQuestList.Count,
                lObjective
            ),
            EnAccomplishment.AccMonsterKill => (m_nAccMonsterKillCount, lObjective),
            EnAccomplishment.AccSoulCoveterPlay => (m_nAccSoulCoveterPlayCount, lObjective),
            EnAccomplishment.AccEpicBaitItemUse => (m_nAccEpicBaitItemUseCount, lObjective),
            EnAccomplishment.AccLegendBaitItemUse => (m_nAccLegendBaitItemUseCount, lObjective),
            EnAccomplishment.AccNationWarWin => (m_nAccNationWarWinCount, lObjective),
            EnAccomplishment.AccNationWarKill => (m_nAccNationWarKillCount, lObjective),
            EnAccomplishment.AccNationWarCommanderKill => (m_nAccNationWarCommanderKillCount, lObjective),
            EnAccomplishment.AccNationWarImmediateRevival => (m_nAccNationWarImmediateRevivalCount, lObjective),
            EnAccomplishment.MaxAcquisitionMainGearGrade => (m_nMaxAcquisitionMainGearGrade, lObjective),
            EnAccomplishment.MaxEquippedMainGearEnchantLevel => (m_nMaxEquippedMainGearEnchantLevel, lObjective),
            EnAccomplishment.ActivateCreatureCardCollection => CardSets((int)lObjective),
            _ => (0, lObjective),
        };
    }

    /// <summary>An unknown card category never counts as complete.</summary>
    static (long Value, long Objective) CardSets(int nCategoryId)
    {
        // IsWaiting tests whether the value is at least the objective. The pair (0, 0) would pass
        // that test, while -1 against 0 fails it.
        if (CsGameData.Instance.GetCreatureCardCategory(nCategoryId) == null)
            return (-1, 0);
        var sets = CsCreatureCardManager.GetCollections(nCategoryId);
        // Counts the activated collections against all those in the category: 3 activated out of 5
        // gives (3, 5), which isn't reached yet.
        return (sets.Count(set => CsCreatureCardManager.Instance.GetActivatedCreatureCardCollection(set.CollectionId)), sets.Count);
    }

    public bool IsRewarded(CsAccomplishment accomplishment) => m_listRewardedAccomplishments.Contains(accomplishment.AccomplishmentId);

    /// <summary>The accomplishment is reached, but its reward hasn't been claimed yet.</summary>
    public bool IsWaiting(CsAccomplishment accomplishment) =>
        !IsRewarded(accomplishment) && ProgressOf(accomplishment) is var (lValue, lObjective) && lValue >= lObjective;

    /// <summary>
    /// A lazy query that is evaluated anew on each pass, so it follows the current records and
    /// claims and there is no cache to refresh. IsWaiting checks for a claimed reward first, which
    /// spares the progress lookup for finished ones.
    /// </summary>
    IEnumerable<CsAccomplishment> Waiting => CsGameData.Instance.AccomplishmentList.Where(IsWaiting);

    /// <summary>
    /// Titles are left out because they are claimed without the player. The search stops at the
    /// first match.
    /// </summary>
    public bool CheckAccomplishmentNotice() => Waiting.Any(accomplishment => accomplishment.RewardType == c_nByHand);

    /// <summary>Marks everything reached so far as known, so that it isn't announced again.</summary>
    public void CheckAccomplishmentComplete() =>
        m_listAccomplishmentComplete.UnionWith(Waiting.Select(accomplishment => accomplishment.AccomplishmentId));

    /// <summary>Called once a second. Announces what has just been reached and claims the titles, one at a time.</summary>
    public void UpdateAccomplishmentComplete()
    {
        foreach (var accomplishment in Waiting)
        {
            // Add returns false for an id that is already in the set, so the toast appears once,
            // even though the accomplishment stays in Waiting until its reward is claimed.
            if (m_listAccomplishmentComplete.Add(accomplishment.AccomplishmentId))
                CsGameEventUIToUI.Instance.OnEventToastMessage(
                    EnToastType.Normal,
                    string.Format(Text("A82_TXT_02004"), accomplishment.Name)
                );
            // Independent of the toast: a title that was marked as known by
            // CheckAccomplishmentComplete is still claimed. The attempt is repeated on later calls
            // until Remember records the reward or a failure puts the id in m_setAutoClaimFailed.
            if (accomplishment.RewardType == c_nByItself && !m_setAutoClaimFailed.Contains(accomplishment.AccomplishmentId))
                ClaimByItself(accomplishment.AccomplishmentId);
        }
    }

    // Rewards

    public void SendAccomplishmentRewardReceive(int nAccomplishmentId) => Command(
        new AccomplishmentRewardReceiveCommandBody { accomplishmentId = nAccomplishmentId },
        () => (m_nAccomplishmentId, m_bAsked) = (nAccomplishmentId, true)
    );

    /// <summary>
    /// Sends the same command as a claim by hand, but records that the player didn't ask, so that a
    /// refusal stays silent.
    /// </summary>
    void ClaimByItself(int nAccomplishmentId) => Command(
        new AccomplishmentRewardReceiveCommandBody { accomplishmentId = nAccomplishmentId },
        () => (m_nAccomplishmentId, m_bAsked) = (nAccomplishmentId, false)
    );

    /// <summary>
    /// Needs no stored id, because the response lists the accomplishments that were rewarded.
    /// </summary>
    public void SendAccomplishmentRewardReceiveAll() => Command(new AccomplishmentRewardReceiveAllCommandBody());

    public void SendAccomplishmentLevelUp(int nTargetLevel) { } // the protocol has no command for this
    public void SendAccomplishmentPointItemUse(int nSlotIndex, int nUseCount) { } // nor for this

    void OnEventResAccomplishmentRewardReceive(int nReturnCode, AccomplishmentRewardReceiveResponseBody responseBody)
    {
        // Don't report the failure of a claim that the player didn't make.
        if (nReturnCode != 0 && !m_bAsked || !Succeeded(nReturnCode, "A82_ERROR_00101"))
        {
            // Without this, the next update would send the same refused claim again. A failed
            // claim by hand lands here too, which also ends automatic attempts for that id.
            m_setAutoClaimFailed.Add(m_nAccomplishmentId);
            return;
        }
        // The claim is recorded and the inventory merged before the event is raised, so that
        // listeners already see the accomplishment as rewarded and the new items in place.
        Remember(m_nAccomplishmentId);
        MergeRewards(responseBody.changedInventorySlots);
        EventAccomplishmentRewardReceive?.Invoke();
    }

    void OnEventResAccomplishmentRewardReceiveAll(int nReturnCode, AccomplishmentRewardReceiveAllResponseBody responseBody)
    {
        // On failure nothing is recorded, so the accomplishments stay in Waiting and can be
        // claimed again.
        if (!Succeeded(nReturnCode, "A82_ERROR_00201"))
            return;
        Remember(responseBody.rewardedAccomplishments);
        MergeRewards(responseBody.changedInventorySlots);
        EventAccomplishmentRewardReceiveAll?.Invoke();
    }

    /// <summary>The responses don't name any titles, so add those that belong to the accomplishments.</summary>
    void Remember(params int[] anAccomplishmentId)
    {
        // Except drops ids that are already known as well as repeats: with 7 known, the ids 4, 7,
        // 4 leave just 4, so a title isn't added twice. ToArray settles the result before the loop
        // adds to the list being compared.
        foreach (var nAccomplishmentId in anAccomplishmentId.Except(m_listRewardedAccomplishments).ToArray())
        {
            m_listRewardedAccomplishments.Add(nAccomplishmentId);
            // The reward has arrived after all, for example through a later claim by hand, so the
            // earlier refusal no longer matters.
            m_setAutoClaimFailed.Remove(nAccomplishmentId);
            // An id without game data doesn't match the pattern: it is still remembered as
            // rewarded, but no title is added.
            if (CsGameData.Instance.GetAccomplishment(nAccomplishmentId) is { RewardType: c_nByItself } accomplishment)
                CsTitleManager.Instance.AddHeroTitle(accomplishment.RewardTitleId);
        }
    }

    void OnEventEvtAccMonsterKillCountUpdated(SEBAccMonsterKillCountUpdatedEventBody eventBody)
    {
        // The server sends the new total, so it replaces the old count instead of being added. It
        // is stored before the event, so that listeners read the new value.
        m_nAccMonsterKillCount = eventBody.count;
        EventAccMonsterKillCountUpdated?.Invoke();
    }

    void OnEventEvtAccNationWarCommanderKillCountUpdated(SEBAccNationWarCommanderKillCountUpdatedEventBody eventBody)
    {
        // Also a total, not an increase. Progress needs no further update, since ProgressOf reads
        // this field whenever it is asked.
        m_nAccNationWarCommanderKillCount = eventBody.count;
        EventAccNationWarCommanderKillCountUpdated?.Invoke();
    }
}
