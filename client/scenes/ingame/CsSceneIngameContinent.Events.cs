/*
 * Applies continent events to the units they concern. Most handlers only find a hero, the player's
 * own through Mine or another's through Other, and pass the event on to him. Objects are looked up
 * by instance id in m_dicInteractionObject; once used, a public one is removed, while others stay
 * and may become usable again after a time. Main quest events can also open a dungeon, show the
 * hero's cart, transform him or start a cutscene.
 */
using ClientCommon;

namespace Mrvn;

// Events specific to continents: usable objects, carts, quests and wars.
public abstract partial class CsSceneIngameContinent
{
    /// <summary>
    /// There is no separate call for cancelling: a cancelled distortion ends on the hero exactly
    /// like a finished one, here and for other heroes below.
    /// </summary>
    void OnEventEvtDistortionCanceled(SEBDistortionCanceledEventBody e) => Mine(hero => hero.NetEventDistortionFinish());
    void OnEventEvtHeroDistortionStarted(SEBHeroDistortionStartedEventBody e) => Other(e.heroId, hero => hero.NetEventDistortionStart());
    void OnEventEvtHeroDistortionFinished(SEBHeroDistortionFinishedEventBody e) => Other(e.heroId, hero => hero.NetEventDistortionFinish());
    void OnEventEvtHeroDistortionCanceled(SEBHeroDistortionCanceledEventBody e) => Other(e.heroId, hero => hero.NetEventDistortionFinish());

    // Objects

    void OnEventContinentObjectInteractionStart() => Mine(hero => hero.UseNearest());

    void OnEventMyHeroContinentObjectInteractionCancel() => Mine(hero => hero.ContinentObjectInteractionCancel());
    /// <summary>
    /// No hero is using an object created this way, so the default id is passed. ShowObject passes
    /// the id the server sent.
    /// </summary>
    void OnEventCreateInteractionObject(int nArrangeNo, long lInstanceId) => CreateInteractionObject(nArrangeNo, lInstanceId, default);

    void OnEventMyHeroContinentObjectInteractionStarted(
        long lInstanceId,
        EnInteractionQuestType enQuestType,
        CsContinentObject? csContinentObject
    ) =>
        Mine(hero =>
    {
        // The hero may have left the Interaction state before the start is reported. The scene's
        // side of the interaction is then ended here, or it would stay open with nobody using the
        // object.
        if (hero.State != CsHero.EnState.Interaction)
            StateEndOfInteraction();
    });

    void OnEventMyHeroContinentObjectInteractionFinished(long lInstanceId)
    {
        // Comes before the lookup, so that the hero stops interacting even if the object has
        // already gone.
        Mine(hero => hero.ContinentObjectInteractionFinished());
        if (!m_dicInteractionObject.TryGetValue(lInstanceId, out var thing))
            return;
        thing.InteractionFinish();
        // A public object vanishes half a second after use. Any other stays finished, and with a
        // RegenTime of 10 it becomes usable again after 10 seconds. With a RegenTime of 0, or
        // without a ContinentObject, no timer is started.
        if (IsPublic(thing))
            After(0.5f, () => RemoveInteractionObject(lInstanceId));
        else if (thing.ContinentObject is { RegenTime: > 0 and var nSeconds })
            After(nSeconds, () =>
            {
                // CreateGuildMissionArea may also have regenerated the object in the meantime, in
                // which case it is no longer finished and is left alone.
                if (thing != null && thing.IsFinished) // the hero may have left
                    thing.InteractionRegeneration();
            });
    }

    static bool IsPublic(CsInteractionObject thing) => thing.ContinentObject is { IsPublic: true };

    void OnEventHeroContinentObjectInteractionStart(Guid guidHeroId, long lInstanceId)
    {
        // The hero gets the object's position and a distance half a unit short of its range, which
        // keeps him inside it: a range of 3 gives 2.5. Without a ContinentObject the range counts
        // as 1, giving 0.5.
        if (m_dicInteractionObject.TryGetValue(lInstanceId, out var thing))
            Other(guidHeroId, hero =>
                hero.NetEventInteractionStart(thing.Node.Position, (thing.ContinentObject?.InteractionMaxRange ?? 1) - 0.5f)
            );
    }

    void OnEventHeroContinentObjectInteractionCancel(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionCancel());

    void OnEventHeroContinentObjectInteractionFinished(Guid guidHeroId, long lInstanceId)
    {
        // Only public objects disappear when someone else has used them. Others remain for the
        // player's own hero.
        if (m_dicInteractionObject.TryGetValue(lInstanceId, out var thing) && IsPublic(thing))
            RemoveInteractionObject(lInstanceId);
        Other(guidHeroId, hero => hero.NetEventInteractionFinished());
    }

    // The main quest

    void OnEventAccepted(int nTransformationMonsterId, long[]? alRemovedAbnormalStateEffects)
    {
        if (CsMainQuestManager.Instance.MainQuest?.MainQuestType == EnMainQuestType.Dungeon)
            Dungeon.ContinentExit();
        else if (CsMainQuestManager.Instance.MainQuest?.MainQuestType == EnMainQuestType.Cart)
            ShowMyCart();
        // An id of 0 means that the quest brings no transformation. The event carries no health,
        // so the hero's present values are passed back to him.
        if (nTransformationMonsterId != 0)
            Mine(hero => hero.NetEventTransformationMonster(nTransformationMonsterId, hero.MaxHp, hero.Hp, alRemovedAbnormalStateEffects));
    }

