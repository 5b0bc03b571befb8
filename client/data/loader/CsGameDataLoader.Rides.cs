/*
 * Fills Store with the rows of mounts, wings and carts. Within each step the work goes from
 * parents to children: Table loads a flat list, then Child is given a lambda that finds, for a
 * row, the list inside its parent. These lambdas search Store itself, so a parent's table must be
 * loaded before the rows that hang from it. An id without a parent makes the lambda return null
 * instead of throwing.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Mounts, wings and carts.</summary>
    void LoadRides()
    {
        LoadMounts();
        LoadWings();
        LoadCarts();
    }

    /// <summary>Mounts with their gear and awakening.</summary>
    void LoadMounts()
    {
        Table(rows.mountQualityMasters, Store.MountQualityMasterList);
        Table(rows.mountLevelMasters, Store.MountLevelMasterList);
        Table(rows.mounts, Store.MountList);
        Child(rows.mountQualities, r => Store.GetMount(r.mountId)?.MountQualityList);
        Child(rows.mountLevels, r => Store.GetMount(r.mountId)?.MountLevelList);
        Table(rows.mountGearTypes, Store.MountGearTypeList);
        // A gear type holds one slot instead of a list, so a loop assigns it. The types must
        // already be loaded; a slot whose index matches no type is skipped, and of two rows with
        // the same index the later one stays.
        Guard("mountGearSlots parse", () =>
        {
            foreach (var r in rows.mountGearSlots)
                if (Store.GetMountGearTypeBySlotIndex(r.slotIndex) is { } type)
                    type.MountGearSlot = new(r);
        });
        Table(rows.mountGearGrades, Store.MountGearGradeList);
        Table(rows.mountGearQualities, Store.MountGearQualityList);
        Table(rows.mountGears, Store.MountGearList);
        Table(rows.mountGearOptionAttrGrades, Store.MountGearOptionAttrGradeList);
        Table(rows.mountGearPickBoxRecipes, Store.MountGearPickBoxRecipeList);
        Table(rows.mountAwakeningLevelMasters, Store.MountAwakeningLevelMasterList);
        Child(rows.mountAwakeningLevels, r => Store.GetMount(r.mountId)?.MountAwakeningLevelList);
        Table(rows.mountPotionAttrCounts, Store.MountPotionAttrCountList);
    }

    /// <summary>Wings and their memory pieces.</summary>
    void LoadWings()
    {
        Table(rows.wingSteps, Store.WingStepList);
        Table(rows.wingParts, Store.WingPartList);
        Table(rows.wings, Store.WingList);
        Child(rows.wingStepParts, r => Store.GetWingStep(r.step)?.WingStepPartList);
        Child(rows.wingStepLevels, r => Store.GetWingStep(r.step)?.WingStepLevelList);
        Child(rows.wingMemoryPieceSlots, r => Store.GetWing(r.wingId)?.WingMemoryPieceSlotList);
        Child(rows.wingMemoryPieceSteps, r => Store.GetWing(r.wingId)?.WingMemoryPieceStepList);
        // The lookup takes two keys: wing 2 and slot 3 lead to slot 3 of that wing only, so the
        // slots must be attached first.
        Child(rows.wingMemoryPieceSlotSteps,
            r => Store.GetWing(r.wingId)?.GetWingMemoryPieceSlot(r.slotIndex)?.WingMemoryPieceSlotStepList);
        Table(rows.wingMemoryPieceTypes, Store.WingMemoryPieceTypeList);
    }

    /// <summary>Carts.</summary>
    void LoadCarts()
    {
        Table(rows.cartGrades, Store.CartGradeList);
        Table(rows.carts, Store.CartList);
    }
}
