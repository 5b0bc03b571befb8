using ClientCommon;
using ClientCommon.Shapes;

namespace Mrvn;

// Temporary blessings that are bought inside: in Zivezo's room, in the tomb and on the ship. Only one can be active. The menu bar reads the
// remaining time, so nothing has to listen to the events of the three kinds.
public partial class CsDungeonManager
{
    /// <summary>From the last request.</summary>
    [As(null)] int m_nBuffId;

    /// <summary>When the blessing ends, on the real-time clock; 0 if there is none.</summary>
    [OfRun] float m_flMoneyBuffEnd;

    public bool IsBlessed => m_flMoneyBuffEnd > Time.Real;

    void ActivateMoneyBuff(CommandBody body, int nBuffId) => Command(body, () => m_nBuffId = nBuffId);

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
