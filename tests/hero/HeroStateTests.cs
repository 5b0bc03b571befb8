/*
 * Tests the client's hero on its own, without a server: how it takes over login data, follows
 * updates, announces gains and computes battle power. The constructor fills CsGameData with a few
 * entries and subscribes to the UI events, whose texts collect in _told. The hero is built from
 * _login when Hero is first read, so a test changes _login and any game data needed for
 * construction before that. Afterwards tests call the hero's methods as server updates would and
 * check its values, the shared game data or _told.
 */
using ClientCommon;
using Mrvn;
using WebCommon;

namespace Tests.Heroes;

/// <summary>The player's hero with a small set of game data.</summary>
public class HeroStateTests : ClientTest
{
    const int Sword = 4, Potion = 5, Stone = 6;

    readonly List<string> _told = [];
    /// <summary>
    /// The level gives 1 slot and 2 are paid for, so the hero has 3 inventory slots. Gold isn't set
    /// and therefore starts at 0.
    /// </summary>
    readonly HeroLoginResponseBody _login = new()
    {
        id = Veteran.Id(1),
        name = "Orm",
        jobId = 1,
        nationId = 1,
        level = 10,
        maxHP = 700,
        hp = 500,
        regDate = new(2026, 5, 1),
        time = new(2026, 5, 8, 12, 30, 0, TimeSpan.FromHours(2)),
        date = new(2026, 5, 8),
        paidInventorySlotCount = 2,
        stamina = 100,
        restTime = 90,
    };

    static CsGameData Data => CsGameData.Instance;

    public HeroStateTests()
    {
        CsGameConfig.Instance.Initialize(new WPDGameConfig { maxStamina = 100, staminaRecoveryTime = 300 });
        // The same factor for all attributes keeps the expected battle power simple: the sum of
        // the points times 3.
        foreach (var attr in Enum.GetValues<EnAttr>())
            Data.AttrList.Add(new(new WPDAttr { attrId = (int)attr, battlePowerFactor = 3 }));
        // The id of each value equals the value itself, so an id such as 1000 below can be read as
        // 1000 points.
        foreach (var value in new[] { 10, 100, 1000, 2500 })
            Data.AttrValueInfoDictionary[value] = new(new WPDAttrValue { attrValueId = value, value = value });
        Data.ElementalList.Add(new(new WPDElemental { elementalId = (int)EnElemental.Light }));
        Data.JobList.Add(new(new WPDJob { jobId = 1, offenseType = 1, elementalId = (int)EnElemental.Light }));
        Data.JobLevelMasterList.Add(new(new WPDJobLevelMaster { level = 10, nextLevelUpExp = 1000, inventorySlotAccCount = 1 }));
        // Physical offense is far higher than the other values, so a mix-up of attributes shows in
        // the results. The maximum health of 10 does not show up in the expected power, which
        // counts the 700 of the login.
        Data.JobList[0]
            .JobLevelList.Add(
                new(
                    new WPDJobLevel
                    {
                        level = 10,
                        maxHpAttrValueId = 10,
                        physicalOffenseAttrValueId = 1000,
                        magicalOffenseAttrValueId = 10,
                        physicalDefenseAttrValueId = 10,
                        magicalDefenseAttrValueId = 10,
                    }
                )
            );
        Data.RestRewardTimeList.Add(new(new WPDRestRewardTime { restTime = 60 }));
        Data.ItemTypeList.Add(new(new WPDItemType { itemType = 1, maxCountPerInventorySlot = 99 }));
        Data.ItemTypeList.Add(new(new WPDItemType { itemType = 2, maxCountPerInventorySlot = 99 }));
        Data.ItemList.Add(new(new WPDItem { itemId = Potion, itemType = 2 }));
        // The soulstone gives 100 points of light enchantment, the element of job 1.
        Data.ItemList.Add(new(new WPDItem { itemId = Stone, itemType = 1, value1 = (int)EnAttr.EnchantLight, longValue1 = 100 }));
        Data.MainGearCategoryList.Add(new(new WPDMainGearCategory { categoryId = 1, slotIndex = (int)EnMainGearSlotIndex.Weapon }));
        Data.MainGearTypeList.Add(new(new WPDMainGearType { mainGearType = 1, categoryId = 1 }));
        Data.MainGearList.Add(new(new WPDMainGear { mainGearId = Sword, mainGearType = 1 }));
        Data.SubGearList.Add(new(new WPDSubGear { subGearId = 1 }));
        var hub = CsGameEventUIToUI.Instance;
        hub.EventToastMessage += (_, text) => _told.Add(text);
        // Items are written as count and item id, other objects by their type, so the order and
        // the amounts of an announcement can both be checked.
        hub.EventHeroObjectGot += got =>
            _told.Add(
                $"got {string.Join(" ", got.Select(one => one is CsHeroItem item ? $"{item.Count} of {item.Item.ItemId}" : one.HeroObjectType.ToString()))}"
            );
        hub.EventDropObjectLooted += (looted, _) =>
            _told.Add($"looted {string.Join(" ", looted.Cast<CsDropObjectItem>().Select(item => $"{item.Count} of {item.Item.ItemId}"))}");
        hub.EventToastChangeBattlePower += old => _told.Add($"power was {old}");
    }

