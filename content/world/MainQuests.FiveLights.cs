/*
 * Lists quests 18 to 40 of the main story and places the objects that they and other features
 * refer to. In FiveLights, a Quest call gives the task, who asks, who waits and the level, and the
 * Bring, Dress and Show calls after it attach to the same quest number. ThingsOfTheLands sets down
 * lamps, doors and things to pick up by continent and spot. The two methods meet in the object
 * ids, and the Delve quests meet MainQuestDungeons in the dungeon ids.
 */
namespace SampleWorld;

/// <summary>The second part of the story: five lamps, from the lighthouse through the wood to the pass, and who they are for.</summary>
sealed partial class WorldBuilder
{
    /// <summary>
    /// Equals the number of the final Quest call below, so it must grow along with the story.
    /// </summary>
    const int LastQuest = 40;

    void FiveLights()
    {
        // A Drive quest names a cart, and its way leads from the giver, Marn, to the receiver,
        // Quill.
        Quest(18, Drive, Ids.Npc.Marn, Ids.Npc.Quill, level: 10, minutes: 5, say: 2, thanks: 2, count: 1, cart: Ids.Cart.Supper);
        // Cloth is passed as a function and not as an id, so that the piece can be worked out per
        // job: for job 3 at tier 2 it is 3202.
        Dress(18, Cloth, tier: 2);
        Quest(
            19,
            Hunt,
            Ids.Npc.Teodric,
            Ids.Npc.Teodric,
            level: 11,
            minutes: 5,
            say: 2,
            thanks: 1,
            monster: Ids.Monster.RubyScarab,
            count: 8,
            shape: Ids.Monster.SandHulk
        );
        Bring(19, Ids.Item.AmberSoulstone, 1);
        // The count of 4 equals the number of Mosaic spots placed below; with fewer spots one of
        // them would have to be used twice.
        Quest(20, Touch, Ids.Npc.Teodric, Ids.Npc.Ysolde, level: 12, minutes: 5, say: 1, thanks: 2, thing: Ids.Object.Mosaic, count: 4);
        Bring(20, Ids.Item.SkillPage, 4);
        Quest(21, Talk, Ids.Npc.Ysolde, Ids.Npc.Maud, level: 12, minutes: 5, say: 1, thanks: 2);
        Bring(21, Ids.Item.Potion, 10);
        Quest(22, Hunt, Ids.Npc.Maud, Ids.Npc.Maud, level: 13, minutes: 5, say: 2, thanks: 1, monster: Ids.Monster.StairCrab, count: 10);
        Bring(22, Ids.Item.RefiningSalt, 5);
        // A Gather quest has a rate beside its count. This one is lower than the 7500 of quests 30
        // and 39, but it asks for only six.
        Quest(
            23,
            Gather,
            Ids.Npc.Maud,
            Ids.Npc.Jory,
            level: 13,
            minutes: 5,
            say: 2,
            thanks: 2,
            monster: Ids.Monster.Gull,
            count: 6,
            rate: 6500
        );
        Bring(23, Ids.Item.GoldPouch, 2);
        // The quest's level, 14, is also the level given to the Shore dungeon, from which its
        // fights take their rewards. Quests 32, 37 and 40 match their dungeons in the same way, so
        // change both together.
        Quest(24, Delve, Ids.Npc.Jory, Ids.Npc.Maud, level: 14, minutes: 5, say: 2, thanks: 2, dungeon: Ids.Dungeon.Shore, count: 1);
        Bring(24, Ids.Item.Whetstone, 5);
        Quest(25, Touch, Ids.Npc.Maud, Ids.Npc.Maud, level: 14, minutes: 5, say: 2, thanks: 2, thing: Ids.Object.SeaLamp, count: 1);
        // Means the item whose id comes right after the ruby soulstone, and therefore relies on
        // consecutive ids; the jade reward of quest 33 does the same.
        Bring(25, Ids.Item.RubySoulstone + 1, 1);
        Quest(26, Talk, Ids.Npc.Marn, Ids.Npc.Selma, level: 15, minutes: 5, say: 2, thanks: 2);
        Bring(26, Ids.Item.FeatherDust, 20);
        // Walking has no monster, object or dungeon from which a goal could be found, so the spot
        // is given directly.
        Quest(27, Walk, Ids.Npc.Selma, Ids.Npc.Nell, level: 17, minutes: 5, say: 2, thanks: 2, at: new(2.5f, -.1f, -14.2f), count: 1);
        Dress(27, Weapon, tier: 3);
        // Names the same monster that quest 28 then sends the hero to hunt.
        Show(27, Ids.Monster.LeafBoar);
        Quest(28, Hunt, Ids.Npc.Nell, Ids.Npc.Nell, level: 18, minutes: 5, say: 2, thanks: 1, monster: Ids.Monster.LeafBoar, count: 10);
        Dress(28, Cloth, tier: 3);
        // Needs the four Jetty spots below, one for each of the count.
        Quest(29, Touch, Ids.Npc.Nell, Ids.Npc.Osk, level: 18, minutes: 5, say: 2, thanks: 2, thing: Ids.Object.Jetty, count: 4);
        Bring(29, Ids.Item.MountFeed, 20);
        // A quest may have several Bring calls; this one adds the egg to the feed of the line
        // before.
        Bring(29, CreatureFacts.Egg, 1);
        Quest(
            30,
            Gather,
            Ids.Npc.Osk,
            Ids.Npc.Osk,
            level: 19,
            minutes: 5,
            say: 2,
            thanks: 1,
            monster: Ids.Monster.BarkHulk,
            count: 8,
            rate: 7500
        );
        Bring(30, Ids.Item.GradeThread, 3);
        Quest(
            31,
            Hunt,
            Ids.Npc.Osk,
            Ids.Npc.Osk,
            level: 20,
            minutes: 5,
            say: 2,
            thanks: 1,
            monster: Ids.Monster.HornedGrub,
            count: 6,
            shape: Ids.Monster.BarkHulk
        );
        Bring(31, Ids.Item.LargePotion, 10);
        Quest(32, Delve, Ids.Npc.Osk, Ids.Npc.Osk, level: 21, minutes: 5, say: 2, thanks: 2, dungeon: Ids.Dungeon.LampInTheWood, count: 1);
        Bring(32, Ids.Item.Whetstone, 8);
        Quest(33, Touch, Ids.Npc.Osk, Ids.Npc.Ysolde, level: 22, minutes: 5, say: 1, thanks: 2, thing: Ids.Object.HillLamp, count: 1);
        Bring(33, Ids.Item.JadeSoulstone + 1, 1);
        Bring(33, ConstellationFacts.Essence, 3);
        Quest(34, Drive, Ids.Npc.Nell, Ids.Npc.Ivo, level: 24, minutes: 5, say: 2, thanks: 2, count: 1, cart: Ids.Cart.Post);
        // Tier 4 requires level 24, exactly the level of this quest. The earlier Dress calls also
        // stay at or above the level of their tier, so moving such a quest down could give a hero
        // gear that is still too high.
        Dress(34, Weapon, tier: 4);
        Quest(35, Hunt, Ids.Npc.Greta, Ids.Npc.Greta, level: 25, minutes: 5, say: 2, thanks: 2, monster: Ids.Monster.SnowBoar, count: 10);
        Dress(35, Cloth, tier: 4);
        Quest(36, Touch, Ids.Npc.Ivo, Ids.Npc.Selma, level: 26, minutes: 5, say: 1, thanks: 2, thing: Ids.Object.FifthLamp, count: 1);
        Bring(36, Ids.Item.SkillPage, 10);
        // The quest's own row knows just the dungeon; its five steps and the gate are set up in
        // MainQuestDungeons.
        Quest(
            37,
            Delve,
            Ids.Npc.Teodric,
            Ids.Npc.Teodric,
            level: 27,
            minutes: 5,
            say: 2,
            thanks: 2,
            dungeon: Ids.Dungeon.OtherSide,
            count: 1
        );
        Bring(37, Ids.Item.RefiningSeal, 2);
        Quest(
            38,
            Hunt,
            Ids.Npc.Greta,
            Ids.Npc.Ivo,
            level: 28,
            minutes: 5,
            say: 2,
            thanks: 2,
            monster: Ids.Monster.NightWolf,
            count: 8,
            shape: Ids.Monster.Tyrant
        );
        Bring(38, Ids.Item.MendingOil, 3);
        Quest(
            39,
            Gather,
            Ids.Npc.Ivo,
            Ids.Npc.Ivo,
            level: 29,
            minutes: 5,
            say: 2,
            thanks: 1,
            monster: Ids.Monster.IceHulk,
            count: 10,
            rate: 7500
        );
        Bring(39, Ids.Item.Whetstone, 10);
        // The last quest ends with Marn, who also gave the first one of this part.
        Quest(40, Delve, Ids.Npc.Ivo, Ids.Npc.Marn, level: 30, minutes: 5, say: 2, thanks: 3, dungeon: Ids.Dungeon.FifthLight, count: 1);
        // The ids of the costume and title items are a base plus the number of the costume or
        // title, so the rewards follow when the base moves.
        Bring(40, CostumeFacts.CostumeItem + CostumeFacts.FiveLands, 1);
        Bring(40, TitleFacts.TitleItem + TitleFacts.Keeper, 1);
        Bring(40, Ids.Item.DiaPouch, 20);
    }

