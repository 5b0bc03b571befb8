/*
 * Adds the favours 51 to 69, in which the hero carries messages, touches things or gathers from
 * monsters. FavoursBetweenPeople first puts the objects in place and then adds each favour
 * together with its reward, which is matched by the id alone. Most become available after a quest
 * of the main story and go through Favour; those bound to a level go through WordAt to SubQuest
 * directly.
 */
namespace SampleWorld;

/// <summary>
/// Small scenes between people whom the hero knows. From level 20 on there are three per level, including the other favours.
/// </summary>
sealed partial class WorldBuilder
{
    void FavoursBetweenPeople()
    {
        // Places the five objects that favours 51, 53, 63, 66 and 67 name. A new favour with a
        // thing needs a Fixture there too.
        ThingsOfFavours();

        // Emil both gives this favour and receives the hero afterwards, unlike in the messages,
        // where the two are always different people.
        Favour(51, after: 31, SubTouch, Ids.Npc.Emil, Ids.Npc.Emil, count: 1, thing: Ids.Object.SeaEdge);
        Thank(51, Ids.Item.Bait, 20);
        Word(52, after: 31, Ids.Npc.Dara, Ids.Npc.Marn);
        Thank(52, Ids.Item.LargePotion, 6);

        Favour(53, after: 32, SubTouch, Ids.Npc.Bram, Ids.Npc.Nell, count: 1, thing: Ids.Object.Hinge);
        Thank(53, Ids.Item.Whetstone, 4);
        Word(54, after: 32, Ids.Npc.Linnet, Ids.Npc.Tamsin);
        Thank(54, Ids.Item.LargePotion, 6);

        Word(55, after: 33, Ids.Npc.Pim, Ids.Npc.Nell);
        Thank(55, Ids.Item.SkillPage, 8);

        // The main story has no quests at this level.
        WordAt(56, level: 23, Ids.Npc.Jory, Ids.Npc.Emil);
        Thank(56, Ids.Item.FeatherDust, 25);
        WordAt(57, level: 23, Ids.Npc.Tobb, Ids.Npc.Hob);
        Thank(57, Ids.Item.MountFeed, 25);
        WordAt(58, level: 23, Ids.Npc.Teodric, Ids.Npc.Ysolde);
        Thank(58, Ids.Item.SkillPage, 8);

        Word(59, after: 34, Ids.Npc.Osk, Ids.Npc.Quill);
        Thank(59, Ids.Item.CampToken, 15);
        // A gathering names a monster and a rate instead of a thing, so it needs no object in
        // ThingsOfFavours.
        Favour(60, after: 34, SubGather, Ids.Npc.Ivo, Ids.Npc.Nell, count: 3, monster: Ids.Monster.FrostSlime, rate: 7000);
        Thank(60, Ids.Item.GradeThread, 3);

        Word(61, after: 35, Ids.Npc.Kesh, Ids.Npc.Greta);
        Thank(61, Ids.Item.LargePotion, 8);
        Favour(62, after: 35, SubGather, Ids.Npc.Teodric, Ids.Npc.Ysolde, count: 5, monster: Ids.Monster.SandHulk, rate: 8000);
        Thank(62, Ids.Item.JadeSoulstone, 1);

        Favour(63, after: 36, SubTouch, Ids.Npc.Tamsin, Ids.Npc.Greta, count: 1, thing: Ids.Object.CakeTable);
        Thank(63, Ids.Item.MountFeed, 30);
        Word(64, after: 36, Ids.Npc.Ivo, Ids.Npc.Selma);
        Thank(64, Ids.Item.RefiningSalt, 8);

        // The same two people as in 64, but one quest later and with another message. The id keeps
        // the two apart, so this is no duplicate.
        Word(65, after: 37, Ids.Npc.Ivo, Ids.Npc.Selma);
        Thank(65, Ids.Item.Whetstone, 5);
        // The count of 4 takes all four lanterns that ThingsOfFavours places. As a hero's changes
        // to them stay, a higher count could not be reached.
        Favour(66, after: 37, SubTouch, Ids.Npc.Teodric, Ids.Npc.Ysolde, count: 4, thing: Ids.Object.PaperLantern);
        Thank(66, ConstellationFacts.Essence, 3);

        Favour(67, after: 38, SubTouch, Ids.Npc.Greta, Ids.Npc.Greta, count: 3, thing: Ids.Object.SoupBowl);
        Thank(67, Ids.Item.LargePotion, 8);
        Word(68, after: 38, Ids.Npc.Emil, Ids.Npc.Maud);
        Thank(68, Ids.Item.DiaPouch, 2);

        Favour(69, after: 39, SubGather, Ids.Npc.Wren, Ids.Npc.Emil, count: 4, monster: Ids.Monster.DewSlime, rate: 8000);
        Thank(69, Ids.Item.SkillPage, 10);
    }

    /// <summary>Somebody has a message for somebody else, and the hero delivers it.</summary>
    void Word(int id, int after, int from, int to) => Favour(id, after, SubTouch, from, to, count: 0);

    /// <summary>The same, but available from a level on, wherever the hero is in the story.</summary>
    void WordAt(int id, int level, int from, int to) =>
        SubQuest(id, 2, level, SubTouch, level, count: 0, monster: 0, thing: 0, rate: 10_000, from, to);

    /// <summary>Each hero has its own copy of these objects, so what it did to them stays.</summary>
    void ThingsOfFavours()
    {
        // A single spot is enough here and for the next two objects, because their favours ask for
        // a count of 1.
        Fixture(Ids.Object.SeaEdge, Ids.Continent.CandleBay, "shell", seconds: 3, again: 0, new Spot(22, .06f, -30, 80));
        Fixture(Ids.Object.Hinge, Ids.Continent.GilderWood, "none", seconds: 4, again: 0, new Spot(2.6f, .11f, 8.6f));
        Fixture(Ids.Object.CakeTable, Ids.Continent.LanternfallPass, "table", seconds: 2.5f, again: 0, new Spot(-12.5f, .94f, -57.5f, 20));
        // One spot for each lantern that favour 66 counts. Taking one away means lowering the
        // count there as well.
        Fixture(
            Ids.Object.PaperLantern,
            Ids.Continent.Cinder,
            "lantern",
            seconds: 2,
            again: 0,
            new(63, 1.02f, -50.5f, 160),
            new(57.5f, 1.02f, -47.5f, 60),
            new(62.5f, 1.02f, -41.5f, 300),
            new(56, 1.04f, -42, 20)
        );
        // Three bowls for the count of 3 in favour 67, so the hero has to visit each of them.
        Fixture(
            Ids.Object.SoupBowl,
            Ids.Continent.LanternfallPass,
            "bowl",
            seconds: 2,
            again: 0,
            new(-3, .64f, -52),
            new(-7, .74f, -53),
            new(-11, .97f, -52)
        );
    }
}
