/*
 * Plays quests whose middle part is a piece of work done abroad, driven by the events of a work
 * manager. On arrival Act only asks the manager; the start itself sits in the handler of
 * EventWorkAsked, so a press of the button can take the same way. CsPlayThemeQuestAbroad derives
 * the goal from its manager's state, and the concrete classes add just the quest kind and the
 * manager.
 */
namespace Mrvn;

/// <summary>
/// Plays quests that have the hero spend some time on something abroad. It also responds when the player presses the button, whatever the
/// hero is doing.
/// </summary>
public abstract class CsPlayThemeQuestWork : CsPlayThemeQuest
{
    protected abstract CsAbroadWorkManager Work { get; }
    protected override bool LeadsAbroad => true;

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Work.EventWorkAsked += OnEventWorkAsked;
        Work.EventWorkBegun += OnEventWorkBegun;
        Work.EventWorkFinished += OnEventWorkEnded;
        Work.EventWorkCanceled += OnEventWorkEnded;
    }

    public override void Uninit()
    {
        Work.EventWorkAsked -= OnEventWorkAsked;
        Work.EventWorkBegun -= OnEventWorkBegun;
        Work.EventWorkFinished -= OnEventWorkEnded;
        Work.EventWorkCanceled -= OnEventWorkEnded;
        base.Uninit();
    }

    protected override void Act(CsQuestGoal goal)
    {
        if (goal.Type == EnWayPointType.Interaction)
            Work.Ask();
        else
            base.Act(goal);
    }

    protected virtual bool IsReady => true;

    void OnEventWorkAsked()
    {
        var player = m_csPlayer!;
        player.ResetBattleMode();
        // Leaving here means InteractionStart isn't called, so nothing begins; only the battle
        // mode has been reset by then.
        if (player.SkillStatus.IsStatusPlayAnim || !IsReady)
            return;
        player.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
        NpcDialog(Work.TargetNpc);
        // The state has to be set before InteractionStart, because OnEventWorkBegun ends the
        // interaction of a hero it doesn't find in this state.
        player.ChangeState(CsHero.EnState.Interaction);
        player.ForceSyncMoveDataWithServer(false);
        Work.InteractionStart();
    }

    /// <summary>The player may have moved on before the response arrived.</summary>
    void OnEventWorkBegun()
    {
        if (m_csPlayer!.State != CsHero.EnState.Interaction)
            Ingame.IngameManagement?.StateEndOfInteraction();
    }

    void OnEventWorkEnded() => m_csPlayer!.EndInteraction();
}

/// <summary>Quests with one NPC at home and one abroad.</summary>
public abstract class CsPlayThemeQuestAbroad : CsPlayThemeQuestWork
{
    protected abstract CsAbroadQuestManager Manager { get; }

    protected override CsAbroadWorkManager Work => Manager;

    /// <summary>
    /// On the way home the goal is the quest NPC, with the manager's state as the step. Otherwise
    /// it is the NPC abroad, retyped to Interaction so that Act asks for the work instead of
    /// passing the goal to its base. The ring stays that of an NPC, except for a pick quest in the
    /// Accepted state, which has none. Without a target NPC there is no goal.
    /// </summary>
    protected override CsQuestGoal? Goal => Manager.GoesHome ? CsQuestGoal.To(Manager.Quest.QuestNpc, Manager.State)
        : Manager.TargetNpc is { } npc
            ? CsQuestGoal.To(npc)!.Value with
            {
                Type = EnWayPointType.Interaction,
                Ring = Manager is CsPickQuestManager { State: EnAbroadState.Accepted } ? null : EnWayPointType.Npc,
                Nation = Manager.TargetNation,
            }
        : null;
}

public class CsPlayThemeQuestMysteryBox : CsPlayThemeQuestAbroad
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.MysteryBox);
    protected override CsAbroadQuestManager Manager => CsMysteryBoxQuestManager.Instance;
}

public class CsPlayThemeQuestSecretLetter : CsPlayThemeQuestAbroad
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.SecretLetter);
    protected override CsAbroadQuestManager Manager => CsSecretLetterQuestManager.Instance;
}

public class CsPlayThemeQuestDimensionRaid : CsPlayThemeQuestAbroad
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.DimensionRaid);
    protected override CsAbroadQuestManager Manager => CsDimensionRaidQuestManager.Instance;
}
