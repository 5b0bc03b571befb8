namespace Mrvn;

/// <summary>
/// Offers to equip or use what the hero has just received. It disappears after a few seconds, not counting time during which a page,
/// conversation or result covers it or the hero is fighting. Gear for an empty slot is then equipped automatically, even in a fight or
/// below a small card, and only there the button counts the seconds; anything else fades away and stays in the bag, but not while the
/// mouse moves over it.
/// </summary>
public class CsPopupQuickUse : HudPanel
{
    /// <summary>Fading takes so many seconds, enough to see it and to press the button after all.</summary>
    const float c_flFades = 2;

    CsHeroObject m_csHeroObject;
    string m_strButtonKey;
    float m_flLeft;
    int m_nShown;
    int m_nCount;
    Node m_trBackground;

    /// <summary>The player has let the time run out.</summary>
    public bool IsPassedOver { get; private set; }

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override void InitializeUI()
    {
        m_trBackground = Get<Node>("ImageBackground");
        Bind(m_trBackground.Get<Button>("ButtonUse"), Use);
    }

    // What to offer

    /// <summary>
    /// Only things the hero still has and can use now, and gear only if it is better than what he wears. Other items stay in the bag for
    /// later, and so do choice boxes while he is in a dungeon; the player is reminded of them after each journey.
    /// </summary>
    public static bool IsWorthIt(CsHeroObject csHeroObject) => csHeroObject switch
    {
        CsHeroMainGear { MainGear: { } gear } got => MyHero.GetHeroMainGear(got.Id) != null
            && UI.IsForMyHero(gear)
            && (WornInPlaceOf(got) is not { } worn || worn.BattlePower < got.BattlePower),
        CsHeroSubGear { SubGear: { } gear } => MyHero.GetHeroSubGear(gear.SubGearId) is { Equipped: false },
        CsHeroItem { Item: { UsingRecommendationEnabled: true } item } => MyHero.GetItemCount(item.ItemId) > 0
            && ItemUse.WhyNot(item) == null
            && (item.EnItemType != EnItemType.PickBox || UI.DungeonInNow == EnDungeon.None),
        _ => false,
    };

    /// <summary>
    /// The best pieces in the bag that beat what the hero wears. If the player has left a place empty, he has his reasons.
    /// </summary>
    public static IEnumerable<CsHeroMainGear> BetterGear =>
        MyHero
            .HeroMainGearList.Where(gear => IsWorthIt(gear) && WornInPlaceOf(gear) != null)
            .GroupBy(gear => gear.MainGear.MainGearType)
            .Select(same => same.MaxBy(gear => gear.BattlePower)!);

    /// <summary>Gear for an empty slot.</summary>
    public static bool GoesOnByItself(CsHeroObject got) =>
        got is CsHeroSubGear || got is CsHeroMainGear gear && WornInPlaceOf(gear) == null;

    static CsHeroMainGear? WornInPlaceOf(CsHeroMainGear gear) =>
        gear.MainGear.MainGearType is { } type ? MyHero.HeroMainGearEquippedList[type.EquippedIndex] : null;

    public void Offer(CsHeroObject csHeroObject)
    {
        Node.Rect.Meaning = m_csHeroObject = csHeroObject;
        m_strButtonKey =
            csHeroObject is CsHeroItem ? "A04_BTN_00002"
            : GoesOnByItself(csHeroObject) ? "A04_BTN_00001"
            : "A04_BTN_EQUIP";
        m_flLeft = Config.ItemToastDisplayDuration;
        GetLabel(m_trBackground, "TextEnd").Text = Text(
            GoesOnByItself(csHeroObject) ? "A04_TXT_GOES_ON"
            : csHeroObject is CsHeroMainGear or CsHeroItem { Item.EnItemType: EnItemType.PickBox } ? "A04_TXT_AGAIN"
            : "A04_TXT_STAYS"
        );
        var slot = m_trBackground.Get("ItemSlot");
        switch (csHeroObject)
        {
            case CsHeroMainGear gear:
                UI.DisplayItemSlot(slot, gear);
                Write(gear.MainGear.Name, gear.BattlePower - (WornInPlaceOf(gear)?.BattlePower ?? 0));
                break;
            case CsHeroSubGear gear:
                UI.DisplayItemSlot(slot, gear);
                Write(gear.Name, gear.BattlePower);
                break;
            case CsHeroItem { Item: { } item }:
                ShowCount();
                Write(item.Name, null);
                break;
        }
        Update();
    }

