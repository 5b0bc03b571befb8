namespace Mrvn;

/// <summary>
/// Fills whole numbers into texts for players as they look everywhere in the game: "2,000". A format in the text comes first, and numbers
/// that aren't amounts, such as years, must be passed as strings.
/// </summary>
sealed class GroupedNumbers : IFormatProvider, ICustomFormatter
{
    public static readonly GroupedNumbers Instance = new();

    public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : null;

    /// <summary>Null leaves the value to its own format.</summary>
    string ICustomFormatter.Format(string? strFormat, object? value, IFormatProvider? provider) =>
        string.IsNullOrEmpty(strFormat) && value is int or long ? $"{value:#,##0}" : null!;
}
