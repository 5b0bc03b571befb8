using ClientCommon;

namespace Mrvn;

// What the results of several kinds have in common.
public partial class CsPanelDungeon
{
    /// <summary>The rewards of the steps so far, for a result that is only shown at the end.</summary>
    readonly List<PDItemBooty> m_listStepReward = [];

    /// <summary>All heroes who took part; empty if the hero was alone.</summary>
    static CsDungeonPerson[] Company => Data.ListHeroObjectInfo.Count == 0 ? []
        :
        [
            .. Data
                .ListHeroObjectInfo.Select(info => info.GetHeroBase())
                .Prepend(MyHero)
                .Select(hero => new CsDungeonPerson(Text("INPUT_LEVEL_NAME", hero.Level, hero.Name), hero.Job.JobId)),
        ];

    void OnEventDungeonSetOut() => m_listStepReward.Clear();

    void KeepForResult(PDItemBooty[] aBooty)
    {
        foreach (var booty in aBooty)
            if (m_listStepReward.Find(had => had.id == booty.id) is { } had)
                had.count += booty.count;
            else
                m_listStepReward.Add(booty);
    }

    CsDungeonReward[] StepRewards => [.. m_listStepReward.Select(CsDungeonReward.Of)];

    // Points: after the end, more experience is available for gems

    long m_lExp;

    void EndedWithPoints(
        bool bClear,
        int nPoint,
        long lExp,
        CsMoreExp more,
        CsGoldReward? gold = null,
        CsGoldReward? goldEachPoint = null,
        PDItemBooty? booty = null
    )
    {
        m_lExp = lExp;
        Ended(new(bClear)
        {
            Lines = [(Text("PUBLIC_DUNPOINT_4"), nPoint.ToString("#,##0"))],
            Rewards =
            [
                CsDungeonReward.Exp(lExp),
                CsDungeonReward.Gold((gold?.Value ?? 0) + (goldEachPoint?.Value ?? 0) * nPoint),
                .. booty == null ? [] : new[] { CsDungeonReward.Of(booty) },
            ],
            MoreExp = lExp > 0 && MyHero.CanLearn ? more : null,
        });
    }

    void ShowMoreExp(long lExp)
    {
        if (m_result == null)
            return;
        m_lExp += lExp;
        m_result = m_result with
        {
            MoreExp = null,
            Rewards = [CsDungeonReward.Exp(m_lExp), .. m_result.Rewards.Where(reward => reward.Place != "Exp")],
        };
        m_popupResult.Show(m_result, m_flDungeonExitDelayTime, OnClickExitDungeon);
    }
}
