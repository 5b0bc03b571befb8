/*
 * Checks helpers that the views share: whether a menu is open, how times are written, which
 * language a code stands for and whether sounds play. The tests of menus and sounds first set the
 * state that the helpers read, in the hero, the quest manager or the configuration.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Helpers shared by all views.</summary>
public sealed class DataServiceTests : UiTest
{
    static CsUIData UI => CsUIData.Instance;

    // A menu that requires level 10 and the fifth main quest.
    [Theory]
    [InlineData(9, 7, EnMainQuestState.Accepted, false)]
    [InlineData(10, 0, EnMainQuestState.None, true)]
    [InlineData(10, 5, EnMainQuestState.Executed, false)]
    [InlineData(10, 5, EnMainQuestState.Completed, true)]
    [InlineData(10, 6, EnMainQuestState.None, true)]
    public void Menus_unlock_with_level_and_main_quests(int level, int quest, EnMainQuestState state, bool open)
    {
        Hero.Level = level;
        var quests = CsMainQuestManager.Instance;
        (quests.MainQuest, quests.MainQuestState) = (CsGameData.Instance.GetMainQuest(quest), state);
        // Quest 5 must be completed, not merely executed, while quest 6 suffices in state None
        // because it comes later. Level 9 stays locked even with quest 7.
        Assert.Equal(open, UI.MenuOpen(new CsMenu(new WebCommon.WPDMenu { menuId = 99, requiredHeroLevel = 10, requiredMainQuestNo = 5 })));
        // The menu exists only as the object built above, so asking by its number gives false even
        // in the rows where the object is open.
        Assert.False(UI.MenuOpen(99));
    }

    /// <summary>
    /// Fractions are dropped, so 312.9 becomes 5 * 60 + 12. 180000 s are 50 hours: the clock runs
    /// on past 24, while the other form changes to days.
    /// </summary>
    [Theory]
    [InlineData(312.9, "05:12", "5 min 12 s")]
    [InlineData(3900, "1:05:00", "1 h 5 min")]
    [InlineData(180000, "50:00:00", "2 d 2 h")]
    [InlineData(-3, "00:00", "0 s")]
    public void Times_are_formatted_without_cutting_off_the_largest_unit(double seconds, string clock, string left) =>
        Assert.Equal((clock, left), (Times.Clock(seconds), Times.Left(seconds)));

    /// <summary>
    /// Null and codes that aren't known fall back to English; "eu" is one of them, since Basque
    /// goes by "bas" here.
    /// </summary>
    [Theory]
    [InlineData("bas", EnServerLanguage.Basque)]
    [InlineData("nn", EnServerLanguage.Norwegian)]
    [InlineData("eu", EnServerLanguage.English)]
    [InlineData("EN", EnServerLanguage.English)]
    [InlineData(null, EnServerLanguage.English)]
    public void Language_codes_map_to_the_numbers_of_the_web_services(string? code, EnServerLanguage language) =>
        Assert.Equal(language, UI.ConvertToServerLanguage(code));

    [Fact]
    public void Interface_sounds_play_unless_the_player_has_turned_them_off()
    {
        App.Do(UI.LoadUISound);
        var source = Scenes.GetNode("UIAudio").Get<SoundSource>();
        CsConfiguration.Instance.SetPlayerPrefsKey(EnPlayerPrefsKey.EffectSound, 0);
        App.Do(() => UI.PlayUISound(EnUISoundType.Button));
        Assert.False(source.IsPlaying);
        CsConfiguration.Instance.SetPlayerPrefsKey(EnPlayerPrefsKey.EffectSound, 1);
        App.Do(() => UI.PlayUISound(EnUISoundType.Button));
        Assert.True(source.IsPlaying);
        App.Do(() => UI.PlayTutorialSound(EnTutorialType.Dialog, 1));
        Assert.False(source.IsPlaying);
    }
}
