/*
 * Turns an object into a dictionary from field name to text by reflection, so that two states of a
 * client can be compared without a comparison written for each class. Of and Text call each other
 * to descend into nested objects, and Differences then lists the fields whose texts differ.
 */
using System.Collections;
using System.Reflection;
using Mrvn;

namespace Tests.Events;

/// <summary>Everything a client knows about its hero, as texts that can be compared.</summary>
static class Memory
{
    // Fields that depend on the clock or on where the hero logs in, and those that only the client decides.
    static readonly string[] NotTold =
    [
        "m_dtOfsTime",
        "m_dateTimeBase",
        "m_dtLoginDate",
        "m_bIsCreateEnter",
        "m_enContinentEnterType",
        "m_nLocationId",
        "m_nInitEntranceLocationId",
        "m_cartInstance",
        "m_nHp",
        "m_listCsNationPowerRanking",
        "m_nClearGrade",
    ];

    public static Dictionary<string, string> Of(object thing) =>
        FieldsOf(thing.GetType()).ToDictionary(field => field.Name, field => Text(field.GetValue(thing)));

    /// <summary>
    /// Walks the keys of the first dictionary only and looks each up in the second, which throws if
    /// a key is missing there. Both must therefore describe objects of the same type.
    /// </summary>
    public static string[] Differences(Dictionary<string, string> one, Dictionary<string, string> other) =>
        [.. one.Where(pair => other[pair.Key] != pair.Value).Select(pair => $"{pair.Key}: {pair.Value} | {other[pair.Key]}")];

    /// <summary>
    /// Climbs to the base types first, because reflection on a derived type does not return the
    /// private fields of its bases. Two fields of the same name in one chain would make
    /// ToDictionary in Of throw.
    /// </summary>
    static IEnumerable<FieldInfo> FieldsOf(Type type) => type == typeof(object) ? [] : FieldsOf(type.BaseType!)
        .Concat(type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly))
        .Where(field =>
            field.FieldType != typeof(float)
            && !field.FieldType.IsSubclassOf(typeof(System.Delegate))
            && !NotTold.Contains(field.Name)
        );

    /// <summary>
    /// The order of the arms matters: a string is also a sequence and must be caught before the
    /// lists. List entries are sorted, so [b a] and [a b] give the same text, and dates lose their
    /// time of day. Rows of game data shrink to their first int field, which keeps the descent out
    /// of the static tables. A cycle among other objects would never end.
    /// </summary>
    static string Text(object? value) => value switch
    {
        null => "-",
        string text => text,
        DateTime date => date.ToString("yyyy-MM-dd"),
        IEnumerable list => $"[{string.Join(" ", list.Cast<object?>().Select(Text).Order(StringComparer.Ordinal))}]",
        _ when value.GetType().Namespace != nameof(Mrvn) || value.GetType().IsEnum => value.ToString()!,
        _ when IsGameData(value.GetType()) => "#"
            + value
                .GetType()
                .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                .First(field => field.FieldType == typeof(int))
                .GetValue(value),
        _ => $"({string.Join(" ", Of(value).Select(pair => $"{pair.Key}={pair.Value}"))})",
    };

    /// <summary>
    /// Compares the start of the attribute's name, so a generic attribute, whose runtime name ends
    /// in a backtick and a number, matches too.
    /// </summary>
    static bool IsGameData(Type type) => type.GetCustomAttributes().Any(mark => mark.GetType().Name.StartsWith("RowAttribute"));
}
