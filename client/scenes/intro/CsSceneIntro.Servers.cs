/*
 * Chooses the game server and opens the connection to it. ResolveRecentServerName preselects a
 * server when the lobby opens, and OnClickSelectServer replaces it. A click to enter runs through
 * Enter, OnClickCharacterCheck and CharacterCheck to ConnectGameServerServer, which is called at
 * the end of the fade. m_csGameServerSelected carries the choice along this path, and m_bIsTouched
 * blocks further clicks during the fade.
 */
using Mrvn.Net;

namespace Mrvn;

// Selecting a game server and connecting to it.
public partial class CsSceneIntro
{
    /// <summary>The player is entering the game; nothing else can be opened in the meantime.</summary>
    bool m_bIsTouched;

    /// <summary>Enter the world directly with the hero played last.</summary>
    bool m_bQuickEnterGame;

    /// <summary>0 for none.</summary>
    internal int LastVirtualGameServerId => m_user?.LastVirtualGameServer1 ?? 0;

    /// <summary>
    /// Searches the groups of all regions and returns the first match; null if the id is 0, unknown
    /// or the list hasn't been loaded.
    /// </summary>
    internal CsGameServer? GetGameServer(int nVirtualGameServerId) =>
        nVirtualGameServerId == 0 ? null
        : m_listCsGameServerRegion
            ?.SelectMany(region => region.GameServerGroupList)
            .Select(group => group.GetGameServer(nVirtualGameServerId))
            .FirstOrDefault(server => server != null);

    internal CsGameServerGroup? GetGameServerGroup(int nGroupId) =>
        m_listCsGameServerRegion?.Select(region => region.GetGameServerGroup(nGroupId)).FirstOrDefault(group => group != null);

    /// <summary>
    /// Takes the first hero whose server can be found, so the order of the hero list decides.
    /// </summary>
    CsGameServer? GetGameServerFromUserHero() =>
        m_listCsCsUserHero
            ?.Select(hero => hero.GameServer ?? GetGameServer(hero.VirtualGameServerId))
            .FirstOrDefault(server => server != null);

    /// <summary>Selects the server that the player used last and returns its name; null before a login.</summary>
    internal string? ResolveRecentServerName(bool bLogin)
    {
        if (!bLogin)
            return null;
        var bConnectedBefore = Settings.Has(Configuration.PlayerPrefsKeyFirstConnect);
        // A new player without heroes gets an empty name instead of a suggestion, and nothing is
        // selected. Someone with a hero but a fresh device continues, and the server is found
        // through the account.
        if (!bConnectedBefore && m_listCsCsUserHero is not { Count: > 0 })
            return "";
        // An id that no longer exists makes the selection null, which leads to the fallback below.
        // With id 0, an earlier selection is kept.
        if (LastVirtualGameServerId != 0)
            m_csGameServerSelected = GetGameServer(LastVirtualGameServerId);
        if (m_csGameServerSelected == null)
        {
            m_csGameServerSelected = GetGameServerFromUserHero();
            Log.Warning(
                $"[Intro] recent virtual game server({LastVirtualGameServerId}) not resolved, fallback to hero server: {m_csGameServerSelected?.Name ?? "none"}"
            );
        }
        RememberConnection();
        return m_csGameServerSelected?.Name ?? "";
    }

    static void RememberConnection()
    {
        if (Settings.Has(Configuration.PlayerPrefsKeyFirstConnect))
            return;
        Settings.Set(Configuration.PlayerPrefsKeyFirstConnect, 1);
        Settings.Save();
    }

    internal void OpenPopupSelectServer()
    {
        if (!m_bIsTouched)
            OpenPopupSelectServerAsync().Forget();
    }

    async Task OpenPopupSelectServerAsync()
    {
        var popup = await OpenPopupAsync<CsPopupServerSelect>(s_LocPopupServer);
        if (popup != null)
            popup.Show();
    }

    internal void OnClickSelectServer(CsGameServer csGameServer)
    {
        CsUIData.Instance.PlayButtonSound();
        m_csGameServerSelected = csGameServer;
        if (m_csPanelLobby != null)
        {
            m_csPanelLobby.SetServerName(csGameServer.Name);
            // The recent hero is stored per server, so it has to be resolved after the new
            // selection is set.
            m_csPanelLobby.ShowRecentHero(ResolveRecentHeroName(true));
        }
        OnClickClosePopupSelectServer();
    }

    internal void OnClickClosePopupSelectServer() => CsUIManager.Instance.Close<CsPopupServerSelect>();

    internal void OnClickScreen() => Enter(bFromScreen: true);
    internal void OnClickSelectCharacter() => Enter(bFromScreen: false);

    void Enter(bool bFromScreen)
    {
        // Has to come first: OnClickCharacterCheck sets m_bIsTouched, and the decision needs its
        // value from before this click.
        m_bQuickEnterGame = CsIntroQuickEnter.ShouldArmQuickEnter(bFromScreen, m_bIsTouched);
        OnClickCharacterCheck();
    }

    void OnClickCharacterCheck()
    {
        // Without a server, the click opens the selection instead and doesn't block the lobby.
        if (m_csGameServerSelected == null)
        {
            OpenPopupSelectServer();
            return;
        }
        RememberConnection();
        if (m_bIsTouched)
            return;
        // Set before the fade starts, so a double click can't begin a second connection.
        m_bIsTouched = true;
        CharacterCheck();
    }

    void CharacterCheck()
    {
        Log.Info("CharacterCheck()");
        CompleteBootStep();
        StartFadeOut(ConnectGameServerServer);
    }

    void ConnectGameServerServer()
    {
        // The fade is over. From here on, the session's peer tells IsFreeForNews that the player
        // is on the way.
        m_bIsTouched = false;
        if (m_csGameServerSelected is not { } server)
        {
            // The last server no longer exists, so the player has to choose another one.
            OpenPopupMainLobby(true);
            return;
        }
        var session = CsMrvnSession.Instance;
        session.Init(server.ServerAddress, "ProxyServer", 8192, 400);
        Configuration.GameServerSelected = server;
        // An invalid address fails without raising an event.
        if (!session.HasPeer)
            OnEventDisconnected();
    }
}
