namespace Mrvn;

// During a conversation, the camera looks over the hero's shoulder at both people.
public partial class CsInGameCamera
{
    const float c_flTalkBlend = 0.7f;
    const float c_flTalkFieldOfView = 40;

    /// <summary>
    /// The camera's position relative to the hero's feet, and the height it aims at. The aim is low because text covers the bottom of the
    /// picture.
    /// </summary>
    readonly record struct TalkView(float Behind, float Beside, float Height, float Aim, float MiddleOfLeft = c_flTalkMiddleOfLeft);

    // Seen over the shoulder, wings would hide the other person, a mount would show only its back, and a cart would fill the picture. These
    // are therefore viewed from the side.
    static readonly TalkView s_onFoot = new(2.1f, 1.7f, 1.8f, 0.7f),
        s_withWings = new(1.3f, 2.6f, 1.9f, 0.8f, MiddleOfLeft: 0.25f),
        s_onMount = new(1.4f, 4, 2.5f, 1.3f),
        s_onCart = new(0, 6.5f, 2.8f, 0.7f);

    /// <summary>Nobody is viewed from closer than a monster of this height: the other person must fit into the picture too.</summary>
    const float c_flTalkLeastHeight = 2;

    /// <summary>The point between the two people that the camera looks at.</summary>
    const float c_flTalkMiddle = 0.65f;

    /// <summary>The same for a hero who is seen from the side and on the right, where the quest's rewards would cover him.</summary>
    const float c_flTalkMiddleOfLeft = 0.05f;

    /// <summary>The other person is at most this far from that point. Somebody four metres away would be outside the picture.</summary>
    const float c_flTalkWidth = 3;

    /// <summary>For people who are taller than this, the camera looks up a little.</summary>
    const float c_flTalkUsualHeight = 2;

    /// <summary>The height at which both people must be visible.</summary>
    const float c_flTalkHead = 1.4f;

    /// <summary>
    /// How far the camera moves forward if something behind the hero is in the way, and how much it moves aside for each metre of that.
    /// </summary>
    static readonly float[] s_aflTalkForward = [0, 1, 2];
    const float c_flTalkAside = 0.7f;

    /// <summary>View distance of heroes and monsters during a conversation: they would stand in front of the camera.</summary>
    const float c_flNowhere = 0.01f;

    /// <summary>
    /// Bystanders this close to the camera aren't shown. Most stand beside it or behind it, but may hold a long sword into the picture.
    /// </summary>
    const float c_flTalkReach = 3.2f;

    /// <summary>
    /// Up to this distance, nor are those who stand beside the picture, between these angles: their swords would float into it.
    /// </summary>
    const float c_flTalkSwords = 9, c_flTalkEdge = 32, c_flTalkOutside = 55;

    /// <summary>Nor are those who stand this close to the line from the camera to one of the two people.</summary>
    const float c_flTalkCover = 1;

    /// <summary>The part of that line from which on somebody stands beside them.</summary>
    const float c_flTalkBeside = 0.85f;

    readonly List<Figure> m_listAside = [];

    Node? m_trSpeaker;
    Vector3 m_vtTalkFrom, m_vtTalkTo;
    float m_flTalk;

    public bool IsTalk => m_trSpeaker != null;

    /// <summary>Starts a conversation view. Null ends it, and the camera swings back.</summary>
    public void ShowTalk(Node? trSpeaker)
    {
        if (ReferenceEquals(trSpeaker, m_trSpeaker)) // somebody who has gone meanwhile would equal null
            return;
        m_trSpeaker = trSpeaker;
        CameraCullDistance(c_flUnitDistance);
        ShowBystanders();
        if (Hero == null)
            return;
        if (trSpeaker != null)
        {
            PlaceForTalk(Hero.Position, trSpeaker.Position);
            HideBystanders(trSpeaker, Hero.Position);
        }
        if (Hero.Find<CsMyPlayer>() is { } player)
            player.LowerWeapon(trSpeaker != null);
    }

    void HideBystanders(Node trSpeaker, Vector3 vtHero)
    {
        foreach (var npc in CsGameData.Instance.ListNpcObjectInfo)
            if (EngineObject.Exists(npc) && npc.GetTransform() is var trNpc && trNpc != trSpeaker)
                Hide(trNpc, trNpc);
        foreach (var cart in CsGameData.Instance.ListCartObjectInfo.Where(EngineObject.Exists))
            if (!cart.GetCartObject().RidingCart && cart.GetCartObject().Wagon is var trWagon && trWagon != null)
                Hide(trWagon, cart.GetTransform());

        void Hide(Node trShown, Node trUnit)
        {
            if (
                (((trUnit.Position - m_vtTalkFrom) with { Y = 0 }).Length() < c_flTalkReach
                    || IsBesidePicture(trUnit.Position)
                    || Covers(trUnit.Position, vtHero)
                    || Covers(trUnit.Position, trSpeaker.Position))
                && trShown.Find<Figure>() is { Enabled: true } figure
            )
            {
                figure.Enabled = false;
                m_listAside.Add(figure);
            }
        }
    }

