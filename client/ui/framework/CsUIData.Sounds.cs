/*
 * Loads the interface sounds into a dictionary keyed by sound type and plays them through one
 * shared source under a scene's root node. LoadUISound fills the dictionary and SetAudio makes the
 * source; PlayUISound needs both, and stays silent if either is missing or the effect sound
 * setting isn't 1. Tutorial voice-overs skip the dictionary and are loaded by path on each call,
 * but use the same source and setting.
 */
namespace Mrvn;

// Interface sounds. Their source belongs to a scene; after the scene ends there is no sound until SetAudio is called again.
public partial class CsUIData
{
    const string c_strSoundRoot = "Sound/UI/SFX_";

    // In the order of EnUISoundType.
    static readonly string[] s_astrSounds =
    [
        "ui_button_01", "ui_button_02", "ui_toggle_01", "ui_maingear_enchanting", "ui_maingear_reinforce_fail",
        "ui_maingear_reinforce_success", "ui_maingear_transition", "ui_skill_levelup", "ui_subgear_rune_epuip",
        "ui_subgear_rune_separation", "ui_subgear_soulstone_epuip", "ui_subgear_soulstone_separation", "ui_subgear_upgrade",
        "ui_powerup", "ui_powerdown", "Cha_LevelUp", "ui_powercounting", "ui_equip_weapon", "ui_equip_armor", "ui_equip_ring",
        "ui_acquisition_gold", "ui_acquisition_item", "ui_release_weapon", "ui_release_armor", "ui_release_ring", "ui_quest_complete",
    ];

    /// <summary>
    /// The enum value is the index into s_astrSounds, so a new type needs its name at the same
    /// position; 0 gives "Sound/UI/SFX_ui_button_01". Clearing first allows another call, because
    /// Add throws on a key that exists.
    /// </summary>
    public void LoadUISound()
    {
        m_dicAudioClip.Clear();
        foreach (var enType in Enum.GetValues<EnUISoundType>())
            m_dicAudioClip.Add(enType, LoadAsset<Sound>(c_strSoundRoot + s_astrSounds[(int)enType]));
    }

    /// <summary>Creates the source for interface sounds in the intro or game scene.</summary>
    public void SetAudio(bool bIntro)
    {
        var strRoot = bIntro ? "SceneIntro" : "SceneMainUI";
        var audio = new Node("UIAudio");
        m_audioSourceUI = audio.Add<SoundSource>();
        // The field already holds the new source, so a missing root is only logged.
        if (Scenes.FindNode(strRoot) is { } root)
            audio.Parent = root;
        else
            Log.Info($"SetAudio: there is no {strRoot}");
    }

    public void PlayUISound(EnUISoundType enUISoundType)
    {
        if (m_audioSourceUI != null && IsEffectSoundOn && m_dicAudioClip.GetValueOrDefault(enUISoundType) is { } sound)
            m_audioSourceUI.PlayOnce(sound);
    }

    static bool IsEffectSoundOn => CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.EffectSound) == 1;

    public void PlayButtonSound() => PlayUISound(EnUISoundType.Button);

    /// <summary>Plays the voice-over of a tutorial step and stops any other interface sound.</summary>
    public void PlayTutorialSound(EnTutorialType enTutorialType, int nContentId, int nStep = 1)
    {
        // Comes before the checks, so a step without a voice-over still silences the previous one.
        StopSound();
        if (
            m_audioSourceUI != null
            && TutorialClip(enTutorialType) is { } strKind
            && LoadAsset<Sound>($"Sound/Tutorial/{strKind}{nContentId}_{nStep}") is { } sound
            && IsEffectSoundOn
        )
            m_audioSourceUI.PlayOnce(sound);
    }

    /// <summary>
    /// The prefix of the clip's name, or null for types without a voice-over: OpenContents with
    /// content 3 and step 1 loads "Sound/Tutorial/mt3_1".
    /// </summary>
    static string? TutorialClip(EnTutorialType enTutorialType) => enTutorialType switch
    {
        EnTutorialType.OpenContents => "mt",
        EnTutorialType.FirstStart or EnTutorialType.Attainment or EnTutorialType.Cart or EnTutorialType.MainGearEnchant => "ct",
        _ => null,
    };

    public void StopSound()
    {
        if (m_audioSourceUI != null)
            m_audioSourceUI.Stop();
    }
}
