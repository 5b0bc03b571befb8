namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsDungeonManager
{
    public float MultiDungeonRemainingStartTime => 0;
    public float MultiDungeonRemainingLimitTime => 0;

    /// <summary>A search for companions runs.</summary>
    public bool IsMatching => AnkouTombMatchingState != 0 || TradeShipMatchingState != 0;

    public bool IsStateinteracting => false;
    public void TryDungeonObjectInteractionCancel() { }
    public void ResetDungeon() => DungeonPlay = EnDungeonPlay.None;

    /// <summary>Back to where the hero was.</summary>
    public void ContinentEnterFail()
    {
        ResetDungeon();
        CsGameData.Instance.MyHeroInfo!.MyHeroEnterType = EnMyHeroEnterType.PrevContinent;
    }
}
