/*
 * Plays heroes who carry one scroll of each kind and checks that client and server agree on when a
 * scroll's reading or effect ends. Prepare hands out the scrolls on the server before the client
 * logs in. Read sends the request through the client, and the tests then wait with Settle for the
 * answer or with Steps for time to pass.
 */
using Mrvn;
using SampleWorld;
using Server;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>Scrolls that take time to read or whose effect lasts a while. The hero must notice their end, whatever causes it.</summary>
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
    /// <summary>
    /// The request names a slot, not an item, so the slot is looked up for each reading. The hero
    /// must still have the scroll.
    /// </summary>
    static void Read(SceneClient client, int item) =>
        client.Do(() => CsCommandEventManager.Instance.SendItemUse(client.Hero.GetInventorySlotByItemId(item)!.Index, 1));

    [Fact]
    public void A_hero_stops_reading_when_the_server_refuses_the_scroll()
    {
        var client = Play("Ayla");
        client.Do(() => CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!));
        // 75 frames are 2.5 seconds, and the 300 further down add 10 more, after which the fight
        // no longer counts as recent.
        Steps(75);
        Read(client, Ids.Item.ReturnScroll);
        // Waits for the server's answer plus 9 frames: with a Lag of 3 and a Burst of 1 that makes
        // 12.
        Settle(9);
        Assert.True(Me(client).IsStateIdle); // the last fight is too recent
        Steps(300);
        Read(client, Ids.Item.ReturnScroll);
        Settle(9);
        Assert.Equal(EnState.ReturnScroll, Me(client).State);

        // The scroll is sold while being read.
        client.Do(() =>
            CsCommandEventManager.Instance.SendSimpleShopSell([client.Hero.GetInventorySlotByItemId(Ids.Item.ReturnScroll)!.Index])
        );
        Until(() => Me(client).IsStateIdle);
    }

    [Fact]
    public void A_scroll_begun_outside_does_not_take_the_hero_out_of_a_dungeon()
    {
        var client = Play("Ayla");
        Read(client, Ids.Item.ReturnScroll);
        Steps(10);
        client.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        // Stands can still be true for the village, so the dungeon is asked for too.
        Until(() => client.Stands && client.Do(() => CsDungeonKind.Now) != null);
        // Six seconds in which a reading that had survived the change of place could still pull
        // him out.
        Steps(180);
        Assert.False(Game.People.Hero(client.HeroId)!.Place!.IsContinent);
        Assert.False(client.Do(() => CsIngameData.Instance.ReturnScroll));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_mist_lasts_as_long_as_the_scroll_says_even_for_a_hunter(bool forQuest)
    {
        var hunt = Data.mainQuests.First(quest => quest.targetMonsterId == Ids.Monster.DewSlime);
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = hunt.mainQuestNo);
        client.Do(() =>
        {
            if (forQuest)
                CsMainQuestManager.Instance.StartAutoPlay();
            else
                CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto);
        });
        Read(client, Ids.Item.MistScroll);
        Until(() => Me(client).Distortion);
        // Stops 20 frames of 0.1 seconds before the end: with 60 seconds left it runs 580 frames.
        // The 40 frames after that lead from 2 seconds before the end to 2 seconds past it.
        Steps((int)(client.Do(() => client.Hero.RemainingDistortionTime - Time.Real) / LongFrame) - 20, LongFrame);
        Assert.True(Me(client).Distortion);
        Steps(40, LongFrame);
        Assert.False(Me(client).Distortion);
    }
}
