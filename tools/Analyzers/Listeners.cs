using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Analyzers;

/// <summary>
/// The event sources of each class. A class names them where it is connected, in one of three ways: <c>wiring.Connect(typeof(Scene),
/// guilds)</c>, <c>protected override object[] Sources => [Hub, Guilds];</c> or <c>class Work() : CsWork(guilds)</c>.
/// </summary>
sealed class Listeners(INamedTypeSymbol wiring)
{
    const string Property = "Sources", Parameter = "sources";

    /// <summary>
    /// Whether the sources that a class names are meant for its own handlers only, also for those of derived classes, or for all handlers
    /// of its objects.
    /// </summary>
    enum Reach { Own, Derived, All }

    readonly ConcurrentDictionary<ISymbol, ConcurrentQueue<(Reach Reach, ITypeSymbol[] Sources)>> _connected = new(
        SymbolEqualityComparer.Default
    );
    readonly ConcurrentDictionary<ISymbol, ConcurrentQueue<ITypeSymbol?>> _properties = new(SymbolEqualityComparer.Default);
    readonly ConcurrentDictionary<ISymbol, ConcurrentQueue<INamedTypeSymbol>> _derived = new(SymbolEqualityComparer.Default);
    readonly ConcurrentDictionary<ISymbol, bool> _told = new(SymbolEqualityComparer.Default);

    /// <summary>Registers a class that can have objects with each of its bases.</summary>
    public void Learn(INamedTypeSymbol type)
    {
        if (type.IsAbstract || type.IsStatic) return;
        for (var at = type.BaseType; at is not null && at.Locations[0].IsInSource; at = at.BaseType)
            _derived.GetOrAdd(at.OriginalDefinition, _ => new()).Enqueue(type);
    }

    public void Learn(IInvocationOperation call, INamedTypeSymbol caller)
    {
        var method = call.TargetMethod;
        var isConnect = method.Name == "Connect" && SymbolEqualityComparer.Default.Equals(method.ContainingType, wiring);
        if (!isConnect && method.MethodKind != MethodKind.Constructor) return;
        if (
            call.Arguments.FirstOrDefault(argument => argument.Parameter is { Name: Parameter, IsParams: true })?.Value
            is not ICollectionExpressionOperation sources
        )
            return;
        var level =
            isConnect && call.Arguments.First(argument => argument.Parameter!.Ordinal == 0).Value is ITypeOfOperation exact
                ? exact.TypeOperand
                : null;
        var reach = level is not null ? Reach.Own : isConnect ? Reach.Derived : Reach.All;
        _connected
            .GetOrAdd(level ?? caller, _ => new())
            .Enqueue((reach, Tell(sources.Elements.Select(TypeOf)).OfType<ITypeSymbol>().ToArray()));
    }

    /// <summary>The sources in a class's property; null stands for those of its base.</summary>
    public void Learn(ICollectionExpressionOperation list, ISymbol place)
    {
        if (place is not IMethodSymbol { AssociatedSymbol: IPropertySymbol { Name: Property } } || list.Parent is IArgumentOperation)
            return;
        var sources = _properties.GetOrAdd(place.ContainingType, _ => new());
        foreach (var source in Tell(list.Elements.Select(TypeOf))) sources.Enqueue(source);
    }

    /// <summary>
    /// The sources for a class's handlers, in its own objects and in those of each derived class with other sources. Empty if nothing
    /// connects them.
    /// </summary>
    public List<(INamedTypeSymbol Listener, List<ITypeSymbol> Sources)> Of(INamedTypeSymbol level)
    {
        var all = new List<(INamedTypeSymbol, List<ITypeSymbol> Sources)>();
        var derived = _derived.TryGetValue(level, out var below)
            ? below.OrderBy(type => type.Name, StringComparer.Ordinal)
            : Enumerable.Empty<INamedTypeSymbol>();
        foreach (var type in level.IsAbstract && below is not null ? derived : derived.Prepend(level))
            if (
                SourcesOf(type, level) is { } sources
                && !all.Any(known => known.Sources.SequenceEqual(sources, SymbolEqualityComparer.Default))
            )
                all.Add((type, sources));
        return all;
    }

    List<ITypeSymbol>? SourcesOf(INamedTypeSymbol type, INamedTypeSymbol level)
    {
        List<ITypeSymbol>? all = null;
        var isListed = false;
        for (var at = type; at is not null; at = at.BaseType)
        {
            if (_connected.TryGetValue(at.OriginalDefinition, out var connected))
                (all ??= []).AddRange(
                    connected
                        .Where(some => some.Reach == Reach.All || Same(level, at) || some.Reach == Reach.Derived && DerivesFrom(level, at))
                    .SelectMany(some => some.Sources));
            if (isListed || at.GetMembers(Property).IsEmpty) continue;
            var listed = _properties.TryGetValue(at.OriginalDefinition, out var known) ? known : Shared(at);
            (all ??= []).AddRange(listed.OfType<ITypeSymbol>());
            isListed = listed.All(source => source is not null);
        }
        return all;
    }

    /// <summary>
    /// The list of a base class in another assembly isn't visible. It can only contain what the base also offers to derived classes.
    /// </summary>
    static IEnumerable<ITypeSymbol?> Shared(INamedTypeSymbol type) =>
        type.GetMembers().OfType<IPropertySymbol>().Where(property => property.IsStatic).Select(property => property.Type);

    /// <summary>Suggests what may have been meant: the event of another class, or one with a similar name.</summary>
    public string Hint(string name, List<ITypeSymbol> sources)
    {
        if (_told.Keys.Cast<ITypeSymbol>().FirstOrDefault(source => Events.Find(source, name) is not null) is { } other)
            return $"; {other.Name} has it";
        var near = Events.Nearest(name, Names(sources)) ?? Events.Nearest(name, Names(_told.Keys.Cast<ITypeSymbol>()));
        return near is null ? "" : $"; did you mean {near}?";

        static IEnumerable<string> Names(IEnumerable<ITypeSymbol> sources) =>
            sources
                .SelectMany(Events.Levels)
                .SelectMany(level => level.GetMembers())
                .OfType<IEventSymbol>()
                .Select(news => news.Name)
                .OrderBy(name => name, StringComparer.Ordinal);
    }

    IEnumerable<ITypeSymbol?> Tell(IEnumerable<ITypeSymbol?> sources)
    {
        foreach (var source in sources)
        {
            if (source is not null) _told[source] = true;
            yield return source;
        }
    }

    static ITypeSymbol? TypeOf(IOperation element) => element switch
    {
        ISpreadOperation => null,
        IConversionOperation { IsImplicit: true } wider => TypeOf(wider.Operand),
        _ => element.Type,
    };

    static bool Same(ITypeSymbol a, ITypeSymbol b) => SymbolEqualityComparer.Default.Equals(a.OriginalDefinition, b.OriginalDefinition);

    static bool DerivesFrom(ITypeSymbol type, ITypeSymbol root) => Events.Levels(type).Any(level => Same(level, root));
}
