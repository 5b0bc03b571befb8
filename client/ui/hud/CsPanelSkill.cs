using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// The hero's skill buttons. A tap only requests a skill; the game world confirms whether it is really used and when its cooldown starts.
/// Each kind of button has its own file.
/// </summary>
public partial class CsPanelSkill : HudPanel
{
    const string c_strButtonSkill = "ButtonSkill";
    const string c_strButtonCommonSkill = "ButtonCommonSkill";
    const string c_strSkillRoot = "GUI/Skills/skill_";

    // Only one chain skill at a time counts down to its next step.
    bool m_bIsUseChainSkillProgressRoutine;
    bool m_bStopUseChainSkillProgress;

    /// <summary>The hero has another form, so buttons that don't belong to it are set up hidden.</summary>
    bool m_bIsTransform;
    Node m_trPopup;
    Node? m_trSkillEffect;
    Button? m_buttonSkiil0;
    readonly Dictionary<Node, Routine> m_dicRest = [];

    /// <summary>The monster selected by the player.</summary>
    IMonsterObjectInfo? m_iMonsterObjectInfo;

    /// <summary>The hero may have skills that the game data lacks.</summary>
    static IEnumerable<CsHeroSkill> Skills => MyHero.HeroSkillList.Where(skill => skill.JobSkill != null);

    protected override object[] Sources =>
    [
        Hub, ToUI, ToIngame, CsMrvnSession.Instance, Dungeons, CsCartManager.Instance, MainQuests, CsSupplySupportQuestManager.Instance,
        CsGuildManager.Instance, CsContinentObjectManager.Instance, CsSecretLetterQuestManager.Instance, CsMysteryBoxQuestManager.Instance,
        CsDimensionRaidQuestManager.Instance, CsTrueHeroQuestManager.Instance, CsJobChangeManager.Instance, Offers,
    ];

    protected override void InitializeUI()
    {
        foreach (var skill in Skills)
        {
            var button = GetSlot(skill);
            DisplaySkill(skill);
            button.Get("ImageLock").Active = false;
            button.Get("ImageCoolTime").Active = true;
            Draw(button, 0, 0);
        }
        BindSkillButtons();
        InitializeCommonSkillUI();
        SetRankActiveSkill();
        m_buttonSkiil0 = Find<Button>(c_strButtonSkill + "0");
        m_trPopup = Scenes.GetNode("Canvas/Popup");
        m_trSkillEffect = Find<Node>("NPCTalkEffect");
        InitializeInteraction();
        InitializeCarts();
        CheckSkillOpen();
        RestOn();
    }

    protected override void OnFinalize()
    {
        base.OnFinalize();
        UpdateNormalAttackHighlight(false);
    }

    protected override void Update()
    {
        UpdateCartCoolTime();
        UpdateSkillClickWatchdog();
        WatchLak();
        StrikeOnByKey();
        UpdateNormalAttackHighlightPulse();
        Offers.Update();
    }

    // Cooldowns look up their button every frame, so build the names only once.
    static readonly string[] s_astrSlot = [.. Enumerable.Range(0, 10).Select(n => c_strButtonSkill + n)];
    static readonly string[] s_astrCommonSlot = [.. Enumerable.Range(0, 10).Select(n => c_strButtonCommonSkill + n)];

    Node GetSlot(CsHeroSkill skill) =>
        Get<Node>(skill.JobSkill!.SlotIndex is var n && n < s_astrSlot.Length ? s_astrSlot[n] : c_strButtonSkill + n);

    /// <summary>Not every common skill has a button.</summary>
    bool TryGetSlot(CsJobCommonSkill skill, out Node button) =>
        (button = Find<Node>(skill.SkillId is var n && n < s_astrCommonSlot.Length ? s_astrCommonSlot[n] : c_strButtonCommonSkill + n)!)
        != null;

    void BindSkillButtons()
    {
        foreach (var skill in Skills)
            if (skill.JobSkill!.SlotIndex == 0)
                BindNormalAttackButton(skill);
            else
                GetSlot(skill).Get<Button>().Clicked.Set(() => OnClickSkill(skill));
    }

    // Locks

    /// <summary>Skills unlock with the main quest. If the game data has no main quests, all are unlocked.</summary>
    static bool IsLocked(int nOpenRequiredMainQuestNo) =>
        MainQuests.MainQuest is { } quest && nOpenRequiredMainQuestNo >= quest.MainQuestNo;

    void CheckSkillOpen()
    {
        foreach (var skill in Skills)
            SetLocked(GetSlot(skill), IsLocked(skill.JobSkillMaster?.OpenRequiredMainQuestNo ?? 0));
        foreach (var skill in Data.JobCommonSkillList)
            if (TryGetSlot(skill, out var button))
                SetLocked(button, IsLocked(skill.OpenRequiredMainQuestNo));
        UpdateLak();
    }

    static void SetLocked(Node trButton, bool bLocked)
    {
        trButton.Get("ImageLock").Active = bLocked;
        trButton.Get("ImageCoolTime").Active = !bLocked;
        trButton.Get<Button>().Interactable = !bLocked;
    }

    [Hears("EventRetrieveGold", "EventRetrieveGoldAll", "EventRetrieveDia", "EventRetrieveDiaAll")]
    void OnRetrieved(bool bLevelUp)
    {
        if (bLevelUp)
            CheckSkillOpen();
    }

    [Hears("EventCompleted")]
    void OnEventMainQuestCompleted()
    {
        CheckSkillOpen();
        EndQuestButtons();
    }

    // New hero or new place

    void OnEventHeroLogin()
    {
        m_dicSkillClickState.Clear();
        BindSkillButtons();
        InitializeCommonSkillUI();
        SetRankActiveSkill(); // the hero may have got it just before the connection was lost
        RestoreSkillButtons();
        RestOn();
    }

    void OnEventSceneLoadComplete()
    {
        CheckCarts();
        ResetAllHeroSkill();
        StopManualAutoAttack();
        InitializeCommonSkillUI();
    }

    [Hears("EventHeroSkillReset")]
    void ResetAllHeroSkill()
    {
        foreach (var skill in Skills)
            (skill.ChainSkillSelectedIndex, skill.IsClicked) = (0, false);
    }

    // Drawing

    void DisplaySkill(CsHeroSkill skill)
    {
        UI.SetImage(GetSlot(skill).Get("ImageIcon"), $"{c_strSkillRoot}{skill.JobSkill!.JobId}_{skill.JobSkill.SkillId}");
        Tip.On(GetSlot(skill)).Text = skill.JobSkill.Name;
    }

    /// <summary>The cooldown overlay and the remaining seconds.</summary>
    static void Draw(Node trButton, float flFill, float flSeconds)
    {
        trButton.Get<Image>("ImageCoolTime").Fill = flFill;
        var label = GetLabel(trButton, "TextCoolTime");
        label.Text = flSeconds > 0 ? Seconds(flSeconds) : "";
    }

    // Built once, like the names.
    static readonly string[] s_astrSeconds = [.. Enumerable.Range(0, 100).Select(n => n.ToString("00"))];

    static string Seconds(float flSeconds) =>
        (int)MathF.Ceiling(flSeconds) is var n && n < s_astrSeconds.Length ? s_astrSeconds[n] : n.ToString();
}
