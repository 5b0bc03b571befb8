/*
 * Counts what heroes and champions do in a running war and pays the heroes for it afterwards.
 * Enlist puts heroes on the war's list of soldiers and resets their counters, so it has to run
 * before a deed is counted. The fight hooks then raise the counters in each hero's Veteran state,
 * while streaks and the champions' victories are kept in the War. RankingOf merges heroes and
 * champions into one table, Reward pays by result, rank, luck and personal deeds, and
 * NationWarResult reads the stored numbers back for the client.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The deeds of the fighters in a war, and their rewards.</summary>
sealed partial class NationWars
{
    /// <summary>
    /// The first four are matched against the type of an objective row, PaidInMerit against its
    /// rewardType.
    /// </summary>
    const int Win = 1, Lose = 2, Kills = 3, Revivals = 4, PaidInMerit = 1;

    /// <summary>This many victories in a row are announced.</summary>
    const int LongStreak = 15;
    /// <summary>
    /// Fighters ranked below this are left out of the result message, except for the hero who asks.
    /// </summary>
    const int MostShown = 100;
    /// <summary>
    /// LuckyRate is rolled once per hero in Reward, ChampionFallsRate once for each victory of a
    /// champion.
    /// </summary>
    const double LuckyRate = .2, ChampionFallsRate = .02;

    /// <summary>
    /// Every hero of the two nations in the place of the war takes part, however it got there. If the running rule fails, only the list of
    /// soldiers remembers, so it doesn't decide whose count begins.
    /// </summary>
    void Enlist(War war)
    {
        foreach (var hero in war.Place.Heroes.Where(hero => war.Has(hero.Peek<HeroSheet>().NationId) && IsOldEnough(hero)))
        {
            war.Soldiers.Add(hero.Id);
            // Counters are reset only if the hero's stored war is a different one, so repeated
            // calls, or leaving and coming back, keep what was counted.
            if (hero.Peek<Veteran>().War != war.Id)
                hero.State<Veteran>().Begin(war.Id);
        }
    }

    void TellDeeds(Hero hero, HeroLoginResponseBody login)
    {
        var veteran = hero.Peek<Veteran>();
        (
            login.accNationWarWinCount,
            login.accNationWarKillCount,
            login.accNationWarCommanderKillCount,
            login.accNationWarImmediateRevivalCount
        ) = AllDeedsOf(hero);
        // The flag is sent either way, but the counts follow only if the nation's last war is the
        // one the hero fought in. Otherwise they would belong to an older war.
        if (login.nationWarJoined = LastOf(hero.Peek<HeroSheet>().NationId) is { IsCutShort: false } last && last.Id == veteran.War)
            (login.nationWarKillCount, login.nationWarAssistCount, login.nationWarDeadCount, login.nationWarImmediateRevivalCount) = (
                veteran.Kills,
                veteran.Assists,
                veteran.Deaths,
                veteran.Revivals
            );
    }

    /// <summary>The hero's deeds in all wars together.</summary>
    public (int Wins, int Victories, int Commanders, int Revivals) AllDeedsOf(Hero hero)
    {
        var veteran = hero.Peek<Veteran>();
        return (veteran.AllWins, veteran.AllKills, veteran.AllCommanders, veteran.AllRevivals);
    }

    // Fights

    War? WarAt(Place? place) => place == null ? null : _wars.Find(war => war.Place == place);

    /// <summary>Whether the hero is where its nation is at war.</summary>
    public bool IsAtWar(Hero hero) => WarAt(hero.Place)?.Has(hero.Peek<HeroSheet>().NationId) == true;

    /// <summary>
    /// Enmity holds only in the place of a war and between its two nations. Elsewhere this rule
    /// doesn't make the same two heroes foes.
    /// </summary>
    public override bool AreFoes(Hero hero, Hero other)
    {
        var nation = hero.Peek<HeroSheet>().NationId;
        return WarAt(hero.Place) is { } war && war.Has(nation) && war.FoeOf(nation) == other.Peek<HeroSheet>().NationId;
    }

    /// <summary>The last blow counts as a victory, any other one as an assist.</summary>
    public override void Killed(Hero hero, Monster monster)
    {
        // Other monsters that happen to be in the place of the war earn nothing.
        if (WarAt(monster.Place) is not { } war || !war.Bodies.ContainsKey(monster))
            return;
        // A hero who has just arrived must be enlisted first, or a later Begin would wipe out the
        // deed counted here.
        Enlist(war);
        if (monster.Slayer == hero)
            Triumph(war, hero);
        else
            Assist(hero);
    }

    public override void Defeated(Monster monster, Hero by)
    {
        if (WarAt(monster.Place) is not { } war)
            return;
        // A fallen monster leaves the squad in any case; only the holder of a post has further
        // consequences.
        war.Squad.Remove(monster);
        if (war.Posts.Find(post => post.Holder == monster) is not { } post)
            return;
        // The commander counts only for the hero passed in as the one who defeated it, and only in
        // the total over all wars.
        if (post.Type == WarPost.Commander)
            Tell(by, new SEBAccNationWarCommanderKillCountUpdatedEventBody { count = ++by.State<Veteran>().AllCommanders });
        Fall(war, post);
    }

    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        if (WarAt(place) is not { } war || Game.People.Hero(heroId) is not { } fallen)
            return;
        Enlist(war); // whoever has arrived within this second would start counting anew afterwards
        // Enlist passes over some heroes, for example those not old enough. Their deaths are not
        // counted, and nobody gets a victory for them.
        if (!war.Soldiers.Contains(heroId))
            return;
        // The streak and the death count are settled before the killer is looked at, because they
        // apply to deaths caused by monsters too.
        war.Streaks.Remove(heroId);
        Tell(fallen, new SEBNationWarDeadCountUpdatedEventBody { deadCount = ++fallen.State<Veteran>().Deaths });
        if (
            by is not PDHeroAttacker attacker
            || Game.People.Hero(attacker.heroId) is not { } victor
            || !war.Soldiers.Contains(victor.Id)
        )
            return;
        Triumph(war, victor);
        // Party members get an assist only if they are in the same place and enlisted. The victor
        // is left out, having just received the victory.
        foreach (var comrade in InParty(victor).Where(one => one != victor && one.Place == place && war.Soldiers.Contains(one.Id)))
            Assist(comrade);
        // Only the fall of a hero who holds an office is announced; office 0 means none.
        if (The<Nations>().OfficeOf(fallen) is > 0 and var office)
            TellFall(
                war,
                (victor.Id, attacker.name, attacker.nationId),
                (fallen.Id, fallen.Peek<HeroSheet>().Name!, fallen.Peek<HeroSheet>().NationId),
                office
            );
    }

    void Triumph(War war, Hero hero)
    {
        var veteran = hero.State<Veteran>();
        // One victory raises both the count for this war and the total, and the message carries
        // both new values.
        Tell(hero, new SEBNationWarKillCountUpdatedEventBody { killCount = ++veteran.Kills, accKillCount = ++veteran.AllKills });
        Praise(war, hero.Id, hero.Peek<HeroSheet>().Name!, hero.Peek<HeroSheet>().NationId);
    }

    /// <summary>
    /// Assists are counted per war only; there is no total to raise.
    /// </summary>
    void Assist(Hero hero) => Tell(hero, new SEBNationWarAssistCountUpdatedEventBody { assistCount = ++hero.State<Veteran>().Assists });

    /// <summary>A hero has revived on the spot.</summary>
    public void RevivedAtOnce(Hero hero)
    {
        if (WarAt(hero.Place) is not { } war || !war.Soldiers.Contains(hero.Id))
            return;
        var veteran = hero.State<Veteran>();
        Tell(
            hero,
            new SEBNationWarImmediateRevivalCountUpdatedEventBody
            {
                immediateRevivalCount = ++veteran.Revivals,
                accImmediateRevivalCount = ++veteran.AllRevivals,
            }
        );
    }

    void Praise(War war, Guid id, string name, int nationId)
    {
        // A fighter without an entry starts from 0. Announcements come at 15, 30, 45 and so on,
        // not at each victory after the fifteenth.
        var streak = war.Streaks[id] = war.Streaks.GetValueOrDefault(id) + 1;
        if (streak % LongStreak == 0)
            Tell(
                Concerned(war),
                new SEBNationWarMultiKillEventBody
                {
                    heroId = id,
                    heroName = name,
                    nationId = nationId,
                    killCount = streak,
                }
            );
    }

    void TellFall(War war, (Guid Id, string Name, int Nation) victor, (Guid Id, string Name, int Nation) fallen, int office) =>
        Tell(
            Concerned(war),
            new SEBNationWarNoblesseKillEventBody
            {
                killerId = victor.Id,
                killerName = victor.Name,
                killerNationId = victor.Nation,
                deadHeroId = fallen.Id,
                deadHeroName = fallen.Name,
                deadNationId = fallen.Nation,
                deadNoblesseId = office,
            });

    /// <summary>In a war of twenty minutes a champion wins ten to thirty fights, some of them against another champion.</summary>
    void FightForChampions(War war)
    {
        // The chance per call grows with the level: at level 20 it is .04 + .06 = .10, so about
        // one call in ten brings a victory. Changing how often this is called changes the
        // champions' totals.
        foreach (
            var champion in Game.Champions.Where(champion =>
                war.Has(champion.NationId) && Random.NextDouble() < .04 + .003 * champion.Level
            )
        )
        {
            war.Victories[champion.Id] = war.Victories.GetValueOrDefault(champion.Id) + 1;
            Praise(war, champion.Id, champion.Name, champion.NationId);
            // The rare roll comes first, so the list of foes is built only when it is needed. If
            // the other nation has no champions, nobody falls.
            if (
                Random.NextDouble() < ChampionFallsRate
                && Game.Champions.Where(other => other.NationId == war.FoeOf(champion.NationId)).ToArray() is { Length: > 0 } foes
            )
                Overcome(war, champion, foes[Random.Next(foes.Length)]);
        }
    }

    /// <summary>
    /// The fallen champion loses its streak but keeps its victories, so its ranking doesn't suffer.
    /// The fall is announced only if some office is found that this champion holds.
    /// </summary>
    void Overcome(War war, Champion victor, Champion fallen)
    {
        war.Streaks.Remove(fallen.Id);
        if (
            (Data.Rows.nationNoblesses ?? []).FirstOrDefault(row => The<Nations>().ChampionIn(fallen.NationId, row.noblesseId) == fallen) is
            { } office
        )
            TellFall(war, (victor.Id, victor.Name, victor.NationId), (fallen.Id, fallen.Name, fallen.NationId), office.noblesseId);
    }

    // The result

    PDNationWarRanking[] RankingOf(War war, int nationId)
    {
        // Champions are listed even with no victory at all, since a missing entry counts as 0.
        var champions = Game.Champions.Where(champion => champion.NationId == nationId)
            .Select(champion => new PDNationWarRanking
            {
                heroId = champion.Id,
                heroName = champion.Name,
                guildName = "",
                killCount = war.Victories.GetValueOrDefault(champion.Id),
            });
        // Ids for which no hero is found come back as null, and OfType drops them.
        var heroes = war
            .Soldiers.Select(Game.People.Hero)
            .OfType<Hero>()
            .Where(hero => hero.Peek<HeroSheet>().NationId == nationId)
            .Select(RankingOf);
        // The sort is stable, so on equal counts champions stay ahead of heroes. Ranks are never
        // shared: counts of 5, 5 and 3 become ranks 1, 2 and 3.
        return champions
            .Concat(heroes)
            .OrderByDescending(row => row.killCount)
            .Select(
                (row, i) =>
                {
                    row.ranking = i + 1;
                    return row;
                }
            )
            .ToArray();
    }

    PDNationWarRanking RankingOf(Hero hero)
    {
        // A blank PDHero serves as a container: the guild feature fills in its fields, and only
        // the guild's id and name are taken from it.
        var shown = new PDHero();
        The<Guilds>().Describe(hero, shown);
        return new()
        {
            heroId = hero.Id,
            heroName = hero.Peek<HeroSheet>().Name,
            killCount = hero.Peek<Veteran>().Kills,
            guildId = shown.guildId,
            guildName = shown.guildName ?? "",
        };
    }

    /// <summary>
    /// Call this once per hero and war, after the winner and the rankings are set. A second call
    /// would count the win and pay everything again.
    /// </summary>
    void Reward(Hero hero, Declaration war)
    {
        var (hasWon, veteran) = (hero.Peek<HeroSheet>().NationId == war.Winner, hero.State<Veteran>());
        long[] joint = hasWon
            ? [Row.winNationItemRewardId1, Row.winNationItemRewardId2]
            : [Row.loseNationItemRewardId1, Row.loseNationItemRewardId2];
        veteran.AllWins += hasWon ? 1 : 0;
        // A hero who is offline gets the joint items by mail and nothing else: no experience,
        // merit, ranking prize, lucky prize or reward for deeds. The win has been counted before
        // this point.
        if (hero.Session == null)
        {
            The<Mails>().Send(hero, "WAR_MAIL_TITLE", hasWon ? "WAR_MAIL_WON" : "WAR_MAIL_LOST",
                joint.Select(Data.ItemReward).OfType<WPDItemReward>().Select(reward => (reward.itemId, reward.itemCount)));
            return;
        }
        var (ranking, lucky) = (RankingPrizeOf(hero, war), Random.NextDouble() < LuckyRate ? RewardOf(NationWarFacts.LuckyPrize) : null);
        // The gained amount is kept in Veteran so that NationWarResult can show it later. The
        // reward row is chosen by the level before the gain.
        veteran.Exp = The<Growth>()
            .Gain(hero, Data.ExpReward(Data.One(Data.Rows.nationWarExpRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0));
        var merit = The<Ranks>().GainMerit(hero, MeritOf(hasWon ? Row.winNationExploitPointRewardId : Row.loseNationExploitPointRewardId));
        // Deeds are paid before the message is built, because the message reads level, merit and
        // gems from the sheet and must show them after all gains.
        var (deedGems, deedMerit) = RewardDeeds(hero, hasWon, veteran);
        var news = new SEBNationWarWinEventBody
        {
            joinBooties = joint.Select(Data.ItemReward).Select(Booty).OfType<PDItemBooty>().ToArray(),
            joinAcquiredExp = veteran.Exp,
            joinAcquiredExploitPoint = merit,
            objectiveAchievementOwnDia = deedGems,
            objectiveAchievementAcquiredExploitPoint = deedMerit,
            rankingBooty = Booty(ranking)!,
            luckyBooty = Booty(lucky)!,
            changedInventorySlots = The<Mails>().Hand(hero, [.. joint, ranking?.itemRewardId ?? 0, lucky?.itemRewardId ?? 0]),
            level = hero.Sheet.Level,
            exp = hero.Sheet.Exp,
            exploitPoint = hero.Sheet.ExploitPoint,
            dailyExploitPoint = The<Ranks>().MeritTodayOf(hero),
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = hero.Sheet.Hp,
            ownDia = hero.Sheet.OwnDia,
            date = Today,
            accNationWarWinCount = veteran.AllWins,
        };
        // The message is filled in once as a victory, and for the losers its fields are copied
        // into their own event type.
        Tell(hero, hasWon ? news : news.CopyTo(new SEBNationWarLoseEventBody()));
    }

    WPDItemReward? RankingPrizeOf(Hero hero, Declaration war)
    {
        // The position in the own nation's ranking, counted from 0, is also the index of the
        // prize. A hero missing from the list gives -1 and, like one placed beyond the last prize,
        // gets null.
        var place = Array.FindIndex(hero.Peek<HeroSheet>().NationId == war.Nation ? war.OffenseRanking : war.DefenseRanking, row =>
            row.heroId == hero.Id
        );
        return place >= 0 && place < NationWarFacts.RankingPrizes.Length ? RewardOf(NationWarFacts.RankingPrizes[place]) : null;
    }

    /// <summary>
    /// Prizes are defined by item and count, but handing them over takes the id of a reward row, so
    /// the row with the same item, count and owned flag is looked up.
    /// </summary>
    WPDItemReward? RewardOf((int ItemId, int Count) prize) =>
        Data.One(Data.Rows.itemRewards, row => (row.itemId, row.itemCount, row.itemOwned), (prize.ItemId, prize.Count, true));

    /// <summary>
    /// Null passes through, so a prize that wasn't won stays empty in the message.
    /// </summary>
    static PDItemBooty? Booty(WPDItemReward? reward) =>
        reward == null
            ? null
            : new()
            {
                id = reward.itemId,
                count = reward.itemCount,
                owned = reward.itemOwned,
            };

    /// <summary>
    /// An unknown reward id is worth 0 merit.
    /// </summary>
    int MeritOf(long rewardId) => Data.One(Data.Rows.exploitPointRewards, row => row.exploitPointRewardId, rewardId)?.value ?? 0;

    /// <summary>Only the greatest deed of each kind counts.</summary>
    (int Gems, int Merit) RewardDeeds(Hero hero, bool hasWon, Veteran veteran)
    {
        var (gems, merit) = (0, 0);
        // Rows are grouped by kind of deed so that each kind pays at most once.
        foreach (var kind in (Data.Rows.nationWarHeroObjectiveEntries ?? []).GroupBy(row => row.type))
        {
            var done = kind.Key switch
            {
                Win => hasWon ? 1 : 0,
                Lose => hasWon ? 0 : 1,
                Kills => veteran.Kills,
                Revivals => veteran.Revivals,
                _ => 0,
            };
            // This relies on the rows of a kind being in ascending order of objectiveCount. With
            // goals of 5, 10 and 20 and 12 victories, the row for 10 is the last one reached and
            // the only one paid.
            if (kind.LastOrDefault(row => row.objectiveCount <= done) is not { } deed)
                continue;
            // Merit is granted right here, whereas gems are only summed up and put on the sheet
            // after the loop. Any reward type other than merit is treated as gems.
            if (deed.rewardType == PaidInMerit)
                merit += The<Ranks>().GainMerit(hero, MeritOf(deed.exploitPointRewardId));
            else
                gems += Data.One(Data.Rows.ownDiaRewards, row => row.ownDiaRewardId, deed.ownDiaRewardId)?.value ?? 0;
        }
        hero.Sheet.OwnDia += gems;
        return (gems, merit);
    }

    NationWarResultResponseBody NationWarResult(Hero hero)
    {
        var veteran = hero.State<Veteran>();
        // Refused if the hero's last war is still running, was cut short or is no longer among the
        // stored declarations.
        var war = Told.Declarations.Find(one => one.Id == veteran.War && one is { Status: Ended, IsCutShort: false }) ?? throw Refuse(101);
        // The hero's own rank is searched for in both rankings and is 0 if it appears in neither.
        return new()
        {
            winNationId = war.Winner,
            myRanking = war.OffenseRanking.Concat(war.DefenseRanking).FirstOrDefault(row => row.heroId == hero.Id)?.ranking ?? 0,
            myKillCount = veteran.Kills,
            myAssistCount = veteran.Assists,
            myDeadCount = veteran.Deaths,
            myImmediateRevivalCount = veteran.Revivals,
            rewardedExp = veteran.Exp,
            offenseNationId = war.Nation,
            offenseNationRankings = BestOf(war.OffenseRanking, hero),
            defenseNationId = war.Target,
            defenseNationRankings = BestOf(war.DefenseRanking, hero),
        };
    }

    /// <summary>The best fighters and the hero itself. All the fighters of a full server don't fit into one message.</summary>
    static PDNationWarRanking[] BestOf(PDNationWarRanking[] fighters, Hero hero) =>
        Array.FindAll(fighters, row => row.ranking <= MostShown || row.heroId == hero.Id);

    /// <summary>The hero's deeds in the last war that it took part in, and in all wars.</summary>
    sealed class Veteran
    {
        /// <summary>
        /// Counted by day rather than by war, so Begin leaves them alone.
        /// </summary>
        public DailyCount Free = new(), Paid = new();
        public Guid War;
        /// <summary>
        /// The first four belong to the war named above and start at 0 with each new one. Those
        /// beginning with All run on through all wars.
        /// </summary>
        public int Kills, Assists, Deaths, Revivals, AllKills, AllWins, AllCommanders, AllRevivals;
        public long Exp;

        /// <summary>
        /// Any new counter kept per war must be reset here too, or it would carry over into the
        /// next war.
        /// </summary>
        public void Begin(Guid war) => (War, Kills, Assists, Deaths, Revivals, Exp) = (war, 0, 0, 0, 0, 0);
    }
}
