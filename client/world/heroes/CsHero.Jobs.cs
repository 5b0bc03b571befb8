namespace Mrvn;

// What a hero's job adds: effects and sounds triggered by animation clips, and the size of the model.
public abstract partial class CsHero : IClipEvents
{
    /// <summary>Null if the hero's template specifies no job.</summary>
    protected virtual CsEffectHero? JobEffects => null;

    /// <summary>Whether the skill in use teleports the hero.</summary>
    protected bool IsBlink =>
        m_csSkillStatus.JobSkill is { CastingMoveTypeEnum: EnCastingMoveType.Fixed, CastingMoveValue1: 0, CastingMoveValue2: 0 };

    void StartJob()
    {
        if (JobEffects is not { } effects)
            return;
        Log.Info($"{GetType().Name}.Start()");
        effects.LoadSound(this);
        if (effects.Scale != 1)
            Node.LocalScale = new(effects.Scale);
    }

    bool IClipEvents.Hear(string method, int number) =>
        JobEffects is { } effects && effects.Hear(this, m_audioSource, m_audioSourceParent, method, number);
}