    /// <summary>
    /// Built on first access and then kept in the shared game data. Later changes to _login no
    /// longer reach the hero.
    /// </summary>
    CsMyHeroInfo Hero => Data.MyHeroInfo ??= new(_login);

    [Fact]
    public void The_clock_follows_the_server()
    {
        _login.dailyAccessTime = 600;
        // The clock shows the server's own 12:30 without converting the offset of two hours. The
        // rest time of 90 becomes 60, the only step in the list.
        Assert.Equal((new DateTime(2026, 5, 8, 12, 30, 0), 600f, 60), (Hero.CurrentDateTime, Hero.DailyAccessTime, Hero.RestTime));
        App.Step(2);
        Assert.Equal((new DateTime(2026, 5, 8, 12, 30, 2), 602f), (Hero.CurrentDateTime, Hero.DailyAccessTime));
    }

    /// <summary>
    /// The hero spends 10 of 100 points, the maximum; a second later, his stamina changes again. One point takes 300 seconds.
    /// </summary>
    [Theory]
    [InlineData(false, 80, 299)]
    [InlineData(false, 95, 299)]
    [InlineData(true, 91, 300)]
    [InlineData(true, 100, -1)]
    public void Stamina_recovers_below_its_maximum(bool isRecovery, int stamina, float left)
    {
        // The drop from the maximum starts the timer at 300, and one second leaves 299. A further
        // change that is no recovery keeps 299 even when stamina rises to 95; a recovery restarts
        // it at 300, and reaching 100 stops it with -1.
        Hero.SetStamina(false, 90);
        App.Step(1);
        Hero.SetStamina(isRecovery, stamina);
        Assert.Equal((stamina, left), (Hero.Stamina, Hero.StaminaAutoRecoveryRemainingTime));
    }

    [Fact]
    public void Only_gains_are_announced()
    {
        // Only the rise to 1500 is announced, not the fall to 1000. The first two messages show
        // the bare key because no text is configured yet.
        Hero.Gold = 1500;
        Hero.Gold = 1000;
        Hero.OwnDia = 5;
        CsConfiguration.Instance.Dic["PUBLIC_GET_GOLD"] = "{0} gold";
        // The gain is 3,000,001,000 - 1000 = 3,000,000,000, which exceeds the range of int, so the
        // difference must be computed as long.
        Hero.Gold = 3_000_001_000;
        Assert.Equal(["PUBLIC_GET_GOLD", "PUBLIC_GET_DIA", "3,000,000,000 gold"], _told);
    }

