/*
 * Checks how heroes of other players are built from their records and how they change with network
 * events. Most tests get a hero from Other, send events to it, let time pass with Run, and then
 * compare the worn outfits, node states or animator state. Heroes can be hidden by the view filter
 * in CsIngameData, and several tests make sure that a later event doesn't bring a hidden one back.
 * The last tests need no scene time: they compare the values that CsHeroCustomData takes from two
 * kinds of records, and the names of gear templates.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Tests.Heroes;
using static Mrvn.CsHero;

namespace Tests.Ingame;

public class OthersLookTests : OthersTest
{
    /// <summary>
    /// Lists outfits as "part:template", leaving out those under an inactive node, so a hidden hero
    /// yields an empty list. Sorting makes the comparison independent of the order of the nodes.
    /// </summary>
    static List<string> Worn(CsHero hero) => [.. hero.Node.FindAll<Outfit>().Where(o => o.Node.ActiveInTree).Select(o => o.Part).Order()];

    [Fact]
    public void Another_hero_wears_the_recorded_gear_and_changes_it_with_events()
    {
        var weapon = Data.MainGearList.First(g => g.Job?.JobId == 1 && g.MainGearType.MainGearCategory.CategoryId == 1);
        var armor = Data.MainGearList.First(g => g.Job?.JobId == 1 && g.MainGearType.MainGearCategory.CategoryId == 2);
        var id = Guid.NewGuid();
        // The hair preset 1 should end up as "hair:3": the record's number is raised by one, as
        // with 4 and 5 in the test of the hero records, and GetTemplateName turns 2 into "3".
        var hero = Other(change: h =>
        {
            (h.equippedWeapon, h.equippedArmor, h.customPresetHair) = (
                new(id, weapon.MainGearId, 3),
                new(Guid.NewGuid(), armor.MainGearId, 0),
                1
            );
            (h.customColorHair, h.customBodyArmsWidth) = (2, 150);
        });
        Run(.2f);
        Assert.Equal([$"armor:{armor.TemplateName}", "face:1", "hair:3", $"weapon:{weapon.TemplateName}"], Worn(hero));
        var look = hero.Node.Get<Figure>().Look!;
        // Record sets the body fields to 100, so the arms' width of 150 has to show as a size
        // other than one.
        Assert.Contains(look.Size, size => size != Vector3.One);

        // The event names the weapon by the id from the record. Without a weapon the hero of job 1
        // falls back to template 1100, the job in thousands plus 100.
        App.Do(() => hero.NetEventHeroMainGearUnequip(id));
        Run(.2f);
        Assert.Contains("weapon:1100", Worn(hero));
        App.Do(() => hero.NetEventHeroMainGearEquip(id, weapon.MainGearId, 0));
        // No gear has this number. The event must neither take away the weapon equipped just
        // before nor log an error.
        App.Do(() => hero.NetEventHeroMainGearEquip(id, 987654, 0));
        Run(.2f);
        Assert.Contains($"weapon:{weapon.TemplateName}", Worn(hero));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_menu_model_is_dressed_before_it_is_shown()
    {
        var model = Assets.Get<Template>("Prefab/Player/Witch").Create();
        // The outfits are chosen while the model is inactive, and no time passes between showing
        // it and looking at it, so they must be there at once.
        model.Active = false;
        model.Get<CsEquipment>().MidChangeEquipments(new(Ids.Job.Witch, true), false);
        model.Active = true;
        // Without recorded gear, the armor and weapon get the names that belong to gear -1: 108,
        // and 4108 with the job in front.
        Assert.Equal(["armor:108", "face:3", "hair:1", "weapon:4108"], model.FindAll<Outfit>().Select(o => o.Part).Order());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_players_options_decide_which_heroes_are_shown()
    {
        var world = CsIngameData.Instance;
        world.UserViewFilter = EnUserViewFilter.Other;
        Scene.Answers["IsContinent"] = _ => true;
        // The friend keeps nation 1 from Record. The enemy gets nation 2 and a creature, whose
        // visibility has to follow that of its hero.
        var (friend, enemy) = (Other(), Other(change: h => (h.nationId, h.participatedCreatureId) = (2, Data.CreatureList[0].CreatureId)));
        Run(.2f);
        var companion = Scenes.FindFirst<CsCreatureObject>()!.Node.Get<Figure>();
        // A hero counts as seen if the figure has a body and at least one outfit is active.
        bool Seen(CsHero hero) => hero.Node.Get<Figure>().HasBody && Worn(hero).Count > 0;
        Assert.Equal(("Hero", "EnemyHero"), (friend.Node.Tag, enemy.Node.Tag));
        Assert.Equal((true, false, false, false), (Seen(friend), Seen(enemy), enemy.View, companion.Enabled));
        App.Do(() => enemy.NetEventHeroMainGearUnequip(default)); // changes the equipment, but the hero stays hidden
        Run(.2f);
        Assert.False(Seen(enemy));
        // A hidden hero who becomes the target is shown in spite of the filter, together with the
        // creature. The target is set before SelectHero, and cleared before the selection ends.
        world.TargetTransform = enemy.Node;
        enemy.SelectHero(true);
        Run(.1f);
        Assert.True(Seen(enemy) && companion.Enabled);
        // Safe mode turns the enemy's tag into that of a friend and asks the scene once to drop
        // the target. The tag returns when safe mode ends.
        enemy.NetEventSafeModeStarted();
        Assert.Equal(("Hero", 1), (enemy.Node.Tag, Scene.Of("TartgetReset").Count));
        world.TargetTransform = null;
        enemy.SelectHero(false);
        // No time passes after the deselection, so the hero has to vanish immediately.
        Assert.False(Seen(enemy));
        enemy.NetEventSafeModeEnded();
        Assert.Equal("EnemyHero", enemy.Node.Tag);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_hidden_hero_rides_and_drives_out_of_sight_but_his_parked_cart_is_seen()
    {
        CsIngameData.Instance.UserViewFilter = EnUserViewFilter.Other;
        Scene.Answers["IsContinent"] = _ => true;
        // Nation 2 is hidden by this filter, so the hero is out of sight from the start, already
        // riding.
        var hero = Other(change: h => (h.nationId, h.mountId, h.mountLevel, h.isRiding) = (2, Ids.Mount.SnowStag, 1, true));
        Assert.False(hero.Form!.Node.ActiveInTree);
        App.Do(hero.NetEventHeroMountGetOff);
        App.Do(() => hero.NetEventHeroMountGetOn(Ids.Mount.SnowStag, 1));
        Assert.False(hero.Form!.Node.ActiveInTree);
        // He changes to another mount without getting off first. The form made for the new mount
        // must be hidden as well.
        App.Do(() => hero.NetEventHeroMountGetOn(Ids.Mount.Stag, 1));
        Assert.False(hero.Form!.Node.ActiveInTree);

        var cart = Assets.Get<Template>("Prefab/CartObject/cart").Create().Add<CsCartObject>();
        cart.Init(new PDSupplySupportQuestCartInstance { instanceId = 5, ownerId = hero.HeroId, position = new(0, 0, 0) });
        (bool Driven, bool Parked) Seen() => (cart.RidindCart!.ActiveInTree, cart.Node.Get("Cart").ActiveInTree);
        // Seen looks at two nodes of the cart: the one shown while somebody drives, and the parked
        // one. With a hidden driver neither may be active.
        App.Do(() => hero.NetEventCartGetOn(cart));
        Assert.Equal((EnTransformationState.Cart, (false, false)), (hero.TransformationState, Seen()));
        Assert.Equal(cart.Node, CsMyPlayer.FindTarget(default, default, "Hero", 2, tr => tr.Find<CsCartObject>() != null)); // for a robber
        CsIngameData.Instance.UserViewFilter = EnUserViewFilter.All;
        // The new filter reaches the hero through this call; changing the option is not enough for
        // the comparison that follows.
        App.Do(hero.OnEventHideOptionChange);
        Assert.Equal((true, false), Seen());
        // Hiding the driver before he gets off proves that the parked cart doesn't take over his
        // invisibility.
        App.Do(hero.HideHero);
        App.Do(hero.NetEventCartGetOff);
        Assert.Equal((false, true), Seen());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_name_plate_follows_the_heros_changes()
    {
        var (made, gone) = (new List<string?>(), new List<Guid>());
        // Each request for a name plate is noted with guild and title. A change of either asks for
        // a new plate, which must keep the other value: "Owls 0", "Owls 7", "Jays 7".
        CsGameEventToUI.Instance.EventCreateHeroHUD += (_, guild, _, _, _, _, _, _, _, title) =>
        {
            made.Add($"{guild} {title}");
            return null;
        };
        CsGameEventToUI.Instance.EventDeleteHeroHUD += gone.Add;
        var hero = Other(change: h => h.guildName = "Owls");
        Assert.Equal([hero], Data.ListHeroObjectInfo);
        hero.NetEventHeroDisplayTitleChange(7);
        hero.NetHeroGuildInfoUpdated(default, "Jays", 1);
        Assert.Equal(["Owls 0", "Owls 7", "Jays 7"], made);
        hero.Node.DestroyNow();
        Assert.Empty(Data.ListHeroObjectInfo);
        // A destroyed hero also gives up id and health, so code that still holds the object can't
        // mistake it for a living hero.
        Assert.Equal((default(Guid), 0), (hero.HeroId, hero.Hp));
    }

    [Fact]
    public void A_hero_can_come_into_view_dead_fishing_or_just_revived()
    {
        var dead = Other(change: h => h.hp = 0);
        var fisher = Other(change: h => h.isFishing = true);
        var revived = Other(revived: true);
        Run(1);
        Assert.Equal((EnState.Dead, EnState.Fishing, EnState.Idle), (dead.State, fisher.State, revived.State));
        // The logical state and the animation are compared separately, since one could change
        // without the other.
        Assert.Equal(("Dead", "Fishing", "Idle"), (Shown(dead), Shown(fisher), Shown(revived)));

        // Revival has to undo what death did: health, state, animation and collider return, and
        // the hero stands at the new place. X is rounded to allow for small movements.
        App.Do(() => dead.NetEventHeroRevived(200, new(3, 0, 0), 0, 3));
        Run(1);
        Assert.Equal(
            (200, EnState.Idle, "Idle", true, 3),
            (dead.Hp, dead.State, Shown(dead), dead.Node.Get<CapsuleCollider>().Enabled, MathF.Round(dead.Node.Position.X))
        );
    }

    [Fact]
    public void A_hero_who_goes_out_of_view_while_turning_into_a_monster_leaves_none_behind()
    {
        var hero = Other(change: h => h.transformationMonsterId = Ids.Monster.MossHulk);
        // Waits up to two seconds, 60 frames of 1/30, and stops at the first frame in which the
        // monster exists, so that the hero is removed while the change is still fresh.
        for (var frame = 0; frame < 60 && Scenes.FindFirst<CsTransformationMonster>() == null; frame++)
            Run(1 / 30f);
        Assert.NotNull(Scenes.FindFirst<CsTransformationMonster>());
        hero.Node.Destroy();
        Run(.2f);
        Assert.Null(Scenes.FindFirst<CsTransformationMonster>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void All_hero_records_produce_the_same_appearance()
    {
        var hero = Veteran.Login();
        hero.customPresetHair = 4;
        hero.customFaceJawWidth = 31;
        hero.customColorHair = 6;
        var info = new CsMyHeroInfo(hero);
        // The belongings are added before the custom data is made, because the weapon number
        // checked below is read from them.
        info.AddBelongings(hero, false);
        var mine = new CsHeroCustomData(info);
        var other = new CsHeroCustomData(
            Record(hero.jobId, h => (h.customPresetHair, h.customFaceJawWidth, h.customColorHair, h.equippedWingId) = (4, 31, 6, 2))
        );
        // Both ways must agree: the hair preset 4 becomes 5, while the jaw width and the hair
        // color are taken over unchanged.
        Assert.Equal((mine.JobId, 5, 31, 6), (other.JobId, other.CustomPresetHair, other.CustomFaceJawWidth, other.CustomColorHair));
        Assert.Equal((5, 31, 6, 2), (mine.CustomPresetHair, mine.CustomFaceJawWidth, mine.CustomColorHair, other.WingId));
        Assert.NotEqual(0, mine.WeaponId);
        // Record equips nothing, so the gear has an empty id and the numbers are 0.
        Assert.Equal((default(Guid), 0, 0), (other.Weapon, other.WeaponId, other.ArmorId));
    }

    /// <summary>
    /// Weapon names carry the job in thousands, so job 2 gives 2100, while armor names don't. Gear
    /// 0 and gear -1 lead to different templates for both, 100 and 108. A face gets no name here.
    /// </summary>
    [Theory]
    [InlineData(EnEquipType.Weapon, 2, 0, "2100")]
    [InlineData(EnEquipType.Weapon, 2, -1, "2108")]
    [InlineData(EnEquipType.Armor, 1, 0, "100")]
    [InlineData(EnEquipType.Armor, 1, -1, "108")]
    [InlineData(EnEquipType.Hair, 1, 2, "3")]
    [InlineData(EnEquipType.Hair, 1, -1, "3")]
    [InlineData(EnEquipType.Face, 1, 2, "")]
    public void Templates_are_named_by_job_and_gear(EnEquipType type, int job, int gear, string name) =>
        Assert.Equal(name, CsEquipment.GetTemplateName(type, job, gear));
}
