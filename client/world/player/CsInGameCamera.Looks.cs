using System.Globalization;

namespace Mrvn;

// Avoiding terrain, view distances, shakes, and colour and blur effects.
public partial class CsInGameCamera
{
    /// <summary>The camera stays above the ground's height multiplied by this.</summary>
    const float c_flAdditionalHeight = 1.05f;
    const float c_flNotLifted = 1000;
    const float c_flMoodTime = 0.5f;

    bool m_bHeightMapPlay;
    byte[] m_abyHeightInfo = [];
    int m_nHeightMapWidth, m_nHeightMapHeight;
    int m_nHeightMapZeroX, m_nHeightMapZeroY, m_nHeightMapZeroZ;
    float m_flCameraOffsetY = c_flNotLifted;

    /// <summary>
    /// Minimum distance in metres between camera and ground, and how high the camera can rise above the hero, as a fraction of its usual
    /// distance.
    /// </summary>
    const float c_flRoom = 1, c_flAbove = 0.8f, c_flLiftPace = 5;

    /// <summary>0 on the orbit, 1 directly above the hero.</summary>
    float m_flLift;

    bool m_bShaking;
    float m_flShakeEndTime;
    float m_flShakeAmount = 0.1f;
    Routine? m_corPostProcess;

    // The height map: one sample per metre, stored in the picture's alpha channel

    void LoadHeightMap()
    {
        var strLocation = "HeightMap/HeightMap_" + Node.Scene?.Name;
        if (!CsRes.Has(strLocation) || World.LoadAsset<Sprite>(strLocation)?.Texture is not { } picture)
        {
            Log.Info("InGameCamera.InitializeHeightInfo()       texture == null");
            return;
        }
        (m_bHeightMapPlay, m_nHeightMapWidth, m_nHeightMapHeight) = (true, picture.Width, picture.Height);
        m_abyHeightInfo = new byte[picture.Texels.Length];
        for (var i = 0; i < m_abyHeightInfo.Length; i++)
            m_abyHeightInfo[i] = picture.Texels[i].A;
        if (Scenes.FindNode("HeightMap_Zero") is var zero && zero != null)
            (m_nHeightMapZeroX, m_nHeightMapZeroY, m_nHeightMapZeroZ) = (
                Whole(zero.Position.X),
                Whole(zero.Position.Y),
                Whole(zero.Position.Z)
            );
        Log.Info($"InitializeHeightInfo     m_nHeightMapZeroY = {m_nHeightMapZeroY}");
    }

    static int Whole(float fl) => (int)MathF.Round(fl);

    float GetMapHeight(Vector3 vtPos)
    {
        var (x, z) = (Whole(vtPos.X - m_nHeightMapZeroX), Whole(vtPos.Z - m_nHeightMapZeroZ));
        var bInside = x >= 0 && x < m_nHeightMapWidth && z >= 0 && z < m_nHeightMapHeight;
        return bInside ? m_nHeightMapZeroY + m_abyHeightInfo[x + z * m_nHeightMapWidth] : 0;
    }

    Vector3 AboveGround(Vector3 vtTo)
    {
        var flGround = Math.Max(GetMapHeight(vtTo) * c_flAdditionalHeight, vtTo.Y);
        var flRate = Math.Min(1, c_flFollowPace * Time.Delta);
        if (flGround - vtTo.Y > 3)
        {
            m_flCameraOffsetY = m_flCameraOffsetY + 0.2f < flGround ? m_flCameraOffsetY : flGround;
            return Vector3.Lerp(Node.Position, vtTo with { Y = m_flCameraOffsetY }, flRate);
        }
        m_flCameraOffsetY = c_flNotLifted;
        var vtDown = Vector3.Lerp(Node.Position, vtTo, flRate);
        return vtDown.Y - vtTo.Y > 0.3f ? vtDown : vtTo;
    }

