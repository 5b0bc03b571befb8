namespace Mrvn;

/// <summary>Where the next step of a quest takes place, and with whom or what.</summary>
/// <param name="Type">What to do there; the ring on the ground looks accordingly.</param>
/// <param name="Id">The NPC, monster or object.</param>
/// <param name="Range">The hero can act within this distance; hunts stay within it.</param>
/// <param name="Radius">Size of the ring.</param>
/// <param name="Step">Distinguishes steps that involve the same NPC.</param>
public readonly record struct CsQuestGoal(
    EnWayPointType Type,
    int Id,
    int ContinentId,
    Vector3 Position,
    float Range,
    float Radius,
    object? Step = null
)
{
    /// <summary>Any foreign nation; the player chooses which one.</summary>
    public const int Abroad = -1;

    /// <summary>Whose territory: the hero's own nation (0), any foreign one (<see cref="Abroad"/>), or the nation with this ID.</summary>
    public int Nation { get; init; }

    /// <summary>The ring on the ground, if it looks different from those of its type.</summary>
    public EnWayPointType? Ring { get; init; }

    /// <summary>Wherever the hero stands; the ring is around it.</summary>
    public static CsQuestGoal Anywhere(EnWayPointType enType, int nContinentId, float flRadius) =>
        new(enType, -1, nContinentId, default, float.PositiveInfinity, flRadius);

    public bool IsAnywhere => float.IsPositiveInfinity(Range);

    public static CsQuestGoal? To(CsNpcInfo? npc, object? step = null) => npc == null ? null
        : new(EnWayPointType.Npc, npc.NpcId, npc.ContinentId, npc.Position, npc.InteractionMaxRange, npc.InteractionMaxRange, step);

    public static CsQuestGoal? To(CsContinent? continent, Vector3 vtPosition, float flRadius) => continent == null ? null
        : new(EnWayPointType.Move, 0, continent.ContinentId, vtPosition, flRadius, flRadius);

    /// <summary>Well inside the ring. A hero who stands right on its edge hasn't entered the area yet, and would wait there.</summary>
    public static CsQuestGoal? Into(CsContinent? continent, Vector3 vtPosition, float flRadius) =>
        To(continent, vtPosition, flRadius) is { } edge ? edge with { Range = flRadius / 2 } : null;

    /// <summary>The monsters may roam farther than the quest's ring, or have no area of their own.</summary>
    public static CsQuestGoal? Hunt(CsMonsterInfo? monster, CsContinent? continent, Vector3 vtPosition, float flRadius) =>
        continent == null
            ? null
        : new(
            EnWayPointType.Battle,
            monster?.MonsterId ?? -1,
            continent.ContinentId,
            vtPosition,
            Math.Max(monster?.QuestAreaRadius ?? 0, flRadius),
            flRadius
        );

    /// <summary>Uses the object's real position if it is in view, otherwise the one given by the quest.</summary>
    public static CsQuestGoal? Use(CsContinentObject? thing, CsContinent? continent, Vector3 vtPosition, float flRadius)
    {
        if (continent == null || thing == null)
            return null;
        var found = CsIngameData.Instance.IngameManagement?.GetInteractionObject(thing.ObjectId);
        return new(
            EnWayPointType.Interaction,
            thing.ObjectId,
            continent.ContinentId,
            found == null ? vtPosition : found.Node.Position,
            thing.InteractionMaxRange,
            flRadius
        );
    }
}
