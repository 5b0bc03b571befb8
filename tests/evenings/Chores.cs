using Mrvn;

namespace Tests.Evenings;

/// <summary>Something that a player can tap on a page.</summary>
/// <param name="For">what it improves</param>
/// <param name="Case">the situation before it, so that nobody tries the same thing twice in vain</param>
sealed record Chore(string For, string Case, Action Do);

/// <summary>
/// What a sensible player does on the pages: opens what was found, puts on the best, and spends the rest on getting stronger.
/// </summary>
static partial class Chores
{
    static CsMyHeroInfo Me => CsGameData.Instance.MyHeroInfo!;
    static CsGameData Data => CsGameData.Instance;
    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    /// <summary>In order of priority. Evaluated again after each step, since one thing leads to another.</summary>
    public static IEnumerable<Chore> All =>
        [
            .. Gifts,
            .. Bag,
            .. Potions,
            .. Gear,
            .. Bonuses,
            .. Materials,
            .. Accessories,
            .. Mounts,
            .. Lessons,
            .. Wings,
            .. Friends,
            .. Company,
            .. Litter,
        ];

    static bool IsOpen(EnMenuContentId content) => CsUIData.Instance.MenuContentOpen((int)content);
    static bool IsOpen(EnMenuId menu) => CsUIData.Instance.MenuOpen((int)menu);
}

/// <summary>Does all chores, one a second, until nothing is left to do.</summary>
sealed class Household
{
    readonly HashSet<string> _done = [];

    public bool IsTidy { get; private set; }

    /// <summary>How often each thing has improved since the last row of the table.</summary>
    public Dictionary<string, int> Grown { get; } = [];

    /// <summary>The number of chores done in total.</summary>
    public int Done { get; private set; }

    public void BeginAnew()
    {
        _done.Clear();
        IsTidy = false;
    }

    /// <summary>
    /// Looks for chores that have become possible or necessary in the meantime. What was tried in vain isn't tried again.
    /// </summary>
    public void LookAgain() => IsTidy = false;

    /// <summary>Returns false when there is nothing left to do.</summary>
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
