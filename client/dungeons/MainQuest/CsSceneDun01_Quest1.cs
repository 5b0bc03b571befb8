/*
 * Runs the scene of the first main quest dungeon and puts a staged show in front of the boss
 * fight. Started connects the scene to the manager, asks to enter and hides the boss's room; after
 * that, the manager's step events drive it. For the boss's step, StratTimeline holds the fight,
 * changes the scenery behind a dark screen, runs PlaceHero and PlayTimeline one after the other,
 * and then gives control back. Ingame.Directing stays true for the length of the show.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The first dungeon of the main quest. Its last step begins with a staged scene in the boss's room.</summary>
public class CsSceneDun01_Quest1 : CsSceneIngameMainQuestDungeon
{
    /// <summary>
    /// Compared with the step's Type, not with its number.
    /// </summary>
    const int c_nStepOfBoss = 3;

    /// <summary>The longest time to wait for a staged scene.</summary>
    const float c_flLongestShow = 60;

    Node? m_goDun01BossRoom;
    Node? m_goEffectTaxian;
    Timeline? m_playableDirector;
    /// <summary>
    /// PlayTimeline sets this and waits on it; CsMainQuestDungeonTimeline clears it when the film
    /// stops, and then destroys its own node.
    /// </summary>
    bool m_bIsPlayTimeline;

    public Node? EffectTaxian => m_goEffectTaxian;
    public Timeline? Director => m_playableDirector;
    public bool IsPlayTimeline { get => m_bIsPlayTimeline; set => m_bIsPlayTimeline = value; }

    static bool IsStepOfBoss => Dungeon.MainQuestDungeonStep?.Type == c_nStepOfBoss;

    protected override void Started()
    {
        base.Started();
        // Connected before the request to enter goes out, so that the events that follow find this
        // scene listening.
        Wiring.Connect(typeof(CsSceneDun01_Quest1), Dungeon);
        Dungeon.SendMainQuestDungeonEnter();
        m_goDun01BossRoom = Scenes.FindNode("Dun01_BossRoom");
        Show(m_goDun01BossRoom, false);
    }

    protected override void Destroyed()
    {
        if (!m_bApplicationQuit)
            DungeonEnter();
        Ingame.Directing = false; // the hero may leave, or lose the connection, in the middle of the staged scene
        base.Destroyed();
    }

    protected override void OnEventContinentExitForMainQuestDungeonEnter(bool bChangeScene) => DungeonEnter();

    void OnEventMainQuestDungeonFail() => ClearMonster();

    void OnEventMainQuestDungeonMonsterSummon(long lSummonerInstanceId, PDMainQuestDungeonSummonMonsterInstance[] apDMonster) =>
        Monster(lSummonerInstanceId, summoner =>
    {
        summoner.NetEventMonsterSummonSkillCast();
        Array.ForEach(apDMonster ?? [], ShowMonster);
    });

    // A dead hero misses the scene. The monsters appear all the same, or the dungeon could never be completed.
    protected override void OnEventMainQuestDungeonStepStart(PDMainQuestDungeonMonsterInstance[] apDMonster)
    {
        Log.Info($"OnEventMainQuestDungeonStepStart  {Dungeon.MainQuestDungeonStep?.Type}");
        // If another step begins during the show, the film is stopped here, and the wait in
        // PlayTimeline ends because IsStepOfBoss has become false.
        if (IsStepOfBoss && !Ingame.MyHeroDead)
            Run(StratTimeline());
        else if (m_playableDirector != null)
            m_playableDirector.Stop();
        base.OnEventMainQuestDungeonStepStart(apDMonster);
    }

    IEnumerator<Wait> StratTimeline()
    {
        Ingame.Directing = true;
        ToUI.OnEventJoystickReset();
        // The manager isn't notified, so its Auto stays on; ResumeAutoPlay at the end depends on
        // that to continue.
        Mine(hero => hero.SetAutoPlay(null, bNotify: false));
        HoldFight();
        yield return Wait.Seconds(1.5f);
        ToUI.OnEventHideMainUI(true);
        yield return Wait.Seconds(1);
        // Automatic play may have been started again during the 2.5 seconds of waiting since the
        // first call.
        Mine(hero => hero.SetAutoPlay(null, bNotify: false));
        Show(m_goDun01BossRoom, true);
        ToUI.OnEventFade(bFadeStart: true, bFast: false);
        // Gives the screen time to darken before the old scenery vanishes and the hero is moved.
        yield return Wait.Seconds(0.5f);
        Show(Scenes.FindNode("Dun01_Objects"), false);
        ToUI.OnEventJoystickReset();
        yield return Wait.For(PlaceHero());
        yield return Wait.For(PlayTimeline());
        if (Ingame.InGameCamera != null)
            Ingame.InGameCamera.ResetCamera();
        yield return Wait.Seconds(1);
        if (Ingame.InGameCamera != null)
            Ingame.InGameCamera.ChangeNewState(Ingame.CameraMode);
        // PlayTimeline waits 60 seconds at most, so a film that never reports its end can't keep
        // the interface hidden and the fight on hold.
        Ingame.Directing = false;
        ToUI.OnEventHideMainUI(false);
        TakeUpFight();
        Dungeon.ResumeAutoPlay();
    }

    IEnumerator<Wait> PlaceHero()
    {
        // The navigation agent moves the hero itself, so it is off while the position is set by
        // hand. It is switched on again even if there is no step to take a position from.
        SetAgent(false);
        yield return Wait.Frame;
        if (Dungeon.MainQuestDungeonStep is { } step)
            Mine(hero =>
            {
                hero.Node.Position = step.TargetPosition;
                hero.ChangeEulerAngles(step.DirectingStartYRotation);
            });
        yield return Wait.Seconds(0.2f);
        if (Ingame.InGameCamera != null)
            Ingame.InGameCamera.CameraSetValue(0.15f, 3.14f, 0.7f, 4);
        yield return Wait.Frame;
        SetAgent(true);
    }

    /// <summary>Plays to the end, whether or not the template has a component that reports the end.</summary>
    IEnumerator<Wait> PlayTimeline()
    {
        m_playableDirector = Find<Timeline>("Timeline");
        m_goEffectTaxian = Scenes.FindNode("Dun01_BossRoom/Effect_taxian");
        if (m_playableDirector != null)
        {
            m_playableDirector.Node.Active = true;
            m_playableDirector.Play();
        }
        ToUI.OnEventFade(bFadeStart: false, bFast: false);
        // Without a timeline the flag is false, and the wait below ends at once: the show is
        // skipped and the dungeon goes on.
        m_bIsPlayTimeline = m_playableDirector != null;
        // The wait ends at whichever comes first: the flag is cleared, the director is gone, the
        // film stops, another step begins, or time runs out. Begun at 100 seconds, it ends at 160
        // at the latest.
        var flEnd = Time.Now + c_flLongestShow;
        yield return Wait.Until(() =>
            !m_bIsPlayTimeline || m_playableDirector == null || !m_playableDirector.IsPlaying || Time.Now > flEnd || !IsStepOfBoss
        );
        m_bIsPlayTimeline = false;
    }

    static void Show(Node? node, bool bShow)
    {
        if (node != null)
            node.Active = bShow;
    }

    public override void InitPlayThemes()
    {
        base.InitPlayThemes();
        // ResumeAutoPlay reaches this theme through EventAutoPlayResumed; the theme is what takes
        // up automatic play again after the show.
        AddPlayTheme(new CsPlayThemeDungeonMainQuest());
    }
}
