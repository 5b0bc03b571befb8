namespace Mrvn;

/// <summary>
/// Base of the themes that play a kind of quest. A theme says where the next step is done; the way there, the talk, the fight and
/// the work are the same for all. It also answers the player's own taps on the people of these quests.
/// </summary>
public abstract class CsPlayThemeQuest : CsPlayTheme
{
    /// <summary>On the way to another continent, this near a portal the hero has arrived and only waits.</summary>
    const float c_flNearExit = 2;
    const float c_flPortalRange = 1;
    const float c_flExitRadius = 4;

    /// <summary>The hero goes this far into the reach of its goal, so that a shove doesn't put it out again.</summary>
    const float c_flWellWithin = 0.8f;

    /// <summary>Beasts that quests set on the hero don't stray farther than this.</summary>
    const float c_flBeastRange = 20;

    /// <summary>The hero rests so long before it takes up the step again.</summary>
    const float c_flRest = 0.2f;

    /// <summary>The step that the hero is on; another one begins anew.</summary>
    CsQuestGoal? m_goal;

    /// <summary>A skill has to end before the next step.</summary>
    bool m_bPlayDelayedBySkill;

    /// <summary>The kind is being told; whatever it answers, the hero doesn't go on.</summary>
    bool m_bStopping;

    /// <summary>The hero has just arrived and acted on it; its rest right after that is none.</summary>
    bool m_bArrival;

    /// <summary>Whoever takes travellers abroad has been spoken to. The player may say no, and isn't asked again and again.</summary>
    bool m_bAskedAtBorder;

    /// <summary>
    /// The hero stands where it acts, and waits: for a thing to use, which wakes up a moment after its quest has begun, and which others may have used just now; or for the player.
    /// </summary>
    bool m_bAtThing;

    protected abstract CsQuestKind Kind { get; }

    /// <summary>The next step; null when there is none, or nobody knows where.</summary>
    protected abstract CsQuestGoal? Goal { get; }

    protected static CsIngameData Ingame => CsIngameData.Instance;
    protected static bool IsContinent => Ingame.IngameManagement?.IsContinent() == true;

    /// <summary>The hero is where these quests are played.</summary>
    protected virtual bool IsPlayedHere => IsContinent;

    public override int GetType() => (int)EnAutoMode.Quest;
    public override float GetTargetRange() => 50;
    public override bool IsRequiredLoakAtTarget() => true;     // it faces whom the quest is about

    protected int OwnNationId => m_csMyHeroInfo!.Nation?.NationId ?? 0;
    protected virtual bool IsInOwnTerritory => m_csMyHeroInfo!.InitEntranceLocationParam == OwnNationId;
    static CsNpcInfo? Envoy => CsGameData.Instance.NpcInfoList.Find(npc => npc.NpcType == (int)EnNpcType.NationTransmission);

    /// <summary>The step is done in this land, and the hero goes about it himself: no gate lies on his way.</summary>
    public bool StaysHere => Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto && Goal is { } goal && IsHere(goal);

    protected bool IsThere(CsQuestGoal goal) => IsHere(goal) && m_csPlayer!.IsTargetInDistance(goal.Position, goal.Range);

    protected bool IsHere(CsQuestGoal goal) => IsOnGroundOf(goal.Nation) && goal.ContinentId == m_csMyHeroInfo!.LocationId;

