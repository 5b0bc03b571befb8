using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>An attack that players are warned of: where and when it lands.</summary>
public sealed record AnnouncedBlow(WPDMonsterSkill Skill, PDVector3 At, DateTimeOffset LandsAt)
{
    public bool Reaches(PDVector3 where) => where.DistanceTo(At) <= Skill.hitAreaValue1;
}

/// <summary>A monster in a place.</summary>
/// <param name="strength">multiplies the row's health and damage, so that one row serves easy and hard fights</param>
public sealed class Monster(
    long instanceId,
    WPDMonster row,
    Place place,
    PDVector3 home,
    MonsterInstanceType type = MonsterInstanceType.ContinentMonster,
    float strength = 1
)
{
    public long InstanceId => instanceId;
    public WPDMonster Row => row;
    public Place Place => place;
    public PDVector3 Home { get; } = home;
    public PDVector3 Position { get; set; } = home;
    public float RotationY { get; set; }

    /// <summary>The direction in which it looks at first.</summary>
    public float HomeRotationY { get; init => RotationY = field = value; }

    /// <summary>Checks the speed at which its owner's client moves it.</summary>
    internal Pace Way { get; } = new();
    public int MaxHp { get; } = (int)(row.maxHp * strength);
    public int Hp { get; set; } = (int)(row.maxHp * strength);
    public float Offense => row.physicalOffense * (OffenseFactor ?? strength);

    /// <summary>The factor for its damage, if that differs from the one for its health.</summary>
    public float? OffenseFactor { get; init; }

    /// <summary>
    /// When this reaches 0, the monster lies dazed in front of the hero who caused it, and disappears after a while. Only monsters that
    /// come back can be dazed: where a dungeon or a quest waits for a monster's death, it would wait for ever.
    /// </summary>
    public int MentalStrength { get; set; } = MostMentalStrength(row, type);

    static int MostMentalStrength(WPDMonster row, MonsterInstanceType type) =>
        row.tamingEnabled && type is MonsterInstanceType.ContinentMonster or MonsterInstanceType.UndergroundMazeMonster
            ? row.mentalStrength
            : 0;
    public Hero? DazedBy { get; set; }
    public DateTimeOffset DazedUntil { get; set; }

    /// <summary>The hero whose client moves the monster, and whether the monster is attacking that hero.</summary>
    public Hero? Owner { get; set; }
    public MonsterOwnerType OwnerType { get; set; }

    /// <summary>Whether its leader's client kept it from approaching, so that the server moves it towards that hero instead.</summary>
    public bool GoesAlone { get; set; }

    /// <summary>The hero whose client moves it. If empty, all clients let it walk as the server says.</summary>
    public Guid LeaderId => GoesAlone || Owner == null ? default : Owner.Id;

    /// <summary>How many seconds it has been hit from out of its reach without getting any closer, and when it was last hit.</summary>
    internal double KeptOff { get; set; }
    internal DateTimeOffset StruckAt { get; set; }

    /// <summary>When a monster on its way home arrives there. Until then it ignores everybody.</summary>
    public DateTimeOffset HomeAt { get; set; }
    public DateTimeOffset NextCast { get; set; }

    /// <summary>Great blows have their own cooldown and are announced.</summary>
    public DateTimeOffset NextGreatCast { get; set; }
    public AnnouncedBlow? Announced { get; set; }

    /// <summary>The herd that it respawns in.</summary>
    public Herd? Herd { get; init; }

    /// <summary>The heroes who have hurt it since it last left combat.</summary>
    public HashSet<Hero> Foes { get; } = [];

    /// <summary>The hero who struck the last blow.</summary>
    public Hero? Slayer { get; set; }

    /// <summary>Whether it stays wounded when it leaves combat.</summary>
    public bool KeepsWounds { get; init; }

    /// <summary>The share of the damage that gets through, in case something shields the monster.</summary>
    public Func<float> Share { get; init; } = () => 1;

    /// <summary>Whether it knows where every hero in its place is. It never returns home.</summary>
    public bool Hunts { get; init; }

    /// <summary>Whether it follows a hero however far the fight moves, instead of giving up and recovering at home.</summary>
    public bool Follows { get => Hunts || field; set; }

    /// <summary>Where the monster walks, whatever happens. It disappears on arrival: see <see cref="Rules.Escaped"/>.</summary>
    public PDVector3? Goal { get; init; }

    /// <summary>While this is set, the monster notices nobody and can't be hurt.</summary>
    public bool Sleeps { get; set; }

    /// <summary>The heroes whom it fights and who can hurt it; everybody by default.</summary>
    public Func<Hero, bool> IsFoeOf { get; init; } = _ => true;

    /// <summary>Fills in the fields that only its type of record has, such as the nation it fights for.</summary>
    public Action<PDMonsterInstance> Detail { get; init; } = _ => { };

    public bool CanBeHurtBy(Hero hero) => DazedBy == null && HomeAt == default && !Sleeps && IsFoeOf(hero);

    public PDMonsterInstance Seen()
    {
        var record = PDMonsterInstance.Create(type);
        (record.instanceId, record.monsterId) = (instanceId, row.monsterId);
        (record.maxHP, record.hp) = (MaxHp, Hp);
        (record.maxMentalStrength, record.mentalStrength) = (MostMentalStrength(row, type), MentalStrength);
        (record.spawnedPosition, record.spawnedRotationY) = (Home, HomeRotationY);
        (record.position, record.rotationY) = (Position, RotationY);
        (record.ownerId, record.ownerType, record.isReturnMode) = (LeaderId, OwnerType, HomeAt != default);
        Detail(record);
        return record;
    }
}
