namespace Mrvn;

// Keeps both a tall monster's head and the hero's feet in the picture: the camera moves back, comes down and looks up. The player's own
// angle and zoom are left unchanged, so the view returns to them after the fight.
public partial class CsInGameCamera
{
    /// <summary>Maximum distance in metres between the hero and the monster's edge.</summary>
    const float c_flTallRange = 20;

    /// <summary>How much further away and how much lower the camera can go, as fractions of its distance and pitch.</summary>
    const float c_flFarthest = 1.6f, c_flLowest = 0.75f;
    const float c_flStep = 0.05f, c_flTallPace = 2.5f;

    /// <summary>
    /// How far from the centre heads and feet may be, as a fraction of the way to the picture's edge. Bars and buttons cover the rest.
    /// </summary>
    const float c_flHeadRoom = 0.66f, c_flFootRoom = 0.62f;

    /// <summary>Allows for horns, wings and leaves above the head.</summary>
    const float c_flCrown = 1.18f;

    /// <summary>
    /// If the hero leaps past the monster, the camera follows after this many seconds; until then it doesn't come closer.
    /// </summary>
    const float c_flPassing = 1.5f;

    float m_flTallAt = float.MinValue;

    /// <summary>The monster kept in the picture, even while the hero fights smaller ones around it.</summary>
    CsMonster? m_csTall;

    /// <summary>0 is the player's own view, 1 the furthest the camera goes back.</summary>
    float m_flBack;

    /// <summary>How far above its usual target the camera looks, in metres.</summary>
    protected float m_flLookUp;

    /// <summary>Nobody turns this view, so it also has to show a monster that stands beside the hero or on the camera's side of him.</summary>
    public virtual bool IsFixed => false;

    /// <summary>The position on the orbit from which both are visible, as far as the terrain allows.</summary>
    Vector3 StepBack(Vector3 vtOwn)
    {
        var (flBack, flLookUp) = (0f, 0f);
        if (FindTall() is { } vtHead)
            if (IsFixed || Vector3.Dot(vtHead - m_vtCenter, vtOwn with { Y = 0 }) < 0)
            {
                m_flTallAt = Time.Now;
                while (
                    !Shows(StepBack(vtOwn, flBack), vtHead, out flLookUp) && flBack < 1 && CanStandAt(StepBack(vtOwn, flBack + c_flStep))
                )
                    flBack += c_flStep;
            }
            else if (Time.Now < m_flTallAt + c_flPassing)
                (flBack, flLookUp) = (m_flBack, m_flLookUp);
        m_flBack = Settle(m_flBack, flBack);
        m_flLookUp = Settle(m_flLookUp, flLookUp);
        return m_flBack == 0 ? vtOwn : StepBack(vtOwn, m_flBack);
    }

    /// <summary>Terrain mustn't hide the hero's feet either.</summary>
    bool CanStandAt(Vector3 vtOffset)
    {
        var vtFeet = Hero!.Position + Vector3.UnitY * 0.4f;
        var vtWay = m_vtCenter + vtOffset - Vector3.UnitY * c_flRoom - vtFeet;
        return Sees(vtOffset) && !Physics.Raycast(vtFeet, vtWay, vtWay.Length(), out _, Physics.Layers("Terrain"));
    }

    static float Settle(float fl, float flTo) =>
        MathF.Abs(flTo - fl) < 0.002f ? flTo : float.Lerp(fl, flTo, Math.Clamp(c_flTallPace * Time.Delta, 0, 1));

    static Vector3 StepBack(Vector3 vtOwn, float flBack)
    {
        var (vtLevel, flLength) = (vtOwn with { Y = 0 }, vtOwn.Length());
        if (vtLevel.Length() < 0.01f)
            return vtOwn;
        var (flSin, flCos) = MathF.SinCos(MathF.Asin(vtOwn.Y / flLength) * (1 - c_flLowest * flBack));
        return (Vector3.Normalize(vtLevel) * flCos + Vector3.UnitY * flSin) * flLength * (1 + c_flFarthest * flBack);
    }

