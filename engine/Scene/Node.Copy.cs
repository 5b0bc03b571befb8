using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

public sealed partial class Node
{
    /// <summary>
    /// Copies the node and everything below it in its current state: positions, texts, pictures and switches. Listeners are not copied.
    /// Components start afresh; our own classes keep their public fields and those set by the template. References to nodes and components
    /// inside the tree point to the copies. Hooks run as with <see cref="Template.Create"/>.
    /// </summary>
    public Node Copy(Node? parent, string? name = null)
    {
        if (Gone) throw new InvalidOperationException($"{this} was destroyed");
        if (parent is { Gone: true }) throw new InvalidOperationException($"{parent} was destroyed");
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(copies);
        copy.Name = name ?? Name + "(Clone)";
        (copy.Origin, copy._pathOfOrigin) = Template();
        foreach (var (from, to) in copies)
            if (to is Component component)
                component.CopyFrom((Component)from, own => own is not null && copies.TryGetValue(own, out var inner) ? inner : own);
        copy.Link(parent);
        foreach (var toggle in copy.FindAll<Toggle>()) toggle.Join();
        copy.Refresh();
        return copy;
    }

    Node CopyTree(Dictionary<object, object> copies)
    {
        var copy = new Node(App, _name)
        {
            Source = Source,
            Tag = Tag,
            Layer = Layer,
            _active = _active,
            _position = _position,
            _rotation = _rotation,
            _scale = _scale,
        };
        copies[this] = copy;
        if (_rect is not null)
        {
            copies[_rect] = copy.MakeUi();
            copy._rect!.CopyFrom(_rect);
        }
        foreach (var component in _components)
            if (!component.Gone) copies[component] = copy.Add((Component)Activator.CreateInstance(component.GetType())!);
        foreach (var child in _inner)
            if (!child._dying) copy.Adopt(child.CopyTree(copies));
        return copy;
    }
}

public abstract partial class Component
{
    /// <summary>Fields that the template has set, so that copies get them too.</summary>
    internal HashSet<string>? Authored;

    /// <summary>
    /// Takes over the settings of another component. <paramref name="own"/> maps objects of the copied tree to their copies.
    /// </summary>
    internal virtual void CopyFrom(Component source, Func<object?, object?> own)
    {
        Enabled = source.Enabled;
        Authored = source.Authored;
        foreach (var property in Settings.Of(GetType()).Properties) property.SetValue(this, own(property.GetValue(source)));
        foreach (var field in Settings.Of(GetType()).Fields)
            if (field.IsPublic || Authored?.Contains(field.Name) == true) field.SetValue(this, own(field.GetValue(source)));
    }

    // The engine's classes are copied by their properties, those of the game by their fields, because game properties may have side
    // effects.
    sealed record Settings(PropertyInfo[] Properties, FieldInfo[] Fields)
    {
        static readonly ConcurrentDictionary<Type, Settings> s_known = [];

        public static Settings Of(Type type) => s_known.GetOrAdd(type, static t => t.Assembly == typeof(Component).Assembly
            ? new(
                t.GetProperties()
                    .Where(p =>
                        p.SetMethod is { IsPublic: true }
                        && p.GetMethod is not null
                        && p.GetIndexParameters() is []
                        && p.Name != nameof(Enabled)
                    )
                    .ToArray(),
                []
            )
            : new([], FieldsOf(t).ToArray()));

        static IEnumerable<FieldInfo> FieldsOf(Type? type)
        {
            for (; type is not null && type != typeof(Component); type = type.BaseType)
                foreach (
                    var field in type.GetFields(
                        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                    )
                )
                    if (!field.IsInitOnly && !typeof(Delegate).IsAssignableFrom(field.FieldType)) yield return field;
        }
    }
}
