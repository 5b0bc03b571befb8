using WebCommon;

namespace Server;

/// <summary>A war between two nations. It is only kept in memory, so it ends when the server stops.</summary>
sealed class War(Guid id, int offense, int defense, Place place)
{
    public Guid Id => id;
    public int Offense => offense;
    public int Defense => defense;

    /// <summary>The place in the attacked nation's land where the war is fought.</summary>
    public Place Place => place;
    public DateTimeOffset Until { get; init; }

    /// <summary>Whether the defending commander has fallen.</summary>
    public bool IsWon { get; set; }

    public List<WarPost> Posts { get; } = [];

    /// <summary>All monsters of the war, each with the nation that it fights for.</summary>
    public Dictionary<Monster, int> Bodies { get; } = [];

    /// <summary>The attacking soldiers at the front post. Without them, or heroes, the attack makes no progress.</summary>
    public HashSet<Monster> Squad { get; } = [];
    public DateTimeOffset NextSquad { get; set; }

    /// <summary>The heroes who have taken part.</summary>
    public HashSet<Guid> Soldiers { get; } = [];

    /// <summary>The victories of champions, and how many fights each of them and each hero has won in a row.</summary>
    public Dictionary<Guid, int> Victories { get; } = [];
    public Dictionary<Guid, int> Streaks { get; } = [];

    public bool Has(int nationId) => nationId == offense || nationId == defense;
    public int FoeOf(int nationId) => nationId == offense ? defense : offense;
    public WarPost? Post(int no) => Posts.Find(post => post.No == no);
}

/// <summary>A post that the two nations fight over, and who holds it.</summary>
sealed class WarPost(WPDNationWarMonsterArrange row)
{
    public const int Commander = 1, Wizard = 2, Wall = 5;

    public int No => row.arrangeId;
    public int Type => row.type;
    public WPDNationWarMonsterArrange Row => row;

    /// <summary>Null if it has fallen.</summary>
    public Monster? Holder { get; set; }

    /// <summary>The nation that the holder fights for.</summary>
    public int NationId { get; set; }
    public bool IsFoughtFor { get; set; }
    public bool IsInNeed { get; set; }

    /// <summary>When a fallen post is rebuilt.</summary>
    public DateTimeOffset BackAt { get; set; }
}
