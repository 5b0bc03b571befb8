namespace Mrvn;

/// <summary>
/// What other players ask: one dialog for each kind, beside each other, most with the seconds that are left. Who asks also
/// closes it, when it is answered or has run out.
/// </summary>
public class CsPanelTimerModal : CsUIView
{
    const string c_strSecondsLeftKey = "A58_TXT_01013";

    /// <summary>What counts down in a dialog. The end is a moment of the real-time clock; 0 means that nothing does.</summary>
    sealed class Countdown
    {
        public Label? Label;
        public float End;
        public string Format = "";

        float Left => End - Time.Real;

        public void Refresh()
        {
            if (End != 0 && Left > 0 && Label != null)
                Write();
        }

        // The message may hold names with braces, so it is no format for the runtime.
        public void Write() => Label!.Text = Format.Replace("{0}", ((int)Left).ToString());
    }

    Template m_goPopupModal;
    float m_flTime;
    readonly Dictionary<EnTimerModalType, Countdown> m_dicCountdown = [];

    public void Choice(EnTimerModalType enTimerModalType, string strMessage, Action? engineAction1, Action? engineAction2, float flEndTime)
    {
        var dialog = Find<Node>(enTimerModalType.ToString()) ?? m_goPopupModal.Create(Node, enTimerModalType.ToString());
        SetMessage(enTimerModalType, dialog.Get<Label>("TextMessage"), strMessage, flEndTime);
        SetButton(dialog, "Button1", "PUBLIC_BTN_YES", engineAction1);
        SetButton(dialog, "Button2", "PUBLIC_BTN_NO", engineAction2);
        Node.Active = true;
        dialog.Active = true;
    }

    void SetMessage(EnTimerModalType enTimerModalType, Label label, string strMessage, float flEndTime)
    {
        CsUIData.Instance.SetFont(label);
        label.Text = strMessage;
        var countdown = m_dicCountdown[enTimerModalType] = new() { Label = label, Format = strMessage };
        if (enTimerModalType == EnTimerModalType.FriendModal || flEndTime == 0)
            return;
        countdown.End = flEndTime;
        // A nation's call brings the place of the seconds along.
        if (enTimerModalType != EnTimerModalType.NationModal)
            countdown.Format += CsConfiguration.Instance.GetString(c_strSecondsLeftKey);
        countdown.Write();
    }

    static void SetButton(Node dialog, string strName, string strLabelKey, Action? action)
    {
        var button = dialog.Get<Node>("Buttons/" + strName);
        button.Active = true;
        CsUIData.Instance.SetText(button.Get("Text"), strLabelKey, bStringIsKey: true);
        CsUIData.Instance.SetButton(button, action);
    }

    // Once a second of game time; what it shows are real seconds.
    protected override void Update()
    {
        if (Time.Now <= m_flTime + 1)
            return;
        foreach (var countdown in m_dicCountdown.Values)
            countdown.Refresh();
        m_flTime = Time.Now;
    }

    public void CloseTimerModal(EnTimerModalType enTimerModalType)
    {
        Find<Node>(enTimerModalType.ToString())?.DestroyNow();
        Node.Active = Node.Children.Length > 0;
    }
}
