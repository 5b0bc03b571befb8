/*
 * Turns the numbers and bytes of network messages into log lines. LogRequest, LogResponse and
 * LogEvent each ask Find for the name and candidate body classes of a number, stop there if the
 * message is ignored, and otherwise write the line between StartLine and EndLine. EndLine tries
 * the candidates in turn, and the first that decodes and yields text is printed field by field
 * through reflection. The line buffer belongs to the session, so two of these methods must not run
 * on it at the same time; the lookup caches are static and concurrent.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text;
using ClientCommon;
using ClientCommon.Wire;

namespace Mrvn.Net;

// Logs one line for each message sent or received, with its body in readable form. The static data here only describes classes, and is the
// same for every session.
public abstract partial class CsNetSession
{
    const string NetLogColorSuccess = "#18C964";
    const string NetLogColorFailure = "#FF3B30";
    const string NetLogTail = "</color>";
    /// <summary>
    /// Stands in for the value of a field marked with SecretAttribute; the field's name is still
    /// printed.
    /// </summary>
    const string c_strMask = "***";
    /// <summary>
    /// Nested records and lists each add a level. Beyond the limit DescribeObject writes nothing,
    /// and FormatRecord falls back to the object's ToString.
    /// </summary>
    const int c_nMaxDepth = 8;
    const int c_nMaxElements = 64;

    /// <summary>
    /// These are enum names, so one entry silences a request, its response and any event of the
    /// same name.
    /// </summary>
    static readonly HashSet<string> s_ignoredNetLogMessages = ["Ping", "Pong", "MonsterMove", "Move"];
    static readonly ConcurrentDictionary<Type, (FieldInfo Field, bool IsSecret)[]> s_typeFields = [];
    static readonly ConcurrentDictionary<(Occasion, int), Message> s_messages = [];

    enum Occasion { Command, ClientEvent, CommandResponse, ClientEventResponse, ServerEvent }

    /// <summary>The name of a message and its possible body classes.</summary>
    sealed record Message(string? Name, Type[] BodyTypes)
    {
        /// <summary>Checked first, because describing a body is the expensive part.</summary>
        public bool IsIgnored => Name != null && s_ignoredNetLogMessages.Contains(Name) || !CsLog.IsEnabled(CsLogLevel.Info, "Net");
        public string NameInBrackets { get; } = Name == null ? "" : $"({Name})";
    }

    /// <summary>
    /// Unknown numbers are cached too, with a null name and no classes, so the search through the
    /// assembly isn't repeated for them.
    /// </summary>
    static Message Find(Occasion occasion, int nNumber) => s_messages.GetOrAdd((occasion, nNumber), static key =>
    {
        var (names, prefixes, suffixes) = NamesOf(key.Item1);
        return new(EnumNameOrNull(names, key.Item2), [.. FindBodyTypes(names, key.Item2, prefixes, suffixes)]);
    });

    /// <summary>
    /// The order matters: all suffixes are tried with the first prefix before the next prefix, and
    /// EndLine keeps the first class that fits. A command Foo gives FooCommandBody, then
    /// FooRequestBody.
    /// </summary>
    static (Type Names, string[] Prefixes, string[] Suffixes) NamesOf(Occasion occasion) => occasion switch
    {
        Occasion.Command => (typeof(ClientCommandName), [""], ["CommandBody", "RequestBody"]),
        Occasion.ClientEvent => (typeof(ClientEventName), ["CEB", ""], ["EventBody", "Event"]),
        Occasion.CommandResponse => (typeof(ClientCommandName), ["", "CEB"], ["ResponseBody", "CommandResponseBody"]),
        Occasion.ClientEventResponse => (typeof(ClientEventName), ["", "CEB"], ["ResponseBody", "CommandResponseBody"]),
        _ => (typeof(ServerEventName), ["SEB", "CEB", ""], ["EventBody", "Event"]),
    };

    /// <summary>
    /// The comparison rejects numbers that don't fit a short. Without it 65537 would wrap to 1 and
    /// get the name of another message.
    /// </summary>
    static string? EnumNameOrNull(Type names, int nNumber) =>
        nNumber == (short)nNumber ? Enum.GetName(names, (short)nNumber) : null;

    static IEnumerable<Type> FindBodyTypes(Type names, int nNumber, string[] prefixes, string[] suffixes) =>
        EnumNameOrNull(names, nNumber) is not { } name ? [] :
            from prefix in prefixes
            from suffix in suffixes
            let type = typeof(Body).Assembly.GetType($"{typeof(Body).Namespace}.{prefix}{name}{suffix}")
            where type != null && type.IsSubclassOf(typeof(Body))
            select type;

    /// <summary>
    /// For text that the caller has already put together. A null name can't be matched with the
    /// ignored ones, so such a line is logged.
    /// </summary>
    static void LogNet(string message, string? messageName, string colorHex)
    {
        if (messageName == null || !s_ignoredNetLogMessages.Contains(messageName))
            Log.Info($"<color={colorHex}>[Qulmar] {message}{NetLogTail}");
    }

    // The lines of messages are many and long: each is written into the same buffer and copied once.

    readonly StringBuilder m_sbLine = new();

    void LogRequest(C2S_MrvnCommand message)
    {
        // Operation code 0 means a command and any other a client event; the number in commandName
        // is looked up in a different enum for each.
        var known = Find(message.operationCode == 0 ? Occasion.Command : Occasion.ClientEvent, message.commandName);
        if (known.IsIgnored)
            return;
        StartLine(NetLogColorSuccess).Append(CultureInfo.InvariantCulture,
            $"C2S op:{message.operationCode} cmd:{message.commandName}{known.NameInBrackets} packet:{message.packetId} body:byte[{message.body.Length}] extras:{message.extras.Count} | body: "
        );
        EndLine(message.body, known.BodyTypes, "?");
    }

    void LogResponse(S2C_MrvnCommand message)
    {
        var known = Find(message.operationCode == 0 ? Occasion.CommandResponse : Occasion.ClientEventResponse, message.commandName);
        if (known.IsIgnored)
            return;
        StartLine(message.returnCode == 0 ? NetLogColorSuccess : NetLogColorFailure).Append(CultureInfo.InvariantCulture,
            $"S2C response op:{message.operationCode} cmd:{message.commandName}{known.NameInBrackets} ret:{message.returnCode} packet:{message.packetId} body:byte[{message.body.Length}] | body: "
        );
        // The missing class is tested first, so it is reported even when the body is empty as
        // well. EndLine uses this text only if no candidate produced any.
        EndLine(message.body, known.BodyTypes,
            known.BodyTypes.Length == 0 ? "?（ClientCommon 里没有对应 Body 类型）"
            : message.body.Length == 0 ? "（空 body：该 ResponseBody 无字段，正常）"
            : "?（Body 反序列化失败）");
    }

    void LogEvent(S2C_MrvnEvent message)
    {
        var known = Find(Occasion.ServerEvent, message.eventName);
        if (known.IsIgnored)
            return;
        StartLine(NetLogColorSuccess).Append(CultureInfo.InvariantCulture,
            $"S2C event op:{message.operationCode} evt:{message.eventName}{known.NameInBrackets} body:byte[{message.body.Length}] | body: "
        );
        EndLine(message.body, known.BodyTypes,
            message.body.Length == 0 ? "（空 body：该 EventBody 无字段，正常）" : "?（ClientCommon 里没有对应 EventBody 类型）");
    }

    /// <summary>
    /// Returns the shared buffer itself, emptied, so that the caller can go on appending. EndLine
    /// must follow to close the colour tag and log the line.
    /// </summary>
    StringBuilder StartLine(string colorHex) => m_sbLine.Clear().Append("<color=").Append(colorHex).Append(">[Qulmar] ");

    void EndLine(byte[] body, Type[] candidates, string otherwise)
    {
        // Array.Exists is used for its side effect: TryDescribe appends to the line, and the
        // search stops at the first success.
        if (body.Length == 0 || !Array.Exists(candidates, type => TryDescribe(m_sbLine, body, type)))
            m_sbLine.Append(otherwise);
        Log.Info(m_sbLine.Append(NetLogTail).ToString());
    }

    /// <summary>
    /// Failure takes back whatever was half written, so the next candidate starts from the same
    /// place. A class that decodes but has no public fields adds no text and therefore counts as a
    /// failure.
    /// </summary>
    static bool TryDescribe(StringBuilder text, byte[] body, Type type)
    {
        var nBefore = text.Length;
        try
        {
            DescribeObject(text, Body.DeserializeRaw(body, type), 0, new(ReferenceEqualityComparer.Instance));
        }
        catch (Exception)
        {
            text.Length = nBefore; // another class may fit; damaged bodies are reported by the handlers' own decoding
        }
        return text.Length > nBefore;
    }

    /// <summary>The fields of an object with their values: <c>level=3, name="ab"</c>.</summary>
    internal static string DescribeObject(object value)
    {
        // Has its own buffer and so needs no session. The value must not be null.
        var text = new StringBuilder();
        DescribeObject(text, value, 0, new(ReferenceEqualityComparer.Instance));
        return text.ToString();
    }

    static void DescribeObject(StringBuilder text, object value, int nDepth, HashSet<object> visited)
    {
        if (nDepth > c_nMaxDepth)
            return;
        // Compares by reference. Objects stay in the set after they are printed, so a second
        // mention is shown as a cycle even if it only stands beside the first. Value types are
        // left out, as each read boxes them anew.
        if (!value.GetType().IsValueType && !visited.Add(value))
        {
            text.Append("<cycle>");
            return;
        }
        var separator = "";
        foreach (var (field, isSecret) in s_typeFields.GetOrAdd(value.GetType(), FieldsOf))
        {
            text.Append(separator).Append(field.Name).Append('=');
            // A secret field is masked before its value is even read.
            if (isSecret)
                text.Append(c_strMask);
            else
                FormatValue(text, field.GetValue(value), nDepth + 1, visited);
            separator = ", ";
        }
    }

    static (FieldInfo, bool)[] FieldsOf(Type type) =>
        [.. type.GetFields(BindingFlags.Instance | BindingFlags.Public).Select(field => (field, field.IsDefined(typeof(SecretAttribute))))];

    static void FormatValue(StringBuilder text, object? value, int nDepth, HashSet<object> visited)
    {
        switch (value)
        {
            case null: text.Append("null"); break;
            // Strings and byte arrays are enumerable too, so they must be matched before
            // IEnumerable or they would be listed element by element.
            case string s: text.Append('"').Append(s).Append('"'); break;
            case byte[] bytes: text.Append("byte[").Append(bytes.Length).Append(']'); break;
            case IEnumerable elements: FormatElements(text, elements, nDepth, visited); break;
            case Body or PDPacketData or PDVector3: FormatRecord(text, value, nDepth, visited); break;
            default: text.Append(CultureInfo.InvariantCulture, $"{value}"); break;
        }
    }

    static void FormatElements(StringBuilder text, IEnumerable elements, int nDepth, HashSet<object> visited)
    {
        text.Append('[');
        var nCount = 0;
        foreach (var element in elements)
        {
            if (nCount > 0)
                text.Append(',');
            // The comma is already written here: 65 elements print as 64 followed by ",...", while
            // exactly 64 print without dots.
            if (nCount++ == c_nMaxElements)
            {
                text.Append("...");
                break;
            }
            FormatValue(text, element, nDepth + 1, visited);
        }
        text.Append(']');
    }

    static void FormatRecord(StringBuilder text, object value, int nDepth, HashSet<object> visited)
    {
        var nBefore = text.Length;
        text.Append('{');
        DescribeObject(text, value, nDepth, visited);
        // Only the brace was written if the object has no public fields or lies too deep; it is
        // then replaced by the object's ToString.
        if (text.Length > nBefore + 1)
            text.Append('}');
        else
            text.Remove(nBefore, 1).Append(value);
    }
}
