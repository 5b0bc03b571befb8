/*
 * Builds the costume feature: costumes and their items, materials, effects, enchant levels, sets,
 * and the places where heroes get them. OpenCostumes runs the steps in order, each appending rows
 * to the shared _data. Costumes comes first because the displays and EnchantCostumes read the
 * finished costume table instead of a list of their own. The later steps refer to costumes by the
 * ids in CostumeFacts, and to their items by CostumeItem plus that id.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Costumes and the items that they need.</summary>
public static class CostumeFacts
{
    /// <summary>
    /// These ids run through the displays, attributes and sets, and they are also the ending of the
    /// name keys.
    /// </summary>
    public const int Captain = 1, Festival = 2, Star = 3, Winter = 4, FiveLands = 5;
    /// <summary>
    /// CostumeItem is only a base: costume 1 has item 4301 and costume 5 has item 4305. The other
    /// numbers are item ids as they stand.
    /// </summary>
    public const int CostumeItem = 4300, Fireflies = 4401, FirstSnow = 4402, SilverThread = 3641, PearlButton = 3642, DanceCard = 3643;
    /// <summary>
    /// Levels count from 0, so there are seven rows for each costume and attribute, 0 to 6.
    /// </summary>
    public const int LastLevel = 6;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenCostumes()
    {
        // Has to run before EnchantCostumes, which loops over the costume table and would
        // otherwise give these costumes no attributes.
        Costumes();
        CostumeMaterial();
        EnchantCostumes();
        CostumeSets();
        SellCostumes();
    }

    void Costumes()
    {
        Type(43, Treasures, 9); Type(44, Treasures, 9);
        (int Id, string Look, int Level, int Days)[] costumes =
        [
            (CostumeFacts.Captain, "captain", 3, 0),
            (CostumeFacts.Festival, "festival", 5, 7),
            (CostumeFacts.Star, "star", 10, 7),
            (CostumeFacts.Winter, "winter", 15, 0),
            (CostumeFacts.FiveLands, "lands", 30, 0),
        ];
        // The item carries the costume's id in v1, and asks for the same hero level as the costume
        // row below. Festival and Star, which have a limit of seven days, get grade 3, and the
        // three with 0 days get grade 4.
        foreach (var costume in costumes)
            Item(
                CostumeFacts.CostumeItem + costume.Id,
                43,
                grade: costume.Days > 0 ? 3 : 4,
                price: 100,
                use: 1,
                v1: costume.Id,
                level: costume.Level,
                tip: true
            );
        _data.costumes += [.. costumes.Select(costume => new WPDCostume
        {
            costumeId = costume.Id,
            nameKey = $"COSTUME_NAME_{costume.Id}",
            descriptionKey = $"COSTUME_DESC_{costume.Id}",
            templateName = costume.Look,
            requiredHeroLevel = costume.Level,
            periodLimitDay = costume.Days,
        })];
        // One row for each pair of costume and job, so five costumes give 20 rows. The query reads
        // the table filled just above, and has to stay behind it.
        _data.costumeDisplays +=
        [
            .. from costume in _data.costumes
            from job in Enumerable.Range(1, 4)
            select new WPDCostumeDisplay
            {
                costumeId = costume.costumeId,
                jobId = job,
                hairTemplateName = "1",
                faceTemplateName = "1",
            },
        ];
    }

    void CostumeMaterial()
    {
        Item(CostumeFacts.SilverThread, 36, grade: 2, price: 8);
        Item(CostumeFacts.PearlButton, 36, grade: 3, price: 15);
        Item(CostumeFacts.DanceCard, 36, grade: 3, price: 15);
        // The place in this list decides the effect's id, name key and template: Fireflies is 1,
        // FirstSnow is 2. New effects belong at the end, or the existing ones change their
        // numbers.
        int[] effects = [CostumeFacts.Fireflies, CostumeFacts.FirstSnow];
        foreach (var effect in effects)
            Item(effect, 44, grade: 4, price: 0, use: 1);
        _data.costumeEffects +=
        [
            .. effects.Select(
                (item, i) =>
                    new WPDCostumeEffect
                    {
                        costumeEffectId = i + 1,
                        nameKey = $"COSTUME_EFFECT_{i + 1}",
                        templateName = $"{i + 1}",
                        requiredItemId = item,
                    }
            ),
        ];
        // Ties the materials to their uses: SilverThread for enchanting, PearlButton for
        // activating a set, and one DanceCard for each shuffle.
        var config = _data.gameConfig;
        (config.costumeEnchantItemId, config.costumeCollectionActivationItemId) = (CostumeFacts.SilverThread, CostumeFacts.PearlButton);
        (config.costumeCollectionShuffleItemId, config.costumeCollectionShuffleItemCount) = (CostumeFacts.DanceCard, 1);
    }

    /// <summary>At the last level, the first four costumes and their set add a tenth to the own attributes of a level 30 hero.</summary>
    void EnchantCostumes()
    {
        // Each row describes the step to the next level, so the last one has a rate and an item
        // count of 0. The rate falls from 7000 at level 0 to 2000 at level 5, while the cost rises
        // from 2 threads to 7. If each try succeeds, the whole way takes 2 + 3 + 4 + 5 + 6 + 7 =
        // 27 threads.
        _data.costumeEnchantLevels += [.. Enumerable.Range(0, CostumeFacts.LastLevel + 1).Select(level => new WPDCostumeEnchantLevel
        {
            enchantLevel = level,
            step = 1,
            nextLevelUpSuccessRate = level == CostumeFacts.LastLevel ? 0 : 7000 - 1000 * level,
            nextLevelUpRequiredItemCount = level == CostumeFacts.LastLevel ? 0 : 2 + level,
            nextLevelUpMaxLuckyValue = 3 + 2 * level,
        })];
        foreach (var costume in _data.costumes)
        {
            // The coat is mainly for its looks. With full bonuses, the costumes would be too strong.
            int[] others =
                costume.costumeId == CostumeFacts.FiveLands ? []
                : costume.costumeId is CostumeFacts.Captain or CostumeFacts.Star ? [Ids.Attr.Attack]
                : [Ids.Attr.PhysicalDefense, Ids.Attr.MagicalDefense];
            // Health is put in front for each costume, so FiveLands with its empty list still gets
            // one attribute.
            _data.costumeAttrs +=
            [
                .. others.Prepend(Ids.Attr.MaxHp).Select(attr => new WPDCostumeAttr { costumeId = costume.costumeId, attrId = attr }),
            ];
            // Uses the same attributes as the rows above, and the two lists have to agree. Level 0
            // already gives 8 health and 1 of the others; level 6 gives 56 and 7. Four costumes at
            // level 6 thus bring 224 health and, from Captain and Star, 14 attack. The set of all
            // four adds 160 and 11.
            _data.costumeEnchantLevelAttrs +=
            [
                .. from level in Enumerable.Range(0, CostumeFacts.LastLevel + 1)
                from attr in others.Prepend(Ids.Attr.MaxHp)
                select new WPDCostumeEnchantLevelAttr
            {
                costumeId = costume.costumeId,
                enchantLevel = level,
                attrId = attr,
                attrValueId = Value(attr == Ids.Attr.MaxHp ? 8 * (level + 1) : level + 1),
            }];
        }
    }

    void CostumeSets()
    {
        (int[] Costumes, int Buttons, int Hp, int Attack)[] sets =
        [
            ([CostumeFacts.Captain, CostumeFacts.Festival], 3, 80, 5),
            ([CostumeFacts.Captain, CostumeFacts.Star, CostumeFacts.Winter], 5, 120, 8),
            ([CostumeFacts.Captain, CostumeFacts.Festival, CostumeFacts.Star, CostumeFacts.Winter], 8, 160, 11),
        ];
        // The index starts at 0 and the set ids at 1. Name keys follow the id, so changing the
        // order of the sets also changes which texts they show.
        foreach (var (i, set) in sets.Index())
        {
            var id = i + 1;
            _data.costumeCollections +=
            [
                new()
                {
                    costumeCollectionId = id,
                    nameKey = $"COSTUME_SET_{id}",
                    descriptionKey = $"COSTUME_SET_{id}",
                    activationItemCount = set.Buttons,
                },
            ];
            // A costume may belong to several sets, and Captain is in all three. The sort number
            // restarts at 1 in each set.
            _data.costumeCollectionEntries +=
            [
                .. set.Costumes.Select(
                    (costume, no) =>
                        new WPDCostumeCollectionEntry
                        {
                            costumeCollectionId = id,
                            costumeId = costume,
                            sortNo = no + 1,
                        }
                ),
            ];
            // Each set gives exactly health and attack. Another attribute needs a new field in the
            // tuple above and a new row here.
            _data.costumeCollectionAttrs +=
                [
                    new()
                    {
                        costumeCollectionId = id,
                        attrId = Ids.Attr.MaxHp,
                        attrValueId = Value(set.Hp),
                    },
                    new()
                    {
                        costumeCollectionId = id,
                        attrId = Ids.Attr.Attack,
                        attrValueId = Value(set.Attack),
                    },
                ];
        }
    }

    /// <summary>
    /// The first costume is a reward for level five. The trader sells materials and temporary costumes, and the gem shop has the rest.
    /// </summary>
    void SellCostumes()
    {
        // The first three are entry ids of the level rewards, not levels: the reward for level
        // five is entry 2. The last is the id of the gem shop's shelf.
        const int levelFive = 2, levelTen = 4, levelFifteen = 5, shelf = 5;
        _data.levelUpRewardItems +=
        [
            new() { entryId = levelFive, rewardNo = 3, itemRewardId = Reward(CostumeFacts.CostumeItem + CostumeFacts.Captain, 1) },
            new() { entryId = levelTen, rewardNo = 3, itemRewardId = Reward(CostumeFacts.Fireflies, 1) },
            new() { entryId = levelFifteen, rewardNo = 3, itemRewardId = Reward(CostumeFacts.CostumeItem + CostumeFacts.Winter, 1) },
        ];
        (int Item, int Gold)[] forGold =
        [
            (CostumeFacts.CostumeItem + CostumeFacts.Festival, 1500),
            (CostumeFacts.CostumeItem + CostumeFacts.Star, 3000),
            (CostumeFacts.SilverThread, 40),
            (CostumeFacts.PearlButton, 300),
            (CostumeFacts.DanceCard, 500),
        ];
        // Product and sort numbers run from 430 to 434 by position, so other goods of this shop
        // have to keep out of that range.
        _data.simpleShopProducts +=
        [
            .. forGold.Select(
                (product, i) =>
                    new WPDSimpleShopProduct
                    {
                        productId = 430 + i,
                        itemId = product.Item,
                        itemOwned = true,
                        saleGold = product.Gold,
                        sortNo = 430 + i,
                    }
            ),
        ];
        // Kinds for the costume products. SilverThread is none of them and gets 0.
        const int clothes = 1, effects = 2, animals = 3;
        (int Item, int Gems, int Kind)[] forGems =
        [
            (CostumeFacts.CostumeItem + CostumeFacts.Captain, 40, clothes),
            (CostumeFacts.CostumeItem + CostumeFacts.Winter, 60, clothes),
            (CostumeFacts.Fireflies, 30, effects),
            (CostumeFacts.FirstSnow, 30, effects),
            (Ids.Item.StagWhistle, 180, animals), (CostumeFacts.SilverThread, 2, 0),
        ];
        // The products below refer to this shelf by its id.
        _data.diaShopCategories += [new() { categoryId = shelf, nameKey = $"GEMSHOP_SHELF_{shelf}", sortNo = shelf }];
        // These numbers, 430 to 435, overlap with those of the trader, which does no harm because
        // each shop has its own table.
        _data.diaShopProducts += [.. forGems.Select((product, i) => new WPDDiaShopProduct
        {
            productId = 430 + i,
            categoryId = shelf,
            itemId = product.Item,
            itemOwned = true,
            moneyType = 1,
            price = product.Gems,
            buyLimitType = 1,
            categorySortNo = i + 1,
            costumeProductType = product.Kind,
        })];
    }
}
