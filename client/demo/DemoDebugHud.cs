/*
 * Runs the developer tools once a frame: it measures the frame, reads the keys, moves an automatic
 * cruise along, and refreshes menu and status text. The cruise works in single decisions:
 * FindTarget picks a point, Cruise watches for arrival or a timeout, and NextPoint moves on. Each
 * returns a delay, from which Update sets the time of the next decision. Warp and cruise both
 * steer the player and are refused while the guide is running. References the scene leaves out
 * just disable what needs them.
 */
namespace Morvane.Demo;

/// <summary>For developers: how the land streams and what a frame costs, with keys for touring the whole map.</summary>
public sealed class DemoDebugHud : Component
{
    const int RefreshFrames = 15;

    // Set by the scene.
    public DemoWorld? m_world;
    public DemoNavStreamer? m_nav;
    public DemoPlayerController? m_player;
    public DemoBootstrap? m_bootstrap;
    public DemoGuideDirector? m_guide;
    public Label? m_status;
    public Node? m_menu, m_locked;
    public Button? m_cruiseButton, m_warpButton, m_restartButton, m_returnButton, m_quitButton;

    /// <summary>
    /// The middles of areas near the four corners, then the origin. Heights are filled in when
    /// warping.
    /// </summary>
    readonly Vector3[] m_warpPoints = [new(-160, 0, -160), new(160, 0, -160), new(160, 0, 160), new(-160, 0, 160), default];
    readonly List<Vector3> m_cruisePoints = CreateCruisePoints();
    readonly DemoFrameMeter m_frames = new();
    int m_warpIndex, m_cruiseIndex, m_cruiseSkips;
    /// <summary>
    /// Both are in real time: when the next decision is due, and when the current target was set.
    /// </summary>
    double m_nextCruiseTime, m_cruiseTargetTime;
    Vector3 m_cruiseTarget;
    bool m_hasCruiseTarget, m_menuOpen, m_cruising;

    internal int CruiseIndex => m_cruiseIndex;
    internal int CruiseSkips => m_cruiseSkips;
    internal bool IsCruising => m_cruising;

    /// <summary>Warping would spoil the guided steps.</summary>
    bool CanWarp => m_guide == null || !m_guide.IsRunning;

    public string GetPerformanceSnapshot() => m_frames.Snapshot();

    /// <summary>The centres of all chunks, as a closed path that snakes through the rows.</summary>
    public static List<Vector3> CreateCruisePoints()
    {
        List<Vector3> points = [];
        void Row(int z, int from, int to)
        {
            // Includes both ends and runs either way. The test comes before the step, so a row of
            // one chunk ends too.
            for (var x = from; ; x += Math.Sign(to - from))
            {
                // Chunk 0 has its centre at -224 and chunk 7 at 224.
                points.Add(new(x * 64 - 224, 0, z * 64 - 224));
                if (x == to) return;
            }
        }
        void Column(int x, params ReadOnlySpan<int> rows)
        {
            foreach (var z in rows) points.Add(new(x * 64 - 224, 0, z * 64 - 224));
        }
        // Starts and ends at chunk 4,4 and moves one chunk at a time, so that starting over makes
        // no jump. Some chunks are passed twice to close the path.
        Row(4, 4, 0);
        Row(5, 0, 7);
        Row(6, 7, 0);
        Row(7, 0, 7);
        Column(7, 6, 5, 4);
        Row(4, 6, 0);
        Row(3, 0, 7);
        Row(2, 7, 0);
        Row(1, 0, 7);
        Row(0, 7, 0);
        Column(0, 1, 2, 3, 4);
        Row(4, 1, 4);
        return points;
    }

    protected override void Created()
    {
        Bind(m_cruiseButton, ToggleCruise);
        Bind(m_warpButton, WarpNext);
        if (m_bootstrap != null)
        {
            Bind(m_restartButton, m_bootstrap.RestartDemo);
            Bind(m_returnButton, m_bootstrap.ReturnToInit);
            Bind(m_quitButton, m_bootstrap.QuitDemo);
        }
        if (m_menu != null) m_menu.Active = false;
    }

    static void Bind(Button? button, Action action)
    {
        if (button != null) button.Clicked.Set(action);
    }

    protected override void Update()
    {
        // The byte count is the thread's running total, not the amount for this frame.
        m_frames.Add(Time.RealDelta * 1000, GC.GetAllocatedBytesForCurrentThread());
        if (Input.WasHit(Key.Escape)) m_menuOpen = !m_menuOpen;
        if (CanWarp && Input.WasHit(Key.F2)) WarpNext();
        if (CanWarp && Input.WasHit(Key.F3)) ToggleCruise();
        if (m_world != null && Input.WasHit(Key.F4)) m_world.ShowChunkBounds = !m_world.ShowChunkBounds;
        if (Input.WasHit(Key.F5)) CycleVisualization();
        // A dialogue or a running guide only pauses the cruise; it goes on with the same target
        // afterwards.
        if (m_cruising && m_player != null && CanWarp && !m_player.DialogPlaying && Time.ExactReal >= m_nextCruiseTime)
            m_nextCruiseTime = Time.ExactReal + Cruise(m_player);
        ShowMenu();
        if (Time.Frame % RefreshFrames == 0) ShowStatus();
    }

