/*
 * Moves the hero into and around a nation war by five ways: joining, transmission, an NPC, revival
 * and a call. A reply to the first request passes through Goes, which records the destination in
 * MyHero and tells listeners the continent. A reply to the matching ContinentEnter request passes
 * through Entered, which records the location and hands over the entrance. Between the two,
 * InitEntranceLocationParam already names the new nation while LocationId still holds the old
 * continent. Walking to a post or an NPC sends nothing to the server here; it only raises events.
 */
using ClientCommon;

namespace Mrvn;

// Travelling to the war. Each journey takes two steps: the server agrees and the place is loaded, then its scene asks the server to enter.
public partial class CsNationWarManager
{
    /// <summary>
    /// Both counts are filled by Init at login, then overwritten with the server's figures once an
    /// entry by transmission succeeds.
    /// </summary>
    [Daily] int m_nDailyNationWarFreeTransmissionCount;
    [Daily] int m_nDailyNationWarPaidTransmissionCount;
    [Daily] DateTime m_dtNationWarTransmissionCountDate;

    /// <summary>The wall has fallen, and an NPC now leads heroes through.</summary>
    bool m_bAppearNpc;

    /// <summary>
    /// Raised by Goes with the target continent id, before the hero has entered it.
    /// </summary>
    public event Delegate<int>? EventNationWarJoin;
    public event Delegate<int>? EventNationWarTransmission;
    public event Delegate<int>? EventNationWarNpcTransmission;
    public event Delegate<int>? EventNationWarRevive;
    public event Delegate<int>? EventNationWarCallTransmission;

    /// <summary>
    /// Raised by Entered, after MyHero.LocationId has been updated.
    /// </summary>
    public event Delegate<PDContinentEntranceInfo>? EventContinentEnterForNationWarJoin;
    public event Delegate<PDContinentEntranceInfo>? EventContinentEnterForNationWarTransmission;
    public event Delegate<PDContinentEntranceInfo>? EventContinentEnterForNationWarNpcTransmission;
    public event Delegate<PDContinentEntranceInfo>? EventContinentEnterForNationWarRevive;
    public event Delegate<PDContinentEntranceInfo>? EventContinentEnterForNationWarCallTransmission;

    /// <summary>
    /// Carries the attacked nation's id, the continent id and the position of the post, in that
    /// order.
    /// </summary>
    public event Delegate<int, int, Vector3>? EventMoveToNationWarMonster;
    public event Delegate? EventNationTransmission;
    public event Delegate? EventNationWarNpcDialog;

    public bool SendNationWarJoin() => Command(new NationWarJoinCommandBody());
    public bool SendNationWarTransmission(int nTargetAreaMonsterArrangeId) =>
        Command(new NationWarTransmissionCommandBody { targetAreaMonsterArrangeId = nTargetAreaMonsterArrangeId });
    public bool SendNationWarNpcTransmission(int nNpcId, int nTrasmissionExitNo) =>
        Command(new NationWarNpcTransmissionCommandBody { npcId = nNpcId, transmissionExitNo = nTrasmissionExitNo });
    public void SendNationWarRevive() => Command(new NationWarReviveCommandBody());
    /// <summary>
    /// WhenFree receives the command as a delegate and decides when it runs, so the caller gets no
    /// result back.
    /// </summary>
    public void SendNationWarCallTransmission() => WhenFree(() => Command(new NationWarCallTransmissionCommandBody()));

    public void SendContinentEnterForNationWarJoin() => Enter(() => Command(new ContinentEnterForNationWarJoinCommandBody()));
    public void SendContinentEnterForNationWarTransmission() =>
        Enter(() => Command(new ContinentEnterForNationWarTransmissionCommandBody()));
    public void SendContinentEnterForNationWarNpcTransmission() =>
        Enter(() => Command(new ContinentEnterForNationWarNpcTransmissionCommandBody()));
    public void SendContinentEnterForNationWarRevive() => Enter(() => Command(new ContinentEnterForNationWarReviveCommandBody()));
    public void SendContinentEnterForNationWarCallTransmission() =>
        Enter(() => Command(new ContinentEnterForNationWarCallTransmissionCommandBody()));

