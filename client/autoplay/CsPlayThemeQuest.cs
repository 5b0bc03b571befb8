namespace Mrvn;

/// <summary>
/// Base of themes that play a kind of quest. A theme says where the next step takes place; walking there, talking, fighting and using
/// objects are the same for all. Some only show the way. It also responds when the player taps the NPCs of these quests.
/// </summary>
public abstract class CsPlayThemeQuest : CsPlayTheme
{
    /// <summary>On the way to another continent, a hero this close to an exit that isn't a portal has arrived and only waits.</summary>
    const float c_flNearExit = 2;
    const float c_flPortalRange = 1;

    /// <summary>Monsters summoned by quests don't stray farther than this.</summary>
    const float c_flBeastRange = 20;

    /// <summary>How long the hero rests before it resumes the step.</summary>
    const float c_flRest = 0.2f;

    /// <summary>The step that the hero is on; when it changes, the theme starts over.</summary>
    CsQuestGoal? m_goal;

    /// <summary>The next step waits until a skill has ended.</summary>
    bool m_bPlayDelayedBySkill;

    /// <summary>Set while the quest kind is told to stop, so that the changes it reports don't restart the hero.</summary>
    bool m_bStopping;

    /// <summary>The hero has just arrived and acted, so becoming idle right afterwards must not trigger the step again.</summary>
    bool m_bArrival;

    /// <summary>The envoy has been spoken to. The player may decline, and isn't asked again and again.</summary>
    bool m_bAskedAtBorder;

    /// <summary>
    /// The hero is in position and keeps trying to act: the object may not be usable yet, because it wakes up a moment after its quest has
    /// begun or because others have just used it, or the player still has a page open, or another command awaits its response, or a staged
    /// scene is running.
    /// </summary>
    bool m_bAtThing;

    /// <summary>Talking about this step has opened a page, such as a list of orders. Other pages are only a visit on the way.</summary>
    bool m_bOwnPage;

    protected abstract CsQuestKind Kind { get; }

    /// <summary>The next step; null if there is none or its place is unknown.</summary>
    protected abstract CsQuestGoal? Goal { get; }

    protected static CsIngameData Ingame => CsIngameData.Instance;
    protected static bool IsContinent => Ingame.IngameManagement?.IsContinent() == true;

    /// <summary>
    /// The hero goes where the step takes place and does what is asked for. Otherwise that is up to the player, who can follow the way by
    /// holding the joystick; the hero only fights for himself when he has come to a hunt.
    /// </summary>
    public virtual bool Walks => true;

    bool IsLeading => Walks && Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto;

    /// <summary>The way is shown, and the hero only sets out while the player holds the joystick.</summary>
    public bool WaitsForPlayer => IsThisAutoPlaying && !IsLeading && m_goal is { } goal && !IsThere(goal);

    /// <summary>The hero is in a place where these quests are played.</summary>
    protected virtual bool IsPlayedHere => IsContinent;

    public override int GetType() => (int)EnAutoMode.Quest;
    public override float GetTargetRange() => 50;
    public override bool IsRequiredLoakAtTarget() => true; // it faces the NPC or monster of the quest

    protected int OwnNationId => m_csMyHeroInfo!.Nation?.NationId ?? 0;
    protected virtual bool IsInOwnTerritory => m_csMyHeroInfo!.InitEntranceLocationParam == OwnNationId;
    protected static CsNpcInfo? Envoy => CsGameData.Instance.NpcInfoList.Find(npc => npc.NpcType == (int)EnNpcType.NationTransmission);

    /// <summary>Size of the ring around a portal on the way.</summary>
    protected virtual float ExitRadius => 4;

    /// <summary>Quests that lead abroad mark an envoy as a person. For all others he is just an exit.</summary>
    protected virtual bool LeadsAbroad => Goal is { Nation: not 0 };

    /// <summary>The hero plays the step automatically and stays in this place: no portal is on its way.</summary>
    public bool StaysHere => Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto && Goal is { } goal && IsHere(goal);

    /// <summary>The same, and the step is a hunt.</summary>
    public bool IsHuntHere => StaysHere && Goal is { Type: EnWayPointType.Battle };

    /// <summary>The step is to use an object of this kind.</summary>
    public bool IsToUse(int nObjectId) => Goal is { Type: EnWayPointType.Interaction, Id: var nId } && nId == nObjectId;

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

