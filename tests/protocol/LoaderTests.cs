/*
 * Feeds small hand-made worlds to the game data loader and examines what arrives in the CsGameData
 * singleton. SmallWorld builds the data, each test bends it, and Load sends it through packing,
 * unpacking and parsing and returns the names of the steps that failed. Contents walks the filled
 * store by reflection, so that completeness can be judged without naming each table. The store is
 * shared and outlives a single load, which is why some tests load twice.
 */
using System.Collections;
using System.IO.Compression;
using System.Reflection;
using System.Text;
using WebCommon;


namespace Mrvn.Tests;

public class LoaderTests : global::Tests.ClientTest
{
    /// <summary>What the game data has no rows for, and what only the running game fills.</summary>
    static readonly string[] s_astrUnfilled =
    [
        "CsGameData.m_trMyHero", "CsGameData.m_listHeroObjectInfo", "CsGameData.m_listMonsterObjectInfo", "CsGameData.m_listNpcObjectInfo",
        "CsGameData.m_listCartObjectInfo",
        "CsGameData.m_listCsAttrCategory", "CsAttr.m_csAttrCategory", "CsJobSkillHit.m_listCsJobSkillHitAbnormalState",
        "CsGameData.m_listCsTradition", "CsGameData.m_csTeamBattlefield",
        "CsGameData.m_listCsAccomplishmentLevel", "CsGameData.m_dicCsAccomplishmentPointReward",
        "CsGameData.m_csMyHeroInfo", "CsGameData.m_avtPathCornerByAutoMove",
        "CsExpDungeon.m_listExpDungeonClearedDifficulty", "CsGoldDungeon.m_listGoldDungeonClearedDifficulty",
        "CsAnkouTomb.m_listMyCsHeroAnkouTombBestRecord", "CsAnkouTomb.m_listServerCsHeroAnkouTombBestRecord",
        "CsTradeShip.m_listMyCsHeroTradeShipBestRecord", "CsTradeShip.m_listServerCsHeroTradeShipBestRecord",
    ];

    static CsGameData Store => CsGameData.Instance;

    /// <summary>Every table has one row and every number is 1, so that every reference finds its record.</summary>
    static WPDGameDatas SmallWorld()
    {
        var datas = (WPDGameDatas)Samples.One(typeof(WPDGameDatas));
        // One sample row can't cover the attributes, so each value of EnAttr gets its own. The
        // factor of 1000 returns in the expected battle power further down.
        datas.attrs = [.. Enum.GetValues<EnAttr>().Select(attr => new WPDAttr { attrId = (int)attr, battlePowerFactor = 1000 })];
        return datas;
    }

    /// <summary>Takes the data through all layers of a download, and returns the errors that were logged while loading.</summary>
    static List<string> Load(WPDGameDatas datas)
    {
        // The loader gets a second object, filled only from the packed text, so whatever
        // serialization or packing loses is lost here too.
        var received = new WPDGameDatas();
        received.DeserializeFromBase64String(Util.UnZipFromBase64(Convert.ToBase64String(Zip(datas.SerializeBase64String()))));

        var errors = new List<string>();
        // Keeps the text before " failed: ", so "[MetaData] nations parse failed: ..." becomes
        // "[MetaData] nations parse". An error line without that marker makes the slice throw.
        void OnWritten(LogLine line)
        {
            if (line.Level == LogLevel.Error)
                errors.Add(line.Text[..line.Text.IndexOf(" failed: ")]);
        }
        App.Current.Logged += OnWritten;
        try
        {
            CsGameDataLoader.ParseGameMetaData(received);
        }
        finally
        {
            // Loading may throw, as one test expects, and the handler must not stay behind on the
            // shared App.
            App.Current.Logged -= OnWritten;
        }
        return errors;
    }

    static byte[] Zip(string strText)
    {
        using var packed = new MemoryStream();
        // The inner block closes the gzip stream before ToArray, because its last data and its
        // trailer are written only on closing.
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            gzip.Write(Encoding.UTF8.GetBytes(strText));
        return packed.ToArray();
    }

    /// <summary>Every table of the store, and every list and reference of its records, with the number of records.</summary>
    static List<(string Name, int nCount)> Contents()
    {
        var contents = new List<(string, int)>();
        // Compares by reference, so equal but separate records are each visited, and circular
        // references come to an end.
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        var open = new Stack<object>([Store]);
        while (open.TryPop(out var owner))
            foreach (
                var field in owner
                    .GetType()
                    .GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                    .Where(field => field.FieldType.IsClass)
            )
            {
                var value = field.GetValue(owner);
                // A dictionary counts its values, another collection its elements, a single object
                // counts as one and null as none. Fields of value types were filtered out before.
                var records = value is IDictionary map ? map.Values : value as ICollection ?? (value == null ? [] : new[] { value });
                contents.Add(($"{owner.GetType().Name}.{field.Name}", records.Count));
                foreach (var record in records)
                    if (record.GetType().Name.StartsWith("Cs") && seen.Add(record))
                        open.Push(record);
            }
        return contents;
    }

