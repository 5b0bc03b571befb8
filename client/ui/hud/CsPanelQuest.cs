namespace Mrvn;

/// <summary>
/// The quest board beside the hero's picture: what the hero's quests ask for. A tap on an entry lets the hero play the quest by
/// itself, another one ends that. The board knows no kind of quest by name; <see cref="CsQuestKinds"/> has them all.
/// </summary>
public partial class CsPanelQuest : HudPanel
{
    Button m_buttonAutoCancel;

    /// <summary>What the cancel button stops.</summary>
    EnAutoStateType m_enAutoStateType;

    static CsQuestKinds Kinds => CsQuestKinds.Instance;

    protected override object[] Sources => [Hub, ToUI, Kinds, CsFishingQuestManager.Instance, Guild, War, Dungeons];

    protected override void InitializeUI()
    {
        m_trContent = Get<Node>("QuestPartyPanel/Quest/Scroll View/Viewport/Content");
        m_buttonAutoCancel = Get<Button>("ButtonAutoCancel");
        UI.SetButton(m_buttonAutoCancel.Node, OnClickAutoCancel);
        Run(LoadQuestPanel());
    }

    // Playing by itself

    [Hears("EventAutoCancelButtonOpen")]
    void AutoCancelButtonOpen(EnAutoStateType enAutoStateType)
    {
        m_enAutoStateType = enAutoStateType;
        m_buttonAutoCancel.Node.Active = true;
        UI.SetText(m_buttonAutoCancel.Get<Node>("Text"), "PUBLIC_AUTO_1", true);
    }

    [Hears("EventAutoStop")]
    void DisplayOffAutoCancel(EnAutoStateType enAutoStateType)
    {
        if (enAutoStateType != m_enAutoStateType)
            return;
        m_enAutoStateType = EnAutoStateType.None;
        m_buttonAutoCancel.Node.Active = false;
    }

    void OnClickAutoCancel()
    {
        if (!StopQuest())
            ToIngame.OnEventAutoStop(EnAutoStateType.Move);
        DisplayOffAutoCancel(m_enAutoStateType);
    }

    /// <summary>False when the hero plays no quest.</summary>
    bool StopQuest()
    {
        var played = Kinds.All.Find(kind => kind.Auto);
        played?.Stop(this);
        return played != null;
    }

    /// <summary>Other pages lead the player to a quest, too.</summary>
    void OnEventAutoQuestStart(EnAutoStateType enAutoStateType, int nParam)
    {
        if (Kinds.Find(enAutoStateType) is { } kind && !kind.IsPlayed(nParam))
            kind.Start(nParam);
    }

    /// <summary>Who says no to somebody doesn't want to be led there again.</summary>
    void OnEventOnClickPanelDialogCancel() => StopQuest();

    void OnEventQuestCompltedError(string strErrorMessage)
    {
        ToIngame.OnEventQuestCompltedError();
        Hub.OnEventToastMessage(EnToastType.Error, strErrorMessage);
    }
}
