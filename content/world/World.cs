using System.Reflection;
using WebCommon;

namespace SampleWorld;

/// <summary>The game data of the sample world that the local server delivers.</summary>
public static class World
{
    public static WPDGameDatas Build()
    {
        var builder = new WorldBuilder();
        builder.Heroes();
        builder.Skills();
        builder.Items();
        builder.MainGear();
        builder.SubGear();
        builder.Mounts();
        builder.Monsters();
        builder.Places();
        builder.Npcs();
        foreach (var feature in Features)
            feature.Invoke(builder, BindingFlags.DoNotWrapExceptions, null, null, null);
        return builder.Finish();
    }

    static IEnumerable<MethodInfo> Features => typeof(WorldBuilder).GetMethods(BindingFlags.Instance | BindingFlags.NonPublic)
        .Where(method => method.IsDefined(typeof(FeatureAttribute))).OrderBy(method => method.Name, StringComparer.Ordinal);
}

/// <summary>
/// Writes the tables, one file per area. Attribute values, experience rewards and gold rewards have their amounts as ids, so a row simply
/// says 120.
/// </summary>
sealed partial class WorldBuilder
{
    readonly WPDGameDatas _data = Empty();
    readonly SortedSet<int> _values = [0];
    readonly SortedSet<long> _exp = [0], _gold = [0];
    readonly SortedDictionary<long, WPDItemReward> _items = [];

    /// <summary>A world without rows. The client's loader requires every table and every single record to be there.</summary>
    static WPDGameDatas Empty()
    {
        var data = new WPDGameDatas();
        foreach (var field in typeof(WPDGameDatas).GetFields())
            field.SetValue(data, field.FieldType.GetElementType() is { } row
                ? Array.CreateInstance(row, 0)
                : Activator.CreateInstance(field.FieldType));
        return data;
    }

    long Value(double amount)
    {
        var value = (int)Math.Round(amount);
        _values.Add(value);
        return value;
    }

    long Exp(long amount) { _exp.Add(amount); return amount; }
    long Gold(long amount) { _gold.Add(amount); return amount; }

    /// <summary>A reward of this many items. Those that aren't owned can be traded.</summary>
    long Reward(int itemId, int count, bool owned = true)
    {
        var id = itemId * 100_000L + count * 10 + (owned ? 1 : 0);
        _items[id] = new() { itemRewardId = id, itemId = itemId, itemCount = count, itemOwned = owned };
        return id;
    }

    public WPDGameDatas Finish()
    {
        _data.attrValues += [.. _values.Select(value => new WPDAttrValue { attrValueId = value, value = value })];
        _data.expRewards += [.. _exp.Select(value => new WPDExpReward { expRewardId = value, value = value })];
        _data.goldRewards += [.. _gold.Select(value => new WPDGoldReward { goldRewardId = value, value = value })];
        _data.itemRewards += [.. _items.Values];
        AnnounceOnce();
        return _data;
    }

    // Content that opens together in one menu is announced only once.
    void AnnounceOnce()
    {
        foreach (var content in _data.menuContents.Where(content => content.isDisplay)
            .GroupBy(content => (content.menuId, content.requiredHeroLevel, content.requiredMainQuestNo))
            .SelectMany(together => together.Skip(1))
    )
            content.isDisplay = false;
    }
}

/// <summary>A spot on the ground, and the direction in which one looks there (0 = north, 90 = east).</summary>
public readonly record struct Spot(float X, float Y, float Z, float Yaw = 0);

/// <summary>Tables only grow, so that no feature can throw away what another one has written: <c>_data.items += [...]</c>.</summary>
static class Rows
{
    extension<T>(T[])
    {
        public static T[] operator +(T[] held, T[] more) => [.. held, .. more];
    }
}

/// <summary>
/// A part of the world that needs no line in <see cref="World.Build"/>. Heroes, things, places and people exist before it runs; other
/// features may not.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class FeatureAttribute : Attribute;
