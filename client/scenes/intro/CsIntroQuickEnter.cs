namespace Mrvn;

/// <summary>Where the player goes once the list of heroes has arrived.</summary>
public enum EnLobbyInfoAction { CreateCharacter, SelectCharacter, DirectEnterGame }

/// <summary>Decides who can skip the selection screen and enter the game with the hero played last.</summary>
public static class CsIntroQuickEnter
{
    const string c_strDefaultPrefix = "RecentHeroId";

    /// <summary>The device remembers one hero per account and server.</summary>
    public static string BuildStorageKey(string? strPrefix, string? strUserId, int nVirtualGameServerId) =>
        $"{(string.IsNullOrEmpty(strPrefix) ? c_strDefaultPrefix : strPrefix)}|{(string.IsNullOrEmpty(strUserId) ? "_" : strUserId)}|{nVirtualGameServerId}";

    public static string ResolveHeroName(string? strHeroId, List<CsUserHero>? listUserHero)
    {
        var strName = string.IsNullOrEmpty(strHeroId) ? null
            : listUserHero?.Find(hero => string.Equals(hero.HeroId, strHeroId, StringComparison.OrdinalIgnoreCase))?.Name;
        return string.IsNullOrWhiteSpace(strName) ? "" : strName;
    }

    public static bool ShouldShowRecentHero(bool bLogin, string? strHeroName) => bLogin && !string.IsNullOrWhiteSpace(strHeroName);

    public static bool CanEnterDirectly(
        bool bQuickEnter,
        int nHeroCount,
        bool bHasSelected,
        bool bNamingTutorialCompleted,
        string? strHeroName
    ) => nHeroCount > 0 && bQuickEnter && bHasSelected && bNamingTutorialCompleted && !string.IsNullOrWhiteSpace(strHeroName);

    public static EnLobbyInfoAction ResolveLobbyInfoAction(
        bool bQuickEnter,
        int nHeroCount,
        bool bHasSelected,
        bool bNamingTutorialCompleted,
        string? strHeroName
    ) =>
        nHeroCount < 1 ? EnLobbyInfoAction.CreateCharacter
        : CanEnterDirectly(bQuickEnter, nHeroCount, bHasSelected, bNamingTutorialCompleted, strHeroName) ? EnLobbyInfoAction.DirectEnterGame
        : EnLobbyInfoAction.SelectCharacter;

    /// <summary>Only the first tap on the opening screen counts.</summary>
    public static bool ShouldArmQuickEnter(bool bFromScreen, bool bAlreadyTouched) => bFromScreen && !bAlreadyTouched;
}
