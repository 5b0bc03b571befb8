/*
 * Turns the endings of group dungeons into results for Ended, and runs what some of them need on
 * the way. Items from relic and nest steps gather in m_listStepReward from the set-out until the
 * clear reads them through StepRewards. The tomb and the trade ship go through EndedWithPoints,
 * which may offer more experience for gems; when that arrives, OnMoreExp rewrites the result and
 * shows it again. The rest drives the two halidom buttons of the altar and names heroes who hit
 * objects on the ship.
 */
using ClientCommon;

namespace Mrvn;

// The dungeons for several.
public partial class CsPanelDungeon
{
    /// <summary>What the steps have brought so far, for a result that comes only at the end.</summary>
    readonly List<PDItemBooty> m_listStepReward = [];

    /// <summary>All who were there; nobody for who was alone.</summary>
    static CsDungeonPerson[] Company => Data.ListHeroObjectInfo.Count == 0 ? []
        : [.. Data.ListHeroObjectInfo.Select(info => info.GetHeroBase()).Prepend(MyHero).Select(hero => new CsDungeonPerson(Text("INPUT_LEVEL_NAME", hero.Level, hero.Name), hero.Job.JobId))];

    /// <summary>
    /// A run that failed leaves its items in the list, so they must go before the next run adds its
    /// own.
    /// </summary>
    void OnEventDungeonSetOut() => m_listStepReward.Clear();

    /// <summary>
    /// Merges by item id, also within one array: 3 of an item and later 2 more end as one entry of
    /// 5. The list keeps the booty object that came with the event and raises its count in place,
    /// so any other holder of that object sees the higher count.
    /// </summary>
    [Hears("EventAncientRelicStepCompleted", "EventDragonNestStepCompleted")]
    void OnStepReward(PDItemBooty[] aBooty)
    {
        foreach (var booty in aBooty)
            if (m_listStepReward.Find(had => had.id == booty.id) is { } had)
                had.count += booty.count;
            else
                m_listStepReward.Add(booty);
    }

    /// <summary>
    /// Builds a new array on each read, so clearing the list for the next run doesn't empty a
    /// result already made.
    /// </summary>
    CsDungeonReward[] StepRewards => [.. m_listStepReward.Select(CsDungeonReward.Of)];

    void OnEventSoulCoveterClear(PDItemBooty[] aBooty) => Ended(new(true) { People = Company, Rewards = [.. aBooty.Select(CsDungeonReward.Of)] });
    void OnEventAncientRelicClear() => Ended(new(true) { People = Company, Rewards = StepRewards });
    void OnEventFearAltarClear(long lExp) => Ended(new(true) { People = Company, Rewards = [CsDungeonReward.Exp(lExp)] });

    /// <summary>
    /// The company comes from the event's own list, without the player's hero. Friendship is looked
    /// up once, when the result is built; the invitation is sent only when Invite is called.
    /// </summary>
    void OnEventDragonNestClear(PDSimpleHero[] aHero) => Ended(new(true)
    {
        People = [.. aHero.Where(hero => hero.id != MyHero.HeroId).Select(hero => new CsDungeonPerson(Text("INPUT_LEVEL_NAME", hero.level, hero.name), hero.jobId)
        {
            IsFriend = CsFriendManager.Instance.FriendList.Exists(friend => friend.Id == hero.id), Invite = () => CsCommandEventManager.Instance.SendPartyInvite(hero.id),
        })],
        Rewards = StepRewards,
    });

    void OnEventDragonNestFail() => Ended(new(false) { Detail = Text("A121_TXT_00004") });

    [Hears("EventSoulCoveterFail", "EventAncientRelicFail", "EventFearAltarFail")]
    void OnPartyFail() => Ended(new(false));

    /// <summary>
    /// Heroes with rank 0 are left out. The two kinds of booty are joined but not merged, so an
    /// item found in both is listed twice.
    /// </summary>
    void OnEventInfiniteWarClear(PDInfiniteWarRanking[] aRanking, PDItemBooty[] aBooty, PDItemBooty[] aRankingBooty) => Ended(new(true)
    {
        IsAtOnce = true,
        Lines = [(Text("A112_TXT_00001"), (Dungeons.DicInfiniteWarHeroPoint.GetValueOrDefault(MyHero.HeroId)?.Point ?? 0).ToString("#,##0"))],
        People = [.. aRanking.Where(hero => hero.rank > 0).Select(hero => new CsDungeonPerson(hero.name, hero.jobId, hero.rank, hero.point))],
        Rewards = [.. aBooty.Concat(aRankingBooty).Select(CsDungeonReward.Of)],
    });

