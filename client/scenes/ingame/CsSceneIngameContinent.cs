/*
 * Brings the hero into a continent and builds what belongs to it. Started connects the managers'
 * events, takes the stored way of arriving and lets Enter send the matching request. The response
 * handlers pass their result to Answered, which either hands the entrance to SetEnter or runs the
 * fallback chosen by the handler. Portals and quest areas are created by coroutines alongside, and
 * LeaveDungeon creates the portals again after a dungeon inside the same scene. The fallbacks
 * differ by request, so that a refused entry isn't answered with the same request again.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// A continent. When it starts, it asks the server to enter in the way that the hero is arriving; whoever started the journey has stored
/// this in the hero's data. The response places the hero and everything in view.
/// </summary>
public abstract partial class CsSceneIngameContinent : CsSceneIngameMainQuestDungeon
{
    /// <summary>
    /// Found by scene name in Created. It is null if no continent uses this scene, and then no
    /// portals are created.
    /// </summary>
    protected CsContinent? m_csContinent;

    protected override void Created()
    {
        base.Created();
        m_csContinent = Data.ContinentList.Find(continent => continent.SceneName == Node.Name);
        // Without hero data there is nobody to enter, so neither the monsters' resources are
        // loaded here nor is anything sent in Started.
        if (Data.MyHeroInfo != null)
            Run(StartMonsterReourcesAsync());
    }

    protected override void Started()
    {
        base.Started();
        if (Data.MyHeroInfo == null)
            return;
        // The events are connected before Enter sends its request, so that the handlers are in
        // place when the response arrives.
        Wiring.Connect(
            typeof(CsSceneIngameContinent),
            CsMrvnSession.Instance,
            CsContinentObjectManager.Instance,
            CsCartManager.Instance,
            CsMainQuestManager.Instance,
            CsMysteryBoxQuestManager.Instance,
            CsSecretLetterQuestManager.Instance,
            CsDimensionRaidQuestManager.Instance,
            CsTrueHeroQuestManager.Instance,
            CsSupplySupportQuestManager.Instance,
            CsGuildManager.Instance,
            CsNationWarManager.Instance,
            CsWeeklyQuestManager.Instance,
            CsBiographyManager.Instance,
            CsCreatureFarmQuestManager.Instance, CsJobChangeManager.Instance, CsDungeonManager.Instance);
        // If another place is already wanted, no entry is requested here, and the stored way of
        // arriving stays untouched for later.
        if (CsSceneMainUI.IsNextPlaceWanted)
            return;
        var enEnterType = MyHero.MyHeroEnterType;
        // The way of arriving is used up by reading it. It goes back to InitEnter before the
        // request is sent, so that a later start doesn't repeat, for example, a portal exit that
        // is long over.
        MyHero.MyHeroEnterType = EnMyHeroEnterType.InitEnter;
        Enter(enEnterType);
        if (m_csContinent is { } continent)
            Run(CreateContinentPotal(continent.ContinentId));
        Run(CreateQuestAreas());
    }

    /// <summary>
    /// Picks the one request that fits the way of arriving. Two cases also depend on another
    /// manager's state: a hero who arrives by portal on a cart has the cart manager send the exit,
    /// and InitEnter inside the main quest's dungeon enters that dungeon instead of the continent.
    /// </summary>
    void Enter(EnMyHeroEnterType enEnterType)
    {
        var war = CsNationWarManager.Instance;
        switch (enEnterType)
        {
            // This case must stay above the plain Portal case, which would otherwise catch riders
            // as well.
            case EnMyHeroEnterType.Portal when CsCartManager.Instance.IsMyHeroRidingCart:
                CsCartManager.Instance.SendCartPortalExit();
                break;
            case EnMyHeroEnterType.Portal: SendPortalExit(); break;
            case EnMyHeroEnterType.PrevContinent: SendPrevContinentEnterCommand(); break;
            case EnMyHeroEnterType.ReturnScroll: SendContinentEnterForReturnScrollUseCommand(); break;
            case EnMyHeroEnterType.Revival: SendContinentEnterForSaftyRevival(); break;
            case EnMyHeroEnterType.ContinentTransmission: SendContinentEnterForContinentTransmission(); break;
            case EnMyHeroEnterType.NationTransmission: SendContinentEnterForNationTransmission(); break;
            case EnMyHeroEnterType.SaftyAreaEnter: SendContinentSaftyAreaEnter(); break;
            case EnMyHeroEnterType.NationWarJoin: war.SendContinentEnterForNationWarJoin(); break;
            case EnMyHeroEnterType.NationWarTransmission: war.SendContinentEnterForNationWarTransmission(); break;
            case EnMyHeroEnterType.NationWarNpcTransmission: war.SendContinentEnterForNationWarNpcTransmission(); break;
            case EnMyHeroEnterType.NationWarRevive: war.SendContinentEnterForNationWarRevive(); break;
            case EnMyHeroEnterType.NationWarCallTransmission: war.SendContinentEnterForNationWarCallTransmission(); break;
            case EnMyHeroEnterType.GuildCallTransmission: CsGuildManager.Instance.SendContinentEnterForGuildCallTransmission(); break;
            case EnMyHeroEnterType.NationCallTransmission: SendContinentEnterForNationCallTransmission(); break;
            case EnMyHeroEnterType.InitEnter when CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.MainQuest:
                Dungeon.SendMainQuestDungeonEnter();
                break;
            // Also takes InitEnter outside the main quest's dungeon, and any value that has no
            // case of its own.
            default: SendHeroInitEnterCommand(); break;
        }
    }

    /// <summary>Entering a dungeon that the player has chosen, where the main quest doesn't continue.</summary>
    void OnEventMyHeroDungeonEnterMoveStop()
    {
        // Auto-play is stopped before the dungeon is entered, so that it can't move the hero on in
        // the meantime.
        Mine(hero => hero.SetAutoPlay(null));
        DungeonEnter();
    }

    /// <summary>
    /// This request and those below differ in command and body type alone. No field of the body is
    /// set here, and the response comes back to the OnEventRes handler of the same name.
    /// </summary>
    void SendPortalExit() => SendEnter(ClientCommandName.PortalExit, new PortalExitCommandBody());
    void SendContinentEnterForReturnScrollUseCommand() =>
        SendEnter(ClientCommandName.ContinentEnterForReturnScrollUse, new ContinentEnterForReturnScrollUseCommandBody());
    void SendContinentEnterForSaftyRevival() =>
        SendEnter(ClientCommandName.ContinentEnterForSaftyRevival, new ContinentEnterForSaftyRevivalCommandBody());
    void SendContinentEnterForContinentTransmission() =>
        SendEnter(ClientCommandName.ContinentEnterForContinentTransmission, new ContinentEnterForContinentTransmissionCommandBody());
    void SendContinentEnterForNationTransmission() =>
        SendEnter(ClientCommandName.ContinentEnterForNationTransmission, new ContinentEnterForNationTransmissionCommandBody());
    void SendContinentSaftyAreaEnter() => SendEnter(ClientCommandName.ContinentSaftyAreaEnter, new ContinentSaftyAreaEnterCommandBody());
    void SendContinentEnterForNationCallTransmission() =>
        SendEnter(ClientCommandName.ContinentEnterForNationCallTransmission, new ContinentEnterForNationCallTransmissionCommandBody());

    /// <summary>The hero's level is too low for the next continent. Without this, auto-play would wait in the portal forever.</summary>
    void OnEventResPortalEnter(int nReturnCode, PortalEnterResponseBody csRes)
    {
        const int c_nTooYoung = 103;
        // Other codes need nothing here. With 103 the hero stays where he is and auto-play ends;
        // with 0 the journey goes on.
        if (nReturnCode == c_nTooYoung)
            StopAutoPlay();
    }

    // Responses. If a war blocks the way, the hero goes to the safe area, otherwise back to the previous continent.

    void OnEventResPortalExit(int nReturnCode, PortalExitResponseBody csRes) =>
        Answered(nReturnCode, csRes.entranceInfo, nReturnCode == c_nNationWar ? EnterSafetyArea : EnterFailure);

    /// <summary>
    /// The fallback is chosen before Answered is called, but runs only if the entry fails. The
    /// war's code leads to the safe area, any other failure to EnterFailure.
    /// </summary>
    void OnEventResContinentEnterForNationTransmission(int nReturnCode, ContinentEnterForNationTransmissionResponseBody csRes) =>
        Answered(nReturnCode, csRes.entranceInfo, nReturnCode == c_nNationWar ? EnterSafetyArea : EnterFailure);

    /// <summary>
    /// The war's code gets no special treatment here: every failure ends in EnterFailure.
    /// </summary>
    void OnEventResContinentEnterForContinentTransmission(int nReturnCode, ContinentEnterForContinentTransmissionResponseBody csRes) =>
        Answered(nReturnCode, csRes.entranceInfo, EnterFailure);

    /// <summary>A nation's call also reaches heroes in the underground maze.</summary>
    void OnEventResContinentEnterForNationCallTransmission(int nReturnCode, ContinentEnterForNationCallTransmissionResponseBody csRes)
    {
        // Must be read before LeaveDungeon resets the dungeon manager, as the answer is needed
        // once more after the hero has been placed.
        var bFromMaze = nReturnCode == 0 && CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.UndergroundMaze;
        if (bFromMaze)
            LeaveDungeon();
        // The dungeon is left before the entrance is applied, and the UI is told afterwards, when
        // the hero already stands in the continent. A failed call leaves the dungeon as it is.
        Answered(nReturnCode, csRes.entranceInfo, EnterFailure);
        if (bFromMaze)
            ToUI.OnEventPrevContinentEnter();
    }

    /// <summary>
    /// Other handlers fall back on the safe area. Here that very entry has failed, so the code goes
    /// to RefuseEntering instead.
    /// </summary>
    void OnEventResContinentSaftyAreaEnter(int nReturnCode, ContinentSaftyAreaEnterResponseBody csRes) =>
        Answered(nReturnCode, csRes.entranceInfo, () =>
    {
        Log.Info("安全区进入失败");
        RefuseEntering(nReturnCode);
    });

    /// <summary>
    /// Every failure leads to the safe area, whatever the code.
    /// </summary>
    void OnEventResContinentEnterForReturnScrollUse(int nReturnCode, ContinentEnterForReturnScrollUseResponseBody csRes) =>
        Answered(nReturnCode, csRes.entranceInfo, EnterSafetyArea);

    void OnEventResContinentEnterForSaftyRevival(int nReturnCode, ContinentEnterForSaftyRevivalResponseBody csRes)
    {
        // Hit points and the count of paid revivals are taken over, and the death is lifted,
        // before Answered places the hero, so that he doesn't enter as a dead one. The UI is
        // updated last, from the finished state.
        if (nReturnCode == 0)
        {
            (MyHero.Hp, MyHero.PaidImmediateRevivalDate, MyHero.PaidImmediateRevivalDailyCount) = (
                csRes.hp,
                csRes.date,
                csRes.paidImmediateRevivalDailyCount
            );
            Ingame.MyHeroDead = false;
        }
        Answered(nReturnCode, csRes.entranceInfo, EnterSafetyArea);
        if (nReturnCode == 0)
            ToUI.OnEventMyHeroInfoUpdate();
    }

    /// <summary>
    /// Leaves the dungeon, applies the entrance, then tells the UI, in this order. EnterFailure is
    /// no fallback here, since it leads back to the previous continent, which is the entry that was
    /// just refused. Derived scenes can override this.
    /// </summary>
    protected virtual void OnEventResPrevContinentEnter(int nReturnCode, PrevContinentEnterResponseBody csRes)
    {
        if (nReturnCode == 0)
            LeaveDungeon();
        Answered(nReturnCode, csRes.entranceInfo, nReturnCode == c_nNationWar ? EnterSafetyArea : () => RefuseEntering(nReturnCode));
        if (nReturnCode == 0)
            ToUI.OnEventPrevContinentEnter();
    }

    /// <summary>
    /// Clears up after a dungeon once the server has let the hero out. It runs before the entrance
    /// is applied, so the dungeon's state is gone by the time the hero is placed.
    /// </summary>
    void LeaveDungeon()
    {
        CsDungeonManager.Instance.ResetDungeon();
        ToUI.OnEventHideMainUI(false); // shows the main screen again if the dungeon's end interrupted a staged scene
        // A main quest whose completion was put off during the dungeon is completed now.
        if (CsMainQuestManager.Instance.WaitMainQuestComplete)
            CsMainQuestManager.Instance.Complete();
        // A dungeon inside this scene has removed the portals.
        if (!m_bChaegeScene && m_csContinent is { } continent)
            Run(CreateContinentPotal(continent.ContinentId));
    }

    /// <summary>
    /// The common end of the entry requests. Success needs both code 0 and an entrance: a code of 0
    /// with a null entrance counts as refused, just like any other code. Exactly one of SetEnter
    /// and the given fallback runs.
    /// </summary>
    void Answered(int nReturnCode, PDContinentEntranceInfo? entranceInfo, Action refused)
    {
        Log.Info($"Enter()  nReturnCode = {nReturnCode}");
        // Cleared before either branch, because the fallback may send a request of its own, which
        // must not find the old one still pending.
        m_bWaitResponse = false;
        if (nReturnCode == 0 && entranceInfo != null)
            SetEnter(entranceInfo, false);
        else
            refused();
    }

    static void EnterFailure() => CsDungeonManager.Instance.ContinentEnterFail();

    /// <summary>
    /// The effect starts when the server has agreed, not when the scroll is used. After a refusal
    /// the hero stays unchanged.
    /// </summary>
    void OnEventResDistortionScrollUse(int nReturnCode, DistortionScrollUseResponseBody csRes)
    {
        if (nReturnCode == 0)
            Mine(hero => hero.NetEventDistortionStart());
    }

    void OnEventResDistortionCancel(int nReturnCode, DistortionCancelResponseBody csRes)
    {
        if (nReturnCode == 0)
            Mine(hero => hero.NetEventDistortionFinish());
    }

    /// <summary>
    /// Loads the portal's template and creates the continent's portals that don't exist yet. If the
    /// template can't be loaded, it ends without creating any.
    /// </summary>
    protected IEnumerator<Wait> CreateContinentPotal(int nContinentId)
    {
        if (Ingame.LoadAssetAsync<Template>("Prefab/Portal") is not { } request)
            yield break;
        yield return Wait.For(request);
        if (request.asset == null)
            yield break;
        // The dictionary is checked after the wait and again for each portal, so repeated or
        // overlapping runs create no portal twice. If the continent has portals 1 and 2 and only 1
        // is registered, only 2 is created. Adding to the dictionary is allowed here, as the loop
        // walks the portal list.
        foreach (
            var portal in Data.PortalList.Where(portal => portal.ContinentId == nContinentId && !m_dicPortal.ContainsKey(portal.PortalId))
        )
        {
            var area = m_dicPortal[portal.PortalId] = request.asset.Create(Node.Get("Portal")).Get<CsPortalArea>();
            area.Init(portal);
        }
    }

    /// <summary>
    /// Registers what auto-play can do here. Within a dungeon that is the main quest's dungeon
    /// alone, and the early return also skips the area for guild missions.
    /// </summary>
    public override void InitPlayThemes()
    {
        base.InitPlayThemes();
        if (!IsContinent())
        {
            AddPlayTheme(new CsPlayThemeDungeonMainQuest());
            return;
        }
        foreach (var theme in QuestThemes())
            AddPlayTheme(theme);
        CreateGuildMissionArea();
    }

    /// <summary>
    /// Builds new themes at every call, so no theme's state is shared between scenes. They are
    /// added in the order of this list. The daily quest's theme appears three times, once for each
    /// of its quest types.
    /// </summary>
    static CsPlayTheme[] QuestThemes() =>
    [
        new CsPlayThemeQuestMain(),
        new CsPlayThemeQuestSub(),
        new CsPlayThemeQuestDaily(EnQuestType.DailyQuest01),
        new CsPlayThemeQuestDaily(EnQuestType.DailyQuest02),
        new CsPlayThemeQuestDaily(EnQuestType.DailyQuest03), new CsPlayThemeQuestWeekly(), new CsPlayThemeQuestJobChange(),
        new CsPlayThemeQuestBountyHunter(),
        new CsPlayThemeQuestThreatOfFarm(),
        new CsPlayThemeQuestMysteryBox(),
        new CsPlayThemeQuestSecretLetter(),
        new CsPlayThemeQuestDimensionRaid(),
        new CsPlayThemeQuestHolyWar(),
        new CsPlayThemeQuestSupplySupport(),
        new CsPlayThemeQuestBiography(),
        new CsPlayThemeQuestCreatureFarm(),
        new CsPlayThemeQuestGuildMission(),
        new CsPlayThemeQuestGuildSupplySupport(),
        new CsPlayThemeQuestGuildHunting(),
        new CsPlayThemeQuestTrueHero(),
    ];
}
