using ClientCommon;

namespace Server;

/// <summary>One thing that a quest asks for, wherever the rows of its kind have it.</summary>
public sealed record Errand
{
    public int ContinentId, NpcId, MonsterId, ObjectId;
    public PDVector3 At;
    public float Radius;

    /// <summary>In hundredths of a percent: not every monster has what is wanted.</summary>
    public int Chance = 10_000;

    public static Errand Move(int continentId, float x, float z, float radius) => new() { ContinentId = continentId, At = new(x, 0, z), Radius = radius };
    public static Errand Talk(int npcId) => new() { NpcId = npcId };
    public static Errand Kill(int monsterId) => new() { MonsterId = monsterId };
    public static Errand Collect(int monsterId, int chance) => new() { MonsterId = monsterId, Chance = chance };
    public static Errand Touch(int objectId) => new() { ObjectId = objectId };
}

/// <summary>
/// Base of the rules for quests that send heroes on errands. A kind of quest says what it asks for and counts; one kill or herb
/// counts for every quest that wants it.
/// </summary>
abstract class Errands<TQuest> : Rules where TQuest : notnull
{
    /// <summary>Clients report where they are a few times a second, so somebody may be a little ahead.</summary>
    const float Tolerance = 2;

    /// <summary>What the hero's quests ask for now; nothing for those that are done. Asked at each step of each hero: only look.</summary>
    protected abstract IEnumerable<(TQuest Quest, Errand Errand)> ErrandsOf(Hero hero);

    /// <summary>An errand was done once.</summary>
    protected abstract void Progress(Hero hero, TQuest quest);

    public override void Moved(Hero hero) => Count(hero, errand => errand switch
    {
        { NpcId: > 0 } => IsBeside(hero, errand.NpcId),
        { ContinentId: > 0 } => hero.Place?.ContinentId == errand.ContinentId && hero.Position.DistanceTo(new(errand.At.x, hero.Position.y, errand.At.z)) <= errand.Radius + Tolerance,
        _ => false,
    });

    public override void Killed(Hero hero, Monster monster) => Count(hero, errand => errand.MonsterId == monster.Row.monsterId && Random.Next(10_000) < errand.Chance);

    public override void Interacted(Hero hero, int objectId) => Count(hero, errand => errand.ObjectId == objectId);

    void Count(Hero hero, Predicate<Errand> isDone)
    {
        foreach (var (quest, errand) in ErrandsOf(hero).ToArray())
            if (isDone(errand))
                Progress(hero, quest);
    }

    /// <summary>What nobody gives or takes back is accepted and completed anywhere.</summary>
    protected bool IsBeside(Hero hero, int npcId) => Data.Npc(npcId) is not { } npc || Transmissions.IsBeside(hero, npc);
}
