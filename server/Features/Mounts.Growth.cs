/*
 * Spends items to improve a hero's mounts or to add new ones. Each command finds its mount or
 * item, checks the limits, takes one item, changes the mount record in Stable and has Growth
 * refresh the hero's maximum HP. Levels and awakening both work by filling a meter: whatever
 * exceeds the need of one level carries over to the next, and the rise stops where the data has no
 * further level.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Feeding and awakening mounts, and getting new ones from items.</summary>
sealed partial class Mounts
{
    const int MountItem = 28;

    /// <summary>Feeds one portion. A full mount rises a level and keeps the surplus.</summary>
    MountLevelUpResponseBody MountLevelUp(Hero hero, MountLevelUpCommandBody command)
    {
        var mount = MountOf(hero, command.mountId);
        // A mount at the last level has no row above it and is refused before the item is taken.
        Require(Data.One(Data.Rows.mountLevelMasters, row => row.level, mount.level + 1) != null, 101);
        var slot = The<Inventory>().Take(hero, Data.Config.mountLevelUpItemId, 1, Refusal.NotAllowed)[0];
        var before = mount.level;
        // A portion is worth at least 1, even if the item has no row or its value is 0.
        Feed(mount, Math.Max(1, Data.Item(Data.Config.mountLevelUpItemId)?.value1 ?? 0));
        // Others are told only about the equipped mount, the one that Describe shows them. The
        // level is compared because a portion may fill the meter only partly.
        if (mount.level > before && mount.mountId == hero.Peek<Stable>().Equipped)
            Tell(InView(hero), new SEBHeroMountLevelUpEventBody { heroId = hero.Id, mountId = mount.mountId, mountLevel = mount.level });
        return new()
        {
            changedInventorySlot = slot,
            mountLevel = mount.level,
            mountSatiety = mount.satiety,
            maxHp = The<Growth>().Refresh(hero).MaxHp,
        };
    }

    MountAwakeningLevelUpResponseBody MountAwakeningLevelUp(Hero hero, MountAwakeningLevelUpCommandBody command)
    {
        var (mount, itemId) = (MountOf(hero, command.mountId), Data.Config.mountAwakeningItemId);
        Require(hero.Sheet.Level >= Data.Config.mountAwakeningRequiredHeroLevel, 101);
        Require(AwakeningOf(mount, 1) != null, 102);
        var slot = The<Inventory>().Take(hero, itemId, 1, 103)[0];
        mount.awakeningExp += Math.Max(1, Data.Item(itemId)?.value1 ?? 0);
        // The condition fetches the row of the current level, the body pays its price, and only
        // then does the level rise. With 50 points and needs of 20 and 40, one level is gained and
        // 30 points stay.
        for (
            ;
            AwakeningOf(mount, 1) != null && AwakeningOf(mount) is { } now && mount.awakeningExp >= now.nextLevelUpRequiredAwakeningExp;
            mount.awakeningLevel++
        )
            mount.awakeningExp -= now.nextLevelUpRequiredAwakeningExp;
        return new()
        {
            maxHP = The<Growth>().Refresh(hero).MaxHp,
            awakningLevel = mount.awakeningLevel,
            awakningExp = mount.awakeningExp,
            changedInvetorySlot = slot,
        };
    }

    MountAttrPotionUseResponseBody MountAttrPotionUse(Hero hero, MountAttrPotionUseCommandBody command)
    {
        var mount = MountOf(hero, command.mountId);
        var quality = Data.One(Data.Rows.mountLevelMasters, row => row.level, mount.level)?.quality ?? 0;
        // The limit depends on the quality that belongs to the mount's level, so it can change as
        // the mount rises. If either row is missing, the limit is 0 and the potion is refused.
        Require(
            mount.potionAttrCount
                < (
                    Data.One(Data.Rows.mountQualities, row => (row.mountId, row.quality), (mount.mountId, quality))?.potionAttrMaxCount ?? 0
                ),
            101
        );
        var slot = The<Inventory>().Take(hero, Data.Config.mountPotionAttrItemId, 1, 102)[0];
        mount.potionAttrCount++;
        return new() { maxHP = The<Growth>().Refresh(hero).MaxHp, potionAttrCount = mount.potionAttrCount, changedInventorySlot = slot };
    }

    MountItemUseResponseBody MountItemUse(Hero hero, MountItemUseCommandBody command)
    {
        var item = The<Inventory>().Usable(hero, command.slotIndex, MountItem);
        // Give doesn't check that the mount exists in the data, so this has to happen first.
        Require(Data.One(Data.Rows.mounts, row => row.mountId, item.value1) != null, 102);
        // Null means that the hero already has this mount. The refusal comes before TakeFrom, so
        // the item isn't used up.
        var mount = Give(hero, item.value1) ?? throw Refuse(101);
        return new()
        {
            addedMount = mount,
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex),
            maxHP = The<Growth>().Refresh(hero).MaxHp,
        };
    }

    /// <summary>
    /// One portion can raise several levels. With needs of 100 and 150, a satiety of 90 plus a
    /// portion of 170 makes 260: both levels are paid and 10 is left. At the last level nothing is
    /// subtracted any more, so the surplus stays on the meter.
    /// </summary>
    void Feed(PDHeroMount mount, int portion)
    {
        mount.satiety += portion;
        while (
            Data.One(Data.Rows.mountLevelMasters, row => row.level, mount.level) is { } now
            && mount.satiety >= now.nextLevelUpRequiredSatiety
            && Data.One(Data.Rows.mountLevelMasters, row => row.level, mount.level + 1) != null)
            (mount.level, mount.satiety) = (mount.level + 1, mount.satiety - now.nextLevelUpRequiredSatiety);
    }

    /// <summary>
    /// With ahead at 1 this is the next level's row, and null tells the callers that the mount is
    /// fully awakened.
    /// </summary>
    WPDMountAwakeningLevel? AwakeningOf(PDHeroMount mount, int ahead = 0) =>
        Data.One(Data.Rows.mountAwakeningLevels, row => (row.mountId, row.awakeningLevel), (mount.mountId, mount.awakeningLevel + ahead));

    static PDHeroMount MountOf(Hero hero, int mountId) =>
        hero.State<Stable>().Mounts.Find(mount => mount.mountId == mountId) ?? throw Refuse(Refusal.NotAllowed);
}
