/*
 * Builds an NPC from one of four kinds of data record and runs it until it is destroyed. An Init
 * method stores its record, lets SetUp place the node and configure collider and agent, and then
 * hands the plate from the UI to Take, which hides it. From then on AfterUpdate checks whether the
 * hero has gone, varies the idle animation and moves the plate. Destroyed undoes the
 * registrations, and takes a zero m_nNpcId to mean that SetUp never ran.
 */
using System.Globalization;

namespace Mrvn;

/// <summary>
/// An NPC that can be talked to. When the player's hero comes near, the talk button appears, or the button of the quest whose target this
/// is.
/// </summary>
public partial class CsNpc : CsMoveUnit, INpcObjectInfo, ITriggerEnter, ITriggerExit
{
    public enum EnState { Idle, Talk }
    public enum EnAnimStatus { Idle01, Idle02, Talk }

    const string c_strAnimStatus = "status";
    const string c_strAnimTalk = "talk";
    const float c_flHUDDistance = 34.5f;

    /// <summary>These react to being spoken to in their own way.</summary>
    static readonly string[] s_astrSilent = ["7020", "7021", "8000", "8001", "8002"];

    /// <summary>
    /// Set by InitNpc alone. For the other three kinds it stays null, which turns off idle
    /// variation, IsSilent and OnEventUpdateState.
    /// </summary>
    CsNpcInfo? m_csNpcInfo;
    CsUndergroundMazeNpc? m_csUndergroundMazeNpc;
    CsGuildTerritoryNpc? m_csGuildTerritoryNpc;
    CsNationWarNpc? m_csNationWarNpc;
    CapsuleCollider? m_capsuleCollider;
    SoundSource? m_audioSource;
    Sound? m_acVoice;
    Rect? m_rtfHUD;
    /// <summary>
    /// Whether the hero has been announced as in range. Destroyed relies on it to withdraw a button
    /// that is still showing.
    /// </summary>
    bool m_bAreaEnter;
    int m_nNpcId;

    /// <summary>The target of a quest, which shows its own button instead of the talk button.</summary>
    bool m_bInteractionNpc;
    /// <summary>
    /// When VaryIdle last drew whether to change the animation, not when the animation last
    /// changed.
    /// </summary>
    float m_flIdleTimer;
    float m_flRotationY;
    EnState m_enState;

    public int NpcId => m_nNpcId;
    public CsNpcInfo? NpcInfo => m_csNpcInfo;

    /// <summary>
    /// Takes the name from whichever record was filled in, and is empty before any Init method has
    /// run.
    /// </summary>
    public string TemplateName =>
        m_csNpcInfo?.TemplateName
        ?? m_csGuildTerritoryNpc?.TemplateName
        ?? m_csNationWarNpc?.TemplateName
        ?? m_csUndergroundMazeNpc?.TemplateName
        ?? "";

    public long GetInstanceId() => m_nNpcId;
    /// <summary>
    /// For NPCs that were not built by InitNpc this returns null.
    /// </summary>
    public CsNpcInfo GetNpcInfo() => m_csNpcInfo!;
    public Node GetTransform() => Node;

    public void InitNpc(CsNpcInfo csNpcInfo)
    {
        CsDimensionRaidQuestManager.Instance.EventUpdateState += OnEventUpdateState;
        m_csNpcInfo = csNpcInfo;
        if (!string.IsNullOrEmpty(csNpcInfo.SoundName))
            m_acVoice = CsIngameData.Instance.LoadAsset<Sound>("Sound/Object/" + csNpcInfo.SoundName);
        SetUp(
            csNpcInfo.NpcId,
            csNpcInfo.TemplateName,
            csNpcInfo.Position,
            csNpcInfo.YRotation,
            csNpcInfo.Scale,
            csNpcInfo.Height,
            csNpcInfo.Radius,
            csNpcInfo.InteractionMaxRange
        );
        // Has to follow SetUp, which assigns the id that the plate is requested with.
        Take(CsGameEventToUI.Instance.OnEventCreateNpcHUD(m_nNpcId));
        // Comes after SetUp because SetRange enables the collider, which this may have to switch
        // off again for a quest target at home.
        SetQuestTarget();
    }

    public void InitDungeonNpc(CsUndergroundMazeNpc csUndergroundMazeNpc)
    {
        var npc = m_csUndergroundMazeNpc = csUndergroundMazeNpc;
        SetUp(npc.NpcId, npc.Name, npc.Position, npc.YRotation, npc.Scale, npc.Height, npc.Radius, npc.InteractionMaxRange);
        Take(CsDungeonManager.Instance.CreateUndergroundMazeNpcHUD(m_nNpcId));
    }

