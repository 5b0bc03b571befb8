/*
 * Reports calls of the CopyTo extension in Bodies whose two records share no public instance
 * field. For each such call, Known finds the class of both arguments as far as the compiler can
 * tell, and Fields lists what these classes and their bases declare. The callback keeps no state
 * between calls, which allows it to run concurrently.
 */
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Analyzers;

/// <summary>
/// <c>looks.CopyTo(login)</c> copies the fields that both records have, by name and type. If they have none in common, it would silently
/// copy nothing.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class CopiedFields : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor Nothing = new("ENG008", "Copy between records without a common field",
        "Nothing is copied: {0} and {1} have no field in common", "Engine", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Nothing);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterOperationAction(c =>
        {
            var call = (IInvocationOperation)c.Operation;
            if (call.TargetMethod is not { Name: "CopyTo", IsExtensionMethod: true, Arity: 1, ContainingType.Name: "Bodies" }) return;
            // An implicit conversion to a base class or interface is looked through, so the
            // argument's own class counts. If either class stays unknown, nothing is reported.
            var (from, to) = (Known(call.Arguments[0].Value), Known(call.Arguments[1].Value));
            // One pair with the same name and type is enough to stay silent. An int Level and a
            // long Level are no pair.
            if (
                from is not null
                && to is not null
                && !Fields(from)
                    .Any(field =>
                        Fields(to)
                            .Any(other => other.Name == field.Name && SymbolEqualityComparer.Default.Equals(other.Type, field.Type))
                    )
            )
                c.ReportDiagnostic(Diagnostic.Create(Nothing, call.Syntax.GetLocation(), from.Name, to.Name));
        }, OperationKind.Invocation);
    }

    /// <summary>Null if the record's type is only known at run time.</summary>
    static ITypeSymbol? Known(IOperation value) =>
        value is IConversionOperation { IsImplicit: true } wider ? Known(wider.Operand)
        : value.Type is { SpecialType: SpecialType.None, IsAbstract: false, TypeKind: TypeKind.Class } type ? type : null;

    /// <summary>
    /// GetMembers returns only what a class declares itself, so the bases are walked as well;
    /// otherwise records that share just inherited fields would be reported.
    /// </summary>
    static IEnumerable<IFieldSymbol> Fields(ITypeSymbol record) =>
        Events
            .Levels(record)
            .SelectMany(level => level.GetMembers())
            .OfType<IFieldSymbol>()
            .Where(field => field is { IsStatic: false, DeclaredAccessibility: Accessibility.Public });
}
