/*
 * Turns the sub quest chosen for automatic play into one goal, which is null while none is held.
 */
namespace Mrvn;

/// <summary>Plays a sub quest.</summary>
public class CsPlayThemeQuestSub : CsPlayThemeQuest
{
    protected override CsQuestKind Kind => CsQuestKinds.Instance.Get(EnQuestType.SubQuest);
    protected override float ExitRadius => 3;

    /// <summary>
    /// The status is matched before the type, so an Interaction quest that is Excuted leads to its
    /// completion NPC and no longer to its object.
    /// </summary>
    protected override CsQuestGoal? Goal =>
        CsSubQuestManager.Instance.AutoHeroSubQuest is not { SubQuest: var quest } held
            ? null
            : (held.EnStatus, quest.SubQuestType) switch
            {
                (EnSubQuestStatus.Excuted, _) => CsQuestGoal.To(quest.CompletionNpc),
                (_, EnSubQuestType.Interaction) => CsQuestGoal.Use(
                    quest.TargetContinentObject,
                    quest.TargetContinent,
                    quest.TargetPosition,
                    quest.TargetRadius
                ),
                _ => CsQuestGoal.Hunt(quest.TargetMonster, quest.TargetContinent, quest.TargetPosition, quest.TargetRadius),
            };
}
