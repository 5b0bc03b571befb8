using ClientCommon;

namespace Mrvn;

// Where nobody is left to hunt.
public partial class CsPlayThemeBattle
{
    /// <summary>A moment to look around.</summary>
    const float c_flPatience = 3;

    /// <summary>So near to its middle the hero is on a field, and waits there until its monsters are back.</summary>
    const float c_flOnField = 10;

    /// <summary>Nobody goes after those who are that much stronger, or so weak that they are no prey any more.</summary>
    const int c_nLevelsAbove = 3, c_nLevelsBelow = 10;

    /// <summary>Since when nobody is in sight; 0 while there is somebody.</summary>
    float m_flAlone;

    /// <summary>Where somebody lives, or what a war is about.</summary>
    sealed record Field(string Name, int Level, Vector3 Position);

    /// <summary>Where the hero is going.</summary>
    Field? m_fieldAhead;

    void ForgetFields() => (m_flAlone, m_fieldAhead) = (0, null);

    void LookElsewhere(CsMyPlayer player)
    {
        // Dungeons and quests say themselves who comes next.
        if (Ingame.AutoBattleMode != EnBattleMode.Auto || player.IsAutoPlaying || Ingame.IngameManagement?.IsContinent() != true && !CsGuildManager.IsOnIsland)
            return;
        if (m_flAlone == 0)
            m_flAlone = Time.Now;
        if (Time.Now - m_flAlone < c_flPatience)
            return;
        if (Fields.Any(field => player.IsTargetInDistance(field.Position, c_flOnField)))
            return;
        var field = NearestField(player.Node.Position);
        // Who has set out and stands somewhere else finds no way there.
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

    /// <summary>Attackers go for the posts that still stand, and there the others wait for them.</summary>
    IEnumerable<Field> Posts => CsGameData.Instance.NationWar!.NationWarMonsterArrangeList
        .Where(post => post.Continent?.LocationId == m_csMyHeroInfo!.LocationId && War.GetMonster(post.ArrangeId) != null)
        .Select(post => new Field(CsPopupNationWarInfo.NameOf(post), m_csMyHeroInfo!.Level, post.Position));

    /// <summary>Whoever fights in a war leaves alone what grazes beside it, unless it bites him.</summary>
    bool IsWorthIt(Node trMonster) => !War.IsAroundMyHero || CsMyPlayer.IsAttacker(trMonster)
        || trMonster.Find<CsMonster>() is { } monster && (monster.InstanceType == MonsterInstanceType.NationWarMonster || monster.MonsterInfo!.Level >= m_csMyHeroInfo!.Level - c_nLevelsBelow);

    static void Say(string strKey, string strName = "") =>
        CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, string.Format(CsConfiguration.Instance.GetString(strKey), strName));
}