    [Fact]
    public void An_empty_world_loads()
    {
        var datas = new WPDGameDatas();
        // Arrays become empty arrays and other fields get a fresh object, so no field is left
        // null.
        foreach (var field in typeof(WPDGameDatas).GetFields())
            field.SetValue(
                datas,
                field.FieldType.GetElementType() is { } row ? Array.CreateInstance(row, 0) : Activator.CreateInstance(field.FieldType)
            );
        Assert.Empty(Load(datas));
    }

    [Fact]
    public void A_small_world_loads_completely_every_time()
    {
        Assert.Empty(Load(SmallWorld()));
        var contents = Contents();
        // Many records can report the same field, hence Distinct. A field counts as unfilled as
        // soon as one of its owners has it empty, so the list must match exactly in both
        // directions.
        Assert.Equal(
            s_astrUnfilled.Order(),
            contents.Where(content => content.nCount == 0).Select(content => content.Name).Distinct().Order()
        );

        // The second load meets a full store. If a table were appended to instead of replaced, its
        // count would go from 1 to 2 here.
        Assert.Empty(Load(SmallWorld()));
        Assert.Equal(contents, Contents());
    }

    [Fact]
    public void A_failed_loading_step_loses_only_its_own_records()
    {
        // Fills the store first, so that the empty results below also show that old records are
        // gone.
        Load(SmallWorld());
        var datas = SmallWorld();
        datas.nations = null;
        datas.expDungeon = null;
        // The same key twice: the second row fails and the first one stays, which leaves the
        // single entry checked below.
        datas.goldRewards = [datas.goldRewards[0], datas.goldRewards[0]];
        // No content has the id 2 in a world of ones. The preview is left out, but no error is
        // logged for it.
        datas.menuContentOpenPreviews[0].contentId = 2;
        // The one null dungeon accounts for three of the five errors, since its difficulties and
        // waves have nothing to hang on.
        Assert.Equal(
            ["[MetaData] goldRewards parse", "[MetaData] nations parse", "[MetaData] ExpDungeon parse",
                "[MetaData] expDungeonDifficulties parse", "[MetaData] expDungeonDifficultyWaves parse"], Load(datas));
        Assert.Empty(Store.NationList);
        Assert.Null(Store.ExpDungeon);
        Assert.Single(Store.GoldRewardDictionary);
        Assert.Empty(Store.MenuContentOpenPreviewList);
    }

    [Fact]
    public void A_missing_record_of_a_later_dungeon_aborts_the_load()
    {
        // Unlike the null expDungeon above, which is only logged, this one lets an exception out
        // of the loader.
        var datas = SmallWorld();
        datas.tradeShip = null;
        Assert.ThrowsAny<Exception>(() => Load(datas));
    }

    [Fact]
    public void Battle_power_can_hold_large_values()
    {
        var datas = SmallWorld();
        datas.attrValues[0].value = int.MaxValue;
        Load(datas);
        // The product is 10,737,418,235,000, far beyond an int. 5L comes first so that the whole
        // multiplication is done in long.
        Assert.Equal(5L * 1000 * int.MaxValue, Store.MountGearList[0].BattlePowerValue);
    }

    [Fact]
    public void Hits_of_a_changed_job_do_not_count_for_the_skill_of_its_parent()
    {
        var datas = SmallWorld();
        datas.jobs = [datas.jobs[0], new() { jobId = 2, parentJobId = 1 }];
        // Skill 1 now has two hit rows, one for each job. The skill found for job 2 must hold one
        // hit; two would mean that the jobs had been mixed.
        datas.jobSkillHits = [datas.jobSkillHits[0], new() { jobId = 2, skillId = 1, hitId = 1 }];
        Assert.Empty(Load(datas));
        Assert.Single(Store.GetJobSkill(2, 1)!.JobSkillHitList);
    }

    [Fact]
    public void Records_load_even_if_the_ones_they_refer_to_are_missing()
    {
        var datas = SmallWorld();
        (datas.attrs, datas.attrValues, datas.items) = ([], [], []);
        Assert.Empty(Load(datas));
        // Without attribute rows and values there is nothing to add up, so the power is 0 and not
        // an error.
        Assert.Equal(0, Store.MountGearList[0].BattlePowerValue);
    }

    [Fact]
    public void Extensions_and_carts_are_sorted()
    {
        var datas = SmallWorld();
        // Both tables are given in the wrong order. Cart 1 has the higher sortNo and must end up
        // last, which sorting by cartId would not achieve.
        datas.inventorySlotExtendRecipes = [new() { slotCount = 2 }, new() { slotCount = 1 }];
        datas.supplySupportQuestCarts = [new() { cartId = 1, sortNo = 2 }, new() { cartId = 2, sortNo = 1 }];
        Assert.Empty(Load(datas));
        Assert.Equal(
            (2, 1),
            (Store.InventorySlotExtendRecipeList[^1].SlotCount, Store.SupplySupportQuest!.SupplySupportQuestCartList[^1].CartId)
        );
    }

    [Fact]
    public void A_truncated_download_is_refused()
    {
        var packed = Zip(new string('x', 1000));
        Assert.Equal(1000, Util.UnZipFromBase64(Convert.ToBase64String(packed)).Length);
        // The gzip trailer has 8 bytes, so cutting 9 also removes the end of the compressed data.
        Assert.Throws<InvalidDataException>(() => Util.UnZipFromBase64(Convert.ToBase64String(packed[..^9])));
    }
}
