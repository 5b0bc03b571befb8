namespace Mrvn;

/// <summary>The hero's weapons and armour, beside the pages that work on one of them. Shows what he wears, or everything.</summary>
public class CsMainGearList : CsPopupSub
{
    Template m_goToggleMainGear;
    Toggle m_toggleShowAll;

    protected override void InitializeUI()
    {
        m_toggleShowAll = Get<Toggle>("Toggle");
        m_toggleShowAll.SetSilently(UI.ChosenMainGear is { } chosen && !IsWorn(chosen)); // another page has sent the player here with a piece that isn't worn
        m_toggleShowAll.Changed.Set(OnValueChangedDisplayAll, _ => UI.PlayUISound(EnUISoundType.Toggle));
        GetLabel("Toggle/Label").Text = Text("A06_TXT_00002");
        GetLabel("TextEmpty").Text = Text("A06_TXT_00007");
    }

    // The next time, the list starts with worn gear again.
    protected override void OnFinalize()
    {
        base.OnFinalize();
        UI.MainGearId = default;
    }

    static bool IsWorn(CsHeroMainGear gear) => MyHero.HeroMainGearEquippedList.Contains(gear);

    [Hears("EventMainGearSelected", "EventBagChanged")]
    protected override void Draw()
    {
        List<CsHeroMainGear> listGear = [.. MyHero.HeroMainGearEquippedList.OfType<CsHeroMainGear>()];
        if (m_toggleShowAll.On)
            listGear.AddRange(MyHero.HeroMainGearList.Where(gear => !IsWorn(gear)));
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goToggleMainGear, listGear, DrawGear, UI.ChosenMainGear, Choose);
        Get<Node>("TextEmpty").Active = listGear.Count == 0;
    }

    void DrawGear(Node entry, CsHeroMainGear gear)
    {
        UI.DisplayItemSlot(entry.Get("ItemSlot"), gear);
        GetLabel(entry, "TextParts").Text = gear.MainGear.MainGearType?.Name ?? "";
        GetLabel(entry, "TextName").Text = gear.MainGear.Name;
        GetLabel(entry, "TextEquipment").Text = IsWorn(gear) ? Text("A06_TXT_00001") : "";
        UI.UpdateEnchantLevelIcon(entry.Get("EnchantList"), gear.EnchantLevel);
        entry.Get("EnchantList").Active = Tab != EnSubMenu.MainGearRefine;
        entry.Get("ImageNotice").Active = IsWorn(gear) && MyHero.CheckNoticeMainGearEnchant(gear);
    }

    static void Choose(CsHeroMainGear gear) => Hub.OnEventMainGearSelected(UI.MainGearId = gear.Id);

    // Deselects a piece that is no longer listed. If nothing is worn, selects the first piece there is.
    void OnValueChangedDisplayAll(bool bAll)
    {
        if (!bAll && UI.ChosenMainGear is { } gear && !IsWorn(gear))
            UI.MainGearId = default;
        if (bAll && UI.ChosenMainGear == null)
            UI.MainGearId = MyHero.HeroMainGearList.FirstOrDefault()?.Id ?? default;
        Hub.OnEventMainGearSelected(UI.ChosenMainGear?.Id ?? default);
    }

    // Results of the work on the neighbouring pages

    void OnEventMainGearEnchant(bool bSuccess)
    {
        if (bSuccess)
            Tell("A06_TXT_02001", EnUISoundType.MaingearReinforceSuccess);
        else
            Tell("A06_TXT_02002", EnUISoundType.MaingearReinforceFail);
    }

    void OnEventMainGearRefine() => Tell("A07_TXT_02001", EnUISoundType.MaingearEnchanting);
    void OnEventMainGearRefinementApply() => Tell("A07_TXT_02003");
    void OnEventMainGearTransit() => Tell("A08_TXT_02001", EnUISoundType.MaingearTransition);

    static void Tell(string strKey, EnUISoundType? enSound = null)
    {
        Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));
        if (enSound is { } enPlayed)
            UI.PlayUISound(enPlayed);
    }
}
