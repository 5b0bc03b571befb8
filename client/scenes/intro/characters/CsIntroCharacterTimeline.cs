/*
 * Plays a film on the stage's director and keeps the hero, camera, collider and voice in step with
 * it. TimeLineCreateStart and TimeLineSelectStart both go through Start, which clears the last
 * scene, loads film and voice by job, and calls TimeLineStart to bind and play them. Update then
 * watches the director and calls TimeLineFinish when the film ends. The wrap mode set in Start
 * tells TimeLineFinish which of the two scenes it was. Nothing plays unless Created found both the
 * hero's node and a director.
 */
namespace Mrvn;

/// <summary>
/// Plays the short scenes in which a hero is introduced: one when a job is selected, another when an existing hero is selected. It sits on
/// the hero's stage, next to the model and the camera.
/// </summary>
public class CsIntroCharacterTimeline : Component
{
    const float c_flGaiaVoiceDelay = .63f;
    const string c_strBackdrop = "Prefab/Select/Effect/CharSelect_BackFX";

    Node? m_trCharacter;
    Node? m_trCharacterCamera;
    Animator? m_animatorCamera;
    Animator? m_animatorCharacter;
    Collider? m_colliderCharacter;
    Timeline? m_playableDirector;
    Film? m_timelineAsset;
    Node? m_goEffect;
    Sound? m_audioClip;
    SoundSource? m_audioSource;
    int m_nJobId;
    /// <summary>
    /// The hero's yaw as placed on the stage, read in Created before a scene can turn him.
    /// </summary>
    float m_flEulerAnglesY;
    /// <summary>
    /// Set when the ending has been handled, so Update runs TimeLineFinish once although its end
    /// condition stays true on later frames.
    /// </summary>
    bool m_bFinish;
    bool m_bInit;
    /// <summary>
    /// Whether the animator has reported Intro as true; until it does, Update sets the parameter
    /// again.
    /// </summary>
    bool m_bSelboolIntro;
    Routine? m_sound;

    /// <summary>
    /// False without a director too. CsRotateCharacter ignores drags while this is true.
    /// </summary>
    public bool IsPlaying => m_playableDirector != null && m_playableDirector.IsPlaying;

    protected override void Created()
    {
        m_trCharacter = Node.Find("Character");
        if (m_trCharacter == null)
        {
            Log.Warning($"CsIntroCharacterTimeline: 'Character' not found under {Node.Name}, component disabled.");
            Enabled = false;
            return;
        }
        m_flEulerAnglesY = m_trCharacter.Angles.Y;
        m_animatorCharacter = m_trCharacter.Find<Animator>();
        m_colliderCharacter = m_trCharacter.Find<Collider>();
        if (m_colliderCharacter == null)
            Log.Info($"CsIntroCharacterTimeline: no Collider on 'Character' of {Node.Name}, skip collider toggle.");
        if (m_trCharacter.Find<CsHeadLookPlayer>() is { } headLook)
            headLook.Enabled = false;
        m_trCharacterCamera = Node.Find("IntroCamera/CharacterCamera");
        m_animatorCamera = Node.Find<Animator>("IntroCamera/CharacterCamera");
        (m_playableDirector, m_audioSource) = (Find<Timeline>(), Find<SoundSource>());
        // Stays false after the early return above as well, so CheckCanPlay covers a missing hero
        // and a missing director.
        m_bInit = m_playableDirector != null;
        if (!m_bInit)
            Log.Warning($"CsIntroCharacterTimeline: no director on {Node.Name}, timeline disabled.");
    }

    public void TimeLineCreateStart(int nJobId)
    {
        Log.Info($"CsIntroCharacterTimeline     TimeLineCreateStart ???   : {nJobId}");
        if (CheckCanPlay())
            Start(nJobId, "Create", Wrap.Hold);
    }

    public void TimeLineSelectStart(int nJobId)
    {
        Log.Info($"CsIntroCharacterTimeline     TimeLineSelectStart    : {nJobId}");
        if (!CheckCanPlay())
            return;
        // Has to follow the check, so that a stage that can't play leaves its camera alone.
        // TimeLineFinish resets it only after a Create scene.
        SetCameraBool("Select", true);
        Start(nJobId, "Select", Wrap.None);
    }

    void Start(int nJobId, string strKind, Wrap enWrap)
    {
        TimeLineClear();
        // The enum's name is part of the asset paths, so renaming a member breaks loading. A job
        // outside 1 to 4 gives no film, which TimeLineStart reports as an error.
        var strJob = nJobId is >= 1 and <= 4 ? ((EnJob)nJobId).ToString() : "";
        m_timelineAsset = strJob == "" ? null : CsIngameData.Instance.LoadAsset<Film>($"Prefab/Select/TimeLine/{strJob}{strKind}Timeline");
        m_audioClip = strJob == "" ? null : CsIngameData.Instance.LoadAsset<Sound>($"Sound/CharacterSelect/{strJob}_select");
        m_playableDirector!.Wrap = enWrap;
        TimeLineStart(nJobId);
    }

