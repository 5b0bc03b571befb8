namespace Mrvn;

/// <summary>Base of every theme. Alone it does nothing, and so stands for a hero that the player leads.</summary>
public class CsPlayTheme : IAutoPlay
{
    /// <summary>Type keys count the sub types below the type.</summary>
    const int c_nSubTypes = 1000;

    /// <summary>Most themes look around this often.</summary>
    protected const float c_flInterval = 0.2f;

    /// <summary>Acts while the hero moves, too.</summary>
    protected bool m_bUpdateOnMove;
    protected CsMyPlayer? m_csPlayer;
    protected CsMyHeroInfo? m_csMyHeroInfo;
    protected readonly CsSimpleTimer m_timer = new(0);

    public CsMyPlayer? Player => m_csPlayer;

    /// <summary>The hero is busy with this theme.</summary>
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

    /// <summary>The hero is in a new place. Whatever is listened to from here on ends in <see cref="Uninit"/>.</summary>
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

    /// <summary>Runs steps that end with the hero.</summary>
    protected Routine RunOnPlayer(IEnumerator<Wait> steps) => (m_csPlayer!.Find<Steps>() is var runner && runner != null ? runner : m_csPlayer.Node.Add<Steps>()).Begin(steps);

    sealed class Steps : Component
    {
        public Routine Begin(IEnumerator<Wait> steps) => Run(steps);
    }
}
