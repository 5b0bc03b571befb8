using Mrvn.Net;

namespace Mrvn;

/// <summary>The question or message that blocks the screen until it is answered. There is only one: a new one replaces it.</summary>
public class CsPanelModal : CsUIView
{
    const float c_flUntilRead = 2;

    Node m_trCommonModal;
    int m_nFrameAsked;
    bool m_bEscapeOnlyCloses;
    bool m_bMustBeAnswered;
    float m_flEscapeFrom;
    Func<bool>? m_makesSense;
    Asker m_asker;
    PendingAnswer m_answer;
    Node? m_trTyping;

    /// <summary>The number of the latest question, for callers that may need to withdraw it.</summary>
    public int Asked { get; private set; }

    /// <summary>Whether a question is waiting for an answer.</summary>
    public static bool IsAsking => CsUIManager.Instance.Get<CsPanelModal>() is var modal && modal != null && modal.IsOpen;

    /// <summary>The player has a choice. Otherwise it is just a message.</summary>
    public bool IsQuestion => IsOpen && m_trCommonModal.Get("Buttons/Button2").Active;

    /// <summary>The game can't continue until the open question is answered.</summary>
    public bool IsAwaited => m_bMustBeAnswered && IsOpen;

    protected override void Initialize()
    {
        // A question may arrive before the panel's first frame.
        if (m_trCommonModal == null)
            InitializeUI();
    }

    void InitializeUI()
    {
        m_trCommonModal = Get<Node>("CommonModal");
        m_answer = m_trCommonModal.Add<PendingAnswer>();
        foreach (var strLabel in (ReadOnlySpan<string>)["TextMessage", "Buttons/Button1/Text", "Buttons/Button2/Text"])
            CsUIData.Instance.SetFont(m_trCommonModal.Get<Label>(strLabel));
        CloseCommonModal();
    }

    /// <summary>A message with a single button that closes it.</summary>
    public void Choice(string strMessage, string strButton1)
    {
        Ask(strMessage);
        SetButton("Button1", strButton1, CloseCommonModal, CsUIData.Instance.PlayButtonSound);
        Show(bTwoButtons: false);
    }

    /// <summary>A message with an action on its button. If the action asks another question, that one stays open.</summary>
    public void Choice(string strMessage, Action? engineAction1, string strButton1)
    {
        var nAsked = Ask(strMessage);
        SetButton("Button1", strButton1, CsUIData.Instance.PlayButtonSound, engineAction1, () => CloseIfStill(nAsked));
        Show(bTwoButtons: false);
    }

    /// <summary>A question with two buttons. Without <c>bAutoClose</c> the actions have to close it.</summary>
    public void Choice(
        string strMessage,
        Action? engineAction1,
        string strButton1,
        Action? engineAction2,
        string strButton2,
        bool bAutoClose
    )
    {
        Log.Info("#@#@ Choice");
        Ask(strMessage);
        Action? close = bAutoClose ? CloseCommonModal : null;
        SetAnswer("Button1", strButton1, close, engineAction1);
        SetAnswer("Button2", strButton2, close, engineAction2);
        Show(bTwoButtons: true);
    }

    void SetAnswer(string strName, string strLabel, Action? close, Action? answer) =>
        SetButton(strName, strLabel, CsUIData.Instance.PlayButtonSound, answer == null ? close : () => m_answer.Give(close, answer));

    /// <summary>Sets the message and returns the number of this question.</summary>
    int Ask(string strMessage)
    {
        if (m_trCommonModal == null)
        {
            Register(this); // others may ask in this frame, too, and must wait
            InitializeUI();
        }
        m_trCommonModal!.Rect.Meaning = strMessage; // a press right after this was meant for the question it replaces
        m_trCommonModal.Get<Label>("TextMessage").Text = strMessage;
        (m_nFrameAsked, m_bEscapeOnlyCloses, m_bMustBeAnswered, m_flEscapeFrom, m_makesSense) = (Time.Frame, false, false, 0, null);
        m_asker = new();
        m_answer.Forget();
        // The keyboard now belongs to the answer, not to the text field behind the question.
        if (Ui.Selected is var typing && typing != null)
            (m_trTyping, Ui.Selected) = (typing, null);
        return ++Asked;
    }

