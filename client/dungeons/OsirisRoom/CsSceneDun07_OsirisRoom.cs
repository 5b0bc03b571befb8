/*
 * Scene of the room: sends the enter command, places the hero, shows spawned monsters and makes
 * the rest fall at the end. For gold, CreateGoldItem starts one MoveEffect routine per piece, and
 * each routine owns its piece until it destroys it.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Zivezo's room. Monsters killed here scatter gold, which flies to the hero.</summary>
public class CsSceneDun07_OsirisRoom : CsSceneIngameDungeon
{
    /// <summary>
    /// Seven pieces land within 3 units of the monster, fly at 20 units per second and count as
    /// caught within 0.5.
    /// </summary>
    const int c_nPieces = 7;
    const float c_flScatter = 3, c_flSpeed = 20, c_flLongestFlight = 2, c_flCaught = 0.5f;

    protected override void SendEnter() => Dungeons.OsirisRoomEnter();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonOsirisRoom();
    /// <summary>
    /// A model that already has a monster component keeps it; otherwise it gets the room's own.
    /// </summary>
    protected override CsMonster AddMonster(Node model) => model.Find<CsMonster>() ?? model.Add<CsMonsterDungeonOsiris>();

    void OnEventOsirisRoomEnter(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY) =>
        EnterAt(CsDungeonManager.OsirisRoom?.Location?.LocationId, position, flRotationY, guidPlaceInstanceId);

    void OnEventOsirisRoomMonsterSpawn(PDOsirisRoomMonsterInstance instance) => ShowMonster(instance);

    void OnEventOsirisRoomClear()
    {
        LetMonstersFall();
        // The clear direction needs a hero to stand by, so it is left out without one.
        if (m_csPlayer != null)
            Run(DungeonClearDirection(m_csPlayer.Node.Position, m_csPlayer.Node.Angles.Y, 1));
    }

    void OnEventOsirisRoomFail() => LetMonstersFall();

    void LetMonstersFall()
    {
        // A copy, so that falling monsters may leave the dictionary during the loop.
        foreach (var monster in m_dicMonsters.Values.ToArray())
            monster.NetEventDungeonClear();
    }

    protected override void CreateGoldItem(Node trMonster)
    {
        for (var i = 0; i < c_nPieces; i++)
        {
            // The square root spreads the pieces evenly over the circle instead of crowding them
            // in the middle: a random 0.25 gives 1.5, half the radius, which encloses a quarter of
            // the area.
            var (flAngle, flWay) = (Random.Shared.NextSingle() * MathF.Tau, c_flScatter * MathF.Sqrt(Random.Shared.NextSingle()));
            Run(MoveEffect(trMonster.Position + new Vector3(flWay * MathF.Sin(flAngle), 0, flWay * MathF.Cos(flAngle))));
        }
    }

    IEnumerator<Wait> MoveEffect(Vector3 vtStart)
    {
        if (Ingame.LoadAsset<Template>("Prefab/Effect/GoldItem") is not { } template)
            yield break;
        // The time limit starts at creation, so the half second of lying still is part of the 2
        // seconds.
        var (piece, flEnd) = (template.Create(Node.Get("Object"), "GlodItem", vtStart), Time.Now + c_flLongestFlight);
        yield return Wait.Seconds(0.5f);
        // The target is fixed once and does not follow the hero. Without a hero it is the start
        // itself, so the loop is skipped and the piece vanishes.
        var vtTarget = m_csPlayer == null ? vtStart : m_csPlayer.Node.Position;
        while (piece != null && Time.Now < flEnd && Vector3.Distance(piece.Position, vtTarget) > c_flCaught)
        {
            var vtWay = vtTarget - piece.Position;
            // Moves by speed times frame time: at distance 10 and 0.05 s the share is 0.1, so 1
            // unit. The limit of 1 prevents overshooting, and the loop's condition keeps the
            // length above 0.
            piece.Position += vtWay * Math.Min(1, c_flSpeed * Time.Delta / vtWay.Length());
            yield return Wait.Frame;
        }
        if (piece != null)
            piece.Destroy();
    }
}
