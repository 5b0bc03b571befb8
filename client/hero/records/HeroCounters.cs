/*
 * Keeps the hero's counts, mission and task progress, weekend choices, received presents, guild
 * requests and best records as small records, nearly all made from server packets. Constructors
 * with plain arguments fill a packet and go through the packet constructor, so a record made by
 * the client is set up like one from the server. Dates that the caller supplies are stored after
 * that. Results that depend on a changing number, such as the mission step or the kill bonus, are
 * looked up at each call and need no refresh.
 */
using ClientCommon;

namespace Mrvn;

[Packet<PDHeroDiaShopProductBuyCount>]
public partial class CsHeroDiaShopProductBuyCount
{
    /// <summary>
    /// Not readonly, unlike an id: the count can change while the record stays in use.
    /// </summary>
    int m_nBuyCount;

    public CsHeroDiaShopProductBuyCount(int nProductId, int nBuyCount)
        : this(new PDHeroDiaShopProductBuyCount { productId = nProductId, buyCount = nBuyCount }) { }
}

[Packet<PDHeroNpcShopProduct>]
public partial class CsHeroNpcShopProduct
{
    int m_nBuyCount;

    public CsHeroNpcShopProduct(int nProductId, int nBuyCount)
        : this(new PDHeroNpcShopProduct { productId = nProductId, buyCount = nBuyCount }) { }
}

[Packet<PDHeroRetrieval>]
public partial class CsHeroRetrieval
{
    int m_nCount;

    public CsHeroRetrieval(int nRetrievalId, int nCount) : this(new PDHeroRetrieval { retrievalId = nRetrievalId, count = nCount }) { }
}

[Packet<PDHeroRetrievalProgressCount>]
public partial class CsHeroRetrievalProgressCount
{
    /// <summary>
    /// The string has to match the packet member's own spelling, which differs from that of the
    /// field.
    /// </summary>
    [From("prorgressCount")] int m_nProgressCount;

    /// <summary>
    /// No count is passed, so the record starts at the packet's default of 0.
    /// </summary>
    public CsHeroRetrievalProgressCount(DateTime dtDate, int nRetrievalId)
        : this(new PDHeroRetrievalProgressCount { date = dtDate, retrievalId = nRetrievalId }) { }
}

[Packet<PDHeroTaskConsignment>]
public partial class CsHeroTaskConsignment
{
    [Deadline] readonly float m_flRemainingTime;
}

[Packet<PDHeroTaskConsignmentStartCount>]
public partial class CsHeroTaskConsignmentStartCount
{
    int m_nStartCount;
}

[Packet<PDHeroOpen7DayEventProgressCount>]
public partial class CsHeroOpen7DayEventProgressCount
{
    int m_nAccProgressCount;
}

[Packet<PDHeroEliteMonsterKill>]
public partial class CsHeroEliteMonsterKill
{
    readonly CsEliteMonster m_csEliteMonster;
    /// <summary>
    /// GetEliteMonsterKillAttrValue reads this at each call, so a new count takes effect at once.
    /// </summary>
    int m_nKillCount;

    public CsHeroEliteMonsterKill(int nEliteMonsterId, int nKillCount)
        : this(new PDHeroEliteMonsterKill { eliteMonsterId = nEliteMonsterId, killCount = nKillCount }) { }

    /// <summary>The highest bonus reached by the number of kills.</summary>
    public CsEliteMonsterKillAttrValue? GetEliteMonsterKillAttrValue() => m_csEliteMonster?.GetEliteMonsterKillAttrValue(m_nKillCount);
}

[Packet<PDHeroSeriesMission>]
public partial class CsHeroSeriesMission
{
    [From("missionId")] readonly CsSeriesMission m_csSeriesMission;
    int m_nCurrentStep;
    int m_nProgressCount;

    /// <summary>
    /// Follows m_nCurrentStep, so changing the step number is enough. Null means that the mission,
    /// or a step with this number, isn't in the game data.
    /// </summary>
    public CsSeriesMissionStep? SeriesMissionStep => m_csSeriesMission?.GetSeriesMissionStep(m_nCurrentStep);
}

[Packet<PDHeroTodayMission>]
public partial class CsHeroTodayMission
{
    [From("missionId")] readonly CsTodayMission m_csTodayMission;
    int m_nProgressCount;
    bool m_bRewardReceived;
    [As(null)] DateTime m_dtDate;

    /// <summary>
    /// The date comes from the caller. It is stored after the packet constructor has run, so that
    /// constructor can't overwrite it.
    /// </summary>
    public CsHeroTodayMission(PDHeroTodayMission mission, DateTime dtDate) : this(mission) => m_dtDate = dtDate;

    public DateTime Date => m_dtDate;
}

[Packet<PDHeroTodayTask>]
public partial class CsHeroTodayTask
{
    [From("taskId")] readonly CsTodayTask m_csTodayTask;
    int m_nProgressCount;
    [As("TodayTaskDate")] DateTime m_dtDate;