    /// <summary>
    /// The body's fields are read as arguments before Goes tests the result, so the body must not
    /// be null even when the server refuses. The same holds for the other replies passed to Goes.
    /// </summary>
    void OnEventResNationWarJoin(int nReturnCode, NationWarJoinResponseBody responseBody) =>
        Goes(
            Succeeded(nReturnCode, "A70_ERROR_003", 4),
            EnMyHeroEnterType.NationWarJoin,
            responseBody.targetNationId,
            responseBody.targetContinentId,
            EventNationWarJoin
        );

    void OnEventResNationWarTransmission(int nReturnCode, NationWarTransmissionResponseBody responseBody) =>
        Goes(
            Succeeded(nReturnCode, "A70_ERROR_006", 6),
            EnMyHeroEnterType.NationWarTransmission,
            responseBody.targetNationId,
            responseBody.targetContinentId,
            EventNationWarTransmission
        );

    void OnEventResNationWarNpcTransmission(int nReturnCode, NationWarNpcTransmissionResponseBody responseBody) =>
        Goes(
            Succeeded(nReturnCode, "A70_ERROR_008", 6),
            EnMyHeroEnterType.NationWarNpcTransmission,
            responseBody.targetNationId,
            responseBody.targetContinentId,
            EventNationWarNpcTransmission
        );

    /// <summary>
    /// Agreement only sets the destination. The hero remains dead until the entry reply restores
    /// the hit points.
    /// </summary>
    void OnEventResNationWarRevive(int nReturnCode, NationWarReviveResponseBody responseBody) =>
        Goes(
            Succeeded(nReturnCode, "A70_ERROR_0010", 2),
            EnMyHeroEnterType.NationWarRevive,
            responseBody.revivalTargetNationId,
            responseBody.revivalTargetContinentId,
            EventNationWarRevive
        );

    void OnEventResNationWarCallTransmission(int nReturnCode, NationWarCallTransmissionResponseBody responseBody) =>
        Goes(
            Succeeded(nReturnCode, "A70_ERROR_0013", 5),
            EnMyHeroEnterType.NationWarCallTransmission,
            responseBody.targetNationId,
            responseBody.targetContinentId,
            EventNationWarCallTransmission
        );

    /// <summary>
    /// A refusal leaves MyHero untouched and raises nothing. For nation 3 and continent 7,
    /// InitEntranceLocationParam becomes 3 and listeners receive 7. IsAroundMyHero later compares
    /// that 3 with the attacked nation's id.
    /// </summary>
    static void Goes(bool bAgreed, EnMyHeroEnterType enEnterType, int nNationId, int nContinentId, Delegate<int>? told)
    {
        if (!bAgreed)
            return;
        (MyHero.MyHeroEnterType, MyHero.InitEntranceLocationParam) = (enEnterType, nNationId);
        // Comes after the assignment, so listeners already find the new enter type and nation in
        // MyHero.
        told?.Invoke(nContinentId);
    }

    void OnEventResContinentEnterForNationWarJoin(int nReturnCode, ContinentEnterForNationWarJoinResponseBody responseBody) =>
        Entered(HasArrived(nReturnCode), responseBody.entranceInfo, EventContinentEnterForNationWarJoin);

    /// <summary>
    /// The balances and counts are replaced by the server's totals rather than adjusted here, so a
    /// repeated reply can't charge twice.
    /// </summary>
    void OnEventResContinentEnterForNationWarTransmission(int nReturnCode, ContinentEnterForNationWarTransmissionResponseBody responseBody)
    {
        // Kept in a variable so that HasArrived runs once per reply, and one answer governs both
        // the totals and the entry.
        var bAgreed = HasArrived(nReturnCode, "A70_ERROR_007", 1);
        if (bAgreed)
        {
            (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDIa, responseBody.unOwnDia);
            (m_nDailyNationWarFreeTransmissionCount, m_nDailyNationWarPaidTransmissionCount) = (
                responseBody.nationWarFreeTransmissionCount,
                responseBody.nationWarPaidTransmissionCount
            );
            m_dtNationWarTransmissionCountDate = responseBody.date;
        }
        // Called last so that listeners see the new totals. If the entrance is null, the totals
        // stay updated but the location doesn't change.
        Entered(bAgreed, responseBody.entranceInfo, EventContinentEnterForNationWarTransmission);
    }

