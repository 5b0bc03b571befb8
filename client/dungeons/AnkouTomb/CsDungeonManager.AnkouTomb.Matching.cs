/*
 * Sends the matchmaking commands for the tomb of Ankou and hands answers and server events to the
 * helpers shared with other kinds of play. In addition it carries a difficulty, which is kept
 * apart from m_nDifficulty while the hero waits. It is set by the start command or by the party
 * event, and copied to m_nDifficulty when the hero is called out of the continent.
 */
using ClientCommon;

namespace Mrvn;

// Matchmaking for the tomb of Ankou.
public partial class CsDungeonManager
{
    public EnDungeonMatchingState AnkouTombMatchingState => MatchingOf(EnDungeonPlay.AnkouTomb).State;
    public float AnkouTombMatchingRemainingTime => MatchingOf(EnDungeonPlay.AnkouTomb).EndsAt;

    /// <summary>The run takes this over when it begins. Until then, the hero may play, skip and look at other dungeons.</summary>
    [OfRun(EnDungeonPlay.AnkouTomb), As(null)] int m_nAnkouTombMatchingDifficulty;

    public event Delegate? EventAnkouTombMatchingStart;
    public event Delegate? EventAnkouTombMatchingCancel;
    public event Delegate? EventAnkouTombMatchingStatusChanged;
    public event Delegate<int>? EventAnkouTombMatchingRoomPartyEnter;
    public event Delegate? EventAnkouTombMatchingRoomBanished;
    public event Delegate? EventContinentExitForAnkouTombEnter;

    /// <summary>
    /// The difficulty is stored in a callback given to Command, not by this method itself.
    /// </summary>
    public void SendAnkouTombMatchingStart(bool bPartyEntrance, int nDifficulty) => Command(
        new AnkouTombMatchingStartCommandBody { isPartyEntrance = bPartyEntrance, difficulty = nDifficulty },
        () => m_nAnkouTombMatchingDifficulty = nDifficulty
    );

    public void SendAnkouTombMatchingCancel() => Command(new AnkouTombMatchingCancelCommandBody());

    void OnEventResAnkouTombMatchingStart(int nReturnCode, AnkouTombMatchingStartResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A162_ERROR_001", 11), EnDungeonPlay.AnkouTomb, EventAnkouTombMatchingStart, responseBody);

    void OnEventResAnkouTombMatchingCancel(int nReturnCode, AnkouTombMatchingCancelResponseBody responseBody) =>
        Match(Succeeded(nReturnCode, "A162_ERROR_002", 1), EnDungeonPlay.AnkouTomb, EventAnkouTombMatchingCancel);

    void OnEventEvtAnkouTombMatchingStatusChanged(SEBAnkouTombMatchingStatusChangedEventBody eventBody) =>
        Match(EnDungeonPlay.AnkouTomb, EventAnkouTombMatchingStatusChanged, eventBody);

    void OnEventEvtAnkouTombMatchingRoomPartyEnter(SEBAnkouTombMatchingRoomPartyEnterEventBody eventBody)
    {
        // Stored here as well, because a party's matching can reach this client without a start
        // command of its own.
        m_nAnkouTombMatchingDifficulty = eventBody.difficulty;
        // The lambda adds the difficulty, since the helper raises an event without arguments.
        MatchWithParty(EnDungeonPlay.AnkouTomb, () => EventAnkouTombMatchingRoomPartyEnter?.Invoke(eventBody.difficulty), eventBody);
    }

    void OnEventEvtAnkouTombMatchingRoomBanished(SEBAnkouTombMatchingRoomBanishedEventBody eventBody) =>
        DropOut(EnDungeonPlay.AnkouTomb, EventAnkouTombMatchingRoomBanished, eventBody.banishType);

    void OnEventEvtContinentExitForAnkouTombEnter(SEBContinentExitForAnkouTombEnterEventBody eventBody)
    {
        // Must come before CalledAway, so that the entry that follows uses the matched difficulty.
        // If the hero was matched for 3 and has since looked at 5 elsewhere, this brings back 3.
        m_nDifficulty = m_nAnkouTombMatchingDifficulty;
        CalledAway(EnDungeonPlay.AnkouTomb, EventContinentExitForAnkouTombEnter);
    }
}
