/*
 * Decides each frame which chunks exist around the player. When the player enters another chunk,
 * RefreshDesired rebuilds the wanted set and the queue; ScheduleNext then starts one sampling
 * request at a time, and CompleteCurrentRequest turns a finished one into an active chunk. Chunks
 * no longer needed go to a pool and are reused. The generation number ties a request to the moment
 * it was started, so outdated results are dropped.
 */
namespace Morvane.Demo;

public sealed partial class DemoWorld
{
    /// <summary>
    /// Needs a player, so Update returns before any use of it while none is bound.
    /// </summary>
    float Distance(DemoChunkCoord coord) => Vector3.Distance(m_player!.Position, DemoField.ChunkBounds(coord).Center);

    protected override void Update()
    {
        CompleteCurrentRequest();
        if (m_player == null) return;
        var center = DemoField.WorldToChunk(m_player.Position);
        if (!m_hasCenter || center != m_center)
        {
            (m_center, m_hasCenter) = (center, true);
            RefreshDesired();
            // The chunk being sampled is no longer wanted. If it is wanted again before it is done, sampling starts over.
            if (m_currentRequest != null && !m_desiredSet.Contains(m_currentRequest.Coord)) m_generation++;
        }
        RetireUnwantedChunks();
        RemoveInvalidPending();
        ScheduleNext();
    }

    // Never blocks: a request is collected once its threads are done.
    void CompleteCurrentRequest()
    {
        // Does nothing while the job is still running.
        if (m_currentRequest is not { Job.IsCompleted: true } request) return;
        m_currentRequest = null;
        var coord = request.Coord;
        // From here on the request either passes to a chunk or is disposed, so each path must do
        // one of the two.
        if (!m_desiredSet.Contains(coord) || m_active.ContainsKey(coord)) request.Dispose();
        else if (request.Generation == m_generation)
        {
            var chunk = AcquireChunk();
            chunk.Initialize(coord, request, this);
            m_active[coord] = chunk;
            // RefreshDesired checks only active and queued chunks, so it may have queued this one
            // again while it was being sampled.
            m_pending.Remove(coord);
        }
        else
        {
            // Example: a request started as generation 5, the player left and the number became 6,
            // then the chunk was wanted again. The result is dropped and the chunk queued anew.
            request.Dispose();
            m_pending.Add(coord);
            SortPending();
        }
    }

    void RefreshDesired()
    {
        m_desired.Clear();
        m_desiredSet.Clear();
        var reach = m_loadRadius + 2;
        var far = m_preloadDistance + m_loadRadius * DemoField.ChunkSize;
        for (var z = Math.Max(0, m_center.Z - reach); z <= Math.Min(DemoField.MapChunks - 1, m_center.Z + reach); z++)
            for (var x = Math.Max(0, m_center.X - reach); x <= Math.Min(DemoField.MapChunks - 1, m_center.X + reach); x++)
                if (Distance(new(x, z)) <= far) Want(new(x, z));
        if (m_nav != null)
        {
            // These nine chunks are wanted at any distance, for the navigation mesh. They may lie
            // outside the map; ScheduleNext drops those.
            var block = DemoNavStreamer.Inside(m_center);
            for (var z = block.Z - 1; z <= block.Z + 1; z++)
                for (var x = block.X - 1; x <= block.X + 1; x++) Want(new(x, z));
        }
        SortByDistance(m_desired);
        foreach (var coord in m_desired)
            if (!m_active.ContainsKey(coord) && !m_pending.Contains(coord)) m_pending.Add(coord);
        SortPending();
    }

    void Want(DemoChunkCoord coord)
    {
        if (m_desiredSet.Add(coord)) m_desired.Add(coord);
    }

    void SortPending() => SortByDistance(m_pending);

    void SortByDistance(List<DemoChunkCoord> coords) => coords.Sort((a, b) => Distance(a).CompareTo(Distance(b)));

    void RetireUnwantedChunks()
    {
        // Collected first, because removing from m_active while looping over its values in the
        // first loop would disturb that loop.
        m_retireList.Clear();
        var far = m_retireDistance + m_loadRadius * DemoField.ChunkSize;
        foreach (var chunk in m_active.Values)
            if (Distance(chunk.Coord) > far || !m_desiredSet.Contains(chunk.Coord)) m_retireList.Add(chunk);
        foreach (var chunk in m_retireList)
        {
            // The navigation mesh still needs it.
            if (m_nav != null && m_nav.ContainsChunk(chunk.Coord)) continue;
            m_active.Remove(chunk.Coord);
            Pool(chunk);
        }
    }

    /// <summary>
    /// Leaves m_active alone: the caller must remove the chunk there, or it would be both active
    /// and free for reuse.
    /// </summary>
    void Pool(DemoChunk chunk)
    {
        chunk.Release();
        m_pool.Add(chunk);
    }

    void RemoveInvalidPending()
    {
        // Runs backwards, so that a removal shifts only entries already checked.
        for (var i = m_pending.Count; --i >= 0;)
            if (!m_desiredSet.Contains(m_pending[i]) || m_active.ContainsKey(m_pending[i])) m_pending.RemoveAt(i);
    }

    // Sampling one chunk at a time keeps frames short.
    void ScheduleNext()
    {
        if (m_currentRequest != null || m_pending.Count == 0) return;
        var coord = m_pending[0];
        m_pending.RemoveAt(0);
        // The request gets the raised number, and counts as current until m_generation changes
        // again.
        if (DemoField.InMap(coord) && !m_active.ContainsKey(coord)) m_currentRequest = DemoField.Schedule(coord, m_seed, ++m_generation);
    }

    void ShowFrames()
    {
        // Zero stands for hidden. Otherwise the number changes with the chunk count or generation,
        // and the frames are rebuilt only then.
        var shown = m_showChunkBounds ? HashCode.Combine(m_active.Count, m_generation) : 0;
        if (shown == m_framesShown) return;
        m_framesShown = shown;
        (m_frames ??= new(Node)).Show(m_showChunkBounds ? m_active.Values : []);
    }

    DemoChunk AcquireChunk()
    {
        if (m_pool.Count == 0) return new Node("DemoChunk", m_chunkRoot).Add<DemoChunk>();
        var chunk = m_pool[^1];
        m_pool.RemoveAt(m_pool.Count - 1);
        chunk.Node.Active = true;
        return chunk;
    }

    protected override void AfterUpdate()
    {
        var camera = Camera.Main;
        if (camera == null) return;
        var (planes, allowDispatch) = (camera.Planes, true);
        // Once a chunk reports that it dispatched work, the chunks after it may not do so in this
        // frame.
        foreach (var chunk in m_active.Values)
            if (chunk.Render(camera, planes, allowDispatch)) allowDispatch = false;
        ShowFrames();
    }
}
