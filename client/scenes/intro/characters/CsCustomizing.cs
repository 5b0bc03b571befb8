/*
 * Controls the appearance page's menus and decides which of three areas is visible: presets,
 * sliders or colours. SetDisplay builds the page on its first call and afterwards just returns it
 * to the presets for the given job. A main menu toggle sets m_enCustomizingMainMenu and opens its
 * first submenu; that sets m_nSubIndex and shows sliders or colours, which read both fields to
 * find their content. CsCustomizingManager must already hold an appearance and its palettes, since
 * the areas read them without a check. Camera changes and the confirmation leave the page as
 * events.
 */
namespace Mrvn;

public enum EnCustomizingMainMenu { Preset, Face, Body, Color }

/// <summary>
/// The page for choosing a new hero's appearance. It stores no values itself: every change goes to <see cref="CsCustomizingManager"/>, and
/// every menu reads them from there.
/// </summary>
public partial class CsCustomizing : Component
{
    const string c_strIcons = "GUI/Customizing/ico_customizing_";
    /// <summary>
    /// c_nRows counts both the submenu toggles and the slider rows, so changing it affects both
    /// lists.
    /// </summary>
    const int c_nRows = 5, c_nPresets = 3;

    Node m_trMainMenuList;
    Node m_trSubMenuList;
    Node m_trDisplayPreset;
    Node m_trDisplayControl;
    Node m_trDisplayColor;
    Node m_rtrArrow;
    Template? m_goPresetButton;
    int m_nJobId;
    /// <summary>
    /// Upper limit of each shape value; the neutral 100 lies in the middle.
    /// </summary>
    readonly int m_nMaxValue = 200;
    bool m_bIsIntro;
    bool m_bIsFirst = true;
    EnCustomizingMainMenu m_enCustomizingMainMenu;
    int m_nSubIndex;

    /// <summary>Raised when the player has confirmed the appearance.</summary>
    public event Action? EventSaveCustomByIntro;

    /// <summary>Raised when another camera view suits the current menu better.</summary>
    public event Action<EnCustomState>? EventFaceCamera;

    static CsUIData UI => CsUIData.Instance;
    static CsCustomizingManager Manager => CsCustomizingManager.Instance;

    public void SetDisplay(int nJobId, bool bIsIntro)
    {
        (m_nJobId, m_bIsIntro) = (nJobId, bIsIntro);
        if (m_bIsFirst)
        {
            InitializeUI();
            m_bIsFirst = false;
            return;
        }
        // Switching the toggle on runs the main menu handler if another menu was open. The icons
        // are redrawn separately because they depend on the job.
        m_trMainMenuList.Get<Toggle>("ToggleMain0").On = true;
        UpdatePreset();
    }

    /// <summary>
    /// The nodes are looked up first, since the later steps use these fields.
    /// </summary>
    void InitializeUI()
    {
        (m_trMainMenuList, m_trSubMenuList) = (Get<Node>("CustomizingMainMenuList"), Get<Node>("CustomizingSubMenuList"));
        m_trDisplayPreset = Get<Node>("CustomDisplay/PresetList");
        m_trDisplayControl = Get<Node>("CustomDisplay/SliderList");
        m_trDisplayColor = Get<Node>("CustomDisplay/ColorList");
        m_rtrArrow = Get<Node>("ImageArrow");
        m_rtrArrow.Active = false;
        BindMenu(m_trMainMenuList, "ToggleMain", (toggle, i) => OnValueChangedCustomizingMainMenu(toggle, (EnCustomizingMainMenu)i));
        BindMenu(m_trSubMenuList, "ToggleSub", OnValueChangedCustomizingSubMenu);
        m_trSubMenuList.Active = false;
        InitializePresets();
        for (var i = 0; i < c_nRows; i++)
            InitializeControl(i);
        InitializeColors();
        Display(m_trDisplayPreset);
        InitializeButtons();
    }

    static void BindMenu(Node trList, string strName, Action<Toggle, int> onChanged)
    {
        // Every child needs a toggle with its own number in the name, from 0 upwards without gaps.
        for (var i = 0; i < trList.Children.Length; i++)
        {
            var (toggle, nIndex) = (trList.Get<Toggle>(strName + i), i);
            toggle.SetSilently(i == 0);
            toggle.Changed.Set(_ => onChanged(toggle, nIndex));
        }
    }

