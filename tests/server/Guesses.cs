/*
 * Builds random but plausible messages by reflection. Hear walks through records and files their
 * numbers and ids in one Notes per type, in columns named by the path of fields that led there.
 * Fill creates a record and asks Any for a value for each public instance field. Any makes one up,
 * draws a remembered one whose column resembles the field's name, or goes deeper through Some and
 * Fill. Hear has to come first, because drawing fails while nothing of that type is known.
 */
using System.Text.RegularExpressions;
using ClientCommon;

namespace Tests.Server;

/// <summary>
/// Fills the messages of malicious players: with ids from the game data or from the server's messages whose fields have the most similar
/// names, and now and then with nonsense.
/// </summary>
sealed partial class Guesses(Random luck)
{
    static readonly int[] s_nonsense = [0, -1, -7, int.MaxValue, int.MinValue];
    static readonly float[] s_places = [0, 1, -20, float.NaN, float.PositiveInfinity, 1e30f];
    static readonly string?[] s_texts = [null, "", "x", "\0", "Owl", "Ayla", new('w', 5000)];
    /// <summary>
    /// In how many type and field names a word occurs. Likeness turns this into a weight: a word
    /// found in 9 names weighs 1 / (1 + 9) = 0.1.
    /// </summary>
    static readonly Dictionary<string, int> s_commonness = typeof(Body)
        .Assembly.GetTypes()
        .SelectMany(type => type.GetFields().Select(field => field.Name).Prepend(type.Name))
        .SelectMany(WordsOf)
        .CountBy(word => word)
        .ToDictionary();

    readonly Dictionary<Type, Notes> _notes = new() { [typeof(int)] = new(), [typeof(long)] = new(), [typeof(Guid)] = new() };

    /// <summary>
    /// Leaves out the first letter so that slotIndex and names ending in SlotIndex both match.
    /// </summary>
    public static bool IsSlot(string field) => field.EndsWith("lotIndex");

    /// <summary>Remembers the numbers in a record and in nested ones. From the server's messages it only remembers ids.</summary>
    public void Hear(string from, object record)
    {
        // An array gives its last 100 elements, as many as a column keeps. References are followed
        // without looking for cycles, so a record must be a tree.
        foreach (var field in record.GetType().GetFields().Where(field => !field.IsStatic))
            foreach (var value in field.GetValue(record) is Array all ? all.Cast<object?>().TakeLast(100) : [field.GetValue(record)])
                if (value is long or Guid || value is int && record is not (PDPacketData or Body))
                    _notes[value.GetType()].Add($"{from} {field.Name}", value);
                else if (value is not (null or string or ValueType))
                    Hear($"{from} {field.Name}", value);
    }

    /// <param name="slot">the slot of the bag to use; 0 for any</param>
    public object Fill(Type type, int slot, Type? message = null)
    {
        if (type.IsAbstract)
            type = OneOf(type.Assembly.GetTypes().Where(member => member.IsSubclassOf(type) && !member.IsAbstract).ToArray());
        // Held as an object, a struct stays in one box, so SetValue changes it in place.
        var record = Activator.CreateInstance(type)!;
        foreach (var field in type.GetFields().Where(field => !field.IsStatic))
            field.SetValue(record, Any(field.FieldType, field.Name, slot, message ?? type));
        return record;
    }

    /// <summary>
    /// The order of the cases sets the odds. An int that is no slot is nonsense in 1/12 of the
    /// cases, 1 to 4 in 11/48 and remembered in the other 11/16. Even a given slot gives way to
    /// nonsense once in twelve. A nested class is null in a quarter of the cases, which also lets
    /// types that contain themselves come to an end.
    /// </summary>
    object? Any(Type type, string name, int slot, Type message) => Type.GetTypeCode(type) switch
    {
        TypeCode.Int32 or TypeCode.Int64 when luck.Next(12) == 0 => OneOf(s_nonsense),
        TypeCode.Int32 when IsSlot(name) => slot > 0 ? slot : luck.Next(150),
        TypeCode.Int32 when luck.Next(4) == 0 => luck.Next(1, 5),
        TypeCode.Single => luck.Next(3) == 0 ? OneOf(s_places) : luck.Next(-20, 20),
        TypeCode.Boolean => luck.Next(2) == 0,
        TypeCode.String => OneOf(s_texts),
        TypeCode.DateTime => new DateTime(2026, 5, 4),
        _ when _notes.TryGetValue(type, out var notes) => OneOf(OneOf(notes.Fitting(name, message))) is var values && luck.Next(2) == 0
            ? values[^1]
            : OneOf([.. values]),
        _ when type.GetElementType() is { } element => Some(element, name, slot, message),
        _ => type.IsValueType || luck.Next(4) > 0 ? Fill(type, slot, message) : null,
    };

    Array Some(Type element, string name, int slot, Type message)
    {
        var array = Array.CreateInstance(element, luck.Next(4));
        for (var i = 0; i < array.Length; i++)
            array.SetValue(Any(element, name, slot, message), i);
        return array;
    }

    /// <summary>
    /// Splits at capitals and drops digits, runs of capitals and a final s: PDGuildMembers gives
    /// guild and member.
    /// </summary>
    static string[] WordsOf(string name) => [.. Word().Matches(name).Select(word => word.Value.ToLowerInvariant().TrimEnd('s')).Distinct()];

    [GeneratedRegex("[A-Z]?[a-z]+")]
    private static partial Regex Word();

    T OneOf<T>(T[] all) => all[luck.Next(all.Length)];

    /// <summary>Numbers by the names of their fields and of the surrounding records, the newest last.</summary>
    sealed class Notes
    {
        readonly Dictionary<string, (string[] Words, List<object> Values)> _columns = [];
        readonly Dictionary<(Type, string), List<object>[][]> _fitting = [];

        public void Add(string name, object value)
        {
            if (!_columns.TryGetValue(name, out var column))
            {
                _columns[name] = column = (WordsOf(name), []);
                // A new column may beat the cached matches. New values in known columns don't
                // matter, since the cache holds the same lists.
                _fitting.Clear();
            }
            // A repeated value moves to the end, where Any looks for the newest.
            column.Values.Remove(value);
            column.Values.Add(value);
            if (column.Values.Count > 100)
                column.Values.RemoveAt(0);
        }

        /// <summary>The best matches, the second best and the third best.</summary>
        public List<object>[][] Fitting(string name, Type message)
        {
            if (_fitting.TryGetValue((message, name), out var known))
                return known;
            var (own, around) = (WordsOf(name), WordsOf(message.Name));
            // The field's own name counts three times as much as the message's: 0.1 and 0.2 give 3
            // * 0.1 + 0.2 = 0.5. Rounding keeps equal scores in one group despite floating-point
            // noise.
            return _fitting[(message, name)] = [
                .. _columns
                    .Values.GroupBy(
                        column => Math.Round(3 * Likeness(own, column.Words) + Likeness(around, column.Words), 3),
                        column => column.Values
                    )
                .OrderByDescending(group => group.Key).Take(3).Select(group => group.ToArray())];
        }

        /// <summary>Rare words count more.</summary>
        static double Likeness(string[] one, string[] other) =>
            one.Where(other.Contains).Sum(word => 1.0 / (1 + s_commonness.GetValueOrDefault(word)));
    }
}
