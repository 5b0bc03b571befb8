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
        BindShortCut("ButtonShortCut0", "A10_BTN_00004", () => MenuButtons.OpenDungeons(EnSubMenu.StoryDungeon), () => InStories);
        BindShop("ButtonShortCut1");
        BindShortCut("ButtonShortCut2", "A10_BTN_00006", Combine, () => ToCombine);
    }

    /// <summary>The rewards in the stories that the hero can play now.</summary>
    static IEnumerable<CsItem?> InStories =>
        from story in CsDungeonKind.CardsOn(EnSubMenu.StoryDungeon)
        where story.Lock == null
        from stage in story.Stages
        where stage.Lock == null
        from reward in story.Rewards(stage.Number)
        select reward.Item;

    /// <summary>What the hero carries enough material for.</summary>
    static IEnumerable<CsItem?> ToCombine => Data.ItemCompositionRecipeList
        .Where(recipe => MyHero.GetItemCount(recipe.MaterialItemId) >= recipe.MaterialItemCount).Select(recipe => recipe.Item);

    void Combine()
    {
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
        base.Draw();
        Get<Node>("ButtonSetInfo/ImageNotice").Active = MyHero.CheckSubGearSoulstoneLevelSet();
    }

    protected override void DrawButtons(Node fill, CsItem? csItemMounted)
    {
        var buttons = fill.Get("ButtonList");
        buttons.Get("ButtonMount").Active = csItemMounted == null;
        buttons.Get("ButtonUnMount").Active = csItemMounted != null;
        var recipe = RecipeOf(csItemMounted);
        buttons.Get("ButtonLevelUp").Active = recipe != null;
        fill.Get("TextMore").Active = recipe != null;
        if (recipe == null)
            return;
        DrawButtonLevelUp(buttons.Get<Button>("ButtonLevelUp"), recipe);
        GetLabel(fill, "TextMore").Text = StonesMissing(recipe) is > 0 and var nMissing
            ? Text("A10_TXT_MORE", nMissing)
            : Text("A10_TXT_USES", recipe.MaterialItemCount - 1);
    }

    static CsItemCompositionRecipe? RecipeOf(CsItem? csItem) => csItem == null ? null : Data.GetItemCompositionRecipe(csItem.ItemId);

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
    static int StonesMissing(CsItemCompositionRecipe recipe) =>
        recipe.MaterialItemCount - 1 - MyHero.GetItemCount(recipe.MaterialItemId);

    static bool CanCompose(CsItemCompositionRecipe recipe) => Cost.Gold(recipe.Gold).IsCovered && StonesMissing(recipe) <= 0;

    void OnClickSoulstoneLevelUp()
    {
        if (RecipeOf(Socket?.Stone) is { } recipe && CanCompose(recipe))
            Commands.SendMountedSoulstoneCompose(SubGearId, Socket!.Index);
    }

    protected override bool Mount(int nSocketIndex, int nItemId) => Commands.SendSoulstoneSocketMount(SubGearId, nSocketIndex, nItemId);
    protected override bool Unmount(int nSocketIndex, CsItem csItem) => Commands.SendSoulstoneSocketUnmount(SubGearId, nSocketIndex);

    void OnEventSoulstoneSocketMount()
    {
        if (Worked.SubGearId == SubGearId)
            Play(Get<Node>($"ImageSocketBack/SocketList/ToggleSocket{Worked.Index}/SubGear_Soulstone_Equip"));
    }
}
