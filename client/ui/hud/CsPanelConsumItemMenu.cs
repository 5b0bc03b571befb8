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

    /// <summary>The mode that the button shows.</summary>
    EnBattleMode? m_enBattleMode;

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
        InitializePotion();
        InitializeRide();
        InitializeNotices();
    }

    protected override void Update()
    {
        UpdatePotion();
        DisplayBattleMode();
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
        var enNext = CsMyPlayer.FightMode == EnBattleMode.Manual ? EnBattleMode.None : CsMyPlayer.FightMode + 1;
        if (enNext == EnBattleMode.None)
            CsDungeonKind.StopAutoPlay(this); // between two waves the dungeon takes the hero over, and would go on fighting
        ChangeBattleMode(enNext);
    }

    static void ChangeBattleMode(EnBattleMode enBattleMode)
    {
        CsIngameData.Instance.Fight = CsIngameData.Instance.Fight.Switch(enBattleMode);
        ToIngame.OnEventAutoBattleStart(enBattleMode);
        Hub.OnEventChangeAutoBattleMode(CsIngameData.Instance.AutoBattleMode); // a hero who has just fallen won't fight
    }

    void DisplayBattleMode()
    {
        if (m_enBattleMode == CsMyPlayer.FightMode)
            return;
        m_enBattleMode = CsMyPlayer.FightMode;
        GetLabel("ButtonBattle/Text").Text = Text(m_enBattleMode switch
        {
            EnBattleMode.Auto => "A04_BTN_00003",
            EnBattleMode.Manual => "A04_BTN_00005",
            _ => "A04_BTN_00004",
        });
    }

    void OnEventBountyHunterQuestComplete()
    {
        if (CsBountyHunterQuestManager.Instance.Auto)
            Run(HuntOn());
    }

    /// <summary>The hero stays among the monsters and goes on. The quest, which is ending now, would still end its own hunt.</summary>
    static IEnumerator<Wait> HuntOn()
    {
        yield return Wait.Frame;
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
