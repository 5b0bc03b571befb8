/*
 * Ties the hero to his data and to the place he is in. Most properties read and write
 * m_csMyHeroInfo directly, so there is no second copy to keep in step. Init subscribes to the
 * events, positions and equips the hero, starts reporting his movement and lets him enter dead,
 * for the first time or as a returning rider. Destroyed undoes this in a fixed order when the
 * place is left. Each Init needs its Destroyed before the next one, or the handlers would be
 * subscribed twice.
 */
namespace Mrvn;

/// <summary>
/// The player's hero. It follows the joystick and taps in the world, reports its position to the server, selects targets and fights. If the
/// player allows it, an auto-play theme takes control. Each file covers one topic.
/// </summary>
public partial class CsMyPlayer : CsHero
{
    /// <summary>Seconds between two searches for a target.</summary>
    const float c_flSearchInterval = 0.2f;
    /// <summary>
    /// Passed to Invoke as the wait before EnterEffectStart, on a first entrance only.
    /// </summary>
    const float c_flEnterEffectDelay = 2;

    /// <summary>
    /// Set as soon as Destroyed begins. ShowMark checks it, so that selecting a target during the
    /// teardown doesn't create a new ring.
    /// </summary>
    bool m_bIsDestroying;
    EnNationWarPlayerState m_enNationWarPlayerState;

    static CsIngameData World => CsIngameData.Instance;
    static CsGameData Data => CsGameData.Instance;
    static CsGameEventToUI ToUI => CsGameEventToUI.Instance;

    /// <summary>Whether the player's hero is in the world and something is true of him.</summary>
    public static bool Is(Predicate<CsMyPlayer> what) =>
        Data.MyHeroTransform is var hero && hero != null && hero.Find<CsMyPlayer>() is { } player && what(player);

    public override bool IsMyHero => true; // there is one per client
    public override Guid HeroId => m_csMyHeroInfo!.HeroId;
    /// <summary>
    /// Null without hero info, where most of the properties here would throw. Update relies on this
    /// to skip its frame.
    /// </summary>
    public override CsJob? Job => m_csMyHeroInfo?.Job;
    /// <summary>
    /// 0 stands for a hero without a nation.
    /// </summary>
    public override int NationId => m_csMyHeroInfo!.Nation?.NationId ?? 0;
    public override int Rank => m_csMyHeroInfo!.RankNo;
    /// <summary>
    /// The name comes from the hero info alone. Assigning it has no effect.
    /// </summary>
    public override string? Name { get => m_csMyHeroInfo!.Name; set { } }
    public override int Level { get => m_csMyHeroInfo!.Level; set => m_csMyHeroInfo!.Level = value; }
    public override int MaxHp { get => m_csMyHeroInfo!.MaxHp; set => m_csMyHeroInfo!.MaxHp = value; }
    public override int Hp { get => m_csMyHeroInfo!.Hp; set => m_csMyHeroInfo!.Hp = value; }
    /// <summary>
    /// The copy in World can be read without this object. Enter checks it to find out whether the
    /// hero arrives dead.
    /// </summary>
    public override bool Dead { get => m_bDead; set => m_bDead = World.MyHeroDead = value; }
    /// <summary>
    /// Also keeps World.HeroCenter at two thirds of the height: a height of 1.8 puts it at 1.2.
    /// </summary>
    public override float Height { get => m_flHeght; set => World.HeroCenter = (m_flHeght = value) * 2 / 3; }

    public EnNationWarPlayerState NationWarPlayerState { get => m_enNationWarPlayerState; set => m_enNationWarPlayerState = value; }

    /// <summary>Not dead, stunned or immobilized.</summary>
    public bool IsMovable() => !Dead && !m_bStun && !m_bBlockade;

    protected override void Created()
    {
        base.Created();
        // The base class and this one work on the same hero info, so a change made through either
        // is seen by both.
        m_csHeroBase = m_csMyHeroInfo;
        foreach (var source in (ReadOnlySpan<SoundSource?>)[m_audioSource, m_audioSourceParent])
            if (source != null)
                source.Volume = 0.5f;
    }

