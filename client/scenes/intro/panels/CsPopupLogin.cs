/*
 * Offers the ways to log in and hands each click to a method of m_intro, which does the actual
 * work and the closing. FindParts looks up the parts and sets the fixed texts, and must have run
 * before Show. Show binds the buttons and decides from the current account which of them are
 * visible, so it has to run again when the account changes.
 */
namespace Mrvn;

/// <summary>The ways to log in: as a guest, with a third-party account, or with one of our own accounts.</summary>
public class CsPopupLogin : CsIntroView
{
    const string KeyTextLogin = "TextLogin";
    const string KeyButtonClose = "ButtonClose";
    const string KeyButtonGuest = "ButtonGuest";
    const string KeyTextGuest = "TextGuest";
    const string KeyButtonGoogle = "ButtonGoogle";
    const string KeyTextGoogle = "TextGoogle";
    const string KeyButtonFacebook = "ButtonFacebook";
    const string KeyTextFacebook = "TextFacebook";
    const string KeyButtonPublisher = "ButtonPublisher";
    const string KeyTextPublisher = "TextPublisher";
    const string KeyButtonAccount = "ButtonAccount";
    const string KeyTextAccount = "TextAccount";

    Label m_textLogin;
    Button m_buttonClose;
    Button m_buttonGuest;
    Label m_textGuest;
    Button m_buttonGoogle;
    Label m_textGoogle;
    Button m_buttonFacebook;
    Label m_textFacebook;
    Button m_buttonPublisher;
    Label m_textPublisher;
    Button m_buttonAccount;
    Label m_textAccount;

    /// <summary>Says what the buttons lead to. Only some layouts have it.</summary>
    Label? m_textNote;

    protected override Button? Away => m_buttonClose;

    protected override void FindParts()
    {
        (m_textLogin, m_buttonClose) = (Part<Label>(KeyTextLogin), Part<Button>(KeyButtonClose));
        (m_buttonGuest, m_textGuest) = (Part<Button>(KeyButtonGuest), Part<Label>(KeyTextGuest));
        (m_buttonGoogle, m_textGoogle) = (Part<Button>(KeyButtonGoogle), Part<Label>(KeyTextGoogle));
        (m_buttonFacebook, m_textFacebook) = (Part<Button>(KeyButtonFacebook), Part<Label>(KeyTextFacebook));
        (m_buttonPublisher, m_textPublisher) = (Part<Button>(KeyButtonPublisher), Part<Label>(KeyTextPublisher));
        (m_buttonAccount, m_textAccount) = (Part<Button>(KeyButtonAccount), Part<Label>(KeyTextAccount));
        // Null if the layout has no such label, so Show checks it before use.
        m_textNote = Find<Label>("TextNote");
        SetText(m_textLogin, "A01_TXT_00043");
        SetText(m_textGuest, "A01_BTN_00006");
        SetText(m_textGoogle, "A01_BTN_00005");
        SetText(m_textFacebook, "A01_BTN_00004");
        SetText(m_textPublisher, "A01_BTN_00025");
        // Only the font is set, so the caption is the one from the layout.
        UI.SetFont(m_textAccount);
        // Show does not change this, so the button stays hidden whatever the account.
        m_buttonPublisher.Node.Active = false;
    }

    public void Show()
    {
        // Without an intro there is nothing to bind the buttons to, and they stay as they were.
        if (!HasIntro())
            return;
        BindButton(m_buttonClose, m_intro.OnClickClosePopupLogin);
        BindButton(m_buttonGuest, m_intro.OnClickLoginGuest);
        BindButton(m_buttonGoogle, m_intro.OnClickLoginGoogle);
        BindButton(m_buttonFacebook, m_intro.OnClickLoginFacebook);
        BindButton(m_buttonPublisher, m_intro.OnClickLoginPublish);
        BindButton(m_buttonAccount, m_intro.OpenPopupLoginAccount);
        // Someone with a bound official account is not offered the guest login.
        m_buttonGuest.Node.Active = !m_intro.IsOfficialBoundAccount();
        // The first match wins: a bound account gets UI_ACCOUNT_OTHER even in bind mode, bind mode
        // alone gets UI_ACCOUNT_KEEP, and the rest get UI_ACCOUNT_GUEST.
        if (m_textNote != null)
            SetText(
                m_textNote,
                m_intro.IsOfficialBoundAccount() ? "UI_ACCOUNT_OTHER"
                : m_intro.IsBindAccountMode() ? "UI_ACCOUNT_KEEP"
                : "UI_ACCOUNT_GUEST"
            );
        // Both buttons depend on the same condition. With a bound account and HasSignIns false,
        // the button for our own accounts is the only login left.
        m_buttonGoogle.Node.Active = m_buttonFacebook.Node.Active = ApiClient.getInstance().HasSignIns;
    }
}
