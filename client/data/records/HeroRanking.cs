/*
 * Holds the rows of the hero rankings. Three of them share CsRankingBase, which takes the common
 * values from the packet and looks up nation and job, and add only the score of their own ranking.
 * The contribution and popularity rows are bound to their packets directly and don't derive from
 * it, so code that accepts a CsRankingBase can't take them.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A hero's place in a ranking.</summary>
[Properties]
public partial class CsRankingBase(int nRanking, Guid guidHeroId, int nNationId, int nJobId, string strName, int nLevel)
{
    readonly int m_nRanking = nRanking;
    [As("HeroId")] readonly Guid m_guildHeroId = guidHeroId;
    /// <summary>
    /// Looked up once, at construction, so the game data has to be loaded before a ranking is read.
    /// Null is possible, as for the job below.
    /// </summary>
    readonly CsNation? m_csNation = CsGameData.Instance.GetNation(nNationId);
    readonly CsJob? m_csJob = CsGameData.Instance.GetJob(nJobId);
    readonly string m_strName = strName;
    readonly int m_nLevel = nLevel;
}

[Properties]
public partial class CsRanking(PDRanking packet)
    : CsRankingBase(packet.ranking, packet.heroId, packet.nationId, packet.jobId, packet.name, packet.level)
{
    readonly long m_lBattlePower = packet.battlePower;
    readonly long m_lExp = packet.exp;
    readonly int m_nExploitPoint = packet.exploitPoint;
}

[Properties]
public partial class CsCreatureCardRanking(PDCreatureCardRanking packet)
    : CsRankingBase(packet.ranking, packet.heroId, packet.nationId, packet.jobId, packet.name, packet.level)
{
    readonly int m_nCollectionFamePoint = packet.collectionFamePoint;
}

[Properties]
public partial class CsIllustratedBookRanking(PDIllustratedBookRanking packet)
    : CsRankingBase(packet.ranking, packet.heroId, packet.nationId, packet.jobId, packet.name, packet.level)
{
    readonly int m_nExplorationPoint = packet.explorationPoint;
}

[Packet<PDPresentContributionPointRanking>]
public partial class CsPresentContributionPointRanking
{
    readonly CsNation m_csNation;
    readonly CsJob m_csJob;
}

[Packet<PDPresentPopularityPointRanking>]
public partial class CsPresentPopularityPointRanking
{
    readonly CsNation m_csNation;
    readonly CsJob m_csJob;
}
