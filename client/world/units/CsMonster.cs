/*
 * Sets up a monster from the server's data, gives it a collider, HUD and animator, and cleans up
 * after it. Init comes first: it finds the components, fills the fields, places the node, joins
 * the shared ListMonsterObjectInfo and has SetInstanceType adapt tag, collider and HUD to the kind
 * of monster. From then on OnStateChanged and AfterUpdate keep the HUD current, while
 * BossStateSetting and BossAppearSkip steer m_bAppear and the animator. Destroyed takes the
 * monster out of the selection, the list, the HUD and the dungeon event, and may end the dungeon.
 */
using System.Globalization;
using ClientCommon;

namespace Mrvn;

/// <summary>
/// A monster. The server keeps its state, orders its attacks and assigns a hero as its owner. The owner's client lets it patrol or chase
/// and reports its position; all other clients follow those reports.
/// </summary>
public partial class CsMonster : CsMoveUnit, IInteractionObject, IMonsterObjectInfo
{
    /// <summary>
    /// The numbers differ from those of EnAnimStatus, so one can't be cast to the other: Walk is 3
    /// here but 1 for the animator.
    /// </summary>
    public enum EnState { Idle, Attack, Chase, Walk, Run, Damage, Dominate, Dead }

    /// <summary>Values of the animator's "status" parameter.</summary>
    public enum EnAnimStatus { Idle, Walk, Run, Skill01, Skill02, Skill03, Skill04, Dead }

    /// <summary>Controller: the owner's client lets it patrol. Target: it is chasing its owner.</summary>
    public enum EnOwnership { None, Controller, Target }

    public enum EnStoryMonsterType { Normal = 1, Boss, Tame }

    const string c_strAnimStatus = "status";
    const string c_strAnimDamage = "damage";
    const string c_strAnimDead = "dead";
    const string c_strAnimRunDamage = "rundamage";
    const string c_strAnimAppear = "appear";
    const string c_strAnimSkip = "skip";
    /// <summary>
    /// Init takes this as the attack distance when the owner isn't this client's hero; otherwise it
    /// takes AttackStopRange.
    /// </summary>
    const float c_flStopRange = 0.3f;
    /// <summary>
    /// SetComponent hands this to m_timer, which paces the position reports, as in
    /// CsMonsterDungeonOsiris.Live.
    /// </summary>
    const float c_flReportInterval = 0.2f;

    /// <summary>How far the ground may be from a new monster. In a herd on a slope, all have the height of the herd's centre.</summary>
    const float c_flGroundSearch = 5;

    /// <summary>Seconds for which a newly spawned monster can't be hit.</summary>
    const float c_flSpawnProtection = 1;

    protected SoundSource? m_audioSource;
    protected CsMonsterInfo? m_csMonsterInfo;
    protected CapsuleCollider? m_capsuleCollider;
    protected Rect? m_rtfHUD;
    protected Vector3 m_vtSpawnedPosition;
    protected float m_flRotationY;
    protected int m_nMonsterId;
    protected int m_nMaxMentalStrength;
    protected int m_nMentalStrength;
    protected int m_nHalidomId;
    protected int m_nNationId;
    protected bool m_bAppear;
    /// <summary>
    /// Set by the server's data or by CsMonsterBoss.Started. Init keeps a value that is already
    /// true, so the two may come in either order.
    /// </summary>
    protected bool m_bBoss;
    protected bool m_bDungeonClear;
    protected bool m_bAttackAble;
    protected bool m_bMoveAble;
    protected bool m_bExclusive;
    /// <summary>
    /// Has a meaning only while m_bExclusive is set; IsOthersPrey tests both.
    /// </summary>
    protected Guid m_guidExclusiveHeroId;
    protected Guid m_guidOwnerId;
    protected MonsterInstanceType m_enMonsterInstanceType;
    protected EnState m_enState;
    protected EnOwnership m_enOwnerType;
    protected EnStoryMonsterType m_enStoryMonsterType = EnStoryMonsterType.Normal;

