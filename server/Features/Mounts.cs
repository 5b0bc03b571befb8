/*
 * Tracks which mounts a hero owns, which one is equipped and whether the hero is riding it. Stable
 * holds the mounts and the equipped id, and Ride holds only the riding flag, so a mount can be
 * equipped without being ridden. Strengthen counts all owned mounts whether or not the hero rides,
 * while SpeedOf gives Movement a speed only during a ride. Getting on and off, or changing mounts
 * during a ride, is told to those who have the hero in view.
 */
using ClientCommon;

namespace Server;

/// <summary>Animals to ride.</summary>
sealed partial class Mounts : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var stable = hero.State<Stable>();
        (login.mounts, login.equippedMountId, login.bIsRiding) = (stable.Mounts.ToArray(), stable.Equipped, hero.Moment<Ride>().IsRiding);
    }

    public override void Describe(Hero hero, PDHero record)
    {
        // Without an equipped mount the record's riding fields are left as they are.
        if (EquippedOf(hero) is { } mount)
            (record.isRiding, record.mountId, record.mountLevel) = (hero.Moment<Ride>().IsRiding, mount.mountId, mount.level);
    }

    /// <summary>Every mount makes its hero stronger: the equipped one in full, the others depending on how far they are awakened.</summary>
    public override void Strengthen(Hero hero, Attrs attrs)
    {
        var stable = hero.Peek<Stable>();
        foreach (var mount in stable.Mounts)
        {
            // The equipped mount counts with factor 1. Another one uses the factor of its
            // awakening level, or 1 if that level has no row.
            var factor =
                mount.mountId == stable.Equipped
                    ? 1
                    : Data.One(Data.Rows.mountAwakeningLevelMasters, row => row.awakeningLevel, mount.awakeningLevel)?.unequippedAttrFactor
                        ?? 1;
            if (Data.One(Data.Rows.mountLevels, row => (row.mountId, row.level), (mount.mountId, mount.level)) is { } row)
                attrs.Add(
                    Data,
                    row.maxHpAttrValueId,
                    row.physicalOffenseAttrValueId,
                    row.magicalOffenseAttrValueId,
                    row.physicalDefenseAttrValueId,
                    row.magicalDefenseAttrValueId,
                    factor
                );
            // Takes the rows whose count equals the number of potions used, not those of each
            // potion up to it, so a row has to hold the total for that number. The cast drops
            // fractions: a value of 25 with factor .5 adds 12.
            foreach (var potion in Data.Many(Data.Rows.mountPotionAttrCounts, potion => potion.count, mount.potionAttrCount))
                attrs.Add(potion.attrId, (int)(Data.AttrValue(potion.attrValueId) * factor));
        }
    }

    /// <summary>Gives a mount, unless the hero already has it.</summary>
    public PDHeroMount? Give(Hero hero, int mountId)
    {
        // Keeps mountId unique within the stable, which the lookups by mountId rely on. The caller
        // has to make sure that the id exists in the data and to refresh the hero's attributes
        // afterwards.
        var mounts = hero.State<Stable>().Mounts;
        if (mounts.Exists(mount => mount.mountId == mountId))
            return null;
        mounts.Add(new() { mountId = mountId, level = 1 });
        return mounts[^1];
    }

    MountEquipResponseBody MountEquip(Hero hero, MountEquipCommandBody command)
    {
        var stable = hero.State<Stable>();
        Require(stable.Mounts.Exists(mount => mount.mountId == command.mountId), Refusal.NotAllowed);
        stable.Equipped = command.mountId;
        // A rider changes mounts without getting off, so the others get a new get-on event with
        // the new mount. EquippedOf can't be null here, because the mount was just found in the
        // stable.
        if (hero.Moment<Ride>().IsRiding)
            ShowRide(hero, EquippedOf(hero)!);
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHp = maxHp, hp = hp, isRiding = hero.Moment<Ride>().IsRiding };
    }

    /// <summary>
    /// All conditions are checked before the first change, so a refused hero keeps its timed work
    /// and its state.
    /// </summary>
    void MountGetOn(Hero hero)
    {
        var mount = EquippedOf(hero) ?? throw Refuse(101);
        // The underground maze is an exception to the rule that riding is for continents. Arrived
        // ends a ride on entering any other place, so a hero has to get on again in there.
        Require(hero.Place is { IsContinent: true } || The<UndergroundMaze>().IsInside(hero), 102);
        Require(hero.Sheet.Hp > 0 && !The<Battle>().HasFoe(hero), 103);
        Require(!The<Carts>().IsDriving(hero) && !The<Transformations>().HasOne(hero), 102);
        TimedWork.BreakOff(hero); // not only when its client hears the answer: a scroll might have led it home by then
        The<Carts>().EndDrive(hero);
        hero.Moment<Ride>().IsRiding = true;
        ShowRide(hero, mount);
    }

    void ShowRide(Hero hero, PDHeroMount mount) =>
        Tell(
            InView(hero),
            new SEBHeroMountGetOnEventBody
            {
                heroId = hero.Id,
                mountId = mount.mountId,
                level = mount.level,
            }
        );

    /// <summary>Riding ends outside the continents.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        // Only clears the flag; unlike GetOff, it sends no event.
        if (!place.IsContinent)
            hero.Moment<Ride>().IsRiding = false;
    }

    void MountGetOff(Hero hero) => GetOff(hero);

    public void GetOff(Hero hero)
    {
        // Makes the call harmless for a hero on foot, and keeps the others from hearing of a
        // dismount that didn't happen.
        if (!hero.Moment<Ride>().IsRiding)
            return;
        hero.Moment<Ride>().IsRiding = false;
        Tell(InView(hero), new SEBHeroMountGetOffEventBody { heroId = hero.Id });
    }

    /// <summary>
    /// The var pattern matches whatever Peek returns and only gives it a name. Null therefore comes
    /// from Find, when no owned mount has the equipped id.
    /// </summary>
    static PDHeroMount? EquippedOf(Hero hero) =>
        hero.Peek<Stable>() is var stable ? stable.Mounts.Find(mount => mount.mountId == stable.Equipped) : null;

    /// <summary>The speed of the mount that the hero is riding, in centimetres per second.</summary>
    public float? SpeedOf(Hero hero) =>
        hero.Moment<Ride>().IsRiding ? Data.One(Data.Rows.mounts, row => row.mountId, hero.Peek<Stable>().Equipped)?.moveSpeed : null;

    /// <summary>
    /// 0 stands for no equipped mount, since Give starts mounts at level 1. The hero needn't be
    /// riding.
    /// </summary>
    public int LevelOf(Hero hero) => EquippedOf(hero)?.level ?? 0;

    /// <summary>
    /// Equipped is a mountId, not a position in Mounts. It stays 0 until MountEquip sets it, and
    /// that accepts only mounts in the list.
    /// </summary>
    internal sealed class Stable
    {
        public List<PDHeroMount> Mounts = [];
        public int Equipped;
    }

    /// <summary>
    /// Kept apart from Stable and read through Moment. MountGetOn is what sets the flag; Arrived
    /// and GetOff clear it.
    /// </summary>
    sealed class Ride
    {
        public bool IsRiding;
    }
}
