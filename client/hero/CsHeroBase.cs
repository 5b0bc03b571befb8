/*
 * Holds a hero's basic values and resolves the ids it is given to game data records. The other
 * constructors chain to the first, which looks up the nation, the job and the job's record for the
 * level. The level is kept only in that record, so the job must be set before the level.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>What all heroes have in common, the player's own and others: name, nation, job and level, hit points and rank.</summary>
[Properties]
public partial class CsHeroBase
{
    protected Guid m_guidHeroId;
    readonly string m_strName;
    [As(null)] int m_nJobId;
    [As(null)] CsJob? m_csJob;
    readonly CsNation? m_csNation;
    int m_nMaxHp;
    int m_nHp;
    int m_nRankNo;
    [As(null)] CsJobLevel? m_csJobLevel;

    public CsHeroBase(Guid guidHeroId, string strName, int nNationId, int nJobId, int nLevel, int nHp, int nMaxHp, int nRankNo)
    {
        (m_guidHeroId, m_strName, m_nHp, m_nMaxHp, m_nRankNo) = (guidHeroId, strName, nHp, nMaxHp, nRankNo);
        m_csNation = CsGameData.Instance.GetNation(nNationId);
        (m_nJobId, m_csJob) = (nJobId, CsGameData.Instance.GetJob(nJobId));
        m_csJobLevel = m_csJob?.GetJobLevel(nLevel);
    }

    public CsHeroBase(PDHero pdHero)
        : this(pdHero.id, pdHero.name, pdHero.nationId, pdHero.jobId, pdHero.level, pdHero.hp, pdHero.maxHP, pdHero.rankNo) { }

    protected CsHeroBase(HeroLoginResponseBody hero)
        : this(hero.id, hero.name, hero.nationId, hero.jobId, hero.level, hero.hp, hero.maxHP, hero.rankNo) { }

    /// <summary>
    /// Passes an empty id and 0 hit points; a derived class has to set the id afterwards.
    /// </summary>
    protected CsHeroBase(HeroInfoResponseBody hero)
        : this(default, hero.name, hero.nationId, hero.jobId, hero.level, 0, 0, hero.rankNo) { }

    public Guid HeroId => m_guidHeroId;
    public CsJob Job => m_csJob!;
    public CsJobLevel JobLevel => m_csJobLevel!;

    /// <summary>Changing the job keeps the level.</summary>
    public int JobId
    {
        get => m_nJobId;
        set
        {
            // Read before the job changes, because the level must be looked up again among the new
            // job's records.
            var nLevel = Level;
            (m_nJobId, m_csJob) = (value, CsGameData.Instance.GetJob(value));
            Level = nLevel;
        }
    }

    /// <summary>The level is stored as the job's record for it.</summary>
    public int Level
    {
        get => m_csJobLevel?.Level ?? 0;
        // Without a job the record becomes null, and the level then reads as 0.
        set => m_csJobLevel = m_csJob?.GetJobLevel(value);
    }
}
