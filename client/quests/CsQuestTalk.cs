namespace Mrvn;

/// <summary>A conversation that ends with the player's answer.</summary>
/// <param name="Accept">What happens when the player agrees.</param>
public sealed record CsQuestTalk(IReadOnlyList<StDialog> Lines, CsQuestRewards Rewards, Action Accept)
{
    public required string Title { get; init; }

    /// <summary>The kind of quest that it is about. A player who declines stops playing this kind automatically.</summary>
    public CsQuestKind? Kind { get; init; }

    /// <summary>The quest is being completed, so the player can't decline.</summary>
    public bool Done { get; init; }
}
