namespace Mrvn;

// For clips, and for how figures are filmed: ./play --scene TryoutFigure

/// <summary>Hands the keys to an animator that fades between clips: "Vertical" and "Horizontal". Space cheers.</summary>
public class TestAnimatorController : Component
{
    protected override void Update()
    {
        var animator = Get<Animator>();
        animator.Set("Vertical", Input.Axis("Vertical"));
        animator.Set("Horizontal", Input.Axis("Horizontal"));
        if (Input.WasHit(Key.Space))
            animator.Play("Cheer");
    }
}

/// <summary>Two cameras below its node: 1 shows what the first one sees, 2 the second.</summary>
public class CsCinemaSwapCam : Component
{
    protected override void Update()
    {
        for (var i = 0; i < 2; i++)
            if (Input.WasHit(Key.Digit1 + i))
                (Node.Children[i].Active, Node.Children[1 - i].Active) = (true, false);
    }
}

/// <summary>When "Char" comes near, the figure below its node does something: a status of its animator.</summary>
public class CsCinemaAnimTrigger : Component, ITriggerEnter
{
    int m_nAnimStatus;

    void ITriggerEnter.TriggerEnter(Collider other)
    {
        if (other.Node.Name == "Char")
            Node.FindBelow<Animator>()?.Set("status", m_nAnimStatus);
    }
}
