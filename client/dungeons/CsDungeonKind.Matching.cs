namespace Mrvn;

// Dungeons for several heroes: who wants to go in searches for companions, and is called away when they are there.
public abstract partial class CsDungeonKind
{
    public bool IsForSeveral => Row is IDungeonForSeveral;

    /// <summary>How far the search is, and when it goes on by itself, on the real-time clock.</summary>
    public (EnDungeonMatchingState State, float EndsAt) Matching => Manager.MatchingOf((EnDungeonPlay)Dungeon);

    public bool IsMatching => Matching.State != EnDungeonMatchingState.None;

    /// <summary>The one that companions are searched for.</summary>
    public static CsDungeonKind? Searched => Array.Find(All, kind => kind.IsMatching);

    /// <summary>The leader of a party may bring it along.</summary>
    public virtual bool TakesParties => true;

    /// <summary>A switch on its page lets the leader bring the party without being asked.</summary>
    public virtual bool HasTeamSwitch => false;

    public void Search(bool bParty, int nStage) => Call(Name + "MatchingStart", bParty, nStage);
    public void StopSearch() => Call(Name + "MatchingCancel");
}
