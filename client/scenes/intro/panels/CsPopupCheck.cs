/*
 * Asks the player something through ShowInput, ShowMessage or ShowChoice. Each of them calls Ask
 * for the text and the visibility of the field, then binds both buttons, so a popup used again
 * keeps no action from the question before. The buttons only run the callbacks they were given,
 * and closing the popup is up to those. Update gives the focus back to the field when a modal
 * message has gone.
 */
namespace Mrvn;

/// <summary>A question, optionally with a text field. It stays open until whoever asked closes it.</summary>
public class CsPopupCheck : CsIntroView
{
    const string KeyTextGridText = "TextGridText";
    const string KeyTextGridInput = "TextGridInput";
    const string KeyInputField = "InputField";
    const string KeyInputPlaceholder = "InputPlaceholder";
    const string KeyInputText = "InputText";
    const string KeyButtonNo = "ButtonNo";
    const string KeyTextNo = "TextNo";
    const string KeyButtonOk = "ButtonOk";
    const string KeyTextOk = "TextOk";

    Label m_textGridText;
    Node m_goTextGridInput;
    TextField m_inputField;
    Label m_textPlaceholder;
    Label m_textInput;
    Button m_buttonNo;
    Label m_textNo;
    Button m_buttonOk;
    Label m_textOk;

    /// <summary>
    /// Whether a modal message was open at the previous Update.
    /// </summary>
    bool m_bCovered;

    /// <summary>
    /// Follows the visibility set by BindNo, so a message with only an OK button has no button for
    /// leaving.
    /// </summary>
    protected override Button? Away => m_buttonNo.Node.Active ? m_buttonNo : null;

    protected override void FindParts()
    {
        (m_textGridText, m_goTextGridInput) = (Part<Label>(KeyTextGridText), Part(KeyTextGridInput));
        (m_inputField, m_textPlaceholder, m_textInput) = (
            Part<TextField>(KeyInputField),
            Part<Label>(KeyInputPlaceholder),
            Part<Label>(KeyInputText)
        );
        (m_buttonNo, m_textNo, m_buttonOk, m_textOk) = (
            Part<Button>(KeyButtonNo),
            Part<Label>(KeyTextNo),
            Part<Button>(KeyButtonOk),
            Part<Label>(KeyTextOk)
        );
        SetText(m_textNo, "PUBLIC_BTN_NO");
        SetText(m_textOk, "PUBLIC_BTN_YES");
    }

    /// <summary>After a message about the text, the player can go on writing at once.</summary>
    protected override void Update()
    {
        base.Update();
        // True only in the first Update after the message has closed. Selecting the field at every
        // Update would take the focus from the buttons.
        if (m_bCovered && !CsPanelModal.IsAsking && m_goTextGridInput.Active)
            Ui.Selected = m_inputField.Node;
        // Must come after the test, which needs the value of the previous Update.
        m_bCovered = CsPanelModal.IsAsking;
    }

    /// <summary>Asks for a text with a maximum length; 0 for no limit.</summary>
    public void ShowInput(string strTitleKey, string strPlaceholderKey, int nLimit, Action<string>? onOk, Action? onNo)
    {
        Ask(strTitleKey, bInput: true);
        SetText(m_textPlaceholder, strPlaceholderKey);
        m_inputField.Limit = nLimit;
        m_inputField.Text = "";
        UI.SetFont(m_textInput);
        // The text is read when OK is clicked, not when the question is asked. Without a callback,
        // the click does nothing.
        BindOk(() => onOk?.Invoke(m_inputField.Text));
        BindNo(onNo);
        // The enter key goes through the button, so both ways run the same action.
        m_inputField.Submitted.Set(_ => m_buttonOk.Click());
        Ui.Selected = m_inputField.Node;
    }

    public void ShowMessage(string strKey, Action? onOk)
    {
        Ask(strKey, bInput: false);
        BindOk(onOk);
        BindNo(null);
    }

    public void ShowChoice(string strKey, Action? onYes, Action? onNo)
    {
        Ask(strKey, bInput: false);
        BindOk(onYes);
        BindNo(onNo);
    }

    /// <summary>
    /// Every question sets the field's visibility, so a message after an input question does not
    /// show the old field.
    /// </summary>
    void Ask(string strKey, bool bInput)
    {
        m_textGridText.Node.Active = true;
        SetText(m_textGridText, strKey);
        m_goTextGridInput.Active = bInput;
    }

    void BindOk(Action? action)
    {
        m_buttonOk.Node.Active = true;
        BindButton(m_buttonOk, action);
    }

    /// <summary>
    /// A null action hides the button. ShowMessage relies on this, and ShowInput and ShowChoice
    /// pass on whatever their caller gave.
    /// </summary>
    void BindNo(Action? action)
    {
        m_buttonNo.Node.Active = action != null;
        BindButton(m_buttonNo, action);
    }
}
