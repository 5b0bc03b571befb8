/*
 * Keeps what changes about nations: funds, holders of noblesse positions, alliances and their
 * applications, calls, power rankings and war declarations. Each class is bound to its packet, and
 * CsNationInstance finds a position either by its holder or by its id.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Numbered from 0: Before is 0, Current 1 and End 2.
/// </summary>
public enum EnNationWarDeclaration { Before, Current, End }

/// <summary>A nation's fund and the heroes who hold its noblesse positions.</summary>
[Packet<PDNationInstance>]
public partial class CsNationInstance
{
    long m_lFund;
    [From("noblesseInsts")] readonly List<CsNationNoblesseInstance> m_listCsNationNoblesseInstance;

    /// <summary>
    /// Null when the hero holds no position in this nation.
    /// </summary>
    public CsNationNoblesseInstance? GetNationNoblesseInstanceByHeroId(Guid guidHeroId) =>
        m_listCsNationNoblesseInstance.Find(guidHeroId, noblesse => noblesse.HeroId);
    public CsNationNoblesseInstance? GetNationNoblesseInstance(int nNoblesseId) =>
        m_listCsNationNoblesseInstance.Find(nNoblesseId, noblesse => noblesse.NoblesseId);
}

[Packet<PDNationNoblesseInstance>]
public partial class CsNationNoblesseInstance
{
    [From("noblesseId")] readonly CsNationNoblesse m_csNationNoblesse;
    Guid m_guidHeroId;
    string m_strHeroName;
    /// <summary>
    /// Both this id and the job below are filled from heroJobId, and the JobId setter keeps them in
    /// step.
    /// </summary>
    [From("heroJobId"), As(null)] int m_nJobId;
    [From("heroJobId"), As(null)] CsJob m_csJob;
    DateTime m_dtAppointmentDate;

    /// <summary>0 for a position that isn't in the game data.</summary>
    public int NoblesseId => m_csNationNoblesse?.NoblesseId ?? 0;
    public CsJob Job => m_csJob;
    /// <summary>
    /// Assign this rather than the fields when the position changes hands, so that Job follows the
    /// id. The lookup can find nothing, and the exclamation mark only silences the warning, so Job
    /// can then be null.
    /// </summary>
    public int JobId { get => m_nJobId; set => (m_nJobId, m_csJob) = (value, CsGameData.Instance.GetJob(value)!); }
}

[Packet<PDNationAlliance>]
public partial class CsNationAlliance
{
    /// <summary>
    /// Holds nation ids, although the property is called Nations; look them up to get the nations
    /// themselves.
    /// </summary>
    [From("nationIds"), As("Nations")] readonly int[] m_anNations;
    [Deadline] readonly float m_flAllianceRenounceAvailableRemainingTime;
}

[Packet<PDNationAllianceApplication>] public partial class CsNationAllianceApplication;

[Packet<PDNationCall>]
public partial class CsNationCall
{
    /// <summary>
    /// The position of the hero who called, found from callerNoblesseId.
    /// </summary>
    [From("callerNoblesseId")] readonly CsNationNoblesse m_csNationNoblesseCaller;

    /// <summary>The server doesn't send this: the lifetime of a call is one of the game's constants.</summary>
    readonly float m_flRemainingTime = Time.Real + CsGameConfig.Instance.NationCallLifetime;
}

[Packet<PDNationPowerRanking>] public partial class CsNationPowerRanking;

[Packet<PDNationWarDeclaration>]
public partial class CsNationWarDeclaration
{
    [From("time"), As("Time")] readonly DateTimeOffset m_dtOffsetTime;
    int m_nStatus;
}
