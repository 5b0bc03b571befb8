/*
 * Feeds the members of MyHero.Party to the stage of the base class and adds what a leader can do
 * with one of them. The base class sets m_guidSelectMember when a place is clicked, then calls
 * OpenMenu, and the buttons act on that id. Handing over leadership and banishing both pass
 * through Ask before a command is sent.
 */
namespace Mrvn;

/// <summary>The hero's own party, its leader first.</summary>
public class CsPartyManagement : CsPartyStage
{
    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override object[] Sources => [Hub, CsJobChangeManager.Instance];

    protected override void InitializeUI()
    {
        base.InitializeUI();
        BindDeed("ButtonChangeMaster", "A36_BTN_00007", OnClickChangeMasterCheck);
        BindDeed("ButtonBanish", "A36_BTN_00008", () => Ask("A36_TXT_03003", Commands.SendPartyMemberBanish));
        BindLookup("ButtonLookup");
    }

    [Hears(
        "EventPartyMembersUpdated",
        "EventPartyMasterChanged",
        "EventPartyMasterChange",
        "EventPartyMemberExit",
        "EventPartyMemberBanish",
        "EventPartyMemberEnter",
        "EventPartyApplicationAccept",
        "EventPartyCreate",
        "EventPartyInvitationAccept", "EventPartyApplicationAccepted", "EventHeroJobChanged")]
    protected override void Draw()
    {
        var party = MyHero.Party;
        // False sorts before true, so the leader comes first. The sort is stable and leaves the
        // others in the party's order. Without a party the list is empty and the lambda that reads
        // party never runs.
        DrawCompanions(
            (party?.PartyMemberList ?? [])
                .OrderBy(member => member != party!.Master)
                .Select(member => new Companion(member.Id, member.Name, member.Job, member.Level, member.BattlePower))
        );
    }

    /// <summary>
    /// Runs each time the menu opens, so the two buttons follow the current leadership.
    /// </summary>
    protected override void OpenMenu(Node menu) =>
        menu.Get("ButtonBanish").Active = menu.Get("ButtonChangeMaster").Active = MyHero.Party?.Master?.Id == MyHero.HeroId;

    void OnClickChangeMasterCheck()
    {
        // Leadership isn't offered to a member who is logged out; a message takes the place of the
        // question.
        if (MyHero.Party?.GetMember(m_guidSelectMember) is { IsLoggedIn: false })
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A36_TXT_04010"));
        else
            Ask("A36_TXT_03002", Commands.SendPartyMasterChange);
    }

    /// <summary>The player may select another member while the question is open, so remember who it is about.</summary>
    void Ask(string strKey, Action<Guid> act)
    {
        var guidMemberId = m_guidSelectMember;
        Hub.OnEventConfirm(Text(strKey), Text("PUBLIC_BTN_YES"), () => act(guidMemberId), Text("PUBLIC_BTN_NO"), null, true);
        // Tests the remembered id, not the current selection. It is false both when that member
        // has left and when the party is gone.
        CsPanelModal.AskOnlyWhile(() => MyHero.Party?.GetMember(guidMemberId) != null);
    }
}
