namespace Mrvn;

// Everything the hero receives is shown one at a time: gear and items to use wait for an answer, loot flies into the inventory, and cards
// are revealed.
public partial class CsSceneMainUI
{
    const float c_flEachDrop = 1.5f, c_flEachCard = 2.1f, c_flCardShown = 2;
    const float c_flDropStays = .5f, c_flDropFlies = .45f;
    const int c_nShortestRest = 10;

    readonly List<CsHeroObject> m_listHeroObjectDisplay = [];
    readonly List<CsDropObject> m_listcsDropObject = [];
    readonly List<CsHeroCreatureCard> m_listCsHeroCreatureCardList = [];

    void ShowWhatHeroGets()
    {
        Run(DisplayRoutine(m_listHeroObjectDisplay, OpenPopupQuickUse));
        Run(DisplayRoutine(m_listcsDropObject, OpenPopupDropObject));
        Run(DisplayRoutine(m_listCsHeroCreatureCardList, card => OpenPopupHeroCreatureCard(card, bIsDungeon: false)));
        Run(OpenPopupRestRewardRoutine());
    }

    /// <summary>The first entry stays in the queue until its time is over. Nobody would see it while the main screen is hidden.</summary>
    /// <param name="open">Returns when it is the next one's turn.</param>
    static IEnumerator<Wait> DisplayRoutine<T>(List<T> queue, Func<T, Wait> open)
    {
        while (true)
        {
            yield return Wait.Until(() => queue.Count > 0 && IsMainUIVisible);
            yield return open(queue[0]);
            queue.RemoveAt(0);
        }
    }

    // Items to equip or use

    /// <summary>
    /// Whether nothing covers the world (pages, conversations, questions, tutorials, results) and the hero is alive and free. The chat
    /// doesn't count, as it leaves room beside it.
    /// </summary>
    public static bool IsRoadInView => IsOnRoad && !EscapeKey.HidesRoad;

    /// <summary>
    /// The same, even if a small card covers part of it. Items are only offered then. Players like to leave their next goal open while they
    /// fight.
    /// </summary>
    public static bool IsRoadBehindCards => IsOnRoad && !EscapeKey.FillsScreen;

    static bool IsOnRoad =>
        IsMainUIVisible
        && !ToIngame.IsTutorialShowing
        && !IsRunOver
        && !CsPanelModal.IsAsking
        && !CsIngameData.Instance.MyHeroDead
        && !CsOffers.IsDeed;

    void OnEventHeroObjectGot(List<CsHeroObject> listCsHeroObject) =>
        m_listHeroObjectDisplay.AddRange(listCsHeroObject.Where(CsPopupQuickUse.IsWorthIt));

    /// <summary>The hero may have equipped something better or sold it in the meantime.</summary>
    static Wait OpenPopupQuickUse(CsHeroObject offered)
    {
        if (!CsPopupQuickUse.IsWorthIt(offered))
            return Wait.Seconds(0);
        var popup = Popup.Open<CsPopupQuickUse>("GUI/MainUI/PopupQuickUse")!;
        popup.Offer(offered);
        return Wait.Until(() => popup == null);
    }

    // Loot

    void OnEventDropObjectLooted(List<CsDropObject> listLooted) => m_listcsDropObject.AddRange(listLooted);

    Wait OpenPopupDropObject(CsDropObject csDropObject)
    {
        var popup = Popup.Open("GUI/MainUI/PopupDropObject")!;
        popup.Add<CanvasGroup>().TakesInput = false;
        var (slot, name) = (popup.Get("ImageBackground/ItemSlot"), popup.Get<Label>("ImageBackground/TextObjectName"));
        CsUIData.Instance.SetFont(name);
        name.Text = DrawDrop(slot, csDropObject);
        PlayDropObjectFlyToBackpack(popup);
        CsUIData.Instance.PlayUISound(EnUISoundType.Item);
        return Wait.Seconds(c_flEachDrop);
    }

    static string DrawDrop(Node slot, CsDropObject csDropObject)
    {
        var ui = CsUIData.Instance;
        switch (csDropObject)
        {
            case CsDropObjectItem { Item: { } item } drop:
                ui.DisplayItemSlot(slot, item, drop.Owned, drop.Count, bDisplayRecommend: false);
                return item.Name;
            case CsDropObjectMainGear { MainGear: { } gear } drop:
                ui.DisplayItemSlotOtherUser(slot, gear, drop.EnchantLevel, 0, drop.Owned);
                return gear.Name;
            case CsDropObjectMountGear { MountGear: { } gear } drop: ui.DisplayItemSlot(slot, gear, drop.Owned); return gear.Name;
            default: return "";
        }
    }

    static void PlayDropObjectFlyToBackpack(Node popup)
    {
        var rect = popup.Rect;
        Tween.Scale(rect, .5f, c_flDropFlies).With(Ease.InQuad).After(c_flDropStays).Then(() => popup.Destroy());
        // The position is looked up when the flight starts, because the menu bar may change while the popup is shown.
        Tween
            .Value(rect, 0, 1, 0, _ =>
            {
                popup.ToFront(); // over an offer that has opened meanwhile
                if (TryGetBackpackAnchorPosition(rect, out var target))
                    Tween.Move(rect, target, c_flDropFlies).With(Ease.InQuad);
            })
            .After(c_flDropStays);
    }

    /// <summary>Returns false if no inventory button is visible; the popup then shrinks in place.</summary>
    static bool TryGetBackpackAnchorPosition(Rect rect, out Vector2 position)
    {
        position = rect.Position;
        var backpack = GetBackpackButton();
        if (backpack == null)
            return false;
        Span<Vector2> corners = stackalloc Vector2[4];
        backpack.Rect.Corners(corners);
        position += rect.FromScreen((corners[0] + corners[2]) / 2);
        return true;
    }

