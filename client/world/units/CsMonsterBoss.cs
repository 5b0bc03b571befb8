namespace Mrvn;

/// <summary>A monster whose model always makes it a boss, regardless of the server's data.</summary>
public class CsMonsterBoss : CsMonster
{
    protected override void Started()
    {
        base.Started();
        m_bBoss = true;
    }
}

/// <summary>Gives up instead of dying, and stays until the scene is cleared.</summary>
public class CsMonsterGuest : CsMonsterBoss
{
    public override void OnAnimDeadEnd() => LeaveList();
    protected override void SendMonsterDead() { }
}

/// <summary>Zivezo himself. His clips call for effects on his hands, on himself or on his target.</summary>
public class CsMonsterBossOsiris : CsMonsterBoss
{
    const string c_strArm =
        "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 Spine1/Bip001 Neck/Bip001 # Clavicle/Bip001 # UpperArm/Bip001 # Forearm/Bip001 # Hand";

    static readonly string[] s_astrEffect =
    [
        "Osiris_Attack_02",
        "Osiris_Attack_02_L",
        "Osiris_Skill_01_01",
        "Osiris_Skill_01_Casting",
        "Osiris_Skill_01_L",
        "Osiris_Skill_01_R",
        "Osiris_Skill_02_01",
        "Osiris_Skill_02_Casting",
    ];

    readonly Dictionary<string, Node> m_dicEffect = [];

    Node Hand(string strSide)
    {
        var hand = Node.Find(c_strArm.Replace("#", strSide));
        return hand == null ? Node : hand;
    }

    protected override void Started()
    {
        base.Started();
        Run(StartLoadEffect());
    }

    /// <summary>Loads the effects, which stay hidden on the monster and are destroyed with it.</summary>
    IEnumerator<Wait> StartLoadEffect()
    {
        foreach (var strName in s_astrEffect)
        {
            if (CsIngameData.Instance.LoadAssetAsync<Template>("Prefab/Effect/" + strName) is not { } request)
                continue;
            yield return Wait.For(request);
            if (request.asset == null)
                continue;
            var effect = m_dicEffect[strName] = request.asset.Create(Node, strName);
            effect.Active = false;
        }
    }

    IEnumerator<Wait> NormalEffect(string strName, Node trParent, Vector3 vtPosition, float flSeconds)
    {
        if (!m_dicEffect.TryGetValue(strName, out var effect))
            yield break;
        var copy = effect.Copy(trParent);
        (copy.Position, copy.Rotation, copy.Active) = (vtPosition, Node.Rotation, true);
        yield return Wait.Seconds(flSeconds);
        if (copy != null)
            copy.Destroy();
    }

    void OnHand(string strName, string strSide) => Run(NormalEffect(strName, Hand(strSide), Hand(strSide).Position, 2.5f));
    void Beside(string strName, Vector3 vtPosition, float flSeconds) => Run(NormalEffect(strName, Node.Parent!, vtPosition, flSeconds));

    public void OnAnimEffect_Attack02() => Beside("Osiris_Attack_02", Node.Position, 0.8f);
    public void OnAnimEffect_Attack02_L() => OnHand("Osiris_Attack_02_L", "L");
    public void OnAnimEffect_Skill01_Casting() => Beside("Osiris_Skill_01_Casting", Node.Position, 2.5f);
    public void OnAnimEffect_Skill_01_L() => OnHand("Osiris_Skill_01_L", "L");
    public void OnAnimEffect_Skill_01_R() => OnHand("Osiris_Skill_01_R", "R");
    public void OnAnimEffect_Skill02_01() => Beside("Osiris_Skill_02_01", Node.Position, 2.5f);
    public void OnAnimEffect_Skill02_Casting() => Beside("Osiris_Skill_02_Casting", Node.Position, 0.8f);

    /// <summary>Plays at the target's position; skipped if that hero is gone.</summary>
    public void OnAnimEffect_Skill01_01()
    {
        if (VictimPosition() is { } vtVictim)
            Beside("Osiris_Skill_01_01", vtVictim, 0.8f);
    }
}

/// <summary>Marches through Zivezo's room and ignores everyone. When the room is cleared, those still on their way die.</summary>
public class CsMonsterDungeonOsiris : CsMonster
{
    const float c_flArrived = 1;

    static Vector3 Goal =>
        CsDungeonManager.OsirisRoom is { } room ? new(room.TargetXPosition, room.TargetYPosition, room.TargetZPosition) : default;

    protected override void Live()
    {
        if (m_bAppear)
            return;
        if (m_timer.CheckSetTimer())
            MoveSendToServer();
        switch (m_enState)
        {
            case EnState.Idle when !m_bDungeonClear && !IsTargetInDistance(Goal, c_flArrived): SetDestination(Goal, EnState.Walk); break;
            case EnState.Idle when m_bDungeonClear && !m_bDead: Run(DelayDead(0)); break;
            case EnState.Walk when !m_bDead && !m_bDungeonClear:
                if (!m_vtMovePos.Near(Goal)) // it is following a position reported by the server
                    KeepUp();
                WalkState();
                break;
            case EnState.Walk when !m_bDead: ChangeState(EnState.Idle); break;
            case EnState.Attack or EnState.Chase or EnState.Run: ChangeState(EnState.Idle); break;
            case EnState.Dead when GetAnimStatus() != EnAnimStatus.Dead: ChangeState(EnState.Dead); break;
        }
    }
}
