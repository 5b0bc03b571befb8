using System.IO;
using Microsoft.CodeAnalysis;

namespace Generator;

/// <summary>
/// The generated half of one class. It holds texts only, no symbols, so that the compiler can keep it
/// between two builds and skip everything that did not change.
/// </summary>
public record struct Half(string File, string Namespace, string Text)
{
    public static Half Of(INamedTypeSymbol type, SyntaxNode declaration, string text) =>
        new(Path.GetFileNameWithoutExtension(declaration.SyntaxTree.FilePath), type.ContainingNamespace.ToDisplayString(), text);
}
