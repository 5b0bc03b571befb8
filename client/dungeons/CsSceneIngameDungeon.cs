using ClientCommon;

namespace Mrvn;

/// <summary>
/// A dungeon with a scene of its own. A kind says how it asks to be let in and which theme plays it; all its methods named after events of the
/// dungeon manager hear them.
/// </summary>
public abstract partial class CsSceneIngameDungeon : CsSceneIngame
{
    protected static CsDungeonManager Dungeons => CsDungeonManager.Instance;

    /// <summary>Asks the server in. The answer ends in <see cref="EnterAt"/>.</summary>
    protected abstract void SendEnter();

    /// <summary>Plays this dungeon when the player wants it.</summary>
    protected abstract CsPlayThemeDungeon? CreateTheme();

    /// <summary>Another floor of the same dungeon follows, and the run goes on.</summary>
    protected virtual bool IsRunGoingOn => false;

    protected override void Started()
    {
        base.Started();
        for (var type = GetType(); type != typeof(CsSceneIngame); type = type.BaseType!)
            Wiring.Connect(type, Dungeons, CsGameEventToIngame.Instance);
        if (!CsSceneMainUI.IsNextPlaceWanted)
            Dungeons.Enter(SendEnter);
    }

    protected void EnterAt(int? nLocationId, PDVector3 position, float flRotationY, Guid guidPlaceInstanceId, PDHero[]? aHero = null, PDMonsterInstance[]? aMonster = null)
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

    /// <summary>The server says where the fallen get up. The kind's own event brings them there.</summary>
    protected virtual bool IsRevivedElsewhere => false;

    /// <summary>Who has fallen stands up where he lies.</summary>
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

    // Whatever was staged when the hero left must not go on at home.
    void LeaveRun()
    {
        DungeonExit();
        EndDirecting();
        if (!IsRunGoingOn)
            Dungeons.ResetDungeon();
    }
}