    /// <summary>If the terrain behind the hero would hide him, the camera moves closer and looks down from above.</summary>
    Vector3 OverGround(Vector3 vtOffset)
    {
        var vtAbove = new Vector3(0, vtOffset.Length() * c_flAbove, 0);
        var flTo = 0f;
        for (var flStep = 0.5f; flStep > 0.01f; flStep /= 2)
            if (!Sees(Vector3.Lerp(vtOffset, vtAbove, flTo)))
                flTo += flStep;
            else if (flTo > 0)
                flTo -= flStep;
            else
                break; // usually nothing is in the way
        m_flLift = float.Lerp(m_flLift, flTo, Math.Min(1, c_flLiftPace * Time.Delta));
        return m_vtCenter + Vector3.Lerp(vtOffset, vtAbove, m_flLift);
    }

    bool Sees(Vector3 vtOffset)
    {
        var vtBelow = vtOffset - Vector3.UnitY * c_flRoom;
        return !Physics.Raycast(m_vtCenter, vtBelow, vtBelow.Length() + c_flRoom, out _, Physics.Layers("Terrain"));
    }

    /// <summary>Sets how far away objects are still drawn. Units use the given distance.</summary>
    public void CameraCullDistance(float flDistance)
    {
        var camera = Camera.Main is var main && main != null ? main : m_camera;
        if (camera == null)
            return;
        var distances = (float[])camera.LayerDistances.Clone();
        foreach (var (strLayer, fl) in (ReadOnlySpan<(string, float)>)
        [
            ("1D_G", 25), ("2D_Terrain", 45), ("2D_G", 45), ("3D_G", 100), ("Terrain", 100), ("Player", 100),
            ("Hero", flDistance), ("Npc", flDistance), ("Monster", flDistance), ("Object", flDistance),
        ])
            if (App.Options.Layers.IndexOf(strLayer) is >= 0 and var nLayer && nLayer < distances.Length)
                distances[nLayer] = fl;
        camera.LayerDistances = distances;
    }

    // Shakes

    public void DoShake(int nShakeLevel, bool bBlur)
    {
        if (m_bShaking || Touch.DragByTouch)
            return;
        var (flSeconds, flAmount) = nShakeLevel switch
        {
            1 => (0.1f, 0.05f),
            2 => (0.2f, 0.1f),
            3 => (0.2f, 0.2f),
            4 => (0.2f, 0.4f),
            10 => (0.8f, 0.3f),
            11 => (1.2f, 0.4f),
            _ => (0, m_flShakeAmount),
        };
        (m_bShaking, m_flShakeEndTime, m_flShakeAmount) = (true, Time.Now + flSeconds, flAmount);
    }

    // Shakes around the camera's regular position, because the hero may keep moving.
    protected void Shake()
    {
        m_bShaking &= !Touch.DragByTouch && Time.Now < m_flShakeEndTime;
        if (m_bShaking)
            Node.Position += Rand.InSphere() * m_flShakeAmount;
    }

    // Colour and blur

    /// <summary>Removes the colours while the hero is dead. Afterwards, those of his surroundings return.</summary>
    public void ChangeTexture(bool bDead)
    {
        var air = Air.Main;
        if (air == null)
            return;
        var lights = Scenes.FindFirst<CsSceneLightAreaManager>();
        var area = lights == null ? null : lights.Current;
        if (bDead || area == null)
            air.BlendTo(bDead ? "BlackWhite" : "", c_flMoodTime);
        else
            air.BlendTo(area.Mood, c_flMoodTime, area.BlendAmount);
    }

    /// <summary>Blurs the picture for a moment.</summary>
    public void PostProcessingStart(bool bBlur, bool bMotionBlur, float flSeconds)
    {
        if (World.Graphic != 0 && m_corPostProcess is not { IsDone: false })
            m_corPostProcess = Run(Soften(bBlur, flSeconds));
    }

    static IEnumerator<Wait> Soften(bool bBlur, float flSeconds)
    {
        var air = Air.Main;
        if (!bBlur || air == null)
            yield break;
        for (var flLeft = flSeconds; flLeft > 0 && air != null; flLeft -= Time.Delta)
        {
            air.Blur = flLeft / flSeconds;
            yield return Wait.Frame;
        }
        if (air != null)
            air.Blur = 0;
    }
}
