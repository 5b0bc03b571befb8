/*
 * Describes who dealt a hit, as a hero or a monster record. The number in type names the class,
 * and Create turns such a number into an empty record.
 */
namespace ClientCommon;

/// <summary>Who dealt a hit.</summary>
public abstract partial class PDAttacker : PDPacketData
{
    public const int kType_Hero = 1, kType_Monster = 2;

    public abstract int type { get; }

    /// <summary>
    /// An unknown number gives null instead of an exception: 2 gives a PDMonsterAttacker, 3 gives
    /// null.
    /// </summary>
    public static PDAttacker Create(int type) => type switch
    {
        kType_Hero => new PDHeroAttacker(),
        kType_Monster => new PDMonsterAttacker(),
        _ => null,
    };
}

public partial class PDHeroAttacker : PDAttacker
{
    public override int type => kType_Hero;

    public Guid heroId;
    public string name;
    public int nationId;
}

public partial class PDMonsterAttacker : PDAttacker
{
    public override int type => kType_Monster;

    public long monsterInstanceId;
    public int monsterId;
}
