/*
 * Supplies the types and methods that the intro refers to for its lobby, popups, account check and
 * hero models, with as little behaviour as the flow can run on. Most methods return without doing
 * anything. The few with a result let the caller continue at once: loading counts as finished, the
 * account check passes, and a hero is handed back as he came.
 */
namespace Mrvn;

// The screens around the heroes, in the smallest form that the intro's flow needs. Each gives way to the real one.

public class CsPanelLobby : CsIntroView
{
    public void Show(bool bLogin, string? strServerName) { }
    public void SetServerName(string strServerName) { }
}

public class CsPanelCharacterCreate : CsIntroView;

public class CsPanelCharacterSelect : CsIntroView
{
    /// <summary>
    /// Internal, so that code outside the panel can reach the button.
    /// </summary>
    internal Button m_buttonStart;
}

public class CsPanelCharacterCustomizing : CsIntroView;
public class CsPanelCountrySelect : CsIntroView;
public class CsPopupLogin : CsIntroView
{
    public void Show() { }
}

public class CsPopupLoginAccount : CsIntroView
{
    public void Show(bool bBindMode) { }
}

public class CsPopupServerSelect : CsIntroView
{
    public void Show() { }
}

public class CsPopupNotice : CsIntroView
{
    public void Show(List<CsAnnouncement> listAnnouncement) { }
    public void Hide() { }
}

public class CsPopupCheck : CsIntroView
{
    public void ShowInput(string strTitleKey, string strPlaceholderKey, int nLimit, Action<string>? onOk, Action? onNo) { }
}

public class CsResourcesLoading : Component
{
    public void Open(CsSceneIntro intro) { }
}

public static class CsOfficialAccount
{
    /// <summary>
    /// Turns null into an empty text, so that callers can go on without a null check. Other names
    /// come back unchanged.
    /// </summary>
    public static string Normalize(string? strAccount) => strAccount ?? "";
    /// <summary>
    /// The assignment inside the comparison fills the out parameter and yields true in one
    /// expression, so every input passes and no reason is given.
    /// </summary>
    public static bool TryValidate(string strAccount, string strSecret, out string strReason) => (strReason = "") == "";
}

public class CsCustomizingManager
{
    public static CsCustomizingManager Instance => CsSingleton<CsCustomizingManager>.GetInstance();

    public void Init() { }
    /// <summary>
    /// Returns the same object, not a copy, so changes to the result also change the argument.
    /// </summary>
    public CsLobbyHero SaveObject(CsLobbyHero csLobbyHero) => csLobbyHero;
}

public partial class CsSceneIntro
{
    void Init3DCharacter() { }
    /// <summary>
    /// No model is loaded, so the end of loading is reported right away. Without this, whatever
    /// waits for the flag would go on waiting.
    /// </summary>
    void CreateCharacterModel() => m_bIsEndLoading = true;
    /// <summary>
    /// The task is already complete, so an await on it continues without a pause, and the token is
    /// never looked at.
    /// </summary>
    Task Load3DCharacterAsync(CancellationToken token) => Task.CompletedTask;
    void PlayBGM(EnSoundTypeIntro enSoundType) { }

    void OpenPopupSelectCharacter() { }
    void ClosePopupSelectCharacter() { }
    void OpenPopupCreateCharacter() { }
    void ClosePopupSelectNation() { }
    void OpenPopupTutorial() { }
    void ClosePopupTutorial() { }
    void OpenPopupCreateName() { }
    void ClosePopupCreateName() { }
    void OpenPopupCharacterDeleteCheck() { }
    void OnClickCancleCharacterDelete() { }

    void OnClickGameStartError() { }
    void OnClickCreateCharacterError() { }
    void OnClickTutorialError() { }
    void CreateNameError() { }
    void DeleteCharacterError() { }
}
