namespace Mrvn;

public enum EnUIAnimationType { None, MoveOn, MoveOff, Scale, Quest, QuestClear }

/// <summary>
/// Slides an element in or out, scales it up, or plays the animation for a new or completed quest. The template sets the type and the
/// values; the page only starts it.
/// </summary>
public class CsUiAnimation : Component
{
    // Closer than this counts as arrived.
    const float c_flArrived = 1;
    const string c_strResult = "FX_result";

    Rect m_rectTarget;
    EnUIAnimationType m_enUIAnimationType;
    Vector2 m_v2MoveStartPos;
    Vector2 m_v2MoveEndPos;
    float m_flMoveSpeed;
    float m_flMoveWaitingTime;
    Vector2 m_v2StartScale;
    Vector2 m_v2EndScale;
    float m_flSclaeSpeed;
    float m_flScaleWaitingTime;
    Animator m_animator;
    Routine? m_enumerator;

    public EnUIAnimationType UIType { set => m_enUIAnimationType = value; }

    protected override void Created()
    {
        if (m_rectTarget == null)
            m_rectTarget = Node.Rect;
        if (m_enUIAnimationType == EnUIAnimationType.MoveOff)
            Move(m_v2MoveEndPos);
        else if (m_enUIAnimationType != EnUIAnimationType.None)
            ToStart();
    }

    // Hiding it has ended its coroutine, so put it back to where the next animation starts.
    protected override void Hidden()
    {
        if (m_enUIAnimationType is EnUIAnimationType.Scale or EnUIAnimationType.Quest or EnUIAnimationType.QuestClear)
            ToStart();
        if (m_enUIAnimationType == EnUIAnimationType.QuestClear && m_animator != null)
            m_animator.Node.Active = false;
    }

    void ToStart()
    {
        if (m_enUIAnimationType == EnUIAnimationType.Scale)
            Scale(m_v2StartScale);
        else
            Move(m_v2MoveStartPos);
    }

    void Move(Vector2 v2Position) => m_rectTarget.Position = v2Position;
    void Scale(Vector2 v2Scale) => m_rectTarget.Node.LocalScale = new(v2Scale, 0);

    public void StartAinmation()
    {
        Stop(m_enumerator);
        m_enumerator = Steps() is { } steps ? Run(steps) : null;
    }

    IEnumerator<Wait>? Steps() => m_enUIAnimationType switch
    {
        EnUIAnimationType.MoveOn => StartMoveOn(),
        EnUIAnimationType.MoveOff => StartMoveOff(),
        EnUIAnimationType.Scale => StartSacle(),
        EnUIAnimationType.Quest => StartQuest(),
        EnUIAnimationType.QuestClear => StartQuestClear(),
        _ => null,
    };

    public IEnumerator<Wait> StartMoveOn() => Approach(m_flMoveWaitingTime, m_v2MoveStartPos, m_v2MoveEndPos, m_flMoveSpeed, Move);
    public IEnumerator<Wait> StartMoveOff() => Approach(0, m_v2MoveEndPos, m_v2MoveStartPos, m_flMoveSpeed, Move);
    public IEnumerator<Wait> StartSacle() => Approach(m_flScaleWaitingTime, m_v2StartScale, m_v2EndScale, m_flSclaeSpeed, Scale);

    public IEnumerator<Wait> StartQuest()
    {
        PrepareResult(bIsClear: false);
        yield return Wait.For(StartMoveIn());
    }

    public IEnumerator<Wait> StartQuestClear()
    {
        PrepareResult(bIsClear: true);
        yield return Wait.For(StartMoveIn());
        if (m_animator == null)
            yield break;
        m_animator.Node.Active = true;
        yield return Wait.Until(() => m_animator == null || m_animator.Played >= 1);
        if (m_animator != null)
            m_animator.Get<Node>(c_strResult).Active = true;
    }

    IEnumerator<Wait> StartMoveIn() => Approach(0, m_v2MoveStartPos, m_v2MoveEndPos, m_flMoveSpeed, Move);

    // A new quest shows its seal at once and without motion. For a completed quest the seal is animated and appears later.
    void PrepareResult(bool bIsClear)
    {
        if (m_animator == null)
            return;
        if (!bIsClear)
            m_animator.Node.LocalScale = Vector3.One;
        m_animator.Enabled = bIsClear;
        m_animator.Node.Active = !bIsClear;
        m_animator.Get<Node>(c_strResult).Active = false;
    }

    /// <summary>Moves fast at first and slows down on arrival. Always starts from <c>from</c>, wherever the element is now.</summary>
    static IEnumerator<Wait> Approach(float flWait, Vector2 from, Vector2 to, float flSpeed, Action<Vector2> apply)
    {
        if (flWait != 0)
            yield return Wait.Seconds(flWait);
        while (Vector2.Distance(from, to) >= c_flArrived)
        {
            from += (to - from) * Math.Clamp(Time.Delta * flSpeed, 0, 1);
            apply(from);
            yield return Wait.Frame;
        }
        apply(to);
    }
}
