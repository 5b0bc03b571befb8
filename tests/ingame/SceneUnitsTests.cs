/*
 * Feeds hand-made server events straight into a playing client and checks what it makes of them.
 * The server itself knows nothing of the monster and the extra heroes invented here, so nothing
 * but these events changes them. Events delivered without Steps between them reach the client
 * within one frame, while a new unit's model may still be loading; Steps then gives the loading
 * time to finish. Tell turns a letter into an event about the one test monster, and Blow builds
 * the hits that several tests adapt.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using Server;

namespace Tests.Ingame;

/// <summary>Units appear and disappear in the order of the server's events, however long their models take to load.</summary>
public sealed class SceneUnitsTests : SceneTest
{
    /// <summary>
    /// The client names a monster's node after its instance id, so the tests find the monster by
    /// this number among any others in the place.
    /// </summary>
    const long Id = 4_711;

    static readonly PDVector3 s_here = new(3, 0, -20);

    /// <summary>
    /// Reads the client's game data, so it has to be called inside client.Do.
    /// </summary>
    static PDMonsterInstance Monster(int hp = 100) => new PDContinentMonsterInstance
    {
        instanceId = Id,
        monsterId = CsGameData.Instance.MonsterInfoList[0].MonsterId,
        maxHP = 100,
        hp = hp,
        position = s_here,
        spawnedPosition = s_here,
        isReturnMode = false,
    };

    /// <summary>
    /// The attacker is monster 1, which no test here announces. What counts is hp, the health left
    /// after the hit, and not the damage: Blow(95) on a monster with 100 must leave 95, although
    /// 100 - 9 is 91.
    /// </summary>
    static SEBMonsterHitEventBody Blow(int hp) =>
        new()
        {
            monsterInstanceId = Id,
            hitResult = new()
            {
                attacker = new PDMonsterAttacker { monsterInstanceId = 1 },
                hp = hp,
                damage = 9,
                hpDamage = 9,
            },
        };

    // Each letter is a message: s spawned, r removed, o ownership, d fatal hit by an unseen attacker, w and h hits; "." waits for models.
    [Theory]
    [InlineData("s.", 1)]
    [InlineData("ss.s.", 1)]
    [InlineData("sr.", 0)]
    [InlineData("srs.", 1)]
    [InlineData("s.rs.r", 0)]
    [InlineData("dr.", 0)]
    [InlineData("sd......", 0)]
    [InlineData("s.d......", 0)]
    public void A_monster_exists_once_or_not_at_all(string news, int expected)
    {
        var client = Play("Ayla");
        // A dot is 40 frames, or 1.33 seconds, and letters without a dot between them arrive in
        // the same frame. In "srs." the monster is removed and announced again before its model
        // had a frame to load, and one must remain. In "sd......" a dead monster has 240 frames,
        // or 8 seconds, to vanish.
        foreach (var letter in news)
            if (letter == '.') Steps(40);
            else client.Do(() => Tell(client, letter));
        // Some rows end with a letter instead of a dot, such as "s.rs.r", and their last event
        // needs frames to show.
        Steps(2);
        Assert.Equal(expected, client.Children("Monster").Count(node => node.Name == Id.ToString()));
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void Orders_and_hits_wait_for_their_monster()
    {
        var client = Play("Ayla");
        // Ownership comes even before the spawn, and the hit before the model, so the client has
        // to keep both until the monster is there.
        client.Do(() => { Tell(client, 'o'); Tell(client, 's'); Tell(client, 'w'); });
        Steps(40);
        var monster = client.Do(() => client.Children("Monster").First(node => node.Name == Id.ToString()).Get<CsMonster>());
        Assert.Equal(95, client.Do(() => monster.Hp));
        // The model is loaded now, so this hit has to show without a single frame in between.
        client.Do(() => Tell(client, 'h'));
        Assert.Equal(91, client.Do(() => monster.Hp));
        // Only the owner's client lets it patrol.
        Until(() => client.Do(() => Vector3.Distance(monster.Node.Position, CsMrvnSession.Translate(s_here)) > 0.5f), seconds: 60);
    }

    [Theory, InlineData(7), InlineData(0)]
    public void A_blow_by_an_unseen_monster_hurts_the_hero_at_once(int hp)
    {
        var client = Play("Ayla");
        // Nobody is there to play the attack, so the health is expected to change without any
        // Steps, down to 0 as well.
        client.Hear(new SEBHeroHitEventBody { heroId = client.HeroId, hitResult = Blow(hp).hitResult });
        Assert.Equal(hp, client.Hero.Hp);
    }

    [Fact]
    public void The_posts_of_a_war_stay_when_another_war_ends()
    {
        var client = Play("Ayla");
        var home = client.Hero.Nation!.NationId;
        // Only the second war concerns the player's own nation, and its end alone may remove the
        // post.
        PDNationWarDeclaration[] wars =
        [
            new() { declarationId = Guid.NewGuid(), nationId = 8, targetNationId = 9, status = (int)EnNationWarDeclaration.Current },
            new() { declarationId = Guid.NewGuid(), nationId = 7, targetNationId = home, status = (int)EnNationWarDeclaration.Current },
        ];
        foreach (var war in wars)
            client.Hear(new SEBNationWarDeclarationEventBody { nationWarDeclaration = war });
        client.Hear(new SEBMonsterSpawnEventBody
        {
            monster = new PDNationWarMonsterInstance
            {
                instanceId = Id,
                monsterId = client.Do(() => Monster().monsterId),
                maxHP = 100,
                hp = 100,
                position = s_here,
                spawnedPosition = s_here,
            },
        });
        Steps(40);
        // The wars end in the order of the array: after the first the post is still listed (1),
        // after the second it is gone (0).
        foreach (var (war, left) in wars.Zip([1, 0]))
        {
            client.Hear(new SEBNationWarFinishedEventBody { declarationId = war.declarationId });
            Assert.Equal(left, client.Do(() => CsGameData.Instance.ListMonsterObjectInfo.Count(monster => monster.GetInstanceId() == Id)));
        }
    }

    [Fact]
    public void The_players_hero_is_not_created_again_as_another_hero()
    {
        var client = Play("Ayla");
        // The server's description of the player's own hero, with the same id, as if he had walked
        // into his own view.
        var me = Game.Run(() => Game.The<Entrance>().Describe(Game.People.Hero(client.HeroId)!));
        client.Do(() => client.Hear(new SEBHeroInterestAreaEnterEventBody { hero = me }));
        Steps(40);
        Assert.Empty(client.Children("OtherPlayer"));
    }

    [Fact]
    public void What_a_hero_does_while_his_model_is_loading_is_not_lost()
    {
        var (client, id) = (Play("Ayla"), Guid.NewGuid());
        var bo = Game.Run(() => Game.The<Entrance>().Describe(Game.People.Hero(client.HeroId)!));
        (bo.id, bo.position, bo.isRiding, bo.mountId, bo.mountLevel) = (id, s_here, true, SampleWorld.Ids.Mount.Stag, 1);
        // One Do for all four, so that no frame passes and the later events meet a hero whose
        // model isn't there yet.
        client.Do(() =>
        {
            client.Hear(new SEBHeroInterestAreaEnterEventBody { hero = bo });
            client.Hear(new SEBHeroMountGetOffEventBody { heroId = id });
            client.Hear(new SEBHeroMoveEventBody { heroId = id, position = new(6, 0, -20) });
            client.Hear(new SEBHeroHpRestoredEventBody { heroId = id, hp = 7 });
        });
        Steps(60);
        var shown = client.Do(() => (CsOtherPlayer)CsIngameData.Instance.IngameManagement!.GetHero(id)!);
        // He was announced riding at X = 3, so these values can only come from the later events. X
        // is rounded because he may stop slightly off 6.
        Assert.Equal((false, 7, 6), client.Do(() => (shown.IsTransformationStateMount(), shown.Hp, MathF.Round(shown.Node.Position.X))));
    }

    [Fact]
    public void The_last_blow_of_a_hero_who_leaves_still_counts()
    {
        var (client, id) = (Play("Ayla"), Guid.NewGuid());
        var bo = Game.Run(() => Game.The<Entrance>().Describe(Game.People.Hero(client.HeroId)!));
        (bo.id, bo.position) = (id, s_here);
        // The second hero is a copy of Ayla's description under a new id, so the client treats him
        // as somebody else.
        client.Do(() => { Tell(client, 's'); client.Hear(new SEBHeroInterestAreaEnterEventBody { hero = bo }); });
        Steps(60);
        var monster = client.Do(() => client.Children("Monster").First(node => node.Name == Id.ToString()).Get<CsMonster>());
        var blow = Blow(60);
        (blow.hitResult.attacker, blow.hitResult.skillId, blow.hitResult.chainSkillId, blow.hitResult.hitId) = (
            new PDHeroAttacker { heroId = id },
            1,
            1,
            1
        );
        // The cast has to come first: it starts the swing that the blow then waits for.
        client.Hear(new SEBHeroSkillCastEventBody { heroId = id, skillId = 1, chainSkillId = 1, heroTargetPosition = s_here });
        client.Hear(blow);
        Steps(2);
        Assert.Equal(100, client.Do(() => monster.Hp)); // his sword is still in the air
        // With the attacker gone no swing can land any more, so his leaving has to apply the
        // waiting blow.
        client.Hear(new SEBHeroExitEventBody { heroId = id });
        Steps(2);
        Assert.Equal(60, client.Do(() => monster.Hp));
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void The_last_blow_of_a_monster_that_disappears_still_counts()
    {
        var client = Play("Ayla");
        client.Do(() => Tell(client, 's'));
        Steps(60);
        var before = client.Hero.Hp;
        // The cast has to name a skill that this kind of monster owns, so it is taken from the
        // game data.
        var skill = client.Do(() =>
            CsGameData.Instance.MonsterInfoList.First(info => info.MonsterId == Monster().monsterId).MonsterOwnSkillList[0].SkillId
        );
        client.Hear(new SEBMonsterSkillCastEventBody { monsterInstanceId = Id, skillId = skill, skillTargetPosition = s_here });
        // Here hp is the hero's health after the hit, so 7 replaces whatever he had before.
        client.Hear(new SEBHeroHitEventBody
        {
            heroId = client.HeroId,
            hitResult = new() { attacker = new PDMonsterAttacker { monsterInstanceId = Id }, skillId = skill, hitId = 1, hp = 7 },
        });
        Steps(2);
        Assert.Equal(before, client.Hero.Hp); // its claws are still in the air
        client.Do(() => Tell(client, 'r'));
        Steps(2);
        Assert.Equal(7, client.Hero.Hp);
        Assert.Empty(client.Errors);
    }

    /// <summary>
    /// Call it inside client.Do, because 's' reads the client's game data. Every letter without a
    /// case of its own, not just 'd', becomes a fatal blow.
    /// </summary>
    static void Tell(SceneClient client, char letter)
    {
        SEBServerEventBody news = letter switch
        {
            's' => new SEBMonsterSpawnEventBody { monster = Monster() },
            'r' => new SEBMonsterRemovedEventBody { monsterInstanceId = Id },
            'o' => new SEBMonsterOwnershipChangeEventBody
            {
                instanceId = Id,
                ownerId = client.HeroId,
                ownerType = MonsterOwnerType.Controller,
            },
            'w' => Blow(95),
            'h' => Blow(91),
            _ => Blow(0),
        };
        client.Hear(news);
    }
}
