namespace Mrvn;

// In a dungeon: its clock, the way out, and the search for companions.
public partial class CsPanelMenuTop
{
    Button m_buttonExit;
    Label m_textTime;

    /// <summary>When the run ends on the real-time clock; 0 when none has begun.</summary>
    float m_flLimitTime;

    /// <summary>The run is won or lost, and the way home is on the screen already.</summary>
    bool m_bRunOver;

    void InitializeDungeon()
    {
        m_buttonExit = Get<Button>("ButtonList/ButtonExit");
        m_textTime = GetLabel("Timer/Text");
        Bind(m_buttonExit, OnClickDungeonExit);
        Bind(Get<Button>("ButtonList/ButtonInventory"), () => MenuButtons.Press(EnMenuId.Inventory));
        Bind(Get<Button>("ButtonMatching"), Hub.OnEventOpenPopupMatching);
        Bind(Get<Button>("ButtonMoneyBuff"), () => Popup.Open<CsPopupDungeonBuff>("GUI/PopupDungeon/PopupDungeonBuff", this));
        OnEventHeroLogin();
    }

    void DrawDungeon()
    {
        if (!IsInDungeon && m_flLimitTime != 0)
            SetLimitTime(0);
        m_bRunOver &= IsInDungeon;
        m_buttonExit.Interactable = !m_bRunOver;
        Get<Node>("ButtonList/ButtonInventory").Active = MenuButtons.IsOpen(EnMenuId.Inventory);
        Get<Node>("Timer").Active = IsInDungeon;
        Get<Node>("ButtonMoneyBuff").Active = !m_bRunOver && CsDungeonKind.Now is { HasMoneyBuffs: true } && Data.MoneyBuffList.Count > 0;
        GetLabel("ButtonMoneyBuff/Text").Text = Dungeons.MoneyBuffEnd > Time.Real ? Times.Clock(Dungeons.MoneyBuffEnd - Time.Real) : "";
        Get<Node>("ButtonMatching").Active = CsDungeonKind.Searched != null && !IsInDungeon;
    }

    /// <summary>The button of the search comes and goes with it.</summary>
    void OnEventDungeonMatchingChanged() => Redraw();

    /// <summary>Shows a dungeon's page in the browser. The bar stays while the page that asked for it closes.</summary>
    public bool OpenDungeon(CsDungeonKind kind)
    {
        if (!MenuButtons.OpenDungeons(kind.Tab))
            return false;
        if (kind.Card is { } nCard)
            WhenOpen<CsDungeonCartegory>(page => page.ShortCutDungeonInfo(nCard));
        return true;
    }

    /// <summary>Opens the bag and tells about a thing in it, so that the player can use it.</summary>
    public void ShowInBag(CsInventorySlot slot)
    {
        Hub.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null);
        WhenOpen<CsInventory>(page => page.QuickOpenPopupItemInfo(slot));
    }

    // The clock

    void SetLimitTime(float flSeconds)
    {
        m_flLimitTime = flSeconds > 0 ? Time.Real + flSeconds : 0;
        Get<Node>("Timer").Rect.Alpha = m_flLimitTime > 0 ? 1 : 0;      // its board would be empty before the first step
        CsCountDown.Start(m_textTime, m_flLimitTime, seconds => Times.Clock(seconds));
    }

    static int LimitTime => CsDungeonKind.Of(UI.DungeonInNow)?.LimitTime() ?? 0;

    /// <summary>The first step or wave starts the clock, the later ones leave it alone.</summary>
    void OnEventDungeonStepStarted()
    {
        if (m_flLimitTime == 0)
            SetLimitTime(LimitTime);
    }

    void OnEventDungeonRunStarted() => SetLimitTime(LimitTime);

    /// <summary>Who comes after the start has what is left. A clock that runs already goes on, from floor to floor.</summary>
    void OnEventDungeonArrived()
    {
        m_bRunOver = false;
        if (m_flLimitTime == 0)
            ShowTimeLeft();
    }

    void ShowTimeLeft()
    {
        if (CsDungeonKind.Now?.TimeLeft is { } flLeft)
            SetLimitTime(flLeft);
    }

    /// <summary>Where each day has a time, midnight gives it anew to whoever is inside.</summary>
    void OnEventDateChanged()
    {
        if (CsDungeonKind.Now is { IsOpenAllDay: true })
            ShowTimeLeft();
    }

    /// <summary>The server counts no time while the hero is away.</summary>
    void OnEventHeroLogin()
    {
        if (CsDungeonKind.Waking is not { } kind)
            return;
        (UI.DungeonInNow, m_bRunOver) = (kind.Dungeon, false);
        ShowTimeLeft();
    }

    // The end

    void OnEventDungeonSetOut() => m_bRunOver = false;

    void OnEventDungeonClear() => m_bRunOver = true;
    void OnEventMainQuestDungeonClear() => EndRun("A13_TXT_02003");
    void OnEventMainQuestDungeonFail() => EndRun("A13_TXT_02004");

    void EndRun(string strKey)
    {
        m_bRunOver = true;
        Hub.OnEventCommonModalClose();      // nobody needs to be asked any more whether to leave
        Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));
    }

    static void OnClickDungeonExit()
    {
        if (CsDungeonKind.Of(UI.DungeonInNow) is not { } kind)
            return;
        if (kind.IsOpenAllDay)
            kind.Leave();
        else
            Hub.OnEventConfirm(Text("A13_TXT_03003"), Text("PUBLIC_BTN_YES"), kind.Leave, Text("PUBLIC_BTN_NO"), null, true);
    }
}