    void InitializeButtons()
    {
        SetButton(Get<Button>("ButtonReset"), OnClickResetCustom);
        SetText(Get<Label>("ButtonReset/Text"), "A81_TXT_00001");
        SetButton(Get<Button>("ButtonNext"), OnClickSaveCustom);
        Get<Node>("ButtonNext/Text").Active = m_bIsIntro;
        Get<Node>("ButtonNext/InGame").Active = !m_bIsIntro;
        if (m_bIsIntro)
        {
            SetText(Get<Label>("ButtonNext/Text"), "PUBLIC_BTN_NEXT");
            return;
        }
        Get<Label>("ButtonNext/InGame/TextDia").Text = "";
        SetText(Get<Label>("ButtonNext/InGame/TextSave"), "A81_BTN_00002");
    }

    static void SetButton(Button button, Action action) => button.Clicked.Set(action, UI.PlayButtonSound);
    static void SetText(Label label, string strKey) => UI.SetText(label.Node, strKey, true);

    // Shows one of the three areas.
    void Display(Node trShown)
    {
        foreach (var tr in (ReadOnlySpan<Node>)[m_trDisplayPreset, m_trDisplayControl, m_trDisplayColor])
            tr.Active = tr == trShown;
    }

    public void OnValueChangedCustomizingMainMenu(Toggle toggle, EnCustomizingMainMenu enMenu)
    {
        if (!toggle.On)
            return;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        // Stored before OpenSubMenu, whose handler reads it to choose between colours and sliders.
        m_enCustomizingMainMenu = enMenu;
        var bSubMenu = enMenu != EnCustomizingMainMenu.Preset;
        (m_trSubMenuList.Active, m_rtrArrow.Active) = (bSubMenu, bSubMenu);
        if (bSubMenu)
            OpenSubMenu(enMenu);
        else
            Display(m_trDisplayPreset);
        EventFaceCamera?.Invoke(enMenu switch
        {
            EnCustomizingMainMenu.Face => EnCustomState.Zoom,
            EnCustomizingMainMenu.Body => EnCustomState.Far,
            _ => EnCustomState.Normal,
        });
    }

    /// <summary>
    /// The marker's height falls by 80 per menu: 80 for the face, 0 for the body and -80 for the
    /// colours.
    /// </summary>
    void OpenSubMenu(EnCustomizingMainMenu enMenu)
    {
        // Moves the marker next to the menu's toggle.
        m_rtrArrow.Rect.Position = new(-529.5f, 80 - 80 * (enMenu - EnCustomizingMainMenu.Face));
        for (var i = 0; i < c_nRows; i++)
        {
            var trToggle = m_trSubMenuList.Get<Node>("ToggleSub" + i);
            trToggle.Active = HasSubMenu(enMenu, i);
            if (trToggle.Active)
                UI.SetImage(trToggle.Get<Node>("Background"), $"{c_strIcons}{(int)enMenu}_{i}");
        }
        var first = m_trSubMenuList.Get<Toggle>("ToggleSub0");
        // The others are switched off silently, so no handler runs for a submenu that is being
        // left.
        for (var i = 1; i < c_nRows; i++)
            m_trSubMenuList.Get<Toggle>("ToggleSub" + i).SetSilently(false);
        // If the first toggle is already on, setting it again would change nothing, so its handler
        // is called directly. Otherwise, switching it on calls the handler.
        if (first.On)
            OnValueChangedCustomizingSubMenu(first, 0);
        else
            first.On = true;
    }

    /// <summary>
    /// For colours, indices 0, 1, 2 and 4 have a part; for shapes, a submenu counts once it has a
    /// slider.
    /// </summary>
    static bool HasSubMenu(EnCustomizingMainMenu enMenu, int nSub) =>
        enMenu == EnCustomizingMainMenu.Color ? PartOf(nSub) != null : ShapesOf(enMenu, nSub).Length > 0;

    public void OnValueChangedCustomizingSubMenu(Toggle toggle, int nSubIndex)
    {
        if (!toggle.On)
            return;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        // Must come before the display calls, which look up their part or shapes by this index.
        m_nSubIndex = nSubIndex;
        if (m_enCustomizingMainMenu == EnCustomizingMainMenu.Color)
            DisplayColors();
        else
            DisplayControls();
    }

    public void OnClickResetCustom()
    {
        if (!m_bIsIntro)
            return;
        Manager.Reset();
        // The presets are shown again because open sliders would still show the old values; they
        // are read afresh when their menu is next opened.
        m_trMainMenuList.Get<Toggle>("ToggleMain0").On = true;
    }

    public void OnClickSaveCustom()
    {
        if (m_bIsIntro)
            EventSaveCustomByIntro?.Invoke();
    }

    /// <summary>Does nothing: the only appearance to return to is the one set by <see cref="OnClickResetCustom"/>.</summary>
    public void SetDefault() { }
}
