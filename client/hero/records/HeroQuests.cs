/*
 * Keeps the hero's state in main, sub, daily, weekly, job change, biography, blessing and guild
 * quests as records built from packets. Several records pair the packet's numbers with quest data
 * looked up in CsGameData, in Init, a setter or a field initialiser, and work out from both
 * whether a target has been reached. That data can be missing: a comparison with a null target
 * count is false, so progress alone doesn't finish such a quest. Where a time limit is read here,
 * the field holds a moment on the Time.Real clock instead of a countdown.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// EnStatus casts the stored m_nStatus to this enum, so the order is part of the data: Acception is
/// 0, Completion 1, Abandon 2 and Excuted 3.
/// </summary>
public enum EnSubQuestStatus { Acception, Completion, Abandon, Excuted }
public enum EnJobChangeQuestStaus { None = -1, Accepted, Completed, Failed }

/// <summary>The hero's main quest with its cart, if it has one.</summary>
[Packet<PDHeroMainQuest>]
public partial class CsHeroMainQuest
{
    [From("no")] CsMainQuest m_csMainQuest;
    int m_nProgressCount;
    bool m_bCompleted;
    bool m_bAccepted;
    int m_nCartContinentId;
    long m_lCartInstanceId;
    Vector3 m_vtCartPosition;
    float m_flCartRotationY;

    /// <summary>
    /// The chained constructor runs first with an empty packet, so progress starts from its
    /// defaults. The given quest is assigned afterwards and replaces whatever came from that
    /// packet.
    /// </summary>
    public CsHeroMainQuest(CsMainQuest csMainQuest) : this(new PDHeroMainQuest()) => m_csMainQuest = csMainQuest;
}

[Packet<PDHeroSubQuest>]
public partial class CsHeroSubQuest
{
    [From("questId")] readonly CsSubQuest m_csSubQuest;
    int m_nProgressCount;
    /// <summary>
    /// The raw status, which EnStatus refines: with status 0 and a target of 5, progress 4 reads as
    /// Acception and progress 5 as Excuted, while this field stays 0.
    /// </summary>
    int m_nStatus;

    public CsHeroSubQuest(int nQuestId) : this(new PDHeroSubQuest { questId = nQuestId }) { }

    /// <summary>An accepted quest whose target has been reached is ready to be completed.</summary>
    public EnSubQuestStatus EnStatus =>
        m_nStatus == (int)EnSubQuestStatus.Acception && m_nProgressCount >= m_csSubQuest?.TargetCount
            ? EnSubQuestStatus.Excuted
            : (EnSubQuestStatus)m_nStatus;
}

[Packet<PDHeroDailyQuest>]
public partial class CsHeroDailyQuest
{
    [As(null)] CsDailyQuestMission? m_csDailyQuestMission;
    bool m_bIsAccepted;
    bool m_bMissionImmediateCompleted;
    int m_nProgressCount;
    /// <summary>
    /// Holds a moment, not a duration: Completed compares it directly with Time.Real.
    /// </summary>
    [Deadline] float m_flAutoCompletionRemainingTime;

    partial void Init(PDHeroDailyQuest packet) =>
        m_csDailyQuestMission = CsGameData.Instance.DailyQuest?.GetDailyQuestMission(packet.missionId);

    /// <summary>An empty slot.</summary>
    public CsHeroDailyQuest() : this(new PDHeroDailyQuest()) => m_flAutoCompletionRemainingTime = 0;

    public CsDailyQuestMission? DailyQuestMission => m_csDailyQuestMission;
    /// <summary>
    /// One of the three conditions is enough. Without a mission the progress test is false and only
    /// the other two count. The time test is strict: for a stored moment of 100 it is false at 100
    /// and true just after.
    /// </summary>
    public bool Completed => m_bMissionImmediateCompleted
        || m_nProgressCount >= m_csDailyQuestMission?.TargetCount || m_flAutoCompletionRemainingTime < Time.Real;
}

[Packet<PDHeroWeeklyQuest>]
public partial class CsHeroWeeklyQuest
{
    int m_nRoundNo;
    Guid m_guidRoundId;
    [As(null)] int m_nRoundMissionId;
    [As(null)] CsWeeklyQuestMission? m_csWeeklyQuestMission;
    bool m_bIsRoundAccepted;
    int m_nRoundProgressCount;

    /// <summary>
    /// Goes through the property so that the mission is looked up together with its id.
    /// </summary>
    partial void Init(PDHeroWeeklyQuest packet) => RoundMissionId = packet.roundMissionId;

    public CsWeeklyQuestMission? WeeklyQuestMission => m_csWeeklyQuestMission;

    public int RoundMissionId
    {
        get => m_nRoundMissionId;
        // Writes id and mission in one step, so that they can't drift apart; Reset relies on this
        // too. The mission is null when there is no weekly quest data.
        set => (m_nRoundMissionId, m_csWeeklyQuestMission) = (value, CsGameData.Instance.WeeklyQuest?.GetWeeklyQuestMission(value));
    }

    /// <summary>Starts the next round.</summary>
    public void Reset(int nRoundNo, Guid guidRoundId, int nMissionId)
    {
        (m_nRoundNo, m_guidRoundId, RoundMissionId) = (nRoundNo, guidRoundId, nMissionId);
        (m_nRoundProgressCount, m_bIsRoundAccepted) = (0, false);
    }
}

[Packet<PDHeroJobChangeQuest>]
public partial class CsHeroJobChangeQuest
{
    Guid m_guidInstanceId;
    int m_nProgressCount;
    [Deadline] float m_flRemainingTime;
    int m_nStatus;
    long m_lMonsterInstanceId;
    Vector3 m_v3MonsterPosition;
}

[Packet<PDHeroCreatureFarmQuest>]
public partial class CsHeroCreatureFarmQuest
{
    [As(null)] int m_nMissionNo;
    [As(null)] CsCreatureFarmQuestMission? m_csCreatureFarmQuestMission;
    int m_nProgressCount;
    long m_lMonsterInstanceId;
    Vector3 m_v3MonsterPosition;
    [Deadline, As(null)] float m_flRemainingMonsterLifetime;

    /// <summary>
    /// Writes the field directly, because assigning MissionNo would set m_nProgressCount to 0 and
    /// lose the progress from the packet. Mission reads m_nMissionNo, so that must be filled before
    /// Init runs.
    /// </summary>
    partial void Init(PDHeroCreatureFarmQuest packet) => m_csCreatureFarmQuestMission = Mission;

    CsCreatureFarmQuestMission? Mission => CsGameData.Instance.CreatureFarmQuest?.GetCreatureFarmQuestMission(m_nMissionNo);

    public CsCreatureFarmQuestMission? CreatureFarmQuestMission => m_csCreatureFarmQuestMission;

    /// <summary>The next mission starts without any progress.</summary>
    public int MissionNo
    {
        get => m_nMissionNo;
        set
        {
            m_nMissionNo = value;
            // Must come after the number is stored, since Mission looks up whatever m_nMissionNo
            // holds at that moment.
            m_csCreatureFarmQuestMission = Mission;
            m_nProgressCount = 0;
        }
    }

    /// <summary>
    /// The field holds the moment when the lifetime ends. Setting 30 at Time.Real 100 stores 130,
    /// so reading at 110 gives 20. Nothing clamps the result: past the end it is negative.
    /// </summary>
    public float RemainingMonsterLifetime
    {
        get => m_flRemainingMonsterLifetime - Time.Real;
        set => m_flRemainingMonsterLifetime = Time.Real + value;
    }
}

[Properties]
public partial class CsHeroBiography(int nBiographyId)
{
    readonly int m_nBiographyId = nBiographyId;
    bool m_bCompleted;
    [As("HeroBiograhyQuest")] CsHeroBiographyQuest? m_csHeroBiograhyQuest;
    readonly CsBiography? m_csBiography = CsGameData.Instance.GetBiography(nBiographyId);

    public CsHeroBiography(PDHeroBiography biography) : this(biography.biographyId)
    {
        m_bCompleted = biography.completed;
        // The chained constructor has already run the field initialisers, so the biography has
        // been looked up. It can still be null here; the quest's constructor accepts that and then
        // has no quest data.
        m_csHeroBiograhyQuest = biography.quest == null ? null : new(m_csBiography!, biography.quest);
    }
}

[Properties]
public partial class CsHeroBiographyQuest(CsBiography? csBiography, int nQuestNo)
{
    readonly int m_nQuestNo = nQuestNo;
    int m_nProgressCount;
    bool m_bCompleted;
    readonly CsBiographyQuest? m_csBiographyQuest = csBiography?.GetBiographyQuest(nQuestNo);

    public CsHeroBiographyQuest(CsBiography? csBiography, PDHeroBiograhyQuest quest) : this(csBiography, quest.questNo) =>
        (m_nProgressCount, m_bCompleted) = (quest.progressCount, quest.completed);

    /// <summary>
    /// With a target of 10, progress 10 gives true until m_bCompleted is set. Without quest data it
    /// is false.
    /// </summary>
    public bool Excuted => !m_bCompleted && m_nProgressCount >= m_csBiographyQuest?.TargetCount;
}

/// <summary>A blessing received from another hero.</summary>
[Packet<PDHeroBlessing>]
public partial class CsHeroBlessing
{
    readonly CsBlessing m_csBlessing;
    readonly CsBlessingTargetLevel m_csBlessingTargetLevel;
}

/// <summary>Another hero who may be blessed by this one.</summary>
[Packet<PDHeroBlessingQuest>]
public partial class CsHeroBlessingQuest
{
    readonly CsBlessingTargetLevel m_csBlessingTargetLevel;
}

/// <summary>A hero who supports another one until that one has reached a certain level.</summary>
[Packet<PDHeroProspectQuest>]
public partial class CsHeroProspectQuest
{
    readonly CsJob m_csJobOwner;
    readonly CsJob m_csJobTarget;
    int m_nTargetLevel;
    readonly CsBlessingTargetLevel m_csBlessingTargetLevel;
    [Deadline, As(null)] float m_flRemainingTime;
    bool m_bIsCompleted;

    /// <summary>
    /// Converts between the seconds left and the stored end moment; a negative result means that
    /// the time is over.
    /// </summary>
    public float RemainingTime { get => m_flRemainingTime - Time.Real; set => m_flRemainingTime = Time.Real + value; }
}

[Packet<PDHeroGuildFarmQuest>] public partial class CsHeroGuildFarmQuest;

[Packet<PDHeroGuildHuntingQuest>]
public partial class CsHeroGuildHuntingQuest
{
    int m_nProgressCount;
}