    public void TimeLineStart(int nJobId)
    {
        if (!CheckCanPlay())
            return;
        if (m_timelineAsset == null)
        {
            Log.Error($"CsIntroCharacterTimeline: timeline of job {nJobId} failed to load ({Node.Name}).");
            return;
        }
        // PlaySound reads this field to decide on the voice delay, so it must be set before the
        // routine is run.
        m_nJobId = nJobId;
        m_trCharacter!.Rotation = Pose.Yaw(180);
        m_playableDirector!.Film = m_timelineAsset;
        BindTracks(m_playableDirector, m_timelineAsset.TrackCount);
        // The routine also creates the backdrop, so that needs a clip and a sound source as well.
        if (m_audioClip != null && m_audioSource != null)
            m_sound = Run(PlaySound(m_timelineAsset));
        m_playableDirector.Time = 0;
        m_playableDirector.Play();
        SetCameraBool("Create", false);
        m_bFinish = false;
        SetCharacterBool("Intro", true);
        // Read back rather than assumed: if the animator doesn't report the value yet, Update
        // keeps trying.
        m_bSelboolIntro = GetCharacterBool("Intro");
    }

    /// <summary>
    /// Tracks are bound by position: 0 and 1 move the hero, 2 the camera. The count is checked
    /// first because a film may have fewer tracks; one with two leaves the camera unbound.
    /// </summary>
    void BindTracks(Timeline director, int nTracks)
    {
        if (nTracks > 0)
            director.Bind(0, m_trCharacter);
        if (nTracks > 1)
            director.Bind(1, m_trCharacter);
        if (nTracks > 2 && m_trCharacterCamera != null)
            director.Bind(2, m_trCharacterCamera);
    }

    public bool CheckCanPlay()
    {
        if (m_bInit && m_trCharacter != null && m_playableDirector != null)
            return true;
        Log.Warning($"CsIntroCharacterTimeline: not initialized ({Node.Name}), skip timeline.");
        return false;
    }

    /// <summary>
    /// Undoes what the last scene left behind: a voice still waiting to play, the Select pose and
    /// the backdrop. The collider stays off until a Select scene ends, so the ray of
    /// CsRotateCharacter can't hit it before then.
    /// </summary>
    public void TimeLineClear()
    {
        Stop(m_sound);
        if (m_trCharacter == null)
            return;
        SetCharacterBool("Select", false);
        if (m_goEffect != null)
            m_goEffect.Destroy();
        if (m_colliderCharacter != null)
            m_colliderCharacter.Enabled = false;
    }

    protected override void Update()
    {
        if (!m_bInit || m_playableDirector == null || m_timelineAsset == null)
            return;
        // Two tests, because a director may reach the end and still count as playing, or stop and
        // no longer report the end time.
        if (m_playableDirector.Time >= m_timelineAsset.Duration || !m_playableDirector.IsPlaying)
        {
            if (!m_bFinish)
                TimeLineFinish();
            return;
        }
        if (!m_bSelboolIntro)
        {
            m_bSelboolIntro = GetCharacterBool("Intro");
            SetCharacterBool("Intro", true);
        }
        // Replaces the half turn from TimeLineStart on the frames while the film plays. After the
        // end Update returns earlier, so a rotation made by the player is kept.
        m_trCharacter!.Rotation = Pose.Yaw(m_flEulerAnglesY);
    }

    public void TimeLineFinish()
    {
        m_bFinish = true;
        m_trCharacter!.Active = true;
        // Wrap.None marks the Select scene, after which the hero can be touched and takes his
        // Select pose. The Create scene holds its last frame and only switches the camera's
        // parameters.
        if (m_playableDirector!.Wrap == Wrap.None)
        {
            if (m_colliderCharacter != null)
                m_colliderCharacter.Enabled = true;
            SetCharacterBool("Select", true);
            return;
        }
        SetCameraBool("Create", true);
        SetCameraBool("Select", false);
    }

    // Gaia lifts his sword before he speaks.
    IEnumerator<Wait> PlaySound(Film film)
    {
        if (m_nJobId == (int)EnJob.Gaia)
            yield return Wait.Seconds(c_flGaiaVoiceDelay);
        // The setting silences only the voice; the backdrop below still appears.
        if (CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.EffectSound) == 1)
            m_audioSource!.PlayOnce(m_audioClip);
        if (film.TrackCount <= 2)
            yield break;
        // Waits for the end of the camera's track, index 2, or for the director to stop, whichever
        // comes first.
        while (m_playableDirector!.IsPlaying && m_playableDirector.Time < film.EndOf(2))
            yield return Wait.Frame;
        if (CsIngameData.Instance.LoadAsset<Template>(c_strBackdrop) is { } backdrop)
            m_goEffect = backdrop.Create(m_trCharacter);
    }

    /// <summary>
    /// False without an animator, so Update then repeats its attempt on each playing frame, to no
    /// effect.
    /// </summary>
    public bool GetCharacterBool(string strParam) => m_animatorCharacter != null && m_animatorCharacter.GetBool(strParam);

    public void SetCharacterBool(string strParam, bool bValue)
    {
        if (m_animatorCharacter != null)
            m_animatorCharacter.Set(strParam, bValue);
    }

    void SetCameraBool(string strParam, bool bValue)
    {
        if (m_animatorCamera != null)
            m_animatorCamera.Set(strParam, bValue);
    }
}
