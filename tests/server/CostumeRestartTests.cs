/*
 * Follows costumes and titles through a server restart. Each test obtains them by giving the item
 * and using it from its slot, puts them on, restarts, and then checks both the login answer and
 * what Describe reports for the hero. The player returned by AfterRestart replaces the old one,
 * and all later requests go through it.
 */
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
        // Costumes are listed in the order they were used, Captain first with 0 as its remaining
        // time. Festival, the second, must still have between six and seven days, counted in
        // seconds.
        Assert.Equal((CostumeFacts.Captain, 2, 0f), (login.equippedCostumeId, login.costumes.Length, login.costumes[0].remainingTime));
        Assert.InRange(login.costumes[1].remainingTime, 6 * 86400, 7 * 86400);
        Assert.Equal(CostumeFacts.Captain, Game.Run(() => Game.The<Entrance>().Describe(HeroOf(ayla)).equippedCostumeId));
    }

    /// <summary>The client is told at the login that nothing is worn, and nothing tells it otherwise later.</summary>
    [Fact]
    public void What_ran_out_while_its_owner_was_away_is_not_worn_when_he_buys_it_again()
    {
        const int racer = TitleFacts.Racer, festival = CostumeFacts.Festival;
        var ayla = Veteran("Ayla");
        Buy(ayla);
        ayla.Ask<CostumeEquipResponseBody>(new CostumeEquipCommandBody { costumeId = festival });
        ayla.Ask<DisplayTitleSetResponseBody>(new DisplayTitleSetCommandBody { titleId = racer });
        ayla.Ask<ActivationTitleSetResponseBody>(new ActivationTitleSetCommandBody { titleId = racer });
        ayla.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        // Eight days are more than the seven the costume can have left at most, so it runs out
        // before the restart.
        Clock.Pass(8 * 86400);

        ayla = AfterRestart(ayla);
        // Buying before the login makes the hero own the same ids once more, so a worn id left
        // over from before would match an owned item and show up as worn.
        Buy(ayla);
        var seen = Game.Run(() => Game.The<Entrance>().Describe(HeroOf(ayla)));
        var login = ayla.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = ayla.HeroId });
        Assert.Equal((0, 0), (seen.equippedCostumeId, seen.displayTitleId));
        // Nothing worn is -1 for the costume in the login answer but 0 in Describe, while the
        // display title is 0 in both.
        Assert.Equal((-1, 0, 0), (login.equippedCostumeId, login.displayTitleId, login.activationTitleId));
        Assert.Equal((1, 1), (login.costumes.Length, login.titles.Length));

        void Buy(Player player)
        {
            Give(player, (CostumeFacts.CostumeItem + festival, 1), (TitleFacts.TitleItem + racer, 1));
            player.Ask<CostumeItemUseResponseBody>(
                new CostumeItemUseCommandBody { slotIndex = SlotOf(player, CostumeFacts.CostumeItem + festival) }
            );
            player.Ask<TitleItemUseResponseBody>(
                new TitleItemUseCommandBody { slotIndex = SlotOf(player, TitleFacts.TitleItem + racer) }
            );
        }
    }
}
