/*
 * Follows a nation's politics through its pages, with NPC champions as the other players. Both
 * tests begin with Become, which donates until the hero holds the throne, because the buttons for
 * offices and alliances depend on it. After that each step is a tap followed by a check of the
 * page, and waits are needed only where the champions decide or a lock has to run out.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>From the first donation to the throne, and what the ruler can do: fill offices, and make and end alliances.</summary>
public sealed class NationTests : PageTest
{
    /// <summary>
    /// Offices lacks its number, which the caller adds: 0 is the ruler's seat, and 1 is the office
    /// that is filled in the test.
    /// </summary>
    const string Donations = "PopupNationDonation/ImageBackground/",
        Appoint = "PopupNoblessAppoint/ImageBackground/",
        Offices = "NationInfo/NationNoblessList/ButtonNationNobless";

    /// <summary>
    /// The champions hold offices and answer proposals. Without them there would be nobody to
    /// dismiss and the alliance would never be accepted.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new(), Champions = Champions.All });

    protected override void Prepare(Hero hero) =>
        (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.ExploitPoint) = (30, 100_000, 200, 300);

    /// <summary>
    /// Leaves the donation window open, so the caller has to close it before tapping the page
    /// behind it.
    /// </summary>
    void Become(int gifts)
    {
        Open(EnMainMenu.Nation, EnSubMenu.NationInfo);
        Until(() => Me.Shown("NationInfo"));
        Steps(4);
        Tap("NationInfo/ButtonDonate");
        for (var i = 0; i < gifts; i++)
            Tap(Donations + "DonationList/Donation2/Button");
    }

    [Fact]
    public void The_most_generous_donor_becomes_ruler_and_appoints_another_hero()
    {
        Game.Run(() => Game.People.Hero(Play("Fenna").HeroId)!.Sheet.Level = 20);
        Open(EnMainMenu.Nation, EnSubMenu.NationInfo);
        Until(() => Me.Shown("NationInfo"));
        Steps(4);
        Picture("nation");
        // Before the donation the hero has no say in offices, so the button is blocked.
        Assert.False(IsReady(Offices + "1"));
        Become(1);
        Picture("nation-gift");
        Assert.Equal("1,500", Read(Donations + "TextNationFundValue"));
        Tap(Donations + "ButtonClose");
        Assert.Equal("Ayla", Read(Offices + "0/TextHeroName"));

        // The office is held by an NPC champion, who has to be dismissed first.
        Tap(Offices + "1");
        // Tapping a held office opens a menu about its holder, while tapping the vacant one opens
        // the search for a hero.
        Tap("PopupUserReference/ImageBackground/ButtonList/ButtonNationNoblessDismiss");
        Assert.Equal("Vacant", Read(Offices + "1/TextHeroName"));
        Tap(Offices + "1");
        Me.App.Input.Type("fen");
        Me.App.Input.KeyDown(Key.Enter);
        Settle(9);
        // The search has found somebody, but nobody is selected yet, so there is no one to
        // appoint.
        Assert.False(IsReady(Appoint + "ButtonAppoint"));
        Tap(Appoint + "Scroll View/Viewport/Content/ToggleSearchHero0");
        Picture("nation-appoint");
        Tap(Appoint + "ButtonAppoint");
        Assert.Equal("Fenna", Read(Offices + "1/TextHeroName"));
        Assert.False(Me.Shown("PopupNoblessAppoint"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_alliance_is_proposed_accepted_and_ended()
    {
        Become(3);
        Tap(Donations + "ButtonClose");
        Open(EnMainMenu.Nation, EnSubMenu.NationAlliance);
        Until(() => Me.Shown("NationAlliance"));
        Steps(4);
        Picture("alliance");
        // A proposal needs a target, so the button stays hidden until a nation is selected.
        Assert.False(Me.Shown("NationAlliance/ButtonApply"));
        Tap("NationAlliance/NationList/ToggleNation2");
        Tap("NationAlliance/ButtonApply");
        Picture("alliance-ask");
        Tap("CommonModal/Buttons/Button1");
        Assert.True(Me.Shown("NationAlliance/NationList/ToggleNation2/ImageSuggest"));
        Assert.True(Me.Shown("NationAlliance/ButtonCancel"));
        // If one gift brings 1,500, as in the other test, three bring 4,500, so the proposal has
        // already cost 3,000.
        Assert.Equal("1,500", Read("NationAlliance/NationList/ToggleNation1/NationFund/TextValue"));

        Until(() => Me.Shown("NationAlliance/ButtonBreak"), 40); // the other nation's champions decide after a while
        Picture("alliance-made");
        Assert.Equal("Ally: Tidewatch", Read("NationAlliance/NationList/ToggleNation1/TextAlliance"));
        Tap("NationAlliance/ButtonBreak");
        // A young alliance can't be ended yet: the first tap only brings a message with the time
        // left.
        Assert.Contains("00:0", Read("PanelModal/ImageBackground/TextMessage"));
        Picture("alliance-wait");
        Tap("PanelModal/ImageBackground/ButtonOK");
        // Waits until the moment from which the alliance may be ended has passed. Long frames keep
        // this long wait to fewer steps.
        Until(
            () => Me.Do(() => CsNationAllianceManager.Instance.GetNationAlliance(1)!.AllianceRenounceAvailableRemainingTime < Time.Real),
            700,
            LongFrame
        );
        Picture("alliance-end");
        Tap("NationAlliance/TextDescription"); // wakes the game from power-saving mode
        Tap("NationAlliance/ButtonBreak");
        Tap("CommonModal/Buttons/Button1");
        Assert.Equal("No ally", Read("NationAlliance/NationList/ToggleNation1/TextAlliance"));
        Assert.Empty(Me.Errors);
    }
}
