/*
 * Checks that choices on the settings page take effect at once, survive closing the page, and that
 * customer support opens a web page only on request. Choose taps a toggle in a row, IsOn reads one
 * back, and Go switches the tab of the open popup. Results are compared with the live game data,
 * the stored preferences and the rendering quality, because a lit toggle alone wouldn't show that
 * the choice was applied. The first test is one long sequence, in which later checks depend on
 * choices made on earlier tabs.
 */
using Mrvn;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;
using Server;

namespace Tests.Views;

public sealed class SettingTests : PageTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 12;

    /// <summary>
    /// It reads the client's configuration without entering the client itself, so callers wrap it
    /// in Me.Do.
    /// </summary>
    static int Stored(EnPlayerPrefsKey key) => CsConfiguration.Instance.GetSettingKey(key);

    /// <summary>
    /// The choice is the toggle's position in its row, counted from zero, and not the value that is
    /// stored: choice 2 of ItemGet below gives a minimum grade of 3.
    /// </summary>
    void Choose(string page, string row, int choice) => Tap($"{page}/Scroll View/Viewport/Content/{row}/ToggleList/Toggle{choice}");

    bool IsOn(string page, string row, int choice) =>
        Me.Do(() => Scenes.GetNode($"{page}/Scroll View/Viewport/Content/{row}/ToggleList/Toggle{choice}").Get<Toggle>().On);

    /// <summary>
    /// The tab is set on the popup itself and not by a tap, so the settings must already be open;
    /// otherwise FindFirst has nothing to return. The steps give the new tab time to appear before
    /// it is used.
    /// </summary>
    void Go(EnSubMenu tab)
    {
        Me.Do(() => Scenes.FindFirst<CsPopupSetting>()!.SetSubMenuTap(tab));
        Steps(4);
    }

    [Fact]
    public void Settings_apply_immediately_and_are_kept()
    {
        Open(EnMainMenu.Setting);
        Picture("settings-battle");
        Choose("BattleSetting", "CombatRange", 0);
        Choose("BattleSetting", "ItemGet", 2);
        Choose("BattleSetting", "AutoSkill", 3);
        Choose("BattleSetting", "AutoSkill", 5);
        // The skill toggles switch independently: 3 was on and goes off, 5 was off and comes on,
        // while 2 and 4 are untouched.
        Assert.Equal([2, 4, 5], new[] { 2, 3, 4, 5 }.Where(skill => IsOn("BattleSetting", "AutoSkill", skill)));
        Assert.Equal(
            (0, 0, 3),
            Me.Do(() =>
                (
                    CsIngameData.Instance.CombatRange,
                    Stored(EnPlayerPrefsKey.AutoSkill3),
                    CsGameData.Instance.MyHeroInfo!.LootingItemMinGrade
                )
            )
        );

        Go(EnSubMenu.GameSetting);
        Picture("settings-game");
        Choose("GameSetting", "BGM", 1);
        Choose("GameSetting", "UserViewLimit", 0);
        Choose("GameSetting", "BlockPartyInvitations", 0);
        ScrollDown("GameSetting/Scroll View");
        Picture("settings-game-end");
        Assert.True(IsOn("GameSetting", "PushMessage", 1) && IsOn("GameSetting", "SmoothMode", 0));
        Choose("GameSetting", "SmoothMode", 1);
        // Position and stored value run opposite ways here: the second toggle stores 0.
        Assert.Equal(0, Me.Do(() => Stored(EnPlayerPrefsKey.SmoothMode)));
        Go(EnSubMenu.GraphicSetting);
        Picture("settings-graphics");
        Choose("GraphicSetting", "Frame", 2);
        Choose("GraphicSetting", "Graphic", 0);
        // Music was switched off on the previous tab, so this also shows that changing tabs loses
        // nothing. The third frame choice stands for 200 and the first graphics choice for level
        // 0.
        Assert.Equal((false, 200, 0), Me.Do(() => (CsIngameData.Instance.BGM, (int)Quality.FrameRate, Quality.Level)));
        Go(EnSubMenu.InfoSetting);
        Picture("settings-account");
        Assert.Equal(Me.HeroId.ToString(), Read("InfoSetting/ImageUserInfo/Text"));

        // With party invitations blocked the player isn't asked, and the sender is told immediately.
        var bo = Play("Bo");
        bo.Do(() => CsCommandEventManager.Instance.Invite(Me.HeroId));
        // Seeing the invitation first is essential: without this wait the next one could succeed
        // before anything had been sent. It also guarantees that the party exists.
        Until(() => bo.Hero.Party?.PartyInvitationList.Count > 0);
        Until(() => bo.Hero.Party!.PartyInvitationList.Count == 0);
        Assert.Empty(Me.Hero.PartyInvitationList);

        Me.App.Input.KeyDown(Key.Escape);
        Settle();
        Assert.False(Me.Shown("PopupSetting"));
        // A page opened afresh has to take its toggles from the kept settings. Checking that
        // toggle 1 is off as well rules out two graphics choices being lit together.
        Open(EnMainMenu.Setting, EnSubMenu.GraphicSetting);
        Assert.True(IsOn("GraphicSetting", "Frame", 2) && IsOn("GraphicSetting", "Graphic", 0) && !IsOn("GraphicSetting", "Graphic", 1));

        // The help key closes the settings and opens them again.
        foreach (var shown in (bool[])[false, true, false])
        {
            // The settings are open at the start, so the three presses close, open and close them.
            // The key is released each time so that the next round counts as a new press.
            Me.App.Input.KeyDown(Key.F1);
            Me.App.Input.KeyUp(Key.F1);
            Settle(3);
            Assert.Equal(shown, Me.Shown("BattleSetting/Keys"));
        }
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Customer_support_is_a_web_page_that_the_player_opens_himself()
    {
        var opened = new List<string>();
        // Addresses are collected in the list instead of being opened, so the test can tell when a
        // page was requested.
        Me.App.Input.OpenPage = opened.Add;
        // The support address has to be in place before the account tab is opened and its button
        // used.
        Me.Do(() =>
            CsConfiguration.Instance.SystemSetting = RestVoMapper.ToVo(
                new SystemSettingResponse { HelpshiftSdkEnabled = true, CsUrl = "https://desk.example/" }
            )
        );
        Open(EnMainMenu.Setting, EnSubMenu.InfoSetting);
        Tap("InfoSetting/ImageFrameBottom/ButtonCS");
        Picture("support-desk");
        // The button only brings up the popup; the address is requested by the tap on its web
        // view.
        Assert.Empty(opened);
        Tap("PopupFrameWebView/ImageBackground/WebView");
        Assert.Equal(["https://desk.example/"], opened);
    }
}
