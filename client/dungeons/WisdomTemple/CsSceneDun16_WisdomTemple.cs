/*
 * Shows the temple's crystals, chests and monsters as the server reports them. Each change of the
 * board goes through Change, which starts CreateColorMatchingObject to apply it and restarts
 * ColorMatchingObjectCheck. The check waits until m_bColorMatching is false and then asks for a
 * judgement, whose answer may bring the next change. A completed puzzle stops the check, removes
 * the crystals and sets out the chests, which stay in m_dicRewardObject until they are opened or
 * the step ends.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// The temple of wisdom. The server judges every move; the scene shows the board of crystals, and asks for a judgement whenever the board
/// has come to rest after a change.
/// </summary>
public class CsSceneDun16_WisdomTemple : CsSceneIngameDungeon
{
    /// <summary>
    /// Seconds to wait after a change before the crystals are first asked whether they are idle,
    /// and again before a judgement is requested.
    /// </summary>
    const float c_flSettle = 0.5f;

    /// <summary>The longest wait for a crystal to come to rest, so that it can't block the others forever.</summary>
    const float c_flLongestChange = 5;
    const float c_flCullDistance = 45;

    /// <summary>
    /// One crystal for each cell of the board, so that a later change to the cell finds the
    /// existing one.
    /// </summary>
    readonly Dictionary<(int Row, int Col), CsWisdomTempleObject> m_dicWisdomTempleObject = [];
    readonly Dictionary<long, CsWisdomTempleObject> m_dicRewardObject = [];
    Node m_goColorMatchingObject = null!;

    /// <summary>The board is changing. Changes are shown one after another.</summary>
    bool m_bColorMatching;
    /// <summary>
    /// The pending request for a judgement. Change replaces it and StopCheck ends it.
    /// </summary>
    Routine? m_check;

    protected override void SendEnter() => Dungeons.SendWisdomTempleEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonWisdomTemple();

    protected override void Started()
    {
        // The model that crystals are copied from. It is hidden because it isn't part of the board
        // itself.
        m_goColorMatchingObject = Node.Get("ColorMatchingObject");
        m_goColorMatchingObject.Active = false;
        base.Started();
        if (Ingame.InGameCamera != null)
            Ingame.InGameCamera.CameraCullDistance(c_flCullDistance);
    }

    void OnEventWisdomTempleEnter(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY) =>
        EnterAt(CsDungeonManager.WisdomTemple?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId);

    void OnEventWisdomTempleStepStart(PDWisdomTempleMonsterInstance[] aMonster, PDWisdomTempleColorMatchingObjectInstance[] aObject)
    {
        Array.ForEach(aMonster, ShowMonster);
        // This bypasses Change, so laying out the board doesn't ask for a judgement; the first one
        // follows the player's own change.
        Run(CreateColorMatchingObject(aObject, bMatching: false, bBossKill: false));
    }

    [Hears("EventWisdomTempleColorMatchingMonsterCreated", "EventWisdomTempleBossMonsterCreated")]
    void OnMonsterCreated(PDMonsterInstance monster) => ShowMonster(monster);

    // The board

    void OnEventWisdomTempleColorMatchingObjectInteractionFinished(PDWisdomTempleColorMatchingObjectInstance instance) =>
        Change([instance], bMatching: false, bMonsterKill: false);

    void OnEventWisdomTempleColorMatchingObjectCheck(PDWisdomTempleColorMatchingObjectInstance[]? aObject)
    {
        // An answer without crystals starts no further check, which ends the chain of judgements
        // and changes.
        if (aObject is { Length: > 0 })
            Change(aObject, bMatching: true, bMonsterKill: false);
    }

    void OnEventWisdomTempleColorMatchingMonsterKill(PDWisdomTempleColorMatchingObjectInstance[] aObject) =>
        Change(aObject, bMatching: true, bMonsterKill: true);

    void Change(PDWisdomTempleColorMatchingObjectInstance[] aObject, bool bMatching, bool bMonsterKill)
    {
        // The change is started before the check, because the check waits on the flag that the
        // change sets.
        Run(CreateColorMatchingObject(aObject, bMatching, bMonsterKill));
        Stop(m_check); // it would ask about the previous state of the board
        m_check = Run(ColorMatchingObjectCheck());
    }

    IEnumerator<Wait> CreateColorMatchingObject(PDWisdomTempleColorMatchingObjectInstance[]? aObject, bool bMatching, bool bBossKill)
    {
        if (aObject is not { Length: > 0 })
            yield break;
        if (m_bColorMatching)
            yield return Wait.Until(() => !m_bColorMatching);
        if (Dungeons.WisdomTempleType != EnWisdomTempleType.ColorMatching)
            yield break; // solved in the meantime, and nothing would remove new crystals
        m_bColorMatching = true;
        foreach (var instance in aObject)
            CreateColorMatchingObject(instance, bMatching, bBossKill);
        yield return Wait.Seconds(c_flSettle);
        // If the time is 100 here, the loop ends at 105 at the latest, and the board then counts
        // as settled even if a crystal is still moving.
        var flLatest = Time.Now + c_flLongestChange;
        while (Time.Now < flLatest && m_dicWisdomTempleObject.Values.Any(crystal => crystal != null && !crystal.IsIdle()))
            yield return Wait.Seconds(0.1f);
        // Lets a waiting change or check go on.
        m_bColorMatching = false;
    }

    void CreateColorMatchingObject(PDWisdomTempleColorMatchingObjectInstance instance, bool bMatching, bool bBossKill)
    {
        // A cell that already has a crystal keeps its model and only takes the new instance and
        // object ids; a second model would cover the first.
        if (m_dicWisdomTempleObject.TryGetValue((instance.row, instance.col), out var known))
        {
            known.ChangeObject(instance.instanceId, instance.objectId, bMatching, bBossKill);
            return;
        }
        var model = m_goColorMatchingObject.Copy(Node.Get("Object"));
        _ = Add<CapsuleCollider>(model);
        var crystal = m_dicWisdomTempleObject[(instance.row, instance.col)] = model.Add<CsWisdomTempleObject>();
        crystal.Init(instance.instanceId, instance.objectId, instance.row, instance.col, CsMrvnSession.Translate(instance.position));
        // Shown only after Init has received the cell and the position.
        model.Active = true;
    }

    IEnumerator<Wait> ColorMatchingObjectCheck()
    {
        // The pause comes after the flag has fallen, so it is counted from the end of the change
        // and not from its start.
        yield return Wait.Until(() => !m_bColorMatching);
        yield return Wait.Seconds(c_flSettle);
        Dungeons.WisdomTempleColorMatchingObjectCheck();
    }

    void StopCheck()
    {
        Stop(m_check);
        // Releases a change that is still waiting; it then sees that the colour stage is over and
        // ends without adding crystals.
        m_bColorMatching = false;
    }

    // The rewards of a solved riddle

    void OnEventWisdomTemplePuzzleCompleted(bool bLevelUp, long lExp, PDWisdomTemplePuzzleRewardObjectInstance[] aReward)
    {
        // Comes first, so that no judgement is requested for a board that is being removed.
        StopCheck();
        Run(ColorMathingFinish(aReward));
    }

    IEnumerator<Wait> ColorMathingFinish(PDWisdomTemplePuzzleRewardObjectInstance[] aReward)
    {
        const float c_flGo = 2;
        // Without crystals there is no ending to show, so the chests appear at once instead of
        // after two seconds.
        if (m_dicWisdomTempleObject.Count > 0)
        {
            foreach (var crystal in m_dicWisdomTempleObject.Values)
                crystal.ColorMatchingFinish();
            yield return Wait.Seconds(c_flGo);
            ClearColorMatchingObject();
        }
        foreach (var instance in aReward)
            CreateRewardObject(instance);
    }

    void CreateRewardObject(PDWisdomTemplePuzzleRewardObjectInstance instance)
    {
        // A chest whose model can't be created is left out, and the loop goes on with the others.
        if (
            CsDungeonManager.WisdomTemple is not { } temple
            || CreateDungeonObject<CsWisdomTempleObject>(temple.PuzzleRewardObjectTemplateName) is not CsWisdomTempleObject chest
        )
            return;
        // Stored under the instance id, which the server sends back when the chest has been
        // opened.
        m_dicRewardObject[instance.instanceId] = chest;
        chest.Init(
            instance.instanceId,
            temple.PuzzleRewardObjectInteractionMaxRange,
            temple.PuzzleRewardObjectScale,
            CsMrvnSession.Translate(instance.position)
        );
    }

    void OnEventWisdomTemplePuzzleRewardObjectInteractionFinished(PDItemBooty booty, long lInstanceId)
    {
        // An opened chest is taken out of the dictionary, so the end of the step doesn't destroy
        // it while InteractionFinish deals with it. An unknown id is ignored.
        if (m_dicRewardObject.Remove(lInstanceId, out var chest) && chest != null)
            chest.InteractionFinish();
    }

    /// <summary>Unopened chests disappear.</summary>
    void OnEventWisdomTempleStepCompleted()
    {
        foreach (var chest in m_dicRewardObject.Values.Where(chest => chest != null))
            chest.Node.Destroy();
        m_dicRewardObject.Clear();
    }

    void ClearColorMatchingObject()
    {
        foreach (var crystal in m_dicWisdomTempleObject.Values)
            crystal.Node.Destroy();
        // The destroyed crystals must also be forgotten, or the next change to their cells would
        // call ChangeObject on them instead of creating new ones.
        m_dicWisdomTempleObject.Clear();
    }

    protected override void Destroyed()
    {
        // Here the objects are only forgotten; their nodes are not destroyed by this method.
        m_dicWisdomTempleObject.Clear();
        m_dicRewardObject.Clear();
        base.Destroyed();
    }
}
