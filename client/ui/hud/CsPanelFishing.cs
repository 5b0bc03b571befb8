namespace Mrvn;

/// <summary>
/// Fishing spots: lets the player choose a bait, and continue with it after an interruption. The next bait is used automatically while
/// there is some left and the daily limit allows. Players fishing alone are asked whether they want to find a party.
/// </summary>
public class CsPanelFishing : HudPanel
{
    Node m_trBaitItemList;
    Node m_trRecycle;
    Node m_trAutoCancel;
    Node m_trPopupFishingParty;
    Routine? m_question;

    /// <summary>Use the next bait automatically.</summary>
    bool m_bAutoItemUse = true;

    /// <summary>The server has been asked for the next bait automatically, not because the player has pressed it.</summary>
    bool m_bTakesNext;

    static CsFishingQuestManager Manager => CsFishingQuestManager.Instance;
    static CsGuildManager Guild => CsGuildManager.Instance;
    static bool IsInZone => Manager.FinshingBoxNo != 0;

    /// <summary>The player is leading the hero away or has sent him elsewhere, and can press the bait again.</summary>
    static bool IsLeaving => Data.JoystickDragging || CsMyPlayer.Is(hero => hero.IsStateKindOfMove());

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        (m_trBaitItemList, m_trRecycle, m_trAutoCancel) = (
            Get<Node>("BaitItemList"),
            Get<Node>("ButtonRecycle"),
            Get<Node>("ImageAutoCancel")
        );
        Bind(m_trRecycle.Get<Button>(), Manager.HeroFishingStart);
        GetLabel("ImageAutoCancel/TextAuto").Text = Text("A46_TXT_02004");
        Bind("ImageAutoCancel/ButtonAutoUseItem", "PUBLIC_BTN_NO", OnClickAutoItemUseCancel);
        foreach (var (i, nItemId) in CsFishingQuestManager.Baits.Index())
            Bind(BaitSlot(i).Get<Button>("ButtonItem"), () => FishingStart(nItemId));
        InitializePartyPopup();
    }

    Node BaitSlot(int nIndex) => m_trBaitItemList.Get($"BaitItem{nIndex}");

    // Display

    /// <summary>The hero may fish here: in his own nation, or on the guild island.</summary>
    static bool IsAllowed => IsInZone && MyHero.Level >= Data.GetItem(CsFishingQuestManager.Baits[0])?.RequiredMinHeroLevel
        && (CsGuildManager.IsOnIsland || MyHero.InitEntranceLocationParam == MyHero.Nation?.NationId);

    [Hears(
        "EventFishingZone",
        "EventFishingCanceled",
        "EventMailReceive",
        "EventMailReceiveAll",
        "EventBagChanged",
        "EventMyHeroLevelUp",
        "EventHeroLogin"
    )]
    void DisplayBaitItem()
    {
        var bIdle = IsAllowed && !Manager.Fishing;
        m_trRecycle.Active = bIdle && Manager.BaitItemId != 0;
        m_trBaitItemList.Active = bIdle && Manager.BaitItemId == 0;
        // This also covers interruptions.
        m_trAutoCancel.Active &= Manager.Fishing;
        m_trPopupFishingParty.Active &= IsInZone;
        foreach (var (i, nItemId) in CsFishingQuestManager.Baits.Index())
        {
            var nCount = MyHero.GetItemCount(nItemId);
            GetLabel(BaitSlot(i), "ButtonItem/Text").Text = nCount.ToString("#,##0");
            BaitSlot(i).Get("ButtonItem/ImageDim").Active = nCount == 0;
        }
    }

    // Using bait

    void FishingStart(int nItemId, bool bIsNext = false)
    {
        m_bTakesNext = bIsNext;
        if (Manager.BaitItemId != 0)
            Manager.HeroFishingStart();
        else if (Manager.FishingQuestDailyStartCount > Data.FishingQuest?.LimitCount)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A46_TXT_02002"));
        else if (MyHero.GetInventorySlotByItemId(nItemId) is { } slot)
            CsCommandEventManager.Instance.SendItemUse(slot.Index, 1);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A46_TXT_02003"));
    }

    /// <summary>
    /// Guild members are first asked whether they want to fish on the guild island. The next bait is used by itself, while the player may
    /// be busy.
    /// </summary>
    void OnEventFishingBaitUse()
    {
        (var bIsNext, m_bTakesNext) = (m_bTakesNext, false);
        if (bIsNext && IsInZone && IsLeaving)
            return;
        if (Guild.Guild == null || CsGuildManager.IsOnIsland || Data.GuildTerritory?.LocationId is null or 0)
            FishOrGo();
        else
            CsPanelModal.AskWhenFree(this, MakesSense, AskWhere);

        static bool MakesSense() =>
            Manager.BaitItemId != 0 && !Manager.Fishing && !CsGuildManager.IsOnIsland && !CsIngameData.Instance.MyHeroDead;
    }

    void AskWhere()
    {
        Ask("A67_TXT_00002", Guild.SendContinentExitForGuildTerritoryEnter, FishOrGo);
        CsPanelModal.EscapeOnlyCloses();
    }

    [Hears("EventAutoMoveFishingZone")]
    void FishOrGo()
    {
        if (IsInZone)
            Manager.HeroFishingStart();
        else if (CsGuildManager.IsOnIsland)
            AskToGo(EnAutoStateType.GuildFishing);
        else if (GoTo.CanSetOff())
            AskToGo(EnAutoStateType.Fishing);
    }

    /// <summary>The hero may already be on his way there.</summary>
    static void AskToGo(EnAutoStateType enWay)
    {
        Ask("A46_TXT_03003", () => Hub.OnEventAutoQuestStart(enWay, 0), null);
        CsPanelModal.AskOnlyWhile(() => !IsInZone);
    }

    static void Ask(string strKey, Action yes, Action? no) =>
        Hub.OnEventConfirm(Text(strKey), Text("PUBLIC_BTN_YES"), yes, Text("PUBLIC_BTN_NO"), no, true);

    /// <summary>The hero was led here with bait already in use, so start fishing as soon as he has stopped.</summary>
    void OnEventArrivalNpcDialog()
    {
        if (Manager.BaitItemId != 0 && IsInZone)
            Run(Begin());
    }

    static IEnumerator<Wait> Begin()
    {
        yield return Wait.Seconds(.2f);
        if (IsInZone && !Manager.Fishing && !IsLeaving)
            Manager.HeroFishingStart();
    }

    // Repeated casts

    static bool IsLastCast => Manager.CastingCount >= Data.FishingQuest?.CastingCount - 1;

    void OnEventFishingStart()
    {
        DisplayBaitItem();
        m_bAutoItemUse = true;
        m_trAutoCancel.Active = IsLastCast && IsNextBaitThere;
        m_trPopupFishingParty.Active = MyHero.Party == null && MenuButtons.IsOffered(EnMainMenu.Party, EnSubMenu.SurroundingParty)
            && Settings.GetInt(CsConfiguration.Instance.PlayerPrefsKeyFishingParty) != 1;
        Stop(m_question);
        if (!m_trPopupFishingParty.Active)
            return;
        m_trPopupFishingParty.Get<Toggle>("ToggleFishingParty").SetSilently(false); // last week's choice is no longer valid
        m_question = Run(ClosePartyPopupUnanswered());
    }

    IEnumerator<Wait> ClosePartyPopupUnanswered()
    {
        yield return Wait.Seconds(Data.FishingQuest!.PartyRecommendPopUpDisplayDuration);
        ClosePartyPopup();
    }

    static bool IsNextBaitThere => Manager.BestBait != 0 && Manager.IsBaitAllowed;

    void OnEventFishingCastingCompleted(bool bLevelUp, long lAcquiredExp, bool bBaitEnable)
    {
        if (bBaitEnable)
            m_trAutoCancel.Active = IsLastCast && IsNextBaitThere && m_bAutoItemUse;
        else if (IsNextBaitThere && m_bAutoItemUse)
        {
            m_trAutoCancel.Active = false;
            CsCommandEventManager.Instance.WhenFree(() => FishingStart(Manager.BestBait, bIsNext: true)); // nobody would press again
        }
        else
            DisplayBaitItem();
    }

    /// <summary>If the last catch arrives after the hero has left, it mustn't cost the next bait.</summary>
    void OnEventMyHeroFishingCanceled()
    {
        m_bAutoItemUse = false;
        DisplayBaitItem();
    }

    void OnClickAutoItemUseCancel() => m_trAutoCancel.Active = m_bAutoItemUse = false;

    // Fishing in a party

    void InitializePartyPopup()
    {
        m_trPopupFishingParty = Get<Node>("PopupFishingParty/ImageBackground");
        GetLabel(m_trPopupFishingParty, "TextMessage").Text = Text("A46_TXT_03001");
        GetLabel(m_trPopupFishingParty, "ToggleFishingParty/Text").Text = Text("A46_TXT_03002");
        m_trPopupFishingParty.Get<Toggle>("ToggleFishingParty").Changed.Set(OnValueChangedParty, _ => UI.PlayUISound(EnUISoundType.Toggle));
        Bind("PopupFishingParty/ImageBackground/Buttons/Button1", "PUBLIC_BTN_YES", OnClickPartyYes);
        Bind("PopupFishingParty/ImageBackground/Buttons/Button2", "PUBLIC_BTN_NO", ClosePartyPopup);
    }

    static void OnValueChangedParty(bool bOn)
    {
        Settings.Set(CsConfiguration.Instance.PlayerPrefsKeyFishingParty, bOn ? 1 : 0);
        Settings.Set(
            CsConfiguration.Instance.PlayerPrefsKeyFishingPartyDate,
            MyHero.CurrentDateTime.ToString(System.Globalization.CultureInfo.InvariantCulture)
        );
    }

    void OnClickPartyYes()
    {
        Hub.OnEventPopupOpen(EnMainMenu.Party, EnSubMenu.SurroundingParty, null);
        ClosePartyPopup();
    }

    [Hears("EventPartyCreate", "EventPartyInvitationAccept", "EventPartyApplicationAccepted")]
    void ClosePartyPopup() => m_trPopupFishingParty.Active = false;
}
