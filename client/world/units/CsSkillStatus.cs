/*
 * Tracks which skill a hero is using, how far it has got and which one is queued behind it. An
 * Init overload starts a skill as Ready or Play, SetStatusToPlay moves it on when it is ordered,
 * and OnSkillAnimStarted moves it to Anim and confirms it to the UI. Chain skills stay in Anim
 * while Chained marks a pending step, and each start of such a step advances the index. Reset ends
 * the skill but leaves the queue alone. The skill type decides which of the four skill properties
 * counts.
 */
namespace Mrvn;

public partial class CsHero
{
    public enum EnSkillType { None, Hero, Common, Rank, Transformation }

    /// <summary>Who started the skill: the player, auto-battle, the server for another hero, or an arena clone.</summary>
    public enum EnSkillStarter { UI, AutoBattle, Net, Clone }

    /// <summary>
    /// The skill in use, the one that follows, and its progress: chosen, ordered, playing. The skill's button is told whether it was used
    /// or dropped.
    /// </summary>
    public class CsSkillStatus
    {
        /// <summary>
        /// Ready: the hero is still walking into range. Play: ordered, but the animation hasn't started. Anim: the animation is playing.
        /// </summary>
        public enum EnStatus { No, Ready, Play, Anim }

        /// <summary>The skill that the player has chosen to follow.</summary>
        object? m_next;

        /// <summary>
        /// Zero-based step within JobChainSkillList; it stays 0 for skills without a chain.
        /// </summary>
        int m_nChainSkillIndex;
        /// <summary>
        /// Decides whether a start is confirmed: OnSkillAnimStarted stays silent for Net and Clone.
        /// </summary>
        EnSkillStarter m_enSkillStarter;
        EnStatus m_enStatus;
        EnSkillType m_enSkillType;

        /// <summary>
        /// Init fills the one of these four that matches m_enSkillType, and Reset empties them all.
        /// </summary>
        public CsJobSkill? JobSkill { get; set; }
        public CsJobCommonSkill? JobCommonSkill { get; set; }
        public CsRankActiveSkill? RankActiveSkill { get; set; }
        public CsMonsterSkill? TransformationMonsterSkill { get; set; }
        /// <summary>
        /// The queue has a single slot for all kinds, so at most one of these four casts gives a
        /// result.
        /// </summary>
        public CsJobSkill? NextJobSkill => m_next as CsJobSkill;
        public CsJobCommonSkill? NextJobCommonSkill => m_next as CsJobCommonSkill;
        public CsRankActiveSkill? NextRankActiveSkill => m_next as CsRankActiveSkill;
        public CsMonsterSkill? NextTransformationMonsterSkill => m_next as CsMonsterSkill;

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

        /// <summary>
        /// Null for other skill types, which makes the form and casting checks below false for
        /// them.
        /// </summary>
        CsJobSkill? HeroSkill => IsSkillTypeHero ? JobSkill : null;

        public bool IsChainSkill => HeroSkill is { FormTypeEnum: EnFormType.Chain };
        public bool IsBuffSkill => HeroSkill is { FormTypeEnum: EnFormType.Buff };
        public bool IsCastingMoveTypeManual => HeroSkill is { CastingMoveTypeEnum: EnCastingMoveType.Manual };
        public bool IsStatusAnimCastingMoveTypeFixed => IsStatusAnim && HeroSkill is { CastingMoveTypeEnum: EnCastingMoveType.Fixed };
        /// <summary>
        /// Also true for common, rank and transformation skills, because they never count as
        /// Manual.
        /// </summary>
        public bool IsStatusPlayAnimWithNoMove => IsStatusPlayAnim && !IsCastingMoveTypeManual;
        public bool IsStatusAnimWithNoMove => IsStatusAnim && !IsCastingMoveTypeManual;
        /// <summary>
        /// Allows one pending step at a time and none past the end: with three steps, index 0 and 1
        /// can go on, 2 can't. JobSkill can't be null here, since IsChainSkill has already matched
        /// it.
        /// </summary>
        public bool IsCurrentChainable =>
            IsStatusPlayAnim && IsChainSkill && !Chained && m_nChainSkillIndex + 1 < JobSkill!.JobChainSkillList.Count;

