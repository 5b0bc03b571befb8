/*
 * Reads the game data through reflection and returns a line of text for each fault, without
 * changing the data. Faults turns the array fields into a dictionary from table name to rows,
 * hands it to the checks that work on any table, and gives the data itself to those that know
 * particular tables. References and Links look for rows that point nowhere, Twins and Order look
 * at keys and sequence, and the rest deal with numbers, prices and texts. Much of this relies on
 * the order of fields in a row class, because leading fields are taken as its identity. Templates
 * stands apart and lists resource paths with the rows that name them.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using WebCommon;

namespace SampleWorld;

/// <summary>Checks the game data and reports every fault: broken references, duplicate keys, missing and broken texts.</summary>
public static partial class Inspection
{
    /// <summary>The table that a field refers to, by the ending of its name. The longest ending counts, and 0 refers to nothing.</summary>
    static readonly (string Ending, string Table)[] s_endings =
    [
        ("itemId", "items"),
        ("itemRewardId", "itemRewards"),
        ("attrId", "attrs"),
        ("attrValueId", "attrValues"),
        ("expRewardId", "expRewards"),
        ("goldRewardId", "goldRewards"), ("exploitPointRewardId", "exploitPointRewards"), ("honorPointRewardId", "honorPointRewards"),
        ("ownDiaRewardId", "ownDiaRewards"),
        ("npcId", "npcs"),
        ("guildTerritoryNpcId", "guildTerritoryNpcs"),
        ("nationWarNpcId", "nationWarNpcs"),
        ("monsterId", "monsters"),
        ("eliteMonsterId", "eliteMonsters"),
        ("monsterArrangeId", "monsterArranges"),
        ("proofOfValorBossMonsterArrangeId", "proofOfValorBossMonsterArranges"),
        ("monsterCharacterId", "monsterCharacters"),
        ("continentId", "continents"),
        ("continentObjectId", "continentObjects"),
        ("locationId", "locations"),
        ("linkedPortalId", "portals"),
        ("targetDungeonId", "mainQuestDungeons"),
        ("jobId", "jobs"),
        ("elementalId", "elementals"),
        ("mainGearId", "mainGears"),
        ("subGearId", "subGears"),
        ("mountId", "mounts"), ("mountGearId", "mountGears"), ("wingId", "wings"), ("costumeId", "costumes"), ("creatureId", "creatures"),
        ("creatureCardId", "creatureCards"),
        ("abnormalStateId", "abnormalStates"),
        ("titleId", "titles"),
        ("biographyId", "biographies"),
        ("guildContributionPointRewardId", "guildContributionPointRewards"),
        ("guildFundRewardId", "guildFundRewards"), ("nationFundRewardId", "nationFundRewards"),
    ];

    /// <summary>Tables whose rows belong to rows of another: child, parent, shared fields (child=parent if their names differ).</summary>
    static readonly string[] s_links =
    [
        "itemTypes itemMainCategories mainCategoryId",
        "itemTypes itemSubCategories mainCategoryId subCategoryId",
        "items itemTypes itemType",
        "items itemGrades grade",
        "mainGearTypes mainGearCategories categoryId",
        "mainGears mainGearTypes mainGearType",
        "mainGears mainGearTiers tier",
        "mainGears mainGearGrades grade",
        "mainGears mainGearQualities quality",
        "mainGearBaseAttrEnchantLevels mainGearBaseAttrs mainGearId attrId",
        "mainGearEnchantLevels mainGearEnchantSteps step",
        "mainGearEnchantLevelSetAttrs mainGearEnchantLevelSets setNo", "mainGearSetAttrs mainGearSets tier grade quality",
        "subGearNames subGearGrades grade",
        "subGearLevels subGearGrades grade",
        "subGearLevelQualities subGearLevels subGearId level",
        "subGearAttrValues subGearAttrs subGearId attrId",
        "subGearAttrValues subGearLevelQualities subGearId level quality",
        "subGearRuneSocketAvailableItemTypes subGearRuneSockets subGearId socketIndex",
        "subGearRuneSocketAvailableItemTypes itemTypes itemType",
        "subGearSoulstoneSockets itemTypes itemType",
        "subGearSoulstoneSockets subGearGrades requiredSubGearGrade=grade",
        "subGearSoulstoneLevelSetAttrs subGearSoulstoneLevelSets setNo",
        "jobLevels jobLevelMasters level",
        "jobSkills jobSkillMasters skillId",
        "jobSkillLevels jobSkills jobId skillId",
        "jobSkillLevels jobSkillLevelMasters skillId level",
        "jobSkillHits jobSkills jobId skillId",
        "jobChainSkills jobSkills jobId skillId",
        "jobChainSkillHits jobChainSkills jobId skillId chainSkillId",
        "mountLevelMasters mountQualityMasters quality",
        "mountQualities mountQualityMasters quality",
        "mountLevels mountLevelMasters level",
        "mountAwakeningLevels mountAwakeningLevelMasters awakeningLevel",
        "mountGears mountGearTypes type",
        "mountGears mountGearGrades grade",
        "mountGears mountGearQualities quality",
        "mountGearSlots mountGearTypes slotIndex",
        "monsterSkillHits monsterSkills skillId",
        "monsterOwnSkills monsterSkills skillId",
        "continentObjectArranges continentObjects objectId",
        "mainQuestRewards mainQuests mainQuestNo",
        "mainQuestStartDialogues mainQuests mainQuestNo",
        "mainQuestCompletionDialogues mainQuests mainQuestNo",
        "subQuestRewards subQuests questId",
        "mainQuestDungeonSteps mainQuestDungeons dungeonId",
        "mainQuestDungeonGuides mainQuestDungeonSteps dungeonId step",
        "mainQuestDungeonObstacles mainQuestDungeons dungeonId",
        "subMenus mainMenus menuId",
        "subMenus menuContents contentId",
        "menuContents menus menuId",
        "menuContentOpenPreviews menuContents contentId",
        "menuContentTutorialSteps menuContents contentId",
        "npcShopCategories npcShops shopId",
        "npcShopProducts npcShopCategories shopId categoryId",
        "diaShopProducts diaShopCategories categoryId",
        "levelUpRewardItems levelUpRewardEntries entryId",
        "accessRewardItems accessRewardEntries entryId",
        "rankAttrs ranks rankNo",
        "rankRewards ranks rankNo",
        "vipLevelRewards vipLevels vipLevel",
        "wingStepParts wingSteps step",
        "wingStepParts wingParts partId",
        "wingStepLevels wingSteps step",
        "attainmentEntryRewards attainmentEntries entryNo",
        "accomplishments accomplishmentCategories categoryId",
        "titleTypes titleCategories categoryId",
        "titles titleTypes type",
        "titles titleGrades grade",
        "guildBuildingLevels guildBuildings buildingId",
        "guildSkillAttrs guildSkills guildSkillId",
        "guildSkillLevels guildSkills guildSkillId",
        "guildSkillLevelAttrValues guildSkillAttrs guildSkillId attrId",
        "guildSkillLevelAttrValues guildSkillLevels guildSkillId level",
        "nationNoblesseAttrs nationNoblesses noblesseId",
        "nationNoblesseAppointmentAuthorities nationNoblesses targetNoblesseId=noblesseId",
    ];

    /// <summary>
    /// Content records that exist only once are left out, because their fields mean nothing while their tables are empty.
    /// </summary>
    public static List<string> Faults(WPDGameDatas data, IReadOnlyDictionary<string, string> texts)
    {
        // Only public array fields become tables, so a new table is checked as soon as it is
        // declared. The checks read the length or the rows of each array, so a table left null
        // ends in an exception and not in a reported fault.
        var tables = typeof(WPDGameDatas)
            .GetFields()
            .Where(field => field.FieldType.IsArray)
            .ToDictionary(field => field.Name, field => (Array)field.GetValue(data));
        // The configuration is a single object, so it is wrapped as a table with one row. That way
        // its references and text keys go through the same checks.
        tables["gameConfig"] = new[] { data.gameConfig };
        // The checks are mostly lazy, and building this list is what runs them. The faults come
        // out in the order of the calls, with broken text formats last.
        return
        [
            .. References(tables),
            .. Links(tables),
            .. Twins(tables),
            .. Order(tables),
            .. Numbering(data),
            .. Prices(data),
            .. Keys(tables, texts),
            .. texts.Where(text => !IsFormat(text.Value)).Select(text => $"text {text.Key}: its braces don't fit"),
        ];
    }

    /// <summary>The templates that rows refer to.</summary>
    public static IEnumerable<(string Owner, string Location)> Templates(WPDGameDatas data) =>
    [
        .. from row in data.monsterCharacters
        select (Name(nameof(data.monsterCharacters), row), "Prefab/MonsterObject/" + row.templateName),
        .. from row in data.npcs select (Name(nameof(data.npcs), row), "Prefab/NpcObject/" + row.templateName),
        .. from row in data.nationWarNpcs select (Name(nameof(data.nationWarNpcs), row), "Prefab/NpcObject/" + row.templateName),
        .. from row in data.continentObjects
        select (Name(nameof(data.continentObjects), row), "Prefab/InteractionObject/" + row.templateName),
        .. from row in data.mountQualities select (Name(nameof(data.mountQualities), row), "Prefab/MountObject/" + row.templateName),
        .. from row in data.continents select (Name(nameof(data.continents), row), "Scenes/" + row.sceneName),
        .. from row in data.subMenus
           from page in new[] { row.template1, row.template2, row.template3 }.Take(row.layout)
           where page != ""
           select (Name(nameof(data.subMenus), row), page),
    ];

    /// <summary>
    /// Reports each nonzero id that is missing from the table it refers to. The overload below
    /// decides from the field names which fields refer to which table.
    /// </summary>
    static IEnumerable<string> References(Dictionary<string, Array> tables)
    {
        // The id sets are built once, before the rows are walked. undergroundMazeNpcs is added by
        // hand because OwnOf can return it although no ending names it. Distinct keeps
        // ToDictionary from throwing if two endings lead to the same table.
        var ids = s_endings
            .Select(ending => ending.Table)
            .Append("undergroundMazeNpcs")
            .Distinct()
            .ToDictionary(table => table, table => Ids(tables[table]));
        // The fields are looked up once per table, from the type of its first row, so an empty
        // table is skipped. The pattern both rejects 0 and binds the id, and Convert lets int and
        // long fields share one path.
        foreach (var (name, rows) in tables)
            foreach (var (field, target) in rows.Length == 0 ? [] : References(name, rows.GetValue(0).GetType()))
                foreach (var row in rows)
                    if (Convert.ToInt64(field.GetValue(row)) is not 0 and var id && !ids[target].Contains(id))
                        yield return $"{name} {Name(row)}: {field.Name} {id} is not in {target}";
    }

    /// <summary>
    /// Takes the first field of a row as its id, so every table named in s_endings must declare its
    /// id first. An empty table gives an empty set, and then any nonzero reference to it is a
    /// fault.
    /// </summary>
    static HashSet<long> Ids(Array rows) =>
        rows.Length == 0 ? [] : [.. rows.Cast<object>().Select(row => Convert.ToInt64(row.GetType().GetFields()[0].GetValue(row)))];

    /// <summary>
    /// Digits are dropped first, so itemId2 is matched as itemId. Then the longest ending wins:
    /// eliteMonsterId also ends in monsterId, but goes to eliteMonsters. A name without a match
    /// yields a null table and is left out, as is a field that refers to its own table, which is
    /// normally the row's own id. The tables attrValues and guildTerritoryNpcs are not searched at
    /// all.
    /// </summary>
    static IEnumerable<(FieldInfo Field, string Table)> References(string name, Type row) =>
        from field in row.GetFields()
        where field.FieldType == typeof(int) || field.FieldType == typeof(long)
        let plain = Digits().Replace(field.Name, "")
        let target = OwnOf(name, s_endings.Where(ending => plain.EndsWith(ending.Ending, StringComparison.OrdinalIgnoreCase))
            .OrderByDescending(ending => ending.Ending.Length).FirstOrDefault().Table)
        where target != null && target != name && name is not ("attrValues" or "guildTerritoryNpcs")
        select (field, target);

    /// <summary>The maze has its own guides and portals, and the war has its own guide.</summary>
    static string OwnOf(string name, string table) =>
        name.StartsWith("nationWar", StringComparison.Ordinal) && table == "npcs" ? "nationWarNpcs"
        : !name.StartsWith("undergroundMaze", StringComparison.Ordinal) ? table
        : table switch
        {
            "npcs" => "undergroundMazeNpcs",
            "portals" => "undergroundMazePortals",
            _ => table,
        };

    /// <summary>
    /// Covers what References can't: keys of several fields, and fields such as grade or level
    /// whose names don't end in an id. A wrong table name in s_links throws here, and so does a
    /// wrong field name once the table has rows.
    /// </summary>
    static IEnumerable<string> Links(Dictionary<string, Array> tables)
    {
        foreach (var link in s_links)
        {
            // The first two words are the child and parent tables, and the rest are the shared
            // fields.
            var parts = link.Split(' ');
            var (child, parent) = (tables[parts[0]], tables[parts[1]]);
            // A plain name splits into one part, which then serves both sides. With
            // requiredSubGearGrade=grade the first part is read from the child and the last from
            // the parent.
            var fields = parts[2..].Select(field => field.Split('=')).ToArray();
            // The parents' keys are collected as joined strings in the same field order as the
            // child's. A sub category with main category 1 and number 2 becomes 1/2.
            var there = parent.Cast<object>().Select(row => Key(row, fields.Select(field => field[^1]))).ToHashSet();
            // A key of just 0 means no parent and passes. This holds for links with one field
            // only: a key such as 0/0 is looked up like any other.
            foreach (var row in child)
                if (Key(row, fields.Select(field => field[0])) is var key && key != "0" && !there.Contains(key))
                    yield return $"{parts[0]} {Name(row)}: {string.Join(", ", parts[2..])} {key} is not in {parts[1]}";
        }
    }

    /// <summary>Two rows for the same thing, usually in two files. The game would only find the first one.</summary>
    static IEnumerable<string> Twins(Dictionary<string, Array> tables) =>
        from table in tables
        let key = KeyOf(table.Value.GetType().GetElementType())
        from twins in table.Value.Cast<object>().GroupBy(row => Key(row, key))
        where twins.Count() > 1
        select $"{table.Key}: {twins.Count()} rows for {string.Join(", ", key)} {twins.Key}";

    /// <summary>
    /// The game takes the last level for the highest, for example. Only ids and types may come in any order, and the gifts for a level,
    /// which begin with the costume.
    /// </summary>
    static IEnumerable<string> Order(Dictionary<string, Array> tables) =>
        from table in tables
        where table.Key != nameof(WPDGameDatas.levelUpRewardItems)
        let fields = table.Value.GetType().GetElementType().GetFields()
        let ids = fields.TakeWhile(IsId).Select(field => field.Name).ToArray()
        let numbers = fields.Skip(ids.Length).TakeWhile(field => field.FieldType == typeof(int) && !IsId(field)).ToArray()
        from rows in table.Value.Cast<object>().GroupBy(row => Key(row, ids))
        where !rows.SequenceEqual(numbers.Reverse().Aggregate(rows.AsEnumerable(), (all, field) => all.OrderBy(field.GetValue)))
        select $"{table.Key} {rows.Key}: {numbers[0].Name} must go up";

    /// <summary>
    /// Order uses this to split the leading fields of a row. Ids and types at the front form the
    /// group, and the int fields after them must go up within it, the first counting most. It sorts
    /// by the last number first and relies on OrderBy being stable, so earlier numbers override
    /// later ones while ties keep their place. Equal numbers pass. Without any number field nothing
    /// is sorted, so the group can't fail.
    /// </summary>
    static bool IsId(FieldInfo field) => Id().IsMatch(field.Name);

    /// <summary>
    /// The fields that identify a row: all up to the one named after the row itself, such as skillId and level of a WPDJobSkillLevel. A
    /// price list is identified by its count. If nothing fits, only equal rows are duplicates.
    /// </summary>
    static string[] KeyOf(Type row)
    {
        // Twins groups the rows of a table by the fields returned here, so a key that is too short
        // reports false duplicates and one that is too long hides real ones.
        var fields = row.GetFields().Select(field => field.Name).ToArray();
        // Without the word Master, WPDJobLevelMaster ends in Level and its level field can be
        // recognised as its own.
        var kind = row.Name.Replace("Master", "");
        // Only the unbroken run of int and long fields at the start is considered. A field fits if
        // the class name ends with it once Id or No is cut off, as itemId does for WPDItem. The
        // longest fit wins, and MaxBy gives null if there is none. The name count is excluded
        // because WPDMountPotionAttrCount would otherwise be keyed by count alone, although it has
        // a row per attribute for each count.
        var own = row.GetFields()
            .TakeWhile(field => field.FieldType == typeof(int) || field.FieldType == typeof(long))
            .Select(field => field.Name)
            .Where(name => name != "count" && kind.EndsWith(Ending().Replace(name, ""), StringComparison.OrdinalIgnoreCase))
            .MaxBy(name => name.Length);
        // The key runs from the first field up to and including the row's own. Failing that, a
        // first field such as slotCount is enough by itself. The test is case-sensitive, so a
        // field called just count doesn't qualify and all fields are compared.
        return own != null ? fields[..(Array.IndexOf(fields, own) + 1)]
            : fields[0].EndsWith("Count", StringComparison.Ordinal) ? fields[..1]
            : fields;
    }

    /// <summary>Numbers that the game relies on without checking them.</summary>
    static IEnumerable<string> Numbering(WPDGameDatas data)
    {
        // SequenceEqual checks the order as well as the gaps: 1, 3 fails, and so does 2, 1. An
        // empty table passes. The next three checks work the same way.
        if (!data.jobs.Select(job => job.jobId).SequenceEqual(Enumerable.Range(1, data.jobs.Length)))
            yield return "jobs: the ids must run from 1 without a gap";
        if (!data.nations.Select(nation => nation.nationId).SequenceEqual(Enumerable.Range(1, data.nations.Length)))
            yield return "nations: the ids must run from 1 without a gap";
        if (!data.mainQuests.Select(quest => quest.mainQuestNo).SequenceEqual(Enumerable.Range(1, data.mainQuests.Length)))
            yield return "mainQuests: the numbers must run from 1 without a gap";
        if (!data.jobLevelMasters.Select(master => master.level).SequenceEqual(Enumerable.Range(1, data.jobLevelMasters.Length)))
            yield return "jobLevelMasters: the levels must run from 1 without a gap";
        // With no levels at all the left side is null, which also differs from 0, so an empty
        // table is reported too.
        if (data.vipLevels.FirstOrDefault()?.requiredAccVipPoint != 0)
            yield return "vipLevels: the first must need no points";
        // The pattern rejects a missing last row as well as a time of 0 or less.
        if (data.restRewardTimes.LastOrDefault() is not { restTime: > 0 })
            yield return "restRewardTimes: the last must have a time";
        // The slower of the two speeds decides, so a monster that walks at 300 but fights at 90 is
        // reported. Monsters that aren't meant to move are left out.
        foreach (
            var monster in data.monsters.Where(monster => monster.moveEnabled && Math.Min(monster.moveSpeed, monster.battleMoveSpeed) < 100)
        )
            yield return $"monsters {monster.monsterId}: with a speed below 100 it never moves";
        // Every job needs a row for every level in jobLevelMasters. A job that lacks several
        // levels gets a line for each.
        foreach (var master in data.jobLevelMasters)
            foreach (var job in data.jobs.Where(job => !data.jobLevels.Any(level => level.jobId == job.jobId && level.level == master.level)))
                yield return $"jobs {job.jobId}: no values for level {master.level}";
    }

    /// <summary>
    /// Nobody gets rich by trading back and forth: what is bought for gold, or composed from it, sells for no more than it has cost.
    /// </summary>
    static IEnumerable<string> Prices(WPDGameDatas data)
    {
        // Starts from the lowest shop price of each item, as long so that the products and sums
        // below don't overflow an int. The recipes then run through once. A recipe whose material
        // has no cost yet is passed over and not tried again, which is why their order matters. If
        // a shop sold WhetstoneShard for 8, five of them and the fee of 100 would put Whetstone at
        // 140. An item with both a shop price and a recipe keeps the cheaper way.
        var costs = data
            .simpleShopProducts.GroupBy(product => product.itemId)
            .ToDictionary(item => item.Key, item => item.Min(product => (long)product.saleGold));
        // A recipe comes after those of its material.
        foreach (var recipe in data.itemCompositionRecipes)
            if (costs.TryGetValue(recipe.materialItemId, out var each))
                costs[recipe.itemId] = Math.Min(
                    costs.GetValueOrDefault(recipe.itemId, long.MaxValue),
                    recipe.materialItemCount * each + recipe.gold
                );
        // Items that gold can't buy, directly or through recipes, have no entry in costs and are
        // not judged. Selling for exactly the cost is allowed.
        return from item in data.items
               where item.saleable && costs.TryGetValue(item.itemId, out var cost) && item.saleGold > cost
               select $"items {item.itemId}: costs {costs[item.itemId]} gold and sells for {item.saleGold}";
    }

    /// <summary>
    /// Looks at string fields whose names end in Key, or in Key and one digit, and expects a text
    /// for each value. The field inAppProductKey is exempt although its name fits.
    /// </summary>
    static IEnumerable<string> Keys(Dictionary<string, Array> tables, IReadOnlyDictionary<string, string> texts)
    {
        // The fields come from the element type of the array and not from a row, so empty tables
        // need no special case.
        foreach (var (name, rows) in tables)
            foreach (
                var field in rows.GetType()
                    .GetElementType()
                    .GetFields()
                    .Where(field => field.FieldType == typeof(string) && TextKey().IsMatch(field.Name) && field.Name != "inAppProductKey")
            )
                foreach (var row in rows)
                {
                    var key = (string)field.GetValue(row);
                    // Only nameKey must be filled. Any other key may be null or empty, but once it
                    // has a value the text must exist.
                    if (string.IsNullOrEmpty(key) ? field.Name == "nameKey" : !texts.ContainsKey(key))
                        yield return $"{name} {Name(row)}: {field.Name} {(string.IsNullOrEmpty(key) ? "is empty" : $"{key} has no text")}";
                }
    }

    /// <summary>
    /// Tries the text out with twenty arguments. A single brace without its partner throws, and so
    /// does a placeholder from {20} upwards, while {0} to {19} pass.
    /// </summary>
    static bool IsFormat(string text)
    {
        try
        {
            _ = string.Format(text, [.. Enumerable.Repeat<object>(1, 20)]);
            return true;
        }
        catch (FormatException)
        {
            return false;
        }
    }

    /// <summary>
    /// Joins the field values in the order given, so both sides of a comparison must list their
    /// fields alike. Without fields the result is an empty string, which puts all rows of a table
    /// into one group in Order.
    /// </summary>
    static string Key(object row, IEnumerable<string> fields) =>
        string.Join("/", fields.Select(field => row.GetType().GetField(field).GetValue(row)));
    static string Name(string table, object row) => $"{table} {Name(row)}";
    /// <summary>
    /// Only labels a row in messages and need not be unique. Strings are dropped after the first
    /// three fields are taken, so a row of int, string, int shows two values.
    /// </summary>
    static string Name(object row) =>
        string.Join(
            "/",
            row.GetType().GetFields().Take(3).Where(field => field.FieldType != typeof(string)).Select(field => field.GetValue(row))
        );

    /// <summary>
    /// Cuts one ending from a field name so that KeyOf can compare the rest with the class name:
    /// mainQuestNo becomes mainQuest.
    /// </summary>
    [GeneratedRegex("(Id|No)$")] private static partial Regex Ending();
    /// <summary>
    /// A name ending in entryId doesn't count as an id, so Order expects those numbers to go up.
    /// Names ending in No are not ids here either, unlike in the pattern above.
    /// </summary>
    [GeneratedRegex("((?<!entry)Id|Type)$")] private static partial Regex Id();
    [GeneratedRegex(@"\d+")] private static partial Regex Digits();
    /// <summary>
    /// Matches nameKey and template-like names such as textKey2, but not a name with two digits
    /// after Key.
    /// </summary>
    [GeneratedRegex(@"(Key|Key\d)$")] private static partial Regex TextKey();
}
