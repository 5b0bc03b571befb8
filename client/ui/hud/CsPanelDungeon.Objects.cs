/*
 * Shows how a ruins run and a war memory run end. A ruins clear opens a window of its own, held in
 * m_popupRuinsReclaimClear until CloseRuinsReclaimClear destroys it, while the other endings build
 * a result and hand it to Ended. Both war memory endings take the hero's points and rank from
 * WarMemoryLines.
 */
using ClientCommon;

namespace Mrvn;

// The ruins and the memory of a war.
public partial class CsPanelDungeon
{
    // The ruins show their rewards in a window of their own.

    CsPopupRuinsReclaimClear? m_popupRuinsReclaimClear;

    void OnEventRuinsReclaimClear(PDItemBooty[] aBooty, PDItemBooty randomBooty, Guid guidTerminator, string strMonsterTerminator, PDItemBooty terminatorBooty,
        Guid guidAttackKing, string strUltimateAttackKing, PDItemBooty attackKingBooty, Guid guidVolunteer, string strPartyVolunteer, PDItemBooty volunteerBooty)
    {
        m_kind = CsDungeonKind.Now;
        Hub.OnEventCommonModalClose();
        // Destroys a window left from an earlier clear before the field is overwritten, or the
        // field would no longer lead to it.
        CloseRuinsReclaimClear();
        m_popupRuinsReclaimClear = Popup.Open<CsPopupRuinsReclaimClear>("GUI/MainUI/PopupRuinsReclaimClear", layer: Node)!;
        m_popupRuinsReclaimClear.Show(aBooty, randomBooty, strMonsterTerminator, strUltimateAttackKing, strPartyVolunteer, OnClickExitDungeon);
        Hub.OnEventVisibleMainUI(false);
    }

    void OnEventRuinsReclaimFail() => Ended(new(false));

    void CloseRuinsReclaimClear()
    {
        if (m_popupRuinsReclaimClear == null)
            return;
        m_popupRuinsReclaimClear.Node.DestroyNow();
        m_popupRuinsReclaimClear = null;
    }

    // The memory of a war ranks its heroes.

    void OnEventWarMemoryClear(PDWarMemoryRanking[] aRanking, PDItemBooty[] aBooty, long lExp) => Ended(new(true)
    {
        Lines = WarMemoryLines(Array.Find(aRanking, ranking => ranking.heroId == MyHero.HeroId)?.rank),
        People = [.. aRanking.Select(ranking => new CsDungeonPerson(ranking.name, ranking.jobId, ranking.rank, ranking.point))],
        Rewards = [CsDungeonReward.Exp(lExp), .. aBooty.Select(CsDungeonReward.Of)],
    });

    void OnEventWarMemoryFail() => Ended(new(false) { Detail = Text("A121_TXT_00004"), Lines = WarMemoryLines(null) });

    /// <summary>
    /// The rank line is left out if nRank is null: after a failure, or when the hero's id isn't in
    /// the ranking. A hero without an entry in the points table counts as 0 points.
    /// </summary>
    static IReadOnlyList<(string, string)> WarMemoryLines(int? nRank)
    {
        var point = (Text("A121_TXT_00003"), (Dungeons.DicWarMemoryHeroPoint.GetValueOrDefault(MyHero.HeroId)?.Point ?? 0).ToString("#,##0"));
        return nRank is { } n ? [point, (Text("A121_TXT_00002"), n.ToString("#,##0"))] : [point];
    }
}
