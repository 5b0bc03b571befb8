using System.Collections.Concurrent;
using System.Reflection;
using ClientCommon;

namespace Server;

/// <summary>Helpers for all message bodies: finding them by name, and copying fields from and to other records.</summary>
static class Bodies
{
    static readonly ConcurrentDictionary<(Type, Type), (FieldInfo, FieldInfo)[]> Shared = [];
    static readonly Dictionary<ClientEventName, Type> ClientEvents = typeof(CEBClientEventBody)
        .Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(CEBClientEventBody)))
        .ToDictionary(MessageNames.ClientEventOf);

    public static bool IsCommand(string name) => Enum.IsDefined(typeof(ClientCommandName), name);

    public static Type CommandOf(ClientCommandName name) =>
        typeof(CommandBody).Assembly.GetType($"ClientCommon.{name}CommandBody", throwOnError: true)!;

    public static Type EventOf(ClientEventName name) => ClientEvents[name];

    public static Type? ResponseOf(string command) => typeof(ResponseBody).Assembly.GetType($"ClientCommon.{command}ResponseBody");

    /// <summary>The number of an event, derived from the name of its class.</summary>
    public static ServerEventName NameOf(Body news) => MessageNames.ServerEventOf(news.GetType());

    /// <summary>Creates an event by its name and fills it from a record with fields of the same names.</summary>
    public static Body Event(string name, object? filling = null)
    {
        var news = (Body)
            Activator.CreateInstance(typeof(SEBServerEventBody).Assembly.GetType($"ClientCommon.SEB{name}EventBody", throwOnError: true)!)!;
        return filling?.CopyTo(news) ?? news;
    }

    /// <summary>Serializes a body for sending. Arrays left null are sent empty.</summary>
    public static byte[] Written(this Body body)
    {
        body.FillArrays();
        return body.Serialize();
    }

    /// <summary>Copies the fields that two records have in common by name and type, such as the 25 of a hero's looks.</summary>
    public static T CopyTo<T>(this object from, T to) where T : class
    {
        foreach (var (source, target) in Shared.GetOrAdd((from.GetType(), to.GetType()), FieldsInCommon))
            target.SetValue(to, source.GetValue(from));
        return to;
    }

    static (FieldInfo, FieldInfo)[] FieldsInCommon((Type From, Type To) types) =>
        types.From.GetFields().Where(field => !field.IsStatic)
            .Select(field => (field, types.To.GetField(field.Name)))
            .Where(pair => pair.Item2?.FieldType == pair.field.FieldType)
            .Select(pair => (pair.field, pair.Item2!)).ToArray();
}
