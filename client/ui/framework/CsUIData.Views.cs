namespace Mrvn;

// Texts, pictures and buttons of the views.
public partial class CsUIData
{
    const string c_strNationRoot = "GUINation/";

    public void LoadFont(string? font) => m_fontResource = font;
    public void LoadDamageFont(string? font) => m_fontDamageResource = font;
    public void LoadDungeonDamageFont(string? font) => m_fontDungeonDamageResource = font;

    /// <summary>Gives a label the interface font. Labels keep their own font until that is loaded.</summary>
    public void SetFont(Label label) => SetFont(label, m_fontResource);
    public void SetDamageFont(Label label) => SetFont(label, m_fontDamageResource);
    public void SetDungeonDamageFont(Label label) => SetFont(label, m_fontDungeonDamageResource);

    static void SetFont(Label label, string? font)
    {
        if (font != null)
            label.Font = font;
    }

    /// <summary>Sets a label to the given text, or to the text of the given key.</summary>
    public void SetText(Node trText, string strString, bool bStringIsKey)
    {
        if (trText.Find<Label>() is not { } label)
        {
            Log.Info("Text component is null");
            return;
        }
        SetFont(label);
        label.Text = bStringIsKey ? CsConfiguration.Instance.GetString(strString) : strString;
    }

    public T? LoadAsset<T>(string strPath) where T : class => CsRes.Load<T>(strPath);

    /// <summary>Pages that have a template but no class yet aren't offered to players.</summary>
    public static bool HasPage(string strPath) => CsRes.Has(strPath) && CsRes.Load<Template>(strPath) is { HasLife: true };

    /// <summary>Whether chatting is possible.</summary>
    public static bool HasChat => Scenes.FindNode("PanelChat") is { } panel && panel.Find<HudPanel>() != null;

    public CsResRequest<T> LoadAssetAsync<T>(string strPath) where T : class => CsRes.LoadRequest<T>(strPath);

    /// <summary>An image that differs between service regions.</summary>
    public T? LoadAssetNation<T>(string strImageName) where T : class =>
        LoadAsset<T>($"{c_strNationRoot}{CsConfiguration.Instance.ServiceCode}/{strImageName}");

    public void SetImage(Node trImage, string strPath)
    {
        if (trImage.Find<Image>() is { } image)
            image.Sprite = LoadAsset<Sprite>(strPath);
    }

    /// <summary>Replaces whatever the button did: a click now plays the button sound and runs this action.</summary>
    public void SetButton(Node trButton, Action? action)
    {
        if (trButton.Find<Button>() is { } button)
            button.Clicked.Set(PlayButtonSound, action);
        else
            Log.Info("Button component is null");
    }

    /// <summary>Enables or disables a button; the colour of its text shows which.</summary>
    public void DisplayButtonInteractable(Button button, bool bIsOn)
    {
        button.Interactable = bIsOn;
        button.Get<Label>("Text").Color = bIsOn ? Color.White : ColorGray;
    }

    /// <summary>The same. If there is a reason against it, the button is disabled and tells it to a mouse that rests there.</summary>
    public void DisplayButtonInteractable(Button button, string? strWhyNot)
    {
        DisplayButtonInteractable(button, strWhyNot == null);
        Tip.On(button.Node).Text = strWhyNot ?? "";
    }
}
