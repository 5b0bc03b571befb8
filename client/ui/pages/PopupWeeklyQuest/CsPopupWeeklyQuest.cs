/*
 * Shows the progress of the weekly quest and the target and rewards of its current round, with
 * buttons that change their role. Before a round is accepted they accept it or exchange it for
 * gold; afterwards they start auto play or finish the round for one ticket. The third button
 * finishes the rounds left of ten for one ticket each. Draw repaints all of this from the manager
 * after each listed event, while the click handlers ask the manager again instead of relying on
 * what was drawn.
 */
namespace Mrvn;

/// <summary>The weekly quest: its overall progress and the current round.</summary>
public class CsPopupWeeklyQuest : CsPopupSub
{
    Template m_goItemSlot;

    static CsWeeklyQuestManager Manager => CsWeeklyQuestManager.Instance;
    static CsWeeklyQuest Rule => Data.WeeklyQuest!;
    static CsItem? Ticket => Rule.RoundImmediateCompletionRequiredItem;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("Image/TextProgress").Text = Text("A104_TXT_00001");
        // The factor is a fraction, shown as a percentage with at most one decimal: 0.125 becomes
        // 12.5.
        GetLabel("Image/TextDescription").Text = Text("A104_TXT_01002", (Rule.TenRoundCompletionRewardFactor * 100).ToString("0.#"));
        GetLabel("TextTenRoundReward").Text = Text("A104_TXT_00002");
        GetLabel("ImageBackground/TextReward").Text = Text("A104_TXT_00003");
        GetLabel("ButtonCompleteAll/Text").Text = Text("A104_BTN_00001");
        UI.SetImage(Get<Node>("ButtonCompleteAll/Image"), "GUI/Items/" + Ticket?.Image);
        Bind(Get<Button>("ButtonCompleteAll"), OnClickWeeklyQuestCompleteAll);
        Bind(Get<Button>("ButtonRefresh"), OnClickWeeklyQuestRefresh);
        Bind(Get<Button>("ButtonAccept"), OnClickWeeklyQuestAccept);
    }

    /// <summary>
    /// The bag is among the events because the page shows how many tickets the hero has.
    /// </summary>
    [Hears(
        "EventDateChanged",
        "EventWeeklyQuestCreated",
        "EventWeeklyQuestRoundAccept",
        "EventWeeklyQuestRoundRefresh",
        "EventWeeklyQuestRoundProgressCountUpdated",
        "EventWeeklyQuestRoundCompleted",
        "EventWeeklyQuestRoundImmediatlyComplete",
        "EventWeeklyQuestTenRoundImmediatlyComplete",
        "EventWeeklyQuestRoundMoveMissionComplete",
        "EventBagChanged"
    )]
    protected override void Draw()
    {
        Rows.Fill(Get<Node>("ImageRewardBack"), m_goItemSlot, Rule.WeeklyQuestTenRoundRewardList, (slot, prize) =>
            UI.DisplayItem(slot, prize.ItemReward)
        );
        DrawRound(Manager.HeroWeeklyQuest);
        DrawButtons(Manager.HeroWeeklyQuest?.IsRoundAccepted == true);
    }

    void DrawRound(CsHeroWeeklyQuest? quest)
    {
        // RoundNo is the round being played, so one less is finished: round 4 shows 3. Without a
        // quest it counts as round 1 and shows 0.
        GetLabel("Image/TextProgressCount").Text = Text("INPUT_SLASH", (quest?.RoundNo ?? 1) - 1, Rule.RoundCount);
        var round = Get<Node>("ImageBackground");
        // Each "quest!" below depends on this being true only while the hero has a quest.
        var bLeft = Manager.IsRoundLeft;
        GetLabel(round, "TextRound").Text = bLeft ? Text("A104_TXT_01001", quest!.RoundNo) : Rule.Title; // there is no eleventh round
        // Three cases: the target of the current round, the required level if there is no quest
        // yet, or the text for having finished all rounds.
        GetLabel(round, "Image/Text").Text =
            bLeft ? CsQuestKindWeekly.TargetOf(quest!)
            : quest == null ? Text("A104_TXT_LATER", Rule.RequiredHeroLevel) : Text("A104_TXT_DONE");
        round.Get("TextReward").Active = bLeft;
        DrawReward(EnQuestReward.Exp, "ImageExp");
        DrawReward(EnQuestReward.Gold, "ImageGold");

        void DrawReward(EnQuestReward enKind, string strPart)
        {
            // If the round has no reward of this kind, the default entry gives an amount of 0.
            var lAmount = bLeft ? CsQuestKindWeekly.RewardsOf(quest!).Amounts.FirstOrDefault(reward => reward.Kind == enKind).Amount : 0;
            round.Get(strPart).Active = bLeft;
            GetLabel(round, strPart + "/Text").Text = lAmount.ToString("#,##0");
        }
    }

    void DrawButtons(bool bAccepted)
    {
        var (all, refresh, accept) = (Get<Button>("ButtonCompleteAll"), Get<Button>("ButtonRefresh"), Get<Button>("ButtonAccept"));
        GetLabel(all.Node, "TextCount").Text = Text("INPUT_SLASH", Cost.Of(Ticket).Have, Manager.RoundsLeftOfTen);
        // Once the round is accepted, icon, price and caption must switch together: one ticket to
        // finish it instead of gold for another round.
        UI.SetImage(refresh.Get<Node>("Image"), bAccepted ? "GUI/Items/" + Ticket?.Image : "GUI/Common/ico_goods03");
        GetLabel(refresh.Node, "TextValue").Text = bAccepted ? "1" : Rule.RoundRefreshRequiredGold.ToString("#,##0");
        GetLabel(refresh.Node, "Text").Text = Text(bAccepted ? "A104_BTN_00005" : "A104_BTN_00002");
        GetLabel(accept.Node, "Text").Text = Text(bAccepted ? "A104_BTN_00004" : "A104_BTN_00003");
        // A round may end at any moment. The player must not pay for something else than he meant, or more.
        (all.Meaning, refresh.Meaning) = (Manager.RoundsLeftOfTen, bAccepted);
        foreach (var button in (ReadOnlySpan<Button>)[all, refresh, accept])
            UI.DisplayButtonInteractable(button, Manager.IsRoundLeft);
    }

    static void OnClickWeeklyQuestAccept()
    {
        // Without an accepted round the click only accepts one; a further click is needed to start
        // auto play and leave the page.
        if (Manager.AcceptedRound == null)
            Manager.SendWeeklyQuestRoundAccept();
        else
        {
            CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.WeeklyQuest, 0, false);
            Hub.OnEventCloseAllPopup();
        }
    }

    static void OnClickWeeklyQuestRefresh()
    {
        if (Manager.AcceptedRound == null)
            Manager.SendWeeklyQuestRoundRefresh();
        else
            Spend(1, Manager.SendWeeklyQuestRoundImmediatlyComplete);
    }

    static void OnClickWeeklyQuestCompleteAll()
    {
        // The button stays enabled below the required VIP level, and the click explains why
        // nothing happens. This check precedes the one for tickets, so a hero who lacks both is
        // told about the VIP level.
        if (MyHero.VipLevel.VipLevel < Rule.TenRoundCompletionRequiredVipLevel)
            Hub.OnEventToastMessage(EnToastType.Error, Text("A104_TXT_01004", Rule.TenRoundCompletionRequiredVipLevel));
        else
            Spend(Manager.RoundsLeftOfTen, Manager.SendWeeklyQuestTenRoundImmediatlyComplete);
    }

    /// <summary>
    /// Sends the command only if the bag holds enough tickets: with 7 rounds left, 6 tickets give
    /// just the message. Nothing is deducted here.
    /// </summary>
    static void Spend(int nTickets, Action send)
    {
        if (Cost.Of(Ticket, nTickets).IsCovered)
            send();
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("A104_TXT_01003"));
    }
}
