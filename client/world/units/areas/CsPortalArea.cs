using System.Globalization;

namespace Mrvn;

/// <summary>
/// A portal to another place. It sends one request each time the hero enters; after a refusal, the hero can step out and try again, or
/// set out automatically once more.
/// </summary>
public class CsPortalArea : CsBaseArea
{
    public enum EnPortalType { Continent, UndergroundMaze, RuinsReclaim }

    CsPortal? m_csPortal;
    CsUndergroundMazePortal? m_csUndergroundMazePortal;
    CsRuinsReclaimPortal? m_csRuinsReclaimPortal;
    bool m_bSendPortalEnter;
    EnPortalType m_enPortalType;
    readonly CsSimpleTimer m_csSimpleTimer = new();

    int PortalId => m_csPortal?.PortalId ?? m_csUndergroundMazePortal?.PortalId ?? m_csRuinsReclaimPortal?.PortalId ?? 0;

    public void Init(CsPortal csPortal)
    {
        m_csPortal = csPortal;
        SetUp(EnPortalType.Continent, csPortal.Position, csPortal.Radius);
        m_csSimpleTimer.Init(0.2f);
    }

    public void Init(CsUndergroundMazePortal csUndergroundMazePortal)
    {
        var portal = m_csUndergroundMazePortal = csUndergroundMazePortal;
        SetUp(EnPortalType.UndergroundMaze, new(portal.XPosition, portal.YPosition, portal.ZPosition), portal.Radius);
        Node.Angles = new(0, portal.YRotation, 0);
        m_csSimpleTimer.Init(0.2f);
    }

    public void Init(CsRuinsReclaimPortal csRuinsReclaimPortal)
    {
        var portal = m_csRuinsReclaimPortal = csRuinsReclaimPortal;
        SetUp(EnPortalType.RuinsReclaim, new(portal.XPosition, portal.YPosition, portal.ZPosition), portal.Radius);
    }

    void SetUp(EnPortalType enPortalType, Vector3 vtPosition, float flRadius)
    {
        m_enPortalType = enPortalType;
        Node.Name = PortalId.ToString(CultureInfo.InvariantCulture);
        Node.Position = vtPosition;
        SetRange(flRadius);
    }

    /// <summary>Also called when the hero returns after a refusal.</summary>
    protected override void EnterAction() => EnterPortal();

    // A hero who arrived through this portal is inside it from the start.
    protected override void StayAction()
    {
        if (m_csSimpleTimer.CheckSetTimer() && (!m_bSendPortalEnter || IsLate || IsAskedAgain))
            EnterPortal();
    }

    bool IsLate => m_enPortalType == EnPortalType.Continent
        && PortalId
            == (
                CsCartManager.Instance.IsMyHeroRidingCart
                    ? CsCartManager.Instance.LatePortalId
                    : CsCommandEventManager.Instance.LatePortalId
            );

    /// <summary>The portal is closed to the hero, who stands in it, and his new automatic way leads through it all the same.</summary>
    bool IsAskedAgain =>
        m_enPortalType == EnPortalType.Continent
        && PortalId == CsCommandEventManager.Instance.ClosedPortalId
        && !CsCartManager.Instance.IsMyHeroRidingCart
        && MyHero is var player
        && player != null
        && player.IsLedTo(Node.Position);

    static CsMyPlayer? MyHero => CsGameData.Instance.MyHeroTransform is var hero && hero != null ? hero.Find<CsMyPlayer>() : null;

    protected override void ExitAction() => m_bSendPortalEnter = false;

    /// <summary>
    /// A portal on the way doesn't take along a hero who is automatically walking somewhere else, chasing an enemy, or busy with a quest in
    /// this place, even if the player lets him follow the shown way.
    /// </summary>
    bool IsPassedBy =>
        MyHero is var player
        && player != null
        && player.State switch
        {
            CsHero.EnState.MoveForSkill or CsHero.EnState.Attack => true,
            CsHero.EnState.MoveToPos when Vector3.Distance(player.MovePos, Node.Position) > Get<SphereCollider>().Radius + 1 => true,
            CsHero.EnState.MoveToPos or CsHero.EnState.MoveByJoystic or CsHero.EnState.Idle
                when player.AutoPlay is CsPlayThemeQuest { StaysHere: true } => true,
            _ => player.IsHunting,
        };

    void EnterPortal()
    {
        if (PortalId == 0 || IsPassedBy)
            return;
        m_bSendPortalEnter = true;
        if (m_enPortalType == EnPortalType.RuinsReclaim)
            CsDungeonManager.Instance.RuinsReclaimPortalEnter(PortalId);
        else if (m_enPortalType == EnPortalType.UndergroundMaze)
            CsDungeonManager.Instance.UndergroundMazePortalEnter(PortalId);
        else if (CsCartManager.Instance.IsMyHeroRidingCart)
            CsCartManager.Instance.CartPortalEnter(PortalId);
        else
            CsGameEventToUI.Instance.OnEventPortalEnter(PortalId);
        CsIngameData.Instance.IngameManagement?.PortalAreaEnter(PortalId);
    }
}