    /// <summary>Whether the hero's feet stay in the picture when the camera looks up far enough to show the head.</summary>
    bool Shows(Vector3 vtOffset, Vector3 vtHead, out float flLookUp)
    {
        var (flAway, flHalf) = ((vtOffset with { Y = 0 }).Length(), MathF.Tan(float.DegreesToRadians(m_flFieldOfView / 2)));
        var vtView = (vtOffset with { Y = 0 }) / -flAway;
        float Rise(Vector3 vt) =>
            vt - m_vtCenter - vtOffset is var vtWay ? MathF.Atan2(vtWay.Y, Math.Max(0.1f, Vector3.Dot(vtWay, vtView))) : 0;
        if (IsFixed && !IsAhead(vtHead - m_vtCenter - vtOffset, vtView, flHalf))
        {
            flLookUp = 0;
            return false;
        }
        var flOwn = Rise(m_vtCenter);
        var flUp = Math.Max(0, Rise(vtHead) - MathF.Atan(flHalf * c_flHeadRoom) - flOwn);
        flLookUp = flAway * (MathF.Tan(flOwn + flUp) - MathF.Tan(flOwn));
        return flUp == 0 || Rise(Hero!.Position) >= flOwn + flUp - MathF.Atan(flHalf * c_flFootRoom);
    }

    bool IsAhead(Vector3 vtWay, Vector3 vtView, float flHalf)
    {
        var (flAhead, flAside) = (Vector3.Dot(vtWay, vtView), Vector3.Dot(vtWay, new(vtView.Z, 0, -vtView.X)));
        return MathF.Abs(flAside) < flAhead * flHalf * m_camera!.Pixels.X / m_camera.Pixels.Y * c_flHeadRoom;
    }

    /// <summary>How far up the camera can look without losing the hero's feet. Terrain may have moved it closer to him.</summary>
    protected float HighestLook(Vector3 vtEye)
    {
        static float Away(Vector3 vt) => (vt with { Y = 0 }).Length();
        var (vtFeet, vtCenter) = (Hero!.Position - vtEye, m_vtCenter - vtEye);
        var flFoot = MathF.Atan(MathF.Tan(float.DegreesToRadians(m_flFieldOfView / 2)) * c_flFootRoom);
        return Math.Max(0, Away(vtCenter) * MathF.Tan(MathF.Atan2(vtFeet.Y, Away(vtFeet)) + flFoot) - vtCenter.Y);
    }

    Vector3? FindTall()
    {
        // Scripts and staged scenes choose their own view.
        if (
            m_bZoom
            || m_bFirstEnter
            || World.Directing
            || m_enDungeonCameraPlay is not (EnCameraPlay.None or EnCameraPlay.Normal)
        )
            return null;
        if (
            World.TargetTransform is var trTarget
            && trTarget != null
            && trTarget.Tag == "Monster"
            && trTarget.Find<CsMonster>() is { } monster
            && (!IsInReach(m_csTall) || HeightOf(monster) > HeightOf(m_csTall!))
        )
            m_csTall = monster;
        else if (trTarget == null && CsDungeonKind.Now != null && !IsInReach(m_csTall))
            m_csTall = FindWaiting();
        return IsInReach(m_csTall) ? m_csTall!.Node.Position + Vector3.UnitY * HeightOf(m_csTall) * c_flCrown : null;
    }

    /// <summary>In a dungeon, the tallest monster nearby is shown even before the player has targeted it.</summary>
    static CsMonster? FindWaiting()
    {
        CsMonster? tallest = null;
        foreach (var unit in CsGameData.Instance.ListMonsterObjectInfo)
            if (unit is CsMonster monster && IsInReach(monster) && (tallest == null || HeightOf(monster) > HeightOf(tallest)))
                tallest = monster;
        return tallest;
    }

    static float HeightOf(CsMonster monster) => monster.Find<Figure>() is { } figure ? figure.Height : monster.Height;

    static bool IsInReach(CsMonster? monster) =>
        monster != null
        && !monster.Dead
        && monster.Node.ActiveInTree
        && Vector3.Distance(monster.Node.Position, Hero!.Position) < c_flTallRange + monster.Radius;
}
