/*
 * Follows a hero through whole journeys: wearing gear and logging in again after a server restart,
 * losing the connection in the middle of a command, and being refused at dungeons. Commands go
 * through the client's managers, and the results are read from the client's own hero data. Do
 * settles the server and clients after a command, while Now leaves the command in transit, which
 * the connection test relies on.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Events;

/// <summary>What a player does with a hero, from the manager to the server and back.</summary>
public class RoadTests : Playground
{
    [Fact]
    public void Worn_gear_and_used_items_are_the_same_after_a_new_login()
    {
        var client = Play("Ayla", hero =>
        {
            foreach (var gear in Game.Data.Rows.mainGears.Where(gear => gear.jobId == Ids.Job.Warden).Take(2))
                Game.The<MainGears>().Give(hero, gear.mainGearId, owned: false, 101);
            Game.The<Inventory>().Give(hero, Ids.Item.SmallPotion, 3, owned: true, 101);
            // With a single hit point left, the potion's healing is sure to show.
            hero.Sheet.Hp = 1;
        });
        var hero = client.Hero;
        var (sword, power) = (hero.HeroMainGearList[0], hero.BattlePower);

        client.Do(commands => commands.SendMainGearEquip(sword.Id));
        // Equipping must move the same object from the bag to the worn gear, not make a second one
        // for the same id.
        Assert.Same(sword, hero.GetHeroMainGearEquipped(sword.Id));
        Assert.Null(hero.GetInventorySlotByHeroMainGearId(sword.Id));
        Assert.True(hero.BattlePower > power);

        client.Do(commands => commands.SendItemUse(hero.GetInventorySlotByItemId(Ids.Item.SmallPotion)!.Index, 1));
        Assert.Equal(2, hero.GetItemCount(Ids.Item.SmallPotion));
        Assert.True(hero.Hp > 1);

        client.Do(commands => commands.SendHeroLogOut());
        client.Dispose();
        Reopen();
        var again = Play(client.Token, hero.HeroId).Hero;
        Assert.Equal((hero.BattlePower, hero.MaxHp, hero.Hp), (again.BattlePower, again.MaxHp, again.Hp));
        // The list of worn gear holds null for empty places. Single also fails if more than one
        // piece is worn.
        Assert.Equal(sword.Id, again.HeroMainGearEquippedList.Single(gear => gear != null)!.Id);
        Assert.Equal(2, again.GetItemCount(Ids.Item.SmallPotion));
        Assert.Empty(client.Alerts);
    }

    [Fact]
    public void The_client_recovers_from_a_connection_lost_during_a_command()
    {
        var client = Play("Ayla", hero =>
            Game.The<MainGears>().Give(hero, Game.Data.Rows.mainGears.First(gear => gear.jobId == Ids.Job.Warden).mainGearId, false, 101)
        );
        var (before, logins) = (client.Hero, 0);
        client.Events.EventHeroLogin += () => logins++;

        // Now returns before the server has taken a step, so Pull cuts the line while the command
        // is still unread. With Do, the command would already have been answered.
        client.Now(commands => commands.SendMainGearEquip(before.HeroMainGearList[0].Id));
        client.Pull();
        Settle();
        // If the client still waited for the lost answer, it would stay blocked after
        // reconnecting.
        Assert.False(client.Commands.WaitResponse);

        client.Connect();
        client.Do(commands => commands.SendLogin());
        Assert.Equal(1, logins);
        Assert.NotSame(before, client.Hero);
        Assert.Equal(before.HeroId, client.Hero.HeroId);

        // The server never read the command, so the gear is still in the bag.
        client.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        // The login has built a new hero object, so the gear must be fetched from it again; the
        // one in the old hero would fail the check for the same object below.
        var gear = client.Hero.HeroMainGearList[0];
        Assert.Null(client.Hero.GetHeroMainGearEquipped(gear.Id));
        client.Do(commands => commands.SendMainGearEquip(gear.Id));
        Assert.Same(gear, client.Hero.GetHeroMainGearEquipped(gear.Id));
        Assert.Empty(client.Misunderstandings());
        Assert.Empty(client.Alerts);
    }

    /// <summary>Every refusal needs a text of its own: without one, the player only sees the server's error code.</summary>
    [Fact]
    public void A_player_refused_entry_to_a_dungeon_is_told_why()
    {
        var (client, read) = (Play("Ayla", hero => hero.Sheet.Level = 30), new List<string>());
        Game.Run(() => HeroOf(client).Place = new Place(Game));
        CsDungeonKind[] kinds = [];
        client.Now(_ =>
        {
            CsErrorMessageManager.Instance.EventAlert += read.Add;
            // Kinds without a tab of their own are left out, and the others are replaced by their
            // cards. The list is built inside Now because it needs this client's app.
            kinds = [.. CsDungeonKind.All.Where(kind => kind.Tab != EnSubMenu.Default).SelectMany(kind => kind.Cards)];
        });
        foreach (var kind in kinds)
        {
            read.Clear();
            client.Do(_ => { if (kind.IsForSeveral) kind.Search(false, 1); else kind.Enter(1); });
            // The pattern demands exactly one message that is not the general error text. Silence
            // fails as well, and so do two messages for one refusal; the list is cleared for each
            // kind for that reason.
            Assert.True(read is [not "PUBLIC_ERROR_00101"], $"{kind.Dungeon}: {string.Join(", ", read)}");
        }
    }
}
