namespace Mrvn;

public partial class CsHero
{
    public enum EnSkillType { None, Hero, Common, Rank, Transformation }

    /// <summary>Who started the skill: the player, auto-battle, the server for another hero, or an arena clone.</summary>
    public enum EnSkillStarter { UI, AutoBattle, Net, Clone }

    /// <summary>
    /// The skill in use, those that follow, and its progress: chosen, ordered, playing. The skill's button is told whether it was used or
    /// dropped.
    /// </summary>
    public class CsSkillStatus
    {
        /// <summary>
        /// Ready: the hero is still walking into range. Play: ordered, but the animation hasn't started. Anim: the animation is playing.
        /// </summary>
        public enum EnStatus { No, Ready, Play, Anim }

        /// <summary>
        /// How many skills the player can choose at once: the one in use and those that wait. With more, the hero would still be doing what
        /// the player no longer wants.
        /// </summary>
        const int c_nMaxChosen = 3;

        /// <summary>The skills that the player has chosen to follow, in this order.</summary>
        readonly List<object> m_listNext = [];

        int m_nChainSkillIndex;
        EnSkillStarter m_enSkillStarter;
        EnStatus m_enStatus;
        EnSkillType m_enSkillType;

        public CsJobSkill? JobSkill { get; set; }
        public CsJobCommonSkill? JobCommonSkill { get; set; }
        public CsRankActiveSkill? RankActiveSkill { get; set; }
        public CsMonsterSkill? TransformationMonsterSkill { get; set; }
        public CsJobSkill? NextJobSkill => Next as CsJobSkill;
        public CsJobCommonSkill? NextJobCommonSkill => Next as CsJobCommonSkill;
        public CsRankActiveSkill? NextRankActiveSkill => Next as CsRankActiveSkill;
        public CsMonsterSkill? NextTransformationMonsterSkill => Next as CsMonsterSkill;

        public int ChainSkillIndex => m_nChainSkillIndex;

        /// <summary>The next step of the chain has been ordered and is waiting for its animation.</summary>
        public bool Chained { get; set; }
        public EnSkillStarter SkillStarter => m_enSkillStarter;

        public bool IsStatusNo => m_enStatus == EnStatus.No;
        public bool IsStatusReady => m_enStatus == EnStatus.Ready;
        public bool IsStatusPlay => m_enStatus == EnStatus.Play;
        public bool IsStatusAnim => m_enStatus == EnStatus.Anim;
        public bool IsStatusPlayAnim => IsStatusPlay || IsStatusAnim;
        public bool IsSkillTypeNone => m_enSkillType == EnSkillType.None;
        public bool IsSkillTypeHero => m_enSkillType == EnSkillType.Hero;
        public bool IsSkillTypeCommon => m_enSkillType == EnSkillType.Common;
        public bool IsSkillTypeRank => m_enSkillType == EnSkillType.Rank;
        public bool IsSkillTypeTransformation => m_enSkillType == EnSkillType.Transformation;

        CsJobSkill? HeroSkill => IsSkillTypeHero ? JobSkill : null;

        public bool IsChainSkill => HeroSkill is { FormTypeEnum: EnFormType.Chain };
        public bool IsBuffSkill => HeroSkill is { FormTypeEnum: EnFormType.Buff };
        public bool IsCastingMoveTypeManual => HeroSkill is { CastingMoveTypeEnum: EnCastingMoveType.Manual };
        public bool IsStatusAnimCastingMoveTypeFixed => IsStatusAnim && HeroSkill is { CastingMoveTypeEnum: EnCastingMoveType.Fixed };
        public bool IsStatusPlayAnimWithNoMove => IsStatusPlayAnim && !IsCastingMoveTypeManual;
        public bool IsStatusAnimWithNoMove => IsStatusAnim && !IsCastingMoveTypeManual;
        public bool IsCurrentChainable =>
            IsStatusPlayAnim && IsChainSkill && !Chained && m_nChainSkillIndex + 1 < JobSkill!.JobChainSkillList.Count;