    public void InitGuildTerritoryNpc(CsGuildTerritoryNpc csGuildTerritoryNpc)
    {
        CsGuildManager.Instance.EventUpdateFarmQuestState += OnEventUpdateFarmQuestState;
        var npc = m_csGuildTerritoryNpc = csGuildTerritoryNpc;
        SetUp(npc.NpcId, npc.Name, npc.Position, npc.YRotation, npc.Scale, npc.Height, npc.Radius, npc.InteractionMaxRange);
        Take(CsGameEventToUI.Instance.OnEventCreateGuildNpcHUD(m_nNpcId));
        // Needs the id from SetUp. Later changes of the quest arrive through
        // OnEventUpdateFarmQuestState.
        m_bInteractionNpc = CsGuildManager.Instance.IsGuildFarmQuestInteractionNpc(m_nNpcId);
    }

    public void InitNationWarNpc(CsNationWarNpc csNationWarNpc)
    {
        Log.Info("###################### InitNationWarNpc ####################");
        var npc = m_csNationWarNpc = csNationWarNpc;
        SetUp(npc.NpcId, npc.Name, npc.Position, npc.YRotation, npc.Scale, npc.Height, npc.Radius, npc.InteractionMaxRange);
        Take(CsGameEventToUI.Instance.OnEventCreateNationWarNpcHUD(m_nNpcId));
    }

    void SetUp(int nNpcId, string strName, Vector3 vtPosition, float flRotationY, float flScale, int nHeight, float flRadius, float flRange)
    {
        // The sound source is looked up from the parent node. Without a parent there is none, and
        // NetDialog plays no voice.
        m_audioSource = Node.Parent == null ? null : Node.Parent.Find<SoundSource>();
        m_capsuleCollider = Find<CapsuleCollider>();
        m_navMeshAgent = Find<Agent>();
        m_animator = Find<Animator>();
        m_timer.Init(0.2f);
        (m_nNpcId, InstanceId, Name, Height, Radius) = (nNpcId, nNpcId, strName, nHeight, flRadius);
        Node.Name = nNpcId.ToString(CultureInfo.InvariantCulture);
        Node.Position = vtPosition;
        Node.LocalScale = new(flScale);
        m_flRotationY = flRotationY;
        ChangeEulerAngles(flRotationY);
        SetAgent();
        // The trigger starts one unit inside the given range, so 5 becomes 4. OnEventUpdateState
        // applies the full 5 once the NPC turns into a quest target. Radius and Height must be
        // assigned by now, as SetRange reads them.
        SetRange(flRange - 1);
        Node.Add<CsHeadLookPlayer>();
        CsGameData.Instance.ListNpcObjectInfo.Add(this);
    }

    void SetAgent()
    {
        if (m_navMeshAgent == null)
            return;
        // Off while the values change and on again as the last step, so the agent starts with the
        // complete configuration. Its size is fixed at radius 0.5 and height 2, whatever the NPC's
        // own Radius and Height are.
        m_navMeshAgent.Enabled = false;
        m_navMeshAgent.AngularSpeed = 720;
        m_navMeshAgent.Acceleration = 100;
        m_navMeshAgent.StoppingDistance = 0.1f;
        m_navMeshAgent.AutoBrake = true;
        m_navMeshAgent.AutoRepath = true;
        m_navMeshAgent.BaseOffset = 0;
        m_navMeshAgent.Radius = 0.5f;
        m_navMeshAgent.Height = 2;
        m_navMeshAgent.Avoidance = AvoidanceQuality.Low;
        m_navMeshAgent.Priority = 40;
        m_navMeshAgent.Speed = 3.5f;
        m_navMeshAgent.Enabled = true;
    }

    /// <summary>
    /// Does more than resize: it also turns the collider back into an enabled trigger, undoing what
    /// SetQuestTarget or OnEventUpdateState switched off.
    /// </summary>
    void SetRange(float flRadius)
    {
        if (m_capsuleCollider == null)
            return;
        m_capsuleCollider.Radius = flRadius;
        // The talk range is wide, but only the NPC and the ground next to it react to taps.
        (m_capsuleCollider.CoreRadius, m_capsuleCollider.Height, m_capsuleCollider.Center) = (Radius, Height, Vector3.UnitY * (Height / 2));
        m_capsuleCollider.IsTrigger = true;
        m_capsuleCollider.Enabled = true;
    }

    /// <summary>
    /// Talk fires a one-time trigger and leaves the status parameter alone, while Idle resets that
    /// parameter. The state is stored even without an animator, and idle variation pauses until the
    /// caller changes it back to Idle.
    /// </summary>
    public void ChangeState(EnState enNewState)
    {
        if (m_animator != null && enNewState == EnState.Talk)
            m_animator.Trigger(c_strAnimTalk);
        else if (m_animator != null)
            m_animator.Set(c_strAnimStatus, (int)EnAnimStatus.Idle01);
        m_enState = enNewState;
    }

    public void OnAnimTalk() { } // the clip itself is all there is to it
    public void OnAnimDefault() { } // likewise