    void OnEventInfiniteWarEnter() => CountDown(Dungeons.MultiDungeonRemainingStartTime);

    // Points: after the end there is more experience for gems

    void OnEventAnkouTombClear(bool bLevelUp, long lExp, PDItemBooty booty)
    {
        var difficulty = Data.AnkouTomb.GetAnkouTombDifficulty(Dungeons.Difficulty);
        EndedWithPoints(true, Dungeons.AnkouTombPoint, lExp, difficulty?.GoldReward, difficulty?.PointGoldReward, booty,
            Dungeons.SendAnkouTombAdditionalRewardExpReceive, Data.AnkouTomb.Exp2xRewardRequiredUnOwnDia, Data.AnkouTomb.Exp3xRewardRequiredUnOwnDia);
    }

    /// <summary>
    /// Leaves out gold, booty and buyMore, so the result has a gold reward of 0, no item and no
    /// offer of more experience.
    /// </summary>
    void OnEventAnkouTombFail(bool bLevelUp, long lExp) => EndedWithPoints(false, Dungeons.AnkouTombPoint, lExp);

    void OnEventTradeShipClear(bool bLevelUp, long lExp, PDItemBooty booty)
    {
        var difficulty = Data.TradeShip.GetTradeShipDifficulty(Dungeons.Difficulty);
        EndedWithPoints(true, Dungeons.TradeShipPoint, lExp, difficulty?.GoldReward, difficulty?.PointGoldReward, booty,
            Dungeons.SendTradeShipAdditionalRewardExpReceive, Data.TradeShip.Exp2xRewardRequiredUnOwnDia, Data.TradeShip.Exp3xRewardRequiredUnOwnDia);
    }

    void OnEventTradeShipFail(bool bLevelUp, long lExp) => EndedWithPoints(false, Dungeons.TradeShipPoint, lExp);

    /// <summary>
    /// The experience of the run plus what was bought since. It is kept as a number because the
    /// rewards in m_result are already built and can't be added to.
    /// </summary>
    long m_lExp;

    /// <summary>
    /// Gold is the fixed part plus a part for each point: 1000 and 20 each at 30 points give 1600,
    /// and a missing part counts as 0. More experience is offered only if buyMore is given and the
    /// job table has a level after the hero's, since otherwise there is nothing to level up to.
    /// </summary>
    void EndedWithPoints(
        bool bClear, int nPoint, long lExp, CsGoldReward? gold = null, CsGoldReward? goldEachPoint = null, PDItemBooty? booty = null, Action<int>? buyMore = null, int nTwice = 0, int nThrice = 0)
    {
        m_lExp = lExp;
        Ended(new(bClear)
        {
            Lines = [(Text("PUBLIC_DUNPOINT_4"), nPoint.ToString("#,##0"))],
            Rewards = [CsDungeonReward.Exp(lExp), CsDungeonReward.Gold((gold?.Value ?? 0) + (goldEachPoint?.Value ?? 0) * nPoint), .. booty == null ? [] : new[] { CsDungeonReward.Of(booty) }],
            MoreExp = buyMore == null || Data.GetJobLevelMaster(MyHero.Level + 1) == null ? null : new(nTwice, nThrice, buyMore),
        });
    }

    [Hears("EventAnkouTombAdditionalRewardExpReceive", "EventTradeShipAdditionalRewardExpReceive")]
    void OnMoreExp(bool bLevelUp, long lExp)
    {
        // Without a result there is nothing to update, and the running total stays as it is.
        if (m_result == null)
            return;
        m_lExp += lExp;
        // Takes the offer away so that it can't be used twice on this result, and replaces the
        // reward whose Place is "Exp" by the new total: 500 from the run and 500 more show as a
        // single 1000.
        m_result = m_result with { MoreExp = null, Rewards = [CsDungeonReward.Exp(m_lExp), .. m_result.Rewards.Where(reward => reward.Place != "Exp")] };
        m_popupResult.Show(m_result, m_flDungeonExitDelayTime, OnClickExitDungeon);
    }

    // The altar of fear: who carries a relic, and the relic that was found

