/*
 * Each Update moves the alpha by the frame time and keeps the picture's other colour channels;
 * Shown starts again opaque and fading out.
 */
namespace Mrvn;

/// <summary>Fades a picture out and back in, one second each way.</summary>
public class CsImageFrame : Component
{
    Image m_image;
    float m_flAlpha = 1;
    bool m_bFor = true;

    protected override void Shown()
    {
        m_image = Get<Image>();
        (m_bFor, m_flAlpha) = (true, 1);
    }

    protected override void Update()
    {
        m_flAlpha = Math.Clamp(m_flAlpha + (m_bFor ? -Time.Delta : Time.Delta), 0, 1);
        // Clamp returns exactly 0 or 1 at the ends, so comparing floats works here.
        if (m_flAlpha is 0 or 1)
            m_bFor = m_flAlpha == 1;
        m_image.Color = (m_image.Color ?? Color.White) with { A = m_flAlpha };
    }
}
