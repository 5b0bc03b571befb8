namespace Mrvn;

/// <summary>Makes units fade in and out, and flash when hit.</summary>
public static class CsDissolveHelper
{
    const string c_strDissolveAmount = "_DissolveAmount";
    const string c_strGlowColor = "_GlowColor";
    const string c_strEnvironmentIntensity = "_envmapintensity";

    static readonly Vector4 s_vtRed = new(1, 0, 0, 1);

    /// <summary>Run as a routine. 0 is fully visible, 1 is gone.</summary>
    public static IEnumerator<Wait> LinearDissolve(Node? trMonster, float from, float to, float time)
    {
        if (trMonster == null || MaterialOf(trMonster) is not { } material)
            yield break;
        material.Set(c_strGlowColor, s_vtRed);
        for (var flElapsed = 0f; flElapsed < time; flElapsed += Time.Delta)
        {
            material.Set(c_strDissolveAmount, from + (to - from) * Math.Clamp(flElapsed / time, 0, 1));
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(0.5f);
        material.Set(c_strDissolveAmount, to);
    }

    /// <summary>Run as a routine. Makes the unit glow for a moment; does nothing if it is already glowing.</summary>
    public static IEnumerator<Wait> Brilliantly(Material? mat, float value, float time)
    {
        if (mat is not { Shader: Material.FigureShader } || mat.GetFloat(c_strEnvironmentIntensity) != 0)
            yield break;
        mat.Set(c_strGlowColor, s_vtRed);
        mat.Set(c_strEnvironmentIntensity, value);
        yield return Wait.Seconds(time);
        mat.Set(c_strEnvironmentIntensity, 0);
    }

    public static void ResetBrilliantly(Material? mat)
    {
        if (mat is { Shader: Material.FigureShader })
            mat.Set(c_strEnvironmentIntensity, 0);
    }

    /// <summary>The material of the unit's figure; null for objects without one.</summary>
    public static Material? MaterialOf(Node trUnit) =>
        trUnit.FindBelow<Figure>() is { Material: { Shader: Material.FigureShader } material } ? material : null;
}

/// <summary>Uses long shadows in the lobby, and the player's settings everywhere else.</summary>
public class CsShadowSetting : Component
{
    const float c_flLobbyDistance = 240;

    float m_flPrevShadowDistance;

    protected override void Started()
    {
        m_flPrevShadowDistance = Quality.ShadowDistance;
        Update();
    }

    protected override void Update()
    {
        if (Scenes.Active.Name == "LoginLobby")
            IntroShadow();
        else
            DefaultShadow();
    }

    public void IntroShadow() => Quality.ShadowDistance = c_flLobbyDistance;

    public void DefaultShadow() => Quality.ShadowDistance = m_flPrevShadowDistance;
}
