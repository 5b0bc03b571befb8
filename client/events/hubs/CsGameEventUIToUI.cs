/*
 * Lets code anywhere in the client ask for dialogs, popups, toasts and changes to the main screen
 * without knowing the views that provide them. A caller takes Instance and calls an OnEvent
 * method; the views that subscribed to the matching event do the work. The methods in this part
 * return nothing, so a player's answer can come back only through the actions passed along with a
 * dialog. If no view is subscribed, the request is lost without an error.
 */
namespace Mrvn;

/// <summary>
/// Events from views, managers and server responses for the views. Listeners run immediately, in the order in which they subscribed. One
/// file per subject.
/// </summary>
public partial class CsGameEventUIToUI
{
    /// <summary>
    /// Subscribing, raising and unsubscribing have to go through the same object to meet. The
    /// events hold references to their listeners, so a view that closes without unsubscribing stays
    /// in memory and keeps being called.
    /// </summary>
    public static CsGameEventUIToUI Instance => CsSingleton<CsGameEventUIToUI>.GetInstance();

    // Dialogs

    public event Delegate? EventHeroLogin;
    public void OnEventHeroLogin() => EventHeroLogin?.Invoke();
    /// <summary>The hero can't get back into the game: the main screen shows the text and returns to the intro.</summary>
    public event Delegate<string>? EventLoginRefused;
    public void OnEventLoginRefused(string strMessage) => EventLoginRefused?.Invoke(strMessage);
    public event Delegate<string>? EventAlert;
    public void OnEventAlert(string strMessage) => EventAlert?.Invoke(strMessage);
    public event Delegate<string, string, Action?, string, Action?, bool>? EventConfirm;
    /// <summary>
    /// Each button's text is followed by its action, and either action may be null.
    /// OnEventConfirm("Leave?", "Yes", Leave, "No", null, true) hands listeners null for the second
    /// button, so they have to test before they call it. The method returns when the listeners do;
    /// code that depends on the choice belongs in the actions.
    /// </summary>
    public void OnEventConfirm(
        string strMessage,
        string strButton1,
        Action? engineAction1,
        string strButton2,
        Action? engineAction2,
        bool bClose
    ) => EventConfirm?.Invoke(strMessage, strButton1, engineAction1, strButton2, engineAction2, bClose);
    public event Delegate? EventCommonModalClose;
    public void OnEventCommonModalClose() => EventCommonModalClose?.Invoke();
    public event Delegate<EnTimerModalType, string, Action?, Action?, float>? EventTimerConfirm;
    /// <summary>
    /// The time is handed on without a range check, so zero or a negative value reaches the
    /// listeners as it is.
    /// </summary>
    public void OnEventTimerConfirm(
        EnTimerModalType enTimerModalType,
        string strMessage,
        Action? engineAction1,
        Action? engineAction2,
        float flTime
    ) => EventTimerConfirm?.Invoke(enTimerModalType, strMessage, engineAction1, engineAction2, flTime);
    public event Delegate<EnTimerModalType>? EventTimerModalClose;
    /// <summary>
    /// The type says which timer dialog is meant, so pass the one it was opened with.
    /// EventCommonModalClose has no such argument.
    /// </summary>
    public void OnEventTimerModalClose(EnTimerModalType enTimerModalType) => EventTimerModalClose?.Invoke(enTimerModalType);

    // Popups

