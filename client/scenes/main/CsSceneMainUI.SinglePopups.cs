/*
 * Opens single popups on request, by menu id or by event, and hands data to those that need it.
 * Many go through OpenAlone, which gives up one request while m_bIsProcess is set; others call
 * Popup.Open directly. The shop first takes the store through its start and the loading of
 * products, and the guild application loads its template in a routine that holds the flag. Popups
 * in m_trPanelPopup are kept in fields, so that closing one leaves the shared panel active for the
 * others.
 */
namespace Mrvn;

// Popups outside the menus.
public partial class CsSceneMainUI
{
    const string c_strFieldBoss = "GUI/PopupFieldBoss/PopupFieldBoss";
    const string c_strCharging = "GUI/PopupCharging/PopupCharging";
    const string c_strSmallAmountCharging = "GUI/PopupCharging/PopupSmallAmountCharging";
    const string c_strHalidomCollection = "GUI/PopupHalidomCollection/PopupHalidomCollection";
    const string c_strGuildApply = "GUI/MainUI/PopupGuildApply";

    /// <summary>
    /// Also tells whether the popup is open: OpenPopupGuildApply does nothing while this is set, so
    /// closing must go through ClosePanelPopup, which sets it back to null.
    /// </summary>
    Node? m_trPopupGuildApply;
    Node? m_trPopupNationWarAttend;

    /// <summary>
    /// The request is dropped while a menu is loading, but only once: a menu that never arrives mustn't block everything else.
    /// </summary>
    void OpenAlone(string strTemplate, Node? layer = null)
    {
        if (!m_bIsProcess)
            Popup.Open(strTemplate, layer: layer);
        // OpenPopupGuildApplyRoutine uses the same flag. A request dropped during its wait clears
        // it too, so the next request opens even if that wait goes on.
        m_bIsProcess = false;
    }

    void OnEventSinglePopupOpen(EnMenuId enMenuId) => OpenSinglePopup(enMenuId);

    void OpenSinglePopup(EnMenuId enMenuId)
    {
        // Menu ids without a page of their own give null and are ignored here.
        if (MenuButtons.PageAlone(enMenuId) is { } strPage)
            OpenAlone(strPage);
    }

    [Hears("EventOpenPopupFieldBoss")]
    void OpenPopupFieldBoss() => OpenAlone(c_strFieldBoss, m_trPopup);

    [Hears("EventOpenPopupHelp")]
    void OpenPopupHelp(EnMainMenu enMainMenu)
    {
        // Unlike OpenAlone, this leaves the flag set, so help stays unavailable until something
        // else clears it.
        if (m_bIsProcess)
            return;
        Popup.Open<CsPopupHelp>("GUI/PopupHelp/PopupHelp", this)!.SetHelp(enMainMenu);
    }

    // Shop

    /// <summary>Opens the shop once its products are known. Until then, the store raises the event again.</summary>
    void OnEventOpenPopupCharging(bool bGetProductsFinished)
    {
        var store = CsCashManager.Instance;
        // One step per call: a store that isn't initialized is started, then the products are
        // fetched, and only a call with bGetProductsFinished set opens the popup. Without
        // connected services both steps are skipped and the popup opens at once.
        if (IsConnectedToServices && !store.StoreKitInitialized)
            store.InitializeStoreKit();
        else if (IsConnectedToServices && !bGetProductsFinished)
            store.StoreKitGetProducts();
        else
            OpenPopupCharging();
    }

    void OpenPopupCharging() => OpenAlone(c_strCharging);

    [Hears("EventOpenPopupSmallAmountCharging")]
    void OpenPopupSmallAmountCharging() => OpenAlone(c_strSmallAmountCharging);

    void OnEventOpenPopupOrdealQuest() => Popup.Open("GUI/PopupOrdealQuest/PopupOrdealQuest");