    // Completing a quest may end the hero's transformation or show a cutscene.
    void OnEventCompleted(CsMainQuest csMainQuest, bool bLevelUp, long lAcquiredExp)
    {
        // The state is checked first, so that a hero in some other transformation, such as riding
        // a cart, isn't thrown out of it.
        if (csMainQuest.TransformationRestored)
            Mine(hero =>
            {
                if (hero.IsTransformationStateMonster())
                    hero.ChangeTransformationState(CsHero.EnTransformationState.None, false, null);
            });
        Direct(QuestMoment(csMainQuest.GetMainQuestNo()), bStory: true);
    }

    /// <summary>For work on the story's cutscenes: plays one without its quest.</summary>
    public override void Test(int nNum)
    {
        // Maps 1, 2 and 3 to the main quests 1, 14 and 15. Other numbers do nothing.
        if (nNum is >= 1 and <= 3)
            Direct(QuestMoment(nNum switch { 1 => 1, 2 => 14, _ => 15 }));
    }

    /// <summary>
    /// Cancelling and finishing have the same effect. As on acceptance, the health comes from the
    /// hero himself, whereas for other heroes the event brings it.
    /// </summary>
    void OnEventMainQuestMonsterTransformationCanceled(long[]? alRemoved) =>
        Mine(hero => hero.NetEventTransformationMonsterFinish(hero.MaxHp, hero.Hp, alRemoved));
    void OnEventMainQuestMonsterTransformationFinished(long[]? alRemoved) =>
        Mine(hero => hero.NetEventTransformationMonsterFinish(hero.MaxHp, hero.Hp, alRemoved));

    void OnEventHeroMainQuestMonsterTransformationStarted(Guid guidHeroId, int nMonsterId, int nMaxHp, int nHp, long[]? alRemoved) =>
        Other(guidHeroId, hero => hero.NetEventTransformationMonster(nMonsterId, nMaxHp, nHp, alRemoved));

    void OnEventHeroMainQuestMonsterTransformationCanceled(Guid guidHeroId, int nMaxHp, int nHp, long[]? alRemoved) =>
        Other(guidHeroId, hero => hero.NetEventTransformationMonsterFinish(nMaxHp, nHp, alRemoved));

    void OnEventHeroMainQuestMonsterTransformationFinished(Guid guidHeroId, int nMaxHp, int nHp, long[]? alRemoved) =>
        Other(guidHeroId, hero => hero.NetEventTransformationMonsterFinish(nMaxHp, nHp, alRemoved));

    void OnEventHeroMainQuestTransformationMonsterSkillCast(Guid guidHeroId, int nSkillId, Vector3 vtTargetPos) =>
        Other(guidHeroId, hero => hero.NetEventTransformationMonsterSkillCast(nSkillId, vtTargetPos));

    // Quest activities of other heroes

    void OnEventHeroMysteryBoxPickStarted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventMysteryBoxPickStart());
    void OnEventHeroMysteryBoxPickCompleted(Guid guidHeroId, int nGrade) => Other(guidHeroId, hero => hero.NetEventMysteryBoxPick(nGrade));
    void OnEventHeroMysteryBoxPickCanceled(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventMysteryBoxPickCancel());
    /// <summary>
    /// Completing the quest goes through the same call as a finished pick, but with grade 0 in
    /// place of the grade picked.
    /// </summary>
    void OnEventHeroMysteryBoxQuestCompleted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventMysteryBoxPick(0));
    void OnEventHeroSecretLetterPickStarted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventSecretLetterPickStart());
    void OnEventHeroSecretLetterPickCompleted(Guid guidHeroId, int nGrade) =>
        Other(guidHeroId, hero => hero.NetEventSecretLetterPick(nGrade));
    void OnEventHeroSecretLetterPickCanceled(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventSecretLetterPickCancel());
    void OnEventHeroSecretLetterQuestCompleted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventSecretLetterPick(0));
    void OnEventHeroDimensionRaidInteractionStarted(Guid guidHeroId) =>
        Other(guidHeroId, hero => hero.NetEventDimensionRaidInteractionStart());
    void OnEventHeroDimensionRaidInteractionCanceled(Guid guidHeroId) =>
        Other(guidHeroId, hero => hero.NetEventDimensionRaidInteractionCancel());
    /// <summary>
    /// Completion uses the cancel call too, so another hero's raid interaction ends the same way
    /// whether or not it succeeded.
    /// </summary>
    void OnEventHeroDimensionRaidInteractionCompleted(Guid guidHeroId) =>
        Other(guidHeroId, hero => hero.NetEventDimensionRaidInteractionCancel());
    /// <summary>
    /// No position or distance is passed here, unlike for continent objects, because the event
    /// names only the hero.
    /// </summary>
    void OnEventHeroTrueHeroQuestStepInteractionStarted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionStart());
    void OnEventHeroTrueHeroQuestStepInteractionCanceled(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionCancel());
    void OnEventHeroTrueHeroQuestStepInteractionFinished(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionFinished());

    void OnEventJobChangeQuestFailed()
    {
        // The monster is found through the quest, so this works only while the manager still holds
        // the failed quest when it raises the event. Without one, nothing is removed.
        if (CsJobChangeManager.Instance.HeroJobChangeQuest is { } quest)
            RemoveMonster(quest.MonsterInstanceId);
    }
}
