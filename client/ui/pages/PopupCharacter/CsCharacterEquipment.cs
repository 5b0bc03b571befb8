/*
 * Shows the hero's model, worn equipment, name and battle power, with buttons leading to related
 * popups. InitializeUI wires the buttons once, and Draw repeats the whole picture when one of the
 * listed events arrives. DrawWays is split off so that EverySecond can refresh the buttons and
 * their notices without rebuilding the model and the equipment. The Equipment node holds all of
 * this and is switched as a whole by OnEventVisibleSection.
 */
namespace Mrvn;

/// <summary>The hero, his equipment, and buttons for becoming stronger. Hidden while a workplace is open beside the bag.</summary>
public class CsCharacterEquipment : CsPopupSub
{
    const string c_strImprovement = "GUI/PopupImprovement/PopupImprovement", c_strOrdeals = "GUI/PopupOrdealQuest/PopupOrdealQuest";

    Template m_goItemSlot;

    protected override object[] Sources => [Hub, CsCostumeManager.Instance];

    protected override void InitializeUI()
    {
        Bind(Get<Button>("Equipment/ButtonSetEquipment"), () => CsPopupSetInfo.Show(this, EnPopupSetInfoType.MainGear));
        Bind(Get<Button>("Equipment/ButtonSoulStone"), () => CsPopupSetInfo.Show(this, EnPopupSetInfoType.SubGear));
        Bind("Equipment/ButtonOrdealQuest", "A120_BTN_00001", Hub.OnEventOpenPopupOrdealQuest);
        Bind("Equipment/ButtonHeroAttrPotion", "A155_TXT_00001", LoadPopupHeroAttrPotion);
        // Uses the same path constant as the HasPage check in DrawWays, so the button and the page
        // it opens stay in step.
        Bind("Equipment/ButtonImprovment", "A150_TITLE_00001", () => Popup.Open<Popup>(c_strImprovement, this));
    }

    public void LoadPopupHeroAttrPotion() => Popup.Open<CsPopupHeroAttrPotion>("GUI/PopupCharacter/PopupHeroAttrPotion", this);

    protected override void Shown()
    {
        base.Shown();
        // A workplace may have hidden the section earlier, so it is switched on again whenever the
        // page is shown.
        OnEventVisibleSection(true);
    }

    /// <summary>
    /// BagWork passes false through the Hub when it opens and true when it is finalized.
    /// </summary>
    void OnEventVisibleSection(bool bVisible) => Get<Node>("Equipment").Active = bVisible;

    // Marks and ordeals depend on many things and needn't be up to date at once.
    protected override void EverySecond() => DrawWays();

    /// <summary>
    /// These names are plain strings that the compiler does not check, so a renamed event has to be
    /// changed here too.
    /// </summary>
    [Hears(
        "EventBagChanged",
        "EventMyHeroLevelUp",
        "EventMainGearEquip",
        "EventMainGearUnequip",
        "EventSubGearEquip",
        "EventSubGearUnequip",
        "EventMountGearEquip",
        "EventMountGearUnequip",
        "EventMainGearEnchantLevelSetActivate",
        "EventSubGearSoulstoneLevelSetActivate",
        "EventHeroAttrPotionUse",
        "EventHeroAttrPotionUseAll",
        "EventWingEquip",
        "EventCostumeEquip", "EventCostumeUnequip", "EventCostumePeriodExpired", "EventCostumeEffectApply", "EventToastChangeBattlePower")]
    protected override void Draw()
    {
        var costumes = CsCostumeManager.Instance;
        Stage.On(Get<Node>("Equipment/3DCharacter")).ShowHero();
        // Find yields null when no costume in the list has the hero's costume id, so Show must
        // cope with having none.
        Doll.On(Get<Node>("Equipment"))
            .Show(MyHero, costumes.HeroCostumeList.Find(costume => costume.HeroCostumeId == costumes.GetMyHeroCostumeId()), m_goItemSlot);
        GetLabel("Equipment/CharacterInfo/TextLevelName").Text = Text("INPUT_LEVEL_NAME", MyHero.Level, MyHero.Name);
        GetLabel("Equipment/CharacterInfo/TextBattlePower").Text = Text("INPUT_CP", MyHero.BattlePower.ToString("#,##0"));
        DrawWays();
    }

    /// <summary>Buttons appear once the page they lead to exists.</summary>
    void DrawWays()
    {
        DrawWay("ButtonSetEquipment/ImageNotice", true, MyHero.CheckMainGearEnchantLevelSet());
        DrawWay("ButtonSoulStone/ImageNotice", true, MyHero.CheckSubGearSoulstoneLevelSet());
        DrawWay("ButtonHeroAttrPotion/ImageNotice", true, MyHero.CheckPotionAttr());
        // One quest within reach is enough: with quests from levels 30 and 40, a hero at level 35
        // gets the button.
        DrawWay(
            "ButtonOrdealQuest/Notice",
            CsUIData.HasPage(c_strOrdeals) && Data.OrdealQuestList.Exists(quest => MyHero.Level >= quest.RequiredHeroLevel),
            MyHero.CheckOrdealQuest()
        );
        // Separate from visibility: the button can be shown and still not be clickable while the
        // hero has no ordeal quest.
        Get<Button>("Equipment/ButtonOrdealQuest").Interactable = CsOrdealQuestManager.Instance.CsHeroOrdealQuest != null;
        Get<Node>("Equipment/ButtonImprovment").Active = CsUIData.HasPage(c_strImprovement);
    }

    /// <summary>
    /// The notice must be a direct child of its button, because the parent is what gets shown or
    /// hidden. The path is passed in full since the notice nodes don't share one name.
    /// </summary>
    void DrawWay(string strNotice, bool bOffered, bool bDue)
    {
        var notice = Get<Node>("Equipment/" + strNotice);
        notice.Active = bDue;
        notice.Parent!.Active = bOffered;
    }
}
