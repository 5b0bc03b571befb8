namespace Mrvn;

// Fighting by itself: which skill comes next, and when the hero fights without being told.
public partial class CsMyPlayer
{
    /// <summary>Places in the hero's list of skills in the order in which they are tried: the strong ones first.</summary>
    static readonly int[] s_anAutoSkillIndex = [3, 1, 2, 4, 0];

    /// <summary>A theme has switched the battle on and will switch it off.</summary>
    bool m_bAutoBattleByAutoQuest;

    /// <summary>It fights by itself, and nothing else leads it. Getting on a mount or through a gate would end the hunt.</summary>
    public bool IsHunting => World.AutoBattleMode == EnBattleMode.Auto && !IsAutoPlaying;

    /// <summary>One step of a fight; called again and again.</summary>
    public void PlayBattle()
    {
        if (!IsAttackable())
            return;
        if (IsTransformationStateMonster())
        {
            if (m_csSkillStatus.IsStatusNo && m_enState != EnState.MoveForSkill && m_csTransformationMonster != null)
                PlayTransformationMonsterSkill(m_csTransformationMonster.DefaultMonsterSkill);
        }
        else if (m_csSkillStatus.IsNextSkill)
            return;
        else if (m_csSkillStatus.IsChainSkill)
        {
            if (m_csSkillStatus.IsStatusAnim && !m_csSkillStatus.Chained)
                ChainSkillAbility(BattleSelectSkill());
        }
        else if (IsStateIdle && !m_csSkillStatus.IsStatusPlayAnim && CheckEnemyHeroAttackAble())
        {
            m_csSkillStatus.ResetNextSkill();
            if (World.AutoBattleMode == EnBattleMode.Manual || !StepBack())
                PlayJobSkill(BattleSelectSkill(), EnSkillStarter.AutoBattle);
        }
    }

    /// <summary>Fights a kind of monster near a place. Ids below 0 fit everything.</summary>
    public void PlayBattle(int nMonsterId, Vector3 vtPos, float flRadius, long lInstanceId) => PlayBattle(
        trTarget => CsMonster.IsMonster(nMonsterId, trTarget), vtPos, flRadius, nMonsterId, lInstanceId);

    /// <summary>Fights one certain monster.</summary>
    public void PlayBattle(long lInstanceId, Vector3 vtPos, float flRadius) => PlayBattle(
        trTarget => CsMonster.IsMonsterWithInstanceId(lInstanceId, trTarget), vtPos, flRadius, -1, lInstanceId);

    void PlayBattle(Predicate<Node?> isWanted, Vector3 vtPos, float flRadius, int nMonsterId, long lInstanceId)
    {
        ChangeTargetAutoToEnemy();
        // Who attacks the hero goes first: else it would turn to and fro between both.
        if (isWanted(TargetEnemy) || IsAttacker(TargetEnemy))
            PlayBattle();
        else if (!m_csSkillStatus.IsStatusAnim)
            SelectTargetEnemy(FindTarget(vtPos, Node.Position, "Monster", "Monster", flRadius, nMonsterId, lInstanceId), true);
    }

    public static bool IsAttacker(Node? tr) => tr != null && tr.Find<CsMonster>() is { IsAfterMyHero: true };

    CsJobSkill? BattleSelectSkill()
    {
        if (World.AutoBattleMode == EnBattleMode.Manual)
            return m_csMyHeroInfo!.GetHeroSkill(1) is { } first && IsOpened(first) ? first.JobSkill : null;
        if (World.AutoBattleMode == EnBattleMode.None && World.PlayerAutoMode != EnPlayerAutoMode.Auto)
            return null;
        return s_anAutoSkillIndex.Select(m_csMyHeroInfo!.HeroSkillList.ElementAtOrDefault)
            .FirstOrDefault(skill => skill is { JobSkill: { } job } && IsSkillUsable(skill) && IsWanted(job) && IsOpened(skill))?.JobSkill;
    }

    bool IsWanted(CsJobSkill csJobSkill) => csJobSkill.SkillId switch
    {
        1 => true,
        2 => World.AutoSkill2,
        3 => World.AutoSkill3,
        4 => World.AutoSkill4,
        5 => World.AutoSkill5 && m_csMyHeroInfo!.Lak == Config.SpecialSkillMaxLak,
        _ => false,
    };

    static bool IsOpened(CsHeroSkill csHeroSkill) =>
        CsMainQuestManager.Instance.MainQuest is { } quest && csHeroSkill.JobSkillMaster?.OpenRequiredMainQuestNo < quest.MainQuestNo;

    public bool IsSkillUsable(CsHeroSkill csHeroSkill) =>
        csHeroSkill.RemainCoolTime == 0 && (CsMainQuestManager.Instance.MainQuest == null || IsOpened(csHeroSkill));

    // Switching it on and off

    public void SetAutoBattlePlay(IAutoPlay? itr)
    {
        Log.Info($"SetAutoBattlePlay    itr = {itr}");
        m_itrAutoBattlePlay = itr ?? m_csPlayThemeNone;
        itr?.Start();
    }

    /// <summary>Quests and dungeons are fought through by a hero that may fight by itself.</summary>
    public static bool IsAutoQuestPlayTheme(IAutoPlay? itr) => itr is CsPlayThemeDungeon || itr?.GetType() == (int)EnAutoMode.Quest;

    void StartAutoBattleByAutoQuest()
    {
        if (World.AutoBattleMode == EnBattleMode.Manual)
            m_bAutoBattleByAutoQuest = false;       // the player has chosen this meanwhile
        // From one quest to the next the battle goes on, and still isn't the player's.
        if (World.PlayerAutoMode != EnPlayerAutoMode.Auto || World.AutoBattleMode != EnBattleMode.None)
            return;
        m_bAutoBattleByAutoQuest = true;
        ChangeBattle(EnBattleMode.Auto);
    }

    void StopAutoBattleByAutoQuest()
    {
        if (!m_bAutoBattleByAutoQuest)
            return;
        m_bAutoBattleByAutoQuest = false;
        if (World.AutoBattleMode != EnBattleMode.None)
            ChangeBattle(EnBattleMode.None);
    }

    static void ChangeBattle(EnBattleMode enBattleMode)
    {
        World.AutoBattleMode = enBattleMode;
        CsGameEventToIngame.Instance.OnEventAutoBattleStart(enBattleMode);
        CsGameEventUIToUI.Instance.OnEventChangeAutoBattleMode(enBattleMode);
    }

    /// <summary>The hero turns to something that is no fight.</summary>
    public void ResetBattleMode()
    {
        if (World.AutoBattleMode == EnBattleMode.None)
            return;
        World.AutoBattleMode = EnBattleMode.None;
        ToUI.OnEventChangeAutoBattleMode(EnBattleMode.None);
    }
}
