using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>A blow that everybody sees coming: where it will strike, and when.</summary>
public sealed record AnnouncedBlow(WPDMonsterSkill Skill, PDVector3 At, DateTimeOffset LandsAt);

/// <summary>A monster in a place.</summary>
/// <param name="strength">makes one row serve easy and hard fights: health and blows are so many times those of the row</param>
public sealed class Monster(long instanceId, WPDMonster row, Place place, PDVector3 home, MonsterInstanceType type = MonsterInstanceType.ContinentMonster, float strength = 1)
{
    public long InstanceId => instanceId;
    public WPDMonster Row => row;
    public Place Place => place;
    public PDVector3 Home { get; } = home;
    public PDVector3 Position { get; set; } = home;
    public float RotationY { get; set; }

    /// <summary>How fast it has gone since its owner leads it.</summary>
    internal Pace Way { get; } = new();
    public int MaxHp { get; } = (int)(row.maxHp * strength);
    public int Hp { get; set; } = (int)(row.maxHp * strength);
    public float Offense => row.physicalOffense * (OffenseFactor ?? strength);

    /// <summary>How strong its blows are, where that is not the same as its health.</summary>
    public float? OffenseFactor { get; init; }

    /// <summary>When it has none left, the monster lies dazed before whoever has done it, and is gone after a while.</summary>
    public int MentalStrength { get; set; } = row.tamingEnabled ? row.mentalStrength : 0;
    public Hero? DazedBy { get; set; }
    public DateTimeOffset DazedUntil { get; set; }

    /// <summary>The hero whose client moves it, and whether it is after that hero.</summary>
    public Hero? Owner { get; set; }
    public MonsterOwnerType OwnerType { get; set; }

    /// <summary>It was kept from coming, so the rules move it after that hero.</summary>
    public bool GoesAlone { get; set; }

    /// <summary>Whose client moves it; nobody's, and all of them let it walk as the rules say.</summary>
    public Guid LeaderId => GoesAlone || Owner == null ? default : Owner.Id;

    /// <summary>For how many seconds it has been struck where it reaches nobody and has come no nearer, and when it was struck last.</summary>
    internal double KeptOff { get; set; }
    internal DateTimeOffset StruckAt { get; set; }

    /// <summary>On its way home it takes no notice of anybody.</summary>
    public DateTimeOffset HomeAt { get; set; }
    public DateTimeOffset NextCast { get; set; }

    /// <summary>Great blows have a rest of their own, and are seen coming.</summary>
    public DateTimeOffset NextGreatCast { get; set; }
    public AnnouncedBlow? Announced { get; set; }

    /// <summary>To which herd it comes back when it has fallen.</summary>
    public Herd? Herd { get; init; }

    /// <summary>Who has hurt it since it was last at peace.</summary>
    public HashSet<Hero> Foes { get; } = [];

    /// <summary>Who struck the last blow.</summary>
    public Hero? Slayer { get; set; }

    /// <summary>Peace doesn't heal it.</summary>
    public bool KeepsWounds { get; init; }

    /// <summary>How much of a blow gets through to it: somebody may shield it.</summary>
    public Func<float> Share { get; init; } = () => 1;

    /// <summary>It knows where everybody in its place is, and never walks home.</summary>
    public bool Hunts { get; init; }

    /// <summary>It walks there, whatever happens, and is gone when it arrives: see <see cref="Rules.Escaped"/>.</summary>
    public PDVector3? Goal { get; init; }

    /// <summary>It notices nobody and can't be hurt until this is taken back.</summary>
    public bool Sleeps { get; set; }

    /// <summary>Whom it fights and who can hurt it; everybody, if nothing is said.</summary>
    public Func<Hero, bool> IsFoeOf { get; init; } = _ => true;

    /// <summary>Fills in what only records of its type have, such as the nation that it stands for.</summary>
    public Action<PDMonsterInstance> Detail { get; init; } = _ => { };

    public bool CanBeHurtBy(Hero hero) => DazedBy == null && HomeAt == default && !Sleeps && IsFoeOf(hero);

    public PDMonsterInstance Seen()
    {
        var record = PDMonsterInstance.Create(type);
        (record.instanceId, record.monsterId) = (instanceId, row.monsterId);
        (record.maxHP, record.hp) = (MaxHp, Hp);
        (record.maxMentalStrength, record.mentalStrength) = (row.tamingEnabled ? row.mentalStrength : 0, MentalStrength);
        (record.spawnedPosition, record.position, record.rotationY) = (Home, Position, RotationY);
        (record.ownerId, record.ownerType, record.isReturnMode) = (LeaderId, OwnerType, HomeAt != default);
        Detail(record);
        return record;
    }
}