    void InitializeHalidom()
    {
        Bind(Get<Button>("Buttons/ButtonTargetHalidomMonster"), Dungeons.OnEventClickFearAltarTargetHalidomMonsterTargetButton);
        Bind(Get<Button>("Buttons/ButtonShowHalidomCollection"), () =>
        {
            // A click hides the button at once; the timer of HideHalidomButton may still run and
            // then hides it again without effect.
            ShowHalidomButton("ButtonShowHalidomCollection", false);
            Hub.OnEventOpenPopupHalidomCollection(false);
        });
    }

    void ShowHalidomButton(string strButton, bool bShow) => Get<Node>("Buttons/" + strButton).Active = bShow;

    /// <summary>
    /// Acts only on waves that bring a halidom monster. The name is set before the button appears,
    /// and is empty if the monster isn't in the data.
    /// </summary>
    void OnEventFearAltarWaveStart(PDFearAltarMonsterInstance[] aMonster, PDFearAltarHalidomMonsterInstance? halidomMonster)
    {
        if (halidomMonster == null || Data.FearAltar is not { } altar)
            return;
        Hub.OnEventToastMessage(EnToastType.Normal, string.Format(altar.HalidomMonsterSpawnText, altar.HalidomMonsterLifetime));
        GetLabel("Buttons/ButtonTargetHalidomMonster/TextName").Text = Data.GetMonsterInfo(halidomMonster.monsterId)?.Name ?? "";
        ShowHalidomButton("ButtonTargetHalidomMonster", true);
    }

    [Hears("EventFearAltarHalidomMonsterKill", "EventFearAltarHalidomMonsterKillFail")]
    void OnHalidomMonsterGone() => ShowHalidomButton("ButtonTargetHalidomMonster", false);

    void OnEventFearAltarHalidomAcquisition(int nHalidomId)
    {
        if (Data.FearAltar?.GetFearAltarHalidom(nHalidomId) is not { } halidom)
            return;
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A116_TXT_00009", halidom.FearAltarHalidomLevel.HalidomLevel, halidom.FearAltarHalidomElemental.Name));
        UI.SetImage(Get<Node>("Buttons/ButtonShowHalidomCollection/ImageIcon"), "GUI/PopupHalidomCollection/" + halidom.ImageName);
        ShowHalidomButton("ButtonShowHalidomCollection", true);
        // An older timer would hide the button too early: with a display of 5 seconds and a second
        // halidom after 3, the new one would vanish after 2.
        Stop(m_halidom);
        m_halidom = Run(HideHalidomButton());
    }

    Routine? m_halidom;

    IEnumerator<Wait> HideHalidomButton()
    {
        // OnEventFearAltarHalidomAcquisition starts this only after it has found an altar, which
        // is what the "!" relies on.
        yield return Wait.RealSeconds(Data.FearAltar!.HalidomDisplayDuration);
        ShowHalidomButton("ButtonShowHalidomCollection", false);
    }

    void HideHalidomButtons()
    {
        ShowHalidomButton("ButtonTargetHalidomMonster", false);
        ShowHalidomButton("ButtonShowHalidomCollection", false);
    }

    // Who strikes a barrel is named, once a second at most

    readonly Dictionary<long, int> m_dicShipObject = [];
    float m_flNextHitToast;

    void OnEventTradeShipStepStart(PDTradeShipMonsterInstance[] aMonster, PDTradeShipAdditionalMonsterInstance[] aAdditional, PDTradeShipObjectInstance[] aObject)
    {
        // Instance ids belong to one step, so those of the step before are dropped rather than
        // added to.
        m_dicShipObject.Clear();
        foreach (var one in aObject)
            m_dicShipObject[one.instanceId] = one.monsterId;
    }

    void TellShipObjectHit(SEBMonsterHitEventBody eventBody)
    {
        // Ignores hits on anything but the step's objects, hits by the player's own hero and hits
        // by attackers that aren't heroes. These return before the time is set, so they don't use
        // up the second: after a message at 10.0, a hit at 10.5 is dropped and one at 11.0 is
        // told.
        if (Dungeons.DungeonPlay != EnDungeonPlay.TradeShip || Time.Real < m_flNextHitToast || !m_dicShipObject.TryGetValue(eventBody.monsterInstanceId, out var nMonsterId)
            || eventBody.hitResult.attacker is not PDHeroAttacker attacker || attacker.heroId == MyHero.HeroId || Data.GetMonsterInfo(nMonsterId) is not { } thing)
            return;
        m_flNextHitToast = Time.Real + 1;
        Hub.OnEventToastMessage(EnToastType.Normal, Text("SHIP_HIT", attacker.name, thing.Name));
    }
}