    public event Delegate<CsItem>? EventOpenPopupItemInfo;
    public void OnEventOpenPopupItemInfo(CsItem csItem) => EventOpenPopupItemInfo?.Invoke(csItem);
    public event Delegate<EnMenuId>? EventSinglePopupOpen;
    public void OnEventSinglePopupOpen(EnMenuId enMenuId) => EventSinglePopupOpen?.Invoke(enMenuId);
    public event Delegate? EventOpenPopupFieldBoss;
    public void OnEventOpenPopupFieldBoss() => EventOpenPopupFieldBoss?.Invoke();
    public event Delegate<EnMainMenu>? EventOpenPopupHelp;
    public void OnEventOpenPopupHelp(EnMainMenu enMainMenu) => EventOpenPopupHelp?.Invoke(enMainMenu);
    public event Delegate<bool>? EventOpenPopupCharging;
    public void OnEventOpenPopupCharging(bool bGetProductsFinished) => EventOpenPopupCharging?.Invoke(bGetProductsFinished);
    public event Delegate? EventOpenPopupSmallAmountCharging;
    public void OnEventOpenPopupSmallAmountCharging() => EventOpenPopupSmallAmountCharging?.Invoke();
    public event Delegate<EnMainMenu, EnSubMenu, CsHeroInfo?>? EventPopupOpen;
    /// <summary>
    /// The hero info may be null, and OnEventPopupOpenDefault passes null every time, so listeners
    /// have to cope without it.
    /// </summary>
    public void OnEventPopupOpen(EnMainMenu enMainMenu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo) =>
        EventPopupOpen?.Invoke(enMainMenu, enSubMenu, csHeroInfo);
    /// <summary>
    /// Has no event of its own. For a menu M it raises EventPopupOpen with (M, EnSubMenu.Default,
    /// null), so listeners need to turn Default into an actual page.
    /// </summary>
    public void OnEventPopupOpenDefault(EnMainMenu enMainMenu) => OnEventPopupOpen(enMainMenu, EnSubMenu.Default, null);
    public event Delegate? EventPopupClose;
    public void OnEventPopupClose() => EventPopupClose?.Invoke();

    // Toasts and the hero's growth

    public event Delegate<EnToastType, string>? EventToastMessage;
    public void OnEventToastMessage(EnToastType enToastType, string strMessage) => EventToastMessage?.Invoke(enToastType, strMessage);
    public event Delegate<EnToastType, string, string, bool>? EventToastChangeArea;
    public void OnEventToastChangeArea(EnToastType enToastType, string strMessage1, string strMessage2, bool bMyNation) =>
        EventToastChangeArea?.Invoke(enToastType, strMessage1, strMessage2, bMyNation);
    public event Delegate<long>? EventToastChangeBattlePower;
    /// <summary>
    /// Carries the old value only; listeners read the new one themselves. Raise it after the new
    /// value is stored: with 1000 passed and 1250 stored, a view can show a gain of 250, but raised
    /// too early it would find no difference.
    /// </summary>
    public void OnEventToastChangeBattlePower(long lOldBattlePower) => EventToastChangeBattlePower?.Invoke(lOldBattlePower);
    public event Delegate? EventMyHeroLevelUp;
    public void OnEventMyHeroLevelUp() => EventMyHeroLevelUp?.Invoke();
    public event Delegate? EventMyHeroExpUp;
    public void OnEventMyHeroExpUp() => EventMyHeroExpUp?.Invoke();
    public event Delegate<string>? EventToastSystem;
    public void OnEventToastSystem(string strMessage) => EventToastSystem?.Invoke(strMessage);
    public event Delegate? EventDateChanged;
    public void OnEventDateChanged() => EventDateChanged?.Invoke();

    // The main screen

    public event Delegate<bool>? EventVisibleSection;
    public void OnEventVisibleSection(bool bVisible) => EventVisibleSection?.Invoke(bVisible);
    public event Delegate? EventDeleteAllHUD;
    public void OnEventDeleteAllHUD() => EventDeleteAllHUD?.Invoke();
    public event Delegate? EventCloseAllPopup;
    public void OnEventCloseAllPopup() => EventCloseAllPopup?.Invoke();
    public event Delegate<bool>? EventVisibleMainUI;
    /// <summary>
    /// Independent of EventVisibleSection, though both carry one bool: hiding through one isn't
    /// undone by showing through the other unless a listener links them.
    /// </summary>
    public void OnEventVisibleMainUI(bool bIsOn) => EventVisibleMainUI?.Invoke(bIsOn);
    public event Delegate<EnAutoStateType>? EventAutoCancelButtonOpen;
    public void OnEventAutoCancelButtonOpen(EnAutoStateType enAutoStateType) => EventAutoCancelButtonOpen?.Invoke(enAutoStateType);
    public event Delegate? EventLoadingSliderComplete;
    public void OnEventLoadingSliderComplete() => EventLoadingSliderComplete?.Invoke();
    public event Delegate<string>? EventQuestCompltedError;
    public void OnEventQuestCompltedError(string strErrorMessage) => EventQuestCompltedError?.Invoke(strErrorMessage);
    public event Delegate<bool>? EventDisplayJoystickEffect;
    public void OnEventDisplayJoystickEffect(bool bEnable) => EventDisplayJoystickEffect?.Invoke(bEnable);
}
