/*
 * Hands the guides of the step that has just started to Speak, in the order of their numbers; a
 * step without guides says nothing.
 */
namespace Mrvn;

public partial class CsPanelDungeonQuest
{
    void OnEventMainQuestDungeonStepStart()
    {
        var manager = CsMainQuestDungeonManager.Instance;
        // Numbers must run from 1 without a gap: 1, 2, 4 yields only the first two. The sequence
        // is lazy, so a change of step cuts off guides not yet read.
        if (manager.MainQuestDungeonStep is { MainQuestDungeonGuideList: { Count: > 0 } guides } step)
            Speak(
                guides
                    .OrderBy(guide => guide.No)
                    .TakeWhile((guide, i) => guide.No == i + 1 && manager.MainQuestDungeonStep == step) // the next step may have no guides
                    .Select(guide => (guide.Title, guide.Content, guide.ImageName)),
                manager.MainQuestDungeon?.GuideDisplayInterval ?? 0);
    }
}
