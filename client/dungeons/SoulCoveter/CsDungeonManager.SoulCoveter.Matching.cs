/*
 * Handles the search for companions for the soul coveter, from the player's request to being
 * called into the dungeon. The handlers for replies and server events hand their results to shared
 * methods such as Match and DropOut, which are told by EnDungeonPlay.SoulCoveter whose search is
 * meant. What is special here is the difficulty: it is kept when a search starts or a party enters
 * a room, and dropped on banishment. It has to be known before the hero arrives, because the waves
 * are looked up in it.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the soul coveter.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState SoulCoveterMatchingState => MatchingOf(EnDungeonPlay.SoulCoveter).State;
    /// <summary>
    /// Passes on EndsAt as it is; nothing is subtracted here, so despite the name it isn't a span
    /// that counts down.
    /// </summary>
    public float SoulCoveterMatchingRemainingTime => MatchingOf(EnDungeonPlay.SoulCoveter).EndsAt;

    public event Delegate? EventSoulCoveterMatchingStart;
    public event Delegate? EventSoulCoveterMatchingCancel;
    public event Delegate? EventSoulCoveterMatchingStatusChanged;
    public event Delegate? EventSoulCoveterMatchingRoomPartyEnter;
    public event Delegate? EventSoulCoveterMatchingRoomBanished;
    public event Delegate? EventContinentExitForSoulCoveterEnter;

    /// <summary>
    /// The difficulty is set in the action handed to Command, not in the reply's handler, which
    /// gets no difficulty from here. An unknown number leaves it null, and the waves then stay null
    /// too.
    /// </summary>
    public void SendSoulCoveterMatchingStart(bool bPartyEntrance, int nDifficulty) => Command(
        new SoulCoveterMatchingStartCommandBody { isPartyEntrance = bPartyEntrance, difficulty = nDifficulty },
        () => m_csSoulCoveterDifficulty = SoulCoveter?.GetSoulCoveterDifficulty(nDifficulty)
    );

    public void SendSoulCoveterMatchingCancel() => Command(new SoulCoveterMatchingCancelCommandBody());

    void OnEventResSoulCoveterMatchingStart(int nReturnCode, SoulCoveterMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A74_ERROR_001", 8), EnDungeonPlay.SoulCoveter, EventSoulCoveterMatchingStart, responseBody);

    void OnEventResSoulCoveterMatchingCancel(int nReturnCode, SoulCoveterMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A74_ERROR_002", 1), EnDungeonPlay.SoulCoveter, EventSoulCoveterMatchingCancel);

    void OnEventEvtSoulCoveterMatchingStatusChanged(SEBSoulCoveterMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.SoulCoveter, EventSoulCoveterMatchingStatusChanged, eventBody);

    void OnEventEvtSoulCoveterMatchingRoomPartyEnter(SEBSoulCoveterMatchingRoomPartyEnterEventBody eventBody)
    {
        // Here the server's event tells the difficulty, since this client may not have started the
        // search itself. It is set first, so that listeners to the event already find it.
        m_csSoulCoveterDifficulty = SoulCoveter?.GetSoulCoveterDifficulty(eventBody.difficulty);
        MatchWithParty(EnDungeonPlay.SoulCoveter, EventSoulCoveterMatchingRoomPartyEnter, eventBody);
    }

    /// <summary>
    /// Forgets difficulty and wave before anyone is told, so that no listener sees the choice of a
    /// search that is over.
    /// </summary>
    void OnEventEvtSoulCoveterMatchingRoomBanished(SEBSoulCoveterMatchingRoomBanishedEventBody eventBody)
    {
        (m_csSoulCoveterDifficulty, m_csSoulCoveterDifficultyWave) = (null, null);
        DropOut(EnDungeonPlay.SoulCoveter, EventSoulCoveterMatchingRoomBanished, eventBody.banishType);
    }

    void OnEventEvtContinentExitForSoulCoveterEnter(SEBContinentExitForSoulCoveterEnterEventBody eventBody) =>
        CalledAway(EnDungeonPlay.SoulCoveter, EventContinentExitForSoulCoveterEnter);
}
