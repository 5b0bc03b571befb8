using ClientCommon;

namespace Mrvn;

// Revival and travel. Nothing here loads a scene: the hero remembers how and where it will arrive, and the main screen is told which scene
// comes next.
public partial class CsCommandEventManager
{
    int m_nNpcId;
    int m_nExitNo;
    int m_nNationId;
    int m_nPortalId;

    public void SendImmediateRevive() => Command(new ImmediateReviveCommandBody());

    public void SendContinentSaftyRevive() => Command(new ContinentSaftyReviveCommandBody());

    public bool SendContinentTransmission(int nNpcId, int nExitNo) =>
        Command(new ContinentTransmissionCommandBody { npcId = nNpcId, exitNo = nExitNo }, () => (m_nNpcId, m_nExitNo) = (nNpcId, nExitNo));

    public bool SendNationTransmission(int nNpcId, int nNationId) => Command(
        new NationTransmissionCommandBody { npcId = nNpcId, nationId = nNationId },
        () => (m_nNpcId, m_nNationId) = (nNpcId, nNationId)
    );

    /// <summary>
    /// The portal the hero is in, if the server hasn't seen it arrive yet or another command was pending: the portal then tries again.
    /// </summary>
    public int LatePortalId { get; private set; }

    /// <summary>The last portal that the hero was too young for.</summary>
    public int ClosedPortalId { get; private set; }

    public void SendPortalEnter(int nPortalId)
    {
        LatePortalId = nPortalId;
        Command(
            new PortalEnterCommandBody { portalId = nPortalId },
            () => (m_nPortalId, LatePortalId, ClosedPortalId) = (nPortalId, 0, 0)
        );
    }

    public void SendAutoHuntStart() => Tell(new CEBAutoHuntStartEventBody());

    public void SendAutoHuntEnd() => Tell(new CEBAutoHuntEndEventBody());

    public void SendGroggyMonsterItemStealCancel() => Tell(new CEBGroggyMonsterItemStealCancelEventBody());

    void OnEventResImmediateRevive(int nReturnCode, ImmediateReviveResponseBody responseBody)
    {
        const int nAlreadyAlive = 101;
        if (nReturnCode != nAlreadyAlive && !Succeeded(nReturnCode, "", "RESURRE_ERROR_00102"))
            return;
        if (nReturnCode == 0)
        {
            MyHero.Hp = responseBody.hp;
            (MyHero.FreeImmediateRevivalDate, MyHero.FreeImmediateRevivalDailyCount) = (
                responseBody.date,
                responseBody.freeImmediateRevivalDailyCount
            );
            (MyHero.PaidImmediateRevivalDate, MyHero.PaidImmediateRevivalDailyCount) = (
                responseBody.date,
                responseBody.paidImmediateRevivalDailyCount
            );
            (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        }
        MyHero.MyHeroEnterType = EnMyHeroEnterType.InitEnter; // drops the way back that was offered
        ToIngame.OnEventImmediateRevived();
        Hub.OnEventImmediateRevive();
    }

    void OnEventResContinentSaftyRevive(int nReturnCode, ContinentSaftyReviveResponseBody responseBody)
    {
        // A hero who is already alive is sent to the same place. An unreadable response doesn't name any.
        var isAlreadyAlive = nReturnCode == 101 && responseBody.revivalTargetContinentId != 0;
        if (!isAlreadyAlive && !Succeeded(nReturnCode))
            return;
        MyHero.InitEntranceLocationParam = responseBody.revivalTargetNationId;
        Hub.OnEventContinentSaftyRevive(responseBody.revivalTargetContinentId);
    }

    void OnEventResContinentTransmission(int nReturnCode, ContinentTransmissionResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A42_ERROR_005", 4)
            && CsGameData.Instance.GetNpcInfo(m_nNpcId)?.GetContinentTransmissionExit(m_nExitNo)?.Continent is { } continent)
        {
            MyHero.MyHeroEnterType = EnMyHeroEnterType.ContinentTransmission;
            Hub.OnEventContinentTransmission(continent.SceneName);
        }
    }

    /// <summary>Travels to the same continent in another nation.</summary>
    void OnEventResNationTransmission(int nReturnCode, NationTransmissionResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A44_ERROR_001", 4))
            return;
        (MyHero.InitEntranceLocationParam, MyHero.MyHeroEnterType) = (m_nNationId, EnMyHeroEnterType.NationTransmission);
        if (CsGameData.Instance.GetContinentByLocationId(MyHero.LocationId) is { } continent)
            Hub.OnEventNationTransmission(continent.SceneName);
    }

    /// <summary>Portals are entered just by walking into them, so most refusals are silent.</summary>
    void OnEventResPortalEnter(int nReturnCode, PortalEnterResponseBody responseBody)
    {
        const int nNotThere = 102, nNoPortal = 103;
        if (nReturnCode == nNotThere)
            LatePortalId = m_nPortalId;
        if (nReturnCode == nNoPortal)
        {
            ClosedPortalId = m_nPortalId;
            Hub.OnEventToastMessage(EnToastType.Normal, string.Format(Text("PUBLIC_NOPORTAL"), LevelBehind(m_nPortalId)));
        }
        if (nReturnCode != 0)
            return;
        MyHero.MyHeroEnterType = EnMyHeroEnterType.Portal;
        Hub.OnEventPortalEnter();
    }

    static int LevelBehind(int nPortalId)
    {
        var data = CsGameData.Instance;
        return data.GetPortal(nPortalId) is { } portal && data.GetPortal(portal.LinkedPortalId) is { } exit
            ? data.GetContinent(exit.ContinentId)?.RequiredHeroLevel ?? 0
            : 0;
    }

    void OnEventEvtContinentBanished(SEBContinentBanishedEventBody eventBody)
    {
        MyHero.InitEntranceLocationParam = eventBody.targetNationId;
        Hub.OnEventContinentBanished(eventBody.targetContinentId);
    }

    // Not named "OnEventRes...": the hero sends these commands itself, so their responses may not answer any command of this manager.
    protected override void Handlers()
    {
        ForeignResponse<GroggyMonsterItemStealStartResponseBody>(OnGroggyMonsterItemStealStart);
        ForeignResponse<DistortionCancelResponseBody>(OnDistortionCancel);
    }

    void OnGroggyMonsterItemStealStart(int nReturnCode, GroggyMonsterItemStealStartResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A95_ERROR_001", 3))
            Hub.OnEventGroggyMonsterItemStealStart();
    }

    void OnEventEvtGroggyMonsterItemStealCancel(SEBGroggyMonsterItemStealCancelEventBody eventBody) =>
        Hub.OnEventGroggyMonsterItemStealCancel();

    void OnEventEvtGroggyMonsterItemStealFinished(SEBGroggyMonsterItemStealFinishedEventBody eventBody)
    {
        if (eventBody.booty is not { } booty)
        {
            Toast("A17_TXT_04005", EnToastType.Error);
            return;
        }
        MergeSlots(eventBody.changedInventorySlots);
        if (CsGameData.Instance.GetItem(booty.id) is { } item)
            Hub.OnEventGroggyMonsterItemStealFinished(item, booty.owned, booty.count);
    }
}
