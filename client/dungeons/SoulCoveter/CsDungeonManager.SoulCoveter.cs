/*
 * Runs the soul coveter from arrival to leaving: requests go out as commands, and the handlers for
 * replies and server events update the state before they raise events for scene and panel. The
 * difficulty is chosen during matchmaking, and each wave is looked up in it by number, so without
 * a difficulty the wave stays null. Arriving, ending, leaving and reviving end in methods shared
 * with other dungeons, which get the event to raise or an action that raises it.
 */
using ClientCommon;

namespace Mrvn;

// The soul coveter: waves of monsters that attack whoever is there.
public partial class CsDungeonManager
{
    /// <summary>
    /// Set by the matchmaking handlers, not by the reply on entering, which only looks up its wave
    /// in it.
    /// </summary>
    [OfRun(EnDungeonPlay.SoulCoveter)] CsSoulCoveterDifficulty? m_csSoulCoveterDifficulty;

    /// <summary>The current wave; null before the first one.</summary>
    [OfRun(EnDungeonPlay.SoulCoveter)] CsSoulCoveterDifficultyWave? m_csSoulCoveterDifficultyWave;

    public static CsSoulCoveter? SoulCoveter => CsGameData.Instance.SoulCoveter;

    // Entering

    public event Delegate<Guid, PDVector3, float, PDHero[], PDMonsterInstance[]>? EventSoulCoveterEnter;

    public void SoulCoveterEnter() => SendSoulCoveterEnter();
    public void SendSoulCoveterEnter() => Command(new SoulCoveterEnterCommandBody());

    void OnEventResSoulCoveterEnter(int nReturnCode, SoulCoveterEnterResponseBody responseBody)
    {
        if (!HasArrived(nReturnCode, "A74_ERROR_003", 1))
            return;
        // Gives the search neither an event nor a body, so no matching event is raised; listeners
        // learn of the arrival through EventSoulCoveterEnter.
        Match(EnDungeonPlay.SoulCoveter, null);
        // Takes the server's count and its date together instead of adding one, so the count is
        // right even if this client missed earlier plays.
        if (SoulCoveter is { } coveter)
            (coveter.SoulCoveterWeeklyPlayCount, coveter.SoulCoveterPlayCountDate) = (responseBody.playCount, responseBody.date);
        CsAccomplishmentManager.Instance.AccSoulCoveterPlayCount = responseBody.accPlayCount;
        // Must be set before the enter event: the scene puts up its curtain only while there is no
        // wave. A waveNo without a matching row gives null, which is how the time before the first
        // wave looks.
        m_csSoulCoveterDifficultyWave = m_csSoulCoveterDifficulty?.GetSoulCoveterDifficultyWave(responseBody.waveNo);
        Arrived(SoulCoveter?.Location?.LocationId, responseBody, () =>
            EventSoulCoveterEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts
            )
        );
    }

    // Waves

    public event Delegate<PDSoulCoveterMonsterInstance[]>? EventSoulCoveterWaveStart;
    public event Delegate<PDItemBooty[]>? EventSoulCoveterClear;
    public event Delegate? EventSoulCoveterFail;

    void OnEventEvtSoulCoveterWaveStart(SEBSoulCoveterWaveStartEventBody eventBody)
    {
        // The new wave is stored before StepStarted, so that whoever hears the event reads this
        // wave and not the last one.
        m_csSoulCoveterDifficultyWave = m_csSoulCoveterDifficulty?.GetSoulCoveterDifficultyWave(eventBody.waveNo);
        StepStarted(() => EventSoulCoveterWaveStart?.Invoke(eventBody.monsterInsts));
    }

    void OnEventEvtSoulCoveterClear(SEBSoulCoveterClearEventBody eventBody)
    {
        // The booty goes into the inventory first, so that listeners to the clear event find the
        // slots up to date.
        MergeSlots(eventBody.changedInventorySlots);
        Ended(true, () => EventSoulCoveterClear?.Invoke(eventBody.booties));
    }

    void OnEventEvtSoulCoveterFail(SEBSoulCoveterFailEventBody eventBody) => Ended(false, () => EventSoulCoveterFail?.Invoke());

    // Leaving

    public event Delegate<int>? EventSoulCoveterExit;
    public event Delegate<int>? EventSoulCoveterAbandon;
    public event Delegate<int>? EventSoulCoveterBanished;
    public event Delegate? EventSoulCoveterRevive;

    public void SendSoulCoveterExit() => Command(new SoulCoveterExitCommandBody());
    public void SendSoulCoveterAbandon() => Command(new SoulCoveterAbandonCommandBody());
    public void SendSoulCoveterRevive() => Command(new SoulCoveterReviveCommandBody());

    void OnEventResSoulCoveterExit(int nReturnCode, SoulCoveterExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A74_ERROR_004", 1), responseBody, EventSoulCoveterExit);

    void OnEventResSoulCoveterAbandon(int nReturnCode, SoulCoveterAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A74_ERROR_007", 2), responseBody, EventSoulCoveterAbandon);

    /// <summary>
    /// Comes from the server unasked, so there is no return code to check, unlike for exit and
    /// abandon.
    /// </summary>
    void OnEventEvtSoulCoveterBanished(SEBSoulCoveterBanishedEventBody eventBody) => Left(eventBody, EventSoulCoveterBanished);

    void OnEventResSoulCoveterRevive(int nReturnCode, SoulCoveterReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A74_ERROR_008", 3), responseBody, EventSoulCoveterRevive);
}
