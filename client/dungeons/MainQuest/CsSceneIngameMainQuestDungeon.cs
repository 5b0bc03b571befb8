/*
 * Runs the main quest dungeon inside a scene, either a new one or the continent scene the hero is
 * standing in. When the scene stays, its objects are cleared, the chief's cinematic plays and the
 * enter command goes out; the enter event then sets music, location, furniture, hero and
 * obstacles. Step events open the way and bring monsters. Abandon, exit and banishment meet in
 * MainQuestDungeonClear, which takes the dungeon's things away again and, if the scene stays, asks
 * the server for the previous continent.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// A place that can host the short dungeon of a main quest: in a scene of its own, or on the continent where the hero already is. There,
/// everything else disappears for a while.
/// </summary>
public abstract partial class CsSceneIngameMainQuestDungeon : CsSceneIngame
{
    /// <summary>
    /// In seconds. On the way out, the clearing and the return command share the first delay, so
    /// both wait equally long.
    /// </summary>
    const float c_flClearDelay = 0.6f, c_flOutcomeDelay = 1.5f;

    /// <summary>The type of a step that removes its obstacle.</summary>
    const int c_nStepOpensWay = 1;

    /// <summary>The place's own music, to be played again after the dungeon.</summary>
    Sound? m_audioClipDefault;
    /// <summary>
    /// Created and destroyed by Furnish; null while the location has no prefab of its own.
    /// </summary>
    Node? m_trFurniture;

    protected static CsMainQuestDungeonManager Dungeon => CsMainQuestDungeonManager.Instance;

    protected override void Started()
    {
        base.Started();
        Wiring.Connect(typeof(CsSceneIngameMainQuestDungeon), Dungeon);
        // Must be remembered here, before PlayMusic puts the dungeon's clip into the same source.
        m_audioClipDefault = m_audioSource == null ? null : m_audioSource.Clip;
    }

    /// <summary>
    /// With a scene change this scene has nothing to clear and sends no enter command; otherwise it
    /// does both itself.
    /// </summary>
    protected virtual void OnEventContinentExitForMainQuestDungeonEnter(bool bChangeScene)
    {
        m_bChaegeScene = bChangeScene;
        DungeonEnter();
        if (!bChangeScene)
            Run(SceneObjectClear(c_flClearDelay, true));
    }

    /// <summary>
    /// Serves both directions: with bEnter false it stops after the clearing, with true it goes on
    /// to the cinematic and the enter command.
    /// </summary>
    IEnumerator<Wait> SceneObjectClear(float flDelayTime, bool bEnter)
    {
        yield return Wait.Seconds(flDelayTime);
        // Objects may still be in use by a running cutscene, so the clearing waits for its end as
        // well as for the delay.
        yield return Wait.Until(() => !Ingame.Directing);
        ClearMyHero();
        ClearHero();
        ClearMonster();
        ClearNpc();
        ClearInteractionObject();
        ClearPortal();
        ClearCartObject();
        yield return Wait.Seconds(0.1f);
        if (!bEnter)
            yield break;
        // The command follows the cinematic, so the server's answer cannot place the hero while it
        // still plays.
        yield return Wait.For(CinematicChief(Dungeon.MainQuestDungeon?.DungeonId ?? 0));
        Dungeon.SendMainQuestDungeonEnter();
    }

    protected virtual void OnEventMainQuestDungeonEnter(PDVector3 pDVector3, float flRotationY, Guid guidPlaceInstanceId)
    {
        PlayMusic(Ingame.LoadAsset<Sound>("Sound/BGM/BGM_Zarivoz_Eimus"));
        // Without a current dungeon the music has changed, but location, hero and obstacles stay
        // as they are.
        if (Dungeon.MainQuestDungeon is not { } dungeon)
            return;
        SetMyHeroLocation(dungeon.LocationId);
        Furnish(dungeon.LocationId);
        SetMyHero(pDVector3, flRotationY, guidPlaceInstanceId, false);
        // Obstacles come from the game data, not from the server, and are later removed by the
        // same ObstacleId.
        foreach (var obstacle in dungeon.MainQuestDungeonObstacleList)
            CreateObstacle(
                obstacle.ObstacleId,
                new(obstacle.XPosition, obstacle.YPosition, obstacle.ZPosition),
                obstacle.YRotation,
                obstacle.Scale
            );
    }

    /// <summary>
    /// The clip is set even when BGM is off and just not played, so the source holds the right one
    /// for the place.
    /// </summary>
    void PlayMusic(Sound? sound)
    {
        if (m_audioSource == null)
            return;
        m_audioSource.Stop();
        m_audioSource.Clip = sound;
        if (Ingame.BGM)
            m_audioSource.Play();
    }

    /// <summary>
    /// Only a step of type 1 removes an obstacle, and it does so before its monsters appear. A null
    /// monster array counts as empty.
    /// </summary>
    protected virtual void OnEventMainQuestDungeonStepStart(PDMainQuestDungeonMonsterInstance[] apDMonster)
    {
        if (Dungeon.MainQuestDungeonStep is { Type: c_nStepOpensWay } step)
            RemoveObstacle(step.RemoveObstacleId);
        Array.ForEach(apDMonster ?? [], ShowMonster);
    }

    void OnEventMainQuestDungeonStepCompleted(bool bLevelUp, long lGold, long lAcquiredExp)
    {
        // Goes through a copy, so changes to m_dicMonsters during the calls cannot disturb the
        // loop.
        foreach (var monster in m_dicMonsters.Values.ToArray())
            monster.NetEventDungeonClear();
    }

    void OnEventMainQuestDungeonClear() => Run(ShowOutcome());

    /// <summary>If the place's furniture has a node "After", it now replaces "Before".</summary>
    IEnumerator<Wait> ShowOutcome()
    {
        yield return Wait.Seconds(c_flOutcomeDelay);
        // Checked after the wait, because the hero may have left meanwhile and Furnish may have
        // replaced the node. Furniture with "After" is expected to have "Before" too.
        if (m_trFurniture == null || m_trFurniture.Find("After") is not { } after)
            yield break;
        after.Active = true;
        m_trFurniture.Get("Before").Active = false;
    }

    void OnEventMainQuestDungeonSaftyRevive() => Mine(hero => hero.NetEventRevive(0));

    /// <summary>
    /// The three ways out differ in their cause alone; the continent id is not needed here.
    /// </summary>
    void OnEventMainQuestDungeonAbandon(int nContinentId, bool bChangeScene) => MainQuestDungeonClear(bChangeScene);
    void OnEventMainQuestDungeonExit(int nContinentId, bool bChangeScene) => MainQuestDungeonClear(bChangeScene);
    void OnEventMainQuestDungeonBanished(int nContinentId, bool bChangeScene) => MainQuestDungeonClear(bChangeScene);

    void MainQuestDungeonClear(bool bChangeScene)
    {
        Log.Info($"MainQuestDungeonClear()  bChangeScene = {bChangeScene}");
        m_bChaegeScene = bChangeScene;
        if (!bChangeScene)
        {
            // This is the manager's flag of the same name, not the method: the clear direction is
            // shown just for a dungeon that was won.
            if (Dungeon.MainQuestDungeonClear)
                DungeonClearDirect(Dungeon.MainQuestDungeon?.DungeonId ?? 0);
            // Both routines start now and run side by side; neither holds up the lines below.
            Run(SceneObjectClear(c_flClearDelay, false));
            Run(DelaySendPrevContinentEnterCommand(c_flClearDelay));
        }
        // Covers obstacles whose step was not reached; without a dungeon the loop is empty.
        foreach (var obstacle in Dungeon.MainQuestDungeon?.MainQuestDungeonObstacleList ?? [])
            RemoveObstacle(obstacle.ObstacleId);
        DungeonExit();
        CsDungeonManager.Instance.ResetDungeon();
        PlayMusic(m_audioClipDefault);
        // Location 0 takes the dungeon's furniture away; something new appears only if a prefab
        // exists under that number.
        Furnish(0);
    }

    /// <summary>Adds the light and the objects that the place only has during the dungeon.</summary>
    void Furnish(int nLocationId)
    {
        if (m_trFurniture != null)
            m_trFurniture.Destroy();
        var strLocation = $"Prefab/Dungeon/{nLocationId}";
        // Has is asked first, because a location without furniture is a normal case and gives
        // null.
        m_trFurniture = CsRes.Has(strLocation) ? Ingame.LoadAsset<Template>(strLocation)?.Create(Node) : null;
    }

    IEnumerator<Wait> DelaySendPrevContinentEnterCommand(float flDelayTime)
    {
        Mine(hero => hero.RestAutoPlay(true));
        yield return Wait.Seconds(flDelayTime);
        // Same waits as SceneObjectClear, so the hero is not sent away in the middle of a
        // cutscene.
        yield return Wait.Until(() => !Ingame.Directing);
        MyHero.MyHeroEnterType = EnMyHeroEnterType.InitEnter; // the next scene must not take this way again
        SendPrevContinentEnterCommand();
    }
}