    // Start and stop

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
        if (objCaller == this || !IsThisAutoPlaying)
            return;
        if (objCaller is CsManager)
            m_csPlayer!.FinishAutoPlay(); // the quest is over; the player hasn't stopped it
        else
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

    // Steps

    /// <summary>Progress in a hunt doesn't interrupt it; only a new goal starts a new walk.</summary>
    void OnEventChanged()
    {
        if (!m_bStopping && IsThisAutoPlaying && Goal != m_goal)
            PlayContinue();
    }

    protected void PlayContinue()
    {
        m_goal = Goal;
        m_bAtThing = m_bOwnPage = false;
        SetDisplayPath();
        m_bPlayDelayedBySkill = m_csPlayer!.SkillStatus.IsStatusPlayAnim;
        if (!m_bPlayDelayedBySkill)
            Play();
    }

    /// <summary>Goes to where the step takes place, or performs it there. Under manual control only the path is shown.</summary>
    void Play()
    {
        if (!IsLeading)
            return;
        if (IsWithSomebody)
        {
            RunOnPlayer(TakeUpAgain());
            return;
        }
        if (Goal is not { } goal || !MovePlayer(goal))
            return;
        var bWaited = m_bAtThing;
        m_bAtThing = (EscapeKey.KeepsTalksWaiting || Kind.IsWaiting || Ingame.Directing) && IsToBeSeen(goal);
        if (!m_bAtThing)
            Act(goal);
        else if (!bWaited && EscapeKey.KeepsTalksWaiting)
            TellWhyHeWaits();
    }

    /// <summary>The player should see this step, so it waits until open pages are closed and staged scenes are over.</summary>
    protected virtual bool IsToBeSeen(CsQuestGoal goal) => goal.Type == EnWayPointType.Npc;

