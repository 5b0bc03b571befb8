using ClientCommon;

namespace Server;

/// <summary>One thing that a quest asks for, independent of the table it comes from.</summary>
public sealed record Errand
{
    public int ContinentId, NpcId, MonsterId, ObjectId;
    public PDVector3 At;
    public float Radius;

    /// <summary>In hundredths of a percent, because not every monster carries the item.</summary>
    public int Chance = 10_000;

    public static Errand Move(int continentId, float x, float z, float radius) =>
        new()
        {
            ContinentId = continentId,
            At = new(x, 0, z),
            Radius = radius,
        };
    public static Errand Talk(int npcId) => new() { NpcId = npcId };
    public static Errand Kill(int monsterId) => new() { MonsterId = monsterId };
    public static Errand Collect(int monsterId, int chance) => new() { MonsterId = monsterId, Chance = chance };
    public static Errand Touch(int objectId) => new() { ObjectId = objectId };
}

/// <summary>
/// Base class for quests that send heroes on errands. A kind of quest says what it asks for and counts the progress. One kill or herb
/// counts for every quest that asks for it.
/// </summary>
abstract class Errands<TQuest> : Rules where TQuest : notnull
{
    /// <summary>Clients report their position only a few times a second, so it may differ by this much.</summary>
    const float Tolerance = 2;

    /// <summary>What the hero's open quests ask for now. Called at every step of every hero, so it must only read.</summary>
    protected abstract IEnumerable<(TQuest Quest, Errand Errand)> ErrandsOf(Hero hero);

    /// <summary>An errand was done once.</summary>
    protected abstract void Progress(Hero hero, TQuest quest);

    public override void Moved(Hero hero) => Count(hero, errand => errand switch
    {
        { NpcId: > 0 } => IsBeside(hero, errand.NpcId),
        { ContinentId: > 0 } => hero.Place?.ContinentId == errand.ContinentId
            && hero.Position.DistanceTo(new(errand.At.x, hero.Position.y, errand.At.z)) <= errand.Radius + Tolerance,
        _ => false,
    });

    public override void Killed(Hero hero, Monster monster) =>
        Count(hero, errand => errand.MonsterId == monster.Row.monsterId && Random.Next(10_000) < errand.Chance);

    public override void Interacted(Hero hero, int objectId) => Count(hero, errand => errand.ObjectId == objectId);

    void Count(Hero hero, Predicate<Errand> isDone)
    {
        foreach (var (quest, errand) in ErrandsOf(hero).ToArray())
            if (isDone(errand))
                Progress(hero, quest);
    }

    /// <summary>Without such an NPC, a quest is accepted and completed anywhere.</summary>
    protected bool IsBeside(Hero hero, int npcId) => Data.Npc(npcId) is not { } npc || Transmissions.IsBeside(hero, npc);
}
