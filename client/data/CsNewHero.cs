using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Mrvn;

/// <summary>
/// What ends the lifetime of a value: the next login of any hero, a login of another hero or of another account, or the end of the program.
/// </summary>
public enum EnUntil { Login, OtherHero, OtherAccount, End }

/// <summary>
/// How long a field keeps its value. Without this attribute, it is until the next login in a manager, and forever anywhere else.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LastsAttribute(EnUntil enUntil) : Attribute
{
    public EnUntil Until => enUntil;
}

/// <summary>
/// A hero enters the game: the first one, another one, or the same one after a lost connection. Everything known about the previous hero is
/// forgotten here, before the managers receive the new one.
/// </summary>
public static class CsNewHero
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, (FieldInfo Field, EnUntil Until)[]> s_dicField = [];

    sealed class Last
    {
        public Guid HeroId;
        public string? UserId;
    }

    public static void Begin(Guid guidHeroId)
    {
        var (last, strUserId) = (App.Single<Last>(), CsConfiguration.Instance.User?.UserId);
        var enOver = last.UserId != strUserId ? EnUntil.OtherAccount : last.HeroId != guidHeroId ? EnUntil.OtherHero : EnUntil.Login;
        (last.HeroId, last.UserId) = (guidHeroId, strUserId);
        foreach (var single in App.Singles.ToArray())
            if (single is CsManager manager)
                manager.UnInit(enOver);
            else
                Forget(single, enOver, []);
    }

    /// <summary>The current values of all fields that may be forgotten.</summary>
    internal static object?[] Look(object thing) => [.. FieldsOf(thing).Select(known => known.Field.GetValue(thing))];

    /// <param name="first">the initial values of the fields; if empty, the fields are cleared</param>
    internal static void Forget(object thing, EnUntil enOver, object?[] first)
    {
        foreach (var (i, (field, enUntil)) in FieldsOf(thing).Index())
            if (enUntil <= enOver)
                Forget(thing, field, first.ElementAtOrDefault(i));
    }

    static void Forget(object thing, FieldInfo field, object? first)
    {
        if (!field.IsInitOnly)
            field.SetValue(thing, first);
        if (field.GetValue(thing) is IEnumerable many)
            many.GetType().GetMethod("Clear", Type.EmptyTypes)?.Invoke(many, null);
    }

    static (FieldInfo Field, EnUntil Until)[] FieldsOf(object thing) => s_dicField.GetOrAdd(thing.GetType(), static type =>
        [.. from field in AllFields(type) let enUntil = UntilOf(field) where enUntil < EnUntil.End select (field, enUntil)]);

    static EnUntil UntilOf(FieldInfo field) =>
        field.GetCustomAttribute<LastsAttribute>()?.Until
        ?? (field.DeclaringType!.IsSubclassOf(typeof(CsManager)) ? EnUntil.Login : EnUntil.End);

    // Event subscriptions are kept.
    static IEnumerable<FieldInfo> AllFields(Type? type) => type?.Assembly != typeof(CsNewHero).Assembly || type == typeof(CsManager) ? []
        : AllFields(type.BaseType).Concat(type.GetFields(Own).Where(field => type.GetEvent(field.Name, Own) == null));
}
