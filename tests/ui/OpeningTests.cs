/*
 * Records announcements as short lines in the order they are raised, and compares that order after
 * quests, level changes, a change of hero or a death. Enter puts the hero at a level and quest and
 * restarts the announcements; Complete plays both sides of finishing a quest, the client's request
 * and the server's answer. The line "on" marks the moment when the main quest may continue.
 */
using ClientCommon;
using Mrvn;
using Mrvn.Net;

namespace Tests.Views;

/// <summary>New features are announced one at a time, and then the main quest continues.</summary>
public sealed class OpeningTests : HudTest
{
    readonly List<string> _told = [];
    readonly CsOpenToastManager _openings;

    /// <summary>
    /// The manager is fetched first because Enter uses it. The handlers are attached after Enter,
    /// so what it raises directly isn't recorded.
    /// </summary>
    public OpeningTests()
    {
        _openings = App.Do(() => CsOpenToastManager.Instance);
        Enter(level: 7, quest: 10);
        _openings.EventToastOpenSkill += skill => _told.Add($"skill {skill}");
        _openings.EventOpenContentAnimation += content => _told.Add($"page {content.ContentId}");
        _openings.EventOpenTypeTutorialAnimation += lesson => _told.Add($"{lesson}");
        Hub.EventContinueNextQuest += () => _told.Add("on");
    }

    /// <summary>
    /// Level and quest are set before Init, so the announcements start from them and not from the
    /// former state.
    /// </summary>
    void Enter(int level, int quest) => App.Do(() =>
    {
        Hero.Level = level;
        CsMainQuestManager.Instance.Init(new() { no = quest });
        _openings.UnInit(EnUntil.OtherHero);
        _openings.Init();
    });

    /// <summary>The server confirms that the quest is completed.</summary>
    void Complete(int quest)
    {
        App.Do(() =>
        {
            // The progress is set to the target, so the quest is ready to be completed when the
            // request is sent.
            CsMainQuestManager.Instance.Init(new() { no = quest, progressCount = Data.GetMainQuest(quest)!.TargetCount });
            CsMainQuestManager.Instance.SendMainQuestComplete();
        });
        // Gives the request a step to go out before it is answered.
        Steps(1);
        // Repeats the hero's present level and experience, so the quest brings no new level with
        // announcements of its own.
        _peer.Answer(
            ClientCommandName.MainQuestComplete,
            0,
            Body.SerializeRaw(
                new MainQuestCompleteResponseBody
                {
                    level = Hero.Level,
                    exp = Hero.Exp,
                    maxHp = 100,
                    hp = 100,
                }
            )
        );
        Steps(1);
    }

    [Fact]
    public void Completing_a_quest_announces_new_skills_and_pages_before_the_next_quest_starts()
    {
        // Completing exactly the quest that this skill requires guarantees that there is a skill
        // to announce.
        var skill = Data.JobSkillMasterList.First(master => master.OpenRequiredMainQuestNo > 0);
        Enter(Hero.Level, skill.OpenRequiredMainQuestNo);
        Complete(skill.OpenRequiredMainQuestNo);
        App.Do(() => Hub.OnEventReferenceTutorial(EnTutorialType.Cart));
        Assert.False(App.Do(() => CsConfiguration.Instance.GetTutorialKey(EnTutorialType.Cart))); // so it isn't announced again meanwhile
        Steps(120);
        // The expected order is, for instance, "skill 3", "page 12", "Cart", "on". The number of
        // pages in between is left open and may be zero.
        Assert.Equal($"skill {skill.SkillId}", _told[0]);
        Assert.Equal(["Cart", "on"], _told[^2..]);
        Assert.All(_told[1..^2], line => Assert.StartsWith("page", line));
    }

    [Fact]
    public void An_announcement_leaves_the_open_page_alone()
    {
        var skill = Data.JobSkillMasterList.First(master => master.OpenRequiredMainQuestNo > 0);
        Enter(Hero.Level, skill.OpenRequiredMainQuestNo);
        App.Do(() => CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment());
        Complete(skill.OpenRequiredMainQuestNo);
        Steps(3);
        // The panel opened earlier must still be there for the escape key to close, next to the
        // announcement.
        Assert.Equal((true, true), (App.Do(() => EscapeKey.HasWork), Scenes.FindNode("SkillOpenToast") != null));
    }

    /// <summary>
    /// In both cases the panel is open and can be closed; only with a reward to take does it count
    /// as a page.
    /// </summary>
    [Theory, InlineData(1, false), InlineData(30, true)]
    public void Quests_wait_for_the_next_goal_only_while_there_is_something_to_take(int level, bool waits)
    {
        Enter(level, quest: level);
        App.Do(() =>
        {
            Hero.RewardedAttainmentEntryNo = 0;
            CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment();
        });
        Assert.Equal((true, waits), App.Do(() => (EscapeKey.HasWork, EscapeKey.HasPage)));
    }

    // The level itself counts, not the event: skipped levels are announced too, but not features that still require a quest.
    [Fact]
    public void Skipping_levels_announces_the_pages_in_between_once()
    {
        Enter(level: 1, quest: 3);
        // The event is raised twice for a single jump from 1 to 14, so the second must add
        // nothing.
        App.Do(() => { Hero.Level = 14; Hub.OnEventMyHeroLevelUp(); Hub.OnEventMyHeroLevelUp(); });
        // Long enough for the announcements to play one after another.
        Steps(3000);
        // One page is due by level alone; the other must stay silent while its quest is missing.
        Assert.Contains("page 193", _told);
        Assert.DoesNotContain("page 61", _told);
        Assert.Equal(_told.Distinct(), _told);
    }

    [Fact]
    public void Another_hero_gets_his_own_announcements()
    {
        App.Do(() => { Hero.Level = 14; Hub.OnEventMyHeroLevelUp(); });
        Enter(level: 1, quest: 1);
        // Drops what the first hero was told, so the last assertion can only see the second hero's
        // announcements.
        _told.Clear();
        App.Do(() => { Hero.Level = 2; Hub.OnEventMyHeroLevelUp(); });
        Steps(2);
        // The same page was already due for the first hero at level 14 and must be announced
        // again.
        Assert.Equal("page 193", _told[0]);
    }

    // If the hero dies during a lesson it ends, and nothing keeps waiting for it.
    [Fact]
    public void A_lesson_ends_when_the_hero_dies()
    {
        var heard = 0; // until then, automatic play is paused
        // Counts instead of setting a flag, so that an end reported twice would fail as well.
        CsGameEventToIngame.Instance.EventTutorialEnd += () => heard++;
        Hero.Level = 1;
        App.Do(CsGameEventToUI.Instance.OnEventStartTutorial);
        // The lesson must really be on screen before the hero dies, or its end would prove
        // nothing.
        Steps(60);
        Assert.NotNull(Scenes.FindNode("PopupTutorial"));
        App.Do(() => CsGameEventToUI.Instance.OnEventHeroDead("Moss Hulk"));
        Steps(2);
        Assert.Equal(("on", 1), (_told[^1], heard));
        Assert.False(CsGameEventToIngame.Instance.IsTutorialShowing);
    }
}
