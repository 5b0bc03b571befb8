namespace Mrvn;

// The posts of a war fought in this territory, and where the attackers come from.
public partial class CsMapArea
{
    const string c_strArrow = "GUI/PopupMap/ico_world_war_arrow";

    /// <summary>The rotation that the template gives each arrow.</summary>
    readonly Dictionary<Node, float> m_dicTurn = [];

    Template m_goMinimapNationWarMonsterIcon;

    static CsNationWarManager War => CsNationWarManager.Instance;

    /// <summary>The war of the hero's nation, if he is in the attacked territory.</summary>
    static CsNationWarDeclaration? WarHere =>
        War.MyNationWarDeclaration is { Status: (int)EnNationWarDeclaration.Current } war
        && war.TargetNationId == MyHero.InitEntranceLocationParam
            ? war
            : null;

    void DisplayWar()
    {
        var war = m_nLocationId == Data.GuildTerritory?.LocationId ? null : WarHere;
        var posts =
            war == null || Data.NationWar == null
                ? []
                : Data.NationWar.NationWarMonsterArrangeList.FindAll(post => post.Continent?.LocationId == m_nLocationId);
        Rows.Fill(m_rtrMap.Node.Get("IconList"), m_goMinimapNationWarMonsterIcon, posts, DrawPost);
        foreach (
            var arrows in Get<Node>("PanelMap/ImageBackGround")
                .Children.Where(child => child.Name.StartsWith("NationWarArrow", StringComparison.Ordinal))
        )
        {
            arrows.Active = war != null && arrows.Name == "NationWarArrow" + m_nLocationId;
            if (arrows.Active)
                DrawArrows(arrows, war!.NationId == MyHero.Nation?.NationId);
        }
    }

    void DrawPost(Node icon, CsNationWarMonsterArrange post)
    {
        icon.Rect.Position = ToMap(post.Position);
        UI.SetImage(icon.Get("ImageIcon"), "GUI/PopupMap/ico_world_war_position_mini_" + post.ArrangeId);
        icon.Get("ImageBattleIcon").Active = War.IsNationWarMonsterInBattle(post.ArrangeId);
    }

    /// <summary>Arrows of our own attack are blue. For an enemy attack they point the other way.</summary>
    void DrawArrows(Node arrows, bool bOwnAttack)
    {
        foreach (var arrow in arrows.Children)
        {
            m_dicTurn.TryAdd(arrow, arrow.Rect.Turn);
            arrow.Rect.Turn = m_dicTurn[arrow] + (bOwnAttack ? 0 : 180);
            UI.SetImage(arrow, c_strArrow + (bOwnAttack ? 1 : 3));
        }
    }
}
