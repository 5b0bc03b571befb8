using System.Globalization;

namespace Mrvn;

/// <summary>Whose skill effects are shown: nobody's, only those of the player's hero, or everyone's.</summary>
public enum EnOptionEffect { No, My, All }

public enum EnPlayerAutoMode { Manual, Auto }

/// <summary>Which other heroes are shown.</summary>
public enum EnUserViewFilter { Other, Enemy, All }

/// <summary>
/// Data shared within the running world that no scene object owns: the scene itself, the target, cameras, modes and options, the auto-play
/// state that is carried over to the next place, and preloaded models and sounds.
/// </summary>
[Properties]
public partial class CsIngameData
{
    static readonly string[] s_astrCommonUnloadPrefixes =
    [
        "Prefab/HeroWeapon", "Prefab/HeroArmor", "Prefab/HeroFace", "Prefab/HeroHair", "Prefab/Player", "Prefab/Cinema", "Prefab/Area",
        "Prefab/Shadow", "Prefab/Navigator", "Prefab/Portal", "Prefab/InteractionObject", "Prefab/CartObject",
        "Sound/Monster", "Sound/Hero", "Sound/Object", "Sound/Etc", "Sound/BGM",
    ];

    /// <summary>Models that the next place will probably need too.</summary>
    static readonly string[] s_astrFullUnloadPrefixes =
        ["Prefab/MonsterObject", "Prefab/NpcObject", "Prefab/MountObject", "Prefab/WingObject", "Prefab/ArteffectObject"];

    public static CsIngameData Instance => CsSingleton<CsIngameData>.GetInstance();

    [As("Scene")] CsScene? m_csScene;
    [As("IngameManagement")] IIngameManagement? m_itfIngameManagement;
    [As("TargetTransform")] Node? m_trTarget;
    [As(null)] float m_flHeroCenter;
    int m_nGraphic;
    bool m_bBGM;
    [As("EffectSound")] bool m_bEffactSound;
    int m_nEffect;
    int m_nCombatRange;
    bool m_bAutoSkill2;
    bool m_bAutoSkill3;
    bool m_bAutoSkill4;
    bool m_bAutoSkill5;
    bool m_bOtherHeroView = true;
    bool m_bMyHeroDead;
    bool m_bReturnScroll;
    bool m_bActiveScene;
    [As(null)] int m_nDirecting;
    [Lasts(EnUntil.Login)] int m_nAutoPlayKey;
    [Lasts(EnUntil.Login)] int m_nAutoPlaySub;
    [Lasts(EnUntil.Login)] int m_nAutoPlayNpcId;
    [Lasts(EnUntil.Login)] int m_nAutoPortalId;
    int m_nDungeonAreaNo;
    int m_nDungeonDifficulty;
    [As("TameMonster")] CsTameMonster? m_CsTameMonster;
    [As("InGameCamera")] CsInGameCamera? m_csInGameCamera;
    [As("InGameDungeonCamera")] CsInGameDungeonCamera? m_csInGameDungeonCamera;
    EnCameraMode m_enCameraMode = EnCameraMode.CameraAuto;
    [As("Fight")] CsFight m_csFight = CsFight.None;
    EnPlayerAutoMode m_enPlayerAutoMode = EnPlayerAutoMode.Auto;
    EnUserViewFilter m_enUserViewFilter = EnUserViewFilter.All;
    [As("ObjectSound")] Dictionary<string, Sound> m_dicObjectSound = [];
    [As("OtherPlayer")] Dictionary<string, Node> m_dicOtherPlayer = [];
    [As("Weapon")] Dictionary<string, Node> m_dicEquipWeapon = [];
    [As("Armor")] Dictionary<string, Node> m_dicEquipSkin = [];
    [As("Face")] Dictionary<string, Node> m_dicEquipFace = [];
    [As("Hair")] Dictionary<string, Node> m_dicEquipHair = [];

    public EnOptionEffect EffectEnum => (EnOptionEffect)m_nEffect;

    /// <summary>How the hero fights by himself.</summary>
    public EnBattleMode AutoBattleMode
    {
        get => m_csFight.Mode;
        set => m_csFight = value == m_csFight.Mode ? m_csFight : m_csFight.Switch(value);
    }

    /// <summary>The height of the hero's centre, which the camera looks at.</summary>
    public float HeroCenter
    {
        get => m_flHeroCenter;
        set
        {
            m_flHeroCenter = value;
            if (m_csInGameCamera != null)
                m_csInGameCamera.HeightPlayerCenter = value;
        }
    }

    /// <summary>
    /// True while a staged sequence is running; the hero then doesn't move on his own. Sequences may overlap, so every true is counted
    /// until its matching false.
    /// </summary>
    public bool Directing
    {
        get => m_nDirecting > 0;
        set => m_nDirecting = Math.Max(0, m_nDirecting + (value ? 1 : -1));
    }

    public void InitializePlayerAutoMode()
    {
        var nLevel = CsGameData.Instance.MyHeroInfo?.Level ?? 0;
        m_enPlayerAutoMode = nLevel >= CsGameConfig.Instance.RequirePlayerAutoModeLevel ? EnPlayerAutoMode.Auto : EnPlayerAutoMode.Manual;
    }

    public T? LoadAsset<T>(string? strPath) where T : class => string.IsNullOrEmpty(strPath) ? null : CsRes.Load<T>(strPath);

    public CsResRequest<T>? LoadAssetAsync<T>(string? strPath)
        where T : class => string.IsNullOrEmpty(strPath) ? null : CsRes.LoadRequest<T>(strPath);

    public T? LoadAssetNation<T>(string? strImageName) where T : class =>
        string.IsNullOrEmpty(strImageName) ? null : CsRes.Load<T>($"GUINation/{CsConfiguration.Instance.ServiceCode}/{strImageName}");

    /// <summary>Releases the scene and its assets before the next one. Options, modes and auto-play are kept.</summary>
    public static void ClearRuntimeAssets(bool bFullClear, string strReason)
    {
        var nBefore = CsRes.HandleCount;
        Instance.ForgetScene();
        CsEffectHero.ClearCommonSound();
        var prefixes = bFullClear ? s_astrCommonUnloadPrefixes.Concat(s_astrFullUnloadPrefixes) : s_astrCommonUnloadPrefixes;
        var nReleased = prefixes.Sum(CsRes.UnloadByPrefix);
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"[CsIngameData] ClearRuntimeAssets（{strReason}，full={bFullClear}）释放句柄 {nReleased} / {nBefore}"
            )
        );
    }

    void ForgetScene()
    {
        m_dicObjectSound.Clear();
        m_dicEquipWeapon.Clear();
        m_dicEquipSkin.Clear();
        m_dicEquipFace.Clear();
        m_dicEquipHair.Clear();
        (m_csScene, m_itfIngameManagement, m_trTarget) = (null, null, null);
        (m_csInGameCamera, m_csInGameDungeonCamera, m_CsTameMonster) = (null, null, null);
        m_nDirecting = 0; // staged sequences end with their scene
    }
}