    bool IsBesidePicture(Vector3 vtPosition)
    {
        var (vt, vtView) = ((vtPosition - m_vtTalkFrom) with { Y = 0 }, (m_vtTalkTo - m_vtTalkFrom) with { Y = 0 });
        var flCos = Vector3.Dot(vt, vtView) / (vt.Length() * vtView.Length());
        return vt.Length() < c_flTalkSwords && float.RadiansToDegrees(MathF.Acos(flCos)) is > c_flTalkEdge and < c_flTalkOutside;
    }

    /// <summary>Whether somebody stands in front of one of the two people, as seen from the camera.</summary>
    bool Covers(Vector3 vtPosition, Vector3 vtSeen)
    {
        var (vt, vtWay) = ((vtPosition - m_vtTalkFrom) with { Y = 0 }, (vtSeen - m_vtTalkFrom) with { Y = 0 });
        var flAlong = Vector3.Dot(vt, vtWay) / vtWay.LengthSquared();
        return flAlong is > 0 and < c_flTalkBeside && (vt - vtWay * flAlong).Length() < c_flTalkCover;
    }

    void ShowBystanders()
    {
        foreach (var figure in m_listAside)
            if (figure != null) // a cart is gone once it has been handed over
                figure.Enabled = true;
        m_listAside.Clear();
    }

    void PlaceForTalk(Vector3 vtHero, Vector3 vtSpeaker)
    {
        var vtWay = (vtSpeaker - vtHero) with { Y = 0 };
        vtWay = vtWay.Length() > 0.01f ? Vector3.Normalize(vtWay) : Hero!.Forward;
        var player = Hero!.Find<CsMyPlayer>();
        var view = player == null ? s_onFoot
            : player.IsTransformationStateCart() ? s_onCart : player.IsTransformationStateMount() ? s_onMount
            : player.IsTransformationStateMonster() ? ViewMonster(player.Form)
            : CsGameData.Instance.MyHeroInfo?.EquippedWingId > 0 ? s_withWings : s_onFoot;
        // A witch holds her staff upright at her right side even when at peace, so look from the other side if at all possible.
        var bStaff = player != null && player.BaseJobId == (int)EnJob.Witch;
        var flSide = bStaff ? -1 : 1;
        var vtRight = new Vector3(vtWay.Z, 0, -vtWay.X);
        Vector3 From(float flForward, float flSide) =>
            vtHero
            - vtWay * (view.Behind - flForward)
            + vtRight * (view.Beside + flForward * c_flTalkAside) * flSide
            + Vector3.UnitY * view.Height;
        // Prefer a position from which nothing is in the way: first on the other side, then further forward. If there is none, both people
        // should at least be visible.
        var vtHead = Vector3.UnitY * c_flTalkHead;
        bool ShowsHeads(Vector3 vtFrom) => !Landscape.Hides(vtFrom, vtHero + vtHead) && !Landscape.Hides(vtFrom, vtSpeaker + vtHead);
        bool IsClear(Vector3 vtFrom) =>
            IsFree(vtHero, vtFrom - Vector3.UnitY * view.Height)
            && World.IngameManagement?.IsBehindThing(vtFrom, vtSpeaker) != true
            && ShowsHeads(vtFrom);
        var avtFrom = s_aflTalkForward
            .SelectMany(flForward => new[] { (Forward: flForward, Side: flSide), (Forward: flForward, Side: -flSide) })
            .OrderBy(at => bStaff && at.Side != flSide)
            .Select(at => From(at.Forward, at.Side))
            .ToArray();
        // The search ends at the first clear position, as looking for things in the way takes time.
        m_vtTalkFrom = avtFrom.Where(IsClear).Concat(avtFrom.Where(ShowsHeads)).Append(avtFrom[0]).First();
        var bBehindRewards = view.Beside > view.Behind && Vector3.Dot(m_vtTalkFrom - vtHero, vtRight) < 0;
        var flMiddle = bBehindRewards
            ? Math.Max(view.MiddleOfLeft, 1 - c_flTalkWidth / Vector3.Distance(vtHero, vtSpeaker))
            : c_flTalkMiddle;
        var vtMiddle = Vector3.Lerp(vtHero, vtSpeaker, flMiddle);
        vtMiddle.Y = Math.Max(vtMiddle.Y, float.Lerp(vtHero.Y, vtSpeaker.Y, c_flTalkMiddle)); // up a slope, the head would be cut off
        m_vtTalkTo = vtMiddle + Vector3.UnitY * (view.Aim + RoomForHelmet());
    }

    float RoomForHelmet() =>
        m_trSpeaker != null && m_trSpeaker.Find<Figure>() is { } figure ? Math.Max(0, figure.Height - c_flTalkUsualHeight) / 2 : 0;

    /// <summary>
    /// Shows the whole monster that the hero has turned into, from the side. It isn't as long as a mount, which leaves more room for the
    /// other person.
    /// </summary>
    static TalkView ViewMonster(Component? form)
    {
        var flHeight = Math.Max(c_flTalkLeastHeight, form != null && form.Find<Figure>() is { } figure ? figure.Height : 0);
        return new(0, flHeight * 2.2f, flHeight * 0.7f, flHeight * 0.35f, MiddleOfLeft: 0.25f);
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
