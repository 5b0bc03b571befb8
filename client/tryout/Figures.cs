namespace Mrvn;

// For trying out animation clips and cameras: ./play --scene TryoutFigure

/// <summary>
/// Feeds the movement keys to an animator that blends between clips, as "Vertical" and "Horizontal". Space plays the cheer.
/// </summary>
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

/// <summary>Switches between the two cameras below its node with the keys 1 and 2.</summary>
public class CsCinemaSwapCam : Component
{
    protected override void Update()
    {
        for (var i = 0; i < 2; i++)
            if (Input.WasHit(Key.Digit1 + i))
                (Node.Children[i].Active, Node.Children[1 - i].Active) = (true, false);
    }
}

/// <summary>When "Char" comes near, sets the "status" parameter of the animator below its node.</summary>
public class CsCinemaAnimTrigger : Component, ITriggerEnter
{
    int m_nAnimStatus;

    void ITriggerEnter.TriggerEnter(Collider other)
    {
        if (other.Node.Name == "Char")
            Node.FindBelow<Animator>()?.Set("status", m_nAnimStatus);
    }
}
