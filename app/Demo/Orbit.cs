/*
 * Places the camera after each update, looking at a point 1.2 above the hero; without a hero it
 * stays put.
 */
namespace Morvane;

/// <summary>A camera around the hero.</summary>
public sealed class Orbit : Component
{
    float _yaw = 8, _pitch = 20, _distance = 8.5f;

    protected override void AfterUpdate()
    {
        if (Scenes.FindNode("Hero") is not { } hero) return;
        if (Input.IsHeld(PointerButton.Right))
        {
            _yaw += Input.Axis("Mouse X") * 5;
            _pitch = Math.Clamp(_pitch - Input.Axis("Mouse Y") * 4, 4, 70);
        }
        _distance = Math.Clamp(_distance - Input.Axis("Mouse ScrollWheel") * 8, 3, 18);
        var focus = hero.Position + new Vector3(0, 1.2f, 0);
        Node.Angles = new(_pitch, _yaw, 0);
        // Forward is read after the new angles are set, so the order matters.
        Node.Position = focus - Node.Forward * _distance;
    }
}
