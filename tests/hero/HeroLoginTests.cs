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

/// <summary>What the server answers at hero login becomes the player's hero.</summary>
public class HeroLoginTests(ITestOutputHelper output) : ClientTest
{
    [Fact]
    public void A_hero_of_the_server_is_complete()
    {
        CsGameDataLoader.ParseGameMetaData(World.Build());
        using var table = new Story();
        var login = table.Play();
        var errors = Errors(() => Build(login));

        var hero = CsGameData.Instance.MyHeroInfo!;
        Assert.Empty(errors);
        Assert.Equal(("Ayla", Ids.Job.Warden, 1), (hero.Name, hero.Job.JobId, hero.Level));
        Assert.Equal((login.maxHP, login.gold, login.time.DateTime), (hero.MaxHp, hero.Gold, hero.CurrentDateTime));
        Assert.Equal(login.skills.Length, hero.HeroSkillList.Count);
        Assert.Equal(login.placedInventorySlots.Length, hero.InventorySlotList.Count);
        Assert.Equal([.. login.mainGears.Select(gear => gear.id).Order()], hero.HeroMainGearList.Select(gear => gear.Id).Order());
        Assert.Equal(login.equippedWeaponId, hero.HeroMainGearEquippedList[0]?.Id ?? Guid.Empty);
        Assert.Equal(login.maxHP, hero.DicAttrValue[(int)EnAttr.MaxHp]);
        Assert.True(hero.BattlePower > 0);
        Assert.Empty(typeof(CsMyHeroInfo).GetProperties().Where(property => typeof(IList).IsAssignableFrom(property.PropertyType) && property.GetValue(hero) == null).Select(property => property.Name));
    }

    [Fact]
    public void A_veteran_is_built_at_once()
    {
        CsGameDataLoader.ParseGameMetaData(World.Build());
        var login = Veteran.Login();
        Build(login);
        var clock = Stopwatch.StartNew();
        Build(login);
        output.WriteLine($"A veteran with {login.placedInventorySlots.Length} slots is built in {clock.Elapsed.TotalMilliseconds:0.0} ms.");
        Assert.Equal(login.placedInventorySlots.Length, CsGameData.Instance.MyHeroInfo!.InventorySlotList.Count);
    }

    static void Build(HeroLoginResponseBody login)
    {
        var hero = CsGameData.Instance.MyHeroInfo = new(login);
        hero.AddBelongings(login, true);
        hero.UpdateBattlePower(true);
    }

    List<string> Errors(Action action)
    {
        var errors = new List<string>();
        void OnLogged(LogLine line) { if (line.Level >= LogLevel.Warning) errors.Add(line.Text); }
        App.Logged += OnLogged;
        action();
        App.Logged -= OnLogged;
        return errors;
    }

    sealed class Story : Table
    {
        protected override WPDGameDatas Data { get; } = World.Build();

        public HeroLoginResponseBody Play()
        {
            var player = Join();
            player.LogIn();
            player.Create("Ayla", Ids.Job.Warden);
            return player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
        }
    }
}