    void OnEventResContinentEnterForNationWarNpcTransmission(
        int nReturnCode,
        ContinentEnterForNationWarNpcTransmissionResponseBody responseBody
    ) => Entered(HasArrived(nReturnCode), responseBody.entranceInfo, EventContinentEnterForNationWarNpcTransmission);

    void OnEventResContinentEnterForNationWarRevive(int nReturnCode, ContinentEnterForNationWarReviveResponseBody responseBody)
    {
        var bAgreed = HasArrived(nReturnCode);
        if (bAgreed)
        {
            (MyHero.Hp, MyHero.PaidImmediateRevivalDate, MyHero.PaidImmediateRevivalDailyCount) = (
                responseBody.hp,
                responseBody.date,
                responseBody.paidImmediateRevivalDailyCount
            );
            // Cleared before Entered raises its event, so listeners find the hero alive with the
            // new hit points.
            CsIngameData.Instance.MyHeroDead = false;
        }
        Entered(bAgreed, responseBody.entranceInfo, EventContinentEnterForNationWarRevive);
    }

    void OnEventResContinentEnterForNationWarCallTransmission(
        int nReturnCode,
        ContinentEnterForNationWarCallTransmissionResponseBody responseBody
    ) => Entered(HasArrived(nReturnCode), responseBody.entranceInfo, EventContinentEnterForNationWarCallTransmission);

    /// <summary>
    /// Needs both a successful reply and an entrance; otherwise the old location stays and
    /// listeners hear nothing.
    /// </summary>
    static void Entered(bool bAgreed, PDContinentEntranceInfo? entranceInfo, Delegate<PDContinentEntranceInfo>? told)
    {
        if (!bAgreed || entranceInfo == null)
            return;
        MyHero.LocationId = entranceInfo.continentId;
        told?.Invoke(entranceInfo);
    }

    // Walking

    /// <summary>Lets the hero walk to a post, first travelling to the attacked nation if necessary.</summary>
    public void MoveToNationWarMonster(int nTargetArrangeId)
    {
        var data = CsGameData.Instance;
        // Without a post of this id, or a known war of the player's nation, there is no
        // destination, so no event is raised and no auto state starts.
        if (data.NationWar?.GetNationWarMonsterArrange(nTargetArrangeId) is not { } post || MyNationWarDeclaration is not { } war)
            return;
        // The posts are in the attacked nation, whichever side the player is on. If nation 1
        // attacks nation 2, heroes of both are sent to nation 2.
        EventMoveToNationWarMonster?.Invoke(war.TargetNationId, post.Continent.ContinentId, post.Position);
        GoTo.HasSetOut(EnAutoStateType.NationWar);
    }

    /// <summary>Called when the hero has reached the NPC who sends heroes to the war.</summary>
    public void NationTransmissionReadyOK()
    {
        // An arrival while WaitResponse is set is dropped, not queued; this must be called again
        // to raise the event.
        if (!WaitResponse)
            EventNationTransmission?.Invoke();
    }

    /// <summary>These NPCs exist only while the war is on.</summary>
    public bool IsNationWarNpc(int nNpcId) => IsNaionWar() && CsGameData.Instance.NationWar?.GetNationWarNpc(nNpcId) != null;

    /// <summary>
    /// Does nothing until m_bAppearNpc is set. Init sets it at login if the war is on and the wall
    /// is already gone; the start and finish of the player's war clear it.
    /// </summary>
    public void NationWarNpcDialog()
    {
        if (m_bAppearNpc)
            EventNationWarNpcDialog?.Invoke();
    }
}
