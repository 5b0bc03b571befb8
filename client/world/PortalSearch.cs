namespace Mrvn;

/// <summary>Finds routes between continents through portals.</summary>
public static class PortalSearch
{
    const int c_nMaxContinentSteps = 6;

    static CsGameData Data => CsGameData.Instance;

    /// <summary>Where the way to a place leads in this land: there, or through a gate. Null if there is no way.</summary>
    public static (Vector3 Position, bool IsThere)? WayIn(CsContinent land, int nContinentId, Vector3 vtPosition) =>
        nContinentId == land.ContinentId ? (vtPosition, true)
        : FirstTo(land.ContinentId, nContinentId) is { } portal ? (portal.Position, false)
        : null;

    /// <summary>The portal here that begins the shortest route to another continent; null if there is none.</summary>
    public static CsPortal? FirstTo(int nHere, int nContinentId)
    {
        // Search backwards from the destination, one step at a time: each round finds the continents that lead to those of the last.
        HashSet<int> setSeen = [nContinentId];
        List<int> list = [nContinentId];
        for (var i = 0; i < c_nMaxContinentSteps; i++)
        {
            var exits = list.SelectMany(Data.GetPortalList)
                .Select(portal => Data.GetPortal(portal.LinkedPortalId))
                .OfType<CsPortal>()
                .ToList();
            if (exits.Find(exit => exit.ContinentId == nHere) is { } found)
                return found;
            list = [.. exits.Select(exit => exit.ContinentId).Where(setSeen.Add)];
        }
        Log.Info("ChaseContinent     找不到路径，需要额外的寻路。");
        return null;
    }
}
