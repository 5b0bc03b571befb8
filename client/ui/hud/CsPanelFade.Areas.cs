/*
 * Chooses the toast that names the place the hero has reached. Inside a dungeon the two lines come
 * from its kind, and a kind without a row or area shows nothing; elsewhere the continent and the
 * nation it belongs to are named.
 */
namespace Mrvn;

// Shows the name of the area once the player can see it.
public partial class CsPanelFade
{
    void AreaToast()
    {
        if (CsDungeonKind.Now is not { } kind)
            ContinentToast();
        else if (kind is { Row: not null, Area: var (strMessage1, strMessage2) })
            Hub.OnEventToastChangeArea(EnToastType.ChangeAreaDungeon, strMessage1 ?? "", strMessage2 ?? "", true);
    }

    /// <summary>Neutral territory is shown as friendly.</summary>
    static void ContinentToast()
    {
        if (Data.GetContinent(MyHero.LocationId) is not { } continent)
            return;
        var nNationId = MyHero.IsOnNeutralGround ? 0 : MyHero.InitEntranceLocationParam;
        var nation = Data.GetNation(nNationId);
        // Id 0 may go without a nation and gives an empty name marked as friendly. Any other id
        // that finds no nation shows no toast.
        if (nation != null || nNationId == 0)
            Hub.OnEventToastChangeArea(
                EnToastType.ChangeAreaContinent,
                continent.Name,
                nation?.Name ?? "",
                nation == null || nation == MyHero.Nation
            );
    }
}
