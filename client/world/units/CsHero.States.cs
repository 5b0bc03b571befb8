/*
 * Holds what the hero is doing and translates it into animation. ChangeState refuses a dead hero
 * most changes and passes the rest to GoOver, which derives an animation status, fires a trigger
 * for damage or death and then stores the state. SetAnimStatus writes that status to the hero's
 * animator unless CheckTransformationStatus answers true. Both enums are compared by range, and
 * the animation status is also calculated with, so the order of their values matters.
 */
namespace Mrvn;

public partial class CsHero
{
    /// <summary>
    /// The moving states must stay together and in this order, because IsStateKindOfMove and
    /// IsStateNoJoyOfMove test ranges. MoveByDirecting lies outside and doesn't count as moving
    /// there.
    /// </summary>
    public enum EnState
    {
        Idle,
        MoveByJoystic,
        MoveByTouch,
        MoveForSkill,
        MoveToPos,
        Attack,
        Damage,
        Interaction,
        ReturnScroll,
        Dead,
        Fishing,
        MoveByDirecting,
        ItemSteal,
    }

    /// <summary>Values of the animator's "status" parameter.</summary>
    public enum EnAnimStatus
    {
        /// <summary>
        /// The numbers go to the animator as they are, from Idle = 0 to Clear = 16.
        /// GetSkillAnimStatus adds indices to the Skill01 values, so a value inserted between the
        /// skills would shift which animation plays.
        /// </summary>
        Idle, Walk, Run, Skill01_01, Skill01_02, Skill01_03, Skill02, Skill03, Skill04, Skill05, Interact, Dead, Riding, Fishing, Taming,
        CommonSkill, Clear,
    }

    /// <summary>
    /// Names of animator parameters, which have to match the animator exactly. They differ in type:
    /// the status is an integer, battle a float, flight a bool, and damage, dead and changebattle
    /// are triggers.
    /// </summary>
    protected const string c_strAnimStatus = "status";
    protected const string c_strAnimDamage = "damage";
    protected const string c_strAnimDead = "dead";
    protected const string c_strAnimBattle = "battle";
    protected const string c_strAnimChangeBattle = "changebattle";
    protected const string c_strAnimJob = "job";
    protected const string c_strAnimMove = "move";
    protected const string c_strAnimEnterRun = "enterrun";
    protected const string c_strAnimAcceleration = "acceleration";
    protected const string c_strAnimDashMotion = "dashmotion";
    protected const string c_strAnimFlight = "flight";
    protected const string c_strAnimRidingStatus = "ridingstatus";

    /// <summary>
    /// The names that GetAnimStateName can report. A model in any other state, such as dying, gives
    /// "Unknown".
    /// </summary>
    static readonly string[] s_astrAnimStateName =
        ["Skill01_01", "Skill01_02", "Skill01_03", "Idle", "Walk", "Run", "Skill02", "Skill03", "Skill04", "Skill05", "Skill06"];

    protected EnState m_enState;

    /// <summary>Setting it doesn't affect the model; normally use <see cref="ChangeState"/>.</summary>
    public EnState State { get => m_enState; set => m_enState = value; }
    public bool IsStateIdle => m_enState == EnState.Idle;
    public bool IsStateAttack => m_enState == EnState.Attack;

    public bool IsStateKindOfMove() => IsStateKindOfMove(m_enState);
    public static bool IsStateKindOfMove(EnState enState) => enState is >= EnState.MoveByJoystic and <= EnState.MoveToPos;

    /// <summary>Moving without the joystick.</summary>
    public bool IsStateNoJoyOfMove() => m_enState is >= EnState.MoveByTouch and <= EnState.MoveToPos;

    /// <summary>Busy with something that is done on the spot. Whoever turns to it reports the turn only after beginning.</summary>
    protected bool IsAtWork => IsWork(m_enState);
    /// <summary>
    /// Takes the state as a parameter so that a state can be tested before the hero is in it.
    /// </summary>
    protected static bool IsWork(EnState enState) =>
        enState is EnState.Interaction or EnState.ReturnScroll or EnState.Fishing or EnState.ItemSteal;

    /// <summary>Every change of state goes through here. A dead hero can't change state until revived.</summary>
    public bool ChangeState(EnState enNewState) => (!Dead || enNewState == EnState.Dead) && GoOver(enNewState);

