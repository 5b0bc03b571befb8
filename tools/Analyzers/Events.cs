/*
 * Answers questions about event symbols for the analyzers: where a class declares an event,
 * whether a method's signature can handle it, and which known name resembles a misspelt one. All
 * methods are static and keep no state, so concurrent callbacks can share them. Signatures are
 * always compared with the Invoke method of the event's delegate type.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Analyzers;

/// <summary>The events of classes, and which methods can handle them by name.</summary>
static class Events
{
    /// <summary>
    /// The search starts at the class itself, so its own public event comes before one of the same
    /// name in a base.
    /// </summary>
    public static IEventSymbol? Find(ITypeSymbol source, string name) =>
        Levels(source)
            .SelectMany(level => level.GetMembers(name))
            .OfType<IEventSymbol>()
            .FirstOrDefault(news => news.DeclaredAccessibility == Accessibility.Public);

    /// <summary>A class and its bases.</summary>
    public static IEnumerable<ITypeSymbol> Levels(ITypeSymbol? type)
    {
        for (; type is not null; type = type.BaseType) yield return type;
    }

    public static string Given(IEventSymbol news) =>
        string.Join(
            ", ",
            Invoke(news).Parameters.Select(given => given.Type.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat))
        );

    /// <summary>A handler takes all parameters of the event, or only the first ones.</summary>
    public static bool Fits(IMethodSymbol method, IEventSymbol news)
    {
        var (given, taken) = (Invoke(news).Parameters, method.Parameters);
        var takesAll = TakesAll(method, news);
        // For an event with (Guild, int), void methods with (Guild, int), (Guild) or no parameters
        // fit, and so does (object, int). A lone (object) doesn't: wider types are allowed only if
        // all parameters are taken.
        return Same(method.ReturnType, Invoke(news).ReturnType) && (takesAll || method.ReturnsVoid && taken.Length < given.Length)
            && taken.Zip(given, (take, give) => Same(take.Type, give.Type) || takesAll && IsWider(take.Type, give.Type)).All(fits => fits);
    }

    public static bool TakesAll(IMethodSymbol method, IEventSymbol news) => method.Parameters.Length == Invoke(news).Parameters.Length;

    /// <summary>
    /// Value types are excluded, because C# can't bind a method that takes object to a delegate
    /// that passes an int.
    /// </summary>
    static bool IsWider(ITypeSymbol type, ITypeSymbol given) =>
        given.IsReferenceType && Levels(given).Concat(given.AllInterfaces).Any(wider => Same(wider, type));

    /// <summary>The most similar name, if any is similar enough.</summary>
    public static string? Nearest(string name, IEnumerable<string> names)
    {
        // The limit grows with the name and is exclusive: 14 letters give 14 / 4 + 1 = 4, so at
        // most 3 edits. On a tie the earlier name stays.
        var (nearest, least) = ((string?)null, name.Length / 4 + 1);
        foreach (var other in names)
            if (Math.Abs(other.Length - name.Length) < least && Distance(name, other) is var distance && distance < least)
                (nearest, least) = (other, distance);
        return nearest;
    }

    /// <summary>The number of letters that were added, removed or changed.</summary>
    static int Distance(string a, string b)
    {
        // Only one row of the edit distance table is kept. It starts as the cost of building the
        // first j letters of b from nothing.
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            // Holds the previous row's value diagonally above. The tuple below reads the old
            // row[j] before overwriting it, which makes it the corner for the next letter.
            var corner = row[0]++;
            for (var j = 1; j <= b.Length; j++)
                (corner, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1)));
        }
        return row[b.Length];
    }

    static IMethodSymbol Invoke(IEventSymbol news) => ((INamedTypeSymbol)news.Type).DelegateInvokeMethod!;

    static bool Same(ITypeSymbol a, ITypeSymbol b) => SymbolEqualityComparer.Default.Equals(a, b);
}
