/*
 * Lets guild members earn daily points at the altar in three ways. Donation, spell and defense all
 * pass Approach first and end in Raise, at once for gold and through a callback for the other two.
 * Raise adds the points to the hero's Care and the guild's Shrine, and the call that fills the
 * guild's count sets off Thank. From then on each member can fetch a gift for that day with
 * GuildAltarRewardReceive.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The guild's altar takes gold, a spell, or a fight against the beasts around it. When it has received enough for the day, every member
/// gets a reward.
/// </summary>
sealed class GuildAltar : Rules
{
    /// <summary>
    /// Refuses the command when the world has no altar data. Login and Describe don't use it, so
    /// they work without that row.
    /// </summary>
    WPDGuildAltar Altar => Data.Rows.guildAltar ?? throw Refuse(101);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var care = hero.Peek<Care>();
        (login.guildMoralPoint, login.guildAltarRewardReceivedDate) = (care.Spirit.On(Today), care.GiftDate);
        login.guildAltarDefenseMissionRemainingCoolTime = RestOf(care);
    }

    public override void Describe(Guild guild, PDGuild record) =>
        (record.moralPointDate, record.moralPoint) = (Today, guild.Peek<Shrine>().Spirit.On(Today));

    /// <summary>
    /// Ends a spell or fight still under way, so that it doesn't go on after the hero has left. The
    /// points and the gift date stay with the hero.
    /// </summary>
    public override void LeftGuild(Hero hero)
    {
        The<TimedWork>().BreakOff(this, hero);
        The<Quarries>().CallBack(this, hero);
    }

    GuildAltarDonateResponseBody GuildAltarDonate(Hero hero)
    {
        // Checked before the payment, so a hero who is turned away keeps the gold.
        Approach(hero);
        hero.Sheet.PayGold(Altar.donationGold, 104);
        var (own, all) = Raise(hero, Altar.donationRewardMoralPoint);
        return new() { date = Today, gold = hero.Sheet.Gold, guildMoralPoint = own, giMoralPoint = all };
    }

    void GuildAltarSpellInjectionMissionStart(Hero hero)
    {
        Approach(hero);
        // Nothing is earned yet: the points come in FinishSpell, when the whole duration has
        // passed. A spell that is broken off ends in BreakSpell and gives none.
        The<TimedWork>().Begin(this, hero, Altar.spellInjectionDuration, () => FinishSpell(hero), () => BreakSpell(hero));
        Tell(InView(hero), new SEBHeroGuildAltarSpellInjectionMissionStartedEventBody { heroId = hero.Id });
    }

    void GuildAltarSpellInjectionMissionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    void FinishSpell(Hero hero)
    {
        var (own, all) = Raise(hero, Altar.spellInjectionRewardMoralPoint);
        Tell(hero, new SEBGuildAltarSpellInjectionMissionCompletedEventBody { date = Today, guildMoralPoint = own, giMoralPoint = all });
        Tell(InView(hero), new SEBHeroGuildAltarSpellInjectionMissionCompletedEventBody { heroId = hero.Id });
    }

    void BreakSpell(Hero hero)
    {
        Tell(hero, new SEBGuildAltarSpellInjectionMissionCanceledEventBody());
        Tell(InView(hero), new SEBHeroGuildAltarSpellInjectionMissionCanceledEventBody { heroId = hero.Id });
    }

    /// <summary>The beast grows with the hero, so the fight is no easier at level 30 than at level 10.</summary>
    GuildAltarDefenseMissionStartResponseBody GuildAltarDefenseMissionStart(Hero hero)
    {
        Approach(hero);
        var care = hero.State<Care>();
        // One beast at a time, and none before the cooldown is over.
        Require(The<Quarries>().Of(this, hero) == null && RestOf(care) == 0, 104);
        // Without a row for the hero's level, the beast keeps a health factor of 1 and gets no
        // offense factor.
        var factors = Data.One(Data.Rows.guildAltarDefenseMonsterAttrFactors, row => row.heroLevel, hero.Sheet.Level);
        var at = new PDVector3(GuildQuestFacts.Lair.X, GuildQuestFacts.Lair.Y, GuildQuestFacts.Lair.Z);
        var beast = The<Quarries>()
            .Release(
                this,
                hero,
                Data.MonsterOf(Altar.defenseMonsterArrangeId),
                at,
                MonsterInstanceType.GuildAltarMonster,
            Altar.defenseLimitTime, won => EndDefense(hero, won), factors?.maxHpFactor ?? 1, factors?.offenseFactor);
        // The cooldown runs from the start of the fight, however it ends: with 600 seconds, a
        // fight begun at 12:00 allows the next at 12:10. It is set only after the release, so a
        // refusal before that costs nothing.
        care.BeastAgainAt = Now.AddSeconds(Altar.defenseCooltime);
        return new() { monsterInstanceId = beast.Monster.InstanceId, monsterPosition = at, remainingCoolTime = RestOf(care) };
    }

    void EndDefense(Hero hero, bool won)
    {
        // A lost fight gives no points, and the cooldown set at the start still applies.
        if (!won)
        {
            Tell(hero, new SEBGuildAltarDefenseMissionFailedEventBody());
            return;
        }
        var (own, all) = Raise(hero, Altar.defenseRewardMoralPoint);
        Tell(hero, new SEBGuildAltarDefenseMissionCompletedEventBody { date = Today, guildMoralPoint = own, giMoralPoint = all });
    }

    GuildAltarRewardReceiveResponseBody GuildAltarRewardReceive(Hero hero)
    {
        var (guild, care) = (The<Guilds>().GuildOf(hero) ?? throw Refuse(101), hero.State<Care>());
        Require(guild.Peek<Shrine>().Spirit.On(Today) >= Altar.dailyGuildMaxMoralPoint, 102);
        // The date is kept with the hero and not with the guild, so changing guilds doesn't bring
        // a second gift on the same day.
        Require(care.GiftDate != Today, 103);
        care.GiftDate = Today;
        var gift = Data.One(Data.Rows.guildLevels, row => row.level, The<Guilds>().LevelOf(guild))?.altarItemRewardId ?? 0;
        return new() { date = Today, changedInventorySlots = The<Mails>().Hand(hero, [gift]) };
    }

    /// <summary>
    /// The common conditions of all three ways: standing beside the altar's NPC, having room left
    /// in the hero's own daily points, and being alive.
    /// </summary>
    void Approach(Hero hero)
    {
        Require(The<Guilds>().IsBesideIslander(hero, Altar.guildTerritoryNpcId), 101);
        Require(hero.Peek<Care>().Spirit.On(Today) < Altar.dailyHeroMaxMoralPoint, 102);
        Require(hero.Sheet.Hp > 0, 103);
    }

    /// <summary>The hero's deeds count for itself and for the guild, each up to a daily maximum.</summary>
    (int Own, int All) Raise(Hero hero, int points)
    {
        // A spell or fight can end after its start was checked, so the guild is looked up again.
        // Without one, nobody gets points and both numbers are 0.
        if (The<Guilds>().GuildOf(hero) is not { } guild)
            return default;
        var (own, all) = (hero.State<Care>().Spirit, guild.State<Shrine>().Spirit);
        var (isOwnFull, isFull) = (Add(own, points, Altar.dailyHeroMaxMoralPoint), Add(all, points, Altar.dailyGuildMaxMoralPoint));
        // The hero is left out because it gets the new number in its own response or event.
        Tell(InGuild(hero).Where(other => other != hero), new SEBGuildMoralPointChangedEventBody { date = Today, moralPoint = all.Count });
        // True only for the call that reaches the maximum, so the deed counts once a day, and
        // Thank below likewise runs once a day for the guild.
        if (isOwnFull)
            Count(hero, Deed.GuildAltar);
        if (isFull)
            Thank(guild);
        return (own.Count, all.Count);
    }

    /// <summary>Returns true if this reached the maximum.</summary>
    bool Add(DailyCount count, int points, int most)
    {
        // With a maximum of 100, a count of 95 and 10 points, 5 are missing: 5 are added and the
        // result is true. The next call finds 0 missing, adds nothing and returns false. If the
        // data's maximum drops below the count, missing is negative, and the inner Max keeps Clamp
        // from throwing.
        var missing = most - count.On(Today);
        count.Add(Today, Math.Clamp(points, 0, Math.Max(0, missing)));
        return missing > 0 && missing <= points;
    }

    void Thank(Guild guild)
    {
        The<Guilds>().RewardAll(guild, GuildQuestFacts.AltarContribution, GuildQuestFacts.AltarFund, GuildQuestFacts.AltarBuildingPoints);
        // Experience goes only to the members who are present. The list is copied first, since a
        // level gained here sets off the other features.
        foreach (var hero in The<Guilds>().Present(guild).ToArray())
        {
            // Gain comes first and works from the level before it. The sheet and guild state are
            // read afterwards, so the event shows the new numbers.
            var (gained, sheet, state) = (
                The<Growth>().Gain(hero, GuildQuestFacts.Lesson(hero.Sheet.Level)),
                hero.Sheet,
                The<Guilds>().StateOf(hero)
            );
            Tell(hero, new SEBGuildAltarCompletedEventBody
            {
                acquiredExp = gained,
                level = sheet.Level,
                exp = sheet.Exp,
                maxHp = The<Growth>().MaxHpOf(hero),
                hp = sheet.Hp,
                contributionPoint = state.Contribution,
                totalContributionPoint = state.TotalContribution,
                giFund = state.Fund,
                giBuildingPoint = state.BuildingPoint,
            });
        }
    }

    /// <summary>
    /// A hero who has never fought has the default date, far in the past, which gives 0.
    /// </summary>
    float RestOf(Care care) => Math.Max(0, (float)(care.BeastAgainAt - Now).TotalSeconds);

    sealed class Shrine
    {
        public DailyCount Spirit = new();
    }

    sealed class Care
    {
        public DailyCount Spirit = new();
        public DateTime GiftDate;
        public DateTimeOffset BeastAgainAt;
    }
}
