/*
 * Sets up a local hero, gives him a fight, lets something happen and checks whom he still fights.
 * The current fight is held in CsIngameData.Instance.Fight, which the tests set directly, through
 * CsMyPlayer.Begin or with the attack button, and which the game then changes.
 * What_becomes_of_a_fight runs a whole table of events through After, while the other tests each
 * play one scene. Because CsIngameData is shared by the scenes within a test, After has to put a
 * fresh hero in place before the next fight is tried. BeginFight and Skills prepare a hero in the
 * middle of a blow and a hero with a skill panel.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;

namespace Tests.Ingame;

/// <summary>What becomes of a fight: the table in client/world/README.md.</summary>
public sealed class FightTests : PlayerTest
{
    /// <summary>
    /// NextPlace has no case in After, because entering the place again at the end of that method
    /// is the event itself. The other values are acted out in its switch.
    /// </summary>
    public enum Event { Lesson, Steers, Mounts, Falls, NextPlace, QuestBegins, NobodyIsLeft }

    /// <summary>
    /// A minimal quest errand: all it does is report the Quest mode, so handing it to SetAutoPlay
    /// puts the hero on a quest without loading a real one.
    /// </summary>
    sealed class Errand : CsPlayTheme
    {
        public override int GetType() => (int)EnAutoMode.Quest;
    }

    /// <summary>
    /// The entries stand in the same order as the words in the InlineData strings below, so a new
    /// entry needs a new word in each of those strings. "attackers" is a quest's fight after the
    /// quest has ended. A_hero_who_is_called_to_a_fight_sets_out_at_once also looks up an entry by
    /// its key.
    /// </summary>
    static readonly Dictionary<string, CsFight> s_fights = new()
    {
        ["clicked enemy"] = CsFight.AgainstThisOne,
        ["attackers"] = CsFight.ForQuest.EndQuest(),
        ["attack button"] = CsFight.AgainstEverybody,
        ["switch: semi-auto"] = CsFight.None.Switch(EnBattleMode.Manual),
        ["switch: auto"] = CsFight.None.Switch(EnBattleMode.Auto),
    };

    /// <summary>
    /// Each string lists the foes left after the event, one word for each entry of s_fights. In the
    /// last row, for example, the third word says that a fight begun with the attack button still
    /// goes against everybody after a while without enemies.
    /// </summary>
    [Theory]
    [InlineData(Event.Lesson, "Nobody, Nobody, Nobody, Nobody, Nobody")]
    [InlineData(Event.Steers, "Nobody, Nobody, Nobody, Nobody, Nobody")]
    [InlineData(Event.Mounts, "Nobody, Nobody, Nobody, Nobody, Nobody")]
    [InlineData(Event.Falls, "Nobody, Nobody, Nobody, Nobody, Nobody")]
    [InlineData(Event.NextPlace, "Nobody, Nobody, Nobody, Nobody, Nobody")]
    [InlineData(Event.QuestBegins, "OfQuest, OfQuest, OfQuest, Everybody, Everybody")]
    [InlineData(Event.NobodyIsLeft, "Nobody, Nobody, Everybody, Everybody, Everybody")]
    public void What_becomes_of_a_fight(Event what, string foes)
    {
        CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Auto;
        Assert.Equal(foes, string.Join(", ", s_fights.Values.Select(fight => After(fight, what).Foes)));
    }

    /// <summary>
    /// In the table above, a fight against one enemy is over after Run(4) with nobody there. Here
    /// the time without an enemy is also 4 in all, but it is split into 2 before the new mark and 2
    /// after the second enemy is gone. The fight lasts only if marking an enemy starts the wait
    /// afresh.
    /// </summary>
    [Fact]
    public void The_hero_waits_for_the_friends_of_each_enemy_whom_the_player_marks()
    {
        new CsPlayThemeBattle().Init(Hero);
        CsIngameData.Instance.Fight = CsFight.AgainstThisOne;
        Run(2); // the first one has fallen
        var next = Monster(Ids.Monster.DewSlime, new(0, 0, 2));
        Hero.SelectTargetEnemy(next.Node, true);
        Run(2);
        next.Node.DestroyNow();
        Run(2);
        Assert.Equal(EnFoes.ThisOne, CsIngameData.Instance.Fight.Foes);
    }

    /// <summary>He would leave the herbs that he has come to pick.</summary>
    [Theory, InlineData(EnBattleMode.Auto), InlineData(EnBattleMode.Manual)]
    public void In_a_quest_the_hero_goes_for_nobody_else_unless_attacked(EnBattleMode mode)
    {
        new CsPlayThemeBattle().Init(Hero);
        CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Auto;
        Hero.SetAutoPlay(new Errand());
        CsIngameData.Instance.AutoBattleMode = mode;
        // The slime is 9 away, the distance from which a hero who is called to a fight does set
        // out in a test below. Run(2) outlasts the 1.2 during which a new monster can't be
        // attacked, so the hero has had his chance to go for it.
        Monster(Ids.Monster.DewSlime, new(0, 0, 9));
        Run(2);
        Assert.False(Hero.IsTargetEnemy);
    }

    /// <summary>He may stand in a red ring, or have let go of the key before the blow is over.</summary>
    [Theory, InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void A_short_step_or_a_click_during_a_blow_ends_what_the_hero_does_by_himself(bool isQuest, bool clicks)
    {
        BeginFight(CsFight.AgainstEverybody);
        if (isQuest)
            Hero.SetAutoPlay(new Errand());
        // With a click the stick stays released, so that the click alone has to end the fight.
        // Otherwise the stick is pushed for just .05, which is shorter than the blow.
        Stick(clicks ? null : 0);
        if (clicks)
            Hero.MoveByTouch(new(6, 0, 0), .3f, false);
        Run(.05f);
        Stick(null);
        Assert.Equal((EnFoes.Nobody, false), (CsIngameData.Instance.Fight.Foes, Hero.IsAutoPlaying));
        // Fight and automatic play must have ended already, but the blow itself is played to its
        // end. Only then does the state show what follows: the walk to the clicked point, or
        // standing idle after the short step.
        Until(() => Hero.State != CsHero.EnState.Attack, 1);
        Assert.Equal(clicks ? CsHero.EnState.MoveByTouch : CsHero.EnState.Idle, Hero.State);
    }

    /// <summary>Otherwise the player would press the button again, which ends the fight.</summary>
    [Theory, InlineData("attack button"), InlineData("switch: auto")]
    public void A_hero_who_is_called_to_a_fight_sets_out_at_once(string fight)
    {
        var skills = Skills();
        CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Auto;
        Monster(Ids.Monster.DewSlime, new(0, 0, 9));
        Run(1.2f); // a new monster can't be attacked yet
        // Without a target the hero has to find the slime by himself, and .1 later he must be on
        // his way to it.
        Hero.ResetTarget();
        if (fight == "attack button")
            skills.Get<Button>("ButtonSkill0").Click();
        else
            CsMyPlayer.Begin(s_fights[fight]);
        Run(.1f);
        Assert.Equal(CsHero.EnState.MoveForSkill, Hero.State);
    }

    /// <summary>Otherwise he runs on the spot. There are three ranges: on the spot, nearby and everywhere.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2)]
    public void Auto_fight_looks_past_monsters_that_cannot_be_reached(int range)
    {
        new CsPlayThemeBattle().Init(Hero);
        (CsIngameData.Instance.PlayerAutoMode, CsIngameData.Instance.CombatRange) = (EnPlayerAutoMode.Auto, range);
        // From z = 19 the slime at 28 is 9 away and the one at 9.5 is 9.5 away. The unreachable
        // one is therefore the nearer, and a choice by distance alone would pick it.
        Hero.Node.Get<Agent>().Warp(new(0, 0, 19));
        Monster(Ids.Monster.DewSlime, new(0, 0, 28)); // the walkable area ends before it
        var prey = Monster(Ids.Monster.DewSlime, new(0, 0, 9.5f));
        CsMyPlayer.Begin(CsFight.None.Switch(EnBattleMode.Auto));
        Until(() => Hero.TargetEnemy == prey.Node);
    }

    /// <summary>Whoever is bitten while he picks herbs, or reads a scroll, strikes back at once.</summary>
    [Theory, InlineData(CsHero.EnState.Interaction), InlineData(CsHero.EnState.ReturnScroll)]
    public void A_click_on_the_attack_button_ends_what_the_hero_is_busy_with(CsHero.EnState work)
    {
        var skills = Skills();
        var foe = Monster(Ids.Monster.DewSlime, new(0, 0, 2)).Node;
        Run(1.2f); // a new monster can't be attacked yet
        Hero.SelectTargetEnemy(foe, true);
        Hero.ChangeState(work);
        skills.Get<Button>("ButtonSkill0").Click();
        Until(() => Hero.State == CsHero.EnState.Attack, 1);
    }

    /// <summary>
    /// Returns the skill panel on a canvas of its own. The hero's battle theme and the main quest
    /// are set up before the panel is created.
    /// </summary>
    Node Skills()
    {
        new CsPlayThemeBattle().Init(Hero);
        CsMainQuestManager.Instance.Init(new() { no = 30 });
        var canvas = new Node("Canvas");
        canvas.Add<Canvas>();
        new Node("Popup", canvas);
        return Assets.Get<Template>("GUI/MainUI/PanelSkill").Create(canvas);
    }

    /// <summary>
    /// Returns while a blow is being played, so whatever the caller does next happens during that
    /// blow. The fight is set after the target, once the monster can be attacked.
    /// </summary>
    Node BeginFight(CsFight fight)
    {
        new CsPlayThemeBattle().Init(Hero);
        CsMainQuestManager.Instance.Init(new() { no = 30 });
        CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Auto;
        var foe = Monster(Ids.Monster.DewSlime, new(0, 0, 2)).Node;
        Run(1.2f); // a new monster can't be attacked yet
        Hero.SelectTargetEnemy(foe, true);
        CsIngameData.Instance.Fight = fight;
        Until(() => Hero.SkillStatus.IsStatusAnim);
        return foe;
    }

    /// <summary>
    /// ResetBattleMode clears only the active mode, while CsMyPlayer.FightMode still holds the
    /// player's choice. PlayBattle takes the mode from there again, so a reset that cleared both
    /// would lose the choice after each talk.
    /// </summary>
    [Theory, InlineData(EnBattleMode.Auto), InlineData(EnBattleMode.Manual)]
    public void In_a_quest_the_hero_fights_on_after_a_talk_as_the_player_has_chosen(EnBattleMode mode)
    {
        CsIngameData.Instance.PlayerAutoMode = EnPlayerAutoMode.Auto;
        Hero.SetAutoPlay(new Errand());
        CsIngameData.Instance.AutoBattleMode = mode;
        Hero.ResetBattleMode();
        Assert.Equal((EnBattleMode.None, mode), (CsIngameData.Instance.AutoBattleMode, CsMyPlayer.FightMode));
        Hero.PlayBattle();
        Assert.Equal(mode, CsIngameData.Instance.AutoBattleMode);
    }

    /// <summary>
    /// Returns the fight that is left after the event. It is called once for each entry of s_fights
    /// within a single test, so it ends by replacing the hero.
    /// </summary>
    CsFight After(CsFight fight, Event what)
    {
        new CsPlayThemeBattle().Init(Hero);
        CsIngameData.Instance.Fight = fight;
        var hub = CsGameEventToIngame.Instance;
        switch (what)
        {
            case Event.Lesson:
                hub.OnEventStartTutorial();
                hub.OnEventTutorialEnd();
                break;
            case Event.Steers:
                Stick(0);
                Run(.1f);
                Stick(null);
                break;
            case Event.Mounts: hub.OnEventMountGetOn(); break;
            case Event.Falls: Hero.AttackByHit(new() { damage = 900 }, Time.Now, null, false, false); break;
            case Event.QuestBegins: Hero.SetAutoPlay(new Errand()); break;
            case Event.NobodyIsLeft: Run(4); break;
        }
        // Read before the hero is destroyed and a new one enters, since entering changes the fight
        // too: the NextPlace row expects Nobody throughout.
        var left = CsIngameData.Instance.Fight;
        // Event.Falls deals 900 damage, so health and the dead flag are restored before the next
        // hero enters. Otherwise the next fight in the table would begin with a dead hero.
        Hero.Node.DestroyNow();
        (Data.MyHeroInfo!.Hp, CsIngameData.Instance.MyHeroDead) = (900, false);
        Enter();
        CsIngameData.Instance.ActiveScene = true;
        return what == Event.NextPlace ? CsIngameData.Instance.Fight : left;
    }
}