    [Fact]
    public void Inventory_slots_follow_the_updates_of_the_server()
    {
        // The gear has to be known before the slot arrives, because the slot refers to it only by
        // its id.
        Hero.AddHeroMainGears([new() { id = Veteran.Id(7), mainGearId = Sword }], false, true, false);
        Merge(
            true,
            Item(0, Potion, 5),
            Item(1, Stone, 9),
            new()
            {
                index = 2,
                inventoryObject = new PDMainGearInventoryObject { heroMainGearId = Veteran.Id(7) },
            }
        );
        // Slot updates carry new totals, not differences. Potions fall from 5 to 3 and aren't
        // announced; stones rise from 9 to 12, which is told as "got 12" (the total) and "looted
        // 3" (the gain).
        Merge(true, Item(0, Potion, 3), Item(1, Stone, 12));
        Assert.Equal([2, 1, 0], Hero.InventorySlotList.Select(slot => slot.Index));
        // With no slot free, room for potions is what the one stack has left: 99 - 3 = 96.
        Assert.Equal((3, 12, 96), (Hero.GetItemCount(Potion), Hero.GetItemCount(Stone, false), Hero.GetRemainingItemCount(Potion, false)));
        // Sending a known id again updates the gear, and the slot must show the new enchant level
        // rather than keep the old object.
        Hero.AddHeroMainGears([new() { id = Veteran.Id(7), mainGearId = Sword, enchantLevel = 3 }], false, false, false);
        Assert.Equal(3, Hero.GetInventorySlot(2)!.InventoryObjectMainGear!.HeroMainGear.EnchantLevel);

        // Emptying the slot with a false fourth argument leaves the gear with the hero. Merge
        // passes true there, so emptying the slot through it, as happens below, also removes the
        // gear.
        Hero.AddInventorySlots([new() { index = 2 }], false, false, false, false);
        Assert.NotNull(Hero.GetHeroMainGear(Veteran.Id(7)));
        Merge(false, new PDInventorySlot { index = 2, inventoryObject = new PDMainGearInventoryObject { heroMainGearId = Veteran.Id(7) } });
        Merge(false, new PDInventorySlot { index = 2 });
        Assert.Null(Hero.GetHeroMainGear(Veteran.Id(7)));
        Assert.Equal(["got MainGear", "got 5 of 5 9 of 6", "looted 9 of 6 5 of 5", "got 12 of 6", "looted 3 of 6"], _told);
    }

    /// <summary>
    /// A reward sets both the third and the fifth argument, which brings the "got" and "looted"
    /// messages; otherwise the update is silent.
    /// </summary>
    void Merge(bool isReward, params PDInventorySlot[] slots) => Hero.AddInventorySlots(slots, false, isReward, true, isReward);

    static PDInventorySlot Item(int index, int id, int count) =>
        new()
        {
            index = index,
            inventoryObject = new PDItemInventoryObject { itemId = id, count = count },
        };

    /// <summary>The hero has 3 slots, one of them with 90 potions; a stack holds 99.</summary>
    [Theory]
    [InlineData(true, 9)]
    [InlineData(true, 9 + 198)]
    [InlineData(false, 9 + 199)]
    [InlineData(true, 60, 60)]
    [InlineData(false, 99, 99, 99)]
    public void Rewards_must_all_fit_into_the_inventory(bool fits, params int[] counts)
    {
        // Room is 9 in the started stack plus 2 free slots of 99, so 207 in all. Thus 9 + 198 just
        // fits and 9 + 199 does not; 60 and 60 make 120 and fit, while three times 99 make 297 and
        // don't.
        Merge(false, Item(0, Potion, 90));
        Assert.Equal(fits, Hero.CheckAddItemAvailable(counts.Select(count =>
        {
            // The count also serves as the reward's id. Assigning by index instead of calling Add
            // allows the same count twice, as with 60 and 60.
            Data.ItemRewardDictionary[count] = new(new WPDItemReward { itemRewardId = count, itemId = Potion, itemCount = count });
            return Data.GetItemReward(count)!;
        })));
        // The same items as mail attachments must lead to the same answer as the rewards.
        Hero.AddMails([
            new()
            {
                titleType = 1,
                contentType = 1,
                attachments = [.. counts.Select(count => new PDMailAttachment { itemId = Potion, itemCount = count })],
            },
        ]);
        Assert.Equal(fits, Hero.CanReceiveAnyMail(Hero.MailList!));
        // A mail already received has nothing left to take, so the answer is false even where
        // there is room.
        Hero.MailList[0].Received = true;
        Assert.False(Hero.CanReceiveAnyMail(Hero.MailList!));
    }

