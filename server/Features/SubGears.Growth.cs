/*
 * Raises the quality, level and grade of an accessory in return for gold or items. NextStep works
 * out from the data rows which single step is due, and each command refuses unless it is its own.
 * After payment, Rise moves the gear to the next level with quality 0, while a quality step adds 1
 * to the quality alone. Every command ends by refreshing the hero's maximum HP for its answer.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// An accessory grows step by step: first its quality, then its level, and now and then its grade. Its level never exceeds the hero's.
/// </summary>
sealed partial class SubGears
{
    enum Step { None, Quality, Level, Grade }

    SubGearLevelUpResponseBody SubGearLevelUp(Hero hero, SubGearLevelUpCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        // The order decides the code: a finished gear gets 102, a gear that is due for another
        // step 101, and one that has caught up with the hero 103.
        Require(NextStep(gear) != Step.None, 102);
        Require(NextStep(gear) == Step.Level, 101);
        Require(gear.level < hero.Sheet.Level, 103);
        hero.Sheet.PayGold(LevelOf(gear)!.nextLevelUpRequiredGold, 104);
        Rise(gear);
        return new()
        {
            subGearLevel = gear.level,
            subGearQuality = gear.quality,
            gold = hero.Sheet.Gold,
            maxHp = The<Growth>().Refresh(hero).MaxHp,
        };
    }

    /// <summary>Raises as many levels as the gold, the hero's level and the next quality or grade step allow.</summary>
    SubGearLevelUpTotallyResponseBody SubGearLevelUpTotally(Hero hero, SubGearLevelUpTotallyCommandBody command)
    {
        var (gear, sheet, before) = (GearOf(hero, command.subGearId), hero.Sheet, GearOf(hero, command.subGearId).level);
        // The body pays by the row of the current level before Rise moves on to the next, so the
        // price checked is the price paid. The loop also stops when the new level has quality
        // steps of its own.
        for (; NextStep(gear) == Step.Level && gear.level < sheet.Level && LevelOf(gear)!.nextLevelUpRequiredGold <= sheet.Gold; Rise(gear))
            sheet.Gold -= LevelOf(gear)!.nextLevelUpRequiredGold;
        Require(gear.level > before, Refusal.NotAllowed);
        return new()
        {
            subGearLevel = gear.level,
            subGearQuality = gear.quality,
            gold = sheet.Gold,
            maxHp = The<Growth>().Refresh(hero).MaxHp,
        };
    }

    SubGearGradeUpResponseBody SubGearGradeUp(Hero hero, SubGearGradeUpCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        Require(NextStep(gear) != Step.None, 102);
        Require(NextStep(gear) == Step.Grade, 101);
        // A grade step raises the level too, so the hero's level limits it in the same way.
        Require(gear.level < hero.Sheet.Level, 103);
        // Read before Rise, after which LevelOf would return the row of the next level with other
        // prices.
        var level = LevelOf(gear)!;
        var slots = Pay(
            hero,
            104,
            (level.nextGradeUpItem1Id, level.nextGradeUpItem1Count),
            (level.nextGradeUpItem2Id, level.nextGradeUpItem2Count)
        );
        Rise(gear);
        return new()
        {
            subGearLevel = gear.level,
            subGearQuality = gear.quality,
            changedInventorySlots = slots,
            maxHp = The<Growth>().Refresh(hero).MaxHp,
        };
    }

    SubGearQualityUpResponseBody SubGearQualityUp(Hero hero, SubGearQualityUpCommandBody command)
    {
        var gear = GearOf(hero, command.subGearId);
        Require(NextStep(gear) == Step.Quality, 101);
        var quality = QualityOf(gear, gear.quality)!;
        var slots = Pay(
            hero,
            102,
            (quality.nextQualityUpItem1Id, quality.nextQualityUpItem1Count),
            (quality.nextQualityUpItem2Id, quality.nextQualityUpItem2Count)
        );
        // The level stays as it is, so this step needs no check against the hero's level.
        gear.quality++;
        return new() { subGearQuality = gear.quality, changedInventorySlots = slots, maxHp = The<Growth>().Refresh(hero).MaxHp };
    }

    /// <summary>
    /// Serves both level and grade steps: the gear stores no grade, since that follows from the row
    /// of its level.
    /// </summary>
    static void Rise(PDFullHeroSubGear gear) => (gear.level, gear.quality) = (gear.level + 1, 0);

    /// <summary>
    /// Quality comes first, even at the last level. Example: at level 10 with quality rows 0 to 3,
    /// quality 2 gives Quality. At quality 3 the rows of levels 10 and 11 decide: the same grade
    /// gives Level, a different one Grade, and no row for level 11 None.
    /// </summary>
    Step NextStep(PDFullHeroSubGear gear) =>
        QualityOf(gear, gear.quality) != null && QualityOf(gear, gear.quality + 1) != null ? Step.Quality
        : LevelOf(gear) is not { } now || LevelOf(gear, 1) is not { } next ? Step.None
        : now.grade == next.grade ? Step.Level : Step.Grade;

    WPDSubGearLevel? LevelOf(PDFullHeroSubGear gear, int ahead = 0) =>
        Data.One(Data.Rows.subGearLevels, row => (row.subGearId, row.level), (gear.subGearId, gear.level + ahead));

    WPDSubGearLevelQuality? QualityOf(PDFullHeroSubGear gear, int quality) =>
        Data.One(Data.Rows.subGearLevelQualities, row => (row.subGearId, row.level, row.quality), (gear.subGearId, gear.level, quality));

    /// <summary>
    /// Takes the items one after another, each with the same refusal code, and merges the changed
    /// slots into one list.
    /// </summary>
    PDInventorySlot[] Pay(Hero hero, int codeWhenShort, params (int ItemId, int Count)[] price) =>
        The<Inventory>().Current(hero, price.Select(item => The<Inventory>().Take(hero, item.ItemId, item.Count, codeWhenShort)).ToArray());
}