    bool IsOnGroundOf(int nNation) => nNation switch
    {
        0 => IsInOwnTerritory,
        CsQuestGoal.Abroad => !IsInOwnTerritory,
        _ => m_csMyHeroInfo!.InitEntranceLocationParam == nNation,
    };

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        Kind.EventStartAutoPlay += OnEventStartAutoPlay;
        Kind.EventStopAutoPlay += OnEventStopAutoPlay;
        Kind.EventChanged += OnEventChanged;
        csPlayer.EventArrivalMoveByTouch += OnEventArrivalMoveByTouch;
        csPlayer.EventAttackEnd += OnEventAttackEnd;
        if (Kind.Auto)
            RunOnPlayer(DelayStart());
    }

    public override void Uninit()
    {
        Kind.EventStartAutoPlay -= OnEventStartAutoPlay;
        Kind.EventStopAutoPlay -= OnEventStopAutoPlay;
        Kind.EventChanged -= OnEventChanged;
        if (m_csPlayer != null)
        {
            m_csPlayer.EventArrivalMoveByTouch -= OnEventArrivalMoveByTouch;
            m_csPlayer.EventAttackEnd -= OnEventAttackEnd;
            m_csPlayer.IsQuestDialog = false;
        }
        base.Uninit();
    }

    // Beginning and end

    IEnumerator<Wait> DelayStart()
    {
        yield return Wait.Until(() => Ingame.ActiveScene);
        if (m_csPlayer != null && Kind.Auto && !IsThisAutoPlaying)
            OnEventStartAutoPlay();
    }

    void OnEventStartAutoPlay()
    {
        if (m_csPlayer!.Dead || !IsPlayedHere)
            Kind.Stop(this);
        else
            m_csPlayer.SetAutoPlay(this);
    }

    void OnEventStopAutoPlay(object objCaller)
    {
        if (objCaller != this && IsThisAutoPlaying)
            m_csPlayer!.SetAutoPlay(null, bNotify: false);
    }

    protected override void StartAutoPlay()
    {
        m_timer.Init(c_flInterval);
        m_bAskedAtBorder = false;
        PlayContinue();
    }

    protected override void StopAutoPlay(bool bNotify)
    {
        if (!IsThisAutoPlaying)
            return;
        Log.Info($"{this}.StopAutoPlay()  {bNotify}");
        m_bStopping = true;
        if (bNotify)
            Kind.Stop(this);
        m_bStopping = false;
    }

    // One step

    /// <summary>A hunt simply goes on when one monster counts; a new goal is a new way.</summary>
    void OnEventChanged()
    {
        if (!m_bStopping && IsThisAutoPlaying && Goal != m_goal)
            PlayContinue();
    }

    protected void PlayContinue()
    {
        m_goal = Goal;
        m_bAtThing = false;
        SetDisplayPath();
        m_bPlayDelayedBySkill = m_csPlayer!.SkillStatus.IsStatusPlayAnim;
        if (!m_bPlayDelayedBySkill)
            Play();
    }

    /// <summary>Goes to where the step is done, or does it there. In the player's hands the hero only shows the way.</summary>
    void Play()
    {
        if (Ingame.PlayerAutoMode != EnPlayerAutoMode.Auto || Goal is not { } goal || !MovePlayer(goal))
            return;
        m_bAtThing = EscapeKey.HasWork && IsToBeSeen(goal);
        if (!m_bAtThing)
            Act(goal);
    }

    /// <summary>The player closes first what he looks at: nobody speaks to him behind it.</summary>
    protected virtual bool IsToBeSeen(CsQuestGoal goal) => goal.Type == EnWayPointType.Npc;

    protected virtual void Act(CsQuestGoal goal)
    {
        if (goal.Type == EnWayPointType.Npc)
        {
            // The last step may have been done on the way, right beside whom the next one leads to.
            if (m_csPlayer!.State == CsHero.EnState.MoveToPos)
            {
                m_bArrival = true;
                m_csPlayer.ChangeState(CsHero.EnState.Idle);
            }
            TalkTo(CsGameData.Instance.GetNpcInfo(goal.Id));
        }
        else if (goal.Type == EnWayPointType.Interaction)
        {
            m_bAtThing = true;
            m_csPlayer!.ContinentObjectInteractionStart(goal.Id);
        }
        else
            m_csPlayer!.ChangeState(CsHero.EnState.Idle);
    }

    protected override void UpdateAutoPlay()
    {
        if (Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto && Goal is { Type: EnWayPointType.Battle } hunt && m_csPlayer!.State != CsHero.EnState.MoveToPos && MovePlayer(hunt))
            Hunt(hunt);
        else if (m_bAtThing && m_csPlayer!.IsStateIdle)
            Play();
    }

    protected virtual void Hunt(CsQuestGoal hunt) => m_csPlayer!.PlayBattle(hunt.Id, hunt.Position, hunt.Range, -1);

    /// <summary>Only the beast that was set on the hero. It has come towards it since it was seen first.</summary>
    protected void HuntBeast(long lInstanceId, Vector3 vtSeenAt) => m_csPlayer!.PlayBattle(lInstanceId, vtSeenAt, c_flBeastRange);

    public override void ArrivalMoveToPos()
    {
        if (CrossBorder())
            return;
        m_bArrival = true;
        PlayContinue();
    }

    public override void StateChangedToIdle()
    {
        if (IsThisAutoPlaying)
            RunOnPlayer(TakeUpAgain());
    }

    /// <summary>Whatever ended, the step is taken up again, unless something else has begun in the meantime.</summary>
    IEnumerator<Wait> TakeUpAgain()
    {
        yield return Wait.Seconds(c_flRest);
        if (m_csPlayer == null || !m_csPlayer.IsStateIdle || !IsThisAutoPlaying)
            yield break;
        // Its rest may also be told when a fight is over, and who talks by then isn't spoken to anew.
        var bDone = CsPanelToast.IsTalking || m_bArrival && Goal is { } goal && IsThere(goal);
        m_bArrival = false;
        if (!bDone && Goal is not { Type: EnWayPointType.Battle })
            Play();
    }

    void OnEventAttackEnd()
    {
        if (m_bPlayDelayedBySkill && IsThisAutoPlaying)
            PlayContinue();
    }

    // Talks

    /// <summary>The player has walked up to somebody or something by a tap.</summary>
    void OnEventArrivalMoveByTouch(bool bMoveByTouchTarget)
    {
        if (bMoveByTouchTarget && IsPlayedHere && IsInOwnTerritory && m_csPlayer!.Target is var target && target != null)
            Answer(target);
    }

    protected virtual void Answer(Node target)
    {
        if (target.Tag == "Npc" && Ingame.IngameManagement?.GetNpcId(target) is { } nNpcId && Kind.RoleOf(nNpcId) != EnQuestRole.None
            && NpcDialog(CsGameData.Instance.GetNpcInfo(nNpcId)))
            CsQuestKinds.Instance.Talk(nNpcId);
    }

    void TalkTo(CsNpcInfo? npc)
    {
        if (NpcDialog(npc))
            Kind.Talk(npc!.NpcId);
    }

    /// <summary>Turns to a person next to the hero; other themes then leave the person alone.</summary>
    protected bool NpcDialog(CsNpcInfo? npc)
    {
        return npc != null && NpcDialog(npc.NpcId, npc.Position, npc.InteractionMaxRange);
    }

    protected bool NpcDialog(int nNpcId, Vector3 vtPosition, float flRange)
    {
        if (!m_csPlayer!.IsTargetInDistance(vtPosition, flRange))
            return false;
        m_csPlayer.SelectTarget(m_csPlayer.FindNpc(vtPosition), true);
        m_csPlayer.LookAtPosition(vtPosition);
        m_csPlayer.IsQuestDialog = true;
        Ingame.IngameManagement?.NpcDialog(nNpcId);
        return true;
    }

    // Ways

    protected void SetDisplayPath()
    {
        if (m_csPlayer == null || m_csPlayer.DisplayPath == null || Goal is not { } goal)
            return;
        var bHere = IsHere(goal);
        var vtPos = !bHere ? ExitTo(goal) : goal.IsAnywhere ? m_csPlayer.Node.Position : goal.Position;
        m_csPlayer.DisplayPath.SetPath(vtPos);
        m_csPlayer.SetWayPoint(vtPos, bHere ? goal.Type : EnWayPointType.Move, bHere ? goal.Radius : c_flExitRadius);
    }

    /// <summary>True when the hero stands where it should. Otherwise it sets out, if the player lets it.</summary>
    bool MovePlayer(CsQuestGoal goal)
    {
        var player = m_csPlayer!;
        if (player.SkillStatus.IsStatusPlayAnim)
            return false;
        if (IsThere(goal))
            return true;
        if (Ingame.PlayerAutoMode != EnPlayerAutoMode.Auto || !player.IsStateIdle)
            return false;
        if (IsHere(goal))
            player.MoveToPos(goal.Position, goal.Range * c_flWellWithin, goal.Type == EnWayPointType.Npc);
        else
            Travel(player, goal);
        return false;
    }

    /// <summary>The next portal or person on the way. Between the nations only an envoy leads.</summary>
    Vector3 ExitTo(CsQuestGoal goal) =>
        m_csPlayer!.ChaseContinent(IsOnGroundOf(goal.Nation) ? m_csMyHeroInfo!.InitEntranceLocationParam : goal.Nation == 0 ? OwnNationId : goal.Nation, goal.ContinentId);

    /// <summary>Towards another continent. A portal takes along only who walks into it; a person is talked to from some way off.</summary>
    protected virtual void Travel(CsMyPlayer player, CsQuestGoal goal)
    {
        var vtExit = ExitTo(goal);
        var bPortal = CsGameData.Instance.GetPortalList(m_csMyHeroInfo!.LocationId).Any(portal => portal.Position.Near(vtExit));
        var flRange = bPortal ? c_flPortalRange : c_flNearExit;
        if (CrossBorder() || vtExit.Near(default) || player.IsTargetInDistance(vtExit, flRange))
            return;
        m_bAskedAtBorder = false;
        player.MoveToPos(vtExit, flRange, false);
    }

    /// <summary>The envoy takes the hero along, to the one nation that makes sense or to that of the player's choice. False where there is no border to cross.</summary>
    bool CrossBorder()
    {
        if (Goal is not { } goal || IsOnGroundOf(goal.Nation) || Envoy is not { } envoy || envoy.ContinentId != m_csMyHeroInfo!.LocationId
            || !m_csPlayer!.IsTargetInDistance(envoy.Position, envoy.InteractionMaxRange))
            return false;
        if (m_bAskedAtBorder)
            return true;
        m_bAskedAtBorder = true;
        NpcDialog(envoy);
        CsGameEventToUI.Instance.OnEventArrivalNpcByAuto(envoy.NpcId, goal.Nation switch { 0 => OwnNationId, CsQuestGoal.Abroad => 0, _ => goal.Nation });
        return true;
    }
}
