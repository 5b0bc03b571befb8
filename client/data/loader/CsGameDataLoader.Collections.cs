/*
 * Fills the store with creature cards, the picture book and costumes. Records that stand alone go
 * into lists of the store itself, while dependent ones go into a list inside their parent, which
 * is looked up by the ID in the row. Within each method a parent table therefore has to be loaded
 * before its children; moved up, a child row would find no parent.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Collectible things.</summary>
    void LoadCollections()
    {
        LoadCreatureCards();
        LoadPictureBook();
        LoadCostumes();
    }

    /// <summary>Cards, their collections and their shop.</summary>
    void LoadCreatureCards()
    {
        Table(rows.creatureCardCategories, Store.CreatureCardCategoryList);
        Table(rows.creatureCardGrades, Store.CreatureCardGradeList);
        Table(rows.creatureCards, Store.CreatureCardList);
        Table(rows.creatureCardCollectionCategories, Store.CreatureCardCollectionCategoryList);
        Table(rows.creatureCardCollectionGrades, Store.CreatureCardCollectionGradeList);
        Table(rows.creatureCardCollections, Store.CreatureCardCollectionList);
        // Attributes go into their collection, so the collections must be in the store by now. The
        // entries on the next line are different: they stay in one flat list of the store.
        Child(rows.creatureCardCollectionAttrs, r => Store.GetCreatureCardCollection(r.collectionId)?.CreatureCardCollectionAttrList);
        Table(rows.creatureCardCollectionEntries, Store.CreatureCardCollectionEntryList);
        Table(rows.creatureCardShopRefreshSchedules, Store.CreatureCardShopRefreshScheduleList);
        Table(rows.creatureCardShopFixedProducts, Store.CreatureCardShopFixedProductList);
        Table(rows.creatureCardShopRandomProducts, Store.CreatureCardShopRandomProductList);
    }

    /// <summary>The picture book and the sights to discover for it.</summary>
    void LoadPictureBook()
    {
        Table(rows.illustratedBookCategories, Store.IllustratedBookCategoryList);
        Table(rows.illustratedBookTypes, Store.IllustratedBookTypeList);
        Table(rows.illustratedBooks, Store.IllustratedBookList);
        Table(rows.illustratedBookAttrGrades, Store.IllustratedBookAttrGradeList);
        Child(rows.illustratedBookAttrs, r => Store.GetIllustratedBook(r.illustratedBookId)?.IllustratedBookAttrList);
        Table(rows.illustratedBookExplorationSteps, Store.IllustratedBookExplorationStepList);
        // Attributes and rewards both find their exploration step by stepNo alone, which is why
        // the steps are loaded first.
        Child(rows.illustratedBookExplorationStepAttrs,
            r => Store.GetIllustratedBookExplorationStep(r.stepNo)?.IllustratedBookExplorationStepAttrList);
        Child(rows.illustratedBookExplorationStepRewards,
            r => Store.GetIllustratedBookExplorationStep(r.stepNo)?.IllustratedBookExplorationStepRewardList);
        Table(rows.sceneryQuests, Store.SceneryQuestList);
    }

    /// <summary>Costumes and their collections.</summary>
    void LoadCostumes()
    {
        Table(rows.costumes, Store.CostumeList);
        Table(rows.costumeEffects, Store.CostumeEffectList);
        Child(rows.costumeDisplays, r => Store.GetCostume(r.costumeId)?.CostumeDisplayList);
        Table(rows.costumeCollections, Store.CostumeCollectionList);
        Child(rows.costumeCollectionAttrs, r => Store.GetCostumeCollection(r.costumeCollectionId)?.CostumeCollectionAttrList);
        Child(rows.costumeCollectionEntries, r => Store.GetCostumeCollection(r.costumeCollectionId)?.CostumeCollectionEntryList);
        // Sorting is a separate pass after the entries have been added, because the rows may
        // arrive in any order. It needs both the collections and their entries, so it can't move
        // above either of them.
        Guard("block_10264 parse", () => Store.CostumeCollectionList.ForEach(collection => Sort(collection.CostumeCollectionEntryList)));
        // Depends only on the costumes loaded at the start of this method, not on the collections
        // in between.
        Child(rows.costumeAttrs, r => Store.GetCostume(r.costumeId)?.CostumeAttrList);
        Table(rows.costumeEnchantLevels, Store.CostumeEnchantLevelList);
        Table(rows.costumeEnchantLevelAttrs, Store.CostumeEnchantLevelAttrList);
    }
}
