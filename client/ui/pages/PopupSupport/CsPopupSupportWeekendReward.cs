/*
 * Lets the hero turn one card on each of Friday, Saturday and Sunday, and claim the resulting
 * number as gems on Monday. s_aCard ties each card to its day, its text and its field in
 * MyHero.HeroWeekendReward, which holds the state; the page stores none of it. A click on a card
 * sends a request, and the selection event runs Draw, which works out from the date and the stored
 * numbers what can be clicked next.
 */
using System.Globalization;

namespace Mrvn;

/// <summary>
/// One card for each day of the weekend. Their digits, read from the last card to the first, are the number of gems to claim on Monday.
/// </summary>
public class CsPopupSupportWeekendReward : CsPopupSub
{
    sealed record Card(int No, DayOfWeek Day, string DayKey, Func<CsHeroWeekendReward, int> Number);

    const string c_strFace = "GUI/PopupSupport/frm_card_";

    /// <summary>
    /// The order matters: Gems and the total read this array backwards, so Sunday gives the first
    /// digit and Friday the last. With 3, 5 and 7 from Friday to Sunday the result is 753; without
    /// Saturday's card it is 73. Draw also relies on the last entry being Sunday.
    /// </summary>
    static readonly Card[] s_aCard =
    [
        new(1, DayOfWeek.Friday, "A103_TXT_00003", reward => reward.Selection1),
        new(2, DayOfWeek.Saturday, "A103_TXT_00004", reward => reward.Selection2),
        new(3, DayOfWeek.Sunday, "A103_TXT_00005", reward => reward.Selection3),
    ];

    static DayOfWeek Today => MyHero.CurrentDateTime.DayOfWeek;

    /// <summary>
    /// Having no reward record yet counts the same as a card that isn't turned.
    /// </summary>
    static int NumberOf(Card card) => MyHero.HeroWeekendReward is { } reward ? card.Number(reward) : CsHeroWeekendReward.kSelection_None;
    static bool IsTurned(Card card) => NumberOf(card) != CsHeroWeekendReward.kSelection_None;

    /// <summary>The gems to claim on Monday. Cards that weren't turned over don't count.</summary>
    static int? Gems =>
        int.TryParse(string.Concat(s_aCard.Reverse().Where(IsTurned).Select(NumberOf)), CultureInfo.InvariantCulture, out var nGems)
            ? nGems
            : null;

    protected override void InitializeUI()
    {
        GetLabel("TextInfo").Text = Data.WeekendReward!.Description;
        GetLabel("ImageGlow/TextTotalGetDia").Text = Text("A103_TXT_01001");
        GetLabel("ImageGlow/ImageDiaReceive/Text").Text = Text("A103_TXT_00007");
        GetLabel("BottomFrame/TextRewardDetail").Text = Data.WeekendReward.ScheduleText;
        Bind("BottomFrame/ButtonReceiveReward", "A103_BTN_00002", OnClickWeekendReward);
        foreach (var card in s_aCard)
        {
            GetLabel($"CardList/ButtonCard{card.No}/TextTouch").Text = Text("A103_TXT_00002");
            GetLabel($"CardList/ButtonCard{card.No}/TextDayOfWeek").Text = Text(card.DayKey);
            Bind(Get<Button>($"CardList/ButtonCard{card.No}"), () => CsCommandEventManager.Instance.SendWeekendRewardSelect(card.No));
        }
    }

    static void OnClickWeekendReward()
    {
        // The day is read again at the click, so a button enabled on Monday sends nothing once the
        // day is over.
        if (Today == DayOfWeek.Monday)
            CsCommandEventManager.Instance.SendWeekendRewardReceive();
    }

    [Hears("EventWeekendRewardSelect", "EventDateChanged")]
    protected override void Draw()
    {
        foreach (var card in s_aCard)
            DrawCard(Get<Node>($"CardList/ButtonCard{card.No}"), card);
        // On other days a missing digit keeps its place, as in "??3" after Friday's card. On
        // Monday it is dropped, and "???" means that no card was turned.
        var bMonday = Today == DayOfWeek.Monday;
        GetLabel("ImageGlow/TextTotalGetDiaNumber").Text = bMonday
            ? Gems?.ToString(CultureInfo.InvariantCulture) ?? "???"
            : string.Concat(s_aCard.Reverse().Select(card => IsTurned(card) ? $"{NumberOf(card)}" : "?"));
        // Gems is null unless a card was turned, and that takes a HeroWeekendReward, so Rewarded
        // can be read after the test.
        UI.DisplayButtonInteractable(
            Get<Button>("BottomFrame/ButtonReceiveReward"),
            bMonday && Gems != null && !MyHero.HeroWeekendReward!.Rewarded
        );
        Get<Node>("ImageGlow/ImageDiaReceive").Active = Today == DayOfWeek.Sunday && IsTurned(s_aCard[^1]);
    }

    static void DrawCard(Node node, Card card)
    {
        // A card missed on its own day stays face down, because it can't be turned on a later one.
        var (bTurned, bTurnable) = (IsTurned(card), !IsTurned(card) && Today == card.Day);
        UI.SetImage(node.Get("ImageCardBackground"), c_strFace + (bTurned ? "front" : "back"));
        node.Get("ImageCardSelect").Active = node.Get("TextTouch").Active = node.Get<Button>().Interactable = bTurnable;
        node.Get("TextNumber").Active = bTurned;
        GetLabel(node, "TextNumber").Text = $"{NumberOf(card)}";
    }

    /// <summary>
    /// The amount is worked out from the selections again, so they must still be in MyHero when
    /// this runs.
    /// </summary>
    void OnEventWeekendRewardReceive() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A103_TXT_02002", Gems));
}
