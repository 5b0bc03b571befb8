using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The posts of a war, who holds them, and the soldiers that the server sends forward.</summary>
sealed partial class NationWars
{
    /// <summary>
    /// The share of health that the soldiers take from the front post each time. It is smaller when heroes lead the attack, but then there
    /// is no break.
    /// </summary>
    const float LedByHeroes = .01f, LedByChampions = .04f;
    const float Need = .3f;
    const int Guards = 4, SquadSeconds = 60;

    void ManPosts(War war)
    {
        foreach (var row in Data.Rows.nationWarMonsterArranges ?? [])
        {
            var post = new WarPost(row);
            war.Posts.Add(post);
            Stand(war, post, war.Defense);
            if (IsLedByHeroes(war))
                for (var i = 0; i < Guards; i++)
                    Put(war, war.Defense, NationWarFacts.Soldier(war.Defense), Random.Near(SpotOf(post), 5));
        }
    }

    /// <summary>From now on this nation holds the post.</summary>
    void Stand(War war, WarPost post, int nationId)
    {
        (post.NationId, post.IsInNeed, post.BackAt) = (nationId, false, default);
        post.Holder = Put(war, nationId, NationWarFacts.Holder(nationId, post.No), SpotOf(post), post);
    }

    Monster Put(War war, int nationId, int monsterId, PDVector3 at, WarPost? post = null)
    {
        var monster = new Monster(
            Game.NewId(),
            Data.Monster(monsterId) ?? throw Refuse(Refusal.Fault),
            war.Place,
            at,
            MonsterInstanceType.NationWarMonster,
            StrengthOf(war)
        )
        {
            HomeRotationY = post?.Row.yRotation ?? 0,
            IsFoeOf = hero => IsOldEnough(hero) && hero.Peek<HeroSheet>().NationId == war.FoeOf(nationId),
            KeepsWounds = post != null,
            Share = () => ShareOf(war, post),
            Detail = record =>
            {
                record.nationId = nationId;
                ((PDNationWarMonsterInstance)record).arrangeId = post?.No ?? 0;
            },
        };
        war.Bodies[monster] = nationId;
        war.Place.Monsters[monster.InstanceId] = monster;
        Tell(war.Place.Notice(monster), new SEBMonsterSpawnEventBody { monster = monster.Seen() });
        return monster;
    }

    /// <summary>Each wizard on the commander's side absorbs half of every hit.</summary>
    static float ShareOf(War war, WarPost? post) =>
        post?.Type == WarPost.Commander
            ? Math.Max(0, 1 - .5f * war.Posts.Count(other => other.Type == WarPost.Wizard && other.NationId == war.Defense))
            : 1;

    /// <summary>The rows are made for the lowest level of the war. The posts get stronger with the heroes who could take part.</summary>
    float StrengthOf(War war)
    {
        var level = Math.Max(
            Data.Config.pvpMinHeroLevel,
            Concerned(war).Select(hero => hero.Peek<HeroSheet>().Level).DefaultIfEmpty(NationWarFacts.Level).Max()
        );
        return (float)(Numbers.MonsterHp(level) / Numbers.MonsterHp(NationWarFacts.Level));
    }

    bool IsLedByHeroes(War war) => InNation(war.Offense).Any(IsOldEnough);

    static PDVector3 SpotOf(WarPost post) => new(post.Row.xPosition, post.Row.yPosition, post.Row.zPosition);

    /// <summary>The next post that the attackers want to take.</summary>
    static WarPost? FrontOf(War war) =>
        NationWarFacts.Road.Select(war.Post).FirstOrDefault(post => post is { Holder: not null } && post.NationId == war.Defense);

    void GoOn(War war)
    {
        Enlist(war);
        foreach (var post in war.Posts)
        {
            if (post.Holder == null && post.BackAt != default && post.BackAt <= Now)
            {
                Stand(war, post, war.Defense);
                Tell(Concerned(war), new SEBNationWarMonsterSpawnEventBody { monsterArrangeId = post.No, nationId = post.NationId });
            }
            Watch(war, post);
        }
        SendSquad(war);
        CallForChampions(war);
    }

