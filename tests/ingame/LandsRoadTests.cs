using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Walks that a hero does by itself, from land to land.</summary>
public sealed class LandsRoadTests : SceneTest
{
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    [Theory]
    [InlineData(Ids.Npc.Ivo, "Area7_Valmore")]
    [InlineData(Ids.Npc.Selma, "Area2_Alliance")]
    public void Whoever_is_sent_to_somebody_finds_all_the_gates(int npcId, string scene)
    {
        var client = Play("Ayla");
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Level = 30);
        var npc = client.Do(() => CsGameData.Instance.GetNpcInfo(npcId)!);
        client.Do(() => CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.Nation!.NationId, npc));
        Until(() => client.Do(() => CsIngameData.Instance.Scene?.Node.Name == scene) && client.Stands && Vector3.Distance(client.Position, npc.Position) <= npc.InteractionMaxRange + 1, 400);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }
}
