/*
 * Maps each piece of improvement content to an icon, a test for whether it can be offered, an
 * action that leads the player there and a number for his progress. The table s_aWay holds one row
 * for each way; Page, Duty and Word build nearly all rows, and Of looks one up by content id. The
 * rows store functions rather than results, so IsThere, Go and Achieved read the game's state at
 * the moment they are called. Go ends in Open, Charge, Say or GoTo.Go, and its result tells the
 * caller whether the player was sent somewhere.
 */
using Content = Mrvn.EnImproveContent;
using Task = Mrvn.EnTodayTaskType;

namespace Mrvn;

/// <summary>
/// A way to grow stronger: where it starts, and how far the hero has come. It is offered once its page is implemented and unlocked.
/// </summary>
/// <param name="IsThere">Whether there is a page or place to go to.</param>
/// <param name="Go">Takes the player there. Returns true if he is on the way.</param>
/// <param name="Achieved">The progress, compared with the recommendation for the hero's level.</param>
sealed record ImprovementWay(Content Content, string Icon, Func<bool> There, Func<bool> Go, Func<float> Achieved)
{
    /// <summary>
    /// Progress functions must cope with a hero who has nothing yet. Without a creature the level
    /// counts as 0, and DefaultIfEmpty makes the wing row give 0 where Max on an empty list would
    /// throw. CreatureComposition is a yes or no: 1 once the quality reaches its maximum, otherwise
    /// 0. A content's name need not match its destination: MainGearTransit opens the soulstone page
    /// and sums the levels of the socketed items, so a bare socket adds 0. The last row takes what
    /// Page builds and replaces Go, because its page needs a guild.
    /// </summary>
    static readonly ImprovementWay[] s_aWay =
    [
        Page(Content.CreatureTraining, 16, EnMainMenu.Creature, EnSubMenu.CreatureTraining, () => Creature?.Level ?? 0),
        Page(Content.CreatureComposition, 16, EnMainMenu.Creature, EnSubMenu.CreatureComposition, () =>
            Creature is { } creature && creature.Quality >= creature.Creature.MaxQuality ? 1 : 0
        ),
        Page(Content.CreatureInjection, 16, EnMainMenu.Creature, EnSubMenu.CreatureInjection, () => Creature?.InjectionLevel ?? 0),
        Page(Content.WingEquipment, 13, EnMainMenu.Wing, EnSubMenu.WingEquipment, () =>
            MyHero.HeroWingList.Select(wing => wing.MemoryPieceStep).DefaultIfEmpty().Max()
        ),
        Page(Content.WingEnchant, 13, EnMainMenu.Wing, EnSubMenu.WingEnchant, () => MyHero.WingLevel),
        Page(Content.MainGearRefine, 11, EnMainMenu.MainGear, EnSubMenu.MainGearRefine, () => Worn.Sum(gear => gear.BattlePower)),
        Page(Content.MainGearTransit, 12, EnMainMenu.SubGear, EnSubMenu.SubGearSoulstone, () =>
            MyHero.HeroSubGearList.SelectMany(gear => gear.SoulstoneSocketList).Sum(socket => socket.Item?.Level ?? 0)
        ),
        Page(Content.Constellation, 18, EnMainMenu.Constellation, EnSubMenu.Constellation, () =>
            CsConstellationManager.Instance.StarEssense
        ),
        Page(Content.MountLevelUp, 15, EnMainMenu.Mount, EnSubMenu.MountLevelUp, () =>
            MyHero.GetHeroMount(MyHero.EquippedMountId)?.Level ?? 0
        ),
        Page(Content.MainGearEnchant, 11, EnMainMenu.MainGear, EnSubMenu.MainGearEnchant, () => Worn.Sum(gear => gear.EnchantLevel)),
        Page(Content.SubGearLevelUp, 12, EnMainMenu.SubGear, EnSubMenu.SubGearLevelUp, () =>
            MyHero.HeroSubGearList.Sum(gear => gear.Level)
        ),
        Page(Content.Class, 5, EnMainMenu.Class, EnSubMenu.Class, () => MyHero.RankNo),
        Page(Content.CardCollection, 33, EnMainMenu.Collection, EnSubMenu.CardCollection, () =>
            CsCreatureCardManager.Instance.CreatureCardCollectionFamePoint
        ),
        new(Content.DiaCharging, MenuIcon(10), () => MenuButtons.IsOpen(EnMenuId.ChargingEvent), Charge, () => 0),
        Page(Content.TodayTask, 24, EnMainMenu.TodayTask, EnSubMenu.TodayTaskExp),
        Page(Content.AchevementAccomplishment, 4, EnMainMenu.Achievement, EnSubMenu.Accomplishment),
        Page(Content.SeriesMission, 24, EnMainMenu.Support, EnSubMenu.SeriesMission),
        Page(Content.LuckyShop, 31, EnMainMenu.LuckyShop, EnSubMenu.LuckyShop),
        Page(Content.CardShop, 10, EnMainMenu.Collection, EnSubMenu.CardShop),
        Page(Content.WeeklyQuest, 24, EnMainMenu.WeeklyQuest, EnSubMenu.WeeklyQuest),
        Page(Content.DiaShop, 10, EnMainMenu.DiaShop, EnSubMenu.DiaShop),
        Page(Content.ItemCompose, 28, EnMainMenu.Character, EnSubMenu.Inventory),
        Page(Content.AttendReward, 21, EnMainMenu.Support, EnSubMenu.AttendReward),
        Page(Content.AccessReward, 21, EnMainMenu.Support, EnSubMenu.AccessReward),
        Page(Content.NationQuest, 6, EnMainMenu.TodayTask, EnSubMenu.TodayTaskExp),
        Page(Content.NationDiplomacy, 6, EnMainMenu.Nation, EnSubMenu.NationDiplomacy),
        Page(Content.NationOblation, 6, EnMainMenu.Nation, EnSubMenu.NationInfo),
        Duty(Content.UndergroundMaze, MenuIcon(25), Task.UndergroundMaze),
        Duty(Content.SoulCoveter, MenuIcon(25), Task.SoulCoveter),
        Duty(Content.ProofOfValor, MenuIcon(25), Task.ProofOfValor),
        Duty(Content.AncientRelic, MenuIcon(25), Task.ArtifactRoom),
        Duty(Content.TraitorsHideout, MenuIcon(25), Task.AncientRelic),
        Duty(Content.DragonNest, MenuIcon(25), Task.DragonNest),
        Duty(Content.MemoryOfWar, MenuIcon(25), Task.WarMemory),
        Duty(Content.FieldBoss, "GUI/Common/todaytask_15", Task.FieldBoss),
        Duty(Content.FarmThreat, "GUI/Common/retrieval_10", Task.ThreatOfFarmQuest),
        Duty(Content.CreatureFarm, "GUI/Common/retrieval_10", Task.CreatureFarm),
        Duty(Content.GuildMission, MenuIcon(7), Task.GuildMissionQuest),
        Duty(Content.GuildFarm, MenuIcon(7), Task.GuildFarmQuest),
        Word(Content.WorldDrop, 25, "A150_TXT_03001"),
        Word(Content.PK, 6, "A150_TXT_03002"),
        Page(Content.GuildOblation, 7, EnMainMenu.Guild, EnSubMenu.GuildMember) with
        {
            Go = () => CsGuildManager.Instance.Guild == null ? Say("A150_TXT_03003") : Open(EnMainMenu.Guild, EnSubMenu.GuildMember),
        },
    ];

