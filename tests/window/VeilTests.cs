using Engine.Art;
using Engine.Window;

namespace Tests.OnScreen;

/// <summary>What fades away in front of the hero, seen from ten metres behind him.</summary>
public class VeilTests : ClientTest
{
    static readonly Vector3 s_eye = new(0, 4, -10), s_hero = new(0, 1, 0);

    public VeilTests() : base(new() { Sources = [new FolderSource(ContentFolder.Home)], Log = _ => { } }) { }

    [Theory]
    [InlineData(0, -5, true)] // right in front of him
    [InlineData(1.8f, -4, false)] // beside the line of sight
    [InlineData(1.8f, -8.5f, true)] // there, but right in front of the camera
    [InlineData(0, 3, false)] // behind him
    public void A_pillar_in_front_of_the_hero_fades(float x, float z, bool gives) =>
        Assert.Equal(gives, new Standing(null!, 0, 100, new(x, 0, z), 30, new(-.5f, 0, -.5f), new(.5f, 5, .5f)).IsBetween(s_eye, s_hero));

    [Theory]
    [InlineData(0, -10, true)] // still in front of him
    [InlineData(4, -9, true)] // just beside the line of sight, where it would flicker
    [InlineData(0, 10, false)] // behind him, as the camera has turned round
    [InlineData(10, 0, false)]
    public void A_faded_pillar_comes_back_quickly_where_it_hides_nothing(float x, float z, bool staysAway)
    {
        var pillar = new Standing(null!, 0, 100, new(0, 0, -5), 0, new(-.5f, 0, -.5f), new(.5f, 5, .5f));
        Assert.Equal(staysAway, pillar.Fade(Standing.Gone, step: 1, new(x, 4, z), s_hero) > 1);
    }

    [Theory]
    [InlineData(0, false)] // through the opening
    [InlineData(-2, true)] // a pillar
    public void A_portal_fades_only_if_its_stones_hide_the_hero(float x, bool gives)
    {
        var stones = App.Library.Model("portal").Mesh;
        Assert.Equal(
            gives,
            new Standing(null!, 0, 100, new(x, 0, -3), 0, stones.Low, stones.High) { Hollow = stones }.IsBetween(s_eye, s_hero)
        );
    }

    [Theory]
    [InlineData("InteractionObject", -3, true)]
    [InlineData("InteractionObject", 3, false)] // the hero stands in front of it, and the camera too
    [InlineData("Monster", -3, false)]
    public void A_wide_door_fades_only_if_it_hides_the_hero(string tag, float z, bool isPale)
    {
        var figure = new Node("Door") { Tag = tag, Position = new(0, 0, z) }.Add<Figure>();
        figure.Location = "models/arch-wide";
        var haze = new Haze();
        var pale = 0f;
        for (var time = 0f; time < 1; time += .1f)
        {
            var picture = new Picture(new(s_eye, s_hero), WorldView.Studio, time);
            haze.Begin(picture);
            pale = haze.Of(figure, picture.Place(figure), picture);
        }
        Assert.Equal(isPale, pale > .5f);
    }
}
