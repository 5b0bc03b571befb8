/*
 * Shows the client version and hero id, and binds the buttons that lead elsewhere. InitializeUI
 * sets the fixed texts and handlers once, while Draw fills in the values and decides whether the
 * homepage and support buttons are visible. Both take the homepage address from the same property.
 */
namespace Mrvn;

/// <summary>Information for customer support, and the ways to leave: to another hero, another account, or the game's web pages.</summary>
public class CsPopupInfoSetting : CsPopupSub
{
    const string c_strWays = "ImageFrameBottom/";

    /// <summary>
    /// Null while there are no system settings.
    /// </summary>
    static string? Homepage => CsConfiguration.Instance.SystemSetting?.HomepageUrl;

    protected override void InitializeUI()
    {
        // The address is read at the click; Draw hides this button while it is null or empty,
        // which is why the ! is acceptable.
        Bind(c_strWays + "ButtonHomepage", "A18_BTN_00027", () => Hub.OnEventOpenWebView(Homepage!));
        Bind(c_strWays + "ButtonCS", "A18_BTN_00026", () => CsHelpshiftManager.Instance.DisplayHelpshift(EnHelpshiftType.CS));
        Bind(c_strWays + "ButtonAccountChange", "A18_BTN_00017", () => CsSceneMainUI.ReturnToIntro(EnIntroShortCutType.LogOut, "切换账号"));
        Bind(c_strWays + "ButtonCharacterChange", "A18_BTN_00018", () =>
            CsSceneMainUI.ReturnToIntro(EnIntroShortCutType.CharacterSelect, "切换角色")
        );
        // Leaving takes a confirmation: App.AskToEnd is handed over as the action for yes, and no
        // has none.
        Bind(c_strWays + "ButtonQuit", "UI_QUIT", () =>
            Hub.OnEventConfirm(Text("UI_QUIT_ASK"), Text("PUBLIC_BTN_YES"), App.AskToEnd, Text("PUBLIC_BTN_NO"), null, true)
        );
        foreach (
            var (strLabel, strTextKey) in (ReadOnlySpan<(string, string)>)
                [("TextVersionInfo", "A18_TXT_00025"), ("TextUserInfo", "A18_TXT_00027"), ("TextCoupon", "A18_TXT_00026")]
        )
            GetLabel(strLabel).Text = Text(strTextKey);
        GetLabel("ButtonCouponCheck/Text").Text = Text("PUBLIC_BTN_YES");
    }

    /// <summary>Buttons are only shown if there is an address for them.</summary>
    protected override void Draw()
    {
        Get<Node>(c_strWays + "ButtonHomepage").Active = !string.IsNullOrEmpty(Homepage);
        // The pattern also fails if the settings or CsUrl are null, so no separate null checks are
        // needed.
        Get<Node>(c_strWays + "ButtonCS").Active =
            CsConfiguration.Instance.SystemSetting is { HelpshiftSdkEnabled: true, CsUrl.Length: > 0 };
        GetLabel("ImageVersion/Text").Text = CsConfiguration.Instance.ClientVersion;
        GetLabel("ImageUserInfo/Text").Text = MyHero.HeroId.ToString();
    }
}
