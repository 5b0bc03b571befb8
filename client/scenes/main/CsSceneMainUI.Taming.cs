/*
 * Shows the actions for a stunned monster and, after a successful theft, the item gained.
 * CreateMonsterTameHUD reuses or opens one panel in m_trPopup, which the other methods find again
 * by name instead of through a field. The start of a theft hides the panel, a cancel shows it
 * again, and the finish destroys it and opens the item popup.
 */
namespace Mrvn;

// A stunned monster: the available actions, and the items stolen from it.
public partial class CsSceneMainUI
{
    /// <summary>
    /// Names the panel on creation and finds it later, so both uses must share this value.
    /// </summary>
    const string c_strMonsterTame = "MonsterTame";

    /// <summary>Creates the buttons. The caller positions them.</summary>
    [Hears("EventCreateTameMonster")]
    Rect? CreateMonsterTameHUD()
    {
        // An existing panel is reused, so repeated events don't stack a second one over it.
        var panel = m_trPopup.Find(c_strMonsterTame) ?? Popup.Open("GUI/MainUI/MonsterTameHUD", c_strMonsterTame, m_trPopup);
        if (panel == null)
            return null;
        panel.Active = true;
        BindButton(panel, "ButtonTaming", "A17_TXT_04002", ToIngame.OnEventGroggyMonsterItemStealStart);
        BindButton(panel, "ButtonMount", "A17_TXT_04001", CsDungeonManager.Instance.StoryDungeonHeroStartTame);
        var monster = CsIngameData.Instance.TameMonster;
        // True only if there is a monster, which is why HasLoot can be read below without another
        // null check. A monster to ride that has no loot shows only the mount button; without a
        // ride, only the theft is offered.
        var bRide = CsUIData.Instance.DungeonInNow == EnDungeon.StoryDungeon && monster != null && monster.IsRide;
        // A mount with empty pockets would be lost for nothing.
        (panel.Get("ButtonMount").Active, panel.Get("ButtonTaming").Active) = (bRide, !bRide || monster!.HasLoot);
        return panel.Rect;
    }

    static void BindButton(Node panel, string strButton, string strTextKey, Action action)
    {
        Write(panel, strButton + "/Text", Text(strTextKey));
        panel.Get<Button>(strButton).Clicked.Set(action, CsUIData.Instance.PlayButtonSound);
    }

    [Hears("EventDeleteTameMonster")]
    void DestroyMonsterTameHUD() => m_trPopup.Find(c_strMonsterTame)?.DestroyNow();

    void DisplayMonsterTameHUD(bool bShow)
    {
        // Without a panel nothing happens, so a start or cancel may arrive after it was destroyed.
        if (m_trPopup.Find(c_strMonsterTame) is { } panel)
            panel.Active = bShow;
    }

    void OnEventGroggyMonsterItemStealStart() => DisplayMonsterTameHUD(false);
    void OnEventGroggyMonsterItemStealCancel() => DisplayMonsterTameHUD(true);

    void OnEventGroggyMonsterItemStealFinished(CsItem csItem, bool bOwned, int nCount)
    {
        DestroyMonsterTameHUD();
        OpenPopupTamingMonster(csItem);
    }

    /// <summary>A second item replaces the first.</summary>
    void OpenPopupTamingMonster(CsItem csItem)
    {
        var popup = Popup.Open("GUI/MainUI/PopupTamingMonster", layer: m_trPopup);
        if (popup == null)
            return;
        var background = popup.Get("ImageBackground");
        Write(background, "TextPopupName", Text("A17_TXT_04004"));
        Write(background, "TextItemName", csItem.Name);
        Write(background, "TextDescription", csItem.Description);
        // The grade completes the file name: grade 3 loads GUI/Items/frm_rank03.
        CsUIData.Instance.SetImage(background.Get("ItemSlot/ImageFrameRank"), $"GUI/Items/frm_rank0{csItem.Grade}");
        CsUIData.Instance.SetImage(background.Get("ItemSlot/ImageIcon"), "GUI/Items/" + csItem.Image);
        // The handler captures this popup, so no field has to remember it for closing.
        background.Get<Button>("ButtonClose").Clicked.Set(() => popup.Destroy(), CsUIData.Instance.PlayButtonSound);
    }
}
