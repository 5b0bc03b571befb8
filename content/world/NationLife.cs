/*
 * Opens nation alliances by setting their cost and hours in gameConfig and tying their content to
 * a tab, and turns each herd in Wildlife.Herds into a position on the continent maps.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>What nations do with each other, and what the map shows of their lands.</summary>
sealed partial class WorldBuilder
{
    const int AlliancesContent = 172, AlliancesTab = 2003, AlliancesLevel = 21;

    [Feature]
    void OpenNationAlliances()
    {
        var config = _data.gameConfig;
        config.nationAllianceRequiredFund = 3000;
        config.nationAllianceRenounceUnavailableDuration = 600;
        (config.nationAllianceUnavailableStartTime, config.nationAllianceUnavailableEndTime) = (4 * 3600, 5 * 3600);
        Content(21, "nation", (AlliancesContent, AlliancesLevel, 0));
        // First throws if no such tab exists, so the submenus have to be loaded before this runs.
        _data.subMenus.First(tab => tab.subMenuId == AlliancesTab).contentId = AlliancesContent;
    }

    /// <summary>Where the herds are.</summary>
    [Feature]
    void OpenMaps() => _data.continentMapMonsters += [.. Wildlife.Herds.Select(herd => new WPDContinentMapMonster
    {
        continentId = herd.ContinentId, monsterId = herd.MonsterId, xPosition = herd.Center.X, yPosition = herd.Center.Y, zPosition = herd.Center.Z,
    })];
}
