namespace Mrvn;

// What is chosen on a list and shown on the page beside it. Both read it here, so they always agree; who chooses writes the id and
// raises the event. Without a choice, or when the thing is gone, the first one counts from then on.
public partial class CsUIData
{
    public CsMail? ChosenMail => Choose(ref m_guidMailId, MyHero.GetMail, MyHero.MailList, mail => mail.Id);

    /// <summary>A worn piece, unless the player has chosen another one.</summary>
    public CsHeroMainGear? ChosenMainGear => Choose(ref m_guidMainGearId, MyHero.GetHeroMainGear, MyHero.HeroMainGearEquippedList.OfType<CsHeroMainGear>(), gear => gear.Id);

    /// <summary>A worn accessory; without a choice the first that can grow now.</summary>
    public CsHeroSubGear? ChosenSubGear => Choose(ref m_nSubGearId, nSubGearId => MyHero.GetHeroSubGear(nSubGearId) is { Equipped: true } gear ? gear : null,
        MyHero.EquippedSubGears.OrderByDescending(MyHero.CanGrow), gear => gear.SubGear.SubGearId);

    /// <summary>Without a choice the first that can be raised now.</summary>
    public CsHeroSkill? ChosenSkill => Choose(ref m_nSkillId, MyHero.GetHeroSkill, MyHero.HeroSkillList.OrderByDescending(skill => skill.IsLevelUp), skill => skill.JobSkill!.SkillId);

    /// <summary>Any mount there is. Without a choice the one that is ridden, else one that the hero has.</summary>
    public CsMount? ChosenMount => Choose(ref m_nSelectMountId, CsGameData.Instance.GetMount,
        CsGameData.Instance.MountList.OrderByDescending(mount => mount.MountId == MyHero.EquippedMountId).ThenBy(mount => MyHero.GetHeroMount(mount.MountId) == null), mount => mount.MountId);

    public CsHeroCreature? ChosenCreature => Choose(ref m_guidCreatureId, CsCreatureManager.Instance.GetHeroCreature, CsCreatureManager.Instance.HeroCreatureList, creature => creature.InstanceId);

    static T? Choose<TId, T>(ref TId? chosenId, Func<TId, T?> find, IEnumerable<T> things, Func<T, TId> idOf) where T : class
    {
        if (chosenId != null && find(chosenId) is { } chosen)
            return chosen;
        var first = things.FirstOrDefault();
        chosenId = first == null ? default : idOf(first);
        return first;
    }
}
