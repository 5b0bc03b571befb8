namespace Mrvn;

/// <summary>
/// A hero's class and nation (the "origin" part of a page). Clicking either opens a description; clicking the description closes it.
/// </summary>
public static class Origins
{
    static CsUIData UI => CsUIData.Instance;

    /// <param name="info">The node with "ButtonJob", "ButtonNation" and "ButtonTip".</param>
    /// <param name="strKeys">The text keys of the captions, without the last digit.</param>
    public static void Draw(Node info, CsJob csJob, CsNation csNation, string strKeys)
    {
        Draw(info, "Job", strKeys + 1, $"GUI/Common/ico_small_emblem_off_{csJob.JobId}", csJob.Name, csJob.Description);
        Draw(info, "Nation", strKeys + 2, $"GUI/Common/ico_nation{csNation.NationId}", csNation.Name, csNation.Description);
        UI.SetButton(info.Get("ButtonTip"), () => info.Get("ButtonTip").Active = false);
    }

    static void Draw(Node info, string strPart, string strKey, string strIcon, string strName, string strDescription)
    {
        var origin = info.Get("Button" + strPart);
        UI.SetImage(origin.Get("ImageIcon"), strIcon);
        UI.SetText(origin.Get("Text" + strPart), strKey, true);
        UI.SetText(origin.Get("TextValue"), strName, false);
        UI.SetButton(origin, () =>
        {
            UI.SetText(info.Get("ButtonTip/ImageBackground/Text"), strDescription, false);
            info.Get("ButtonTip").Active = true;
        });
    }
}
