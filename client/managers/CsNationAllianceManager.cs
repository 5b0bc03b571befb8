/*
 * Mirrors the server's list of alliances between nations and of open proposals. Login fills both
 * lists, and later messages add or remove single entries before raising an event. Changes come in
 * two ways: as responses to commands that this hero sent, and as server events about decisions
 * made elsewhere. For commands about an existing entry, its id is remembered when sending, because
 * the response handler needs it to find the entry.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Alliances between nations, and pending proposals.</summary>
[Properties]
public partial class CsNationAllianceManager : CsManager
{
    public static CsNationAllianceManager Instance => CsSingleton<CsNationAllianceManager>.GetInstance();

    readonly List<CsNationAlliance> m_listCsNationAlliance = [];
    readonly List<CsNationAllianceApplication> m_listCsNationAllianceApplication = [];

    /// <summary>Arguments of the last command.</summary>
    Guid m_guidApplicationId;
    Guid m_guidNationAllianceId;

    /// <summary>
    /// These five are raised by responses to the hero's own commands, and the six further down by
    /// server events. A window that must follow both has to subscribe to both groups.
    /// </summary>
    public event Delegate? EventNationAllianceApply;
    public event Delegate<CsNationAlliance>? EventNationAllianceApplicationAccept;
    public event Delegate? EventNationAllianceApplicationCancel;
    public event Delegate? EventNationAllianceApplicationReject;
    public event Delegate? EventNationAllianceBreak;

    public event Delegate? EventNationAllianceApplied;
    public event Delegate<CsNationAlliance>? EventNationAllianceConcluded;
    public event Delegate? EventNationAllianceApplicationAccepted;
    public event Delegate? EventNationAllianceApplicationCanceled;
    public event Delegate? EventNationAllianceApplicationRejected;
    public event Delegate? EventNationAllianceBroken;

    public override void Login(HeroLoginResponseBody login) => Init(login.nationAlliances, login.nationAllianceApplications);

    /// <summary>
    /// Null arrays count as empty, so a hero without alliances or proposals starts with empty
    /// lists.
    /// </summary>
    public void Init(PDNationAlliance[]? nationAlliances, PDNationAllianceApplication[]? nationAllianceApplications)
    {
        Subscribe();
        m_listCsNationAlliance.Refill((nationAlliances ?? []).Select(alliance => new CsNationAlliance(alliance)));
        m_listCsNationAllianceApplication.Refill(
            (nationAllianceApplications ?? []).Select(application => new CsNationAllianceApplication(application))
        );
    }

    // Allies

    public CsNationAlliance? GetNationAlliance(Guid guidId) => m_listCsNationAlliance.Find(alliance => alliance.Id == guidId);
    /// <summary>
    /// Finds the alliance from either side. GetNationAllianceId builds on it and returns a nation,
    /// not the alliance's Guid: for the nations 2 and 5, asking for 2 gives 5 and asking for 5
    /// gives 2.
    /// </summary>
    public CsNationAlliance? GetNationAlliance(int nNationId) =>
        m_listCsNationAlliance.Find(alliance => alliance.Nations.Contains(nNationId));

    /// <summary>The nation that this one is allied with; 0 for none.</summary>
    public int GetNationAllianceId(int nNationId) =>
        GetNationAlliance(nNationId)?.Nations.LastOrDefault(nOther => nOther != nNationId) ?? 0;

    /// <summary>
    /// Also serves as the test for duplicates when a proposal is added.
    /// </summary>
    public CsNationAllianceApplication? GetNationAllianceApplication(Guid guidId) =>
        m_listCsNationAllianceApplication.Find(application => application.Id == guidId);

    /// <summary>The proposal that one nation has sent to another.</summary>
    public CsNationAllianceApplication? GetNationAllianceApplication(int nFrom, int nTo) =>
        m_listCsNationAllianceApplication.Find(application => application.NationId == nFrom && application.TargetNationId == nTo);

    /// <summary>
    /// Only proposals that the nation has sent itself; those it has received are left out.
    /// </summary>
    public List<int> GetNationIdAllianceApplicationList(int nNationId) =>
        [
            .. m_listCsNationAllianceApplication
                .Where(application => application.NationId == nNationId)
                .Select(application => application.TargetNationId),
        ];

    // The server may send the same entry twice; keep one.

    CsNationAlliance Add(PDNationAlliance nationAlliance)
    {
        // Returns the entry already in the list instead of a second object, so the events hand out
        // the same instance that the lookups find.
        if (GetNationAlliance(nationAlliance.id) is { } known)
            return known;
        var alliance = new CsNationAlliance(nationAlliance);
        m_listCsNationAlliance.Add(alliance);
        return alliance;
    }

    void Add(PDNationAllianceApplication application)
    {
        // A proposal that is already known is left as it is, without taking over data from the new
        // message.
        if (GetNationAllianceApplication(application.id) == null)
            m_listCsNationAllianceApplication.Add(new(application));
    }

    /// <summary>
    /// An id that isn't in the list changes nothing, so a removal may be reported more than once.
    /// </summary>
    void RemoveNationAllianceApplication(Guid guidId) =>
        m_listCsNationAllianceApplication.RemoveAll(application => application.Id == guidId);
    void RemoveNationAlliance(Guid guidId) => m_listCsNationAlliance.RemoveAll(alliance => alliance.Id == guidId);

    // Decisions that the hero makes for the nation

    public void SendNationAllianceApply(int nTargetNationId) =>
        Command(new NationAllianceApplyCommandBody { targetNationId = nTargetNationId });
    public void SendNationAllianceApplicationAccept(Guid guidApplicationId) =>
        Decide(guidApplicationId, new NationAllianceApplicationAcceptCommandBody { applicationId = guidApplicationId });
    public void SendNationAllianceApplicationCancel(Guid guidApplicationId) =>
        Decide(guidApplicationId, new NationAllianceApplicationCancelCommandBody { applicationId = guidApplicationId });
    public void SendNationAllianceApplicationReject(Guid guidApplicationId) =>
        Decide(guidApplicationId, new NationAllianceApplicationRejectCommandBody { applicationId = guidApplicationId });

    /// <summary>
    /// The response handlers read the id from the field. It is set in the callback given to
    /// Command, not up front, so that it goes with the command it belongs to.
    /// </summary>
    void Decide(Guid guidApplicationId, CommandBody body) => Command(body, () => m_guidApplicationId = guidApplicationId);

    /// <summary>
    /// Uses a field of its own, since this id names an alliance and not a proposal.
    /// </summary>
    public void SendNationAllianceBreak(Guid guidNationAllianceId) => Command(
        new NationAllianceBreakCommandBody { nationAllianceId = guidNationAllianceId },
        () => m_guidNationAllianceId = guidNationAllianceId
    );

    void OnEventResNationAllianceApply(int nReturnCode, NationAllianceApplyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A61_ERROR_0010", 9))
            return;
        // The fund is the server's new total, not a difference, so nothing is subtracted here.
        MyHero.NationFund = responseBody.fund;
        Add(responseBody.application);
        EventNationAllianceApply?.Invoke();
    }

    void OnEventResNationAllianceApplicationAccept(int nReturnCode, NationAllianceApplicationAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A61_ERROR_0011", 4))
            return;
        MyHero.NationFund = responseBody.fund;
        // The proposal goes first and the alliance comes in before the event, so subscribers never
        // see the two nations as allies with this proposal still open.
        RemoveNationAllianceApplication(m_guidApplicationId);
        var alliance = Add(responseBody.nationAlliance);
        EventNationAllianceApplicationAccept?.Invoke(alliance);
    }

    void OnEventResNationAllianceApplicationCancel(int nReturnCode, NationAllianceApplicationCancelResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A61_ERROR_0012", 3))
            return;
        // Cancelling brings a new fund total, as applying and accepting do; rejecting does not.
        MyHero.NationFund = responseBody.fund;
        RemoveNationAllianceApplication(m_guidApplicationId);
        EventNationAllianceApplicationCancel?.Invoke();
    }

    void OnEventResNationAllianceApplicationReject(int nReturnCode, NationAllianceApplicationRejectResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A61_ERROR_0013", 3))
            return;
        // Only the proposal disappears. No alliance and no fund are touched.
        RemoveNationAllianceApplication(m_guidApplicationId);
        EventNationAllianceApplicationReject?.Invoke();
    }

    void OnEventResNationAllianceBreak(int nReturnCode, NationAllianceBreakResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A61_ERROR_0014", 6))
            return;
        // Uses the id remembered by SendNationAllianceBreak.
        RemoveNationAlliance(m_guidNationAllianceId);
        EventNationAllianceBreak?.Invoke();
    }

    // Decisions of others

    void OnEventEvtNationAllianceApplied(SEBNationAllianceAppliedEventBody eventBody)
    {
        Add(eventBody.application);
        EventNationAllianceApplied?.Invoke();
    }

    void OnEventEvtNationAllianceConcluded(SEBNationAllianceConcludedEventBody eventBody)
    {
        // Leaves the proposals alone: the one that led to this alliance is removed by the separate
        // message about its acceptance.
        var alliance = Add(eventBody.nationAlliance);
        EventNationAllianceConcluded?.Invoke(alliance);
    }

    void OnEventEvtNationAllianceApplicationAccepted(SEBNationAllianceApplicationAcceptedEventBody eventBody)
    {
        // The id comes from the message and not from m_guidApplicationId, which belongs to the
        // hero's own command and may name another proposal. The same goes for the two handlers
        // below.
        RemoveNationAllianceApplication(eventBody.applicationId);
        EventNationAllianceApplicationAccepted?.Invoke();
    }

    void OnEventEvtNationAllianceApplicationCanceled(SEBNationAllianceApplicationCanceledEventBody eventBody)
    {
        RemoveNationAllianceApplication(eventBody.applicationId);
        EventNationAllianceApplicationCanceled?.Invoke();
    }

    void OnEventEvtNationAllianceApplicationRejected(SEBNationAllianceApplicationRejectedEventBody eventBody)
    {
        RemoveNationAllianceApplication(eventBody.applicationId);
        EventNationAllianceApplicationRejected?.Invoke();
    }

    void OnEventEvtNationAllianceBroken(SEBNationAllianceBrokenEventBody eventBody)
    {
        // The message names the alliance, so m_guidNationAllianceId, which is kept for the hero's
        // own command, isn't read.
        RemoveNationAlliance(eventBody.nationAllianceId);
        EventNationAllianceBroken?.Invoke();
    }
}
