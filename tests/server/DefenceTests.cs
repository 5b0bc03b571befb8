/*
 * Lets a monster strike a hero whose companion has a huge amount of one defence, once with the
 * defence expected to work and once with the other, and compares the damage.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What protects heroes from whose blows.</summary>
public sealed class DefenceTests : BraveWorld
{
    [Theory]
    [InlineData(Ids.Monster.Boar, Attr.PhysicalDefense)]
    [InlineData(Ids.Monster.OldTyrant, Attr.PhysicalDefense)]
    [InlineData(Ids.Monster.LampWisp, Attr.MagicalDefense)]
    [InlineData(Ids.Monster.Gatekeeper, Attr.MagicalDefense)]
    [InlineData(EliteMonsterFacts.Drake, Attr.MagicalDefense)]
    public void Magic_defence_helps_against_light_and_fire_only(int monsterId, Attr right)
    {
        var ayla = Veteran("Ayla");
        int HurtWith(Attr defence)
        {
            Change(ayla, hero =>
            {
                // Full health and a replaced creature list keep the two blows independent: the
                // companion of the previous call, with the other defence, is gone.
                hero.Sheet.Hp = Game.The<Growth>().MaxHpOf(hero);
                var friend = new PDHeroCreature { instanceId = Guid.NewGuid(), additionalAttrIds = [], skills = [] };
                friend.baseAttrs = [new() { attrId = (int)defence, baseValue = 1_000_000 }];
                (hero.State<Creatures.Den>().Creatures, hero.State<Creatures.Den>().Companion) = ([friend], friend.instanceId);
                Game.The<Battle>().Attack(new(500, Game.Data.Monster(monsterId)!, hero.Place!, hero.Position), hero);
            });
            return Assert.Single(ayla.Heard<SEBHeroHitEventBody>()).hitResult.damage;
        }
        var wrong = right == Attr.MagicalDefense ? Attr.PhysicalDefense : Attr.MagicalDefense;
        // A million of the matching defence brings the damage down to 1; the same amount of the
        // other must leave at least 2, which shows that it did not count.
        Assert.Equal(1, HurtWith(right));
        Assert.InRange(HurtWith(wrong), 2, 1000);
    }
}
