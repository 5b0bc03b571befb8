/*
 * Plays the scenes Tryout and TryoutFigure with the real content and drives the hero by held keys,
 * then checks where he has got to and what has reacted. Time moves only through Steps, in frames
 * of a thirtieth of a second.
 */
using Mrvn;

namespace Tests.Tryout;

/// <summary>The scenes in which developers inspect places and figures without a server.</summary>
public sealed class TryoutTests()
    : ClientTest(new() { Sources = [new FolderSource(ContentFolder.Home)], Library = Ingame.SceneTest.Library })
{
    void Steps(int count)
    {
        for (var i = 0; i < count; i++) App.Step(1 / 30f);
    }

    // Thirty frames make one second, so the distance of 3 to 6 measured after holding W is also
    // the hero's speed per second.
    void Hold(Key key)
    {
        App.Input.KeyDown(key);
        Steps(30);
        App.Input.KeyUp(key);
    }

    [Fact]
    public void A_hero_walks_through_one_land_after_another()
    {
        Scenes.Load("Tryout");
        Steps(10);
        var hero = CsGameData.Instance.MyHeroTransform!;
        var start = hero.Position;
        Hold(Key.W);
        Assert.InRange(Vector3.Distance(start, hero.Position), 3, 6);
        Hold(Key.U);
        Assert.Equal("Area2_Alliance", Assert.Single(Scenes.All).Name);
        // The variable was filled in the first land, so this asks whether that same hero has
        // outlived the change of scene.
        Assert.True(hero != null && CsIngameData.Instance.InGameCamera != null);
        // It is of no use in a game that is being played.
        Scenes.Add("Tryout");
        Steps(10);
        Assert.Single(Scenes.FindAll<CsSceneLoad>());
    }

    [Fact]
    public void A_figure_does_something_when_the_hero_comes_near()
    {
        var errors = new List<string>();
        App.Logged += line => { if (line.Level == LogLevel.Error) errors.Add(line.Text); };
        Scenes.Load("TryoutFigure");
        Steps(10);
        var friend = Scenes.GetNode("Friend/Deva").Get<Animator>();
        Assert.Equal("Idle", friend.State?.Name);
        Hold(Key.W);
        Assert.Equal("Cheer", friend.State?.Name);
        Hold(Key.Digit2);
        Assert.Equal("Distant", Camera.Main!.Node.Name);
        Assert.Empty(errors);
    }
}