    public CsHeroTodayTask(PDHeroTodayTask task, DateTime dtDate) : this(task) => m_dtDate = dtDate;

    /// <summary>
    /// Passes through both other constructors: the packet supplies the id and the count, the
    /// argument supplies the date.
    /// </summary>
    public CsHeroTodayTask(int nTaskId, int nProgressCount, DateTime dtDate)
        : this(new PDHeroTodayTask { taskId = nTaskId, progressCount = nProgressCount }, dtDate) { }
}

[Packet<PDHeroWeekendReward>]
public partial class CsHeroWeekendReward
{
    /// <summary>No choice has been made yet.</summary>
    public const int kSelection_None = -1;

    /// <summary>
    /// The selections and the rewarded flag belong to this week. Reset changes them all together,
    /// so they can't be mixed with those of another week.
    /// </summary>
    [As(null)] DateTime m_dtWeekStartDate;
    /// <summary>
    /// Compare with kSelection_None and not with 0 to see whether a choice has been made, since
    /// Reset writes -1.
    /// </summary>
    int m_nSelection1;
    int m_nSelection2;
    int m_nSelection3;
    bool m_bRewarded;

    public DateTime WeekStartDate => m_dtWeekStartDate;

    public void Reset(DateTime dtWeekStartDate)
    {
        // Moving only the date would carry the old choices and the reward flag into the new week,
        // where the reward would already read as received.
        m_dtWeekStartDate = dtWeekStartDate;
        m_bRewarded = false;
        m_nSelection1 = m_nSelection2 = m_nSelection3 = kSelection_None;
    }
}

[Properties]
public partial class CsHeroReceivedPresent(Guid guidSenderId, string strSenderName, int nSenderNationId, int nPresentId)
{
    readonly Guid m_guidSenderId = guidSenderId;
    readonly string m_strSenderName = strSenderName;
    /// <summary>
    /// Null if the game data has no nation with this id, so check it before use. The sender's name
    /// and id are available either way.
    /// </summary>
    readonly CsNation? m_csNationSender = CsGameData.Instance.GetNation(nSenderNationId);
    /// <summary>
    /// Looked up once, at construction, and null if the id is unknown.
    /// </summary>
    readonly CsPresent? m_csPresent = CsGameData.Instance.GetPresent(nPresentId);
}

[Packet<PDHeroGuildApplication>] public partial class CsHeroGuildApplication;

[Packet<PDHeroGuildInvitation>]
public partial class CsHeroGuildInvitation
{
    /// <summary>The server doesn't send this: the lifetime of an invitation is one of the game's constants.</summary>
    readonly float m_flRemainingTime = Time.Real + CsGameConfig.Instance.GuildInvitationLifetime;
}

/// <summary>The best hero in the tomb of Ankou.</summary>
[Packet<PDHeroAnkouTombBestRecord>]
public partial class CsHeroAnkouTombBestRecord
{
    /// <summary>
    /// None of these fields is readonly, so a new best hero can be written into the same record.
    /// Change them together, or one hero's points would appear under another's name.
    /// </summary>
    Guid m_guidHeroId;
    string m_strHeroName;
    [From("heroJobId")] int m_nJobId;
    int m_nHeroNationId;
    int m_nPoint;

    /// <summary>
    /// Four ints follow one another, so the compiler won't notice swapped arguments: the order is
    /// job, nation, difficulty, points.
    /// </summary>
    public CsHeroAnkouTombBestRecord(Guid guidHeroId, string strHeroName, int nJobId, int nHeroNationId, int nDifficulty, int nPoint)
        : this(new PDHeroAnkouTombBestRecord
        {
            heroId = guidHeroId,
            heroName = strHeroName,
            heroJobId = nJobId,
            heroNationId = nHeroNationId,
            difficulty = nDifficulty,
            point = nPoint,
        })
    {
    }
}

/// <summary>The best hero on the trade ship.</summary>
[Packet<PDHeroTradeShipBestRecord>]
public partial class CsHeroTradeShipBestRecord
{
    Guid m_guidHeroId;
    string m_strHeroName;
    [From("heroJobId")] int m_nJobId;
    int m_nHeroNationId;
    int m_nPoint;

    /// <summary>
    /// Takes its arguments in the same order as the Ankou record, but fills another packet type, so
    /// the compiler keeps the two kinds of record apart.
    /// </summary>
    public CsHeroTradeShipBestRecord(Guid guidHeroId, string strHeroName, int nJobId, int nHeroNationId, int nDifficulty, int nPoint)
        : this(new PDHeroTradeShipBestRecord
        {
            heroId = guidHeroId,
            heroName = strHeroName,
            heroJobId = nJobId,
            heroNationId = nHeroNationId,
            difficulty = nDifficulty,
            point = nPoint,
        })
    {
    }
}
