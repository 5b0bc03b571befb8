using SampleWorld;

namespace Story;

/// <summary>One picture: how far the hero is, where he comes into the world, and what he does there until it is taken.</summary>
/// <param name="Quest">of the story: offered to him, or already his</param>
/// <param name="Do">words of the program's <c>--do</c></param>
sealed record Evening(int Level, string Title, int Land, Spot At, int Quest, bool IsUnderWay, string Do)
{
    public int Job { get; init; } = Ids.Job.Blade;
    public int Costume { get; init; }

    /// <summary>The quest is done but for the thanks.</summary>
    public bool IsDone { get; init; }

    /// <summary>Of its file.</summary>
    public string Name { get => field ?? $"{Level:00}"; init; }
}