    [Fact]
    public void Stacks_without_a_limit_have_room_for_everything_but_need_a_slot()
    {
        const int Bean = 7, Pea = 8;
        Data.ItemTypeList.Add(new(new WPDItemType { itemType = 3, maxCountPerInventorySlot = int.MaxValue }));
        foreach (var id in (int[])[Bean, Pea])
        {
            Data.ItemList.Add(new(new WPDItem { itemId = id, itemType = 3 }));
            Data.ItemRewardDictionary[id] = new(new WPDItemReward { itemRewardId = id, itemId = id, itemCount = 5 });
        }
        // All three slots are taken. Two bean stacks have room for 2,147,483,646 each, and that
        // sum overflows an int, so a careless total would turn negative and refuse the 5 beans.
        // Peas have no stack and find no free slot.
        Merge(false, Item(0, Bean, 1), Item(1, Bean, 1), Item(2, Potion, 1));
        Assert.True(Hero.CheckAddItemAvailable([Data.GetItemReward(Bean)!]));
        Assert.False(Hero.CheckAddItemAvailable([Data.GetItemReward(Pea)!]));
    }

    /// <summary>Every point is worth 3; for the light job, enchantments of its own element count 1.8 times.</summary>
    [Fact]
    public void Battle_power_counts_everything_once()
    {
        Hero.UpdateBattlePower(true);
        // The points are maximum health, physical and magical offense, then physical and magical
        // defense: 3 * 1730 = 5190.
        const long bare = 3 * (700 + 1000 + 10 + 10 + 10);
        Assert.Equal((bare, bare), (Hero.BattlePower, CsAccomplishmentManager.Instance.MaxBattlePower));

        Hero.AddHeroSubGears(
            [
                new()
                {
                    subGearId = 1,
                    equipped = true,
                    equippedSoulstoneSockets = [new() { index = 0, itemId = Stone }],
                },
            ],
            true,
            false
        );
        // Updating twice must not add the soulstone twice. The second call changes nothing and so
        // announces nothing either.
        Hero.UpdateBattlePower(false);
        Hero.UpdateBattlePower(false);
        // The stone's 100 points give 300, and the factor 1.8 for the hero's own element adds 0.8
        // * 300 = 240.
        Assert.Equal(bare + 300 + 240, Hero.BattlePower);

        Hero.AddHeroMainGears(
            [
                new()
                {
                    id = Veteran.Id(7),
                    mainGearId = Sword,
                    optionAttrs =
                    [
                        new() { attrId = (int)EnAttr.OffenseAddPer, attrValueId = 2500 },
                        new() { attrId = (int)EnAttr.Attack, attrValueId = 100 },
                    ],
                },
            ],
            true,
            false,
            false
        );
        Hero.SetHeroMainGearEquipped(Veteran.Id(7));
        Hero.UpdateBattlePower(false);
        // The 2500 acts as 25 percent: 1000 becomes 1250 and 10 becomes 12.5, cut to 12. The flat
        // 100 is added after the percentage, and only to the job's physical offense.
        Assert.Equal((1250 + 100, 12), (Hero.DicAttrValue[(int)EnAttr.PhysicalOffense], Hero.DicAttrValue[(int)EnAttr.MagicalOffense]));
        Assert.Equal([$"power was {bare}", $"power was {bare + 540}"], _told);
    }

    [Fact]
    public void The_health_of_a_monster_does_not_count_as_battle_power()
    {
        Hero.UpdateBattlePower(true);
        var (own, power) = (Hero.MaxHp, Hero.BattlePower);
        // Health grows ninefold while the power must stay as it was.
        Hero.TurnIntoMonster(own * 9, own * 9);
        Hero.UpdateBattlePower(false);
        Assert.Equal((own * 9, power), (Hero.MaxHp, Hero.BattlePower));
        // The hero comes back with one more point of maximum health, which is worth 3.
        Hero.TurnBack(own + 1, own);
        Assert.Equal(power + 3, Hero.BattlePower);
    }

