/*
 * Tries out fighting in a small world whose data WithStun extends by a stun, a burn and a scroll
 * of mist. The tests place monsters by hand, let players strike and compare the news they hear
 * with the health on the server. Duels, a feature made for these tests, decides whether heroes are
 * foes, adds attributes to them and records who falls. Heard empties what it returns, so some
 * tests call it just to discard older news. Damage is partly random, which is why many checks use
 * ranges or relate one number to another.
 */
using ClientCommon;
using Server;
using WebCommon;

namespace Tests.Server;

/// <summary>The building blocks of dungeons, wars and arenas: special monsters, and heroes who fight each other.</summary>
public sealed class FightTests : Table
{
    protected override WPDGameDatas Data { get; } = WithStun(SmallWorld.Build());

    /// <summary>
    /// Serves both as the item's id and as its type.
    /// </summary>
    const int Mist = 16;

    /// <summary>
    /// Extends the given data in place and returns the same object. The new tables replace the old
    /// ones, so states and VIP levels consist of nothing but these rows.
    /// </summary>
    static WPDGameDatas WithStun(WPDGameDatas data)
    {
        data.items = [.. data.items, new() { itemId = Mist, itemType = Mist, value1 = 60 }];
        data.itemTypes = [.. data.itemTypes, new() { itemType = Mist, maxCountPerInventorySlot = 1 }];
        data.vipLevels = [new() { distortionScrollUseMaxCount = 1 }];
        // State 1 is the stun and lasts two seconds. State 4 is the burn and lasts three, and its
        // value1 of 1000 makes a burn cost a tenth of the damage of the hit that caused it.
        data.abnormalStateLevels =
        [
            new()
            {
                abnormalStateId = 1,
                jobId = 1,
                level = 1,
                duration = 2,
            },
            new()
            {
                abnormalStateId = 4,
                jobId = 1,
                level = 1,
                duration = 3,
                value1 = 1000,
            },
        ];
        // Links skills to states: the first hit of skill 1 stuns and that of skill 2 burns. The
        // tests below choose the skill by the effect they need.
        data.jobSkillHitAbnormalStates =
        [
            new()
            {
                jobId = 1,
                skillId = 1,
                hitId = 1,
                abnormalStateId = 1,
            },
            new()
            {
                jobId = 1,
                skillId = 2,
                hitId = 1,
                abnormalStateId = 4,
            },
        ];
        return data;
    }

    /// <summary>
    /// Duels is added to the normal features, as otherwise heroes could not fight each other here.
    /// There are no herds, so the only monsters are those which a test places.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } }, [.. RuleBook.AllFeatures, typeof(Duels)]);

    [Fact]
    public void A_monster_can_be_stronger_sleep_hunt_or_take_sides()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var place = Game.Heroes.First().Place!;
        var id = 100L;
        // Places a monster under the next id, from 101 on. Without isFoeOf it's everybody's foe.
        // Detail fills in the nation when the monster is shown to a client.
        Monster Put(float x, float strength = 1, bool sleeps = false, bool hunts = false, Func<Hero, bool>? isFoeOf = null) =>
            place.Monsters[++id] = new Monster(
                id,
                Data.monsters[0],
                place,
                new(x, 0, 0),
                MonsterInstanceType.NationWarMonster,
                strength
            )
            {
                Sleeps = sleeps,
                Hunts = hunts,
                IsFoeOf = isFoeOf ?? (_ => true),
                Detail = seen => ((PDNationWarMonsterInstance)seen).nationId = 2,
            };
        // The distances matter: 2 is close enough to be noticed, 30 and 50 are not, so only a
        // hunter goes for somebody from so far away.
        var (strong, asleep, friend, hunter) = (
            Put(30, strength: 3),
            Put(2, sleeps: true),
            Put(2, isFoeOf: hero => hero.Id == bo.HeroId),
            Put(50, hunts: true)
        );
        Pass(1);

