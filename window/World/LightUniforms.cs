using Engine.Art;

namespace Engine.Window;

static class LightUniforms
{
    public static void Set(this Light l, GpuProgram p, CameraView c)
    {
        p.Set("uEye", c.Eye);
        p.Set("uHero", c.Focus);
        p.Set("uSunDir", l.SunDir);
        p.Set("uSun", l.Sun);
        p.Set("uSkyLight", l.SkyLight);
        p.Set("uGroundLight", l.GroundLight);
        p.Set("uZenith", l.Zenith); p.Set("uHorizon", l.Horizon); p.Set("uGlow", l.Glow); p.Set("uFog", l.Fog);
    }
}
