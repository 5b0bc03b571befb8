namespace Mrvn;

/// <summary>Plays the main quest, which also leads into dungeons and has carts to drive.</summary>
public class CsPlayThemeQuestMain : CsPlayThemeQuestCart
{
    static CsMainQuestManager Manager => CsMainQuestManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.MainQuest);
    protected override long CartInstanceId => IsOn(EnMainQuestType.Cart) ? Manager.CartInstanceId : 0;

    bool IsOn(EnMainQuestType enType) => Manager.MainQuestState == EnMainQuestState.Accepted && Manager.MainQuest?.MainQuestType == enType;

    protected override CsQuestGoal? Goal => Manager.MainQuest is not { } quest ? null : (Manager.MainQuestState, quest.MainQuestType) switch
    {
        (EnMainQuestState.None, _) => CsQuestGoal.To(quest.StartNpc, quest),
        (EnMainQuestState.Executed, _) => CsQuestGoal.To(quest.CompletionNpc),
        (EnMainQuestState.Completed, _) => null,
        (_, EnMainQuestType.Kill or EnMainQuestType.Collect) => CsQuestGoal.Hunt(
            quest.TargetMonster,
            quest.TargetContinent,
            quest.TargetPosition,
            quest.TargetRadius
        ),
        (_, EnMainQuestType.Interaction) => CsQuestGoal.Use(
            quest.TargetContinentObject,
            quest.TargetContinent,
            quest.TargetPosition,
            quest.TargetRadius
        ),
        (_, EnMainQuestType.Dungeon) => CsQuestGoal.To(quest.StartNpc),
        (_, EnMainQuestType.Cart) => Drive(
            CsQuestGoal.To(quest.TargetContinent, quest.TargetPosition, quest.TargetRadius) is { } place
                ? place with { Ring = EnWayPointType.Npc }
                : null,
            Manager.CartContinentId,
            Manager.CartPosition
        ),
        _ => CsQuestGoal.To(quest.TargetContinent, quest.TargetPosition, quest.TargetRadius),
    };

    /// <summary>Objects used in the main quest, such as a beacon to light, are part of the story and should be seen too.</summary>
    protected override bool IsToBeSeen(CsQuestGoal goal) => goal.Type is EnWayPointType.Npc or EnWayPointType.Interaction;

    protected override void Act(CsQuestGoal goal)
    {
        if (IsOn(EnMainQuestType.Dungeon))
            EnterDungeon();
        else
            base.Act(goal);
    }

    protected override void Answer(Node target)
    {
        if (
            IsOn(EnMainQuestType.Dungeon)
            && target.Tag == "Npc"
            && Ingame.IngameManagement?.GetNpcId(target) == Manager.MainQuest!.StartNpc?.NpcId
        )
            OfferReturn();
        else
            base.Answer(target);
    }

    // A player who has just agreed enters at once; one who returns later is asked first.
    void EnterDungeon()
    {
        if (!IsInOwnTerritory)
            return;
        if (Manager.ConsumeDungeonJustAccepted())
            CsMainQuestDungeonManager.Instance.ContinentExit();
        else
            OfferReturn();
    }

    void OfferReturn()
    {
        NpcDialog(Manager.MainQuest!.StartNpc);
        CsMainQuestDungeonManager.Instance.OnEventContinentExitForMainQuestDungeonReEnter();
    }

    /// <summary>A hero who gets on or off a cart stops everything else. The player starts it again.</summary>
    protected override void OnEventChangeCartRiding()
    {
        if (IsThisAutoPlaying)
            SetDisplayPath();
        else
            m_csPlayer!.SetAutoPlay(null);
    }
}
