/*
 * Draws the party tab from the hero's current party, and the similar list of heroes in a dungeon.
 * Party events all lead to UpdateParty, which rebuilds the whole tab instead of changing single
 * rows, and then refreshes the call button. The panel's timer also refreshes that button while it
 * is visible, so that the wait counts down. Calls and positions go out as commands, and the
 * answers come back as events that may set the hero walking and bring up the button that stops
 * him.
 */
namespace Mrvn;

// The party tab of the board: the members, their condition, and ways to get together.
public partial class CsPanelQuest
{
    Node m_trParty;
    Button m_buttonPartyCall;

    /// <summary>
    /// False without a party, as a missing id doesn't equal the hero's. Code that has checked this
    /// can therefore use MyHero.Party without a null check.
    /// </summary>
    static bool IsMaster => MyHero.Party?.Master?.Id == MyHero.HeroId;

    void InitializeParty()
    {
        m_trParty = Get<Node>("QuestPartyPanel/Party");
        Bind(m_trParty.Get<Button>("ButtonPartyList"), OnClickOpenParty);
        m_buttonPartyCall = m_trParty.Get<Button>("ButtonPartyCall");
        Bind(m_buttonPartyCall, OnClickPartyCall);
        // Must come last, because it uses both fields set above.
        UpdateParty();
    }

    /// <summary>
    /// EventPartyCall is included so that the wait shows on the button as soon as the leader has
    /// called.
    /// </summary>
    [Hears(
        "EventPartyCreate",
        "EventPartyExit",
        "EventPartyMemberBanish",
        "EventPartyDisband",
        "EventPartyApplicationAccept",
        "EventPartyInvitationAccept",
        "EventPartyApplicationAccepted",
        "EventPartyInvitationAccepted",
        "EventPartyMemberEnter",
        "EventPartyMemberExit",
        "EventPartyBanished",
        "EventPartyMasterChange",
        "EventPartyMasterChanged",
        "EventPartyDisbanded",
        "EventPartyMembersUpdated",
        "EventPartyCall", "EventHeroLogin")]
    void UpdateParty()
    {
        if (Data.MyHeroInfo == null)
            return;
        // The player's hero isn't listed, as he has his own status frame.
        var party = MyHero.Party;
        // False sorts before true, so the leader comes first, and the stable sort leaves the
        // others in their order: A, leader, B becomes leader, A, B. Without a party the list is
        // empty.
        var others = party?.PartyMemberList.Where(member => member.Id != MyHero.HeroId).OrderBy(member => member != party.Master).ToList()
            ?? [];
        m_trParty.Get("ButtonPartyList/PartyManagement").Active = others.Count == 0;
        // Visible only when there is nobody else to list. The two texts tell a hero without a
        // party from one who is alone in his.
        GetLabel(m_trParty, "ButtonPartyList/PartyManagement").Text = Text(party == null ? "A36_TXT_00005" : "A36_TXT_00006");
        m_trParty.Get("ButtonPartyList/PartyList").Active = others.Count > 0;
        Rows.Fill(m_trParty.Get("ButtonPartyList/PartyList"), others, DrawMember);
        // A member's button leads to the leader's position, so it needs a leader who is logged in.
        // The leader himself only needs somebody to call.
        m_buttonPartyCall.Node.Active = others.Count > 0 && (IsMaster || party?.Master is { IsLoggedIn: true });
        UpdatePartyCall();
    }

    static void DrawMember(Node row, CsPartyMember member)
    {
        DrawCompanion(row, member.Job.JobId, member.Level, member.Name, member.Hp, member.MaxHp, member.IsLoggedIn);
        // Has to follow DrawCompanion, which switches this sign off.
        row.Get("ImageMaster").Active = member == MyHero.Party?.Master;
    }

