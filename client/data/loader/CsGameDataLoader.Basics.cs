/*
 * Fills the store with the game's constants, attributes and items, in that order. Table pairs a
 * row set with a list of the store, Keyed pairs it with a dictionary and the ID to use as the key,
 * and Child gets a lambda that finds the list of a row's parent.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Tables that all others refer to.</summary>
    void LoadBasics()
    {
        LoadConstants();
        LoadAttrs();
        LoadItems();
    }

    /// <summary>Constants of the whole game.</summary>
    void LoadConstants()
    {
        Guard("gameConfig parse", () => CsGameConfig.Instance.Initialize(rows.gameConfig));
        Table(rows.elementals, Store.ElementalList);
        Keyed(rows.expRewards, Store.ExpRewardDictionary, r => r.expRewardId);
        Keyed(rows.goldRewards, Store.GoldRewardDictionary, r => r.goldRewardId);
        Table(rows.jobs, Store.JobList);
        Table(rows.nations, Store.NationList);
    }

    /// <summary>Attributes and their values.</summary>
    void LoadAttrs()
    {
        Table(rows.attrs, Store.AttrList);
        Keyed(rows.attrValues, Store.AttrValueInfoDictionary, r => r.attrValueId);
    }

    /// <summary>Items, and the rewards that contain them.</summary>
    void LoadItems()
    {
        Table(rows.itemMainCategories, Store.ItemMainCategoryList);
        // The parent is looked up in the list filled just above, so the main categories must come
        // first. If none is found, the lambda gives null instead of throwing.
        Child(rows.itemSubCategories, r => Store.GetItemMainCategory(r.mainCategoryId)?.ItemSubCategoryList);
        Table(rows.itemTypes, Store.ItemTypeList);
        Table(rows.itemGrades, Store.ItemGradeList);
        Table(rows.items, Store.ItemList);
        Keyed(rows.itemRewards, Store.ItemRewardDictionary, r => r.itemRewardId);
        Table(rows.potionAttrs, Store.PotionAttrList);
    }
}
