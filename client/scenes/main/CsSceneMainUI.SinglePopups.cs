namespace Mrvn;

// Popups that stand by themselves.
public partial class CsSceneMainUI
{
    const string c_strHalidomCollection = "GUI/PopupHalidomCollection/PopupHalidomCollection";

    Template? m_goPopupOrdeal;
    Template? m_goPopupGuildApply;
    Node? m_trPopupOrdeal;
    Node? m_trPopupGuildApply;
    Node? m_trPopupNationWarAttend;

    /// <summary>While a menu is being read the wish is dropped, but only once: a menu that never comes must not lock the rest.</summary>
    Node? OpenAlone(Template? template, Node trParent, string strName)
    {
        var bFree = !m_bIsProcess;
        m_bIsProcess = false;
        return bFree ? Create(template, trParent, strName) : null;
    }

    void OnEventSinglePopupOpen(EnMenuId enMenuId) => OpenSinglePopup(enMenuId);

    void OpenSinglePopup(EnMenuId enMenuId)
    {
        switch (enMenuId)
        {
            case EnMenuId.Retrieval: OpenAlone(m_goPopupRetrieval, m_trPopupList, "PopupRetrieval"); break;
            case EnMenuId.OpenGift: OpenAlone(m_goPopupOpenGift, m_trPopupList, "PopupOpenGift"); break;
            case EnMenuId.RookieGift: OpenAlone(m_goPopupRookieGift, m_trPopupList, "PopupRookieGift"); break;
            case EnMenuId.Open7Day: OpenAlone(m_goPopupOpen7Day, m_trPopupList, "PopupOpen7Day"); break;
            case EnMenuId.ChargingEvent: OpenAlone(m_goPopupChargingEvent, m_trPopupList, "PopupChargingEvent"); break;
        }
    }

    [Hears("EventOpenPopupFieldBoss")]
    void OpenPopupFieldBoss() => OpenAlone(m_goPopupFieldBoss, m_trPopup, "PopupFieldBoss");

    [Hears("EventOpenPopupHelp")]
    void OpenPopupHelp(EnMainMenu enMainMenu)
    {
        if (m_bIsProcess)
            return;
        Popup.Open<CsPopupHelp>("GUI/PopupHelp/PopupHelp", this)!.SetHelp(enMainMenu);
    }

    // The shop

    /// <summary>Opens the shop as soon as it knows its goods; until then the store calls again.</summary>
    void OnEventOpenPopupCharging(bool bGetProductsFinished)
    {
        var store = CsCashManager.Instance;
        if (IsConnectedToServices && !store.StoreKitInitialized)
            store.InitializeStoreKit();
        else if (IsConnectedToServices && !bGetProductsFinished)
            store.StoreKitGetProducts();
        else
            OpenPopupCharging();
    }

    void OpenPopupCharging() => OpenAlone(m_goPopupCharging, m_trPopupList, "PopupCharging");

    [Hears("EventOpenPopupSmallAmountCharging")]
    void OpenPopupSmallAmountCharging() => OpenAlone(m_goPopupSmallAmountCharging, m_trPopupList, "PopupSmallAmountCharging");

    // What is opened seldom is read when it is asked for.

    void OnEventOpenPopupOrdealQuest()
    {
        if (m_goPopupOrdeal == null)
            Run(LoadPopupOrdealQuest());
        else
            OpenPopupOrdealQuest();
    }

    IEnumerator<Wait> LoadPopupOrdealQuest()
    {
        yield return Wait.For(Read("GUI/PopupOrdealQuest/PopupOrdealQuest", template => m_goPopupOrdeal = template));
        OpenPopupOrdealQuest();
    }

    void OpenPopupOrdealQuest() => m_trPopupOrdeal = Create(m_goPopupOrdeal, m_trPopupList, "PopupOrdealQuest");

    void OnEventOpenPopupHalidomCollection(bool bRewardReceivable)
    {
        var popup = Create(HalidomCollection, m_trPopupList, "PopupHalidomCollection");
        if (popup != null)
            popup.Find<CsPopupHalidomCollection>()?.InitializeUI(bRewardReceivable);
    }

    /// <summary>The collection without a reward to fetch.</summary>
    public void OpenPopupHalidomCollection() => OpenAlone(HalidomCollection, m_trPopupList, "PopupHalidomCollection");

    static Template? HalidomCollection => CsRes.Has(c_strHalidomCollection) ? CsUIData.Instance.LoadAsset<Template>(c_strHalidomCollection) : null;

    void OnEventOpenPopupItemInfo(CsItem csItem) => CsPopupItemInfo.Show(this, csItem);
    void OnEventOpenPopupMountAttrPotion(int nMountId) => Popup.Open<CsPopupMountPotionAttr>("GUI/PopupMount/PopupMountAttrPotion", this)!.DisplayPopupMountAttrPotion(nMountId);
    void OnEventGetHeroCreature(List<CsHeroCreature> listCsHeroCreature) => Popup.Open<CsPopupGetCreature>("GUI/MainUI/PopupGetCreature", this)!.DisplayCreatures(listCsHeroCreature);
    // Whoever wants these has just asked for the wardrobe, which is still being loaded.
    void OnEventOpenPopupCostumeEffect() => Run(CsUIView.WaitFor<CsPopupCostume>(page => page.OpenPopupCostumeEffect()));
    void OnEventOpenPopupCostumeEnchant() => Run(CsUIView.WaitFor<CsPopupCostume>(page => page.OpenPopupCostumeEnchant()));

    void OnEventOpenPopupHeroPotionAttr() => Popup.Open<CsPopupHeroAttrPotion>("GUI/PopupCharacter/PopupHeroAttrPotion", this);

    /// <summary>Each page has a window of its own; the last one lies on top.</summary>
    void OnEventOpenWebView(string strUrl)
    {
        var popup = Create(CsUIData.Instance.LoadAsset<Template>("GUI/PopupFrameWebView/PopupFrameWebView"), m_trCanvas3, "PopupFrameWebView");
        if (popup != null)
            popup.Get<CsPopupFrameWebView>().LoadUrl(strUrl);
    }

    // Questions in the middle of the screen

    void OpenGuildsToApplyFor()
    {
        if (m_goPopupGuildApply == null)
            Run(OpenPopupGuildApplyRoutine());
        else
            OpenPopupGuildApply();
    }

    IEnumerator<Wait> OpenPopupGuildApplyRoutine()
    {
        m_bIsProcess = true;
        yield return Wait.For(Read("GUI/MainUI/PopupGuildApply", template => m_goPopupGuildApply = template));
        m_bIsProcess = false;
        OpenPopupGuildApply();
    }

    void OpenPopupGuildApply()
    {
        if (m_trPopupGuildApply != null || (m_trPopupGuildApply = Create(m_goPopupGuildApply, m_trPanelPopup, "PopupGuildApply")) == null)
            return;
        m_trPanelPopup.Active = true;
        if (m_trPopupGuildApply.Find<CsPopupGuildApply>() is { } popup)
            popup.EventCloseGuildApply += OnEventCloseGuildApply;
    }

    void OnEventCloseGuildApply() => ClosePanelPopup(ref m_trPopupGuildApply);
    void OnEventCloseNationWarAttend() => ClosePanelPopup(ref m_trPopupNationWarAttend);

    /// <summary>Something else may still stand there, such as the choice of a fallen hero.</summary>
    void ClosePanelPopup(ref Node? open)
    {
        if (open != null)
            open.DestroyNow();
        open = null;
        m_trPanelPopup.Active = m_trPanelPopup.Children.Length > 0;
    }
}
