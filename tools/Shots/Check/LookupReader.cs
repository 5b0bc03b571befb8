/*
 * Reads class names, base classes, lookups and words out of an assembly's metadata and
 * instructions. Lookups and Words go through the type definitions and hand a method's body to Read
 * or Texts, which step through it with Next; Next relies on Operand to land on the following
 * instruction. Tokens found on the way become names through Called, NameOf and Names. Lookups and
 * Words are lazy and read from the open file, so enumerate their results before Dispose.
 */
using System.Collections.Immutable;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Shots.Check;

/// <summary>A node that a class looks up below its own: <c>Get&lt;Label&gt;("TextTitle")</c>.</summary>
sealed record Wanted(string Class, string Path, string Kind);

/// <summary>
/// Finds out from compiled code, without running it, what each component looks up in its template: calls of Get with a fixed path on the
/// component itself or its node.
/// </summary>
sealed class LookupReader : IDisposable
{
    /// <summary>
    /// Instructions by their number, for Next. Value is a signed short, so a two-byte code such as
    /// ceq, 0xFE01, would be -511; the cast to ushort makes it 65025, the key that Next composes.
    /// </summary>
    static readonly Dictionary<int, OpCode> OpCodes = typeof(OpCodes)
        .GetFields()
        .Select(f => (OpCode)f.GetValue(null)!)
        .ToDictionary(o => (int)(ushort)o.Value);

    readonly PEReader _file;
    /// <summary>
    /// Reads from the memory of _file, so it is valid only until that is disposed.
    /// </summary>
    readonly MetadataReader _data;

    public LookupReader(string assembly)
    {
        _file = new(File.OpenRead(assembly));
        _data = _file.GetMetadataReader();
    }

    /// <summary>
    /// Also closes the stream, which PEReader owns from its constructor on.
    /// </summary>
    public void Dispose() => _file.Dispose();

    /// <summary>Every class with its base class.</summary>
    public Dictionary<string, string> Bases() =>
        _data
            .TypeDefinitions.Select(_data.GetTypeDefinition)
            .DistinctBy(t => _data.GetString(t.Name))
            .ToDictionary(t => _data.GetString(t.Name), t => NameOf(t.BaseType));

    /// <summary>
    /// Abstract and external methods have address 0 and no body to read. Static methods are left
    /// out because their argument 0 is a parameter and not the component, which Read takes it for.
    /// </summary>
    public IEnumerable<Wanted> Lookups() =>
        from handle in _data.TypeDefinitions
        let type = _data.GetTypeDefinition(handle)
        let owner = Outermost(type)
        from method in type.GetMethods().Select(_data.GetMethodDefinition)
        where method.RelativeVirtualAddress != 0 && !method.Attributes.HasFlag(System.Reflection.MethodAttributes.Static)
        from found in Read(_file.GetMethodBody(method.RelativeVirtualAddress).GetILReader())
        select new Wanted(owner, found.Path, found.Kind);

    /// <summary>The words in each class: the names of its methods, and the strings in them.</summary>
    public IEnumerable<(string Class, string Word)> Words() =>
        from handle in _data.TypeDefinitions
        let type = _data.GetTypeDefinition(handle)
        let owner = Outermost(type)
        from method in type.GetMethods().Select(_data.GetMethodDefinition)
        from word in method.RelativeVirtualAddress == 0
            ? []
            : Texts(_file.GetMethodBody(method.RelativeVirtualAddress).GetILReader()).Append(_data.GetString(method.Name))
        select (owner, word);

    /// <summary>The classes that are requested by their type: with Add, Get, Create and the like.</summary>
    public HashSet<string> Asked() => [.. Enumerable.Range(1, _data.GetTableRowCount(TableIndex.MethodSpec))
        .SelectMany(row =>
            _data.GetMethodSpecification(MetadataTokens.MethodSpecificationHandle(row)).DecodeSignature(new Names(this), null)
        ),
];

    // Routines and callbacks are compiled into classes of their own inside the component.
    string Outermost(TypeDefinition type)
    {
        while (!type.GetDeclaringType().IsNil) type = _data.GetTypeDefinition(type.GetDeclaringType());
        return _data.GetString(type.Name);
    }

    /// <summary>
    /// Follows what was loaded last instead of simulating the stack. Get&lt;Label&gt;("TextTitle")
    /// on the component is ldarg.0, ldstr, call: own becomes true, path becomes the text, and the
    /// call adds ("TextTitle", "Label"). With Node.Get, the call of get_Node comes before the text
    /// and keeps own true. Any other instruction in between clears both, so a path that is computed
    /// or kept in a variable isn't found.
    /// </summary>
    IEnumerable<(string Path, string Kind)> Read(BlobReader code)
    {
        var found = new List<(string, string)>();
        // "own" means that the component or its node was loaded last; "path" is the text loaded
        // after that, or null.
        var (path, own) = ((string?)null, false);
        while (code.RemainingBytes > 0)
        {
            var (op, operand) = Next(ref code);
            if (op == System.Reflection.Emit.OpCodes.Ldarg_0) own = true;
            else if (op == System.Reflection.Emit.OpCodes.Ldstr) path = own ? Text(operand) : null;
            else if (op.FlowControl == FlowControl.Call)
            {
                // Constructor calls and indirect calls get here too, since their flow is also
                // Call. Called gives them no name that counts, and so they end the pattern.
                var (name, kind) = Called(MetadataTokens.EntityHandle(operand));
                if (name == "Get" && path is { Length: > 0 }) found.Add((path, kind));
                (path, own) = (null, own && name == "get_Node");
            }
            // "this" of a routine or callback is one field away.
            else if (op != System.Reflection.Emit.OpCodes.Ldfld || !FieldIsThis(operand)) (path, own) = (null, false);
        }
        return found;
    }

