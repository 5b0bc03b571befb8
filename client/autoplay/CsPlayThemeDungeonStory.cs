/*
 * Turns the current step of the story into a walk or a fight. The way point and path are drawn
 * when a step starts and when the theme does, while Act reads the step afresh from the manager. A
 * fight begins once the hero is at the step's target or already has an enemy.
 */
namespace Mrvn;

/// <summary>Plays an old tale: goes where each step wants the hero, and fights there.</summary>
public class CsPlayThemeDungeonStory : CsPlayThemeDungeonKind
{
    enum EnStroyDugeonType { Move = 1, Battle, Boss }

    const float c_flSearch = 50;

    protected override EnDungeonPlay Kind => EnDungeonPlay.Story;

    void OnEventStoryDungeonStepStart()
    {
        Begin();
        if (!IsThisAutoPlaying)
            return;
        SetDisplayPath();
        Act();
    }

    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        SetDisplayPath();
    }

    protected override void Act()
    {
        if (CsIngameData.Instance.PlayerAutoMode != EnPlayerAutoMode.Auto || Manager.StoryDungeonStep is not { } step)
            return;
        switch ((EnStroyDugeonType)step.Type)
        {
            case EnStroyDugeonType.Move:
                // While he is on his way he isn't idle, so the walk isn't ordered again.
                if (m_csPlayer!.IsStateIdle)
                    MovePlayer(step.TargetPosition, step.TargetRadius);
                break;
            case EnStroyDugeonType.Battle or EnStroyDugeonType.Boss:
                // In the middle of a fight nobody runs back to where it began.
                if (m_csPlayer!.IsTargetEnemy || MovePlayer(step.TargetPosition, step.TargetRadius))
                    DugeonBattle(step.TargetPosition, c_flSearch);
                break;
        }
    }

    void SetDisplayPath()
    {
        // A step type outside 1 to 3, such as 4, leaves way point and path untouched.
        if (Manager.StoryDungeonStep is not { } step || m_csPlayer!.DisplayPath == null || !Enum.IsDefined((EnStroyDugeonType)step.Type))
            return;
        m_csPlayer.SetWayPoint(step.TargetPosition, (EnStroyDugeonType)step.Type == EnStroyDugeonType.Move ? EnWayPointType.Move : EnWayPointType.Battle, step.TargetRadius);
        m_csPlayer.DisplayPath.SetPath(step.TargetPosition);
    }
}
