/*
 * Lets two clients in one game negotiate: Ayla of nation 3 and Bo of nation 2. Both donate to
 * their nations first, then Bo proposes twice, and Ayla rejects the first proposal and accepts the
 * second. The funds and the alliance are compared on both sides, so each command is followed by
 * steps that let the news reach both clients.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>Another nation's ruler proposes an alliance, which the player has to answer.</summary>
public sealed class ProposalTests : PageTest
{
    const string Tidewatch = "NationAlliance/NationList/ToggleNation2/",
        Yes = "CommonModal/Buttons/Button1",
        No = "CommonModal/Buttons/Button2";

    protected override Game Open() => new(Setup with { Wild = new(), Champions = Champions.All });

    /// <summary>Nation 1 is the strongest and can't make alliances.</summary>
    protected override void Prepare(Hero hero) =>
        (hero.Sheet.NationId, hero.Sheet.Level, hero.Sheet.OwnDia) = (hero.Sheet.Name == "Ayla" ? 3 : 2, 30, 200);

    /// <summary>
    /// Donates five times, waiting for each answer before the next request.
    /// </summary>
    void Give(SceneClient client)
    {
        for (var i = 0; i < 5; i++)
        {
            client.Do(() => CsCommandEventManager.Instance.SendNationDonate(3));
            Steps(6);
        }
    }

    [Fact]
    public void A_proposal_can_be_rejected_and_the_next_one_accepted()
    {
        var bo = Play("Bo");
        Give(Me);
        Give(bo);
        Open(EnMainMenu.Nation, EnSubMenu.NationAlliance);
        Until(() => Me.Shown("NationAlliance"));
        Steps(4);
        // The rejection comes first, because it must leave room for another proposal, while the
        // checks after the loop need the alliance.
        foreach (var answer in new[] { No, Yes })
        {
            Assert.False(Me.Shown(Tidewatch + "ButtonAccept"));
            bo.Do(() => CsNationAllianceManager.Instance.SendNationAllianceApply(3));
            Steps(6);
            Picture("alliance-proposal");
            Assert.True(Me.Shown(Tidewatch + "ImageNotice"));
            Tap(Tidewatch + "ButtonAccept");
            Me.App.Input.KeyDown(Key.Escape); // Escape doesn't count as an answer
            Me.App.Input.KeyUp(Key.Escape);
            Steps(6);
            Assert.True(Me.Shown(Tidewatch + "ImageNotice"));
            // Escape closed the question but left the proposal open, so it has to be asked again.
            Tap(Tidewatch + "ButtonAccept");
            Tap(answer);
            // Accepting leaves 3000 less than the round before, in both nations.
            Assert.Equal(answer == No ? 7500 : 4500, bo.Hero.NationFund);
            Assert.Equal(bo.Hero.NationFund, Me.Hero.NationFund);
        }
        Assert.Equal("Ally: Highfell", Read(Tidewatch + "TextAlliance"));
        Assert.Equal(3, bo.Do(() => CsNationAllianceManager.Instance.GetNationAllianceId(2)));
        Assert.Empty(Me.Errors.Concat(bo.Errors));
    }
}
