namespace Mrvn;

/// <summary>Accompanies the staged scene in the boss's room: the ground shakes twice, and the camera moves closer before the end.</summary>
public class CsMainQuestDungeonTimeline : Component
{
    const float c_flFirstShake = 2, c_flSecondShake = 6, c_flBeforeEnd = 2;

    readonly string m_strFilm = "";

    /// <summary>Which figures of the boss's room the film's tracks move, in order.</summary>
    readonly string m_strActors = "";
    CsSceneDun01_Quest1? m_csSceneDun01_Quest1;
    Timeline m_playableDirector;
    int m_nShakeCount;

    protected override void Created()
    {
        m_playableDirector = Get<Timeline>();
        m_csSceneDun01_Quest1 = Node.Parent == null ? null : Node.Parent.Find<CsSceneDun01_Quest1>();
        if (m_strFilm != "")
            CastActors();
    }

    void CastActors()
    {
        m_playableDirector.Film = CsIngameData.Instance.LoadAsset<Film>(m_strFilm);
        var stage = m_csSceneDun01_Quest1 == null ? null : m_csSceneDun01_Quest1.EffectTaxian;
        if (stage != null)
            foreach (var (nTrack, strActor) in m_strActors.Split(',').Index())
                m_playableDirector.Bind(nTrack, stage.Find(strActor));
    }

    protected override void Update()
    {
        if (!m_playableDirector.IsPlaying)
            End();
        else if (CsIngameData.Instance.InGameCamera is var camera && camera != null && m_playableDirector.Time > NextStepAt)
            Step(camera, ++m_nShakeCount);
    }

    // A short scene has no time for the second shake.
    float NextStepAt => m_nShakeCount switch
    {
        0 => c_flFirstShake,
        1 when m_playableDirector.Duration > c_flSecondShake => c_flSecondShake,
        1 or 2 => m_playableDirector.Duration - c_flBeforeEnd,
        _ => float.MaxValue,
    };

    void Step(CsInGameCamera camera, int nStep)
    {
        if (nStep == 1)
            camera.DoShake(11, false);
        else if (nStep == 2 && m_playableDirector.Duration > c_flSecondShake)
            camera.DoShake(10, false);
        else
        {
            camera.ChangeCamera(bUpDown: false, bRightLeft: false, bZoom: true, 0, 0, 1, 1);
            m_nShakeCount = 3;
        }
    }

    // Before the scene begins, nothing waits for its end.
    void End()
    {
        if (m_csSceneDun01_Quest1 == null || !m_csSceneDun01_Quest1.IsPlayTimeline)
            return;
        m_csSceneDun01_Quest1.IsPlayTimeline = false;
        Node.Destroy();
    }
}