        var seen = ayla.Heard<SEBInterestTargetChangeEventBody>()
            .SelectMany(change => change.addedMonsterInsts)
            .Cast<PDNationWarMonsterInstance>()
            .ToArray();
        // The normal health is 120, and a strength of 3 multiplies it to 360.
        Assert.Equal([120, 120, 120, 360], seen.Select(monster => monster.maxHP).Order());
        Assert.All(seen, monster => Assert.Equal(2, monster.nationId));
        // The owner counts only if it's a target. The strong one is too far away, the sleeper
        // ignores everybody, and the last one passes over Ayla, who is no foe, and picks Bo.
        Assert.Equal(
            [null, null, bo.HeroId],
            new[] { strong, asleep, friend }.Select(monster => monster.OwnerType == MonsterOwnerType.Target ? monster.Owner?.Id : null)
        );
        Assert.Equal(MonsterOwnerType.Target, hunter.OwnerType);

        foreach (var monster in place.Monsters)
            ayla.Hit(monster.Key, skillId: 1);
        // The strong one has lost health, but sleepers and monsters that are no foes of Ayla can't
        // be hurt by her.
        Assert.Equal([false, true, true], new[] { strong, asleep, friend }.Select(monster => monster.Hp == monster.MaxHp));
    }

    [Fact]
    public void Heroes_can_hurt_each_other_only_where_a_feature_allows_it()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        // Duels is off at the start, so no feature makes them foes and the hit is dropped.
        ayla.Hit(1, new PDHeroHitTarget(bo.HeroId));
        Assert.Empty(bo.Heard<SEBHeroHitEventBody>());
        var duels = Game.The<Duels>();
        // Beginners can't be attacked, and can't attack others.
        (duels.AreOn, Data.gameConfig.pvpMinHeroLevel) = (true, 2);
        // The first pair has a beginner attack, the second has a beginner attacked. With a minimum
        // of 2 neither may do harm.
        foreach (var (level, other) in new[] { (1, 2), (2, 1) })
        {
            Game.Run(() => (Game.People.Hero(ayla.HeroId)!.Sheet.Level, Game.People.Hero(bo.HeroId)!.Sheet.Level) = (level, other));
            ayla.Hit(1, new PDHeroHitTarget(bo.HeroId));
            Assert.Empty(bo.Heard<SEBHeroHitEventBody>());
        }
        // Ayla is still at level 2 from the last round of the loop, so now both have reached the
        // minimum.
        Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.Level = 2);
        // Ayla aims at herself too. Only Bo may be among the fallen in the end.
        while (duels.Fell.Count == 0)
            ayla.Hit(1, new PDHeroHitTarget(bo.HeroId), new PDHeroHitTarget(ayla.HeroId));
        // The pattern always matches and merely gives the last hit a name. It's the one that
        // brought Bo down to 0.
        Assert.Equal(
            (0, "Ayla"),
            bo.Heard<SEBHeroHitEventBody>().Last().hitResult is var last ? (last.hp, ((PDHeroAttacker)last.attacker).name) : default
        );
        Assert.Equal([bo.HeroId], duels.Fell);
    }

    [Fact]
    public void Heroes_are_hit_only_from_nearby_and_not_too_fast()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var place = Game.Heroes.First().Place!;
        // Such strength keeps the monster alive through all blows, and an OffenseFactor of 0 keeps
        // it from hurting anybody.
        place.Monsters[500] = new(500, Data.monsters[0], place, new(1, 0, 0), strength: 999) { OffenseFactor = 0 };
        Game.The<Duels>().AreOn = true;
        (int OnHero, int OnMonster) StrikeAtOnce(int blows)
        {
            // The pause lets the limit on the attack rate recover, so that one call doesn't spoil
            // the next. Old hits are then discarded, and Bo gets enough health to survive.
            Pass(9);
            bo.Heard<SEBMonsterHitEventBody>();
            Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.Hp = 1_000_000);
            for (; blows > 0; blows--)
            {
                // The messages are only posted here. The single Game.Step() after the loop handles
                // them together, as if they had arrived at the same moment.
                ayla.Post(new CEBSkillCastEventBody { heroId = ayla.HeroId, placeInstanceId = ayla.PlaceId, skillId = 1 });
                ayla.Post(
                    new CEBSkillHitEventBody
                    {
                        heroId = ayla.HeroId,
                        placeInstanceId = ayla.PlaceId,
                        skillId = 1,
                        hitId = 1,
                        targets = [new PDMonsterHitTarget(500), new PDHeroHitTarget(bo.HeroId)],
                    }
                );
            }
            Game.Step();
            return (bo.Heard<SEBHeroHitEventBody>().Count(hit => hit.heroId == bo.HeroId), bo.Heard<SEBMonsterHitEventBody>().Length);
        }
        // A slow network delivers the attacks of three seconds at once, but no more than that.
        Assert.Equal((2, 7), StrikeAtOnce(8));
        Game.Run(() => Game.People.Hero(bo.HeroId)!.Position = new(40, 0, 0));
        // Bo stands 40 away now, while the monster is still near, so the same blow reaches only
        // the monster.
        Assert.Equal((0, 1), StrikeAtOnce(1));
    }

    [Fact]
    public void Riding_is_possible_after_an_attack_on_thin_air_but_not_after_a_hit()
    {
        var ayla = Enter("Ayla");
        Game.Run(() => Game.The<Mounts>().Give(Game.People.Hero(ayla.HeroId)!, 1));
        ayla.Ask<MountEquipResponseBody>(new MountEquipCommandBody { mountId = 1 });
        // Without targets the skill is cast but hits nothing, which doesn't count as fighting.
        ayla.Hit(1);
        Assert.Equal(0, ayla.CodeOf<MountGetOnResponseBody>(new MountGetOnCommandBody()));
        var place = Game.Heroes.First().Place!;
        place.Monsters[500] = new(500, Data.monsters[0], place, new(1, 0, 0), strength: 999) { OffenseFactor = 0 };
        ayla.Hit(1, new PDMonsterHitTarget(500));
        Assert.Equal(103, ayla.CodeOf<MountGetOnResponseBody>(new MountGetOnCommandBody()));
    }

    [Fact]
    public void A_fallen_hero_is_not_told_to_ride_elsewhere()
    {
        var ayla = Enter("Ayla");
        Game.Run(() => Game.The<Mounts>().Give(Game.People.Hero(ayla.HeroId)!, 1));
        ayla.Ask<MountEquipResponseBody>(new MountEquipCommandBody { mountId = 1 });
        Game.Run(() => Game.People.Hero(ayla.HeroId)!.Sheet.Hp = 0);
        // A fallen hero gets the same code as one who has just fought.
        Assert.Equal(103, ayla.CodeOf<MountGetOnResponseBody>(new MountGetOnCommandBody()));
    }

    /// <summary>
    /// The attacker's element is fire in both cases. The first resistance brings the damage down to
    /// nothing, the second belongs to another element and leaves it as it is.
    /// </summary>
    [Theory]
    [InlineData(Attr.FireResistance, 0)]
    [InlineData(Attr.FireResistance + 2, 51)]
    public void Fire_resistance_only_helps_against_fire(Attr resistance, int least)
    {
        Data.jobs[0].elementalId = 1;
        (Game.The<Duels>().AreOn, Game.The<Duels>().Extra) = (true, resistance is { } attr ? [(attr, 1_000_000)] : []);
        // The job's element and the attributes are set before the heroes enter.
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        ayla.Hit(1, new PDHeroHitTarget(bo.HeroId));
        // The range allows for chance: 51 permits about 45 to 88, and 0 permits at most 1.
        Assert.InRange(Assert.Single(bo.Heard<SEBHeroHitEventBody>()).hitResult.damage, least * .9 - 1, least * 1.7 + 1);
    }

    [Fact]
    public void A_hero_hidden_in_the_mist_cannot_be_hurt_until_it_attacks()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        Game.The<Duels>().AreOn = true;
        // The scroll is the first thing in Bo's bag, so it lies in slot 0.
        Game.Run(() => Game.The<Inventory>().Give(Game.People.Hero(bo.HeroId)!, Mist, 1, owned: true, 0));
        bo.Ask<DistortionScrollUseResponseBody>(new DistortionScrollUseCommandBody { slotIndex = 0 });
        ayla.Hit(1, new PDHeroHitTarget(bo.HeroId));
        Assert.Empty(bo.Heard<SEBHeroHitEventBody>());
        // Bo's own attack ends the mist, which he and Ayla are told by different events.
        bo.Hit(1, new PDHeroHitTarget(ayla.HeroId));
        Pass(3); // the hit has stunned her
        ayla.Hit(1, new PDHeroHitTarget(bo.HeroId));
        Assert.Equal((1, 1), (bo.Heard<SEBDistortionCanceledEventBody>().Length, ayla.Heard<SEBHeroDistortionCanceledEventBody>().Length));
        // Bo also hears his own hit on Ayla, so the check looks for a hit on him.
        Assert.Contains(bo.Heard<SEBHeroHitEventBody>(), hit => hit.heroId == bo.HeroId);
    }

    [Fact]
    public void A_stun_keeps_a_monster_from_striking_and_a_hero_from_casting()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var place = Game.Heroes.First().Place!;
        // It hunts, so it would strike all the time if nothing held it.
        place.Monsters[500] = new(500, Data.monsters[0], place, new(1, 0, 0), strength: 9) { Hunts = true, OffenseFactor = 0 };
        // Gives the monster time to find a target, so that the stun interrupts a real attack.
        Pass(.5);
        Game.The<Duels>().AreOn = true;
        // One hit stuns both the monster and Bo, so the two effects run side by side.
        ayla.Hit(1, new PDMonsterHitTarget(500), new PDHeroHitTarget(bo.HeroId));
        var (onMonster, onHero) = (
            Assert.Single(bo.Heard<SEBMonsterAbnormalStateEffectStartEventBody>()),
            Assert.Single(bo.Heard<SEBHeroAbnormalStateEffectStartEventBody>())
        );
        Assert.Equal((1, 2f, bo.HeroId), (onMonster.abnormalStateId, onHero.remainingTime, onHero.heroId));
        // Joins step by step, because the test needs the answer to entering the world, which lists
        // the effects already in progress.
        var cid = Join();
        cid.LogIn();
        cid.Create("Cid");
        var seen = cid.EnterWorld(); // heroes who come later see it too
        Assert.Equal([onMonster.abnormalStateEffectInstanceId, onHero.abnormalStateEffectInstanceId],
            seen.monsterInsts.Select(monster => monster.abnormalStateEffects)
                .Concat(seen.heroes.Select(hero => hero.abnormalStateEffects))
                .SelectMany(effects => effects)
                .Select(effect => effect.instanceId)
        );

        // Discards the strikes from before the stun, so that the count below covers only the time
        // under it.
        bo.Heard<SEBMonsterSkillCastEventBody>();
        bo.Tell(new CEBSkillCastEventBody { heroId = bo.HeroId, placeInstanceId = bo.PlaceId, skillId = 1 });
        // Half a second is well within the two seconds of the stun.
        Pass(.5);
        Assert.Equal(
            (false, 0),
            (Assert.Single(bo.Heard<SEBSkillCastResultEventBody>()).isSucceeded, bo.Heard<SEBMonsterSkillCastEventBody>().Length)
        );

        ayla.Hit(1, new PDMonsterHitTarget(500)); // hit again, which replaces the old effect
        Assert.Equal(
            [onMonster.abnormalStateEffectInstanceId],
            Assert.Single(bo.Heard<SEBMonsterAbnormalStateEffectStartEventBody>()).removedAbnormalStateEffects
        );
        // Longer than a stun lasts, so both the first one on Bo and the renewed one on the monster
        // run out.
        Pass(3);
        Assert.Equal(
            onHero.abnormalStateEffectInstanceId,
            Assert.Single(bo.Heard<SEBHeroAbnormalStateEffectFinishedEventBody>()).abnormalStateEffectInstanceId
        );
        // Just one end is reported for the monster. The replaced effect was named in the start of
        // its successor and must not end a second time.
        Assert.Single(bo.Heard<SEBMonsterAbnormalStateEffectFinishedEventBody>());
        Assert.NotEmpty(bo.Heard<SEBMonsterSkillCastEventBody>());

        ayla.Hit(1, new PDHeroHitTarget(bo.HeroId)); // the effect doesn't move with the hero
        Game.Run(() => Game.The<Continents>().Leave(Game.People.Hero(bo.HeroId)!));
        Game.Run(() => Game.The<Continents>().Arrive(Game.People.Hero(bo.HeroId)!));
        // The stun would last two seconds, but leaving the place ends it at once, and the same
        // effect is reported as finished.
        Assert.Equal(bo.Heard<SEBHeroAbnormalStateEffectStartEventBody>().Single().abnormalStateEffectInstanceId,
            bo.Heard<SEBHeroAbnormalStateEffectFinishedEventBody>().Single().abnormalStateEffectInstanceId);
    }

    [Fact]
    public void Burning_hurts_over_time_and_can_kill()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var place = Game.Heroes.First().Place!;
        place.Monsters[500] = new(500, Data.monsters[0], place, new(1, 0, 0), strength: 99) { Hunts = true, OffenseFactor = 0 };
        Pass(.5);
        Game.The<Duels>().AreOn = true;
        // Bo gets enough health to survive the hit itself, since it's the burning that has to kill
        // him.
        Game.Run(() => (Game.People.Hero(ayla.HeroId)!.State<Battle.Spirit>().Lak, Game.People.Hero(bo.HeroId)!.Sheet.Hp) = (4, 100_000));
        ayla.Hit(2, new PDMonsterHitTarget(500), new PDHeroHitTarget(bo.HeroId));
        // Taken after the hit, so what the monster loses from here on is due to the burning.
        var (damage, left) = (ayla.Heard<SEBMonsterHitEventBody>().Single().hitResult.damage, place.Monsters[500].Hp);
        // It burns once a second. Two burns fall into this time, and the third comes in the second
        // after it.
        Pass(2.5);
        // With one point left the third burn must kill Bo.
        Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.Hp = 1);
        Pass(1);
        // Division drops the fraction: a hit of 57 burns for 5 three times, which is 15 in all and
        // not 17.
        Assert.Equal(
            [damage / 10, damage / 10, damage / 10],
            ayla.Heard<SEBMonsterAbnormalStateEffectHitEventBody>().Select(hit => hit.damage)
        );
        Assert.Equal(left - 3 * (damage / 10), place.Monsters[500].Hp);
        // Only the health that was really lost is counted, so the last burn reports 1.
        Assert.Equal((0, 1), bo.Heard<SEBHeroAbnormalStateEffectHitEventBody>().Last() is var last ? (last.hp, last.hpDamage) : default);
        // A death by fire reaches the features just like one by a blow.
        Assert.Equal([bo.HeroId], Game.The<Duels>().Fell);
        Assert.Single(bo.Heard<SEBHeroAbnormalStateEffectFinishedEventBody>());
    }

    [Fact]
    public void A_burning_monster_that_disappears_is_not_killed_afterwards()
    {
        var ayla = Enter("Ayla");
        var place = Game.Heroes.Single().Place!;
        var monster = place.Monsters[500] = new(500, Data.monsters[0], place, new(1, 0, 0), strength: 99) { OffenseFactor = 0 };
        Pass(.5);
        Game.Run(() => Game.People.Hero(ayla.HeroId)!.State<Battle.Spirit>().Lak = 4);
        ayla.Hit(2, new PDMonsterHitTarget(500));
        Assert.Single(ayla.Heard<SEBMonsterAbnormalStateEffectStartEventBody>());
        Game.Run(() => Game.The<Monsters>().Remove(monster));
        // A single burn would kill it now. The test keeps its own reference to the monster, which
        // the place no longer has.
        monster.Hp = 1;
        Pass(2);
        // A kill would raise Ayla's count, so silence shows that the fire went out with the
        // removal.
        Assert.Empty(ayla.Heard<SEBAccMonsterKillCountUpdatedEventBody>());
    }

    [Theory, InlineData(true, 2), InlineData(false, 1)]
    public void Fires_of_two_heroes_add_up_if_the_state_allows_it(bool addsUp, int fires)
    {
        // State 4 is the burn, and isOverlap decides whether a second one runs beside the first or
        // takes its place.
        Data.abnormalStates = [new() { abnormalStateId = 4, isOverlap = addsUp }];
        var (ayla, bo, cid) = (Enter("Ayla"), Enter("Bo"), Enter("Cid"));
        Game.The<Duels>().AreOn = true;
        foreach (var player in new[] { ayla, cid })
        {
            Game.Run(() => Game.People.Hero(player.HeroId)!.State<Battle.Spirit>().Lak = 4);
            // Heals Bo before each hit, so that he doesn't die before the burns are counted.
            Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.Hp = 100_000);
            player.Hit(2, new PDHeroHitTarget(bo.HeroId));
        }
        // Burns that happened while the two were striking don't count. From here exactly one
        // second is measured, in which each fire burns once.
        bo.Heard<SEBHeroAbnormalStateEffectHitEventBody>();
        Pass(1);
        Assert.Equal(fires, bo.Heard<SEBHeroAbnormalStateEffectHitEventBody>().Length);
    }

    /// <summary>
    /// Restores the victim's health first, so that hits can be compared and none of them kills. It
    /// expects exactly one unread hit, so earlier hits on the same player must have been read.
    /// </summary>
    PDHitResult Strike(Player by, Player other)
    {
        Game.Run(() => Game.People.Hero(other.HeroId)!.Sheet.Hp = 100_000);
        by.Hit(1, new PDHeroHitTarget(other.HeroId));
        return Assert.Single(other.Heard<SEBHeroHitEventBody>()).hitResult;
    }

    /// <summary>
    /// Critical hits are random and would distort a comparison, so it strikes again until a hit
    /// isn't critical.
    /// </summary>
    PDHitResult StrikeWithoutLuck(Player by, Player other)
    {
        while (true)
            if (Strike(by, other) is { isCritical: false } hit)
                return hit;
    }

    [Theory]
    [InlineData(100, 0, true, false, 1.5)]
    [InlineData(0, 100, false, true, .5)]
    [InlineData(100, 100, true, false, 1.5)] // nobody can guard against a smash
    public void A_smash_hurts_more_and_a_guard_halves_the_damage(int smash, int guard, bool isSmash, bool isGuarded, double factor)
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var duels = Game.The<Duels>();
        duels.AreOn = true;
        // Much attack makes the damage large, so that rounding hardly affects the ratio.
        duels.Extra = [(Attr.Attack, 1000)];
        var plain = StrikeWithoutLuck(ayla, bo);
        // Duels gives these attributes to both heroes. As only Ayla strikes, it's her smash and
        // Bo's guard that count.
        duels.Extra = [(Attr.Attack, 1000), (Attr.Smash, smash), (Attr.Guard, guard)];
        var hit = StrikeWithoutLuck(ayla, bo);
        Assert.Equal((false, false, isSmash, isGuarded), (plain.isPenetration, plain.isBlocked, hit.isPenetration, hit.isBlocked));
        // The ranges are 1.2 to 1.875 for a smash and 0.4 to 0.625 for a guard. An ordinary hit,
        // with a ratio near 1, fits neither.
        Assert.InRange((double)hit.damage / plain.damage, factor * .8, factor * 1.25);
    }

    [Fact]
    public void A_shield_takes_the_damage_until_it_is_used_up()
    {
        const int state = 10;
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        Game.The<Duels>().AreOn = true;
        // Two and a half times a sample hit, 50 for a damage of 20, so the shield should take some
        // blows whole and one in part.
        var left = Strike(ayla, bo).damage * 5 / 2;
        // The sample hit has stunned Bo. That news is dropped here, so that the shield's is the
        // only one left.
        ayla.Heard<SEBHeroAbnormalStateEffectStartEventBody>();
        Game.Run(() => Game.The<AbnormalStates>().Give(Game.People.Hero(bo.HeroId)!, state, 1, 60, left));
        var shield = Assert.Single(ayla.Heard<SEBHeroAbnormalStateEffectStartEventBody>());
        Assert.Equal((state, left), (shield.abnormalStateId, shield.damageAbsorbShieldRemainingAbsorbAmount));
        while (left > 0)
        {
            var hit = Strike(ayla, bo);
            // With 10 left and a hit of 20 the shield takes 10, Bo feels 10 and nothing remains.
            // The reported damage stays 20, while hpDamage is only what he felt.
            var felt = Math.Max(0, hit.damage - left);
            left = Math.Max(0, left - hit.damage);
            Assert.Equal((100_000 - felt, felt), (hit.hp, hit.hpDamage));
            var rest = Assert.Single(hit.changedAbnormalStateEffectDamageAbsorbShields);
            Assert.Equal(
                (shield.abnormalStateEffectInstanceId, left),
                (rest.abnormalStateEffectInstanceId, rest.remainingAbsorbShieldAmount)
            );
            // The effect is removed by the very hit that uses up the last of the shield.
            Assert.Equal(left > 0 ? [] : [shield.abnormalStateEffectInstanceId], hit.removedAbnormalStateEffects);
        }
        Assert.Empty(Strike(ayla, bo).changedAbnormalStateEffectDamageAbsorbShields);
    }

    [Fact]
    public void Carts_burn_until_they_break()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        Game.The<Duels>().AreOn = true;
        // The answer is what clients see of the cart, and the object behind it is fetched
        // separately to set and read its health.
        var seen = Game.Run(() => Game.The<Carts>().HandOver(Game.People.Hero(bo.HeroId)!, 1, PDCartInstance.kType_MainQuest));
        var cart = Game.The<Carts>().CartOf(Game.People.Hero(bo.HeroId)!)!;
        Game.Run(() => (Game.People.Hero(ayla.HeroId)!.State<Battle.Spirit>().Lak, cart.Hp) = (4, 100_000));
        ayla.Hit(2, new PDCartHitTarget(seen.instanceId));
        // The health is read after the hit, so the first burn can be measured alone.
        var (begun, left) = (Assert.Single(bo.Heard<SEBCartAbnormalStateEffectStartEventBody>()), cart.Hp);
        Pass(1.5);
        var burn = Assert.Single(bo.Heard<SEBCartAbnormalStateEffectHitEventBody>());
        Assert.Equal((begun.abnormalStateEffectInstanceId, left - burn.damage), (burn.abnormalStateEffectInstanceId, burn.hp));
        // The next burn takes the last point and breaks the cart.
        Game.Run(() => cart.Hp = 1);
        Pass(1.5);
        Assert.Single(bo.Heard<SEBCartAbnormalStateEffectFinishedEventBody>());
        Assert.Equal(seen.maxHP, cart.Hp); // it is whole again
    }

    /// <summary>
    /// Duels stays off here: a copy and the hero it was made for can hurt each other without any
    /// feature calling them foes.
    /// </summary>
    [Fact]
    public void A_client_leads_a_copy_that_fights_its_own_hero()
    {
        var player = Enter("Ayla");
        var hero = Game.Heroes.Single();
        // The copy fights with the attributes of the hero itself but has its own id, name and
        // health, which clients see.
        var copy = new HeroCopy(
            hero,
            new()
            {
                id = Guid.NewGuid(),
                name = "Shade",
                jobId = 1,
                maxHP = 100,
                hp = 100,
            },
            Game.The<Growth>().AttrsOf(hero)
        );
        // Messages that name this id find the copy here.
        hero.Place!.Copies[copy.Seen.id] = copy;

        player.Tell(new CEBMoveEventBody { heroId = copy.Seen.id, placeInstanceId = player.PlaceId, position = new(9, 0, 0) });
        // The message moves the copy named in it, and the hero who sent it stays where he was.
        Assert.Equal((0, 9), (hero.Position.x, copy.Seen.position.x));
        player.Tell(
            new CEBSkillHitEventBody
            {
                heroId = copy.Seen.id,
                placeInstanceId = player.PlaceId,
                skillId = 1,
                hitId = 1,
                targets = [new PDHeroHitTarget(player.HeroId)],
            }
        );
        // The client strikes its own hero in the copy's name, and the hit is credited to the copy.
        Assert.Equal("Shade", ((PDHeroAttacker)Assert.Single(player.Heard<SEBHeroHitEventBody>()).hitResult.attacker).name);
        Assert.True(hero.Sheet.Hp < 200);
        while (copy.Seen.hp > 0)
            player.Hit(1, new PDHeroHitTarget(copy.Seen.id));
        // A copy's fall is reported under its own id and not under that of its hero.
        Assert.Equal([copy.Seen.id], Game.The<Duels>().Fell);
    }
}

/// <summary>Everybody against everybody, while it is on.</summary>
sealed class Duels : Rules
{
    /// <summary>
    /// Off at first, so a test must switch it on before heroes can hurt each other.
    /// </summary>
    public bool AreOn;
    /// <summary>
    /// The fallen in the order of their deaths, including copies and those who burned to death.
    /// </summary>
    public List<Guid> Fell = [];
    /// <summary>
    /// Given to all heroes alike, so a test must consider what they do for the attacker and for the
    /// victim.
    /// </summary>
    public (Attr Attr, int Value)[] Extra = [];

    /// <summary>
    /// Doesn't look at the heroes. Other conditions, such as the minimum level, still apply on top
    /// of it.
    /// </summary>
    public override bool AreFoes(Hero hero, Hero other) => AreOn;

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        foreach (var (attr, value) in Extra)
            attrs.Add(attr, value);
    }

    /// <summary>
    /// Only takes notes. It neither revives the hero nor ends a fight, so a test can check exactly
    /// who fell.
    /// </summary>
    public override void Fallen(Place place, Guid heroId, PDAttacker by) => Fell.Add(heroId);
}
