/*
 * Adapts the shared dungeon theme to single dungeons. Each concrete class names its dungeon
 * through Kind and calls Begin when the fight is on: from the handler of a start, wave or step
 * event, or straight from Init where no event is awaited. Some also give the Centre, taken from
 * the dungeon's data. The plain classes leave the rest to the base class, while the ancient relic
 * and the dragon nest replace Act, because their target moves from step to step and the hero has
 * to walk there first.
 */
namespace Mrvn;

// The plain ones: they fight where the monsters come.

public class CsPlayThemeDungeonExp : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Exp;
    protected override bool EndsOthers => true;     // here nobody else ends it
    protected override Vector3 Centre => Data.ExpDungeon!.StartPosition;
    void OnEventExpDungeonWaveStart() => Begin();
}

public class CsPlayThemeDungeonGold : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Gold;
    protected override Vector3 Centre => Data.GoldDungeon!.StartPosition;
    /// <summary>
    /// This comes with each step and not just once, so Begin has to bear repeated calls; the same
    /// goes for the wave and step handlers below.
    /// </summary>
    void OnEventGoldDungeonStepStart() => Begin();
}

public class CsPlayThemeDungeonArtifactRoom : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.ArtifactRoom;
    protected override Vector3 Centre => Data.ArtifactRoom!.StartPosition;
    void OnEventArtifactRoomStart() => Begin();
}

public class CsPlayThemeDungeonOsirisRoom : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.OsirisRoom;
    protected override bool EndsOthers => true;     // here nobody else ends it

    /// <summary>
    /// No event handler calls Begin here, so Init does. The base class goes first, so that Begin
    /// finds the theme set up with its player.
    /// </summary>
    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Begin();
    }
}

public class CsPlayThemeDungeonProofOfValor : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.ProofOfValor;
    void OnEventProofOfValorStart() => Begin();
}

public class CsPlayThemeDungeonElite : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Elite;
    protected override Vector3 Centre => Data.EliteDungeon!.MonsterPosition;
    void OnEventEliteDungeonStart() => Begin();
}

public class CsPlayThemeDungeonBiography : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.Biography;
    void OnEventBiographyQuestDungeonWaveStart() => Begin();
}

public class CsPlayThemeDungeonFieldOfHonor : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.FieldOfHonor;
    protected override Vector3 Centre => Data.FieldOfHonor!.StartPosition;
    void OnEventFieldOfHonorStart() => Begin();
}

public class CsPlayThemeDungeonSoulCoveter : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.SoulCoveter;
    protected override Vector3 Centre => Data.SoulCoveter!.StartPosition;
    void OnEventSoulCoveterWaveStart() => Begin();
}

public class CsPlayThemeDungeonFearAltar : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.FearAltar;
    protected override bool EndsOthers => true;     // here nobody else ends it

    /// <summary>
    /// As in the Osiris room, the fight begins with Init, after the base class has taken the
    /// player.
    /// </summary>
    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Begin();
    }
}

public class CsPlayThemeDungeonInfiniteWar : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.InfiniteWar;
    void OnEventInfiniteWarStart() => Begin();
}

public class CsPlayThemeDungeonTeamBattlefield : CsPlayThemeDungeonKind
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.TeamBattlefield;
    void OnEventTeamBattlefieldStart() => Begin();
}

/// <summary>Where the monsters come fast, the hero looks around in every frame.</summary>
public abstract class CsPlayThemeDungeonFast : CsPlayThemeDungeonKind
{
    protected override bool EndsOthers => true;     // here nobody else ends it
    protected override float Interval => 0;     // every frame
}

public class CsPlayThemeDungeonAnkouTomb : CsPlayThemeDungeonFast
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.AnkouTomb;
    protected override Vector3 Centre => new(Data.AnkouTomb.StartXPosition, Data.AnkouTomb.StartYPosition, Data.AnkouTomb.StartZPosition);
    void OnEventAnkouTombWaveStart() => Begin();
}

