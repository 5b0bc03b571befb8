/*
 * Fills the whole screen from one CsDungeonResult: the title, the sections, then the buttons and
 * the countdown. Grades, lines and people are hidden when there are none, while the reward section
 * follows a rule of its own. If the result offers more experience, choosing a higher option asks
 * for confirmation before anything is bought. What the buttons do is handed in by the caller.
 */
namespace Mrvn;

/// <summary>The result screen of all dungeons, with the exit.</summary>
public class CsPopupResult : HudPanel
{
    /// <summary>After a large battle, only the best are listed, or the exit would be below the screen.</summary>
    const int c_nMostPeople = 10;

    Template m_goLine;
    Template m_goPerson;
    Template m_goRewardItem;

    public void Show(CsDungeonResult result, float flExit, Action exit)
    {
        Node.Active = true;
        Get<Node>("ImageResult").Active = result.IsClear;
        Get<Node>("ImageFail").Active = !result.IsClear;
        GetLabel("TextResult").Text = result.Title ?? Text(result.IsClear ? "A13_TXT_03008" : "A13_TXT_03011");
        Show("TextDetail", result.Detail != "");
        GetLabel("TextDetail").Text = result.Detail;
        DrawSections(result);
        DrawButtons(result, flExit, exit);
    }

    void DrawSections(CsDungeonResult result)
    {
        Show("GradeList", result.Grade > 0);
        // The grade is shown by the number of rows: grade 3 makes three, and there is nothing to
        // write in them.
        Rows.Fill(Get<Node>("GradeList"), Enumerable.Range(0, result.Grade), (_, _) => { });
        Show("Lines", result.Lines.Count > 0);
        Rows.Fill(Get<Node>("Lines"), m_goLine, result.Lines, (line, value) =>
            (GetLabel(line, "TextInfo").Text, GetLabel(line, "TextValue").Text) = value
        );
        Show("People", result.People.Count > 0);
        // Takes the first ten as they come. Nothing is sorted here, so the list must already start
        // with the best.
        Rows.Fill(Get<Node>("People"), m_goPerson, result.People.Take(c_nMostPeople), DrawPerson);
        CsDungeonReward[] rewards = [.. result.Rewards.Where(reward => !reward.IsNothing)];
        // A cleared run shows this section even without rewards, so that the player reads that
        // there were none. After a failed or unpaid run it appears only if there is something in
        // it.
        Show("RewardList", (result.IsClear && !result.IsUnpaid) || rewards.Length > 0);
        Show("RewardList/Viewport", rewards.Length > 0);
        Show("RewardList/TextNoReward", rewards.Length == 0);
        CsDungeonReward.Draw(Get<Node>("RewardList/Viewport/Content"), m_goRewardItem, rewards);
        Get<ScrollView>("RewardList").ToStart();
        DrawMoreExp(result.MoreExp);
    }

    /// <summary>The first option is what the hero has already received.</summary>
    void DrawMoreExp(CsMoreExp? more)
    {
        Show("MoreExp", more != null);
        if (more == null)
            return;
        var toggles = Get<Node>("MoreExp/ToggleList").Children.Select(node => node.Get<Toggle>()).ToArray();
        // The index is the choice passed to Buy, and the label shows one more: index 1 costs
        // more.Twice and reads 2, index 2 costs more.Thrice and reads 3.
        foreach (var (i, nPrice) in new[] { 0, more.Twice, more.Thrice }.Index())
        {
            // Set silently, so that preparing the toggles doesn't count as a choice by the player.
            toggles[i].SetSilently(i == 0);
            toggles[i].Changed.Set(bOn =>
            {
                if (bOn && i > 0)
                    AskForMore(i, nPrice);
            });
            GetLabel(toggles[i].Node, "Text").Text = Text("A12_TXT_01004", i + 1);
            if (i > 0)
                GetLabel(toggles[i].Node, "TextDia").Text = nPrice.ToString("#,##0");
        }

        void AskForMore(int nChoice, int nPrice) =>
            Hub.OnEventConfirm(
                Text(nChoice == 1 ? "PUBLIC_DUNCOMPLE_6" : "PUBLIC_DUNCOMPLE_7", nPrice) + "\n" + Text("PUBLIC_DUNCOMPLE_8"),
                Text("PUBLIC_BTN_YES"),
                () =>
        {
            if (MyHero.UnOwnDia >= nPrice)
                more.Buy(nChoice);
            else
                Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_DUNCOMPLE_9"));
            // Whatever the answer, the selection returns to the first option. Its handler does
            // nothing because its index is 0, so no new question follows.
            toggles[0].On = true;
        }, Text("PUBLIC_BTN_NO"), () => toggles[0].On = true, true);
    }

    void Show(string strSection, bool bShow) => Get<Node>(strSection).Active = bShow;

    static void DrawPerson(Node row, CsDungeonPerson person)
    {
        // A rank of 0 or less means no rank, and the label is hidden.
        ShowText(row, "TextRank", person.Rank > 0 ? person.Rank.ToString() : null);
        UI.SetImage(row.Get("ImageJob"), $"GUI/Common/ico_small_emblem_off_{person.JobId}");
        ShowText(row, "TextName", person.Name);
        ShowText(row, "TextPoint", person.Points?.ToString("#,##0"));
        row.Get("ImageFriendIcon").Active = person.IsFriend;
        row.Get("ButtonTeam").Active = person.Invite != null;
        if (person.Invite != null)
            Bind(row.Get<Button>("ButtonTeam"), person.Invite);
    }

    /// <summary>
    /// Null hides the label, while an empty text would leave it active.
    /// </summary>
    static void ShowText(Node row, string strPath, string? strText) =>
        (GetLabel(row, strPath).Text, row.Get(strPath).Active) = (strText ?? "", strText != null);

    void DrawButtons(CsDungeonResult result, float flExit, Action exit)
    {
        Bind("ButtonExit", "A13_BTN_00004", exit);
        Show("ButtonNext", result.Next != null);
        if (result.Next != null)
            Bind("ButtonNext", "A47_BTN_00008", result.Next);
        UI.DisplayButtonInteractable(Get<Button>("ButtonNext"), result.IsNextOpen);
        // The exit action goes to the button only; the countdown gets just the label, the time and
        // the text.
        CsCountDown.Start(GetLabel("TextRemaining"), flExit, seconds => string.Format(result.Countdown ?? Text("A13_TXT_03010"), seconds));
    }
}
