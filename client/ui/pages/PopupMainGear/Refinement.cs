namespace Mrvn;

/// <summary>
/// The current bonuses of a piece, each with a lock, and the cost of rerolling the others. The page and the window for three rolls each
/// have their own, with separate locks.
/// </summary>
sealed class Refinement
{
    const int c_nMostLocked = 3;

    readonly Node m_trArea;
    readonly Toggle[] m_aToggle;
    readonly int m_nTries;
    CsHeroMainGear? m_gear;

    static CsUIData UI => CsUIData.Instance;
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    public Refinement(Node trArea, int nTries, Action changed)
    {
        (m_trArea, m_nTries) = (trArea, nTries);
        m_aToggle = [.. trArea.Get("ToggleList").Children.Select(child => child.Get<Toggle>())];
        foreach (var toggle in m_aToggle)
            toggle.Changed.Set(_ => LimitLocks(), _ => changed(), _ => UI.PlayUISound(EnUISoundType.Toggle));
    }

    /// <summary>The locks are reset when another piece is shown.</summary>
    public void Draw(CsHeroMainGear gear)
    {
        if (m_gear != gear)
            foreach (var toggle in m_aToggle)
                toggle.SetSilently(false);
        m_gear = gear;
        LimitLocks();
        foreach (var (i, toggle) in m_aToggle.Index())
        {
            toggle.Node.Active = i < gear.OptionAttrList.Count;
            toggle.Node.Get("ImageLock").Active = !toggle.On;
        }
        GearBonus.Draw(m_trArea.Get("AttrList"), GearBonus.Of(gear));
        m_trArea.Get<Label>("TextBattlePower").Text = Text("A07_TXT_00002");
        m_trArea.Get<Label>("TextBattlePowerValue").Text = gear.OptionAttributesBattlePower.ToString("#,##0");
        m_trArea.Get<Label>("TextDayCount").Text = Text("A07_TXT_01001", Left, MyHero.VipLevel.MainGearRefinementMaxCount);
    }

    /// <summary>
    /// At least one bonus must stay unlocked, or there would be nothing to reroll. Checked on every click, as two may come before the next
    /// redraw.
    /// </summary>
    void LimitLocks()
    {
        var bMore = Locked < Math.Min(c_nMostLocked, m_gear == null ? 0 : m_gear.OptionAttrList.Count - 1);
        foreach (var toggle in m_aToggle)
            toggle.Interactable = toggle.On || bMore;
    }

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);

    int Locked => m_aToggle.Count(toggle => toggle.On);
    static int Left => MyHero.VipLevel.MainGearRefinementMaxCount - MyHero.MainGearRefineDailyCount;

    public Cost Salt => Cost.Of(CsGameData.Instance.GetItem(CsGameConfig.Instance.MainGearRefinementItemId)!, m_nTries);

    /// <summary>The cost of keeping the locked bonuses. Without locks, the price of a single one is shown.</summary>
    public Cost Protection => Cost.Of(CsGameData.Instance.GetMainGearRefinementRecipe(Math.Max(1, Locked))?.ProtectionItem, m_nTries);
    public bool IsProtected => Locked > 0;

    public bool IsReady => Left >= m_nTries && Salt.IsCovered && (!IsProtected || Protection.IsCovered);

    public void Send() => CsCommandEventManager.Instance.SendMainGearRefine(m_gear!.Id, m_nTries == 1,
        [.. m_gear.OptionAttrList.Where((_, i) => m_aToggle[i].On).Select(attr => attr.Index)]);
}
