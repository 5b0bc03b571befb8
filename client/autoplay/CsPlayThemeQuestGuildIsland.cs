namespace Mrvn;

/// <summary>Base of what a hero plays on its guild's island: the people there are in no list of the lands, and the island is everybody's own ground.</summary>
public abstract class CsPlayThemeQuestGuildIsland(EnQuestType enType) : CsPlayThemeQuest
{
    protected static CsGuildManager Manager => CsGuildManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(enType);
    protected CsGuildTerritoryNpc? Islander => ((CsQuestKindGuildIsland)Kind).Islander;

    protected override bool IsPlayedHere => CsGuildManager.IsOnIsland;
    protected override bool IsInOwnTerritory => true;     // nobody else comes to the island
    public override bool IsRequiredLoakAtTarget() => false;     // all is near there, so nothing has to be faced

    protected override CsQuestGoal? Goal => To(Islander, EnWayPointType.Npc);

    protected static CsQuestGoal? To(CsGuildTerritoryNpc? npc, EnWayPointType enType, object? step = null) => npc == null ? null
        : new(enType, npc.NpcId, CsGuildManager.GuildTerritory!.LocationId, npc.Position, npc.InteractionMaxRange, npc.InteractionMaxRange, step);

    protected override void Act(CsQuestGoal goal) => TalkTo(goal.Id);

    protected override void Answer(Node target)
    {
        if (target.Tag == "Npc" && Ingame.IngameManagement?.GetNpcId(target) is { } nNpcId && Kind.RoleOf(nNpcId) != EnQuestRole.None)
            TalkTo(nNpcId);
    }

    void TalkTo(int nNpcId)
    {
        if (CsGuildManager.GuildTerritory?.GetGuildTerritoryNpc(nNpcId) is not { } npc || !NpcDialog(npc.NpcId, npc.Position, npc.InteractionMaxRange))
            return;
        m_csPlayer!.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
        Kind.Talk(nNpcId);
    }
}

/// <summary>The way to somebody who has something to say. There it ends.</summary>
public abstract class CsPlayThemeQuestGuildVisit(EnQuestType enType) : CsPlayThemeQuestGuildIsland(enType)
{
    protected override void Act(CsQuestGoal goal)
    {
        m_csPlayer!.SetAutoPlay(null);
        base.Act(goal);
    }
}

public class CsPlayThemeQuestGuildAltar() : CsPlayThemeQuestGuildVisit(EnQuestType.GuildAlter);
public class CsPlayThemeQuestGuildFoodWareHouse() : CsPlayThemeQuestGuildVisit(EnQuestType.GuildFoodWareHouse);
public class CsPlayThemeQuestGuildFishing() : CsPlayThemeQuestGuildVisit(EnQuestType.GuildFishing);

/// <summary>Drives off what is after the altar.</summary>
public class CsPlayThemeQuestGuildAltarDefence() : CsPlayThemeQuestGuildIsland(EnQuestType.GuildAlterDefence)
{
    const float c_flRange = 30;

    protected override CsQuestGoal? Goal => !Manager.IsGuildDefense ? null
        : new(EnWayPointType.Battle, -1, CsGuildManager.GuildTerritory!.LocationId, Manager.DefenseMonsterPos, c_flRange, c_flRange);

    protected override void Act(CsQuestGoal goal) => m_csPlayer!.ChangeState(CsHero.EnState.Idle);
}

/// <summary>The field: to who gives the work, to the beds, and back.</summary>
public class CsPlayThemeQuestGuildFarm() : CsPlayThemeQuestGuildIsland(EnQuestType.GuildFarm)
{
    protected override CsQuestGoal? Goal => Manager.GuildFarmQuestState switch
    {
        EnGuildFarmQuestState.Accepted => To(CsGameData.Instance.GuildFarmQuest?.TargetGuildTerritoryNpc, EnWayPointType.Interaction),
        EnGuildFarmQuestState.Competed => null,
        var enState => To(Islander, EnWayPointType.Npc, enState),
    };

    protected override void Act(CsQuestGoal goal)
    {
        if (goal.Type != EnWayPointType.Interaction)
            base.Act(goal);
        else if (!Manager.Interaction)
            Manager.FarmInteraction();
    }
}