    /// <summary>Called when the scene has placed the hero in the world.</summary>
    /// <param name="bFirst">The first place after the login, where the hero makes an entrance.</param>
    public void Init(Vector3 vtPos, float flRotationY, Guid guidPlaceInstanceId, bool bFirst)
    {
        Listen();
        ResetBattleMode();
        World.Fight = CsFight.None; // a quest begins its fight anew in each place
        Place(vtPos, flRotationY, guidPlaceInstanceId);
        DressUp();
        (m_nMountId, m_nMountLevel) = (
            m_csMyHeroInfo!.EquippedMountId,
            m_csMyHeroInfo.GetHeroMount(m_csMyHeroInfo.EquippedMountId)?.Level ?? 0
        );
        CreateShadow(true);
        NavMeshSetting();
        // Update asks this timer before it searches, which limits the physics queries to about
        // five a second instead of one per frame.
        m_timer.Init(c_flSearchInterval);
        // Must follow Place, which sets the position and angle that count as last sent.
        Run(SendMoveState());
        // Worked out once per place. A war that begins or ends later has to be reported through
        // NationWarPlayerState.
        m_enNationWarPlayerState = SideInNationWar();
        CreateMyHeroHUD();
        Ingame?.InitPlayThemes();
        // Comes after the HUD has been created, because a first entrance hides it.
        Enter(bFirst);
        if (
            CsCreatureManager.Instance is var creatures
            && creatures.GetHeroCreature(creatures.ParticipatedCreatureId) is { Creature: { } creature }
        )
            CreateCreature(creature);
        if (m_animator != null)
        {
            m_animator.Set(c_strAnimJob, 0);
            m_animator.Set(c_strAnimBattle, 0f);
        }
        ToUI.OnEventMyHeroInfoUpdate();
        // Belongs to this hero: Destroyed destroys it and clears the field.
        m_csDisplayPath = CsDisplayPlayerPath.Create("PlayerPath", Node);
        ToUI.OnEventJoystickReset();
        ResetBattleMode();
        Log.Info(
            $"#####     InitMyHero   bFirst : {bFirst} // Name = {Name} // HP = {Hp} // LocationId = {m_csMyHeroInfo.LocationId} //  JobId = {Job?.JobId}"
        );
    }

    void Place(Vector3 vtPos, float flRotationY, Guid guidPlaceInstanceId)
    {
        m_guidPlaceInstanceId = guidPlaceInstanceId;
        Node.Name = Name ?? "";
        (Node.Layer, Node.Tag) = (App.Layer("Player"), "Player");
        Node.Position = vtPos;
        m_flRotationY = flRotationY;
        // Has to precede the next statement, which takes the last sent angle from the node and not
        // from the parameter.
        ChangeEulerAngles(flRotationY);
        (m_vtPrevPos, m_vtLastSendPos, m_flLastSendAngle) = (vtPos, vtPos, Node.Angles.Y); // the server has just told us
    }

    /// <summary>
    /// Only a declaration with status 1 counts. If nation 2 has declared war on nation 5, a hero of
    /// nation 2 is on the offense and one of nation 5 on the defense. No declaration, or another
    /// status, gives None.
    /// </summary>
    EnNationWarPlayerState SideInNationWar() => CsNationWarManager.Instance.GetMyHeroNationWarDeclaration() switch
    {
        { Status: 1 } war when war.NationId == NationId => EnNationWarPlayerState.Offense,
        { Status: 1 } war when war.TargetNationId == NationId => EnNationWarPlayerState.Defense,
        _ => EnNationWarPlayerState.None,
    };

    void Enter(bool bFirst)
    {
        // Tested first, so that a dead hero neither makes an entrance nor mounts. His
        // IsRidingMount is left as it was.
        if (Hp == 0 || World.MyHeroDead)
        {
            DeadSetting(bDead: true, bEffect: true);
            ToUI.OnEventHeroDead(null);
        }
        else if (bFirst)
        {
            // A first entrance is made on foot. The server is told as well, so that both sides
            // agree.
            if (IsRidingMount)
            {
                SendMountGetOff();
                IsRidingMount = false;
            }
            Invoke(EnterEffectStart, c_flEnterEffectDelay);
            ViewHUD(false);
            if (World.InGameCamera != null)
                World.InGameCamera.FirstEnter = true;
        }
        else if (IsRidingMount && Ingame?.IsContinent() == true)
            ChangeTransformationState(EnTransformationState.Mount, false, null);
        else
            IsRidingMount = false; // the ride is not resumed outside continents
    }

    protected override void Destroyed()
    {
        m_bIsDestroying = true;
        // When the whole application quits, the rest is skipped, even the base class's cleanup.
        if (m_bApplicationQuit)
            return;
        Log.Info($"CsMyPlayer.OnDestroy()  {m_csMyHeroInfo!.InitEntranceLocationParam} , {m_csMyHeroInfo.LocationId}");
        m_csSkillStatus.Reset();
        if (IsTransformationStateFlight())
            ChangeTransformationState(EnTransformationState.None, false, null);
        // Needs the running theme, so it comes before the themes are uninitialized and replaced
        // below.
        HandOverAutoPlay();
        if (m_enState is EnState.Interaction or EnState.Fishing)
            ChangeState(EnState.Idle);
        // From here on, events no longer reach this hero while the remaining steps take him apart.
        StopListening();
        UninitPlayThemes();
        World.ActiveScene = World.ReturnScroll = false;
        // A hero who is riding his cart keeps it for the next place. Otherwise the reference is
        // dropped.
        if (!CsCartManager.Instance.IsMyHeroRidingCart)
            m_csMyHeroInfo.CartInstance = null;
        // An empty theme instead of null, because Update calls both fields without a check.
        m_itrAutoPlay = m_itrAutoBattlePlay = m_csPlayThemeNone;
        ShowRest();
        // Comes before the ring is destroyed: it brings the ring back from the target to the hero,
        // closes the target's display and clears World.TargetTransform.
        ResetTarget();
        // Any of these may be missing, for instance the ring if nothing was ever selected. The
        // components are checked before their Node is read.
        foreach (
            var helper in (ReadOnlySpan<Node?>)
                [
                    m_goSelectMark,
                    m_csWayPointObject == null ? null : m_csWayPointObject.Node,
                    m_csDisplayPath == null ? null : m_csDisplayPath.Node,
                ]
        )
            if (helper != null)
                helper.Destroy();
        (m_goSelectMark, m_csWayPointObject, m_csDisplayPath) = (null, null, null);
        base.Destroyed();
    }

