/*
 * Fills in the soulstone side of the socket page and adds composing, the set info and an effect
 * after mounting. CsSubGearSocketInfo holds the selected socket and item and calls back into
 * SocketsOf, GetFirst, DrawButtons, Mount and Unmount. Composing bypasses that path:
 * OnClickSoulstoneLevelUp finds the recipe for the mounted stone, checks it with CanCompose and
 * sends the command itself.
 */
namespace Mrvn;

/// <summary>
/// Sets soulstones into the selected accessory, whose grade unlocks the sockets, and upgrades an inserted stone by combining it with
/// others.
/// </summary>
public class CsSubGearSoulstoneInfo : CsSubGearSocketInfo
{
    const string c_strButtons = "BotFrame/FillSocket/ButtonList/";

    Template m_goToggleSoulstone;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override Node Stones => Get<Node>("SoulstoneList/ImageBackground");
    protected override Template StoneTemplate => m_goToggleSoulstone;

    protected override void InitializeUI()
    {
        BindSockets(
            Get<Button>(c_strButtons + "ButtonMount"),
            "A10_BTN_00003",
            Get<Button>(c_strButtons + "ButtonUnMount"),
            "A10_BTN_00002"
        );
        Bind(c_strButtons + "ButtonLevelUp", "A10_BTN_00001", OnClickSoulstoneLevelUp);
        Bind(Get<Button>("ButtonSetInfo"), OnClickSetInfo);
        GetLabel(Stones, "Nomaterial/TextNoStone").Text = Text("A10_TXT_00002");
        BindShortCut("ButtonShortCut0", "A10_BTN_00004", () => MenuButtons.OpenDungeons(EnSubMenu.StoryDungeon));
        BindShortCut("ButtonShortCut1", "A10_BTN_00005", CsPopupDiaShop.Open);
        BindShortCut("ButtonShortCut2", "A10_BTN_00006", Combine);
    }

    void Combine()
    {
        // The page must sit in a MenuFrame, or the cast throws. The request for the compose view
        // is queued on that frame after the event that opens the inventory, because it needs the
        // CsInventory page.
        var frame = (MenuFrame)m_iPopupMain;
        Hub.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null);
        frame.Then<CsInventory>(page => page.OpenComposeToImprovement());
    }

    void OnClickSetInfo() => CsPopupSetInfo.Show(this, EnPopupSetInfoType.SubGear);

    private protected override List<SubGearSocket> SocketsOf(CsHeroSubGear gear) => SubGearSocket.ForSoulstones(gear);

    /// <summary>The first empty socket, otherwise the first one.</summary>
    private protected override SubGearSocket? GetFirst(List<SubGearSocket> listSocket) =>
        listSocket.Find(socket => !socket.IsLocked && socket.Stone == null) ?? listSocket.FirstOrDefault();

    protected override void Draw()
    {
        // The base method returns early when no accessory is chosen, yet the notice below is still
        // updated, as its check takes no particular accessory.
        base.Draw();
        Get<Node>("ButtonSetInfo/ImageNotice").Active = MyHero.CheckSubGearSoulstoneLevelSet();
    }

    protected override void DrawButtons(Node fill, CsItem? csItemMounted)
    {
        var buttons = fill.Get("ButtonList");
        buttons.Get("ButtonMount").Active = csItemMounted == null;
        buttons.Get("ButtonUnMount").Active = csItemMounted != null;
        // An empty socket or a stone without a recipe gives null, which hides the level-up button.
        // A recipe that can't be paid for yet keeps it visible but not interactable.
        var recipe = RecipeOf(csItemMounted);
        buttons.Get("ButtonLevelUp").Active = recipe != null;
        if (recipe != null)
            DrawButtonLevelUp(buttons.Get<Button>("ButtonLevelUp"), recipe);
    }

    static CsItemCompositionRecipe? RecipeOf(CsItem? csItem) => csItem == null ? null : Data.GetItemCompositionRecipe(csItem.ItemId);

    /// <summary>
    /// The colour of the price tells what is missing: red means too little gold, whereas grey means
    /// that the gold suffices but stones are lacking.
    /// </summary>
    static void DrawButtonLevelUp(Button button, CsItemCompositionRecipe recipe)
    {
        var (bReady, gold) = (CanCompose(recipe), button.Get<Label>("TextGold"));
        UI.DisplayButtonInteractable(button, bReady);
        (gold.Text, gold.Color) = (
            recipe.Gold.ToString("#,##0"),
            bReady ? UI.ColorWhite
            : Cost.Gold(recipe.Gold).IsCovered ? UI.ColorGray
            : UI.ColorRed
        );
        button.Get<Image>("ImageIcon").Color = bReady ? UI.ColorButtonOn : UI.ColorButtonOff;
    }

    /// <summary>The stone in the socket is one of the materials, so one fewer is needed.</summary>
    static bool CanCompose(CsItemCompositionRecipe recipe) =>
        Cost.Gold(recipe.Gold).IsCovered && MyHero.GetItemCount(recipe.MaterialItemId) >= recipe.MaterialItemCount - 1;

    void OnClickSoulstoneLevelUp()
    {
        // For a recipe of 3 stones, 2 in the bag are enough, since the mounted one counts too. A
        // recipe is only found for a mounted stone, so Socket can't be null in the call.
        if (RecipeOf(Socket?.Stone) is { } recipe && CanCompose(recipe))
            Commands.SendMountedSoulstoneCompose(SubGearId, Socket!.Index);
    }

    protected override bool Mount(int nSocketIndex, int nItemId) => Commands.SendSoulstoneSocketMount(SubGearId, nSocketIndex, nItemId);
    protected override bool Unmount(int nSocketIndex, CsItem csItem) => Commands.SendSoulstoneSocketUnmount(SubGearId, nSocketIndex);

    /// <summary>
    /// Worked names the socket of the command, not the current selection. If the player has
    /// switched to another accessory, the toggles now show that one's sockets, so the effect is
    /// skipped; with just another socket selected, it still plays at the right place.
    /// </summary>
    void OnEventSoulstoneSocketMount()
    {
        if (Worked.SubGearId == SubGearId)
            Play(Get<Node>($"ImageSocketBack/SocketList/ToggleSocket{Worked.Index}/SubGear_Soulstone_Equip"));
    }
}
