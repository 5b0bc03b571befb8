namespace Mrvn;

/// <summary>
/// A roof that opens above the player's hero, who would otherwise be hidden. Within a second of the hero stepping below it, everything
/// more than a metre above his feet disappears.
/// </summary>
public class CsClipObject : Component
{
    const float c_flAboveHero = 1;

    float m_flDownTime;

    public bool isEnable { get; set; }

    protected override void Update()
    {
        if (!isEnable && m_flDownTime == 0 || Find<Figure>() is not { } figure)
            return;
        figure.Material.Set("CLIP_ONE", isEnable ? 1 : 0);
        if (!isEnable)
            m_flDownTime = 0;
        else if (CsGameData.Instance.MyHeroTransform is var hero && hero != null)
        {
            var flTop = Math.Max(Node.Position.Y + figure.Height, hero.Position.Y + c_flAboveHero);
            figure.Material.Set(
                "_planePos",
                new Vector4(0, float.Lerp(flTop, hero.Position.Y + c_flAboveHero, Math.Min(1, m_flDownTime)), 0, 0)
            );
            m_flDownTime += Time.Delta;
        }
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
