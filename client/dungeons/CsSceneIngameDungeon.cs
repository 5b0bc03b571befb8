using ClientCommon;

namespace Mrvn;

/// <summary>
/// A dungeon with a scene of its own. A kind specifies how to ask for entry and which theme plays it. All its methods named after events of
/// the dungeon manager are connected to them.
/// </summary>
public abstract partial class CsSceneIngameDungeon : CsSceneIngame
{
    protected static CsDungeonManager Dungeons => CsDungeonManager.Instance;

    /// <summary>Asks the server for entry. The response leads to <see cref="EnterAt"/>.</summary>
    protected abstract void SendEnter();

    /// <summary>Creates the theme that plays this dungeon automatically; null if only the player does.</summary>
    protected abstract CsPlayThemeDungeon? CreateTheme();

    /// <summary>Another floor of the same dungeon follows, so the run continues.</summary>
    protected virtual bool IsRunGoingOn => false;

    protected override void Started()
    {
        base.Started();
        for (var type = GetType(); type != typeof(CsSceneIngame); type = type.BaseType!)
            Wiring.Connect(type, Dungeons, CsGameEventToIngame.Instance);
        Dungeons.Enter(SendEnter);
    }

    protected void EnterAt(
        int? nLocationId,
        PDVector3 position,
        float flRotationY,
        Guid guidPlaceInstanceId,
        PDHero[]? aHero = null,
        PDMonsterInstance[]? aMonster = null
    )
    {
        SetMyHeroLocation(nLocationId ?? 0);
        if (SetMyHero(position, flRotationY, guidPlaceInstanceId, false))
            CreatObject(Net.CsMrvnSession.Translate(position), aHero, aMonster, null, null);
    }

    public override void InitPlayThemes()
    {
        base.InitPlayThemes();
        if (CreateTheme() is { } theme)
            AddPlayTheme(theme);
    }

    /// <summary>The server decides where dead heroes revive, and the kind's own event takes them there.</summary>
    protected virtual bool IsRevivedElsewhere => false;

    /// <summary>Dead heroes revive on the spot.</summary>
    void OnEventDungeonRevive()
    {
        if (!IsRevivedElsewhere)
            Mine(hero => hero.NetEventRevive(0));
    }

    void OnEventDungeonLeft(int nContinentId, bool bChangeScene) => Mine(hero => hero.NetEventSentHome());

    protected override void Destroyed()
    {
        if (!m_bApplicationQuit)
            LeaveRun();
        base.Destroyed();
    }

    // Whatever was being staged when the hero left must not continue at home.
    void LeaveRun()
    {
        DungeonExit();
        EndDirecting();
        if (!IsRunGoingOn)
            Dungeons.ResetDungeon();
    }
}
