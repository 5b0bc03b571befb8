/*
 * Keeps one icon on the map for each listed monster and NPC, and one for each portal of the
 * continent on display. Update calls DrawUnits every frame to move and turn the unit icons, while
 * DrawPortals runs only when MinimapChange puts up a place. Icons of units that are gone are
 * parked under m_trDisableList, and AddObject takes from there, for either kind, before it creates
 * a new one. InitializeIcons must have run before both.
 */
namespace Mrvn;

// Monsters, NPCs and portals. Unused icons are kept for the next unit.
public partial class CsPanelMiniMap
{
    const float c_flPortalSize = 32;

    Template m_goMiniObject;
    Node m_trPortalList;
    Node m_trDisableList;
    UnitIcons m_monsters;
    UnitIcons m_npcs;

    /// <summary>The icons of one kind of unit, keyed by unit.</summary>
    sealed class UnitIcons(Node trList, string strSprite)
    {
        public readonly Node List = trList;
        public readonly Sprite? Sprite = UI.LoadAsset<Sprite>(strSprite);
        public readonly Dictionary<object, Node> Icons = [];
    }

    void InitializeIcons()
    {
        (m_trPortalList, m_trDisableList) = (Get<Node>(c_strMap + "/PortalList"), Get<Node>(c_strMap + "/DisableList"));
        m_monsters = new(Get<Node>(c_strMap + "/MonsterList"), "GUI/PopupMap/ico_minimap_monster");
        m_npcs = new(Get<Node>(c_strMap + "/NpcList"), "GUI/PopupMap/ico_minimap_npc");
    }

    /// <summary>
    /// Portals stand still, so only their turn is refreshed here; their positions were set by
    /// DrawPortals.
    /// </summary>
    void DrawUnits(float flTurn)
    {
        DrawUnits(m_monsters, Data.ListMonsterObjectInfo, monster => monster.GetTransform(), flTurn);
        DrawUnits(m_npcs, Data.ListNpcObjectInfo, npc => npc.GetTransform(), flTurn);
        foreach (var portal in m_trPortalList.Children)
            portal.Rect.Turn = flTurn;
    }

    void DrawUnits<T>(UnitIcons kind, List<T> units, Func<T, Node> nodeOf, float flTurn) where T : class
    {
        // Parking comes before adding, so an icon freed in this frame can serve a new unit in the
        // loop below.
        foreach (var (unit, icon) in kind.Icons)
            if (!units.Contains((T)unit))
            {
                // Removing entries does not break the enumeration of a Dictionary in current .NET,
                // but adding one here would.
                kind.Icons.Remove(unit);
                icon.Parent = m_trDisableList;
            }
        foreach (var unit in units)
        {
            if (!kind.Icons.TryGetValue(unit, out var icon))
                kind.Icons[unit] = icon = AddObject(kind.List, kind.Sprite);
            icon.Rect.Position = ConvertPosition(nodeOf(unit).Position);
            icon.Rect.Turn = flTurn; // upright even if the map is rotated
        }
    }

    Node AddObject(Node trList, Sprite? sprite)
    {
        var icon = m_trDisableList.Children is [var idle, ..] ? idle : m_goMiniObject.Create(m_trDisableList);
        icon.Parent = trList;
        // A parked icon may have belonged to the other kind of unit, so its sprite is set again on
        // each use.
        icon.Get<Image>().Sprite = sprite;
        Place(icon.Rect);
        return icon;
    }

    /// <summary>Positions an icon by its centre, measured from the map's lower left corner.</summary>
    static void Place(Rect icon)
    {
        icon.Anchor(0, 0);
        icon.Pivot = new(.5f);
    }

    void DrawPortals(List<CsPortal> portals)
    {
        foreach (var icon in m_trPortalList.Children)
            icon.DestroyNow();
        var sprite = UI.LoadAsset<Sprite>("GUI/PopupMap/ico_map_portal");
        foreach (var portal in portals)
        {
            var icon = m_goMiniObject.Create(m_trPortalList, portal.Name);
            icon.Get<Image>().Sprite = sprite;
            icon.Rect.Size = new(c_flPortalSize);
            Place(icon.Rect);
            // Computed once, so MinimapChange has to set the place and its magnification before it
            // calls DrawPortals.
            icon.Rect.Position = ConvertPosition(portal.Position);
        }
    }
}
