namespace Mrvn;

/// <summary>
/// A film of the story. The template names it, and a camera "Camera" plays it, while that of the game rests; whatever else stands in the template
/// is there as long as the film. When it is over, the player has his screen again.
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

/// <summary>Shows a place. However short its film is, it is seen for three seconds.</summary>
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

/// <summary>Shows who waits there. The screen grows dark before the last picture is over.</summary>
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