    void CycleVisualization()
    {
        // Goes from 0 to 3 and back to 0.
        if (m_world != null) m_world.SetVisualizationMode((m_world.VisualizationMode + 1) % 4);
    }

    public void WarpNext()
    {
        if (m_player == null || m_world == null || !CanWarp) return;
        // A cruise left running would send the player off again from the warp point.
        StopCruise();
        // The index only grows; the modulo brings the sixth warp back to the first point.
        var point = m_warpPoints[m_warpIndex++ % m_warpPoints.Length];
        m_player.Teleport(point with { Y = m_world.HeightAt(point) }, requireNavigation: false);
    }

    void StopCruise() => m_cruising = m_hasCruiseTarget = false;

    public void ToggleCruise()
    {
        if (m_cruising)
        {
            StopCruise();
            // Replaces the cruise's destination with the player's own position, so the walk ends
            // here.
            if (m_player != null) m_player.SetDestination(m_player.Node.Position);
            return;
        }
        // Starting begins again at the first point, and a next time of 0 makes the first decision
        // due at once.
        if (m_player == null || m_player.DialogPlaying || !CanWarp) return;
        (m_cruising, m_hasCruiseTarget, m_cruiseIndex, m_cruiseSkips, m_nextCruiseTime) = (true, false, 0, 0, 0);
        // The bootstrap switches control off at the start.
        m_player.SetControlEnabled(true);
    }

    /// <summary>Makes one decision and returns the seconds until the next.</summary>
    float Cruise(DemoPlayerController player)
    {
        if (!m_hasCruiseTarget) return FindTarget(player);
        // Arrival is tested before the timeout, so a target reached late does not count as
        // skipped.
        if (player.NavigationReady && Vector3.Distance(player.Node.Position, m_cruiseTarget) <= 1.25f) return NextPoint();
        // For 12 seconds the destination is set again at each decision: after 1 s if it was
        // accepted, after .25 s if not.
        if (Time.ExactReal - m_cruiseTargetTime <= 12) return player.SetDestination(m_cruiseTarget) ? 1 : .25f;
        m_cruiseSkips++;
        // Time is up: jump there if navigation is ready, otherwise leave the point out.
        if (player.NavigationReady) player.Teleport(m_cruiseTarget, requireNavigation: false);
        return NextPoint();
    }

    float NextPoint()
    {
        m_hasCruiseTarget = false;
        m_cruiseIndex++;
        return .25f;
    }

    float FindTarget(DemoPlayerController player)
    {
        var point = m_cruisePoints[m_cruiseIndex % m_cruisePoints.Count];
        if (m_world != null) point.Y = m_world.HeightAt(point);
        // Prefers a walkable spot within 64 of the centre; if there is none, the point on the land
        // stays.
        if (Navigation.Nearest(point, 64, out var ground)) point = ground;
        if (player.SetDestination(point))
        {
            (m_cruiseTarget, m_hasCruiseTarget, m_cruiseTargetTime) = (point, true, Time.ExactReal);
            return .5f;
        }
        // Navigation is still being built, so the same point is tried again and not counted as a
        // skip.
        if (!player.NavigationReady) return .25f;
        m_cruiseSkips++;
        player.Teleport(point, requireNavigation: false);
        return NextPoint();
    }

    void ShowMenu()
    {
        if (m_menu == null || m_world == null) return;
        // Set before returning, so that closing the menu also hides it.
        m_menu.Active = m_menuOpen;
        if (!m_menuOpen) return;
        if (m_locked != null) m_locked.Active = !CanWarp;
        if (m_warpButton != null) m_warpButton.Interactable = CanWarp;
        if (m_cruiseButton == null) return;
        m_cruiseButton.Node.Active = CanWarp;
        m_cruiseButton.Get<Label>("Text").Text = m_cruising ? "停止自动巡航" : "自动巡航（不可走时传送）";
    }

    void ShowStatus()
    {
        if (m_status == null || m_world == null) return;
        var guide = m_guide == null ? "" : m_guide.State.ToString();
        // Without a navigation streamer, this reads as still being generated.
        var navigation = m_nav != null && m_nav.IsReady ? $"就绪 {m_nav.Coord}" : "生成中";
        m_status.Text = $"""
            新玩家引导 · 程序化场景
            引导: {guide}  模式: {(m_world.UsesGpuScatter ? "GPU 散布" : "CPU 散布")}  帧时间: {m_frames.SmoothedFrameMs:F1} ms
            Chunk: {m_world.ActiveChunkCount} 活跃 / {m_world.PendingChunkCount} 排队 / {m_world.PooledChunkCount} 池化
            GPU Buffer: {m_world.GpuBufferCount}  实例: {m_world.GpuInstanceCount} / {m_world.InstanceCapacity}
            NavMesh: {navigation}  源: {(m_nav == null ? 0 : m_nav.SourceCount)}
            F2 Warp  F3 巡航  F4 Chunk框  F5 可视化  Esc 菜单
            """;
    }
}
