/*
 * Keeps a hero's progress through the numbered artifacts in Hall and turns it into attributes.
 * Wake sets the first artifact silently, so each caller reports it its own way: Login through its
 * response, LevelUp and StoryWentOn through events. Afterwards ArtifactLevelUp turns gear into
 * experience, and Grow spends it on levels and further artifacts. Which artifact is equipped
 * affects only what is shown, not the attributes summed in StrengthenBesides.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Artifacts, which awaken one after another. The one that is awake is fed with gear; those before it stay at their last level.
/// </summary>
sealed class Artifacts : Rules
{
    const int ByLevel = 1;

    /// <summary>
    /// Waking comes before the hall is read, so the response already carries the new artifact and
    /// no event is needed. The maximum health is then set again because the artifact's attributes
    /// count towards it.
    /// </summary>
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        if (Wake(hero))
            login.maxHP = The<Growth>().MaxHpOf(hero);
        var hall = hero.Peek<Hall>();
        (login.artifactNo, login.artifactLevel, login.artifactExp, login.equippedArtifactNo) = (
            hall.No,
            hall.Level,
            hall.Exp,
            hall.Equipped
        );
    }

    public override void Describe(Hero hero, PDHero record) => record.equippedArtifactNo = hero.Peek<Hall>().Equipped;

    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        var hall = hero.Peek<Hall>();
        // With No = 3 and Level = 4, artifacts 1 and 2 count at their last level and artifact 3 at
        // level 4. With No = 0 nothing is added.
        for (var no = 1; no <= hall.No; no++)
            foreach (
                var row in Data.Many(
                    Data.Rows.artifactLevelAttrs,
                    row => (row.artifactNo, row.level),
                    (no, no < hall.No ? LastLevelOf(no) : hall.Level)
                )
            )
                attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    public override void LevelUp(Hero hero)
    {
        if (!Wake(hero))
            return;
        The<Growth>().Heal(hero); // the player may hear of this after the answer, so the news has to know the new level's health
        TellOfWaking(hero);
    }

    public override void StoryWentOn(Hero hero)
    {
        if (Wake(hero))
            TellOfWaking(hero);
    }

    /// <summary>Awakens and equips the first artifact once the hero is ready. Returns whether that happened now.</summary>
    bool Wake(Hero hero)
    {
        // Any type other than ByLevel makes the value the number of a main quest that must be
        // completed.
        var (type, value) = (Data.Config.artifactRequiredConditionType, Data.Config.artifactRequiredConditionValue);
        if (
            hero.Peek<Hall>().No > 0
            || Data.Rows.artifacts is not [_, ..]
            || !(type == ByLevel ? hero.Peek<HeroSheet>().Level >= value : The<MainQuests>().HasCompleted(hero, value))
        )
            return false;
        var hall = hero.State<Hall>();
        hall.No = hall.Level = hall.Equipped = 1;
        return true;
    }

    void TellOfWaking(Hero hero)
    {
        var (hall, (maxHp, hp)) = (hero.Peek<Hall>(), The<Growth>().Refresh(hero));
        Tell(
            hero,
            new SEBArtifactOpenedEventBody
            {
                artifactNo = hall.No,
                artifactLevel = hall.Level,
                artifactExp = hall.Exp,
                equippedArtifactNo = hall.Equipped,
                maxHP = maxHp,
                hp = hp,
            }
        );
        TellOfLooks(hero);
    }

    void TellOfLooks(Hero hero) =>
        Tell(
            InView(hero),
            new SEBHeroEquippedArtifactChangedEventBody { heroId = hero.Id, equippedArtifactNo = hero.Peek<Hall>().Equipped }
        );

    /// <summary>
    /// Feeds gear from the bag to the artifact. Surplus experience carries over to the next level and to the next artifact.
    /// </summary>
    ArtifactLevelUpResponseBody ArtifactLevelUp(Hero hero, ArtifactLevelUpCommandBody command)
    {
        var hall = hero.State<Hall>();
        Require(hall.No > 0, 101);
        Require(NeedOf(hall) > 0, 102);
        // Distinct keeps a gear sent twice from counting twice, and ToArray looks up all of it
        // before the first is removed. A missing list counts as empty and is refused.
        var gears = (command.mainGears ?? []).Distinct().Select(id => The<MainGears>().GearOf(hero, id)).ToArray();
        Require(gears.Length > 0, 103);
        foreach (var gear in gears)
        {
            hall.Exp += WorthOf(gear);
            The<MainGears>().Remove(hero, gear);
        }
        var before = hall.No;
        Grow(hall);
        // One feeding can pass several artifacts. Only the last one reached is equipped and
        // announced.
        if (hall.No > before)
        {
            hall.Equipped = hall.No;
            TellOfWaking(hero);
        }
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { artifactNo = hall.No, artifactLevel = hall.Level, artifactExp = hall.Exp, maxHP = maxHp, hp = hp };
    }

    /// <summary>
    /// If levels 1 and 2 need 100 and 150 and level 3 is the last, 270 experience leads to level 3
    /// with 20 left. These 20 go to level 1 of the next artifact, or are dropped if there is none.
    /// </summary>
    void Grow(Hall hall)
    {
        while (NeedOf(hall) is > 0 and var need && hall.Exp >= need)
        {
            (hall.Exp, hall.Level) = (hall.Exp - need, hall.Level + 1);
            if (NeedOf(hall) == 0 && LastLevelOf(hall.No + 1) > 0)
                (hall.No, hall.Level) = (hall.No + 1, 1);
        }
        if (NeedOf(hall) == 0)
            hall.Exp = 0;
    }

    /// <summary>
    /// Gear without a matching material row is worth 0.
    /// </summary>
    int WorthOf(PDFullHeroMainGear gear) => Data.MainGear(gear.mainGearId) is { } row
        ? Data.One(Data.Rows.artifactLevelUpMaterials, material => (material.tier, material.grade), (row.tier, row.grade))?.exp ?? 0 : 0;

    /// <summary>
    /// 0 means that the artifact can't grow from this level, which ends the loop in Grow and makes
    /// ArtifactLevelUp refuse.
    /// </summary>
    int NeedOf(Hall hall) =>
        Data.One(Data.Rows.artifactLevels, row => (row.artifactNo, row.level), (hall.No, hall.Level))?.nextLevelUpRequiredExp ?? 0;
    /// <summary>
    /// DefaultIfEmpty yields 0 for an artifact without level rows, which is how Grow notices that
    /// no further one exists.
    /// </summary>
    int LastLevelOf(int no) =>
        Data.Many(Data.Rows.artifactLevels, row => row.artifactNo, no).Select(row => row.level).DefaultIfEmpty().Max();

    void ArtifactEquip(Hero hero, ArtifactEquipCommandBody command)
    {
        Require(command.artifactNo <= hero.Peek<Hall>().No, 101);
        Require(command.artifactNo > 0, 102);
        hero.State<Hall>().Equipped = command.artifactNo;
        TellOfLooks(hero);
    }

    public sealed class Hall
    {
        /// <summary>
        /// No = 0 means that none is awake yet. Otherwise Equipped lies between 1 and No, and Exp
        /// counts only towards the next level.
        /// </summary>
        public int No, Level, Exp, Equipped;
    }
}
