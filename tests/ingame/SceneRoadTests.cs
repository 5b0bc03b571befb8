using Mrvn;

namespace Tests.Ingame;

/// <summary>From the choice of a hero into the world.</summary>
public sealed class SceneRoadTests : SceneTest
{
    [Fact]
    public void A_hero_stands_in_the_village_within_five_seconds()
    {
        var client = Arrive("Ayla");
        var seconds = Until(() => client.Do(() => CsIngameData.Instance.ActiveScene));
        Assert.InRange(seconds, 0, 5);
        Assert.Equal("Area1_Zarivoz", client.Place.Node.Name);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }
}
