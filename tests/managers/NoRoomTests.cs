/*
 * Turning in a quest that brings an item is tried here with a hero whose bag has no free slot.
 * Play sets up the hero's quest state before he enters, and Fill, called last in that setup, takes
 * up the free slots. The tests then send commands through the client's managers, change position
 * or bag on the server through Game.Run, and compare the alerts that arrived. Alerts are text keys
 * and pile up on the client, so a check that needs a fresh list clears it first.
 */
using ClientCommon;
using Engine.Window;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Events;

namespace Tests.Managers;

/// <summary>Quests that bring an item, turned in by a hero whose inventory is full.</summary>
public sealed class NoRoomTests : Playground
{
    /// <summary>
    /// Turns alert keys into the wording a player reads. An alert with an unknown key makes the
    /// lookup throw, so it fails the test as well.
    /// </summary>
    static readonly Dictionary<string, string> s_texts = Texts.Read(ContentFolder.Home);

    [Fact]
    public void A_player_too_far_from_the_NPC_or_without_room_for_the_reward_is_told_so()
    {
        var (side, trial) = (Data.subQuests.Single(quest => quest.questId == 3), Data.jobChangeQuests[0]);
        var trialId = Guid.NewGuid();
        // Takes the last biography quest whose biography has a reward row, because a biography
        // without a reward would never ask for room.
        var life = Data.biographyQuests.Last(quest => Data.biographyRewards.Any(reward => reward.biographyId == quest.biographyId));
        var client = Play("Ayla", hero =>
        {
            hero.State<SubQuests.Book>().Quests[side.questId] = new() { questId = side.questId, progressCount = side.targetCount };
            hero.State<Biographies.Shelf>().Lives[life.biographyId] = new()
            {
                biographyId = life.biographyId,
                quest = new() { questNo = life.questNo, completed = true },
            };
            var road = hero.State<JobChanges.Road>();
            (road.Id, road.No, road.Progress) = (trialId, trial.questNo, trial.targetCount);
            Fill(hero);
        });

        const string far = "You're too far away to talk. Step closer.", full = "Your inventory is full. Make room first.";
        // The bag is already full here, yet the answers speak of distance, so distance is checked
        // before room. The first answer belongs to the side quest and the second to the trial, in
        // the order of sending.
        Assert.Equal([far, far], TurnIn());
        StandBeside(side.completionNpcId);
        Assert.Equal([full, far], TurnIn());
        StandBeside(trial.questNpcId);
        Assert.Equal([far, full], TurnIn());
        client.Alerts.Clear();
        client.Do(_ => CsBiographyManager.Instance.SendBiographyComplete(life.biographyId));
        Assert.Equal([full], client.Alerts.Select(key => s_texts[key]));

        IEnumerable<string> TurnIn()
        {
            client.Alerts.Clear();
            client.Do(_ => CsSubQuestManager.Instance.SendSubQuestComplete(side.questId));
            client.Do(_ => CsJobChangeManager.Instance.SendJobChangeQuestComplete(trialId));
            // The query is lazy and reads the alerts when Assert.Equal walks through it, which
            // happens before the next call clears the list.
            return client.Alerts.Select(key => s_texts[key]);
        }

        void StandBeside(int npcId) => Game.Run(() =>
        {
            var (hero, npc) = (HeroOf(client), Data.npcs.Single(npc => npc.npcId == npcId));
            // Place and position are both set, since the NPC may stand on another continent than
            // the hero.
            hero.Place = Game.The<Continents>().PlaceOf(npc.continentId, hero.Sheet.NationId);
            hero.Position = new(npc.xPosition, npc.yPosition, npc.zPosition);
        });
    }

    [Fact]
    public void A_quest_that_is_turned_in_to_nobody_asks_for_room_once_and_then_waits_until_the_player_taps_it()
    {
        var (side, other) = (Data.subQuests.Single(quest => quest.questId == 3), Data.subQuests.Single(quest => quest.questId == 2));
        (side.completionNpcId, side.targetAcquisitionRate) = (0, other.targetAcquisitionRate);
        var client = Play("Ayla", hero =>
        {
            hero.State<SubQuests.Book>().Quests[side.questId] = new() { questId = side.questId, progressCount = side.targetCount - 1 };
            hero.State<SubQuests.Book>().Quests[other.questId] = new() { questId = other.questId };
            Fill(hero);
        });
        // Progress is one short of the target, so this kill finishes the quest and causes the
        // alert. The two kills after it must not repeat the alert.
        Kill(side.targetMonsterId);
        Kill(other.targetMonsterId);
        Kill(other.targetMonsterId);
        Assert.Equal(["Your inventory is full. Make room first."], client.Alerts.Select(key => s_texts[key]));

        client.Do(_ => CsSubQuestManager.Instance.StartAutoPlay(side.questId));
        client.Now(_ => Assert.False(CsSubQuestManager.Instance.Auto)); // he would stand there, and the quest list couldn't start it again
        // With room in the bag, a tap on the waiting quest has to complete it, even while auto
        // play of the other quest has just been started.
        Game.Run(() => HeroOf(client).State<Inventory.Bag>().Slots.Clear());
        client.Do(_ => CsSubQuestManager.Instance.StartAutoPlay(other.questId));
        client.Do(_ => CsSubQuestManager.Instance.StartAutoPlay(side.questId));
        client.Now(_ => Assert.Equal(EnSubQuestStatus.Completion, CsSubQuestManager.Instance.GetHeroSubQuest(side.questId)!.EnStatus));

        void Kill(int monsterId)
        {
            var (hero, row) = (HeroOf(client), Data.monsters.First(row => row.monsterId == monsterId));
            Game.Run(() => Game.The<SubQuests>().Killed(hero, new(0, row, hero.Place!, hero.Position)));
            Settle();
        }
    }

    /// <summary>
    /// Slots are numbered from 0, so the bag has to be empty beforehand. The number of free slots
    /// is read before the first one is added.
    /// </summary>
    void Fill(Hero hero) => hero.State<Inventory.Bag>().Slots.AddRange(
        Enumerable.Range(0, Game.The<Inventory>().FreeSlotsOf(hero)).Select(index => new PDInventorySlot
        {
            index = index,
            inventoryObject = new PDItemInventoryObject { itemId = Ids.Item.Whetstone, owned = true, count = 1 },
        })
    );
}
