namespace Mrvn;

/// <summary>
/// Base of what heroes play on the guild island: its NPCs are in no list of the continents, and there are no foreign nations.
/// </summary>
public abstract class CsPlayThemeQuestGuildIsland(EnQuestType enType) : CsPlayThemeQuest
{
    protected static CsGuildManager Manager => CsGuildManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(enType);
    protected CsGuildTerritoryNpc? Islander => ((CsQuestKindGuildIsland)Kind).Islander;

    protected override bool IsPlayedHere => CsGuildManager.IsOnIsland;
    protected override bool IsInOwnTerritory => true; // the island belongs to the guild alone
    public override bool IsRequiredLoakAtTarget() => false; // everything is close together there, so the hero needn't face anything

    protected override CsQuestGoal? Goal => To(Islander, EnWayPointType.Npc);

    /// <summary>Nothing of this is played elsewhere, and on the next visit the hero shouldn't begin by himself.</summary>
    public override void Uninit()
    {
        Kind.Stop(this);
        base.Uninit();
    }

    protected static CsQuestGoal? To(CsGuildTerritoryNpc? npc, EnWayPointType enType, object? step = null) => npc == null ? null
        : new(
            enType,
            npc.NpcId,
            CsGuildManager.GuildTerritory!.LocationId,
            npc.Position,
            npc.InteractionMaxRange,
            npc.InteractionMaxRange,
            step
        )
        {
            Ring = EnWayPointType.Npc,
        };

    protected override void Act(CsQuestGoal goal) => TalkTo(goal.Id);

    protected override void Answer(Node target)
    {
        if (target.Tag == "Npc" && Ingame.IngameManagement?.GetNpcId(target) is { } nNpcId && Kind.RoleOf(nNpcId) != EnQuestRole.None)
            TalkTo(nNpcId);
    }

    void TalkTo(int nNpcId)
    {
        if (
            CsGuildManager.GuildTerritory?.GetGuildTerritoryNpc(nNpcId) is not { } npc
            || !NpcDialog(npc.NpcId, npc.Position, npc.InteractionMaxRange)
        )
            return;
        m_csPlayer!.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
        Kind.Talk(nNpcId);
    }
}

/// <summary>Walks to an NPC who has something to say, and ends there.</summary>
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

/// <summary>Drives off the monster that attacks the altar.</summary>
public class CsPlayThemeQuestGuildAltarDefence() : CsPlayThemeQuestGuildIsland(EnQuestType.GuildAlterDefence)
{
    const float c_flRange = 30;

    protected override CsQuestGoal? Goal => !Manager.IsGuildDefense ? null
        : new(EnWayPointType.Battle, -1, CsGuildManager.GuildTerritory!.LocationId, Manager.DefenseMonsterPos, c_flRange, c_flRange);

    protected override void Act(CsQuestGoal goal) => m_csPlayer!.ChangeState(CsHero.EnState.Idle);
}

/// <summary>Farm work: from the NPC who gives it to the field beds, where the player lets the hero begin, and back.</summary>
public class CsPlayThemeQuestGuildFarm() : CsPlayThemeQuestGuildIsland(EnQuestType.GuildFarm)
{
    protected override CsQuestGoal? Goal => Manager.GuildFarmQuestState switch
    {
        EnGuildFarmQuestState.Accepted => To(CsGameData.Instance.GuildFarmQuest?.TargetGuildTerritoryNpc, EnWayPointType.Interaction),
        EnGuildFarmQuestState.Competed => null,
        var enState => To(Islander, EnWayPointType.Npc, enState),
    };
}
