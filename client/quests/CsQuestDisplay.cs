namespace Mrvn;

/// <summary>Which quests the player wants on the board, stored per hero. By default all are shown.</summary>
public static class CsQuestDisplay
{
    const int c_nHidden = 0, c_nShown = 1;

    static string KeyOf(EnQuestType enType, int nParam) =>
        $"{CsGameData.Instance.MyHeroInfo!.HeroId:D}{enType}{(nParam == 0 ? "" : nParam)}";

    public static bool IsShown(EnQuestType enType, int nParam) => Settings.GetInt(KeyOf(enType, nParam), c_nShown) == c_nShown;

    public static void Set(EnQuestType enType, int nParam, bool bShown)
    {
        Settings.Set(KeyOf(enType, nParam), bShown ? c_nShown : c_nHidden);
        Settings.Save();
    }

    /// <summary>Called when a quest ends, so that the next one of its kind is shown again.</summary>
    public static void Reset(EnQuestType enType, int nParam)
    {
        if (!IsShown(enType, nParam))
            Set(enType, nParam, true);
    }
}