    [Fact]
    public void A_composed_soulstone_replaces_the_old_one()
    {
        var gear = new CsHeroSubGear(1, 1, 0, [], [new() { index = 0, itemId = Stone }]);
        Data.ItemList.Add(new(new WPDItem { itemId = 8, value1 = (int)EnAttr.EnchantLight, longValue1 = 1000 }));
        // The socket is occupied, so adding leaves the old stone in place: 100 * 3 = 300. Only
        // ReplaceSoulstone exchanges it, giving 1000 * 3 = 3000. The gear's own value contains no
        // bonus for the element.
        gear.AddSoulstoneSocket(0, 8);
        Assert.Equal(300, gear.BattlePower);
        gear.ReplaceSoulstone(0, Data.GetItem(8)!);
        Assert.Equal(3000, gear.BattlePower);
        gear.RemoveSoulstoneSocket(0);
        Assert.Equal(0, gear.BattlePower);
    }

    [Theory]
    [InlineData("2026-05-08", true, -1, -1)]
    [InlineData("2026-05-08", false, 2, -1)]
    [InlineData("2026-05-09", true, 2, -1)]
    [InlineData("2026-05-11", true, 2, -1)]
    [InlineData("2026-05-11", false, -1, -1)]
    [InlineData("2026-05-12", false, -1, -1)]
    public void The_weekend_reward_is_pointed_at_when_there_is_something_to_do(string day, bool isNoticed, int first, int second)
    {
        Data.MenuList.Add(new(new WPDMenu { menuId = (int)EnMenuId.Support }));
        Data.WeekendReward = new(new WPDWeekendReward { requiredHeroLevel = 10 });
        // A selection of -1 means not chosen yet. Friday the 8th asks for the first choice and
        // Saturday for the second; on Monday the 11th the notice appears only if a choice was
        // made.
        _login.weekendReward = new() { selection1 = first, selection2 = second, selection3 = -1 };
        _login.time = new(DateTime.Parse(day), TimeSpan.Zero);
        Assert.Equal(isNoticed, Hero.CheckSupport());
        // One level below the required 10, so the notice has to disappear on any day.
        Hero.Level = 9;
        Assert.False(Hero.CheckSupport());
    }

    [Fact]
    public void The_first_choice_of_a_weekend_is_possible_even_if_the_server_has_no_record_yet()
    {
        // The login has no weekendReward here, and its date is a Friday, so a missing record must
        // count as nothing chosen.
        Data.WeekendReward = new(new WPDWeekendReward());
        Assert.True(Hero.CheckWeekendReward());
    }

    [Fact]
    public void Things_that_take_fewer_materials_than_usual_are_marked_too()
    {
        // Only the first material is set. The unused ones must not block the recipe, and the
        // skill's next level, which names no material at all, must count as affordable.
        Data.MountGearPickBoxRecipeList.Add(new(new WPDMountGearPickBoxRecipe { materialItem1Id = Potion, materialItem1Count = 2 }));
        Data.RankActiveSkillList.Add(new(new WPDRankActiveSkill { skillId = 1 }));
        foreach (var level in (int[])[1, 2])
            Data.RankActiveSkillList[0].RankActiveSkillLevelList.Add(new(new WPDRankActiveSkillLevel { level = level }));
        _login.rankActiveSkills = [new() { skillId = 1, level = 1 }];
        Merge(false, Item(0, Potion, 1));
        Assert.Equal((false, true), (Hero.CheckMountGearPickBox(), Hero.CheckRankSkillLevelUp()));
        // The update replaces the count in slot 0, so the hero now has exactly the 2 potions
        // needed.
        Merge(false, Item(0, Potion, 2));
        Assert.True(Hero.CheckMountGearPickBox());
    }

