using ClientCommon;
using ClientCommon.Shapes;

namespace Mrvn;

// Blessings that last a while, bought inside: in Zivezo's room, in the tomb and on the ship. There is one at a time.
// The menu bar reads how long it lasts, so nobody has to hear the events of the three kinds.
public partial class CsDungeonManager
{
    /// <summary>Of the last request.</summary>
    [As(null)] int m_nBuffId;

    /// <summary>How long the hero is blessed, on the real-time clock; 0 if it isn't.</summary>
    [OfRun] float m_flMoneyBuffEnd;

    public bool IsBlessed => m_flMoneyBuffEnd > Time.Real;

    void ActivateMoneyBuff(CommandBody body, int nBuffId)
    {
        if (Command(body))
            m_nBuffId = nBuffId;
    }

    void MoneyBuffActivated(bool bDone, IBlessing blessing, Delegate? tell)
    {
        if (!bDone)
            return;
        (MyHero.MaxHp, MyHero.Gold, MyHero.OwnDia, MyHero.UnOwnDia) = (blessing.maxHP, blessing.gold, blessing.ownDia, blessing.unOwnDia);
        MyHero.UpdateBattlePower(false);
        CsBuffDebuffManager.Instance.SetMoneyBuff(m_nBuffId);
        m_flMoneyBuffEnd = Time.Real + (CsGameData.Instance.GetMoneyBuff(m_nBuffId)?.Lifetime ?? 0);
        tell?.Invoke();
    }

    void MoneyBuffEnded(int nMaxHp, int nHp, Delegate? tell)
    {
        MyHero.MaxHp = nMaxHp;
        MyHero.Hp = nHp;
        MyHero.UpdateBattlePower(false);
        CsBuffDebuffManager.Instance.ResetDungeonBuffDebuffAttrFactor();
        m_flMoneyBuffEnd = 0;
        tell?.Invoke();
    }
}
