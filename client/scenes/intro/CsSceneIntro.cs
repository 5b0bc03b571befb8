using Mrvn.Net;
using Mrvn.Rest;

namespace Mrvn;

/// <summary>Music of the intro.</summary>
public enum EnSoundTypeIntro { Intro, Main, Chracter }

/// <summary>
/// Controls the first scene: everything the player sees from the logo to the moment a hero enters the world. Its files
/// hold one subject each; what several of them share stands here.
/// </summary>
public partial class CsSceneIntro : CsScene
{
    const string LobbySceneName = "LoginLobby";

    static CsLogScope s_BootFlowLog => CsLog.WithTag("Boot");
    static CsLogScope s_UILog => CsLog.WithTag("UI");
    static CsLogScope s_NetLog => CsLog.WithTag("Net");

    // The scene's canvas.
    internal Node? m_trCanvas;
    internal Node? m_trPopup;
    internal Node? m_trFade;
    internal Node? m_trLoading;
    internal CsPanelModal? m_csPanelModal;

    // The scenes behind it.
    internal Node? m_trIntroRobby;
    internal Node? m_trLightList;

    internal SoundSource? m_audioSource;
    internal Sound? m_audioClipIntroLoading;
    internal Sound? m_audioClipIntroMain;
    internal Sound? m_audioClipIntroCharacter;

    /// <summary>The models of the heroes have been built.</summary>
    internal bool m_bIsEndLoading;

    /// <summary>The list of game servers is there, or will not come.</summary>
    internal bool m_bIsEndDataLoading;

    // Account and servers.
    internal User? m_user;
    internal List<CsGameServerRegion>? m_listCsGameServerRegion;
    internal List<CsUserHero>? m_listCsCsUserHero;
    internal CsGameServer? m_csGameServerSelected;
    internal int m_nSelectedServerRegionId;
    internal int m_nSelectedServerGroupId;

    // Heroes on the chosen server.
    internal readonly List<CsLobbyHero> m_csLobbyHeroList = [];
    internal CsLobbyHero? m_csLobbyHeroSelected;
    internal CsLobbyHero? m_csLobbyHeroNew;
    internal int m_nHeroCreationDefaultNationId;

    /// <summary>A command waits for its answer; others are dropped meanwhile.</summary>
    internal bool m_bIsProcess;
}
