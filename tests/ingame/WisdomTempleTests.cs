using System.Numerics;
using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>The riddles of the temple as a player solves them: he walks to a crystal, presses the button, and watches the board.</summary>
public sealed class WisdomTempleTests : SceneTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 30;

    SceneClient _me = null!;
    Hero Hero => Game.People.Hero(_me.HeroId)!;

    CsWisdomTempleObject[] Things(bool chests) => _me.Do(() => Scenes.FindNode("Object")?.FindAll<CsWisdomTempleObject>().Where(thing => thing.Node.Active && thing.IsRewardObject == chests).ToArray() ?? []);

    void Use(CsWisdomTempleObject thing)
    {
        _me.Walk(_me.Do(() => thing.Node.Position) + new Vector3(0, 0, -1));
        Until(() => _me.Do(() => CsDungeonManager.Instance.IsStateViewButton && Player.IsStateIdle && Vector3.Distance(Player.Node.Position, thing.Node.Position) < 1.5f));
        _me.Do(() => CsOffers.Instance.Accept());
        Until(() => _me.Do(() => CsDungeonManager.Instance.IsStateinteracting));
        Until(() => _me.Do(() => !CsDungeonManager.Instance.IsStateinteracting));
        Assert.True(_me.Do(() => Player.IsStateIdle));
    }

    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();

    [Fact]
    public void A_touched_crystal_turns_to_its_next_colour_and_the_solved_board_leaves_chests()
    {
        _me = Play("Ayla");
        _me.Do(() => CsDungeonManager.Instance.SendContinentExitForWisdomTempleEnter());
        Until(() => Things(chests: false).Length == 25, seconds: 40);
        var crystal = Things(chests: false)[7];
        var colour = crystal.ObjectId;
        Use(crystal);
        Until(() => crystal.ObjectId == colour % 4 + 1);

        // A spirit that falls leaves a whole row of one colour.
        Until(() =>
        {
            Game.Run(() => Array.ForEach(Hero.Place!.Monsters.Values.ToArray(), spirit => Game.The<Monsters>().Hurt(spirit, Hero, spirit.Hp)));
            return Things(chests: true).Length == 3;
        }, seconds: 120);
        Assert.Empty(Things(chests: false));
        Assert.All(Things(chests: true), chest => Assert.True(_me.Do(() => Vector3.Dot(chest.Node.Position - Player.Node.Position, Player.Node.Forward)) > 0, "It stands behind him."));
        Use(Things(chests: true)[0]);
        Until(() => Things(chests: true).Length == 2);

        // Who leaves the others closed goes on without them.
        Until(() => Things(chests: true).Length == 0, seconds: 40);
        Assert.Empty(_me.Errors);
    }
}
