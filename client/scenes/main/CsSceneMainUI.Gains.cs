namespace Mrvn;

// What the hero gets is shown one after the other: things to put on or to use wait for an answer, loot flies into the bag, cards turn up.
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
        Run(DisplayGetHeroObjectRoutine());
        Run(DisplayRoutine(m_listcsDropObject, c_flEachDrop, OpenPopupDropObject));
        Run(DisplayRoutine(m_listCsHeroCreatureCardList, c_flEachCard, OpenPopupHeroCreatureCard));
        Run(OpenPopupRestRewardRoutine());
    }

    /// <summary>The first stays in its queue until its time is over. Nothing begins while somebody talks, or over a deed.</summary>
    static IEnumerator<Wait> DisplayRoutine<T>(List<T> queue, float flEach, Action<T> open)
    {
        while (true)
        {
            yield return Wait.Until(() => queue.Count > 0 && IsMainUIVisible && !CsOffers.IsDeed);
            open(queue[0]);
            yield return Wait.Seconds(flEach);
            queue.RemoveAt(0);
        }
    }

    // To put on or to use

    /// <summary>No page, talk, lesson or result lies over the road, and the hero is on his feet and free: only then something is offered.</summary>
    public static bool IsRoadInView => IsMainUIVisible && !EscapeKey.HasWork && !ToIngame.IsTutorialShowing && !IsRunOver && !CsIngameData.Instance.MyHeroDead && !CsOffers.IsDeed;

    void OnEventHeroObjectGot(List<CsHeroObject> listCsHeroObject) =>
        m_listHeroObjectDisplay.AddRange(listCsHeroObject.Where(got => CsPopupQuickUse.IsWorthIt(got) && !m_listHeroObjectDisplay.Exists(waiting => IsSame(waiting, got))));

    /// <summary>Gear is itself; of an item one entry is enough, however many there are.</summary>
    static bool IsSame(CsHeroObject one, CsHeroObject other) =>
        one == other || one is CsHeroItem { Item: var item } && other is CsHeroItem { Item: var otherItem } && item == otherItem;

    IEnumerator<Wait> DisplayGetHeroObjectRoutine()
    {
        while (true)
        {
            // New cards lie over it for longer than an offer stands.
            yield return Wait.Until(() => m_listHeroObjectDisplay.Count > 0 && m_listCsHeroCreatureCardList.Count == 0 && IsRoadInView);
            // Since it was found the hero may have put on something better, or have sold it.
            if (CsPopupQuickUse.IsWorthIt(m_listHeroObjectDisplay[0]))
            {
                var popup = Popup.Open<CsPopupQuickUse>("GUI/MainUI/PopupQuickUse")!;
                popup.Offer(m_listHeroObjectDisplay[0]);
                yield return Wait.Until(() => popup == null);
                // Who doesn't answer isn't asked about all the rest as well: it lies in the bag.
                if (popup.IsPassedOver)
                    m_listHeroObjectDisplay.RemoveAll(waiting => waiting is CsHeroItem && waiting != m_listHeroObjectDisplay[0]);
            }
            m_listHeroObjectDisplay.RemoveAt(0);
        }
    }

    // Loot

    void OnEventDropObjectLooted(List<CsDropObject> listLooted, List<CsDropObject> listNotLooted) => listLooted.ForEach(AddDrop);

    /// <summary>More of what still waits joins it: twenty things out of a chest would fly for half a minute.</summary>
    void AddDrop(CsDropObject csDropObject)
    {
        if (csDropObject is CsDropObjectItem { Item: { } item } got
            && m_listcsDropObject.FindLastIndex(waiting => waiting is CsDropObjectItem other && other.Item == item && other.Owned == got.Owned) is > 0 and var nSame)
            m_listcsDropObject[nSame] = new CsDropObjectItem((int)EnDropObjectType.Item, item.ItemId, got.Owned, got.Count + ((CsDropObjectItem)m_listcsDropObject[nSame]).Count);
        else
            m_listcsDropObject.Add(csDropObject);
    }

    void OpenPopupDropObject(CsDropObject csDropObject)
    {
        var popup = Popup.Open("GUI/MainUI/PopupDropObject")!;
        popup.Add<CanvasGroup>().TakesInput = false;
        var (slot, name) = (popup.Get("ImageBackground/ItemSlot"), popup.Get<Label>("ImageBackground/TextObjectName"));
        CsUIData.Instance.SetFont(name);
        name.Text = DrawDrop(slot, csDropObject);
        PlayDropObjectFlyToBackpack(popup);
        CsUIData.Instance.PlayUISound(EnUISoundType.Item);
    }

    static string DrawDrop(Node slot, CsDropObject csDropObject)
    {
        var ui = CsUIData.Instance;
        switch (csDropObject)
        {
            case CsDropObjectItem { Item: { } item } drop: ui.DisplayItemSlot(slot, item, drop.Owned, drop.Count, bDisplayRecommend: false); return item.Name;
            case CsDropObjectMainGear { MainGear: { } gear } drop: ui.DisplayItemSlotOtherUser(slot, gear, drop.EnchantLevel, 0, drop.Owned); return gear.Name;
            case CsDropObjectMountGear { MountGear: { } gear } drop: ui.DisplayItemSlot(slot, gear, drop.Owned); return gear.Name;
            default: return "";
        }
    }

    static void PlayDropObjectFlyToBackpack(Node popup)
    {
        var rect = popup.Rect;
        Tween.Scale(rect, .5f, c_flDropFlies).With(Ease.InQuad).After(c_flDropStays).Then(() => popup.Destroy());
        // The bar may change while the popup still stands: it is asked when the flight begins.
        Tween.Value(rect, 0, 1, 0, _ => { if (TryGetBackpackAnchorPosition(rect, out var target)) Tween.Move(rect, target, c_flDropFlies).With(Ease.InQuad); }).After(c_flDropStays);
    }

    /// <summary>False without a bag on the screen: the popup shrinks where it is.</summary>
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

    /// <summary>On the road and in a dungeon it has different places.</summary>
    static Node? GetBackpackButton()
    {
        var bar = CsUIManager.Instance.Get<CsPanelMenuTop>();
        return bar == null ? null : Array.Find([bar.Find<Node>("MenuList/ButtonMenuTop1"), bar.Find<Node>("ButtonList/ButtonInventory")], button => button != null && button.ActiveInTree);
    }

    // Loot that is decided when a step of a dungeon is done

    [Hears("EventWisdomTempleStepCompleted")]
    void OnTempleStep(bool bLevelUp, long lAcquiredExp, ClientCommon.PDItemBooty booty) => ShowBooty(booty);

    [Hears("EventWisdomTempleBossMonsterKill", "EventWisdomTemplePuzzleRewardObjectInteractionFinished", "EventTradeShipObjectDestructionReward")]
    void OnBooty(ClientCommon.PDItemBooty booty) => ShowBooty(booty);

    /// <summary>Three heroes of a party are honoured; one may be all three.</summary>
    void OnEventRuinsReclaimClear(
        ClientCommon.PDItemBooty[] booties, ClientCommon.PDItemBooty randomBooty, Guid terminatorId, string terminatorName, ClientCommon.PDItemBooty terminatorBooty,
        Guid attackKingId, string attackKingName, ClientCommon.PDItemBooty attackKingBooty, Guid volunteerId, string volunteerName, ClientCommon.PDItemBooty volunteerBooty) =>
        ShowBooty([.. from honoured in ((Guid Id, ClientCommon.PDItemBooty Booty)[])[(terminatorId, terminatorBooty), (attackKingId, attackKingBooty), (volunteerId, volunteerBooty)]
                      where honoured.Id == MyHero.HeroId
                      select honoured.Booty]);

    static void ShowBooty(params ClientCommon.PDItemBooty?[] booties) =>
        Hub.OnEventDropObjectLooted([.. booties.OfType<ClientCommon.PDItemBooty>().Select(booty => new CsDropObjectItem((int)EnDropObjectType.Item, booty.id, booty.owned, booty.count))], []);

    // Cards

    /// <summary>They turn up above all that is open, and nothing closes for them: in the bag the next pack waits already.</summary>
    void OnEventGetHeroCreatureCard(List<CsHeroCreatureCard> listCsHeroCreatureCard) => m_listCsHeroCreatureCardList.AddRange(listCsHeroCreatureCard);
    void OnEventProofOfValorGetCreatureCard(CsHeroCreatureCard csHeroCreatureCard) => OpenPopupHeroCreatureCard(csHeroCreatureCard);

    /// <summary>New skills and pages are announced when the last card has been seen.</summary>
    void OnEventCheckCreatureCardAnimation() => Run(CheckCreatureCardAnimationFinished());

    IEnumerator<Wait> CheckCreatureCardAnimationFinished()
    {
        yield return Wait.Until(() => m_listCsHeroCreatureCardList.Count == 0);
        CsOpenToastManager.Instance.CreatureCardAnimationFinished();
    }

    void OpenPopupHeroCreatureCard(CsHeroCreatureCard csHeroCreatureCard)
    {
        if (csHeroCreatureCard.CreatureCard is not { } card)
            return;
        var popup = Popup.Open("GUI/MainUI/PopupGetCard")!;
        popup.Add<CanvasGroup>().TakesInput = false;
        popup.Destroy(after: c_flCardShown);
        var background = popup.Get("ImageBackground");
        Write(background.Get("ImageName"), "Text", Text("A86_TXT_00001"));
        CardView.Draw(background.Get("CreatureCard"), card, csHeroCreatureCard.Count);
    }

    static void Write(Node node, string strLabel, string strText)
    {
        var label = node.Get<Label>(strLabel);
        CsUIData.Instance.SetFont(label);
        label.Text = strText;
    }

    // What was learned in sleep

    IEnumerator<Wait> OpenPopupRestRewardRoutine()
    {
        if (MyHero.Level < CsGameConfig.Instance.RestRewardRequiredHeroLevel || MyHero.RestTime < c_nShortestRest)
            yield break;
        var popup = Popup.Open("GUI/MainUI/PopupRestReward", layer: m_trPanelPopup);
        // Whoever has fallen chooses how to get up first.
        while (popup != null)
        {
            popup.Active = m_trPopupRevive == null;
            yield return Wait.Frame;
        }
    }
}