    List<string> Texts(BlobReader code)
    {
        var found = new List<string>();
        while (code.RemainingBytes > 0)
            if (Next(ref code) is var (op, operand) && op == System.Reflection.Emit.OpCodes.Ldstr) found.Add(Text(operand));
        return found;
    }

    /// <summary>
    /// A token has its table in the highest byte and the offset in the other three: 0x70000001 is
    /// the text at offset 1. The handle takes the offset alone.
    /// </summary>
    string Text(int token) => _data.GetUserString(MetadataTokens.UserStringHandle(token & 0xFFFFFF));

    /// <summary>
    /// Takes one instruction and moves the reader past its operand, hence "ref". With a wrong
    /// operand length, the next call would take operand bytes for an instruction.
    /// </summary>
    static (OpCode Op, int Operand) Next(ref BlobReader code)
    {
        var first = code.ReadByte();
        // 0xFE announces a two-byte code: FE 01 is looked up as 0xFE01. A code that isn't in the
        // table throws.
        var op = OpCodes[first == 0xFE ? 0xFE00 | code.ReadByte() : first];
        return (op, Operand(ref code, op));
    }

    /// <summary>
    /// The value matters for tokens, which Read and Texts use. For the other kinds, what counts is
    /// that the right number of bytes is consumed.
    /// </summary>
    static int Operand(ref BlobReader code, OpCode op)
    {
        switch (op.OperandType)
        {
            case OperandType.InlineNone: return 0;
            case OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar: return code.ReadByte();
            case OperandType.InlineVar: return code.ReadUInt16();
            // Eight bytes must be consumed; the cast cuts the value, which no caller uses.
            case OperandType.InlineI8 or OperandType.InlineR: return (int)code.ReadInt64();
            case OperandType.InlineSwitch:
                // A switch has a count and then as many targets of four bytes: with 3 targets, 4 +
                // 12 bytes are passed.
                var count = code.ReadInt32();
                code.Offset += 4 * count;
                return count;
            // Tokens, long branches, 32-bit integers and short floats all take four bytes.
            default: return code.ReadInt32();
        }
    }

    /// <summary>
    /// Accepts a field defined in this assembly whose name ends like that of a captured "this".
    /// Read then leaves own as it is, so a lookup inside a routine still counts for the component.
    /// </summary>
    bool FieldIsThis(int token) =>
        MetadataTokens.EntityHandle(token) is { Kind: HandleKind.FieldDefinition } field
        && _data.GetString(_data.GetFieldDefinition((FieldDefinitionHandle)field).Name).EndsWith("__this");

    // The name of a method, and the class that it was called for.
    (string Name, string Kind) Called(EntityHandle method)
    {
        // A generic call wraps the method proper. The name comes from there, with the same test of
        // its class, and the kind is the first type argument: Get<Label> gives ("Get", "Label").
        if (method.Kind == HandleKind.MethodSpecification)
        {
            var given = _data.GetMethodSpecification((MethodSpecificationHandle)method);
            return (Called(given.Method).Name, given.DecodeSignature(new Names(this), null).FirstOrDefault() ?? "");
        }
        // Component and Node are expected in another assembly, where methods are reached by member
        // references. A method defined in this assembly gets an empty name, even if it is called
        // Get.
        if (method.Kind != HandleKind.MemberReference) return ("", "");
        var member = _data.GetMemberReference((MemberReferenceHandle)method);
        return NameOf(member.Parent) is "Component" or "Node" ? (_data.GetString(member.Name), "Node") : ("", "");
    }

    /// <summary>
    /// Gives the name without its namespace. It is empty if there is no type, as for the base of an
    /// interface, and for a constructed type such as a generic base class.
    /// </summary>
    string NameOf(EntityHandle type) => type.IsNil ? "" : type.Kind switch
    {
        HandleKind.TypeDefinition => _data.GetString(_data.GetTypeDefinition((TypeDefinitionHandle)type).Name),
        HandleKind.TypeReference => _data.GetString(_data.GetTypeReference((TypeReferenceHandle)type).Name),
        _ => "",
    };

    // Type arguments as plain names.
    sealed class Names(LookupReader reader) : ISignatureTypeProvider<string, object?>
    {
        public string GetTypeFromDefinition(MetadataReader r, TypeDefinitionHandle handle, byte raw) => reader.NameOf(handle);
        public string GetTypeFromReference(MetadataReader r, TypeReferenceHandle handle, byte raw) => reader.NameOf(handle);
        public string GetTypeFromSpecification(MetadataReader r, object? context, TypeSpecificationHandle handle, byte raw) => "";
        /// <summary>
        /// Arrays, references and pointers count as their element, so Label[] is given as "Label".
        /// </summary>
        public string GetSZArrayType(string element) => element;
        public string GetArrayType(string element, ArrayShape shape) => element;
        public string GetByReferenceType(string element) => element;
        public string GetPointerType(string element) => element;
        public string GetPinnedType(string element) => element;
        public string GetModifiedType(string modifier, string type, bool required) => type;
        public string GetFunctionPointerType(MethodSignature<string> signature) => "";
        /// <summary>
        /// The arguments are dropped; what remains is the name of the generic type itself.
        /// </summary>
        public string GetGenericInstantiation(string generic, ImmutableArray<string> arguments) => generic;
        public string GetGenericMethodParameter(object? context, int index) => "";
        public string GetGenericTypeParameter(object? context, int index) => "";
        /// <summary>
        /// Primitive types, including string, have no name here, like type parameters and function
        /// pointers.
        /// </summary>
        public string GetPrimitiveType(PrimitiveTypeCode code) => "";
    }
}
