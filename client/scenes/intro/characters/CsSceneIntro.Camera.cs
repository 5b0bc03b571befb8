/*
 * Places the intro's camera in front of a hero model by looking up a position and a target for the
 * job and handing them to PlaceCamera. The three methods that choose a distance also record it in
 * m_enCustomState and m_bCustomZoom, which OnEventFaceCamera reads to decide whether a request
 * needs a move. NormalCustomCamera takes its job as an argument, while the other two use
 * m_nLobbyHeroJobIdTemp, so that field must hold the job of the model on screen before they run.
 */
namespace Mrvn;

/// <summary>
/// The camera's distance while customizing a hero: normal for hair and colours, close for the face, far for the whole body.
/// </summary>
public enum EnCustomState { Normal, Zoom, Far }

// The customization camera: three positions per job.
public partial class CsSceneIntro
{
    /// <summary>The camera's position and the point it looks at, relative to the hero's feet.</summary>
    readonly record struct View(Vector3 Camera, Vector3 Target);

    static View NormalView(int nJobId) => (EnJob)nJobId switch
    {
        EnJob.Gaia => new(new(.1f, 1.3f, 3), new(-.15f, 1.4f, 0)),
        EnJob.Asura => new(new(0, 1.2f, 2.1f), new(-.1f, 1.2f, 0)),
        EnJob.Deva => new(new(0, 1.3f, 2.5f), new(-.1f, 1.3f, 0)),
        EnJob.Witch => new(new(.1f, 1, 2.2f), new(-.1f, 1.2f, 0)),
        _ => new(new(0, 1.2f, -4), default),
    };

    // Longer legs raise the face.
    static View ZoomView(int nJobId, float flLegs) => (EnJob)nJobId switch
    {
        EnJob.Gaia => new(new(0, .5f * flLegs + 1.45f, .8f), new(-.05f, 1.7f, 0)),
        EnJob.Asura => new(new(0, .5f * flLegs + 1.4f, .8f), new(-.05f, 1.5f, 0)),
        EnJob.Deva => new(new(0, .5f * flLegs + 1.45f, .8f), new(-.05f, 1.65f, 0)),
        EnJob.Witch => new(new(0, .5f * flLegs + 1.1f, .8f), new(-.03f, 1.35f, 0)),
        _ => new(default, Vector3.UnitY),
    };

    static View FarView(int nJobId) => (EnJob)nJobId switch
    {
        EnJob.Gaia or EnJob.Deva => new(new(0, 1.5f, 4.5f), new(-.05f, 1, 0)),
        EnJob.Asura => new(new(0, 1.5f, 4.5f), new(-.05f, .9f, 0)),
        EnJob.Witch => new(new(0, 1.1f, 4.5f), new(-.05f, .8f, 0)),
        _ => new(new(0, 1.2f, -4), default),
    };

    void NormalCustomCamera(int nJobId, bool bCustom)
    {
        Log.Info($"NormalCustomCamera() : {nJobId}");
        PlaceCamera((bCustom ? "CustomCharacter" : "Character") + nJobId, _ => NormalView(nJobId));
        (m_bCustomZoom, m_enCustomState) = (false, EnCustomState.Normal);
    }

    void ZoomCustomCamera()
    {
        Log.Info($"ZoomCustomCamera() : {m_nLobbyHeroJobIdTemp}");
        // A body without CsEquipment counts as a leg offset of 0. For Gaia, an offset of 0.2 puts
        // the camera at a height of 0.5 * 0.2 + 1.45 = 1.55, while the target stays at 1.7.
        PlaceCamera("CustomCharacter" + m_nLobbyHeroJobIdTemp, body =>
            ZoomView(m_nLobbyHeroJobIdTemp, body.Find<CsEquipment>()?.m_flLegsLengthOffset ?? 0)
        );
        (m_bCustomZoom, m_enCustomState) = (true, EnCustomState.Zoom);
    }

    void FarCustomCamera()
    {
        Log.Info($"FarCustomCamera() : {m_nLobbyHeroJobIdTemp}");
        PlaceCamera("CustomCharacter" + m_nLobbyHeroJobIdTemp, _ => FarView(m_nLobbyHeroJobIdTemp));
        (m_bCustomZoom, m_enCustomState) = (false, EnCustomState.Far);
    }

    /// <summary>
    /// Takes a function instead of a finished view because ZoomView needs the body, which is known
    /// only once the model has been found. The callers record their state even if this returns
    /// early.
    /// </summary>
    static void PlaceCamera(string strModel, Func<Node, View> viewOf)
    {
        var model = FindCharacter(strModel);
        if (model == null || model.Find("Character") is not { } body)
            return;
        // The views are fixed offsets for an unturned body, so any turn is undone first, even when
        // the model has no camera.
        body.Rotation = Quaternion.Identity;
        if (model.Find("IntroCamera/CharacterCamera") is not { } camera)
            return;
        var view = viewOf(body);
        camera.Position = view.Camera;
        camera.LookAt(body.Position + view.Target);
    }

    /// <summary>
    /// A request for the current state returns early, so the body also keeps its rotation, which
    /// PlaceCamera would reset.
    /// </summary>
    void OnEventFaceCamera(EnCustomState enCustomState)
    {
        Log.Info($"OnEventFaceCamera    enCustomState : {enCustomState}");
        if (enCustomState == m_enCustomState)
            return;
        if (enCustomState == EnCustomState.Normal)
            NormalCustomCamera(m_nLobbyHeroJobIdTemp, true);
        else if (enCustomState != EnCustomState.Zoom)
            FarCustomCamera();
        else if (!m_bCustomZoom)
            ZoomCustomCamera();
    }
}