public class CsPlayThemeDungeonTradeShip : CsPlayThemeDungeonFast
{
    protected override EnDungeonPlay Kind => EnDungeonPlay.TradeShip;
    protected override Vector3 Centre => new(Data.TradeShip.StartXPosition, Data.TradeShip.StartYPosition, Data.TradeShip.StartZPosition);
    void OnEventTradeShipStepStart() => Begin();
}

/// <summary>Goes to the room that has opened, and fights there.</summary>
public class CsPlayThemeDungeonAncientRelic : CsPlayThemeDungeonKind
{
    /// <summary>
    /// Both come with the latest step event and hold zeros before it, so they may be used only once
    /// m_bDungeonStart is set.
    /// </summary>
    Vector3 m_vtTargetPosition;
    float m_flTargetRadius;

    protected override EnDungeonPlay Kind => EnDungeonPlay.AncientRelic;

    void OnEventAncientRelicStepStart(int nRemoveObstacleId, Vector3 vtTargetPosition, float flTargetRadius)
    {
        (m_vtTargetPosition, m_flTargetRadius) = (vtTargetPosition, flTargetRadius);
        // The new target must be stored before this, since ShowWay and Act read it from the
        // fields.
        Begin();
        ShowWay();
    }

    /// <summary>
    /// A step may have begun while the hero wasn't playing automatically. ShowWay drew nothing
    /// then, so the path is drawn now.
    /// </summary>
    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        ShowWay();
    }

    void ShowWay()
    {
        // All three are needed: a target from a step, this theme at play, and a path object to
        // draw with.
        if (m_bDungeonStart && IsThisAutoPlaying && m_csPlayer!.DisplayPath != null)
            m_csPlayer.DisplayPath.SetPath(m_vtTargetPosition);
    }

    /// <summary>In the middle of a fight nobody runs back to where it began.</summary>
    protected override void Act()
    {
        // Before the first step there is no target, so the base class acts. Later, a hero who has
        // an enemy as target skips MovePlayer and fights on; without one, the battle waits until
        // MovePlayer returns true.
        if (!m_bDungeonStart)
            base.Act();
        else if (m_csPlayer!.IsTargetEnemy || MovePlayer(m_vtTargetPosition, m_flTargetRadius))
            DugeonBattle(m_vtTargetPosition);
    }
}

/// <summary>Walks where a step wants it, and fights in the rooms.</summary>
public class CsPlayThemeDungeonDragonNest : CsPlayThemeDungeonKind
{
    /// <summary>
    /// The step type that only wants the hero to arrive. Other types are fought.
    /// </summary>
    const int c_nMove = 1;

    protected override EnDungeonPlay Kind => EnDungeonPlay.DragonNest;

    static Vector3 TargetOf(CsDragonNestStep step) => new(step.TargetXPosition, step.TargetYPosition, step.TargetZPosition);

    /// <summary>
    /// Nothing is stored here, unlike in the ancient relic: the target is read from the manager's
    /// current step whenever it is needed.
    /// </summary>
    void OnEventDragonNestStepStart()
    {
        Begin();
        if (IsThisAutoPlaying)
            SetDisplayPath();
    }

    /// <summary>
    /// Makes up for a step that began before automatic play did, when the handler above left the
    /// path alone.
    /// </summary>
    protected override void StartAutoPlay()
    {
        base.StartAutoPlay();
        SetDisplayPath();
    }

    protected override void Act()
    {
        // The type is checked last, so that a hero without an enemy still walks in a c_nMove step
        // but doesn't fight there. Without a step nothing happens. The hero isn't called back
        // while it has an enemy as target.
        if (Manager.DragonNestStep is { } step && (m_csPlayer!.IsTargetEnemy || MovePlayer(TargetOf(step), step.TargetRadius)) && step.Type != c_nMove)
            DugeonBattle(TargetOf(step));
    }

    void SetDisplayPath()
    {
        // Between steps, or without a path object, the way point and the path stay as they are.
        if (Manager.DragonNestStep is not { } step || m_csPlayer!.DisplayPath == null)
            return;
        m_csPlayer.SetWayPoint(TargetOf(step), step.Type == c_nMove ? EnWayPointType.Move : EnWayPointType.Battle, step.TargetRadius);
        m_csPlayer.DisplayPath.SetPath(TargetOf(step));
    }
}