        public bool IsChainable(int nJobSkillId) => IsCurrentChainable && JobSkill!.SkillId == nJobSkillId;
        public CsJobChainSkill? GetChainSkill() => IsChainSkill ? JobSkill!.JobChainSkillList.ElementAtOrDefault(m_nChainSkillIndex) : null;
        public int GetChainSkillId() => GetChainSkill()?.ChainSkillId ?? 0;
        public int GetSkillNo() => JobSkill == null ? 1 : JobSkill.SkillId % 100;
        public int GetSkillIndex() => GetSkillNo() - 1;

        object? Next => m_listNext.FirstOrDefault();
        public bool IsNextSkill => Next is not (null or CsMonsterSkill);

        /// <summary>The hero is still walking to the enemy on whom the player wants to use a skill.</summary>
        public bool IsOnWayToUseSkill => IsStatusReady && m_enSkillStarter == EnSkillStarter.UI && HeroSkill is { SlotIndex: not 0 };

        /// <summary>The player has chosen a skill other than this one. It is queued, or the hero is walking to use it.</summary>
        public bool IsOtherSkillNext(CsJobSkill? csJobSkill) =>
            IsNextSkill ? NextJobSkill != csJobSkill
            : IsStatusReady && m_enSkillStarter == EnSkillStarter.UI && HeroSkill != csJobSkill;

        /// <summary>Only a cast reported by the server can start in the middle of a chain.</summary>
        public void Init(CsJobSkill csJobSkill, bool bPlay, EnSkillStarter enSkillStarter, int nChainSkill)
        {
            Begin(EnSkillType.Hero, csJobSkill, bPlay, enSkillStarter);
            JobSkill = csJobSkill;
            m_nChainSkillIndex =
                enSkillStarter == EnSkillStarter.Net && nChainSkill < csJobSkill.JobChainSkillList.Count ? Math.Max(nChainSkill, 0) : 0;
        }

        public void Init(CsJobCommonSkill csJobCommonSkill, bool bPlay)
        {
            Begin(EnSkillType.Common, csJobCommonSkill, bPlay, EnSkillStarter.UI);
            JobCommonSkill = csJobCommonSkill;
        }

        public void Init(CsRankActiveSkill csRankActiveSkill, bool bPlay)
        {
            Begin(EnSkillType.Rank, csRankActiveSkill, bPlay, EnSkillStarter.UI);
            RankActiveSkill = csRankActiveSkill;
        }

        public void Init(CsMonsterSkill csMonsterSkill, bool bPlay)
        {
            Begin(EnSkillType.Transformation, csMonsterSkill, bPlay, EnSkillStarter.UI);
            TransformationMonsterSkill = csMonsterSkill;
        }

        void Begin(EnSkillType enSkillType, object skill, bool bPlay, EnSkillStarter enSkillStarter)
        {
            Reset();
            m_listNext.Remove(skill);
            (m_enSkillType, m_enStatus, m_enSkillStarter) = (enSkillType, bPlay ? EnStatus.Play : EnStatus.Ready, enSkillStarter);
        }

        public void SetNextJobSkill(CsJobSkill csJobSkill) => LetFollow(csJobSkill);
        public void SetNextCommonSkill(CsJobCommonSkill csJobCommonSkill) => LetFollow(csJobCommonSkill);
        public void SetNextRankActiveSkill(CsRankActiveSkill csRankActiveSkill) => LetFollow(csRankActiveSkill);
        public void SetNextTransformationSkill(CsMonsterSkill csMonsterSkill) => LetFollow(csMonsterSkill);

        /// <summary>The normal attack gives way to any other skill, and the last one in a full row to a new one.</summary>
        void LetFollow(object skill)
        {
            if (Chained)
                Confirm(false);
            Chained = false;
            if (m_listNext.Contains(skill))
                return;
            Drop(m_listNext.FindAll(next => next is CsJobSkill { SlotIndex: 0 }));
            var nRoom = HeroSkill is { SlotIndex: 0 } ? c_nMaxChosen : c_nMaxChosen - 1;
            Drop(m_listNext[Math.Min(m_listNext.Count, nRoom - 1)..]);
            m_listNext.Add(skill);
        }

