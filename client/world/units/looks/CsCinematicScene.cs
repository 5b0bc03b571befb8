namespace Mrvn;

/// <summary>
/// A story cutscene. The template names its timeline, which moves the camera "Camera" while the game's own camera is off. Everything else
/// in the template exists for as long as the cutscene. Afterwards the player's screen is restored.
/// </summary>
public abstract class CsCinematicScene : Component
{
    readonly string m_strFilm = "";
    Timeline? m_playableDirector;

    protected Timeline Director => m_playableDirector!;
    public float Length => Director.Duration;
    protected float Left => m_playableDirector!.Duration - m_playableDirector.Time;
    protected bool IsPlaying => m_playableDirector!.IsPlaying;

    public virtual void Init()
    {
        m_playableDirector = Get<Timeline>();
        m_playableDirector.Film = CsIngameData.Instance.LoadAsset<Film>(m_strFilm);
        for (var i = 0; i < m_playableDirector.Film?.TrackCount; i++)
            m_playableDirector.Bind(i, Node.Find("Camera"));
        m_playableDirector.Play();
        RestGameCamera(true);
    }

    protected sealed override void Update()
    {
        if (m_playableDirector != null)
            Watch();
    }

    protected abstract void Watch();

    protected void End()
    {
        RestGameCamera(false);
        Node.Destroy();
    }

    protected override void Destroyed()
    {
        if (m_playableDirector != null)
            RestGameCamera(false);
        m_playableDirector = null;
    }

    static void RestGameCamera(bool bRest)
    {
        var game = CsIngameData.Instance.InGameCamera;
        if (game == null || game.Camera == null)
            return;
        game.Camera.Enabled = !bRest && !game.SleepMode;
        game.ResetFarClipPlane();
    }
}

/// <summary>Introduces a place. It is shown for at least three seconds, however short its timeline is.</summary>
public class CsCinematicSceneFirstEnter : CsCinematicScene
{
    const float c_flShortest = 3;

    float m_flDelayCheckTime;

    protected override void Watch()
    {
        if (m_flDelayCheckTime > c_flShortest && !IsPlaying)
        {
            CsIngameData.Instance.IngameManagement?.DirectingEnd(false);
            End();
        }
        m_flDelayCheckTime += Time.Delta;
    }
}

/// <summary>Introduces the opponent who is waiting there. The screen fades to black before the last shot ends.</summary>
public class CsCinematicSceneIntroChief : CsCinematicScene
{
    const float c_flFade = 0.6f;

    bool m_bEnded;

    protected override void Watch()
    {
        if (!m_bEnded && (!IsPlaying || Left < c_flFade))
        {
            m_bEnded = true;
            CsIngameData.Instance.IngameManagement?.DirectingEnd(true);
        }
        if (!IsPlaying)
            End();
    }
}
