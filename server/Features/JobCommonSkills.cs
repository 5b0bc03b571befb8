/*
 * Handles a skill cast and its hit, which wear down a monster's mental strength, and the theft
 * that a dazed monster allows. JobCommonSkillCast leaves the skill in the hero's Hands, and
 * JobCommonSkillHit spends it there. The hit that brings the strength to zero marks the monster
 * with its hero, and GroggyMonsterItemStealStart accepts that hero alone. The theft then stays in
 * Hands as Victim and DoneAt until Steal finishes it, or until cancelling, death, distance or the
 * monster's defeat ends it early.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>The skills that all jobs share. One of them dazes monsters, and a dazed monster can be robbed.</summary>
sealed class JobCommonSkills : Rules
{
    /// <summary>Clients report their position only a few times a second, so it may differ by this much.</summary>
    const float Tolerance = 3;

    void JobCommonSkillCast(Hero hero, CEBJobCommonSkillCastEventBody cast)
    {
        // The cooldown is asked about last, so a cast that fails another check never gets as far
        // as Practice.
        if (
            !Battle.CanFight(hero, cast.placeInstanceId, cast.skillTargetPosition)
            || SkillOf(hero, cast.skillId) is not { } skill
            || !The<Battle>().IsHimself(hero)
            || !hero.Moment<Practice>().Allows(skill.skillId, skill.coolTime, Now)
        )
            return;
        hero.Moment<Hands>().Skill = skill;
        // The share is in ten-thousandths: a value1 of 500 heals a hero with 20,000 maximum HP by
        // 1,000. The product is computed as long because it can exceed an int before the division.
        if (Data.One(Data.Rows.abnormalStateLevels, row => row.abnormalStateId, skill.buffAbnormalStateId) is { value1: > 0 and var share })
            The<AbnormalStates>().Heal(hero, (int)((long)The<Growth>().MaxHpOf(hero) * share / 10_000));
        Tell(
            InView(hero),
            new SEBHeroJobCommonSkillCastEventBody
            {
                heroId = hero.Id,
                skillId = skill.skillId,
                skillTargetPosition = cast.skillTargetPosition,
            }
        );
    }

    /// <summary>Each cast hits once.</summary>
    void JobCommonSkillHit(Hero hero, CEBJobCommonSkillHitEventBody hit)
    {
        var hands = hero.Moment<Hands>();
        // A monster whose strength is already zero is turned away here, so a further hit can't
        // pass the daze to another hero.
        if (
            !Battle.CanFight(hero, hit.placeInstanceId)
            || hands.Skill is not { mentalStrengthDamage: > 0 and var damage } skill
            || skill.skillId != hit.skillId
            || hero.Place!.Monsters.GetValueOrDefault(hit.targetMonsterInstanceId) is not { MentalStrength: > 0 } monster
            || monster.Position.DistanceTo(hero.Position) > skill.castRange + Tolerance
        )
            return;
        // Cleared only after all checks, so a rejected hit doesn't use up the cast.
        hands.Skill = null;
        // A damage of 300 against a remaining strength of 120 takes 120, which keeps the strength
        // from going negative. The event reports both numbers.
        var lost = Math.Min(damage, monster.MentalStrength);
        monster.MentalStrength -= lost;
        if (monster.MentalStrength == 0)
            (monster.DazedBy, monster.DazedUntil) = (hero, Now.AddSeconds(Data.Config.monsterGroggyDuration));
        Tell(monster.Place.Around(monster), new SEBMonsterMentalHitEventBody
        {
            monsterInstanceId = monster.InstanceId,
            attackerId = hero.Id,
            tamerId = monster.DazedBy?.Id ?? default,
            skillId = skill.skillId,
            mentalStrength = monster.MentalStrength,
            damage = damage,
            mentalStrengthDamage = lost,
        });
    }

    void GroggyMonsterItemStealStart(Hero hero, GroggyMonsterItemStealStartCommandBody command)
    {
        var (hands, monster) = (hero.Moment<Hands>(), hero.Place?.Monsters.GetValueOrDefault(command.targetMonsterInstanceId));
        // An unknown monster, or a hero without a place, gives null here and is refused with 101
        // too, so the lines below can rely on a monster.
        Require(monster?.DazedBy == hero, 101);
        Require(Reaches(hero, monster!), 102);
        Require(hero.Sheet.Hp > 0 && hands.Victim == null, 103);
        // With a steal duration of 5 seconds the daze lasts 6. Steal looks only every quarter of a
        // second, so it may finish a little after DoneAt.
        var duration = TimeSpan.FromSeconds(Data.Config.monsterStealDuration);
        (hands.Victim, hands.DoneAt) = (monster, Now + duration);
        // The monster stays dazed while somebody is robbing it.
        monster!.DazedUntil = Now + duration + TimeSpan.FromSeconds(1);
        Tell(InView(hero), new SEBHeroGroggyMonsterItemStealStartEventBody { heroId = hero.Id });
    }

    void GroggyMonsterItemStealCancel(Hero hero)
    {
        if (hero.Moment<Hands>().Victim != null)
            LetGo(hero);
    }

    /// <summary>If the monster is killed, it can't be robbed any more.</summary>
    public override void Defeated(Monster monster, Hero by)
    {
        foreach (var thief in monster.Place.Heroes.Where(hero => hero.Moment<Hands>().Victim == monster))
        {
            LetGo(thief);
            Tell(thief, new SEBGroggyMonsterItemStealCancelEventBody());
        }
    }

    /// <summary>
    /// DoneAt keeps its old value, which does no harm: it counts only while Victim is set, and a
    /// new theft sets both.
    /// </summary>
    void LetGo(Hero hero)
    {
        hero.Moment<Hands>().Victim = null;
        Tell(InView(hero), new SEBHeroGroggyMonsterItemStealCancelEventBody { heroId = hero.Id });
    }

    [Every(0.25)]
    void Steal(Hero hero)
    {
        if (hero.Moment<Hands>() is not { Victim: { } monster } hands)
            return;
        // Comparing with true also ends the theft when the hero has no place at all.
        if (hero.Peek<HeroSheet>().Hp <= 0 || hero.Place?.Monsters.ContainsKey(monster.InstanceId) != true || !Reaches(hero, monster))
        {
            LetGo(hero);
            Tell(hero, new SEBGroggyMonsterItemStealCancelEventBody());
            return;
        }
        if (hands.DoneAt > Now)
            return;
        // Cleared before the loot is given, so the next run can't rob the same monster again. The
        // monster goes last, whether or not the theft succeeded, because Loot still reads its row.
        hands.Victim = null;
        Tell(hero, Loot(hero, monster));
        Tell(InView(hero), new SEBHeroGroggyMonsterItemStealFinishedEventBody { heroId = hero.Id });
        The<Monsters>().Remove(monster);
    }

    /// <summary>There is no loot if the theft fails.</summary>
    SEBGroggyMonsterItemStealFinishedEventBody Loot(Hero hero, Monster monster)
    {
        // The roll is 0 to 9,999, so a rate of 2,500 succeeds in a quarter of the thefts, and 0 in
        // none.
        if (Random.Next(10_000) >= monster.Row.stealSuccessRate || Data.ItemReward(monster.Row.stealItemRewardId) is not { } find)
            return new();
        return new()
        {
            booty = new() { id = find.itemId, count = find.itemCount, owned = find.itemOwned },
            changedInventorySlots = The<Mails>().Hand(hero, [find.itemRewardId]),
        };
    }

    static bool Reaches(Hero hero, Monster monster) => monster.Position.DistanceTo(hero.Position) <= monster.Row.stealRadius + Tolerance;

    WPDJobCommonSkill? SkillOf(Hero hero, int skillId) =>
        Data.One(Data.Rows.jobCommonSkills, row => row.skillId, skillId) is { } skill
        && The<MainQuests>().HasCompleted(hero, skill.openRequiredMainQuestNo)
            ? skill
            : null;

    sealed class Practice : SkillPractice;

    /// <summary>
    /// Skill is the cast still waiting for its hit, and a newer cast replaces it. Victim is null
    /// while no theft is going on.
    /// </summary>
    sealed class Hands
    {
        public WPDJobCommonSkill? Skill;
        public Monster? Victim;
        public DateTimeOffset DoneAt;
    }
}
