/*
 * Runs one floor of the maze from the command that enters it to the move that leaves it. SendEnter
 * chooses the command by how the hero comes in, and the four possible arrival events all end in
 * EnterFloor, which places the heroes, monsters, guides and portals. While the player exists,
 * Update counts the time used today in the game data. A move to the next floor sets m_bMoving,
 * which the base class reads through IsRunGoingOn.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>A floor of the underground maze, with the heroes who hunt there. The next floor uses the same scene again.</summary>
public class CsSceneDun10_Hunting : CsSceneIngameDungeon
{
    /// <summary>
    /// Set once the server has agreed to a portal, guide or revival, and not reset in this class.
    /// </summary>
    bool m_bMoving;

    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonUndergroundMaze();
    protected override bool IsRunGoingOn => m_bMoving;

    protected override void SendEnter()
    {
        Dungeons.DungeonPlay = EnDungeonPlay.UndergroundMaze;
        // The enter type is tested before the location. During a move between floors the hero's
        // LocationId is already that of the maze, so testing it first would send the login command
        // instead.
        switch (Dungeons.DungeonEnterType)
        {
            case EnDungeonEnterType.Revival: Dungeons.SendUndergroundMazeEnterForUndergroundMazeRevive(); break;
            case EnDungeonEnterType.Portal: Dungeons.SendUndergroundMazePortalExit(); break;
            case EnDungeonEnterType.Transmission: Dungeons.SendUndergroundMazeEnterForTransmission(); break;
            case var _ when MyHero.LocationId == CsDungeonManager.UndergroundMaze?.LocationId:
                // At a login in the maze this parameter holds the floor, so it has to be read
                // before the next line overwrites it with the nation.
                Dungeons.InitializeUndergroundMaze(MyHero.InitEntranceLocationParam);
                MyHero.InitEntranceLocationParam = MyHero.PreviousNationId; // everywhere else it is a nation
                SendHeroInitEnterCommand();
                break;
            default: Dungeons.SendUndergroundMazeEnter(); break;
        }
    }

    /// <summary>The server only tells the time used up at the entrance and at the exit, but pages show what is left of it.</summary>
    protected override void Update()
    {
        base.Update();
        // Adds real seconds frame by frame; the server's figure replaces the sum when the hero
        // enters or exits.
        if (m_csPlayer != null && CsDungeonManager.UndergroundMaze is { } maze)
            maze.UndergroundMazeDailyPlayTime += Time.RealDelta;
    }

    /// <summary>The hero logged out in here, and logs in again.</summary>
    protected override void OnEventResHeroInitEnter(int nReturnCode, HeroInitEnterResponseBody csRes)
    {
        // A successful login takes the same path as other arrivals and ends in EnterFloor; the
        // base class handles the failures.
        if (nReturnCode == 0)
            Dungeons.WakeInUndergroundMaze(csRes);
        else
            base.OnEventResHeroInitEnter(nReturnCode, csRes);
    }

    [Hears(
        "EventUndergroundMazeEnter",
        "EventUndergroundMazeEnterForUndergroundMazeRevive",
        "EventUndergroundMazePortalExit",
        "EventUndergroundMazeEnterForTransmission"
    )]
    void EnterFloor(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDUndergroundMazeMonsterInstance[] aMonster
    )
    {
        EnterAt(CsDungeonManager.UndergroundMaze?.LocationId, position, flRotationY, guidPlaceInstanceId, aHero, aMonster);
        // Without a row for the floor, the heroes and monsters above are still placed, but no
        // guides or portals.
        if (Dungeons.UndergroundMazeFloor is not { } floor)
            return;
        // A guide whose model cannot be loaded is left out, and the others still appear.
        foreach (var npc in floor.UndergroundMazeNpcList.Where(npc => npc.Floor == floor.Floor))
            if (Ingame.LoadAsset<Template>("Prefab/NpcObject/" + npc.TemplateName) is { } model)
                PutNpc(npc.NpcId, model, npc.Position, unit => unit.InitDungeonNpc(npc));
        if (Ingame.LoadAsset<Template>("Prefab/Portal") is { } template)
            foreach (var portal in floor.UndergroundMazePortalList.Where(portal => portal.Floor == floor.Floor))
                template.Create(Node.Get("Portal")).Get<CsPortalArea>().Init(portal);
    }

    [Hears("EventUndergroundMazePortalEnter", "EventUndergroundMazeTransmission", "EventUndergroundMazeRevive")]
    void OnMoving() => m_bMoving = true;

    /// <summary>
    /// Reacts when the command is sent, without waiting for the server's answer.
    /// </summary>
    void OnEventMyHeroUndergroundMazePortalEnter() => Mine(hero => hero.NetPortalEnter(0));
}