    /// <summary>The lamps and other objects that this part is about.</summary>
    void ThingsOfTheLands()
    {
        // The arguments after again are spots, as many as needed; a fourth number in a spot is its
        // yaw, which is left out here.
        Fixture(
            Ids.Object.Mosaic,
            Ids.Continent.Cinder,
            "tiles",
            seconds: 2.5f,
            again: 120,
            new(50, 1.02f, -47),
            new(54, 1.04f, -40),
            new(58, 1.02f, -52),
            new(66, 1.02f, -42)
        );
        // The name at the end gives this lamp a look of its own, as it does for the fifth lamp;
        // the sea and hill lamps leave it out.
        GreatLamp(Ids.Object.OldLamp, Ids.Continent.Cinder, new Spot(68, 1.02f, -51.5f, 250), "beacon-old");
        // A single spot is enough, since quest 25 counts one touch.
        GreatLamp(Ids.Object.SeaLamp, Ids.Continent.CandleBay, new Spot(53, 6.88f, 53, 300));
        Fixture(Ids.Object.Bell, Ids.Continent.CandleBay, "bell", seconds: 2, again: 0, new Spot(12.3f, .82f, -5.4f, 160));
        // The yaw differs from spot to spot because each piece of jetty lies at its own angle on
        // the shore.
        Fixture(
            Ids.Object.Jetty,
            Ids.Continent.GilderWood,
            "jetty",
            seconds: 2.5f,
            again: 10,
            new(.9f, -.39f, 1.8f, 110),
            new(2.9f, -.34f, -13.9f, 55),
            new(11.2f, -.39f, -20.1f, 20),
            new(21.5f, -.38f, -20.6f, 345)
        );
        // Stands on the very spot of the first step of the LampInTheWood dungeon, which quest 32
        // visits before quest 33 asks for this lamp. Moving one calls for moving the other.
        GreatLamp(Ids.Object.HillLamp, Ids.Continent.GilderWood, new Spot(-39, 8.09f, 31, 140));
        GreatLamp(Ids.Object.FifthLamp, Ids.Continent.LanternfallPass, new Spot(-2, 9.34f, 33, 190), "beacon-fifth");
        Fixture(Ids.Object.WideDoor, Ids.Continent.LanternfallPass, "door-wide", seconds: 2, again: 0, new Spot(.6f, 7.21f, 21.9f, 337));

        // Not used by the quests above but by the second trial for a change of class and by a
        // chapter of the first life. Both count to 3, so the four spots leave one to spare.
        Fixture(
            Ids.Object.PathLamp,
            Ids.Continent.CandleBay,
            "lamp",
            seconds: 2,
            again: 60,
            new(20, 7, 58),
            new(34, 7, 58),
            new(46, 7, 58),
            new(10, 6.95f, 54)
        );
        Thing(
            Ids.Object.Form,
            Ids.Continent.TallowCross,
            "paper",
            seconds: 1.5f,
            again: 60,
            new(9, 1, -16),
            new(-14, 1, 3),
            new(14, 1, 12),
            new(-4, 1, -33)
        );
        // These lie in GilderWood like the jetty, but come back after 15, where the forms in
        // TallowCross take 60.
        Thing(
            Ids.Object.Mushroom,
            Ids.Continent.GilderWood,
            "mushroom",
            seconds: 2,
            again: 15,
            new(60, 3.03f, 52),
            new(66, 2.26f, 50),
            new(57, 2.20f, 44),
            new(48, 2.70f, 60)
        );
        Fixture(
            Ids.Object.Signpost,
            Ids.Continent.LanternfallPass,
            "signpost",
            seconds: 2.5f,
            again: 120,
            new(8, -.53f, -26, 40),
            new(6, .39f, 8, 200),
            new(3, 8.51f, 50, 100),
            new(12, .74f, 72, 300)
        );
        // Three spots only, so a task that asks for more than three pebbles has to wait for one to
        // return.
        Thing(
            Ids.Object.Pebble,
            Ids.Continent.LanternfallPass,
            "pebble",
            seconds: 2,
            again: 15,
            new(-12, .95f, -46),
            new(10, -.33f, -10),
            new(48, 3.37f, 0)
        );
    }
}
