using System;
using Microsoft.CodeAnalysis;

namespace Engine.Analyzers;

/// <summary>
/// A manager handles the messages of the server by two beginnings of names: <c>OnEventResMailReceive</c> takes the response to MailReceive,
/// <c>OnEventEvtNewMail</c> the event NewMail.
/// </summary>
static class Messages
{
    const string Answer = "OnEventRes", News = "OnEventEvt";

    public static string? Fault(IMethodSymbol method)
    {
        var taken = method.Parameters;
        var body = taken.Length == 0 ? null : taken[taken.Length - 1].Type;
        var isAnswer = DeadHandlers.Is(body, "ResponseBody");
        if (!isAnswer && !DeadHandlers.Is(body, "SEBServerEventBody"))
            return IsFor(method.Name, Answer) ? "it has no parameter for a response of the server"
                : IsFor(method.Name, News) ? "it has no parameter for an event of the server"
                : null;
        var wanted = isAnswer ? Answer + Between(body!.Name, "", "Res") : News + Between(body!.Name, "SEB", "EventBody");
        if (method.Name != wanted) return $"{body.Name} is passed to {wanted}";
        if (method.IsStatic) return "it is static";
        var fits = isAnswer ? taken.Length == 2 && taken[0].Type.SpecialType == SpecialType.System_Int32 : taken.Length == 1;
        return fits ? null : $"it must take ({(isAnswer ? "int, " : "")}{body.Name})";
    }

    /// <summary>Leaves out names such as OnEventReset, which only begin in the same way.</summary>
    static bool IsFor(string name, string beginning) =>
        name.StartsWith(beginning, StringComparison.Ordinal) && name.Length > beginning.Length && char.IsUpper(name[beginning.Length]);

    static string Between(string name, string before, string after) =>
        name.LastIndexOf(after, StringComparison.Ordinal) is > 0 and var end && name.StartsWith(before, StringComparison.Ordinal)
            ? name.Substring(before.Length, end - before.Length)
            : name;
}
