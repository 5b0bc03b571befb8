/*
 * Turns server events about units entering or leaving view into calls that create or remove them.
 * The handlers and CreatObject share the small Show methods, so a unit is built the same way
 * whether it was there on arrival or came later. Heroes, monsters and carts are started through
 * Run, while continent objects are created directly.
 */
using ClientCommon;

namespace Mrvn;

// Units coming into view and leaving it.
public abstract partial class CsSceneIngame
{
    /// <summary>
    /// Exactly one of the two flags is true: a normal entry passes true, false and a revival passes
    /// false, true. ShowHero passes false for both, since a hero who merely comes into view has not
    /// just entered.
    /// </summary>
    protected virtual void OnEventEvtHeroEnter(SEBHeroEnterEventBody e) =>
        Run(AsyncCreateHero(e.hero, !e.isRevivalEnter, e.isRevivalEnter, 0, false));
    protected virtual void OnEventEvtHeroExit(SEBHeroExitEventBody e) => RemoveHero(e.heroId);

    void OnEventEvtHeroInterestAreaEnter(SEBHeroInterestAreaEnterEventBody e)
    {
        Log.Info("OnEventEvtHeroInterestAreaEnter");
        ShowHero(e.hero);
    }

    void OnEventEvtHeroInterestAreaExit(SEBHeroInterestAreaExitEventBody e) => RemoveHero(e.heroId);

    void OnEventEvtMonsterInterestAreaEnter(SEBMonsterInterestAreaEnterEventBody e) => ShowMonster(e.monsterInst);
    void OnEventEvtMonsterInterestAreaExit(SEBMonsterInterestAreaExitEventBody e) => RemoveMonster(e.instanceId);
    void OnEventEvtMonsterSpawn(SEBMonsterSpawnEventBody e) => ShowMonster(e.monster);
    void OnEventEvtMonsterRemoved(SEBMonsterRemovedEventBody e) => RemoveMonster(e.monsterInstanceId);

    /// <summary>
    /// The event's name has "Hero" in it and the method's has not, so the name is given here.
    /// </summary>
    [Hears("EventEvtHeroInterestTargetChange")]
    void OnEventEvtInterestTargetChange(SEBInterestTargetChangeEventBody e)
    {
        ForAll(e.addedHeroes, hero =>
        {
            Log.Info("OnEventEvtInterestTargetChange");
            ShowHero(hero);
        });
        ForAll(e.removedHeroes, guidHeroId =>
        {
            Log.Info("OnEventEvtInterestTargetChange Remove");
            RemoveHero(guidHeroId);
        });
        ForAll(e.addedMonsterInsts, ShowMonster);
        ForAll(e.removedMonsterInsts, RemoveMonster);
        ForAll(e.addedContinentObjectInsts, ShowObject);
        ForAll(e.removedContinentObjectInsts, RemoveInteractionObject);
        ForAll(e.addedCartInsts, ShowCart);
        ForAll(e.removedCartInsts, RemoveCart);
    }

    /// <summary>
    /// A null array counts as empty, because Array.ForEach would throw on null.
    /// </summary>
    static void ForAll<T>(T[]? things, Action<T> action) => Array.ForEach(things ?? [], action);

    protected void ShowHero(PDHero hero) => Run(AsyncCreateHero(hero, bFirst: false, bRevivalEnter: false, 0, bTrap: false));
    protected void ShowMonster(PDMonsterInstance monster) => Run(AsyncCreateMonster(monster));
    void ShowObject(PDContinentObjectInstance thing) => CreateInteractionObject(thing.arrangeNo, thing.instanceId, thing.interactionHeroId);
    protected void ShowCart(PDCartInstance cart) => Run(CreateCart(cart));

    /// <summary>Creates everything listed in the response to entering, and the NPCs of the place.</summary>
    protected void CreatObject(
        Vector3 vtPos,
        PDHero[]? apDHero,
        PDMonsterInstance[]? apDMonster,
        PDContinentObjectInstance[]? apDObject,
        PDCartInstance[]? apDCart
    )
    {
        ForAll(apDHero, ShowHero);
        ForAll(apDMonster, ShowMonster);
        ForAll(apDObject, ShowObject);
        ForAll(apDCart, ShowCart);
        // NPCs are not in the response. They come from the client's own game data, and those of
        // the nation war are added only while AppearNpc is set and war data exists.
        Data.NpcInfoList.ForEach(npc => Run(AsyncCreateContinentNpc(npc)));
        if (CsNationWarManager.Instance.AppearNpc && Data.NationWar is { } war)
            war.NationWarNpcList.ForEach(npc => Run(AsyncCreateNationWarNPC(npc)));
    }
}
