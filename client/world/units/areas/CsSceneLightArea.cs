namespace Mrvn;

/// <summary>The lighting of a place: sun, fog and colour mood. Where areas overlap, the one with the lowest rank counts.</summary>
public sealed record SceneSettingValue(
    Vector3 LightColor,
    float LightIntensity,
    Quaternion LightRotation,
    float ShadowsStrength,
    float ShadowBias,
    float ShadowNormalBias,
    Vector3 FogColor,
    float FogStart,
    float FogEnd,
    string Mood = "",
    float BlendAmount = 1,
    int AreaRank = 0
)
{
    public static SceneSettingValue Of(Sun sun, Air air) =>
        new(
            sun.Color,
            sun.Intensity,
            sun.Node.Rotation,
            sun.ShadowStrength,
            sun.ShadowBias,
            sun.ShadowNormalBias,
            air.FogColor,
            air.FogStart,
            air.FogEnd
        );

    /// <summary>Colours change at once; everything else is blended from the previous values.</summary>
    public void Show(Sun sun, Air air, SceneSettingValue from, float flPart)
    {
        (sun.Color, air.FogColor) = (LightColor, FogColor);
        (sun.ShadowBias, sun.ShadowNormalBias) = (ShadowBias, ShadowNormalBias);
        (sun.Intensity, sun.ShadowStrength) = (
            float.Lerp(from.LightIntensity, LightIntensity, flPart),
            float.Lerp(from.ShadowsStrength, ShadowsStrength, flPart)
        );
        sun.Node.Rotation = Quaternion.Lerp(from.LightRotation, LightRotation, flPart);
        (air.FogStart, air.FogEnd) = (float.Lerp(from.FogStart, FogStart, flPart), float.Lerp(from.FogEnd, FogEnd, flPart));
    }
}

/// <summary>
/// Part of a place with its own lighting, such as a deep forest or a cave. Unspecified values are those of the surrounding scene. It must
/// be below its scene's manager.
/// </summary>
public class CsSceneLightArea : CsBaseArea
{
    // Set by the scene; below 0 means the surrounding value.
    readonly Color m_colorLight;
    readonly float m_flLightIntensity = -1;
    readonly float m_flLightPitch = -1;
    readonly float m_flLightYaw = -1;
    readonly float m_flShadowsStrength = -1;
    readonly float m_flShadowBias = -1;
    readonly float m_flShadowNormalBias = -1;
    readonly Color m_colorFog;
    readonly float m_flFogStart = -1;
    readonly float m_flFogEnd = -1;
    readonly string m_strMood = "";
    readonly float m_flBlendAmount = 1;
    readonly int m_nAreaRank = 1;

    CsSceneLightAreaManager? m_csSceneLightAreaManager;

    public int AreaRank => m_nAreaRank;
    public string Mood => m_strMood;
    public float BlendAmount => m_flBlendAmount;

    protected override void Created() =>
        m_csSceneLightAreaManager = Node.Parent == null ? null : Node.Parent.Find<CsSceneLightAreaManager>();

    public SceneSettingValue TargetSceneSetting(SceneSettingValue scene) => scene with
    {
        LightColor = Linear(m_colorLight) ?? scene.LightColor,
        LightIntensity = m_flLightIntensity < 0 ? scene.LightIntensity : m_flLightIntensity,
        LightRotation = m_flLightPitch < 0 ? scene.LightRotation : Pose.Rotation(new(m_flLightPitch, Math.Max(0, m_flLightYaw), 0)),
        ShadowsStrength = m_flShadowsStrength < 0 ? scene.ShadowsStrength : m_flShadowsStrength,
        ShadowBias = m_flShadowBias < 0 ? scene.ShadowBias : m_flShadowBias,
        ShadowNormalBias = m_flShadowNormalBias < 0 ? scene.ShadowNormalBias : m_flShadowNormalBias,
        FogColor = Linear(m_colorFog) ?? scene.FogColor,
        FogStart = m_flFogStart < 0 ? scene.FogStart : m_flFogStart,
        FogEnd = m_flFogEnd < 0 ? scene.FogEnd : m_flFogEnd,
        Mood = m_strMood,
        BlendAmount = m_flBlendAmount,
        AreaRank = m_nAreaRank,
    };

    static Vector3? Linear(Color color) =>
        color == default ? null : new(MathF.Pow(color.R, 2.2f), MathF.Pow(color.G, 2.2f), MathF.Pow(color.B, 2.2f));

    protected override void EnterAction() => Play(true);
    protected override void ExitAction() => Play(false);

    void Play(bool bEnter)
    {
        if (m_csSceneLightAreaManager != null)
            m_csSceneLightAreaManager.SetPlay(this, bEnter);
    }
}

/// <summary>Blends the lighting of a scene into that of the area the hero is in, and back.</summary>
public class CsSceneLightAreaManager : Component
{
    const float c_flBlendTime = 1;
    const float c_flMoodTime = 0.5f;

    readonly List<CsSceneLightArea> m_listSceneLightArea = [];
    SceneSettingValue? m_DefaultSceneSetting;
    CsSceneLightArea? m_csCurrent;
    Routine? m_routine;

    public IReadOnlyList<CsSceneLightArea> EnterSceneLightAreaList => m_listSceneLightArea;

    /// <summary>The area whose lighting is active; null for that of the scene itself.</summary>
    public CsSceneLightArea? Current => m_csCurrent;

    public void SetPlay(CsSceneLightArea csSceneLightArea, bool bisEnter)
    {
        if (bisEnter && !m_listSceneLightArea.Contains(csSceneLightArea))
            m_listSceneLightArea.Add(csSceneLightArea);
        else if (!bisEnter)
            m_listSceneLightArea.Remove(csSceneLightArea);
        // Among equal ranks, the area that the hero entered first wins.
        var next = m_listSceneLightArea.Where(area => area != null).MinBy(area => area.AreaRank);
        if (ReferenceEquals(next, m_csCurrent) || Sun.Main == null || Air.Main == null)
            return;
        // The time of day may have changed since the hero was last in an area.
        if (m_DefaultSceneSetting == null || m_routine is not { IsDone: false } && m_csCurrent == null)
            m_DefaultSceneSetting = SceneSettingValue.Of(Sun.Main, Air.Main);
        m_csCurrent = next;
        m_routine?.Stop();
        m_routine = Run(
            Blend(Sun.Main, Air.Main, next == null ? m_DefaultSceneSetting : next.TargetSceneSetting(m_DefaultSceneSetting), next == null)
        );
    }

    static IEnumerator<Wait> Blend(Sun sun, Air air, SceneSettingValue to, bool bHome)
    {
        var from = SceneSettingValue.Of(sun, air);
        air.BlendTo(to.Mood, c_flMoodTime, to.BlendAmount);
        for (var flTime = 0f; flTime < c_flBlendTime; flTime += Time.Delta)
        {
            to.Show(sun, air, from, flTime / c_flBlendTime);
            yield return Wait.Frame;
        }
        to.Show(sun, air, from, 1);
        if (bHome)
            air.Restore();
    }
}

/// <summary>A place with a view that is worth an entry in the illustrated book. It works like the areas of other quests.</summary>
public class CsSceneryArea : CsQuestArea;

/// <summary>Creates a template in its place when the scene starts.</summary>
public class CsAreaInstanceObj : Component
{
    readonly Template? goReplacer;

    protected override void Started() => goReplacer?.Create(Node);
}

/// <summary>Does the same with a simplified version of an object.</summary>
public class CsAreaLoDReplacer : CsAreaInstanceObj;