    [Fact]
    public void A_new_job_brings_its_own_versions_of_the_skills()
    {
        Data.JobList.Add(new(new WPDJob { jobId = 2, parentJobId = 1 }));
        foreach (var job in (int[])[1, 2])
        {
            // Cool time and battle power equal the job's id, so the values checked below reveal
            // which job's version the skill uses.
            Data.JobSkillList.Add(new(new WPDJobSkill { jobId = job, skillId = 3, coolTime = job }));
            Data.JobSkillList[^1].JobSkillLevelList.Add(new(new WPDJobSkillLevel { level = 4, battlePower = job }));
        }
        Hero.AddHeroSkills([new() { skillId = 3, level = 4 }]);
        Hero.ChangeJob(2);
        Assert.Equal((2, 2, 2), (Hero.JobId, Hero.HeroSkillList[0].JobSkill.CoolTime, Hero.HeroSkillList[0].JobSkillLevel!.BattlePower));
    }

    [Fact]
    public void What_was_left_undone_yesterday_can_be_retrieved()
    {
        Data.FishingQuest = new(new WPDFishingQuest { limitCount = 5, requiredHeroLevel = 10 });
        Data.RetrievalList.Add(
            new(
                new WPDRetrieval
                {
                    retrievalId = (int)EnRetrieval.Fishing,
                    goldRetrievalRequiredGold = 10,
                    diaRetrievalRequiredDia = 1,
                }
            )
        );
        // Yesterday, the day before the login's date, 3 of 5 were done, which leaves 2. They can't
        // be retrieved yet because the hero has neither gold nor dia.
        Hero.UpdateHeroRetrievalProgressCount(new() { date = new(2026, 5, 7), retrievalId = (int)EnRetrieval.Fishing, prorgressCount = 3 });
        Assert.Equal((2, false), (Data.RetrievalList[0].GetRemainingCount(), Hero.CheckRetrieval()));
        Hero.Gold = 10;
        Assert.True(Hero.CheckRetrieval());
        // Retrieving 4 when only 2 were left must give 0, not a negative count.
        Hero.UpdateHeroRetrieval((int)EnRetrieval.Fishing, 4);
        Assert.Equal(0, Data.RetrievalList[0].GetRemainingCount());
    }

    [Fact]
    public void Another_hero_starts_without_the_progress_of_the_first()
    {
        Data.StoryDungeonList.Add(new(new WPDStoryDungeon { dungeonNo = 1 }));
        _login.storyDungeonPlays = [new() { dungeonNo = 1, count = 2 }];
        // Dungeon 9 isn't in the game data, so building the hero has to cope with an unknown
        // number.
        _login.storyDungeonClears = [new() { dungeonNo = 1, clearMaxDifficulty = 3 }, new() { dungeonNo = 9 }];
        // Reading the property builds the hero, which writes its progress into the shared dungeon
        // list.
        _ = Hero;
        Assert.Equal((2, 3), (Data.StoryDungeonList[0].PlayCount, Data.StoryDungeonList[0].ClearMaxDifficulty));
        // Since the progress lies in the game data and not in the hero, the constructor must reset
        // it even when the new login brings no dungeon entries.
        _ = new CsMyHeroInfo(new() { id = Veteran.Id(2) });
        Assert.Equal((0, 0), (Data.StoryDungeonList[0].PlayCount, Data.StoryDungeonList[0].ClearMaxDifficulty));
    }

    [Fact]
    public void The_heros_nation_shares_its_fund_and_noblesse()
    {
        Data.NationNoblesseList.Add(new(new WPDNationNoblesse { noblesseId = 4 }));
        // The foreign nation comes first, so taking the first entry instead of searching by id
        // would give the wrong fund.
        _login.nationInsts =
        [
            new() { nationId = 2, fund = 7 },
            new()
            {
                nationId = 1,
                fund = 5,
                noblesseInsts = [new() { noblesseId = 4 }],
            },
        ];
        Hero.AddNationNoblesse(1, 4, Hero.HeroId, "Orm", 1, default);
        // The change must reach the nation's instance too: 5 + 10 = 15.
        Hero.NationFund += 10;
        Assert.Equal((15, 4), (Hero.GetNationInstance(1)!.Fund, Hero.GetMyNationNoblesseInstance(Hero.HeroId)!.NoblesseId));
        Hero.RemoveNationNoblesse(1, 4);
        Assert.Null(Hero.GetNationNoblesseInstanceByHeroId(Hero.HeroId));
    }
}
