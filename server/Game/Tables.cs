/*
 * Answers the rules' questions about the game data by searching the tables in the rows it is
 * given. Equality lookups go through One and Many, which group a table by a key on the first
 * question and answer later ones from that index. Lookups by threshold, such as prices and VIP
 * levels, scan their table instead and depend on its row order. Missing data gives null, a default
 * or an empty sequence, depending on the method. Indexes are kept as long as the object, so rows
 * should be complete before the first lookup.
 */
using WebCommon;

namespace Server;

/// <summary>The game data with the lookups that the rules need. A table is indexed on first use.</summary>
public sealed class Tables(WPDGameDatas rows)
{
    /// <summary>
    /// The values are Dictionary&lt;TKey, TRow[]&gt;, held as object because the key type differs
    /// by lookup: a single id for continents, a pair for job levels.
    /// </summary>
    readonly Dictionary<(Type, RuntimeMethodHandle), object> _indexes = [];

    /// <summary>All rows as they are.</summary>
    public WPDGameDatas Rows => rows;
    /// <summary>
    /// Falls back to an object with default values, so readers need no null check.
    /// </summary>
    public WPDGameConfig Config { get; } = rows.gameConfig ?? new();

    public WPDContinent? Continent(int id) => One(rows.continents, row => row.continentId, id);
    public WPDLocation? Location(int id) => One(rows.locations, row => row.locationId, id);
    public WPDMonster? Monster(int id) => One(rows.monsters, row => row.monsterId, id);
    public WPDPortal? Portal(int id) => One(rows.portals, row => row.portalId, id);
    /// <summary>
    /// Both parts must match, since tuples compare by value: exit 2 of one NPC is a different key
    /// from exit 2 of another.
    /// </summary>
    public WPDContinentTransmissionExit? TransmissionExit(int npcId, int no) =>
        One(rows.continentTransmissionExits, row => (row.npcId, row.exitNo), (npcId, no));
    public WPDNpc? Npc(int id) => One(rows.npcs, row => row.npcId, id);
    public WPDJob? Job(int id) => One(rows.jobs, row => row.jobId, id);
    public WPDJobLevel? JobLevel(int jobId, int level) => One(rows.jobLevels, row => (row.jobId, row.level), (jobId, level));
    public WPDJobLevelMaster? Level(int level) => One(rows.jobLevelMasters, row => row.level, level);
    public WPDMainQuest? MainQuest(int no) => One(rows.mainQuests, row => row.mainQuestNo, no);
    public WPDNation? Nation(int id) => One(rows.nations, row => row.nationId, id);
    public WPDContinentObject? Object(int id) => One(rows.continentObjects, row => row.objectId, id);
    public WPDContinentObjectArrange? ObjectArrange(int continentId, int no) =>
        One(rows.continentObjectArranges, row => (row.continentId, row.arrangeNo), (continentId, no));
    public WPDMainQuestDungeon? Dungeon(int id) => One(rows.mainQuestDungeons, row => row.dungeonId, id);
    public WPDMainQuestDungeonStep? DungeonStep(int dungeonId, int step) =>
        One(rows.mainQuestDungeonSteps, row => (row.dungeonId, row.step), (dungeonId, step));
    /// <summary>
    /// Gives 0 for an unknown arrangement. Arranged passes that on as a monster id, so it finds
    /// nothing unless a monster has the id 0.
    /// </summary>
    public int MonsterOf(long arrangeId) => One(rows.monsterArranges, row => row.monsterArrangeId, arrangeId)?.monsterId ?? 0;
    public WPDMonster? Arranged(long arrangeId) => Monster(MonsterOf(arrangeId));
    public WPDItem? Item(int id) => One(rows.items, row => row.itemId, id);

    /// <summary>
    /// For this and the other amounts below, a missing row counts as 0, so a caller can't tell it
    /// from a row whose value is 0.
    /// </summary>
    public int AttrValue(long id) => One(rows.attrValues, row => row.attrValueId, id)?.value ?? 0;
    public long ExpReward(long id) => One(rows.expRewards, row => row.expRewardId, id)?.value ?? 0;
    public long GoldReward(long id) => One(rows.goldRewards, row => row.goldRewardId, id)?.value ?? 0;
    public int Contribution(long id) => One(rows.guildContributionPointRewards, row => row.guildContributionPointRewardId, id)?.value ?? 0;
    public int GuildFund(long id) => One(rows.guildFundRewards, row => row.guildFundRewardId, id)?.value ?? 0;
    public int BuildingPoints(long id) => One(rows.guildBuildingPointRewards, row => row.guildBuildingPointRewardId, id)?.value ?? 0;
    public WPDItemReward? ItemReward(long id) => One(rows.itemRewards, row => row.itemRewardId, id);

    /// <summary>
    /// Takes the last row whose count isn't above the given one, so rows must be in ascending
    /// order. With rows for 1, 2 and 5 revivals, a count of 4 gets the price of row 2, and 0 gets
    /// null.
    /// </summary>
    public int? RevivalPrice(int count) => (rows.paidImmediateRevivals ?? []).LastOrDefault(row => row.revivalCount <= count)?.requiredDia;

    /// <summary>The privileges that come with this many VIP points.</summary>
    public WPDVipLevel Vip(int points) => (rows.vipLevels ?? []).LastOrDefault(row => row.requiredAccVipPoint <= points) ?? new();

