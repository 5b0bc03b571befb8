/*
 * Builds a large login response out of the loaded game data: 120 pieces of gear, 300 filled
 * inventory slots and 100 mails, besides the skills, mounts and sub gears that the data offers.
 * Login makes the gear first, because the equipped pieces and the inventory refer to it by id. Id
 * turns small numbers into Guids that are the same in each run, so tests can name an object again.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;

namespace Tests.Heroes;

/// <summary>The login of a hero who has been playing for years.</summary>
static class Veteran
{
    /// <summary>
    /// Needs game data that is already loaded: an empty MainGearList ends in a division by zero,
    /// and First throws if no gear fits the weapon slot or the armor slot.
    /// </summary>
    public static HeroLoginResponseBody Login()
    {
        var data = CsGameData.Instance;
        // A fixed seed, so that repeated calls with the same data put the same items into the bag.
        var random = new Random(3);
        var attrs = data.AttrList;
        // An array and not a lazy query, since it is walked several times below and would
        // otherwise create new objects each time. The remainder goes round the list of gears: with
        // 50 of them, numbers 1, 51 and 101 share one. Each piece takes the first five attributes
        // and value ids, so the data must hold at least five of both.
        PDFullHeroMainGear[] gears =
        [
            .. Enumerable.Range(1, 120).Select(no => new PDFullHeroMainGear
            {
                id = Id(no), mainGearId = data.MainGearList[no % data.MainGearList.Count].MainGearId, enchantLevel = no % 5, owned = true,
                optionAttrs =
                [
                    .. Enumerable
                        .Range(0, 5)
                        .Select(index => new PDHeroMainGearOptionAttr
                        {
                            index = index,
                            grade = 1,
                            attrId = attrs[index].AttrId,
                            attrValueId = data.AttrValueInfoDictionary.Keys.ElementAt(index),
                        }),
                ],
                refinements = [],
            }),
        ];
        // Gear fills the slots 0 to 119 and items the slots 120 to 299, so no index occurs twice.
        // The gold is more than an int can hold. The hero's own id, made from 9999, stays clear of
        // the numbers 1 to 120 that gear and mails use.
        return new()
        {
            id = Id(9999),
            name = "Orm",
            jobId = Ids.Job.Warden,
            nationId = 1,
            level = data.JobLevelMasterList[^1].Level,
            hp = 900,
            maxHP = 1000,
            time = new(2026, 5, 8, 10, 0, 0, TimeSpan.FromHours(2)),
            date = new(2026, 5, 8),
            regDate = new(2023, 1, 1),
            gold = 5_000_000_000,
            rankNo = 2,
            mainGears = gears,
            equippedWeaponId = gears
                .First(gear => data.GetMainGear(gear.mainGearId)!.MainGearType.SlotIndex == (int)EnMainGearSlotIndex.Weapon)
                .id,
            equippedArmorId = gears
                .First(gear => data.GetMainGear(gear.mainGearId)!.MainGearType.SlotIndex == (int)EnMainGearSlotIndex.Armor)
                .id,
            subGears =
            [
                .. data.SubGearList.Select(gear => new PDFullHeroSubGear
                {
                    subGearId = gear.SubGearId,
                    level = 1,
                    quality = 0,
                    equipped = true,
                }),
            ],
            skills =
            [
                .. data
                    .JobSkillList.Where(skill => skill.JobId == Ids.Job.Warden)
                    .Select(skill => new PDHeroSkill { skillId = skill.SkillId, level = 1 }),
            ],
            mounts = [.. data.MountList.Select(mount => new PDHeroMount { mountId = mount.MountId, level = 1 })],
            placedInventorySlots =
            [
                .. gears.Select(
                    (gear, index) =>
                        new PDInventorySlot
                        {
                            index = index,
                            inventoryObject = new PDMainGearInventoryObject { heroMainGearId = gear.id },
                        }
                ),
                .. Enumerable.Range(gears.Length, 180).Select(index => new PDInventorySlot
                {
                    index = index,
                    inventoryObject = new PDItemInventoryObject
                    {
                        itemId = data.ItemList[random.Next(data.ItemList.Count)].ItemId,
                        owned = index % 2 == 0,
                        count = 5,
                    },
                }),
            ],
            mails =
            [
                .. Enumerable
                    .Range(1, 100)
                    .Select(no => new PDMail
                    {
                        id = Id(no),
                        titleType = 1,
                        title = "Hello",
                        contentType = 1,
                        content = "",
                        remainingTime = 60,
                        attachments = [],
                    }),
            ],
        };
    }

    /// <summary>
    /// Writes the number into the first part of the Guid and zeros into the rest: 1 becomes
    /// 00000001-0000-0000-0000-000000000000. Different numbers give different ids, but a piece of
    /// gear and a mail with the same number share one.
    /// </summary>
    public static Guid Id(int no) => new(no, 0, 0, new byte[8]);
}
