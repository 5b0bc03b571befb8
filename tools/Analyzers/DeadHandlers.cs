/*
 * Finds methods that are meant to handle events but would not be called, and says why. While the
 * compiler visits the code, concurrent callbacks gather three things in any order: the handlers,
 * the methods that code refers to itself, and the event sources of each class, which Listeners
 * keeps. Check runs after all of them and joins the three. It asks Fault whether the sources of a
 * class have a fitting event, and then Outdone whether another method of the class gets it
 * instead.
 */
using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Analyzers;

/// <summary>
/// Views, scenes and managers handle events by the names of their methods: <c>OnEventGuildExit</c> handles <c>EventGuildExit</c>. If no
/// source has an event of that name, or its parameters differ, the method would compile but never be called.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DeadHandlers : DiagnosticAnalyzer
{
    /// <summary>
    /// The tag tells the compiler's hosts that this is reported at the end of a compilation, so an
    /// editor may not show it while typing.
    /// </summary>
    static readonly DiagnosticDescriptor Dead = new("ENG007", "Event handler that is never called",
        "\"{0}\" is never called: {1}", "Engine", DiagnosticSeverity.Error, true, customTags: WellKnownDiagnosticTags.CompilationEnd);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Dead);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterCompilationStartAction(start =>
        {
            // Without this type in the compilation nothing can be connected, so no further action
            // is registered.
            if (start.Compilation.GetTypeByMetadataName("Mrvn.Wiring") is not { } wiring) return;
            // Created per compilation, because the symbols it collects belong to just one.
            var rules = new Rules(new Listeners(wiring));
            start.RegisterOperationAction(
                c => rules.Listeners.Learn((IInvocationOperation)c.Operation, c.ContainingSymbol.ContainingType),
                OperationKind.Invocation
            );
            start.RegisterOperationAction(
                c => rules.Listeners.Learn((ICollectionExpressionOperation)c.Operation, c.ContainingSymbol),
                OperationKind.CollectionExpression
            );
            // Sees methods that are subscribed with += or passed as a delegate; these are called
            // without any wiring by name.
            start.RegisterOperationAction(c => rules.Use(((IMethodReferenceOperation)c.Operation).Method), OperationKind.MethodReference);
            start.RegisterSymbolAction(c => rules.Collect((INamedTypeSymbol)c.Symbol), SymbolKind.NamedType);
            // Must be the end action: before that, a source or a use that excuses a handler may
            // not have been seen yet.
            start.RegisterCompilationEndAction(rules.Check);
        });
    }

    /// <summary>
    /// The state of one compilation. Callbacks fill it from several threads, hence the concurrent
    /// collections; Check reads it when they are done.
    /// </summary>
    sealed class Rules(Listeners listeners)
    {
        const string Prefix = "OnEvent";

        /// <summary>
        /// Events has several names if the attribute lists several, and is empty if they can't be
        /// known here. IsMarked tells handlers with an attribute from those found by their name.
        /// </summary>
        readonly ConcurrentQueue<(IMethodSymbol Method, ImmutableArray<string> Events, bool IsMarked)> _handlers = new();

        /// <summary>Methods that the code itself passes on or subscribes, whatever their names are.</summary>
        readonly ConcurrentDictionary<ISymbol, bool> _used = new(SymbolEqualityComparer.Default);

        public Listeners Listeners => listeners;

        public void Use(IMethodSymbol method)
        {
            // The original definition is stored, so a use in a constructed generic class matches
            // the method that Collect finds in the declaration.
            if (method.Name.StartsWith(Prefix, StringComparison.Ordinal)) _used[method.OriginalDefinition] = true;
        }

        public void Collect(INamedTypeSymbol type)
        {
            if (type.TypeKind != TypeKind.Class) return;
            listeners.Learn(type);
            foreach (var method in type.GetMembers().OfType<IMethodSymbol>().Where(method => method.MethodKind == MethodKind.Ordinary))
            {
                var isNamed = method.Name.StartsWith(Prefix, StringComparison.Ordinal);
                // The attribute goes first and also counts on overrides. By name, overrides are
                // left out, because the base method is collected already. Cutting off "On" turns
                // OnEventGuildExit into EventGuildExit.
                if (method.GetAttributes().FirstOrDefault(mark => Is(mark.AttributeClass, "HearsAttribute")) is { } hears)
                    // Attributes that choose their events at run time can't be checked here.
                    _handlers.Enqueue((method, hears.AttributeClass!.Name != "HearsAttribute" ? ImmutableArray<string>.Empty
                        : hears
                            .ConstructorArguments.SelectMany(all => all.Values)
                            .Select(name => (string)name.Value!)
                            .ToImmutableArray(),
                    true
                )
            );
                else if (isNamed && !method.IsOverride)
                    _handlers.Enqueue((method, ImmutableArray.Create(method.Name.Substring("On".Length)), false));
            }
        }

        public void Check(CompilationAnalysisContext c)
        {
            // A use excuses a method found by its name, but not a marked one, which asks to be
            // wired.
            var byName = _handlers.Where(handler => handler.IsMarked || !_used.ContainsKey(handler.Method));
            foreach (var level in byName.ToLookup(handler => handler.Method.ContainingType, SymbolEqualityComparer.Default))
            {
                // Managers are judged by Messages.Fault alone, once per method; their event
                // sources play no part.
                var isManager = Is((INamedTypeSymbol)level.Key!, "CsManager");
                var heard = isManager ? [] : listeners.Of((INamedTypeSymbol)level.Key!);
                // A method marked with two events appears under both names, so Outdone sees all
                // rivals for each event.
                var methods = level
                    .SelectMany(handler => handler.Events.Select(name => (name, handler.Method)))
                    .ToLookup(handler => handler.name, handler => handler.Method);
                // Outdone is asked only if Fault has no objection. Each event name is judged
                // separately, so a method with two wrong names gets two reports.
                foreach (var (method, events, isMarked) in level)
                    foreach (
                        var why in isManager
                            ? [Messages.Fault(method)]
                            : events.Select(name => Fault(method, name, isMarked, heard) ?? Outdone(method, name, methods[name], heard))
                    )
                        if (why is not null) c.ReportDiagnostic(Diagnostic.Create(Dead, method.Locations[0], method.Name, why));
            }
        }

        /// <summary>
        /// Returns the first reason found, or null. An unmarked method in a class without known
        /// sources passes, since the loop has nothing to check.
        /// </summary>
        string? Fault(IMethodSymbol method, string name, bool isMarked, List<(INamedTypeSymbol Listener, List<ITypeSymbol> Sources)> heard)
        {
            if (isMarked && heard.Count == 0) return $"{method.ContainingType.Name} is not connected to any event source";
            // A handler may be inherited by classes with different sources. It must work for all
            // of them, so the first listener with a problem decides.
            foreach (var (listener, sources) in heard)
            {
                var told = sources
                    .Select(source => (Source: source, News: Events.Find(source, name)))
                    .Where(told => told.News is not null)
                    .ToList();
                // A method of this name may also raise an event of the view itself.
                if (told.Count == 0 && !isMarked && Events.Find(method.ContainingType, name) is not null) continue;
                if (told.Count == 0) return $"no event source of {listener.Name} has {name}{listeners.Hint(name, sources)}";
                if (method.IsStatic) return "it is static";
                // Only marked overrides get this far, as Collect drops the others.
                if (method.IsOverride && method.Name != "Draw") return "only the method that it overrides is checked for events";
                // One source with fitting parameters is enough. The message shows the parameters
                // of the first source that has the event.
                if (!told.Any(told => Events.Fits(method, told.News!))) return $"{name} passes ({Events.Given(told[0].News!)})";
                // Compares names of distinct manager classes, so the same manager listed twice is
                // no conflict.
                if (
                    told.Where(told => Is(told.Source, "CsManager")).Select(told => told.Source.Name).Distinct().ToList() is
                    { Count: > 1 } managers
                )
                    return $"{string.Join(" and ", managers)} have {name}, and the method can't tell them apart; listen to only one of them";
            }
            return null;
        }
    }

    /// <summary>
    /// A class handles an event with one method. A second one would never be called, unless another source has an event of that name with
    /// other parameters. Draw is called in addition.
    /// </summary>
    static string? Outdone(
        IMethodSymbol method,
        string name,
        IEnumerable<IMethodSymbol> methods,
        List<(INamedTypeSymbol Listener, List<ITypeSymbol> Sources)> heard
    )
    {
        var all = methods.Where(other => other.Name != "Draw").ToList();
        if (method.Name == "Draw" || all.Count < 2) return null;
        // Picks the method that each source's event would reach: first one that takes all
        // parameters, otherwise one that takes fewer. For an event with (int, string), a method
        // with both beats one with only the int, and the latter is reported unless another
        // source's event reaches it.
        var called = heard.SelectMany(by => by.Sources).Select(source => Events.Find(source, name)).OfType<IEventSymbol>()
            .Select(news =>
                all.Find(other => Events.TakesAll(other, news) && Events.Fits(other, news)) ?? all.Find(other => Events.Fits(other, news))
            )
            .OfType<IMethodSymbol>()
            .ToList();
        return called.Count == 0 || called.Contains(method, SymbolEqualityComparer.Default)
            ? null
            : $"{called[0].Name} handles {name} already";
    }

    /// <summary>
    /// Compares simple names along the base classes, the type itself included. Null gives false.
    /// </summary>
    internal static bool Is(ITypeSymbol? type, string root) => Events.Levels(type).Any(level => level.Name == root);
}
