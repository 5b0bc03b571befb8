namespace Mrvn;

/// <summary>The next feature the hero will unlock, and what is required for it.</summary>
public class CsPopupContentOpenPreview : Popup
{
    /// <summary>The first feature in the list that is still locked.</summary>
    public static CsMenuContent? Next =>
        Data
            .MenuContentOpenPreviewList.Select(preview => preview.MenuContent)
            .FirstOrDefault(content => content != null && !UI.MenuContentOpen(content));

    /// <summary>The one before it: progress towards the next is measured from there.</summary>
    public static CsMenuContent? Last =>
        Data
            .MenuContentOpenPreviewList.Select(preview => preview.MenuContent)
            .TakeWhile(content => content != null && UI.MenuContentOpen(content))
            .LastOrDefault();

    protected override object[] Sources => [Hub, MainQuests];

    [Hears("EventMyHeroLevelUp", "EventCompleted")]
    protected override void Draw()
    {
        if (Next is not { } content)
        {
            Close();
            return;
        }
        GetLabel("ImageBackground/TextContentName").Text = content.Name;
        GetLabel("ImageBackground/TextDescription").Text = content.Description;
        Show("TextRequireLevel", content.RequiredHeroLevel != 0 ? Text("A94_TXT_00001", content.RequiredHeroLevel) : null);
        Show(
            "TextRequireMainQuest",
            Data.GetMainQuest(content.RequiredMainQuestNo) is { } quest ? Text("A94_TXT_00002", quest.Title) : null
        );
    }

    void Show(string strLabel, string? strText)
    {
        var label = GetLabel("ImageBackground/RequireOpenMenu/" + strLabel);
        label.Node.Active = strText != null;
        label.Text = strText ?? "";
    }
}
