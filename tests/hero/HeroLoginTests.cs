/*
 * Checks that a server's login response is turned into a complete hero on the client. Game data is
 * parsed first, then CsHeroHandOver.Run takes the response and leaves the hero in
 * CsGameData.Instance.MyHeroInfo. One test gets its response from Story, a small server game in
 * which a hero collects things and logs in again; the other uses the large login of Veteran and
 * reports the time.
 */
using System.Collections;
using System.Diagnostics;
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Server;
using WebCommon;
using Xunit.Abstractions;

namespace Tests.Heroes;

/// <summary>The server's response to the hero login becomes the player's hero.</summary>
public class HeroLoginTests(ITestOutputHelper output) : ClientTest
{
    [Fact]
    public void A_hero_from_the_server_is_complete()
    {
        CsGameDataLoader.ParseGameMetaData(World.Build());
        using var table = new Story();
        var login = table.Play();
        var errors = Errors(() => CsHeroHandOver.Run(login, true));

        var hero = CsGameData.Instance.MyHeroInfo!;
        Assert.Empty(errors);
        Assert.Equal(("Ayla", Ids.Job.Warden, 1), (hero.Name, hero.Job.JobId, hero.Level));
        Assert.Equal((login.maxHP, login.gold, login.time.DateTime), (hero.MaxHp, hero.Gold, hero.CurrentDateTime));
        Assert.Equal(login.skills.Length, hero.HeroSkillList.Count);
        Assert.Equal(login.placedInventorySlots.Length, hero.InventorySlotList.Count);
        // Both sides are sorted, so only the set of gears has to agree, not its order.
        Assert.Equal([.. login.mainGears.Select(gear => gear.id).Order()], hero.HeroMainGearList.Select(gear => gear.Id).Order());
        // These are the amounts Story gives: one mount, one sub gear and 12 potions.
        Assert.Equal((1, 1, 12), (hero.HeroMountList.Count, hero.HeroSubGearList.Count, hero.GetItemCount(Ids.Item.Potion, true)));
        Assert.NotNull(hero.GetHeroMainGearEquipped(login.equippedWeaponId));
        Assert.Equal(login.maxHP, hero.DicAttrValue[(int)EnAttr.MaxHp]);
        Assert.True(hero.BattlePower > 0);
        // Reflection also covers list properties added later. A failure names the properties that
        // are still null.
        Assert.Empty(typeof(CsMyHeroInfo).GetProperties()
            .Where(property => typeof(IList).IsAssignableFrom(property.PropertyType) && property.GetValue(hero) == null)
            .Select(property => property.Name)
    );
    }

    [Fact]
    public void The_login_of_a_veteran_is_loaded_completely()
    {
        CsGameDataLoader.ParseGameMetaData(World.Build());
        var login = Veteran.Login();
        // The first run warms up the code, so the measured second run isn't dominated by one-time
        // costs such as JIT compilation. The time is only written out, not asserted.
        CsHeroHandOver.Run(login, true);
        var clock = Stopwatch.StartNew();
        CsHeroHandOver.Run(login, true);
        output.WriteLine($"A veteran with {login.placedInventorySlots.Length} slots is built in {clock.Elapsed.TotalMilliseconds:0.0} ms.");
        Assert.Equal(login.placedInventorySlots.Length, CsGameData.Instance.MyHeroInfo!.InventorySlotList.Count);
    }

    List<string> Errors(Action action)
    {
        var errors = new List<string>();
        // A named local function lets the same handler be removed again after the action.
        void OnLogged(LogLine line) { if (line.Level >= LogLevel.Warning) errors.Add(line.Text); }
        App.Logged += OnLogged;
        action();
        App.Logged -= OnLogged;
        return errors;
    }

    sealed class Story : Table
    {
        protected override WPDGameDatas Data { get; } = World.Build();

        /// <summary>A hero gets and equips things from the world, leaves and comes back.</summary>
        public HeroLoginResponseBody Play()
        {
            var player = Enter("Ayla", Ids.Job.Warden);
            var hero = Game.People.Hero(player.HeroId)!;
            // Picks the first Warden gear whose tier asks for level 1 at most, because the new
            // hero is at level 1 and has to equip it.
            var sword = Data.mainGears.First(gear =>
                gear.jobId == Ids.Job.Warden && Data.mainGearTiers.First(tier => tier.tier == gear.tier).requiredHeroLevel <= 1
            );
            var gear = Game.Run(() =>
            {
                Game.The<Mounts>().Give(hero, Data.mounts[0].mountId);
                Game.The<SubGears>().Give(hero, Data.subGears[0].subGearId, 1);
                Game.The<Inventory>().Give(hero, Ids.Item.Potion, 12, true, 1);
                return Game.The<MainGears>().Give(hero, sword.mainGearId, true, 1).Gear;
            });
            // Equipping goes through the player's own command, using the id of the gear just
            // given.
            player.Ask<MainGearEquipResponseBody>(new MainGearEquipCommandBody { heroMainGearId = gear.id });
            // Joining with the same token brings back the same player, so the login response
            // describes the hero after everything above.
            var again = Join(player.Token);
            again.LogIn();
            return again.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        }
    }
}
