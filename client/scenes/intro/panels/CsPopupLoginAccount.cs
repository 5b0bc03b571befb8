/*
 * Takes a name and a password and hands them to m_intro exactly as typed, to log in or to bind,
 * depending on the mode given to Show. FindParts must run first, because it keeps the layout's
 * title for Show to restore. The OK button and the enter key in the password field both lead to
 * OnClickOk. The name is checked here only to choose which field gets the focus, and the popup is
 * not closed here.
 */
namespace Mrvn;

/// <summary>Name and password for one of our own accounts, either to log in or to convert a guest account.</summary>
public class CsPopupLoginAccount : CsIntroView
{
    const string KeyTextTitle = "TextTitle";
    const string KeyAccountInput = "AccountInput";
    const string KeyAccountPlaceholder = "AccountPlaceholder";
    const string KeyAccountText = "AccountText";
    const string KeyPasswordInput = "PasswordInput";
    const string KeyPasswordPlaceholder = "PasswordPlaceholder";
    const string KeyPasswordText = "PasswordText";
    const string KeyButtonNo = "ButtonNo";
    const string KeyTextNo = "TextNo";
    const string KeyButtonOk = "ButtonOk";
    const string KeyTextOk = "TextOk";

    /// <summary>
    /// Set by Show and read by OnClickOk, so one popup serves both purposes.
    /// </summary>
    bool m_bBindMode;
    string m_sTitleOriginal;
    Label m_textTitle;
    TextField m_inputAccount;
    Label m_textAccountPlaceholder;
    Label m_textAccount;
    TextField m_inputPassword;
    Label m_textPasswordPlaceholder;
    Label m_textPassword;
    Button m_buttonNo;
    Label m_textNo;
    Button m_buttonOk;
    Label m_textOk;

    protected override Button? Away => m_buttonNo;

    protected override void FindParts()
    {
        m_textTitle = Part<Label>(KeyTextTitle);
        (m_inputAccount, m_textAccountPlaceholder, m_textAccount) = (
            Part<TextField>(KeyAccountInput),
            Part<Label>(KeyAccountPlaceholder),
            Part<Label>(KeyAccountText)
        );
        (m_inputPassword, m_textPasswordPlaceholder, m_textPassword) = (
            Part<TextField>(KeyPasswordInput),
            Part<Label>(KeyPasswordPlaceholder),
            Part<Label>(KeyPasswordText)
        );
        (m_buttonNo, m_textNo, m_buttonOk, m_textOk) = (
            Part<Button>(KeyButtonNo),
            Part<Label>(KeyTextNo),
            Part<Button>(KeyButtonOk),
            Part<Label>(KeyTextOk)
        );
        SetText(m_textNo, "PUBLIC_BTN_NO");
        SetText(m_textOk, "PUBLIC_BTN_YES");
        // Has to be read before Show can replace it with the title for binding, or the login title
        // would be lost.
        m_sTitleOriginal = m_textTitle.Text;
        foreach (
            var label in (ReadOnlySpan<Label>)
                [m_textTitle, m_textAccountPlaceholder, m_textAccount, m_textPasswordPlaceholder, m_textPassword]
        )
            UI.SetFont(label);
    }

    public void Show(bool bBindMode)
    {
        if (!HasIntro())
            return;
        m_bBindMode = bBindMode;
        // Title and OK caption are set in both modes, because the popup may have been used in the
        // other mode before.
        m_textTitle.Text = bBindMode ? Text("绑定官方账号") : m_sTitleOriginal;
        m_textOk.Text = bBindMode ? Text("绑定") : Text("PUBLIC_BTN_YES");
        if (Find<Label>("TextNote") is { } note) // only some layouts have it
            SetText(note, bBindMode ? "UI_ACCOUNT_BIND" : "UI_ACCOUNT_HOW");
        // Removes what was typed at an earlier opening. This must come before SelectField, which
        // chooses by the name in the field.
        m_inputAccount.Text = m_inputPassword.Text = "";
        BindButton(m_buttonNo, m_intro.OnClickClosePopupLoginAccount);
        BindButton(m_buttonOk, OnClickOk);
        SelectField();
        // The enter key moves on.
        m_inputAccount.Submitted.Set(_ => Ui.Selected = m_inputPassword.Node);
        m_inputPassword.Submitted.Set(_ => OnClickOk());
    }

    /// <summary>
    /// Selects the password once the name is valid, otherwise the name. "ab" is shorter than 4
    /// characters and keeps the focus on the name; "Hero_01" is checked as "hero_01", is valid and
    /// moves it to the password.
    /// </summary>
    void SelectField() =>
        Ui.Selected = (CsOfficialAccount.IsValidAccount(m_inputAccount.Text) ? m_inputPassword : m_inputAccount).Node;

    /// <summary>
    /// Passes both texts on even if the name is invalid, so the methods of m_intro must handle such
    /// input.
    /// </summary>
    void OnClickOk()
    {
        if (m_intro == null)
            return;
        SelectField(); // for the player who reads what is wrong and types on
        if (m_bBindMode)
            m_intro.OnClickBindAccount(m_inputAccount.Text, m_inputPassword.Text);
        else
            m_intro.OnClickLoginAccount(m_inputAccount.Text, m_inputPassword.Text);
    }
}
