/*
 * Puts the angler by the brook, describes the fishing quest given there and the one spot where it
 * is fished, and opens the content at the hero level that the quest itself requires.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>Fishing, for a quiet day.</summary>
sealed partial class WorldBuilder
{
    const int Angler = 15;

    [Feature]
    void OpenFishingQuest()
    {
        // The bank below the herbs, where the brook is slow, and the angler who never leaves it.
        Person(Angler, "fisher-brook", "figure-elder", new(-11.6f, -.2f, -29.3f, 180));
        // The index [^1] takes the last person added, so this has to follow the angler's Person
        // call directly, or somebody else gets the range.
        _data.npcs[^1].interactionMaxRange = 2.5f;
        _data.fishingQuest = new()
        {
            npcId = Angler,
            requiredHeroLevel = 5,
            limitCount = 5,
            castingCount = 6,
            castingInterval = 8,
            partyRadius = 15,
            partyExpRewardFactor = .2f,
            partyRecommendPopUpDisplayDuration = 10,
            partyRecommendPopUpHideDuration = 60,
            guildExpRewardFactor = .2f,
        };
        OpenContent(2005, _data.fishingQuest.requiredHeroLevel);
        _data.fishingQuestSpots +=
        [
            new()
            {
                // The angler stands about 4 from this centre, well inside the radius of 7.
                spotId = 1,
                continentId = Ids.Continent.Brookhollow,
                xPosition = -13,
                yPosition = -.2f,
                zPosition = -33,
                radius = 7,
            },
        ];
    }
}
