using SimpleDebugLog;

namespace Mrvn;

/// <summary>
/// A job's sounds and effects as tables. Each sound is a member of TSound. Its name also ends the sound's path and determines the event
/// that plays it: Skill02_Cast is played by OnAnimSkill02_CastSound.
/// </summary>
public abstract class CsEffectHero<TSound> : CsEffectHero where TSound : struct, Enum
{
    const string c_strEffectEvent = "OnAnimAttackSkillEffect";

    readonly string m_strSoundPrefix;
    readonly Dictionary<TSound, Sound?> m_dicSound = [];
    readonly Dictionary<string, TSound> m_dicSoundOfEvent = [];
    readonly Dictionary<string, CsSkillEffect[]> m_dicEffectOfEvent = [];
    EnLoadSound m_enLoadSound;

    protected CsEffectHero(string strSoundPrefix)
    {
        m_strSoundPrefix = strSoundPrefix;
        foreach (var en in Enum.GetValues<TSound>())
            if (EventOf(en.ToString()) is { } strEvent)
                m_dicSoundOfEvent[strEvent] = en;
        foreach (var en in Voices.Values)
            m_dicSoundOfEvent.Remove(EventOf(en.ToString())!);
        foreach (var (strSuffix, effects) in Effects)
            m_dicEffectOfEvent[c_strEffectEvent + strSuffix] = effects;
    }

    /// <summary>Keyed by the end of the event's name: 04_Cast is the cast of the third skill, which is the fourth attack.</summary>
    protected abstract Dictionary<string, CsSkillEffect[]> Effects { get; }

    /// <summary>Voices that accompany another sound and have no event of their own.</summary>
    protected virtual Dictionary<TSound, TSound> Voices { get; } = [];

    static string? EventOf(string strSound) => strSound switch
    {
        "HIT" => null,
        "Die01" => "OnAnimDeadSound",
        "Walk" => "OnAnimWalk",
        "Run_Left" => "OnAnimLeftRunSound",
        "Run_Right" => "OnAnimRightRunSound",
        "Skill02_hit" => "OnAnimSkill02_HitSound",
        "Skill03_1" => "OnAnimSkill03_01Sound",
        "Skill03_2" => "OnAnimSkill03_02Sound",
        _ => $"OnAnim{strSound}Sound",
    };

    public override bool Hear(CsHero cs, SoundSource? body, SoundSource? voice, string strEvent, int nNumber)
    {
        if (m_dicEffectOfEvent.TryGetValue(strEvent, out var effects))
            PlayEffectAttackSkill(cs, effects, nNumber);
        else if (m_dicSoundOfEvent.TryGetValue(strEvent, out var enSound))
            PlaySound(enSound, body, voice);
        else
            return base.Hear(cs, body, voice, strEvent, nNumber);
        return true;
    }

    static void PlayEffectAttackSkill(CsHero cs, CsSkillEffect[] effects, int nInnerOrderIndex)
    {
        if (!IsEffectable(cs.IsMyHero))
            return;
        foreach (var effect in effects)
            if (effect.Index is null || effect.Index == nInnerOrderIndex)
                effect.Play(cs);
    }

    void PlaySound(TSound enSound, SoundSource? body, SoundSource? voice)
    {
        PlaySoundOneShot(body, enSound);
        if (Voices.TryGetValue(enSound, out var enVoice))
            PlaySoundOneShot(voice, enVoice);
    }

    /// <summary>Plays nothing until the sound has been loaded.</summary>
    public void PlaySoundOneShot(SoundSource? audioSource, TSound en) => PlaySoundOneShot(audioSource, m_dicSound.GetValueOrDefault(en));

    public override void PlaySoundDamage(SoundSource? audioSource) => PlaySoundOneShot(audioSource, Enum.Parse<TSound>("HIT"));

    public override void LoadSound(CsHero cs)
    {
        var pool = CsEffectPoolManager.Instance;
        if (pool == null)
            return;
        LoadCommonSound(pool);
        var enWanted = cs.IsMyHero ? EnLoadSound.My : EnLoadSound.Other;
        if (m_enLoadSound >= enWanted)
            return;
        m_enLoadSound = enWanted;
        pool.Load(LoadAsyncSound(m_enLoadSound == EnLoadSound.My ? default : Enum.Parse<TSound>("Die01")));
    }

    // Loads all sounds from this member on. The last two are the ones also heard from other heroes.
    IEnumerator<Wait> LoadAsyncSound(TSound enFirst)
    {
        Log.Info("LoadAsyncSound");
        foreach (var en in Enum.GetValues<TSound>().Where(en => en.CompareTo(enFirst) >= 0 && !m_dicSound.ContainsKey(en)))
        {
            var request = CsIngameData.Instance.LoadAssetAsync<Sound>(m_strSoundPrefix + en)!;
            yield return Wait.For(request);
            if (request.asset == null)
                Log.Info("LoadAsyncSound 2");
            m_dicSound.TryAdd(en, request.asset);
        }
    }
}
