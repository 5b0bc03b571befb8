/*
 * Lets the hero accept the daily guild hunt and donate a trophy item to the guild. Draw takes both
 * counters from the guild manager and sets the buttons by them; the click handlers check the state
 * that could have changed or needs a message, then leave the sending to the manager. Leaving
 * without an accepted hunt stops automatic play for this quest.
 */
namespace Mrvn;

/// <summary>The hunting lodge: the daily guild hunt, and a trophy to donate to the guild.</summary>
public class CsPopupGuildHunting : Popup
{
    static CsGuildManager Manager => CsGuildManager.Instance;
    /// <summary>
    /// Without quest data the limit is 0, and since 0 hunts are not below 0, the hunt button is
    /// off.
    /// </summary>
    static int Limit => CsGuildManager.GuildHuntingQuest?.LimitCount ?? 0;
    static int MostTrophies => Config.GuildHuntingDonationMaxCount;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A75_TXT_00001");
        Bind("ImageBackground/ButtonGuildHunting", "A75_BTN_00001", OnClickGuildHuntingAccept);
        Bind("ImageBackground/ButtonDonate", "A75_BTN_00002", OnClickGuildHuntingDonate);
        UI.SetImage(Get<Node>("ImageBackground/ButtonDonate/Image"), "GUI/Items/item_" + Config.GuildHuntingDonationItemId);
    }

    [Hears("EventGuildHuntingDonate", "EventGuildHuntingDonationCountUpdated", "EventDateChanged")]
    protected override void Draw()
    {
        // The player may have delegated today's hunt.
        var nHunts =
            MyHero.GetHeroTaskConsignmentStartCount(CsTaskConsignment.GuildHunting) == null
                ? Manager.DailyGuildHuntingQuestStartCount
                : Limit;
        GetLabel("ImageBackground/TextCount").Text = Text("A75_TXT_00003", nHunts, Limit);
        UI.DisplayButtonInteractable(Get<Button>("ImageBackground/ButtonGuildHunting"), nHunts < Limit);
        var nTrophies = Manager.Guild?.DailyHuntingDonationCount ?? 0;
        // The cast makes this a fraction; whole numbers would give 0 until the gauge is full. 3 of
        // 20 trophies fill .15, and a maximum of 0 is caught before the division.
        Get<Image>("ImageBackground/ImageGuageCircleBack/ImageValue").Fill = MostTrophies == 0 ? 0 : (float)nTrophies / MostTrophies;
        GetLabel("ImageBackground/ImageGuageCircleBack/Text").Text = Text("A75_TXT_00002", nTrophies, MostTrophies);
        UI.DisplayButtonInteractable(Get<Button>("ImageBackground/ButtonDonate"), !Manager.HasDonatedTrophy);
        Get<Node>("ImageBackground/ButtonDonate/Image").Rect.Alpha = Manager.HasDonatedTrophy ? .5f : 1;
    }

    void OnClickGuildHuntingAccept()
    {
        // Any state but None, not just Accepted, counts as a hunt that stands in the way.
        if (Manager.GuildHuntingState == EnGuildHuntingState.None)
            Manager.SendGuildHuntingQuestAccept();
        else
            Toast("A75_TXT_03003");
    }

    static void OnClickGuildHuntingDonate()
    {
        // A full lodge is reported first, so a hero without a trophy isn't told to get one that
        // couldn't be donated.
        if (Manager.IsLodgeFull)
            Toast("A75_TXT_03002");
        else if (MyHero.GetItemCount(Config.GuildHuntingDonationItemId) == 0)
            Toast("A75_TXT_03001");
        else
            Manager.SendGuildHuntingDonate();
    }

    static void Toast(string strKey) => Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));

    /// <summary>If the player leaves without accepting a hunt, automatic play must not lead him back here.</summary>
    protected override void Hidden()
    {
        base.Hidden();
        // The state must already be Accepted when the popup closes after a successful request, or
        // the hunt just started would lose its automatic play.
        if (Manager.GuildHuntingState != EnGuildHuntingState.Accepted)
            CsQuestKinds.Instance.Get(EnQuestType.GuildHunting).Stop(this);
    }

    /// <summary>The hunt has started.</summary>
    void OnEventGuildHuntingQuestAccept() => Close();
}
