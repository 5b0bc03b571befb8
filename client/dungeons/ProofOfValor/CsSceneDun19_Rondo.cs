/*
 * One arena for two dungeons, the elite lair and the proof of valour; DungeonPlay decides which
 * enter command and theme are used. In both, the creature is created on entering and woken by the
 * start event. The proof also has buff boxes, which are created together and disappear together
 * when one is taken or their time is up.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The round arena where a single hero faces one strong creature.</summary>
public class CsSceneDun19_Rondo : CsSceneIngameDungeon
{
    const float c_flEffectTime = 5;

    /// <summary>
    /// Anything other than Elite is treated as the proof of valour, so a third dungeon here would
    /// need its own case.
    /// </summary>
    static bool IsLair => Dungeons.DungeonPlay == EnDungeonPlay.Elite;

    protected override void SendEnter()
    {
        if (IsLair)
            Dungeons.SendEliteDungeonEnter();
        else
            Dungeons.SendProofOfValorEnter();
    }

    protected override CsPlayThemeDungeon CreateTheme() => IsLair ? new CsPlayThemeDungeonElite() : new CsPlayThemeDungeonProofOfValor();

    protected override void Started()
    {
        base.Started();
        // Loads the effects that taking a box shows later. The names must match those built from
        // BuffBoxId below, so a box with a fourth id needs an entry here.
        Run(StartLoadEffect("BuffBox01", "BuffBox02", "BuffBox03"));
    }

    /// <summary>Without delay, because whoever misses the start of the fight could never be hit.</summary>
    void ShowSleeping(PDMonsterInstance[] aMonster)
    {
        foreach (var monster in aMonster)
            CreateMonster(monster);
    }

    void OnEventEliteDungeonEnter(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY, PDEliteDungeonMonsterInstance[] aMonster)
    {
        EnterAt(CsDungeonManager.EliteDungeon?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId);
        ShowSleeping(aMonster);
    }

    /// <summary>
    /// The creature has been standing there since the arrival; this call lets it begin.
    /// </summary>
    void OnEventEliteDungeonStart()
    {
        foreach (var monster in m_dicMonsters.Values)
            monster.NetEventStartEliteDungeon();
    }

    /// <summary>
    /// The hero is placed before the creature is created.
    /// </summary>
    void OnEventProofOfValorEnter(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY, PDMonsterInstance[] aMonster)
    {
        EnterAt(CsDungeonManager.ProofOfValor?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId);
        ShowSleeping(aMonster);
    }

    void OnEventProofOfValorStart()
    {
        foreach (var monster in m_dicMonsters.Values)
            monster.NetEventStartProofOfValor();
    }

    // Boxes: the hero can take only one of them

    void OnEventProofOfValorBuffBoxCreated(PDProofOfValorBuffBoxInstance[] aBox)
    {
        // At once, so that no old box is still fading among the new ones.
        ClearBuffObject(bAtOnce: true);
        Array.ForEach(aBox, CreateBuffObject);
    }

    /// <summary>
    /// By now the manager has applied HP and factors; this part is just for show.
    /// </summary>
    void OnEventProofOfValorBuffBoxAcquire()
    {
        // The box must be found before ClearBuffObject removes it. If it is already gone, the
        // effect is left out but the others still disappear.
        if (FindBuffBox(Dungeons.BuffBoxInstanceId) is CsBuffBoxArea box)
            Mine(hero =>
            {
                // BuffBoxId 2 gives "BuffBox02". The effect stays at the spot where the hero took
                // the box.
                Run(NormalEffect($"BuffBox0{box.BuffBoxId}", Node.Get("Object"), hero.Node.Position, c_flEffectTime));
                hero.NetBuffBoxAcquire(box.BuffBoxId);
            });
        ClearBuffObject();
    }

    /// <summary>
    /// Expired boxes and an expired buff are separate events: the first clears the ground, the
    /// second ends the buff on the hero.
    /// </summary>
    void OnEventProofOfValorBuffBoxLifetimeEnded() => ClearBuffObject();
    void OnEventProofOfValorBuffFinished() => Mine(hero => hero.NetBuffFinish());
}
