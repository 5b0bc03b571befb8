/*
 * Shows the guild's buildings as cards and opens a panel for the one clicked. m_enBuilding alone
 * decides which of the three panels is visible; clicks change it through OnClickPopupActive, which
 * redraws. Draw then fills all three from CsGuildManager, whichever is open. The hall panel offers
 * building upgrades paid from guild funds and building points, the laboratory panel offers skills
 * paid from the player's contribution points. Both only send requests, and the new levels appear
 * with a later Draw.
 */
namespace Mrvn;

/// <summary>The guild's buildings: the hall upgrades them, the laboratory teaches skills.</summary>
public class CsPopupGuildBuilding : CsPopupSub
{
    /// <summary>The values are the building ids. The shop and the faction have no panel of their own and can't be upgraded.</summary>
    enum EnBuilding { None, Lobby, Laboratory, Shop, TankFaction }

    /// <summary>
    /// The highest effective skill level rises by this much with each laboratory level: laboratory
    /// 3 allows skills up to 30.
    /// </summary>
    const int c_nLevelsPerLaboratory = 10;

    Template m_goGuildSkillItem;
    /// <summary>
    /// None stands for the list of cards. It is the starting value and the one every exit returns
    /// to.
    /// </summary>
    EnBuilding m_enBuilding;

    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    /// <summary>
    /// Gives 0 without a guild and for a building the guild doesn't have, so callers need no null
    /// checks.
    /// </summary>
    static int LevelOf(EnBuilding enBuilding) => Manager.Guild?.GetGuildBuildingInstance((int)enBuilding)?.Level ?? 0;

    protected override void InitializeUI()
    {
        foreach (var strPanel in new[] { "PanelLobby", "PanelLaboratory" })
        {
            Bind(strPanel + "/ButtonExit", "A59_BTN_00001", () => OnClickPopupActive(EnBuilding.None));
            // The escape key takes the same way out as the exit button, back to the list of cards.
            EscapeKey.Closes(Get<Node>(strPanel), () => OnClickPopupActive(EnBuilding.None));
        }
        GetLabel("PanelLobby/ImageGuildFund/Text").Text = Text("A59_TXT_00001");
        GetLabel("PanelLobby/ImageBuildingPoint/Text").Text = Text("A59_TXT_00002");
        GetLabel("PanelLobby/TextDescription").Text = Text("A59_TXT_00005");
        GetLabel("PanelLaboratory/ImageContribution/Text").Text = Text("A59_TXT_00006");
    }

    void OnClickPopupActive(EnBuilding enBuilding)
    {
        m_enBuilding = enBuilding;
        Redraw();
    }

    protected override void Hidden()
    {
        base.Hidden();
        // The next visit to the tab starts with the cards again instead of the panel that was open
        // last.
        m_enBuilding = EnBuilding.None;
    }

    [Hears("EventGuildBuildingLevelUpEvent", "EventGuildFundChanged", "EventGuildBuildingPointChanged", "EventGuildDonate")]
    protected override void Draw()
    {
        Get<Node>("PanelBuildingList").Active = m_enBuilding == EnBuilding.None;
        // Every building except the laboratory opens the hall's panel, so a click on the shop or
        // the faction leads there too.
        Get<Node>("PanelLobby").Active = m_enBuilding is not (EnBuilding.None or EnBuilding.Laboratory);
        Get<Node>("PanelLaboratory").Active = m_enBuilding == EnBuilding.Laboratory;
        // The panels are switched before this check, so their visibility is right even without a
        // guild. Everything below needs one: DrawBuildings reads Manager.Guild without testing it
        // again.
        if (Manager.Guild == null)
            return;
        DrawBuildings("PanelBuildingList/GuildContentList", "ButtonGuildContent", DrawCard);
        DrawLobby();
        DrawLaboratory();
    }

    /// <summary>The template has a place for every possible building. Places for buildings this world doesn't have are hidden.</summary>
    void DrawBuildings(string strList, string strItem, Action<Node, CsGuildBuilding, int> draw)
    {
        foreach (var item in Get<Node>(strList).Children)
        {
            // Items are matched by node name, not by position: "BuildingItem2" belongs to building
            // 2, the laboratory. Renaming a node in the template hides that building.
            var building = Data.GuildBuildingList.Find(building => item.Name == strItem + building.BuildingId);
            // A building must exist in the game data and in this guild. The drawing callback is
            // called only then, so it never gets null.
            item.Active = building != null && Manager.Guild!.GetGuildBuildingInstance(building.BuildingId) != null;
            if (item.Active)
                draw(item, building!, LevelOf((EnBuilding)building!.BuildingId));
        }
    }

