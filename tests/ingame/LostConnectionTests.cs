using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>The connection breaks while the hero is busy. The main screen stays, and must not remember what nobody does any more.</summary>
public sealed class LostConnectionTests : BusyHero
{
    /// <summary>What stays is what the hero finds where it stands.</summary>
    [Theory]
    [InlineData(nameof(Talk)), InlineData(nameof(Fight)), InlineData(nameof(Fall)), InlineData(nameof(Follow)), InlineData(nameof(BeInvited)), InlineData(nameof(Travel)), InlineData(nameof(PlayStory)), InlineData(nameof(Read)), InlineData(nameof(GoUnderground)), InlineData(nameof(Search)), InlineData(nameof(DriveSupplies), 700)]
    [InlineData(nameof(Fish), 0, "Canvas/PanelFishing/ButtonRecycle")]
    public void The_screen_is_that_of_a_hero_who_has_just_come(string work, int away = 0, string found = "")
    {
        Begin(level: 30, (SupplySupportFacts.Order, 1), (Ids.Item.Bait, 1), (Ids.Item.ReturnScroll, 1));
        Me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.SnowStag));
        Steps(40);
        var before = Screen();
        Do(work);
        Steps(10);
        ComeBack(away);
        // By the water there may be slimes in sight.
        Assert.Equal(found == "" ? [] : [found], Screen().Except(before).Where(shown => work != nameof(Fish) || !shown.Contains("PanelTargetGUI")));
        Assert.Empty(before.Except(Screen()));
        AssertNoErrors();
    }

    void ComeBack(int away = 0)
    {
        Me.Pull();
        Until(() => Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        // Whatever else there is to say, the question stays.
        Me.Do(() =>
        {
            Hub.OnEventAlert("You have arrived.");
            Hub.OnEventCommonModalClose();
        });
        Clock.Pass(away);
        Steps(5);
        Me.Tap("PanelModal/CommonModal/Buttons/Button1");
        Until(() => !Ask(() => CsIngameData.Instance.ActiveScene));
        Until(() => Me.Stands);
        Steps(40);
    }

    [Fact]
    public void A_quest_that_was_being_played_is_played_on_when_the_player_says_so()
    {
        Begin(level: 20);
        Me.Do(() => CsDailyQuestManager.Instance.SendDailyQuestAccept(CsDailyQuestManager.Instance.HeroDailyQuestList[0].Id));
        Steps(10);
        void GoOn() => Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.DailyQuest01, 0, false));
        GoOn();
        Until(() => Ask(() => Player.IsAutoPlaying));
        ComeBack();
        Assert.Equal((false, null), Ask(() => (Player.IsAutoPlaying, CsGameData.Instance.PathCornerByAutoMove)));
        GoOn();
        Until(() => Ask(() => Player.IsAutoPlaying));
        AssertNoErrors();
    }

    [Fact]
    public void Whose_account_is_played_elsewhere_reads_so_however_late_he_looks()
    {
        Begin(level: 20);
        Join(Me.Token).LogIn();
        Steps(5);
        Clock.Pass(60);
        Steps(5);
        Assert.Equal("Somebody has logged in to your account elsewhere.", Ask(() => Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text));
    }

    [Fact]
    public void A_potion_rests_as_long_for_who_comes_back()
    {
        Begin(level: 20, (Ids.Item.Potion, 5));
        Game.Run(() => MyHero.Sheet.Hp = 10);
        ComeBack();
        Use(Ids.Item.Potion);
        Until(() => Ask(() => CsUIData.Instance.HpPotionRemainingCoolTime > Time.Real));
        ComeBack();
        Assert.True(Ask(() => CsUIData.Instance.HpPotionRemainingCoolTime > Time.Real));
    }
}
