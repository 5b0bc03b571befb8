/*
 * Lists the heroes recently met who are not friends yet, each with a button that sends a friend
 * request through CsFriendManager.
 */
namespace Mrvn;

/// <summary>Recent companions, latest first. Friends are listed separately.</summary>
public class CsPopupTempFriend : CsPopupSub
{
    Template m_goToggleFriendItem;

    static CsFriendManager Friends => CsFriendManager.Instance;

    protected override object[] Sources => [Hub, Friends, CsJobChangeManager.Instance];

    protected override void InitializeUI() => GetLabel("NoTempFriend/TextNoTempFriend").Text = Text("A108_TXT_00026");

    /// <summary>
    /// Friendships matter here as much as new companions: a new friend drops out of the list, and a
    /// deleted one who is still in TempFriendList comes back.
    /// </summary>
    [Hears(
        "EventTempFriendAdded",
        "EventFriendApplicationAccept",
        "EventFriendApplicationAccepted",
        "EventFriendDelete",
        "EventHeroJobChanged"
    )]
    protected override void Draw()
    {
        // Reversing puts the last entry of TempFriendList on top. The result is kept as a list
        // because both the rows and the empty notice need it.
        var met = Friends.TempFriendList.Where(friend => Friends.GetFriend(friend.Id) == null).Reverse().ToList();
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goToggleFriendItem, met, DrawTempFriend);
        Get<Node>("NoTempFriend").Active = met.Count == 0;
    }

    static void DrawTempFriend(Node row, CsTempFriend friend)
    {
        FriendRow.Draw(row, friend.Job, friend.Level, friend.Name, friend.BattlePower, friend.Nation);
        foreach (var strRest in (string[])["ImageLogin", "ButtonWhisper", "ButtonParty"])
            row.Get(strRest).Active = false;
        row.Get<Toggle>().Interactable = row.Get<Button>("Background").Enabled = false;
        row.Get("ButtonFriendApply").Active = true;
        GetLabel(row, "ButtonFriendApply/Text").Text = Text("A108_BTN_00030");
        Bind(row.Get<Button>("ButtonFriendApply"), () => Friends.Befriend(friend.Id));
    }
}
