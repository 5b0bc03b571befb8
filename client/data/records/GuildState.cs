/*
 * Keeps the guild data that arrives in server packets: the guild with its buildings, members,
 * applications, calls, rankings and supply support quest. The Packet attribute binds each class to
 * its packet type. Values that change while the guild is in use are writable fields, while
 * identities and references to game data are readonly.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's guild as the server last described it.</summary>
[Packet<PDGuild>]
public partial class CsGuild
{
    string m_strNotice;
    int m_nBuildingPoint;
    long m_lFund;
    Guid m_guidFoodWarehouseCollectionId;
    [From("buildingInsts")] readonly List<CsGuildBuildingInstance> m_listCsGuildBuildingInstance;
    /// <summary>
    /// Each daily number is paired with the date it belongs to, so the two have to be updated
    /// together; a new number under an old date would count for the wrong day.
    /// </summary>
    [Daily] DateTime m_dtMoralPointDate;
    [Daily] int m_nMoralPoint;
    [Daily] DateTime m_dtDailyGuildSupplySupportQuestStartDate;
    [Daily] int m_nDailyGuildSupplySupportQuestStartCount;
    [Daily] DateTime m_dtDailyHuntingDonationDate;
    [Daily] int m_nDailyHuntingDonationCount;
    /// <summary>
    /// Date, content and completion count describe one objective. Replace them together, or the
    /// count of one day is read against the objective of another.
    /// </summary>
    DateTime m_dtDailyObjectiveDate;
    int m_nDailyObjectiveContentId;
    int m_nDailyObjectiveCompletionMemberCount;
    DateTime m_dtWeeklyObjectiveDate;
    int m_nWeeklyObjectiveId;
    int m_nWeeklyObjectiveCompletionMemberCount;
    int m_nApplicationCount;
    DateTime m_dtLastBlessingBuffStartDate;
    bool m_bIsBlessingBuffRunning;

    /// <summary>
    /// Null when the guild has no instance of that building.
    /// </summary>
    public CsGuildBuildingInstance? GetGuildBuildingInstance(int nBuildingId) =>
        m_listCsGuildBuildingInstance.Find(nBuildingId, building => building.BuildingId);
}

[Packet<PDGuildBuildingInstance>]
public partial class CsGuildBuildingInstance
{
    int m_nLevel;
}

[Packet<PDGuildMember>]
public partial class CsGuildMember
{
    [From("memberGrade")] readonly CsGuildMemberGrade m_csGuildMemberGrade;
    readonly CsJob m_csJob;
}

[Packet<PDGuildApplication>]
public partial class CsGuildApplication
{
    /// <summary>
    /// The applicant's job, found from the id in heroJobId and exposed as HeroJob.
    /// </summary>
    [From("heroJobId"), As("HeroJob")] readonly CsJob m_csJobIdHero;
}

[Packet<PDGuildCall>]
public partial class CsGuildCall
{
    /// <summary>The server doesn't send this: the lifetime of a call is one of the game's constants.</summary>
    readonly float m_flRemainingTime = Time.Real + CsGameConfig.Instance.GuildCallLifetime;
}

[Packet<PDGuildDailyObjectiveCompletionMember>] public partial class CsGuildDailyObjectiveCompletionMember;

[Packet<PDGuildRanking>]
public partial class CsGuildRanking
{
    readonly CsNation m_csNation;
}

[Packet<PDGuildSupplySupportQuestPlay>]
public partial class CsGuildSupplySupportQuestPlay
{
    readonly Vector3 m_v3CartPosition;

    /// <summary>
    /// Builds a play from loose values by filling a packet and passing it to the packet
    /// constructor, so that both ways of creating one set the fields alike. The position goes
    /// through Translate because the packet has a vector type of its own.
    /// </summary>
    public CsGuildSupplySupportQuestPlay(
        long lCartInstanceId,
        int nCartContinentId,
        Vector3 v3CartPosition,
        float flCartRotationY,
        float flRemainingTime
    )
        : this(new PDGuildSupplySupportQuestPlay
        {
            cartInstanceId = lCartInstanceId,
            cartContinentId = nCartContinentId,
            cartPosition = Net.CsMrvnSession.Translate(v3CartPosition),
            cartRotationY = flCartRotationY,
            remainingTime = flRemainingTime,
        })
    {
    }
}

[Packet<PDSimpleGuild>] public partial class CsSimpleGuild;
