namespace Mrvn;

/// <summary>The layer of a view, from back to front.</summary>
public enum EnUIViewLayer { Auto, HUD, SubMenu, Popup, Toast, Loading, Login }

/// <summary>Base class of all panels, popups and pages. <see cref="CsUIManager"/> finds them by name, class and layer.</summary>
public abstract class CsUIView : CsUpdateableBehaviour
{
    const string c_strClone = "(Clone)";
    const float c_flPatience = 5;

    protected static CsLogScope s_UILog => CsLog.WithTag("UI");

    // Set by templates whose layer can't be derived from the name.
    protected EnUIViewLayer m_enViewLayer = EnUIViewLayer.Auto;

    public virtual EnUIViewLayer ViewLayer => m_enViewLayer != EnUIViewLayer.Auto ? m_enViewLayer : LayerOf(ViewName);

    /// <summary>The name of the class.</summary>
    public virtual string ViewName => GetType().Name;

    /// <summary>The name of the template from which the view was created.</summary>
    public virtual string ResName =>
        this == null ? ""
        : Node.Name is var sName && StripClone(sName) is var sStripped && sStripped.Length == sName.Length ? sName
        : sStripped.ToString();

    public bool IsOpen => this != null && Node.ActiveInTree && Enabled;

    static EnUIViewLayer LayerOf(string sClass) =>
        Begins(sClass, "CsPopupToast") || Begins(sClass, "CsPanelToast") ? EnUIViewLayer.Toast
        : Begins(sClass, "CsPanelLoading") || Begins(sClass, "CsPanelFade") ? EnUIViewLayer.Loading
        : Begins(sClass, "CsPanel") ? EnUIViewLayer.HUD
        : EnUIViewLayer.Popup;

    static bool Begins(string sName, string sStart) => sName.StartsWith(sStart, StringComparison.Ordinal);

    /// <summary>Whether a name refers to this view: the name of its class or template, with or without "Cs" and "Component".</summary>
    public bool MatchName(string? sName) => !string.IsNullOrEmpty(sName) && (NameEquals(ViewName, sName) || NameEquals(ResName, sName));

    public static bool NameEquals(string? sA, string? sB) =>
        !string.IsNullOrEmpty(sA) && !string.IsNullOrEmpty(sB)
        && (sA == sB || NormalizeName(sA).Equals(NormalizeName(sB), StringComparison.OrdinalIgnoreCase));

    static ReadOnlySpan<char> NormalizeName(ReadOnlySpan<char> sName)
    {
        sName = StripClone(sName);
        if (sName.EndsWith("Component"))
            sName = sName[..^9];
        return (sName.Length > 2 && sName.StartsWith("Cs") ? sName[2..] : sName).Trim();
    }

    static ReadOnlySpan<char> StripClone(ReadOnlySpan<char> sName) =>
        sName.EndsWith(c_strClone) ? sName[..^c_strClone.Length].Trim() : sName;

    /// <summary>
    /// Runs an action on another view as soon as it is open: a menu that was just requested may still be loading. After a few seconds the
    /// action is dropped, so that it can't surprise a player who opens the view much later.
    /// </summary>
    protected void WhenOpen<T>(Action<T> act) where T : CsUIView => Run(WaitFor(act));

    internal static IEnumerator<Wait> WaitFor<T>(Action<T> act) where T : CsUIView
    {
        var flEnd = Time.Real + c_flPatience;
        yield return Wait.Until(() => CsUIManager.Instance.IsOpen<T>() || Time.Real > flEnd);
        if (CsUIManager.Instance.GetOpen<T>() is var view && view != null)
            act(view);
    }

    /// <summary>Registers a component if it is a view.</summary>
    internal static void Register(Component component)
    {
        if (component is CsUIView view)
            CsUIManager.Instance.Register(view);
    }

    internal static void Unregister(Component component)
    {
        if (component is CsUIView view)
            CsUIManager.Instance.Unregister(view);
    }
}
