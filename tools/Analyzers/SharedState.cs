using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Analyzers;

/// <summary>
/// Several clients and servers may live in one process, and pages are also opened on another thread: static state that changes would be
/// shared by all of them.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class SharedState : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor Shared = new("ENG009", "Static state",
        "\"{0}\" would be shared by all clients and servers of the process; keep it in a manager, in App.Single or in a feature's state",
        "Engine",
        DiagnosticSeverity.Error,
        true
    );

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Shared);

    public override void Initialize(AnalysisContext context)
    {
        context.EnableConcurrentExecution();
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.RegisterSymbolAction(c =>
        {
            foreach (var member in ((INamedTypeSymbol)c.Symbol).GetMembers().Where(Changes))
                if (((member as IFieldSymbol)?.AssociatedSymbol ?? member) is var named)
                    c.ReportDiagnostic(Diagnostic.Create(Shared, named.Locations[0], named.Name));
        }, SymbolKind.NamedType);
    }

    /// <summary>The fields behind properties are members, too; those behind events aren't.</summary>
    static bool Changes(ISymbol member) =>
        member is IFieldSymbol { IsStatic: true, IsConst: false } field && (!field.IsReadOnly || IsToBeFilled(field))
        || member is IEventSymbol { IsStatic: true, AddMethod.IsImplicitlyDeclared: true };

    /// <summary>
    /// A collection that is empty at first is there to be filled. Data that is the same for everybody, such as facts about types, may be
    /// cached in a concurrent collection.
    /// </summary>
    static bool IsToBeFilled(IFieldSymbol field) =>
        field.Type.ContainingNamespace?.ToString() == "System.Collections.Generic"
        && field
            .DeclaringSyntaxReferences.Select(declared => declared.GetSyntax())
            .OfType<VariableDeclaratorSyntax>()
            .Any(declared =>
                declared.Initializer?.Value
            is CollectionExpressionSyntax { Elements.Count: 0 }
                or BaseObjectCreationExpressionSyntax { Initializer: null, ArgumentList: null or { Arguments.Count: 0 } }
    );
}