    /// <summary>
    /// Fetched anew at each use, as are the properties below, so the static table holds no
    /// reference to a manager or hero from an earlier moment.
    /// </summary>
    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    /// <summary>
    /// The exclamation mark only quiets the compiler. A progress function that reads this while
    /// MyHeroInfo is null throws, so Achieved has to wait until the hero is loaded.
    /// </summary>
    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;
    /// <summary>
    /// OfType also drops null entries, so an empty equipment slot adds nothing to the sums. Cast
    /// would let the nulls through and reading gear.BattlePower would throw.
    /// </summary>
    static IEnumerable<CsHeroMainGear> Worn => MyHero.HeroMainGearEquippedList.OfType<CsHeroMainGear>();
    /// <summary>
    /// Null if no creature is found for the participating id; the three creature rows turn that
    /// into 0.
    /// </summary>
    static CsHeroCreature? Creature => CsCreatureManager.Instance.GetHeroCreature(CsCreatureManager.Instance.ParticipatedCreatureId);

    /// <summary>
    /// Compares the enum's number with the id from the data, so the values of EnImproveContent must
    /// stay equal to those ids. Gives null for content without a row, and the first row if two
    /// share a content.
    /// </summary>
    public static ImprovementWay? Of(CsImprovementContent content) => Array.Find(s_aWay, way => (int)way.Content == content.ContentId);

