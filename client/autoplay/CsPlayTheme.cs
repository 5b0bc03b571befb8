namespace Mrvn;

/// <summary>Base of all themes. On its own it does nothing, so a plain instance stands for a hero controlled by the player.</summary>
public class CsPlayTheme : IAutoPlay
{
    /// <summary>A type key is the type times this, plus the subtype.</summary>
    const int c_nSubTypes = 1000;

    /// <summary>Update interval of most themes, in seconds.</summary>
    protected const float c_flInterval = 0.2f;

    /// <summary>Also updates while the hero is moving.</summary>
    protected bool m_bUpdateOnMove;
    protected CsMyPlayer? m_csPlayer;
    protected CsMyHeroInfo? m_csMyHeroInfo;
    protected readonly CsSimpleTimer m_timer = new(0);

    public CsMyPlayer? Player => m_csPlayer;

    /// <summary>The player talks to somebody or looks at what they have to offer. The hero doesn't walk away meanwhile.</summary>
    protected static bool IsWithSomebody => CsPanelToast.IsTalking || Popup.IsOpenHere;

    /// <summary>A conversation waits until the player has closed the open page or the chat, or answered a question.</summary>
    protected static void TellWhyHeWaits() =>
        CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, CsConfiguration.Instance.GetString("A12_TXT_WAITS"));

    /// <summary>The hero is currently running this theme.</summary>
    public bool IsThisAutoPlaying => m_csPlayer != null && ReferenceEquals(m_csPlayer.AutoPlay, this);

    public void Start() => StartAutoPlay();
    public void Stop(bool bNotify) => StopAutoPlay(bNotify);

    public void Update(bool bMoveState)
    {
        if (m_csPlayer == null || m_csPlayer.Dead || !CsIngameData.Instance.ActiveScene || (bMoveState && !m_bUpdateOnMove))
            return;
        if (m_timer.CheckSetTimer())
            UpdateAutoPlay();
    }

    public int GetTypeKey() => MakeTypeKey((EnAutoMode)GetType(), GetTypeSub());

    public static int MakeTypeKey(EnAutoMode enType, int nSubType) => nSubType + (int)enType * c_nSubTypes;

    /// <summary>The hero has entered a new place. Event handlers added here are removed in <see cref="Uninit"/>.</summary>
    public virtual void Init(CsMyPlayer csPlayer) => (m_csPlayer, m_csMyHeroInfo) = (csPlayer, CsGameData.Instance.MyHeroInfo);

    public virtual void Uninit() => (m_csPlayer, m_csMyHeroInfo) = (null, null);

    protected virtual void StartAutoPlay() => m_timer.ResetTimer();
    protected virtual void StopAutoPlay(bool bNotify) { }
    protected virtual void UpdateAutoPlay() { }

    public new virtual int GetType() => (int)EnAutoMode.None;
    public virtual int GetTypeSub() => 0;
    public virtual bool IsSavable() => false;
    public virtual bool IsRequiredLoakAtTarget() => false;
    public virtual float GetTargetRange() => 20;
    public virtual void ArrivalMoveToPos() { }
    public virtual void StateChangedToIdle() { }
    public virtual void EnterPortal(int nPortalId) { }

    public override string ToString() => base.GetType().Name;

    /// <summary>Runs a routine that ends when the hero is destroyed.</summary>
    protected Routine RunOnPlayer(IEnumerator<Wait> steps) =>
        (m_csPlayer!.Find<Steps>() is var runner && runner != null ? runner : m_csPlayer.Node.Add<Steps>()).Begin(steps);

    sealed class Steps : Component
    {
        public Routine Begin(IEnumerator<Wait> steps) => Run(steps);
    }
}
