/*
 * Runs the item details popup. Show opens it, stores the thing and its place, and sets position
 * and buttons; Draw later asks the Thing for its name, slot and details and hides the template
 * areas of other kinds. What differs by kind of item sits in Thing, while ItemPlace decides the
 * side of the screen and which buttons appear. The use, deposit and withdraw buttons first check
 * that the item is still in its slot. At the side, the page that opened the popup is made
 * invisible, and OnFinalize brings it back.
 */
namespace Mrvn;

public enum EnPopupItemInfoPositionType { Left, Right, Center }
public enum EnItemLocationType { None, Inventory, Warehouse }

/// <summary>
/// Shows the details of any kind of item and what can be done with it. On the left or right it covers the page that opened it; in the
/// centre it is in front of everything.
/// </summary>
public partial class CsPopupItemInfo : Popup
{
    const string c_strTemplate = "GUI/PopupItemInfo/PopupItemInfo",
        c_strBack = "ImageBackground/",
        c_strUse = c_strBack + "ImageButtonBack/UseButtonList/";

    // Set by the template.
    Template m_goOption;
    Template m_goBaseOption;
    Template m_goSoulStone;
    Template m_goSoulStoneInfo;
    Template m_goRune;
    Template m_goRuneInfo;
    Template m_goCardCollection;

    /// <summary>
    /// Show assigns this and m_place after Open has returned, so code that runs during Open must
    /// not read them.
    /// </summary>
    Thing m_thing;
    ItemPlace m_place;
    /// <summary>
    /// Stays null for a popup in the centre, where no page is hidden; ShowPage then does nothing.
    /// </summary>
    CanvasGroup? m_groupPage;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    /// <summary>
    /// Opens the popup for an item, a piece of gear, a bag or warehouse slot, wings, a costume or a card. If the item leaves its slot, the
    /// popup closes.
    /// </summary>
    public static CsPopupItemInfo Show(Component owner, Thing thing, ItemPlace? place = null)
    {
        place ??= ItemPlace.Shown;
        // The position is part of the name, as in PopupItemInfoLeft and PopupItemInfoRight, so
        // popups on the two sides go by different names.
        var popup = Open<CsPopupItemInfo>(c_strTemplate, owner, "PopupItemInfo" + place.Position)!;
        (popup.m_thing, popup.m_place) = (thing, place);
        popup.DisplayPosition(owner.Node);
        popup.DrawButtons(); // the template shows all buttons, and the next click may come before the popup is drawn
        return popup;
    }

    /// <summary>Uses an item from the bag exactly as the button here would, including all checks. Then closes <c>popup</c>.</summary>
    public static void Use(Popup popup, CsInventorySlot csInventorySlot) => ((Thing)csInventorySlot).Use(popup);

    protected override void InitializeUI()
    {
        // The lambdas read m_thing when the button is clicked, not when it is bound, so binding
        // can happen before Show has stored the thing.
        Bind(c_strUse + "ButtonUse", "A02_BTN_00036", () => IfThere(() => m_thing.Use(this)));
        Bind(c_strUse + "ButtonMultyUse", "A02_BTN_00038", () => IfThere(() => m_thing.UseSeveral(this)));
        Bind(c_strUse + "ButtonDeposit", "A113_BTN_00006", () => IfThere(OnClickDepositItem));
        Bind(c_strUse + "ButtonWithdraw", "A113_BTN_00007", () => IfThere(OnClickWithdrawItem));
        foreach (var strStones in (ReadOnlySpan<string>)["SoulStone", "Rune"])
            Body("SubGear")
                .Get<Toggle>(strStones + "/ToggleSoulStone")
                .Changed.Set(_ => Redraw(), _ => UI.PlayUISound(EnUISoundType.Toggle));
    }

    Node Body(string strArea) => Get<Node>($"{c_strBack}Scroll View/Viewport/Content/{strArea}");

