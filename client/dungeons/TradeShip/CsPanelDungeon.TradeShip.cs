/*
 * Shows the result of a trade ship run with its offers of more experience, and tells the player
 * when another hero hits a barrel. Each step start refills the list of barrels, and
 * TellShipObjectHit checks every hit against it.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    void OnEventTradeShipClear(bool bLevelUp, long lExp, PDItemBooty booty)
    {
        // Without a row for this difficulty, both gold rewards are passed as null.
        var difficulty = Data.TradeShip.GetTradeShipDifficulty(Dungeons.Difficulty);
        EndedWithPoints(true, Dungeons.TradeShipPoint, lExp, MoreTradeShipExp, difficulty?.GoldReward, difficulty?.PointGoldReward, booty);
    }

    void OnEventTradeShipFail(bool bLevelUp, long lExp) => EndedWithPoints(false, Dungeons.TradeShipPoint, lExp, MoreTradeShipExp);

    static CsMoreExp MoreTradeShipExp =>
        new(
            Data.TradeShip.Exp2xRewardRequiredUnOwnDia,
            Data.TradeShip.Exp3xRewardRequiredUnOwnDia,
            Dungeons.SendTradeShipAdditionalRewardExpReceive
        );

    void OnEventTradeShipAdditionalRewardExpReceive(bool bLevelUp, long lExp) => ShowMoreExp(lExp);

    // Names other heroes who hit a barrel, once a second at most

    readonly Dictionary<long, int> m_dicShipObject = [];
    float m_flNextHitToast;

    void OnEventTradeShipStepStart(
        PDTradeShipMonsterInstance[] aMonster,
        PDTradeShipAdditionalMonsterInstance[] aAdditional,
        PDTradeShipObjectInstance[] aObject
    )
    {
        // Barrels of the previous step are forgotten, so hits on them no longer give a toast.
        m_dicShipObject.Clear();
        foreach (var one in aObject)
            m_dicShipObject[one.instanceId] = one.monsterId;
    }

    void TellShipObjectHit(SEBMonsterHitEventBody eventBody)
    {
        // Hits on ordinary monsters, by attackers who aren't heroes and by the hero itself all end
        // here, without using up the second between toasts.
        if (
            Dungeons.DungeonPlay != EnDungeonPlay.TradeShip
            || Time.Real < m_flNextHitToast
            || !m_dicShipObject.TryGetValue(eventBody.monsterInstanceId, out var nMonsterId)
            || eventBody.hitResult.attacker is not PDHeroAttacker attacker
            || attacker.heroId == MyHero.HeroId
            || Data.GetMonsterInfo(nMonsterId) is not { } thing
        )
            return;
        // After a toast at 10.0, a hit at 10.4 is dropped rather than shown later, and the next
        // can appear from 11.0 on.
        m_flNextHitToast = Time.Real + 1;
        Hub.OnEventToastMessage(EnToastType.Normal, Text("SHIP_HIT", attacker.name, thing.Name));
    }
}
