using Mrvn;

namespace Tests.Evenings;

/// <summary>Something that a player can tap on a page.</summary>
/// <param name="For">what grows by it</param>
/// <param name="Case">how things stand before it: nobody tries the same thing twice in vain</param>
sealed record Chore(string For, string Case, Action Do);

/// <summary>What a sensible player does on the pages: opens what he has got, puts on the best, and spends the rest on what makes him stronger.</summary>
static partial class Chores
{
    static CsMyHeroInfo Me => CsGameData.Instance.MyHeroInfo!;
    static CsGameData Data => CsGameData.Instance;
    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    /// <summary>In the order in which he thinks of them. Asked anew after each step, since one thing leads to another.</summary>
    public static IEnumerable<Chore> All => [.. Gifts, .. Bag, .. Potions, .. Gear, .. Bonuses, .. Materials, .. Accessories, .. Mounts, .. Lessons, .. Wings, .. Friends, .. Company, .. Litter];

    static bool IsOpen(EnMenuContentId content) => CsUIData.Instance.MenuContentOpen((int)content);
    static bool IsOpen(EnMenuId menu) => CsUIData.Instance.MenuOpen((int)menu);
}

/// <summary>Does all chores, one a second, until nothing is left to do.</summary>
sealed class Household
{
    readonly HashSet<string> _done = [];

    public bool IsTidy { get; private set; }

    /// <summary>How often each thing has grown since the last row of the table.</summary>
    public Dictionary<string, int> Grown { get; } = [];

    /// <summary>How many chores he has done in all.</summary>
    public int Done { get; private set; }

    public void BeginAnew()
    {
        _done.Clear();
        IsTidy = false;
    }

    /// <summary>What has become possible or necessary meanwhile; what was tried in vain stays so.</summary>
    public void LookAgain() => IsTidy = false;

    /// <summary>False when there is nothing to do.</summary>
    public bool DoNext()
    {
        if (IsTidy || Chores.All.FirstOrDefault(chore => _done.Add(chore.Case)) is not { } next)
        {
            IsTidy = true;
            return false;
        }
        Grown[next.For] = Grown.GetValueOrDefault(next.For) + 1;
        Done++;
        next.Do();
        return true;
    }
}
