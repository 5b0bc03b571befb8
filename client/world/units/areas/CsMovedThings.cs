namespace Mrvn;

// Small objects that move by themselves. They are used by the templates of places and effects, not by code.

/// <summary>Lies flat and rotates.</summary>
public class CsRotate : Component
{
    readonly float RotationSpeed = 50;

    protected override void AfterUpdate() => Node.Angles = new(90, Time.Now * RotationSpeed % 360, 0);
}

/// <summary>Starts to rotate after a delay.</summary>
public class RotateObject : Component
{
    readonly Vector3 RotateOffset;
    readonly float m_delay;
    Vector3 RotateMulti;
    float m_Time;

    protected override void Created() => m_Time = Time.Now;

    protected override void Update()
    {
        if (Time.Now <= m_Time + m_delay)
            return;
        RotateMulti = Vector3.Lerp(RotateMulti, RotateOffset, Math.Clamp(Time.Delta, 0, 1));
        Node.Rotation *= Pose.Rotation(RotateMulti * Time.BeatShare);
    }
}

/// <summary>Always faces the player.</summary>
public class BillBoard : Component
{
    protected override void Update()
    {
        if (Camera.Main != null)
            Node.Rotation = Camera.Main.Node.Rotation;
    }
}

/// <summary>Turns towards the camera, but only about the axes that aren't fixed. With the height fixed it stays upright.</summary>
public class FixBillboard : Component
{
    readonly bool m_flFixedX;
    readonly bool m_flFixedY;
    readonly bool m_flFixedZ;

    protected override void Update()
    {
        if (Camera.Main == null)
            return;
        var (vtOwn, vtCamera) = (Node.Position, Camera.Main.Node.Position);
        Node.LookAt(new(m_flFixedX ? vtOwn.X : vtCamera.X, m_flFixedY ? vtOwn.Y : vtCamera.Y, m_flFixedZ ? vtOwn.Z : vtCamera.Z));
    }
}

/// <summary>An effect that slides towards its child "TargetPoint", which moves along with it.</summary>
public class CsEffecMoveObject : Component
{
    const float c_flDurationTime = 10, c_flLerpValue = 10;

    Node m_flMovePos;
    float m_flTime;

    protected override void Started() => (m_flMovePos, m_flTime) = (Get<Node>("TargetPoint"), Time.Now);

    protected override void Update()
    {
        if (Time.Now > m_flTime && Time.Now < m_flTime + c_flDurationTime)
            Node.Position = Vector3.Lerp(Node.Position, m_flMovePos.Position, Math.Clamp(Time.Delta * c_flLerpValue, 0, 1));
    }
}

/// <summary>Shows its "OriginEffect" five times, once per second.</summary>
public class CsEffectMultiObject : Component
{
    const int c_nMakeCount = 5;

    protected override void Started() => Run(Make(Get<Node>("OriginEffect")));

    IEnumerator<Wait> Make(Node trEffect)
    {
        for (var nCount = 0; nCount < c_nMakeCount; nCount++)
        {
            yield return Wait.Seconds(1);
            var copy = trEffect.Copy(Node);
            (copy.Position, copy.Rotation, copy.Active) = (Node.Position, Node.Rotation, true);
        }
    }
}

/// <summary>An arrow on a map, identified by its number.</summary>
public class CsCustomMapArrowObject : Component
{
    int m_nArrowNum;

    public int ArrowNum { get => m_nArrowNum; set => m_nArrowNum = value; }
}

/// <summary>Blurs the picture for a few frames, for example after a hit, and then disables itself.</summary>
public class CsInGameCameraBlur : Component
{
    float m_flBlurStrength = 1.8f;
    float m_flBlurWidth = 1;
    int m_nCount;
    int m_nStopCount = 8;

    public float BlurStrength { get => m_flBlurStrength; set => m_flBlurStrength = value; }
    public float BlurWidth { get => m_flBlurWidth; set => m_flBlurWidth = value; }
    public int StopCount { get => m_nStopCount; set => m_nStopCount = value; }

    public void SetCameraBlur(float flBlurStrength, float flBlurWidth, int nStopCount) =>
        (m_flBlurStrength, m_flBlurWidth, m_nStopCount) = (flBlurStrength, flBlurWidth, nStopCount);

    public void ResetValue() => (m_flBlurStrength, m_flBlurWidth, m_nCount, m_nStopCount) = (1.8f, 1, 0, 8);

    protected override void AfterUpdate()
    {
        var flBlur = m_flBlurStrength * m_flBlurWidth;
        var bOver = m_nCount >= m_nStopCount;
        m_nCount += Time.Beat;
        if (Air.Main != null)
            Air.Main.Blur = bOver ? 0 : flBlur / (1 + flBlur);
        if (!bOver)
            return;
        ResetValue();
        Enabled = false;
    }
}
