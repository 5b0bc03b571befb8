namespace Mrvn;

/// <summary>A quest object on a continent, such as a herb to pick or a chest to open.</summary>
public sealed class CsOfferContinentObject() : CsOffer(EnInteraction.MainQuest, Manager)
{
    static CsContinentObjectManager Manager => CsContinentObjectManager.Instance;

    public override Vector3? Place =>
        CsIngameData.Instance.IngameManagement?.GetInteractionObject(Manager.InteractionObjectId) is var thing && thing != null
            ? thing.Node.Position
            : null;

    public override void Accept() => Manager.ContinentObjectInteractionStart();

    // After an interruption, the object itself reports a hero who is still there as near again a moment later.
    void OnEventChangeInteractionState(EnInteractionState enInteractionState)
    {
        Near(enInteractionState == EnInteractionState.ViewButton);
        TellHow(enInteractionState);
    }

    void OnEventMyHeroContinentObjectInteractionStarted(
        long lInstanceId,
        EnInteractionQuestType enQuestType,
        CsContinentObject? csContinentObject
    ) => Begin(csContinentObject?.InteractionText, csContinentObject?.InteractionDuration ?? 0);

    [Hears(
        "EventMyHeroContinentObjectInteractionCancel",
        "EventSendContinentObjectInteractionCancel",
        "EventMyHeroContinentObjectInteractionFinished"
    )]
    void OnStopped() => End();

    /// <summary>
    /// Shows a tutorial at the first object that the main quest has the hero use. On automatic play he already reaches for it: the tutorial
    /// would be over at once, and he would stop.
    /// </summary>
    static void TellHow(EnInteractionState enInteractionState)
    {
        var main = CsMainQuestManager.Instance;
        if (enInteractionState == EnInteractionState.ViewButton && main is { Auto: false, MainQuestState: EnMainQuestState.Accepted }
            && main.MainQuest is { TargetContinentObject: { } target } quest
            && target.ObjectId == Manager.InteractionObjectId
            && IsFirst(quest)
        )
            Teach(EnTutorialType.Interaction);
    }

    static bool IsFirst(CsMainQuest quest) =>
        !Data.MainQuestList.Exists(other => other.MainQuestNo < quest.MainQuestNo && other.TargetContinentObject != null);
}

/// <summary>An NPC to talk to.</summary>
public sealed class CsOfferNpcDialog() : CsOffer(EnInteraction.NpcDialog, ToUI)
{
    /// <summary>The NPCs whose areas the hero is in. The one met last counts.</summary>
    readonly List<int> m_listNpcId = [];

    int InteractionNpcId => m_listNpcId.LastOrDefault();

    public override string Icon => "GUI/MainUI/ico_speak";
    public override bool IsForRiders => true; // talking works from a cart too
    public override Vector3? Place => CsGuildManager.IsOnIsland
        ? CsGuildManager.GuildTerritory?.GetGuildTerritoryNpc(InteractionNpcId)?.Position
        : Data.GetNpcInfo(InteractionNpcId)?.Position;

    /// <summary>Somebody without a quest may stand in the middle of what a quest asks for.</summary>
    public override float Handicap => CsQuestKinds.Instance.RoleOf(InteractionNpcId).Role == EnQuestRole.None ? 1 : 0;
    public override void Accept() => CsGameEventToIngame.Instance.OnEventRequestNpcDialog();

    void OnEventNpcInteractionArea(bool bIsOn, int nNpcId)
    {
        m_listNpcId.Remove(nNpcId);
        if (bIsOn)
        {
            m_listNpcId.Add(nNpcId);
            TellHow(nNpcId);
        }
        else if (m_listNpcId.Count > 0)
            return; // somebody else is still there
        Near(bIsOn);
    }

    /// <summary>Shows a tutorial at the first conversation of the main quest.</summary>
    static void TellHow(int nNpcId)
    {
        var main = CsMainQuestManager.Instance;
        if (main is { MainQuestState: EnMainQuestState.None or EnMainQuestState.Executed, MainQuest: { MainQuestNo: <= 1 } quest }
            && (quest.StartNpc?.NpcId == nNpcId || quest.CompletionNpc?.NpcId == nNpcId))
            Teach(EnTutorialType.Dialog);
    }
}

/// <summary>An object to use in a dungeon.</summary>
public sealed class CsOfferDungeon() : CsOffer(EnInteraction.Dungeon, Manager)
{
    static CsDungeonManager Manager => CsDungeonManager.Instance;

    public override string Icon => "GUI/MainUI/ico_interaction_detail";
    public override void Accept() => Use();

    /// <summary>
    /// The temple asks about its crystals now and then. A press meanwhile waits for the answer, which may take the crystal away.
    /// </summary>
    public static void Use()
    {
        if (!Manager.WaitResponse)
            Manager.DugeonObjectInteractionStart();
        else if (Manager.IsStateViewButton)
            CsTimer.NextFrame(Use);
    }

    void OnEventChangeDungeonInteractionState(EnInteractionState enInteractionState)
    {
        Near(enInteractionState == EnInteractionState.ViewButton);
        if (enInteractionState == EnInteractionState.interacting)
            Begin(CsDungeonKind.Now?.WorkText, Manager.InteractionDuration);
        else
            End();
    }
}
