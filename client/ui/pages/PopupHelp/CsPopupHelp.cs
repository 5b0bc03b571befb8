/*
 * Shows the help topics that TopicsOf lists for a menu. The opener can ask HasHelp whether there
 * are any, and passes the menu to SetHelp, which only stores the topics; the next Draw shows them.
 * Choosing a topic stores its index and redraws, and Draw then builds the right side anew from
 * that topic's sections.
 */
namespace Mrvn;

/// <summary>Help for a menu: topics on the left, headings and text on the right.</summary>
public class CsPopupHelp : Popup
{
    sealed record Section(string Heading, string Lines);

    sealed record Topic(string Name, params Section[] Sections);

    /// <summary>
    /// A menu without an arm here has no topics, which is what HasHelp reports. Creature(11, 13)
    /// makes two sections: heading 00011 with text 00012, and heading 00013 with text 00014.
    /// </summary>
    static Topic[] TopicsOf(EnMainMenu enMainMenu) => enMainMenu switch
    {
        EnMainMenu.Creature =>
        [
            new("A146_BTN_02001", Creature(1, 3, 5, 7, 9)),
            new("A146_BTN_02002", Creature(11, 13)),
            new("A146_BTN_02003", Creature(15)),
        ],
        EnMainMenu.Soul => [new("A157_BTN_00003", new Section("A157_TXT_00005", "A157_TXT_00006"))],
        _ => [],
    };

    // Set by the template.
    Template m_goToggleHelp;
    Template m_goTextMidTitleHelp;
    Template m_goContentHelp;
    Template m_goVaccumHelp;

    Topic[] m_aTopic = [];
    /// <summary>
    /// Index into m_aTopic. If there is no topic at that index, the right side stays empty.
    /// </summary>
    int m_nTopic;

    /// <summary>The key of each text follows that of its heading.</summary>
    static Section[] Creature(params int[] anHeading) =>
        [.. anHeading.Select(nText => new Section($"A146_HELP_{nText:00000}", $"A146_HELP_{nText + 1:00000}"))];

    public static bool HasHelp(EnMainMenu enMainMenu) => TopicsOf(enMainMenu).Length > 0;

    protected override void InitializeUI() => GetLabel("ImageBackground/TextTitle").Text = Text("A146_TXT_00026");

    public void SetHelp(EnMainMenu enMainMenu) => m_aTopic = TopicsOf(enMainMenu);

    protected override void Draw()
    {
        // Each topic travels with its index, so that the chosen row can be recognised and a press
        // knows what to store.
        Rows.Fill(
            Get<Node>("ImageBackground/FrameToggles/Viewport/Content"),
            m_goToggleHelp,
            m_aTopic.Index(),
            (toggle, topic) => GetLabel(toggle, "Text").Text = Text(topic.Item.Name),
            m_aTopic.Index().ElementAtOrDefault(m_nTopic), topic =>
            {
                m_nTopic = topic.Index;
                // Otherwise a new topic would open at the point to which the last one was
                // scrolled.
                Get<ScrollView>("ImageBackground/FrameContent/Scroll View").ToStart();
                Redraw();
            });
        var content = Get<Node>("ImageBackground/FrameContent/Scroll View/Viewport/Content");
        // The old rows must be gone before Write runs, because it counts the children to tell
        // whether a section is the first.
        content.ClearNow();
        foreach (var section in m_aTopic.ElementAtOrDefault(m_nTopic)?.Sections ?? [])
            Write(content, section);
    }

    /// <summary>The lines of a section are stored as one text, separated by commas.</summary>
    void Write(Node content, Section section)
    {
        // Puts a gap between sections, but none above the first.
        if (content.Children.Length > 0)
            m_goVaccumHelp.Create(content);
        Write(m_goTextMidTitleHelp.Create(content), Text(section.Heading));
        // A text of "a, b" becomes the lines "- a" and "- b". A comma therefore can't be used
        // within a line.
        foreach (var strLine in Text(section.Lines).Split(',', StringSplitOptions.TrimEntries))
            Write(m_goContentHelp.Create(content), "- " + strLine);
    }

    static void Write(Node node, string strText)
    {
        var label = node.Get<Label>();
        UI.SetFont(label);
        label.Text = strText;
    }
}
