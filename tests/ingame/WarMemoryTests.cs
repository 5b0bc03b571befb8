/*
 * Plays the war memory dungeon with real clients against the game's server side and checks what
 * touching a stone does to a hero. Tests log in with Play, search for the dungeon and wait until
 * three stones stand. Touch then walks to a stone, accepts the offer and waits for the server to
 * transform the hero. IsMonster reads the server's view, while Player and Stones read the
 * client's, and the tests compare the two. Until polls while the war goes on, so waits near the
 * stones include IsUnhurt to keep the hero alive.
 */
using System.Numerics;
using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>The stones in the war memory: the first hero to touch one gets a monster's body for a while.</summary>
public sealed class WarMemoryTests : SceneTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 30;

    /// <summary>
    /// Each test has to assign it before it uses Hero, IsMonster, Stones or the helpers below.
    /// </summary>
    SceneClient _me = null!;
    Hero Hero => Game.People.Hero(_me.HeroId)!;
    bool IsMonster => Game.Run(() => Game.The<Transformations>().HasOne(Hero));

    /// <summary>
    /// Gives an empty array while the dungeon's "Object" node does not exist yet, so it can be
    /// polled during loading. Inactive stones do not count.
    /// </summary>
    CsWarMemoryObject[] Stones =>
        _me.Do(() => Scenes.FindNode("Object")?.FindAll<CsWarMemoryObject>().Where(stone => stone.Node.Active).ToArray() ?? []);

    [Fact]
    public void A_touched_stone_gives_the_hero_a_stronger_body_for_a_while()
    {
        _me = Play("Ayla");
        var friend = Play("Bo");
        foreach (var client in new[] { _me, friend })
            client.Do(() => CsDungeonKind.Of(EnDungeon.WarMemory)!.Search(false, 1));
        Until(() => Stones.Length == 3 && friend.Sees(_me) != null, seconds: 60);
        // Taken before the touch, as the yardstick both for the stronger body and for the exact
        // return to normal.
        var own = _me.Do(() => CsGameData.Instance.MyHeroInfo!.MaxHp);
        Touch(Stones[0]);
        // One touch must make all three stones vanish, not just the one that was used.
        Until(() => Stones.Length == 0 && _me.Do(() => CsGameData.Instance.MyHeroInfo!.MaxHp) > own);
        // Checks the friend's view as well. While he cannot see the hero, Seen gives (false, 0),
        // which satisfies neither this wait nor the last one.
        Until(() => Seen() is (true, var stronger) && stronger > own);
        Until(() => !IsMonster, seconds: 40);
        Until(() => _me.Do(() => CsGameData.Instance.MyHeroInfo!.MaxHp) == own);
        Until(() => Seen() == (false, own));
        Assert.Empty(_me.Errors.Concat(friend.Errors));

        (bool, int) Seen() => friend.Do(() => friend.Sees(_me) is { } hero ? (hero.IsTransformationStateMonster(), hero.MaxHp) : default);
    }

    [Fact]
    public void The_board_no_longer_ranks_a_hero_who_has_left()
    {
        _me = Play("Ayla");
        var friend = Play("Bo");
        foreach (var client in new[] { _me, friend })
            client.Do(() => CsDungeonKind.Of(EnDungeon.WarMemory)!.Search(false, 1));
        Until(() => Stones.Length == 3 && _me.Sees(friend) != null, seconds: 60);
        // Set directly in this client's manager: 900 points put the friend ahead and push the hero
        // to rank 2, without any fighting.
        _me.Do(() => CsDungeonManager.Instance.SetWarMemoryPoint(friend.HeroId, 900, 1, false));
        Until(() => Rank() == "2");
        friend.Do(() => CsDungeonKind.Now!.Leave());
        // The friend's points must go when he does; otherwise the hero would stay second to
        // someone absent.
        Until(() => Rank() == "1");

        string Rank() => _me.Do(() =>
            Scenes.GetNode("Canvas/PanelDungeonQuest/PanelDungeon/ImageBackground/ImageDungeonValue2/TextValue").Get<Label>().Text
        );
    }

    [Fact]
    public void A_hero_who_turns_away_before_he_hears_that_the_stone_has_worked_gets_its_body_all_the_same()
    {
        _me = Play("Ayla");
        _me.Do(() => CsDungeonKind.Of(EnDungeon.WarMemory)!.Search(false, 1));
        Until(() => Stones.Length == 3, seconds: 60);
        // Set only now, so that joining the war is not slowed down. Touch waits for the server's
        // view, so when it returns the client has yet to hear of the change.
        Lag = 6;
        Touch(Stones[0]);
        _me.App.Input.KeyDown(Key.S);
        Settle(6);
        _me.App.Input.KeyUp(Key.S);
        // Both sides must agree: the server has transformed the hero, and his client shows it
        // although he was walking when the news came.
        Assert.True(IsMonster);
        Assert.True(_me.Do(() => Player.IsTransformationStateMonster()));
        Assert.Empty(_me.Errors);
    }

    /// <summary>The next wave begins before he has to give back his body, and brings new stones to where he stands.</summary>
    [Fact]
    public void A_hero_is_offered_no_second_body_before_he_is_himself_again()
    {
        _me = Play("Ayla");
        _me.Do(() => CsDungeonKind.Of(EnDungeon.WarMemory)!.Search(false, 1));
        Until(() => Stones.Length == 3, seconds: 60);
        Touch(Stones[0]);
        Until(() => Stones.Length == 0);
        // Clears the wave so that the next one, with new stones, starts while the hero still has
        // the monster's body.
        KillAll(Hero);
        Until(() => IsUnhurt() && Stones.Length == 3);
        for (var i = 0; i < 30; i++)
        {
            // IsUnhurt comes first because it refills his health at every step, without which he
            // could die during the wait.
            Assert.True(IsUnhurt() && IsMonster && !IsOffered());
            Steps(1);
        }
        Until(() => IsUnhurt() && IsOffered(), seconds: 40);
        Assert.False(IsMonster);

        bool IsOffered() => _me.Do(() => CsOffers.Instance.Offer is CsOfferDungeon);
    }

    [Fact]
    public void Only_a_hero_who_stands_still_touches_a_stone()
    {
        _me = Play("Ayla");
        _me.Do(() => CsDungeonKind.Of(EnDungeon.WarMemory)!.Search(false, 1));
        Until(() => Stones.Length == 3, seconds: 60);
        StandBeside(Stones[0]);
        _me.App.Input.KeyDown(Key.W);
        Until(() => IsUnhurt() && _me.Do(() => Player.State == CsHero.EnState.MoveByJoystic));
        // Accepting while the key is held must do nothing: no request is pending and the hero
        // keeps walking.
        _me.Do(() => CsOffers.Instance.Accept());
        Assert.Equal((false, CsHero.EnState.MoveByJoystic), (_me.Do(() => CsDungeonManager.Instance.WaitResponse), _me.Do(() => Player.State)));
        _me.App.Input.KeyUp(Key.W);
        // The same stone works once he stands still, so it was the movement that prevented the
        // touch before.
        Touch(Stones[0]);
    }

    /// <summary>Until the server has transformed the hero.</summary>
    void Touch(CsWarMemoryObject stone)
    {
        StandBeside(stone);
        _me.Do(() => CsOffers.Instance.Accept());
        Until(() => IsUnhurt() && IsMonster);
    }

    void StandBeside(CsWarMemoryObject stone)
    {
        // One unit in front of the stone, near enough for its button without standing in it.
        _me.Walk(_me.Do(() => stone.Node.Position) + new Vector3(0, 0, -1));
        // Waits for idleness too, since a stone cannot be touched while walking.
        Until(() => _me.Do(() => CsDungeonManager.Instance.IsStateViewButton && Player.IsStateIdle));
    }

    /// <summary>The war continues around the stones, and this hero has no gear.</summary>
    bool IsUnhurt() => Game.Run(() => Hero.Sheet.Hp = Game.The<Growth>().MaxHpOf(Hero)) > 0;

    /// <summary>
    /// To be read inside a client's Do, as the callers here do, because the singleton has to be
    /// that client's own.
    /// </summary>
    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
}
