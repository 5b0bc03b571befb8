using ClientCommon;

namespace Mrvn;

/// <summary>Elite monsters.</summary>
[Properties]
public partial class CsEliteManager : CsManager
{
    public static CsEliteManager Instance => CsSingleton<CsEliteManager>.GetInstance();

    readonly List<CsHeroEliteMonsterKill> m_listCsHeroEliteMonsterKill = [];

    public void Init(PDHeroEliteMonsterKill[]? heroEliteMonsterKills, int[]? anSpawnedEliteMonsters, int nDailyEliteDungeonPlayCount, DateTime dtDate)
    {
        Subscribe();
        m_listCsHeroEliteMonsterKill.Refill((heroEliteMonsterKills ?? []).Select(kill => new CsHeroEliteMonsterKill(kill)));
    }

    public event Delegate<int, Vector3>? EventAutoMoveToEliteMonster;
    public void AutoMoveToEliteMonster(int nContinentId, Vector3 vtPosition) => EventAutoMoveToEliteMonster?.Invoke(nContinentId, vtPosition);
}
