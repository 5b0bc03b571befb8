/*
 * Adds the side quests numbered 9 to 35, each with one item as thanks, and the five daily lamp
 * quests 41 to 45. FavoursOfTheLands isn't a feature of its own: SubQuests calls it between its
 * own favours and its hunts. It pairs each Favour with a Thank of the same number and ends with
 * LampTurns. LampTurns numbers its quests from LampFacts, whose functions work out which of them
 * belongs to a day.
 */
namespace SampleWorld;

/// <summary>Once the five lamps burn, somebody has to fill them: a different one each day.</summary>
public static class LampFacts
{
    /// <summary>
    /// The turns take quest numbers 41 to 45, so no favour may use those. Lamps has to match the
    /// number of rows in LampTurns, or TurnOf could name a quest that doesn't exist.
    /// </summary>
    public const int FirstTurn = 41, Lamps = 5;

    public static bool IsTurn(int questId) => questId is >= FirstTurn and < FirstTurn + Lamps;
    /// <summary>
    /// Drops the time of day, so the answer stays the same for a whole date. The remainder runs
    /// from 0 to 4: a DayNumber that ends in 3 or 8 gives 44, and the day after 45 is 41 again.
    /// </summary>
    public static int TurnOf(DateTime day) => FirstTurn + DateOnly.FromDateTime(day).DayNumber % Lamps;
}

/// <summary>Favours alongside the second part of the story. Each gives material for the feature that opens next.</summary>
sealed partial class WorldBuilder
{
    void FavoursOfTheLands()
    {
        // The story quest in after unlocks the favour and also sets the level that its pay is
        // worked out from. A touch favour names a thing and leaves monster at 0.
        Favour(9, after: 9, SubTouch, Ids.Npc.Ysolde, Ids.Npc.Ysolde, count: 3, thing: Ids.Object.Herb);
        Thank(9, Ids.Item.WhetstoneShard, 6);
        Favour(10, after: 10, SubHunt, Ids.Npc.Hob, Ids.Npc.Hob, count: 6, monster: Ids.Monster.MossHulk);
        Thank(10, Ids.Item.MountFeed, 12);
        // Hunts and gathers both name a monster. Only the gathers pass a rate, here 7000; the
        // others keep the default of 10_000.
        Favour(11, after: 12, SubGather, Ids.Npc.Quill, Ids.Npc.Quill, count: 5, monster: Ids.Monster.Scarab, rate: 7000);
        Thank(11, Ids.Item.CampToken, 12);
        Favour(12, after: 17, SubHunt, Ids.Npc.Kesh, Ids.Npc.Kesh, count: 8, monster: Ids.Monster.EmberSlime);
        Thank(12, Ids.Item.SkillPage, 4);
        // Giver and receiver may differ: Dara asks, and Marn hears the report.
        Favour(13, after: 18, SubTouch, Ids.Npc.Dara, Ids.Npc.Marn, count: 3, thing: Ids.Object.Crate);
        Thank(13, Ids.Item.GoldPouch, 2);
        Favour(14, after: 19, SubGather, Ids.Npc.Teodric, Ids.Npc.Teodric, count: 5, monster: Ids.Monster.SandHulk, rate: 7000);
        Thank(14, Ids.Item.AmberSoulstone, 1);
        Favour(15, after: 21, SubHunt, Ids.Npc.Maud, Ids.Npc.Maud, count: 8, monster: Ids.Monster.TideToad);
        Thank(15, Ids.Item.Bait, 15);
        Favour(16, after: 22, SubTouch, Ids.Npc.Maud, Ids.Npc.Maud, count: 4, thing: Ids.Object.PathLamp);
        Thank(16, Ids.Item.Potion, 10);
        Favour(17, after: 23, SubGather, Ids.Npc.Jory, Ids.Npc.Jory, count: 5, monster: Ids.Monster.Gull, rate: 7000);
        Thank(17, Ids.Item.Bait, 20);
        Favour(18, after: 25, SubHunt, Ids.Npc.Jory, Ids.Npc.Jory, count: 6, monster: Ids.Monster.WreckHulk);
        Thank(18, Ids.Item.Whetstone, 4);
        Favour(19, after: 26, SubTouch, Ids.Npc.Selma, Ids.Npc.Selma, count: 4, thing: Ids.Object.Form);
        Thank(19, Ids.Item.FeatherDust, 20);
        Favour(20, after: 27, SubGather, Ids.Npc.Pim, Ids.Npc.Nell, count: 4, monster: Ids.Monster.LeafBoar, rate: 7000);
        Thank(20, Ids.Item.FeatherDust, 25);
        Favour(21, after: 28, SubHunt, Ids.Npc.Nell, Ids.Npc.Nell, count: 8, monster: Ids.Monster.PondRoller);
        Thank(21, Ids.Item.MountFeed, 25);
        Favour(22, after: 29, SubTouch, Ids.Npc.Nell, Ids.Npc.Pim, count: 3, thing: Ids.Object.Mushroom);
        Thank(22, Ids.Item.MountFeed, 20);
        Favour(23, after: 30, SubGather, Ids.Npc.Osk, Ids.Npc.Osk, count: 5, monster: Ids.Monster.HornedGrub, rate: 7000);
        Thank(23, Ids.Item.GradeThread, 2);
        Favour(24, after: 32, SubHunt, Ids.Npc.Osk, Ids.Npc.Osk, count: 6, monster: Ids.Monster.BarkHulk);
        Thank(24, Ids.Item.RefiningSalt, 8);
        Favour(25, after: 34, SubTouch, Ids.Npc.Ivo, Ids.Npc.Ivo, count: 4, thing: Ids.Object.Signpost);
        Thank(25, Ids.Item.LargePotion, 8);
        Favour(26, after: 35, SubGather, Ids.Npc.Greta, Ids.Npc.Greta, count: 5, monster: Ids.Monster.SnowBoar, rate: 7000);
        Thank(26, Ids.Item.MountFeed, 30);
        Favour(27, after: 36, SubHunt, Ids.Npc.Ivo, Ids.Npc.Ivo, count: 8, monster: Ids.Monster.FrostSlime);
        Thank(27, Ids.Item.AmberSoulstone, 1);
        Favour(28, after: 38, SubTouch, Ids.Npc.Greta, Ids.Npc.Greta, count: 3, thing: Ids.Object.Pebble);
        Thank(28, Ids.Item.DiaPouch, 2);
        // From here the numbers no longer follow the story: 28 waits for quest 38, but this one
        // for 31. A number is only the key that ties row, texts and thanks together.
        Favour(29, after: 31, SubGather, Ids.Npc.Nell, Ids.Npc.Nell, count: 4, monster: Ids.Monster.PondRoller, rate: 7000);
        Thank(29, Ids.Item.MountFeed, 20);
        Favour(30, after: 33, SubTouch, Ids.Npc.Osk, Ids.Npc.Osk, count: 4, thing: Ids.Object.Mushroom);
        Thank(30, Ids.Item.LargePotion, 6);
        Favour(31, after: 33, SubGather, Ids.Npc.Jory, Ids.Npc.Jory, count: 5, monster: Ids.Monster.WreckHulk, rate: 7000);
        Thank(31, Ids.Item.Bait, 20);
        Favour(32, after: 37, SubTouch, Ids.Npc.Teodric, Ids.Npc.Teodric, count: 4, thing: Ids.Object.Mosaic);
        Thank(32, Ids.Item.RefiningSalt, 8);
        Favour(33, after: 38, SubGather, Ids.Npc.Ivo, Ids.Npc.Greta, count: 5, monster: Ids.Monster.FrostSlime, rate: 7000);
        Thank(33, Ids.Item.LargePotion, 8);
        Favour(34, after: 39, SubTouch, Ids.Npc.Ivo, Ids.Npc.Ivo, count: 4, thing: Ids.Object.Signpost);
        Thank(34, Ids.Item.Whetstone, 6);
        Favour(35, after: 39, SubHunt, Ids.Npc.Greta, Ids.Npc.Greta, count: 8, monster: Ids.Monster.SnowBoar);
        Thank(35, Ids.Item.AmberSoulstone, 1);
        FavoursBetweenPeople();
        LampTurns();
    }

