namespace Shots.Check;

/// <summary>Collects the faults of all checks.</summary>
sealed class Report(string home)
{
    readonly HashSet<string> _seen = [];

    /// <summary>The folder content/.</summary>
    public string Home => home;

    public List<string> Faults { get; } = [];

    /// <summary>Things that are worth knowing but are no faults.</summary>
    public List<string> Notes { get; } = [];

    /// <param name="place">File below content/ and row: "GUI/MainUI/PanelQuest.ui:14".</param>
    public void Add(string place, string message) => Add($"{place}  {message}");

    /// <param name="where">Where it was seen. If it is seen elsewhere too, it still counts as one fault.</param>
    public void Add(string place, string message, string where)
    {
        if (_seen.Add($"{place}  {message}")) Faults.Add($"{place}  {message}  ({where})");
    }

    public void Add(FormatException fault) => Add(fault.Message);

    /// <summary>Adds a message that begins with its place. Duplicates are ignored.</summary>
    public void Add(string message)
    {
        if (_seen.Add(message)) Faults.Add(message);
    }
}
