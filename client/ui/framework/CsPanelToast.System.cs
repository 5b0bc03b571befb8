/*
 * Queues messages and shows them in one toast, which exists only while there is something to
 * scroll. OpenSystemToast asks for the template if no toast is there, and the coroutine then
 * empties the queue, including messages that arrive while it runs. If the template can't be
 * loaded, the messages stay queued until the next one asks again.
 */
namespace Mrvn;

// Server notices and big news: a single line that the texts scroll through, one after another.
public partial class CsPanelToast
{
    const int c_nShortText = 45;
    const float c_flShortText = 18, c_flPerLetter = .4f;

    readonly Queue<string> m_queueSystemMessage = [];
    Node? m_trSystemToast;

    void OnEventNotice(string strContent) => Hub.OnEventToastSystem(strContent);

    void OpenSystemToast(string strMessage)
    {
        m_queueSystemMessage.Enqueue(strMessage);
        if (m_trSystemToast == null)
            With("GUI/Toast/SystemToast", InitializeSystemToast);
    }

    void InitializeSystemToast(Template template)
    {
        // Several messages may have been waiting for the template.
        if (m_trSystemToast != null || m_queueSystemMessage.Count == 0)
            return;
        // Setting the field makes later template callbacks return early. One that comes after the
        // toast has gone finds the queue empty.
        m_trSystemToast = Create(template, Node, "SystemToast");
        Run(SystemToastScrollPositionRoutine(m_trSystemToast));
    }

    IEnumerator<Wait> SystemToastScrollPositionRoutine(Node toast)
    {
        var scroll = toast.Get<ScrollView>("Scroll View");
        while (m_queueSystemMessage.TryDequeue(out var strMessage))
        {
            SetText(toast, "Scroll View/Viewport/Content/Text", strMessage);
            // Both branches meet at 45 letters, as 45 * 0.4 = 18 seconds. A text of 100 letters
            // takes 40.
            var flDuration = strMessage.Length < c_nShortText ? c_flShortText : strMessage.Length * c_flPerLetter;
            for (var flRead = 0f; flRead < flDuration; flRead += Time.RealDelta)
            {
                scroll.Horizontal = flRead / flDuration;
                yield return Wait.Frame;
            }
        }
        toast.Destroy();
        m_trSystemToast = null;
    }
}
