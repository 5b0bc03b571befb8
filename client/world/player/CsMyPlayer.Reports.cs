using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Reports the hero's position to the server. The server never answers; if a report is lost, the next one makes up for it.
public partial class CsMyPlayer
{
    const float c_flFirstReport = 0.04f;
    const float c_flReportInterval = 0.125f;

    // How far an idle hero may be from the position known to the server
    const float c_flPositionTolerance = 0.15f;
    const float c_flAngleTolerance = 3;

    Vector3 m_vtLastSendPos;
    float m_flLastSendAngle;

    /// <summary>The server has been told that the hero started moving, but not yet that it stopped.</summary>
    bool m_bMoving;

    /// <summary>When the server was last told that the hero started moving or changed between walking and running.</summary>
    float m_flPaceSince;

    public void MyHeroMoveStart(bool bWalk)
    {
        if (m_bMoving || World.Directing)
            return;
        (m_bWalk, m_bMoving, m_flPaceSince) = (bWalk, true, Time.Real);
        if (IsTransformationStateCart())
            CsCartManager.Instance.SendCartMoveStartEvent(m_guidPlaceInstanceId);
        else
            SendMoveStartEvent(m_enState == EnState.MoveByJoystic, bWalk);
    }

    /// <summary>Reports the position if it has changed.</summary>
    public bool MyHeroMove()
    {
        if (!m_bMoving || (Node.Position.Near(m_vtLastSendPos) && Node.Angles.Y == m_flLastSendAngle))
            return false;
        (m_vtLastSendPos, m_flLastSendAngle) = (Node.Position, Node.Angles.Y);
        m_flRotationY = m_flLastSendAngle;
        if (IsTransformationStateCart())
            CsCartManager.Instance.SendCartMoveEvent(m_guidPlaceInstanceId, m_vtLastSendPos, m_flRotationY);
        else
            SendMoveEvent(m_vtLastSendPos);
        return true;
    }

    public void MyHeroMoveEnd()
    {
        if (!m_bMoving)
            return;
        MyHeroMove();
        if (IsTransformationStateCart())
            CsCartManager.Instance.SendCartMoveEndEvent(m_guidPlaceInstanceId);
        else
        {
            if (m_bAcceleration)
                ResetAccelerate();
            SendMoveEndEvent();
        }
        (m_bMoving, m_bWalk) = (false, false);
    }

    /// <summary>Reports the position if it differs from the one known to the server.</summary>
    /// <param name="bStrict">Reports it in any case.</param>
    public bool ForceSyncMoveDataWithServer(bool bStrict)
    {
        if (
            !bStrict
            && IsTargetInDistance(m_vtLastSendPos, c_flPositionTolerance)
            && MathF.Abs(Node.Angles.Y - m_flLastSendAngle) <= c_flAngleTolerance
        )
            return false;
        MyHeroMoveStart(false);
        MyHeroMoveEnd();
        return true;
    }

    public void SendMoveModeChanged()
    {
        if (m_bWalk != Data.JoysticWalk)
            (m_bWalk, m_flPaceSince) = (Data.JoysticWalk, Time.Real);
        Tell(
            ClientEventName.MoveModeChanged,
            new CEBMoveModeChangedEventBody { isManualMoving = m_enState == EnState.MoveByJoystic, isWalking = m_bWalk }
        );
    }

    /// <summary>Called when a staged flight has ended.</summary>
    public void DirectingEnd()
    {
        SendMoveStartEvent(bManualMoving: true, bWalk: false);
        SendMoveEndEvent();
    }

    static void Tell(ClientEventName enName, CEBClientEventBody body) => CsMrvnSession.Instance.Send(enName, body);

    IEnumerator<Wait> SendMoveState()
    {
        yield return Wait.Until(() => World.ActiveScene);
        for (var bSent = false; ;)
        {
            // Nothing is reported during a cutscene. If the hero is still on the way afterwards, reporting resumes.
            if (IsAgentReady && m_navMeshAgent!.RemainingDistance > 0)
                MyHeroMoveStart(false);
            if (m_bMoving)
            {
                yield return Wait.Seconds(bSent ? c_flReportInterval : c_flFirstReport);
                bSent |= MyHeroMove();
                continue;
            }
            bSent = false;
            if (IsTransformationStateNone() && m_enState != EnState.Interaction && ForceSyncMoveDataWithServer(false))
                yield return Wait.Seconds(c_flFirstReport);
            yield return Wait.Frame;
        }
    }
}
