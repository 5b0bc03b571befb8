using ClientCommon;
using Mrvn;
using SampleWorld;

namespace Tests.Ingame;

/// <summary>What a place looks like where the hero goes.</summary>
public sealed class LooksRoadTests : SceneTest
{
    [Fact]
    public void The_light_changes_in_the_wood_and_comes_back_outside()
    {
        var client = Play("Ayla", equip: hero => (hero.Sheet.ContinentId, hero.Sheet.Position) = (Ids.Continent.GilderWood, new PDVector3(-34, .7f, -28)));
        var outside = Light(client);
        client.Walk(new(-34, .7f, -46));
        Until(() => Light(client) == (.85f, 70f, "Grove"));
        client.Walk(new(-34, .7f, -28));
        Until(() => Light(client) == outside with { Mood = "Grove" } && client.Do(() => Air.Main!.MoodAmount) == 0);
        client.Do(() => Air.Main!.Hour = 23);
        Assert.NotEqual(outside.Fog, Light(client).Fog);                           // the night is its own again
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_guide_runs_ahead_and_small_things_move_by_themselves()
    {
        var client = Play("Ayla");
        var goal = client.Position + new Vector3(0, 0, 14);
        client.Walk(goal);
        var (guide, many, area, blur) = client.Do(() =>
        {
            var (scene, hero) = (CsIngameData.Instance.Scene!.Node, CsGameData.Instance.MyHeroTransform!);
            var guide = CsNavigator.Create(scene);
            guide.Play(hero, hero.Get<Agent>());
            var many = new Node("Many", scene);
            _ = new Node("OriginEffect", many) { Active = false };
            many.Add<CsEffectMultiObject>();
            var area = new Node("Area", scene);
            area.Add<Projector>();
            area.Add<CsSkillAreaDrawer>().StartSizeUpRadius(4, 0.5f, 1);
            return (guide, many, area, scene.Add<CsInGameCameraBlur>());
        });
        Steps(3);
        Assert.True(client.Do(() => Air.Main!.Blur) > 0);
        Until(() => client.Do(() => Vector3.Distance(guide.Node.Position, goal)) < 2);
        client.Do(guide.Stop);
        Until(() => client.Do(() => many.Children.Length) == 6);
        Steps(60);
        Assert.Equal((false, 6, 4f, 180f, 0f, false), client.Do(() => (guide.Activity, many.Children.Length, area.Get<Projector>().Size, area.Get<Projector>().Angle, Air.Main!.Blur, blur.Enabled)));
        Assert.Empty(client.Errors);
    }

    static (float Sun, float Fog, string Mood) Light(SceneClient client) => client.Do(() => (Sun.Main!.Intensity, Air.Main!.FogEnd, Air.Main!.Mood));
}
