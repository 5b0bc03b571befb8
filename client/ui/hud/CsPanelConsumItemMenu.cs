namespace Mrvn;

/// <summary>
/// The quick action bar: potion, quick menu, next target, battle mode and mount. At certain times also an active distortion, timed events,
/// and a shortcut to an open dungeon.
/// </summary>
public partial class CsPanelConsumItemMenu : HudPanel
{
    Node m_trButtonList;
    Button m_buttonAutoBattle;
    float m_flTime;
    float m_flTimePotion;
    EnBattleMode m_enBattleMode = EnBattleMode.None;

    protected override object[] Sources =>
    [
        Hub, ToUI, MainQuests, CsSupplySupportQuestManager.Instance, CsGuildManager.Instance, CsMainQuestDungeonManager.Instance, Dungeons,
        CsBountyHunterQuestManager.Instance, CsCartManager.Instance, CsBiographyManager.Instance, CsPresentManager.Instance,
    ];

    protected override void InitializeUI()
    {
        m_trButtonList = Get<Node>("ButtonList");
        Bind(m_trButtonList.Get<Button>("ButtonQuickMenu"), OpenPopupQuickMenu);
        Bind(m_trButtonList.Get<Button>("ButtonCahngeTarget"), ToIngame.OnEventTab);
        m_buttonAutoBattle = Get<Button>("ButtonBattle");
        Bind(m_buttonAutoBattle, OnClickChangedAutoBattle);
        SetAutoChanged(false);
        InitializePotion();
        InitializeRide();
        InitializeNotices();
    }

    protected override void Update()
    {
        UpdatePotion();
        if (Time.Now > m_flTime + 1)
        {
            UpdateNotices();
            m_flTime = Time.Now;
        }
        if (Time.Now > m_flTimePotion + 5)
        {
            UpdatePotionCount();
            m_flTimePotion = Time.Now;
        }
    }

    void OpenPopupQuickMenu() => Popup.Open<CsPopupQuickMenu>("GUI/MainUI/PopupQuickMenu", this);

    // Battle mode

    void OnClickChangedAutoBattle()
    {
        m_enBattleMode = m_enBattleMode == EnBattleMode.Manual ? EnBattleMode.None : m_enBattleMode + 1;
        if (m_enBattleMode == EnBattleMode.None)
            CsDungeonKind.StopAutoPlay(this); // between two waves the dungeon takes the hero over, and would go on fighting
        SetAutoChanged(true);
    }

    void SetAutoChanged(bool bEventCall)
    {
        var strKey = m_enBattleMode switch
        {
            EnBattleMode.None => "A04_BTN_00004",
            EnBattleMode.Auto => "A04_BTN_00003",
            EnBattleMode.Manual => "A04_BTN_00005",
            _ => null,
        };
        if (strKey != null)
            GetLabel("ButtonBattle/Text").Text = Text(strKey);
        if (!bEventCall)
            return;
        ToIngame.OnEventAutoBattleStart(m_enBattleMode);
        Hub.OnEventChangeAutoBattleMode(CsIngameData.Instance.AutoBattleMode); // a hero who has just fallen won't fight
    }

    void OnEventChangeAutoBattleMode(EnBattleMode enBattleMode)
    {
        m_enBattleMode = enBattleMode;
        SetAutoChanged(false);
    }

    void ChangeBattleMode(EnBattleMode enBattleMode)
    {
        m_enBattleMode = enBattleMode;
        SetAutoChanged(true);
    }

    void OnEventBountyHunterQuestComplete()
    {
        if (CsBountyHunterQuestManager.Instance.Auto)
            ChangeBattleMode(EnBattleMode.Auto);
    }

    void OnEventSceneLoadComplete()
    {
        UpdatePotionCount();
        ChangeBattleMode(EnBattleMode.None);
        ShowAutoBattleButton();
        CheckCarts();
    }

    void OnEventRuinsReclaimMonsterTransformationStart() => m_buttonAutoBattle.Node.Active = false;

    [Hears(
        "EventRuinsReclaimMonsterTransformationFinished", "EventRuinsReclaimMonsterTransformationCancelObjectInteractionFinished",
        "EventRuinsReclaimWaveCompleted", "EventRuinsReclaimAbandon", "EventRuinsReclaimBanished", "EventRuinsReclaimExit")]
    void ShowAutoBattleButton() => m_buttonAutoBattle.Node.Active = true;

    /// <summary>After a reconnect, the server says whether the hero is still mounted and how far he has come in the story.</summary>
    void OnEventHeroLogin()
    {
        DisplayRideToggleIsOn(MyHero.IsRiding);
        UpdateContentButtonOpen();
    }

    void OnEventCompleted()
    {
        UpdateContentButtonOpen();
        CheckCarts();
    }
}
