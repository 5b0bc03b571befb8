namespace Mrvn;

/// <summary>The one question or message that blocks the screen until it is answered. A new one takes the place of the last.</summary>
public class CsPanelModal : CsUIView
{
    Node m_trCommonModal;
    int m_nFrameAsked;
    bool m_bEscapeOnlyCloses;
    bool m_bMustBeAnswered;
    Node? m_trTyping;

    /// <summary>The number of the last question, for who may have to take it back.</summary>
    public int Asked { get; private set; }

    /// <summary>Whether any question waits for its answer.</summary>
    public static bool IsAsking => CsUIManager.Instance.Get<CsPanelModal>() is var modal && modal != null && modal.IsOpen;

    /// <summary>The open question is one without whose answer the game can't go on.</summary>
    public bool IsAwaited => m_bMustBeAnswered && IsOpen;

    protected override void Initialize()
    {
        // A question may have come before the panel's first frame.
        if (m_trCommonModal == null)
            InitializeUI();
    }

    void InitializeUI()
    {
        m_trCommonModal = Get<Node>("CommonModal");
        foreach (var strLabel in (ReadOnlySpan<string>)["TextMessage", "Buttons/Button1/Text", "Buttons/Button2/Text"])
            CsUIData.Instance.SetFont(m_trCommonModal.Get<Label>(strLabel));
        CloseCommonModal();
    }

    /// <summary>A message to be read.</summary>
    public void Choice(string strMessage, string strButton1)
    {
        Ask(strMessage);
        SetButton("Button1", strButton1, CloseCommonModal, CsUIData.Instance.PlayButtonSound);
        Show(bTwoButtons: false);
    }

    /// <summary>A message after which something is done. A question that this asks in turn stays open.</summary>
    public void Choice(string strMessage, Action? engineAction1, string strButton1)
    {
        var nAsked = Ask(strMessage);
        SetButton("Button1", strButton1, CsUIData.Instance.PlayButtonSound, engineAction1, () => CloseIfStill(nAsked));
        Show(bTwoButtons: false);
    }

    /// <summary>A question. Unless it closes by itself, the actions have to do it.</summary>
    public void Choice(string strMessage, Action? engineAction1, string strButton1, Action? engineAction2, string strButton2, bool bAutoClose)
    {
        Log.Info("#@#@ Choice");
        Ask(strMessage);
        Action? close = bAutoClose ? CloseCommonModal : null;
        SetButton("Button1", strButton1, CsUIData.Instance.PlayButtonSound, close, engineAction1);
        SetButton("Button2", strButton2, CsUIData.Instance.PlayButtonSound, close, engineAction2);
        Show(bTwoButtons: true);
    }

    /// <summary>Sets the message and returns the number of this question.</summary>
    int Ask(string strMessage)
    {
        if (m_trCommonModal == null)
            InitializeUI();
        m_trCommonModal!.Get<Label>("TextMessage").Text = strMessage;
        (m_nFrameAsked, m_bEscapeOnlyCloses, m_bMustBeAnswered) = (Time.Frame, false, false);
        // The keys are for the answer now, not for the field behind it.
        if (Ui.Selected is var typing && typing != null)
            (m_trTyping, Ui.Selected) = (typing, null);
        return ++Asked;
    }

    void SetButton(string strName, string strLabel, params ReadOnlySpan<Action?> listeners)
    {
        var button = m_trCommonModal.Get<Button>("Buttons/" + strName);
        button.Clicked.Set(listeners);
        button.Get<Label>("Text").Text = strLabel;
    }

    void Show(bool bTwoButtons)
    {
        m_trCommonModal.Get<Node>("Buttons/Button1").Active = true;
        m_trCommonModal.Get<Node>("Buttons/Button2").Active = bTwoButtons;
        Node.Active = true;
        m_trCommonModal.Active = true;
    }

    // The key that led to the question doesn't answer it, nor does who was writing when it came.
    protected override void Update()
    {
        if (m_nFrameAsked == Time.Frame || App.Input.IsWriting)
            return;
        var (first, second) = (m_trCommonModal.Get<Button>("Buttons/Button1"), m_trCommonModal.Get<Button>("Buttons/Button2"));
        if (Input.Take(Key.Enter))
            first.Click();
        else if (Input.Take(Key.Escape))
        {
            if (m_bEscapeOnlyCloses)
                CloseCommonModal();
            else
                (second.Node.Active ? second : first).Click();
        }
    }

    /// <summary>For the question that is open: both answers do something, and Escape is neither.</summary>
    public static void EscapeOnlyCloses() => Scenes.GetNode("Canvas3/PanelModal").Get<CsPanelModal>().m_bEscapeOnlyCloses = true;

    /// <summary>For the question that is open: whoever has something else to say lets it stand.</summary>
    public void MustBeAnswered() => m_bMustBeAnswered = true;

    /// <summary>Another question may have taken its place.</summary>
    public void CloseIfStill(int nAsked)
    {
        if (Asked == nAsked)
            CloseCommonModal();
    }

    public void CloseCommonModal()
    {
        if (m_trCommonModal == null)
            return;         // nobody has asked anything yet
        m_trCommonModal.Active = false;
        Node.Active = false;
        if (m_trTyping != null && m_trTyping.ActiveInTree)
            Ui.Selected = m_trTyping;
        m_trTyping = null;
    }
}
