/*
 * Follows side quests in two ways. The first class plays them in the full scene, where the hero
 * walks, talks and fights, so its tests poll with Until while answering talks and restarting auto
 * play. The second class skips the scene: it places the hero on the server, sends commands through
 * the client's manager and reports kills directly. In both, quest state is prepared in the setup
 * passed to Play, before the hero enters, and then read back from the client's manager.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Events;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>A side quest as a player experiences it, from the marker above an NPC's head to the reward.</summary>
public sealed class SubQuestRoadTests : SceneTest
{
    /// <summary>Monsters drop nothing, so everything in the inventory afterwards is a reward.</summary>
    protected override Game Open() => new(Setup with { Wild = new() { Drops = [] } });

    static CsSubQuestManager Favours => CsSubQuestManager.Instance;

    /// <summary>The markers above Linnet's head.</summary>
    static string Mark() =>
        string.Join(
            ",",
            Scenes
                .FindFirst<CsPanelHUD>()!
                .Node.Get($"Npc/{Ids.Npc.Linnet}/QuestMark")
                .Children.Where(mark => mark.Active)
                .Select(mark => mark.Name)
        );

    [Fact]
    public void A_side_quest_is_accepted_done_and_rewarded()
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 4);
        var linnet = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Linnet)!);
        // The exclamation mark means that a quest is on offer; the question mark further down
        // means that one can be turned in.
        Until(() => client.Do(Mark) == "RFX_npcExclamationMark2");

        client.Walk(linnet.Position);
        Until(() => Vector3.Distance(client.Position, linnet.Position) < linnet.InteractionMaxRange, seconds: 60);
        client.Do(() => CsGameEventToIngame.Instance.OnEventRequestNpcDialog());
        // Answering is repeated because a talk has several lines and buttons. The wait ends when
        // the manager holds the quest, which shows that the acceptance has arrived.
        Until(() =>
        {
            client.Do(AutoPlayTests.AnswerTalks);
            return client.Do(() => Favours.GetHeroSubQuest(1)) != null;
        });
        // Between accepting and finishing the quest there is nothing to do at this NPC, so no
        // marker may be left.
        Assert.Equal("", client.Do(Mark));

        Until(() => client.Do(() => AutoPlayTests.IsLed(Favours, "SubQuest1")));
        Until(() => client.Do(() => Favours.GetHeroSubQuest(1)!.ProgressCount) > 0, seconds: 180);
        // The hero leaves in the middle of the hunt. Auto play has to be started again on the new
        // client, and the quest has to go on to its end.
        client = Return(client);
        Until(() => client.Do(() => AutoPlayTests.IsLed(Favours, "SubQuest1")));
        Until(() => client.Do(() => Favours.GetHeroSubQuest(1)!.EnStatus) == EnSubQuestStatus.Excuted, seconds: 180);
        Assert.Equal("RFX_npcQuestionMark2", client.Do(Mark));
        Until(() =>
        {
            client.Do(AutoPlayTests.AnswerTalks);
            return client.Do(() => Favours.GetHeroSubQuest(1)!.EnStatus) == EnSubQuestStatus.Completion;
        }, seconds: 60);
        Steps(2);
        // Monsters drop nothing here, so the five potions can't come from the hunt. Auto play and
        // the marker must both have ended with the quest.
        Assert.Equal((false, "", 5), client.Do(() => (Favours.Auto, Mark(), client.Hero.GetItemCount(Ids.Item.SmallPotion))));
        Assert.False(client.Shown("Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/SubQuest1"));
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>
    /// Runs once with the story's auto play and once with a plain walk to another NPC, as both have
    /// to resume after the interruption.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_hero_who_declines_a_side_quest_on_the_way_goes_on_with_the_story_or_his_walk(bool story)
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 4);
        var linnet = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Linnet)!);
        // The hero first goes to Linnet, so that her talk can interrupt what is started next.
        client.Walk(linnet.Position);
        Until(() => Vector3.Distance(client.Position, linnet.Position) < linnet.InteractionMaxRange, seconds: 60);
        if (story)
            Until(() => client.Do(() => AutoPlayTests.IsLed(CsMainQuestManager.Instance, "MainQuest")));
        else
            client.Do(() =>
                CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Pim)!)
            );
        client.Do(() => CsGameEventToIngame.Instance.OnEventRequestNpcDialog());
        HearOut(client);
        client.Tap("PanelDialog/Frame/ButtonCancel");
        // He stood within her range when he declined. Being more than twice that range away shows
        // that he has walked on by himself.
        Until(() => Vector3.Distance(client.Position, linnet.Position) > 2 * linnet.InteractionMaxRange);
        Assert.Null(client.Do(() => Favours.GetHeroSubQuest(1)));
    }

    [Fact]
    public void An_NPC_continues_with_the_story_after_a_side_quest_is_turned_in()
    {
        var client = Play("Ayla", equip: hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted, hero.Sheet.Level) = (8, true, 5);
            hero.State<SubQuests.Book>().Quests[3] = new() { questId = 3, progressCount = 4 };
        });
        // One quest is marked as turned in to the same NPC who has the next part of the story, so
        // a single visit should bring both talks.
        Until(() => client.Do(() => AutoPlayTests.IsLed(Favours, "SubQuest3")));
        Until(() =>
        {
            client.Do(AutoPlayTests.AnswerTalks);
            return client.Do(() => CsMainQuestManager.Instance.IsAccepted);
        }, seconds: 120);
        // The story quest was accepted in conversation and not by auto play, so neither of the two
        // managers may be leading the hero afterwards.
        Assert.Equal(
            (EnSubQuestStatus.Completion, false, false),
            client.Do(() => (Favours.GetHeroSubQuest(3)!.EnStatus, Favours.Auto, CsMainQuestManager.Instance.Auto))
        );
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>Selma offers travel to other nations as well as a quest about lost pages.</summary>
    [Fact]
    public void Being_led_to_the_travel_NPC_for_her_quest_does_not_start_a_journey()
    {
        const int pages = 19;
        var client = Play("Ayla", equip: hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted, hero.Sheet.Level) = (27, true, 17);
            (hero.Sheet.ContinentId, hero.Sheet.ContinentNationId, hero.Sheet.Position) = (
                Ids.Continent.TallowCross,
                hero.Sheet.NationId,
                new(0, 1, -20)
            );
        });
        // The quest isn't held yet, so auto play is told to treat it as one to be accepted and
        // leads to its giver.
        client.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, pages, bAcceptableSubQuest: true));
        Until(() =>
        {
            client.Do(AutoPlayTests.AnswerTalks);
            // A question on the screen also ends the wait, so an unwanted journey shows up at once
            // and not after the full minute.
            return client.Do(() => CsPanelModal.IsAsking || Favours.GetHeroSubQuest(pages) != null);
        }, seconds: 60);
        // If the question came instead of the quest, there is no quest here and the comparison
        // fails with null, without an exception.
        Assert.Equal(EnSubQuestStatus.Acception, client.Do(() => Favours.GetHeroSubQuest(pages)?.EnStatus));
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }
}

/// <summary>Side quests between the manager and the server.</summary>
public sealed class SubQuestTests : Playground
{
    /// <summary>
    /// No herds roam this world, so kills come from the direct calls in the tests alone.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    static CsSubQuestManager Favours => CsSubQuestManager.Instance;

    [Fact]
    public void A_quest_that_only_requires_talking_can_be_turned_in_at_once()
    {
        const int bowls = 54;
        var client = Play("Ayla", hero => (hero.State<MainQuests.Story>().No, hero.Sheet.Level) = (33, 21));
        Beside(Ids.Npc.Linnet, () => Favours.SendSubQuestAccept(bowls));
        // Accepting is enough to reach the state of a quest that can be turned in, as there is
        // nothing to count. The other NPC must at once be known as the one who takes it back.
        client.Now(_ =>
            Assert.Equal(
                (EnSubQuestStatus.Excuted, EnQuestRole.TakesBack),
                (Favours.GetHeroSubQuest(bowls)!.EnStatus, CsQuestKinds.Instance.Get(EnQuestType.SubQuest).RoleOf(Ids.Npc.Tamsin))
            )
        );
        Beside(Ids.Npc.Tamsin, () => Favours.SendSubQuestComplete(bowls));
        client.Now(_ => Assert.Equal(EnSubQuestStatus.Completion, Favours.GetHeroSubQuest(bowls)!.EnStatus));
        Assert.Empty(client.Misunderstandings());

        // Moves the hero on the server right before the command, because accepting and turning in
        // depend on his distance from the NPC.
        void Beside(int npc, Action what)
        {
            var at = Data.npcs.First(row => row.npcId == npc);
            Server.Run(() => HeroOf(client).Position = new(at.xPosition, at.yPosition, at.zPosition));
            client.Do(_ => what());
        }
    }

    [Fact]
    public void An_NPC_with_several_side_quests_offers_the_one_that_the_player_has_chosen()
    {
        const int crates = 4, trumpet = 11;
        var client = Play("Ayla", hero => (hero.State<MainQuests.Story>().No, hero.Sheet.Level) = (13, 7));
        client.Now(_ =>
        {
            // Without a choice by the player, the NPC offers quest 4. Once auto play is started
            // for quest 11, the same question has to give 11.
            Assert.Equal(crates, Favours.GetSubQuestFromNpc(Ids.Npc.Quill)!.QuestId);
            CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, trumpet, bAcceptableSubQuest: true);
            Assert.Equal(trumpet, Favours.GetSubQuestFromNpc(Ids.Npc.Quill)!.QuestId);
        });
    }

    [Fact]
    public void An_NPC_takes_back_the_side_quest_for_which_the_hero_is_sent()
    {
        // Both quests are ready for the same NPC. Quest 3 is entered first, so getting quest 10
        // shows that the choice counts and not the order.
        const int legs = 3, hulks = 10;
        var client = Play("Ayla", hero =>
        {
            (hero.State<MainQuests.Story>().No, hero.Sheet.Level) = (12, 7);
            hero.State<SubQuests.Book>().Quests[legs] = new() { questId = legs, progressCount = 4 };
            hero.State<SubQuests.Book>().Quests[hulks] = new() { questId = hulks, progressCount = 6 };
        });
        client.Now(_ =>
        {
            Favours.StartAutoPlay(hulks);
            Assert.Equal(hulks, Favours.GetSubQuestFromNpc(Ids.Npc.Hob)!.QuestId);
        });
    }

    [Fact]
    public void Several_side_quests_can_run_at_once_be_abandoned_or_end_automatically()
    {
        var client = Play("Ayla", hero => (hero.State<MainQuests.Story>().No, hero.Sheet.Level) = (7, 4));
        Assert.Equal("6:Acception", Held()); // started automatically with the level
        // The parameter hides the property of the same name. The method is picked here and called
        // inside Do, after the hero has been moved.
        Do(1, Favours => Favours.SendSubQuestAccept);
        Do(2, Favours => Favours.SendSubQuestAccept);
        Do(3, Favours => Favours.SendSubQuestAccept); // not available yet
        // The first two acceptances went through in silence, so the single alert belongs to the
        // third.
        Assert.Equal(["A119_ERROR_00102"], client.Alerts);

        // Gives quest 2 some progress, so that its count of 0 after accepting it again shows a
        // fresh start.
        Kill(Ids.Monster.BrookSlime, 2);
        Do(2, Favours => Favours.SendSubQuestAbandon);
        Do(6, Favours => Favours.SendSubQuestAbandon); // has no quest giver, so it can't be abandoned
        // An abandoned quest stays in the list with its state and keeps its place there when it is
        // accepted again.
        Assert.Equal(("6:Acception 1:Acception 2:Abandon", "A119_ERROR_00301"), (Held(), client.Alerts[^1]));
        Assert.Empty(client.Misunderstandings());
        Do(2, Favours => Favours.SendSubQuestAccept);
        Assert.Equal(("6:Acception 1:Acception 2:Acception", 0), (Held(), Ask(() => Favours.GetHeroSubQuest(2)!.ProgressCount)));

        var gold = client.Hero.Gold;
        Kill(Ids.Monster.Boar, 12);
        // Quest 6 has no NPC, so the last kill completes it and pays the reward without any
        // command from the player. The other two are left as they were.
        Assert.Equal("6:Completion 1:Acception 2:Acception", Held());
        Assert.True(client.Hero.Gold > gold);
        Assert.Empty(client.Misunderstandings());

        string Held() => Ask(() => string.Join(" ", Favours.HeroSubQuestList.Select(held => $"{held.SubQuest.QuestId}:{held.EnStatus}")));

        // Now takes an action without a result, so the answer is carried out through a captured
        // variable.
        T Ask<T>(Func<T> question)
        {
            T answer = default!;
            client.Now(_ => answer = question());
            return answer;
        }

        // Runs a command next to the quest giver.
        void Do(int quest, Func<CsSubQuestManager, Action<int>> what)
        {
            // Quest 6 has no giver, so no NPC is found and the hero stays where he is. The command
            // is sent all the same, which is how its refusal can be tested.
            if (Data.npcs.FirstOrDefault(npc => npc.npcId == Data.subQuests.First(row => row.questId == quest).startNpcId) is { } npc)
                Server.Run(() => HeroOf(client).Position = new(npc.xPosition, npc.yPosition, npc.zPosition));
            client.Do(_ => what(Favours)(quest));
        }

        void Kill(int monster, int count)
        {
            // Reports the kills one by one at the hero's own place and position, so distance can't
            // keep them from counting. Settling afterwards lets the results reach the client
            // before they are checked.
            for (var i = 0; i < count; i++)
                Server.Run(() =>
                    Server
                        .The<SubQuests>()
                        .Killed(
                            HeroOf(client),
                            new(0, Data.monsters.First(row => row.monsterId == monster), HeroOf(client).Place!, HeroOf(client).Position)
                        )
                );
            Settle();
        }
    }
}
