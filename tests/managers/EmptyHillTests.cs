using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>A village with slimes at one end and nobody at the other.</summary>
public sealed class EmptyHillTests : SceneTest
{
    protected override Game Open()
    {
        Data.continentMapMonsters = [.. Data.continentMapMonsters.Where(field => field.monsterId == Ids.Monster.DewSlime)];
        return new(Setup with { Wild = new() { Herds = [.. Wildlife.Herds.Where(herd => herd.MonsterId == Ids.Monster.DewSlime)] } });
    }

    [Fact]
    public void A_hunter_says_that_nobody_is_there_and_goes_where_somebody_is()
    {
        var (client, told) = (Play("Ayla"), new List<string>());
        var hill = new Vector3(-48, .87f, 14);
        Assert.True(client.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(Ids.Continent.Brookhollow, client.Hero.InitEntranceLocationParam, hill, 0)));
        Until(() => client.Do(() => !Player.IsAutoPlaying), seconds: 120);
        Assert.InRange(Vector3.Distance(client.Position, hill), 0, 3);
        client.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        Until(() => client.Do(() => Player.TargetEnemy != null), seconds: 60);
        Assert.Contains("Dew", Assert.Single(told));
        Assert.Equal(EnBattleMode.Auto, client.Do(() => CsIngameData.Instance.AutoBattleMode));
    }

    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
}