        /// <summary>Clears the queued skills without notifying anyone.</summary>
        public void ClearNextSkill() => m_listNext.Clear();

        /// <summary>Drops the queued skills and notifies whoever ordered them.</summary>
        public void ResetNextSkill() => Drop([.. m_listNext]);

        /// <summary>Leaves only the skill whose turn is next.</summary>
        public void ResetLaterSkills() => Drop([.. m_listNext.Skip(1)]);

        void Drop(List<object> skills)
        {
            m_listNext.RemoveAll(skills.Contains);
            foreach (var skill in skills)
                switch (skill)
                {
                    case CsJobSkill job: ConfirmUseSkill(false, job.SkillId); break;
                    case CsJobCommonSkill common: ConfirmUseCommonSkill(false, common.SkillId); break;
                    case CsRankActiveSkill rank: ConfirmUseRankActiveSkill(false, rank.SkillId); break;
                    case CsMonsterSkill monster: ConfirmUseTransformationSkill(false, monster.SkillId); break;
                }
        }

        public void SetStatusToPlay() => m_enStatus = IsStatusReady ? EnStatus.Play : m_enStatus;
        public void SetStatusToNo() => m_enStatus = IsStatusPlay ? EnStatus.No : m_enStatus;

        public bool ChangeStatusAnim()
        {
            m_enStatus = EnStatus.Anim;
            return true;
        }

        public void MoveNextChainSkill()
        {
            Chained = false;
            m_nChainSkillIndex++;
        }

        /// <summary>The animation of the skill, or of the chain's next step, has started.</summary>
        public void OnSkillAnimStarted()
        {
            if (m_enStatus != (Chained ? EnStatus.Anim : EnStatus.Play))
            {
                Log.Info("OnSkillAnimStarted   用于确认");
                return;
            }
            m_enStatus = EnStatus.Anim;
            if (m_enSkillStarter is EnSkillStarter.Net or EnSkillStarter.Clone)
                return;
            Confirm(true);
            if (IsSkillTypeHero && Chained)
                MoveNextChainSkill();
        }

        /// <summary>Ends the skill in use. If it never started, it is reported as dropped.</summary>
        public void Reset()
        {
            if (Chained || IsStatusReady)
                Confirm(false);
            (JobSkill, JobCommonSkill, RankActiveSkill, TransformationMonsterSkill) = (null, null, null, null);
            (m_nChainSkillIndex, m_enSkillStarter, m_enStatus, m_enSkillType, Chained) = (0, default, EnStatus.No, EnSkillType.None, false);
        }

        void Confirm(bool bReturn)
        {
            switch (m_enSkillType)
            {
                case EnSkillType.Hero when JobSkill != null: ConfirmUseSkill(bReturn, JobSkill.SkillId); break;
                case EnSkillType.Common when JobCommonSkill != null: ConfirmUseCommonSkill(bReturn, JobCommonSkill.SkillId); break;
                case EnSkillType.Rank when RankActiveSkill != null: ConfirmUseRankActiveSkill(bReturn, RankActiveSkill.SkillId); break;
                case EnSkillType.Transformation when TransformationMonsterSkill != null:
                    ConfirmUseTransformationSkill(bReturn, TransformationMonsterSkill.SkillId);
                    break;
            }
        }

        public void ConfirmUseSkill(bool bReturn, int nSkillId) => CsGameEventToUI.Instance.OnEventConfirmUseSkill(bReturn, nSkillId);
        public void ConfirmUseCommonSkill(bool bReturn, int nSkillId) =>
            CsGameEventToUI.Instance.OnEventConfirmUseCommonSkill(bReturn, nSkillId);
        public void ConfirmUseRankActiveSkill(bool bReturn, int nSkillId) =>
            CsGameEventToUI.Instance.OnEventConfirmUseRankActiveSkill(bReturn, nSkillId);
        public void ConfirmUseTransformationSkill(bool bReturn, int nSkillId) =>
            CsGameEventToUI.Instance.OnEventConfirmUseTransformationSkill(bReturn, nSkillId);
    }
}
