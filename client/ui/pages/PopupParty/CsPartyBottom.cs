/*
 * Offers the party actions that fit the hero's situation, and two toggles for automatic
 * acceptance. Draw decides from MyHero.Party and the current dungeon which controls are visible,
 * and runs again on events that change membership or leadership. Founding sends its command at
 * once, while leaving and disbanding go through Ask first.
 */
namespace Mrvn;

/// <summary>The bar beside the party pages: automatic acceptance, and founding or leaving a party.</summary>
public class CsPartyBottom : CsPopupSub
{
    /// <summary>
    /// False outside a dungeon, since a null Now doesn't match the pattern.
    /// </summary>
    static bool IsInMatchedDungeon => CsDungeonKind.Now is { ListsCompanions: true };

    protected override void InitializeUI()
    {
        Bind("ButtonPartyCreate", "A36_BTN_00001", OnClickCreateParty);
        Bind("ButtonPartyDisband", "A36_BTN_00002", () => Ask("A36_TXT_03005", CsCommandEventManager.Instance.SendPartyDisband));
        Bind("ButtonPartyExit", "A36_BTN_00003", () => Ask("A36_TXT_03006", CsCommandEventManager.Instance.SendPartyExit));
        KeptToggle.Bind(
            Get<Toggle>("ToggleList/ToggleInvitationAccept"),
            "TextName",
            "A36_TXT_00001",
            CsConfiguration.Instance.PlayerPrefsKeyInvitationAutoAccept
        );
        KeptToggle.Bind(
            Get<Toggle>("ToggleList/ToggleCallAccept"),
            "TextName",
            "A36_TXT_00002",
            CsConfiguration.Instance.PlayerPrefsKeyCallAutoAccept
        );
    }

    [Hears(
        "EventPartyInvitationAccept",
        "EventPartyApplicationAccepted",
        "EventPartyBanished",
        "EventPartyCreate",
        "EventPartyDisbanded",
        "EventPartyMasterChanged",
        "EventPartyMasterChange"
    )]
    protected override void Draw()
    {
        // Without a party only founding is offered, a member can leave, and the leader can leave
        // or disband. In a matched dungeon all three are hidden.
        Get<Node>("ButtonPartyCreate").Active = !IsInMatchedDungeon && MyHero.Party == null;
        Get<Node>("ButtonPartyExit").Active = !IsInMatchedDungeon && MyHero.Party != null;
        // Without a party or a leader the left side is null, which doesn't equal the hero's id.
        Get<Node>("ButtonPartyDisband").Active = !IsInMatchedDungeon && MyHero.Party?.Master?.Id == MyHero.HeroId;
        Get<Node>("ToggleList/ToggleInvitationAccept").Active = !IsInMatchedDungeon;
    }

    static void OnClickCreateParty()
    {
        // The hero may have joined a party since the button was drawn.
        if (MyHero.Party == null)
            CsCommandEventManager.Instance.SendPartyCreate();
    }

    static void Ask(string strKey, Action act)
    {
        Hub.OnEventConfirm(Text(strKey), Text("PUBLIC_BTN_YES"), act, Text("PUBLIC_BTN_NO"), null, true);
        // The hero may lose the party while the question is open, and then neither leaving nor
        // disbanding has a meaning.
        CsPanelModal.AskOnlyWhile(() => MyHero.Party != null);
    }

    void OnEventPartyExit() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A36_TXT_04017"));
    void OnEventPartyDisband() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A36_TXT_04018"));
}