    /// <summary>More of the same may come while the offer waits for the end of a fight.</summary>
    void ShowCount()
    {
        if (m_csHeroObject is not CsHeroItem { Item: { } item } stack || m_nCount == MyHero.GetItemCount(item.ItemId))
            return;
        m_nCount = MyHero.GetItemCount(item.ItemId);
        UI.DisplayItemSlot(m_trBackground.Get("ItemSlot"), item, stack.Owned, m_nCount);
    }

    void Write(string strName, long? lBattlePower)
    {
        GetLabel(m_trBackground, "TextList/TextItemName").Text = strName;
        m_trBackground.Get("TextList/BattlePower").Active = lBattlePower != null;
        GetLabel(m_trBackground, "TextList/BattlePower/TextCaption").Text = Text("A04_TXT_GEAR");
        GetLabel(m_trBackground, "TextList/BattlePower/TextValue").Text = lBattlePower?.ToString("#,##0") ?? "";
    }

    // The timer

    protected override void Update()
    {
        var bFighting = CsPanelToast.IsFighting;
        m_trBackground.Active = CsSceneMainUI.IsRoadInView && !bFighting;
        if (!(GoesOnByItself(m_csHeroObject) ? CsSceneMainUI.IsRoadBehindCards : m_trBackground.Active))
            return;
        if (!IsWorthIt(m_csHeroObject))
            Close(); // equipped, used or sold elsewhere
        else if (m_flLeft > 0)
        {
            ShowCount();
            ShowTime((int)MathF.Ceiling(m_flLeft));
        }
        // If a command is still waiting for its answer, ours would be ignored, so wait.
        else if (!Commands.WaitResponse)
            End();
        m_flLeft -= Time.Delta;
        if (!GoesOnByItself(m_csHeroObject))
            Fade();
    }

    void Fade()
    {
        if (Input.IsMouse && Input.Delta != default && m_trBackground.Rect.Contains(Input.Position))
            m_flLeft = Math.Max(m_flLeft, c_flFades);
        Node.Rect.Alpha = Math.Clamp(m_flLeft / c_flFades, 0, 1);
    }

    void Close()
    {
        if (m_trBackground.Active) // or a player who fights meanwhile would click there in vain
            App.Input.Cover(m_trBackground);
        Node.Destroy();
    }

    void ShowTime(int nSeconds)
    {
        if (m_nShown != nSeconds)
            GetLabel(m_trBackground, "ButtonUse/Text").Text = Text(m_strButtonKey, m_nShown = nSeconds);
    }

    void End()
    {
        if (GoesOnByItself(m_csHeroObject))
        {
            Use();
            return;
        }
        IsPassedOver = true;
        Close();
    }

    // The button

    void Use()
    {
        if (Commands.WaitResponse || !IsWorthIt(m_csHeroObject))
            return;
        switch (m_csHeroObject)
        {
            case CsHeroMainGear gear: Commands.SendMainGearEquip(gear.Id); break;
            case CsHeroSubGear gear: Commands.SendSubGearEquip(gear.SubGear.SubGearId); break;
            case CsHeroItem { Item: { } item }: OnClickQuickUse(item); break;
        }
        Close();
    }

    /// <summary>The bag may have been sorted since, so look up the item again.</summary>
    static void OnClickQuickUse(CsItem item)
    {
        if (MyHero.GetInventorySlotByItemId(item.ItemId) is { InventoryObjectItem: { } stack } slot)
            Commands.SendItemUse(
                slot.Index,
                item.UsingType == EnUsingType.Multiple ? Math.Min(stack.Count, ItemUse.LeftToday(item) ?? stack.Count) : 1
            );
    }
}
