/*
 * Warns about calls in the arguments of a conditional delegate call, such as an event raised with
 * ?.Invoke, if the called method seems to change something. The callback looks at each conditional
 * access, and Changes judges the called methods from their syntax alone, following calls within
 * the same class down to Depth.
 */
using System.Collections.Immutable;
using System.Linq;
using System.Threading;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Engine.Analyzers;

/// <summary>
/// <c>Told?.Invoke(Take(gift))</c> takes the gift only if the event has a listener, because C# doesn't evaluate the arguments otherwise. So
/// the arguments of an event must have no side effects.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LostWork : DiagnosticAnalyzer
{
    /// <summary>How far calls within calls are followed.</summary>
    const int Depth = 3;

    static readonly DiagnosticDescriptor Lost = new("ENG006", "Side effect that is skipped without a listener",
        "\"{0}\" changes something, but only runs if the event has a listener; call it first", "Engine", DiagnosticSeverity.Error, true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Lost);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterOperationAction(c =>
        {
            // Other uses of ?. are ignored, as is a delegate called without it, whose arguments
            // are evaluated anyway.
            if (
                ((IConditionalAccessOperation)c.Operation).WhenNotNull
                is not IInvocationOperation { TargetMethod.MethodKind: MethodKind.DelegateInvoke } raised
            )
                return;
            // Nested calls are searched too, but one report per raised event is enough.
            foreach (
                var call in raised
                    .Arguments.SelectMany(argument => argument.Descendants())
                    .OfType<IInvocationOperation>()
                    .Where(call => Changes(call.TargetMethod, Depth, c.CancellationToken))
                    .Take(1)
            )
                c.ReportDiagnostic(Diagnostic.Create(Lost, call.Syntax.GetLocation(), call.TargetMethod.Name));
        }, OperationKind.ConditionalAccess);

        // Any expression statement or assignment in the declaration counts as a change, even a
        // plain call whose result is dropped. Methods without source have no declaration to search
        // and count as harmless. Calls written as a bare name are looked up in the class, and one
        // changing overload suffices. The depth also ends recursion: it runs from 3 to 0, so at
        // most four methods deep.
        static bool Changes(IMethodSymbol method, int depth, CancellationToken stop) =>
            method
                .DeclaringSyntaxReferences.Select(place => place.GetSyntax(stop))
                .Any(body =>
            body.DescendantNodes().Any(node => node is ExpressionStatementSyntax or AssignmentExpressionSyntax)
            || depth > 0
                && body.DescendantNodes()
                    .OfType<InvocationExpressionSyntax>()
                    .Select(call => call.Expression)
                    .OfType<IdentifierNameSyntax>()
                .SelectMany(name => method.ContainingType.GetMembers(name.Identifier.Text))
                .OfType<IMethodSymbol>()
                .Any(next => Changes(next, depth - 1, stop))
    );
    }
}
