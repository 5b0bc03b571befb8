/*
 * Moves the hero into and out of the forms whose change is staged over several seconds. Each GetOn
 * method prepares the change and then runs a routine, kept in m_corTransformation, which waits for
 * models and effects and calls EndTransforming when it gets to its end. The GetOff methods undo
 * this at once, except for the eagle, whose landing is a routine too. m_enTransformationState says
 * which form counts, and the object field of that form may still be null while its model loads.
 * The flight scenes also hold the Directing flag, which they clear even if they are broken off.
 */
using System.Globalization;

namespace Mrvn;

// Forms that take a while to assume: a tamed monster, the eagle, and turning into a monster.
public partial class CsHero
{
    /// <summary>
    /// The puff that covers the moment of a swap, shared by all three forms.
    /// </summary>
    const string c_strAppear = "Tayming03";
    const float c_flAppearTime = 2;
    /// <summary>
    /// How far in front of the monster the hero is put before the taming begins.
    /// </summary>
    const float c_flTameDistance = 6;
    /// <summary>
    /// Angular speeds of the agent. In the air, the hero turns at about a tenth of his pace on
    /// foot; Land sets the second value again.
    /// </summary>
    const float c_flTurnInFlight = 70;
    const float c_flTurnOnFoot = 720;

    protected CsTameMonster? m_csTameMonster;
    protected CsFlightObject? m_csFlightObject;
    protected bool m_bFlightAccelerate;
    /// <summary>
    /// The agent's base offset from before the flight. FlightGetOn stores it and Descend sinks back
    /// to exactly this value.
    /// </summary>
    protected float m_flOrgNavOffset;
    protected CsTransformationMonster? m_csTransformationMonster;
    protected int m_nTransformationMonsterSkillId;

    public bool FlightAccelerate { get => m_bFlightAccelerate; set => m_bFlightAccelerate = value; }

    /// <summary>Makes the player let go of the joystick. Changes of other heroes don't affect it.</summary>
    void ResetHand()
    {
        if (IsMyHero)
            CsGameEventToUI.Instance.OnEventJoystickReset();
    }

    static void DungeonCamera(EnCameraPlay enCameraPlay, bool bHangOn)
    {
        // Without a dungeon camera the call does nothing, so the forms can change in places that
        // have none.
        if (CsIngameData.Instance.InGameDungeonCamera != null)
            CsIngameData.Instance.InGameDungeonCamera.ChangeDungeonCameraState(enCameraPlay, bHangOn);
    }

    // Tamed monsters

    protected void TameGetOn()
    {
        LogForm("TameGetOn()");
        var monster = CsIngameData.Instance.TameMonster;
        // With no monster chosen, the hero keeps his form and no routine starts.
        if (monster == null)
            return;
        m_csTameMonster = monster;
        monster.Node.Active = true;
        monster.PlaceInstanceId = m_guidPlaceInstanceId;
        monster.StartTaming();
        // He is placed first and turned afterwards, because the direction depends on where he
        // stands. A monster at (10, 0, 10) that faces along z gets the hero at (10, 0, 16),
        // looking back at it.
        Node.Position = monster.Node.Position + monster.Node.Forward * c_flTameDistance;
        LookAtPosition(monster.Node.Position);
        // His own pose is set before the form is recorded, since SetAnimStatus skips his animator
        // when CheckTransformationStatus answers for a form.
        SetAnimStatus(EnAnimStatus.Taming);
        m_enTransformationState = EnTransformationState.Tame;
        m_corTransformation = Run(Tame(monster));
    }