        public bool IsChainable(int nJobSkillId) => IsCurrentChainable && JobSkill!.SkillId == nJobSkillId;
        /// <summary>
        /// Null if the skill is no chain or the index is past its end; GetChainSkillId turns that
        /// into 0.
        /// </summary>
        public CsJobChainSkill? GetChainSkill() => IsChainSkill ? JobSkill!.JobChainSkillList.ElementAtOrDefault(m_nChainSkillIndex) : null;
        public int GetChainSkillId() => GetChainSkill()?.ChainSkillId ?? 0;
        /// <summary>
        /// The last two digits of the id: 203 gives number 3 and index 2. Without a job skill the
        /// number is 1 and the index 0.
        /// </summary>
        public int GetSkillNo() => JobSkill == null ? 1 : JobSkill.SkillId % 100;
        public int GetSkillIndex() => GetSkillNo() - 1;

        /// <summary>
        /// A queued transformation skill doesn't count, so IsOtherSkillNext ignores it too.
        /// </summary>
        public bool IsNextSkill => m_next is not (null or CsMonsterSkill);

        /// <summary>The player has chosen a skill other than this one. It is queued, or the hero is walking to use it.</summary>
        public bool IsOtherSkillNext(CsJobSkill? csJobSkill) =>
            IsNextSkill ? NextJobSkill != csJobSkill
            : IsStatusReady && m_enSkillStarter == EnSkillStarter.UI && HeroSkill != csJobSkill;

        /// <summary>Only a cast reported by the server can start in the middle of a chain.</summary>
        public void Init(CsJobSkill csJobSkill, bool bPlay, EnSkillStarter enSkillStarter, int nChainSkill)
        {
            // Must come before the assignment. Begin resets the previous skill, reporting it from
            // its own property if needed, and then empties all four properties.
            Begin(EnSkillType.Hero, bPlay, enSkillStarter);
            JobSkill = csJobSkill;
            // With three steps a reported 2 is kept, while 3 or -1 falls back to 0. Other starters
            // begin at 0 whatever they pass.
            m_nChainSkillIndex =
                enSkillStarter == EnSkillStarter.Net && nChainSkill < csJobSkill.JobChainSkillList.Count ? Math.Max(nChainSkill, 0) : 0;
        }

        public void Init(CsJobCommonSkill csJobCommonSkill, bool bPlay)
        {
            Begin(EnSkillType.Common, bPlay, EnSkillStarter.UI);
            JobCommonSkill = csJobCommonSkill;
        }

        public void Init(CsRankActiveSkill csRankActiveSkill, bool bPlay)
        {
            Begin(EnSkillType.Rank, bPlay, EnSkillStarter.UI);
            RankActiveSkill = csRankActiveSkill;
        }

        public void Init(CsMonsterSkill csMonsterSkill, bool bPlay)
        {
            Begin(EnSkillType.Transformation, bPlay, EnSkillStarter.UI);
            TransformationMonsterSkill = csMonsterSkill;
        }

        void Begin(EnSkillType enSkillType, bool bPlay, EnSkillStarter enSkillStarter)
        {
            // Has to run while type and status still describe the previous skill, or the wrong one
            // would be reported as dropped.
            Reset();
            // Emptied without a report. If the skill now starting came from the queue,
            // ResetNextSkill would tell its button that it was dropped.
            ClearNextSkill();
            (m_enSkillType, m_enStatus, m_enSkillStarter) = (enSkillType, bPlay ? EnStatus.Play : EnStatus.Ready, enSkillStarter);
        }

        public void SetNextJobSkill(CsJobSkill csJobSkill) => LetFollow(csJobSkill);
        public void SetNextCommonSkill(CsJobCommonSkill csJobCommonSkill) => LetFollow(csJobCommonSkill);
        public void SetNextRankActiveSkill(CsRankActiveSkill csRankActiveSkill) => LetFollow(csRankActiveSkill);
        public void SetNextTransformationSkill(CsMonsterSkill csMonsterSkill) => LetFollow(csMonsterSkill);

