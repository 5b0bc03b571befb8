/*
 * Loads the complete sample world into the client and checks that each row of each table has
 * become a record. Records walks the store by reflection and counts the records by type, and Count
 * links a row type to its record types through their generic row attribute. The test then compares
 * both numbers table by table.
 */
using System.Collections;
using System.Diagnostics;
using System.Reflection;
using Mrvn;
using SampleWorld;
using WebCommon;
using Xunit.Abstractions;

namespace Tests.Sample;

public class SampleWorldTests(ITestOutputHelper output) : ClientTest
{
    [Fact]
    public void The_client_loads_every_row()
    {
        // Building and packing happen before the clock starts, so the time printed covers only
        // reading and loading.
        var packed = World.Build().SerializeBase64String();
        var clock = Stopwatch.StartNew();
        var data = new WPDGameDatas();
        data.DeserializeFromBase64String(packed);
        var errors = new List<string>();
        void OnWritten(string level, string line) { if (level == "error") errors.Add(line); }
        EngineLog.Written += OnWritten;
        try { CsGameDataLoader.ParseGameMetaData(data); }
        finally { EngineLog.Written -= OnWritten; }
        output.WriteLine($"{packed.Length / 1024} KB read and loaded in {clock.ElapsedMilliseconds} ms");

        Assert.Empty(errors);
        var loaded = Records();
        // Comparing with an empty list makes a failure show the name and both counts of each table
        // that differs.
        Assert.Equal([], typeof(WPDGameDatas).GetFields().Where(field => field.FieldType.IsArray)
            .Select(field => (field.Name, Rows: ((Array)field.GetValue(data)!).Length, Records: Count(loaded, field.FieldType.GetElementType()!)))
            .Where(table => table.Rows != table.Records));
    }

    /// <summary>How many records of each row there are in the store, whatever record they hang on.</summary>
    static Dictionary<Type, int> Records()
    {
        // A record reachable by several paths must count once, so it is tracked by reference.
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<object>([CsGameData.Instance]);
        while (open.TryPop(out var owner))
            foreach (var field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic).Where(field => field.FieldType.IsClass))
                foreach (var record in field.GetValue(owner) switch { IDictionary map => map.Values, ICollection list => list, { } one => new[] { one }, null => Array.Empty<object>() })
                    if (record.GetType().Name.StartsWith("Cs") && seen.Add(record))
                        open.Push(record);
        return seen.GroupBy(record => record.GetType()).ToDictionary(group => group.Key, group => group.Count());
    }

    /// <summary>
    /// The attribute is generic, so it is recognized by its type name and its type argument.
    /// Several record types may carry the same row, hence the sum; a row type without records
    /// yields 0.
    /// </summary>
    static int Count(Dictionary<Type, int> records, Type row) => records.Where(record => record.Key.GetCustomAttributes()
        .Any(mark => mark.GetType() is { IsGenericType: true } type && type.Name.StartsWith("RowAttribute") && type.GenericTypeArguments[0] == row)).Sum(record => record.Value);
}