    /// <summary>
    /// Takes 5.1 seconds in all. The first effect covers the 3 seconds until the monster's view is
    /// switched off, the second starts there, and the monster comes back at 4.1 seconds as the
    /// hero's mount.
    /// </summary>
    IEnumerator<Wait> Tame(CsTameMonster monster)
    {
        PlayFormEffect("Tayming01", 3);
        DungeonCamera(EnCameraPlay.Domination, true);
        yield return Wait.Seconds(2.5f);
        if (m_animator != null)
            m_animator.Trigger("taming");
        yield return Wait.Seconds(0.2f);
        // Written straight to the animator, where 0 is EnAnimStatus.Idle. Tame is already recorded
        // as the form, so SetAnimStatus could pass over the hero's own animator.
        if (m_animator != null)
            m_animator.Set(c_strAnimStatus, 0);
        yield return Wait.Seconds(0.3f);
        PlayFormEffect("Tayming02", 2);
        monster.TameMonsterView(false);
        yield return Wait.Seconds(1);
        SetTransformationanimStatus(EnAnimStatus.Idle);
        PlayFormEffect(c_strAppear, c_flAppearTime);
        yield return Wait.Seconds(0.1f);
        // The monster is turned and put on the ground before it is attached. Since attaching keeps
        // the world pose, it then stays aligned with the hero and moves along with him.
        monster.Node.Rotation = Node.Rotation;
        PutOnGround(monster.Node);
        monster.TameMonsterView(true);
        RiseAbove(monster.Node);
        m_bView = false;
        HideBody();
        monster.Node.SetParent(Node, keepWorldPose: true);
        yield return Wait.Seconds(1);
        DungeonCamera(EnCameraPlay.Normal, true);
        CsGameEventToUI.Instance.OnEventHideMainUI(false);
        CsGameEventToUI.Instance.OnEventTameButton(true);
        EndTransforming();
    }

    protected virtual void TameGetOff()
    {
        LogForm("TameGetOff ");
        Sink();
        m_enTransformationState = EnTransformationState.None;
        if (m_csTameMonster != null)
        {
            // The monster is handed back to the hero's own parent where it stands. If it stayed
            // attached, it would follow him after he has got off.
            m_csTameMonster.Node.SetParent(Node.Parent, keepWorldPose: true);
            m_csTameMonster.TameEnd();
        }
        m_csTameMonster = null;
        StepOut();
        DungeonCamera(EnCameraPlay.Normal, false);
    }

    // The eagle

    protected virtual void FlightGetOn()
    {
        LogForm("FlightGetOn()");
        // The eagle is built on the first flight and kept, as FlightGetOff only switches it off.
        // If its model is missing, the flight goes on without one.
        if (m_csFlightObject == null && CsIngameData.Instance.LoadAsset<Template>("Prefab/MountObject/Flight_Eagle") is { } template)
        {
            m_csFlightObject = template.Create(Node, "FlightEagle").Add<CsFlightObject>();
            m_csFlightObject.Node.Active = false;
        }
        // Has to be read before TakeOff raises the hero, or the landing would end in the air.
        m_flOrgNavOffset = m_navMeshAgent == null ? 0 : m_navMeshAgent.BaseOffset;
        m_corTransformation = Run(TakeOff());
    }

    // Staged scenes block the player's input. The finally block also ends this if the hero leaves in the meantime.
    IEnumerator<Wait> TakeOff()
    {
        CsIngameData.Instance.Directing = true;
        try
        {
            ResetHand();
            ChangeState(EnState.Idle);
            PlayFormEffect(c_strAppear, c_flAppearTime, 2);
            if (m_navMeshAgent != null)
                (m_navMeshAgent.TurnsModel, m_navMeshAgent.AngularSpeed) = (true, c_flTurnInFlight);
            yield return Wait.Seconds(0.1f);
            // Only when the eagle can be drawn does the hero take the riding pose and the new
            // form, so he isn't seen sitting on nothing.
            yield return UntilDrawable(m_csFlightObject);
            SetAnimStatus(EnAnimStatus.Riding);
            m_enTransformationState = EnTransformationState.Flight;
            if (m_csFlightObject != null)
            {
                // An eagle from an earlier flight was left under the hero's parent, so it has to
                // be attached again before he sits on it.
                m_csFlightObject.Node.SetParent(Node, keepWorldPose: false);
                m_csFlightObject.Init(Node, Height);
                m_csFlightObject.Node.Active = true;
                Sit(m_csFlightObject.Node);
            }
            Rise(2.5f);
            yield return Wait.Seconds(0.2f);
        }
        finally
        {
            CsIngameData.Instance.Directing = false;
        }
        // Stands outside the finally block: a flight that is broken off gives the input back but
        // doesn't report a finished change.
        EndTransforming();
    }

