using System.Collections.Concurrent;

namespace ClientCommon;

/// <summary>
/// A message's number follows from the name of its body: <c>GetTimeCommandBody</c> belongs to <see cref="ClientCommandName.GetTime"/>.
/// </summary>
public static class MessageNames
{
    /// <summary>The command for the body of a command or of its answer.</summary>
    public static ClientCommandName CommandOf(Type body) =>
        Known<ClientCommandName>.Of(body, "", body.Name.EndsWith("ResponseBody") ? "ResponseBody" : "CommandBody");

    public static ClientEventName ClientEventOf(Type body) => Known<ClientEventName>.Of(body, "CEB", "EventBody");
    public static ServerEventName ServerEventOf(Type body) => Known<ServerEventName>.Of(body, "SEB", "EventBody");

    static class Known<TName> where TName : struct, Enum
    {
        static readonly ConcurrentDictionary<Type, TName> s_all = new();

        public static TName Of(Type body, string before, string after) =>
            s_all.TryGetValue(body, out var name) ? name : s_all[body] = Enum.Parse<TName>(body.Name[before.Length..^after.Length]);
    }
}
