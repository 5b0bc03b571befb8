using System.Collections.Concurrent;
using System.Reflection;

namespace ClientCommon;

/// <summary>
/// On the wire an array may be absent. Who sends messages and who handles them need not care: the server sends none that are
/// absent, and the client's session hands over none, whoever has sent them.
/// </summary>
public static class Arrays
{
    static readonly ConcurrentDictionary<Type, FieldInfo[]> s_fields = [];

    /// <summary>Puts an empty array wherever one is absent, in the records inside as well.</summary>
    public static T Filled<T>(this T body) where T : Body
    {
        Fill(body);
        return body;
    }

    static void Fill(object record)
    {
        foreach (var field in s_fields.GetOrAdd(record.GetType(), FieldsToFill))
            switch (field.GetValue(record))
            {
                case null when field.FieldType.IsArray:
                    field.SetValue(record, Array.CreateInstance(field.FieldType.GetElementType(), 0));
                    break;
                case PDPacketData inner:
                    Fill(inner);
                    break;
                case PDPacketData[] inner:
                    foreach (var one in inner)
                        if (one != null)
                            Fill(one);
                    break;
            }
    }

    static FieldInfo[] FieldsToFill(Type type) =>
        type.GetFields(BindingFlags.Public | BindingFlags.Instance).Where(field => field.FieldType.IsArray || field.FieldType.IsSubclassOf(typeof(PDPacketData))).ToArray();
}
