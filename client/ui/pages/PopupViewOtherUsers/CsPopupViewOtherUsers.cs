/*
 * Shows one hero on a page, with buttons for befriending, chatting and looking at set bonuses. A
 * caller hands the hero to DisplaySetting, which stores it and asks for a redraw, and Draw fills
 * the whole page from that one field. The buttons are bound only once and read the same field when
 * clicked, so they act on the hero set last.
 */
namespace Mrvn;

/// <summary>Another player's hero: appearance, equipment and attributes, for viewing only.</summary>
public class CsPopupViewOtherUsers : CsPopupSub
{
    Template m_goItemSlot;
    Template m_goAttrValue;
    CsHeroInfo? m_csHeroInfo;

    protected override void InitializeUI()
    {
        GetLabel("CharacterInfo/TextAttrInfo").Text = Text("A15_TXT_00007");
        // The handlers read the field at the click, so one binding serves whichever hero is set
        // later. The "!" relies on Draw hiding this part of the page while there is no hero.
        Bind("CharacterInfo/ButtonFriend", "A15_BTN_00001", () => CsFriendManager.Instance.Befriend(m_csHeroInfo!.HeroId));
        Bind(Get<Button>("Equipment/ButtonSetEquipment"), () => CsPopupSetInfo.Show(this, EnPopupSetInfoType.MainGear, m_csHeroInfo));
        Bind(Get<Button>("Equipment/ButtonSoulStone"), () => CsPopupSetInfo.Show(this, EnPopupSetInfoType.SubGear, m_csHeroInfo));
        Bind("CharacterInfo/ButtonOneToOne", "A15_BTN_00002", () => Hub.OnEventOpenOneToOneChat(m_csHeroInfo!.HeroId));
    }

    /// <summary>Sets the hero to show. Without one, the page closes.</summary>
    public void DisplaySetting(CsHeroInfo? csHeroInfo)
    {
        m_csHeroInfo = csHeroInfo;
        if (csHeroInfo == null)
            Hub.OnEventCloseAllPopup();
        else
            Redraw();
    }

    protected override void Draw()
    {
        // Comes before the null check, so that without a hero both halves disappear along with
        // their buttons.
        Get<Node>("Equipment").Active = Get<Node>("CharacterInfo").Active = m_csHeroInfo != null;
        if (m_csHeroInfo is not { } hero)
            return;
        Stage.On(Get<Node>("Equipment/3DCharacter")).ShowHero(hero);
        Doll.On(Get<Node>("Equipment")).Show(hero, m_goItemSlot);
        GetLabel("Equipment/OtherUsers/TextLevelName").Text = Text("INPUT_LEVEL_NAME", hero.Level, hero.Name);
        GetLabel("Equipment/OtherUsers/TextBattlePower").Text = Text("INPUT_CP", hero.BattlePower.ToString("#,##0"));
        Origins.Draw(Get<Node>("CharacterInfo"), hero.Job, hero.Nation, "A15_TXT_0000");
        // A null value makes DrawFact write its fallback text. That covers a hero without a guild
        // and, below, a rank number that has no row.
        DrawFact("ImageGuild", "A15_TXT_00003", hero.GuildId == default ? null : hero.GuildName);
        DrawFact("ImageClass", "A15_TXT_00004", Data.GetRank(hero.RankNo)?.Name);
        Rows.Fill(Get<Node>("CharacterInfo/AttrList/Viewport/Content"), m_goAttrValue, hero.RealAttrValuesList, DrawAttr);
        DrawWays(hero);
    }

    void DrawFact(string strFact, string strKey, string? strValue)
    {
        GetLabel($"CharacterInfo/InfoList/{strFact}/TextName").Text = Text(strKey);
        GetLabel($"CharacterInfo/InfoList/{strFact}/TextValue").Text = strValue ?? Text("A15_TXT_00009");
    }

    static void DrawAttr(Node row, CsAttrValue attr)
    {
        GetLabel(row, "TextAttrName").Text = attr.Attr?.Name ?? "";
        GetLabel(row, "TextAttrValue").Text = attr.Value.ToString("#,##0");
    }

    /// <summary>Shows only buttons that lead somewhere.</summary>
    void DrawWays(CsHeroInfo hero)
    {
        // The field of honour shows heroes without saying who they are, and its ranking includes the player.
        var bReachable = hero.HeroId != default && hero.HeroId != MyHero.HeroId;
        Get<Node>("CharacterInfo/ButtonOneToOne").Active = bReachable && CsUIManager.Instance.Get("PanelChat") != null;
        Get<Node>("CharacterInfo/ButtonFriend").Active = bReachable;
        // Set number 0 means there is no set to show, so the button is hidden.
        Get<Node>("Equipment/ButtonSetEquipment").Active = hero.MainGearEnchantLevelSetNo != 0;
        Get<Node>("Equipment/ButtonSoulStone").Active = hero.SubGearSoulstoneLevelSetNo != 0;
    }
}
