namespace Mrvn;

// Auto-battle: which skill comes next, and when the hero fights without being told to.
public partial class CsMyPlayer
{
    /// <summary>Indices into the hero's skill list in the order in which they are tried, strongest first.</summary>
    static readonly int[] s_anAutoSkillIndex = [3, 1, 2, 4, 0];

    /// <summary>The hero is in auto-battle and not led by a theme. Mounting or using a portal would end the hunt.</summary>
    public bool IsHunting => World.AutoBattleMode == EnBattleMode.Auto && !IsAutoPlaying;

    /// <summary>
    /// How the hero fights when it comes to that. Riding, steering and using things end auto-battle, but while a theme leads the hero, it
    /// continues with the next fight.
    /// </summary>
    public static EnBattleMode FightMode => Is(hero => hero.IsAutoBattleInterrupted) ? World.Fight.QuestMode : World.AutoBattleMode;

    bool IsAutoBattleInterrupted => World.AutoBattleMode == EnBattleMode.None && World.PlayerAutoMode == EnPlayerAutoMode.Auto
        && IsAutoQuestPlayTheme(m_itrAutoPlay);

    /// <summary>Takes one step in a fight. Called repeatedly.</summary>
    public void PlayBattle()
    {
        if (!IsAttackable() || ResumeAutoBattle())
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
            PlayJobSkill(BattleSelectSkill(), EnSkillStarter.AutoBattle);
        }
    }

    /// <summary>Fights monsters of one kind near a position. Ids below 0 match anything.</summary>
    public void PlayBattle(int nMonsterId, Vector3 vtPos, float flRadius, long lInstanceId) => PlayBattle(
        trTarget => CsMonster.IsMonster(nMonsterId, trTarget), vtPos, flRadius, nMonsterId, lInstanceId);

    /// <summary>Fights one particular monster.</summary>
    public void PlayBattle(long lInstanceId, Vector3 vtPos, float flRadius) => PlayBattle(
        trTarget => CsMonster.IsMonsterWithInstanceId(lInstanceId, trTarget), vtPos, flRadius, -1, lInstanceId);

    void PlayBattle(Predicate<Node?> isWanted, Vector3 vtPos, float flRadius, int nMonsterId, long lInstanceId)
    {
        ChangeTargetAutoToEnemy();
        TurnToRival();
        // Deal with whoever attacks the hero first; otherwise the hero would keep turning from one to the other.
        if (isWanted(TargetEnemy) || IsAttacker(TargetEnemy))
            PlayBattle();
        else if (!m_csSkillStatus.IsStatusAnim)
            SelectTargetEnemy(FindTarget(vtPos, Node.Position, "Monster", "Monster", flRadius, nMonsterId, lInstanceId), true);
    }

    /// <summary>A rival doesn't wait until the hunt is over, so the hero turns to him after the current blow.</summary>
    void TurnToRival()
    {
        if (!IsStateIdle || m_csSkillStatus.IsStatusPlayAnim || IsTargetEnemy && m_trTarget!.Tag != "Monster")
            return;
        var trRival = FindAttackingRival();
        if (trRival != null)
            SelectTargetEnemy(trRival, true);
    }

    public static bool IsAttacker(Node? tr) =>
        tr != null && (tr.Find<CsMonster>() is { IsAfterMyHero: true } || tr.Find<CsOtherPlayer>() is { IsAfterMyHero: true });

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

    /// <summary>Whether the theme is a quest or dungeon. During these, the hero may fight automatically.</summary>
    public static bool IsAutoQuestPlayTheme(IAutoPlay? itr) => itr is CsPlayThemeDungeon || itr?.GetType() == (int)EnAutoMode.Quest;

    void StartAutoBattleByAutoQuest()
    {
        // What the player has chosen with the switch during the last quest, he means for this one, too, and for afterwards.
        if (World.Fight is { IsForQuest: true, Mode: EnBattleMode.Manual })
            World.Fight = CsFight.None.Switch(EnBattleMode.Manual);
        else if (
            World.PlayerAutoMode == EnPlayerAutoMode.Auto
            && (World.Fight.GivesWayToQuest || World.AutoBattleMode == EnBattleMode.None)
        )
            BeginAutoBattleByAutoQuest();
    }

    void BeginAutoBattleByAutoQuest()
    {
        ResetBattleMode(); // ends a fight that the player has begun with the attack button
        Begin(CsFight.ForQuest.Switch(World.Fight.QuestMode));
    }

    bool ResumeAutoBattle()
    {
        if (!IsAutoBattleInterrupted)
            return false;
        BeginAutoBattleByAutoQuest();
        return true;
    }

    void StopAutoBattleByAutoQuest()
    {
        if (!World.Fight.IsForQuest)
            return;
        if (World.AutoBattleMode != EnBattleMode.None)
            Begin(CsFight.None);
        World.Fight = CsFight.None;
    }

    public static void Begin(CsFight csFight)
    {
        World.Fight = csFight;
        CsGameEventToIngame.Instance.OnEventAutoBattleStart(csFight.Mode);
        CsGameEventUIToUI.Instance.OnEventChangeAutoBattleMode(World.AutoBattleMode); // a hero who has just fallen won't fight
    }

    /// <summary>Called when the hero turns to something other than fighting.</summary>
    public void ResetBattleMode()
    {
        if (World.AutoBattleMode == EnBattleMode.None)
            return;
        World.Fight = World.Fight.Interrupt();
        ToUI.OnEventChangeAutoBattleMode(EnBattleMode.None);
    }

    /// <summary>The same, but a hero who hunts doesn't go up to his prey either.</summary>
    void EndHunt()
    {
        if (World.AutoBattleMode != EnBattleMode.None && m_enState == EnState.MoveForSkill)
            ChangeState(EnState.Idle);
        ResetBattleMode();
    }
}
