namespace Mrvn;

/// <summary>
/// The size, sounds and effects of one job's heroes. The animation clips decide when to raise an event; this class decides what each event
/// plays. One instance serves all heroes of a job.
/// </summary>
public abstract class CsEffectHero
{
    /// <summary>Which of the job's sounds have been requested. Other players' heroes need only a few.</summary>
    public enum EnLoadSound { None, Other, My }

    sealed class CommonSounds
    {
        public Sound? LevelUp, Interaction;
        public bool LoadStarted;
    }

    static CommonSounds Common => App.Single<CommonSounds>();

    public virtual float Scale => 1;

    /// <summary>Depending on the player's options, skill effects are shown for nobody, for the player's hero, or for everyone.</summary>
    public static bool IsEffectable(bool bMyHero) =>
        CsIngameData.Instance.EffectEnum is var enEffect && (enEffect == EnOptionEffect.All || enEffect == EnOptionEffect.My && bMyHero);

    public static void PlaySoundOneShot(SoundSource? audioSource, Sound? ac)
    {
        if (audioSource != null && ac != null && CsIngameData.Instance.EffectSound)
            audioSource.PlayOnce(ac);
    }

    public static void PlaySoundLevelUp(SoundSource? audioSource) => PlaySoundOneShot(audioSource, Common.LevelUp);
    public static void PlaySoundInteraction(SoundSource? audioSource) => PlaySoundOneShot(audioSource, Common.Interaction);

    /// <summary>Called when a hit by the player's hero lands.</summary>
    public abstract void PlaySoundDamage(SoundSource? audioSource);

    /// <summary>Requests the sounds that this hero needs.</summary>
    public abstract void LoadSound(CsHero cs);

    /// <summary>
    /// Handles an event raised by a clip. The voice is played by the hero's parent, so that it isn't cut off with the body's sounds.
    /// </summary>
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
