/*
 * Leads the player through the hero screens with pairs of methods that open and close one screen,
 * while the click handlers close the current screen and open the next. m_nLobbyHeroJobIdTemp
 * carries the chosen job along and forms the names of the models to show or hide, so it must not
 * change while the customizing screen is open. Opening the selection or the job screen goes
 * through EnterCharacterScene, which prepares light, music and models. The error handlers close
 * what may be open and return to the selection.
 */
namespace Mrvn;

// Moving between the hero screens: selection, job, appearance, nation, name, and back to the title page.
public partial class CsSceneIntro
{
    /// <summary>
    /// Null until the customizing panel has opened once, and kept after it closes, so that
    /// ClosePopupCustomizing can remove the event handlers.
    /// </summary>
    CsCustomizing? m_csCustomizing;

    /// <summary>The job of the hero being created.</summary>
    internal int m_nLobbyHeroJobIdTemp;

    /// <summary>While a screen initializes itself, its toggles make no sound.</summary>
    internal bool m_bMute;

    void OpenPopupSelectCharacter()
    {
        CsConfiguration.Instance.SendFirebaseLogEvent("lobby_enter");
        Show(m_trLoading, false);
        EnterCharacterScene();
        Quality.ShadowDistance = 20;
        m_csPanelCharacterSelect = CsUIManager.Instance.Open<CsPanelCharacterSelect>();
        if (m_csPanelCharacterSelect != null)
            m_csPanelCharacterSelect.Show();
    }

    void OpenPopupCreateCharacter()
    {
        CsConfiguration.Instance.SendFirebaseLogEvent("character_creation_start");
        EnterCharacterScene();
        m_csPanelCharacterCreate = CsUIManager.Instance.Open<CsPanelCharacterCreate>();
        if (m_csPanelCharacterCreate != null)
            m_csPanelCharacterCreate.Show();
    }

    /// <summary>
    /// Ends with the models of the listed jobs hidden; they stay so until a call such as
    /// SelectJob3D activates one.
    /// </summary>
    void EnterCharacterScene()
    {
        Show(m_trLightList, true);
        // If the scene is not loaded, the active scene stays as it is and the remaining steps
        // still run.
        if (Scenes.Find(CharacterSceneName) is { } scene)
            Scenes.Active = scene;
        PlayBGM(EnSoundTypeIntro.Chracter);
        SetCharacterLight(true);
        StartFadeIn();
        Init3DCharacter();
    }

    void ClosePopupSelectCharacter()
    {
        SetCharacterLight(false);
        CsUIManager.Instance.Close<CsPanelCharacterSelect>();
    }

    void ClosePopupCreateCharacter()
    {
        SetCharacterLight(false);
        CsUIManager.Instance.Close<CsPanelCharacterCreate>();
    }

    internal void OnClickCreateCharacterButton()
    {
        ClosePopupSelectCharacter();
        OpenPopupCreateCharacter();
    }

    internal void OnClickCloseSelectCharacter()
    {
        ClosePopupSelectCharacter();
        // Closing the screen only turns off the light and closes the panel, so the model presented
        // last is hidden here.
        Init3DCharacter();
        OpenPopupMainLobby(true);
    }

    internal void OnClickCloseCreateCharacterPopup()
    {
        ClosePopupCreateCharacter();
        Init3DCharacter();
        // Without a hero there is nothing to select, so the player returns to the title page; with
        // one or more, to the selection.
        if (m_csLobbyHeroList.Count == 0)
            OpenPopupMainLobby(true);
        else
            OpenPopupSelectCharacter();
    }

    internal void OnClickOpenCustomizing() => OpenPopupCutomizing();

    /// <summary>Always starts with a fresh hero of the chosen job.</summary>
    void OpenPopupCutomizing()
    {
        ClosePopupCreateCharacter();
        // OnClickBackCustomizing comes through here too, so going back from the nation screen
        // replaces the hero built so far.
        m_csLobbyHeroNew = new(m_nLobbyHeroJobIdTemp);
        m_csPanelCharacterCustomizing = CsUIManager.Instance.Open<CsPanelCharacterCustomizing>();
        if (m_csPanelCharacterCustomizing == null)
            return;
        m_csCustomizing = m_csPanelCharacterCustomizing.Show(m_nLobbyHeroJobIdTemp);
        // Subscribed at each opening, so ClosePopupCustomizing has to run before the next one.
        // Otherwise an object that Show returns twice would call the handlers twice.
        m_csCustomizing.EventSaveCustomByIntro += OnEventSaveCustomByIntro;
        m_csCustomizing.EventFaceCamera += OnEventFaceCamera;
        ShowCustomCharacter();
    }

    /// <summary>
    /// Swaps the presented model for the customizable one of the same job. The camera call at the
    /// end also resets the zoom state; a state left from an earlier visit would make
    /// OnEventFaceCamera ignore the first request for it.
    /// </summary>
    void ShowCustomCharacter()
    {
        Show(FindCharacter("Character" + m_nLobbyHeroJobIdTemp), false);
        var model = FindCharacter("CustomCharacter" + m_nLobbyHeroJobIdTemp);
        if (model == null)
            return;
        model.Active = true;
        var body = model.Get("Character");
        // The false matches the call that Dress makes for this model; the presented model gets
        // true.
        CsCustomizingManager.Instance.InitCustom(m_nLobbyHeroJobIdTemp, body, false);
        body.Active = true;
        // ClosePopupCreateCharacter turned the light off on the way here.
        SetCharacterLight(true);
        NormalCustomCamera(m_nLobbyHeroJobIdTemp, true);
    }

