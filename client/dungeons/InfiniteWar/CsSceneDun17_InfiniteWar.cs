/*
 * Runs the scene of the infinite war: the entry event places the hero, the monsters and the first
 * buff boxes, and later events keep the boxes up to date. A box goes when the player's own hero
 * takes it, when another hero takes it, or when its lifetime ends, and each of these ends in
 * RemoveBuffObject with the box's instance id.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The infinite war: monsters, and boxes that anybody can take.</summary>
public class CsSceneDun17_InfiniteWar : CsSceneIngamePartyDungeon
{
    const float c_flEffectTime = 5;

    protected override void SendEnter() => Dungeons.InfiniteWarEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonInfiniteWar();

    protected override void Started()
    {
        base.Started();
        // OnEventInfiniteWarBuffBoxAcquire builds these names from the box id (2 gives BuffBox02),
        // so both places must agree.
        Run(StartLoadEffect("BuffBox01", "BuffBox02", "BuffBox03"));
    }

    void OnEventInfiniteWarEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster,
        PDInfiniteWarBuffBoxInstance[] aBox
    )
    {
        EnterAt(CsDungeonManager.InfiniteWar?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        Array.ForEach(aBox, CreateBuffObject);
    }

    void OnEventInfiniteWarMonsterSpawn(PDInfiniteWarMonsterInstance[] aMonster) => Array.ForEach(aMonster, ShowMonster);

    protected override void OnEventEvtHeroEnter(SEBHeroEnterEventBody e)
    {
        base.OnEventEvtHeroEnter(e);
        Dungeons.AddInfiniteWarHero(e.hero.id, e.hero.name);
    }

    // Boxes

    void OnEventInfiniteWarBuffBoxCreated(PDInfiniteWarBuffBoxInstance[] aBox)
    {
        // A new set replaces the old one, so boxes that nobody took have to go first.
        ClearBuffObject();
        Array.ForEach(aBox, CreateBuffObject);
    }

    void OnEventInfiniteWarBuffBoxAcquire()
    {
        // The box is looked up before it is removed, because its BuffBoxId chooses the effect and
        // the buff. If it isn't found, both are skipped.
        if (FindBuffBox(Dungeons.BuffBoxInstanceId) is CsBuffBoxArea box)
            Mine(hero =>
            {
                Run(NormalEffect($"BuffBox0{box.BuffBoxId}", Node.Get("Object"), hero.Node.Position, c_flEffectTime));
                hero.NetBuffBoxAcquire(box.BuffBoxId);
            });
        RemoveBuffObject(Dungeons.BuffBoxInstanceId);
    }

    void OnEventHeroInfiniteWarBuffBoxAcquisition(Guid guidHeroId, int nHp, long lInstanceId)
    {
        // The box goes even if the hero who took it isn't found here; only the change of HP needs
        // the hero.
        RemoveBuffObject(lInstanceId);
        if (GetHero(guidHeroId) is CsHero hero && hero != null)
            hero.NetEventChangeHp(nHp);
    }

    void OnEventInfiniteWarBuffBoxLifetimeEnded(long lInstanceId) => RemoveBuffObject(lInstanceId);
    void OnEventInfiniteWarBuffFinished() => Mine(hero => hero.NetBuffFinish());
}
