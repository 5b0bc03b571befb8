/*
 * Handles the objects a hero can use in the ruins, and the transformation into a monster.
 * RuinsReclaimObjectInteractionStart picks a command by the current step, which the enter and step
 * start handlers have set, and gives it to BeginInteraction. The server's answer then goes to
 * InteractionBegun, and its later reports go to InteractionCanceled or InteractionEnded. The
 * remaining handlers only unpack an event body and raise the event of the same name.
 */
using ClientCommon;

namespace Mrvn;

// In the ruins: chests to open, and a curse that turns heroes into monsters until they find an object that frees them. What other heroes do
// there is passed on.
public partial class CsDungeonManager
{
    /// <summary>
    /// Compared with the Type of the current step. CsPlayThemeDungeonRuinsReclaim has the same
    /// number in its own enum, where Interaction follows Move = 1 and so is 2; the two have to
    /// change together.
    /// </summary>
    const int c_nObjectStep = 2;

    /// <summary>The step determines what an object is: a chest, or something that lifts a curse.</summary>
    public void RuinsReclaimObjectInteractionStart(CsRuinsReclaimObject csRuinsReclaimObject)
    {
        Log.Info($"RuinsReclaimObjectInteractionStart()  {csRuinsReclaimObject.InstanceId}");
        var lInstanceId = csRuinsReclaimObject.InstanceId;
        // The step type and the object's own data must both fit. Without a step neither pattern
        // matches, and a chest step whose object has no arrangement doesn't fall through to the
        // curse branch, because that one excludes the chest type. Both cases end in the last
        // branch, which reports a cancelled start so that listeners know no interaction began.
        if (m_csRuinsReclaimStep is { Type: c_nObjectStep } && csRuinsReclaimObject.RuinsReclaimObjectArrange is { } arrange)
            BeginInteraction(new RuinsReclaimRewardObjectInteractionStartCommandBody { instanceId = lInstanceId },
                lInstanceId, csRuinsReclaimObject.ObjectId, arrange.ObjectInteractionDuration, arrange.ArrangeNo);
        else if (m_csRuinsReclaimStep is { Type: not c_nObjectStep } && csRuinsReclaimObject.RuinsReclaimStepWaveSkill is { } skill)
            BeginInteraction(new RuinsReclaimMonsterTransformationCancelObjectInteractionStartCommandBody { instanceId = lInstanceId },
                lInstanceId, csRuinsReclaimObject.ObjectId, skill.ObjectInteractionDuration);
        else
            EventDungeonInteractionStartCancel?.Invoke();
    }

    /// <summary>
    /// Takes the object from m_lInstanceId instead of a parameter. Unlike
    /// RuinsReclaimObjectInteractionStart, it doesn't look at the step and passes no object id,
    /// duration or arrangement number.
    /// </summary>
    public void SendRuinsReclaimRewardObjectInteractionStart() =>
        BeginInteraction(new RuinsReclaimRewardObjectInteractionStartCommandBody { instanceId = m_lInstanceId }, m_lInstanceId);

    /// <summary>
    /// The same short form for an object that lifts the curse. The caller must already know which
    /// kind of object it is, since the step isn't consulted.
    /// </summary>
    public void SendRuinsReclaimMonsterTransformationCancelObjectInteractionStart() =>
        BeginInteraction(
            new RuinsReclaimMonsterTransformationCancelObjectInteractionStartCommandBody { instanceId = m_lInstanceId },
            m_lInstanceId
        );

    /// <summary>
    /// One message serves both kinds of object. It goes out through Tell and not Command, and the
    /// server's word on it comes as a separate cancel event for chests and for curse objects.
    /// </summary>
    public static void SendRuinsReclaimObjectInteractionCancel() => Tell(new CEBRuinsReclaimObjectInteractionCancelEventBody());

    // Chests

    public event Delegate? EventRuinsReclaimRewardObjectInteractionStart;
    public event Delegate? EventRuinsReclaimRewardObjectInteractionCancel;
    public event Delegate<PDItemBooty, long>? EventRuinsReclaimRewardObjectInteractionFinished;

    void OnEventResRuinsReclaimRewardObjectInteractionStart(
        int nReturnCode,
        RuinsReclaimRewardObjectInteractionStartResponseBody responseBody
    ) => InteractionBegun(nReturnCode, "A110_ERROR_009", 5, EventRuinsReclaimRewardObjectInteractionStart);

    void OnEventEvtRuinsReclaimRewardObjectInteractionCancel(SEBRuinsReclaimRewardObjectInteractionCancelEventBody eventBody) =>
        InteractionCanceled(EventRuinsReclaimRewardObjectInteractionCancel);