    /// <summary>
    /// Runs the test on each read, so the answer can change while the game runs, for instance when
    /// a menu is unlocked.
    /// </summary>
    public bool IsThere => There();

    /// <summary>
    /// Pads to two digits to match the image names: 5 gives ico_menu_all_05 and 16 gives
    /// ico_menu_all_16.
    /// </summary>
    static string MenuIcon(int nIcon) => $"GUI/Common/ico_menu_all_{nIcon:00}";

    /// <summary>
    /// The same pair of menus goes into the unlock test and into the opening, so a row can't test
    /// one page and open another. Rows that pass no progress function report 0.
    /// </summary>
    static ImprovementWay Page(Content enContent, int nIcon, EnMainMenu enMainMenu, EnSubMenu enSubMenu, Func<float>? achieved = null) =>
        new(
            enContent,
            MenuIcon(nIcon),
            () => MenuButtons.IsUnlocked(enMainMenu, enSubMenu),
            () => Open(enMainMenu, enSubMenu),
            achieved ?? (() => 0)
        );

    /// <summary>The guide closes even if the hero can't set off now: the reason is shown on the main screen.</summary>
    static ImprovementWay Duty(Content enContent, string strIcon, Task enTask) =>
        new(
            enContent,
            strIcon,
            () => GoTo.HasWay(enTask),
            () =>
            {
                // What comes of this call is not examined; true goes back to the caller in either
                // case.
                GoTo.Go(enTask);
                return true;
            },
            () => 0
        );

    /// <summary>There is nowhere to go; only shows a message.</summary>
    static ImprovementWay Word(Content enContent, int nIcon, string strKey) =>
        new(enContent, MenuIcon(nIcon), () => true, () => Say(strKey), () => 0);

    /// <summary>
    /// Returns a value only so that it fits Go. It does not check the unlock itself, so callers
    /// should consult IsThere first.
    /// </summary>
    static bool Open(EnMainMenu enMainMenu, EnSubMenu enSubMenu)
    {
        Hub.OnEventPopupOpen(enMainMenu, enSubMenu, null);
        return true;
    }

    /// <summary>
    /// Charging is opened by a menu id instead of a pair of menus, which is why its row is built
    /// without Page. The id is the one that the row's There tests.
    /// </summary>
    static bool Charge()
    {
        Hub.OnEventSinglePopupOpen(EnMenuId.ChargingEvent);
        return true;
    }

    /// <summary>
    /// False means that the player stays where he is. The guild row shows both outcomes: without a
    /// guild it ends here and gives false, with one it goes through Open and gives true.
    /// </summary>
    static bool Say(string strKey)
    {
        // The key is turned into text at the press, so the table can be built before any texts are
        // loaded.
        Hub.OnEventToastMessage(EnToastType.Normal, CsConfiguration.Instance.GetString(strKey));
        return false;
    }
}