    public CsMonsterInfo? MonsterInfo => m_csMonsterInfo;
    public int MonsterId => m_nMonsterId;

    /// <summary>Whether a boss is making its appearance, during which it does nothing else.</summary>
    public bool Appear { get => m_bAppear; set => m_bAppear = value; }
    /// <summary>
    /// The setter goes through OnStateChanged, so the info panel of a selected monster follows the
    /// change. Init writes the field directly.
    /// </summary>
    public int MentalStrength { get => m_nMentalStrength; set { m_nMentalStrength = value; OnStateChanged(); } }
    public EnState State => m_enState;
    public EnOwnership OwnerType => m_enOwnerType;

    int IInteractionObject.GetSpecificId() => m_nMonsterId;
    public long GetInstanceId() => m_lInstanceId;
    public CsMonsterInfo GetMonsterInfo() => m_csMonsterInfo!;
    public Node GetTransform() => Node;
    public MonsterInstanceType InstanceType => m_enMonsterInstanceType;
    public int GetMaxHp() => m_nMaxHp;
    public int GetHp() => m_nHp;
    public int GetMaxMentalStrength() => m_nMaxMentalStrength;
    public int GetMentalStrength() => m_nMentalStrength;

    public bool IsIdleState() => m_enState == EnState.Idle;
    public bool IsStoryBossMonster() => m_enStoryMonsterType == EnStoryMonsterType.Boss;
    public bool IsStoryTameMonster() => m_enStoryMonsterType == EnStoryMonsterType.Tame;
    public bool IsStoryDungeonMonster() => m_enMonsterInstanceType == MonsterInstanceType.StoryDungeonMonster;
    public bool IsExpDungeonLakChargeMonster() => m_enMonsterInstanceType == MonsterInstanceType.ExpDungeonLakChargeMonster;

    /// <summary>Ids below 0 match every monster.</summary>
    public static bool IsMonster(int nMonsterId, Node? trMonster) =>
        Is(trMonster, monster => nMonsterId < 0 || monster.m_nMonsterId == nMonsterId);
    public static bool IsMonsterWithInstanceId(long lInstanceId, Node? trMonster) =>
        Is(trMonster, monster => monster.m_lInstanceId == lInstanceId);

    /// <summary>
    /// The tag counts as well as the component: soldiers of the hero's own nation are retagged
    /// "Npc" in SetInstanceType and so match no query.
    /// </summary>
    static bool Is(Node? trMonster, Predicate<CsMonster> match) =>
        trMonster != null && trMonster.Tag == "Monster" && trMonster.Find<CsMonster>() is { } monster && match(monster);

    protected static Node? MyHero => CsGameData.Instance.MyHeroTransform;
    protected static Guid MyHeroId => CsGameData.Instance.MyHeroInfo?.HeroId ?? default;

    bool IsSelected => CsIngameData.Instance.TargetTransform == Node;

    /// <summary>
    /// MyHeroId falls back to the default id while there is no hero info, which could equal an
    /// owner id that is just as empty. Hence a hero must be present too.
    /// </summary>
    protected bool IsPlayerOwner() => MyHero != null && m_guidOwnerId == MyHeroId;

    /// <summary>
    /// Being the owner isn't enough: with Controller, the monster is only patrolling on this
    /// client.
    /// </summary>
    public bool IsAfterMyHero => m_enOwnerType == EnOwnership.Target && IsPlayerOwner();

    /// <summary>
    /// IsHeld covers stun, blockade and suppression. A monster whose data forbids movement, or
    /// which has no animator, can't move either.
    /// </summary>
    protected bool IsMoveAble() => !m_bAttack && !m_bDead && m_animator != null && !IsHeld && m_bMoveAble;

