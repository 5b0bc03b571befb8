/*
 * Drives the support popup through a running client: it claims attendance, level and access-time
 * rewards, copies an invitation link and checks its thanks, and reads the hint for a world on a
 * loopback address. Tests act on Me through node paths and look at the resulting nodes, client
 * state or mail. Client state is touched inside Me.Do and server state inside Game.Run, and Steps
 * or Until lets frames pass before a result is read. TakeAll is shared by the two visits of the
 * next-day test.
 */
using Mrvn;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;
using Server;
using Tests.Ingame;

namespace Tests.Views;

public sealed class SupportTests : PageTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 9;

    [Fact]
    public void Rewards_can_be_claimed_one_after_another()
    {
        Open(EnMainMenu.Support, EnSubMenu.AttendReward);
        Picture("support-days");
        Tap("AttendReward/ButtonReceive");
        Assert.True(Me.Shown("AttendReward/Scroll View/Viewport/Content/AttendRewardItem0/ImageCheck"));
        Assert.False(Me.Shown("AttendReward/ButtonReceive"));

        Me.Do(() => Scenes.FindFirst<CsPopupSupport>()!.SetSubMenuTap(EnSubMenu.LevelUpReward));
        Steps(3);
        Picture("support-levels");
        const string level = "LevelUpReward/Scroll View/Viewport/Content/RewardItem";
        // Reads the mission texts of rows 0 to 3 anew at each call, so the list before the claims
        // can be compared with the list after them.
        string[] Levels() => [.. Enumerable.Range(0, 4).Select(i => Read($"{level}{i}/TextMission"))];
        var levels = Levels();
        // Row 1 is claimed before row 0, so a claim that moved or replaced rows would hit the
        // wrong button or change the texts compared below.
        foreach (var i in new[] { 1, 0 })
        {
            Tap($"{level}{i}/ButtonReceive");
            Assert.True(Me.Shown($"{level}{i}/TextReceiveComplete"));
        }
        Assert.Equal(levels, Levels());
        Picture("support-levels-taken");
        Me.Do(() => Scenes.FindFirst<CsPopupSupport>()!.SetSubMenuTap(EnSubMenu.AccessReward));
        Steps(3);
        Picture("support-time");
        Me.Do(() =>
        {
            // Half a second short of 3600, the remaining time is rounded up to 00:01; rounding
            // down would show 00:00 before the time is reached.
            Me.Hero.DailyAccessTime = 3600 - .5f;
            Hub.OnEventDateChanged();
        });
        Steps(1);
        Assert.EndsWith(" 00:01", Read("AccessReward/Scroll View/Viewport/Content/RewardItem3/TextProgressCount")); // never 00:00

        Me.App.Input.KeyDown(Key.Escape);
        Steps(1);
        Assert.False(Me.Shown("PopupSupport"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void An_invitation_link_can_be_copied_and_rewards_both_players()
    {
        Me.Do(() =>
            CsConfiguration.Instance.SystemSetting = RestVoMapper.ToVo(new SystemSettingResponse { AuthUrl = "http://lakewatch:8080" })
        );
        Open(EnMainMenu.Support, EnSubMenu.SharingEventReward);
        Picture("support-link");
        Tap("SharingEventReward/ButtonSharing");
        // The link is the last line of the clipboard text, whatever message precedes it.
        var link = new Uri(Me.App.Input.Clipboard.Read().Split('\n')[^1]);
        Assert.Equal(new Uri($"http://lakewatch:8080/invitations/{Me.HeroId}"), link);

        Clock.Pass(1);
        var friend = Play("Bo");
        // Both calls pass the same friend and event. The first is accepted and the repeat returns
        // false; tuple elements are evaluated from left to right.
        Assert.Equal((true, false), (Comes(), Comes()));
        Steps(6);
        Assert.All([Me, friend], client => Assert.Contains(client.Hero.MailList, mail => mail.MailAttachmentList.Count == 2));

        bool Comes() =>
            Game.Run(() =>
                Game.The<SharingEvents>()
                    .Thank(Game.The<Accounts>().OwnerOf(friend.Token)!, friend.HeroId, Guid.Parse(link.Segments[^1]), eventId: 1)
            );
    }

    [Fact]
    public void The_friends_page_says_how_to_open_a_world_that_only_this_computer_can_reach()
    {
        Me.Do(() =>
            CsConfiguration.Instance.SystemSetting = RestVoMapper.ToVo(new SystemSettingResponse { AuthUrl = "http://127.0.0.1:8080" })
        );
        Open(EnMainMenu.Support, EnSubMenu.SharingEventReward);
        Picture("support-link-here");
        Assert.Contains(
            "Server --any",
            Me.Do(() => Scenes.GetNode("SharingEventReward/TextDescriptionBottom").Get<Label>().Text)
        );
    }

    [Fact]
    public void Daily_rewards_are_available_again_the_next_day()
    {
        TakeAll(Me);
        var tomorrow = Return(Me, secondsAway: 24 * 3600);
        Until(() => tomorrow.Shown("PopupRestReward"));
        tomorrow.Tap("PopupRestReward/ImageBackground/ButtonClose");
        TakeAll(tomorrow);
    }

    void TakeAll(SceneClient me)
    {
        foreach (
            var (tab, button) in new[]
            {
                (EnSubMenu.AttendReward, "AttendReward/ButtonReceive"),
                (EnSubMenu.AccessReward, "AccessReward/Scroll View/Viewport/Content/RewardItem0/ButtonReceive"),
            }
        )
        {
            Until(() => me.Do(() => Notice.IsMarked(tab)), 400, LongFrame);
            me.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Support, tab, null));
            Steps(6);
            me.Tap(button);
            Steps(8);
            // The tab stands on both sides so that a failure names it; the mark must go out once
            // its reward is taken.
            Assert.Equal((tab, false), (tab, me.Do(() => Notice.IsMarked(tab))));
            me.Do(() => Hub.OnEventCloseAllPopup());
            Steps(2);
        }
        Assert.Empty(me.Errors);
    }
}
