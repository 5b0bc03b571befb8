/*
 * Lists the food in the hero's bag and feeds the selected creature while a row is held. DrawFood
 * gives each row a routine that runs Feed, which sends the requests through Portions.Give. With no
 * food in the bag, the list gives way to links to places to go instead.
 */
namespace Mrvn;

// Feeding. Holding a food keeps feeding it.
public partial class CsPopupCreatureTraining
{
    Node m_trPopupRear;

    void InitializeFeeding()
    {
        Bind("ButtonPopupRear", "A146_BTN_00004", () => Open(m_trPopupRear));
        m_trPopupRear = InitializeWindow("PopupRear");
        // The window's root is itself a button, so a click on it closes the window.
        Bind(m_trPopupRear.Get<Button>(), () => m_trPopupRear.Active = false);
        GetLabel(m_trPopupRear, "ImageBackground/TextDescription").Text = Text("A146_TXT_00005");
        GetLabel(m_trPopupRear, "ImageBackground/FrameNoItem/TextNoItem").Text = Text("A146_TXT_00006");
        AddLink("Dungeon", "A146_TXT_00007", () => MenuButtons.OpenDungeons(EnSubMenu.PartyDungeon));
        AddLink("Farm", "A146_TXT_00008", () =>
        {
            // The popups stay open if GoTo.Quest reports that it did not set out.
            if (GoTo.Quest(EnAutoStateType.CreatureFarm))
                Hub.OnEventCloseAllPopup();
        });
    }

    void AddLink(string strName, string strKey, Action go)
    {
        var link = m_goRearItemDungeon.Create(m_trPopupRear.Get("ImageBackground/FrameNoItem"), strName);
        GetLabel(link, "Text").Text = Text(strKey);
        Bind(link.Get<Button>(), go);
    }

    void UpdatePopupRear()
    {
        // A food spread over several stacks becomes one row, because Distinct merges equal items;
        // DrawFood then shows the count for the item id.
        List<CsItem> listFood =
        [
            .. MyHero.Stacks.Select(stack => stack.Item!).Where(item => item.EnItemType == EnItemType.CreatureFood).Distinct(),
        ];
        m_trPopupRear.Get("ImageBackground/Scroll View").Active = listFood.Count > 0;
        m_trPopupRear.Get("ImageBackground/FrameNoItem").Active = listFood.Count == 0;
        Rows.Fill(m_trPopupRear.Get("ImageBackground/Scroll View/Viewport/Content"), m_goRearItem, listFood, DrawFood);
    }

    void DrawFood(Node row, CsItem food)
    {
        UI.DisplayItem(row.Get("ItemSlot"), food, true, MyHero.GetItemCount(food.ItemId));
        GetLabel(row, "TextName").Text = food.Name;
        GetLabel(row, "TextExp").Text = Text("A146_TXT_00003");
        GetLabel(row, "TextExpValue").Text = food.Value1.ToString("#,##0");
        row.Get<CsRearItem>().Held = () => Feed(food.ItemId);
    }

    static IEnumerator<Wait> Feed(int nItemId)
    {
        // The creature is fixed when the hold begins, so selecting another one meanwhile does not
        // redirect the remaining food.
        if (UI.ChosenCreature is not { } creature)
            yield break;
        // Count and growth are passed as functions, so each call reads the current state rather
        // than the one at the start.
        yield return Wait.For(
            Portions.Give(
                Manager,
                () => MyHero.GetItemCount(nItemId),
                () => !CsCreatureManager.IsGrown(creature),
                () => Manager.SendCreatureRear(creature.InstanceId, nItemId)
            )
        );
        // Also reached when the creature was fully grown before the hold, so the player gets the
        // message then too.
        if (CsCreatureManager.IsGrown(creature))
            Toast("A146_TXT_00033");
    }
}
