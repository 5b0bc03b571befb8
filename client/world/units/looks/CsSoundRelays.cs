/*
 * Lets clips play sound effects through the component's SoundSource. Each public method hands its
 * own path to the shared Play, which decides whether anything is heard. Since clips look the
 * methods up by name, renaming one cuts off the clips that call it.
 */
namespace Mrvn;

// Called by name from clips. The fields contain the paths of sounds.

public abstract class CsSoundRelay : Component
{
    protected void Play(string strSound)
    {
        // Stays silent, without an error, if the path is empty, effects are switched off or there
        // is no source. The sound is loaded only after all three checks, so muted effects cost no
        // loading.
        if (strSound != "" && CsIngameData.Instance.EffectSound && Find<SoundSource>() is { } source)
            source.PlayOnce(CsIngameData.Instance.LoadAsset<Sound>(strSound));
    }
}

/// <summary>The sounds of an animal.</summary>
public class MonsterSound : CsSoundRelay
{
    readonly string m_acIdleSound = "";
    readonly string m_acAttackSound = "";
    readonly string m_acSkillSound = "";

    public void IdleSound() => Play(m_acIdleSound);
    public void AttackSound() => Play(m_acAttackSound);
    public void SkillSound() => Play(m_acSkillSound);
}

/// <summary>The sounds of a hero.</summary>
public class PlayerSound : CsSoundRelay
{
    readonly string m_acRunSound = "";
    readonly string m_acAttack01Sound = "";
    readonly string m_acAttack02Sound = "";
    readonly string m_acAttack03Sound = "";
    readonly string m_acISkill01Sound = "";
    readonly string m_acISkill02Sound = "";
    readonly string m_acISkill03Sound = "";
    readonly string m_acISkill04Sound = "";
    readonly string m_acISkill05Sound = "";

    public void RunSound() => Play(m_acRunSound);
    public void Attack01Sound() => Play(m_acAttack01Sound);
    public void Attack02Sound() => Play(m_acAttack02Sound);
    public void Attack03Sound() => Play(m_acAttack03Sound);
    public void Skill01Sound() => Play(m_acISkill01Sound);
    public void Skill02Sound() => Play(m_acISkill02Sound);
    public void Skill03Sound() => Play(m_acISkill03Sound);
    public void Skill04Sound() => Play(m_acISkill04Sound);
    public void Skill05Sound() => Play(m_acISkill05Sound);
}
