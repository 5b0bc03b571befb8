/*
 * Plays the job-change quest from the first trial to the oath, with a client and a server in one
 * test. PlayUntil lets the hero play automatically until Calling reports the wanted trial and
 * state; the choices in between are made by tapping dialog buttons. Rules and timings are changed
 * on the server through Game.Run, and Me is replaced after a Return, so later lines must use the
 * new Me. One test goes through all three trials without a guild, the other starts after the
 * second trial and commutes between the guild's island and the continent.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Managers;

/// <summary>Changing the hero's job: three trials, the last of which can be failed, and the oath at the end.</summary>
public sealed class JobChangeTests : QuestRoad
{
    const string Popup = "PopupJobChange/ImageBackground/";

    static CsJobChangeManager Calling => CsJobChangeManager.Instance;

    /// <summary>
    /// Ends when the hero is unhurt and the trial number, the state and the extra condition all fit
    /// at the same moment. Without a current quest, the comparison with the number is false, so the
    /// wait goes on. If no extra condition is given, null != false is true and it counts as met.
    /// </summary>
    void PlayUntil(int quest, EnJobChangeQuestStaus state, Func<bool>? also = null) =>
        Play(
            "JobChange",
            EnQuestType.JobChange,
            () => IsUnhurt() && Calling.HeroJobChangeQuest?.QuestNo == quest && Calling.JobChangeState == state && also?.Invoke() != false,
            seconds: 900
        );

    [Fact]
    public void Three_trials_lead_to_another_job()
    {
        Begin();
        // The lambda can rely on a quest being there, because PlayUntil calls it only after the
        // quest number has matched.
        PlayUntil(1, EnJobChangeQuestStaus.Accepted, () => Calling.HeroJobChangeQuest!.ProgressCount >= 5);
        // Logging in again in the middle of a trial: the next PlayUntil can succeed only if the
        // returned client carries on from what the server has kept.
        Me = Return(Me);
        PlayUntil(2, EnJobChangeQuestStaus.Accepted, () => Calling.HeroJobChangeQuest!.ProgressCount >= 1);
        Me = Return(Me);
        PlayUntil(2, EnJobChangeQuestStaus.Completed);

        // Without a guild, only one of the two difficulties is available.
        Play("JobChange", EnQuestType.JobChange, () => Scenes.FindNode("Canvas2/PanelDialog/Frame/Button0")?.ActiveInTree == true);
        Steps(10);
        // Button1 leads to a question, which is answered with Button2. That must leave the first
        // dialog open, since Button0 is tapped in it next and the trial is then accepted.
        Tap("Canvas2/PanelDialog/Frame/Button1");
        Assert.True(Ask(() => CsPanelModal.IsAsking));
        Tap("PanelModal/CommonModal/Buttons/Button2");
        Tap("Canvas2/PanelDialog/Frame/Button0");
        Until(() => Ask(() => Calling.JobChangeState == EnJobChangeQuestStaus.Accepted));

        // If the monster isn't killed in time, the trial has failed, and Ysolde offers it again.
        Game.Run(() => Game.Data.Rows.jobChangeQuests[2].limitTime = 1);
        // Trials are counted from 1 in PlayUntil but from 0 in the rows, so jobChangeQuests[2]
        // belongs to the third trial. Its limit is shortened before the hero is sent off, and the
        // state is then polled until the failure has been noticed.
        Game.Run(() => Game.The<Continents>().Send(MyHero, Ids.Continent.GilderWood, new(-28, 8.47f, 33), 0));
        Me = Return(Me);
        Until(() => Ask(() => Calling.JobChangeState == EnJobChangeQuestStaus.Failed));
        // Must come before the trial is accepted again, or the second attempt would run under the
        // limit of 1 as well.
        Game.Run(() => (Game.Data.Rows.jobChangeQuests[2].limitTime, Game.Data.Monster(JobChangeFacts.Echo)!.maxHp) = (240, 4000)); // this hero has no gear
        Play("JobChange", EnQuestType.JobChange, () => Scenes.FindNode("Canvas2/PanelDialog/Frame/Button0")?.ActiveInTree == true);
        Steps(10);
        Tap("Canvas2/PanelDialog/Frame/Button0");
        PlayUntil(3, EnJobChangeQuestStaus.Completed);
        Steps(20);
        Assert.False(IsOnBoard("JobChange"));
        Assert.Equal(1, Me.Hero.GetItemCount(JobChangeFacts.Oath));

        // Taken before the change of job, to be compared with the new job's values further down.
        var (health, skills) = (Me.Hero.MaxHp, Me.Hero.HeroSkillList.Count);
        Me.Do(() => { Mrvn.Popup.Open<CsPopupJobChange>("GUI/MainUI/PopupJobChange", Scenes.GetNode("Canvas2").Get<Component>()); });
        Steps(4);
        Tap(Popup + "ButtonJobChange");
        Views.UiTest.Picture(Me.App, "calling");
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Until(() => !Me.Shown("PopupJobChange"));
        // The oath is spent on the change: its count goes from 1 to 0.
        Assert.Equal((5, 0), (Me.Hero.JobId, Me.Hero.GetItemCount(JobChangeFacts.Oath)));
        // Polled, because the new hit points needn't have arrived when the popup closes.
        Until(() => Me.Hero.MaxHp > health);
        Me = Return(Me);
        // Counts only skills with a JobSkill, so a skill left without one after the new login
        // would make the number too small.
        Assert.Equal(skills, Ask(() => Me.Hero.HeroSkillList.Count(skill => skill.JobSkill != null)));
        Assert.Equal(Game.Run(() => Game.The<Growth>().BattlePowerOf(MyHero)), Ask(() => Me.Hero.BattlePower));
        AssertNoErrors();
    }

    [Fact]
    public void With_a_guild_the_last_trial_takes_place_on_its_island()
    {
        Begin();
        // Writes the state after the second trial straight into the server's hero, which saves
        // playing the first two. The client learns of it through the Return that follows.
        Game.Run(() =>
        {
            MyHero.Sheet.OwnDia = 1000;
            var road = MyHero.State<JobChanges.Road>();
            (road.Id, road.No, road.Status) = (Guid.NewGuid(), 2, (int)EnJobChangeQuestStaus.Completed);
            Game.Data.Monster(JobChangeFacts.FaintEcho)!.maxHp = 4000;
            Game.The<Continents>().Send(MyHero, Ids.Continent.Brookhollow, new(43, 3.4f, 43), 0);
        });
        Me = Return(Me);
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(6);
        Play("JobChange", EnQuestType.JobChange, () => Scenes.FindNode("Canvas2/PanelDialog/Frame/Button1")?.ActiveInTree == true);
        Steps(10);
        var told = new List<string>();
        // The list is never emptied, so the later checks count all messages since here: none until
        // the player asks for the way himself, then one to the end.
        Me.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        Tap("Canvas2/PanelDialog/Frame/Button1");
        Assert.Empty(told); // he is asked whether to sail, and needn't look for a path
        Tap("PanelModal/CommonModal/Buttons/Button1");
        // Being on the island isn't enough; the scene must be active too before the test goes on.
        Until(() => Ask(() => CsGuildManager.IsOnIsland && CsIngameData.Instance.ActiveScene), 60);
        Steps(20);
        Me.Do(() => CsGuildManager.Instance.SendGuildTerritoryExit());
        Until(() => Ask(() => !CsGuildManager.IsOnIsland && CsIngameData.Instance.ActiveScene), 60);
        Steps(20);
        Assert.Equal((false, 0), (Ask(() => Calling.Auto), told.Count)); // he has left the trial, and no path leads back
        Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.JobChange).Start(0));
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Until(() => Ask(() => CsGuildManager.IsOnIsland && CsIngameData.Instance.ActiveScene), 60);
        Until(() => Ask(() =>
        {
            // The condition also does the work: each poll walks along the way shown, until the
            // trial reports that it is executed.
            ShownWay.Walk();
            return Calling.IsExecuted;
        }), 120);
        Steps(20);
        Assert.Equal(EnWayPointType.None, Ask(() => Scenes.FindFirst<CsWayPointObject>()!.WayPointType)); // the beast's place is empty
        Assert.False(Me.Shown("PanelQuest/ButtonAutoCancel")); // it would stop the trial, and not what the hero does next
        Assert.Empty(told);
        Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.JobChange).Start(0));
        Steps(20);
        Assert.Single(told); // now the player has asked for the way
        Me.Do(() => CsGuildManager.Instance.SendGuildTerritoryExit());
        Until(() => Ask(() => !CsGuildManager.IsOnIsland && CsIngameData.Instance.ActiveScene), 60);
        Until(() => Ask(() => Player.IsAutoPlaying)); // back home, he is shown the way to Ysolde
        Assert.Single(told);

        // From there, the player may also send him to somebody else.
        Me.Do(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter());
        Until(() => Ask(() => CsGuildManager.IsOnIsland && CsIngameData.Instance.ActiveScene), 60);
        Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.JobChange).Start(0));
        Steps(20);
        // Interrupts the trial with a walk to an NPC off the island. The hero must leave the
        // island for it, and his automatic play must then be the plain walk and not the trial's.
        Me.Do(() => CsGameEventToIngame.Instance.OnEventNpcAutoMove(1, CsGameData.Instance.GetNpcInfo(Ids.Npc.Linnet)!));
        Until(() => Ask(() => !CsGuildManager.IsOnIsland && CsIngameData.Instance.ActiveScene), 60);
        Steps(20);
        Assert.IsType<CsPlayThemeMoveMove>(Ask(() => Player.AutoPlay));
        // After the interruption the trial can still be taken up and finished, and it yields a
        // single oath.
        PlayUntil(3, EnJobChangeQuestStaus.Completed);
        Assert.Equal((false, false, 1), Ask(() => (CsGuildManager.IsOnIsland, Calling.Auto, Me.Hero.GetItemCount(JobChangeFacts.Oath))));
        AssertNoErrors();
    }
}