    public void Init(
        CsMonsterInfo csMonsterInfo,
        long lInstanceId,
        MonsterInstanceType enMonsterInstanceType,
        int nMaxHp,
        int nHp,
        int nMaxMentalStrength,
        int nMentalStrength, Vector3 vtSpawnedPosition, float flSpawnedRotationY, Vector3 vtPosition, float flRotationY, Guid guidOwnerId,
        EnOwnership enOwnerType, bool bExclusive, Guid guidExclusiveHeroId, string? strExclusiveHeroName, int nNationId, bool bBoss)
    {
        // Must come first, as the collider, animator and timer are used further down.
        SetComponent();
        CsDungeonManager.Instance.EventDungeonResult += OnEventDungeonResult;
        (m_csMonsterInfo, m_nMonsterId, m_lInstanceId, m_enMonsterInstanceType) = (
            csMonsterInfo,
            csMonsterInfo.MonsterId,
            lInstanceId,
            enMonsterInstanceType
        );
        (m_nMaxHp, m_nMaxMentalStrength, m_nMentalStrength, Hp) = (nMaxHp, nMaxMentalStrength, nMentalStrength, nHp);
        (Name, Radius, Height) = (csMonsterInfo.Name, csMonsterInfo.Radius, csMonsterInfo.Scale * csMonsterInfo.Height);
        (m_flAttackDistance, m_bMoveAble, m_bAttackAble) = (
            guidOwnerId == MyHeroId ? csMonsterInfo.AttackStopRange : c_flStopRange, // onlookers follow it all the way
            csMonsterInfo.MoveEnabled,
            csMonsterInfo.AttackEnabled
        );
        (m_bExclusive, m_guidExclusiveHeroId, m_bBoss) = (bExclusive, guidExclusiveHeroId, m_bBoss || bBoss);
        (m_guidOwnerId, m_enOwnerType, m_nNationId) = (guidOwnerId, enOwnerType, nNationId);
        (m_vtSpawnedPosition, m_vtMovePos, m_vtPrevPos, m_vtSendPrevPos) = (vtSpawnedPosition, vtPosition, vtPosition, vtPosition);

        Node.Name = lInstanceId.ToString(CultureInfo.InvariantCulture);
        Node.Position = vtPosition;
        Node.LocalScale = new(csMonsterInfo.Scale);
        ChangeEulerAngles(flRotationY);
        // Read back from the node, so the field holds the angle as the node reports it, not the
        // raw argument.
        m_flRotationY = Node.Angles.Y;
        SetCollider();
        Run(CsDissolveHelper.LinearDissolve(Node, 1, 0, 1));
        CreateShadow(false);
        NavmeshSetting();
        CsGameData.Instance.ListMonsterObjectInfo.Add(this);
        // Needs the fields, hit points and list entry set above. It must also follow SetCollider,
        // which turns the collider on, because here it may be turned off again.
        SetInstanceType(strExclusiveHeroName);
        HearAnimator();
    }

    void SetComponent()
    {
        m_capsuleCollider = Find<CapsuleCollider>();
        m_audioSource = Find<SoundSource>();
        if (m_audioSource != null)
            m_audioSource.Volume = 0.3f;
        m_animator = Find<Animator>();
        m_navMeshAgent = Find<Agent>();
        m_timer.Init(c_flReportInterval);
    }

    void SetCollider()
    {
        if (m_capsuleCollider == null)
            return;
        // Half the height above the node's origin, so the capsule stands on it: with a Height of 3
        // the centre is at 1.5.
        m_capsuleCollider.Center = Vector3.UnitY * (Height / 2);
        m_capsuleCollider.Height = Height;
        // The node itself is scaled in Init, which would enlarge the radius again. A Radius of 3
        // at a scale of 2 is therefore stored as 1.5.
        m_capsuleCollider.Radius = Radius / m_csMonsterInfo!.Scale;
        m_capsuleCollider.Enabled = true;
    }

    /// <summary>
    /// A request to enable is refused for soldiers of a war that isn't the hero's; a request to
    /// disable is carried out regardless.
    /// </summary>
    void EnableCollider(bool bEnabled)
    {
        if (m_capsuleCollider != null)
            m_capsuleCollider.Enabled = bEnabled && !IsInOthersWar;
    }

