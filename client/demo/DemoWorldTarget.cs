namespace Morvane.Demo;

/// <summary>The place that the guide leads to.</summary>
public sealed class DemoWorldTarget : Component
{
    public float m_interactionRadius = 3.5f, m_markerHeight = 2.8f;

    public Vector3 MarkerPosition => Node.Position + new Vector3(0, m_markerHeight, 0);

    /// <summary>Only the horizontal distance counts.</summary>
    public bool IsInRange(Vector3 position)
    {
        var way = position - Node.Position;
        return new Vector2(way.X, way.Z).Length() <= m_interactionRadius;
    }
}

/// <summary>A flickering fire.</summary>
public sealed class DemoCampfire : Component
{
    // Set by the scene. The light is a glow on the ground.
    public Projector? m_light;
    public Node[] m_flames = [];
    public float m_baseIntensity = 2.4f;

    protected override void Update()
    {
        var t = Time.Now;
        if (m_light != null)
        {
            var intensity = (.88f + .07f * MathF.Sin(8.7f * t) + .05f * MathF.Sin(17.3f * t)) * m_baseIntensity;
            m_light.Color = m_light.Color with { W = intensity * .2f };
        }
        for (var i = 0; i < m_flames.Length; i++)
        {
            if (m_flames[i] == null) continue;
            var k = .9f + .12f * MathF.Sin(t * (i + 6) + 1.7f * i);
            m_flames[i].LocalScale = new(.34f * k, .85f * (1.08f - .1f * k), .34f * k);
            m_flames[i].LocalAngles = new(0, t * (12 + 7 * i), 5 * MathF.Sin(5 * t + i));
        }
    }
}
