namespace Mrvn;

// The hero's current target: chosen by the player, by a skill, or because it is near.
public partial class CsMyPlayer
{
    /// <summary>Normal: selected to look at or walk to. Enemy: to be attacked. Auto: merely near, until a skill is used.</summary>
    public enum EnPlayerTarget { Normal, Enemy, Auto }

    const float c_flCommonSkillAutoTargetRange = 10;
    const float c_flTabRange = 50;
    const int c_nMaxAutoCorners = 8;

    // Distances from which a target counts as out of sight
    const float c_flContinentReach = 20;
    const float c_flDungeonReach = 40;

    /// <summary>
    /// Seconds that the hero has to start moving towards a distant target. Otherwise it would be selected and dropped over and over.
    /// </summary>
    const float c_flToSetOut = .5f;

    Node? m_trTarget;
    float m_flChosen;

    /// <summary>The enemies that the key for the next target has passed, the latest last.</summary>
    readonly List<Node> m_listTabbed = [];

    /// <summary>The enemy that this key chose last. If the target is another one by now, it begins anew with the nearest.</summary>
    Node? m_trTabbed;

    /// <summary>The tag of the target shown on the screen. The target itself may have disappeared together with its place.</summary>
    string? m_strTold;
    EnPlayerTarget m_enTarget;
    Node? m_goSelectMark;

    public Node? Target => m_trTarget;
    public Node? TargetEnemy => m_enTarget == EnPlayerTarget.Enemy ? m_trTarget : null;
    public bool IsTargetEnemy => m_enTarget == EnPlayerTarget.Enemy && m_trTarget != null;
    public bool IsTargetNormal => m_enTarget == EnPlayerTarget.Normal && m_trTarget != null;

    public void SelectTarget(Node? tr, bool bSelect) => SelectTarget(tr, bSelect, EnPlayerTarget.Normal);
    public void SelectTargetEnemy(Node? tr, bool bSelect) => SelectTarget(tr, bSelect, EnPlayerTarget.Enemy);

    /// <param name="bSelect">Whether to show the ring below the target.</param>
    public void SelectTarget(Node? tr, bool bSelect, EnPlayerTarget enTarget)
    {
        ResetTarget();
        if (Ingame == null)
            tr = null; // the hero is leaving the place
        if (tr != null)
            TellOf(tr);
        m_strTold = tr == null ? null : tr.Tag;
        ShowMark(bSelect ? tr : null);
        (m_trTarget, World.TargetTransform, m_enTarget, m_flChosen) = (tr, tr, enTarget, Time.Now);
    }

    static void TellOf(Node tr)
    {
        switch (tr.Tag)
        {
            case "Hero" or "EnemyHero":
                ToUI.OnEventSelectHeroInfo(Ingame!.GetHeroId(tr));
                Ingame.SelectHero(tr, true);
                break;
            case "Monster": ToUI.OnEventSelectMonsterInfo(Ingame!.GetInstanceId(tr), 1); break;
            case "Cart" or "EnemyCart": ToUI.OnEventSelectCartInfo(Ingame!.GetInstanceId(tr)); break;
        }
    }

    void ShowMark(Node? tr)
    {
        if (m_goSelectMark == null && !m_bIsDestroying)
            m_goSelectMark = World.LoadAsset<Template>("Prefab/TargetRing")?.Create(Node);
        if (m_goSelectMark == null)
            return;
        m_goSelectMark.SetParent(tr == null ? Node : tr, false);
        m_goSelectMark.LocalPosition = new(0, 0.2f, 0);
        m_goSelectMark.Active = tr != null;
        if (tr == null)
            return;
        var bFoe = IsSelectable(tr) && IsOpenToAttack(tr);
        (m_goSelectMark.Get("Foe").Active, m_goSelectMark.Get("Friend").Active) = (bFoe, !bFoe);
    }

    public void ResetTarget()
    {
        if (m_goSelectMark != null)
            ShowMark(null);
        switch (m_strTold)
        {
            case "Hero" or "EnemyHero": ToUI.OnEventSelectHeroInfoStop(); break;
            case "Monster": ToUI.OnEventSelectMonsterInfoStop(); break;
            case "Cart" or "EnemyCart": ToUI.OnEventSelectCartInfoStop(); break;
        }
        m_strTold = null;
        (m_trTarget, World.TargetTransform, m_enTarget) = (null, null, EnPlayerTarget.Normal);
    }

    public void TargetEnemyDead() => ResetTarget();

    public bool ChangeTargetAutoToEnemy()
    {
        if (m_enTarget != EnPlayerTarget.Auto || m_trTarget == null)
            return false;
        m_enTarget = EnPlayerTarget.Enemy;
        return true;
    }