    /// <summary>
    /// A quest has released it for another hero. Once it is after that hero, the player can select it, but nothing does so for him:
    /// where the server lets nobody else hurt it, auto-fight would go on striking it in vain.
    /// </summary>
    public bool IsOthersPrey => m_bExclusive && m_guidExclusiveHeroId != MyHeroId;

    /// <summary>
    /// The hero can't attack the soldiers of a war in which he has no part. They are no targets, and clicks go to what is behind them.
    /// </summary>
    bool IsInOthersWar => m_enMonsterInstanceType == MonsterInstanceType.NationWarMonster && Node.Tag != "Npc"
        && !CsNationWarManager.Instance.IsFoe(m_nNationId);

    /// <summary>With his new level, the hero may have a part in the war of his nation.</summary>
    public void OnEventMyHeroLevelUp()
    {
        if (m_enMonsterInstanceType == MonsterInstanceType.NationWarMonster)
            EnableCollider(!m_bDead && !m_bReturnMode);
    }

    void SetInstanceType(string? strExclusiveHeroName)
    {
        switch (m_enMonsterInstanceType)
        {
            case MonsterInstanceType.EliteDungeonMonster
            or MonsterInstanceType.ProofOfValorBossMonster
            or MonsterInstanceType.ProofOfValorNormalMonster:
                EnableCollider(false); // until the dungeon starts
                // Returning skips ActivityCollider, which would turn the collider back on after
                // the spawn protection.
                return;
            // The new tag also makes IsInOthersWar false, so these soldiers keep a working
            // collider. If the hero has no nation, the comparison with null fails and the case
            // doesn't apply.
            case MonsterInstanceType.NationWarMonster when m_nNationId == CsGameData.Instance.MyHeroInfo?.Nation?.NationId:
                (Node.Tag, Node.Layer) = ("Npc", App.Layer("Npc"));
                break;
            case MonsterInstanceType.WisdomTempleQuizMonster when !m_bBoss:
                m_rtfHUD = CsDungeonManager.Instance.OnEventCreateMonsterHUD(m_lInstanceId, m_csMonsterInfo!, false, 0);
                break;
            case MonsterInstanceType.WisdomTempleBossMonster:
                m_bAppear = true;
                break;
        }
        // Started after the switch because EnableCollider looks at the tag that may just have
        // changed.
        Run(ActivityCollider(strExclusiveHeroName));
        if (m_enMonsterInstanceType == MonsterInstanceType.DragonNestMonster && m_bBoss)
            BossAppearSkip();
    }

    IEnumerator<Wait> ActivityCollider(string? strExclusiveHeroName)
    {
        // A monster released by a quest gets its HUD at once and no spawn protection; its collider
        // depends only on whose prey it is.
        if (m_bExclusive)
        {
            CreateHUD(strExclusiveHeroName, true);
            EnableCollider(!IsOthersPrey);
            yield break;
        }
        EnableCollider(false);
        yield return Wait.Seconds(c_flSpawnProtection);
        // Checked after the wait, as the monster may have died or turned back in the meantime.
        EnableCollider(!m_bDead && !m_bReturnMode);
    }

    void CreateHUD(string? strHeroName, bool bExclusive) =>
        m_rtfHUD = CsGameEventToUI.Instance.OnEventCreateMonsterHUD(m_lInstanceId, m_csMonsterInfo!, strHeroName, bExclusive, m_nHp);

    // The boss of a story dungeon stays on the screen while the hero has another target, or none.
    public override void OnStateChanged()
    {
        if (IsSelected || IsStoryBossMonster())
            CsGameEventToUI.Instance.OnEventSelectInfoUpdate();
        // The slider gets plain hit points, not a fraction. Not every HUD has such a slider, so a
        // missing one is passed over.
        if (m_rtfHUD != null && m_rtfHUD.Node.Find<Slider>("SliderMonsterHp") is { } slider)
            slider.Value = m_nHp;
    }

    // Bosses

