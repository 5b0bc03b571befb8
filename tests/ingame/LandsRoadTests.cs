/*
 * Plays whole journeys with a client and a server in one test: the hero gets an order through the
 * client's own events and has to walk through portals, or keep out of them. Game.Run reads or
 * changes the server's side, while client.Do runs code on the client's. A test places the hero
 * through the equip callback of Play, gives its order, and then lets Until run the game until a
 * position, land or state is reached. An Until that also ends on a wrong outcome is followed by an
 * assertion that tells the two apart.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Automatic movement from continent to continent.</summary>
public sealed class LandsRoadTests : SceneTest
{
    /// <summary>The path from the square of Tallow Cross to these boars leads through the guests' gate.</summary>
    static readonly Herd s_behindGate = new(
        Ids.Continent.TallowCross,
        Ids.Monster.Boar,
        new(20, 1, -34),
        Radius: 1,
        Count: 1,
        RespawnSeconds: 600
    );

    /// <summary>These crabs are right inside a portal to another continent.</summary>
    static readonly Herd s_inGate = new(
        Ids.Continent.CandleBay,
        Ids.Monster.StairCrab,
        new(-72, 3.96f, -35),
        Radius: 1.5f,
        Count: 1,
        RespawnSeconds: 2
    );

    /// <summary>
    /// These two herds take the place of the setup's Wild, so the hunting tests know where their
    /// one monster stands and how soon it returns.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [s_behindGate, s_inGate] } });

    [Theory]
    [InlineData(Ids.Npc.Ivo, "Area7_Valmore")]
    [InlineData(Ids.Npc.Selma, "Area2_Alliance")]
    public void A_hero_sent_to_an_NPC_finds_the_way_through_all_portals(int npcId, string scene)
    {
        var client = Play("Ayla");
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Level = 30);
        var npc = client.Do(() => CsGameData.Instance.GetNpcInfo(npcId)!);
        client.Do(() => CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.Nation!.NationId, npc));
        // All three conditions are needed. Coordinates in another land could happen to be close to
        // the NPC's, so the scene must match as well, and a hero who is only passing by does not
        // stand. The limit is far above the 60 of the other trips because the way may lead through
        // several lands.
        Until(
            () =>
                client.Do(() => CsIngameData.Instance.Scene?.Node.Name == scene)
                && client.Stands
                && Vector3.Distance(client.Position, npc.Position) <= npc.InteractionMaxRange + 1,
            400
        );
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>
    /// The hero starts about 13 from the boar, 12 in x and 5.3 in z, with the gate on the way. The
    /// herd has one boar that stays away for 600 seconds, so exactly one kill can be expected.
    /// </summary>
    [Fact]
    public void Auto_battle_does_not_lead_the_hero_through_a_portal()
    {
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.ContinentNationId) = (29, Ids.Continent.TallowCross, hero.Sheet.NationId);
            hero.Sheet.Position = new(8, 1, -39.3f);
        });
        var kills = 0;
        client.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => kills++);
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        // Leaving the land ends the wait too, so a wrong crossing shows up in the assertion below
        // instead of as a timeout.
        Until(() => kills > 0 || client.Hero.LocationId != Ids.Continent.TallowCross, 60);
        // Gives him time to walk on into the gate after the kill, which the wait above would not
        // notice.
        Steps(30);
        Assert.Equal((1, Ids.Continent.TallowCross), (kills, client.Hero.LocationId));

        // A hero moved by the player can use the portal.
        client.Do(() =>
            CsGameData
                .Instance.MyHeroTransform!.Get<CsMyPlayer>()
                .MoveByTouch(CsGameData.Instance.GetPortal(Ids.Portal.GuestGate)!.Position, .3f, false)
        );
        Until(() => client.Stands && client.Hero.LocationId == Ids.Continent.Brookhollow, 60);
    }

    /// <summary>The boars' field in the pass is lower than the zero of its land.</summary>
    [Fact]
    public void A_point_on_the_map_leads_into_a_valley_too()
    {
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId) = (30, Ids.Continent.LanternfallPass);
            hero.Sheet.Position = new(-15, 1, -74);
        });
        var nation = client.Hero.Nation!.NationId;
        // The height of 100 is far from the ground, so the move has to find the real height from x
        // and z. The last argument is a portal's id; 0 names none.
        Assert.True(client.Do(() =>
            CsGameEventToIngame.Instance.OnEventMapMove(Ids.Continent.LanternfallPass, nation, new(-7, 100, -35), 0)
        ));
        // Height is set to 0 on both sides, so only the distance on the map counts. He starts
        // almost 40 away.
        Until(() => Vector3.Distance(client.Position with { Y = 0 }, new(-7, 0, -35)) < 3, 60);
    }

    [Fact]
    public void A_point_in_the_river_on_the_map_leads_to_the_water()
    {
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.ContinentId, hero.Sheet.ContinentNationId) = (Ids.Continent.Brookhollow, hero.Sheet.NationId);
            hero.Sheet.Position = new(39, 1, -26);
        });
        var nation = client.Hero.Nation!.NationId;
        Assert.True(client.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(Ids.Continent.Brookhollow, nation, new(30, 100, -41), 0)));
        // Waits for the automatic walk to end, not for arrival, because the point itself lies in
        // the river.
        Until(() => client.Do(() => !CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying), 30);
        // He starts about 17.5 from the point (9 in x, 15 in z), so the upper bound of 8 proves
        // that he walked, and the lower bound of 2 that he stopped before the point.
        Assert.InRange(Vector3.Distance(client.Position with { Y = 0 }, new(30, 0, -41)), 2, 8);
    }

    [Fact]
    public void A_hero_sent_to_a_portal_steps_through_it()
    {
        var client = Play("Ayla");
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Level = 30);
        var portal = client.Do(() => CsGameData.Instance.GetPortal(Ids.Portal.BlossomSquare)!);
        var nation = client.Hero.Nation!.NationId;
        client.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(portal.ContinentId, nation, portal.Position, portal.PortalId));
        // Any land other than Brookhollow ends the wait, so the hero has to start there. Where the
        // portal leads is not checked.
        Until(() => client.Hero.LocationId != Ids.Continent.Brookhollow, 60);
    }

    /// <summary>He stands in the portal after the first refusal, so he can't step into it.</summary>
    [Fact]
    public void A_hero_too_young_for_a_land_is_told_so_each_time_he_sets_out()
    {
        var gate = Data.portals.Single(portal => portal.portalId == Ids.Portal.SouthGate);
        // Level 16 is one short of the 17 that the message names. He starts about 8.5 from the
        // gate, so the first order makes him walk into it.
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId) = (16, Ids.Continent.CandleBay);
            hero.Sheet.Position = new(gate.xPosition + 8, gate.yPosition, gate.zPosition + 3);
        });
        var told = new List<string>();
        client.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        for (var times = 1; times <= 2; times++)
        {
            client.Do(() =>
                CsGameEventToIngame.Instance.OnEventMapMove(Ids.Continent.GilderWood, client.Hero.Nation!.NationId, new(-34, 1, -50), 0)
            );
            // The second order may only be given once the first walk has ended, or one refusal
            // could be taken for the other. The count must match exactly: an order that brings no
            // message leaves it too low.
            Until(() => told.Count == times && client.Do(() => !CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying));
        }
        Assert.All(told, text => Assert.Contains("level 17", text));
    }

    [Fact]
    public void A_hero_hunting_inside_a_portal_stays_until_the_quest_is_done()
    {
        // The first quest with a monster to hunt is turned into one for the crabs in the portal,
        // before Play brings in the hero. The herd has one crab that returns after 2 seconds, so a
        // count of 3 makes him wait there for two more.
        var quest = Data.mainQuests.First(quest => quest.targetMonsterId > 0);
        (quest.targetContinentId, quest.targetMonsterId, quest.targetCount) = (s_inGate.ContinentId, s_inGate.MonsterId, 3);
        (quest.targetXPosition, quest.targetYPosition, quest.targetZPosition, quest.targetRadius) = (
            s_inGate.Center.X,
            s_inGate.Center.Y,
            s_inGate.Center.Z,
            6
        );
        // The start is about 10.8 from the herd's centre, outside the quest's radius of 6, so he
        // has to walk to the portal first.
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.ContinentNationId, hero.Sheet.Position) = (
                29,
                s_inGate.ContinentId,
                hero.Sheet.NationId,
                new(-62, 1.49f, -31)
            );
            hero.State<MainQuests.Story>().No = quest.mainQuestNo;
        });
        client.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.MainQuest, 0, false));
        // Ends on success or on leaving the land; the assertion then accepts only success.
        Until(() => client.Do(() => CsMainQuestManager.Instance.IsExecuted) || client.Hero.LocationId != s_inGate.ContinentId, 90);
        Assert.True(client.Do(() => CsMainQuestManager.Instance.IsExecuted));
    }

    [Fact]
    public void Scenic_views_exist_in_neutral_territory_reached_from_another_nation()
    {
        // The remainder plus one turns nation 1 into 2, 2 into 3 and 3 into 1, so he always starts
        // in a land held by another nation.
        var client = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.ContinentNationId) = (
                30,
                Ids.Continent.Brookhollow,
                hero.Sheet.NationId % 3 + 1
            );
            hero.Sheet.Position = new(58, .9f, 3.4f);
        });
        // Must be read before the walk, since the wait below compares with it to notice the
        // crossing.
        var land = client.Hero.LocationId;
        client.Walk(new(64, 1.82f, 3.8f));
        Until(() => client.Stands && client.Hero.LocationId != land, 60);
        Assert.Contains("SceneryArea", client.Children("Area").Select(area => area.Name));
    }
}
