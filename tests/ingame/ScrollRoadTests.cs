using Mrvn;
using SampleWorld;
using Server;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>Scrolls take a while to read, or work for a while. What ends them is heard by the hero, whoever ends them.</summary>
public sealed class ScrollRoadTests : SceneTest
{
    static readonly int[] s_scrolls = [Ids.Item.ReturnScroll, Ids.Item.MistScroll];

    protected override void Prepare(Hero hero)
    {
        hero.Sheet.Level = 30;
        foreach (var scroll in s_scrolls)
            Game.The<Inventory>().Give(hero, scroll, 1, owned: true, 0);
    }

    static CsMyPlayer Me(SceneClient client) => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>());
    static void Read(SceneClient client, int item) => client.Do(() => CsCommandEventManager.Instance.SendItemUse(client.Hero.GetInventorySlotByItemId(item)!.Index, 1));

    [Fact]
    public void Nobody_reads_on_whom_the_server_refuses()
    {
        var client = Play("Ayla");
        client.Do(() => CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!));
        Steps(75);
        Read(client, Ids.Item.ReturnScroll);
        Steps(10);
        Assert.True(Me(client).IsStateIdle);        // the fight is too fresh
        Steps(300);
        Read(client, Ids.Item.ReturnScroll);
        Steps(10);
        Assert.Equal(EnState.ReturnScroll, Me(client).State);

        // It is sold while he reads.
        client.Do(() => CsCommandEventManager.Instance.SendSimpleShopSell([client.Hero.GetInventorySlotByItemId(Ids.Item.ReturnScroll)!.Index]));
        Until(() => Me(client).IsStateIdle);
    }

    [Fact]
    public void A_dungeon_is_not_left_for_a_scroll_that_was_begun_outside()
    {
        var client = Play("Ayla");
        Read(client, Ids.Item.ReturnScroll);
        Steps(10);
        client.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        Until(() => client.Stands && client.Do(() => CsDungeonKind.Now) != null);
        Steps(180);
        Assert.False(Game.People.Hero(client.HeroId)!.Place!.IsContinent);
        Assert.False(client.Do(() => CsIngameData.Instance.ReturnScroll));
    }

    [Fact]
    public void The_mist_lifts_for_who_stands_in_it()
    {
        var client = Play("Ayla");
        Read(client, Ids.Item.MistScroll);
        Until(() => Me(client).Distortion);
        Steps((int)(client.Do(() => client.Hero.RemainingDistortionTime - Time.Real) / LongFrame) + 20, LongFrame);
        Assert.False(Me(client).Distortion);
    }
}
