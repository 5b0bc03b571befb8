/*
 * Shows a run through the ruins as the server's events describe it: obstacles, portals, chests,
 * objects that cancel a curse, and heroes who become monsters and change back. The enter handler
 * first builds the state that the run has already reached; the step, wave and interaction handlers
 * then change it piece by piece. The current step and wave are read from the dungeon manager, so
 * the manager must have moved on before its event arrives here. Chests and cancel objects share
 * one dictionary by instance id, which lets one method remove either. Changes to heroes go through
 * Mine for the player's own hero and through Other or AllOthers for the rest.
 */
using System.Globalization;
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>The ruins: gates and a portal that open step by step, chests, and a curse that turns heroes into monsters.</summary>
public class CsSceneDun15_RuinsReclaim : CsSceneIngamePartyDungeon
{
    /// <summary>
    /// A step of type 2 brings chests when it starts; in a step of type 3 a wave's skill can bring
    /// cancel objects. The handlers check these types and ignore the arrays they were sent in other
    /// steps.
    /// </summary>
    const int c_nObjectStep = 2, c_nCurseStep = 3;
    const float c_flMonstersGo = 2;

    /// <summary>
    /// Keyed by the server's instance id. Entry and node belong together: whoever destroys the node
    /// must also drop the entry, or a later event with the same id would find a destroyed object.
    /// </summary>
    readonly Dictionary<long, CsRuinsReclaimObject> m_dicRuinsReclaimObject = [];
    /// <summary>
    /// Stays null when the scene has no such node; ShowDebuffArea then does nothing.
    /// </summary>
    Node? m_trDebuffArea;

    static CsRuinsReclaim? Ruins => CsDungeonManager.RuinsReclaim;
    static CsRuinsReclaimStep? Step => Dungeons.RuinsReclaimStep;

    protected override bool IsRevivedElsewhere => true; // at a place chosen by the server
    protected override void SendEnter() => Dungeons.RuinsReclaimEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonRuinsReclaim();
    protected override bool IsBoss(PDMonsterInstance monster) => monster is PDRuinsReclaimMonsterInstance { monsterType: c_nBoss };

    protected override void Started()
    {
        base.Started();
        FindDebuffArea();
    }

    void FindDebuffArea()
    {
        m_trDebuffArea = Node.Find("DebuffArea");
        if (m_trDebuffArea == null || Ruins is not { } ruins)
            return;
        // Hidden until a step switches it on. Place and rotation come from the game data; without
        // that data the method has already returned, and the node stays as the scene has it.
        m_trDebuffArea.Active = false;
        (m_trDebuffArea.Position, m_trDebuffArea.Angles) = (
            new(ruins.DebuffAreaXPosition, ruins.DebuffAreaYPosition, ruins.DebuffAreaZPosition),
            new(0, ruins.DebuffAreaYRotation, 0)
        );
    }

    void OnEventRuinsReclaimEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster,
        PDRuinsReclaimRewardObjectInstance[] aReward,
        PDRuinsReclaimMonsterTransformationCancelObjectInstance[] aCancel,
        Guid[] aguidTransformed
    )
    {
        EnterAt(Ruins?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        // Obstacles are all set up first, even those that earlier steps have opened, because
        // OpenTo then takes away the opened ones by id. Before the first step the method returns
        // below and leaves them standing.
        foreach (var obstacle in Ruins?.RuinsReclaimObstacleList ?? [])
            CreateObstacle(
                obstacle.ObstacleId,
                new(obstacle.XPosition, obstacle.YPosition, obstacle.ZPosition),
                obstacle.YRotation,
                obstacle.Scale
            );
        if (Step is not { } step)
            return;
        OpenTo(step);
        // The area is on from its activation step up to, but not including, its deactivation step:
        // with 3 and 5 it shows in steps 3 and 4. A range is needed because a hero who arrives
        // late has missed the step start that switched it on.
        ShowDebuffArea(step.StepNo >= Ruins!.DebuffAreaActivationStepNo && step.StepNo < Ruins.DebuffAreaDeactivationStepNo);
        // Chests and cancel objects find their game data through the current step, so both calls
        // have to stay behind the check for a step.
        Array.ForEach(aReward, CreateRewardObject);
        Array.ForEach(aCancel, CreateCancelObject);
        // The server sends only the ids of the transformed heroes, so the monster's id comes from
        // the current curse; without one they keep their shape. The empty array stands for no
        // removed abnormal states.
        if (CurrentCurse is { } curse)
            foreach (var guidHeroId in aguidTransformed)
                OnEventHeroRuinsReclaimMonsterTransformationStart(guidHeroId, curse.TransformationMonsterId, []);
    }

    /// <summary>
    /// Takes the skill of the current wave, or looks for wave 0 when no wave is running, and falls
    /// back on the step's first skill when that finds nothing. If a step's only skill belongs to
    /// wave 2, wave 1 gets it too. The result is null only without a step or with an empty skill
    /// list.
    /// </summary>
    static CsRuinsReclaimStepWaveSkill? CurrentCurse =>
        Step?.GetRuinsReclaimStepWaveSkill(Dungeons.RuinsReclaimStepWave?.WaveNo ?? 0)
        ?? Step?.RuinsReclaimStepWaveSkillList.FirstOrDefault();

    // Steps

    /// <summary>Heroes who join late find all gates open that were opened before.</summary>
    void OpenTo(CsRuinsReclaimStep csStep)
    {
        // Replays the steps in list order. A portal that step 2 opens and step 4 closes is created
        // and then removed again for a hero who arrives in step 4. This relies on the list being
        // sorted by StepNo: if step 4 came first, the portal would be left standing.
        foreach (var step in Ruins!.RuinsReclaimStepList.Where(step => step.StepNo <= csStep.StepNo))
        {
            RemoveObstacle(step.RemoveObstacleId);
            RemovePortal(step.DeactivationPortalId);
            CreatePotal(Ruins.GetRuinsReclaimPortal(step.ActivationPortalId));
        }
    }

    void OnEventRuinsReclaimStepStart(PDRuinsReclaimRewardObjectInstance[] aReward)
    {
        if (Step is not { } step)
            return;
        // Has to come before the new chests are created, because they go into the same dictionary
        // and would be cleared along with the old objects.
        ClearRuinsReclaimObject();
        RemoveObstacle(step.RemoveObstacleId);
        RemovePortal(step.DeactivationPortalId);
        CreatePotal(Ruins!.GetRuinsReclaimPortal(step.ActivationPortalId));
        if (step.Type == c_nObjectStep)
            Array.ForEach(aReward, CreateRewardObject);
        // Only the two border steps touch the area; in between it keeps its state. With 3 and 5,
        // step 3 shows it, step 4 does nothing and step 5 hides it.
        if (step.StepNo == Ruins.DebuffAreaActivationStepNo || step.StepNo == Ruins.DebuffAreaDeactivationStepNo)
            ShowDebuffArea(step.StepNo == Ruins.DebuffAreaActivationStepNo);
    }

    void ShowDebuffArea(bool bShow)
    {
        if (m_trDebuffArea != null)
            m_trDebuffArea.Active = bShow;
    }

    /// <summary>
    /// Does nothing for a null portal, for one that already stands, or when the prefab can't be
    /// loaded. Without the check by PortalId, a second portal would replace the first one's entry
    /// in m_dicPortal, and RemovePortal could no longer reach the first one by its id.
    /// </summary>
    void CreatePotal(CsRuinsReclaimPortal? csPortal)
    {
        if (
            csPortal == null
            || m_dicPortal.ContainsKey(csPortal.PortalId)
            || Ingame.LoadAsset<Template>("Prefab/Portal") is not { } template
        )
            return;
        var portal = m_dicPortal[csPortal.PortalId] = template
            .Create(Node.Get("Portal"), csPortal.PortalId.ToString(CultureInfo.InvariantCulture))
            .Get<CsPortalArea>();
        portal.Init(csPortal);
    }

    void OnEventRuinsReclaimPortalEnter(PDVector3 position, float flRotationY) =>
        Mine(hero => hero.NetEventPortalEnter(CsMrvnSession.Translate(position), flRotationY));

    void OnEventHeroRuinsReclaimPortalEnter(Guid guidHeroId, PDVector3 position, float flRotationY) =>
        Other(guidHeroId, hero => hero.NetEventPortalEnter(CsMrvnSession.Translate(position), flRotationY));

    void OnEventRuinsReclaimRevive(PDVector3 position, float flRotationY) =>
        Mine(hero => hero.NetEventRevive(CsMrvnSession.Translate(position), flRotationY));

    void OnEventRuinsReclaimWaveStart(PDRuinsReclaimMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);
    /// <summary>
    /// Unlike the wave's monsters, this array may be null, which counts as no monsters.
    /// </summary>
    void OnEventRuinsReclaimMonsterSummon(PDRuinsReclaimSummonMonsterInstance[]? aMonster) => Array.ForEach(aMonster ?? [], ShowMonster);

    /// <summary>
    /// Runs after a wave as well as after a step, so objects and curses don't last into the next
    /// fight. The player's hero is changed back only if he is a monster; the others are reset
    /// without that check.
    /// </summary>
    [Hears("EventRuinsReclaimWaveCompleted", "EventRuinsReclaimStepCompleted")]
    void OnFought()
    {
        ClearRuinsReclaimObject();
        BecomeOneself();
        AllOthers(hero => hero.ChangeTransformationState(CsHero.EnTransformationState.None, false, null));
    }

    void OnEventRuinsReclaimTrapHit(
        Guid guidHeroId,
        int nHp,
        int nDamage,
        int nHpDamage,
        long[] alRemoved,
        PDAbnormalStateEffectDamageAbsorbShield[] aShield
    )
    {
        // One event reports the hits on all heroes, so the id decides whose hero takes it. Both
        // branches pass the same values and must be changed together.
        if (guidHeroId == MyHero.HeroId)
            Mine(hero => hero.NetTrapHit(nHp, nDamage, nHpDamage, alRemoved, false, 0, aShield));
        else
            Other(guidHeroId, hero => hero.NetTrapHit(nHp, nDamage, nHpDamage, alRemoved, false, 0, aShield));
    }

    [Hears("EventRuinsReclaimClear", "EventRuinsReclaimFail")]
    void OnRunEnded() => Run(DelayRemove());

    /// <summary>
    /// Leaves the monsters in view for 2 seconds after the run has ended, won or lost, and then
    /// clears them.
    /// </summary>
    IEnumerator<Wait> DelayRemove()
    {
        yield return Wait.Seconds(c_flMonstersGo);
        ClearMonster();
    }

    // Chests, and objects that lift the curse

    void CreateRewardObject(PDRuinsReclaimRewardObjectInstance instance)
    {
        // The arrangement belongs to the current step and gives the template's name. If the step
        // has none with this number, no chest appears.
        if (Step?.GetRuinsReclaimObjectArrange(instance.arrangeNo) is { } arrange)
            CreateRuinsReclaimObject(instance.instanceId, arrange.TemplateName, thing =>
                thing.RewardObjectInit(instance.instanceId, CsMrvnSession.Translate(instance.position), arrange)
            );
    }

    void CreateCancelObject(PDRuinsReclaimMonsterTransformationCancelObjectInstance instance)
    {
        if (CurrentCurse is { } curse)
            CreateRuinsReclaimObject(instance.instanceId, curse.ObjectTemplateName, thing =>
                thing.CancelObjectInit(instance.instanceId, CsMrvnSession.Translate(instance.position), curse)
            );
    }

    /// <summary>
    /// An id that is already known is skipped, so an object reported twice isn't built twice. The
    /// object is registered before init runs, so it can already be found by its id during its own
    /// set-up.
    /// </summary>
    void CreateRuinsReclaimObject(long lInstanceId, string strTemplateName, Action<CsRuinsReclaimObject> init)
    {
        if (
            m_dicRuinsReclaimObject.ContainsKey(lInstanceId)
            || CreateDungeonObject<CsRuinsReclaimObject>(strTemplateName) is not CsRuinsReclaimObject thing
        )
            return;
        m_dicRuinsReclaimObject[lInstanceId] = thing;
        init(thing);
    }

    [Hears("EventRuinsReclaimMonsterTransformationCancelObjectLifetimeEnded")]
    void RemoveRuinsReclaimObject(long lInstanceId)
    {
        // The same object may be reported gone more than once, for example by the end of its
        // lifetime and by an interaction. Only the first call finds the entry, so the node is
        // destroyed and RemoveObjectCheck runs just once for it.
        if (!m_dicRuinsReclaimObject.Remove(lInstanceId, out var thing))
            return;
        thing.Node.Destroy();
        RemoveObjectCheck();
    }

    void ClearRuinsReclaimObject()
    {
        foreach (var thing in m_dicRuinsReclaimObject.Values)
            thing.Node.Destroy();
        m_dicRuinsReclaimObject.Clear();
    }

    void OnEventRuinsReclaimRewardObjectInteractionFinished(PDItemBooty booty, long lInstanceId) => RemoveRuinsReclaimObject(lInstanceId);

    void OnEventRuinsReclaimStepWaveSkillCast(PDRuinsReclaimMonsterTransformationCancelObjectInstance[] aCancel)
    {
        if (Step is { Type: c_nCurseStep })
            Array.ForEach(aCancel, CreateCancelObject);
    }

    void OnEventRuinsReclaimMonsterTransformationStart(int nMonsterId, long[] alRemoved) =>
        Mine(hero => hero.NetEventTransformationMonster(nMonsterId, alRemoved));

    void OnEventRuinsReclaimMonsterTransformationCancelObjectInteractionFinished(long lInstanceId)
    {
        RemoveRuinsReclaimObject(lInstanceId);
        BecomeOneself();
    }

    /// <summary>
    /// The check lets OnFought call this for a hero who was never cursed, and keeps it from ending
    /// a transformation of another sort.
    /// </summary>
    [Hears("EventRuinsReclaimMonsterTransformationFinished")]
    void BecomeOneself() => Mine(hero =>
    {
        if (hero.IsTransformationStateMonster())
            hero.ChangeTransformationState(CsHero.EnTransformationState.None, false, null);
    });

    // Other heroes

    void OnEventHeroRuinsReclaimMonsterTransformationStart(Guid guidHeroId, int nMonsterId, long[] alRemoved) =>
        Other(guidHeroId, hero => hero.NetEventTransformationMonster(nMonsterId, alRemoved));

    void OnEventHeroRuinsReclaimMonsterTransformationFinished(Guid guidHeroId) =>
        Other(guidHeroId, hero => hero.ChangeTransformationState(CsHero.EnTransformationState.None, false, null));

    [Hears("EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionStart", "EventHeroRuinsReclaimRewardObjectInteractionStart")]
    void OnOtherBegins(Guid guidHeroId, long lInstanceId)
    {
        Other(guidHeroId, hero =>
        {
            // The object may already be gone from this client. The hero then still begins the
            // interaction, but without a position and range.
            if (m_dicRuinsReclaimObject.TryGetValue(lInstanceId, out var thing))
                hero.NetEventInteractionStart(thing.Node.Position, thing.InteractionMaxRange);
            else
                hero.NetEventInteractionStart();
        });
    }

    [Hears("EventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionCancel", "EventHeroRuinsReclaimRewardObjectInteractionCancel")]
    void OnOtherBreaksOff(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventInteractionCancel());

    /// <summary>
    /// Finishes with a call of its own on the hero, where the handler for chests below uses the
    /// general one; look at both in the hero before merging them.
    /// </summary>
    void OnEventHeroRuinsReclaimMonsterTransformationCancelObjectInteractionFinished(Guid guidHeroId, long lInstanceId)
    {
        Other(guidHeroId, hero => hero.NetEventRuinsReclaimInteractionFinished());
        RemoveRuinsReclaimObject(lInstanceId);
    }

    void OnEventHeroRuinsReclaimRewardObjectInteractionFinished(Guid guidHeroId, long lInstanceId)
    {
        Other(guidHeroId, hero => hero.NetEventInteractionFinished());
        RemoveRuinsReclaimObject(lInstanceId);
    }
}
