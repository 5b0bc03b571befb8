using System.Globalization;

namespace Mrvn;

/// <summary>
/// A dungeon object that the hero can use. It reports when the hero is near, plays its final animation and removes itself; the dungeon's
/// theme does the rest.
/// </summary>
public abstract class CsDungeonObject : Component, IInteractionObject, ITriggerEnter, ITriggerStay, ITriggerExit
{
    const string c_strAnimFinish = "finish";
    const float c_flFinishTime = 1.5f;
    const float c_flStayInterval = 0.5f;

    protected Animator? m_animator;
    protected CapsuleCollider? m_capsuleCollider;
    protected long m_lInstanceId;
    protected int m_nObjectId;
    readonly CsSimpleTimer m_timerTrigger = new();

    public long InstanceId => m_lInstanceId;
    public int ObjectId => m_nObjectId;

    /// <summary>Whether the player's hero could use it now.</summary>
    protected virtual bool IsOffered => true;

    public int GetSpecificId() => m_nObjectId;
    public long GetInstanceId() => m_lInstanceId;

    protected static CsDungeonManager Manager => CsDungeonManager.Instance;

    /// <param name="flRange">the distance from which it can be used</param>
    protected void SetUp(long lInstanceId, int nObjectId, Vector3 vtPos, float flRange, float flScale)
    {
        (m_animator, m_capsuleCollider) = (Node.Find<Animator>(), Find<CapsuleCollider>());
        (m_lInstanceId, m_nObjectId) = (lInstanceId, nObjectId);
        (Node.Tag, Node.Name, Node.LocalScale, Node.Position) = (
            "InteractionObject",
            lInstanceId.ToString(CultureInfo.InvariantCulture),
            new(flScale),
            vtPos
        );
        if (m_capsuleCollider != null)
            (m_capsuleCollider.Radius, m_capsuleCollider.IsTrigger) = (flRange, true);
        Arm(true);
        m_timerTrigger.Init(c_flStayInterval);
    }

    protected void Arm(bool bArmed)
    {
        if (m_capsuleCollider != null)
            m_capsuleCollider.Enabled = bArmed;
    }

    protected void Trigger(string strAnimation)
    {
        if (m_animator != null)
            m_animator.Trigger(strAnimation);
    }

    public void TriggerEnter(Collider other)
    {
        if (!CsBaseArea.IsMyHero(other))
            return;
        if (!IsOffered)
            ReleaseButton();
        else if (Manager.IsStateNone)
            Manager.DungeonObjectInteractionAble(true, m_nObjectId, m_lInstanceId);
    }

    // Until now, the button may have belonged to another object.
    public void TriggerStay(Collider other)
    {
        if (m_timerTrigger.CheckSetTimer())
            TriggerEnter(other);
    }

    public void TriggerExit(Collider other)
    {
        if (CsBaseArea.IsMyHero(other))
            ReleaseButton();
    }

    protected void ReleaseButton()
    {
        if (Manager.IsStateViewButton)
            Manager.DungeonObjectInteractionAble(false, m_nObjectId, m_lInstanceId);
    }

    protected void ResetSelection()
    {
        if (CsIngameData.Instance.TargetTransform == Node)
            CsIngameData.Instance.IngameManagement?.TartgetReset();
    }

    /// <summary>Called when the object has been used up.</summary>
    public void InteractionFinish()
    {
        Log.Info($"{((object)this).GetType().Name}.InteractionFinish()");
        Close();
        Node.Destroy(c_flFinishTime);
    }

    /// <summary>Makes the object unusable.</summary>
    protected void Close()
    {
        Arm(false);
        ReleaseButton();
        ResetSelection();
        if (m_animator != null)
            m_animator.Set(c_strAnimFinish, true); // a trigger would open a chest for one frame
    }

    protected override void Destroyed()
    {
        ResetSelection();
        ReleaseButton();
    }
}

/// <summary>In the ruins: a chest, or an object that lifts the curse that has transformed the hero.</summary>
public class CsRuinsReclaimObject : CsDungeonObject
{
    const float c_flMargin = 0.5f;

    public enum EnObjectType { None, Reward, Cancel }

    CsRuinsReclaimObjectArrange? m_csRuinsReclaimObjectArrange;
    CsRuinsReclaimStepWaveSkill? m_csRuinsReclaimStepWaveSkill;
    EnObjectType m_enObjectType;
    float m_flInteractionMaxRange;

    public CsRuinsReclaimObjectArrange? RuinsReclaimObjectArrange => m_csRuinsReclaimObjectArrange;
    public CsRuinsReclaimStepWaveSkill? RuinsReclaimStepWaveSkill => m_csRuinsReclaimStepWaveSkill;
    public float InteractionMaxRange => m_flInteractionMaxRange;

    /// <summary>Only the cursed have a curse to be freed from.</summary>
    protected override bool IsOffered =>
        m_enObjectType != EnObjectType.Cancel || CsMyPlayer.Is(hero => hero.IsTransformationStateMonster());

    public void RewardObjectInit(long lInatenceId, Vector3 vtPos, CsRuinsReclaimObjectArrange csRuinsReclaimObjectArrange)
    {
        (m_enObjectType, m_csRuinsReclaimObjectArrange) = (EnObjectType.Reward, csRuinsReclaimObjectArrange);
        m_flInteractionMaxRange = csRuinsReclaimObjectArrange.ObjectInteractionMaxRange - c_flMargin;
        SetUp(lInatenceId, 0, vtPos, m_flInteractionMaxRange, csRuinsReclaimObjectArrange.ObjectScale);
    }

    public void CancelObjectInit(long lInatenceId, Vector3 vtPos, CsRuinsReclaimStepWaveSkill csRuinsReclaimStepWaveSkill)
    {
        (m_enObjectType, m_csRuinsReclaimStepWaveSkill) = (EnObjectType.Cancel, csRuinsReclaimStepWaveSkill);
        m_flInteractionMaxRange = csRuinsReclaimStepWaveSkill.ObjectInteractionMaxRange - c_flMargin;
        SetUp(lInatenceId, 0, vtPos, m_flInteractionMaxRange, csRuinsReclaimStepWaveSkill.ObjectScale);
    }
}

/// <summary>In the war memory: an object that turns the hero into a monster for a while.</summary>
public class CsWarMemoryObject : CsDungeonObject
{
    const float c_flMargin = 0.5f;

    CsWarMemoryTransformationObject? m_csWarMemoryTransformationObject;
    float m_flInteractionMaxRange;

    public CsWarMemoryTransformationObject? WarMemoryTransformationObject => m_csWarMemoryTransformationObject;
    public float InteractionMaxRange => m_flInteractionMaxRange;

    /// <summary>Nobody can borrow a second body. The next wave may begin before the first one has to be given back.</summary>
    protected override bool IsOffered => !CsMyPlayer.Is(hero => hero.IsTransformationStateMonster());

    public void Init(long lInatenceId, Vector3 vtPos, CsWarMemoryTransformationObject csWarMemoryTransformationObject)
    {
        m_csWarMemoryTransformationObject = csWarMemoryTransformationObject;
        m_flInteractionMaxRange = csWarMemoryTransformationObject.ObjectInteractionMaxRange - c_flMargin;
        SetUp(
            lInatenceId,
            csWarMemoryTransformationObject.TransformationObjectId,
            vtPos,
            m_flInteractionMaxRange,
            csWarMemoryTransformationObject.ObjectScale
        );
    }
}
