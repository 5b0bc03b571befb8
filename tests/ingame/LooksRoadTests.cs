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

    static (float Sun, float Fog, string Mood) Light(SceneClient client) => client.Do(() => (Sun.Main!.Intensity, Air.Main!.FogEnd, Air.Main!.Mood));
}
