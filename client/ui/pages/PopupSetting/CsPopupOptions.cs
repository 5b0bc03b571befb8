namespace Mrvn;

/// <summary>
/// Base class of the settings pages. Options are declared in a table; each is a row with a few choices. The row is the child of "Content"
/// with the option's name. Choices apply immediately and are stored on this device.
/// </summary>
public abstract class CsPopupOptions : CsPopupSub
{
    /// <summary>One choice in a row: the stored value and the key of its text.</summary>
    protected readonly record struct Choice(int Value, string TextKey);

    /// <param name="Row">The name of the row's node.</param>
    protected sealed record Option(string Row, string TitleKey, Choice[] Choices, Func<int> Get, Action<int> Set);

    const string c_strContent = "Scroll View/Viewport/Content/";

    static readonly Choice[] s_aOnOff = [new(1, "PUBLIC_BTN_ON"), new(0, "PUBLIC_BTN_OFF")];

    Option[] m_aOption = [];

    protected abstract Option[] Options { get; }

    /// <summary>Headings between the rows.</summary>
    protected virtual (string Section, string TextKey)[] Sections => [];

    /// <summary>An option stored on this device. Without explicit choices it is an on/off switch, which is on only at 1.</summary>
    protected static Option Stored(EnPlayerPrefsKey enKey, string strTitleKey, params Choice[] choices) =>
        new(
            enKey.ToString(),
            strTitleKey,
            choices.Length > 0 ? choices : s_aOnOff,
            () => CsConfiguration.Instance.GetSettingKey(enKey) is var nValue && choices.Length > 0 ? nValue : nValue == 1 ? 1 : 0,
            nValue =>
        {
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            CsConfiguration.Instance.SetPlayerPrefsKey(enKey, nValue);
        });

    /// <summary>Choices with the values 0, 1, 2 and so on.</summary>
    protected static Choice[] Steps(params string[] textKeys) => [.. textKeys.Select((strKey, nValue) => new Choice(nValue, strKey))];

    protected Node Row(string strRow) => Get<Node>(c_strContent + strRow);

    protected override void InitializeUI()
    {
        foreach (var (strSection, strTextKey) in Sections)
            GetLabel(Row(strSection), "TextName").Text = Text(strTextKey);
        m_aOption = Options;
        foreach (var option in m_aOption)
        {
            GetLabel(Row(option.Row), "TextName").Text = Text(option.TitleKey);
            foreach (var (i, choice) in option.Choices.Index())
                PrepareChoice(ToggleOf(option, i), option, choice);
        }
    }

    Toggle ToggleOf(Option option, int nIndex) => Row(option.Row).Get<Toggle>($"ToggleList/Toggle{nIndex}");

    void PrepareChoice(Toggle toggle, Option option, Choice choice)
    {
        GetLabel(toggle.Node, "TextToggle").Text = Text(choice.TextKey);
        toggle.Changed.Set(bOn =>
        {
            if (bOn && option.Get() != choice.Value)
                option.Set(choice.Value);
            Redraw();
        });
    }

    // Shows the current values, including changes made elsewhere and those the server has rejected.
    protected override void Draw()
    {
        foreach (var option in m_aOption)
            foreach (var (i, choice) in option.Choices.Index())
                ToggleOf(option, i).SetSilently(option.Get() == choice.Value);
    }
}
