namespace Mrvn;

/// <summary>Heroes of a group, each in a place on the stage, and a menu that opens beside the selected one.</summary>
public abstract class CsPartyStage : CsPopupSub
{
    /// <summary>The menu's offset from the middle of the place.</summary>
    static readonly Vector2 s_v2Menu = new(60, -90);

    const float c_flMargin = 12;

    /// <summary>What is shown about a hero.</summary>
    protected sealed record Companion(Guid Id, string Name, CsJob Job, int Level, long? BattlePower = null, int? NationId = null);

    protected Guid m_guidSelectMember;
    int m_nSelectPlace;

    static CsFriendManager Friends => CsFriendManager.Instance;

    protected override void InitializeUI()
    {
        Friends.SendFriendList(); // a friendship may have been ended without a notification
        Bind(Get<Button>("ImageSelect"), OnClickPartyMemberCancle);
        EscapeKey.Closes(Get<Node>("ImageSelect"), OnClickPartyMemberCancle);
        BindRequest("ButtonFriend", "A36_BTN_00006", () => Friends.Befriend(m_guidSelectMember));
    }

    /// <summary>Clicking a button also closes the menu.</summary>
    protected void BindDeed(string strButton, string strTextKey, Action deed) =>
        Bind("ImageSelect/ButtonList/" + strButton, strTextKey, () =>
    {
        OnClickPartyMemberCancle();
        if (m_guidSelectMember != default)
            deed();
    });

    protected void BindLookup(string strButton) =>
        BindRequest(strButton, "A36_BTN_00009", () => CsCommandEventManager.Instance.SendHeroInfo(m_guidSelectMember));

    /// <summary>The menu stays open for the next press while another command awaits its response.</summary>
    void BindRequest(string strButton, string strTextKey, Func<bool> send) =>
        Bind("ImageSelect/ButtonList/" + strButton, strTextKey, () =>
    {
        if (send())
            OnClickPartyMemberCancle();
    });

    protected void DrawCompanions(IEnumerable<Companion> companions)
    {
        List<Companion> list = [.. companions];
        Rows.Fill(Get<Node>("PartyList"), list, DrawCompanion);
        if (list.ElementAtOrDefault(m_nSelectPlace)?.Id != m_guidSelectMember)
            OnClickPartyMemberCancle(); // the menu would be beside somebody else now
    }

    void DrawCompanion(Node place, Companion companion)
    {
        GetLabel(place, "ImageBackGround/TextLevel").Text = Text("A36_TXT_01005", companion.Level);
        GetLabel(place, "ImageBackGround/ImageBottom/TextName").Text = companion.Name;
        GetLabel(place, "ImageBackGround/ImageBottom/TextJob").Text = companion.Job.Name;
        GetLabel(place, "ImageBackGround/ImageBottom/TextBattlePoint").Text = companion.BattlePower?.ToString("#,##0") ?? "";
        place.Get("ImageBackGround/ImageBottom/TextBattlePoint").Active = companion.BattlePower != null;
        UI.SetImage(place.Get("ImageBackGround/ImageEmblem"), $"GUI/Common/ico_small_emblem_off_{companion.Job.JobId}");
        ShowImage(
            place.Get("ImageBackGround/ImageNation"),
            companion.NationId is { } nNationId ? $"GUI/Common/ico_mini_nation{nNationId}" : null
        );
        Bind(place.Get<Button>(), () => OnClickPartyMember(companion.Id, place));
    }

    /// <summary>There is no menu for the player's own hero.</summary>
    void OnClickPartyMember(Guid guidMemberId, Node place)
    {
        if (guidMemberId == MyHero.HeroId)
            return;
        (m_guidSelectMember, m_nSelectPlace) = (guidMemberId, place.Order);
        var (overlay, menu) = (Get<Node>("ImageSelect"), Get<Node>("ImageSelect/ButtonList"));
        OpenMenu(menu);
        overlay.Active = true;
        menu.SetParent(place, keepWorldPose: false);
        menu.Rect.Position = s_v2Menu;
        menu.SetParent(overlay, keepWorldPose: true);
        // Keep the menu inside the page, even beside the last place.
        menu.Rect.Position = menu.Rect.Position with
        {
            X = Math.Min(menu.Rect.Position.X, (overlay.Rect.Width - menu.Rect.Width) / 2 - c_flMargin),
        };
    }

    protected virtual void OpenMenu(Node menu) { }

    /// <summary>The party may end while the menu is open, and the next one has other members.</summary>
    protected override void Hidden()
    {
        base.Hidden();
        OnClickPartyMemberCancle();
    }

    void OnClickPartyMemberCancle() => Get<Node>("ImageSelect").Active = false;
}
