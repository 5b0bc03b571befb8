namespace Mrvn;

/// <summary>What somebody says outside of quests, and may have to offer: a journey, a blessing, several quests.</summary>
public sealed record CsNpcTalk(int NpcId, string Name, string Words, params IReadOnlyList<CsNpcChoice> Choices);

/// <param name="Choose">False when the talk goes on.</param>
public sealed record CsNpcChoice(string Caption, Func<bool> Choose)
{
    /// <summary>How it stands now, for what may have to wait: its caption, and whether it can be chosen.</summary>
    public Func<(string Caption, bool IsOpen)>? Now { get; init; }

    /// <summary>What it costs is there. A price that isn't turns red.</summary>
    public Func<bool>? IsPaid { get; init; }

    /// <summary>One that always ends the talk.</summary>
    public CsNpcChoice(string strCaption, Action choose) : this(strCaption, () => { choose(); return true; }) { }
}
