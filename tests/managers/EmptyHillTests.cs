using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>A village with slimes at one end and no monsters at the other.</summary>
public sealed class EmptyHillTests : SceneTest
{
    protected override Game Open()
    {
        Data.continentMapMonsters = [.. Data.continentMapMonsters.Where(field => field.monsterId == Ids.Monster.DewSlime)];
        return new(Setup with { Wild = new() { Herds = [.. Wildlife.Herds.Where(herd => herd.MonsterId == Ids.Monster.DewSlime)] } });
    }

    [Theory]
    [InlineData(1, "Dew", EnBattleMode.Auto)]
    [InlineData(29, "nobody to fight", EnBattleMode.None)]
    public void Auto_battle_in_an_empty_area_goes_to_suitable_monsters_or_stops(int level, string words, EnBattleMode then)
    {
        var (client, told) = (Play("Ayla", equip: hero => hero.Sheet.Level = level), new List<string>());
        var hill = new Vector3(-48, .87f, 14);
        Assert.True(
            client.Do(() =>
                CsGameEventToIngame.Instance.OnEventMapMove(Ids.Continent.Brookhollow, client.Hero.InitEntranceLocationParam, hill, 0)
            )
        );
        Until(() => client.Do(() => !Player.IsAutoPlaying), seconds: 120);
        Assert.InRange(Vector3.Distance(client.Position, hill), 0, 3);
        client.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        Until(() => client.Do(() => Player.TargetEnemy != null || CsIngameData.Instance.AutoBattleMode == EnBattleMode.None), seconds: 60);
        Assert.Contains(words, Assert.Single(told));
        Assert.Equal(then, client.Do(() => CsIngameData.Instance.AutoBattleMode));
    }

    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
}
