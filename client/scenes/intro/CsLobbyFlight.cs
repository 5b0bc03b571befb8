namespace Mrvn;

/// <summary>The background of the title page: a camera that slowly circles above the landscape.</summary>
public class CsLobbyFlight : Component
{
    Timeline m_flight;

    protected override void Created()
    {
        Get<Video>().Loops = true;
        m_flight = Node.Parent!.Get<Timeline>("LobbyCamera");
        (m_flight.Film, m_flight.Wrap) = (Assets.Get<Film>("Film/Lobby"), Wrap.Loop);
        m_flight.Bind(0, m_flight.Node);
    }

    protected override void Update()
    {
        if (Get<Video>().IsPlaying)
            m_flight.Play();
    }
}

/// <summary>An animal that strolls back and forth, resting in between.</summary>
public class CsStroll : Component
{
    const float c_flSpeed = .8f, c_flWalk = 5, c_flRest = 4;

    float m_flTime;

    protected override void Created() => m_flTime = Rand.Range(0, c_flWalk + c_flRest);

    protected override void Update()
    {
        m_flTime += Time.Delta;
        if (m_flTime >= c_flWalk + c_flRest)
        {
            m_flTime = 0;
            Node.Angles += new Vector3(0, 180, 0);
        }
        var bWalks = m_flTime < c_flWalk;
        Get<Animator>().Set("status", bWalks ? 1 : 0);
        if (bWalks)
            Node.Position += Node.Forward * c_flSpeed * Time.Delta;
    }
}
