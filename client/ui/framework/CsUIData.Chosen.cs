namespace Mrvn;

// What is selected in a list and shown on the page beside it. Both read the selection here, so they always agree; to select something,
// write its id and raise the event. If nothing is selected, or the selected thing is gone, the first one becomes the selection.
public partial class CsUIData
{
    public CsMail? ChosenMail => Choose(ref m_guidMailId, MyHero.GetMail, MyHero.MailList, mail => mail.Id);

    /// <summary>An equipped piece by default.</summary>
    public CsHeroMainGear? ChosenMainGear =>
        Choose(ref m_guidMainGearId, MyHero.GetHeroMainGear, MyHero.HeroMainGearEquippedList.OfType<CsHeroMainGear>(), gear => gear.Id);

    /// <summary>An equipped accessory. By default the first one that can be upgraded now.</summary>
    public CsHeroSubGear? ChosenSubGear =>
        Choose(
            ref m_nSubGearId,
            nSubGearId => MyHero.GetHeroSubGear(nSubGearId) is { Equipped: true } gear ? gear : null,
        MyHero.EquippedSubGears.OrderByDescending(MyHero.CanGrow), gear => gear.SubGear?.SubGearId ?? 0);

    /// <summary>By default the first skill that can be levelled up now.</summary>
    public CsHeroSkill? ChosenSkill =>
        Choose(ref m_nSkillId, MyHero.GetHeroSkill, MyHero.HeroSkillList.OrderByDescending(skill => skill.IsLevelUp), skill =>
            skill.JobSkill!.SkillId
        );

    /// <summary>Any mount, owned or not. By default the one being ridden, otherwise one that the hero owns.</summary>
    public CsMount? ChosenMount => Choose(ref m_nSelectMountId, CsGameData.Instance.GetMount,
        CsGameData
            .Instance.MountList.OrderByDescending(mount => mount.MountId == MyHero.EquippedMountId)
            .ThenBy(mount => MyHero.GetHeroMount(mount.MountId) == null),
        mount => mount.MountId
    );

    public CsHeroCreature? ChosenCreature =>
        Choose(ref m_guidCreatureId, CsCreatureManager.Instance.GetHeroCreature, CsCreatureManager.Instance.HeroCreatureList, creature =>
            creature.InstanceId
        );

    static T? Choose<TId, T>(ref TId? chosenId, Func<TId, T?> find, IEnumerable<T> things, Func<T, TId> idOf) where T : class
    {
        if (chosenId != null && find(chosenId) is { } chosen)
            return chosen;
        var first = things.FirstOrDefault();
        chosenId = first == null ? default : idOf(first);
        return first;
    }
}
