using SampleWorld;

namespace Story;

/// <summary>One picture: the hero's level, where he enters the world, and what he does there until the picture is taken.</summary>
/// <param name="Quest">the quest of the story that is offered to him, or that he already has</param>
/// <param name="Do">words of the program's <c>--do</c></param>
sealed record Evening(int Level, string Title, int Land, Spot At, int Quest, bool IsUnderWay, string Do)
{
    public int Job { get; init; } = Ids.Job.Blade;
    public int Costume { get; init; }

    /// <summary>The name of its file.</summary>
    public string Name { get => field ?? $"{Level:00}"; init; }
}
