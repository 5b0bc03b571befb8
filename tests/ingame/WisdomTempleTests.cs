/*
 * Solves the temple's puzzle through a client and checks the board that the client shows. Enter
 * has to run first, because it sets the client that the other helpers use and waits for the full
 * board. Things reads the crystals or chests now visible, and Use walks to one and works on it.
 * The later tests feed events or calls to the client at awkward moments instead of playing the
 * puzzle through.
 */
using System.Numerics;
using ClientCommon;
using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>The temple's puzzles as a player solves them: walking to a crystal, pressing the button, and watching the board.</summary>
public sealed class WisdomTempleTests : SceneTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 30;

    /// <summary>
    /// Null until Enter has run.
    /// </summary>
    SceneClient _me = null!;
    /// <summary>
    /// The server's hero, not the client's. His place changes during a test, so he is looked up
    /// each time.
    /// </summary>
    Hero Hero => Game.People.Hero(_me.HeroId)!;

    /// <summary>
    /// Gives an empty array while the scene has no "Object" node, so that waiting code can poll it
    /// during loading. Inactive things are left out, which makes used crystals and opened chests
    /// disappear from the count.
    /// </summary>
    CsWisdomTempleObject[] Things(bool chests) =>
        _me.Do(() =>
            Scenes
                .FindNode("Object")
                ?.FindAll<CsWisdomTempleObject>()
                .Where(thing => thing.Node.Active && thing.IsRewardObject == chests)
                .ToArray()
            ?? []
        );

    void Use(CsWisdomTempleObject thing)
    {
        // One unit in front of the thing, within the 1.5 units demanded below.
        _me.Walk(_me.Do(() => thing.Node.Position) + new Vector3(0, 0, -1));
        // The button alone could belong to another crystal passed on the way, so the hero must
        // also stand still beside this one.
        Until(() =>
            _me.Do(() =>
                CsDungeonManager.Instance.IsStateViewButton
                && Player.IsStateIdle
                && Vector3.Distance(Player.Node.Position, thing.Node.Position) < 1.5f
            )
        );
        _me.Do(() => CsOffers.Instance.Accept());
        // Gives the interaction time to begin. Without it, the next wait could succeed before
        // anything has started.
        Settle();
        Until(() => _me.Do(() => !CsDungeonManager.Instance.IsStateinteracting));
        Assert.True(_me.Do(() => Player.IsStateIdle));
    }

    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();

    void Enter()
    {
        _me = Play("Ayla");
        _me.Do(() => CsDungeonManager.Instance.SendContinentExitForWisdomTempleEnter());
        Until(() => Things(chests: false).Length == 25, seconds: 40);
    }

    [Fact]
    public void A_crystal_changes_colour_when_used_and_a_solved_puzzle_gives_chests()
    {
        Enter();
        var crystal = Things(chests: false)[7];
        var colour = crystal.ObjectId;
        Use(crystal);
        // Colours run from 1 to 4 and start again: 2 becomes 3, and 4 becomes 4 % 4 + 1 = 1.
        Until(() => crystal.ObjectId == colour % 4 + 1);

        // A killed spirit completes a row of one colour.
        Until(() =>
        {
            // Repeated at each poll, since spirits may appear later. The array is a copy, because
            // a death can change the collection during the loop.
            Game.Run(() =>
                Array.ForEach(Hero.Place!.Monsters.Values.ToArray(), spirit => Game.The<Monsters>().Hurt(spirit, Hero, spirit.Hp))
            );
            return Things(chests: true).Length == 3;
        }, seconds: 120);
        Assert.Empty(Things(chests: false));
        // A positive dot product with the forward direction means that the chest is in the half of
        // the room before the hero.
        Assert.All(Things(chests: true), chest =>
            Assert.True(
                _me.Do(() => Vector3.Dot(chest.Node.Position - Player.Node.Position, Player.Node.Forward)) > 0,
                "The chest is behind the hero."
            )
        );
        Use(Things(chests: true)[0]);
        Until(() => Things(chests: true).Length == 2);

        // The temple continues even if the other chests stay closed.
        Until(() => Things(chests: true).Length == 0, seconds: 40);
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void Crystals_that_still_had_to_change_do_not_outlast_the_puzzle()
    {
        Enter();
        // One row of five crystals, all with object 4, in columns 0 to 4.
        var row = new SEBWisdomTempleColorMatchingMonsterKillEventBody
        {
            createdColorMatchingObjectInsts = [.. Enumerable.Range(0, 5).Select(col => new PDWisdomTempleColorMatchingObjectInstance
            {
                instanceId = 1 + col,
                objectId = 4,
                col = col,
            })],
        };
        // The same row is heard three times with no step between, so changes are still waiting
        // when the puzzle is completed.
        for (var i = 0; i < 3; i++)
            _me.Hear(row);
        _me.Hear(new SEBWisdomTemplePuzzleCompletedEventBody { level = 30, maxHP = 1000, hp = 1000 });
        // Time for late changes to take effect. A crystal created after the end would be found
        // below.
        Steps(150);
        Assert.Empty(Things(chests: false));
        Assert.Empty(_me.Errors);
    }

    [Fact]
    public void Whoever_gives_up_while_the_crystals_are_judged_is_not_told_that_this_is_impossible()
    {
        Enter();
        // Both calls share one Do, so the check comes while the request to leave is still
        // unanswered.
        _me.Do(() =>
        {
            CsDungeonManager.Instance.SendWisdomTempleAbandon();
            CsDungeonManager.Instance.WisdomTempleColorMatchingObjectCheck();
        });
        Until(() => _me.Stands && Hero.Place is { IsContinent: true }, seconds: 40);
        Assert.False(_me.Do(() => CsPanelModal.IsAsking));
    }
}
