/*
 * Keeps the player's social lists on the client in step with the server. Login fills four of them;
 * the two for friend requests, one for each direction, grow through responses and server events. A
 * Send method hands its command to Command, and where the response handler must know what was
 * asked, the value waits in m_aguidIds, m_lApplicationNo or m_guidTargetHeroId. Response handlers
 * check the return code first and leave the lists alone on failure. Handlers change the lists
 * before they raise their event, so a listener that reads them sees the new state.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Friends, recently met heroes, the blacklist, and heroes who have killed the player.</summary>
[Properties]
public partial class CsFriendManager : CsManager
{
    public static CsFriendManager Instance => CsSingleton<CsFriendManager>.GetInstance();

    readonly List<CsFriend> m_listCsFriend = [];
    readonly List<CsTempFriend> m_listCsTempFriend = [];
    readonly List<CsBlacklistEntry> m_listCsBlacklistEntry = [];
    readonly List<CsDeadRecord> m_listCsDeadRecord = [];

    /// <summary>Friend requests sent, and those received.</summary>
    readonly List<CsFriendApplication> m_listCsFriendApplication = [];
    readonly List<CsFriendApplication> m_listCsFriendApplicationReceived = [];

    /// <summary>
    /// The ids sent with the last delete command. The handler for its response removes these
    /// friends, so they have to be kept until then.
    /// </summary>
    Guid[] m_aguidIds = [];
    /// <summary>
    /// The number of the request last accepted or refused. Both response handlers use it to find
    /// the entry in the received list.
    /// </summary>
    long m_lApplicationNo;
    /// <summary>
    /// Shared by adding to and deleting from the blacklist: each command sets it, and the handler
    /// for its response reads it. This works because a command isn't sent while another one is
    /// pending.
    /// </summary>
    Guid m_guidTargetHeroId;

    public event Delegate? EventFriendList;
    public event Delegate? EventFriendDelete;
    public event Delegate? EventFriendApply;
    public event Delegate? EventFriendApplicationAccept;
    public event Delegate? EventFriendApplicationRefuse;
    public event Delegate<PDSearchHero[]>? EventHeroSearchForFriendApplication;
    public event Delegate? EventBlacklistEntryAdd;
    public event Delegate? EventBlacklistEntryDelete;
    public event Delegate? EventFriendApplicationReceived;
    public event Delegate? EventFriendApplicationCanceled;
    public event Delegate? EventFriendApplicationAccepted;
    public event Delegate? EventFriendApplicationRefused;
    public event Delegate? EventTempFriendAdded;
    public event Delegate? EventDeadRecordAdded;

    public override void Login(HeroLoginResponseBody login) =>
        Init(login.friends, login.tempFriends, login.blacklistEntries, login.deadRecords);

    /// <summary>
    /// A null array counts as an empty one, so the four lists are replaced in any case and nothing
    /// is left over from an earlier login. No event is raised here.
    /// </summary>
    public void Init(PDFriend[]? friends, PDTempFriend[]? tempFriends, PDBlacklistEntry[]? blacklistEntries, PDDeadRecord[]? deadRecords)
    {
        Subscribe();
        m_listCsFriend.Refill((friends ?? []).Select(friend => new CsFriend(friend)));
        m_listCsTempFriend.Refill((tempFriends ?? []).Select(friend => new CsTempFriend(friend)));
        m_listCsBlacklistEntry.Refill((blacklistEntries ?? []).Select(entry => new CsBlacklistEntry(entry)));
        m_listCsDeadRecord.Refill((deadRecords ?? []).Select(record => new CsDeadRecord(record)));
    }

    /// <summary>
    /// The lookups return null if there is no match. Friends, recently met heroes and death records
    /// are found by their id, blacklist entries by hero id, and friend requests by number.
    /// </summary>
    public CsFriend? GetFriend(Guid guidId) => m_listCsFriend.Find(guidId, friend => friend.Id);
    public CsTempFriend? GetTempFriend(Guid guidId) => m_listCsTempFriend.Find(guidId, friend => friend.Id);
    public CsDeadRecord? GetDeadRecord(Guid guidId) => m_listCsDeadRecord.Find(guidId, record => record.Id);
    public CsBlacklistEntry? GetBlacklistEntry(Guid guidHeroId) => m_listCsBlacklistEntry.Find(guidHeroId, entry => entry.HeroId);
    public CsFriendApplication? GetFriendApplication(long lNo) => m_listCsFriendApplication.Find(lNo, application => application.No);
    public CsFriendApplication? GetFriendApplicationReceived(long lNo) =>
        m_listCsFriendApplicationReceived.Find(lNo, application => application.No);

    /// <summary>
    /// Without a match the list stays as it is. AddFriend relies on that, because it removes an
    /// entry that usually isn't there.
    /// </summary>
    public void RemoveFriend(Guid guidId) => m_listCsFriend.RemoveFirst(guidId, friend => friend.Id);
    public void RemoveFriendApplication(long lNo) => m_listCsFriendApplication.RemoveFirst(lNo, application => application.No);
    public void RemoveFriendApplicationReceived(long lNo) =>
        m_listCsFriendApplicationReceived.RemoveFirst(lNo, application => application.No);

    /// <summary>
    /// Used both when the player accepts a request and when another hero accepts the player's. It
    /// keeps one entry for each friend, and the new data wins.
    /// </summary>
    void AddFriend(PDFriend? friend)
    {
        // Without friend data there is no id to work with, so requests sent to that hero are not
        // cleared here either. Callers therefore remove the request they know by its number
        // themselves.
        if (friend == null)
            return;
        RemoveFriend(friend.id); // if the other player had ended the friendship, we may still have the old entry
        m_listCsFriend.Add(new(friend));
        // Both heroes may have asked each other. Once they are friends, the player's own request
        // must go too, or Befriend would still report it as pending after the friendship has
        // ended.
        ForgetApplicationTo(friend.id);
    }

    /// <summary>The request to this hero is settled, no matter by whom: the server drops it without telling us.</summary>
    void ForgetApplicationTo(Guid guidHeroId) => m_listCsFriendApplication.RemoveAll(application => application.TargetId == guidHeroId);

    /// <summary>
    /// Sends a friend request, unless the client already knows why it would fail. Returns false if nothing has happened: the friend list is
    /// full, or another command is pending.
    /// </summary>
    public bool Befriend(Guid guidHeroId)
    {
        // Room is checked on the client so that no command is sent for a full list. At a limit of
        // 50, the 50th friend can still be requested, but not a 51st.
        var bRoom = m_listCsFriend.Count < CsGameConfig.Instance.FriendMaxCount;
        // The first reason that applies wins: already requested, already a friend, blacklisted.
        // The blacklist counts only while there is room. With a full list and a blacklisted hero,
        // the result is null, so no toast appears and the method returns false below.
        var strWhyNot = m_listCsFriendApplication.Exists(application => application.TargetId == guidHeroId) ? "A108_TXT_02006"
            : GetFriend(guidHeroId) != null ? "A108_TXT_02007"
            : bRoom && GetBlacklistEntry(guidHeroId) != null ? "A108_TXT_02011"
            : null;
        // No known reason leaves two outcomes: a full list gives false without sending, otherwise
        // the result is whether the command could be sent.
        if (strWhyNot == null)
            return bRoom && SendFriendApply(guidHeroId);
        Toast(strWhyNot);
        // A toast counts as something that has happened, so the caller gets true although no
        // request was sent.
        return true;
    }

    // Commands. Answers to friend requests must not be dropped, because their dialog is already closed.

    public void SendFriendList() => WhenFree(() => Command(new FriendListCommandBody()));

    /// <summary>
    /// The ids are stored through the callback given to Command, not before the call. A delete that
    /// can't be sent then has no reason to overwrite the ids of one still waiting for its response.
    /// </summary>
    public void SendFriendDelete(Guid[] aguidFriendIds) =>
        Command(new FriendDeleteCommandBody { friendIds = aguidFriendIds }, () => m_aguidIds = aguidFriendIds);

    public bool SendFriendApply(Guid guidTargetHeroId) => Command(new FriendApplyCommandBody { targetHeroId = guidTargetHeroId });

    public void SendFriendApplicationAccept(long lApplicationNo) =>
        Answer(lApplicationNo, new FriendApplicationAcceptCommandBody { applicationNo = lApplicationNo });

    public void SendFriendApplicationRefuse(long lApplicationNo) =>
        Answer(lApplicationNo, new FriendApplicationRefuseCommandBody { applicationNo = lApplicationNo });

    /// <summary>
    /// The number is stored together with the command, not when the answer is queued. If requests 7
    /// and 8 are answered in quick succession and the number were set at once, the response for 7
    /// would remove request 8.
    /// </summary>
    void Answer(long lApplicationNo, CommandBody body) => WhenFree(() => Command(body, () => m_lApplicationNo = lApplicationNo));

    public bool SendHeroSearchForFriendApplication(string strText) =>
        Command(new HeroSearchForFriendApplicationCommandBody { text = strText });

    public void SendBlacklistEntryAdd(Guid guidTargetHeroId) =>
        Command(new BlacklistEntryAddCommandBody { targetHeroId = guidTargetHeroId }, () => m_guidTargetHeroId = guidTargetHeroId);

    public void SendBlacklistEntryDelete(Guid guidTargetHeroId) =>
        Command(new BlacklistEntryDeleteCommandBody { targetHeroId = guidTargetHeroId }, () => m_guidTargetHeroId = guidTargetHeroId);

    /// <summary>The response is the whole list: former friends are missing, and the online status may have changed.</summary>
    void OnEventResFriendList(int nReturnCode, FriendListResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        m_listCsFriend.Refill(responseBody.friends.Select(friend => new CsFriend(friend)));
        EventFriendList?.Invoke();
    }

    /// <summary>
    /// The friends to remove come from m_aguidIds, not from the response.
    /// </summary>
    void OnEventResFriendDelete(int nReturnCode, FriendDeleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A137_ERROR_002", 2))
            return;
        Array.ForEach(m_aguidIds, RemoveFriend);
        EventFriendDelete?.Invoke();
    }

    void OnEventResFriendApply(int nReturnCode, FriendApplyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A137_ERROR_003", 5))
            return;
        // The entry is built from the server's data because its number is needed later: accepted
        // and refused events name the request by that number.
        m_listCsFriendApplication.Add(new(responseBody.app));
        EventFriendApply?.Invoke();
    }

    /// <summary>
    /// The answered request leaves the received list only now, after success. If the server refuses
    /// the answer, the entry stays.
    /// </summary>
    void OnEventResFriendApplicationAccept(int nReturnCode, FriendApplicationAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A137_ERROR_004", 5))
            return;
        RemoveFriendApplicationReceived(m_lApplicationNo);
        AddFriend(responseBody.newFriend);
        EventFriendApplicationAccept?.Invoke();
    }

    void OnEventResFriendApplicationRefuse(int nReturnCode, FriendApplicationRefuseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A137_ERROR_005", 1))
            return;
        RemoveFriendApplicationReceived(m_lApplicationNo);
        EventFriendApplicationRefuse?.Invoke();
    }

    /// <summary>
    /// The results are only passed on to listeners; nothing is stored here.
    /// </summary>
    void OnEventResHeroSearchForFriendApplication(int nReturnCode, HeroSearchForFriendApplicationResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            EventHeroSearchForFriendApplication?.Invoke(responseBody.results);
    }

    void OnEventResBlacklistEntryAdd(int nReturnCode, BlacklistEntryAddResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A138_ERROR_001", 2))
            return;
        // A hero who is already listed isn't added twice. The steps below still run, so the friend
        // list is put right in either case.
        if (GetBlacklistEntry(responseBody.newEntry.heroId) == null)
            m_listCsBlacklistEntry.Add(new(responseBody.newEntry));
        // Blacklisting a hero also ends the friendship and settles a request sent to that hero.
        // Otherwise the hero would be on both lists until the friend list is next loaded.
        RemoveFriend(m_guidTargetHeroId);
        ForgetApplicationTo(m_guidTargetHeroId);
        EventBlacklistEntryAdd?.Invoke();
    }

    void OnEventResBlacklistEntryDelete(int nReturnCode, BlacklistEntryDeleteResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A138_ERROR_002", 1))
            return;
        // The hero to remove is the one stored when the command was sent; the response body isn't
        // read.
        m_listCsBlacklistEntry.RemoveFirst(m_guidTargetHeroId, entry => entry.HeroId);
        EventBlacklistEntryDelete?.Invoke();
    }

    // Server events

    /// <summary>Accepts or refuses automatically if the player has set that up.</summary>
    void OnEventEvtFriendApplicationReceived(SEBFriendApplicationReceivedEventBody eventBody)
    {
        // A request is handled once for each number. A repeated event must neither list it twice
        // nor send a second automatic answer.
        if (GetFriendApplicationReceived(eventBody.app.no) != null)
            return;
        // Listed before any automatic answer, because the handler for that answer removes it again
        // by its number.
        m_listCsFriendApplicationReceived.Add(new(eventBody.app));
        // Blocking is checked first, so with both settings at 1 the request is refused. An
        // automatic answer doesn't raise EventFriendApplicationReceived, so listeners hear of a
        // request only if the player has to decide.
        if (CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.BlockFriendInvitations) == 1)
            SendFriendApplicationRefuse(eventBody.app.no);
        else if (Settings.GetInt(CsConfiguration.Instance.PlayerPrefsKeyFriendApplicationAutoAccept) == 1)
            SendFriendApplicationAccept(eventBody.app.no);
        else
            EventFriendApplicationReceived?.Invoke();
    }

    /// <summary>
    /// Concerns a request from another hero, hence the received list.
    /// </summary>
    void OnEventEvtFriendApplicationCanceled(SEBFriendApplicationCanceledEventBody eventBody)
    {
        RemoveFriendApplicationReceived(eventBody.applicationNo);
        EventFriendApplicationCanceled?.Invoke();
    }

    void OnEventEvtFriendApplicationAccepted(SEBFriendApplicationAcceptedEventBody eventBody)
    {
        // Removed by number, separately from AddFriend, which does nothing if the event brings no
        // friend data.
        RemoveFriendApplication(eventBody.applicationNo);
        AddFriend(eventBody.newFriend);
        EventFriendApplicationAccepted?.Invoke();
    }

    void OnEventEvtFriendApplicationRefused(SEBFriendApplicationRefusedEventBody eventBody)
    {
        RemoveFriendApplication(eventBody.applicationNo);
        EventFriendApplicationRefused?.Invoke();
    }

    /// <summary>The removed record may belong to the same hero, met again: then the older one goes.</summary>
    void OnEventEvtTempFriendAdded(SEBTempFriendAddedEventBody eventBody)
    {
        // Added at the end, so an older entry for the same hero comes first in the list. With A
        // and B listed and A met again, the list becomes A, B, A, and the removal below leaves B,
        // A.
        if (eventBody.tempFriend != null)
            m_listCsTempFriend.Add(new(eventBody.tempFriend));
        m_listCsTempFriend.RemoveFirst(eventBody.removedTempFriendId, friend => friend.Id);
        EventTempFriendAdded?.Invoke();
    }

    /// <summary>
    /// The server decides which record has to make room and sends its id. The client has no limit
    /// of its own, so skipping the removal would let the list grow. Either half of the event may
    /// have no effect: a null record adds nothing, and an unknown id removes nothing.
    /// </summary>
    void OnEventEvtDeadRecordAdded(SEBDeadRecordAddedEventBody eventBody)
    {
        if (eventBody.record != null)
            m_listCsDeadRecord.Add(new(eventBody.record));
        m_listCsDeadRecord.RemoveFirst(eventBody.removedRecordId, record => record.Id);
        EventDeadRecordAdded?.Invoke();
    }
}
