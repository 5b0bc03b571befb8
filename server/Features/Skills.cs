/*
 * Keeps a level per skill for each hero in Training and answers the requests that raise it, by one
 * level or as far as the hero's means reach. Both requests ask NextOf for the row of the current
 * level, which is null when no raise is allowed, and pass it to Raise, which takes the price and
 * stores the next level. LevelOf reads the level for the whole class. Prices come from
 * jobSkillLevelMasters, while StrengthOf and PowerOf look up combat values in jobSkillLevels,
 * which is keyed by the base job as well.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>The skills of a job: opened by the story, and raised with gold and training pages.</summary>
sealed class Skills : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        login.skills = Data.SkillsOf(hero.Sheet.JobId)
            .Select(skill => new PDHeroSkill { skillId = skill.skillId, level = LevelOf(hero, skill.skillId) })
            .ToArray();

    SkillLevelUpResponseBody SkillLevelUp(Hero hero, SkillLevelUpCommandBody command)
    {
        var level = NextOf(hero, command.skillId) ?? throw Refuse(101);
        var slots = Raise(hero, level);
        return new() { skillLevel = LevelOf(hero, command.skillId), changedInventorySlots = slots, gold = hero.Sheet.Gold };
    }

    /// <summary>Raises the skill by as many levels as the hero can pay for.</summary>
    SkillLevelUpTotallyResponseBody SkillLevelUpTotally(Hero hero, SkillLevelUpTotallyCommandBody command)
    {
        var slots = new List<PDInventorySlot>();
        var before = LevelOf(hero, command.skillId);
        // Raise changes the gold, the bag and the level, so both conditions are asked again for
        // each level. CanPay comes first so that running short ends the loop instead of refusing
        // the whole request.
        while (NextOf(hero, command.skillId) is { } level && CanPay(hero, level))
            slots.AddRange(Raise(hero, level));
        Require(LevelOf(hero, command.skillId) > before, Refusal.NotAllowed);
        return new()
        {
            skillLevel = LevelOf(hero, command.skillId),
            changedInventorySlots = The<Inventory>().Current(hero, slots.ToArray()),
            gold = hero.Sheet.Gold,
        };
    }

    /// <summary>
    /// A skill without an entry is at level 1, so Training holds only skills that have been raised.
    /// </summary>
    public int LevelOf(Hero hero, int skillId) => hero.Peek<Training>().Levels.GetValueOrDefault(skillId, 1);

    /// <summary>How much stronger the skill's hits are than at its first level, and what they add to the offense.</summary>
    public (float Factor, int Points) StrengthOf(Hero hero, int skillId)
    {
        var sheet = hero.Peek<HeroSheet>();
        var row = Data.One(
            Data.Rows.jobSkillLevels,
            row => (row.jobId, row.skillId, row.level),
            (Data.BaseJob(sheet.JobId), skillId, LevelOf(hero, skillId))
        );
        // The larger of the physical and magical shares counts. Shares are in ten-thousandths:
        // 12500 gives a factor of 1.25, and a missing row or a share of 0 gives 1.
        var share =
            row == null ? 0 : Math.Max(Data.AttrValue(row.physicalOffenseAmpAttrValueId), Data.AttrValue(row.magicalOffenseAmpAttrValueId));
        return (share > 0 ? share / 10_000f : 1, Data.AttrValue(row?.offensePointAttrValueId ?? 0));
    }

    /// <summary>The battle power of the skills that the story has opened.</summary>
    public long PowerOf(Hero hero)
    {
        var job = Data.BaseJob(hero.Peek<HeroSheet>().JobId);
        return Data.SkillsOf(job).Where(skill => IsOpen(hero, skill.skillId))
            .Sum(skill =>
                Data.One(
                    Data.Rows.jobSkillLevels,
                    row => (row.jobId, row.skillId, row.level),
                    (job, skill.skillId, LevelOf(hero, skill.skillId))
                )?.battlePower
                ?? 0
            );
    }

    PDInventorySlot[] Raise(Hero hero, WPDJobSkillLevelMaster level)
    {
        hero.Sheet.PayGold(level.nextLevelUpGold, 102);
        var slots = The<Inventory>().Take(hero, level.nextLevelUpItemId, level.nextLevelUpItemCount, 102);
        // The row passed in must be that of the current level, because the new level is derived
        // from it and not from the stored one.
        hero.State<Training>().Levels[level.skillId] = level.level + 1;
        return slots;
    }

    bool CanPay(Hero hero, WPDJobSkillLevelMaster level) =>
        hero.Sheet.Gold >= level.nextLevelUpGold && The<Inventory>().CountOf(hero, level.nextLevelUpItemId) >= level.nextLevelUpItemCount;

    /// <summary>The row of the skill's level, or null if it can't be raised now.</summary>
    WPDJobSkillLevelMaster? NextOf(Hero hero, int skillId)
    {
        var level = LevelOf(hero, skillId);
        var row = Data.One(Data.Rows.jobSkillLevelMasters, row => (row.skillId, row.level), (skillId, level));
        var next = Data.One(Data.Rows.jobSkillLevelMasters, row => (row.skillId, row.level), (skillId, level + 1));
        // The last level has a row but no successor, so it yields null. If the current row is
        // missing, the comparison with the hero's level is false and the result is null too.
        return IsOpen(hero, skillId) && next != null && hero.Sheet.Level >= row?.nextLevelUpRequiredHeroLevel ? row : null;
    }

    public bool IsOpen(Hero hero, int skillId) =>
        Data.SkillsOf(hero.Peek<HeroSheet>().JobId).Any(skill => skill.skillId == skillId)
        && The<MainQuests>()
            .HasCompleted(hero, Data.One(Data.Rows.jobSkillMasters, row => row.skillId, skillId)?.openRequiredMainQuestNo ?? 0);

    sealed class Training
    {
        public Dictionary<int, int> Levels = [];
    }
}
