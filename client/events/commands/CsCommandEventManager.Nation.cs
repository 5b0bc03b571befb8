/*
 * Sends the hero's requests about his nation and applies both the answers and the news that the
 * server sends unasked. Answers to appointing and dismissing nobles only report success; the lists
 * of nobles change in the handlers of the Evt events. Donations, funds and calls copy the server's
 * values into MyHero or the nation. Handlers of answers stop if Succeeded rejects the return code,
 * and Hub is told last, after the state has changed.
 */
using ClientCommon;

namespace Mrvn;

// The hero's nation: donations, its nobles and their calls.
public partial class CsCommandEventManager
{
    /// <summary>
    /// Passes on Command's result, so the caller can tell whether the search went out; the other
    /// requests here return nothing.
    /// </summary>
    public bool SendHeroSearch(string strHeroName) => Command(new HeroSearchCommandBody { searchName = strHeroName });

    public void SendNationDonate(int nEntryId) => Command(new NationDonateCommandBody { entryId = nEntryId });

    public void SendNationNoblesseAppoint(int nTargetNoblesseId, Guid guidTargetHeroId) =>
        Command(new NationNoblesseAppointCommandBody { targetNoblesseId = nTargetNoblesseId, targetHeroId = guidTargetHeroId });

    public void SendNationNoblesseDismiss(int nTargetNoblesseId) =>
        Command(new NationNoblesseDismissCommandBody { targetNoblesseId = nTargetNoblesseId });

    /// <summary>The dialog has already closed, so the answer must not be dropped.</summary>
    public void SendNationCallTransmission(long lCallId) =>
        WhenFree(() => Command(new NationCallTransmissionCommandBody { callId = lCallId }));

    /// <summary>
    /// The heroes found are wrapped and handed straight to Hub. They are kept nowhere here, so a
    /// listener that needs them later must hold on to them.
    /// </summary>
    void OnEventResHeroSearch(int nReturnCode, HeroSearchResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventHeroSearch([.. responseBody.heroes.Select(hero => new CsSearchHero(hero))]);
    }

    void OnEventResNationDonate(int nReturnCode, NationDonateResponseBody responseBody)
    {
        // Everything copied into MyHero below is a resulting total that overwrites the old value.
        // Only the exploit points gained by this donation are a difference, and they go to Hub
        // alone.
        if (!Succeeded(nReturnCode, "A61_ERROR_004", 4))
            return;
        (MyHero.NationDonationCountDate, MyHero.DailyNationDonationCount) = (responseBody.date, responseBody.dailyNationDonationCount);
        (MyHero.OwnDia, MyHero.UnOwnDia, MyHero.Gold) = (responseBody.ownDia, responseBody.unOwnDia, responseBody.gold);
        (MyHero.ExploitPoint, MyHero.DailyExploitPoint) = (responseBody.exploitPoint, responseBody.dailyExploitPoint);
        MyHero.NationFund = responseBody.nationFund;
        Hub.OnEventNationDonate(responseBody.acquiredExploitPoint);
    }

    // The events below tell everybody who holds which position.

    void OnEventResNationNoblesseAppoint(int nReturnCode, NationNoblesseAppointResponseBody responseBody)
    {
        // MyHero isn't touched here: the new holder is entered by
        // OnEventEvtNationNoblesseAppointment, so entering him here too would do the work twice.
        if (Succeeded(nReturnCode, "A61_ERROR_005", 5))
            Hub.OnEventNationNoblesseAppoint();
    }

    void OnEventResNationNoblesseDismiss(int nReturnCode, NationNoblesseDismissResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A61_ERROR_006", 2))
            Hub.OnEventNationNoblesseDismiss();
    }

    /// <summary>A position makes its holder stronger.</summary>
    void OnEventEvtNationNoblesseAppointment(SEBNationNoblesseAppointmentEventBody eventBody)
    {
        MyHero.AddNationNoblesse(
            eventBody.nationId,
            eventBody.noblesseId,
            eventBody.heroId,
            eventBody.heroName,
            eventBody.heroJobId,
            eventBody.appointmentDate
        );
        // Recalculated only for the player's own hero, and only after the position has been
        // entered, since the new strength comes from it.
        if (eventBody.heroId == MyHero.HeroId)
            MyHero.UpdateBattlePower(false);
        Hub.OnEventNationNoblesseAppointed(eventBody.noblesseId, eventBody.heroName);
    }

    void OnEventEvtNationNoblesseDismissal(SEBNationNoblesseDismissalEventBody eventBody)
    {
        // The event names the nation and the position but not the holder, so he must be read
        // before the removal. An unknown nation or position gives null, which matches no hero id,
        // and the battle power then stays as it is.
        var guidHolder = MyHero.GetNationInstance(eventBody.nationId)?.GetNationNoblesseInstance(eventBody.noblesseId)?.HeroId;
        MyHero.RemoveNationNoblesse(eventBody.nationId, eventBody.noblesseId);
        if (guidHolder == MyHero.HeroId)
            MyHero.UpdateBattlePower(false);
        Hub.OnEventNationNoblesseDismissed();
    }

    void OnEventEvtNationFundChanged(SEBNationFundChangedEventBody eventBody)
    {
        // News about a nation the client doesn't know is dropped without telling Hub.
        if (MyHero.GetNationInstance(eventBody.nationId) is not { } nation)
            return;
        nation.Fund = eventBody.fund;
        // The fund is kept twice: on each nation, and on MyHero for his own. If he belongs to
        // nation 1, news about nation 2 changes only that nation's fund, while news about nation 1
        // changes both. Without a nation the comparison is with null and fails.
        if (eventBody.nationId == MyHero.Nation?.NationId)
            MyHero.NationFund = eventBody.fund;
        Hub.OnEventNationFundChanged();
    }

    void OnEventResNationCall(int nReturnCode, NationCallResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A61_ERROR_007", 4))
            return;
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventNationCall();
    }

    void OnEventEvtNationCall(SEBNationCallEventBody eventBody) => Hub.OnEventNationCalled(new(eventBody.call));

    void OnEventResNationCallTransmission(int nReturnCode, NationCallTransmissionResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A61_ERROR_008", 5))
            return;
        // The nation and the way of entering must be in MyHero before Hub is told, because the
        // event itself passes on only the continent.
        MyHero.InitEntranceLocationParam = responseBody.targetNationId;
        MyHero.MyHeroEnterType = EnMyHeroEnterType.NationCallTransmission;
        Log.Info($">>>>OnEventResNationCallTransmission<<<< : {MyHero.MyHeroEnterType}");
        Hub.OnEventNationCallTransmission(responseBody.targetContinentId);
    }
}