    void ClosePopupCustomizing()
    {
        CsUIManager.Instance.Close<CsPanelCharacterCustomizing>();
        // The field is not cleared here. Removing a handler that is no longer subscribed does
        // nothing in C#, so a second close changes nothing.
        if (m_csCustomizing != null)
        {
            m_csCustomizing.EventSaveCustomByIntro -= OnEventSaveCustomByIntro;
            m_csCustomizing.EventFaceCamera -= OnEventFaceCamera;
        }
        Show(FindCharacter("CustomCharacter" + m_nLobbyHeroJobIdTemp), false);
    }

    internal void OnClickCustomizingBack()
    {
        ClosePopupCustomizing();
        OpenPopupCreateCharacter();
    }

    void OnEventSaveCustomByIntro()
    {
        // Going forward keeps m_csLobbyHeroNew, in contrast to reopening the customizing screen,
        // which replaces it.
        ClosePopupCustomizing();
        OpenPopupSelectNation();
    }

    void OpenPopupSelectNation()
    {
        ShowImageBackground(true);
        m_csPanelCountrySelect = CsUIManager.Instance.Open<CsPanelCountrySelect>();
        if (m_csPanelCountrySelect != null)
            m_csPanelCountrySelect.Show(m_nHeroCreationDefaultNationId);
    }

    void ClosePopupSelectNation()
    {
        CsUIManager.Instance.Close<CsPanelCountrySelect>();
        ShowImageBackground(false);
    }

    internal void OnClickBackCustomizing()
    {
        ClosePopupSelectNation();
        OpenPopupCutomizing();
    }

    /// <summary>
    /// Goes back two steps, to the job screen, where OnClickBackCustomizing goes back one.
    /// </summary>
    public void OnClickCloseSelectNation()
    {
        ClosePopupSelectNation();
        OpenPopupCreateCharacter();
    }

    /// <summary>
    /// The nation, tutorial and name screens share this one background. Close a screen before
    /// opening the next, or its close method hides the background that the next one has just shown.
    /// m_trCanvas must be set by then.
    /// </summary>
    void ShowImageBackground(bool bShow) => Show(m_trCanvas!.Find("ImageBackground"), bShow);

    /// <summary>Explains what the name is for. Stays open until the player closes it.</summary>
    void OpenPopupTutorial()
    {
        var tutorial = m_trCanvas!.Get("Tutorial");
        tutorial.Active = true;
        ShowImageBackground(true);
        tutorial.Get<Button>("ButtonSkip").Clicked.Set(OnClickTutorialSkip, CsUIData.Instance.PlayButtonSound);
    }

    void ClosePopupTutorial()
    {
        ShowImageBackground(false);
        Show(m_trCanvas!.Find("Tutorial"), false);
    }

    /// <summary>
    /// The popup stays open here; ClosePopupTutorial is what hides it.
    /// </summary>
    public void OnClickTutorialSkip() => SendHeroNamingTutorialComplete();

    void OpenPopupCreateName()
    {
        ShowImageBackground(true);
        OpenPopupCreateNameAsync().Forget();
    }

    void ClosePopupCreateName() => ClosePopupCheck();
    /// <summary>
    /// The name dialog and the delete question are both closed as a CsPopupCheck, so this closes
    /// whichever of them is open.
    /// </summary>
    static void ClosePopupCheck() => CsUIManager.Instance.Close<CsPopupCheck>();

    internal void OnClickDeleteCharacter()
    {
        if (m_csLobbyHeroSelected != null)
            OpenPopupCharacterDeleteCheck();
    }

    void OpenPopupCharacterDeleteCheck() => OpenPopupCharacterDeleteCheckAsync().Forget();
    void OnClickCancleCharacterDelete() => ClosePopupCheck();

    void OnClickGameStartError()
    {
        CloseAll();
        OpenPopupSelectCharacter();
    }

    void OnClickCreateCharacterError()
    {
        CloseAll();
        // Also hides the image background, which CloseAll is not relied on to do.
        ClosePopupSelectNation();
        OpenPopupSelectCharacter();
    }

    void OnClickTutorialError()
    {
        CloseAll();
        ClosePopupTutorial();
        OpenPopupSelectCharacter();
    }

    void CreateNameError()
    {
        // This closes only the dialog, so the background shown by OpenPopupCreateName needs its
        // own call.
        ClosePopupCreateName();
        ShowImageBackground(false);
        OpenPopupSelectCharacter();
    }

    void DeleteCharacterError()
    {
        ClosePopupCheck();
        OpenPopupSelectCharacter();
    }

    /// <summary>Plays the music for a part of the intro, unless it is already playing.</summary>
    internal void PlayBGM(EnSoundTypeIntro enSoundType)
    {
        // With the setting at 0 not even the clip is changed, so turning the music on later needs
        // another call.
        if (CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.BGM) == 0 || m_audioSource == null)
            return;
        var clip = enSoundType switch
        {
            EnSoundTypeIntro.Chracter => m_audioClipIntroCharacter,
            EnSoundTypeIntro.Main => m_audioClipIntroMain,
            EnSoundTypeIntro.Intro => m_audioClipIntroLoading,
            _ => m_audioSource.Clip,
        };
        m_audioSource.Loop = true;
        // Compares locations instead of objects, so the same clip loaded twice does not start
        // over. A sound type without a clip of its own keeps the current one and therefore ends
        // here as well.
        if (m_audioSource.Clip?.Location == clip?.Location)
            return;
        m_audioSource.Clip = clip;
        m_audioSource.Play();
    }
}
