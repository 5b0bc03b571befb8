/*
 * Puts the people of the world on the map. Npcs lists them with their look and place, and Person
 * turns each entry into a row of _data.npcs. Quest later looks up the person who ends a quest in
 * this table, so the rows have to exist before the quests are built.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    public void Npcs()
    {
        Person(Ids.Npc.Wren, "asura", "figure-ranger", new(3, 1.18f, -17, 200));
        Person(Ids.Npc.Marn, "elder", "figure-elder", new(-1.8f, 1.18f, -5.5f, 180));
        Person(Ids.Npc.Tamsin, "baker", "figure-seer", new(-4.4f, 1.2f, 7.4f, 160));
        Person(Ids.Npc.Bram, "smith", "figure-warden", new(7.4f, 1.2f, -5.8f, 290));
        Person(Ids.Npc.Linnet, "deva", "figure-seer", new(-9.5f, 1.2f, -1, 100));
        Person(Ids.Npc.Hob, "smith-stable", "figure-warden", new(13, 1.2f, -1, 250));
        Person(Ids.Npc.Pim, "elder-miller", "figure-elder", new(-44.5f, 4.57f, 33.5f, 130));
        Person(Ids.Npc.Ysolde, "witch", "figure-seer", new(43.5f, 3.74f, 49.5f, 200));
        Person(Ids.Npc.Emil, "child", "figure-ranger", new(-4.5f, .67f, -27, 200));

        // From here on the continent is passed explicitly, because Person puts everybody on
        // Brookhollow otherwise.
        Person(Ids.Npc.Kesh, "asura-scout", "figure-ranger", new(59, 1.02f, -43, 130), Ids.Continent.Cinder);
        Person(Ids.Npc.Dara, "gaia", "figure-warden", new(20, .45f, 0, 240), Ids.Continent.Cinder);
        Person(Ids.Npc.Quill, "baker-quartermaster", "figure-seer", new(19, .44f, 4, 250), Ids.Continent.Cinder);
        Person(Ids.Npc.Teodric, "elder-scholar", "figure-elder", new(50, 1.24f, -44, 100), Ids.Continent.Cinder);
        PeopleOfTheLands();
    }

    /// <summary>
    /// Adds exactly one row, at the end. Pastimes relies on that: right after its call it changes
    /// the range of its angler through npcs[^1].
    /// </summary>
    void Person(int id, string template, string image, Spot at, int continent = Ids.Continent.Brookhollow) =>
        _data.npcs += [new()
        {
            // The id also forms the three text keys: 15 needs NPC_NAME_15, NPC_NICK_15 and
            // NPC_TALK_15.
            npcId = id,
            nameKey = $"NPC_NAME_{id}",
            nickKey = $"NPC_NICK_{id}",
            dialogueKey = $"NPC_TALK_{id}",
            imageName = image,
            type = 1,
            continentId = continent,
            xPosition = at.X,
            yPosition = at.Y,
            zPosition = at.Z,
            yRotation = at.Yaw,
            interactionMaxRange = 4,
            templateName = template,
            soundName = template,
            scale = 1, height = 2, radius = .5f,
        }];
}
