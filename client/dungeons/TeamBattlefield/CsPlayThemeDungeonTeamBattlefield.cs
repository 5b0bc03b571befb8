/*
 * Begins automatic play for the team battle when its start event arrives.
 */
namespace Mrvn;

public class CsPlayThemeDungeonTeamBattlefield : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.TeamBattlefield;
    void OnEventTeamBattlefieldStart() => Begin();
}
