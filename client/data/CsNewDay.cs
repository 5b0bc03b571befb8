using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Mrvn;

/// <summary>Belongs to one day: at midnight a count is 0, a list empty, and a date the new one.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DailyAttribute : Attribute;

/// <summary>The same for a week. Weeks begin on Monday.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WeeklyAttribute : Attribute;

/// <summary>
/// Midnight. What the hero, the records and the managers count by the day is marked where it is declared; whoever has more to
/// do than that has a method <c>NewDay</c>.
/// </summary>
public static class CsNewDay
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, FieldInfo[]> s_dicField = [];

    public static void Begin(DateTime dtDate)
    {
        Renew(CsGameData.Instance, dtDate);         // with the dungeons and the hero
        CsGameData.Instance.MyHeroInfo?.NewDay(dtDate);
        foreach (var manager in App.Singles.OfType<CsManager>().ToArray())
        {
            Renew(manager, dtDate);
            manager.NewDay(dtDate);
        }
    }

    /// <summary>The marked fields of a thing, and those of the records that it holds.</summary>
    static void Renew(object thing, DateTime dtDate)
    {
        foreach (var field in s_dicField.GetOrAdd(thing.GetType(), FieldsOf))
            if (!IsMarked(field))
                RenewRecords(field.GetValue(thing), dtDate);
            else if (field.IsDefined(typeof(DailyAttribute)) || dtDate.DayOfWeek == DayOfWeek.Monday)
                Renew(thing, field, dtDate);
    }

    static void RenewRecords(object? value, DateTime dtDate)
    {
        foreach (var record in value is IEnumerable list ? list.OfType<object>() : value is null ? [] : [value])
            Renew(record, dtDate);
    }

    static void Renew(object thing, FieldInfo field, DateTime dtDate)
    {
        if (field.GetValue(thing) is IList list)
            list.Clear();
        else
            field.SetValue(thing, field.FieldType == typeof(DateTime) ? dtDate : null);     // null is a number's 0
    }

    static FieldInfo[] FieldsOf(Type type) => [.. AllFields(type).Where(field => IsMarked(field) || AllFields(RecordOf(field.FieldType)).Any(IsMarked))];

    static Type? RecordOf(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : type;

    static IEnumerable<FieldInfo> AllFields(Type? type) =>
        type?.Assembly == typeof(CsNewDay).Assembly ? AllFields(type.BaseType).Concat(type.GetFields(Own)) : [];

    static bool IsMarked(FieldInfo field) => field.IsDefined(typeof(DailyAttribute)) || field.IsDefined(typeof(WeeklyAttribute));
}
