using ClientCommon;

namespace Mrvn;

/// <summary>The war of the nations.</summary>
public class CsNationWarManager : CsManager
{
    public static CsNationWarManager Instance => CsSingleton<CsNationWarManager>.GetInstance();

    public void Init(
        PDNationWarDeclaration[]? nationWarDeclarations, int nWeeklyNationWarDeclarationCount, bool bNationWarJoined,
        int nNationWarKillCount, int nNationWarAssistCount, int nNationWarDeadCount, int nNationWarImmediateRevivalCount,
        int nDailyNationWarFreeTransmissionCount, int nDailyNationWarPaidTransmissionCount, int nDailyNationWarCallCount,
        float flNationWarCallRemainingCoolTime, int nDailyNationWarConvergingAttackCount,
        float flNationWarConvergingAttackRemainingCoolTime, int nNationWarConvergingAttackTargetArrangeId,
        PDSimpleNationWarMonsterInstance[]? nationWarMonsterInsts) => Subscribe();

    public event Delegate<int, int, Vector3>? EventMoveToNationWarMonster;
    public void MoveToNationWarMonster(int nNationId, int nContinentId, Vector3 vtPosition) => EventMoveToNationWarMonster?.Invoke(nNationId, nContinentId, vtPosition);
    public event Delegate? EventNationTransmission;
    public void NationTransmissionReadyOK() => EventNationTransmission?.Invoke();
}
