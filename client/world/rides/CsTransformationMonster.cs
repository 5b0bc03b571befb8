/*
 * Gives a transformed hero the monster's body and turns the attacks of the player's own form into
 * messages to the server. TransformationMonsterSkillCast stores the skill and asks ChangeState for
 * its animation. When the animator enters that state, OnEventAnimStartAttack fixes the target
 * position, the base class sends the cast and later the hit if the form is the player's, and the
 * state falls back to idle. Init must come before any attack, because it loads the skills and
 * decides whose form this is.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

public enum EnTransformationMonsterState { Idle, Walk, Run, Attack, Dead = 7, Interact = 10 }

/// <summary>The monster that a hero has turned into for a while.</summary>
public class CsTransformationMonster : CsMonsterForm
{
    /// <summary>
    /// Reaches the animator as a number: Skill01 and Skill02 are 3 and 4, equal to the keys by
    /// which the base class picks a skill, and Dead is 7, which IsAnimStatusDead tests for.
    /// </summary>
    public enum EnTransformationMonsterStatus { Idle, Walk, Run, Skill01, Skill02, Skill03, Skill04, Dead, Interact = 10 }

    CsMonsterInfo? m_csMonsterInfo;
    bool m_bMyHeroTransfomationMonster;
    EnTransformationMonsterState m_enTransformationMonsterState;

    public CsMonsterInfo? MonsterInfo => m_csMonsterInfo;
    public CsMonsterSkill? DefaultMonsterSkill => m_listMonsterSkill.FirstOrDefault();

    protected override bool IsMine => m_bMyHeroTransfomationMonster;

    // The joystick only affects the player's own form, not those of other heroes.
    bool Walks => m_bMyHeroTransfomationMonster && CsGameData.Instance.JoysticWalk;

    public void Init(CsMonsterInfo csMonsterInfo, Node trHero, Guid guidPlaceInstanceId)
    {
        Log.Info(
            "####################                       CsTransformationMonster.Init()                       ##################################"
        );
        (m_csMonsterInfo, m_guidPlaceInstanceId) = (csMonsterInfo, guidPlaceInstanceId);
        Node.SetLayerBelow(trHero.Layer);
        (Node.Tag, Node.LocalScale) = (trHero.Tag, new(csMonsterInfo.Scale));
        Height = 1.5f;
        m_bMyHeroTransfomationMonster = trHero == CsGameData.Instance.MyHeroTransform;
        LearnSkills(csMonsterInfo);
    }

    /// <summary>
    /// When JoysticWalk turns true during Run, the state becomes Walk, and it goes back to Run when
    /// the flag turns false. Another hero's form passes neither test.
    /// </summary>
    protected override void Update()
    {
        if (m_enTransformationMonsterState == EnTransformationMonsterState.Run && Walks)
            ChangeState(EnTransformationMonsterState.Walk);
        else if (m_enTransformationMonsterState == EnTransformationMonsterState.Walk && !Walks && m_bMyHeroTransfomationMonster)
            ChangeState(EnTransformationMonsterState.Run);
    }

    public void ChangeState(int nState) => ChangeState((EnTransformationMonsterState)nState);

    public void ChangeState(EnTransformationMonsterState enNewState)
    {
        // An attack without a skill is dropped here, before the state or a running interaction is
        // touched.
        if (enNewState == EnTransformationMonsterState.Attack && m_csMonsterSkill == null)
            return;
        if (m_enTransformationMonsterState == EnTransformationMonsterState.Interact)
            OnStateEndOfInteraction();
        if (StatusOf(enNewState) is { } enStatus)
            SetAnimStatus((int)enStatus);
        // Stored even when StatusOf gave null, in which case the animator keeps its former status.
        m_enTransformationMonsterState = enNewState;
    }

    /// <summary>
    /// For Walk and Run the joystick decides, not the requested state, so another hero's form shows
    /// Run for both. An attack goes by the skill's place in the list: index 0 gives Skill01, a
    /// later one Skill02, and a skill that is not in the list has index -1 and gives null.
    /// </summary>
    EnTransformationMonsterStatus? StatusOf(EnTransformationMonsterState enState) => enState switch
    {
        EnTransformationMonsterState.Idle => EnTransformationMonsterStatus.Idle,
        EnTransformationMonsterState.Walk or EnTransformationMonsterState.Run => Walks
            ? EnTransformationMonsterStatus.Walk
            : EnTransformationMonsterStatus.Run,
        EnTransformationMonsterState.Attack => m_listMonsterSkill.IndexOf(m_csMonsterSkill!) switch
        {
            < 0 => null,
            0 => EnTransformationMonsterStatus.Skill01,
            _ => EnTransformationMonsterStatus.Skill02,
        },
        EnTransformationMonsterState.Dead => EnTransformationMonsterStatus.Dead,
        EnTransformationMonsterState.Interact => EnTransformationMonsterStatus.Interact,
        _ => null,
    };

    void OnStateEndOfInteraction()
    {
        if (m_bMyHeroTransfomationMonster)
            Ingame?.StateEndOfInteraction();
    }

    public void TransformationMonsterSkillCast(CsMonsterSkill csMonsterSkill)
    {
        m_csMonsterSkill = csMonsterSkill;
        ChangeState(EnTransformationMonsterState.Attack);
    }

    // Once the animation has started, the order is fulfilled and the model returns to idle.
    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey)
    {
        var trTarget = CsIngameData.Instance.TargetTransform;
        // Must precede the base call, in which CastNews reads it. Without a target the form aims
        // at its own position.
        m_vtTargetPos = trTarget == null ? Node.Position : trTarget.Position;
        base.OnEventAnimStartAttack(animatorState, nKey);
        ChangeState(EnTransformationMonsterState.Idle);
    }

    /// <summary>
    /// Asked anew for each message. Without a current place it is false, which selects the war
    /// memory events.
    /// </summary>
    bool IsOnContinent => Ingame?.IsContinent() == true;

    protected override CEBClientEventBody CastNews(CsMonsterSkill skill) => IsOnContinent
        ? new CEBMainQuestTransformationMonsterSkillCastEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            skillTargetPosition = CsMrvnSession.Translate(m_vtTargetPos),
        }
        : new CEBWarMemoryTransformationMonsterSkillCastEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            skillTargetPosition = CsMrvnSession.Translate(m_vtTargetPos),
        };

    protected override CEBClientEventBody HitNews(CsMonsterSkill skill, int nHitId, PDHitTarget[] targets) => IsOnContinent
        ? new CEBMainQuestTransformationMonsterSkillHitEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            hitId = nHitId,
            targets = targets,
        }
        : new CEBWarMemoryTransformationMonsterSkillHitEventBody
        {
            placeInstanceId = m_guidPlaceInstanceId,
            skillId = skill.SkillId,
            hitId = nHitId,
            targets = targets,
        };

    protected override void Destroyed()
    {
        (m_csMonsterInfo, m_csMonsterSkill) = (null, null);
        base.Destroyed();
    }
}
