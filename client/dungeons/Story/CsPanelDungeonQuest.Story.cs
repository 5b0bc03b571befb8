namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    void OnEventStoryDungeonStepStart()
    {
        if (Dungeons.StoryDungeonStep is { StoryDungeonGuideList: { Count: > 0 } guides })
            Speak(
                guides
                    .OrderBy(guide => guide.No)
                    .TakeWhile((guide, i) => guide.No == i + 1)
                    .Select(guide => (guide.Title, guide.Content, guide.ImageName)),
                Dungeons.StoryDungeon?.GuideDisplayInterval ?? 0);
    }
}
