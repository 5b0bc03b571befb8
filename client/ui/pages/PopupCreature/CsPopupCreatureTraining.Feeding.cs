namespace Mrvn;

// Feeding. Holding a food keeps feeding it.
public partial class CsPopupCreatureTraining
{
    Node m_trPopupRear;

    void InitializeFeeding()
    {
        Bind("ButtonPopupRear", "A146_BTN_00004", () => Open(m_trPopupRear));
        m_trPopupRear = InitializeWindow("PopupRear");
        Bind(m_trPopupRear.Get<Button>(), () => m_trPopupRear.Active = false);
        GetLabel(m_trPopupRear, "ImageBackground/TextDescription").Text = Text("A146_TXT_00005");
        GetLabel(m_trPopupRear, "ImageBackground/FrameNoItem/TextNoItem").Text = Text("A146_TXT_00006");
        AddLink("Dungeon", () => MenuButtons.OpenDungeons(EnSubMenu.PartyDungeon));
        AddLink("Farm", () =>
        {
            if (GoTo.Go(EnTodayTaskType.CreatureFarm))
                Hub.OnEventCloseAllPopup();
        });
    }

    void AddLink(string strName, Action go) =>
        Bind(m_goRearItemDungeon.Create(m_trPopupRear.Get("ImageBackground/FrameNoItem"), strName).Get<Button>(), go);

    /// <summary>Adds the level from which the hero gets any food there, if he hasn't reached it yet.</summary>
    void NameLink(string strName, string strKey, int nLevel) =>
        GetLabel(m_trPopupRear, $"ImageBackground/FrameNoItem/{strName}/Text").Text =
            MyHero.Level < nLevel ? Text("A146_TXT_FOOD_LATER", Text(strKey), nLevel) : Text(strKey);

    void UpdatePopupRear()
    {
        List<CsItem> listFood =
        [
            .. MyHero.Stacks.Select(stack => stack.Item!).Where(item => item.EnItemType == EnItemType.CreatureFood).Distinct(),
        ];
        m_trPopupRear.Get("ImageBackground/Scroll View").Active = listFood.Count > 0;
        m_trPopupRear.Get("ImageBackground/FrameNoItem").Active = listFood.Count == 0;
        var partyDungeons = CsDungeonKind.CardsOn(EnSubMenu.PartyDungeon).Select(kind => kind.FirstLevel);
        NameLink("Dungeon", "A146_TXT_00007", partyDungeons.DefaultIfEmpty().Min());
        NameLink("Farm", "A146_TXT_00008", GoTo.LevelOf(EnTodayTaskType.CreatureFarm));
        Rows.Fill(m_trPopupRear.Get("ImageBackground/Scroll View/Viewport/Content"), m_goRearItem, listFood, DrawFood);
    }

    void DrawFood(Node row, CsItem food)
    {
        UI.DisplayItem(row.Get("ItemSlot"), food, true, MyHero.GetItemCount(food.ItemId));
        GetLabel(row, "TextName").Text = food.Name;
        GetLabel(row, "TextExp").Text = Text("A146_TXT_00003");
        GetLabel(row, "TextExpValue").Text = food.Value1.ToString("#,##0");
        (row.Get<CsRearItem>().Tapped, row.Get<CsRearItem>().Held) = (() => Toast("A146_TXT_00005"), () => Feed(food.ItemId));
    }

    static IEnumerator<Wait> Feed(int nItemId)
    {
        if (UI.ChosenCreature is not { } creature)
            yield break;
        yield return Wait.For(
            Portions.Give(
                Manager,
                () => MyHero.GetItemCount(nItemId),
                () => !CsCreatureManager.IsGrown(creature),
                () => Manager.SendCreatureRear(creature.InstanceId, nItemId)
            )
        );
        if (CsCreatureManager.IsGrown(creature))
            Toast("A146_TXT_00033");
    }
}
