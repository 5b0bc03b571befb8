using WebCommon;

namespace SampleWorld;

/// <summary>The island that every guild has, and who lives there.</summary>
sealed partial class WorldBuilder
{
    /// <summary>The location by which the client recognises the island.</summary>
    const int GuildIsle = 201;

    [Feature]
    void OpenGuildTerritory()
    {
        _data.locations += [new() { locationId = GuildIsle, minimapMagnification = MapScale * 1.5f }];
        _data.guildTerritory = new()
        {
            sceneName = "GuildIsland",
            locationId = GuildIsle,
            startZPosition = -16,
            startYPosition = 1.4f,
            startRadius = 2,
            startYRotationType = FixedYaw,
            x = -60,
            z = -60,
            xSize = 120,
            zSize = 120,
        };
        Islander(901, "baker-miller", new(-11, 1.4f, -1, 60));
        Islander(902, "baker-quartermaster", new(11, 1.4f, 4.5f, 220));
        Islander(903, "priest", new(3, 1.4f, -2, 200));
        Islander(904, "fisher", new(12.5f, .6f, -7.8f, 300));
        Islander(905, "guard-1", new(-3, 1.4f, -15, 150));
    }

    /// <summary>Calls the guild to where it is blown. Quill sells some.</summary>
    [Feature]
    void OpenGuildHorn()
    {
        const int horn = 2301, hornType = 23;
        Type(hornType, Scrolls, 99);
        Item(horn, hornType, grade: 3, price: 10, use: 1, level: 10);
        _data.npcShopProducts +=
        [
            new()
            {
                productId = 101,
                shopId = 1,
                categoryId = 1,
                itemId = horn,
                itemOwned = true,
                requiredItemCount = 4,
                limitCount = 5,
                sortNo = 101,
            },
        ];
    }

    /// <summary>Adds an inhabitant. No other NPC may have the same id, because name plates and marks go by it.</summary>
    void Islander(int id, string template, Spot at) => _data.guildTerritoryNpcs += [new()
    {
        npcId = id,
        nameKey = $"ISLANDER_NAME_{id}",
        dialogueKey = $"ISLANDER_TALK_{id}",
        dialogueEnabled = true,
        xPosition = at.X,
        yPosition = at.Y,
        zPosition = at.Z,
        yRotation = at.Yaw,
        interactionMaxRange = 4, templateName = template, scale = 1, height = 2, radius = .5f,
    }];
}
