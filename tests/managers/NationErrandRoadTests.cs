/*
 * Plays the daily quests that lead abroad, in a client with a real server. A test usually calls
 * BeginAmongTheDrowsy, lets Follow carry the quest on until a condition holds, logs in again
 * through Return in the middle, and follows the quest to its end, where AssertThanked checks the
 * reward. The hero's exploit points have to be read before the step that brings the reward. The
 * last tests disturb the work instead, by walking, mounting or losing the connection. One test
 * only watches when the holy war is offered.
 */
using Engine.Window;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Managers;

/// <summary>Quests in neighbouring nations, from the list of today's tasks to the reward. Halfway through, the game crashes.</summary>
public sealed class NationErrandRoadTests : ErrandRoad
{
    static CsMysteryBoxQuestManager Boxes => CsMysteryBoxQuestManager.Instance;
    static CsSecretLetterQuestManager Letters => CsSecretLetterQuestManager.Instance;
    static CsDimensionRaidQuestManager Raid => CsDimensionRaidQuestManager.Instance;
    static CsHolyWarQuestManager War => CsHolyWarQuestManager.Instance;
    static CsTrueHeroQuestManager Dare => CsTrueHeroQuestManager.Instance;

    /// <summary>
    /// Abroad, the location parameter holds the number of the nation he is visiting, so it differs
    /// from his own.
    /// </summary>
    bool IsAbroad => Ask(() => _me.Hero.InitEntranceLocationParam != _me.Hero.Nation!.NationId);

    /// <summary>
    /// Expects the points from before the reward. The kind must be the beginning of the task type's
    /// name, as MysteryBox is of MysteryBoxQuest, since the promised reward is found that way;
    /// First throws if nothing matches.
    /// </summary>
    void AssertThanked(EnQuestType kind, string entry, int exploitPoint)
    {
        Steps(2);
        Assert.False(Ask(() => CsQuestKinds.Instance.Get(kind).Auto));
        Assert.False(_me.Shown(Board + entry));
        Assert.True(_me.Hero.ExploitPoint > exploitPoint);
        var promised = Ask(() =>
            CsGameData
                .Instance.TodayTaskList.First(task => $"{task.TodayTaskType}".StartsWith($"{kind}"))
                .TodayTaskAvailableRewardList[0]
                .Item!.ItemId
        );
        // A promised Lesson is accepted without looking for it among the hero's items.
        Assert.True(promised == OrdealQuestFacts.Lesson || _me.Hero.GetItemCount(promised) > 0);
        AssertNoErrors();
    }

    [Fact]
    public void Mystery_boxes_are_picked_until_the_player_keeps_one()
    {
        const EnTodayTaskType task = EnTodayTaskType.MysteryBoxQuest;
        const EnQuestType kind = EnQuestType.MysteryBox;
        BeginAmongTheDrowsy();
        // Stops either during the first search or just after it, depending on which the poll
        // catches. If the search is still going on, the new login below interrupts it, and it has
        // to be done again.
        Follow(task, kind, () => Boxes.PickCount == 1 || Boxes.MysteryBoxPick);
        Assert.True(IsAbroad);
        if (Ask(() => Boxes.PickCount == 0))
        {
            _me = Return(_me); // in the middle of the interaction
            Follow(task, kind, () => Boxes.PickCount == 1);
        }
        // The grade is left to chance. Below 5, the player is asked whether to try again, and the
        // question names the grade, as in "3 out of 5"; with a 5 this part is skipped.
        var grade = Ask(() => Boxes.PickedBoxGrade);
        if (grade < 5)
        {
            Until(() => Ask(() => CsPanelModal.IsAsking));
            Assert.Contains($"{grade} out of 5", Ask(() => Scenes.GetNode("PanelModal/CommonModal/TextMessage").Get<Label>().Text));
            Follow(task, kind, () => Boxes.PickCount == 2, tryAgain: true);
        }
        // A second try may not make the result worse. After a first 5 there was no second try, and
        // the grades are simply equal.
        Assert.True(Ask(() => Boxes.PickedBoxGrade) >= grade);
        var merit = _me.Hero.ExploitPoint;
        Follow(task, kind, () => Boxes.MysteryBoxState == EnMysteryBoxState.None);
        Assert.False(IsAbroad);
        // Picking twice still counts as one quest for the day.
        Assert.Equal(1, Ask(() => Boxes.DailyMysteryBoxQuestStartCount));
        AssertThanked(kind, "MysteryBox", merit);
    }

