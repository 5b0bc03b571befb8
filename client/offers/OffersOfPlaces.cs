namespace Mrvn;

/// <summary>A herb to pick, a chest to open: whatever a quest has on a continent.</summary>
public sealed class CsOfferContinentObject() : CsOffer(EnInteraction.MainQuest, Manager)
{
    static CsContinentObjectManager Manager => CsContinentObjectManager.Instance;

    public override void Accept() => Manager.ContinentObjectInteractionStart();

    // Whoever breaks off and still stands there is near again a moment later: the thing itself says so.
    void OnEventChangeInteractionState(EnInteractionState enInteractionState)
    {
        Near(enInteractionState == EnInteractionState.ViewButton);
        TellHow(enInteractionState);
    }

    void OnEventMyHeroContinentObjectInteractionStarted(long lInstanceId, EnInteractionQuestType enQuestType, CsContinentObject? csContinentObject) =>
        Begin(csContinentObject?.InteractionText, csContinentObject?.InteractionDuration ?? 0);

    [Hears("EventMyHeroContinentObjectInteractionCancel", "EventSendContinentObjectInteractionCancel", "EventMyHeroContinentObjectInteractionFinished")]
    void OnStopped() => End();

    /// <summary>The first herb of the story comes with a lesson.</summary>
    static void TellHow(EnInteractionState enInteractionState)
    {
        var main = CsMainQuestManager.Instance;
        if (enInteractionState == EnInteractionState.ViewButton && main.MainQuestState == EnMainQuestState.Accepted
            && main.MainQuest is { TargetContinentObject: { } target } quest && target.ObjectId == Manager.InteractionObjectId && IsFirst(quest))
            Teach(EnTutorialType.Interaction);
    }

    static bool IsFirst(CsMainQuest quest) => !Data.MainQuestList.Exists(other => other.MainQuestNo < quest.MainQuestNo && other.TargetContinentObject != null);
}

/// <summary>Somebody to talk to.</summary>
public sealed class CsOfferNpcDialog() : CsOffer(EnInteraction.NpcDialog, ToUI)
{
    /// <summary>Whom the hero has met last: leaving the others changes nothing.</summary>
    int m_nInteractionNpcId;

    public override string Icon => "GUI/MainUI/ico_speak";
    public override bool IsForRiders => true;     // one talks as well from a cart
    public override void Accept() => CsGameEventToIngame.Instance.OnEventRequestNpcDialog();

    void OnEventNpcInteractionArea(bool bIsOn, int nNpcId)
    {
        if (bIsOn)
        {
            m_nInteractionNpcId = nNpcId;
            TellHow(nNpcId);
        }
        else if (nNpcId != m_nInteractionNpcId)
            return;
        Near(bIsOn);
    }

    /// <summary>The first talk of the story comes with a lesson.</summary>
    static void TellHow(int nNpcId)
    {
        var main = CsMainQuestManager.Instance;
        if (main is { MainQuestState: EnMainQuestState.None or EnMainQuestState.Executed, MainQuest: { MainQuestNo: <= 1 } quest }
            && (quest.StartNpc?.NpcId == nNpcId || quest.CompletionNpc?.NpcId == nNpcId))
            Teach(EnTutorialType.Dialog);
    }
}

/// <summary>A thing to use in a dungeon.</summary>
public sealed class CsOfferDungeon() : CsOffer(EnInteraction.Dungeon, Manager)
{
    static CsDungeonManager Manager => CsDungeonManager.Instance;

    public override string Icon => "GUI/MainUI/ico_interaction_detail";
    public override void Accept() => Manager.DugeonObjectInteractionStart();

    void OnEventChangeDungeonInteractionState(EnInteractionState enInteractionState)
    {
        Near(enInteractionState == EnInteractionState.ViewButton);
        if (enInteractionState == EnInteractionState.interacting)
            Begin(CsDungeonKind.Now?.WorkText, Manager.InteractionDuration);
        else
            End();
    }
}
