/*
 * Starts automatic battle in a world whose list of herds is empty, and checks after 300 steps that
 * the hero hasn't moved and that the mode is still on, so finding no target doesn't end it.
 */
using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>A land without monsters.</summary>
public sealed class EmptyHillTests : SceneTest
{
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    [Fact]
    public void Auto_battle_keeps_searching_where_nobody_is()
    {
        var client = Play("Ayla");
        var start = client.Position;
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        Steps(300);
        Assert.Equal((start, EnBattleMode.Auto), (client.Position, client.Do(() => CsIngameData.Instance.AutoBattleMode)));
    }
}
