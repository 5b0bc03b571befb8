namespace Mrvn;

/// <summary>
/// Offers to equip or use what the hero has just received. The button counts a few seconds down, but not while a page, conversation or
/// result covers it. At the end gear for an empty slot is equipped, and anything else stays in the bag.
/// </summary>
public class CsPopupQuickUse : HudPanel
{
    CsHeroObject m_csHeroObject;
    float m_flLeft;
    int m_nShown;
    int m_nCount;
    Node m_trBackground;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override void InitializeUI()
    {
        m_trBackground = Get<Node>("ImageBackground");
        Bind(m_trBackground.Get<Button>("ButtonUse"), Use);
    }

    // What to offer

    /// <summary>Only things the hero still has and can use now, and gear only if it is better than what he wears.</summary>
    public static bool IsWorthIt(CsHeroObject csHeroObject) => csHeroObject switch
    {
        CsHeroMainGear { MainGear: { } gear } got => MyHero.GetHeroMainGear(got.Id) != null
            && UI.IsForMyHero(gear)
            && (WornInPlaceOf(got) is not { } worn || worn.BattlePower < got.BattlePower),
        CsHeroSubGear { SubGear: { } gear } => MyHero.GetHeroSubGear(gear.SubGearId) is { Equipped: false },
        CsHeroItem { Item: { UsingRecommendationEnabled: true } item } => MyHero.GetItemCount(item.ItemId) > 0
            && ItemUse.WhyNot(item) == null,
        _ => false,
    };

    static CsHeroMainGear? WornInPlaceOf(CsHeroMainGear gear) =>
        gear.MainGear.MainGearType is { } type ? MyHero.HeroMainGearEquippedList[type.EquippedIndex] : null;

    public void Offer(CsHeroObject csHeroObject)
    {
        Node.Rect.Meaning = m_csHeroObject = csHeroObject;
        m_flLeft = Config.ItemToastDisplayDuration;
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

    /// <summary>More of the same may come meanwhile.</summary>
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
        GetLabel(m_trBackground, "TextList/BattlePower/TextValue").Text = lBattlePower?.ToString("#,##0") ?? "";
    }

    // The timer

    protected override void Update()
    {
        m_trBackground.Active = CsSceneMainUI.IsRoadBehindCards;
        if (!m_trBackground.Active)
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
    }

    void Close()
    {
        App.Input.Cover(m_trBackground);
        Node.Destroy();
    }

    void ShowTime(int nSeconds)
    {
        if (m_nShown != nSeconds)
            GetLabel(m_trBackground, "ButtonUse/Text").Text =
                Text(m_csHeroObject is CsHeroItem ? "A04_BTN_00002" : "A04_BTN_00001", m_nShown = nSeconds);
    }

    void End()
    {
        if (m_csHeroObject is CsHeroSubGear || m_csHeroObject is CsHeroMainGear gear && WornInPlaceOf(gear) == null)
            Use();
        else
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