    /// <summary>A changed job fights with the skills of the job it came from.</summary>
    public int BaseJob(int jobId) => Job(jobId) is { parentJobId: > 0 and var parent } ? parent : jobId;

    /// <summary>
    /// Goes through BaseJob, whereas HitsOf looks up the job id exactly as it is given.
    /// </summary>
    public IEnumerable<WPDJobSkill> SkillsOf(int jobId) => Many(rows.jobSkills, row => row.jobId, BaseJob(jobId));

    /// <summary>The hits of a skill, or of one step of a chain: how much of the offense each deals, and how much lak it gives.</summary>
    public IEnumerable<(int HitId, float Factor, int Lak)> HitsOf(int jobId, int skillId, int chainSkillId) => chainSkillId == 0
        ? Many(rows.jobSkillHits, row => (row.jobId, row.skillId), (jobId, skillId))
            .Select(row => (row.hitId, row.damageFactor, row.acquireLak))
        : Many(rows.jobChainSkillHits, row => (row.jobId, row.skillId, row.chainSkillId), (jobId, skillId, chainSkillId))
            .Select(row => (row.hitId, row.damageFactor, row.acquireLak));

    /// <summary>
    /// Resolves the links between monster and skill in their table's order. OfType drops the nulls
    /// that One returns for links to a skill without a row.
    /// </summary>
    public IEnumerable<WPDMonsterSkill> SkillsOf(WPDMonster monster) =>
        Many(rows.monsterOwnSkills, row => row.monsterId, monster.monsterId)
            .Select(own => One(rows.monsterSkills, row => row.skillId, own.skillId))
            .OfType<WPDMonsterSkill>();
    public IEnumerable<WPDMonsterSkillHit> HitsOf(WPDMonsterSkill skill) => Many(rows.monsterSkillHits, row => row.skillId, skill.skillId);

    public IEnumerable<WPDMainQuestReward> RewardsOf(WPDMainQuest quest) =>
        Many(rows.mainQuestRewards, row => row.mainQuestNo, quest.mainQuestNo);
    public WPDMainGear? MainGear(int id) => One(rows.mainGears, row => row.mainGearId, id);
    /// <summary>
    /// An unknown tier gives 0, which is no level requirement.
    /// </summary>
    public int LevelOf(WPDMainGear gear) => One(rows.mainGearTiers, row => row.tier, gear.tier)?.requiredHeroLevel ?? 0;
    /// <summary>
    /// Only rows of the gear's present enchant level match, so the result changes when that level
    /// does.
    /// </summary>
    public IEnumerable<WPDMainGearBaseAttrEnchantLevel> BaseAttrsOf(ClientCommon.PDFullHeroMainGear gear) =>
        Many(rows.mainGearBaseAttrEnchantLevels, row => (row.mainGearId, row.enchantLevel), (gear.mainGearId, gear.enchantLevel));

    /// <summary>How many of an item fit into one slot.</summary>
    public int StackOf(int itemId) => One(rows.itemTypes, row => row.itemType, Item(itemId)?.itemType ?? 0)?.maxCountPerInventorySlot ?? 1;

    /// <summary>The price of the next slots of the bag; null if there aren't that many left.</summary>
    public int? SlotPrice(int paidSlots, int count)
    {
        // Relies on rows in ascending slotCount. With 3 slots paid and a count of 2, it takes the
        // rows for 4 and 5.
        var prices = (rows.inventorySlotExtendRecipes ?? []).Where(row => row.slotCount > paidSlots).Take(count).ToArray();
        // Fewer rows than asked for means no price at all, not a partial sum. A count of 0 costs
        // 0.
        return prices.Length == count ? prices.Sum(row => row.dia) : null;
    }

    /// <summary>
    /// Finds a word anywhere in the text, even inside a longer word, and ignores case. Empty
    /// entries must be skipped, because every text contains the empty string.
    /// </summary>
    public bool IsBanned(string text) =>
        (rows.banWords ?? []).Any(row => !string.IsNullOrEmpty(row.word) && text.Contains(row.word, StringComparison.OrdinalIgnoreCase));

    /// <summary>The first row with this key, or null.</summary>
    public TRow? One<TRow, TKey>(TRow[] table, Func<TRow, TKey> key, TKey value) where TRow : class where TKey : notnull =>
        Many(table, key, value) is [var first, ..] ? first : null;

    /// <summary>The rows with this key, in the table's order.</summary>
    public IReadOnlyList<TRow> Many<TRow, TKey>(TRow[] table, Func<TRow, TKey> key, TKey value) where TRow : class where TKey : notnull
    {
        // A lambda always compiles to the same method, which is what tells two keys of one table apart.
        var name = (typeof(TRow), key.Method.MethodHandle);
        // A missing table is indexed as empty. Null rows are removed first, because the key lambda
        // would fail on them. GroupBy keeps the table's order within a group, which is why One can
        // return the first row.
        if (!_indexes.TryGetValue(name, out var index))
            _indexes[name] = index = (table ?? [])
                .Where(row => row != null)
                .GroupBy(key)
                .ToDictionary(group => group.Key, group => group.ToArray());
        // The cast holds because the same key lambda always returns the same TKey. An unknown
        // value gives an empty list, which One turns into null.
        return ((Dictionary<TKey, TRow[]>)index).GetValueOrDefault(value) ?? [];
    }
}
