using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// Fills in the conditions and waiting times that all dungeons for several heroes share. Their rows have fields of the same names.
    /// Values that the row has already set are kept.
    /// </summary>
    static T ForCompany<T>(int level, T row) where T : class
    {
        (string Field, int Value)[] common =
        [
            (nameof(WPDSoulCoveter.requiredConditionType), FromLevel), (nameof(WPDSoulCoveter.requiredHeroLevel), level),
            (nameof(WPDSoulCoveter.enterMinMemberCount), 1), (nameof(WPDSoulCoveter.enterMaxMemberCount), Dungeons.CompanySize),
            (nameof(WPDSoulCoveter.matchingWaitingTime), Dungeons.SearchTime), (nameof(WPDSoulCoveter.enterWaitingTime), Dungeons.CallTime),
            (nameof(WPDSoulCoveter.startDelayTime), 5),
            (nameof(WPDSoulCoveter.exitDelayTime), 30),
            (nameof(WPDSoulCoveter.safeRevivalWaitingTime), 5),
        ];
        foreach (var (name, value) in common)
            if (typeof(T).GetField(name) is { } field && field.GetValue(row) is 0)
                field.SetValue(row, value);
        return row;
    }
}

/// <summary>What the dungeons for several heroes have in common.</summary>
static partial class Dungeons
{
    /// <summary>How many seconds a lone hero looks for others before entering alone.</summary>
    public const int SearchTime = 10, CallTime = 3;

    public const int CompanySize = 4;
}

/// <summary>The items that heroes win in dungeons, where no table has them.</summary>
public static partial class Prizes;
