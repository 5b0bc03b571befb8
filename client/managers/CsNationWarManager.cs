using ClientCommon;

namespace Mrvn;

/// <summary>The war of the nations.</summary>
[Properties]
public partial class CsNationWarManager : CsManager
{
    public static CsNationWarManager Instance => CsSingleton<CsNationWarManager>.GetInstance();

    readonly List<CsNationWarDeclaration> m_listCsNationWarDeclaration = [];
    readonly HashSet<int> m_setFoughtArrangeId = [];

    /// <summary>The hero has been in the last war.</summary>
    bool m_bNationWarJoined;

    public void Init(
        PDNationWarDeclaration[]? nationWarDeclarations, int nWeeklyNationWarDeclarationCount, bool bNationWarJoined,
        int nNationWarKillCount, int nNationWarAssistCount, int nNationWarDeadCount, int nNationWarImmediateRevivalCount,
        int nDailyNationWarFreeTransmissionCount, int nDailyNationWarPaidTransmissionCount, int nDailyNationWarCallCount,
        float flNationWarCallRemainingCoolTime, int nDailyNationWarConvergingAttackCount,
        float flNationWarConvergingAttackRemainingCoolTime, int nNationWarConvergingAttackTargetArrangeId,
        PDSimpleNationWarMonsterInstance[]? nationWarMonsterInsts)
    {
        Subscribe();
        m_bNationWarJoined = bNationWarJoined;
        m_listCsNationWarDeclaration.Refill((nationWarDeclarations ?? []).Select(declaration => new CsNationWarDeclaration(declaration)));
        m_setFoughtArrangeId.Clear();
        m_setFoughtArrangeId.UnionWith((nationWarMonsterInsts ?? []).Where(monster => monster.isBattleMode).Select(monster => monster.monsterArrangeId));
    }

    /// <summary>The war in which a nation attacks or is attacked.</summary>
    public CsNationWarDeclaration? GetNationWarDeclaration(int nNationId) =>
        m_listCsNationWarDeclaration.Find(declaration => declaration.NationId == nNationId || declaration.TargetNationId == nNationId);

    public CsNationWarDeclaration? GetMyHeroNationWarDeclaration() => GetNationWarDeclaration(CsGameData.Instance.MyHeroInfo?.Nation?.NationId ?? 0);

    /// <summary>One of the war's posts is being fought for.</summary>
    public bool IsNationWarMonsterInBattle(int nArrangeId) => m_setFoughtArrangeId.Contains(nArrangeId);

    /// <summary>People of the war appear with it.</summary>
    public bool IsNationWarNpc(int nNpcId) => false;
    public void NationWarNpcDialog() { }

    /// <summary>Neither the player's nation nor its ally.</summary>
    public bool IsEnemyNation(int nNationId)
    {
        var nMyNationId = CsGameData.Instance.MyHeroInfo?.Nation?.NationId ?? 0;
        return nNationId != nMyNationId && nNationId != CsNationAllianceManager.Instance.GetNationAllianceId(nMyNationId);
    }

    public event Delegate<int, int, Vector3>? EventMoveToNationWarMonster;
    public void MoveToNationWarMonster(int nNationId, int nContinentId, Vector3 vtPosition) => EventMoveToNationWarMonster?.Invoke(nNationId, nContinentId, vtPosition);

    /// <summary>The hero stands at who takes heroes to the war. The war's own panel will ask for the journey.</summary>
    public void NationTransmissionReadyOK() { }
}
