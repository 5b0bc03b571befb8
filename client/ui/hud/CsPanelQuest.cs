namespace Mrvn;

/// <summary>
/// The quest board beside the hero's picture: what the hero's quests ask for. A tap on an entry lets the hero play the quest by
/// itself; the button at the hero's feet ends that. The board knows no kind of quest by name; <see cref="CsQuestKinds"/> has them all.
/// </summary>
public partial class CsPanelQuest : HudPanel
{
    static CsQuestKinds Kinds => CsQuestKinds.Instance;

    protected override object[] Sources => [Hub, ToUI, Kinds, CsFishingQuestManager.Instance, CsSubQuestManager.Instance, Guild, War, Dungeons];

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
