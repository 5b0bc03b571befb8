using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// The hero's party on the map. Members nearby are visible to the client; for the others, the server is asked for one position a second.
public partial class CsMapArea
{
    readonly Dictionary<Guid, HeroPositionResponseBody> m_dicWhereabouts = [];
    int m_nAsked;

    static CsPartyMember[] Others =>
        [.. MyHero.Party?.PartyMemberList.Where(member => member.Id != MyHero.HeroId && member.IsLoggedIn) ?? []];

    protected override void EverySecond()
    {
        // Commands sent while another is waiting for its answer are dropped, so only ask about members out of sight.
        if (Array.FindAll(Others, member => Seen(member.Id) == null) is { Length: > 0 } far)
        {
            var guidHeroId = far[m_nAsked++ % far.Length].Id;
            CsCommandEventManager.Instance.SendHeroPosition(guidHeroId, answer => m_dicWhereabouts[guidHeroId] = answer);
        }
        DisplayParty();
    }

    void DisplayParty() => Rows.Fill(m_rtrMap.Node.Get("PartyList"), m_goMinimapIcon,
        Others.Select(member => (member.Name, Position: PositionOf(member.Id))).Where(member => member.Position != null), DrawCompanion);

    static Vector3? Seen(Guid guidHeroId) =>
        Data.ListHeroObjectInfo.Find(hero => hero.GetHeroId() == guidHeroId) is var seen && EngineObject.Exists(seen)
            ? seen.GetTransform().Position
            : null;

    /// <summary>Null if the member isn't on the displayed map.</summary>
    Vector3? PositionOf(Guid guidHeroId) =>
        m_nLocationId == PlayerLocationId && Seen(guidHeroId) is { } vtSeen ? vtSeen
        : m_dicWhereabouts.GetValueOrDefault(guidHeroId) is { isLoggedIn: true } told
        && told.locationId == m_nLocationId
        && told.locationParam == MyHero.InitEntranceLocationParam
            ? CsMrvnSession.Translate(told.position)
        : null;

    void DrawCompanion(Node icon, (string Name, Vector3? Position) member)
    {
        icon.Rect.Position = ToMap(member.Position!.Value);
        UI.SetImage(icon.Get("ImageIcon"), "GUI/PopupMap/ico_map_friend");
        GetLabel(icon, "Text").Text = member.Name;
    }
}