    protected virtual void Act(CsQuestGoal goal)
    {
        if (goal.Type == EnWayPointType.Npc)
        {
            // The previous step may have been completed on the way, right beside the NPC of the next one.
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
        if (IsWithSomebody)
            return;
        if (
            Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto
            && Goal is { Type: EnWayPointType.Battle } hunt
            && m_csPlayer!.State != CsHero.EnState.MoveToPos
            && MovePlayer(hunt)
        )
            Hunt(hunt);
        else if (m_bAtThing && m_csPlayer!.IsStateIdle)
            Play();
    }

    protected virtual void Hunt(CsQuestGoal hunt) => m_csPlayer!.PlayBattle(hunt.Id, hunt.Position, hunt.Range, -1);

    /// <summary>Attacks only the monster summoned for this hero. It has moved towards the hero since it was first seen.</summary>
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

    /// <summary>Whenever the hero becomes idle, it resumes the step, unless something else has begun in the meantime.</summary>
    IEnumerator<Wait> TakeUpAgain()
    {
        yield return Wait.Seconds(c_flRest);
        // The hero sets off when nobody speaks any more. If the conversation was about this step, it must not be started again.
        var (bTalked, bArrived) = (CsPanelToast.IsTalking || m_bOwnPage && Popup.IsOpenHere, m_bArrival);
        m_bArrival = false; // even if the hero is busy now: when that is interrupted, the step is resumed
        if (IsWithSomebody)
            yield return Wait.Until(() => !IsWithSomebody);
        if (m_csPlayer == null || !m_csPlayer.IsStateIdle || !IsThisAutoPlaying)
            yield break;
        var bDone = Goal is { } goal && IsThere(goal) && (bArrived || (bTalked && goal.Type != EnWayPointType.Interaction));
        if (!bDone && Goal is not { Type: EnWayPointType.Battle })
            Play();
    }

    void OnEventAttackEnd()
    {
        if (m_bPlayDelayedBySkill && IsThisAutoPlaying)
            PlayContinue();
    }

    // Conversations

    /// <summary>The player tapped an NPC or object, and the hero has walked up to it.</summary>
    void OnEventArrivalMoveByTouch(bool bMoveByTouchTarget)
    {
        if (bMoveByTouchTarget && Kind.Exists && IsPlayedHere && IsInOwnTerritory && m_csPlayer!.Target is var target && target != null)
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
        if (!NpcDialog(npc))
            return;
        Kind.Talk(npc!.NpcId);
        m_bOwnPage = Popup.IsOpenHere;
    }

    /// <summary>Turns to an NPC next to the hero; other themes then leave that NPC alone.</summary>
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

    // Paths

    protected void SetDisplayPath()
    {
        if (m_csPlayer == null || m_csPlayer.DisplayPath == null || Goal is not { } goal)
            return;
        var bHere = IsHere(goal);
        var vtPos = !bHere ? ExitTo(goal) : goal.IsAnywhere ? m_csPlayer.Node.Position : goal.Position;
        if (!bHere && vtPos.Near(default))
        {
            RunOnPlayer(GiveUpSoon());
            return;
        }
        m_csPlayer.DisplayPath.SetPath(vtPos);
        if (bHere)
            m_csPlayer.SetWayPoint(vtPos, goal.Ring ?? goal.Type, goal.Radius);
        else if (LeadsAbroad && Envoy is { } envoy && envoy.Position.Near(vtPos))
            m_csPlayer.SetWayPoint(vtPos, EnWayPointType.Npc, envoy.InteractionMaxRange);
        else
            m_csPlayer.SetWayPoint(vtPos, EnWayPointType.Move, ExitRadius);
    }

    /// <summary>Returns true if the hero is in position. Otherwise it sets out, if automatic play is on.</summary>
    bool MovePlayer(CsQuestGoal goal)
    {
        var player = m_csPlayer!;
        if (player.SkillStatus.IsStatusPlayAnim)
            return false;
        if (IsThere(goal))
            return true;
        if (!IsLeading || !player.IsStateIdle)
            return false;
        if (IsHere(goal))
            player.MoveToPos(goal.Position, goal.Range * CsMyPlayer.c_flWellWithin, goal.Type == EnWayPointType.Npc);
        else
            Travel(player, goal);
        return false;
    }

    /// <summary>The next portal or envoy on the way. Nations are connected only by envoys.</summary>
    Vector3 ExitTo(CsQuestGoal goal) =>
        m_csPlayer!.ChaseContinent(
            IsOnGroundOf(goal.Nation) ? m_csMyHeroInfo!.InitEntranceLocationParam
                : goal.Nation == 0 ? OwnNationId
                : goal.Nation,
            goal.ContinentId
        );

    /// <summary>
    /// Travels towards another continent. Portals only work for a hero who walks into them; an NPC can be spoken to from a distance.
    /// </summary>
    void Travel(CsMyPlayer player, CsQuestGoal goal)
    {
        var vtExit = ExitTo(goal);
        var bPortal = CsGameData.Instance.GetPortalList(m_csMyHeroInfo!.LocationId).Any(portal => portal.Position.Near(vtExit));
        var flRange = bPortal ? c_flPortalRange : c_flNearExit;
        if (CrossBorder() || vtExit.Near(default) || player.IsTargetInDistance(vtExit, flRange))
            return;
        m_bAskedAtBorder = false;
        player.MoveToPos(vtExit, flRange, false);
    }

    /// <summary>The quest may just be starting, and can only be stopped afterwards.</summary>
    IEnumerator<Wait> GiveUpSoon()
    {
        yield return Wait.Frame;
        if (IsThisAutoPlaying)
            GiveUp();
    }

    /// <summary>No path leads to the goal.</summary>
    protected virtual void GiveUp()
    {
        m_csPlayer!.SetAutoPlay(null);
        CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, CsConfiguration.Instance.GetString("A29_TXT_02001"));
    }

    /// <summary>
    /// The envoy takes the hero along, to the only nation that makes sense or to one of the player's choice. Returns false if there is no
    /// border to cross here.
    /// </summary>
    bool CrossBorder()
    {
        if (Goal is not { } goal || IsOnGroundOf(goal.Nation) || Envoy is not { } envoy || envoy.ContinentId != m_csMyHeroInfo!.LocationId
            || !m_csPlayer!.IsTargetInDistance(envoy.Position, envoy.InteractionMaxRange))
            return false;
        if (m_bAskedAtBorder)
            return true;
        m_bAskedAtBorder = true;
        NpcDialog(envoy);
        CsGameEventToUI.Instance.OnEventArrivalNpcByAuto(
            envoy.NpcId,
            goal.Nation switch
            {
                0 => OwnNationId,
                CsQuestGoal.Abroad => 0,
                _ => goal.Nation,
            }
        );
        return true;
    }
}
