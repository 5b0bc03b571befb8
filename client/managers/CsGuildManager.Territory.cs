/*
 * Moves the hero to the guild's island and back. Entering takes two exchanges: leaving the
 * continent yields the name of the scene, and the entry request then yields the place with its
 * heroes, monsters and position. Reviving on the island likewise has a request of its own,
 * followed by a separate entry. Leaving, and either kind of refused entry, ends in GoHome, which
 * raises EventGuildTerritoryExit with the continent to return to.
 */
using ClientCommon;

namespace Mrvn;

// The guild's island: entering, leaving and reviving.
public partial class CsGuildManager
{
    public event Delegate<string>? EventContinentExitForGuildTerritoryEnter;
    /// <summary>
    /// Carries the place's instance id, its heroes and monsters, then the hero's position and
    /// rotation. The position is still the server's PDVector3.
    /// </summary>
    public event Delegate<Guid, PDHero[], PDMonsterInstance[], PDVector3, float>? EventGuildTerritoryEnter;
    /// <summary>
    /// Carries the continent to go to. It is raised for a refused entry as well, so it doesn't
    /// prove that the hero was on the island.
    /// </summary>
    public event Delegate<int>? EventGuildTerritoryExit;
    public event Delegate? EventGuildTerritoryRevive;
    public event Delegate<Guid, PDHero[], PDMonsterInstance[], PDVector3, float>? EventGuildTerritoryEnterForGuildTerritoryRevival;

    public static CsGuildTerritory? GuildTerritory => CsGameData.Instance.GuildTerritory;

    /// <summary>Whether the hero is on the guild's island.</summary>
    public static bool IsOnIsland =>
        GuildTerritory is { LocationId: > 0 } island && CsGameData.Instance.MyHeroInfo?.LocationId == island.LocationId;

    public void SendContinentExitForGuildTerritoryEnter() => Command(new ContinentExitForGuildTerritoryEnterCommandBody());
    /// <summary>
    /// The command is handed to Enter as a callback, so Enter does the sending. The entry after a
    /// revival goes the same way.
    /// </summary>
    public void SendGuildTerritoryEnter() => Enter(() => Command(new GuildTerritoryEnterCommandBody()));

    /// <summary>Does nothing if the hero is already leaving.</summary>
    public void SendGuildTerritoryExit()
    {
        if (!CsSceneMainUI.IsNextPlaceWanted)
            Command(new GuildTerritoryExitCommandBody());
    }

    public void SendGuildTerritoryRevive() => Command(new GuildTerritoryReviveCommandBody());
    public void SendGuildTerritoryEnterForGuildTerritoryRevival() =>
        Enter(() => Command(new GuildTerritoryEnterForGuildTerritoryRevivalCommandBody()));

    void OnEventResContinentExitForGuildTerritoryEnter(int nReturnCode, ContinentExitForGuildTerritoryEnterResponseBody responseBody)
    {
        // A refusal needs no GoHome here, unlike the entry below, because the hero hasn't left the
        // continent yet.
        if (!Succeeded(nReturnCode, "A58_ERROR_0021", 3))
            return;
        EventContinentExitForGuildTerritoryEnter?.Invoke(GuildTerritory?.SceneName ?? "");
    }

    void OnEventResGuildTerritoryEnter(int nReturnCode, GuildTerritoryEnterResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0021", 1))
        {
            // By now the hero has left the continent, so a refusal sends him back to the one he
            // came from.
            GoHome(MyHero.PreviousContinentId);
            return;
        }
        // Set before the event, so listeners that build the scene read the island as the hero's
        // location; it is 0 if the game data has no territory.
        MyHero.LocationId = GuildTerritory?.LocationId ?? 0;
        EventGuildTerritoryEnter?.Invoke(
            responseBody.placeInstanceId,
            responseBody.heroes,
            responseBody.monsters,
            responseBody.position,
            responseBody.rotationY
        );
    }

    void OnEventResGuildTerritoryExit(int nReturnCode, GuildTerritoryExitResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0023", 1))
            return;
        // Must be set before GoHome, which raises the exit event at once; listeners would
        // otherwise find the previous value.
        MyHero.InitEntranceLocationParam = responseBody.previousNationId;
        GoHome(responseBody.previousContinentId);
    }

    /// <summary>Also called if the hero isn't let in; otherwise the loading screen would never close.</summary>
    internal void GoHome(int nContinentId)
    {
        // Set before the event for the same reason: it tells whoever handles the arrival that the
        // hero is returning to a previous continent.
        MyHero.MyHeroEnterType = EnMyHeroEnterType.PrevContinent;
        EventGuildTerritoryExit?.Invoke(nContinentId);
    }

    /// <summary>
    /// The hero's health isn't restored yet; it comes with the response to the entry that follows.
    /// </summary>
    void OnEventResGuildTerritoryRevive(int nReturnCode, GuildTerritoryReviveResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A67_ERROR_002", 1))
            EventGuildTerritoryRevive?.Invoke();
    }

    void OnEventResGuildTerritoryEnterForGuildTerritoryRevival(
        int nReturnCode,
        GuildTerritoryEnterForGuildTerritoryRevivalResponseBody responseBody
    )
    {
        if (!Succeeded(nReturnCode, "A67_ERROR_003", 1))
        {
            GoHome(MyHero.PreviousContinentId);
            return;
        }
        (MyHero.Hp, MyHero.PaidImmediateRevivalDate, MyHero.PaidImmediateRevivalDailyCount) = (
            responseBody.hp,
            responseBody.date,
            responseBody.paidImmediateRevivalDailyCount
        );
        // Raised once health and the paid revival count with its date are stored, so listeners
        // place a hero who is already alive.
        EventGuildTerritoryEnterForGuildTerritoryRevival?.Invoke(
            responseBody.placeInstanceId,
            responseBody.heroes,
            responseBody.monsters,
            responseBody.position,
            responseBody.rotationY
        );
    }
}