    /// <summary>The inventory button is in a different place in dungeons.</summary>
    static Node? GetBackpackButton()
    {
        var bar = CsUIManager.Instance.Get<CsPanelMenuTop>();
        return bar == null
            ? null
            : Array.Find([bar.Find<Node>("MenuList/ButtonMenuTop1"), bar.Find<Node>("ButtonList/ButtonInventory")], button =>
                button != null && button.ActiveInTree
            );
    }

    // Results of using an item, whether from the inventory or as soon as it was offered

    [Hears("EventPickBoxUse", "EventMainGearBoxUse")]
    void OnBoxOpened(bool bFull)
    {
        if (bFull)
            Hub.OnEventToastMessage(EnToastType.Error, Text("A02_TXT_02006"));
    }

    void OnEventSpiritStoneItemUse(int nGained) => Toast("PUBLIC_SPIRITSOUL", nGained);

    [Hears("EventStarEssenseItemUse", "EventPremiumStarEssenseItemUse")]
    void OnStarEssenceGained(int nGained) => Toast("PUBLIC_STARTOAST", nGained);

    void OnEventCostumeItemUse() => Toast("A02_TXT_COSTUME");

    // Rewards for completing a step of a dungeon

    [Hears("EventWisdomTempleStepCompleted")]
    void OnTempleStep(bool bLevelUp, long lAcquiredExp, ClientCommon.PDItemBooty booty) => ShowBooty(booty);

    [Hears(
        "EventWisdomTempleBossMonsterKill",
        "EventWisdomTemplePuzzleRewardObjectInteractionFinished",
        "EventTradeShipObjectDestructionReward"
    )]
    void OnBooty(ClientCommon.PDItemBooty booty) => ShowBooty(booty);

    /// <summary>Three members of the party receive an award; one hero may receive all of them.</summary>
    void OnEventRuinsReclaimClear(
        ClientCommon.PDItemBooty[] booties,
        ClientCommon.PDItemBooty randomBooty,
        Guid terminatorId,
        string terminatorName,
        ClientCommon.PDItemBooty terminatorBooty,
        Guid attackKingId,
        string attackKingName,
        ClientCommon.PDItemBooty attackKingBooty,
        Guid volunteerId,
        string volunteerName,
        ClientCommon.PDItemBooty volunteerBooty
    ) =>
        ShowBooty([
            .. from honoured in ((Guid Id, ClientCommon.PDItemBooty Booty)[])
                [(terminatorId, terminatorBooty), (attackKingId, attackKingBooty), (volunteerId, volunteerBooty)]
                      where honoured.Id == MyHero.HeroId
                      select honoured.Booty]);

    static void ShowBooty(params ClientCommon.PDItemBooty?[] booties) =>
        Hub.OnEventDropObjectLooted(
            [
                .. booties
                    .OfType<ClientCommon.PDItemBooty>()
                    .Select(booty => new CsDropObjectItem((int)EnDropObjectType.Item, booty.id, booty.owned, booty.count)),
            ],
            []
        );

    // Cards

    void OnEventGetHeroCreatureCard(List<CsHeroCreatureCard> listCsHeroCreatureCard) =>
        m_listCsHeroCreatureCardList.AddRange(listCsHeroCreatureCard);
    void OnEventProofOfValorGetCreatureCard(CsHeroCreatureCard csHeroCreatureCard) =>
        OpenPopupHeroCreatureCard(csHeroCreatureCard, bIsDungeon: true);

    /// <summary>New skills and features are announced after the last card.</summary>
    void OnEventCheckCreatureCardAnimation() => Run(CheckCreatureCardAnimationFinished());

    IEnumerator<Wait> CheckCreatureCardAnimationFinished()
    {
        yield return Wait.Until(() => m_listCsHeroCreatureCardList.Count == 0);
        CsOpenToastManager.Instance.CreatureCardAnimationFinished();
    }

    /// <summary>Outside dungeons, a card closes whatever the player has open.</summary>
    static Wait OpenPopupHeroCreatureCard(CsHeroCreatureCard csHeroCreatureCard, bool bIsDungeon)
    {
        if (csHeroCreatureCard.CreatureCard is not { } card)
            return Wait.Seconds(0);
        if (!bIsDungeon)
            Hub.OnEventCloseAllPopup();
        var popup = Popup.Open("GUI/MainUI/PopupGetCard")!;
        popup.Add<CanvasGroup>().TakesInput = false; // the player may need the world and its buttons at any moment
        popup.Destroy(after: c_flCardShown);
        var background = popup.Get("ImageBackground");
        Write(background.Get("ImageName"), "Text", Text("A86_TXT_00001"));
        CardView.Draw(background.Get("CreatureCard"), card, csHeroCreatureCard.Count);
        return Wait.Seconds(c_flEachCard);
    }

    static void Write(Node node, string strLabel, string strText)
    {
        var label = node.Get<Label>(strLabel);
        CsUIData.Instance.SetFont(label);
        label.Text = strText;
    }

    // Experience gained while resting

    IEnumerator<Wait> OpenPopupRestRewardRoutine()
    {
        if (MyHero.Level < CsGameConfig.Instance.RestRewardRequiredHeroLevel || MyHero.RestTime < c_nShortestRest)
            yield break;
        var popup = Popup.Open("GUI/MainUI/PopupRestReward", layer: m_trPanelPopup);
        // A dead hero chooses how to revive first.
        while (popup != null)
        {
            popup.Active = m_trPopupRevive == null;
            yield return Wait.Frame;
        }
    }
}
