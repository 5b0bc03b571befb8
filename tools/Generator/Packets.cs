/*
 * Writes the C# text of a partial class that copies a protocol packet into a record of the
 * player's state. Record first goes through the fields the class declares; Source finds the packet
 * value for each and notes its name in a shared set. Plain packet fields outside that set then get
 * read-only members of their own. Both passes fill a list of members and a list of constructor
 * assignments, joined at the end.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Generator;

/// <summary>
/// The regular half of a record of the player's state, built from a record of the game protocol. A field that the class declares gets its
/// value by name; the packet's plain values that it doesn't declare are kept read-only.
/// </summary>
static class Packets
{
    public static Half Record(INamedTypeSymbol type, SyntaxNode declaration, AttributeData mark)
    {
        var packet = (INamedTypeSymbol)mark.AttributeClass!.TypeArguments[0];
        var used = new HashSet<string>(
            Records.Option(mark, "Without") is { IsNull: false } without ? without.Values.Select(field => (string)field.Value!) : []
        );
        var members = new List<string>();
        var values = new List<string>();

        foreach (var field in Records.Fields(type))
        {
            var isDeadline = Records.Has(field, "DeadlineAttribute");
            // An As attribute that gives null leaves the field without a property.
            if ((Records.Argument(field, "AsAttribute", out var given) ? given : Records.PropertyName(field)) is { } name)
                AddProperty(field.Type, name, field.Name, field.IsReadOnly, isDeadline);
            // A field without a match in the packet gets no assignment here and is left to Init.
            if (Source(field, packet, used) is { } value)
                values.Add($"{field.Name} = {(isDeadline ? "Time.Real + " : "")}{value};");
        }
        // Has to follow the loop above, because only then does the set hold the packet fields that
        // declared fields have read.
        foreach (
            var field in Records.Option(mark, "OnlyDeclared").Value is true
                ? []
                : Records.Fields(packet).Where(field => IsPlain(field.Type) && !used.Contains(field.Name))
        )
        {
            var name = field.Name.Capital();
            var member = "m_" + Records.Mark(field.Type) + name;
            members.Add($"readonly {Records.Name(field.Type)} {member};");
            AddProperty(field.Type, name, member, isReadOnly: true, isDeadline: false);
            values.Add($"{member} = packet.{field.Name};");
        }

        var packetName = packet.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);
        // The constructor of a base may itself be generated and so be absent from these symbols,
        // which is why the attribute counts as well as a declared constructor with parameters.
        var toBase =
            IsPacket(type.BaseType!) || type.BaseType!.InstanceConstructors.Any(constructor => constructor.Parameters.Length > 0)
                ? " : base(packet)"
                : "";
        members.Add($"partial void Init({packetName} packet);");
        // Init comes last, so it sees the assigned fields; the compiler drops the call if the
        // class doesn't implement it.
        members.Add($"public {type.Name}({packetName} packet){toBase}\n    {{\n{values.Append("Init(packet);").Statements()}\n    }}");
        return Half.Of(type, declaration, $$"""
            partial class {{type.Name}}
            {
            {{string.Join("\n", members.Select(member => "    " + member))}}
            }

            """);

        // A property that the class itself defines is left alone.
        void AddProperty(ITypeSymbol propertyType, string name, string field, bool isReadOnly, bool isDeadline)
        {
            if (type.GetMembers(name).IsEmpty)
                members.Add(Records.Property(propertyType, name, field, isReadOnly, isDeadline));
        }
    }

    /// <summary>The packet's value for a field: m_csNationSender is the nation of senderNationId, a list has a record for each element.</summary>
    static string? Source(IFieldSymbol field, INamedTypeSymbol packet, HashSet<string> used)
    {
        var isRecord = Records.IsRecord(field.Type);
        if (!Records.Argument(field, "FromAttribute", out var from))
        {
            var (table, role) = isRecord ? Records.Role(field) : default;
            // For m_csNationSender the role Sender and the table Nation make SenderNationId, which
            // matches senderNationId because case is ignored.
            from = isRecord ? role + table + "Id" : Records.PropertyName(field);
        }
        if (Records.Fields(packet).FirstOrDefault(other => other.Name.Equals(from, StringComparison.OrdinalIgnoreCase)) is not { } source)
            return null;
        used.Add(source.Name);
        var value = "packet." + source.Name;
        if (field.Type is INamedTypeSymbol { Name: "List" } list)
            return Records.IsRecord(list.TypeArguments[0])
                ? $"[.. ({value} ?? []).Select(one => new {Records.Name(list.TypeArguments[0])}(one))]"
                : $"[.. {value} ?? []]";
        if (field.Type.Name == "Vector3")
            return $"Net.CsMrvnSession.Translate({value})";
        if (!isRecord)
            return value;
        // A plain source is an id, looked up by the type's name without its first two letters, so
        // CsNation calls GetNation; any other source is wrapped in a new record, or stays null.
        return IsPlain(source.Type)
            ? $"CsGameData.Instance.Get{field.Type.Name.Substring(2)}({value})"
            : $"{value} == null ? null : new({value})";
    }

    static bool IsPacket(INamedTypeSymbol type) => type.GetAttributes().Any(mark => mark.AttributeClass!.Name == "PacketAttribute");

    /// <summary>
    /// Arrays, enums and other packets have no special type, so they reach the record only through
    /// a declared field.
    /// </summary>
    static bool IsPlain(ITypeSymbol type) => type.SpecialType != SpecialType.None || type.Name is "Guid" or "DateTimeOffset";
}