    void OnEventEvtRuinsReclaimRewardObjectInteractionFinished(SEBRuinsReclaimRewardObjectInteractionFinishedEventBody eventBody)
    {
        // Gold and slots are taken over before the event is raised, so a listener that reads them
        // finds the contents of the chest already counted.
        TakeGold(eventBody.gold, eventBody.maxGold);
        MergeSlots(eventBody.changedInventorySlots);
        // The instance id comes from InteractionEnded, not from the event body. The lambda joins
        // it to the booty, which InteractionEnded knows nothing about.
        InteractionEnded(lInstanceId => EventRuinsReclaimRewardObjectInteractionFinished?.Invoke(eventBody.booty, lInstanceId));
    }

    // The curse, and the objects that lift it

    public event Delegate<PDRuinsReclaimMonsterTransformationCancelObjectInstance[], PDVector3>? EventRuinsReclaimStepWaveSkillCast;
    /// <summary>
    /// The int is the id of the monster the hero turns into, the array holds the abnormal state
    /// effects removed with the change. The version for other heroes further down puts the hero's
    /// Guid in front.
    /// </summary>
    public event Delegate<int, long[]>? EventRuinsReclaimMonsterTransformationStart;
    public event Delegate? EventRuinsReclaimMonsterTransformationFinished;
    public event Delegate<long>? EventRuinsReclaimMonsterTransformationCancelObjectLifetimeEnded;
    public event Delegate? EventRuinsReclaimMonsterTransformationCancelObjectInteractionStart;
    public event Delegate? EventRuinsReclaimMonsterTransformationCancelObjectInteractionCancel;
    public event Delegate<long>? EventRuinsReclaimMonsterTransformationCancelObjectInteractionFinished;

    /// <summary>
    /// Passes on the objects the cast created and the position it aimed at. Being hit is a separate
    /// matter: a transformation is announced by its own start event.
    /// </summary>
    void OnEventEvtRuinsReclaimStepWaveSkillCast(SEBRuinsReclaimStepWaveSkillCastEventBody eventBody) =>
        EventRuinsReclaimStepWaveSkillCast?.Invoke(eventBody.createdObjectInsts, eventBody.targetPosition);

    /// <summary>
    /// Sets no flag for the curse. The answer handler below asks the hero itself, through
    /// IsTransformationStateMonster.
    /// </summary>
    void OnEventEvtRuinsReclaimMonsterTransformationStart(SEBRuinsReclaimMonsterTransformationStartEventBody eventBody) =>
        EventRuinsReclaimMonsterTransformationStart?.Invoke(eventBody.transformationMonsterId, eventBody.removedAbnormalStateEffects);

    void OnEventEvtRuinsReclaimMonsterTransformationFinished(SEBRuinsReclaimMonsterTransformationFinishedEventBody eventBody) =>
        EventRuinsReclaimMonsterTransformationFinished?.Invoke();

    /// <summary>
    /// Raises the event with the object's id and leaves the state of a running interaction alone;
    /// that is closed only by the cancel and finish handlers.
    /// </summary>
    void OnEventEvtRuinsReclaimMonsterTransformationCancelObjectLifetimeEnded(
        SEBRuinsReclaimMonsterTransformationCancelObjectLifetimeEndedEventBody eventBody
    ) => EventRuinsReclaimMonsterTransformationCancelObjectLifetimeEnded?.Invoke(eventBody.instanceId);

    /// <summary>Only the cursed can press this. If the curse has ended before the server was asked, they have got what they wanted.</summary>
    void OnEventResRuinsReclaimMonsterTransformationCancelObjectInteractionStart(
        int nReturnCode,
        RuinsReclaimMonsterTransformationCancelObjectInteractionStartResponseBody responseBody
    )
    {
        // A refusal is shown as an error only while the hero is still a monster. Any code other
        // than 0 after the transformation has ended becomes a plain cancel, and InteractionBegun
        // with its error key is skipped. Code 0 goes to InteractionBegun in either case.
        if (nReturnCode != 0 && !CsMyPlayer.Is(hero => hero.IsTransformationStateMonster()))
            EventDungeonInteractionStartCancel?.Invoke();
        else
            InteractionBegun(nReturnCode, "A110_ERROR_008", 6, EventRuinsReclaimMonsterTransformationCancelObjectInteractionStart);
    }

    void OnEventEvtRuinsReclaimMonsterTransformationCancelObjectInteractionCancel(
        SEBRuinsReclaimMonsterTransformationCancelObjectInteractionCancelEventBody eventBody
    ) => InteractionCanceled(EventRuinsReclaimMonsterTransformationCancelObjectInteractionCancel);

