using WebCommon;

namespace SampleWorld;

/// <summary>The illustrated book: four views that take a moment to look at, and five pages that monsters have carried off.</summary>
public static class IllustratedBookFacts
{
    public const int PageItem = 2600;

    /// <summary>The level from which on monsters may drop each page.</summary>
    public static readonly (int Page, int FromLevel)[] Found = [(5, 3), (6, 6), (7, 10), (8, 15), (9, 20)];
}

sealed partial class WorldBuilder
{
    /// <summary>
    /// The complete book adds a tenth to what a level 30 hero has. About a third of that comes from the pages, each in proportion to the
    /// hero who can find it.
    /// </summary>
    [Feature]
    void OpenIllustratedBook()
    {
        const int views = 1, creatures = 2, byTheLamps = 1, tame = 2, wild = 3, pages = 9, fromQuest = 3;
        int[] viewLevels = [3, 12, 17, 23];
        Type(26, Treasures, 9);
        _data.illustratedBookCategories +=
        [
            .. new[] { views, creatures }.Select(id => new WPDIllustratedBookCategory { categoryId = id, nameKey = $"BOOK_PART_{id}" }),
        ];
        _data.illustratedBookTypes +=
        [
            .. new[] { byTheLamps, tame, wild }.Select(type => new WPDIllustratedBookType
            {
                type = type,
                nameKey = $"BOOK_CHAPTER_{type}",
                categoryId = type == byTheLamps ? views : creatures,
            }),
        ];
        _data.illustratedBookAttrGrades +=
        [
            .. s_gradeColors.Select((color, i) => new WPDIllustratedBookAttrGrade { grade = i + 1, colorCode = color }),
        ];
        for (var page = 1; page <= pages; page++)
        {
            var grade = page switch { <= 3 or 5 or 6 => 2, 4 or 7 or 8 => 3, _ => 4 };
            var level =
                page <= viewLevels.Length
                    ? viewLevels[page - 1]
                    : Array.Find(IllustratedBookFacts.Found, find => find.Page == page).FromLevel;
            Item(IllustratedBookFacts.PageItem + page, 26, grade: grade, price: 40, use: 1, v1: page, tip: true);
            _data.illustratedBooks += [new()
            {
                illustratedBookId = page,
                nameKey = $"BOOK_NAME_{page}",
                descriptionKey = $"BOOK_DESC_{page}",
                imageName = $"item_{IllustratedBookFacts.PageItem + page}",
                type = page <= 4 ? byTheLamps : page <= 7 ? tame : wild, explorationPoint = 10 * grade,
            }];
            _data.illustratedBookAttrs +=
            [
                new() { illustratedBookId = page, attrId = Ids.Attr.MaxHp, attrValueId = Value(.015 * Whole(590, level)), grade = grade },
                new() { illustratedBookId = page, attrId = Ids.Attr.Attack, attrValueId = Value(.015 * Whole(40, level)), grade = grade },
            ];
        }
        Explorers();

        // Each is beside a great lamp of the story. Whoever lights it stays there for long enough, even if the quest then leads on at once.
        const int seconds = 4;
        (int Continent, Spot At, int Radius)[] places =
        [
            (Ids.Continent.Brookhollow, Spots.Beacon, 6),
            (Ids.Continent.CandleBay, new(53, 6.88f, 53), 4), // Maud, whom the hero only visits, is close by
            (Ids.Continent.GilderWood, new(-39, 8.09f, 31), 6),
            (Ids.Continent.LanternfallPass, new(-2, 9.34f, 33), 6),
        ];
        _data.sceneryQuests += [.. places.Select((place, i) => new WPDSceneryQuest
        {
            questId = i + 1,
            nameKey = $"BOOK_NAME_{i + 1}",
            descriptionKey = $"VIEW_DESC_{i + 1}",
            targetTitleKey = $"BOOK_NAME_{i + 1}",
            targetContentKey = $"BOOK_DESC_{i + 1}",
            continentId = place.Continent,
            xPosition = place.At.X,
            yPosition = place.At.Y,
            zPosition = place.At.Z,
            radius = place.Radius,
            waitingTime = seconds,
            itemRewardId = Reward(IllustratedBookFacts.PageItem + i + 1, 1),
        })];
        _data.gameConfig.sceneryQuestRequiredMainQuestNo = fromQuest;
    }

    /// <summary>Each step gives permanent bonuses and a daily reward.</summary>
    void Explorers()
    {
        (int Points, int Hp, int Attack, int Gold, int Item, int Count)[] steps =
            [
                (20, 25, 2, 300, Ids.Item.Potion, 5),
                (70, 90, 6, 600, Ids.Item.WhetstoneShard, 5),
                (130, 250, 16, 1000, Ids.Item.SkillPage, 3),
                (220, 400, 28, 1500, Ids.Item.SupplyBox, 1),
            ];
        foreach (var (i, step) in steps.Index())
        {
            var no = i + 1;
            _data.illustratedBookExplorationSteps +=
            [
                new()
                {
                    stepNo = no,
                    nameKey = $"EXPLORER_NAME_{no}",
                    descriptionKey = $"EXPLORER_DESC_{no}",
                    activationExplorationPoint = step.Points,
                    goldRewardId = Gold(step.Gold),
                },
            ];
            _data.illustratedBookExplorationStepAttrs +=
                [
                    new()
                    {
                        stepNo = no,
                        attrId = Ids.Attr.MaxHp,
                        attrValueId = Value(step.Hp),
                    },
                    new()
                    {
                        stepNo = no,
                        attrId = Ids.Attr.Attack,
                        attrValueId = Value(step.Attack),
                    },
                ];
            _data.illustratedBookExplorationStepRewards +=
            [
                new()
                {
                    stepNo = no,
                    rewardNo = 1,
                    itemRewardId = Reward(step.Item, step.Count),
                },
            ];
        }
    }
}
