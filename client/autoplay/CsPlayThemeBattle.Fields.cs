namespace Mrvn;

// What to do when nothing is left to hunt nearby.
public partial class CsPlayThemeBattle
{
    /// <summary>How long to look around before moving on, in seconds.</summary>
    const float c_flPatience = 3;

    /// <summary>Within this distance of its centre the hero is in a hunting area, and waits there until its monsters return.</summary>
    const float c_flOnField = 10;

    /// <summary>Areas whose monsters are this much stronger or weaker than the hero are skipped.</summary>
    internal const int c_nLevelsAbove = 3, c_nLevelsBelow = 10;

    /// <summary>Since when no target has been in sight; 0 while there is one.</summary>
    float m_flAlone;

    /// <summary>An area with monsters, or an objective of a war.</summary>
    sealed record Field(string Name, int Level, Vector3 Position);

    /// <summary>The area the hero is heading for.</summary>
    Field? m_fieldAhead;

    void ForgetFields() => (m_flAlone, m_fieldAhead) = (0, null);

    bool HasWaited()
    {
        if (m_flAlone == 0)
            m_flAlone = Time.Now;
        return Time.Now - m_flAlone >= c_flPatience;
    }

    void LookElsewhere(CsMyPlayer player)
    {
        // Quests choose the next target themselves.
        if (Ingame.AutoBattleMode != EnBattleMode.Auto || player.IsAutoPlaying)
            return;
        if (!HasWaited())
            return;
        if (Ingame.IngameManagement?.IsContinent() != true && !CsGuildManager.IsOnIsland)
        {
            CsDungeonKind.StartAutoPlay(); // the dungeon knows where its next monsters are
            return;
        }
        if (Fields.Any(field => player.IsTargetInDistance(field.Position, c_flOnField)))
            return;
        var field = NearestField(player.Node.Position);
        // The hero had already set out for this area but isn't there, so it can't be reached.
        if (field == null || field == m_fieldAhead)
        {
            player.ResetBattleMode();
            Say("UI_HUNT_NOBODY");
            return;
        }
        (m_flAlone, m_fieldAhead) = (0, field);
        player.MoveToPos(field.Position, c_flOnField / 2, false);
        Say("UI_HUNT_ELSEWHERE", field.Name);
    }

    IEnumerable<Field> Fields => War.IsAroundMyHero ? Posts
        : (CsGameData.Instance.GetContinentByLocationId(m_csMyHeroInfo!.LocationId)?.ContinentMapMonsterList ?? [])
            .Select(home => new Field(home.MonsterInfo.Name, home.MonsterInfo.Level, new(home.XPosition, home.YPosition, home.ZPosition)));

    Field? NearestField(Vector3 vtHero) => Fields
        .Where(field => field.Level - m_csMyHeroInfo!.Level is >= -c_nLevelsBelow and <= c_nLevelsAbove)
        .MinBy(field => Vector3.Distance(field.Position, vtHero));

    // In a war

    static CsNationWarManager War => CsNationWarManager.Instance;

    /// <summary>The objectives still standing: attackers go for them, and defenders wait for the attackers there.</summary>
    IEnumerable<Field> Posts => CsGameData.Instance.NationWar!.NationWarMonsterArrangeList
        .Where(post => post.Continent?.LocationId == m_csMyHeroInfo!.LocationId && War.GetMonster(post.ArrangeId) != null)
        .Select(post => new Field(CsPopupNationWarInfo.NameOf(post), m_csMyHeroInfo!.Level, post.Position));

    static void Say(string strKey, string strName = "") =>
        CsGameEventUIToUI.Instance.OnEventToastMessage(
            EnToastType.Normal,
            CsConfiguration.Instance.GetString(strKey, strName)
        );
}