        void LetFollow(object skill)
        {
            // A new choice replaces a pending chain step, so that step is reported as dropped
            // first. The step already playing goes on.
            if (Chained)
                Confirm(false);
            // Keeps Reset from reporting the same step a second time.
            Chained = false;
            // Reports the skill queued before, even if the same one is being queued again.
            ResetNextSkill();
            m_next = skill;
        }

        /// <summary>Clears the queued skill without notifying anyone.</summary>
        public void ClearNextSkill() => m_next = null;

        /// <summary>Drops the queued skill and notifies whoever ordered it.</summary>
        public void ResetNextSkill()
        {
            // The slot is emptied before anyone is notified, so a listener that queues a new skill
            // in response doesn't have it wiped afterwards.
            var next = m_next;
            m_next = null;
            switch (next)
            {
                case CsJobSkill job: ConfirmUseSkill(false, job.SkillId); break;
                case CsJobCommonSkill common: ConfirmUseCommonSkill(false, common.SkillId); break;
                case CsRankActiveSkill rank: ConfirmUseRankActiveSkill(false, rank.SkillId); break;
                case CsMonsterSkill monster: ConfirmUseTransformationSkill(false, monster.SkillId); break;
            }
        }

        /// <summary>
        /// Moves on from Ready alone; in any other status the call changes nothing.
        /// </summary>
        public void SetStatusToPlay() => m_enStatus = IsStatusReady ? EnStatus.Play : m_enStatus;
        /// <summary>
        /// Withdraws an order whose animation hasn't started. A playing skill is left as it is, and
        /// unlike Reset this keeps the skill and its type and reports nothing.
        /// </summary>
        public void SetStatusToNo() => m_enStatus = IsStatusPlay ? EnStatus.No : m_enStatus;

        /// <summary>
        /// Sets Anim from whatever status there was and confirms nothing, unlike
        /// OnSkillAnimStarted. The result is true in all cases.
        /// </summary>
        public bool ChangeStatusAnim()
        {
            m_enStatus = EnStatus.Anim;
            return true;
        }

        /// <summary>
        /// The index isn't checked against the chain's length. IsCurrentChainable tells beforehand
        /// whether another step exists.
        /// </summary>
        public void MoveNextChainSkill()
        {
            Chained = false;
            m_nChainSkillIndex++;
        }

        /// <summary>The animation of the skill, or of the chain's next step, has started.</summary>
        public void OnSkillAnimStarted()
        {
            // A first step is expected from Play, a chained one from Anim, as its predecessor is
            // still playing. For example, Play becomes Anim on the first call; a second call is
            // ignored unless Chained is set, and then the index goes from 0 to 1.
            if (m_enStatus != (Chained ? EnStatus.Anim : EnStatus.Play))
            {
                Log.Info("OnSkillAnimStarted   用于确认");
                return;
            }
            m_enStatus = EnStatus.Anim;
            // Skills of other heroes and clones have no button to answer, so they stop here,
            // before the chain index would advance.
            if (m_enSkillStarter is EnSkillStarter.Net or EnSkillStarter.Clone)
                return;
            // Runs for each step of a chain, with the same skill id every time.
            Confirm(true);
            if (IsSkillTypeHero && Chained)
                MoveNextChainSkill();
        }

        /// <summary>Ends the skill in use. If it never started, it is reported as dropped.</summary>
        public void Reset()
        {
            // Has to precede the clearing below, which removes the id to report. A skill in Play
            // is not reported here, although its animation hasn't begun.
            if (Chained || IsStatusReady)
                Confirm(false);
            (JobSkill, JobCommonSkill, RankActiveSkill, TransformationMonsterSkill) = (null, null, null, null);
            (m_nChainSkillIndex, m_enSkillStarter, m_enStatus, m_enSkillType, Chained) = (0, default, EnStatus.No, EnSkillType.None, false);
        }

        /// <summary>
        /// True means used, false dropped. If the type is None or its property is empty, nothing is
        /// sent.
        /// </summary>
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