    void DisplayPosition(Node page)
    {
        var bOverPage = m_place.Position != EnPopupItemInfoPositionType.Center;
        Get<Node>("ImageDim").Active = !bOverPage;
        if (!bOverPage)
            return;
        // Finds the middle of the page in the page's own coordinates, then goes through screen
        // coordinates to those of this popup, as the two may have different origins. Edges at -200
        // and 600, for example, give 200 before the conversion. Just X is replaced, so the window
        // keeps its height on the screen.
        var (min, max) = page.Rect.Local;
        var window = Get<Node>("ImageBackground").Rect;
        window.Position = window.Position with { X = Node.Rect.FromScreen(page.Rect.ToScreen((min + max) / 2)).X };
        // Uses the page's own CanvasGroup if there is one and otherwise adds it. The reference is
        // kept so that OnFinalize can show the same page again.
        m_groupPage = page.Find<CanvasGroup>() ?? page.Add<CanvasGroup>();
        ShowPage(false);
    }

    /// <summary>
    /// Makes the page transparent instead of inactive, so it goes on running underneath.
    /// Interaction and input are switched along with it, or the invisible page could still catch
    /// clicks.
    /// </summary>
    void ShowPage(bool bShow)
    {
        if (m_groupPage != null)
            (m_groupPage.Alpha, m_groupPage.Interactable, m_groupPage.TakesInput) = (bShow ? 1 : 0, bShow, bShow);
    }

    protected override void OnFinalize()
    {
        base.OnFinalize();
        // Undoes the hiding done by DisplayPosition. Without it the page would remain invisible
        // and take no input after the popup has gone.
        ShowPage(true);
    }

