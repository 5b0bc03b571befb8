/*
 * Does arithmetic on named amounts, so that belongings before and after an action can be
 * subtracted and compared with a price. The operators build new objects, while And changes the one
 * it is called on and returns it for chaining.
 */
namespace Tests.Promises;

/// <summary>Amounts by name: of things, currencies and points, or of a hero's attributes. What isn't there counts as 0.</summary>
public sealed class Amounts : Dictionary<string, long>
{
    public const string Experience = "Experience", Merit = "Merit", Vip = "VIP points", Power = "Battle power";

    public Amounts() { }
    public Amounts(IEnumerable<(string Name, long Amount)> amounts)
    {
        foreach (var (name, amount) in amounts) And(name, amount);
    }

    public Amounts And(string name, long amount)
    {
        this[name] = this.GetValueOrDefault(name) + amount;
        return this;
    }

    /// <summary>
    /// Names found on both sides are added up by And: Gold 5 and Gold 3 give Gold 8.
    /// </summary>
    public static Amounts operator +(Amounts a, Amounts b) => new([.. All(a), .. All(b)]);
    public static Amounts operator -(Amounts a) => new(a.Select(pair => (pair.Key, -pair.Value)));
    public static Amounts operator -(Amounts a, Amounts b) => a + -b;

    static IEnumerable<(string, long)> All(Amounts amounts) => amounts.Select(pair => (pair.Key, pair.Value));

    /// <summary>
    /// Compares through the difference, so a name with 0 equals a missing one.
    /// </summary>
    public bool Same(Amounts other) => (this - other).Values.All(amount => amount == 0);

    public override string ToString()
    {
        // Sorted by name, so equal amounts give the same text whatever their order of entry.
        var parts = this.Where(pair => pair.Value != 0).OrderBy(pair => pair.Key, StringComparer.Ordinal);
        return string.Join(", ", parts.Select(pair => $"{pair.Key} {pair.Value:#,##0}").DefaultIfEmpty("nothing"));
    }
}
