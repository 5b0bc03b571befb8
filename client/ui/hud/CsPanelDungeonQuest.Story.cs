namespace Mrvn;

// The dungeons of the main quest and the old tales: each step may have several things to say.
public partial class CsPanelDungeonQuest
{
    void OnEventMainQuestDungeonStepStart()
    {
        var manager = CsMainQuestDungeonManager.Instance;
        if (manager.MainQuestDungeonStep is { MainQuestDungeonGuideList: { Count: > 0 } guides })
            Speak(guides.OrderBy(guide => guide.No).TakeWhile((guide, i) => guide.No == i + 1).Select(guide => (guide.Title, guide.Content, guide.ImageName)),
                manager.MainQuestDungeon?.GuideDisplayInterval ?? 0);
    }

    void OnEventStoryDungeonStepStart()
    {
        if (Dungeons.StoryDungeonStep is { StoryDungeonGuideList: { Count: > 0 } guides })
            Speak(guides.OrderBy(guide => guide.No).TakeWhile((guide, i) => guide.No == i + 1).Select(guide => (guide.Title, guide.Content, guide.ImageName)),
                Dungeons.StoryDungeon?.GuideDisplayInterval ?? 0);
    }
}
