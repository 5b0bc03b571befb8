/*
 * Draws a card for the goal that follows the last rewarded one, and lets its button either claim
 * the reward or continue the main quest. Everything starts from Next, which is derived from the
 * hero's data on each use, so the card holds no goal of its own. Draw fills in the texts and hands
 * over to DrawReward and DrawCondition, and the latter decides what the button does. Once no goal
 * is left, the card closes itself.
 */
namespace Mrvn;

/// <summary>The hero's next goal and its reward, below the button that opens it.</summary>
public class CsPanelAttainment : Page
{
    const int c_nLevel = 1, c_nMainQuest = 2;
    const int c_nMainGear = 1, c_nItem = 2;

    Node m_trAttainment;
    Node m_trItem;
    Label m_textCondition;
    Button m_buttonCheck;

    /// <summary>
    /// Goals are numbered in sequence: with 4 as the last rewarded number this looks up entry 5. It
    /// is null when there is no such entry.
    /// </summary>
    static CsAttainmentEntry? Next => Data.GetAttainmentEntry(MyHero.RewardedAttainmentEntryNo + 1);

    protected override void InitializeUI()
    {
        m_trAttainment = Get<Node>("Attainment");
        m_trItem = m_trAttainment.Get("ImageWreath/ImageItem");
        m_textCondition = GetLabel(m_trAttainment, "TextCondition");
        m_buttonCheck = m_trAttainment.Get<Button>("ButtonCheck");
        GetLabel(m_trAttainment, "TextConditionName").Text = Text("A30_TXT_00001");
        Bind(m_trAttainment.Get<Button>("ButtonClose"), ClosePanelAttainment);
        EscapeKey.ClosesCard(m_trAttainment, ClosePanelAttainment, () => !MyHero.CheckAttainment());
    }

    public void OpenPanelAttainment()
    {
        m_trAttainment.Active = Next != null;
        Redraw();
    }

    [Hears("EventCloseAllPopup")]
    public void ClosePanelAttainment() => m_trAttainment.Active = false;

    protected override void Draw()
    {
        if (Next is not { } entry)
        {
            ClosePanelAttainment();
            return;
        }
        GetLabel(m_trAttainment, "TextTitleName").Text = GetLabel(m_trAttainment, "TextAttainmentName").Text = entry.Name;
        GetLabel(m_trAttainment, "TextAttainmentScript").Text = entry.Description;
        // Only the reward numbered 1 has a place on the card.
        if (entry.AttainmentEntryRewardList.Find(reward => reward.RewardNo == 1) is { } reward)
            DrawReward(reward);
        if (entry.Type is c_nLevel or c_nMainQuest)
            DrawCondition(entry);
    }

    void DrawReward(CsAttainmentEntryReward reward)
    {
        if (reward.Type == c_nItem && reward.ItemReward is { } item)
            UI.DisplayItem(m_trItem, item);
        else if (reward.Type == c_nMainGear && reward.MainGear is { } gear)
            UI.DisplayItemSlotOtherUser(m_trItem, gear, 0, 0, reward.MainGearOwned);
    }

    void DrawCondition(CsAttainmentEntry entry)
    {
        var bLevel = entry.Type == c_nLevel;
        // Without a current main quest the comparison is with null and gives false, so the goal
        // counts as not reached.
        var bReached = bLevel ? MyHero.Level >= entry.RequiredHeroLevel : MainQuests.MainQuest?.MainQuestNo >= entry.RequiredMainQuestNo;
        m_textCondition.Text = bLevel
            ? Text("A30_TXT_01001", entry.RequiredHeroLevel)
            : Text("A30_TXT_01002", Data.GetMainQuest(entry.RequiredMainQuestNo)?.Title);
        m_textCondition.Color = bReached ? UI.ColorGreen : UI.ColorRed;
        GetLabel(m_buttonCheck.Node, "Text").Text = Text(bReached ? "A30_BTN_00002" : "A30_BTN_00001");
        // The button is bound again on each draw because its action depends on progress. At level
        // 10 with level 12 required the text is red and the button calls Move; from level 12 it is
        // green and calls Receive.
        Bind(m_buttonCheck, bReached ? Receive : Move);
    }

    static void Receive() => CsCommandEventManager.Instance.SendAttainmentRewardReceive(MyHero.RewardedAttainmentEntryNo + 1);

    void Move()
    {
        // If the main quest can't be played now, the card stays open.
        if (!GoTo.CanPlay(CsQuestKinds.Instance.Get(EnQuestType.MainQuest)))
            return;
        Hub.OnEventAutoQuestStart(EnAutoStateType.MainQuest, 0);
        ClosePanelAttainment();
    }

    /// <summary>The first goal that is reached starts a lesson.</summary>
    [Hears("EventMyHeroLevelUp", "EventAttainmentRewardReceive")]
    void CheckTutorial()
    {
        if (
            MyHero.RewardedAttainmentEntryNo == 0
            && MyHero.CheckAttainment()
            && CsConfiguration.Instance.GetTutorialKey(EnTutorialType.Attainment)
        )
            Hub.OnEventReferenceTutorial(EnTutorialType.Attainment);
    }
}