    void SetButton(string strName, string strLabel, params ReadOnlySpan<Action?> listeners)
    {
        var button = m_trCommonModal.Get<Button>("Buttons/" + strName);
        // A double click answers this question, but not the next one.
        button.Clicked.Set([() => App.Input.Commit(), .. listeners]);
        button.Get<Label>("Text").Text = strLabel;
    }

    void Show(bool bTwoButtons)
    {
        m_trCommonModal.Get<Node>("Buttons/Button1").Active = true;
        // An impatient player presses twice on what asks this.
        m_trCommonModal.Get<Button>("Buttons/Button1").Careful = bTwoButtons;
        m_trCommonModal.Get<Node>("Buttons/Button2").Active = bTwoButtons;
        Node.Active = true;
        m_trCommonModal.Active = true;
    }

    // The key press that opened the question must not answer it, nor may keys meant for a text field.
    protected override void Update()
    {
        if (m_makesSense?.Invoke() == false || IsQuestion && m_asker.HasTakenBack)
        {
            CloseCommonModal();
            return;
        }
        if (m_nFrameAsked == Time.Frame || App.Input.IsWriting)
            return;
        if (!Input.Take(Key.Escape) || Time.Real < m_flEscapeFrom)
            return;
        var (first, second) = (m_trCommonModal.Get<Button>("Buttons/Button1"), m_trCommonModal.Get<Button>("Buttons/Button2"));
        if (m_bEscapeOnlyCloses)
            CloseCommonModal();
        else
            (second.Node.Active ? second : first).Click();
    }

    /// <summary>Both answers of the open question have consequences, so Escape only closes it.</summary>
    public static void EscapeOnlyCloses()
    {
        var modal = Scenes.GetNode("Canvas3/PanelModal").Get<CsPanelModal>();
        modal.m_bEscapeOnlyCloses = !modal.IsAwaited; // otherwise, the question hasn't been asked
    }

    /// <summary>
    /// Asks something that has come up by itself, as soon as the player can look at it, and never in place of another question. While it
    /// waits, a newer question of the same owner replaces it, and <see cref="CsTimer.CancelAll"/> withdraws it.
    /// </summary>
    public static void AskWhenFree(object owner, Func<bool> makesSense, Action ask)
    {
        CsTimer.CancelAll(owner);
        if (!CsPanelToast.IsMainScreenFree || IsAsking)
            CsTimer.NextFrame(() => AskWhenFree(owner, makesSense, ask), owner);
        else if (makesSense())
        {
            ask();
            AskOnlyWhile(makesSense);
        }
    }

    /// <summary>Withdraws the question just asked as soon as it makes no sense any more, because another player was faster.</summary>
    public static void AskOnlyWhile(Func<bool> makesSense)
    {
        var modal = Scenes.GetNode("Canvas3/PanelModal").Get<CsPanelModal>();
        if (!modal.IsAwaited) // otherwise, the question hasn't been asked
            modal.m_makesSense = makesSense;
    }

    /// <summary>Nobody needs an answer to the open question any more. A message stays until the player has read it.</summary>
    public static void WithdrawQuestion()
    {
        if (CsUIManager.Instance.Get<CsPanelModal>() is var modal && modal != null && modal.IsQuestion && !modal.IsAwaited)
            modal.CloseCommonModal();
    }

    /// <summary>
    /// Other messages must not replace the open question. It comes unexpectedly: at first, Escape is meant for something else and must not
    /// lead out of the game.
    /// </summary>
    public void MustBeAnswered() => (m_bMustBeAnswered, m_flEscapeFrom) = (true, Time.Real + c_flUntilRead);

    /// <summary>Leaves the modal open if another question has replaced this one.</summary>
    public void CloseIfStill(int nAsked)
    {
        if (Asked == nAsked)
            CloseCommonModal();
    }

    public void CloseCommonModal()
    {
        if (m_trCommonModal == null)
            return; // nothing has been asked yet
        m_trCommonModal.Active = false;
        Node.Active = false;
        if (m_trTyping != null && m_trTyping.ActiveInTree)
            Ui.Selected = m_trTyping;
        m_trTyping = null;
    }
}