    /// <summary>These have no giver, but appear on a list. Whoever lives beside the lamp says thank you.</summary>
    void LampTurns()
    {
        (int Lamp, int Count, int Keeper)[] turns =
        [
            (Ids.Object.Beacon, 1, Ids.Npc.Ysolde),
            (Ids.Object.Mosaic, 4, Ids.Npc.Teodric),
            (Ids.Object.SeaLamp, 1, Ids.Npc.Maud),
            (Ids.Object.HillLamp, 1, Ids.Npc.Osk),
            (Ids.Object.FifthLamp, 1, Ids.Npc.Ivo),
        ];
        // The position in the array fixes the number, and with it the day: Beacon is 41, FifthLamp
        // is 45. Reordering the rows changes which lamp a day gets.
        foreach (var (i, turn) in turns.Index())
        {
            // Condition type 1 ties the turns to LastQuest, just as Favour does with its after.
            // The 0 in from means no giver, while the keeper in to brings a thanks text and allows
            // the quest to be abandoned.
            SubQuest(
                LampFacts.FirstTurn + i,
                1,
                LastQuest,
                SubTouch,
                _storyLevels[LastQuest],
                turn.Count,
                monster: 0,
                turn.Lamp,
                rate: 10_000,
                from: 0,
                turn.Keeper
            );
            Thank(LampFacts.FirstTurn + i, Ids.Item.SupplyBox, 1);
        }
    }
}
