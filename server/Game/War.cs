using WebCommon;

namespace Server;

/// <summary>A war of two nations that is being fought. It lives in memory: a stop of the server ends it.</summary>
sealed class War(Guid id, int offense, int defense, Place place)
{
    public Guid Id => id;
    public int Offense => offense;
    public int Defense => defense;

    /// <summary>In the land of the attacked nation.</summary>
    public Place Place => place;
    public DateTimeOffset Until { get; init; }

    /// <summary>The commander has fallen.</summary>
    public bool IsWon { get; set; }

    public List<WarPost> Posts { get; } = [];

    /// <summary>All monsters of the war, and for which nation they fight.</summary>
    public Dictionary<Monster, int> Bodies { get; } = [];

    /// <summary>The attackers who are at a post now; without them nobody pushes on.</summary>
    public HashSet<Monster> Squad { get; } = [];
    public DateTimeOffset NextSquad { get; set; }

    /// <summary>The heroes who were there.</summary>
    public HashSet<Guid> Soldiers { get; } = [];

    /// <summary>Victories of champions, and how many each has won in a row, as heroes too.</summary>
    public Dictionary<Guid, int> Victories { get; } = [];
    public Dictionary<Guid, int> Streaks { get; } = [];

    public bool Has(int nationId) => nationId == offense || nationId == defense;
    public int FoeOf(int nationId) => nationId == offense ? defense : offense;
    public WarPost? Post(int no) => Posts.Find(post => post.No == no);
}

/// <summary>A place that the two nations fight for, and who holds it.</summary>
sealed class WarPost(WPDNationWarMonsterArrange row)
{
    public const int Commander = 1, Wizard = 2, Wall = 5;

    public int No => row.arrangeId;
    public int Type => row.type;
    public WPDNationWarMonsterArrange Row => row;

    /// <summary>Null when it has fallen.</summary>
    public Monster? Holder { get; set; }

    /// <summary>The nation that the holder fights for.</summary>
    public int NationId { get; set; }
    public bool IsFoughtFor { get; set; }
    public bool IsInNeed { get; set; }

    /// <summary>When a fallen one stands again.</summary>
    public DateTimeOffset BackAt { get; set; }
}
