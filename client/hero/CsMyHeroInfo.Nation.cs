/*
 * Gives access to the nations, their funds and the holders of their noble posts. Init picks the
 * hero's nation and takes over its fund and its list of nobles. The fund is then held twice and
 * kept equal by the NationFund setter, while the nobles are one shared list, so an appointment in
 * the hero's nation shows up in both places.
 */
namespace Mrvn;

/// <summary>The nations with their funds and nobles. The list of the hero's own nation is shared with its instance.</summary>
public partial class CsMyHeroInfo
{
    /// <summary>Whether the hero is in a land that belongs to nobody. His entrance parameter may still name his own nation there.</summary>
    public bool IsOnNeutralGround => CsGameData.Instance.GetContinentByLocationId(LocationId) is { IsNationTerritory: false };

    public CsNationInstance? NationInstance => m_csNationInstance;
    public List<CsNationNoblesseInstance> NationNoblesseInstanceList => m_listCsNationNoblesseInstance;

    public long NationFund
    {
        get => m_lNationFund;
        set
        {
            // Set the fund through this property, not the field, or the nation's instance keeps
            // the old amount.
            m_lNationFund = value;
            if (m_csNationInstance != null)
                m_csNationInstance.Fund = value;
        }
    }

    public CsNationInstance? GetNationInstance(int nNationId) => m_listCsNationInstance.Find(nNationId, nation => nation.NationId);

    /// <summary>
    /// Fills an existing post and replaces its holder; no post is created, and an unknown nation or
    /// post is ignored.
    /// </summary>
    public void AddNationNoblesse(
        int nNationId,
        int nNoblesseId,
        Guid guidHeroId,
        string strHeroName,
        int nJobId,
        DateTime dtAppointmentDate
    )
    {
        if (GetNationInstance(nNationId)?.GetNationNoblesseInstance(nNoblesseId) is { } noblesse)
            (noblesse.HeroId, noblesse.HeroName, noblesse.JobId, noblesse.AppointmentDate) = (
                guidHeroId,
                strHeroName,
                nJobId,
                dtAppointmentDate
            );
    }

    /// <summary>
    /// The post stays in the list without a holder. Its job and appointment date remain until the
    /// next appointment overwrites them.
    /// </summary>
    public void RemoveNationNoblesse(int nNationId, int nNoblesseId)
    {
        if (GetNationInstance(nNationId)?.GetNationNoblesseInstance(nNoblesseId) is { } noblesse)
            (noblesse.HeroId, noblesse.HeroName) = (Guid.Empty, "");
    }

    public CsNationNoblesseInstance? GetNationNoblesseInstance(int nNoblesseId) =>
        m_listCsNationNoblesseInstance.Find(nNoblesseId, noblesse => noblesse.NoblesseId);
    public CsNationNoblesseInstance? GetMyNationNoblesseInstance(Guid guidHeroId) =>
        m_listCsNationNoblesseInstance.Find(guidHeroId, noblesse => noblesse.HeroId);
    /// <summary>
    /// Searches only the hero's own nation, like the method it calls.
    /// </summary>
    public CsNationNoblesseInstance? GetNationNoblesseInstanceByHeroId(Guid guidHeroId) => GetMyNationNoblesseInstance(guidHeroId);
}
