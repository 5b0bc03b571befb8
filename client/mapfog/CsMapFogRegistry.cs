namespace Mrvn.MapFog;

/// <summary>Explored areas, by hero and place.</summary>
public sealed class CsMapFogRegistry
{
    readonly Lock m_sync = new();
    readonly Dictionary<(Guid HeroId, int LocationId), CsMapFogSession> m_sessions = [];

    public int Count { get { lock (m_sync) return m_sessions.Count; } }

    /// <summary>Returns an existing session unchanged, whatever size and position are passed.</summary>
    public CsMapFogSession GetOrCreate(
        Guid heroId,
        int locationId,
        int width,
        int height,
        float worldX,
        float worldZ,
        float worldWidth,
        float worldDepth
    )
    {
        lock (m_sync)
        {
            if (!m_sessions.TryGetValue((heroId, locationId), out var session))
                m_sessions[(heroId, locationId)] = session = new(heroId, locationId, width, height, worldX, worldZ, worldWidth, worldDepth);
            return session;
        }
    }

    public CsMapFogSession? Find(Guid heroId, int locationId)
    {
        lock (m_sync) return m_sessions.GetValueOrDefault((heroId, locationId));
    }

    public int RemoveHero(Guid heroId)
    {
        lock (m_sync) return m_sessions.Keys.Where(key => key.HeroId == heroId).ToArray().Count(m_sessions.Remove);
    }

    public void Clear()
    {
        lock (m_sync) m_sessions.Clear();
    }
}

/// <summary>The place displayed on the map and the place the hero is in; 0 for none.</summary>
public sealed class CsMapFogScope
{
    public int ViewLocationId { get; set; }
    public int HeroLocationId { get; set; }

    public void SetView(int locationId) => ViewLocationId = Math.Max(locationId, 0);
    public void SetHero(int locationId) => HeroLocationId = Math.Max(locationId, 0);
    public void Reset() => (ViewLocationId, HeroLocationId) = (0, 0);

    public bool ViewFollowsHero => ViewLocationId >= 1 && ViewLocationId == HeroLocationId;

    /// <summary>The hero keeps exploring its own place whichever one the map displays, but only once the map has displayed any.</summary>
    public bool ShouldSampleFor(int locationId) => locationId >= 1 && ViewLocationId >= 1 && locationId == HeroLocationId;
    public bool ShouldRefreshView(int locationId) => locationId >= 1 && locationId == ViewLocationId;
}
