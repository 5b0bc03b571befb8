namespace Mrvn;

/// <summary>Base of the themes that play a kind of quest: the way to where the quest wants the hero, the talk there, the fight there.</summary>
public class CsPlayThemeQuest : CsPlayTheme
{
    /// <summary>On the way to another continent, this near a portal the hero has arrived and only waits.</summary>
    const float c_flNearExit = 2;
    const float c_flPortalRange = 1;

    protected static CsIngameData Ingame => CsIngameData.Instance;

    public override int GetType() => (int)EnAutoMode.Quest;
    public override float GetTargetRange() => 50;
    public int GetQuestType() => GetTypeSub();

    public override void Uninit()
    {
        if (m_csPlayer != null)
            m_csPlayer.IsQuestDialog = false;
        base.Uninit();
    }

    public virtual void OnEventContinentObjectInteractionStarted(long lInstanceId)
    {
        if (m_csPlayer!.State == CsHero.EnState.Interaction)
            m_csPlayer.ChangeState(CsHero.EnState.Interaction);
    }

    public int OwnNationId => m_csMyHeroInfo!.Nation?.NationId ?? 0;
    public bool IsInOwnTerritory => m_csMyHeroInfo!.InitEntranceLocationParam == OwnNationId;
    public bool IsInPlace(int nNationId, int nContinentId) => nNationId == m_csMyHeroInfo!.InitEntranceLocationParam && nContinentId == m_csMyHeroInfo.LocationId;

    /// <summary>Turns to a person next to the hero and opens its talk; other themes then leave the person alone.</summary>
    public void NpcDialog(CsNpcInfo? csNpcInfo)
    {
        if (csNpcInfo == null || !m_csPlayer!.IsTargetInDistance(csNpcInfo.Position, csNpcInfo.InteractionMaxRange))
            return;
        m_csPlayer.SelectTarget(m_csPlayer.FindNpc(csNpcInfo.Position), true);
        m_csPlayer.LookAtPosition(csNpcInfo.Position);
        m_csPlayer.IsQuestDialog = true;
        Ingame.IngameManagement?.NpcDialog(csNpcInfo.NpcId);
    }

    /// <summary>True when the hero stands where it should. Otherwise it sets out, if the player lets it.</summary>
    public bool MovePlayer(int nNationId, int nContinentId, Vector3 vtPos, float flRange, bool bTargetNpc)
    {
        var player = m_csPlayer!;
        if (player.SkillStatus.IsStatusPlayAnim)
            return false;
        if (IsInPlace(nNationId, nContinentId) && player.IsTargetInDistance(vtPos, flRange))
            return true;
        if (Ingame.PlayerAutoMode != EnPlayerAutoMode.Auto || !player.IsStateIdle)
            return false;
        if (IsInPlace(nNationId, nContinentId))
            player.MoveToPos(vtPos, flRange, bTargetNpc);
        else
            Travel(player, nContinentId);
        return false;
    }

    /// <summary>Towards another continent. A portal takes along only who walks into it; a person is talked to from some way off.</summary>
    void Travel(CsMyPlayer player, int nContinentId)
    {
        var vtExit = player.ChaseContinent(OwnNationId, nContinentId);
        var bPortal = CsGameData.Instance.GetPortalList(m_csMyHeroInfo!.LocationId).Any(portal => portal.Position.Near(vtExit));
        var flRange = bPortal ? c_flPortalRange : c_flNearExit;
        if (!vtExit.Near(default) && !player.IsTargetInDistance(vtExit, flRange))
            player.MoveToPos(vtExit, flRange, false);
    }

    /// <summary>One step of a fight around a place.</summary>
    public void BattlePlayer(Vector3 vtPos, float flRadius)
    {
        if (m_csPlayer!.IsTargetEnemy)
            m_csPlayer.PlayBattle();
        else if (!m_csPlayer.ChangeTargetAutoToEnemy())
            m_csPlayer.SelectTargetEnemy(m_csPlayer.FindBestTarget(vtPos, m_csPlayer.Node.Position, flRadius), true);
    }
}