    protected virtual void FlightGetOff()
    {
        LogForm("FlightGetOff");
        // Without the in-game camera there is no landing scene: the effect, the descent and the
        // waiting are left out, and the agent's offset drops to 0 at once.
        var bStaged = CsIngameData.Instance.InGameCamera != null;
        if (bStaged)
        {
            PlayFormEffect(c_strAppear, c_flAppearTime, -2);
            Sink();
        }
        Sit(null);
        if (m_animator != null)
            m_animator.Set(c_strAnimStatus, (int)EnAnimStatus.Idle); // without the eagle, the hero doesn't sit on the way down
        if (m_csFlightObject != null)
        {
            m_csFlightObject.Node.SetParent(Node.Parent, keepWorldPose: true);
            m_csFlightObject.Node.Active = false;
        }
        if (bStaged)
            m_corTransformation = Run(Land());
        else if (m_navMeshAgent != null)
            m_navMeshAgent.BaseOffset = 0;
    }

    IEnumerator<Wait> Land()
    {
        CsIngameData.Instance.Directing = true;
        try
        {
            ResetHand();
            SetFlight(true);
            yield return Wait.For(Descend());
            if (m_navMeshAgent != null)
                m_navMeshAgent.AngularSpeed = c_flTurnOnFoot;
            // Descend may already have done this, but it ends at once without an agent, and then
            // the flight pose would stay on.
            SetFlight(false);
            yield return Wait.Seconds(0.1f);
            if (CsIngameData.Instance.InGameCamera != null)
                CsIngameData.Instance.InGameCamera.DoShake(1, false);
            yield return Wait.Seconds(0.4f);
            // Flight remains the form until he has touched down. He may have died on the way, and
            // ChangeState refuses Idle for a dead hero, so the state is chosen here. Input stays
            // blocked for one more second.
            m_enTransformationState = EnTransformationState.None;
            ChangeState(Dead ? EnState.Dead : EnState.Idle);
            yield return Wait.Seconds(1);
        }
        finally
        {
            CsIngameData.Instance.Directing = false;
        }
        EndTransforming();
    }

    void SetFlight(bool bFlight)
    {
        if (m_animator != null)
            m_animator.Set(c_strAnimFlight, bFlight);
    }

