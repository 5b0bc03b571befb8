namespace Mrvn;

/// <summary>
/// Base class of all panels and pages that show the game. They hold no game state of their own and redraw after events. A view handles an
/// event by the name of its handler, from its creation until it is destroyed.
/// </summary>
public abstract class GameView : CsUIView
{
    private protected readonly Wiring m_wiring;

    protected GameView() => m_wiring = new(this);

    /// <summary>Hubs, managers and the session whose events the view handles.</summary>
    protected virtual object[] Sources => [Hub];

    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    protected static CsGameEventToUI ToUI => CsGameEventToUI.Instance;
    protected static CsGameEventToIngame ToIngame => CsGameEventToIngame.Instance;
    protected static CsDungeonManager Dungeons => CsDungeonManager.Instance;
    protected static CsMainQuestManager MainQuests => CsMainQuestManager.Instance;
    protected static CsGameData Data => CsGameData.Instance;
    protected static CsGameConfig Config => CsGameConfig.Instance;
    protected static CsUIData UI => CsUIData.Instance;
    protected static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>Finds and binds the controls. Called once.</summary>
    protected virtual void InitializeUI() { }

    protected override void Created()
    {
        InitializeUI();
        var sources = Sources;
        for (var type = GetType(); type != typeof(GameView); type = type.BaseType!)
            m_wiring.Connect(type, sources);
    }

    protected override void OnFinalize() => m_wiring.Cut();

    protected static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);
    protected static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);

    /// <summary>
    /// A label, set to the interface font. Where a text may be long, the template can have a scroll view with the label in it.
    /// </summary>
    protected Label GetLabel(string strPath) => GetLabel(Node, strPath);

    protected static Label GetLabel(Node trFrom, string strPath)
    {
        var scroll = trFrom.Find<ScrollView>(strPath);
        var label = scroll != null ? scroll.Node.FindAll<Label>().First() : trFrom.Find<Label>(strPath);
        // In our templates, what an empty list says is below a picture.
        if (label == null)
            label = trFrom.Find<Label>(strPath + "/Text");
        if (label == null)
            label = trFrom.Get<Label>(strPath); // explains what is missing
        UI.SetFont(label);
        return label;
    }

    /// <summary>A click runs the action and then plays the button sound.</summary>
    protected static void Bind(Button button, Action action) => button.Clicked.Set(action, UI.PlayButtonSound);

    /// <summary>The same for a button with a caption.</summary>
    protected void Bind(string strButton, string strTextKey, Action action)
    {
        GetLabel(strButton + "/Text").Text = Text(strTextKey);
        Bind(Get<Button>(strButton), action);
    }

    /// <summary>A cart is named after its owner and its type.</summary>
    protected static string GetCartName(CsCartObject csCartObject) =>
        csCartObject.Cart is { } cart ? string.Format(cart.Name, csCartObject.OwnerName, cart.CartGrade.Name) : csCartObject.OwnerName;

    /// <summary>Shows the image, or hides it if there is none.</summary>
    protected static void ShowImage(Node trImage, string? strSprite)
    {
        trImage.Active = strSprite != null;
        if (strSprite != null)
            UI.SetImage(trImage, strSprite);
    }
}
