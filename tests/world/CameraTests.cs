/*
 * Checks how a camera turns points into pixels and pixels into rays, and which camera counts as
 * the main one. All cameras from Make see a screen of 1600 by 900 pixels, on which y grows upwards
 * and z is the depth.
 */
namespace Tests.Figures;

public class CameraTests : ClientTest
{
    Camera Make(Vector3 at, float pitch, float yaw)
    {
        App.Screen.Pixels = new(1600, 900);
        return new Node("Camera") { Position = at, Angles = new(pitch, yaw, 0) }.Add<Camera>();
    }

    /// <summary>
    /// The view is 45 degrees high: 10 * tan(22.5°) = 4.142, so at depth 10 that height lies on the
    /// upper edge, 450 pixels above the middle. The same distance to the right gives 800 + 450 =
    /// 1250.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 10, 800, 450, 10)]
    [InlineData(0, 4.142f, 10, 800, 900, 10)] // 45 degrees high: the upper edge
    [InlineData(4.142f, 0, 10, 1250, 450, 10)] // to the right: x grows
    [InlineData(0, 0, -5, 800, 450, -5)] // behind the camera
    public void A_point_of_the_world_is_projected_to_its_pixel(float x, float y, float z, float px, float py, float depth)
    {
        var at = Make(default, 0, 0).ToScreen(new(x, y, z));
        Assert.True(Vector3.Distance(at, new(px, py, depth)) < .5f, $"{at}");
    }

    [Theory]
    [InlineData(0, 0, 20, 30)]
    [InlineData(800, 450, 35, 200)]
    [InlineData(1599, 10, 60, 310)]
    public void A_ray_through_a_pixel_hits_what_is_visible_there(float px, float py, float pitch, float yaw)
    {
        var camera = Make(new(5, 8, -3), pitch, yaw);
        var ray = camera.ToRay(new(px, py));
        // Goes 20 units along the ray and back through the projection, which must end at the pixel
        // it began with.
        var screen = camera.ToScreen(ray.Origin + ray.Direction * 20);
        Assert.True(Vector2.Distance(new(screen.X, screen.Y), new(px, py)) < .1f, $"{screen}");
        Assert.Contains(camera.Planes, p => Math.Abs(Plane.DotCoordinate(p, ray.Origin + ray.Direction * 20)) < 30);
    }

    [Fact]
    public void The_main_camera_has_the_tag_and_pages_have_their_own()
    {
        var first = Make(default, 0, 0);
        // Without any tagged camera, an untagged one serves as the main camera.
        Assert.Same(first, Camera.Main);
        var preview = new Node("UIChar_Camera") { Tag = "MainCamera" }.Add<Camera>();
        // A camera that draws into a picture is passed over despite its tag, even at the end, when
        // the other tagged one is disabled.
        preview.Picture = "UIChar";
        var main = new Node("Main Camera") { Tag = "MainCamera" }.Add<Camera>();
        Assert.Same(main, Camera.Main);
        Assert.False(main.Shows(App.Layer("UIChar")));
        main.Enabled = false;
        Assert.Same(first, Camera.Main);
        // The planes face inwards: a point straight ahead is on the positive side of each.
        Assert.All(first.Planes, p => Assert.True(Plane.DotCoordinate(p, new(0, 0, 10)) > 0));
    }
}
