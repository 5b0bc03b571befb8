namespace Mrvn;

/// <summary>
/// Questions from other players: one dialog for each kind, one below the other, most with a countdown. The code that opened a dialog also
/// closes it when it is answered or has expired.
/// </summary>
public class CsPanelTimerModal : CsUIView
{
    const string c_strSecondsLeftKey = "A58_TXT_01013";

    Template m_goPopupModal;

    /// <summary>On a page, there is only room at its upper edge, between the title and the gold.</summary>
    protected override void AfterUpdate() => Node.Rect.Position = EscapeKey.FillsScreen ? new(-40, -8) : new(0, -178);

    public void Choice(EnTimerModalType enTimerModalType, string strMessage, Action? engineAction1, Action? engineAction2, float flEndTime)
    {
        Find<Node>(enTimerModalType.ToString())?.DestroyNow();
        var dialog = m_goPopupModal.Create(Node, enTimerModalType.ToString());
        dialog.Rect.Meaning = enTimerModalType; // when another one closes, it may move to where the player is about to press
        SetMessage(enTimerModalType, dialog.Get<Label>("TextMessage"), strMessage, flEndTime);
        var answer = dialog.Add<PendingAnswer>();
        SetButton(dialog, "Button1", "PUBLIC_BTN_YES", () => answer.Give(engineAction1));
        SetButton(dialog, "Button2", "PUBLIC_BTN_NO", () => answer.Give(engineAction2));
        Node.Active = true;
        AfterUpdate();
    }

    static void SetMessage(EnTimerModalType enTimerModalType, Label label, string strMessage, float flEndTime)
    {
        CsUIData.Instance.SetFont(label);
        label.Text = strMessage;
        if (enTimerModalType == EnTimerModalType.FriendModal || flEndTime == 0)
            return;
        // A nation's call already contains the placeholder for the seconds. Use Replace, not string.Format: names in the message may
        // contain braces.
        var strFormat =
            enTimerModalType == EnTimerModalType.NationModal
                ? strMessage
                : strMessage + ' ' + CsConfiguration.Instance.GetString(c_strSecondsLeftKey);
        CsCountDown.Start(label, flEndTime, nSeconds => strFormat.Replace("{0}", nSeconds.ToString()));
    }

    static void SetButton(Node dialog, string strName, string strLabelKey, Action action)
    {
        var button = dialog.Get<Node>("Buttons/" + strName);
        button.Active = true;
        CsUIData.Instance.SetText(button.Get("Text"), strLabelKey, bStringIsKey: true);
        CsUIData.Instance.SetButton(button, action);
    }

    public void CloseTimerModal(EnTimerModalType enTimerModalType)
    {
        if (Find<Node>(enTimerModalType.ToString()) is { } dialog)
        {
            App.Input.Cover(dialog);
            dialog.DestroyNow();
        }
        Node.Active = Node.Children.Length > 0;
    }
}
