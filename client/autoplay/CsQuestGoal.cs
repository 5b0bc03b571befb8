namespace Mrvn;

/// <summary>Where the next step of a quest is done, and with whom or what.</summary>
/// <param name="Type">What there is to do; the ring on the ground looks like it.</param>
/// <param name="Id">The person, monster or thing.</param>
/// <param name="Range">From here the hero can act; a hunt stays within it.</param>
/// <param name="Radius">Size of the ring.</param>
/// <param name="Step">Tells the step from another one with the same person.</param>
public readonly record struct CsQuestGoal(EnWayPointType Type, int Id, int ContinentId, Vector3 Position, float Range, float Radius, object? Step = null)
{
    /// <summary>With any of the neighbours: the player chooses whom to visit.</summary>
    public const int Abroad = -1;

    /// <summary>On whose ground: the hero's own (0), that of <see cref="Abroad"/>, or that of the nation with this id.</summary>
    public int Nation { get; init; }

    /// <summary>Wherever the hero stands; the ring is around it.</summary>
    public static CsQuestGoal Anywhere(EnWayPointType enType, int nContinentId, float flRadius) => new(enType, -1, nContinentId, default, float.PositiveInfinity, flRadius);

    public bool IsAnywhere => float.IsPositiveInfinity(Range);

    public static CsQuestGoal? To(CsNpcInfo? npc, object? step = null) => npc == null ? null
        : new(EnWayPointType.Npc, npc.NpcId, npc.ContinentId, npc.Position, npc.InteractionMaxRange, npc.InteractionMaxRange, step);

    public static CsQuestGoal? To(CsContinent? continent, Vector3 vtPosition, float flRadius) => continent == null ? null
        : new(EnWayPointType.Move, 0, continent.ContinentId, vtPosition, flRadius, flRadius);

    public static CsQuestGoal? Hunt(CsMonsterInfo? monster, CsContinent? continent, Vector3 vtPosition, float flRadius) => continent == null ? null
        : new(EnWayPointType.Battle, monster?.MonsterId ?? -1, continent.ContinentId, vtPosition, monster?.QuestAreaRadius ?? flRadius, flRadius);

    /// <summary>The thing itself if it is in view, else where the quest says that it is.</summary>
    public static CsQuestGoal? Use(CsContinentObject? thing, CsContinent? continent, Vector3 vtPosition, float flRadius)
    {
        if (continent == null || thing == null)
            return null;
        var found = CsIngameData.Instance.IngameManagement?.GetInteractionObject(thing.ObjectId);
        return new(EnWayPointType.Interaction, thing.ObjectId, continent.ContinentId, found == null ? vtPosition : found.Node.Position, thing.InteractionMaxRange, flRadius);
    }
}