    /// <summary>Announces when fighting at a post starts and stops, and once when the post is in danger.</summary>
    void Watch(War war, WarPost post)
    {
        var isFoughtFor =
            post.Holder is { } holder && (holder.OwnerType == MonsterOwnerType.Target || post == FrontOf(war) && Push(war) > 0);
        if (isFoughtFor != post.IsFoughtFor && post.Holder != null)
            Tell(
                Concerned(war),
                isFoughtFor
                    ? new SEBNationWarMonsterBattleModeStartEventBody { monsterArrangeId = post.No }
                    : new SEBNationWarMonsterBattleModeEndEventBody { monsterArrangeId = post.No }
            );
        post.IsFoughtFor = isFoughtFor;
        var isInNeed = post.Holder != null && post.Holder.Hp < post.Holder.MaxHp * Need;
        if (isInNeed && !post.IsInNeed)
            Tell(Concerned(war), new SEBNationWarMonsterEmergencyEventBody { monsterArrangeId = post.No });
        post.IsInNeed = isInNeed;
    }

    /// <summary>
    /// If the attackers have no heroes, four soldiers come to the front every minute. Once they are beaten, the post is left alone until
    /// the next ones arrive.
    /// </summary>
    void SendSquad(War war)
    {
        if (IsLedByHeroes(war) || Now < war.NextSquad || FrontOf(war) is not { } front)
            return;
        war.NextSquad = Now.AddSeconds(SquadSeconds);
        foreach (var soldier in war.Squad.Where(soldier => soldier.Home.DistanceTo(SpotOf(front)) > 10).ToArray())
            Dismiss(war, soldier);
        while (war.Squad.Count < Guards)
            war.Squad.Add(Put(war, war.Offense, NationWarFacts.Soldier(war.Offense), Random.Near(SpotOf(front), 5)));
    }

    void Dismiss(War war, Monster soldier)
    {
        war.Squad.Remove(soldier);
        war.Bodies.Remove(soldier);
        The<Monsters>().Remove(soldier);
    }

    float Push(War war) => IsLedByHeroes(war) ? LedByHeroes : war.Squad.Count > 0 ? LedByChampions : 0;

    [Every(5)]
    void Tide()
    {
        foreach (var war in _wars)
        {
            if (FrontOf(war) is { } front && Push(war) is > 0 and var push)
                Wound(war, front, push);
            FightForChampions(war);
        }
    }

    /// <summary>Takes a share of the holder's health or, if it is negative, gives it back.</summary>
    void Wound(War war, WarPost post, float part)
    {
        var holder = post.Holder!;
        var before = holder.Hp;
        holder.Hp = Math.Clamp(before - (int)(holder.MaxHp * part * (part > 0 ? holder.Share() : 1)), 0, holder.MaxHp);
        if (holder.Hp < before)
            Tell(
                war.Place.Around(holder).ToArray(),
                new SEBMonsterHitEventBody { monsterInstanceId = holder.InstanceId, hitResult = Blow(war, holder, before - holder.Hp) }
            );
        if (holder.Hp > 0)
            return;
        The<Monsters>().Remove(holder);
        Fall(war, post);
    }

    /// <summary>A hit by one of the enemy's soldiers.</summary>
    static PDHitResult Blow(War war, Monster holder, int damage) => new()
    {
        attacker = new PDMonsterAttacker { monsterId = NationWarFacts.Soldier(war.FoeOf(war.Bodies[holder])) },
        hp = holder.Hp,
        damage = damage,
        hpDamage = damage,
    };

    /// <summary>A beaten wizard changes sides, a wall is rebuilt after a while, and the war is lost with the commander.</summary>
    void Fall(War war, WarPost post)
    {
        var victor = war.FoeOf(post.NationId);
        post.Holder = null;
        Tell(Concerned(war), new SEBNationWarMonsterDeadEventBody { monsterArrangeId = post.No });
        EndAttackOn(war, post.No);
        if (post.Type == WarPost.Wizard)
        {
            Stand(war, post, victor);
            Tell(Concerned(war), new SEBNationWarMonsterSpawnEventBody { monsterArrangeId = post.No, nationId = victor });
        }
        else if (post.Row.regenTime > 0)
            post.BackAt = Now.AddSeconds(post.Row.regenTime);
        war.IsWon |= post.Type == WarPost.Commander;
    }

    static PDSimpleNationWarMonsterInstance? Shown(WarPost post) => post.Holder is not { } holder ? null : new()
    {
        monsterArrangeId = post.No,
        nationId = post.NationId,
        monsterHp = holder.Hp,
        monsterMaxHp = holder.MaxHp,
        isBattleMode = post.IsFoughtFor,
    };

    NationWarInfoResponseBody NationWarInfo(Hero hero) =>
        new()
        {
            monsterInsts = (WarOf(hero) ?? throw Refuse(101)).Posts.Select(Shown).OfType<PDSimpleNationWarMonsterInstance>().ToArray(),
        };
}
