namespace Mrvn;

// Dungeons for several heroes: a hero who wants to enter searches for companions, and is called in when the group is complete.
public abstract partial class CsDungeonKind
{
    public bool IsForSeveral => Row is IDungeonForSeveral;

    /// <inheritdoc cref="CsDungeonManager.MatchingOf"/>
    public (EnDungeonMatchingState State, float EndsAt) Matching => Manager.MatchingOf((EnDungeonPlay)Dungeon);

    public bool IsMatching => Matching.State != EnDungeonMatchingState.None;

    /// <summary>The dungeon that companions are being searched for.</summary>
    public static CsDungeonKind? Searched => Array.Find(All, kind => kind.IsMatching);

    /// <summary>A party leader may bring the whole party.</summary>
    public virtual bool TakesParties => true;

    /// <summary>Its page has a switch that makes the leader bring the party without being asked.</summary>
    public virtual bool HasTeamSwitch => false;

    public void Search(bool bParty, int nStage) => Call(Name + "MatchingStart", bParty, nStage);
    public void StopSearch() => Call(Name + "MatchingCancel");
}