    public void BossStateSetting(bool bAppear)
    {
        m_bAppear = bAppear;
        if (bAppear && MyHero != null)
            Node.LookAt(MyHero.Position);
        if (bAppear && m_animator != null)
            m_animator.Trigger(c_strAnimAppear);
        // Idle both when the appearance begins and when it ends; m_bAppear alone tells the two
        // apart.
        ChangeState(EnState.Idle);
    }

    public void BossMotionSetting(EnAnimStatus enAnimStatus) => SetAnimStatus(enAnimStatus);

    public void BossAppearSkip()
    {
        if (m_animator != null)
            m_animator.Trigger(c_strAnimSkip);
        // Drops any path still set, so that the boss doesn't walk on from the skipped scene.
        ResetPath();
        m_bAppear = false;
        ChangeState(EnState.Idle);
    }

    public void SetAnimStatus(EnAnimStatus enAnimStatus)
    {
        if (m_animator != null)
            m_animator.Set(c_strAnimStatus, (int)enAnimStatus);
    }

    /// <summary>
    /// Asks the animator rather than m_enState, so a caller can notice that the two have drifted
    /// apart. CsMonsterDungeonOsiris enters Dead again in that case.
    /// </summary>
    public EnAnimStatus GetAnimStatus() => m_animator == null ? EnAnimStatus.Idle : (EnAnimStatus)m_animator.GetInt(c_strAnimStatus);

    protected override void AfterUpdate() => HUDUpdatePos();

    void HUDUpdatePos()
    {
        var camera = CsIngameData.Instance.InGameCamera;
        if (m_rtfHUD == null || camera == null || !m_rtfHUD.Node.Active)
            return;
        m_rtfHUD.Node.Position = Node.Position + Vector3.UnitY * Height;
        // Grows with the distance to the camera to offset perspective: 1 at a distance of 10, 2 at
        // 30, and 0.5 at 0.
        m_rtfHUD.Node.LocalScale = new((Vector3.Distance(camera.Node.Position, Node.Position) - 10) / 20 + 1);
    }

    protected override void Destroyed()
    {
        // Without monster info Init hasn't run, so there is nothing to undo.
        if (m_bApplicationQuit || m_csMonsterInfo == null)
            return;
        ResetSelection();
        // Must precede the count below, or the last monster would still find itself in the list
        // and the dungeon would not be cleared.
        LeaveList();
        DeleteHUD();
        CsDungeonManager.Instance.EventDungeonResult -= OnEventDungeonResult;
        // A monster that disappears without having died counts as a failed kill in the two
        // dungeons that keep track of it.
        if (!m_bDead)
            TellKillFail();
        if (m_bDungeonClear && CsGameData.Instance.ListMonsterObjectInfo.Count == 0)
            CsDungeonManager.Instance.DungeonClear();
        m_listAttackInfo.Clear();
        base.Destroyed();
    }

    void ResetSelection()
    {
        if (IsSelected)
            Ingame?.TartgetReset();
    }

    /// <summary>
    /// May run twice, since CsMonsterGuest calls it when its death clip ends and Destroyed calls it
    /// again; the second removal finds nothing.
    /// </summary>
    protected void LeaveList() => CsGameData.Instance.ListMonsterObjectInfo.Remove(this);

    void DeleteHUD()
    {
        if (m_rtfHUD == null)
            return;
        // Cleared first, so HUDUpdatePos and OnStateChanged no longer touch a HUD that is being
        // deleted.
        m_rtfHUD = null;
        if (CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.None)
            CsGameEventToUI.Instance.OnEventDeleteMonsterHUD(m_lInstanceId);
        else
            CsDungeonManager.Instance.OnEventDeleteMonsterHUD(m_lInstanceId);
    }

    void TellKillFail()
    {
        if (m_enMonsterInstanceType == MonsterInstanceType.OsirisMonster)
            CsDungeonManager.Instance.OnEventOsirisRoomMonsterKillFail();
        else if (m_enMonsterInstanceType == MonsterInstanceType.FearAltarHalidomMonster)
            CsDungeonManager.Instance.OnEventFearAltarHalidomMonsterKillFail();
    }
}
