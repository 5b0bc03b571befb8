/*
 * Keeps the points of the heroes in an infinite war, keyed by hero id, for the ranking list and
 * the result window. The list is rebuilt on entering, then changed by point events from the server
 * and by heroes who come and go. SetInfiniteWarPoint does the writing for all of these. It raises
 * no event itself, so callers announce the change or redraw.
 */
using ClientCommon;

namespace Mrvn;

// Everybody's points in the infinite war.
public partial class CsDungeonManager
{
    [OfRun(EnDungeonPlay.InfiniteWar)] readonly Dictionary<Guid, CsInfiniteWarPointValue> m_dicInfiniteWarHeroPoint = [];

    public IReadOnlyDictionary<Guid, CsInfiniteWarPointValue> DicInfiniteWarHeroPoint => m_dicInfiniteWarHeroPoint;

    public event Delegate? EventInfiniteWarPointAcquisition;
    public event Delegate? EventHeroInfiniteWarPointAcquisition;

    public sealed class CsInfiniteWarPointValue(Guid guidHeroId, string strHeroName, int nPoint, long lPointUpdatedTimeTicks)
        : CsPointValue(guidHeroId, strHeroName, nPoint, lPointUpdatedTimeTicks);

    /// <summary>
    /// The order matters: after clearing, the player and the heroes present start at 0, and then
    /// the known points overwrite them. A hero found in both arrays ends up with one entry holding
    /// the points; one found only in aPoint is added too.
    /// </summary>
    void ListInfiniteWarHeroes(PDHero[] aHero, PDInfiniteWarPoint[] aPoint)
    {
        ClearInfiniteWarHero();
        SetInfiniteWarPoint(MyHero.HeroId, MyHero.Name, 0, 0);
        foreach (var hero in aHero)
            SetInfiniteWarPoint(hero.id, hero.name, 0, 0);
        foreach (var point in aPoint)
            SetInfiniteWarPoint(point.heroId, point.name, point.point, point.pointUpdatedTimeTicks);
    }

    /// <param name="bReset">Clears the list; the other parameters are ignored.</param>
    public void SetInfiniteWarPoint(Guid guidHeroId, string strHeroName, int nPoint, long lPointUpdatedTimeTicks, bool bReset = false)
    {
        if (bReset)
            ClearInfiniteWarHero();
        else if (m_dicInfiniteWarHeroPoint.TryGetValue(guidHeroId, out var value))
            (value.Point, value.PointUpdatedTimeTicks) = (nPoint, lPointUpdatedTimeTicks);
        else
            m_dicInfiniteWarHeroPoint[guidHeroId] = new(guidHeroId, strHeroName, nPoint, lPointUpdatedTimeTicks);
    }

    /// <summary>Heroes who join late are ranked at once, and those who come back into view keep their points.</summary>
    public void AddInfiniteWarHero(Guid guidHeroId, string strHeroName)
    {
        // Without this check, a hero with 30 points who comes back into view would be set to 0.
        if (m_dicInfiniteWarHeroPoint.ContainsKey(guidHeroId))
            return;
        SetInfiniteWarPoint(guidHeroId, strHeroName, 0, 0);
        EventHeroInfiniteWarPointAcquisition?.Invoke();
    }

    /// <summary>
    /// Raises no event, so the caller has to redraw the ranking. An id that isn't listed is
    /// ignored.
    /// </summary>
    public void RemoveInfiniteWarHero(Guid guidHeroId) => m_dicInfiniteWarHeroPoint.Remove(guidHeroId);
    public void ClearInfiniteWarHero() => m_dicInfiniteWarHeroPoint.Clear();

    void OnEventEvtInfiniteWarPointAcquisition(SEBInfiniteWarPointAcquisitionEventBody eventBody)
    {
        SetInfiniteWarPoint(MyHero.HeroId, MyHero.Name, eventBody.point, eventBody.pointUpdatedTimeTicks);
        EventInfiniteWarPointAcquisition?.Invoke();
    }

    /// <summary>
    /// Handles other heroes' points; the player's own come in a separate event without a hero id. A
    /// listed hero keeps the name from its entry.
    /// </summary>
    void OnEventEvtHeroInfiniteWarPointAcquisition(SEBHeroInfiniteWarPointAcquisitionEventBody eventBody)
    {
        SetInfiniteWarPoint(eventBody.heroId, "", eventBody.point, eventBody.pointUpdatedTimeTicks);
        EventHeroInfiniteWarPointAcquisition?.Invoke();
    }
}
