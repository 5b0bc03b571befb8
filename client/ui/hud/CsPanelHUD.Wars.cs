/*
 * Chooses the icon that shows which side a nation's heroes take in a war on the territory where
 * the player is. GetWarIcon first works out the role in the own nation's war, then lets the ally's
 * war override it. IsHere decides whether a war is fought in this place, and the two Role methods
 * turn a nation id into an icon or null.
 */
namespace Mrvn;

// Marks attackers and defenders in a war on this territory.
public partial class CsPanelHUD
{
    const string c_strAttack = c_strCommon + "ico_mini_world_war_attack";
    const string c_strDefence = c_strCommon + "ico_mini_world_war_defence";
    const string c_strAlliance = c_strCommon + "ico_mini_world_war_alliance";

    static CsNationWarManager Wars => CsNationWarManager.Instance;

    /// <summary>
    /// The icon for the side that a nation's heroes are on, or null. Until it is over, an ally's war takes precedence over the nation's
    /// own.
    /// </summary>
    static string? GetWarIcon(int nLevel, int nNationId)
    {
        if (nLevel < Config.PvpMinHeroLevel)
            return null;
        var strIcon = Wars.GetMyHeroNationWarDeclaration() is { } own && IsHere(own) ? RoleInOwnWar(own, nNationId) : null;
        // An ally's declaration that is neither running nor over gives null, even if the own war
        // is here. A running one without a role for this nation falls back to strIcon.
        return Wars.GetNationWarDeclaration(Allied(OwnNationId)) switch
        {
            null or { Status: (int)EnNationWarDeclaration.End } => strIcon,
            { Status: not (int)EnNationWarDeclaration.Current } => null,
            var war => (IsHere(war) ? RoleInAlliesWar(war, nNationId) : null) ?? strIcon,
        };
    }

    static bool IsHere(CsNationWarDeclaration war) =>
        war.Status == (int)EnNationWarDeclaration.Current && war.TargetNationId == MyHero.InitEntranceLocationParam
        && Data.GetContinent(MyHero.LocationId)?.IsNationWarTarget == true;

    /// <summary>
    /// The order counts: the warring nations are checked before the alliances. The last two cases
    /// cover the enemy's ally, who gets the enemy's icon.
    /// </summary>
    static string? RoleInOwnWar(CsNationWarDeclaration war, int nNationId) =>
        nNationId == war.NationId ? c_strAttack
        : nNationId == war.TargetNationId ? c_strDefence
        : nNationId == Allied(OwnNationId) ? c_strAlliance
        : war.NationId == OwnNationId ? (nNationId == Allied(war.TargetNationId) ? c_strDefence : null)
        : nNationId == Allied(war.NationId) ? c_strAttack : null;

    static string? RoleInAlliesWar(CsNationWarDeclaration war, int nNationId)
    {
        var nAlly = Allied(OwnNationId);
        if (nNationId == nAlly)
            return c_strAlliance;
        // If the ally attacks, the own nation gets the attack icon, and the foe and the foe's ally
        // get the defence icon. If the ally defends, it is the reverse.
        var bAttacks = war.NationId == nAlly;
        if (nNationId == OwnNationId)
            return bAttacks ? c_strAttack : c_strDefence;
        var nFoe = bAttacks ? war.TargetNationId : war.NationId;
        return nNationId != nFoe && nNationId != Allied(nFoe) ? null : bAttacks ? c_strDefence : c_strAttack;
    }
}
