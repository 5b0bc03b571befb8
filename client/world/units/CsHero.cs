using ClientCommon;

namespace Mrvn;

/// <summary>
/// Base of every hero in the world: the player's, those of other players, and the arena's clones. It tracks what a hero does (<see
/// cref="EnState"/>) and what the hero is riding or has turned into (<see cref="EnTransformationState"/>), and animates the model
/// accordingly.
/// </summary>
public abstract partial class CsHero : CsMoveUnit
{
    protected const float c_flStopRange = 0.3f;

    /// <summary>In degrees per second.</summary>
    protected const float c_flAttackRotationSpeed = 720;

    protected CapsuleCollider? m_capsuleCollider;
    protected SoundSource? m_audioSource;
    protected SoundSource? m_audioSourceParent;
    protected CsEquipment? m_csEquipment;
    protected Vector3 m_vtPrevPos;
    protected Vector3 m_vtSkillMovePos;
    protected Vector3 m_vtTargetPos;
    protected Guid m_guidPlaceInstanceId;
    protected CsMyHeroInfo? m_csMyHeroInfo;
    protected CsHeroBase? m_csHeroBase;
    protected CsHeroCustomData? m_csHeroCustomData;
    protected int m_nCreatureId;
    protected CsCreatureObject? m_csCreatureObject;
    protected bool m_bDistortion;
    protected Node? m_goWing;
    protected float m_flRotationY;
    protected bool m_bView = true;
    protected bool m_bSafeMode;
    protected Rect? m_rtfHUD;
    protected Node? m_trPivotHUD;
    protected float m_flHeroHeightOffset;
    protected int m_nMoveStopWaitCount;
    protected bool m_bInvincibility;
    protected bool m_bBattleMode;

    public Guid PlaceInstanceId { get => m_guidPlaceInstanceId; set => m_guidPlaceInstanceId = value; }
    public bool BattleMode { get => m_bBattleMode; set => m_bBattleMode = value; }
    public bool Distortion { get => m_bDistortion; set => m_bDistortion = value; }
    public bool View { get => m_bView; set => m_bView = value; }
    public Vector3 TargetPos => m_vtTargetPos;
    public Agent? MyHeroNavMeshAgent { get => m_navMeshAgent; set => m_navMeshAgent = value; }
    public Node? HeroPivot => m_trPivotHUD;

    public virtual bool IsMyHero => false;
    public virtual Guid HeroId => m_csHeroBase!.HeroId;
    public virtual CsJob? Job => m_csHeroBase!.Job;
    public virtual int NationId => m_csHeroBase!.Nation?.NationId ?? 0;
    public virtual int Rank => m_csHeroBase!.RankNo;

    /// <summary>1 to 4: Gaia, Asura, Deva, Witch. An advanced job counts as the job it is based on.</summary>
    public int BaseJobId => Job is { } job ? job.ParentJobId == 0 ? job.JobId : job.ParentJobId : 0;

    protected override void Created()
    {
        m_trPivotHUD = FindHudPivot();
        m_csMyHeroInfo = CsGameData.Instance.MyHeroInfo;
        m_navMeshAgent = Find<Agent>();
        m_animator = Find<Animator>();
        m_capsuleCollider = Find<CapsuleCollider>();
        m_csEquipment = Find<CsEquipment>();
        if (Node.Find("pos_top") is { } top)
            Height = top.LocalPosition.Y;
        FitCollider();
        m_flHeroHeightOffset = Height - (m_trPivotHUD == null ? 0 : m_trPivotHUD.LocalPosition.Y);
        m_audioSource = Find<SoundSource>();
        m_audioSourceParent = Node.Parent == null ? null : Node.Parent.Find<SoundSource>();
    }

    protected override void Started()
    {
        StartJob();
        if (m_trPivotHUD == null)
            Log.Info("##########################    m_trPivotHUD == null       gameObject.name = " + Node.Name);
        HearAnimator();
    }

    protected virtual void OnEventAnimCameraActionStart() { }
    protected virtual void OnEventAnimCameraActionEnd() { }

    protected override void AfterUpdate() => HUDUpdatePos();

    protected override void Destroyed()
    {
        if (m_bApplicationQuit)
            return;
        if (m_rtfHUD != null)
            CsGameEventToUI.Instance.OnEventDeleteHeroHUD(HeroId);
        m_rtfHUD = null;
        RemoveCreature();
        if (m_csTransformationMonster != null)
            m_csTransformationMonster.Node.Destroy(); // he may not be in its shape yet
        base.Destroyed();
    }

    /// <summary>The bone that the name plate follows. Jobs whose skeleton uses another name override this.</summary>
    protected virtual Node? FindHudPivot() => Node.Find("Bip001") is { } pivot ? pivot : Node.Find("Bip01");

    /// <summary>A staged scene is shown without the hero, so it mustn't show his name either.</summary>
    protected virtual bool IsOutOfPicture => false;

    protected void HUDUpdatePos()
    {
        var camera = CsIngameData.Instance.InGameCamera;
        if (camera == null || m_rtfHUD == null || m_trPivotHUD == null)
            return;
        var bHidden = camera.IsAcceleartionCameraPlay() || camera.IsActionCameraPlay() || camera.IsClearCameraPlay() || camera.FirstEnter
            || !CsIngameData.Instance.ActiveScene || IsOutOfPicture;
        m_rtfHUD.Node.Active = !bHidden;
        if (bHidden)
            return;
        var vtPos = Node.Position;
        var bStands = Height + 0.2f > m_trPivotHUD.LocalPosition.Y + m_flHeroHeightOffset;
        m_rtfHUD.Node.Position = vtPos with { Y = bStands ? vtPos.Y + PlateHeight : m_trPivotHUD.Position.Y + 1.3f };
        m_rtfHUD.Node.LocalScale = new((Vector3.Distance(camera.Node.Position, vtPos) - 10) / 25 + 0.6f);
    }
}
