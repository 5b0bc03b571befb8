/*
 * Follows a run through the altar of fear, from the arrival of the party to its end. The stage is
 * already known from being called away; on arrival and at each wave start the current wave is
 * looked up in it by number. Each handler stores the new values before it raises its event, as the
 * panels and the scene read stage and wave from the manager. The manager also relays signals about
 * the monster with the relic between parts of the client that don't know each other.
 */
using ClientCommon;

namespace Mrvn;

// The altar of fear: each wave brings a monster that carries a relic and doesn't stay long.
public partial class CsDungeonManager
{
    /// <summary>Chosen by the server, and kept until the next one.</summary>
    CsFearAltarStage? m_csFearAltarStage;
    /// <summary>
    /// While this is null, the quest board has no guide to show.
    /// </summary>
    CsFearAltarStageWave? m_csFearAltarStageWave;

    public static CsFearAltar? FearAltar => CsGameData.Instance.FearAltar;

    // Entering

    public event Delegate<Guid, PDVector3, float, PDHero[], PDMonsterInstance[]>? EventFearAltarEnter;

    public void FearAltarEnter() => SendFearAltarEnter();
    public void SendFearAltarEnter() => Command(new FearAltarEnterCommandBody());

    void OnEventResFearAltarEnter(int nReturnCode, FearAltarEnterResponseBody responseBody)
    {
        // After a failed arrival the matching state, the play count and the wave all stay as they
        // were.
        if (!HasArrived(nReturnCode, "A116_ERROR_003", 1))
            return;
        // The search is over once the hero is inside. Neither an event nor a status is passed, so
        // the entry is updated quietly.
        Match(EnDungeonPlay.FearAltar, null);
        // The server's total for the day replaces the old one, together with the date it belongs
        // to.
        if (FearAltar is { } altar)
            (altar.DailyFearAltarPlayCount, altar.PlayDate) = (responseBody.playCount, responseBody.date);
        // The wave is set on arrival too, since a hero may join when the fight is under way. It
        // has to be in place before the event, which makes the quest board read it.
        m_csFearAltarStageWave = m_csFearAltarStage?.GetFearAltarStageWave(responseBody.waveNo);
        // Heroes and monsters that are already there are handed over with the position, so the
        // scene can show them along with the hero.
        Arrived(m_csFearAltarStage?.Location?.LocationId, responseBody, () =>
            EventFearAltarEnter?.Invoke(
                responseBody.placeInstanceId,
                responseBody.position,
                responseBody.rotationY,
                responseBody.heroes,
                responseBody.monsterInsts
            )
        );
    }

    // Waves

    public event Delegate<PDFearAltarMonsterInstance[], PDFearAltarHalidomMonsterInstance?>? EventFearAltarWaveStart;
    public event Delegate<long, PDFearAltarHero[], bool>? EventFearAltarClear;
    public event Delegate? EventFearAltarFail;

    void OnEventEvtFearAltarWaveStart(SEBFearAltarWaveStartEventBody eventBody)
    {
        // Replaced before the event is raised, as the quest board takes its guide from here and
        // not from the event's values.
        m_csFearAltarStageWave = m_csFearAltarStage?.GetFearAltarStageWave(eventBody.waveNo);
        StepStarted(() => EventFearAltarWaveStart?.Invoke(eventBody.monsterInsts, eventBody.halidomMonsterInst));
    }

    void OnEventEvtFearAltarClear(SEBFearAltarClearEventBody eventBody)
    {
        // The experience is applied first, because the event also reports whether it brought a new
        // level.
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHP, eventBody.hp);
        Ended(true, () => EventFearAltarClear?.Invoke(eventBody.acquiredExp, eventBody.clearedHeroes, bLevelUp));
    }

    /// <summary>
    /// A failure brings no experience, so there is nothing to apply before the end is announced.
    /// </summary>
    void OnEventEvtFearAltarFail(SEBFearAltarFailEventBody eventBody) => Ended(false, () => EventFearAltarFail?.Invoke());

    // The monster with the relic

    public event Delegate? EventFearAltarHalidomMonsterKill;
    public event Delegate? EventFearAltarHalidomMonsterKillFail;
    public event Delegate? EventClickFearAltarTargetHalidomMonsterTargetButton;

    /// <summary>
    /// These three only pass a signal on. A click on the panel's button reaches the scene this way,
    /// which then selects the monster; the two about the kill make the panel hide that button
    /// again.
    /// </summary>
    public void OnEventFearAltarHalidomMonsterKill() => EventFearAltarHalidomMonsterKill?.Invoke();
    public void OnEventFearAltarHalidomMonsterKillFail() => EventFearAltarHalidomMonsterKillFail?.Invoke();
    public void OnEventClickFearAltarTargetHalidomMonsterTargetButton() => EventClickFearAltarTargetHalidomMonsterTargetButton?.Invoke();

    // Leaving

    public event Delegate<int>? EventFearAltarExit;
    public event Delegate<int>? EventFearAltarAbandon;
    public event Delegate<int>? EventFearAltarBanished;
    public event Delegate? EventFearAltarRevive;

    public void SendFearAltarExit() => Command(new FearAltarExitCommandBody());
    public void SendFearAltarAbandon() => Command(new FearAltarAbandonCommandBody());
    public void FearAltarRevive() => SendFearAltarRevive();
    public void SendFearAltarRevive() => Command(new FearAltarReviveCommandBody());

    void OnEventResFearAltarExit(int nReturnCode, FearAltarExitResponseBody responseBody) =>
        Left(HasLeft(nReturnCode, "A116_ERROR_004", 1), responseBody, EventFearAltarExit);

    /// <summary>
    /// Abandoning is judged by Succeeded and a normal exit by HasLeft, but both end in the same
    /// Left.
    /// </summary>
    void OnEventResFearAltarAbandon(int nReturnCode, FearAltarAbandonResponseBody responseBody) =>
        Left(Succeeded(nReturnCode, "A116_ERROR_005", 1), responseBody, EventFearAltarAbandon);

    void OnEventEvtFearAltarBanished(SEBFearAltarBanishedEventBody eventBody) => Left(eventBody, EventFearAltarBanished);

    void OnEventResFearAltarRevive(int nReturnCode, FearAltarReviveResponseBody responseBody) =>
        Revived(Succeeded(nReturnCode, "A116_ERROR_006", 3), responseBody, EventFearAltarRevive);
}
