namespace Mrvn;

/// <summary>
/// A hero controlled by keys alone: W and S move, A and D turn the camera, Shift doubles the speed. The in-game camera follows.
/// </summary>
public class CsTestPlayer : Component
{
    /// <summary>Metres per second.</summary>
    const float c_flBack = 5;

    /// <summary>Radians per second.</summary>
    const float c_flTurn = 1.5f;

    protected virtual float MoveSpeed => 5;

    protected override void Created()
    {
        if (CsSceneLoad.IsAlone)
            CsGameData.Instance.MyHeroTransform = Node;
    }

    protected override void Update()
    {
        var camera = CsIngameData.Instance.InGameCamera;
        if (camera == null)
            return;
        if (Input.IsHeld(Key.A) != Input.IsHeld(Key.D))
            camera.ChangeRightandLeftValue(c_flTurn * Time.Delta, Input.IsHeld(Key.D));
        Node.Angles = new(0, float.RadiansToDegrees(camera.RightAndLeft), 0);
        var flPace = Input.IsHeld(Key.W) ? MoveSpeed * (Input.IsHeld(Key.Shift) ? 2 : 1) : Input.IsHeld(Key.S) ? -c_flBack : 0;
        // The large radius also finds the ground of a land that has just replaced another.
        if (Navigation.Nearest(Node.Position + Node.Forward * flPace * Time.Delta, 100, out var vtGround))
            Node.Position = vtGround;
    }
}

/// <summary>A faster version that also drives its animator. Space attacks.</summary>
public class CsDevTestPlayer2 : CsTestPlayer
{
    protected override float MoveSpeed => 10;

    protected override void Update()
    {
        base.Update();
        Get<Animator>().Set("status", Input.IsHeld(Key.W) ? 2 : Input.IsHeld(Key.S) ? 1 : 0);
        if (Input.WasHit(Key.Space))
            Get<Animator>().Play("Skill02");
    }
}
