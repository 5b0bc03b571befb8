namespace Mrvn;

/// <summary>Where a hero has died. Determines the ways to revive.</summary>
public enum EnReviveLocationType
{
    Continent = 1, MainQuestDungeon, StoryDungeon, ExpDungeon, GoldDungeon, UndergroundMaze, AncientRelic, SoulConveter, EliteDungeon,
    GuildTerritory, RuinsReclaim, InfiniteWar, FearAltar, WarMemory, BiographyQuestDungeon, DragonNest, TradeShip, AnkouTomb,
}

// Messages, questions, and the hero's death.
public partial class CsSceneMainUI
{
    /// <summary>Seconds for which the player sees the hero fall.</summary>
    const float c_flReviveDelay = 3;

    const string c_strRevive = "GUI/MainUI/PopupRevive";

    Node? m_trPopupRevive;
    Routine? m_iEnumeratorOpenPopupRevive;

    /// <summary>News and late refusals mustn't take the place of the question that the player is just answering.</summary>
    void OnEventAlert(string strMessage)
    {
        if (m_csPanelModal.IsAwaited)
            return;
        if (m_csPanelModal.IsQuestion)
            Run(AlertAfterQuestion(strMessage));
        else
            m_csPanelModal.Choice(strMessage, Text("PUBLIC_BTN_YES"));
    }

    IEnumerator<Wait> AlertAfterQuestion(string strMessage)
    {
        yield return Wait.Until(() => !m_csPanelModal.IsQuestion);
        OnEventAlert(strMessage);
    }

    void OnEventPlayerPrefsKeySet(EnPlayerPrefsKey enPlayerPrefsKey, int nValue) => Hub.OnEventAlert(Text("A18_TXT_02001"));

    void OnEventConfirm(string strMessage, string strButton1, Action? action1, string strButton2, Action? action2, bool bClose)
    {
        if (!m_csPanelModal.IsAwaited)
            m_csPanelModal.Choice(strMessage, action1, strButton1, action2, strButton2, bClose);
    }

    void OnEventCommonModalClose()
    {
        if (!m_csPanelModal.IsAwaited)
            m_csPanelModal.CloseCommonModal();
    }

    /// <summary>
    /// Nobody needs an answer to what the player was asked in the old place or was going to be asked. A message may say why the hero had to
    /// leave.
    /// </summary>
    void OnEventPlaceLeft()
    {
        m_iEnumeratorOpenPopupRevive?.Stop();
        CsPanelModal.WithdrawQuestion();
    }

    void OnEventTimerConfirm(EnTimerModalType enType, string strMessage, Action? accept, Action? refuse, float flTime) =>
        m_csPanelTimerModal.Choice(enType, strMessage, accept, refuse, flTime);

    void OnEventTimerModalClose(EnTimerModalType enType) => m_csPanelTimerModal.CloseTimerModal(enType);

    // Death and revival

    void OnEventHeroDead(string? strKiller)
    {
        Log.Info("## OnEventHeroDead ##");
        Hub.OnEventVisibleMainUI(false);
        CsPanelModal.WithdrawQuestion(); // the page that asked it has closed
        if (CsDungeonKind.Now is { EndsWithDeath: true })
            return;
        if (m_iEnumeratorOpenPopupRevive is null or { IsDone: true })
            m_iEnumeratorOpenPopupRevive = Run(OpenPopupReviveRoutine(strKiller));
    }

    IEnumerator<Wait> OpenPopupReviveRoutine(string? strKiller)
    {
        yield return Wait.Seconds(c_flReviveDelay);
        OpenPopupRevive(strKiller);
    }

    /// <summary>If the dungeon has been won or lost in the meantime, the hero sees the result and returns alive.</summary>
    internal static bool IsRunOver => CsUIManager.Instance.Get<CsPanelDungeon>() is var panel && panel != null && panel.IsOver;

    void OpenPopupRevive(string? strKiller)
    {
        if (IsRunOver || !CsIngameData.Instance.MyHeroDead)
            return;
        m_trPopupRevive = Popup.Open(c_strRevive, layer: m_trPanelPopup);
        if (m_trPopupRevive == null)
        {
            // Without the popup, the hero would stay dead forever.
            Hub.OnEventVisibleMainUI(true);
            CsCommandEventManager.Instance.SendContinentSaftyRevive();
            return;
        }
        var enType = ReviveLocation();
        if (enType is EnReviveLocationType.Continent or EnReviveLocationType.GuildTerritory)
            MyHero.MyHeroEnterType = EnMyHeroEnterType.Revival;
        if (m_trPopupRevive.Find<CsPopupRevive>() is { } popup)
            popup.DisplayRevive(enType, strKiller);
    }

    static EnReviveLocationType ReviveLocation() =>
        CsGameData.Instance.GetContinentByLocationId(MyHero.LocationId) != null ? EnReviveLocationType.Continent
        : CsGuildManager.IsOnIsland ? EnReviveLocationType.GuildTerritory
        : CsDungeonKind.Now?.ReviveLocation ?? EnReviveLocationType.Continent;

    void OnEventContinentSaftyRevive(int nContinentId) => LoadContinentScene(nContinentId);

    void OnEventReturnScrollUseFinished(int nContinentId)
    {
        MyHero.MyHeroEnterType = EnMyHeroEnterType.ReturnScroll;
        LoadContinentScene(nContinentId);
    }
}