    /// <summary>
    /// Neither reads nor clears m_bIsProcess, unlike OpenPopupHalidomCollection, so it also opens
    /// while a menu is loading.
    /// </summary>
    void OnEventOpenPopupHalidomCollection(bool bRewardReceivable)
    {
        var popup = Popup.Open<CsPopupHalidomCollection>(c_strHalidomCollection);
        if (popup != null)
            popup.InitializeUI(bRewardReceivable);
    }

    /// <summary>Shows the collection without a reward to claim.</summary>
    public void OpenPopupHalidomCollection() => OpenAlone(c_strHalidomCollection);

    void OnEventOpenPopupItemInfo(CsItem csItem) => CsPopupItemInfo.Show(this, csItem);
    void OnEventOpenPopupMountAttrPotion(int nMountId) =>
        Popup.Open<CsPopupMountPotionAttr>("GUI/PopupMount/PopupMountAttrPotion", this)!.DisplayPopupMountAttrPotion(nMountId);

    void OnEventGetHeroCreature(List<CsHeroCreature> listCsHeroCreature)
    {
        // An empty list opens nothing, so the popup always has at least one creature to show.
        if (listCsHeroCreature.Count > 0)
            Popup.Open<CsPopupGetCreature>("GUI/MainUI/PopupGetCreature", this)!.DisplayCreatures(listCsHeroCreature);
    }

    // The wardrobe has just been requested and is still loading, so wait for it.
    void OnEventOpenPopupCostumeEffect() => Run(CsUIView.WaitFor<CsPopupCostume>(page => page.OpenPopupCostumeEffect()));
    void OnEventOpenPopupCostumeEnchant() => Run(CsUIView.WaitFor<CsPopupCostume>(page => page.OpenPopupCostumeEnchant()));

    void OnEventOpenPopupHeroPotionAttr() => Popup.Open<CsPopupHeroAttrPotion>("GUI/PopupCharacter/PopupHeroAttrPotion", this);

    /// <summary>Opened above everything else.</summary>
    void OnEventOpenWebView(string strUrl)
    {
        var popup = Popup.Open<CsPopupFrameWebView>("GUI/PopupFrameWebView/PopupFrameWebView", layer: m_trCanvas3);
        if (popup != null)
            popup.LoadUrl(strUrl);
    }

    // Questions in the centre of the screen

    void OpenGuildsToApplyFor() => Run(OpenPopupGuildApplyRoutine());

    IEnumerator<Wait> OpenPopupGuildApplyRoutine()
    {
        // Holds back help and one request through OpenAlone while the template loads. It has to be
        // cleared after the wait, or help would stay blocked until OpenAlone was next called.
        m_bIsProcess = true;
        yield return Wait.For(Read(c_strGuildApply));
        m_bIsProcess = false;
        OpenPopupGuildApply();
    }

    void OpenPopupGuildApply()
    {
        // The popup is only opened if none is remembered. If opening fails, the field stays null
        // and a later request can try again.
        if (m_trPopupGuildApply != null || (m_trPopupGuildApply = Popup.Open(c_strGuildApply, layer: m_trPanelPopup)) == null)
            return;
        // Without this subscription the popup's own close event wouldn't reach ClosePanelPopup,
        // and the field would block the next opening.
        if (m_trPopupGuildApply.Find<CsPopupGuildApply>() is { } popup)
            popup.EventCloseGuildApply += OnEventCloseGuildApply;
    }

    void OnEventCloseGuildApply() => ClosePanelPopup(ref m_trPopupGuildApply);
    void OnEventCloseNationWarAttend() => ClosePanelPopup(ref m_trPopupNationWarAttend);

    /// <summary>Another popup may still be open, such as the revival choice.</summary>
    void ClosePanelPopup(ref Node? open)
    {
        // The children are counted after the popup is destroyed, so that it doesn't keep the panel
        // active itself. If nothing was open, only the panel's state is worked out again.
        if (open != null)
            open.DestroyNow();
        open = null;
        m_trPanelPopup.Active = m_trPanelPopup.Children.Length > 0;
    }
}
