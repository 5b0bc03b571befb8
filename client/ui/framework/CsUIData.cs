namespace Mrvn;

/// <summary>
/// Helpers used by all views (fonts, texts, sounds, images, item slots) and the few values that several parts of the interface share.
/// </summary>
[Properties]
public partial class CsUIData
{
    public static CsUIData Instance => CsSingleton<CsUIData>.GetInstance();

    [As(null)] Vector2 m_vt2DeviceResolution;
    EnServerLanguage m_enLanguage = EnServerLanguage.Unknown;
    string m_strMaintenanceInfoUrl;
    [As(null)] string? m_fontResource;
    [As(null)] string? m_fontDamageResource;
    [As(null)] string? m_fontDungeonDamageResource;
    EnIntroShortCutType m_enIntroShortCutType = EnIntroShortCutType.Logo;

    // What the gear, skill, mount, mail and creature pages show.
    [Lasts(EnUntil.Login)] int m_nSubGearId;
    [Lasts(EnUntil.Login)] int m_nSkillId;
    [Lasts(EnUntil.Login)] Guid m_guidMainGearId;
    [Lasts(EnUntil.Login)] Guid m_guidMountGearId;
    [Lasts(EnUntil.Login)] int m_nSelectMountId;
    [Lasts(EnUntil.Login)] Guid m_guidMailId;
    [Lasts(EnUntil.Login)] Guid m_guidCreatureId;

    [As("ColorRed")] readonly Color m_colorRed = Color.Of(229, 115, 115);
    [As("ColorGreen")] readonly Color m_colorGreen = Color.Of(51, 153, 0);
    [As("ColorGray")] readonly Color m_colorGray = Color.Of(133, 141, 148);
    [As("ColorWhite")] readonly Color m_colorWhite = Color.Of(222, 222, 222);
    [As("ColorSkyblue")] readonly Color m_colorSkyblue = Color.Of(127, 213, 246);
    [As("ColorButtonOn")] readonly Color m_colorButtonOn = Color.Of(255, 255, 255);
    [As("ColorButtonOff")] readonly Color m_colorBtnOff = Color.Of(108, 113, 117);
    [As("ColorMellow")] readonly Color m_colorMellow = Color.Of(171, 130, 255);
    [As("ColorNormal")] readonly Color m_colorNormal = Color.Of(222, 222, 222);
    [As("ColorLuxury")] readonly Color m_colorLuxury = Color.Of(57, 142, 61);
    [As("ColorMagic")] readonly Color m_colorMagic = Color.Of(40, 121, 255);
    [As("ColorRare")] readonly Color m_colorRare = Color.Of(126, 87, 194);
    [As("ColorLegend")] readonly Color m_colorLegend = Color.Of(254, 148, 0);

    [Lasts(EnUntil.Login)] EnAutoStateType m_enAutoStateType = EnAutoStateType.None;

    // End times on the Time.Real clock; 0 when nothing is running.
    const int c_nHpPotionId = 101;
    [Lasts(EnUntil.OtherHero)] float m_flHpPotionRemainingCoolTime; // the server keeps track of it too
    const int c_nReturnScrollId = 201;
    [Lasts(EnUntil.OtherHero)] float m_flReturnScrollRemainingCoolTime;
    [Lasts(EnUntil.Login)] float m_flReturnScrollRemainingCastTime;
    [As("HpPotionCoolTime")] float m_flPotionCoolTime;
    float m_flReturnScrollCoolTime;
    [As("FirstLoading")] bool m_bIsFirstLoading = true;

    // Nobody may read another account's whispers.
    [Lasts(EnUntil.OtherAccount), As("ChattingMessageList")] readonly List<CsChattingMessage> m_listCsChattingMessage = [];
    [Lasts(EnUntil.OtherAccount)] readonly List<CsChattingMessage> m_listOneToOne = [];

    [As(null)] readonly Dictionary<EnUISoundType, Sound?> m_dicAudioClip = [];
    [As(null)] SoundSource? m_audioSourceUI;

    /// <summary>Screen size in pixels when the client started.</summary>
    public Vector2 DeviceResolution => m_vt2DeviceResolution;
    public int HpPotionId => c_nHpPotionId;
    public int ReturnScrollId => c_nReturnScrollId;

    /// <summary>The current dungeon, as the enum that the views use.</summary>
    public EnDungeon DungeonInNow
    {
        get => (EnDungeon)CsDungeonManager.Instance.DungeonPlay;
        set => CsDungeonManager.Instance.DungeonPlay = (EnDungeonPlay)value;
    }

    public void SetDeviceResolution() => m_vt2DeviceResolution = App.Current.Screen.Pixels;

    /// <summary>Whether the player's hero has unlocked a menu by level and main quest progress.</summary>
    public bool MenuOpen(int nMenuId) => CsGameData.Instance.GetMenu(nMenuId) is { } menu && MenuOpen(menu);
    public bool MenuOpen(CsMenu csMenu) => IsUnlocked(csMenu.RequiredHeroLevel, csMenu.RequiredMainQuestNo);

    public bool MenuContentOpen(int nMenuContentId) =>
        CsGameData.Instance.GetMenuContent(nMenuContentId) is { } content && MenuContentOpen(content);
    public bool MenuContentOpen(CsMenuContent csMenuContent) =>
        IsUnlocked(csMenuContent.RequiredHeroLevel, csMenuContent.RequiredMainQuestNo);

    // A quest is completed if the current main quest comes after it. If the game data has no main quests, everything is unlocked.
    static bool IsUnlocked(int nHeroLevel, int nMainQuestNo) =>
        CsGameData.Instance.MyHeroInfo!.Level >= nHeroLevel
        && (CsMainQuestManager.Instance.MainQuest is not { } quest || quest.MainQuestNo > nMainQuestNo);

    void OnClickItemInfo(CsItem csItem) => CsGameEventUIToUI.Instance.OnEventOpenPopupItemInfo(csItem);
}

/// <summary>Where the intro starts when its scene is loaded.</summary>
public enum EnIntroShortCutType { Logo = 1, LogOut, CharacterSelect }