    /// <summary>
    /// The nearest object to vtPosNear with this tag, among those within a radius of vtPosFind. Ids below 0 match anything.
    /// </summary>
    public static Node? FindTarget(
        Vector3 vtPosFind,
        Vector3 vtPosNear,
        string strLayer,
        string strObject,
        float flRadius,
        int nResourceId,
        long lInstanceId
    ) => FindTarget(vtPosFind, vtPosNear, strLayer, flRadius, tr => tr.Tag == strObject && IsAskedFor(tr, nResourceId, lInstanceId));

    /// <summary>The nearest monster that matches.</summary>
    public static Node? FindTarget(Vector3 vtPos, float flRadius, Predicate<Node> isWanted) =>
        FindTarget(vtPos, vtPos, "Monster", flRadius, isWanted);

    public static Node? FindTarget(Vector3 vtPosFind, Vector3 vtPosNear, string strLayer, float flRadius, Predicate<Node> isWanted)
    {
        var (trBest, flBest) = ((Node?)null, flRadius * 2);
        foreach (var col in Physics.OverlapSphere(vtPosFind, flRadius, Physics.Layers(strLayer)))
        {
            var fl = Vector3.Distance(vtPosNear, col.Node.Position);
            if (fl < flBest && !IsOthersPrey(col.Node) && isWanted(col.Node))
                (trBest, flBest) = (col.Node, fl);
        }
        return trBest;
    }

    static bool IsAskedFor(Node tr, int nResourceId, long lInstanceId) => (nResourceId < 0 && lInstanceId < 0)
        || (
            tr.Find<IInteractionObject>() is { } thing
            && (nResourceId < 0 || thing.GetSpecificId() == nResourceId)
            && (lInstanceId < 0 || thing.GetInstanceId() == lInstanceId)
        );

    /// <summary>The nearest enemy. Enemy heroes take precedence over nearer monsters, if they can be attacked.</summary>
    public Node? FindBestTarget(Vector3 vtPosFind, Vector3 vtPosNear, float flFindRange) =>
        FindBestTarget(vtPosFind, vtPosNear, flFindRange, static _ => true);

    /// <summary>The same for a hero who approaches automatically.</summary>
    public Node? FindBestPrey(Vector3 vtPosFind, Vector3 vtPosNear, float flFindRange) =>
        FindBestTarget(vtPosFind, vtPosNear, flFindRange, tr => CanComeNear(tr.Position));

    /// <summary>The same for the player, who may also aim at an enemy that can't be reached if there is no other.</summary>
    Node? FindBestTarget(float flFindRange)
    {
        var trPrey = FindBestPrey(Node.Position, Node.Position, flFindRange);
        return trPrey != null ? trPrey : FindBestTarget(Node.Position, Node.Position, flFindRange);
    }

    Node? FindBestTarget(Vector3 vtPosFind, Vector3 vtPosNear, float flFindRange, Predicate<Node> isFit)
    {
        var trHero = IsAfterHeroes
            ? FindTarget(vtPosFind, vtPosNear, "Hero", flFindRange, tr => tr.Tag == "EnemyHero" && IsOpenToAttack(tr) && isFit(tr))
            : null;
        return trHero != null ? trHero : FindTarget(vtPosFind, vtPosNear, "Monster", flFindRange, tr => tr.Tag == "Monster" && isFit(tr));
    }

    /// <summary>The nearest enemy that attacks the hero, preferably a rival.</summary>
    public Node? FindAttacker(float flRange)
    {
        var trRival = FindAttackingRival();
        return trRival != null ? trRival : FindTarget(Node.Position, flRange, IsAttacker);
    }

    Node? FindAttackingRival() =>
        IsAfterHeroes ? FindTarget(Node.Position, Node.Position, "Hero", Config.StandingBattleRange, IsAttacker) : null;

    /// <summary>In safe mode, heroes leave each other alone. In a monster's body or on its back, they can only hurt monsters.</summary>
    bool IsAfterHeroes => !m_bSafeMode && !IsTransformationStateMonster() && !IsTransformationStateTame();

    // The key for the next target

    void OnEventTab()
    {
        if (m_csSkillStatus.IsStatusPlay)
            return;
        if (IsTargetEnemy)
            FindTabTartget();
        else
        {
            m_listTabbed.Clear();
            SelectTargetEnemy(FindBestTarget(c_flTabRange), true);
        }
    }

