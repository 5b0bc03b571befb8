namespace Mrvn;

// Mounts and carts, which the hero gets on without delay.
public partial class CsHero
{
    protected CsMount? m_csMount;
    protected CsMountObject? m_csMountObject;
    protected int m_nMountId;
    protected int m_nMountLevel;
    protected bool m_bRidingMount;
    protected CsCartObject? m_csCartObject;
    protected bool m_bCartAccelerate;

    public CsCartObject? CartObject { get => m_csCartObject; set => m_csCartObject = value; }
    public virtual bool IsRidingMount { get => m_bRidingMount; set => m_bRidingMount = value; }

    void LogForm(string strWhat) => Log.Info($"{strWhat}  m_corTransformation = {m_corTransformation}");

    /// <summary>What the hero is riding or has turned into.</summary>
    public Component? Form => m_enTransformationState switch
    {
        EnTransformationState.Mount => m_csMountObject,
        EnTransformationState.Cart => m_csCartObject,
        EnTransformationState.Tame => m_csTameMonster,
        EnTransformationState.Flight => m_csFlightObject,
        EnTransformationState.Monster => m_csTransformationMonster,
        _ => null,
    };

    /// <summary>The part of the form that is hidden with the hero. A cart can still be attacked, and has the name plate.</summary>
    Node? FormLook =>
        IsTransformationStateCart() && m_csCartObject != null ? m_csCartObject.RidindCart
        : Form == null ? null
        : Form.Node;

    /// <summary>Shows both the hero and the form again. The hero's own body stays hidden while he is a monster.</summary>
    protected void ShowForm()
    {
        var trLook = FormLook;
        if (trLook == null)
            return;
        trLook.Active = true;
        if (IsTransformationStateMonster())
            HideBody();
    }

    /// <summary>Hides the hero and whatever the hero is riding or has turned into.</summary>
    protected void HideLooks()
    {
        var trLook = FormLook;
        if (trLook != null)
            trLook.Active = false;
        HideBody();
    }

    /// <summary>The height of the name plate. Sitting raises the hero by a metre, but the head by only half of that.</summary>
    public float PlateHeight => IsTransformationStateMount() || IsTransformationStateCart() ? Height - 0.5f : Height;

    /// <summary>A skill that was ordered or is in progress can't be finished on a mount or in another form.</summary>
    protected virtual void BreakOffSkill() { }

    // Mounts

    protected virtual void MountGetOn()
    {
        LogForm("#####     MountGetOn()      ");
        BreakOffSkill();
        var enStatus = GetAnimStatus();
        SetAnimStatus(EnAnimStatus.Riding);
        CreateMount(m_nMountId, m_nMountLevel);
        if (m_csMount == null || m_csMountObject == null)
        {
            ChangeState(EnState.Idle);
            return;
        }
        Rise(1);
        m_enTransformationState = EnTransformationState.Mount;
        Saddle(enStatus);
    }

    void Saddle(EnAnimStatus enStatus)
    {
        m_csMountObject!.Node.Active = true;
        SetTransformationanimStatus(enStatus);
        m_csMountObject.Init(m_csMount!, Node, (EnJob)BaseJobId);
        PutOnGround(m_csMountObject.Node);
        m_csMountObject.Node.SetLayerBelow(Node.Layer); // visible from as far away as its rider
        Sit(m_csMountObject.Node);
    }

    protected virtual void MountGetOff(bool bSend)
    {
        LogForm("MountGetOff() ");
        Sink();
        m_enTransformationState = EnTransformationState.None;
        Sit(null);
        SetAnimStatus(IsStateKindOfMove() ? EnAnimStatus.Run : EnAnimStatus.Idle);
        DestroyMount();
    }

    void DestroyMount()
    {
        if (m_csMountObject != null)
            m_csMountObject.Node.Destroy();
        m_csMountObject = null;
    }

    /// <summary>Creates the mount unless it already exists.</summary>
    protected void CreateMount(int nMountId, int nMountLevel)
    {
        Log.Info($"#####     CreateMount     nMountId = {nMountId} // nMountLevel = {nMountLevel}");
        m_csMount = CsGameData.Instance.GetMount(nMountId);
        var nQuality = CsGameData.Instance.GetMountLevelMaster(nMountLevel)?.MountQualityMaster?.Quality ?? 0;
        if (m_csMount?.GetMountQuality(nQuality)?.TemplateName is not { Length: > 0 } strModel)
            return;
        if (m_csMountObject != null && m_csMountObject.Node.Name == strModel)
            return;
        DestroyMount();
        if (CsIngameData.Instance.LoadAsset<Template>("Prefab/MountObject/" + strModel) is not { } template)
            return;
        var go = template.Create(Node, strModel);
        m_csMountObject = go.Add<CsMountObject>();
        go.Active = false;
    }

    /// <summary>Replaces the mount after its look or kind has changed.</summary>
    protected virtual void ChangeMount()
    {
        if (!IsTransformationStateMount())
            return;
        var old = m_csMountObject;
        CreateMount(m_nMountId, m_nMountLevel);
        if (m_csMountObject == null)
            ChangeTransformationState(EnTransformationState.None, true, null);
        else if (m_csMountObject != old)
            Saddle(IsStateKindOfMove() ? EnAnimStatus.Run : EnAnimStatus.Idle);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    // Carts

    protected virtual void CartGetOn()
    {
        LogForm("1. Hero.CartGetOn()");
        if (m_csCartObject == null)
            return;
        BreakOffSkill();
        SetAnimStatus(EnAnimStatus.Riding);
        m_enTransformationState = EnTransformationState.Cart;
        Rise(1);
        EnableCollider(false);
        m_csCartObject.ChangeRiding(true);
        SetTransformationanimStatus(EnAnimStatus.Idle);
        m_csCartObject.Node.Rotation = Node.Rotation;
        PutOnGround(m_csCartObject.Node);
        m_csCartObject.Node.SetParent(Node, keepWorldPose: true);
        Sit(m_csCartObject.RidindCart);
        ChangeState(EnState.Idle);
        ChangeCartSpeed(m_csCartObject.CartInstance is { isHighSpeed: true }); // it may have just come through a gate, or into view
    }

    protected virtual void CartGetOff(bool bSend)
    {
        LogForm("Hero.CartGetOff()");
        m_bCartAccelerate = false;
        ChangeState(EnState.Idle);
        Sink();
        EnableCollider(true);
        m_enTransformationState = EnTransformationState.None;
        Sit(null);
        if (m_csCartObject != null)
            m_csCartObject.Node.SetParent(Node.Parent, keepWorldPose: true);
        ChangeState(EnState.Idle);
        if (m_csCartObject != null)
            m_csCartObject.ChangeRiding(false);
    }

    void EnableCollider(bool bOn)
    {
        if (m_capsuleCollider != null)
            m_capsuleCollider.Enabled = bOn;
    }
}
