/*
 * Holds the hero's creatures and the id of the one that accompanies the hero, filled by Login
 * through Init. Commands about a single creature go through Send, which has its id stored in
 * m_guidInstanceId; the response handlers use that id to find or remove the creature. They take
 * over the server's values, apply the hero's HP where it can change, and raise their event last,
 * so listeners see the finished state. Messages about heroes' companions are only passed on as
 * events and leave these fields alone.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's creatures: one accompanies the hero, some cheer, and all of them can be developed.</summary>
[Properties]
public partial class CsCreatureManager : CsManager
{
    public static CsCreatureManager Instance => CsSingleton<CsCreatureManager>.GetInstance();

    /// <summary>
    /// Used both by the checks and by the public properties below, so the number shown and the
    /// number required can't drift apart.
    /// </summary>
    const int c_nRequireItemCount = 1;

    readonly List<CsHeroCreature> m_listCsHeroCreature = [];
    /// <summary>
    /// Holds the default Guid when no creature accompanies the hero. As there is a single field, a
    /// new companion replaces the previous one.
    /// </summary>
    Guid m_guidParticipatedCreatureId;
    /// <summary>
    /// Set together with the count below, at login and by each variation, so both describe the same
    /// day.
    /// </summary>
    [Daily] DateTime m_dtCreatureVariationCountDate;
    [Daily] int m_nDailyCreatureVariationCount;

    // Arguments of the last command.
    [As(null)] Guid m_guidInstanceId;
    /// <summary>
    /// Only composing uses this. The main creature's id is in m_guidInstanceId at the same time.
    /// </summary>
    [As(null)] Guid m_guidMaterialInstanceId;

    public event Delegate? EventCreatureParticipate;
    public event Delegate? EventCreatureParticipationCancel;
    public event Delegate? EventCreatureCheer;
    public event Delegate? EventCreatureCheerCancel;
    public event Delegate? EventCreatureRear;
    public event Delegate? EventCreatureRelease;
    /// <summary>Passes whether the essence counted double, and whether its level increased.</summary>
    public event Delegate<bool, bool>? EventCreatureInject;
    public event Delegate? EventCreatureInjectionRetrieval;
    public event Delegate? EventCreatureVariation;
    public event Delegate? EventCreatureAdditionalAttrSwitch;
    public event Delegate? EventCreatureSkillSlotOpen;
    /// <summary>
    /// Passes the id of the main creature, which is kept.
    /// </summary>
    public event Delegate<Guid>? EventCreatureCompose;
    public event Delegate? EventCreatureEggUse;
    /// <summary>
    /// Passes the hero's id first, then the id of the creature. The second value is an int, unlike
    /// the Guid that names one of the hero's own creatures.
    /// </summary>
    public event Delegate<Guid, int>? EventHeroCreatureParticipated;
    public event Delegate<Guid>? EventHeroCreatureParticipationCanceled;

    /// <summary>How long the button must be held before feeding repeats.</summary>
    public float CreatureFeedStartDelayTime => .5f;

    /// <summary>The interval between two portions while the button is held.</summary>
    public float CreatureFeedDelayTime => .1f;
    public int CreatureVariationRequireItemCount => c_nRequireItemCount;
    public int CreatureSwitchRequireItemCount => c_nRequireItemCount;

    public override void Login(HeroLoginResponseBody login) =>
        Init(login.creatures, login.participatedCreatureId, login.dailyCreatureVariationCount, login.date);

    /// <summary>
    /// A null array means that the hero has no creatures. The companion is kept only as an id,
    /// which can be resolved with GetHeroCreature.
    /// </summary>
    public void Init(PDHeroCreature[]? creatures, Guid guidParticipatedCreatureId, int nDailyCreatureVariationCount, DateTime dtDate)
    {
        Subscribe();
        AddHeroCreatures(creatures ?? []);
        (m_guidParticipatedCreatureId, m_dtCreatureVariationCountDate, m_nDailyCreatureVariationCount) = (
            guidParticipatedCreatureId,
            dtDate,
            nDailyCreatureVariationCount
        );
    }

    /// <summary>
    /// Returns null if the hero doesn't have the creature. Response handlers depend on this, since
    /// a creature can be gone by the time an answer arrives.
    /// </summary>
    public CsHeroCreature? GetHeroCreature(Guid guidInstanceId) =>
        m_listCsHeroCreature.Find(creature => creature.InstanceId == guidInstanceId);

    /// <summary>
    /// An unknown id is no error: nothing matches and the list stays as it is.
    /// </summary>
    public void RemoveHeroCreature(Guid guidInstanceId) =>
        m_listCsHeroCreature.RemoveAll(creature => creature.InstanceId == guidInstanceId);

    /// <summary>
    /// Appends without looking for an id that is already present, so callers must pass only
    /// creatures that are new to the list.
    /// </summary>
    public void AddHeroCreatures(PDHeroCreature[] creatures) =>
        m_listCsHeroCreature.AddRange(creatures.Select(creature => new CsHeroCreature(creature)));

    // Companion and cheering creatures

    public void SendCreatureParticipate(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureParticipateCommandBody { instanceId = guidInstanceId });
    public void SendCreatureParticipationCancel(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureParticipationCancelCommandBody { instanceId = guidInstanceId });
    public void SendCreatureCheer(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureCheerCommandBody { instanceId = guidInstanceId });
    public void SendCreatureCheerCancel(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureCheerCancelCommandBody { instanceId = guidInstanceId });

    /// <summary>
    /// The id is stored in a callback, so Command decides when it is set. The field is shared by
    /// all commands sent this way, so it names the creature of the latest one.
    /// </summary>
    bool Send(Guid guidInstanceId, CommandBody body) => Command(body, () => m_guidInstanceId = guidInstanceId);

    void OnEventResCreatureParticipate(int nReturnCode, CreatureParticipateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // No lookup is needed, because being the companion is recorded here by id and not as a
        // flag on the creature.
        m_guidParticipatedCreatureId = m_guidInstanceId;
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureParticipate?.Invoke();
    }

    void OnEventResCreatureParticipationCancel(int nReturnCode, CreatureParticipationCancelResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        m_guidParticipatedCreatureId = default;
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureParticipationCancel?.Invoke();
    }

    void OnEventResCreatureCheer(int nReturnCode, CreatureCheerResponseBody responseBody)
    {
        // Cheering is a flag on the creature itself, which is why the creature must be found
        // first. Several creatures can have it at once, unlike the single companion.
        if (!Succeeded(nReturnCode, "A145_ERROR_003", 1) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        creature.Cheered = true;
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureCheer?.Invoke();
    }

    void OnEventResCreatureCheerCancel(int nReturnCode, CreatureCheerCancelResponseBody responseBody)
    {
        // Here Succeeded gets only the return code, without a message key as in the handler for
        // cheering.
        if (!Succeeded(nReturnCode) || GetHeroCreature(m_guidInstanceId) is not { } creature)
            return;
        creature.Cheered = false;
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCreatureCheerCancel?.Invoke();
    }

    /// <summary>
    /// The event names its hero by id, so listeners have to check whom it concerns. The own
    /// companion is set by the response handler, not here.
    /// </summary>
    void OnEventEvtHeroCreatureParticipated(SEBHeroCreatureParticipatedEventBody eventBody) =>
        EventHeroCreatureParticipated?.Invoke(eventBody.heroId, eventBody.creatureId);
    void OnEventEvtHeroCreatureParticipationCanceled(SEBHeroCreatureParticipationCanceledEventBody eventBody) =>
        EventHeroCreatureParticipationCanceled?.Invoke(eventBody.heroId);

    // Gaining and releasing creatures

    public void SendCreatureEggUse(int nSlotIndex) => Command(new CreatureEggUseCommandBody { slotIndex = nSlotIndex, useCount = 1 });
    /// <summary>
    /// Returns the result of Command, so the caller can tell whether the command was taken.
    /// </summary>
    public bool SendCreatureRelease(Guid guidInstanceId) =>
        Send(guidInstanceId, new CreatureReleaseCommandBody { instanceId = guidInstanceId });

    void OnEventResCreatureEggUse(int nReturnCode, CreatureEggUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, ["A145_ERROR_01203"]))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        // Comes before the user interface is told, so that the new creatures can already be found
        // by their ids.
        AddHeroCreatures(responseBody.addedHeroCreatures);
        // Builds separate objects for display from the same data. They are not the ones in the
        // list, so a later change to a creature in the list doesn't show in them.
        CsGameEventUIToUI.Instance.OnEventGetHeroCreature([
            .. responseBody.addedHeroCreatures.Select(creature => new CsHeroCreature(creature)),
        ]);
        EventCreatureEggUse?.Invoke();
    }

    void OnEventResCreatureRelease(int nReturnCode, CreatureReleaseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A145_ERROR_006", 1))
            return;
        // Nothing but the id is needed, so there is no lookup. The slots are merged even if the
        // creature had already left the list.
        RemoveHeroCreature(m_guidInstanceId);
        MergeSlots(responseBody.changedInventorySlots);
        EventCreatureRelease?.Invoke();
    }
}
