namespace Mrvn;

/// <summary>
/// The frame of nearly all menus, with the player's currencies above the tabs. Its pages are in a separate canvas, which leaves room for
/// popups and conversations in between.
/// </summary>
public partial class CsPopupMain : MenuFrame
{
    protected override object[] Sources => [Hub, CsGuildManager.Instance];

    protected override void InitializeUI()
    {
        base.InitializeUI();
        Bind(Get<Button>("ImageBackGround/TextUnOwnDia/ButtonShop"), () => Hub.OnEventOpenPopupCharging(false));
    }

    public override void DisplayMenu(CsMainMenu csMainMenu, EnSubMenu enSubMenu)
    {
        base.DisplayMenu(csMainMenu, enSubMenu);
        Get<Node>("ImageBackGround/ToggleList").Active = MainMenu != EnMainMenu.LuckyShop;
    }

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        base.Draw();
        // The card menu uses soul powder instead of gold.
        DrawGood("TextGold", MyHero.Gold, MainMenu != EnMainMenu.Collection);
        DrawGood("TextSoulPowder", MyHero.SoulPowder, MainMenu == EnMainMenu.Collection);
        DrawGood("TextOwnDia", MyHero.OwnDia);
        DrawGood("TextUnOwnDia", MyHero.UnOwnDia);
    }

    void DrawGood(string strLabel, long lAmount, bool bShow = true)
    {
        var label = GetLabel("ImageBackGround/" + strLabel);
        label.Text = lAmount.ToString("#,##0");
        label.Node.Active = bShow;
    }

    protected override bool IsOffered(CsSubMenu csSubMenu) => base.IsOffered(csSubMenu) && csSubMenu.EnSubMenu switch
    {
        EnSubMenu.PartyMatching => CsDungeonKind.Now is { ListsCompanions: true },
        EnSubMenu.MyParty => MyHero.Party != null,
        _ => true,
    };

    protected override string? WhyLocked(CsSubMenu csSubMenu) =>
        csSubMenu.EnSubMenu == EnSubMenu.Warehouse && MyHero.VipLevel.VipLevel < Config.WarehouseRequiredVipLevel
            ? Text("A109_TXT_00015", Config.WarehouseRequiredVipLevel)
            : null;

    /// <summary>Closes the frame, or returns to the previous menu after looking at another hero.</summary>
    public override void OnClickClosePopup()
    {
        if (IsMenuRemembered)
        {
            ReturnToRememberedMenu();
            return;
        }
        RemovePages();
        Hub.OnEventPopupClose();
        Node.DestroyNow();
    }

    protected override void OnFinalize()
    {
        Log.Info("CsPopupMain::::::OnFinalize");
        base.OnFinalize();
    }

    [Hears("EventStartQuestAutoPlay", "EventGearShare", "EventReturnScrollUseStart")]
    void OnCalledAway() => OnClickClosePopup();

    // The chat is behind all menus, so don't return to the previous one.
    void OnEventOpenOneToOneChat()
    {
        (m_enPreMainMenu, m_enPreSubMenu) = (0, 0);
        OnClickClosePopup();
    }

    void OnEventMiniMapSelected() => SetSubMenuTap(EnSubMenu.MinimapArea);

    [Hears("EventPartyCreate", "EventPartyApplicationAccepted", "EventPartyInvitationAccept")]
    void OnPartyGained() => SetSubMenuTap(EnSubMenu.MyParty);

    [Hears("EventPartyDisband", "EventPartyDisbanded", "EventPartyBanished", "EventPartyExit")]
    void OnPartyLost() => SetSubMenuTap(EnSubMenu.SurroundingHero);

    /// <summary>The hero has no guild any more, or is on the way to its island.</summary>
    [Hears("EventGuildExit", "EventGuildBanished", "EventContinentExitForGuildTerritoryEnter")]
    void OnGuildLeft()
    {
        // There is no guild menu to return to after looking at another member.
        if (m_enPreMainMenu == EnMainMenu.Guild)
            (m_enPreMainMenu, m_enPreSubMenu) = (0, 0);
        if (MainMenu == EnMainMenu.Guild)
            Hub.OnEventCloseAllPopup();
    }
}
