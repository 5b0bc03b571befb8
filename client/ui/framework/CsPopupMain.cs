namespace Mrvn;

/// <summary>
/// The frame of nearly all menus, with the player's goods above the tabs. Its pages lie in another canvas, so that popups and
/// conversations find their place between them.
/// </summary>
public partial class CsPopupMain : MenuFrame
{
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
        // Cards are paid with soul powder.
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

    protected override bool IsLocked(CsSubMenu csSubMenu) => csSubMenu.EnSubMenu == EnSubMenu.Warehouse && MyHero.VipLevel.VipLevel < Config.WarehouseRequiredVipLevel;

    /// <summary>Closes the frame, or goes back to the menu from which another hero was looked up.</summary>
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

    // The chat lies behind all menus, so there is no way back to one.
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
}