    /// <summary>
    /// Closes the interaction but doesn't change the hero back. CsPlayThemeDungeonRuinsReclaim does
    /// that in its handler named after this event.
    /// </summary>
    void OnEventEvtRuinsReclaimMonsterTransformationCancelObjectInteractionFinished(
        SEBRuinsReclaimMonsterTransformationCancelObjectInteractionFinishedEventBody eventBody
    ) => InteractionEnded(lInstanceId => EventRuinsReclaimMonsterTransformationCancelObjectInteractionFinished?.Invoke(lInstanceId));

    // Other heroes

    public event Delegate<Guid, long>? EventHeroRuinsReclaimRewardObjectInteractionStart;
    public event Delegate<Guid, long>? EventHeroRuinsReclaimRewardObjectInteractionCancel;
    public event Delegate<Guid, long>? EventHeroRuinsReclaimRewardObjectInteractionFinished;
    public event Delegate<Guid, int, long[]>? EventHeroRuinsReclaimMonsterTransformationStart;
    public event Delegate<Guid>? EventHeroRuinsReclaimMonsterTransformationFinished;
    public event Delegate<Guid, long>? EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionStart;
    public event Delegate<Guid, long>? EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionCancel;
    public event Delegate<Guid, long>? EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionFinished;

    /// <summary>
    /// From here on heroId says whom a report is about. These handlers go round InteractionBegun,
    /// InteractionCanceled and InteractionEnded, because those keep track of the player's own
    /// interaction, which another hero's report must not start or end.
    /// </summary>
    void OnEventEvtHeroRuinsReclaimRewardObjectInteractionStart(SEBHeroRuinsReclaimRewardObjectInteractionStartEventBody eventBody) =>
        EventHeroRuinsReclaimRewardObjectInteractionStart?.Invoke(eventBody.heroId, eventBody.objectInstanceId);

    void OnEventEvtHeroRuinsReclaimRewardObjectInteractionCancel(SEBHeroRuinsReclaimRewardObjectInteractionCancelEventBody eventBody) =>
        EventHeroRuinsReclaimRewardObjectInteractionCancel?.Invoke(eventBody.heroId, eventBody.objectInstanceId);

    /// <summary>
    /// Nothing is merged into gold or inventory, unlike for the player's own chest: the contents
    /// belong to the hero named here.
    /// </summary>
    void OnEventEvtHeroRuinsReclaimRewardObjectInteractionFinished(SEBHeroRuinsReclaimRewardObjectInteractionFinishedEventBody eventBody) =>
        EventHeroRuinsReclaimRewardObjectInteractionFinished?.Invoke(eventBody.heroId, eventBody.objectInstanceId);

    void OnEventEvtHeroRuinsReclaimMonsterTransformationStart(SEBHeroRuinsReclaimMonsterTransformationStartEventBody eventBody) =>
        EventHeroRuinsReclaimMonsterTransformationStart?.Invoke(
            eventBody.heroId,
            eventBody.transformationMonsterId,
            eventBody.removedAbnormalStateEffects
        );

    void OnEventEvtHeroRuinsReclaimMonsterTransformationFinished(SEBHeroRuinsReclaimMonsterTransformationFinishedEventBody eventBody) =>
        EventHeroRuinsReclaimMonsterTransformationFinished?.Invoke(eventBody.heroId);

    void OnEventEvtHeroRuinsReclaimMonsterTransformationCancelObjectInteractionStart(
        SEBHeroRuinsReclaimMonsterTransformationCancelObjectInteractionStartEventBody eventBody
    ) => EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionStart?.Invoke(eventBody.heroId, eventBody.objectInstanceId);

    void OnEventEvtHeroRuinsReclaimMonsterTransformationCancelObjectInteractionCancel(
        SEBHeroRuinsReclaimMonsterTransformationCancelObjectInteractionCancelEventBody eventBody
    ) => EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionCancel?.Invoke(eventBody.heroId, eventBody.objectInstanceId);

    /// <summary>
    /// The end of the interaction and the end of the transformation are separate reports. This one
    /// carries the object's id as well, the other only the hero's.
    /// </summary>
    void OnEventEvtHeroRuinsReclaimMonsterTransformationCancelObjectInteractionFinished(
        SEBHeroRuinsReclaimMonsterTransformationCancelObjectInteractionFinishedEventBody eventBody
    ) => EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionFinished?.Invoke(eventBody.heroId, eventBody.objectInstanceId);
}
