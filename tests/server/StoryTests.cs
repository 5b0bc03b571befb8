/*
 * Plays the sample world's main story from the first quest to the last by sending client messages,
 * and checks two special cases: the coach, and a hero who already stands at the goal. For each
 * quest the story test goes to the npc, accepts, lets Do repeat the fitting action until the
 * progress is full, goes to the completing npc and equips the rewards. The helpers act on _player,
 * so a test must set it first. Travel and Clear keep _player.PlaceId up to date, because some
 * messages carry it.
 */
using ClientCommon;
using SampleWorld;
using Server;
using WebCommon;
using Xunit.Abstractions;

namespace Tests.Server;

/// <summary>A player goes through the sample world's story, using the same commands as a client.</summary>
public sealed class StoryTests(ITestOutputHelper output) : Table
{
    /// <summary>
    /// Values of WPDMainQuest.type. They have to be constants, since the patterns below match
    /// against them. Gather is played like Hunt, by killing the target monster.
    /// </summary>
    const int Walk = 1, Hunt = 2, Gather = 3, Touch = 4, Delve = 5, Drive = 6;

    /// <summary>
    /// Initializers run before the base constructor, so the tables are there even if that reads
    /// them.
    /// </summary>
    protected override WPDGameDatas Data { get; } = World.Build();
    protected override Game Open() => new(Setup with { Wild = new() });

    Player _player = null!;
    Hero Hero => Game.People.Hero(_player.HeroId)!;

