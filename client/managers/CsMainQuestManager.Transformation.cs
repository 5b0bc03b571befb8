/*
 * Handles the server's messages about heroes that a main quest has turned into monsters. Messages
 * without a hero id concern the player's hero: they first change MyHero back, then raise an event.
 * Messages with a hero id change no state here and are passed on with that id, so that subscribers
 * can pick the right hero. The player's own transformation begins in the response to accepting a
 * quest, not in one of these handlers.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Some quests turn the hero into a monster for a while. The scene shows it, for the player's hero and for others.
public partial class CsMainQuestManager
{
    public event Delegate<long[]>? EventMainQuestMonsterTransformationCanceled;
    public event Delegate<long[]>? EventMainQuestMonsterTransformationFinished;
    public event Delegate<Guid, int, int, int, long[]>? EventHeroMainQuestMonsterTransformationStarted;
    public event Delegate<Guid, int, int, long[]>? EventHeroMainQuestMonsterTransformationCanceled;
    public event Delegate<Guid, int, int, long[]>? EventHeroMainQuestMonsterTransformationFinished;
    public event Delegate<Guid, int, Vector3>? EventHeroMainQuestTransformationMonsterSkillCast;

    void OnEventEvtMainQuestMonsterTransformationCanceled(SEBMainQuestMonsterTransformationCanceledEventBody eventBody)
    {
        // MyHero is turned back before the event is raised, so subscribers that read the hero find
        // the HP values from the message already applied.
        MyHero.TurnBack(eventBody.maxHP, eventBody.hp);
        EventMainQuestMonsterTransformationCanceled?.Invoke(eventBody.removedAbnormalStateEffects);
    }

    void OnEventEvtMainQuestMonsterTransformationFinished(SEBMainQuestMonsterTransformationFinishedEventBody eventBody)
    {
        MyHero.TurnBack(eventBody.maxHP, eventBody.hp);
        EventMainQuestMonsterTransformationFinished?.Invoke(eventBody.removedAbnormalStateEffects);
    }

    /// <summary>
    /// There is no such handler for the player's hero, whose start comes with
    /// OnEventResMainQuestAccept.
    /// </summary>
    void OnEventEvtHeroMainQuestMonsterTransformationStarted(SEBHeroMainQuestMonsterTransformationStartedEventBody eventBody) =>
        EventHeroMainQuestMonsterTransformationStarted?.Invoke(
            eventBody.heroId, eventBody.transformationMonsterId, eventBody.maxHP, eventBody.hp, eventBody.removedAbnormalStateEffects);

    void OnEventEvtHeroMainQuestMonsterTransformationCanceled(SEBHeroMainQuestMonsterTransformationCanceledEventBody eventBody) =>
        EventHeroMainQuestMonsterTransformationCanceled?.Invoke(
            eventBody.heroId,
            eventBody.maxHP,
            eventBody.hp,
            eventBody.removedAbnormalStateEffects
        );

    void OnEventEvtHeroMainQuestMonsterTransformationFinished(SEBHeroMainQuestMonsterTransformationFinishedEventBody eventBody) =>
        EventHeroMainQuestMonsterTransformationFinished?.Invoke(
            eventBody.heroId,
            eventBody.maxHP,
            eventBody.hp,
            eventBody.removedAbnormalStateEffects
        );

    /// <summary>
    /// The target position goes through Translate because the event hands out a Vector3, not the
    /// type used in the message.
    /// </summary>
    void OnEventEvtHeroMainQuestTransformationMonsterSkillCast(SEBHeroMainQuestTransformationMonsterSkillCastEventBody eventBody) =>
        EventHeroMainQuestTransformationMonsterSkillCast?.Invoke(
            eventBody.heroId,
            eventBody.skillId,
            CsMrvnSession.Translate(eventBody.skillTargetPosition)
        );
}
