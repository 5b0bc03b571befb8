namespace Mrvn;

/// <summary>
/// The trailer: a series of landscapes below the scene's node "Film". Each has a camera with its own path and a line of the story on the
/// page. Landscapes without a readable film are left out.
/// </summary>
public class CsTrailerFilm : Component
{
    // Prepare may have left a landscape visible, so even a trailer that is skipped at once has something to hide.
    const int c_nUnknown = -2;

    readonly List<(Node Shot, Node Line, Film Film)> m_shots = [];
    Node m_trFilm;
    int m_nShown = c_nUnknown;

    /// <summary>Shows one of the landscapes before the trailer starts.</summary>
    public static void Prepare(int nShot)
    {
        var shots = Scenes.GetNode("Film").Children;
        for (var i = 0; i < shots.Length; i++)
            shots[i].Active = i == nShot;
    }

    protected override void Created()
    {
        m_trFilm = Scenes.GetNode("Film");
        foreach (var (i, shot) in m_trFilm.Children.Index())
            if (Assets.Find<Film>($"Film/Trailer{i + 1}") is { } film)
            {
                m_shots.Add((shot, Node.Parent!.Get($"Lines/Line{i + 1}"), film));
                CsUIData.Instance.SetText(m_shots[^1].Line, $"INTRO_TRAILER_{i + 1}", true);
            }
        Get<Video>().Length = m_shots.Sum(shot => shot.Film.Duration);
        // The heroes come last, so there is time to build them.
        foreach (var figure in m_trFilm.FindAll<Figure>())
            figure.Prepare();
    }

    protected override void Update()
    {
        if (Get<Video>().IsPlaying)
            Cut(ShotAt(Get<Video>().Time));
    }

    protected override void Hidden() => Cut(-1);

    int ShotAt(float flTime)
    {
        for (var i = 0; i < m_shots.Count - 1; i++)
            if ((flTime -= m_shots[i].Film.Duration) < 0)
                return i;
        return m_shots.Count - 1;
    }

    void Cut(int nShot)
    {
        if (nShot == m_nShown || m_trFilm == null)
            return;
        m_nShown = nShot;
        foreach (var shot in m_trFilm.Children)
            shot.Active = nShot >= 0 && shot == m_shots[nShot].Shot;
        for (var i = 0; i < m_shots.Count; i++)
            m_shots[i].Line.Active = i == nShot;
        if (nShot < 0)
            return;
        // It was read while the logo was shown. Without this line, the first picture would have no ground.
        _ = m_shots[nShot].Shot.Get<Landscape>("Ground").Place;
        Roll(m_shots[nShot].Shot.Get<Timeline>("Camera"), m_shots[nShot].Film);
    }

    static void Roll(Timeline timeline, Film film)
    {
        (timeline.Film, timeline.Wrap) = (film, Wrap.Hold);
        timeline.Bind(0, timeline.Node);
        timeline.Play();
    }
}
