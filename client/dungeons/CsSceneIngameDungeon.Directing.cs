namespace Mrvn;

// Staged scenes in dungeons: the entrance, the appearance of a boss, the end. Nobody can act meanwhile.
public abstract partial class CsSceneIngameDungeon
{
    protected static void Play(EnCameraPlay enCameraPlay)
    {
        if (Ingame.InGameDungeonCamera != null)
            Ingame.InGameDungeonCamera.ChangeDungeonCameraState(enCameraPlay);
    }

    /// <summary>
    /// The hero runs up to its starting position and draws its weapon. Not for a hero who comes back into a fight: until the end of a staged
    /// scene, monsters strike unseen.
    /// </summary>
    protected IEnumerator<Wait> DirectingByDungeonEnter()
    {
        const float c_flRunUp = 7, c_flStopRange = 0.2f;
        Ingame.Directing = true;
        yield return Wait.Until(() => Ingame.ActiveScene && m_csPlayer != null);
        yield return Wait.Seconds(0.5f);
        var vtStart = m_csPlayer!.Node.Position;
        Mine(hero =>
        {
            hero.Node.Position = vtStart - hero.Node.Forward * c_flRunUp;
            hero.Node.LookAt(vtStart);
            hero.MoveByDirecting(vtStart, c_flStopRange, true);
        });
        ToUI.OnEventHideMainUI(true);
        Play(EnCameraPlay.EnterAction1);
        yield return Wait.Seconds(1);
        Mine(hero => hero.MoveByDirecting(vtStart, c_flStopRange, false));
        yield return Wait.Seconds(0.5f);
        Mine(hero =>
        {
            hero.ChangeState(CsHero.EnState.Idle);
            // Something may have been in the way.
            if (Vector3.Distance(hero.Node.Position, vtStart) > 1)
                hero.Node.Position = vtStart;
            hero.NavMeshSetting();
        });
        yield return Wait.Seconds(0.3f);
        Mine(hero => hero.NetEventBattleModeStart());
        yield return Wait.Seconds(0.6f);
        Play(EnCameraPlay.EnterAction2);
        yield return Wait.Seconds(0.8f);
        Play(EnCameraPlay.Normal);
        EndDirecting();
    }

    /// <summary>The hero stands in front of the boss, who makes an entrance. A fallen hero misses it, and stays where he lies.</summary>
    protected IEnumerator<Wait> BossAppearanceDirection(CsMonster? csMonster)
    {
        const float c_flDistance = 11;
        if (csMonster == null || m_csPlayer == null || m_csPlayer.Dead)
            yield break;
        Ingame.Directing = true;
        ToUI.OnEventHideMainUI(true);
        Mine(hero => hero.SetAutoPlay(null, bNotify: false));
        HoldFight();
        yield return Wait.Seconds(0.3f);
        Mine(hero => hero.ChangeState(CsHero.EnState.Idle));
        ToUI.OnEventJoystickReset();
        yield return Wait.Seconds(0.1f);
        var strName = csMonster == null ? "" : csMonster.Name ?? "";
        Play(EnCameraPlay.Normal);
        ToUI.OnEventBossAppear(strName, true);
        for (var i = 0; i < 2; i++)
        {
            StandBefore(csMonster, c_flDistance);
            yield return Wait.Seconds(0.1f);
        }
        Boss(csMonster, boss => boss.BossStateSetting(true));
        Play(EnCameraPlay.BossAppear);
        yield return Wait.Seconds(1);
        Boss(csMonster, boss => boss.BossMotionSetting(CsMonster.EnAnimStatus.Skill01));
        yield return Wait.Seconds(2);
        Play(EnCameraPlay.Normal);
        ToUI.OnEventBossAppear(strName, false);
        yield return Wait.Seconds(0.6f);
        Mine(hero => hero.ChangeState(CsHero.EnState.Idle));
        Boss(csMonster, boss => boss.BossMotionSetting(CsMonster.EnAnimStatus.Idle));
        yield return Wait.Seconds(1.7f);
        Boss(csMonster, boss => boss.BossStateSetting(false));
        EndDirecting();
        TakeUpFight();
        Dungeons.ResumeAutoPlay();
    }

    void StandBefore(CsMonster? csMonster, float flDistance) => Boss(csMonster, boss => Mine(hero =>
    {
        if (hero.Dead)
            return; // he has fallen since the entrance began
        hero.SelectTarget(boss.Node, true);
        hero.Node.Position = boss.Node.Position + boss.Node.Forward * flDistance;
        hero.Node.LookAt(boss.Node.Position);
    }));

    /// <summary>The boss may have been destroyed in the meantime.</summary>
    static void Boss(CsMonster? csMonster, Action<CsMonster> tell)
    {
        if (csMonster != null)
            tell(csMonster);
    }

    /// <summary>The hero stands where the end is staged, and cheers. Then the result is shown.</summary>
    protected IEnumerator<Wait> DungeonClearDirection(Vector3 vtPos, float flRotationY, float flDelayTime)
    {
        if (m_csPlayer == null || m_csPlayer.Dead)
        {
            ClearHero();
            ToUI.OnEventClearDirectionFinish(Dungeons.DungeonPlay);
            yield break;
        }
        Ingame.Directing = true;
        Mine(hero =>
        {
            hero.SetAutoPlay(null);
            hero.ChangeTransformationState(CsHero.EnTransformationState.None, false, null);
        });
        SetAgent(false);
        ToUI.OnEventJoystickReset();
        yield return Wait.Seconds(flDelayTime + 0.5f);
        Mine(hero => (hero.Node.Position, hero.Node.Angles) = (vtPos, new(0, flRotationY, 0)));
        Play(EnCameraPlay.Clear); // it ends up in front of the hero's face
        ClearHero();
        yield return Wait.Seconds(0.8f);
        SetAgent(true);
        Mine(hero => hero.DungeonClear());
        yield return Wait.Seconds(0.8f);
        Ingame.Directing = false;
        ToUI.OnEventClearDirectionFinish(Dungeons.DungeonPlay);
    }

    void SetAgent(bool bEnabled) => Mine(hero =>
    {
        if (hero.MyHeroNavMeshAgent != null)
            hero.MyHeroNavMeshAgent.Enabled = bEnabled;
    });

    /// <summary>Ends whatever is being staged, and gives the player the screen back.</summary>
    protected void EndDirecting()
    {
        Time.Scale = 1;
        if (!Ingame.Directing)
            return;
        Ingame.Directing = false;
        ToUI.OnEventHideMainUI(false);
    }
}
