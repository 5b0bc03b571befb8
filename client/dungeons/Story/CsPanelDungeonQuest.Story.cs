/*
 * Reads out a story step's guides in order of their numbers when the step starts.
 */
namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    void OnEventStoryDungeonStepStart()
    {
        // Only an unbroken run from 1 is spoken: guides 1, 2 and 4 give 1 and 2. A step without
        // guides says nothing.
        if (Dungeons.StoryDungeonStep is { StoryDungeonGuideList: { Count: > 0 } guides } step)
            Speak(
                guides
                    .OrderBy(guide => guide.No)
                    .TakeWhile((guide, i) => guide.No == i + 1 && Dungeons.StoryDungeonStep == step) // the next step may have no guides
                    .Select(guide => (guide.Title, guide.Content, guide.ImageName)),
                Dungeons.StoryDungeon?.GuideDisplayInterval ?? 0);
    }
}
