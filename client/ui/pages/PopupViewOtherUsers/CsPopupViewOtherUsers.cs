namespace Mrvn;

/// <summary>Another hero: how he looks, what he wears and how strong he is.</summary>
public class CsPopupViewOtherUsers : CsPopupSub
{
    Template m_goItemSlot;
    Template m_goAttrValue;
    CsHeroInfo? m_csHeroInfo;

    /// <summary>The frame calls it as soon as the page is open.</summary>
    public void DisplaySetting(CsHeroInfo? csHeroInfo)
    {
        m_csHeroInfo = csHeroInfo;
        if (csHeroInfo == null)
            Hub.OnEventCloseAllPopup();
        else
            Redraw();
    }

    protected override void InitializeUI()
    {
        GetLabel("CharacterInfo/TextAttrInfo").Text = Text("A15_TXT_00007");
        Bind("CharacterInfo/ButtonOneToOne", "A15_BTN_00002", () => Hub.OnEventOpenOneToOneChat(m_csHeroInfo!.HeroId));
        Bind(Get<Button>("CharacterInfo/ButtonJob"), () => ShowTip(m_csHeroInfo!.Job.Description));
        Bind(Get<Button>("CharacterInfo/ButtonNation"), () => ShowTip(m_csHeroInfo!.Nation!.Description));
        Bind(Get<Button>("CharacterInfo/ButtonTip"), () => Get<Node>("CharacterInfo/ButtonTip").Active = false);
        // What nobody has written yet.
        Get<Node>("CharacterInfo/ButtonFriend").Active = false;
        Get<Node>("Equipment/ButtonSetEquipment").Active = Get<Node>("Equipment/ButtonSoulStone").Active = false;
    }

    void ShowTip(string strText)
    {
        GetLabel("CharacterInfo/ButtonTip/ImageBackground/Text").Text = strText;
        Get<Node>("CharacterInfo/ButtonTip").Active = true;
    }

    protected override void Draw()
    {
        if (m_csHeroInfo is not { } hero)
            return;
        Stage.On(Get<Node>("Equipment/3DCharacter")).ShowHero(hero);
        DrawInfo(hero);
        DrawGear(hero);
        Rows.Fill(Get<Node>("CharacterInfo/AttrList/Viewport/Content"), m_goAttrValue, hero.RealAttrValuesList.Where(attr => attr.Attr != null && attr.Value != 0), DrawAttr);
        Get<Node>("CharacterInfo/ButtonOneToOne").Active = CsUIData.HasChat;
    }

    void DrawInfo(CsHeroInfo hero)
    {
        GetLabel("Equipment/OtherUsers/TextLevelName").Text = Text("INPUT_LEVEL_NAME", hero.Level, hero.Name);
        GetLabel("Equipment/OtherUsers/TextBattlePower").Text = Text("INPUT_CP", hero.BattlePower.ToString("#,##0"));
        DrawOrigin("Job", "A15_TXT_00001", hero.Job.Name, "GUI/Common/ico_small_emblem_off_" + hero.Job.JobId);
        DrawOrigin("Nation", "A15_TXT_00002", hero.Nation!.Name, "GUI/Common/ico_nation" + hero.Nation.NationId);
        DrawFact("ImageGuild", "A15_TXT_00003", hero.GuildId == default ? null : hero.GuildName);
        DrawFact("ImageClass", "A15_TXT_00004", Data.GetRank(hero.RankNo)?.Name);
    }

    void DrawOrigin(string strWhat, string strTitleKey, string strValue, string strSprite)
    {
        var button = Get<Node>("CharacterInfo/Button" + strWhat);
        UI.SetImage(button.Get("ImageIcon"), strSprite);
        GetLabel(button, "Text" + strWhat).Text = Text(strTitleKey);
        GetLabel(button, "TextValue").Text = strValue;
    }

    void DrawFact(string strFact, string strTitleKey, string? strValue)
    {
        var fact = Get<Node>("CharacterInfo/InfoList/" + strFact);
        GetLabel(fact, "TextName").Text = Text(strTitleKey);
        GetLabel(fact, "TextValue").Text = strValue ?? Text("A15_TXT_00009");
    }

    void DrawGear(CsHeroInfo hero)
    {
        var wing = Get<Node>("Equipment/ItemList/Equip0/ButtonWing");
        wing.Active = hero.EquippedWingId != 0;
        if (wing.Active)
            UI.SetImage(wing.Get("ImageIcon"), "GUI/Items/wing_" + hero.EquippedWingId);
        foreach (var gear in new[] { hero.HeroMainGearEquippedWeapon, hero.HeroMainGearEquippedArmor }.OfType<CsHeroMainGear>())
            UI.DisplayItemSlotOtherUser(SlotOf(gear.MainGear.MainGearType.SlotIndex), gear.MainGear, gear.EnchantLevel, gear.BattlePower, gear.Owned);
        foreach (var gear in hero.EquippedHeroSubGearsList.Where(gear => gear.Equipped))
            UI.DisplayItemSlot(SlotOf(gear.SubGear.SlotIndex), gear);
    }

    Node SlotOf(int nSlotIndex)
    {
        var place = Get<Node>("Equipment/ItemList/Equip" + nSlotIndex);
        var slot = place.Find("ItemSlot") ?? m_goItemSlot.Create(place, "ItemSlot");
        slot.Active = true;
        return slot;
    }

    static void DrawAttr(Node row, CsAttrValue attr)
    {
        GetLabel(row, "TextAttrName").Text = attr.Attr!.Name;
        GetLabel(row, "TextAttrValue").Text = attr.Value.ToString("#,##0");
    }
}
