namespace Mrvn;

// Clips call these by name. Fields are locations of sounds.

public abstract class CsSoundRelay : Component
{
    protected void Play(string strSound)
    {
        if (strSound != "" && CsIngameData.Instance.EffectSound && Find<SoundSource>() is { } source)
            source.PlayOnce(CsIngameData.Instance.LoadAsset<Sound>(strSound));
    }
}

/// <summary>What an animal lets hear of itself.</summary>
public class MonsterSound : CsSoundRelay
{
    readonly string m_acIdleSound = "";
    readonly string m_acAttackSound = "";
    readonly string m_acSkillSound = "";

    public void IdleSound() => Play(m_acIdleSound);
    public void AttackSound() => Play(m_acAttackSound);
    public void SkillSound() => Play(m_acSkillSound);
}
