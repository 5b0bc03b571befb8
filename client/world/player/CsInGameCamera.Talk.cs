namespace Mrvn;

// While the hero talks to somebody, the camera looks over the hero's shoulder at both.
public partial class CsInGameCamera
{
    const float c_flTalkBlend = 0.7f;
    const float c_flTalkFieldOfView = 40;

    // Seen from the hero's feet: behind him, beside him, above; and the point between the two that the camera looks at. It lies low, as the
    // text covers the foot of the picture.
    const float c_flTalkBehind = 2.1f, c_flTalkBeside = 1.7f, c_flTalkHeight = 1.8f, c_flTalkMiddle = 0.65f, c_flTalkAim = 0.7f;

    // From so near a cart would fill the picture: it is seen from its side, horse and all.
    const float c_flCartBeside = 6.5f, c_flCartHeight = 2.8f;

    Node? m_trSpeaker;
    Vector3 m_vtTalkFrom, m_vtTalkTo;
    float m_flTalk;

    public bool IsTalk => m_trSpeaker != null;

    /// <summary>Null ends it: the camera swings back.</summary>
    public void ShowTalk(Node? trSpeaker)
    {
        if (trSpeaker == m_trSpeaker)
            return;
        m_trSpeaker = trSpeaker;
        if (trSpeaker != null && Hero != null)
            PlaceForTalk(Hero.Position, trSpeaker.Position);
    }

    void PlaceForTalk(Vector3 vtHero, Vector3 vtSpeaker)
    {
        var vtWay = (vtSpeaker - vtHero) with { Y = 0 };
        vtWay = vtWay.Length() > 0.01f ? Vector3.Normalize(vtWay) : Hero!.Forward;
        var bOnCart = Hero!.Find<CsMyPlayer>() is { } player && player.IsTransformationStateCart();
        var (flBehind, flBeside, flHeight) = bOnCart ? (0, c_flCartBeside, c_flCartHeight) : (c_flTalkBehind, c_flTalkBeside, c_flTalkHeight);
        var vtSide = new Vector3(vtWay.Z, 0, -vtWay.X) * flBeside;
        // On the side where nothing stands.
        if (!IsFree(vtHero, vtHero - vtWay * flBehind + vtSide) && IsFree(vtHero, vtHero - vtWay * flBehind - vtSide))
            vtSide = -vtSide;
        m_vtTalkFrom = vtHero - vtWay * flBehind + vtSide + Vector3.UnitY * flHeight;
        m_vtTalkTo = Vector3.Lerp(vtHero, vtSpeaker, c_flTalkMiddle) + Vector3.UnitY * c_flTalkAim;
    }

    static bool IsFree(Vector3 vtFrom, Vector3 vtTo) => !Navigation.Raycast(vtFrom, vtTo, out _);

    void Talk()
    {
        var flStep = Time.Delta / c_flTalkBlend;
        m_flTalk = Math.Clamp(m_flTalk + (m_trSpeaker != null ? flStep : -flStep), 0, 1);
        if (m_flTalk == 0)
            return;
        var fl = m_flTalk * m_flTalk * (3 - 2 * m_flTalk);
        Node.Position = Vector3.Lerp(Node.Position, m_vtTalkFrom, fl);
        Node.LookAt(Vector3.Lerp(m_vtCenter, m_vtTalkTo, fl));
        if (m_camera != null)
            m_camera.FieldOfView += (c_flTalkFieldOfView - m_camera.FieldOfView) * fl;
    }
}