    /// <summary>
    /// Subscribes by hand instead of by <see cref="Wiring"/>: methods that a unit's clips call, such as <see
    /// cref="CsMoveUnit.OnEventAnimStartIdle"/>, would count as handlers of events that don't exist.
    /// </summary>
    void Listen()
    {
        // The hub is shared and reached through a static Instance, so it can outlive the hero.
        // Each subscription here needs its counterpart in StopListening, or the hub would go on
        // calling a destroyed hero and keep him in memory.
        var hub = CsGameEventToIngame.Instance;
        hub.EventMountGetOn += OnEventMountGetOn;
        hub.EventMountGetOff += OnEventMountGetOff;
        hub.EventHeroMountEquipped += OnEventHeroMountEquipped;
        hub.EventMainGearChanged += OnEventMainGearChanged;
        hub.EventWingEquip += OnEventWingEquip;
        hub.EventStartTutorial += OnStartTutorial;
        hub.EventAutoStop += OnEventAutoStop;
        hub.EventMyHeroLevelUp += OnEventMyHeroLevelUp;
        hub.EventUseSkill += OnEventUseSkill;
        hub.EventUseCommonSkill += OnEventUseCommonSkill;
        hub.EventUseRankActiveSkill += OnEventUseRankActiveSkill;
        hub.EventUseTransformationMonsterSkillCast += OnEventUseTransformationMonsterSkillCast;
        hub.EventIsStateIdle += OnEventIsStateIdle;
        hub.EventTab += OnEventTab;
        hub.EventHpPotionUse += OnEventHpPotionUse;
        hub.EventReturnScrollUseStart += OnEventReturnScrollUseStart;
        hub.EventReturnScrollUseCancel += OnEventReturnScrollUseCancel;
        hub.EventImmediateRevived += OnEventImmediateRevived;
        hub.EventQuestCompltedError += OnEventQuestCompltedError;
        hub.EventGroggyMonsterItemStealStart += OnEventGroggyMonsterItemStealStart;
        hub.EventRequestNpcDialog += OnEventRequestNpcDialog;
        hub.EventDungeonEnter += OnEventDungeonEnter;
        hub.EventCheckQuestAreaInHero += OnEventCheckQuestAreaInHero;
        CsTouchInfo.Instance.EventClickByTouch += OnEventClickByTouch;
    }

    void StopListening()
    {
        // Mirrors Listen line by line. Removing a handler that isn't subscribed does nothing, so
        // this does no harm if Init was never called.
        var hub = CsGameEventToIngame.Instance;
        hub.EventMountGetOn -= OnEventMountGetOn;
        hub.EventMountGetOff -= OnEventMountGetOff;
        hub.EventHeroMountEquipped -= OnEventHeroMountEquipped;
        hub.EventMainGearChanged -= OnEventMainGearChanged;
        hub.EventWingEquip -= OnEventWingEquip;
        hub.EventStartTutorial -= OnStartTutorial;
        hub.EventAutoStop -= OnEventAutoStop;
        hub.EventMyHeroLevelUp -= OnEventMyHeroLevelUp;
        hub.EventUseSkill -= OnEventUseSkill;
        hub.EventUseCommonSkill -= OnEventUseCommonSkill;
        hub.EventUseRankActiveSkill -= OnEventUseRankActiveSkill;
        hub.EventUseTransformationMonsterSkillCast -= OnEventUseTransformationMonsterSkillCast;
        hub.EventIsStateIdle -= OnEventIsStateIdle;
        hub.EventTab -= OnEventTab;
        hub.EventHpPotionUse -= OnEventHpPotionUse;
        hub.EventReturnScrollUseStart -= OnEventReturnScrollUseStart;
        hub.EventReturnScrollUseCancel -= OnEventReturnScrollUseCancel;
        hub.EventImmediateRevived -= OnEventImmediateRevived;
        hub.EventQuestCompltedError -= OnEventQuestCompltedError;
        hub.EventGroggyMonsterItemStealStart -= OnEventGroggyMonsterItemStealStart;
        hub.EventRequestNpcDialog -= OnEventRequestNpcDialog;
        hub.EventDungeonEnter -= OnEventDungeonEnter;
        hub.EventCheckQuestAreaInHero -= OnEventCheckQuestAreaInHero;
        CsTouchInfo.Instance.EventClickByTouch -= OnEventClickByTouch;
    }

    /// <summary>
    /// Answers a question asked through the hub: the return value goes back to whoever raises the
    /// event.
    /// </summary>
    public bool OnEventIsStateIdle() => IsStateIdle;
}
