/*
 * Plays the same story for four guild quests: begin, restart the client, check what it still
 * knows, finish, and count the points. Of supplies the parts that differ as a Work record of
 * delegates, and the theory runs them in order. The delegates look up Me when they run and not
 * when they are built, so Finish acts on the new client once Me has been replaced. GoTo and Play
 * come before both halves, because the restarted client has to be sent to its quest again.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>The player's computer crashes in the middle of a guild quest. After a restart he can finish it.</summary>
public sealed class GuildRestartTests : PageTest
{
    const string Talk = "PanelDialog/Frame/",
        Accept = Talk + "ButtonAccept",
        Hunt = "Canvas2/PopupList/PopupGuildHunting/ImageBackground/ButtonGuildHunting";

    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.OwnDia, hero.Sheet.Gold) = (30, 1, 1000, 50_000);
        hero.Sheet.Position = new(0, 1.2f, -14);
    }

    /// <summary>
    /// The steps before the restart, what the client knows afterwards, the remaining steps, and the contribution points earned.
    /// </summary>
    sealed record Work(Action Begin, Func<bool> IsKnown, Action Finish, int Thanks, bool IsOnIsland = false);

    /// <summary>
    /// The last arm takes each state not named above it, which here means GuildAlter. A new
    /// InlineData without an arm of its own would silently run the altar's steps.
    /// </summary>
    Work Of(EnAutoStateType state) => state switch
    {
        EnAutoStateType.GuildHunting => new(
            () =>
            {
                // Five kills come before the restart and seven after it, twelve together. The
                // progress of 5 read in between shows that the first part was kept.
                Answer(Hunt);
                Bring(5);
            },
            () => Manager.HeroGuildHuntingQuest?.ProgressCount == 5,
            () =>
            {
                Bring(7);
                Answer(Accept);
            },
            0
        ),
        EnAutoStateType.GuildSupplySupport => new(
            () => Answer(Accept),
            () => Manager.GuildSupplySupportQuestPlay != null,
            () =>
            {
                // After the restart the hero has to be back in the cart before Play can send him
                // on.
                Until(() => Me.Do(() => CsCartManager.Instance.IsMyHeroRidingCart), 60);
                Play(state);
                Answer(Accept, 300);
            },
            40
        ),
        EnAutoStateType.GuildFarm => new(
            () =>
            {
                // Work on the farm is begun, cut off by the restart and done again. IsKnown
                // therefore expects the quest to be accepted still, but no interaction to be
                // running.
                Answer(Talk + "Button0");
                Answer(Accept);
                WorkOnTheFarm();
            },
            () => Manager.GuildFarmQuestState == EnGuildFarmQuestState.Accepted && !Manager.Interaction,
            () =>
            {
                WorkOnTheFarm();
                Answer(Accept);
            },
            15,
            IsOnIsland: true
        ),
        // The monster disappeared with the player and comes back later; what he donated before is kept.
        _ => new(
            () =>
            {
                // The donation comes first, then the defence. The defence must really be running
                // before the restart, or its absence afterwards would prove nothing.
                Answer(Talk + "Button2");
                Play(state);
                Answer(Talk + "Button0");
                Until(() => Me.Do(() => Manager.IsGuildDefense));
            },
            () => Manager.GuildMoralPoint == 20 && !Manager.IsGuildDefense,
            () =>
            {
                Answer(Talk + "Button1");
                Until(() => Me.Do(() => Manager.IsHeroSpiritFull), 60);
            },
            20,
            IsOnIsland: true
        ),
    };

    [Theory]
    [InlineData(EnAutoStateType.GuildHunting)]
    [InlineData(EnAutoStateType.GuildSupplySupport)]
    [InlineData(EnAutoStateType.GuildFarm)]
    [InlineData(EnAutoStateType.GuildAlter)]
    public void A_guild_quest_can_be_finished_after_a_restart(EnAutoStateType state)
    {
        var work = Of(state);
        Me.Do(() => Manager.SendGuildCreate("Beacon"));
        Steps(6);
        GoTo(work);
        Play(state);
        work.Begin();
        // Me itself is replaced, because the helpers and the delegates in `work` go through it.
        Me = Return(Me);
        Assert.True(Me.Do(work.IsKnown));
        GoTo(work);
        Play(state);
        work.Finish();
        Steps(6);
        Assert.Equal(work.Thanks, Me.Do(() => Manager.GuildContributionPoint));
        // Only the hunt pays with a trophy, which is why its Thanks is 0. The other three must
        // leave none behind.
        Assert.Equal(state == EnAutoStateType.GuildHunting ? 1 : 0, Me.Do(() => Me.Hero.GetItemCount(GuildQuestFacts.Trophy)));
        Assert.Empty(Me.Errors);
    }

    /// <summary>
    /// Does nothing for quests off the island or when the hero is already there. The second holds
    /// after a restart on the island, where another travel request would be out of place.
    /// </summary>
    void GoTo(Work work)
    {
        if (!work.IsOnIsland || Me.Do(() => CsGuildManager.IsOnIsland))
            return;
        Me.Do(() => Manager.SendContinentExitForGuildTerritoryEnter());
        Until(() => Me.Stands && Me.Do(() => CsGuildManager.IsOnIsland), 60);
        Steps(30);
    }

    /// <summary>
    /// Reports kills to GuildHunting alone, each with a new boar at the hero's place. The hero is
    /// looked up on each call, so this works before and after the restart.
    /// </summary>
    void Bring(int count) => Game.Run(() =>
    {
        var hero = Game.People.Hero(Me.HeroId)!;
        for (var i = 0; i < count; i++)
            Game.The<GuildHunting>().Killed(hero, new(1, Game.Data.Monster(Ids.Monster.SnowBoar)!, hero.Place!, hero.Position));
    });
}