    [Fact]
    public void A_secret_letter_is_found_in_one_particular_nation()
    {
        const EnTodayTaskType task = EnTodayTaskType.SecretLetterQuest;
        const EnQuestType kind = EnQuestType.SecretLetter;
        // Set before the hero begins, so that the client can show a description that is the same
        // text as the goal.
        Game.Data.Rows.secretLetterQuest.descriptionKey = "LETTERS_GOAL";
        BeginAmongTheDrowsy();
        Follow(task, kind, () => Letters.PickCount == 1);
        Assert.Equal(Ask(() => Letters.Quest.Goal), Ask(() => Letters.Quest.Description));
        // The hero must be in the very nation the letter is in, not just abroad.
        Assert.Equal(Ask(() => Letters.TargetNationId), _me.Hero.InitEntranceLocationParam);
        _me = Return(_me);
        var merit = _me.Hero.ExploitPoint;
        Follow(task, kind, () => Letters.SecretLetterState == EnSecretLetterState.None);
        AssertThanked(kind, "SecretLetter", merit);
    }

    [Fact]
    public void The_dimension_raid_has_three_steps()
    {
        const EnTodayTaskType task = EnTodayTaskType.DimensionRaidQuest;
        const EnQuestType kind = EnQuestType.DimensionRaid;
        BeginAmongTheDrowsy();
        Follow(task, kind, () => Raid.Step == 2);
        // The second step has to survive the login, or the quest couldn't go on to Completed.
        _me = Return(_me);
        Follow(task, kind, () => Raid.DimensionRaidState == EnDimensionRaidState.Completed);
        // Read between the end of the work and the reward, so that the difference is due to the
        // reward: exactly one more box.
        var (merit, boxes) = (_me.Hero.ExploitPoint, _me.Hero.GetItemCount(Ids.Item.SupplyBox));
        Follow(task, kind, () => Raid.DimensionRaidState == EnDimensionRaidState.None);
        AssertThanked(kind, "DimensionRaid", merit);
        Assert.Equal(boxes + 1, _me.Hero.GetItemCount(Ids.Item.SupplyBox));
        Assert.False(Ask(() => GoTo.Go(task)));
    }

    [Fact]
    public void The_holy_war_counts_kills_until_the_time_is_up()
    {
        const EnTodayTaskType task = EnTodayTaskType.HolyWarQuest;
        const EnQuestType kind = EnQuestType.HolyWar;
        // The limit has to last for five kills and a new login, but it must also run out within
        // the test, because the quest ends with the time and not with a number of kills.
        Game.Data.Rows.holyWarQuest.limitTime = 300;
        BeginAmongTheDrowsy(30);
        Follow(task, kind, () => War.KillCount >= 3);
        _me = Return(_me);
        // Neither the kills nor the remaining time may be lost by the login.
        Assert.True(Ask(() => War.KillCount >= 3 && War.RemainingTime > 0));
        Follow(task, kind, () => War.KillCount >= 5);
        var merit = _me.Hero.ExploitPoint;
        Follow(task, kind, () => War.HolyWarQuestState == EnHolyWarQuestState.None);
        AssertThanked(kind, "HolyWar", merit);
        Assert.False(Ask(() => GoTo.Go(task))); // only once per time window
    }

    [Fact]
    public void The_holy_war_is_offered_only_while_it_is_open()
    {
        var start = (int)Clock.GetUtcNow().TimeOfDay.TotalSeconds + 60;
        // Leaves a single opening of 20 seconds, a minute from now, so that Begin can finish while
        // the war is still closed.
        var hours = Data.holyWarQuestSchedules[0];
        (Data.holyWarQuestSchedules, hours.startTime, hours.endTime) = ([hours], start, start + 20);
        Data.holyWarQuest!.questNpcId = Ids.Npc.Wren; // an NPC without any other quests
        Begin(level: 30);
        // The tuple is evaluated from left to right, which keeps the three moments in order. The
        // mark is looked at a little over 3 seconds after each: about 17 seconds before the
        // opening, 3 after it, and 3 after the end.
        Assert.Equal((false, true, false), (IsCalled(start - 20), IsCalled(start), IsCalled(start + 20)));

        bool IsCalled(int second)
        {
            // The extra 3 seconds give the client time to show or hide the mark.
            Until(() => Ask(() => _me.Hero.CurrentDateTime.TimeOfDay.TotalSeconds > second + 3), seconds: 60);
            return Ask(() => Scenes.FindFirst<CsPanelHUD>()!.Node.Get($"Npc/{Ids.Npc.Wren}/QuestMark/RFX_npcExclamationMark2").Active);
        }
    }

