/*
 * Tells the fishing quest manager when the player's hero enters or leaves a fishing spot. The
 * node's name gives the number; Register then waits for the active scene, picks the spot id for
 * the continent or the guild's territory, and adds the area to the manager's list. The manager
 * holds the number of the current area, or 0, and enter, stay and exit all compare against it
 * before they report anything.
 */
using System.Globalization;

namespace Mrvn;

/// <summary>A fishing spot, identified by its number. There are none abroad.</summary>
public class CsFishingArea : CsBaseArea
{
    public enum EnFishingType { Continent, Guild }

    int m_nFishingBoxNo;
    int m_nFishingSpotId;
    EnFishingType m_enFishingType;

    public int FishingBoxNo => m_nFishingBoxNo;

    static CsFishingQuestManager Manager => CsFishingQuestManager.Instance;
    bool IsCurrent => Manager.FinshingBoxNo == m_nFishingBoxNo;

    protected override void Started()
    {
        // Only digits are accepted: "12" is read, "-1" and " 12" aren't. After a failure the
        // number is 0 and the area is never registered.
        if (!int.TryParse(Node.Name, NumberStyles.None, CultureInfo.InvariantCulture, out m_nFishingBoxNo))
            Log.Error($"{Node.Path}: the node of a fishing area must be named after its number");
        else
            Run(Register());
    }

    IEnumerator<Wait> Register()
    {
        yield return Wait.Until(() => CsIngameData.Instance.ActiveScene);
        var (data, hero) = (CsGameData.Instance, CsGameData.Instance.MyHeroInfo);
        if (CsIngameData.Instance.IngameManagement?.IsContinent() ?? false)
        {
            (m_enFishingType, m_nFishingSpotId) = (EnFishingType.Continent, data.FishingQuest?.GetFishingQuestSpot(1)?.SpotId ?? 0);
            // A hero is at home only if his entrance parameter equals his own nation's id.
            // Otherwise the area is removed.
            if (hero?.InitEntranceLocationParam != hero?.Nation?.NationId)
            {
                Node.Destroy();
                yield break;
            }
        }
        else if (hero != null && data.GuildTerritory?.LocationId == hero.LocationId)
            (m_enFishingType, m_nFishingSpotId) = (
                EnFishingType.Guild,
                data.FishingQuest?.GetFishingQuestGuildTerritorySpot(1)?.SpotId ?? 0
            );
        else
            yield break;
        Node.Layer = IgnoreRaycast;
        Manager.FishingZones.Add(this);
    }

    protected override void EnterAction()
    {
        if (CsIngameData.Instance.ActiveScene && Manager.FinshingBoxNo == 0)
            Manager.FishingZone(true, m_nFishingSpotId, m_nFishingBoxNo);
    }

    protected override void StayAction()
    {
        // Makes up for an entry that wasn't reported because the scene wasn't active yet or
        // another number was still set.
        if (CsIngameData.Instance.ActiveScene && !IsCurrent)
            Manager.FishingZone(true, m_nFishingSpotId, m_nFishingBoxNo);
    }

    protected override void ExitAction()
    {
        if (CsIngameData.Instance.ActiveScene)
            Leave();
    }

    void Leave()
    {
        // Only the current area may sign off, or leaving one would cancel another entered since.
        // Number 0 is excluded because it would match the manager's "none".
        if (m_nFishingBoxNo != 0 && IsCurrent)
            Manager.FishingZone(false, m_nFishingSpotId, m_nFishingBoxNo);
    }

    protected override void Destroyed()
    {
        // Skips the scene check of ExitAction, so that a destroyed area doesn't remain the current
        // one.
        Leave();
        Manager.FishingZones.Remove(this);
    }
}
