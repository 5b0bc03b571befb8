/*
 * Turns the progress of one biography, the one AutoBiographyId selects, into the place the player
 * is shown next.
 */
namespace Mrvn;

/// <summary>Shows the way to the quests of a biography.</summary>
public class CsPlayThemeQuestBiography : CsPlayThemeQuest
{
    static CsBiographyManager Manager => CsBiographyManager.Instance;

    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.Biography);
    public override bool Walks => false;

    /// <summary>
    /// The order of the cases matters. An acceptable quest wins over the held one; a held quest
    /// that is missing or completed gives null; an executed one leads to its completion NPC. Only
    /// after that does the type choose the place, and a type not listed leads back to the start
    /// NPC.
    /// </summary>
    protected override CsQuestGoal? Goal =>
        Manager.GetAcceptableQuest(Manager.AutoBiographyId) is { } next ? CsQuestGoal.To(next.StartNpc, next)
        : Manager.GetHeroBiographyQuest(Manager.AutoBiographyId) is not { Completed: false, BiographyQuest: { } quest } held ? null
        : held.Excuted ? CsQuestGoal.To(quest.CompletionNpc, quest)
        : quest.Type switch
        {
            CsBiographyManager.Move => CsQuestGoal.To(quest.TargetContinent, quest.TargetPosition, quest.TargetRadius),
            CsBiographyManager.Hunt => CsQuestGoal.Hunt(
                quest.TargetMonster,
                quest.TargetContinent,
                quest.TargetPosition,
                quest.TargetRadius
            ),
            CsBiographyManager.Interaction => CsQuestGoal.Use(
                quest.TargetContinentObject,
                quest.TargetContinent,
                quest.TargetPosition,
                quest.TargetRadius
            ),
            CsBiographyManager.Conversation => CsQuestGoal.To(quest.TargetNpc),
            _ => CsQuestGoal.To(quest.StartNpc),
        };
}