    [Fact]
    public void A_true_hero_taunts_and_waits()
    {
        const EnTodayTaskType task = EnTodayTaskType.TrueHero;
        const EnQuestType kind = EnQuestType.TrueHero;
        BeginAmongTheDrowsy(30);
        Follow(task, kind, () => Dare.Interacted);
        _me = Return(_me); // after leaving, the hero has to call out again
        Assert.Equal((false, 1), Ask(() => (Dare.Interacted, Dare.TrueHeroQuestStep!.StepNo)));
        Follow(task, kind, () => Dare.TrueHeroQuestState == EnTrueHeroQuestState.Executed);
        var merit = _me.Hero.ExploitPoint;
        // This quest stays Completed after the reward, where the others go back to None, and the
        // login at the end must not change that.
        Follow(task, kind, () => Dare.TrueHeroQuestState == EnTrueHeroQuestState.Completed);
        AssertThanked(kind, "TrueHero", merit);
        Assert.False(Ask(() => GoTo.Go(task)));
        _me = Return(_me);
        Assert.Equal(EnTrueHeroQuestState.Completed, Ask(() => Dare.TrueHeroQuestState));
    }

    /// <summary>The server confirms that the work has ended when the hero is already on his way.</summary>
    [Fact]
    public void A_hero_who_walks_away_from_his_work_keeps_walking()
    {
        BeginAmongTheDrowsy(30);
        Follow(EnTodayTaskType.TrueHero, EnQuestType.TrueHero, () => Dare.IsStateinteracting);
        var place = _me.Position;
        _me.Do(() => Player.MoveByTouch(place + new Vector3(2, 0, 0), 0.3f, false));
        // The touched point is 2 units away. If the late confirmation stopped him, he would never
        // get beyond 1.5 and the wait would fail.
        Until(() => Vector3.Distance(place, _me.Position) > 1.5f);
        AssertNoErrors();
    }

    /// <summary>The server confirms the end of the first search when the second one has already begun.</summary>
    [Fact]
    public void A_hero_who_stops_searching_can_begin_again_at_once()
    {
        BeginAmongTheDrowsy();
        Follow(EnTodayTaskType.MysteryBoxQuest, EnQuestType.MysteryBox, () => Boxes.MysteryBoxPick);
        // Automatic play must be off, or it could begin the second search in place of the key
        // below.
        _me.Do(() => Boxes.StopAutoPlay(this));
        // Slows the answers down from here on, after the first search has begun, so that its end
        // is confirmed late.
        Lag = 20;
        _me.App.Input.KeyDown(Key.W);
        Steps(2);
        _me.App.Input.KeyUp(Key.W);
        Until(() => Ask(() => Player.IsStateIdle));
        _me.App.Input.KeyDown(Key.E);
        _me.App.Input.KeyUp(Key.E);
        // The second search must run to its end; the late confirmation of the first may not cancel
        // it.
        Until(() => Ask(() => Boxes.PickCount) == 1);
    }

    [Fact]
    public void A_hero_who_mounts_while_he_searches_resumes_the_search()
    {
        BeginAmongTheDrowsy();
        var stag = Game.Run(() => Game.The<Mounts>().Give(Game.People.Hero(_me.HeroId)!, Ids.Mount.Stag)!);
        // The stag was given on the server, and the client's hero gets the same one by hand before
        // it can be equipped.
        _me.Do(() => _me.Hero.AddHeroMounts([stag], false));
        _me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Follow(EnTodayTaskType.MysteryBoxQuest, EnQuestType.MysteryBox, () => Boxes.MysteryBoxPick);
        Steps(10);
        // He mounts while the search is under way. It must still lead to a pick, without being
        // started again here.
        _me.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => Ask(() => Player.IsTransformationStateMount()));
        Until(() => Ask(() => Boxes.PickCount) == 1);
    }

    [Fact]
    public void A_search_for_letters_ends_with_the_connection()
    {
        const string letters = "PanelInteraction/PopupSecretLetter";
        BeginAmongTheDrowsy();
        Follow(EnTodayTaskType.SecretLetterQuest, EnQuestType.SecretLetter, () => Scenes.FindNode(letters) != null);
        Reconnect(_me);
        // Waits for the hero to be gone first; otherwise the next wait could be satisfied by the
        // state before the connection broke.
        Until(() => !_me.Stands);
        Until(() => _me.Stands);
        Assert.False(_me.Shown(letters));
    }
}
