/*
 * Gathers the fog of the hero's places from three sources: the hero's position sampled in Tick,
 * saved files, and grids from the server. SetViewLocation and SetHeroLocation create a session,
 * load its file and ask the server. Sessions are found by hero and place, so these methods, Tick
 * and the server handlers call EnsureHero before a lookup, which drops the lot when the hero
 * changes. New ground from Tick or the server goes through Keep, which saves the file and asks for
 * a redraw if the view needs it. Requests go out once Initialize has run.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn.MapFog;

/// <summary>
/// What the player's hero has explored. The client reveals fog itself while the map is open; for the rest of the time the server remembers
/// where the hero has been. Each place is cached in a file, so that the map shows at once.
/// </summary>
public sealed class CsMapFogManager : CsManager
{
    static CsLogScope s_Log => CsLog.WithTag("UI");
    const int GridWidth = 128, GridHeight = 128;

    /// <summary>Limits the view radius in small places, or nothing would be left to explore there.</summary>
    const float c_flMostOfWidth = .14f;

    readonly CsMapFogRegistry m_registry = new();
    readonly CsMapFogScope m_scope = new();

    /// <summary>Places requested from the server.</summary>
    readonly HashSet<int> m_pending = [];
    bool m_initialized;
    int m_viewLocationId;
    /// <summary>
    /// The default value means no hero is known yet, and EnsureSession then creates nothing.
    /// </summary>
    Guid m_heroId;

    public static CsMapFogManager Instance => CsSingleton<CsMapFogManager>.GetInstance();

    /// <summary>The displayed place needs redrawing.</summary>
    public event Action? EventChanged;

    public CsMapFogSession? ActiveSession => m_registry.Find(m_heroId, m_viewLocationId);
    public int ActiveLocationId => m_viewLocationId;
    public int HeroLocationId => m_scope.HeroLocationId;
    public bool IsFogEnabled => ActiveSession is { Data.IsValid: true };
    public byte[]? CurrentFog => ActiveSession?.Data.Fog;
    public bool IsExploredWorld(float worldX, float worldZ) => ActiveSession?.Data.IsExploredWorld(worldX, worldZ) == true;
    public void NotifyChanged() => EventChanged?.Invoke();

    public void Initialize()
    {
        if (m_initialized)
            return;
        // Set before the requests, because RequestFromServer sends nothing while it's false.
        // Places chosen before this call are asked for now.
        m_initialized = true;
        Subscribe();
        RequestFromServer(m_viewLocationId);
        RequestFromServer(m_scope.HeroLocationId);
    }

    // Subscribed here instead of by an "OnEventRes..." name, because these requests don't wait for each other: several places can be
    // requested at once.
    protected override void Handlers()
    {
        ForeignResponse<MapFogGetResponseBody>(OnResMapFogGet);
        Event<SEBMapFogRevealedEventBody>(OnEvtMapFogRevealed);
    }

    public void Shutdown()
    {
        if (!m_initialized)
            return;
        m_initialized = false;
        Unsubscribe();
        Forget();
    }

    /// <summary>
    /// Pending places go too, or a place asked for under the previous hero would look as if it had
    /// been requested already.
    /// </summary>
    void Forget()
    {
        m_registry.Clear();
        m_scope.Reset();
        m_pending.Clear();
    }

    void RequestFromServer(int locationId)
    {
        // Add comes last because it changes the set: a place is marked as pending only when a
        // request is about to go out.
        if (locationId > 0 && m_initialized && m_pending.Add(locationId))
            CsMrvnSession.Instance.Send(ClientCommandName.MapFogGet, new MapFogGetCommandBody { locationId = locationId });
    }

    void EnsureHero()
    {
        if (CsGameData.Instance.MyHeroInfo is { } hero)
            SetHero(hero.HeroId);
    }

    void SetHero(Guid heroId)
    {
        if (heroId == m_heroId)
            return;
        Forget();
        (m_heroId, m_viewLocationId) = (heroId, 0);
    }

    // Called by the map page

    public void SetViewLocation(int locationId, float worldX, float worldZ, float worldWidth, float worldDepth)
    {
        EnsureHero();
        m_viewLocationId = locationId;
        m_scope.SetView(locationId);
        var s = EnsureSession(locationId, worldX, worldZ, worldWidth, worldDepth);
        // The file is merged before the redraw, so the map shows known ground without waiting for
        // the server.
        if (s != null)
            LoadLocal(s);
        // Raised without a session too, so the page can react to a place that has no fog.
        NotifyChanged();
        if (s != null)
            RequestAnew(locationId);
    }

    public void SetHeroLocation(int locationId, float worldX, float worldZ, float worldWidth, float worldDepth)
    {
        EnsureHero();
        m_scope.SetHero(locationId);
        if (EnsureSession(locationId, worldX, worldZ, worldWidth, worldDepth) is not { } s)
            return;
        LoadLocal(s);
        RequestAnew(locationId);
    }

    void RequestAnew(int locationId)
    {
        // Lets the place be asked for again even if an earlier request is unanswered.
        m_pending.Remove(locationId);
        RequestFromServer(locationId);
    }

    CsMapFogSession? EnsureSession(int locationId, float worldX, float worldZ, float worldWidth, float worldDepth)
    {
        // Written as !(x > 0) so that NaN is refused along with zero and negatives.
        if (locationId < 1 || !(worldWidth > 0) || !(worldDepth > 0) || m_heroId == default)
            return null;
        var s = m_registry.GetOrCreate(m_heroId, locationId, GridWidth, GridHeight, worldX, worldZ, worldWidth, worldDepth);
        if (s.Data.IsValid)
            return s;
        s_Log.W($"[MapFog] 世界矩形非法，禁用迷雾 locationId={locationId} rect=({worldX},{worldZ},{worldWidth},{worldDepth})");
        return null;
    }

    /// <summary>The hero's current position, every frame while the map is open.</summary>
    public void Tick(float worldX, float worldZ, int heroLocationId)
    {
        Initialize();
        EnsureHero();
        // No session is created here: without an earlier SetHeroLocation or SetViewLocation for
        // the place, nothing is revealed.
        if (!m_scope.ShouldSampleFor(heroLocationId) || m_registry.Find(m_heroId, heroLocationId) is not { Data.IsValid: true } s)
            return;
        // In a place 100 wide the radius is at most 14. The softness below shrinks by the same
        // ratio, so the edge keeps its proportions.
        var radius = Math.Min(CsMapFogSession.DefaultRevealRadius, s.Data.WorldWidth * c_flMostOfWidth);
        if (
            s.Sample(
                worldX,
                worldZ,
                Time.Real,
                radius,
                radius * CsMapFogSession.DefaultRevealSoftness / CsMapFogSession.DefaultRevealRadius
            )
        )
            Keep(s);
    }

    void Keep(CsMapFogSession s)
    {
        // Callers come here when Sample or MergeSnapshot returned true, which keeps the other
        // ticks from writing the file.
        SaveBlob(s.LocationId, s.ToBlob());
        if (m_scope.ShouldRefreshView(s.LocationId))
            NotifyChanged();
    }

    // From the server

    void OnResMapFogGet(int nReturnCode, MapFogGetResponseBody? body)
    {
        // The hero may have changed since the request, and the lookup below must use the current
        // one.
        EnsureHero();
        if (nReturnCode != 0 || body == null)
        {
            m_pending.Clear(); // the response doesn't say which place was refused
            s_Log.W($"[MapFog] MapFogGet 失败 ret={nReturnCode}");
            return;
        }
        // Done before the checks, so an empty answer doesn't leave the place pending.
        m_pending.Remove(body.locationId);
        if (m_registry.Find(m_heroId, body.locationId) is not { } s || body.fog is not { Length: > 0 } fog)
            return;
        // Multiplied as long, since an int product of large sizes could wrap round and match by
        // chance.
        if (fog.Length != (long)body.width * body.height)
            s_Log.W($"[MapFog] 响应位图长度不符 {body.width}x{body.height} / {fog.Length}");
        else if (s.MergeSnapshot(fog, body.width, body.height))
            Keep(s);
    }

    void OnEvtMapFogRevealed(SEBMapFogRevealedEventBody? body)
    {
        if (body?.fog is not { } fog)
            return;
        EnsureHero();
        if (fog.Length != (long)body.width * body.height)
            s_Log.W($"[MapFog] 事件位图长度不符 {body.width}x{body.height} / {fog.Length}");
        else if (m_registry.Find(m_heroId, body.locationId) is not { } s)
            AddToFile(body);
        else if (s.MergeSnapshot(fog, body.width, body.height))
            Keep(s);
    }

    /// <summary>A place that the map hasn't shown yet exists only as a file; merge into that.</summary>
    void AddToFile(SEBMapFogRevealedEventBody body)
    {
        // A blob doesn't store the rectangle, so 0, 0, 1, 1 merely has to pass as valid. The
        // session isn't put in the registry.
        var s = new CsMapFogSession(m_heroId, body.locationId, body.width, body.height, 0, 0, 1, 1);
        // Loaded before merging, because SaveBlob replaces the whole file.
        LoadLocal(s);
        s.MergeSnapshot(body.fog, body.width, body.height);
        // Saves just the grid; LoadLocal reads that form too.
        SaveBlob(body.locationId, s.Data.ToBlob());
    }

    // Files

    static string CacheDir => Path.Combine(Device.DataFolder, "Fog");
    /// <summary>
    /// The hero's id is in the name, so heroes on one device don't share files.
    /// </summary>
    string CachePath(int locationId) => Path.Combine(CacheDir, $"{m_heroId:N}_{locationId}.bin");

    /// <summary>A file contains either a whole session, with its hero, or just the grid.</summary>
    void LoadLocal(CsMapFogSession s)
    {
        if (ReadBlob(s.LocationId) is not { } blob)
            return;
        // Tries the session form first; if that gives null, the bytes are read as a bare grid. A
        // session of another hero is ignored.
        var (rect, stored) = (s.Data, CsMapFogSession.FromBlob(blob, s.Data.WorldX, s.Data.WorldZ, s.Data.WorldWidth, s.Data.WorldDepth));
        var data =
            stored == null ? CsMapFogData.FromBlob(blob, rect.WorldX, rect.WorldZ, rect.WorldWidth, rect.WorldDepth)
            : stored.HeroId == m_heroId ? stored.Data
            : null;
        if (data != null && (stored != null || data.LocationId == s.LocationId))
            s.MergeSnapshot(data.Fog, data.Width, data.Height);
    }

    void SaveBlob(int locationId, byte[]? blob)
    {
        if (blob == null)
            return;
        // A failed write is just logged: a session in the registry keeps its fog in memory, and
        // its next change tries again.
        try
        {
            Directory.CreateDirectory(CacheDir);
            File.WriteAllBytes(CachePath(locationId), blob);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            s_Log.W($"[MapFog] 本地缓存写入失败 locationId={locationId} : {e.Message}");
        }
    }

    byte[]? ReadBlob(int locationId)
    {
        // A file that can't be read is treated like a missing one.
        try
        {
            return File.Exists(CachePath(locationId)) ? File.ReadAllBytes(CachePath(locationId)) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            s_Log.W($"[MapFog] 本地缓存读取失败 locationId={locationId} : {e.Message}");
            return null;
        }
    }
}
