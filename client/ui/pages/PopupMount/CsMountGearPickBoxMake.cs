/*
 * Lists the recipes for chests, shows the chosen one with its materials and price, and sends the
 * order to craft it. The choice is kept only as an item id, which Draw looks up again in the fresh
 * list each time. Choose and the filter toggle change that id and redraw, and Make reads it when
 * one of the two craft buttons is clicked. The bag and the hero's level trigger a redraw because
 * both decide what can be made.
 */
namespace Mrvn;

/// <summary>Crafts chests with mount gear, one at a time or as many as the materials allow.</summary>
public class CsMountGearPickBoxMake : CsPopupSub
{
    Template m_goToggleMountPickBoxMake;
    Toggle m_togglePossible;
    Node m_trMakePanel;
    /// <summary>
    /// 0 stands for no choice. Draw then takes the first recipe in the list and stores its id here.
    /// </summary>
    int m_nMountGearPickBoxItemId;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override void InitializeUI()
    {
        m_trMakePanel = Get<Node>("MakePanel");
        m_togglePossible = Get<Toggle>("MakeListPanel/ToggleMakePossibleList");
        m_togglePossible.Changed.Set(_ => OnValueChangedMakePossibleList(), _ => UI.PlayUISound(EnUISoundType.Toggle));
        GetLabel(m_togglePossible.Node, "Text").Text = Text("A21_TXT_00001");
        GetLabel("MakeListPanel/TextNoMakeList").Text = Text("A21_TXT_00003");
        GetLabel(m_trMakePanel, "ImageGoldBackground/TextOneMake").Text = Text("A21_TXT_00002");
        // Both buttons go through the same checks in Make and differ only in the command they pass
        // along.
        Bind("MakePanel/ButtonMake", "A21_BTN_00001", () => Make(Commands.SendMountGearPickBoxMake));
        Bind("MakePanel/ButtonMakeTotally", "A21_BTN_00002", () => Make(Commands.SendMountGearPickBoxMakeTotally));
    }

    /// <summary>Recipes for the hero's level first, the best ones at the top.</summary>
    List<CsMountGearPickBoxRecipe> GetRecipes() =>
    [
        .. Data.MountGearPickBoxRecipeList.Where(recipe => !m_togglePossible.On || MyHero.CheckMountGearPickBox(recipe))
            .OrderBy(recipe => recipe.RequiredHeroLevel > MyHero.Level).ThenByDescending(recipe => recipe.RequiredHeroLevel),
    ];

