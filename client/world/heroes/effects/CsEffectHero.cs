namespace Mrvn;

/// <summary>
/// How tall the heroes of one job are, and what they let be seen and heard. The moments stand in the clips of the models, which name an event; here
/// stands what each event plays. One instance serves all heroes of its job.
/// </summary>
public abstract class CsEffectHero
{
    /// <summary>How much of the job's sounds has been asked for. Heroes of others need few.</summary>
    public enum EnLoadSound { None, Other, My }

    sealed class CommonSounds
    {
        public Sound? LevelUp, Interaction;
        public bool LoadStarted;
    }

    static CommonSounds Common => App.Single<CommonSounds>();

    public virtual float Scale => 1;

    /// <summary>The player's option says whose skills are seen: nobody's, those of the own hero, all.</summary>
    public static bool IsEffectable(bool bMyHero) =>
        CsIngameData.Instance.EffectEnum is var enEffect && (enEffect == EnOptionEffect.All || enEffect == EnOptionEffect.My && bMyHero);

    public static void PlaySoundOneShot(SoundSource? audioSource, Sound? ac)
    {
        if (audioSource != null && ac != null && CsIngameData.Instance.EffectSound)
            audioSource.PlayOnce(ac);
    }

    public static void PlaySoundLevelUp(SoundSource? audioSource) => PlaySoundOneShot(audioSource, Common.LevelUp);
    public static void PlaySoundInteraction(SoundSource? audioSource) => PlaySoundOneShot(audioSource, Common.Interaction);

    /// <summary>A blow of the own hero has landed.</summary>
    public abstract void PlaySoundDamage(SoundSource? audioSource);

    /// <summary>Asks for the sounds that a hero of the job needs.</summary>
    public abstract void LoadSound(CsHero cs);

    /// <summary>A clip has named an event. The voice comes from the hero's parent, so that it isn't cut with the body's sounds.</summary>
    public virtual bool Hear(CsHero cs, SoundSource? body, SoundSource? voice, string strEvent, int nNumber)
    {
        switch (strEvent)
        {
            case "OnAnimInteractionSound": PlaySoundInteraction(body); return true;
            case "OnAnimInteractionSoundEnd" when body != null: body.Stop(); return true;
            case "OnAnimInteractionSoundEnd" or "OnAnimDamageSound" or "OnAnimEventCameraJumpAction": return true;
            default: return false;
        }
    }

    protected static void LoadCommonSound(CsEffectPoolManager pool)
    {
        if (Common.LoadStarted)
            return;
        Common.LoadStarted = true;
        pool.Load(LoadAsyncCommonSound());
    }

    static IEnumerator<Wait> LoadAsyncCommonSound()
    {
        var levelUp = CsIngameData.Instance.LoadAssetAsync<Sound>("Sound/Etc/SFX_Cha_LevelUp")!;
        yield return Wait.For(levelUp);
        Common.LevelUp = levelUp.asset;
        var interaction = CsIngameData.Instance.LoadAssetAsync<Sound>("Sound/Etc/SFX_Cha_Interaction")!;
        yield return Wait.For(interaction);
        Common.Interaction = interaction.asset;
    }

    /// <summary>The next hero loads them again.</summary>
    public static void ClearCommonSound() => (Common.LevelUp, Common.Interaction, Common.LoadStarted) = (null, null, false);
}
