/*
 * Ties a hit bar to one monster through the id in its node's name and shows it for a moment. Init
 * and matching hits both lead to ViewSliderMonsterHp, which replaces the running routine with a
 * new one. Before Init is called, hits are ignored except in the story dungeon.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>Shows a monster's hit points on its plate for a while after each hit.</summary>
public class CsDungeonMonsterHUD : Component
{
    Node m_trSliderMonsterHp;
    Routine? m_iEnumerator;
    bool m_bViewSliderMonsterHp;
    long m_lInstanceId;

    protected override void Created()
    {
        m_trSliderMonsterHp = Get<Node>("SliderMonsterHp");
        // The plate's name is the id of its monster.
        long.TryParse(Node.Name, out m_lInstanceId);
        CsMrvnSession.Instance.EventEvtMonsterHit += OnEventEvtMonsterHit;
    }

    protected override void Destroyed() => CsMrvnSession.Instance.EventEvtMonsterHit -= OnEventEvtMonsterHit;

    public void Init(int nHp)
    {
        m_bViewSliderMonsterHp = true;
        ViewSliderMonsterHp(nHp);
    }

    void OnEventEvtMonsterHit(SEBMonsterHitEventBody eventBody)
    {
        if (
            eventBody.monsterInstanceId == m_lInstanceId
            && (m_bViewSliderMonsterHp || CsUIData.Instance.DungeonInNow == EnDungeon.StoryDungeon)
        )
            ViewSliderMonsterHp(eventBody.hitResult.hp);
    }

    void ViewSliderMonsterHp(int nHp)
    {
        // The earlier routine must be stopped, or its pending hide would cut this new showing
        // short.
        m_iEnumerator?.Stop();
        m_iEnumerator = Run(UpdateMonsterHUD(nHp));
    }

    IEnumerator<Wait> UpdateMonsterHUD(int nHp)
    {
        m_trSliderMonsterHp.Active = true;
        // At 0 hit points the bar stays for 1 second, otherwise for 3.
        yield return Wait.Seconds(nHp == 0 ? 1 : 3);
        m_trSliderMonsterHp.Active = false;
    }
}