    protected override void AfterUpdate()
    {
        // Without an animator or a hero the whole update is skipped, including the distance check
        // and the plate.
        if (m_animator == null || CsGameData.Instance.MyHeroTransform == null)
            return;
        // Leave clears m_bAreaEnter, which IsHeroGone requires, so the departure is announced here
        // once and not on every update.
        if (IsHeroGone(CsGameData.Instance.MyHeroTransform.Position))
            Leave();
        // Active still holds the result of the last HUDUpdatePos, so idles vary just for NPCs
        // whose plate is showing.
        if (m_rtfHUD != null && m_rtfHUD.Node.Active && m_timer.CheckSetTimer() && m_csNpcInfo != null && m_enState == EnState.Idle)
            VaryIdle();
        if (CsIngameData.Instance.ActiveScene)
            HUDUpdatePos();
    }

    // Plays another idle animation now and then.
    void VaryIdle()
    {
        var enStatus = (EnAnimStatus)m_animator!.GetInt(c_strAnimStatus);
        // The bound is drawn anew at each check, somewhere from 8 to 10 seconds. The timer
        // restarts even if the draw below, about one in two, keeps Idle01. After a switch to
        // Idle02, the next check takes the other branch and restores Idle01, so the parameter
        // doesn't hold Idle02 for long.
        if (Time.Now > m_flIdleTimer + Rand.Range(8, 10))
        {
            m_flIdleTimer = Time.Now;
            if (Rand.Range(0, 10) >= 5)
                m_animator.Set(c_strAnimStatus, (int)EnAnimStatus.Idle02);
        }
        else if (enStatus == EnAnimStatus.Idle02)
            m_animator.Set(c_strAnimStatus, (int)EnAnimStatus.Idle01);
    }

    /// <summary>Until the NPC has been built, nobody would put the plate into its place.</summary>
    void Take(Rect? plate)
    {
        m_rtfHUD = plate;
        if (plate != null)
            plate.Node.Active = false;
    }

    void HUDUpdatePos()
    {
        var camera = CsIngameData.Instance.InGameCamera;
        if (m_rtfHUD == null || camera == null)
            return;
        var flDistance = Vector3.Distance(camera.Node.Position, Node.Position);
        // Decided before the placement below, so that a hidden plate costs no further work.
        m_rtfHUD.Node.Active = !camera.FirstEnter && flDistance < c_flHUDDistance;
        if (!m_rtfHUD.Node.Active)
            return;
        m_rtfHUD.Node.Position = Node.Position + Vector3.UnitY * Height;
        // Grows with the distance to offset perspective: 0.8 at 10 units, 1.8 at 25 and about 2.4
        // at the limit. Even at distance 0 it stays positive, at about 0.13.
        m_rtfHUD.Node.LocalScale = new((flDistance - 10) / 15 + 0.8f);
    }

    bool IsSilent => m_csNpcInfo != null && s_astrSilent.Contains(m_csNpcInfo.TemplateName);

    /// <summary>Faces the hero while speaking, also when continuing after the hero has moved.</summary>
    public void TurnToHero()
    {
        if (!IsSilent && CsGameData.Instance.MyHeroTransform != null)
            LookAtPosition(CsGameData.Instance.MyHeroTransform.Position);
    }

    /// <summary>Called when the player's hero talks to the NPC.</summary>
    public void NetDialog()
    {
        if (IsSilent)
            return;
        TurnToHero();
        // Talking again while the voice is still playing turns the NPC but doesn't restart the
        // sound.
        if (!CsIngameData.Instance.EffectSound || m_audioSource == null || m_audioSource.IsPlaying)
            return;
        // Only the continents' data specifies a voice.
        m_acVoice ??= CsIngameData.Instance.LoadAsset<Sound>("Sound/Object/" + TemplateName);
        // A voice that the scene has for this template takes precedence over the NPC's own.
        m_audioSource.PlayOnce(Ingame?.GetNpcVoice(TemplateName) is { } voice ? voice : m_acVoice);
    }

    protected override void Destroyed()
    {
        if (m_bApplicationQuit || m_nNpcId == 0)
            return;
        // Both events are released whichever Init method ran, since removing a handler that was
        // never added does nothing.
        CsDimensionRaidQuestManager.Instance.EventUpdateState -= OnEventUpdateState;
        CsGuildManager.Instance.EventUpdateFarmQuestState -= OnEventUpdateFarmQuestState;
        if (m_bAreaEnter)
            Meet(false);
        // Meet may not have done this: once the raid interaction is completed the flag is false,
        // and leaving goes to the talk button instead of MeetDimensionRaid.
        CsDimensionRaidQuestManager.Instance.EventDimensionRaidInteractionCompleted -= OnEventDimensionRaidInteractionCompleted;
        if (m_rtfHUD != null)
            CsGameEventToUI.Instance.OnEventDeleteNpcHUD(m_nNpcId);
        m_rtfHUD = null;
        CsGameData.Instance.ListNpcObjectInfo.Remove(this);
        base.Destroyed();
    }
}
