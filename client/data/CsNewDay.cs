using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Mrvn;

/// <summary>
/// State that belongs to a single day: at midnight, counts become 0, lists are emptied, and dates are set to the new day.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DailyAttribute : Attribute;

/// <summary>The same for a week. Weeks start on Monday.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WeeklyAttribute : Attribute;

/// <summary>
/// Midnight. Fields of the hero, the records and the managers that count by the day are marked where they are declared; anything that has
/// more to do implements <c>NewDay</c>.
/// </summary>
public static class CsNewDay
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, FieldInfo[]> s_dicField = [];

    public static void Begin(DateTime dtDate)
    {
        Renew(CsGameData.Instance, dtDate); // includes the dungeons and the hero
        CsGameData.Instance.MyHeroInfo?.NewDay(dtDate);
        foreach (var manager in App.Singles.OfType<CsManager>().ToArray())
        {
            Renew(manager, dtDate);
            manager.NewDay(dtDate);
        }
    }

    /// <summary>Resets the marked fields of an object, and those of the records it contains.</summary>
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
            field.SetValue(thing, field.FieldType == typeof(DateTime) ? dtDate : null); // null sets a number to 0
    }

    static FieldInfo[] FieldsOf(Type type) =>
        [.. AllFields(type).Where(field => IsMarked(field) || AllFields(RecordOf(field.FieldType)).Any(IsMarked))];

    static Type? RecordOf(Type type) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : type;

    static IEnumerable<FieldInfo> AllFields(Type? type) =>
        type?.Assembly == typeof(CsNewDay).Assembly ? AllFields(type.BaseType).Concat(type.GetFields(Own)) : [];

    static bool IsMarked(FieldInfo field) => field.IsDefined(typeof(DailyAttribute)) || field.IsDefined(typeof(WeeklyAttribute));
}
