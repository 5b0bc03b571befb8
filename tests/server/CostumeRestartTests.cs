using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

public sealed class CostumeRestartTests : BraveWorld
{
    [Fact]
    public void Costumes_are_still_there_after_a_restart()
    {
        var ayla = Veteran("Ayla");
        foreach (var costume in new[] { CostumeFacts.Captain, CostumeFacts.Festival })
        {
            Give(ayla, (CostumeFacts.CostumeItem + costume, 1));
            ayla.Ask<CostumeItemUseResponseBody>(
                new CostumeItemUseCommandBody { slotIndex = SlotOf(ayla, CostumeFacts.CostumeItem + costume) }
            );
        }
        ayla.Ask<CostumeEquipResponseBody>(new CostumeEquipCommandBody { costumeId = CostumeFacts.Captain });

        ayla = AfterRestart(ayla);
        var login = ayla.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = ayla.HeroId });
        Assert.Equal((CostumeFacts.Captain, 2, 0f), (login.equippedCostumeId, login.costumes.Length, login.costumes[0].remainingTime));
        Assert.InRange(login.costumes[1].remainingTime, 6 * 86400, 7 * 86400);
        Assert.Equal(CostumeFacts.Captain, Game.Run(() => Game.The<Entrance>().Describe(HeroOf(ayla)).equippedCostumeId));
    }
}
