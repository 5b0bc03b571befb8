namespace Mrvn;

/// <summary>What an NPC says outside quests, with the choices on offer: a journey, a blessing, several quests.</summary>
public sealed record CsNpcTalk(int NpcId, string Name, string Words, params IReadOnlyList<CsNpcChoice> Choices)
{
    /// <summary>Set if the choices are a step of a quest: a hero who plays it automatically stops if the player declines.</summary>
    public CsQuestKind? Kind { get; init; }
}

/// <param name="Choose">Returns false if the conversation continues.</param>
public sealed record CsNpcChoice(string Caption, Func<bool> Choose)
{
    /// <summary>The current caption and whether it can be chosen, for choices that may have to wait.</summary>
    public Func<(string Caption, bool IsOpen)>? Now { get; init; }

    /// <summary>Whether the hero can afford it. The price turns red if not.</summary>
    public Func<bool>? IsPaid { get; init; }

    /// <summary>A choice that always ends the conversation.</summary>
    public CsNpcChoice(string strCaption, Action choose) : this(strCaption, () => { choose(); return true; }) { }
}