    void DrawCard(Node card, CsGuildBuilding building, int nLevel)
    {
        UI.SetImage(card.Get("Image"), "GUI/PopupGuild/frm_guild_content_" + building.BuildingId);
        GetLabel(card, "TextContentName").Text = building.Name;
        GetLabel(card, "TextLevel").Text = Text("INPUT_LEVEL", nLevel);
        Bind(card.Get<Button>(), () => OnClickPopupActive((EnBuilding)building.BuildingId));
    }

    // The hall

    void DrawLobby()
    {
        GetLabel("PanelLobby/TextLobby").Text = Data.GetGuildBuilding((int)EnBuilding.Lobby)?.Name ?? "";
        GetLabel("PanelLobby/ImageGuildFund/TextValue").Text = $"{Manager.Fund:#,##0}";
        GetLabel("PanelLobby/ImageBuildingPoint/TextValue").Text = $"{Manager.BuildingPoint:#,##0}";
        DrawBuildings("PanelLobby/BuildingList", "BuildingItem", DrawBuilding);
    }

    void DrawBuilding(Node item, CsGuildBuilding building, int nLevel)
    {
        // The entry of the current level holds the price of the next one. The last level is
        // recognised by a missing successor: with entries 1 to 10, a building at level 10 finds no
        // 11.
        var (now, bLast) = (
            building.GuildBuildingLevelList.Find(level => level.Level == nLevel),
            !building.GuildBuildingLevelList.Exists(level => level.Level == nLevel + 1)
        );
        UI.SetImage(item.Get("Image"), "GUI/PopupGuild/frm_guild_lobby_" + building.BuildingId);
        GetLabel(item, "TextName").Text = Text("INPUT_LEVEL_NAME", nLevel, building.Name);
        GetLabel(item, "TextMaxLevel").Text = Text("A59_TXT_00007");
        GetLabel(item, "ButtonLevelUp/Text").Text = Text("A59_BTN_00002");
        item.Get("TextMaxLevel").Active = bLast;
        item.Get("ButtonLevelUp").Active = item.Get("BuildingPointRequired").Active = item.Get("UsedFunds").Active = !bLast;
        // Without an entry for the current level there is no price to show, so costs and button
        // keep what they had.
        if (now == null || bLast)
            return;
        // The single & is needed. With && an uncovered point cost would skip the second call, and
        // the funds label would keep its old number and colour.
        var bCovered =
            DrawCost(item, "BuildingPointRequired", now.NextLevelUpGuildBuildingPoint, Manager.BuildingPoint)
            & DrawCost(item, "UsedFunds", now.NextLevelUpGuildFund, Manager.Fund);
        UI.DisplayButtonInteractable(
            item.Get<Button>("ButtonLevelUp"),
            bCovered && (EnBuilding)building.BuildingId is EnBuilding.Lobby or EnBuilding.Laboratory
        );
        item.Get<Button>("ButtonLevelUp").Meaning = nLevel; // another officer may just have built it
        Bind(item.Get<Button>("ButtonLevelUp"), () => OnClickBuildingLevelUp(building.BuildingId));
    }

    /// <summary>
    /// Writes the price, green when covered and red when not, and returns the same verdict for the
    /// button. An amount equal to the price covers it.
    /// </summary>
    static bool DrawCost(Node item, string strCost, int nNeeded, long lThere)
    {
        var label = GetLabel(item, strCost + "/TextValue");
        (label.Text, label.Color) = ($"{nNeeded:#,##0}", lThere >= nNeeded ? UI.ColorGreen : UI.ColorRed);
        return lThere >= nNeeded;
    }

    static void OnClickBuildingLevelUp(int nBuildingId)
    {
        // The right to build is tested at the click and not in the button's look, so a member
        // without it gets an explanation. A missing grade counts as no right.
        if (Manager.MyGuildMemberGrade is { GuildBuildingLevelUpEnabled: true })
            Manager.SendGuildBuildingLevelUp(nBuildingId);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A58_ERROR_001902"));
    }

    // The laboratory

    void DrawLaboratory()
    {
        GetLabel("PanelLaboratory/TextLaboratory").Text = Text(
            "INPUT_LEVEL_NAME",
            LevelOf(EnBuilding.Laboratory),
            Data.GetGuildBuilding((int)EnBuilding.Laboratory)?.Name
        );
        GetLabel("PanelLaboratory/ImageContribution/TextValue").Text = $"{Manager.GuildContributionPoint:#,##0}";
        Rows.Fill(Get<Node>("PanelLaboratory/Scroll View/Viewport/Content"), m_goGuildSkillItem, Data.GuildSkillList, DrawSkill);
    }