    /// <summary>Performs the change. Derived classes can refuse it.</summary>
    protected virtual bool GoOver(EnState enNewState)
    {
        // A state without an animation of its own leaves the status as it is. m_enState still
        // holds the old state during this call and the trigger below.
        if (AnimStatusOf(enNewState) is { } enAnimStatus)
            SetAnimStatus(enAnimStatus);
        // The null check covers both states, as "or" belongs to the pattern. Damage sets the
        // status to Idle and plays the hit by its trigger; OnAnimDamageEnd then ends the state.
        if (m_animator != null && enNewState is EnState.Damage or EnState.Dead)
            m_animator!.Trigger(enNewState == EnState.Dead ? c_strAnimDead : c_strAnimDamage);
        m_enState = enNewState;
        return true;
    }

    /// <summary>
    /// The result depends on more than the state: moves without the joystick show Run only while
    /// there is a path, and an attack takes its status from the skill in use.
    /// </summary>
    EnAnimStatus? AnimStatusOf(EnState enState) => enState switch
    {
        EnState.Idle or EnState.Damage => EnAnimStatus.Idle,
        EnState.MoveByJoystic => EnAnimStatus.Run,
        EnState.MoveByTouch or EnState.MoveForSkill or EnState.MoveToPos => m_bMoveHasPath ? EnAnimStatus.Run : EnAnimStatus.Idle,
        EnState.Attack => GetSkillAnimStatus(),
        EnState.Interaction or EnState.ReturnScroll or EnState.ItemSteal => EnAnimStatus.Interact,
        EnState.Dead => EnAnimStatus.Dead,
        EnState.Fishing => EnAnimStatus.Fishing,
        EnState.MoveByDirecting => EnAnimStatus.Walk,
        _ => null,
    };

    public void SetAnimStatus(EnAnimStatus en)
    {
        // A true answer from CheckTransformationStatus means that the hero's own animator is left
        // alone. A status that is already set isn't written again.
        if (CheckTransformationStatus(en) || m_animator == null || IsAnimStatus(en))
            return;
        m_animator.Set(c_strAnimStatus, (int)en);
    }

    /// <summary>
    /// Without an animator the hero counts as Idle, so callers needn't check for one.
    /// </summary>
    public EnAnimStatus GetAnimStatus() => m_animator == null ? EnAnimStatus.Idle : (EnAnimStatus)m_animator.GetInt(c_strAnimStatus);

    public bool IsAnimStatus(EnAnimStatus en) => GetAnimStatus() == en;

    /// <summary>
    /// Covers the job's own skills, values 3 to 9. CommonSkill comes later in the enum and gives
    /// false.
    /// </summary>
    public static bool IsStatusKindOfAttack(EnAnimStatus en) => en is >= EnAnimStatus.Skill01_01 and <= EnAnimStatus.Skill05;

    /// <summary>The animation status for the skill in use.</summary>
    protected EnAnimStatus GetSkillAnimStatus()
    {
        // The order of the checks decides. Chained shows one link further than the index: 0 gives
        // Skill01_02, while a chain skill that isn't chained gives Skill01_01. Other skills count
        // from Skill01_03, so index 1 gives Skill02 and 4 gives Skill05.
        if (m_csSkillStatus.IsSkillTypeCommon)
            return EnAnimStatus.CommonSkill;
        if (m_csSkillStatus.Chained)
            return EnAnimStatus.Skill01_02 + m_csSkillStatus.ChainSkillIndex;
        return m_csSkillStatus.IsChainSkill
            ? EnAnimStatus.Skill01_01 + m_csSkillStatus.ChainSkillIndex
            : EnAnimStatus.Skill01_03 + m_csSkillStatus.GetSkillIndex();
    }

    /// <summary>The state shown by the model. A new state counts from the start of the transition to it.</summary>
    public string GetAnimStateName(bool bCurrent)
    {
        // Without an animator or a state, the name is null, matches nothing in the list and
        // becomes "Unknown".
        var strName = m_animator == null ? null : m_animator.State?.Name;
        return Array.Find(s_astrAnimStateName, strKnown => strKnown == strName) ?? "Unknown";
    }

    public void ChangeBattleMode(bool bBattleMode)
    {
        m_bBattleMode = bBattleMode;
        if (m_animator != null)
        {
            // The drawing or sheathing motion is triggered only when he stands idle, so it doesn't
            // interrupt a move or an attack. The battle value is set in either case.
            if (IsStateIdle)
                m_animator.Trigger(c_strAnimChangeBattle);
            m_animator.Set(c_strAnimBattle, bBattleMode ? 1f : 0f);
        }
        // Only mounts and carts are given up for a fight. A tamed monster, the eagle and a
        // monster's shape stay, and so does every form when battle mode ends.
        if (bBattleMode && m_enTransformationState is EnTransformationState.Mount or EnTransformationState.Cart)
            ChangeTransformationState(EnTransformationState.None, true, null);
    }
}
