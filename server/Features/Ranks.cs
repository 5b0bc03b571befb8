/*
 * Keeps each hero's merit, rank and rank skills. GainMerit adds merit up to the daily limit;
 * Enlist gives the first rank through the story, and RankAcquire the following ones for
 * accumulated merit. Both end in Raise, which stores the rank and announces it. The skills a hero
 * has are not stored but derived from the rank by ActiveOf and PassiveOf, while Honours holds
 * their levels, the chosen skill, its cooldown and the last reward. Strengthen turns rank and
 * passive skills into attributes, so changes to either have to be followed by new maximum health
 * for the client.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Merit for the nation, the ranks that it opens, and the skills that come with them.</summary>
sealed class Ranks : Rules
{
    /// <summary>
    /// A rank skill may come this many seconds before its cooldown is over: the network may have delivered the previous cast more slowly.
    /// </summary>
    const double MostEarly = 1;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Gives the first rank to a hero who already meets the condition but has none. This has to
        // come before the skill lists below, which depend on the rank.
        if (Enlist(hero))
            (login.rankNo, login.maxHP) = (hero.Sheet.RankNo, The<Growth>().MaxHpOf(hero));
        var honours = hero.State<Honours>();
        (login.dailyExploitPoint, login.rankRewardReceivedDate, login.rankRewardReceivedRankNo) = (
            honours.Merit.On(Today),
            honours.RewardDate,
            honours.RewardRank
        );
        login.rankActiveSkills = ActiveOf(hero)
            .Select(skill => new PDHeroRankActiveSkill { skillId = skill.skillId, level = honours.LevelOf(skill.skillId) })
            .ToArray();
        login.rankPassiveSkills = PassiveOf(hero)
            .Select(skill => new PDHeroRankPassiveSkill { skillId = skill.skillId, level = honours.PassiveLevelOf(skill.skillId) })
            .ToArray();
        (login.selectedRankActiveSkillId, login.rankActiveSkillRemainingCoolTime) = (
            honours.Selected,
            (float)Math.Max(0, (honours.ReadyAt - Now).TotalSeconds)
        );
    }

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        var honours = hero.Peek<Honours>();
        // Only the rows of the current rank count; those of lower ranks are not added up, so each
        // rank's rows must hold its full bonus.
        foreach (var row in Data.Many(Data.Rows.rankAttrs, row => row.rankNo, hero.Peek<HeroSheet>().RankNo))
            attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
        foreach (var skill in PassiveOf(hero))
            foreach (
                var row in Data.Many(
                    Data.Rows.rankPassiveSkillAttrLevels,
                    row => (row.skillId, row.level),
                    (skill.skillId, honours.PassiveLevelOf(skill.skillId))
                )
            )
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    public int MeritTodayOf(Hero hero) => hero.Peek<Honours>().Merit.On(Today);

    /// <summary>How much more merit the hero can earn today.</summary>
    public int MeritLeftOf(Hero hero) => Math.Max(0, VipOf(hero).dailyMaxExploitPoint - MeritTodayOf(hero));

    /// <summary>Gives merit within the daily limit, and returns how much it was.</summary>
    public int GainMerit(Hero hero, int merit)
    {
        // With 95 of 100 points earned today, a reward of 10 gives 5. At the limit it gives 0, and
        // the deed below isn't counted.
        var gained = Math.Min(merit, MeritLeftOf(hero));
        hero.State<Honours>().Merit.Add(Today, gained);
        // This total decides promotions, whereas the daily count only serves the limit and the
        // display.
        hero.Sheet.ExploitPoint += gained;
        if (gained > 0)
            Count(hero, Deed.Merit, gained);
        return gained;
    }

    /// <summary>Gives the first rank to a hero who has come far enough in the story. Returns whether that happened now.</summary>
    bool Enlist(Hero hero)
    {
        // The pattern also fails if the rank table is missing or empty. The first row in table
        // order is taken as the first rank.
        if (
            hero.Peek<HeroSheet>().RankNo > 0
            || Data.Rows.ranks is not [var first, ..]
            || !The<MainQuests>().HasCompleted(hero, Data.Config.rankOpenRequiredMainQuestNo)
        )
            return false;
        Raise(hero, first);
        return true;
    }

    public override void StoryWentOn(Hero hero) => Enlist(hero);

    void Raise(Hero hero, WPDRank rank)
    {
        // The rank must be set before ActiveOf is asked, or the skills that it opens would not be
        // found.
        hero.Sheet.RankNo = rank.rankNo;
        // A hero without a chosen skill gets the first one available, so that it can be cast
        // without selecting it. A choice made earlier is kept.
        if (hero.Peek<Honours>().Selected == 0 && ActiveOf(hero).FirstOrDefault() is { } skill)
            hero.State<Honours>().Selected = skill.skillId;
        Tell(InView(hero), new SEBHeroRankAcquiredEventBody { heroId = hero.Id, rankNo = rank.rankNo });
    }

    RankAcquireResponseBody RankAcquire(Hero hero, RankAcquireCommandBody command)
    {
        var (sheet, rank) = (hero.Sheet, Data.One(Data.Rows.ranks, row => row.rankNo, command.targetRankNo));
        // Ranks can't be skipped: from rank 3 only rank 4 can be acquired. The merit is a
        // threshold and isn't spent.
        Require(rank != null && rank.rankNo == sheet.RankNo + 1 && sheet.ExploitPoint >= rank.requiredExploitPoint, 101);
        Raise(hero, rank);
        return new() { maxHP = The<Growth>().Refresh(hero).MaxHp };
    }

    /// <summary>Once a day, and once more after a promotion.</summary>
    RankRewardReceiveResponseBody RankRewardReceive(Hero hero)
    {
        var (sheet, honours) = (hero.Sheet, hero.State<Honours>());
        var rank = Data.One(Data.Rows.ranks, row => row.rankNo, sheet.RankNo);
        // A claim is refused only if both day and rank match the last one. Whoever claims at rank
        // 2 and then rises to 3 can claim again today, but after that not before tomorrow or the
        // next promotion. A hero whose rank has no row gets nothing.
        Require(rank != null && (honours.RewardDate != Today || honours.RewardRank != sheet.RankNo), 101);
        var slots = The<Mails>()
            .Hand(hero, Data.Many(Data.Rows.rankRewards, row => row.rankNo, rank.rankNo).Select(row => row.itemRewardId));
        sheet.Gold += Data.GoldReward(rank.goldRewardId);
        (honours.RewardDate, honours.RewardRank) = (Today, sheet.RankNo);
        return new() { date = Today, gold = sheet.Gold, maxGold = sheet.MaxGold, changedInventorySlots = slots };
    }

    void RankActiveSkillSelect(Hero hero, RankActiveSkillSelectCommandBody command)
    {
        // All active skills share one cooldown, so the choice can't change while it runs. Unlike
        // casting, selecting has no tolerance of a second.
        Require(ActiveOf(hero).Any(skill => skill.skillId == command.targetSkillId) && hero.Peek<Honours>().ReadyAt <= Now, 101);
        hero.State<Honours>().Selected = command.targetSkillId;
    }

    /// <summary>The chosen skill restores health, or helps for a while. Its cooldown continues while the hero is offline.</summary>
    void RankActiveSkillCast(Hero hero, CEBRankActiveSkillCastEventBody cast)
    {
        var skill = ActiveOf(hero).FirstOrDefault(skill => skill.skillId == cast.skillId);
        // A cast that doesn't qualify is dropped without an answer. Besides belonging to the
        // hero's rank, the skill must be the chosen one, and its cooldown may have at most
        // MostEarly seconds left.
        if (
            skill == null
            || !The<Battle>().IsHimself(hero)
            || !Battle.CanFight(hero, cast.placeInstanceId, cast.skillTargetPosition)
            || hero.Peek<Honours>() is not { Selected: var chosen, ReadyAt: var readyAt }
            || chosen != skill.skillId
            || readyAt > Now.AddSeconds(MostEarly)
        )
            return;
        var honours = hero.State<Honours>();
        // An early cast starts the next cooldown from the moment the last one would have ended, so
        // the tolerance can't add up. With 30 seconds of cooldown, a cast 0.6 seconds early makes
        // the skill ready in 30.6 seconds.
        honours.ReadyAt = (readyAt > Now ? readyAt : Now).AddSeconds(skill.coolTime);
        Tell(
            InView(hero),
            new SEBHeroRankActiveSkillCastEventBody
            {
                heroId = hero.Id,
                skillId = skill.skillId,
                skillTargetPosition = cast.skillTargetPosition,
            }
        );
        Help(hero, skill.abnormalStateId, honours.LevelOf(skill.skillId));
    }

    /// <summary>An effect that doesn't last restores health. Health and shields are in hundredths of a percent of the hero's own.</summary>
    void Help(Hero hero, int stateId, int level)
    {
        var effect = Data.One(Data.Rows.abnormalStateRankSkillLevels, row => (row.abnormalStateId, row.skillLevel), (stateId, level));
        // Maximum health of 50,000 and a value of 2,000 make 10,000. The multiplication is done in
        // long because 300,000 times 10,000 would already exceed an int. Without a row for this
        // level the amount is 0.
        var amount = (int)((long)The<Growth>().MaxHpOf(hero) * (effect?.value1 ?? 0) / 10_000);
        // A missing row also ends in the else branch, where it heals 0. Of the lasting effects,
        // only the shield is given an amount.
        if (effect?.duration > 0)
            The<AbnormalStates>().Give(hero, stateId, level, effect.duration, stateId == AbnormalStates.Shield ? amount : 0);
        else
            The<AbnormalStates>().Heal(hero, amount);
    }

    RankActiveSkillLevelUpResponseBody RankActiveSkillLevelUp(Hero hero, RankActiveSkillLevelUpCommandBody command)
    {
        var (honours, level) = (hero.State<Honours>(), hero.Peek<Honours>().LevelOf(command.targetSkillId));
        // The row of the current level holds the price of the next one. At the highest level there
        // is a price row but no row for level + 1, which the check below refuses.
        var price = Data.One(Data.Rows.rankActiveSkillLevels, row => (row.skillId, row.level), (command.targetSkillId, level));
        Require(
            price != null
                && ActiveOf(hero).Any(skill => skill.skillId == price.skillId)
                && Data.One(Data.Rows.rankActiveSkillLevels, row => (row.skillId, row.level), (price.skillId, level + 1)) != null,
            101
        );
        hero.Sheet.PayGold(price.nextLevelUpRequiredGold, 102);
        honours.ActiveLevels[price.skillId] = level + 1;
        // No new maximum health is needed here, because levels of active skills don't enter
        // Strengthen.
        return new()
        {
            changedInventorySlots = The<Inventory>().Take(hero, price.nextLevelUpRequiredItemId, price.nextLevelUpRequiredItemCount, 103),
            gold = hero.Sheet.Gold,
        };
    }

    RankPassiveSkillLevelUpResponseBody RankPassiveSkillLevelUp(Hero hero, RankPassiveSkillLevelUpCommandBody command)
    {
        var (honours, sheet, level) = (hero.State<Honours>(), hero.Sheet, hero.Peek<Honours>().PassiveLevelOf(command.targetSkillId));
        var price = Data.One(Data.Rows.rankPassiveSkillLevels, row => (row.skillId, row.level), (command.targetSkillId, level));
        // The same rules as for active skills: the rank must have opened the skill, and a next
        // level must exist.
        Require(
            price != null
                && PassiveOf(hero).Any(skill => skill.skillId == price.skillId)
                && Data.One(Data.Rows.rankPassiveSkillLevels, row => (row.skillId, row.level), (price.skillId, level + 1)) != null,
            101
        );
        sheet.PayGold(price.nextLevelUpRequiredGold, 102);
        Require(sheet.SpiritStone >= price.nextLevelUpRequiredSpiritStone, 103);
        sheet.SpiritStone -= price.nextLevelUpRequiredSpiritStone;
        honours.PassiveLevels[price.skillId] = level + 1;
        // Passive skills add attributes by level, so maximum health is worked out again and sent
        // along.
        return new() { maxHP = The<Growth>().Refresh(hero).MaxHp, gold = sheet.Gold, spiritStone = sheet.SpiritStone };
    }

    /// <summary>
    /// Evaluated when enumerated, with the rank the hero has then. A missing table gives no skills.
    /// </summary>
    IEnumerable<WPDRankActiveSkill> ActiveOf(Hero hero) =>
        (Data.Rows.rankActiveSkills ?? []).Where(skill => skill.requiredRankNo <= hero.Peek<HeroSheet>().RankNo);
    IEnumerable<WPDRankPassiveSkill> PassiveOf(Hero hero) =>
        (Data.Rows.rankPassiveSkills ?? []).Where(skill => skill.requiredRankNo <= hero.Peek<HeroSheet>().RankNo);

    internal sealed class Honours
    {
        public DailyCount Merit = new();
        public DateTime RewardDate;
        /// <summary>
        /// One moment for all active skills, not one for each.
        /// </summary>
        public DateTimeOffset ReadyAt;
        /// <summary>
        /// The rank at which the last reward was claimed, and the id of the chosen active skill,
        /// where 0 means none.
        /// </summary>
        public int RewardRank, Selected;
        /// <summary>
        /// Levels by skill id. Only skills that have been raised have an entry.
        /// </summary>
        public Dictionary<int, int> ActiveLevels = [], PassiveLevels = [];

        /// <summary>
        /// A skill that was never raised is at level 1, so its first upgrade looks up the price for
        /// level 1 and stores 2.
        /// </summary>
        public int LevelOf(int skillId) => ActiveLevels.GetValueOrDefault(skillId, 1);
        public int PassiveLevelOf(int skillId) => PassiveLevels.GetValueOrDefault(skillId, 1);
    }
}
