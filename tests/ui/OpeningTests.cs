using ClientCommon;
using Mrvn;

namespace Tests.Views;

/// <summary>What has opened is announced one thing at a time, and then the story goes on.</summary>
public sealed class OpeningTests : HudTest
{
    readonly List<string> _told = [];
    readonly CsOpenToastManager _openings;

    public OpeningTests()
    {
        _openings = App.Do(() => CsOpenToastManager.Instance);
        Enter(level: 7, quest: 10);
        _openings.EventToastOpenSkill += skill => _told.Add($"skill {skill}");
        _openings.EventOpenContentAnimation += content => _told.Add($"page {content.ContentId}");
        _openings.EventOpenTypeTutorialAnimation += lesson => _told.Add($"{lesson}");
        Hub.EventContinueNextQuest += () => _told.Add("on");
    }

    void Enter(int level, int quest) => App.Do(() =>
    {
        Hero.Level = level;
        CsMainQuestManager.Instance.Init(new() { no = quest });
        _openings.UnInit();
        _openings.Init();
    });

    /// <summary>The server says that the quest is done.</summary>
    void Complete(int quest)
    {
        App.Do(() =>
        {
            CsMainQuestManager.Instance.Init(new() { no = quest, progressCount = Data.GetMainQuest(quest)!.TargetCount });
            CsMainQuestManager.Instance.SendMainQuestComplete();
        });
        Steps(1);
        _peer.Answer(ClientCommandName.MainQuestComplete, 0, Body.SerializeRaw(new MainQuestCompleteResponseBody { level = Hero.Level, exp = Hero.Exp, maxHp = 100, hp = 100 }));
        Steps(1);
    }

    [Fact]
    public void A_quest_opens_its_skills_and_pages_before_the_next_begins()
    {
        var skill = Data.JobSkillMasterList.First(master => master.OpenRequiredMainQuestNo > 0);
        Enter(Hero.Level, skill.OpenRequiredMainQuestNo);
        Complete(skill.OpenRequiredMainQuestNo);
        App.Do(() => Hub.OnEventReferenceTutorial(EnTutorialType.Cart));
        Steps(120);
        Assert.Equal($"skill {skill.SkillId}", _told[0]);
        Assert.Equal(["Cart", "on"], _told[^2..]);
        Assert.All(_told[1..^2], line => Assert.StartsWith("page", line));
    }

    [Fact]
    public void News_waits_until_the_player_has_closed_what_he_looks_at()
    {
        var skill = Data.JobSkillMasterList.First(master => master.OpenRequiredMainQuestNo > 0);
        Enter(Hero.Level, skill.OpenRequiredMainQuestNo);
        App.Do(() => CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment());
        Complete(skill.OpenRequiredMainQuestNo);
        Steps(20);
        Assert.Equal((true, false), (App.Do(() => EscapeKey.HasWork), Scenes.FindNode("SkillOpenToast") != null));
        App.Do(Hub.OnEventCloseAllPopup);
        Steps(3);
        Assert.Equal(1, Scenes.GetNode("SkillOpenToast").Rect.Alpha);
        App.Do(() => CsUIManager.Instance.Get<CsPanelAttainment>()!.OpenPanelAttainment());
        Steps(3);
        Assert.Equal(0, Scenes.GetNode("SkillOpenToast").Rect.Alpha);
    }

    // The level counts, not the event: what lies between is announced too, and what still waits for a quest is not.
    [Fact]
    public void Levels_that_were_jumped_over_open_their_pages_once()
    {
        Enter(level: 1, quest: 3);
        App.Do(() => { Hero.Level = 14; Hub.OnEventMyHeroLevelUp(); Hub.OnEventMyHeroLevelUp(); });
        Steps(3000);
        Assert.Contains("page 193", _told);
        Assert.DoesNotContain("page 61", _told);
        Assert.Equal(_told.Distinct(), _told);
    }

    [Fact]
    public void Another_hero_has_pages_of_its_own()
    {
        App.Do(() => { Hero.Level = 14; Hub.OnEventMyHeroLevelUp(); });
        Enter(level: 1, quest: 1);
        _told.Clear();
        App.Do(() => { Hero.Level = 2; Hub.OnEventMyHeroLevelUp(); });
        Steps(2);
        Assert.Equal("page 193", _told[0]);
    }

    // Who falls during a lesson is not taught any further, and nothing waits for it.
    [Fact]
    public void A_lesson_ends_with_the_hero()
    {
        var heard = 0;      // the hero holds back until then what it was doing by itself
        CsGameEventToIngame.Instance.EventTutorialEnd += () => heard++;
        Hero.Level = 1;
        App.Do(CsGameEventToUI.Instance.OnEventStartTutorial);
        Steps(50);
        Assert.NotNull(Scenes.FindNode("PopupTutorial"));
        App.Do(() => CsGameEventToUI.Instance.OnEventHeroDead("Moss Hulk"));
        Steps(2);
        Assert.Equal(("on", 1), (_told[^1], heard));
        Assert.False(CsGameEventToIngame.Instance.IsTutorialShowing);
    }
}
