namespace Mrvn;

// What a hero rides or has become.
public partial class CsHero
{
    public enum EnTransformationState { None, Mount, Cart, Tame, Flight, Monster }

    protected CsMount? m_csMount;
    protected CsMountObject? m_csMountObject;
    protected int m_nMountId;
    protected int m_nMountLevel;
    protected bool m_bRidingMount;
    protected CsCartObject? m_csCartObject;
    protected bool m_bCartAccelerate;
    protected EnTransformationState m_enTransformationState;
    protected CsTameMonster? m_csTameMonster;
    protected CsFlightObject? m_csFlightObject;
    protected bool m_bFlightAccelerate;
    protected float m_flOrgNavOffset;
    protected Routine? m_corTransformation;
    protected EnTransformationState m_enNextTransformationState;
    protected CsTransformationMonster? m_csTransformationMonster;
    protected int m_nTransformationMonsterSkillId;

    public CsCartObject? CartObject { get => m_csCartObject; set => m_csCartObject = value; }
    public bool FlightAccelerate { get => m_bFlightAccelerate; set => m_bFlightAccelerate = value; }
    public virtual bool IsRidingMount { get => m_bRidingMount; set => m_bRidingMount = value; }

    public EnTransformationState TransformationState => m_enTransformationState;
    public bool IsTransformationStateNone() => m_enTransformationState == EnTransformationState.None;
    public bool IsTransformationStateMount() => m_enTransformationState == EnTransformationState.Mount;
    public bool IsTransformationStateCart() => m_enTransformationState == EnTransformationState.Cart;
    public bool IsTransformationStateTame() => m_enTransformationState == EnTransformationState.Tame;
    public bool IsTransformationStateFlight() => m_enTransformationState == EnTransformationState.Flight;
    public bool IsTransformationStateMonster() => m_enTransformationState == EnTransformationState.Monster;

    /// <summary>Every change of form goes through here. With bSend the own hero tells the server that it gets off.</summary>
    public void ChangeTransformationState(EnTransformationState enNew, bool bSend, CsMonsterInfo? csMonsterInfo)
    {
        if (enNew == m_enTransformationState)
            return;
        Log.Info($"ChangeTransformationState  enNewTransformationState = {enNew} , {bSend}");
        GetOff(bSend);
        switch (enNew)
        {
            case EnTransformationState.None: ChangeState(EnState.Idle); break;
            case EnTransformationState.Mount: MountGetOn(); break;
            case EnTransformationState.Cart: CartGetOn(); break;
            case EnTransformationState.Tame: TameGetOn(); break;
            case EnTransformationState.Flight: FlightGetOn(); break;
            case EnTransformationState.Monster: TransformationMonsterGetOn(csMonsterInfo); break;
        }
    }

    void GetOff(bool bSend)
    {
        switch (m_enTransformationState)
        {
            case EnTransformationState.Mount: MountGetOff(bSend); break;
            case EnTransformationState.Cart: CartGetOff(bSend); break;
            case EnTransformationState.Tame: TameGetOff(); break;
            case EnTransformationState.Flight: FlightGetOff(); break;
            case EnTransformationState.Monster: TransformationMonsterGetOff(); break;
        }
    }

    // Each sets the state itself, some only after a while. There are no rides or other forms yet, so a hero stays on its feet.
    protected virtual void MountGetOn() { }
    protected virtual void MountGetOff(bool bSend) { }
    protected virtual void CartGetOn() { }
    protected virtual void CartGetOff(bool bSend) { }
    protected void TameGetOn() { }
    protected virtual void TameGetOff() { }
    protected virtual void FlightGetOn() { }
    protected virtual void FlightGetOff() { }
    protected virtual void TransformationMonsterGetOn(CsMonsterInfo? csMonsterInfo) { }
    protected virtual void TransformationMonsterGetOff() { }

    /// <summary>True if the form has taken the status, so that the hero's own model keeps its pose.</summary>
    protected bool CheckTransformationStatus(EnAnimStatus en)
    {
        var bTaken = m_enTransformationState switch
        {
            EnTransformationState.None => false,
            EnTransformationState.Monster => en <= EnAnimStatus.Interact,
            _ => en <= EnAnimStatus.Run,
        };
        if (bTaken)
            SetTransformationanimStatus(en);
        else if (IsTransformationStateMount() && en != EnAnimStatus.Riding)
        {
            Log.Info("#####     CheckTransformationStatus     重置吧     ");
            ChangeTransformationState(EnTransformationState.None, true, null);
        }
        return bTaken;
    }

    protected void SetTransformationanimStatus(EnAnimStatus en)
    {
        switch (m_enTransformationState)
        {
            case EnTransformationState.Mount when m_csMountObject != null:
                SetRidingStatus((int)en);
                m_csMountObject.ChangeState((int)en);
                break;
            case EnTransformationState.Cart when en is EnAnimStatus.Idle or EnAnimStatus.Run:
                ChangeCartState(en == EnAnimStatus.Idle ? EnCartState.Idle : m_bCartAccelerate ? EnCartState.Acceleration : EnCartState.Move);
                break;
            case EnTransformationState.Tame when m_csTameMonster != null: m_csTameMonster.ChangeState((int)en); break;
            case EnTransformationState.Flight when m_csFlightObject != null: m_csFlightObject.ChangeState((int)en); break;
            case EnTransformationState.Monster when m_csTransformationMonster != null: m_csTransformationMonster.ChangeState((int)en); break;
        }
    }

    void ChangeCartState(EnCartState enCartState)
    {
        if (m_csCartObject == null)
            return;
        SetRidingStatus((int)enCartState);
        m_csCartObject.ChangeState(enCartState);
    }

    void SetRidingStatus(int nStatus)
    {
        if (m_animator != null)
            m_animator.Set(c_strAnimRidingStatus, nStatus);
    }
}
