/*
 * Steers the in-game camera while the hero is inside a scenic volume. Both areas work alike:
 * entering starts a routine that runs once per frame while m_bCameraMove is set, staying keeps the
 * flag set, and leaving clears it, so that the routine ends itself and releases the zoom. The
 * first area blends from the values the camera had on entry; the second computes its zoom from the
 * distance alone and also widens the fog and the far plane.
 */
namespace Mrvn;

/// <summary>A forest clearing: the camera moves closer and looks up a little.</summary>
public class CsForestArea : CsBaseArea
{
    const int c_nTurnFrames = 11;

    static readonly Vector3 s_vtLookout = new(213, 10, 226);

    Routine? m_routine;
    bool m_bCameraMove;

    protected override void EnterAction()
    {
        m_bCameraMove = true;
        // If the hero comes back before the routine has noticed the cleared flag, it simply goes
        // on. A second one would take the half-moved camera for its starting point.
        if (m_routine is not { IsDone: false } && CsIngameData.Instance.InGameCamera != null)
            m_routine = Run(MoveCamera(CsIngameData.Instance.InGameCamera));
    }

    protected override void StayAction() => m_bCameraMove = true;
    protected override void ExitAction() => m_bCameraMove = false;

    IEnumerator<Wait> MoveCamera(CsInGameCamera camera)
    {
        var (flZoom, flUpAndDown, flRightAndLeft) = (camera.Zoom, camera.UpAndDown, camera.RightAndLeft);
        // The turn is the difference to the wanted angle, which is 0.9 near the lookout and -2.3
        // elsewhere.
        var flTurn = (Vector3.Distance(HeroPosition, s_vtLookout) < 10 ? 0.9f : -2.3f) - flRightAndLeft;
        for (var n = 1; m_bCameraMove && camera != null; n += Time.Beat)
        {
            var flDistance = Vector3.Distance(HeroPosition, Node.Position);
            camera.ZoomPlay = true;
            // From 22 outwards the share is 0, at 20 it is 2/4, halfway to 1.4, and from 18
            // inwards the zoom is 1.4.
            camera.Zoom = Math.Clamp(flZoom + Share(22 - flDistance, 4) * (1.4f - flZoom), 0.9f, 1.4f);
            camera.UpAndDown = flUpAndDown + Share(22 - flDistance, 2) * (0.3f - flUpAndDown);
            // At most 11/15 of the turn is made. After that the angle is no longer written.
            if (n <= c_nTurnFrames)
                camera.RightAndLeft = flRightAndLeft + Share(n, 15) * flTurn;
            yield return Wait.EndOfFrame;
        }
        if (camera != null)
            (camera.ZoomPlay, camera.Zoom, camera.UpAndDown) = (false, flZoom, flUpAndDown);
    }

    Vector3 HeroPosition => CsGameData.Instance.MyHeroTransform == null ? Node.Position : CsGameData.Instance.MyHeroTransform.Position;

    /// <summary>
    /// The covered part of flWhole, held between 0 and 1: Share(-3, 4) is 0 and Share(2, 4) is 0.5.
    /// </summary>
    internal static float Share(float flPart, float flWhole) => Math.Clamp(flPart / flWhole, 0, 1);
}

/// <summary>A scenic view: the camera moves back, and the air is clear up to the horizon.</summary>
public class CsForestArea2 : CsBaseArea
{
    const float c_flFogEnd = 100, c_flFar = 55;

    Routine? m_routine;
    bool m_bCameraMove;

    /// <summary>How far one sees in the rest of the scene, if that is less than here.</summary>
    float? m_flFogEndBefore, m_flFarBefore;

    protected override void EnterAction(Collider other)
    {
        if (m_routine is { IsDone: false })
            return;
        m_bCameraMove = true;
        OpenView();
        if (CsIngameData.Instance.InGameCamera != null)
            m_routine = Run(MoveCamera(CsIngameData.Instance.InGameCamera, other.Node));
    }

    protected override void StayAction() => m_bCameraMove = true;

    protected override void ExitAction()
    {
        m_bCameraMove = false;
        CloseView();
    }

    void OpenView()
    {
        // Sight is only widened here. If the scene already reaches farther, the field stays null
        // and CloseView leaves the value alone.
        if (Air.Main != null && Air.Main.FogEnd < c_flFogEnd)
            (m_flFogEndBefore, Air.Main.FogEnd) = (Air.Main.FogEnd, c_flFogEnd);
        if (Camera.Main != null && Camera.Main.Far < c_flFar)
            (m_flFarBefore, Camera.Main.Far) = (Camera.Main.Far, c_flFar);
    }

    void CloseView()
    {
        if (Air.Main != null && m_flFogEndBefore is { } flFogEnd)
            Air.Main.FogEnd = flFogEnd;
        if (Camera.Main != null && m_flFarBefore is { } flFar)
            Camera.Main.Far = flFar;
        // Once cleared, a repeated exit can't write old values over newer ones.
        m_flFogEndBefore = m_flFarBefore = null;
    }

    IEnumerator<Wait> MoveCamera(CsInGameCamera camera, Node trPlayer)
    {
        while (m_bCameraMove && camera != null && trPlayer != null)
        {
            // From 40 outwards the zoom is 0.8, at 30 it is 0.8 - 1.3 * 0.5 = 0.15, and from 20
            // inwards it is -0.5.
            var flZoom = 0.8f - 1.3f * CsForestArea.Share(40 - Vector3.Distance(trPlayer.Position, Node.Position), 20);
            if (flZoom != camera.Zoom)
                (camera.ZoomPlay, camera.Zoom) = (true, flZoom);
            yield return Wait.EndOfFrame;
        }
        if (camera != null)
            camera.ZoomPlay = false;
    }
}