    // In metres per second, so that a single long frame doesn't drop the hero.
    IEnumerator<Wait> Descend()
    {
        if (m_navMeshAgent == null)
            yield break;
        // Set once from the starting height, so the descent takes about the same time from
        // anywhere within a range. Down to 0, an offset of 20 gives 14 per second and some 1.4
        // seconds; an offset of 10 gives 12 per second and some 0.8 seconds.
        var flSpeed = m_navMeshAgent.BaseOffset * (m_navMeshAgent.BaseOffset > 12 ? 0.7f : 1.2f);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"flValue = {flSpeed} // baseOffset = {m_navMeshAgent.BaseOffset}"));
        // Goes on only while a step of this frame's length stays above the stored offset. The
        // remainder is set exactly after the loop, so no rounding is left over for the next
        // flight.
        for (; m_flOrgNavOffset < m_navMeshAgent.BaseOffset - flSpeed * Time.Delta; m_navMeshAgent.BaseOffset -= flSpeed * Time.Delta)
        {
            // Ends the flight pose shortly before the ground. At 12 per second, that is about the
            // last 0.3 seconds.
            if (m_navMeshAgent.BaseOffset < 3.8f)
                SetFlight(false);
            yield return Wait.Frame;
        }
        m_navMeshAgent.BaseOffset = m_flOrgNavOffset;
    }

    // Turning into a monster

    protected virtual void TransformationMonsterGetOn(CsMonsterInfo? csMonsterInfo)
    {
        Log.Info($"TransformationMonsterGetOn()            m_corTransformation = {m_corTransformation} // csMonsterInfo = {csMonsterInfo}");
        // An id without monster data leaves the hero as he is: no skill is broken off and no
        // routine starts.
        if (csMonsterInfo == null)
            return;
        BreakOffSkill();
        ChangeState(EnState.Idle);
        m_corTransformation = Run(BecomeMonster(csMonsterInfo));
    }

    IEnumerator<Wait> BecomeMonster(CsMonsterInfo csMonsterInfo)
    {
        // The form counts from here on, though m_csTransformationMonster is still null until the
        // model has loaded. Form gives null in the meantime, and code that uses it has to cope
        // with that.
        m_enTransformationState = EnTransformationState.Monster;
        var strModel = csMonsterInfo.MonsterCharacter.TemplateName;
        var request = CsIngameData.Instance.LoadAssetAsync<Template>("Prefab/MonsterObject/" + strModel)!;
        yield return Wait.For(request);
        if (request.asset is not { } template)
        {
            Log.Error($"The monster model {strModel} for a transformation was not found");
            // Takes back the form recorded above and still ends the change, so a missing model
            // doesn't leave the hero halfway between two forms.
            m_enTransformationState = EnTransformationState.None;
            EndTransforming();
            yield break;
        }
        var go = template.Create(Node.Parent, strModel, at: Node.Position);
        if (go.Find<CsMonster>() is { } mind)
            mind.Remove(); // the hero's own behaviour stays in control
        m_csTransformationMonster = go.Add<CsTransformationMonster>();
        yield return Wait.Frame;
        m_csTransformationMonster.Init(csMonsterInfo, Node, m_guidPlaceInstanceId);
        PlayFormEffect(c_strAppear, c_flAppearTime);
        yield return Wait.Seconds(0.1f);
        // His own body is hidden only after this wait. Otherwise neither he nor the monster would
        // be visible for a while.
        yield return UntilDrawable(m_csTransformationMonster);
        go.Rotation = Node.Rotation;
        PutOnGround(go);
        HideBody();
        go.SetParent(Node, keepWorldPose: true);
        // A hero who is hidden at the moment gets a hidden monster, too.
        go.Active = m_bView;
        RiseAbove(go);
        // Sets the state without touching the model, unlike ChangeState, because the next line
        // gives the monster its animation. A moving state is kept so that his walk isn't cut
        // short.
        if (!IsStateKindOfMove()) // he may have set out while the monster was being built
            State = EnState.Idle;
        // The monster starts with what the hero is doing: Run for the joystick, but Idle for a
        // move to a position that has no path yet.
        SetTransformationanimStatus(AnimStatusOf(State) ?? EnAnimStatus.Idle);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
        EndTransforming();
    }

    void ShowEndOfForm()
    {
        ResetHand();
        ChangeState(EnState.Idle);
        PlayFormEffect(c_strAppear, c_flAppearTime);
    }

    protected virtual void TransformationMonsterGetOff()
    {
        LogForm("TransformationMonsterGetOff ");
        // Stops the hero and starts the effect first, so that it covers the moment when the
        // monster disappears.
        ShowEndOfForm();
        Sink();
        m_enTransformationState = EnTransformationState.None;
        // This model was made for one transformation and is destroyed, unlike the eagle, which is
        // kept. It is null if the change ends before the model has loaded.
        if (m_csTransformationMonster != null)
            m_csTransformationMonster.Node.Destroy();
        m_csTransformationMonster = null;
        StepOut();
    }
}
