namespace Mrvn;

// Sends the hero to a place on the map and shows the route as dots, which disappear as he passes them.
public partial class CsMapArea
{
    /// <summary>The map has no heights. Search for the ground below this height.</summary>
    const float c_flMapHeight = 100;

    /// <summary>Distances on the map, not in the world.</summary>
    const float c_flPathIconDistance = 16, c_flPassed = 25, c_flArrived = 1;

    /// <summary>The visible dots, starting with the next one. Unused dots are kept for later.</summary>
    readonly List<Rect> m_listRect = [];

    Template m_goImageMovePoint;
    Vector3[]? m_avtPrePath;
    bool m_bDrawing;

    Rect LastPoint => m_rtrMap.Node.Get("ImageLastPoint").Rect;

    void OnClickMapMove(Goal goal)
    {
        AllPathClear();
        if (!IsCutOff)
            MoveTo(goal.ContinentId, goal.Position, goal.PortalId);
    }

    void OnClickMap(Vector2 vtPoint)
    {
        if (Place is not { } place)
            return;
        var vtWorld = vtPoint / Magnification;
        if (IsCutOff)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A60_TXT_03001"));
        else if (MoveTo(m_nLocationId, new(vtWorld.X + place.X, c_flMapHeight, vtWorld.Y + place.Z), 0))
            AllPathClear();
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A29_TXT_02001"));
    }

    /// <summary>Nobody walks from the guild's island to another area.</summary>
    bool IsCutOff => CsGuildManager.IsOnIsland && m_nLocationId != PlayerLocationId;

    /// <summary>The destination is always in the nation's territory where the hero is now.</summary>
    static bool MoveTo(int nContinentId, Vector3 vtPosition, int nPortalId)
    {
        if (!ToIngame.OnEventMapMove(nContinentId, MyHero.InitEntranceLocationParam, vtPosition, nPortalId))
            return false;
        UI.AutoStateType = EnAutoStateType.Move;
        Hub.OnEventAutoCancelButtonOpen(EnAutoStateType.Move);
        return true;
    }

    // The dots

    void InitializePath()
    {
        m_avtPrePath = Data.PathCornerByAutoMove;
        if (m_avtPrePath == null)
            return;
        foreach (var vtPoint in Dots([.. m_avtPrePath.Select(ToMap)]))
            AddPathPos(vtPoint);
        if (Data.AutoMoveLocationId == m_nLocationId)
            ShowLastPoint(m_listRect.Count > 0 ? m_listRect[^1].Position : ToMap(Data.AutoMoveObjectPos));
        m_bDrawing = true;
    }

    /// <summary>Evenly spaced points along a route. Corners closer than one step are skipped.</summary>
    internal static IEnumerable<Vector2> Dots(Vector2[] corners)
    {
        if (corners.Length < 2)
            yield break;
        var last = corners[0];
        yield return last;
        for (var i = 1; i < corners.Length; i++)
        {
            var (from, flLength) = (last, Vector2.Distance(last, corners[i]));
            for (var flAt = c_flPathIconDistance; flAt < flLength; flAt += c_flPathIconDistance)
                yield return last = Vector2.Lerp(from, corners[i], flAt / flLength);
        }
    }

    void AddPathPos(Vector2 vtPoint)
    {
        var (shown, idle) = (m_rtrMap.Node.Get("EnableMoveList"), m_rtrMap.Node.Get("DisableMoveList"));
        var dot = idle.Children.Length > 0 ? idle.Children[0] : m_goImageMovePoint.Create(idle);
        dot.SetParent(shown, false);
        dot.Rect.Position = vtPoint;
        m_listRect.Add(dot.Rect);
    }

    void RemoveFirstDot()
    {
        m_listRect[0].Node.SetParent(m_rtrMap.Node.Get("DisableMoveList"), false);
        m_listRect.RemoveAt(0);
    }

    void ShowLastPoint(Vector2 vtPoint)
    {
        LastPoint.Node.Active = true;
        LastPoint.Position = vtPoint;
    }

    void UpdatePathPos()
    {
        if (m_nLocationId != PlayerLocationId)
        {
            if (!LastPoint.Node.Active && m_nLocationId == Data.AutoMoveLocationId)
                ShowLastPoint(ToMap(Data.AutoMoveObjectPos));
        }
        else if (m_bDrawing)
            FollowPath();
        else if (m_avtPrePath != Data.PathCornerByAutoMove)
            InitializePath();
    }

    void FollowPath()
    {
        if (m_listRect.Count > 1 && Vector2.Distance(m_listRect[0].Position, m_rtrPlayer.Position) < c_flPassed / Magnification
            || m_listRect.Count == 1 && Vector2.Distance(LastPoint.Position, m_rtrPlayer.Position) < c_flArrived)
            RemoveFirstDot();
        // The corners of a route that has been followed are kept, so that it isn't drawn again for the last steps.
        if (m_listRect.Count == 0)
            LastPoint.Node.Active = m_bDrawing = false;
        else if (Data.PathCornerByAutoMove is not [.., var vtGoal] || !vtGoal.Near(m_avtPrePath![^1]))
            AllPathClear(); // he has stopped, or goes somewhere else now
    }

    void AllPathClear()
    {
        LastPoint.Node.Active = false;
        (m_avtPrePath, m_bDrawing) = (null, false);
        while (m_listRect.Count > 0)
            RemoveFirstDot();
    }
}