    [Theory]
    [InlineData(Ids.Job.Warden)]
    [InlineData(Ids.Job.Witch)]
    public void The_story_can_be_played_to_its_end(int jobId)
    {
        _player = Enter("Ayla", jobId);
        var cards = new List<int>();
        // The rows must be numbered 1, 2, 3 and so on in this order: Pound finds the current quest
        // at index No - 1, and the check at the end compares No with their count.
        foreach (var quest in Data.mainQuests)
        {
            GoTo(quest.startNpcId);
            // If a quest demands more than the story has given, the hero has hunted in the meantime.
            while (Hero.Sheet.Level < quest.requiredHeroLevel)
                Game.Run(() => Game.The<Growth>().GainInBattle(Hero, Numbers.NextLevelExp(Hero.Sheet.Level) - Hero.Sheet.Exp));
            // This is the game's clock, so the minutes written below are played time from
            // accepting to completing, without the way to the first npc.
            var began = Clock.GetLocalNow();
            _player.Ask<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = quest.mainQuestNo });
            Do(quest);
            GoTo(quest.completionNpcId);
            var reward = _player.Ask<MainQuestCompleteResponseBody>(new MainQuestCompleteCommandBody { mainQuestNo = quest.mainQuestNo });
            output.WriteLine($"{quest.mainQuestNo}: level {Hero.Sheet.Level}, {(Clock.GetLocalNow() - began).TotalMinutes:0.0} min");
            cards.AddRange(reward.changedCreatureCards.Select(card => card.creatureCardId));
            foreach (var gear in reward.rewardMainGears)
                _player.Ask<MainGearEquipResponseBody>(new MainGearEquipCommandBody { heroMainGearId = gear.id });
            foreach (var mount in reward.rewardMounts)
                _player.Ask<MountEquipResponseBody>(new MountEquipCommandBody { mountId = mount.mountId });
            foreach (var gear in reward.rewardSubGears)
                _player.Ask<SubGearEquipResponseBody>(new SubGearEquipCommandBody { subGearId = gear.subGearId });
        }
        Assert.Equal(Data.mainQuests.Length, Hero.Peek<MainQuests.Story>().No);
        // Over the whole story the rewards may change exactly one card.
        Assert.Equal([Ids.Monster.LeafBoar], cards);
        Assert.DoesNotContain(Log, line => line.Contains("failed"));
    }

    [Fact]
    public void The_coach_drives_from_the_town_to_lands_that_the_hero_may_enter()
    {
        _player = Enter("Ayla");
        Game.Run(() => Hero.Sheet.Level = 20);
        GoTo(Ids.Npc.Tobb);
        // The exits are tried in the order 4, 3, 2, so the refusals come first and the accepted
        // journey is the one that the next command completes.
        Assert.Equal(
            [103, 104, 0],
            new[] { 4, 3, 2 }.Select(exit =>
                _player
                    .Try(
                        ClientCommandName.ContinentTransmission,
                        new ContinentTransmissionCommandBody { npcId = Ids.Npc.Tobb, exitNo = exit }.Serialize()
                    )
                    .returnCode
            )
        );
        _player.Ask<ContinentEnterForContinentTransmissionResponseBody>(new ContinentEnterForContinentTransmissionCommandBody());
        Assert.Equal(Ids.Continent.GilderWood, Hero.Place!.ContinentId);
    }

    [Fact]
    public void A_hero_who_stands_at_the_goal_when_the_quest_begins_need_not_move()
    {
        _player = Enter("Ayla");
        var quest = Data.mainQuests.First(quest => quest is { type: Walk, targetNpcId: 0 });
        // Position and quest are set directly, without walking or accepting, so it is the passing
        // time below that has to make the server notice the goal.
        Game.Run(() =>
        {
            Hero.Position = new(quest.targetXPosition, quest.targetYPosition, quest.targetZPosition);
            Hero.State<MainQuests.Story>().No = quest.mainQuestNo;
        });
        Pass(2);
        Assert.Equal(quest.targetCount, Hero.Peek<MainQuests.Story>().Progress);
    }

    void Do(WPDMainQuest quest)
    {
        Travel(quest.targetContinentId);
        // Each pass does one step: one walk, one fight, one touch or one dungeon. Progress is read
        // anew each time, and after 200 passes without enough of it the test fails instead of
        // hanging.
        for (var tries = 0; Hero.Peek<MainQuests.Story>().Progress < quest.targetCount; tries++)
        {
            Assert.True(tries < 200, $"Quest {quest.mainQuestNo} does not end.");
            if (quest.type is Walk or Drive)
                _player.Walk(new(quest.targetXPosition, quest.targetYPosition, quest.targetZPosition));
            else if (quest.type is Hunt or Gather)
                Fight(Hero.Place!.Monsters.Values.FirstOrDefault(monster => monster.Row.monsterId == quest.targetMonsterId));
            else if (quest.type == Touch)
                Use(quest.targetContinentObjectId);
            else if (quest.type == Delve)
                Clear(quest.targetDungeonId);
        }
    }

    void GoTo(int npcId)
    {
        var npc = Data.npcs.First(npc => npc.npcId == npcId);
        // The npc's position belongs to its own continent, so travel comes before the walk.
        Travel(npc.continentId);
        _player.Walk(new(npc.xPosition, npc.yPosition, npc.zPosition));
    }

    bool IsDriving => Game.The<Carts>().IsDriving(Hero);

    void Travel(int continentId)
    {
        // Takes one portal per pass. Leaving it puts the hero on the next continent, from which
        // WayTo chooses again. A cart has portal commands of its own, with the same two steps.
        while (Hero.Sheet.ContinentId != continentId)
        {
            var portal = WayTo(continentId);
            _player.Walk(new(portal.xPosition, portal.yPosition, portal.zPosition));
            if (IsDriving)
            {
                _player.Ask<CartPortalEnterResponseBody>(new CartPortalEnterCommandBody { portalId = portal.portalId });
                _player.PlaceId = _player.Ask<CartPortalExitResponseBody>(new CartPortalExitCommandBody()).entranceInfo.placeInstanceId;
                continue;
            }
            _player.Ask<PortalEnterResponseBody>(new PortalEnterCommandBody { portalId = portal.portalId });
            _player.PlaceId = _player.Ask<PortalExitResponseBody>(new PortalExitCommandBody()).entranceInfo.placeInstanceId;
        }
    }

    /// <summary>The first portal on the shortest way to a continent.</summary>
    WPDPortal WayTo(int continentId)
    {
        // Searches backwards from the goal. With portals A-B and B-C and the hero in A bound for
        // C, near is first C, which no portal in A reaches; then B joins, and the portal from A to
        // B is returned. This expects links that lead both ways and a route that exists, since the
        // loop ends only with a find.
        List<int> near = [continentId];
        while (true)
        {
            if (
                Data.portals.FirstOrDefault(portal =>
                    portal.continentId == Hero.Sheet.ContinentId
                    && near.Contains(Data.portals.First(exit => exit.portalId == portal.linkedPortalId).continentId)
                ) is
                { } portal
            )
                return portal;
            // The array is needed: read lazily, the query would see continents added during the
            // same pass, near could grow by more than one step, and the portal found might not be
            // on the shortest way. Duplicates do no harm.
            near.AddRange(
                Data.portals.Where(portal => near.Contains(portal.continentId))
                    .Select(portal => Data.portals.First(exit => exit.portalId == portal.linkedPortalId).continentId)
                    .ToArray()
            );
        }
    }

    /// <summary>Nobody dodges or drinks here, so the hero is kept alive.</summary>
    void Fight(Monster? monster)
    {
        // Without a monster there is no walk and no hit, as null > 0 is false. Only the second at
        // the end passes, and Do looks again.
        if (monster != null)
            _player.Walk(new(monster.Position.x + 20, monster.Position.y, monster.Position.z));
        for (var hits = 0; monster?.Hp > 0 && hits < 900; hits++)
        {
            Game.Run(() => Hero.Sheet.Hp = Game.The<Growth>().MaxHpOf(Hero));
            if (!Game.The<Transformations>().HasOne(Hero))
                _player.Hit(monster.InstanceId, 1);
            else
                Pound(monster);
        }
        Pass(1);
    }

    /// <summary>An attack of the monster that the hero is turned into.</summary>
    void Pound(Monster monster)
    {
        // Takes the first skill listed for the monster that the current quest turns the hero into.
        // No counts from 1, the array from 0.
        var skill = Data
            .monsterOwnSkills.First(row => row.monsterId == Data.mainQuests[Hero.Peek<MainQuests.Story>().No - 1].transformationMonsterId)
            .skillId;
        Clock.Pass(2);
        _player.Tell(new CEBMainQuestTransformationMonsterSkillCastEventBody { placeInstanceId = _player.PlaceId, skillId = skill });
        _player.Tell(
            new CEBMainQuestTransformationMonsterSkillHitEventBody
            {
                placeInstanceId = _player.PlaceId,
                skillId = skill,
                hitId = 1,
                targets = [new PDMonsterHitTarget(monster.InstanceId)],
            }
        );
    }

    void Use(int objectId)
    {
        var place = Hero.Place!;
        // An object is matched through its arrangement row, by continent and arrangeNo together,
        // because another continent may use the same number.
        var thing = place.Objects.Values.FirstOrDefault(thing => Data.continentObjectArranges.Any(row =>
            row.continentId == place.ContinentId && row.arrangeNo == thing.arrangeNo && row.objectId == objectId));
        if (thing != null)
        {
            _player.Walk(place.PositionOf(thing));
            _player.Ask<ContinentObjectInteractionStartResponseBody>(
                new ContinentObjectInteractionStartCommandBody { instanceId = thing.instanceId }
            );
        }
        // Time passes even if no object was there, so that a started interaction can end or a
        // missing object can return before Do looks again.
        Pass(6);
    }

    void Clear(int dungeonId)
    {
        _player.Ask<ContinentExitForMainQuestDungeonEnterResponseBody>(new ContinentExitForMainQuestDungeonEnterCommandBody());
        _player.PlaceId = _player.Ask<MainQuestDungeonEnterResponseBody>(new MainQuestDungeonEnterCommandBody()).placeInstanceId;
        // Each step gets both the walk and the fights, so the kinds of step need no distinction
        // here.
        foreach (var step in Data.mainQuestDungeonSteps.Where(step => step.dungeonId == dungeonId))
        {
            Pass(4);
            _player.Walk(new(step.targetXPosition, step.targetYPosition, step.targetZPosition));
            while (Hero.Place!.Monsters.Values.FirstOrDefault() is { } monster) // a boss may call others
                Fight(monster);
            Pass(step.directingDuration);
        }
        // Leaving the dungeon and entering the continent are separate commands, and the second one
        // tells the new place id.
        _player.Ask<MainQuestDungeonExitResponseBody>(new MainQuestDungeonExitCommandBody());
        _player.PlaceId = _player.Ask<PrevContinentEnterResponseBody>(new PrevContinentEnterCommandBody()).entranceInfo.placeInstanceId;
    }
}
