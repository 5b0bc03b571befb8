/*
 * A move unit whose two methods do nothing, so Attack stays false and both monster properties stay
 * null.
 */
namespace Mrvn;

public class CsTransformationMonster : CsMoveUnit
{
    public CsMonsterInfo? MonsterInfo { get; private set; }
    public void ChangeState(int nState) { }
    public bool Attack { get; private set; }
    public CsMonsterSkill? DefaultMonsterSkill { get; private set; }
    public void TransformationMonsterSkillCast(CsMonsterSkill csMonsterSkill) { }
}
