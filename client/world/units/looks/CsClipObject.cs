namespace Mrvn;

/// <summary>
/// A roof that opens above the player's hero, who would otherwise be hidden, also when he stands behind it. Within a second, everything
/// more than a metre above his feet disappears.
/// </summary>
public class CsClipObject : Component
{
    const float c_flAboveHero = 1;

    /// <summary>From the middle to the walls. A roof that is open closes later than it has opened, so that it doesn't flicker.</summary>
    const float c_flToWalls = 2.2f, c_flToClose = 2.8f;

    float m_flDownTime;

    public bool isEnable { get; set; }

    protected override void Update()
    {
        if (Find<Figure>() is not { } figure)
            return;
        var hero = CsGameData.Instance.MyHeroTransform;
        var bOpen = isEnable || hero != null && Hides(hero, figure.Height);
        if (!bOpen && m_flDownTime == 0)
            return;
        figure.Material.Set("CLIP_ONE", bOpen ? 1 : 0);
        if (!bOpen)
            m_flDownTime = 0;
        else if (hero != null)
        {
            var flTop = Math.Max(Node.Position.Y + figure.Height, hero.Position.Y + c_flAboveHero);
            figure.Material.Set(
                "_planePos",
                new Vector4(0, float.Lerp(flTop, hero.Position.Y + c_flAboveHero, Math.Min(1, m_flDownTime)), 0, 0)
            );
            m_flDownTime += Time.Delta;
        }
    }

    /// <summary>Whether it stands between the camera and the hero's chest.</summary>
    bool Hides(Node hero, float flHeight)
    {
        if (Camera.Main is var camera && camera == null)
            return false;
        var (vtEye, vtChest) = (camera.Node.Position, hero.Position + Vector3.UnitY);
        var (vtWay, vtHere) = ((vtChest - vtEye) with { Y = 0 }, (Node.Position - vtEye) with { Y = 0 });
        var flPart = Vector3.Dot(vtHere, vtWay) / vtWay.LengthSquared();
        return flPart is > 0 and < 1
            && Vector3.Distance(vtHere, vtWay * flPart) < (m_flDownTime > 0 ? c_flToClose : c_flToWalls)
            && float.Lerp(vtEye.Y, vtChest.Y, flPart) < Node.Position.Y + flHeight;
    }
}

/// <summary>Opens roofs wherever it is. The player's hero carries one.</summary>
public class CsClipArea : Component, ITriggerStay, ITriggerExit
{
    public void TriggerStay(Collider other) => Clip(other, true);
    public void TriggerExit(Collider other) => Clip(other, false);

    static void Clip(Collider other, bool bClip)
    {
        if (other.Node.Find<CsClipObject>() is { } thing)
            thing.isEnable = bClip;
    }
}

/// <summary>Objects that would block the view. They are hidden while the player's hero is inside the area.</summary>
public class CsHideTriggerMainQuestDungeon : CsBaseArea
{
    Node[] m_listHideObject = [];

    protected override void Started() => m_listHideObject = Node.Find("Area_Wall") is var walls && walls != null ? [.. walls.Children] : [];

    protected override void EnterAction() => Show(false);
    protected override void ExitAction() => Show(true);

    void Show(bool bShow)
    {
        foreach (var wall in m_listHideObject)
            if (wall != null)
                wall.Active = bShow;
    }
}