    [Hears("EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        // False sorts before true, so a hero of level 30 sees the recipes for 30, 20 and 10 first,
        // and then those for 50 and 40.
        var listRecipe = GetRecipes();
        // The choice survives a redraw as long as its recipe is listed. If the filter has removed
        // it, the first recipe takes over, and an empty list leaves null, which hides the panel
        // below.
        var chosen = listRecipe.Find(recipe => recipe.Item?.ItemId == m_nMountGearPickBoxItemId) ?? listRecipe.FirstOrDefault();
        m_nMountGearPickBoxItemId = chosen?.Item?.ItemId ?? 0;
        Rows.Fill(
            Get<Node>("MakeListPanel/ImageBackground/Scroll View/Viewport/Content"),
            m_goToggleMountPickBoxMake,
            listRecipe,
            DrawEntry,
            chosen,
            Choose
        );
        Get<Node>("MakeListPanel/TextNoMakeList").Active = chosen == null;
        m_trMakePanel.Active = chosen != null;
        if (chosen != null)
            DrawRecipe(chosen);
    }

    static void DrawEntry(Node entry, CsMountGearPickBoxRecipe recipe)
    {
        UI.DisplayItem(entry.Get("ItemSlot"), recipe.Item, recipe.Owned, 0);
        GetLabel(entry, "TextLevel").Text = Text("INPUT_LEVEL", recipe.RequiredHeroLevel);
        GetLabel(entry, "TextName").Text = $"<color={recipe.Item?.ItemGrade?.ColorCode}>{recipe.Item?.Name}</color>";
        // This mark depends on the level alone, while the notice below follows the full check that
        // Make also uses.
        entry.Get("ImageNoMake").Active = MyHero.Level < recipe.RequiredHeroLevel;
        entry.Get("ItemSlot/Item/ImageNotice").Active = MyHero.CheckMountGearPickBox(recipe);
    }

    void Choose(CsMountGearPickBoxRecipe recipe)
    {
        m_nMountGearPickBoxItemId = recipe.Item.ItemId;
        Redraw();
    }

    void DrawRecipe(CsMountGearPickBoxRecipe recipe)
    {
        m_trMakePanel.Rect.Meaning = recipe; // the next one takes the place of one whose materials have run out
        var box = m_trMakePanel.Get("ImageBackground/ItemSlotMountGearPickBox");
        UI.DisplayItem(box, recipe.Item, recipe.Owned, 0);
        Bind(box.Get<Button>(), () => CsPopupItemInfo.Show(this, recipe.Item));
        var listMaterial = recipe.Materials.Select(material => Cost.Of(material.Item, material.Count)).ToList();
        // The panel has four fixed slots. With two materials, slots 2 and 3 receive a default Cost
        // without an item, and DrawMaterial hides them.
        for (var i = 0; i < 4; i++)
            DrawMaterial(m_trMakePanel.Get("ImageBackground/ItemSlotMaterial" + i), listMaterial.ElementAtOrDefault(i));
        var price = GetLabel(m_trMakePanel, "ImageGoldBackground/TextValue");
        (price.Text, price.Color) = (recipe.Gold.ToString("#,##0"), MyHero.Gold < recipe.Gold ? UI.ColorRed : UI.ColorWhite);
        // The level is named before missing materials or gold. Both buttons share this reason,
        // which is based on the price of a single chest.
        var strWhyNot = MyHero.Level < recipe.RequiredHeroLevel
            ? Text("A02_TXT_01002", recipe.RequiredHeroLevel)
            : Cost.WhyNot([.. listMaterial, Cost.Gold(recipe.Gold)]);
        UI.DisplayButtonInteractable(m_trMakePanel.Get<Button>("ButtonMake"), strWhyNot);
        UI.DisplayButtonInteractable(m_trMakePanel.Get<Button>("ButtonMakeTotally"), strWhyNot);
    }

    void DrawMaterial(Node slot, Cost material)
    {
        slot.Active = material.Item != null;
        // The item is copied into a local variable, so the click handler below keeps the one drawn
        // in this slot.
        if (material.Item is not { } item)
            return;
        material.Draw(slot);
        Bind(slot.Get<Button>(), () => CsPopupItemInfo.Show(this, item));
    }

    void Make(Action<int> send)
    {
        // A full bag is no obstacle if the hero already has a slot with this chest. Only a new
        // kind of chest needs a free one.
        if (MyHero.GetInventorySlotByItemId(m_nMountGearPickBoxItemId) == null && MyHero.IsInventoryFull)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A21_ERROR_00106"));
        else if (Data.GetMountGearPickBoxRecipe(m_nMountGearPickBoxItemId) is { } recipe && MyHero.CheckMountGearPickBox(recipe))
            send(m_nMountGearPickBoxItemId);
    }

    /// <summary>
    /// Clearing the id makes Draw choose the first recipe of the filtered list, and scrolling to
    /// the start brings that entry into view. The id must be cleared before the redraw.
    /// </summary>
    void OnValueChangedMakePossibleList()
    {
        m_nMountGearPickBoxItemId = 0;
        Get<ScrollView>("MakeListPanel/ImageBackground/Scroll View").ToStart();
        Redraw();
    }

    void OnEventMountGearPickBoxMake() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A21_TXT_02001"));
    void OnEventMountGearPickBoxMakeTotally() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A21_TXT_02002"));
}
