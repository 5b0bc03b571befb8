namespace Mrvn;

// What a hero is riding or has turned into.
public partial class CsHero
{
    public enum EnTransformationState { None, Mount, Cart, Tame, Flight, Monster }

    protected EnTransformationState m_enTransformationState;

    /// <summary>Runs while the hero is taming, taking off, landing or turning into a monster.</summary>
    protected Routine? m_corTransformation;

    /// <summary>The form requested last in the meantime. It is applied when the current change has ended.</summary>
    protected EnTransformationState? m_enNextTransformationState;
    CsMonsterInfo? m_csNextMonsterInfo;
    bool m_bNextSend;

    /// <summary>How much higher the hero's name is displayed.</summary>
    float m_flRaised;

    public EnTransformationState TransformationState => m_enTransformationState;
    public bool IsTransformationStateNone() => m_enTransformationState == EnTransformationState.None;
    public bool IsTransformationStateMount() => m_enTransformationState == EnTransformationState.Mount;
    public bool IsTransformationStateCart() => m_enTransformationState == EnTransformationState.Cart;
    public bool IsTransformationStateTame() => m_enTransformationState == EnTransformationState.Tame;
    public bool IsTransformationStateFlight() => m_enTransformationState == EnTransformationState.Flight;
    public bool IsTransformationStateMonster() => m_enTransformationState == EnTransformationState.Monster;

    protected bool IsTransforming => m_corTransformation is { IsDone: false };

    /// <summary>Every change of form goes through here. With bSend, the player's hero tells the server about getting off.</summary>
    public void ChangeTransformationState(EnTransformationState enNew, bool bSend, CsMonsterInfo? csMonsterInfo)
    {
        if (IsTransforming)
        {
            if (enNew == EnTransformationState.None && IsTransformationStateMonster())
                ShowEndOfForm();
            Postpone(enNew, bSend, csMonsterInfo);
            return;
        }
        if (enNew == m_enTransformationState)
        {
            if (enNew == EnTransformationState.None && bSend)
                StayOnFoot();
            return;
        }
        Log.Info($"ChangeTransformationState  enNewTransformationState = {enNew} , {bSend}");
        GetOff(bSend);
        if (!IsTransforming)
            GetOn(enNew, csMonsterInfo);
        else if (enNew != EnTransformationState.None || m_enNextTransformationState == null)
            Postpone(enNew, bSend, csMonsterInfo); // the eagle has to land first
    }

    /// <summary>The hero needs to be on foot for what follows, and already is.</summary>
    protected virtual void StayOnFoot() { }

    void GetOn(EnTransformationState enNew, CsMonsterInfo? csMonsterInfo)
    {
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

    void Postpone(EnTransformationState enNew, bool bSend, CsMonsterInfo? csMonsterInfo) =>
        (m_enNextTransformationState, m_bNextSend, m_csNextMonsterInfo) = (enNew, bSend, csMonsterInfo);

    /// <summary>The last step of every change that takes a while.</summary>
    void EndTransforming()
    {
        m_corTransformation = null;
        if (m_enNextTransformationState is not { } enNext)
            return;
        if (IsTransformationStateFlight() && enNext is not (EnTransformationState.None or EnTransformationState.Flight))
            return; // the hero has just taken off, and gets on his mount after the flight
        m_enNextTransformationState = null;
        ChangeTransformationState(enNext, m_bNextSend, m_csNextMonsterInfo);
    }

    // Helpers for all forms

    /// <summary>Attaches the hero's hips to the seat. The hero's position doesn't change.</summary>
    protected void Sit(Node? trRide)
    {
        if (Find<Figure>() is { } figure)
            figure.Seat = CsForms.SeatOf(trRide);
    }

    /// <summary>
    /// Puts what carries or replaces the hero's body on the ground. The hero's own node is higher or lower, depending on his legs.
    /// </summary>
    void PutOnGround(Node trForm)
    {
        var flLift = m_csHeroCustomData == null ? 0 : CsEquipment.LiftOf(m_csHeroCustomData.CustomBodyLegsLength);
        trForm.Position = Node.Position - Vector3.UnitY * flLift;
    }

    /// <summary>On a slow machine, the shape of an animal or monster may take a moment to build.</summary>
    static Wait UntilDrawable(Component? form) => Wait.Until(() => form == null || form.Find<Figure>()?.Prepare() != false);

    /// <summary>Displays the name above the head of the form that hides the hero's body.</summary>
    void RiseAbove(Node trForm)
    {
        const float c_flAboveHead = .6f;
        if (trForm.Find<Figure>() is { } body)
            Rise(Math.Max(0, body.Height + c_flAboveHead - Height));
    }

    void Rise(float flHeight)
    {
        const float c_flHighEnough = 2.5f;
        if (Height >= c_flHighEnough || m_flRaised != 0)
            return;
        m_flRaised = flHeight;
        Height += flHeight;
        FitCollider();
    }

    void Sink()
    {
        Height -= m_flRaised;
        m_flRaised = 0;
        FitCollider();
    }

    /// <summary>
    /// Fits the area that can be tapped: the hero from feet to head, and for other heroes also the mount. The ground around the player's
    /// own mount must stay tappable.
    /// </summary>
    void FitCollider()
    {
        const float c_flAnimal = 1;
        if (m_capsuleCollider != null)
            (m_capsuleCollider.Height, m_capsuleCollider.Center, m_capsuleCollider.CoreRadius) = (
                Height,
                Vector3.UnitY * (Height / 2),
                m_flRaised > 0 && !IsMyHero ? c_flAnimal : 0
            );
    }

    /// <summary>Hides the hero's own body while another form replaces it.</summary>
    void HideBody()
    {
        if (m_csEquipment != null)
            m_csEquipment.HideEquipments();
        if (m_goShadow != null)
            m_goShadow.Destroy();
        m_goShadow = null;
    }

    void PlayFormEffect(string strEffect, float flSeconds, float flAbove = 0)
    {
        var pool = CsEffectPoolManager.Instance;
        if (pool != null)
            pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.None, Node, Node.Position + Vector3.UnitY * flAbove, strEffect, flSeconds);
    }

    /// <summary>When leaving a form, the hero steps forward, but not through walls.</summary>
    void StepOut()
    {
        if (Dead)
        {
            ChangeState(EnState.Dead);
            return;
        }
        Navigation.Raycast(Node.Position, Node.Position + Flat(Node.Forward), out var vtEnd);
        Node.Position = vtEnd;
        ChangeState(EnState.Idle);
    }

    /// <summary>Returns true if the form handles the status, so that the hero's own model keeps its pose.</summary>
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
                m_csMountObject.ChangeState((EnMountState)en);
                break;
            case EnTransformationState.Cart when en is EnAnimStatus.Idle or EnAnimStatus.Run:
                ChangeCartState(
                    en == EnAnimStatus.Idle ? EnCartState.Idle
                    : m_bCartAccelerate ? EnCartState.Acceleration
                    : EnCartState.Move
                );
                break;
            case EnTransformationState.Tame when m_csTameMonster != null: m_csTameMonster.ChangeState((int)en); break;
            case EnTransformationState.Flight when m_csFlightObject != null: m_csFlightObject.ChangeState((EnFlightState)en); break;
            case EnTransformationState.Monster when m_csTransformationMonster != null:
                m_csTransformationMonster.ChangeState((int)en);
                break;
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
