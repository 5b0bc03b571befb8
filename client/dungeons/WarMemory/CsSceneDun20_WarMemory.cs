/*
 * Runs the war memory scene: it enters the hero, shows monsters and keeps the transformation
 * objects of the current wave in a dictionary by instance id. Objects arrive on entry or at a wave
 * start and go when their lifetime ends, the wave completes or some hero finishes using one. The
 * finishing hero takes the monster form found through the used object, so that lookup has to come
 * before the objects are cleared. Events about the player's hero go through Mine, those about
 * others through Other.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>The memory of a war. Each wave has objects: the first hero to use one turns into a monster, and all of them vanish.</summary>
public class CsSceneDun20_WarMemory : CsSceneIngamePartyDungeon
{
    readonly Dictionary<long, CsWarMemoryObject> m_dicWarMemoryObject = [];

    protected override bool IsRevivedElsewhere => true; // at a place chosen by the server
    protected override void SendEnter() => Dungeons.WarMemoryEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonWarMemory();

    void OnEventWarMemoryEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster,
        PDWarMemoryTransformationObjectInstance[] aObject
    )
    {
        EnterAt(CsDungeonManager.WarMemory?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        // Objects that already stand come with the entry, for a hero who joins in the middle of a
        // wave. If the manager has no current wave, none are created.
        Array.ForEach(aObject, CreateWarMemoryObject);
    }

    void OnEventWarMemoryRevive(PDVector3 position, float flRotationY) =>
        Mine(hero => hero.NetEventRevive(CsMrvnSession.Translate(position), flRotationY));

    void OnEventWarMemoryWaveStart(PDWarMemoryMonsterInstance[] aMonster, PDWarMemoryTransformationObjectInstance[] aObject)
    {
        Array.ForEach(aMonster, ShowMonster);
        Array.ForEach(aObject, CreateWarMemoryObject);
    }

    void OnEventWarMemoryMonsterSummon(PDWarMemorySummonMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);

    // Objects

    void CreateWarMemoryObject(PDWarMemoryTransformationObjectInstance instance)
    {
        // The order matters: the object is created only after its record is found and its instance
        // id proves new, so a repeated instance leaves no second node in the scene.
        if (
            Dungeons.WarMemoryWave?.GetTransformationObject(instance.objectId) is not { } record
            || m_dicWarMemoryObject.ContainsKey(instance.instanceId)
            || CreateDungeonObject<CsWarMemoryObject>(record.ObjectTemplateName) is not CsWarMemoryObject thing)
            return;
        m_dicWarMemoryObject[instance.instanceId] = thing;
        thing.Init(instance.instanceId, CsMrvnSession.Translate(instance.position), record);
    }

    [Hears("EventWarMemoryTransformationObjectLifetimeEnded")]
    void RemoveWarMemoryObject(long lInstanceId)
    {
        // An id that is no longer in the dictionary is ignored, so an expiry that comes after the
        // wave was cleared does no harm.
        if (m_dicWarMemoryObject.Remove(lInstanceId, out var thing))
            thing.Node.Destroy();
    }

    [Hears("EventWarMemoryWaveCompleted")]
    void ClearWarMemoryObject()
    {
        foreach (var thing in m_dicWarMemoryObject.Values)
            thing.Node.Destroy();
        // Destroyed objects must leave the dictionary, or a later expiry or clear would destroy
        // their nodes again.
        m_dicWarMemoryObject.Clear();
    }

    /// <summary>
    /// Gives null for an unknown instance or an object without a record. It reads the dictionary,
    /// so call it before ClearWarMemoryObject.
    /// </summary>
    CsMonsterInfo? ShapeOf(long lInstanceId) =>
        m_dicWarMemoryObject.TryGetValue(lInstanceId, out var thing) ? thing.WarMemoryTransformationObject?.TransformationMonster : null;

    // The form of the player's hero

    void OnEventWarMemoryTransformationObjectInteractionFinished(int nObjectId, long lInstanceId, long[] alRemovedAbnormalStateEffects)
    {
        Mine(hero =>
        {
            // The hero leaves the interaction state first and then changes form. Health is passed
            // on as it stands, because this event brings no new values; an unknown object gives
            // monster id 0.
            hero.ChangeState(CsHero.EnState.Idle);
            hero.NetEventTransformationMonster(
                ShapeOf(lInstanceId)?.MonsterId ?? 0,
                hero.MaxHp,
                hero.Hp,
                alRemovedAbnormalStateEffects
            );
        });
        // One use ends the whole set, so the objects that nobody touched vanish as well.
        ClearWarMemoryObject();
    }

    [Hears("EventWarMemoryMonsterTransformationCancel", "EventWarMemoryMonsterTransformationFinished")]
    void OnShapeEnded(long[] alRemovedAbnormalStateEffects) =>
        Mine(hero => hero.NetEventTransformationMonsterFinish(hero.MaxHp, hero.Hp, alRemovedAbnormalStateEffects));

    // Other heroes

    void OnEventHeroWarMemoryTransformationObjectInteractionStart(Guid guidHeroId, long lInstanceId) => Other(guidHeroId, hero =>
    {
        // The object may be missing here, for instance if it was never created. The hero then
        // starts interacting without a position or range.
        if (m_dicWarMemoryObject.TryGetValue(lInstanceId, out var thing))
            hero.NetEventInteractionStart(thing.Node.Position, thing.InteractionMaxRange);
        else
            hero.NetEventInteractionStart();
    });

    void OnEventHeroWarMemoryTransformationObjectInteractionCancel(Guid guidHeroId) =>
        Other(guidHeroId, hero => hero.NetEventInteractionCancel());

    void OnEventHeroWarMemoryTransformationObjectInteractionFinished(Guid guidHeroId, long lInstanceId, int nMaxHp, int nHp)
    {
        // The form is looked up before the clear below. Without one the other hero keeps his shape
        // and health, but the objects still go.
        if (ShapeOf(lInstanceId) is { } monster)
            Other(guidHeroId, hero =>
            {
                hero.NetWarMemoryTransformationObjectInteractionFinished(monster);
                // Unlike for the player's own hero, the new health comes with the event.
                hero.NetEventChangedMaxHp(nMaxHp, nHp);
            });
        ClearWarMemoryObject();
    }

    [Hears("EventHeroWarMemoryMonsterTransformationCancel", "EventHeroWarMemoryMonsterTransformationFinished")]
    void OnOthersShapeEnded(Guid guidHeroId, int nMaxHp, int nHp, long[] alRemovedAbnormalStateEffects) =>
        Other(guidHeroId, hero => hero.NetEventWarMemoryMonsterTransformationFinished(nMaxHp, nHp, alRemovedAbnormalStateEffects));

    void OnEventHeroWarMemoryTransformationMonsterSkillCast(Guid guidHeroId, int nSkillId, PDVector3 targetPosition) =>
        Other(guidHeroId, hero => hero.NetEventTransformationMonsterSkillCast(nSkillId, CsMrvnSession.Translate(targetPosition)));
}
