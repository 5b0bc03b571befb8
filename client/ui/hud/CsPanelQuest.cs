namespace Mrvn;

/// <summary>
/// The quest board: lists what the hero's quests require. Tapping an entry plays that quest automatically until the stop button is pressed.
/// The board knows no specific kinds of quests; they are all in <see cref="CsQuestKinds"/>.
/// </summary>
public partial class CsPanelQuest : HudPanel
{
    static CsQuestKinds Kinds => CsQuestKinds.Instance;

    protected override object[] Sources =>
        [Hub, ToUI, Kinds, CsFishingQuestManager.Instance, CsSubQuestManager.Instance, Guild, War, Dungeons];

    protected override void InitializeUI()
    {
        m_trContent = Get<Node>("QuestPartyPanel/Quest/Scroll View/Viewport/Content");
        InitializeParty();
        InitializeTabs();
        InitializeAutoCancel();
        Run(LoadQuestPanel());
    }

    void OnEventQuestCompltedError(string strErrorMessage)
    {
        ToIngame.OnEventQuestCompltedError();
        Hub.OnEventToastMessage(EnToastType.Error, strErrorMessage);
    }
}