    /// <summary>The nearest enemy that hasn't had its turn, or else the one whose turn was longest ago.</summary>
    void FindTabTartget()
    {
        if (TargetEnemy != m_trTabbed)
            m_listTabbed.Clear();
        m_listTabbed.Remove(TargetEnemy!);
        m_listTabbed.Add(TargetEnemy!);
        m_trTabbed = Physics.OverlapSphere(Node.Position, c_flTabRange, Physics.Layers("Monster", "Hero"))
            .Select(col => col.Node)
            .Where(IsSelectable)
            .MinBy(tr => (m_listTabbed.IndexOf(tr), GetDistanceFormTarget(tr.Position)));
        SelectTargetEnemy(m_trTabbed, true);
    }

    static bool IsSelectable(Node tr) => tr.Tag is "Monster" or "EnemyHero" or "EnemyCart" && !IsOthersPrey(tr);

    static bool IsOthersPrey(Node tr) => tr.Find<CsMonster>() is { IsOthersPrey: true };

    // Automatic selection

    /// <summary>Marks the nearest enemy while the player hasn't selected anything. Rivals take precedence over monsters.</summary>
    void AutoSelectTarget(float flFindRange)
    {
        if (Dead || (m_trTarget != null && m_enTarget != EnPlayerTarget.Auto))
            return;
        var trBest = Physics.OverlapSphere(
                Node.Position,
                flFindRange,
                IsAfterHeroes ? Physics.Layers("Monster", "Hero") : Physics.Layers("Monster")
            )
            .Select(col => col.Node)
            .Where(tr => IsSelectable(tr) && IsTargetInDistance(tr.Position, flFindRange) && IsOpenToAttack(tr))
            .OrderBy(tr => (tr.Tag == "Monster", GetDistanceFormTarget(tr.Position)))
            .FirstOrDefault(tr => CanComeNear(tr.Position) && IsNavMeshCornerCountIn(tr.Position, c_nMaxAutoCorners));
        if (trBest != m_trTarget)
            SelectTarget(trBest, true, EnPlayerTarget.Auto);
    }

    void OverDistanceResetTarget()
    {
        if (m_trTarget == null && m_strTold != null)
            ResetTarget(); // it is no longer visible
        if (
            m_trTarget != null
            && !(IsSent && IsTargetNormal) // he is on his way to somebody who may be farther away
            && m_csSkillStatus.IsStatusNo
            && Time.Now - m_flChosen > c_flToSetOut
            && !IsTargetInDistance(Ingame?.IsContinent() == true ? c_flContinentReach : c_flDungeonReach)
        )
            ResetTarget();
    }

    public bool IsTargetInDistance(float flDistance) => m_trTarget != null && IsTargetInDistance(m_trTarget.Position, flDistance);

    public bool SetTargetInHitRange(float flRange)
    {
        if (!IsTargetEnemy)
            SelectTargetEnemy(FindBestTarget(Node.Position, Node.Position, flRange), true);
        return IsTargetEnemy;
    }

    /// <summary>The nearest living monster, preferring those with mental strength.</summary>
    Node? FindMentalStrengthSkillTarget(CsJobCommonSkill? csJobCommonSkill)
    {
        var flRange = Math.Max(Math.Max(Config.StandingBattleRange, csJobCommonSkill?.CastRange ?? 0), c_flCommonSkillAutoTargetRange);
        return Data.ListMonsterObjectInfo
            .Where(EngineObject.Exists)
            .Where(monster =>
                monster.GetHp() > 0
                && monster.GetTransform() is var tr
                && tr != null
                && tr.ActiveInTree
                && IsSelectable(tr)
                && tr.Find<Collider>() is { Enabled: true }
                && IsTargetInDistance(tr.Position, flRange)
            )
            .OrderByDescending(monster => monster.GetMaxMentalStrength() >= 1)
            .ThenBy(monster => GetDistanceFormTarget(monster.GetTransform().Position))
            .Select(monster => monster.GetTransform()).FirstOrDefault();
    }

    /// <summary>A dungeon's button has selected a monster: the hero and the camera turn to it.</summary>
    public void NetEventSelectMonster(Node trMonster)
    {
        Log.Info("NetEventSelectMonster");
        SelectTargetEnemy(trMonster, true);
        if (!m_csSkillStatus.IsStatusPlayAnim)
            LookAtPosition(trMonster.Position);
        var vtWay = trMonster.Position - Node.Position;
        if (World.InGameCamera != null)
            World.InGameCamera.ChangeCamera(
                bUpDown: false,
                bRightLeft: true,
                bZoom: false,
                0,
                float.DegreesToRadians(Pose.Circle(float.RadiansToDegrees(MathF.Atan2(vtWay.X, vtWay.Z)))),
                0,
                0.5f
            );
    }
}
