namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsDungeonManager
{
    /// <summary>A search for companions runs.</summary>
    public bool IsMatching => AnkouTombMatchingState != 0 || TradeShipMatchingState != 0;
}
