/*
 * Finds by reflection the types marked with a generic PacketAttribute, fills a packet of the type
 * named there, builds the marked type from it and compares the two. Fill and Value make the
 * packet, Faults builds and compares, and the test gathers the names of the properties that
 * differ. A new record is covered as soon as it bears the attribute.
 */
using System.Reflection;
using ClientCommon;
using Mrvn;

namespace Tests.Heroes;

/// <summary>Every record that is built from a record of the protocol keeps its values under the same names.</summary>
public class PacketRecordTests : ClientTest
{
    /// <summary>Values that depend on the game data, which is empty here.</summary>
    static readonly string[] s_looksUp =
    [
        "CsHeroMount.Level",
        "CsMyHeroInfo.RestTime",
        "CsNationNoblesseInstance.NoblesseId",
        "CsHeroMainGearOptionAttr.AttrValueId",
        "CsHeroGuildSkill.Id",
        "CsHeroCustomData.JobId", "CsHeroCustomData.CustomPresetHair",
    ];

    [Fact]
    public void Records_keep_what_the_server_sends()
    {
        // Each closed form of the attribute is a type of its own, so the mark is recognised by its
        // generic definition. A type without one yields null and drops out.
        var wrong = from type in typeof(CsMyHeroInfo).Assembly.GetTypes()
                    let packet = type.GetCustomAttributes()
                        .Select(mark => mark.GetType())
                        .FirstOrDefault(mark => mark.IsGenericType && mark.GetGenericTypeDefinition() == typeof(PacketAttribute<>))
                        ?.GenericTypeArguments[0]
                    where packet != null
                    from fault in Faults(type, Fill(packet))
                    where !s_looksUp.Contains(fault)
                    select fault;
        Assert.Equal([], wrong);
    }

    /// <summary>
    /// Compares a property only if a public field has the same name, apart from case, and exactly
    /// the same type. Arrays count as equal only if they are the same instance.
    /// </summary>
    static IEnumerable<string> Faults(Type type, object packet)
    {
        var record = Activator.CreateInstance(type, packet);
        return from property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
               let field = packet.GetType().GetField(property.Name, BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase)
               where field != null && field.FieldType == property.PropertyType && !Equals(field.GetValue(packet), property.GetValue(record))
               select $"{type.Name}.{property.Name}";
    }

    static object Fill(Type type)
    {
        var packet = Activator.CreateInstance(type)!;
        // Goes up with each field, even one that gets no value: the first int could be 2, the next
        // 3, so two mixed-up numbers are noticed.
        var no = 1;
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (Value(field.FieldType, ++no) is { } value)
                field.SetValue(packet, value);
        return packet;
    }

    /// <summary>
    /// Avoids default values, so that a property nobody has set stands out. For null, Fill leaves
    /// the field as the packet's constructor made it.
    /// </summary>
    static object? Value(Type type, int no) =>
        type == typeof(int) ? no
        : type == typeof(long) ? long.MaxValue - no
        : type == typeof(float) ? no + .5f
        : type == typeof(bool) ? true
        : type == typeof(string) ? $"text {no}"
        : type == typeof(Guid) ? Veteran.Id(no)
        : type == typeof(DateTime) ? new DateTime(2026, 1, 1).AddDays(no)
        : type == typeof(DateTimeOffset) ? new DateTimeOffset(2026, 1, 1, 0, 0, 0, TimeSpan.FromHours(2)).AddDays(no)
        : type == typeof(int[]) ? new[] { no }
        : type.IsArray && typeof(PDPacketData).IsAssignableFrom(type.GetElementType()) && !type.GetElementType()!.IsAbstract
            ? Array.CreateInstance(type.GetElementType()!, 0)
        : null;
}
