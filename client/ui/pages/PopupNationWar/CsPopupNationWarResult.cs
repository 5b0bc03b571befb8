/*
 * Shows the outcome of a war in two views, the rewards and then the ranking.
 * DisplayNationWarResult hides the popup and asks the server; OnEventNationWarResult stores the
 * winner, the experience and both rankings in fields and makes the popup visible. Draw fills both
 * views at once from these fields, the war data and the hero's counters in the war manager, so the
 * close button only has to switch between them. HasWon compares the winner with the hero's nation
 * and thereby selects the pictures and the item rewards.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The numbers are used as data: they are compared with the Type of the objective entries and
/// complete the node names HeroObjectiveReward1 to HeroObjectiveReward4. A new or changed value
/// needs matching entries and nodes.
/// </summary>
public enum EnNationWarHeroObjective { HeroObjectiveWin = 1, HeroObjectiveLose, HeroObjectiveKill, HeroObjectiveImmediateRevival }

/// <summary>The result of the war: first its rewards, and after a click the best fighters.</summary>
public class CsPopupNationWarResult : Popup
{
    const int c_nMostRanks = 10, c_nGoldenRanks = 3;

    static readonly Color s_colorGold = Color.Of(255, 214, 80);

    Template m_goNationWarRankingItem;
    int m_nWinNationId;
    long m_lExp;
    PDNationWarRanking[] m_aOffense = [];
    PDNationWarRanking[] m_aDefense = [];

    static CsNationWarManager War => CsNationWarManager.Instance;

    /// <summary>
    /// Meaningful only once the answer has arrived, as m_nWinNationId is 0 until then.
    /// </summary>
    bool HasWon => m_nWinNationId == MyHero.Nation!.NationId;

    protected override object[] Sources => [Hub, War];

    protected override void Created()
    {
        base.Created();
        Bind(Get<Button>("ImageBackground/ButtonClose"), OnClickButtonClose);
    }

    /// <summary>Stays hidden until the server has answered. If it refuses, there is nothing to show or to close.</summary>
    public void DisplayNationWarResult()
    {
        Node.Active = false;
        War.SendNationWarResult();
    }

    void OnEventNationWarResult(int nWinNationId, long lRewardedExp, PDNationWarRanking[] aOffense, PDNationWarRanking[] aDefense)
    {
        (m_nWinNationId, m_lExp, m_aOffense, m_aDefense) = (nWinNationId, lRewardedExp, aOffense, aDefense);
        // The fields are filled first, so that a drawing from here on sees the answer and not the
        // empty start values.
        Node.Active = true;
    }

    void OnClickButtonClose()
    {
        // The first click swaps the rewards for the ranking; the next one finds the rewards
        // inactive and closes the popup.
        var result = Get<Node>("ImageBackground/NationWarResult");
        if (!result.Active)
        {
            Close();
            return;
        }
        result.Active = false;
        Get<Node>("ImageBackground/NationWarRanking").Active = true;
    }

    protected override void Draw()
    {
        foreach (
            var strImage in new[]
            {
                "ImageBackground/NationWarResult/ImageResult",
                "ImageBackground/NationWarRanking/MyHeroNationWarObjective/ImageResult",
            }
        )
            UI.SetImage(Get<Node>(strImage), "GUI/PopupNationWar/" + (HasWon ? "frm_dungeon_win" : "frm_dungeon_lose"));
        UpdateNationWarResult();
        UpdateNationWarRanking();
    }

    // Rewards

    void UpdateNationWarResult()
    {
        var (reward, war) = (Get<Node>("ImageBackground/NationWarResult/NationWarReward"), Data.NationWar!);
        GetLabel(reward, "NationWarRewardItem/Text").Text = Text("A70_TXT_00009");
        GetLabel(reward, "NationWarRewardAcquire/Text").Text = Text("A70_TXT_00010");
        GetLabel(reward, "NationWarRewardHeroObjective/Text").Text = Text("A70_TXT_00011");
        DrawItem(reward.Get("NationWarRewardItem/ItemReward0"), HasWon ? war.WinNationItemReward1 : war.LoseNationItemRewardId1);
        DrawItem(reward.Get("NationWarRewardItem/ItemReward1"), HasWon ? war.WinNationItemReward2 : war.LoseNationItemRewardId2);
        DrawGain(
            reward.Get("NationWarRewardAcquire/NationWarRewardExploit"),
            "PUBLIC_TXT_CP",
            (HasWon ? war.WinNationExploitPointReward : war.LoseNationExploitPointReward)?.Value ?? 0
        );
        DrawGain(reward.Get("NationWarRewardAcquire/NationWarRewardExp"), "PUBLIC_TXT_EXP", m_lExp);
        // Each kind has its own row and gets at most one entry. Null hides the row, so the rows
        // for winning and losing are never visible together.
        foreach (var enKind in Enum.GetValues<EnNationWarHeroObjective>())
            DrawObjective(reward.Get($"NationWarRewardHeroObjective/HeroObjectiveReward{(int)enKind}"), GreatestDeed(enKind));
    }

    static void DrawItem(Node slot, CsItemReward? reward)
    {
        // A war without this reward hides the slot instead of leaving an empty frame.
        slot.Active = reward != null;
        if (reward == null)
            return;
        UI.SetImage(slot.Get("ImageItem"), "GUI/Items/" + reward.Item.Image);
        GetLabel(slot, "Text").Text = reward.Item.Name;
        GetLabel(slot, "TextValue").Text = $"{reward.ItemCount:#,##0}";
    }

    static void DrawGain(Node row, string strKey, long lAmount)
    {
        GetLabel(row, "Text").Text = Text(strKey);
        GetLabel(row, "TextValue").Text = $"{lAmount:#,##0}";
    }

    /// <summary>For winning and losing, the objective's count doesn't matter.</summary>
    CsNationWarHeroObjectiveEntry? GreatestDeed(EnNationWarHeroObjective enKind)
    {
        // FindLast takes the last goal reached, which is the highest only if the entries are
        // listed by rising count. With goals of 5, 10 and 20, 12 kills pick the 10, and 4 kills
        // find nothing.
        var deeds = Data.NationWar!.NationWarHeroObjectiveEntryList.FindAll(entry => entry.Type == (int)enKind);
        return enKind switch
        {
            EnNationWarHeroObjective.HeroObjectiveWin => HasWon ? deeds.FirstOrDefault() : null,
            EnNationWarHeroObjective.HeroObjectiveLose => HasWon ? null : deeds.FirstOrDefault(),
            EnNationWarHeroObjective.HeroObjectiveKill => deeds.FindLast(entry => entry.ObjectiveCount <= War.NationWarKillCount),
            _ => deeds.FindLast(entry => entry.ObjectiveCount <= War.NationWarImmediateRevivalCount),
        };
    }

    static void DrawObjective(Node row, CsNationWarHeroObjectiveEntry? entry)
    {
        row.Active = entry != null;
        if (entry == null)
            return;
        // The same test decides the label, the amount and, inside PictureOf, the picture, so the
        // three agree. A missing reward counts as 0.
        var bMerit = CsPopupNationWarHeroObjective.IsPaidInMerit(entry);
        UI.SetImage(row.Get("ImageGoods"), CsPopupNationWarHeroObjective.PictureOf(entry));
        GetLabel(row, "TextHeroObjective").Text = Text("A70_TXT_02004", entry.Name);
        GetLabel(row, "Text").Text = Text(bMerit ? "PUBLIC_TXT_CP" : "PUBLIC_TXT_DIA");
        GetLabel(row, "TextValue").Text = $"{(bMerit ? entry.ExploitPointReward?.Value : entry.OwnDiaReward?.Value) ?? 0:#,##0}";
    }

    // The best fighters

    void UpdateNationWarRanking()
    {
        var ranking = Get<Node>("ImageBackground/NationWarRanking");
        GetLabel(ranking, "MyHeroNationWarObjective/TextMyHeroKillCount").Text = Text("A70_TXT_01002", War.NationWarKillCount);
        GetLabel(ranking, "MyHeroNationWarObjective/TextMyHeroAssistCount").Text = Text("A70_TXT_01004", War.NationWarAssistCount);
        GetLabel(ranking, "MyHeroNationWarObjective/TextMyHeroDeadCount").Text = Text("A70_TXT_01005", War.NationWarDeadCount);
        // Searches both rankings as received, not just the ten rows shown, so a hero listed in
        // place 25 still sees his rank. One who is in neither gets a dash.
        GetLabel(ranking, "MyHeroNationWarObjective/TextMyHeroKillRank").Text = Text(
            "A70_TXT_01003",
            m_aOffense.Concat(m_aDefense).FirstOrDefault(row => row.heroId == MyHero.HeroId)?.ranking.ToString() ?? "-"
        );
        // If no last war is known, the two nation pictures are left as they are, while the
        // rankings below are still drawn.
        if (War.GetLastNationWar() is { } war)
        {
            DrawNation(ranking.Get("ImageNationOffense"), war.NationId);
            DrawNation(ranking.Get("ImageNationDefense"), war.TargetNationId);
        }
        DrawRanking(ranking.Get("ImageBgOffenseRanking"), m_aOffense);
        DrawRanking(ranking.Get("ImageBgDefenseRanking"), m_aDefense);
    }

    /// <summary>
    /// Shared with CsPopupNationWarAttend. The image node must hold a label named Text, which stays
    /// empty for an unknown nation.
    /// </summary>
    internal static void DrawNation(Node image, int nNationId)
    {
        UI.SetImage(image, "GUI/Common/ico_nation" + nNationId);
        GetLabel(image, "Text").Text = Data.GetNation(nNationId)?.Name ?? "";
    }

    void DrawRanking(Node list, PDNationWarRanking[] aRanking)
    {
        foreach (
            var (strLabel, strKey) in new[]
            {
                ("TextRank", "A70_TXT_00012"),
                ("TextName", "A70_TXT_00013"),
                ("TextGuildName", "A70_TXT_00014"),
                ("TextKillCount", "A70_TXT_00015"),
            }
        )
            GetLabel(list, "NationWarRank/" + strLabel).Text = Text(strKey);
        // Keeps the order received and pairs each row with its index, counted from 0, which
        // DrawRank needs for the colour.
        Rows.Fill(list, m_goNationWarRankingItem, aRanking.Take(c_nMostRanks).Index(), DrawRank);
    }

    static void DrawRank(Node row, (int Index, PDNationWarRanking Hero) place)
    {
        // For a default guild id the guild column stays empty, whatever the name field holds.
        var hero = place.Hero;
        foreach (
            var (strLabel, strText) in new[]
            {
                ("TextRank", hero.ranking.ToString()),
                ("TextName", hero.heroName),
                ("TextGuildName", hero.guildId == default ? "" : hero.guildName),
                ("TextKillCount", hero.killCount.ToString()),
            }
        )
        {
            // Gold goes by position, index 0 to 2, and not by the rank number: with ranks 1, 2, 2
            // and 2, the fourth row is not golden.
            var label = GetLabel(row, strLabel);
            (label.Text, label.Color) = (strText, place.Index < c_nGoldenRanks ? s_colorGold : null);
        }
    }
}
