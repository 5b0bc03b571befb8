/*
 * Plays an alliance between nations from proposal to break, with rulers who act through client
 * commands. Ruler makes a veteran and fills the nation's fund, and Fund reads the money back from
 * the server. The long test depends on its order, because each step starts from the money and
 * proposals that the step before has left.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

/// <summary>Two rulers and their nations, without champions.</summary>
public sealed class AllianceTests : BraveWorld
{
    /// <summary>
    /// Taken from the proposing nation when it applies, and from the other one when it accepts.
    /// </summary>
    const long Price = 3000;

    /// <summary>A hero who rules a nation that has some money.</summary>
    Player Ruler(string name, int nationId)
    {
        var player = Veteran(name);
        Change(player, hero => hero.Sheet.NationId = nationId);
        // Five donations, so that the fund can pay the price. Each ruler gives the same, so the
        // three funds start out equal.
        for (var i = 0; i < 5; i++)
            player.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 3 });
        return player;
    }

    long Fund(int nationId) => Game.The<Nations>().FundOf(nationId);

    [Fact]
    public void An_alliance_costs_both_sides_and_ends_all_other_proposals()
    {
        var (ayla, bo, cai) = (Ruler("Ayla", 1), Ruler("Bo", 2), Ruler("Cai", 3));
        var (weakest, middle, strongest) = (ayla, bo, cai);
        Game.Run(() =>
        {
            // False sorts before true and the sort is stable, so only the ruler of the strongest
            // nation moves to the end. If nation 1 is the strongest, the order is Bo, Cai, Ayla.
            var order = new[] { ayla, bo, cai }.OrderBy(player => HeroOf(player).Sheet.NationId == Game.The<Nations>().Strongest).ToArray();
            (weakest, middle, strongest) = (order[0], order[1], order[2]);
        });
        int Of(Player player) => HeroOf(player).Sheet.NationId;
        // Serves as the starting amount of all three nations.
        var full = Fund(Of(weakest));
        Guid Propose(Player from, Player to) =>
            from.Ask<NationAllianceApplyResponseBody>(new NationAllianceApplyCommandBody { targetNationId = Of(to) }).application.id;

        // The strongest nation can't be asked for an alliance.
        weakest.Ask<NationAllianceApplyResponseBody>(new NationAllianceApplyCommandBody { targetNationId = Of(strongest) }, code: 104);
        var taken = Propose(weakest, middle);
        weakest.Ask<NationAllianceApplyResponseBody>(new NationAllianceApplyCommandBody { targetNationId = Of(middle) }, code: 107);
        // The price has gone once: the proposal was paid for at once, and the refused repetition
        // cost nothing. Cancelling then brings the whole sum back.
        Assert.Equal(full - Price, Fund(Of(weakest)));
        Assert.Equal(
            full,
            weakest
                .Ask<NationAllianceApplicationCancelResponseBody>(new NationAllianceApplicationCancelCommandBody { applicationId = taken })
                .fund
        );

        var one = Propose(weakest, middle);
        Propose(strongest, middle);
        // The proposal was made to somebody else.
        strongest.Ask<NationAllianceApplicationAcceptResponseBody>(
            new NationAllianceApplicationAcceptCommandBody { applicationId = one },
            code: 103
        );
        var alliance = middle
            .Ask<NationAllianceApplicationAcceptResponseBody>(new NationAllianceApplicationAcceptCommandBody { applicationId = one })
            .nationAlliance;
        // The accepting nation has paid as well, while the strongest has its money back, because
        // its own proposal to the same nation ended with the acceptance.
        Assert.Equal((full - Price, full - Price, full), (Fund(Of(weakest)), Fund(Of(middle)), Fund(Of(strongest))));
        strongest.Ask<NationAllianceApplyResponseBody>(new NationAllianceApplyCommandBody { targetNationId = Of(middle) }, code: 106);

        weakest.Ask<ChattingMessageSendResponseBody>(new ChattingMessageSendCommandBody { type = 2, messages = ["Friends!"] });
        // The message reaches the ally and not the third nation.
        Assert.Equal(
            (1, 0),
            (middle.Heard<SEBChattingMessageReceivedEventBody>().Count(), strongest.Heard<SEBChattingMessageReceivedEventBody>().Count())
        );

        var end = new NationAllianceBreakCommandBody { nationAllianceId = alliance.id };
        // A partner can't leave at once, and an outsider can't end the alliance at all.
        weakest.Ask<NationAllianceBreakResponseBody>(end, code: 104);
        strongest.Ask<NationAllianceBreakResponseBody>(end, code: 103);
        Pass(601);
        // The restart comes after the waiting time, so the alliance and its age must have been
        // stored for the break to succeed.
        weakest = AfterRestart(weakest);
        weakest.Ask<NationAllianceBreakResponseBody>(end);
        Assert.Equal(0, Game.The<NationAlliances>().AllyOf(Of(weakest)));
    }

    [Fact]
    public void Heroes_without_an_office_cannot_decide_on_alliances()
    {
        // Called only for its effect: a nation with a ruler and money exists before Bo asks. His
        // refusal has a code of its own, different from those about the target or open proposals.
        Ruler("Ayla", 1);
        Veteran("Bo").Ask<NationAllianceApplyResponseBody>(new NationAllianceApplyCommandBody { targetNationId = 2 }, code: 101);
    }
}
