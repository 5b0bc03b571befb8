/*
 * Turns a node into a trigger that asks the dungeon manager for a buff when the player's hero
 * enters it. One of the two Init overloads must run first: each stores the request for its kind of
 * dungeon in m_acquire and leaves the ids, the visible child and the trigger to SetUp. Entering
 * only makes the request; the box stays until Destroy is called.
 */
using System.Globalization;

namespace Mrvn;

/// <summary>A dungeon box with a buff for the first hero to reach it.</summary>
public class CsBuffBoxArea : CsBaseArea
{
    const float c_flBreakTime = 3;

    long m_lInstanceId;
    int m_nBuffBoxId;
    CapsuleCollider? m_capsuleCollider;
    Action? m_acquire;

    public long InstanceId => m_lInstanceId;
    public int BuffBoxId => m_nBuffBoxId;

    public void Init(long lInstanceId, CsProofOfValorBuffBox csProofOfValorBuffBox, CsProofOfValorBuffBoxArrange arrange)
    {
        Log.Info("CsBuffBoxArea.Init(CsProofOfValorBuffBox)");
        // Captures the typed box, so that EnterAction needn't know which dungeon it is in.
        m_acquire = () => CsDungeonManager.Instance.ProofOfValorBuffBoxAcquire(lInstanceId, csProofOfValorBuffBox);
        Node.Position = new(arrange.XPosition, arrange.YPosition, arrange.ZPosition);
        Node.Angles = new(0, arrange.YRotation, 0);
        SetUp(lInstanceId, csProofOfValorBuffBox.BuffBoxId, arrange.AcquisitionRange);
    }

    public void Init(long lInstanceId, CsInfiniteWarBuffBox csInfiniteWarBuffBox)
    {
        Log.Info("CsBuffBoxArea.Init(CsInfiniteWarBuffBox)");
        m_acquire = () => CsDungeonManager.Instance.InfiniteWarBuffBoxAcquire(lInstanceId, csInfiniteWarBuffBox);
        // There is no arrangement here, so the node keeps its position and angles, and the range
        // comes from the game data for all these boxes.
        SetUp(lInstanceId, csInfiniteWarBuffBox.BuffBoxId, CsGameData.Instance.InfiniteWar.BuffBoxAcquisitionRange);
    }

    void SetUp(long lInstanceId, int nBuffBoxId, float flRange)
    {
        (m_lInstanceId, m_nBuffBoxId) = (lInstanceId, nBuffBoxId);
        Node.Layer = IgnoreRaycast;
        // BoxName is made from m_nBuffBoxId, so the id has to be stored before this.
        ShowChild(BoxName, true);
        m_capsuleCollider = Get<CapsuleCollider>();
        // Half a unit inside the range, as in SetRange, which handles only spheres: a range of 3
        // gives a radius of 2.5.
        m_capsuleCollider.Radius = flRange - 0.5f;
        (m_capsuleCollider.IsTrigger, m_capsuleCollider.Enabled) = (true, true);
    }

    string BoxName => m_nBuffBoxId.ToString(CultureInfo.InvariantCulture);

    void ShowChild(string strName, bool bShow)
    {
        if (Node.Find(strName) is { } child)
            child.Active = bShow;
    }

    protected override void EnterAction()
    {
        // A box can appear where a hero has died, and can briefly outlast the dungeon run.
        if (!CsIngameData.Instance.MyHeroDead && CsDungeonKind.Now is { HasBuffBoxes: true })
            m_acquire?.Invoke();
    }

    /// <summary>Called when the box has been taken or is removed.</summary>
    public void Destroy()
    {
        // The trigger goes first, so that the hero can't enter the box again during the 3 seconds
        // in which it breaks.
        if (m_capsuleCollider != null)
            (m_capsuleCollider.Enabled, m_capsuleCollider.IsTrigger) = (false, false);
        ShowChild(BoxName, false);
        ShowChild("Destroy", true);
        Node.Destroy(c_flBreakTime);
    }
}
