using Mrvn;
using Server;

namespace Tests.Views;

public sealed class SupportTests : PageTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 9;

    [Fact]
    public void Gifts_are_taken_and_go_to_the_end_of_the_list()
    {
        Open(EnMainMenu.Support, EnSubMenu.AttendReward);
        Picture("support-days");
        Tap("AttendReward/ButtonReceive");
        Assert.True(Me.Shown("AttendReward/Scroll View/Viewport/Content/AttendRewardItem0/ImageCheck"));
        Assert.False(Me.Shown("AttendReward/ButtonReceive"));

        Me.Do(() => Scenes.FindFirst<CsPopupSupport>()!.SetSubMenuTap(EnSubMenu.LevelUpReward));
        Steps(3);
        Picture("support-levels");
        var first = Read("LevelUpReward/Scroll View/Viewport/Content/RewardItem0/TextMission");
        Tap("LevelUpReward/Scroll View/Viewport/Content/RewardItem0/ButtonReceive");
        Assert.NotEqual(first, Read("LevelUpReward/Scroll View/Viewport/Content/RewardItem0/TextMission"));
        Me.Do(() => Scenes.FindFirst<CsPopupSupport>()!.SetSubMenuTap(EnSubMenu.AccessReward));
        Steps(3);
        Picture("support-time");

        Me.App.Input.KeyDown(Key.Escape);
        Steps(1);
        Assert.False(Me.Shown("PopupSupport"));
        Assert.Empty(Me.Errors);
    }
}
