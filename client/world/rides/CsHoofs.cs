/*
 * Plays hoof beats in step with an animal's animations, whose events call the OnAnim methods, and
 * these hand a clip to Play. Created finds the sound source and gives it the subclass's volume,
 * and Started loads the clips. A subclass may also replace the running sound.
 */
namespace Mrvn;

/// <summary>Footstep sounds of an animal that carries or pulls someone, played by its animations.</summary>
public abstract class CsHoofs : Component
{
    Sound? m_aclWalk_Left;
    Sound? m_aclWalk_Right;
    Sound? m_aclRun;
    SoundSource? m_audioSource;

    protected abstract float Volume { get; }
    protected virtual Sound? RunSound => m_aclRun;

    protected override void Created()
    {
        m_audioSource = Find<SoundSource>();
        if (m_audioSource != null)
            m_audioSource.Volume = Volume;
    }

    protected override void Started()
    {
        m_aclWalk_Right = LoadSound("SFX_horse_foot_slow_01");
        m_aclWalk_Left = LoadSound("SFX_horse_foot_slow_02");
        m_aclRun = LoadSound("SFX_horse_foot_04");
    }

    protected static Sound? LoadSound(string strName) => CsIngameData.Instance.LoadAsset<Sound>("Sound/Etc/" + strName);

    public void OnAnimRightWalk() => Play(m_aclWalk_Right);
    public void OnAnimLeftWalk() => Play(m_aclWalk_Left);
    public void OnAnimRun() => Play(RunSound);

    /// <summary>
    /// The setting is read at each step, so switching effects off silences the next one. A missing
    /// source or clip also makes the step silent.
    /// </summary>
    void Play(Sound? sound)
    {
        if (CsIngameData.Instance.EffectSound && m_audioSource != null && sound != null)
            m_audioSource.PlayOnce(sound);
    }
}

/// <summary>The horse that pulls a cart.</summary>
public class CsCartSound : CsHoofs
{
    protected override float Volume => 0.2f;
}
