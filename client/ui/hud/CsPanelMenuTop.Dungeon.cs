namespace Mrvn;

// Inside dungeons: the timer, the exit, and the party search.
public partial class CsPanelMenuTop
{
    Button m_buttonExit;
    Label m_textTime;

    /// <summary>When the run ends, on the real-time clock; 0 if none has started.</summary>
    float m_flLimitTime;

    /// <summary>The run has been won or lost, and the result already offers the way out.</summary>
    bool m_bRunOver;

    void InitializeDungeon()
    {
        m_buttonExit = Get<Button>("ButtonList/ButtonExit");
        m_textTime = GetLabel("Timer/Text");
        Bind(m_buttonExit, OnClickDungeonExit);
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
        Get<Node>("Timer").Active = IsInDungeon;
        Get<Node>("ButtonMoneyBuff").Active = !m_bRunOver && CsDungeonKind.Now is { HasMoneyBuffs: true } && Data.MoneyBuffList.Count > 0;
        GetLabel("ButtonMoneyBuff/Text").Text = Dungeons.MoneyBuffEnd > Time.Real ? Times.Clock(Dungeons.MoneyBuffEnd - Time.Real) : "";
        Get<Node>("ButtonMatching").Active = CsDungeonKind.Searched != null && !IsInDungeon;
    }

    /// <summary>The button is only shown during a search.</summary>
    void OnEventDungeonMatchingChanged() => Redraw();

    /// <summary>Opens a dungeon's page. The requesting page may close meanwhile, so this panel waits for the new one.</summary>
    public bool OpenDungeon(CsDungeonKind kind)
    {
        if (!MenuButtons.OpenDungeons(kind.Tab))
            return false;
        if (kind.Card is { } nCard)
            WhenOpen<CsDungeonCartegory>(page => page.ShortCutDungeonInfo(nCard));
        return true;
    }

    /// <summary>Opens the bag and shows the details of an item, so that the player can use it.</summary>
    public void ShowInBag(CsInventorySlot slot)
    {
        Hub.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null);
        WhenOpen<CsInventory>(page => page.QuickOpenPopupItemInfo(slot));
    }

    // The timer

    void SetLimitTime(float flSeconds)
    {
        m_flLimitTime = flSeconds > 0 ? Time.Real + flSeconds : 0;
        Get<Node>("Timer").Rect.Alpha = m_flLimitTime > 0 ? 1 : 0; // before the first step it would be empty
        CsCountDown.Start(m_textTime, m_flLimitTime, seconds => Times.Clock(seconds));
    }

    static int LimitTime => CsDungeonKind.Of(UI.DungeonInNow)?.LimitTime() ?? 0;

    /// <summary>The first step or wave starts the timer; later ones leave it running.</summary>
    void OnEventDungeonStepStarted()
    {
        if (m_flLimitTime == 0)
            SetLimitTime(LimitTime);
    }

    void OnEventDungeonRunStarted() => SetLimitTime(LimitTime);

    /// <summary>Players who join late get the remaining time. A timer that is already running continues from floor to floor.</summary>
    void OnEventDungeonArrived()
    {
        m_bRunOver = false;
        if (m_flLimitTime == 0)
            ShowTimeLeft();
    }

    /// <summary>Each floor of the tower has its own time, which begins with its fight. The maze has one for all floors.</summary>
    void OnEventDungeonNextFloor()
    {
        if (CsDungeonKind.Now is not { IsOpenAllDay: true })
            SetLimitTime(0);
    }

    void ShowTimeLeft()
    {
        if (CsDungeonKind.Now?.TimeLeft is { } flLeft)
            SetLimitTime(flLeft);
    }

    /// <summary>In dungeons with a daily time limit, midnight resets the time for heroes inside.</summary>
    void OnEventDateChanged()
    {
        if (CsDungeonKind.Now is { IsOpenAllDay: true })
            ShowTimeLeft();
    }

    /// <summary>The dungeon's time stood still while the hero was disconnected.</summary>
    void OnEventHeroLogin()
    {
        if (CsDungeonKind.Waking is not { } kind)
            return;
        (UI.DungeonInNow, m_bRunOver) = (kind.Dungeon, false);
        ShowTimeLeft();
    }

    // The end of a run

    void OnEventDungeonSetOut() => m_bRunOver = false;

    void OnEventDungeonClear() => m_bRunOver = true;
    void OnEventMainQuestDungeonClear() => EndRun("A13_TXT_02003");
    void OnEventMainQuestDungeonFail() => EndRun("A13_TXT_02004");

    void EndRun(string strKey)
    {
        m_bRunOver = true;
        CsPanelModal.WithdrawQuestion(); // there is no need to ask about leaving any more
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