    /// <summary>
    /// Also runs when the bag changes or the hero gains a level, since either can affect the item
    /// or its buttons. The check for the slot comes first, so a popup whose item has left closes
    /// without drawing; a thing that came from no slot passes it.
    /// </summary>
    [Hears("EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        if (!m_thing.IsThere)
        {
            Close();
            return;
        }
        GetLabel(c_strBack + "TextItemName").Text = m_thing.Name;
        m_thing.DrawSlot(Get<Node>(c_strBack + "ItemSlot"));
        ShowOnly(Get<Node>(c_strBack + "BaseInfo"), m_thing.Area);
        ShowOnly(Get<Node>(c_strBack + "Scroll View/Viewport/Content"), m_thing.Area);
        m_thing.Draw(this, Get<Node>($"{c_strBack}BaseInfo/{m_thing.Area}"), Body(m_thing.Area));
        DrawShortcuts();
        DrawButtons();
        DrawTime();
    }

    /// <summary>
    /// With null no child matches and all are hidden, which DrawShortcuts relies on when there are
    /// no buttons to show.
    /// </summary>
    static void ShowOnly(Node parent, string? strChild)
    {
        foreach (var child in parent.Children)
            child.Active = child.Name == strChild;
    }

    void DrawShortcuts()
    {
        // Copied into a list once, so the count that decides visibility and the rows filled below
        // come from the same evaluation.
        List<Shortcut> listShortcut = m_place.ButtonOn ? [.. m_thing.Shortcuts] : [];
        ShowOnly(Get<Node>(c_strBack + "LeftButtonList"), listShortcut.Count > 0 ? m_thing.ShortcutArea : null);
        if (listShortcut.Count > 0)
            Rows.Fill(Get<Node>($"{c_strBack}LeftButtonList/{m_thing.ShortcutArea}"), listShortcut, DrawShortcut);
    }

    static void DrawShortcut(Node button, Shortcut shortcut)
    {
        GetLabel(button, "Text").Text = Text(shortcut.Key);
        Bind(button.Get<Button>(), shortcut.Do);
    }

    void DrawButtons()
    {
        // Using and storing are decided separately. ItemPlace.Bag has ButtonOn but no location, so
        // it can offer use and no storage; BagAtWarehouse offers just the deposit button; Shown
        // offers neither, and the whole button bar is hidden.
        var bUse = m_place.ButtonOn && m_thing.HasUse;
        DrawButton("ButtonUse", bUse, m_thing.IsUsable);
        DrawButton("ButtonMultyUse", bUse && m_thing.HasUseSeveral, m_thing.IsUsable);
        DrawButton("ButtonDeposit", m_place.Location == EnItemLocationType.Inventory, true);
        DrawButton("ButtonWithdraw", m_place.Location == EnItemLocationType.Warehouse, true);
        Get<Node>(c_strBack + "ImageButtonBack").Active = bUse || m_place.Location != EnItemLocationType.None;
        GetLabel(c_strUse + "ButtonUse/Text").Text = Text(m_thing.UseKey);
    }

    void DrawButton(string strButton, bool bShow, bool bReady)
    {
        var button = Get<Button>(c_strUse + strButton);
        button.Node.Active = bShow;
        UI.DisplayButtonInteractable(button, bReady);
    }

    protected override void Update()
    {
        base.Update();
        DrawTime();
    }

    /// <summary>
    /// Called from Update as well as from Draw, so the cooldown overlay keeps moving between
    /// redraws.
    /// </summary>
    void DrawTime() => Get<Image>(c_strBack + "ItemSlot/ImageCooltime").Fill = m_thing.CoolTime;

    protected override void EverySecond() => m_thing.DrawClock(Get<Node>($"{c_strBack}BaseInfo/{m_thing.Area}"));

    /// <summary>A list of attributes with their values. If a colour is given, both are shown in it.</summary>
    static void DrawOptions(
        Node section,
        string strList,
        string strTitleKey,
        Template row,
        IEnumerable<(string Name, string Value, string? Color)> options
    )
    {
        GetLabel(section, "TextName").Text = Text(strTitleKey);
        Rows.Fill(section.Get(strList), row, options, (option, attr) =>
        {
            option.Get<Label>().Text = Colored(attr.Name, attr.Color);
            GetLabel(option, "TextValue").Text = Colored(attr.Value, attr.Color);
        });
    }

    static string Colored(string strText, string? strColorCode) =>
        strColorCode == null ? strText : $"<color={strColorCode}>{strText}</color>";

    // Available actions

    /// <summary>The bag may have changed since the popup was drawn.</summary>
    void IfThere(Action act)
    {
        if (m_thing.IsThere)
            act();
        else
            Close();
    }

    void OnClickDepositItem()
    {
        // Capacity is the free slots plus the paid ones: with 20 and 10, the warehouse is full at
        // 30 occupied slots. A full warehouse gives a toast and closes the popup, while a command
        // that returns false leaves it open. InBag must be set here, so a caller that uses
        // Location Inventory has to pass a bag slot.
        if (MyHero.WarehouseSlotList.Count >= Config.FreeWarehouseSlotCount + MyHero.PaidWarehouseSlotCount)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A113_TXT_02002"));
        else if (!Commands.SendWarehouseDeposit([m_thing.InBag!.Index]))
            return;
        Close();
    }

    void OnClickWithdrawItem()
    {
        // Mirrors the deposit, with the room checked in the bag. A caller that uses Location
        // Warehouse has to pass a warehouse slot, which supplies the index.
        if (MyHero.IsInventoryFull)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A02_TXT_02006"));
        else if (!Commands.SendWarehouseWithdraw(m_thing.InWarehouse!.Index))
            return;
        Close();
    }

    // Gear that was equipped or taken off is in a different place now.

    void OnEventMainGearEquip(Guid guidHeroGearId) => Close();
    void OnEventSubGearEquip(int nSubGearId) => Close();
    void OnEventMountGearEquip(Guid guidHeroMountGearId) => Close();
    void OnEventMountGearUnequip(Guid guidHeroMountGearId) => Close();

    void OnEventMainGearUnequip(Guid guidHeroGearId)
    {
        Close();
        // The event brings just the id, so the type is looked up among the hero's gear. If the
        // piece is not found, the comparison is false and the weapon sound is played.
        var bArmor = MyHero.GetHeroMainGear(guidHeroGearId)?.MainGear.MainGearType.EnMainGearType == EnMainGearType.Armor;
        UI.PlayUISound(bArmor ? EnUISoundType.ReleaseArmor : EnUISoundType.ReleaseWeapon);
    }

    void OnEventSubGearUnequip(int nSubGearId)
    {
        Close();
        // The accessory's id is read as its type here. Other types than these two close the popup
        // without a sound.
        if ((EnSubGearType)nSubGearId is EnSubGearType.Necklace or EnSubGearType.Ring)
            UI.PlayUISound(EnUISoundType.ReleaseSubGear);
    }
}
