namespace Mrvn;

/// <summary>Where a hero has died. It decides what the player can choose.</summary>
public enum EnReviveLocationType
{
    Continent = 1, MainQuestDungeon, StoryDungeon, ExpDungeon, GoldDungeon, UndergroundMaze, AncientRelic, SoulConveter, EliteDungeon,
    GuildTerritory, RuinsReclaim, InfiniteWar, FearAltar, WarMemory, BiographyQuestDungeon, DragonNest, TradeShip, AnkouTomb,
}

// Messages, questions, and what follows the hero's death.
public partial class CsSceneMainUI
{
    /// <summary>Seconds in which the player sees the hero fall.</summary>
    const float c_flReviveDelay = 3;

    const int c_nGuildTerritory = 201;

    Template? m_goPopupRevive;
    Node? m_trPopupRevive;
    Routine? m_iEnumeratorOpenPopupRevive;

    void OnEventAlert(string strMessage) => m_csPanelModal.Choice(strMessage, Text("PUBLIC_BTN_YES"));

    void OnEventConfirm(string strMessage, string strButton1, Action? action1, string strButton2, Action? action2, bool bClose) =>
        m_csPanelModal.Choice(strMessage, action1, strButton1, action2, strButton2, bClose);

    void OnEventCommonModalClose() => m_csPanelModal.CloseCommonModal();

    void OnEventTimerConfirm(EnTimerModalType enType, string strMessage, Action? accept, Action? refuse, float flTime) =>
        m_csPanelTimerModal.Choice(enType, strMessage, accept, refuse, flTime);

    void OnEventTimerModalClose(EnTimerModalType enType) => m_csPanelTimerModal.CloseTimerModal(enType);

    // Death and the ways back

    void OnEventHeroDead(string? strKiller)
    {
        Log.Info("## OnEventHeroDead ##");
        Hub.OnEventVisibleMainUI(false);
        if (CsUIData.Instance.DungeonInNow is EnDungeon.ArtifactRoom or EnDungeon.FieldOfHonor or EnDungeon.ProofOfValor or EnDungeon.WisdomTemple)
            return;
        if (m_iEnumeratorOpenPopupRevive is null or { IsDone: true })
            m_iEnumeratorOpenPopupRevive = Run(OpenPopupReviveRoutine(strKiller));
    }

    IEnumerator<Wait> OpenPopupReviveRoutine(string? strKiller)
    {
        if (m_goPopupRevive == null)
        {
            var request = CsUIData.Instance.LoadAssetAsync<Template>("GUI/MainUI/PopupRevive");
            yield return Wait.For(request);
            m_goPopupRevive = request.asset;
        }
        yield return Wait.Seconds(c_flReviveDelay);
        OpenPopupRevive(strKiller);
    }

    void OpenPopupRevive(string? strKiller)
    {
        if (m_goPopupRevive == null)
        {
            // Without the choice the hero would lie there for ever.
            Log.Error("[UI] GUI/MainUI/PopupRevive is missing");
            Hub.OnEventVisibleMainUI(true);
            CsCommandEventManager.Instance.SendContinentSaftyRevive();
            return;
        }
        m_trPanelPopup.Active = true;
        m_trPopupRevive = m_goPopupRevive.Create(m_trPanelPopup, "PopupRevive");
        var enType = ReviveLocation();
        if (enType is EnReviveLocationType.Continent or EnReviveLocationType.GuildTerritory)
            MyHero.MyHeroEnterType = EnMyHeroEnterType.Revival;
        if (m_trPopupRevive.Find<CsPopupRevive>() is { } popup)
            popup.DisplayRevive(enType, strKiller);
    }

    static EnReviveLocationType ReviveLocation() =>
        CsGameData.Instance.GetContinentByLocationId(MyHero.LocationId) != null ? EnReviveLocationType.Continent
        : MyHero.LocationId == c_nGuildTerritory ? EnReviveLocationType.GuildTerritory
        : CsUIData.Instance.DungeonInNow switch
        {
            EnDungeon.MainQuestDungeon => EnReviveLocationType.MainQuestDungeon,
            EnDungeon.StoryDungeon => EnReviveLocationType.StoryDungeon,
            EnDungeon.ExpDungeon => EnReviveLocationType.ExpDungeon,
            EnDungeon.GoldDungeon => EnReviveLocationType.GoldDungeon,
            EnDungeon.UndergroundMaze => EnReviveLocationType.UndergroundMaze,
            EnDungeon.AncientRelic => EnReviveLocationType.AncientRelic,
            EnDungeon.SoulCoveter => EnReviveLocationType.SoulConveter,
            EnDungeon.EliteDungeon => EnReviveLocationType.EliteDungeon,
            EnDungeon.RuinsReclaim => EnReviveLocationType.RuinsReclaim,
            EnDungeon.InfiniteWar => EnReviveLocationType.InfiniteWar,
            EnDungeon.FearAltar => EnReviveLocationType.FearAltar,
            EnDungeon.WarMemory => EnReviveLocationType.WarMemory,
            EnDungeon.BiographyDungeon => EnReviveLocationType.BiographyQuestDungeon,
            EnDungeon.DragonNest => EnReviveLocationType.DragonNest,
            EnDungeon.AnkouTomb => EnReviveLocationType.AnkouTomb,
            EnDungeon.TradeShip => EnReviveLocationType.TradeShip,
            _ => EnReviveLocationType.Continent,
        };

    void OnEventContinentSaftyRevive(int nContinentId) => LoadContinentScene(nContinentId);

    void OnEventReturnScrollUseFinished(int nContinentId)
    {
        MyHero.MyHeroEnterType = EnMyHeroEnterType.ReturnScroll;
        LoadContinentScene(nContinentId);
    }
}
