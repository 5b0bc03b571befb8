/*
 * Tells the shared fog manager two locations, the displayed one and the hero's own, each with its
 * world rectangle. DisplayMap calls DisplayFog on each draw, while Update checks the hero's
 * location, ticks the manager and lets the overlay refresh.
 */
using Mrvn.MapFog;

namespace Mrvn;

// Hides what the hero hasn't explored yet. The map may show a different place from the one he is in.
public partial class CsMapArea
{
    CsMapFogOverlay? m_fogOverlay;

    static CsMapFogManager Fog => CsMapFogManager.Instance;

    void InitializeFog()
    {
        m_fogOverlay = CsMapFogOverlay.Attach(m_rtrMap, LastPoint, m_rtrPlayer);
        Fog.Initialize();
        Fog.EventChanged += OnFogChanged;
        SetupFogForCurrentMap(true);
    }

    protected override void OnFinalize()
    {
        base.OnFinalize();
        // The manager is shared, so a handler left subscribed would still call this page after it
        // is finalized.
        Fog.EventChanged -= OnFogChanged;
        m_fogOverlay?.Dispose();
        m_fogOverlay = null;
    }

    /// <summary>Names are only shown for explored areas.</summary>
    void OnFogChanged()
    {
        m_fogOverlay?.MarkDirty();
        Redraw();
    }

    void DisplayFog()
    {
        // DisplayMap has just set the map's size from the selected place.
        m_fogOverlay?.Resize(m_rtrMap);
        SetupFogForCurrentMap(false);
    }

    /// <summary>
    /// Forcing sets the view even if the manager already has this location, as on initialization.
    /// </summary>
    void SetupFogForCurrentMap(bool bForce)
    {
        if (bForce || Fog.ActiveLocationId != m_nLocationId)
        {
            var (x, z, width, depth) = FogRectOf(m_nLocationId);
            Fog.SetViewLocation(m_nLocationId, x, z, width, depth);
            m_fogOverlay?.MarkDirty();
        }
        SetupFogForHeroMap();
    }

    /// <summary>
    /// Runs every frame, so it returns early unless the location changed; 0 means there is no hero
    /// info.
    /// </summary>
    static void SetupFogForHeroMap()
    {
        var nLocationId = PlayerLocationId;
        if (nLocationId < 1 || nLocationId == Fog.HeroLocationId)
            return;
        var (x, z, width, depth) = FogRectOf(nLocationId);
        Fog.SetHeroLocation(nLocationId, x, z, width, depth);
    }

    /// <summary>Only continents have to be explored.</summary>
    static (float X, float Z, float Width, float Depth) FogRectOf(int nLocationId) =>
        Data.GetContinentByLocationId(nLocationId) is { } continent
            ? (continent.X, continent.Z, continent.XSize, continent.ZSize)
            : default;
}
