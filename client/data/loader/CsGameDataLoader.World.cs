/*
 * Fills Store with places, monsters, NPCs and bosses. LoadLands loads the flat tables before the
 * child rows that look up their continent, location or NPC in Store, and LoadBosses does the same
 * for elite monsters. The field boss event is a single object that collects its schedules, rewards
 * and bosses.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>The continents and their inhabitants.</summary>
    void LoadWorld()
    {
        LoadLands();
        LoadBosses();
    }

    /// <summary>Places, their inhabitants, and the portals between them.</summary>
    void LoadLands()
    {
        Table(rows.locations, Store.LocationList);
        Table(rows.monsterCharacters, Store.MonsterCharacterList);
        // LoadMonsterSkills also finds monsters through Store, so this list must be filled before
        // a monster's own skills can be attached.
        Table(rows.monsters, Store.MonsterInfoList);
        Table(rows.continents, Store.ContinentList);
        Child(rows.continentObjectArranges, r => Store.GetContinent(r.continentId)?.ContinentObjectArrangeList);
        Table(rows.portals, Store.PortalList);
        Table(rows.npcs, Store.NpcInfoList);
        Table(rows.continentObjects, Store.ContinentObjectList);
        // Stored by id in a dictionary instead of a list, with monsterArrangeId as the key.
        Keyed(rows.monsterArranges, Store.MonsterArrangeDictionary, r => r.monsterArrangeId);
        Child(rows.locationAreas, r => Store.GetLocation(r.locationId)?.LocationAreaList);
        Child(rows.continentMapMonsters, r => Store.GetContinent(r.continentId)?.ContinentMapMonsterList);
        // The exits belong to the NPC, not to a continent, so the NPCs must be loaded by now.
        Child(rows.continentTransmissionExits, r => Store.GetNpcInfo(r.npcId)?.ContinentTransmissionExitList);
    }

    /// <summary>Elite monsters and field bosses.</summary>
    void LoadBosses()
    {
        Table(rows.eliteMonsterCategories, Store.EliteMonsterCategoryList);
        Table(rows.eliteMonsterMasters, Store.EliteMonsterMasterList);
        Child(rows.eliteMonsterSpawnSchedules, r => Store.GetEliteMonsterMaster(r.eliteMonsterMasterId)?.EliteMonsterSpawnScheduleList);
        Table(rows.eliteMonsters, Store.EliteMonsterList);
        Child(rows.eliteMonsterKillAttrValues, r => Store.GetEliteMonster(r.eliteMonsterId)?.EliteMonsterKillAttrValueList);
        Store.EliteDungeon = Content(() => new CsEliteDungeon(rows.eliteDungeon));
        // Must exist before the next three calls, whose lambdas ignore the row and read this
        // object. Its bosses can be sorted only after the last of them.
        Store.FieldBossEvent = new(rows.fieldBossEvent);
        Child(rows.fieldBossEventSchedules, _ => Store.FieldBossEvent.FieldBossEventScheduleList);
        Child(rows.fieldBossEventAvailableRewards, _ => Store.FieldBossEvent.FieldBossEventAvailableRewardList);
        Child(rows.fieldBosss, _ => Store.FieldBossEvent.FieldBossList);
        Sort(Store.FieldBossEvent.FieldBossList);
    }
}
