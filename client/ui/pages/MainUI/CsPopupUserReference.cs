/*
 * Shows one hero's name and emblem with a list of buttons, each visible only when its action
 * applies to that hero. A caller first passes the hero to one of the UpdateReference overloads,
 * which fill m_target; InitializeUI then binds every button through BindDeed, and Draw sets
 * visibility through Show. Manager events listed on Draw refresh the buttons. A click usually just
 * sends a request, and the popup is closed later by the event that confirms it. The guild buttons
 * follow the same path through BindGuildDeeds and DrawGuildDeeds.
 */
namespace Mrvn;

/// <summary>
/// Everything the player can do with another hero. Buttons are hidden in the template; each feature shows its own when it applies.
/// </summary>
public partial class CsPopupUserReference : Popup
{
    /// <summary>
    /// What is known about the hero depends on where the player found him: level and nation are missing for guild members and holders of a
    /// national office.
    /// </summary>
    sealed record Target(Guid Id, string Name, int JobId, int? NationId, int Level = 0, bool IsListedFriend = false);

    /// <summary>
    /// Has no initial value, so an UpdateReference overload must run before the first Draw, which
    /// reads it unchecked.
    /// </summary>
    Target m_target;
    CsNationNoblesseInstance? m_csNationNoblesseInstance;

    static CsFriendManager Friends => CsFriendManager.Instance;

    protected override object[] Sources => [Hub, Friends, Guilds];

    public void UpdateReference(CsHeroBase hero) =>
        m_target = new(hero.HeroId, hero.Name, hero.Job.JobId, hero.Nation?.NationId, hero.Level);
    public void UpdateReference(CsFriend friend) =>
        m_target = new(friend.Id, friend.Name, friend.Job.JobId, friend.Nation?.NationId, friend.Level, IsListedFriend: true);

    public void UpdateReference(CsGuildMember member)
    {
        // Kept beside the target because the guild buttons compare this member's grade with the
        // player's.
        m_csGuildMember = member;
        m_target = new(member.Id, member.Name, member.Job.JobId, null);
    }

    public void UpdateReference(CsNationNoblesseInstance holder)
    {
        m_csNationNoblesseInstance = holder;
        m_target = new(holder.HeroId, holder.HeroName, holder.JobId, null);
    }

    protected override void InitializeUI()
    {
        // The friendship may have been ended without a notification.
        Friends.SendFriendList();
        GetLabel("ImageBackground/TextPopupName").Text = Text("A15_NAME_00001");
        // Closes only if the request was really sent; otherwise the popup stays open for another
        // try.
        BindDeed("ButtonReference", "A15_BTN_00008", () =>
        {
            if (CsCommandEventManager.Instance.SendHeroInfo(m_target.Id))
                Close();
        });
        BindDeed("ButtonOneToOne", "A15_BTN_00003", () => Hub.OnEventOpenOneToOneChat(m_target.Id), bLast: true);
        BindDeed("ButtonParty", "A15_BTN_00005", () => CsCommandEventManager.Instance.Invite(m_target.Id));
        BindDeed("ButtonFriendAdd", "A15_BTN_00004", () => Friends.Befriend(m_target.Id));
        BindDeed("ButtonFriendDelete", "A15_BTN_00011", () => Friends.SendFriendDelete([m_target.Id]));
        BindDeed("ButtonPresent", "A108_BTN_01001", () => Hub.OnEventOpenPopupPresent(m_target.Id), bLast: true);
        BindDeed("ButtonBlackList", "A108_BTN_00041", () => Friends.SendBlacklistEntryAdd(m_target.Id));
        // The office holder can't be null here, because Draw shows this button only when one is
        // set.
        BindDeed("ButtonNationNoblessDismiss", "A61_BTN_00003", () =>
            CsCommandEventManager.Instance.SendNationNoblesseDismiss(m_csNationNoblesseInstance!.NoblesseId)
        );
        BindGuildDeeds();
    }

