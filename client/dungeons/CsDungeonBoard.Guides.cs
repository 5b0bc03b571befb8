namespace Mrvn;

// An NPC explains what to do, for a few seconds. The next message replaces it.
public abstract partial class CsDungeonBoard
{
    Node m_trNpcDialog;
    Routine? m_guide;

    protected void OpenNpcDungeonGuide(string strTitle, string strContent, string strImageName) =>
        Speak([(strTitle, strContent, strImageName)], 0);

    /// <summary>Somebody who isn't nearby calls out to the hero.</summary>
    void OnEventNpcGuide(string strText, string strImageName) => OpenNpcDungeonGuide("", strText, strImageName);

    /// <param name="guides">Read one at a time, so that the sequence can end early.</param>
    protected void Speak(IEnumerable<(string Title, string Content, string Image)> guides, float flInterval)
    {
        Stop(m_guide);
        m_guide = Run(Speaking(guides, flInterval));
    }

    protected void StopGuide()
    {
        Stop(m_guide);
        m_trNpcDialog.Active = false;
    }

    IEnumerator<Wait> Speaking(IEnumerable<(string Title, string Content, string Image)> guides, float flInterval)
    {
        foreach (var (strTitle, strContent, strImage) in guides)
        {
            UI.SetImage(m_trNpcDialog.Get("ImageNpc"), "GUI/MainUI/" + strImage);
            GetLabel(m_trNpcDialog, "TextDialog").Text = strContent;
            m_trNpcDialog.Active = true;
            yield return Wait.Seconds(Config.GuideToastDisplayDuration);
            m_trNpcDialog.Active = false;
            yield return Wait.Seconds(flInterval);
        }
    }
}
