using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// What the hero is asked to ride, the distortion that hides it from other heroes, and emptying a dazed monster's pockets.
public partial class CsMyPlayer
{
    bool m_bGroggyMonsterItemSteal;

    /// <summary>The hero has got on a cart or off it.</summary>
    public event Delegate? EventChangeCartRiding;
    void OnChangeCartRiding() => EventChangeCartRiding?.Invoke();

    /// <summary>Goes along to the next place.</summary>
    public override bool IsRidingMount { get => m_csMyHeroInfo!.IsRiding; set => m_csMyHeroInfo!.IsRiding = m_bRidingMount = value; }

    void OnEventMountGetOn()
    {
        ResetBattleMode();
        ChangeTransformationState(EnTransformationState.Mount, false, null);
    }

    void OnEventMountGetOff() => ChangeTransformationState(EnTransformationState.None, true, null);

    void OnEventHeroMountEquipped(CsHeroMount csHeroMount)
    {
        (m_nMountId, m_nMountLevel) = (csHeroMount.Mount.MountId, csHeroMount.Level);
        if (IsTransformationStateMount())
            ChangeTransformationState(EnTransformationState.Mount, false, null);
    }

    public void NetEventHeroMountGetOff()
    {
        Log.Info("MyHero.NetEventHeroMountGetOff()");
        ChangeTransformationState(EnTransformationState.None, false, null);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    static void SendMountGetOff()
    {
        Log.Info("CsMyPlayer.SendMountGetOff()");
        ToUI.OnEventMountGetOff();
        Tell(ClientEventName.MountGetOff, new CEBMountGetOffEventBody());
    }

    /// <summary>Called on each frame of a long way. There are no mounts to sit on yet, so the hero walks.</summary>
    static void AutoRidingStart() { }

    protected override void CartGetOn()
    {
        base.CartGetOn();
        OnChangeCartRiding();
    }

    protected override void CartGetOff(bool bSend)
    {
        if (bSend)
            CsCartManager.Instance.SendCartGetOff();
        base.CartGetOff(bSend);
        OnChangeCartRiding();
    }

    // Distortion

    public void NetEventDistortionStart()
    {
        Log.Info($"NetEventHeroDistortionStart        m_bDistortion = {m_bDistortion}");
        m_bDistortion = true;
        CreateMyHeroHUD();
    }

    public void NetEventDistortionFinish()
    {
        Log.Info($"NetEventDistortionFinish          m_bDistortion  = {m_bDistortion}");
        m_bDistortion = false;
        CreateMyHeroHUD();
    }

    static void SendDistortionCancel()
    {
        Log.Info("CsMyPlayer.SendDistortionCancel()");
        CsMrvnSession.Instance.Send(ClientCommandName.DistortionCancel, new DistortionCancelCommandBody(), true, false);
    }

    // The pockets of a dazed monster

    void OnEventGroggyMonsterItemStealStart()
    {
        ResetBattleMode();
        var monster = World.TameMonster;
        if (!m_csSkillStatus.IsStatusNo || monster == null)
            return;
        LookAtPosition(monster.Node.Position);
        ChangeState(EnState.ItemSteal);
        Log.Info("CsMyPlayer.SendGroggyMonsterItemStealStart()");
        CsMrvnSession.Instance.Send(
            ClientCommandName.GroggyMonsterItemStealStart, new GroggyMonsterItemStealStartCommandBody { targetMonsterInstanceId = monster.InstanceId }, true, false);
    }

    public void NetGroggyMonsterItemStealStart(bool bSuccess)
    {
        Log.Info($"NetGroggyMonsterItemStealStart    bSuccess = {bSuccess}");
        ResetBattleMode();
        m_bGroggyMonsterItemSteal |= bSuccess;
        if (bSuccess && m_enState != EnState.ItemSteal)
            ChangeState(EnState.ItemSteal);
        else if (!bSuccess && !Dead)
            ChangeState(EnState.Idle);
    }

    public void NetGroggyMonsterItemStealFinished()
    {
        Log.Info("NetGroggyMonsterItemStealFinished");
        m_bGroggyMonsterItemSteal = false;
        ChangeState(EnState.Idle);
    }
}