    /// <summary>
    /// Levels above the laboratory's limit have no effect, but aren't lost: learning continues from the level already reached.
    /// </summary>
    void DrawSkill(Node row, CsGuildSkill skill)
    {
        // A skill the hero hasn't learned has no entry and counts as level 0.
        var (nLaboratory, nLearned) = (LevelOf(EnBuilding.Laboratory), Manager.GetHeroGulildSkill(skill.GuildSkillId)?.Level ?? 0);
        var (nMost, next) = (nLaboratory * c_nLevelsPerLaboratory, skill.GuildSkillLevelList.Find(level => level.Level == nLearned + 1));
        // The shown level is capped by the laboratory while the next one follows the learned
        // level. With laboratory 2 and 25 levels learned, the row shows 20 of 20 and the price is
        // that of level 26.
        var nShown = Math.Min(nLearned, nMost);
        // The lock appears only while no level is in effect. A skill that already works keeps its
        // level text, even if the laboratory is too low for the next step; DrawPrice then disables
        // the button.
        var bLocked = next != null && nShown == 0 && nLaboratory < next.RequiredLaboratoryLevel;
        UI.SetImage(row.Get("ImageIcon"), "GUI/PopupGuild/guild_skill_" + skill.GuildSkillId);
        row.Get("ImageIcon/ImageLock").Active = row.Get("TextSkillLock").Active = bLocked;
        row.Get("TextLevel").Active = !bLocked && next != null;
        GetLabel(row, "TextName").Text = skill.Name;
        GetLabel(row, "TextLevel").Text = Text("INPUT_SLASH", nShown, nMost);
        GetLabel(row, "TextSkillLock").Text = Text("A59_TXT_01002", next?.RequiredLaboratoryLevel);
        GetLabel(row, "TextMaxLevel").Text = Text("A59_TXT_00008");
        row.Get("TextMaxLevel").Active = next == null;
        row.Get("ButtonSkillUp").Active = next != null;
        // Walks Attr0, Attr1 and so on until the row has no such node. The single = in the
        // condition is meant: it shows or hides the node and tests the same value, so surplus
        // nodes are hidden and left unfilled.
        for (var i = 0; row.Find("Attr" + i) is { } attr; i++)
            if (attr.Active = i < skill.GuildSkillAttrList.Count)
                DrawAttr(attr, skill.GuildSkillAttrList[i], nShown, next != null);
        if (next != null)
            DrawPrice(row.Get<Button>("ButtonSkillUp"), skill, next, nLaboratory);
    }

    static void DrawAttr(Node row, CsGuildSkillAttr attr, int nLevel, bool bMore)
    {
        // A level without an entry is worth 0. At the last level the difference below would thus
        // turn negative, which is why bMore hides it there.
        int ValueAt(int nAt) => attr.GetGuildSkillLevelAttrValueByLevel(nAt)?.AttrValue?.Value ?? 0;
        GetLabel(row, "TextName").Text = attr.Attr?.Name ?? "";
        GetLabel(row, "TextValue").Text = $"{ValueAt(nLevel):#,##0}";
        // This is the gain, not the new total: 100 now and 105 one level higher give 5.
        GetLabel(row, "TextUpgradeValue").Text = $"{ValueAt(nLevel + 1) - ValueAt(nLevel):#,##0}";
        row.Get("TextUpgradeValue").Active = bMore;
    }

    static void DrawPrice(Button button, CsGuildSkill skill, CsGuildSkillLevel next, int nLaboratory)
    {
        // Points and laboratory level must both suffice, and equality is enough for either.
        var bReady = Manager.GuildContributionPoint >= next.RequiredGuildContributionPoint && nLaboratory >= next.RequiredLaboratoryLevel;
        GetLabel(button.Node, "Text").Text = Text("A59_BTN_00003");
        GetLabel(button.Node, "TextValue").Text = $"{next.RequiredGuildContributionPoint:#,##0}";
        UI.DisplayButtonInteractable(button, bReady);
        button.Get<Image>("Image").Color = bReady ? UI.ColorButtonOn : UI.ColorButtonOff;
        Bind(button, () => Manager.SendGuildSkillLevelUp(skill.GuildSkillId));
    }

    void OnEventGuildBuildingLevelUp() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A59_TXT_02001"));
    void OnEventGuildSkillLevelUp() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A59_TXT_02002"));
}