    /// <summary>
    /// Shared by party rows and dungeon rows. Dungeon heroes pass no login state and so count as
    /// logged in.
    /// </summary>
    static void DrawCompanion(Node row, int nJobId, int nLevel, string strName, int nHp, int nMaxHp, bool bLoggedIn = true)
    {
        UI.SetImage(row.Get("ImageJob"), $"GUI/Common/ico_small_emblem_off_{nJobId}");
        var name = GetLabel(row, "TextLevelName");
        name.Text = Text("INPUT_LEVEL_NAME", nLevel, strName);
        name.Color = bLoggedIn ? UI.ColorButtonOn : UI.ColorButtonOff;
        row.Get("ImageMaster").Active = false;
        row.Get("ImageOffline").Active = !bLoggedIn;
        var slider = row.Get<Slider>("Slider");
        slider.Node.Active = bLoggedIn;
        (slider.Max, slider.Value) = (nMaxHp, nHp);
        GetLabel(slider.Node, "Text").Text = Text("INPUT_SLASH", nHp, nMaxHp);
    }

    /// <summary>The other heroes in the dungeon and their condition.</summary>
    [Hears("EventUpdateDungeonMember")]
    void UpdateMatchingDIsplay()
    {
        var matching = Get<Node>("QuestPartyPanel/Matching");
        if (matching.Active)
            Rows.Fill(matching.Get("ButtonMatchingList"), Data.ListHeroObjectInfo.Select(info => info.GetHeroBase()),
                (row, hero) => DrawCompanion(row, hero.Job.JobId, hero.Level, hero.Name, hero.Hp, hero.MaxHp));
    }

    /// <summary>The leader can call the others and must then wait before calling again. Members can go to the leader.</summary>
    void UpdatePartyCall()
    {
        // Despite its name, CallRemainingCoolTime is a moment on the Time.Real clock: 130 at time
        // 117.4 leaves 12.6, shown as 13. Rounding up keeps the button locked until the last
        // fraction of a second has passed.
        var nWait = IsMaster ? (int)Math.Ceiling(MyHero.Party!.CallRemainingCoolTime - Time.Real) : 0;
        var label = GetLabel(m_buttonPartyCall.Node, "Text");
        label.Text = nWait > 0 ? nWait.ToString() : Text(IsMaster ? "A36_TXT_00003" : "A36_TXT_00004");
        UI.DisplayButtonInteractable(m_buttonPartyCall, nWait <= 0);
        if (nWait > 0)
            label.Color = UI.ColorRed;
    }

    /// <summary>
    /// The member list includes the hero himself, so a count of 1 means that he is alone and gets
    /// the page of heroes nearby.
    /// </summary>
    static void OnClickOpenParty() => Hub.OnEventPopupOpen(EnMainMenu.Party,
        UI.DungeonInNow == EnDungeon.AncientRelic ? EnSubMenu.PartyMatching
            : MyHero.Party is { PartyMemberList.Count: > 1 } ? EnSubMenu.MyParty
            : EnSubMenu.SurroundingHero,
        null
    );

    static void OnClickPartyCall()
    {
        if (IsMaster)
            CsCommandEventManager.Instance.SendPartyCall();
        else if (MyHero.Party?.Master is { } master)
            CsCommandEventManager.Instance.SendHeroPosition(master.Id);
    }

    /// <summary>The leader's position has arrived. If the hero is on his way there, show the button that stops him.</summary>
    void OnEventHeroPosition()
    {
        // Zero means that no automatic movement is under way, so there is nothing to stop.
        if (Data.AutoMoveLocationId != 0)
            AutoCancelButtonOpen(EnAutoStateType.Move);
    }

    /// <summary>The leader is calling. The player is asked whether to go.</summary>
    void OnEventPartyCalled(int nContinentId, int nNationId, Vector3 v3Position)
    {
        if (MyHero.Party is not { Id: var guidParty })
            return;
        // Compares with the party id from the time of the call, so the condition fails once the
        // hero has left or changed his party.
        CsPanelModal.AskWhenFree(this, () => MyHero.Party?.Id == guidParty, () =>
            Hub.OnEventConfirm(Text("A36_TXT_03004"), Text("PUBLIC_BTN_YES"), () => PartyCalled(nContinentId, nNationId, v3Position),
                Text("PUBLIC_BTN_NO"), null, true));
    }

    void PartyCalled(int nContinentId, int nNationId, Vector3 v3Position)
    {
        ToIngame.OnEventPartyCalled(nContinentId, nNationId, v3Position);
        // Comes after the call has been passed on, since it looks at whether the hero is now on
        // his way.
        OnEventHeroPosition();
    }
}