    /// <param name="bLast">With <c>bLast</c> the popup closes right away, otherwise once the server has agreed.</param>
    void BindDeed(string strButton, string strTextKey, Action deed, bool bLast = false) =>
        Bind("ImageBackground/ButtonList/" + strButton, strTextKey, () =>
    {
        // The deed runs before the popup closes, and it reads m_target at the click, not when the
        // button was bound.
        deed();
        if (bLast)
            Close();
    });

    [Hears(
        "EventPartyCreate",
        "EventPartyMemberEnter",
        "EventPartyMemberExit",
        "EventPartyMasterChanged",
        "EventPartyDisbanded",
        "EventPartyBanished",
        "EventFriendList", "EventFriendApplicationAccept", "EventFriendApplicationAccepted", "EventBlacklistEntryAdd")]
    protected override void Draw()
    {
        UI.SetImage(Get<Node>("ImageBackground/ImageEmblem"), "GUI/Common/ico_small_emblem_off_" + m_target.JobId);
        GetLabel("ImageBackground/TextUserName").Text = m_target.Name;
        GetLabel("ImageBackground/TextUserNumber").Text = m_target.Id.ToString();
        Get<Node>("ImageBackground/TextUserNumber").Active = m_target.IsListedFriend;
        Show("ButtonReference", CsUIData.HasPage("GUI/PopupViewOtherUsers/ViewOtherUsers"));
        Show("ButtonOneToOne", m_target.NationId != null && CsUIData.HasChat);
        // Without a party, any hero of known nation gets the button. Within one, the player must
        // be its master and the hero a compatriot who isn't a member yet.
        Show(
            "ButtonParty",
            m_target.NationId != null
                && (
                    MyHero.Party is not { } party
                    || party.Master?.Id == MyHero.HeroId && IsCompatriot && party.GetMember(m_target.Id) == null
                )
        );
        // Matters for a player without a party: a foreigner's button is then visible but not
        // interactable.
        UI.DisplayButtonInteractable(Get<Button>("ImageBackground/ButtonList/ButtonParty"), IsCompatriot);
        // If the nation is unknown, the hero was selected in a list of guild members or office holders, where these actions aren't offered.
        var (bKnown, bFriend, bBlocked) = (
            m_target.NationId != null,
            Friends.GetFriend(m_target.Id) != null,
            Friends.GetBlacklistEntry(m_target.Id) != null
        );
        Show("ButtonFriendAdd", bKnown && !bFriend && !bBlocked);
        Show("ButtonFriendDelete", bKnown && bFriend);
        Show("ButtonPresent", bKnown);
        // IsListedFriend tells that the popup was opened from a friend entry, not that a
        // friendship exists. A friend met as an ordinary hero can therefore still be blocked,
        // while one picked as a friend must be deleted first.
        Show("ButtonBlackList", bKnown && !bBlocked && !m_target.IsListedFriend);
        Show("ButtonNationNoblessDismiss", m_csNationNoblesseInstance != null && MayDismiss(m_csNationNoblesseInstance.NoblesseId));
        DrawGuildDeeds();
    }

    void Show(string strButton, bool bShown) => Get<Node>("ImageBackground/ButtonList/" + strButton).Active = bShown;

    /// <summary>
    /// Two unknown nations also compare equal, so callers that decide visibility test NationId for
    /// null as well.
    /// </summary>
    bool IsCompatriot => m_target.NationId == MyHero.Nation?.NationId;

    /// <summary>
    /// The player's own office must list the target's office among those it has authority over. A
    /// player without an office, or an office missing from the game data, gives false.
    /// </summary>
    static bool MayDismiss(int nNoblesseId) => MyHero.GetMyNationNoblesseInstance(MyHero.HeroId) is { } mine
        && Data.GetNationNoblesse(mine.NoblesseId)
            ?.NationNoblesseAppointmentAuthorityList.Any(authority => authority.TargetNoblesseId == nNoblesseId) == true;

    void OnEventPartyInvite(CsPartyInvitation csPartyInvitation)
    {
        // The player may have invited someone else, so only an invitation to the hero shown closes
        // the popup.
        if (csPartyInvitation.TargetId == m_target.Id)
            Close();
    }

    void OnEventFriendDelete() => Close();
    void OnEventNationNoblesseDismiss() => Close();
}
