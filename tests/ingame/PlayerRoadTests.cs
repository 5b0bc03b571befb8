/*
 * Lets a real client play against the real server rules and compares what both believe. Play
 * starts a client; its keys, taps and event singletons give the input, client.Do reaches into the
 * client's side and Game.Run into the server's. Time passes in Steps, Until and Settle, where
 * Frame is the length of a step in seconds, while Lag and Burst worsen the connection. Wild and
 * FightEndlessly prepare a hero for a fight, and the latter collects the server's answers to his
 * skills. Tests that alter the rows of Data for a fight do so before the client starts.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>The player's hero in the real places and with the server's real rules.</summary>
public sealed class PlayerRoadTests : SceneTest
{
    /// <summary>
    /// Looks the hero up anew at each call, so that nobody holds on to one who has been replaced
    /// since. It enters client.Do by itself and is therefore called from outside of it.
    /// </summary>
    static CsMyPlayer Me(SceneClient client) => client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>());

    /// <summary>
    /// Takes a hero of level 8 through the first portal of continent 1. The scene may be missing
    /// during the change, and its name alone is not enough: it must also be active before a test
    /// can go on.
    /// </summary>
    SceneClient Wild(int job)
    {
        var client = Play("Ayla", job);
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Level = 8);
        var portal = client.Do(() => CsGameData.Instance.PortalList.First(portal => portal.ContinentId == 1));
        client.Walk(portal.Position);
        Until(() => client.Do(() => CsIngameData.Instance.Scene?.Node.Name == "Area3_PalmirGorge" && CsIngameData.Instance.ActiveScene));
        return client;
    }

    [Theory]
    [InlineData(Ids.Job.Warden), InlineData(Ids.Job.Blade), InlineData(Ids.Job.Archer), InlineData(Ids.Job.Witch)]
    public void Each_job_kills_a_monster_and_gets_experience(int job)
    {
        var client = Wild(job);
        var exp = client.Hero.Exp;
        Hunt(client, () => client.Hero.Exp != exp);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    // Plays like a person: walks to monsters and presses the skill key whenever possible.
    void Hunt(SceneClient client, Func<bool> done) => Until(() =>
    {
        client.Do(() =>
        {
            var me = Me(client);
            // With a target, the skill is asked for at every poll, whether it is ready or not.
            // Without one, only an idle hero gets a new order, so a walk under way is not begun
            // again each time. If no monster is near, he just waits.
            if (me.Target != null)
                CsGameEventToIngame.Instance.OnEventUseSkill(CsGameData.Instance.MyHeroInfo!.GetHeroSkill(1)!);
            else if (me.IsStateIdle && CsGameData.Instance.ListMonsterObjectInfo.FirstOrDefault() is { } prey)
                me.MoveToPos(prey.GetTransform().Position, 6, false);
        });
        // Runs outside client.Do, because the conditions passed in enter it themselves through Me.
        return done();
    }, 120);

    /// <summary>
    /// The player presses skills in any order. A poor connection delays them, and sometimes delivers those of a whole second at once.
    /// </summary>
    [Theory]
    [InlineData(Ids.Job.Warden), InlineData(Ids.Job.Blade, 30), InlineData(Ids.Job.Archer), InlineData(Ids.Job.Witch)]
    public void The_server_accepts_every_hit_that_the_client_shows(int job, int burst = 1)
    {
        // Only ever raises the value, so a row without a burst of its own keeps the one already
        // set.
        Burst = Math.Max(Burst, burst);
        var (client, casts) = FightEndlessly(job);
        // The job is the seed, so a failing sequence of keys can be repeated.
        var luck = new Random(job);
        // The attack fills three of seven places, which gives its chain a chance to reach all the
        // steps that are asserted below.
        Key[] skills = [Key.Space, Key.Space, Key.Space, Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4];
        // Counts key presses, not frames: each is followed by one to five steps, three on average,
        // so this plays for about three minutes.
        for (var frame = 0; frame < 60 / Frame; frame++)
        {
            Lag = luck.Next(4) == 0 ? 1 + luck.Next(30) : Lag;
            var key = luck.GetItems(skills, 1)[0];
            client.App.Input.KeyDown(key);
            client.App.Input.KeyUp(key);
            Steps(1 + luck.Next(5));
        }
        // Without this check, a run in which hardly any skill was cast would pass the next
        // assertion.
        Assert.Equal([0, 1, 2, 3], casts.Select(cast => cast.chainSkillId).Distinct().Order());
        Assert.Empty(casts.Where(cast => !cast.isSucceeded).Select(cast => $"{cast.skillId}, step {cast.chainSkillId}"));
    }

    /// <summary>A hero with all skills among monsters that never die, and the skills that the server has heard of.</summary>
    (SceneClient Client, List<SEBSkillCastResultEventBody> Casts) FightEndlessly(int job)
    {
        // Has to precede Play, so that the monsters the hero meets already have this health.
        foreach (var row in Data.monsters) row.maxHp = 1_000_000_000;
        var client = Play("Ayla", job, hero => (hero.Sheet.Level, hero.Sheet.RankNo, hero.State<MainQuests.Story>().No) = (28, 3, 30));
        var herd = Wildlife.Herds.First(herd => herd.MonsterId == Ids.Monster.DewSlime).Center;
        client.Walk(new(herd.X, herd.Y, herd.Z));
        Until(() => Vector3.Distance(client.Position, new(herd.X, herd.Y, herd.Z)) < 2, seconds: 60);
        var casts = new List<SEBSkillCastResultEventBody>();
        // The list keeps growing after the return, since every later result is added as it
        // arrives. Callers clear it to wait for new ones.
        client.Do(() => CsMrvnSession.Instance.AddDelegate<SEBSkillCastResultEventBody>(ServerEventName.SkillCastResult, casts.Add));
        return (client, casts);
    }

    [Theory]
    [InlineData(Ids.Job.Warden), InlineData(Ids.Job.Blade), InlineData(Ids.Job.Archer), InlineData(Ids.Job.Witch)]
    public void A_skill_key_works_at_any_moment_of_the_attack_which_then_continues(int job)
    {
        // Without cooldowns the skill is ready in each round, and monsters that don't strike can't
        // disturb the timing.
        foreach (var row in Data.jobSkills) row.coolTime = 0;
        foreach (var row in Data.monsters) row.attackEnabled = false;
        var (client, casts) = FightEndlessly(job);
        client.App.Input.KeyDown(Key.Space);
        // Each round presses the key one step later after a blow was confirmed, from 0 to 39, and
        // so goes through the attack bit by bit. Skill 1 is the attack and skill 2 belongs to
        // Digit1.
        for (var frames = 0; frames < 40; frames++)
        {
            Until(() => casts.Exists(cast => cast.skillId == 1));
            Steps(frames);
            casts.Clear();
            AwaitBlow(client);
            // Even rounds hold the attack key throughout. Odd ones release it before the skill and
            // press it again three steps later, so both ways of playing are covered.
            var letsGo = frames % 2 == 1;
            if (letsGo) client.App.Input.KeyUp(Key.Space);
            client.App.Input.KeyDown(Key.Digit1);
            client.App.Input.KeyUp(Key.Digit1);
            Steps(letsGo ? 3 : 0);
            if (letsGo) client.App.Input.KeyDown(Key.Space);
            // Beyond the two seconds, this leaves one burst for the key to reach the server and
            // another for the answer to come back.
            Until(() => casts.Exists(cast => cast.skillId == 2), seconds: 2 + 2 * Burst * Frame);
            casts.Clear();
        }
    }

    /// <summary>No skill can be chosen in the moment between the order for a blow and its beginning.</summary>
    void AwaitBlow(SceneClient client) => Until(() => !Me(client).SkillStatus.IsStatusPlay);

    /// <summary>
    /// What becomes of the attack key around the tapped skill. Held keeps it down; the others
    /// release it before the tap. Afterwards PressedAgain presses it once more, Clicked taps the
    /// button on the panel, and Released does nothing.
    /// </summary>
    public enum Attack { Held, Released, PressedAgain, Clicked }

    /// <summary>Players tap a skill during a blow or right after another skill, and then go on striking in their own way.</summary>
    [Theory]
    [InlineData(Ids.Job.Warden), InlineData(Ids.Job.Blade), InlineData(Ids.Job.Archer), InlineData(Ids.Job.Witch)]
    public void No_skill_key_is_lost_to_the_attack_that_follows(int job)
    {
        foreach (var row in Data.jobSkills) row.coolTime = 0;
        foreach (var row in Data.jobCommonSkills) row.coolTime = 0;
        foreach (var row in Data.rankActiveSkills) row.coolTime = 0;
        // The enormous mental strength keeps the monsters from being used up by Digit6, however
        // often it hits.
        foreach (var row in Data.monsters) (row.attackEnabled, row.tamingEnabled, row.mentalStrength) = (false, true, 1_000_000_000);
        // With a maximum of 1, the wait for any lak at all in IsUsed is a wait for the full
        // amount.
        Data.gameConfig.specialSkillMaxLak = 1;
        var (client, _) = FightEndlessly(job);
        Key[] jobKeys = [Key.Space, Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4];
        var used = new HashSet<Key>();
        client.Do(() =>
        {
            // No single event covers all the keys: job skills count once the server accepts the
            // cast, Digit6 once a mental hit arrives, and Digit5 and Digit7 once the client
            // confirms their use.
            var (session, confirm) = (CsMrvnSession.Instance, CsGameEventToUI.Instance);
            session.AddDelegate<SEBSkillCastResultEventBody>(
                ServerEventName.SkillCastResult,
                cast => Use(jobKeys[cast.skillId - 1], cast.isSucceeded)
            );
            session.AddDelegate<SEBMonsterMentalHitEventBody>(ServerEventName.MonsterMentalHit, _ => Use(Key.Digit6, true));
            confirm.EventConfirmUseCommonSkill += (isUsed, skill) => Use(Key.Digit5, isUsed && skill == 1);
            confirm.EventConfirmUseRankActiveSkill += (isUsed, _) => Use(Key.Digit7, isUsed);
            CsCommandEventManager.Instance.SendRankActiveSkillSelect(1);
        });

        var frames = 0;
        // Gathers all failures instead of stopping at the first. The delay goes 5, 10, 15, 3, 8
        // and so on, and since 5 and 17 share no divisor, it takes each value from 0 to 16 before
        // one returns. The select reads the delay that the where has just assigned, so nothing
        // that buffers, such as a sort, may come between them.
        Assert.Empty(
            from skill in jobKeys[1..].Concat([Key.Digit5, Key.Digit6, Key.Digit7])
            from during in new[] { Key.Space, skill == Key.Digit1 ? Key.Digit2 : Key.Digit1, Key.Digit6 }
            where during != skill && (during != Key.Digit6 || !jobKeys.Contains(skill))
            from attack in Enum.GetValues<Attack>()
            where !IsUsed(skill, during, frames = (frames + 5) % 17, attack)
            select $"{skill}, {frames} frames after {during}, {attack}"
        );

        // Plays one case from the first blow to an idle hero, so that the next case starts afresh.
        // The skill is tapped at least the given number of frames into the one that runs before
        // it, and the result tells whether its use was confirmed in time.
        bool IsUsed(Key skill, Key during, int frames, Attack attack)
        {
            client.App.Input.KeyDown(Key.Space);
            Until(() => Running() == Key.Space && client.Do(() => client.Hero.Lak) > 0);
            if (during != Key.Space)
                Tap(during);
            Until(() => Running() == during);
            Steps(frames);
            if (attack != Attack.Held)
                client.App.Input.KeyUp(Key.Space);
            Steps(1);
            AwaitBlow(client);
            // Cleared right before the tap, or a late confirmation from an earlier case could
            // count for this one.
            used.Clear();
            Tap(skill);
            Steps(1 + frames % 3);
            if (attack == Attack.PressedAgain)
                client.App.Input.KeyDown(Key.Space);
            else if (attack == Attack.Clicked)
                client.Tap("PanelSkill/ButtonSkill0");
            // Counts the steps itself, because a lost key is a result to be listed with the others
            // and should not end the test here.
            for (var left = 3 / Frame + 2 * Burst; left > 0 && !used.Contains(skill); left--)
                Steps(1);
            client.App.Input.KeyUp(Key.Space);
            // A click starts a fight that goes on without any key, so releasing the key is not
            // enough to bring him to rest.
            client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.None));
            Until(() => Me(client).IsStateIdle);
            return used.Contains(skill);
        }

        void Use(Key key, bool isUsed)
        {
            if (isUsed) used.Add(key);
        }

        void Tap(Key key)
        {
            client.App.Input.KeyDown(key);
            client.App.Input.KeyUp(key);
        }

        // Gives the key of the skill whose animation is playing, or None between skills. Job
        // skills are numbered from 1 in the order of jobKeys, so skill 3 is Digit2; common skills
        // have to be told apart first, as JobSkill is only read for the rest.
        Key Running() => Me(client).SkillStatus is not { IsStatusAnim: true } status ? Key.None
            : status.IsSkillTypeCommon ? Key.Digit6 : jobKeys[status.JobSkill!.SkillId - 1];
    }

    /// <summary>The panel looks for cooldowns that stand still, but only while the hero does nothing else.</summary>
    [Fact]
    public void A_new_cooldown_is_not_taken_for_the_previous_one_that_stands_still()
    {
        var client = Play("Ayla");
        var skill = client.Hero.GetHeroSkill(2)!;
        // The second round starts from the same 3 seconds as the first, so the value alone can't
        // tell the panel that this is a new cooldown. One step later it must have run down by no
        // more than a tenth.
        for (var time = 0; time < 2; time++)
        {
            client.Do(() =>
            {
                CsGameEventToUI.Instance.OnEventConfirmUseSkill(true, 2);
                skill.RemainCoolTime = 3; // the hero has been busy until now
            });
            Steps(1);
            Assert.InRange(skill.RemainCoolTime, 2.9f, 3);
            skill.RemainCoolTime = 0;
            Steps((int)(3 / Frame));
        }
    }

    /// <summary>The first click begins the fight. Players who hammer the button mean one more blow each time.</summary>
    [Fact]
    public void A_hero_fights_on_although_the_player_hammers_the_attack_button()
    {
        var (client, casts) = FightEndlessly(Ids.Job.Blade);
        for (var i = 0; i < 8; i++)
        {
            client.Tap("PanelSkill/ButtonSkill0");
            Steps(8);
        }
        // From here on nobody clicks, so the next blows can only come from a fight that continues
        // by itself.
        casts.Clear();
        Until(() => casts.Count > 3, seconds: 8);
    }

    [Fact]
    public void A_click_marks_an_enemy_and_the_next_one_attacks_only_him()
    {
        foreach (var row in Data.monsters) row.attackEnabled = false;
        var (client, casts) = FightEndlessly(Ids.Job.Blade);
        // The third nearest, so that a hero who simply takes the closest monster fails the test.
        var foe = client.Do(() => CsGameData.Instance.ListMonsterObjectInfo.Select(monster => monster.GetTransform())
            .OrderBy(monster => Vector3.Distance(monster.Position, client.Position)).ElementAt(2));
        Click();
        Assert.Equal((foe, 0, EnState.Idle), (Me(client).Target, casts.Count, Me(client).State));
        Click();
        Until(() => casts.Count > 3, seconds: 8);
        Assert.Equal(foe, Me(client).Target);
        client.Do(foe.DestroyNow);
        // Other monsters are still around, so coming to rest with the battle mode off shows that
        // the order was for this one alone.
        Until(() => Me(client).IsStateIdle && client.Do(() => CsIngameData.Instance.AutoBattleMode) == EnBattleMode.None);

        void Click()
        {
            client.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(default, foe, false));
            Steps(30);
        }
    }

    [Fact]
    public void A_dead_hero_can_be_revived()
    {
        var client = Wild(Ids.Job.Warden);
        Hunt(client, () => Me(client).BattleMode);
        // Lowered only once the fight is on, so that the next hit he takes is fatal.
        Game.Run(() => Game.People.Hero(client.HeroId)!.Sheet.Hp = 1);
        Hunt(client, () => Me(client).Dead);
        // Being dead and lying in the dead state are checked separately, and the revival is asked
        // for only after the second.
        Until(() => Me(client).State == EnState.Dead);
        client.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
        Until(() => Me(client).IsStateIdle && client.Hero.Hp > 0);
        Steps(150);
        Assert.False(Me(client).Dead);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    /// <summary>The server doesn't answer a hero who has fallen, and the lak remains.</summary>
    [Fact]
    public void A_special_skill_that_began_too_late_can_be_used_after_the_revival()
    {
        var client = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = 30);
        var hero = Game.People.Hero(client.HeroId)!;
        bool IsReady() => client.Do(() => Scenes.GetNode("PanelSkill/ButtonSkill1").Get<Button>().Interactable);
        Game.Run(() => Game.The<Battle>().GainLak(hero, Data.gameConfig.specialSkillMaxLak));
        Until(IsReady);
        // Only the server knows of the fall when the button is tapped, so the client starts to
        // spend lak on a skill that gets no answer.
        Game.Run(() => hero.Sheet.Hp = 0);
        client.Tap("PanelSkill/ButtonSkill1");
        Until(() => client.Do(() => client.Hero.IsSpendingLak));
        Settle();
        // Everything under way has arrived by now, so the button is still waiting for a reply that
        // won't come. Only the restored health may release it.
        Assert.False(IsReady());
        Game.Run(() => hero.Sheet.Hp = client.Hero.MaxHp);
        Until(IsReady);
    }

    /// <summary>A hero only dies once the fatal hit is shown, and can keep moving until then.</summary>
    [Fact]
    public void A_revived_hero_is_where_the_client_showed_him()
    {
        var client = Play("Ayla");
        var (hero, start) = (Game.People.Hero(client.HeroId)!, client.Position);
        client.Walk(client.Do(() => CsGameData.Instance.GetPortal(Ids.Portal.BeaconHill)!.Position));
        Until(() => Vector3.Distance(start, client.Position) > 3);
        Game.Run(() =>
        {
            // Setting the health tells the client nothing; the hit sent by hand does. The hero is
            // walking all the while, so the two sides could disagree about the place where he
            // fell.
            hero.Sheet.Hp = 0;
            Game.Tell([hero], new SEBHeroHitEventBody { heroId = hero.Id, hitResult = new() { attacker = new PDMonsterAttacker() } });
        });
        Until(() => Me(client).State == EnState.Dead);
        client.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
        Until(() => Me(client).IsStateIdle);
        Settle(60);
        Assert.InRange(Vector3.Distance(CsMrvnSession.Translate(hero.Position), client.Position), 0, 1);
    }

    /// <summary>The server doesn't take an honest player for one whose hero leaps.</summary>
    [Theory]
    [InlineData(2, .2f)]
    [InlineData(5, 3)]
    [InlineData(4, 3, true)]
    public void A_hero_who_runs_on_while_the_line_pauses_is_soon_where_the_client_shows_him(float pause, float soon, bool isHeld = false)
    {
        const int hold = 2;
        Burst = 1; // the line only pauses once
        var client = Play("Ayla");
        var (hero, start) = (Game.People.Hero(client.HeroId)!, client.Position);
        client.Walk(client.Do(() => CsGameData.Instance.GetPortal(Ids.Portal.BeaconHill)!.Position));
        Until(() => Vector3.Distance(start, client.Position) > 10);
        // Nothing gets through until the lag is lowered again, while the client lets the hero run
        // on.
        Lag = 1000;
        // The state must outlast the test: a pause of 4 and a wait of 3 seconds make 7, so at the
        // last check he is still held.
        if (isHeld)
            Game.Run(() => Game.The<AbnormalStates>().Give(hero, hold, 1, seconds: 8)); // his client doesn't know that yet
        Steps((int)(pause / Frame));
        // Proves that the line did pause: after 2 seconds the server must be more than 8 units
        // behind, after 5 more than 20.
        Assert.True(Vector3.Distance(CsMrvnSession.Translate(hero.Position), client.Position) > 4 * pause);
        Lag = 1;
        Steps((int)(soon / Frame));
        Assert.InRange(Vector3.Distance(CsMrvnSession.Translate(hero.Position), client.Position), 0, 1.5f);
        Assert.Equal(!isHeld, Me(client).IsStateKindOfMove());
    }

    [Fact]
    public void A_refusal_is_not_explained_to_a_hero_who_is_about_to_fall()
    {
        var client = Play("Ayla");
        Assert.True(IsToldWhyNot());
        Strike();
        Assert.False(IsToldWhyNot());
        Assert.False(IsToldWhyNot(WaitForDeath));
        Assert.True(IsToldWhyNot());
        // Revived on the client only, so that a second death can be shown from its beginning.
        client.Do(() => Me(client).NetEventRevive(0));
        Strike();
        WaitForDeath();
        Assert.False(IsToldWhyNot(() => Steps(30))); // pages and conversations stay open until he lies on the ground

        // The blow is still to be shown.
        void Strike() => client.Do(() => Me(client).NetEventHeroDead(null, new() { attacker = new PDMonsterAttacker() }));
        void WaitForDeath() => Until(() => client.Do(() => CsIngameData.Instance.MyHeroDead));

        // Cheers a creature with a random id, which the server has to refuse, and returns whether
        // the client opened a message about it. Whatever is passed in happens between the request
        // and the answer.
        bool IsToldWhyNot(Action? meanwhile = null)
        {
            var near = Lag;
            // The long delay keeps the answer from arriving before the event in between is over.
            // The former value is put back below.
            if (meanwhile != null) Lag = 150;
            client.Do(() => CsCreatureManager.Instance.SendCreatureCheer(Guid.NewGuid()));
            meanwhile?.Invoke();
            Settle(Lag + 2);
            Lag = near;
            var isTold = client.Do(() => CsPanelModal.IsAsking);
            // A message left open would be taken for the answer to the next request.
            client.Do(() => CsGameEventUIToUI.Instance.OnEventCommonModalClose());
            return isTold;
        }
    }

    /// <summary>A page may cover the conversation and lead the hero away.</summary>
    [Fact]
    public void Walking_away_ends_a_conversation()
    {
        var client = Play("Ayla");
        var marn = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Marn)!.Position);
        client.Walk(marn);
        Until(() => Vector3.Distance(marn, client.Position) < 3, 60);
        client.Do(() => CsGameEventToUI.Instance.OnEventArrivalNpcByTouch(Ids.Npc.Marn));
        Until(() => client.Shown("PanelDialog/Frame"));
        client.Walk(client.Do(() => CsGameData.Instance.GetPortal(Ids.Portal.BeaconHill)!.ExitPosition));
        Until(() => !client.Shown("PanelDialog/Frame"));
        // He began within 3 units of the NPC, so the conversation survives small steps and ends at
        // a distance of about 10.
        Assert.InRange(Vector3.Distance(marn, client.Position), 8, 12);
        Assert.Empty(client.Errors);
    }
}
