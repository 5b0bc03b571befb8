using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// A copy of another player's hero in the arena, controlled by this client. It hunts the player's hero and reports its moves, casts and
/// hits under its own id, just as the player's hero does. The server decides the results.
/// </summary>
public partial class CsHeroClone : CsToldHero
{
    const float c_flVolume = 0.2f;
    const int c_nPriority = 30;

    /// <summary>Whether the fight has begun.</summary>
    bool m_bDungeonStart;
    CsSkills m_csSkills = new();
    Node? m_trTargetEnemy;

    static CsGameData Data => CsGameData.Instance;

    /// <summary>
    /// Creates an opponent like the player's hero, for duels without a named opponent. It needs its own id: with the player's id, every hit
    /// would count against it.
    /// </summary>
    public static PDHero TempMakePDHero(Vector3 vt)
    {
        var hero = CsGameData.Instance.MyHeroInfo!;
        return new()
        {
            id = Guid.NewGuid(),
            name = hero.Name,
            jobId = hero.Job is { ParentJobId: not 0 } job ? job.ParentJobId : hero.JobId,
            level = hero.Level,
            vipLevel = hero.VipLevel?.VipLevel ?? 0,
            maxHP = hero.MaxHp,
            hp = hero.MaxHp,
            rankNo = hero.RankNo,
            nationId = hero.Nation?.NationId ?? 0,
            equippedWingId = hero.EquippedWingId,
            position = CsMrvnSession.Translate(vt),
            guildName = "",
        };
    }

    public void Init(PDHero pDHero, Guid guidPlaceInstanceId)
    {
        m_csHeroBase = new(pDHero);
        foreach (var skill in Data.JobSkillList)
            if (skill.JobId == BaseJobId)
                m_csSkills.Add(skill);
        (m_guidPlaceInstanceId, m_nVipLevel, m_flRotationY) = (guidPlaceInstanceId, pDHero.vipLevel, pDHero.rotationY);
        (Node.Name, Node.Layer, Node.Tag) = (Name ?? "", App.Layer("Hero"), "Hero");
        Node.Position = m_vtPrevPos = m_vtLastSendPos = CsMrvnSession.Translate(pDHero.position);
        ChangeEulerAngles(pDHero.rotationY);
        Dress(pDHero);
        CreateShadow(false);
        NavMeshSetting();
        if (m_navMeshAgent != null)
            m_navMeshAgent.Priority = c_nPriority;
        Data.ListHeroObjectInfo.Add(this);
        m_rtfHUD = CsGameEventToUI.Instance.OnEventCreateHeroHUD(
            m_csHeroBase,
            pDHero.guildName,
            pDHero.guildMemberGrade,
            pDHero.pickedSecretLetterGrade,
            pDHero.pickedMysteryBoxGrade,
            pDHero.isDistorting,
            false,
            EnNationWarPlayerState.None,
            Data.MyHeroInfo!.GetNationInstance(pDHero.nationId)?.GetNationNoblesseInstanceByHeroId(pDHero.id)?.NoblesseId ?? 0,
            pDHero.displayTitleId);
        if (m_animator != null)
        {
            m_animator.Set(c_strAnimMove, 1f);
            m_animator.Set(c_strAnimJob, 0);
        }
        Run(SendMoveState());
    }

    void Dress(PDHero pDHero)
    {
        m_csHeroCustomData = new(pDHero);
        if (m_csEquipment == null)
            return;
        m_csEquipment.ViewEquipments();
        m_csEquipment.LowChangEquipments(m_csHeroCustomData);
        m_csEquipment.CreateWing(m_csHeroCustomData, m_trPivotHUD, false);
    }

    protected override void Started()
    {
        base.Started();
        foreach (var source in (ReadOnlySpan<SoundSource?>)[m_audioSource, m_audioSourceParent])
            if (source != null)
                source.Volume = c_flVolume;
    }

    public void StartBattle()
    {
        Node.Tag = "EnemyHero";
        m_bDungeonStart = true;
    }

    /// <summary>The time is up, or the player's hero has fallen.</summary>
    public void StopBattle()
    {
        m_bDungeonStart = false;
        ChangeState(EnState.Idle);
    }

    protected override void Destroyed()
    {
        if (m_bApplicationQuit)
            return;
        if (IsTarget)
            CsGameEventToUI.Instance.OnEventSelectHeroInfoStop();
        base.Destroyed();
        Data.ListHeroObjectInfo.Remove(this);
        (m_csHeroBase, m_csHitSkillCast, m_trTargetEnemy) = (null, null, null);
    }

    /// <summary>The skills of the clone's job and their cooldowns.</summary>
    sealed class CsSkills
    {
        /// <summary>Strongest first.</summary>
        static readonly int[] s_anAutoSkillIndex = [3, 1, 2, 0];

        readonly List<CsSkillWithCoolTime> m_list = [];

        public void Add(CsJobSkill csJobSkill) => m_list.Add(new(csJobSkill));

        public CsJobSkill? GetUsableSkill() =>
            s_anAutoSkillIndex.Select(m_list.ElementAtOrDefault).FirstOrDefault(skill => skill?.UseSkill() == true)?.JobSkill;

        sealed class CsSkillWithCoolTime(CsJobSkill csJobSkill)
        {
            float m_flTime;

            public CsJobSkill JobSkill => csJobSkill;

            /// <summary>The cooldown starts when the skill is chosen.</summary>
            public bool UseSkill()
            {
                if (Time.Now < m_flTime)
                    return false;
                m_flTime = Time.Now + csJobSkill.CoolTime;
                return true;
            }
        }
    }
}
