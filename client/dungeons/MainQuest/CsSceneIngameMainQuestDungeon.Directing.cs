namespace Mrvn;

/// <summary>
/// Staged moments of the story. Each is a template below Prefab/Cinema, named after the moment; most moments have none. If the template has
/// a node "End", the hero flies there, from "Start" or from its current position; otherwise a film is shown.
/// </summary>
public abstract partial class CsSceneIngameMainQuestDungeon
{
    const float c_flStopRange = 0.5f;

    /// <summary>The longest time a moment may take, whatever happens to the hero meanwhile.</summary>
    const float c_flLongestDirecting = 45;
    const float c_flLowFlight = 9;

    protected static string QuestMoment(int nMainQuestNo) => $"Prefab/Cinema/MainQuest_{nMainQuestNo}";

    /// <summary>Shows the place before the hero enters it.</summary>
    IEnumerator<Wait> CinematicChief(int nDungeonId)
    {
        Direct($"Prefab/Cinema/Dungeon_{nDungeonId}_Enter");
        yield return Wait.Until(() => !Ingame.Directing);
    }

    void DungeonClearDirect(int nDungeonId) => Direct($"Prefab/Cinema/Dungeon_{nDungeonId}_Clear");

    /// <param name="bStory">A hero who plays the story automatically continues with it afterwards.</param>
    protected void Direct(string strMoment, bool bStory = false)
    {
        if (Ingame.Directing || !CsRes.Has(strMoment) || Ingame.LoadAsset<Template>(strMoment) is not { } template)
            return;
        var moment = template.Create(Node);
        Ingame.Directing = true;
        Mine(hero =>
        {
            hero.DropSkills();
            hero.ResetBattleMode();
        });
        ToUI.OnEventJoystickReset();
        ToUI.OnEventFade(bFadeStart: false, bFast: false);
        ToUI.OnEventFilmStart(); // after a new level, automatic play may already have begun the next conversation
        ToUI.OnEventHideMainUI(true);
        Run(Show(moment, bStory));
    }

    IEnumerator<Wait> Show(Node moment, bool bStory)
    {
        yield return Wait.Frame; // by now, automatic play has chosen its next move
        Mine(hero => hero.RestAutoPlay(true));
        yield return Wait.For(
            moment.Find("End") is var end && end != null ? FlightDirect(moment, end.Position) : MainQuestClearCameraMoveDirect(moment)
        );
        if (bStory)
            GoOnWithStory();
    }

    /// <summary>An eagle carries the hero, and the camera follows them.</summary>
    IEnumerator<Wait> FlightDirect(Node moment, Vector3 vtEnd)
    {
        Mine(hero => hero.ChangeTransformationState(CsHero.EnTransformationState.None, true, null));
        yield return Wait.For(PlaceAtStart(moment.Find("Start")));
        var flEnd = Time.Now + c_flLongestDirecting;
        Mine(hero => hero.ChangeTransformationState(CsHero.EnTransformationState.Flight, false, null));
        // The moment must not end before the eagle has appeared, which takes a while on a slow machine.
        yield return Wait.Until(() => IsGone || m_csPlayer!.IsTransformationStateFlight() || Time.Now > flEnd);
        LookAtFlight();
        yield return Wait.Seconds(0.2f);
        Mine(hero => hero.MoveToPos(vtEnd, c_flStopRange, false));
        yield return Wait.For(Fly());
        if (!IsGone)
            m_csPlayer!.ChangeTransformationState(CsHero.EnTransformationState.None, false, null); // wherever the eagle is by now
        yield return Wait.Until(() => IsGone || m_csPlayer!.IsTransformationStateNone());
        Mine(hero => hero.DirectingEnd());
        yield return Wait.Seconds(1.5f);
        yield return Wait.For(EndMoment(moment));
    }

    static void LookAtFlight()
    {
        if (Ingame.InGameCamera != null)
            Ingame.InGameCamera.SetFlightCamera(EnCameraMode.CameraAuto);
    }

    /// <summary>The hero that the moment is about is dead or gone.</summary>
    bool IsGone => m_csPlayer == null || m_csPlayer.Dead;

    IEnumerator<Wait> PlaceAtStart(Node? start)
    {
        if (start == null)
            yield break;
        SetAgent(false);
        Mine(hero => (hero.Node.Position, hero.Node.Angles) = (start.Position, new(0, start.Angles.Y, 0)));
        yield return Wait.Frame;
        SetAgent(true);
        yield return Wait.Seconds(0.1f);
        Mine(hero =>
        {
            hero.ChangeState(CsHero.EnState.Interaction);
            Effect.Play("Flight_Direction", hero.Node.Position, hero.Node, seconds: 1.5f);
        });
        yield return Wait.Seconds(1.5f);
        Mine(hero => hero.ChangeState(CsHero.EnState.Idle));
    }

    // Slow at the start, fast over the land, and slow again before the destination.
    IEnumerator<Wait> Fly()
    {
        var flEnd = Time.Now + c_flLongestDirecting;
        yield return Wait.Seconds(1.5f);
        Accelerate(true);
        yield return Wait.Seconds(2);
        yield return Wait.Until(() => IsGone || Height < c_flLowFlight || Time.Now > flEnd);
        Accelerate(false);
        yield return Wait.Until(() => IsGone || m_csPlayer!.IsTransformationStateNone() || Time.Now > flEnd);
    }

    float Height => m_csPlayer!.MyHeroNavMeshAgent is var agent && agent != null ? agent.BaseOffset : 0;

    void Accelerate(bool bFast) => Mine(hero =>
    {
        hero.FlightAccelerate = bFast;
        if (hero.MyHeroNavMeshAgent != null)
            hero.MyHeroNavMeshAgent.Speed = hero.GetHeroMoveSpeed();
    });

    protected void SetAgent(bool bEnabled) => Mine(hero =>
    {
        if (hero.MyHeroNavMeshAgent != null)
            hero.MyHeroNavMeshAgent.Enabled = bEnabled;
    });

    /// <summary>A separate camera shows something, without the hero in the picture.</summary>
    IEnumerator<Wait> MainQuestClearCameraMoveDirect(Node moment)
    {
        Mine(hero => hero.MyHeroView(false));
        var flEnd = Time.Now + c_flLongestDirecting;
        if (moment.Find<CsCinematicScene>() is { } film)
        {
            film.Init();
            flEnd += film.Length;
        }
        yield return Wait.Until(() => moment == null || Time.Now > flEnd);
        if (moment != null)
            yield return Wait.For(EndMoment(moment));
    }

    IEnumerator<Wait> EndMoment(Node moment)
    {
        moment.Destroy();
        DirectingEnd(true);
        if (Ingame.InGameCamera != null)
            Ingame.InGameCamera.ResetCamera();
        yield return Wait.Seconds(0.5f);
        ToUI.OnEventFade(bFadeStart: false, bFast: false);
    }

    static void GoOnWithStory()
    {
        var story = CsMainQuestManager.Instance;
        if (!story.Auto)
        {
            CsGameEventUIToUI.Instance.OnEventContinueNextQuest();
            return;
        }
        story.StopAutoPlay(story);
        story.StartAutoPlay();
    }
}
