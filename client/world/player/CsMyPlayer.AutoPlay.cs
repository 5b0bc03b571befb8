namespace Mrvn;

// What controls the hero while the player doesn't. Exactly one theme is always active; an empty one stands for none.
public partial class CsMyPlayer
{
    readonly CsPlayTheme m_csPlayThemeNone = new();
    readonly List<CsPlayTheme> m_listPlayTheme = [];
    IAutoPlay m_itrAutoPlay;

    /// <summary>Auto-battle, which runs alongside the active theme.</summary>
    IAutoPlay m_itrAutoBattlePlay;

    public CsMyPlayer() => m_itrAutoPlay = m_itrAutoBattlePlay = m_csPlayThemeNone;

    public IAutoPlay AutoPlay => m_itrAutoPlay;
    public bool IsAutoPlaying => !ReferenceEquals(m_itrAutoPlay, m_csPlayThemeNone);

    /// <summary>
    /// What the player has last told the hero to do, or null if that is done. If it has changed while a response was on its way, the
    /// response is out of date.
    /// </summary>
    public static object? Wish => Data.MyHeroTransform == null || Data.MyHeroTransform.Find<CsMyPlayer>() is not { } hero ? null
        : hero.IsAutoPlaying ? hero.m_itrAutoPlay
        : World.AutoBattleMode != EnBattleMode.None ? World.AutoBattleMode
        : hero.m_enState is EnState.MoveByTouch or EnState.MoveByJoystic ? (hero.m_enState, hero.MovePos) : null;

    /// <summary>The distance at which the active movement theme counts as arrived.</summary>
    public float AutoMoveStopRange { get; set; }

    public void AddPlayTheme(CsPlayTheme csPlayTheme)
    {
        csPlayTheme.Init(this);
        m_listPlayTheme.Add(csPlayTheme);
    }

    public void UninitPlayThemes()
    {
        foreach (var theme in m_listPlayTheme)
            theme.Uninit();
        m_listPlayTheme.Clear();
    }

    /// <summary>Changes the theme. Null returns control to the player.</summary>
    /// <param name="bNotify">Whether the old theme notifies whoever started it.</param>
    /// <param name="bIdle">Whether the hero stops where it is.</param>
    public void SetAutoPlay(IAutoPlay? itr, bool bNotify = true, bool bIdle = true)
    {
        Log.Info($"CsMyPlay.SetAutoPlay()  itr = {itr} // bNotify = {bNotify} bIdle = {bIdle} , {World.AutoBattleMode}");
        if (bIdle && !Dead && m_enState is not (EnState.Interaction or EnState.ReturnScroll))
            ChangeState(EnState.Idle);
        m_itrAutoPlay.Stop(bNotify);
        if (itr == null)
            EndAutoPlay();
        else
        {
            m_itrAutoPlay = itr;
            itr.Start();
            if (m_itrAutoPlay == itr && IsAutoQuestPlayTheme(itr)) // a hero who is already there may be done at once
                StartAutoBattleByAutoQuest();
        }
    }

    /// <summary>Called when a quest is over. The rest of its herd may still come for the hero, who deals with whoever does.</summary>
    public void FinishAutoPlay()
    {
        if (World.Fight is { IsForQuest: true, Mode: EnBattleMode.Auto } && m_bBattleMode)
            World.Fight = World.Fight.EndQuest();
        SetAutoPlay(null, bNotify: false);
    }

    public void PauseAutoPlayForTutorial()
    {
        if (IsAutoPlaying)
            SetAutoPlay(null);
    }

    void OnStartTutorial()
    {
        ResetBattleMode();
        PauseAutoPlayForTutorial();
    }

    void EndAutoPlay()
    {
        StopAutoBattleByAutoQuest();
        if (m_csDisplayPath != null)
            m_csDisplayPath.ResetPath();
        Data.PathCornerByAutoMove = null;
        SetWayPoint(default, EnWayPointType.None, 1);
        m_itrAutoPlay = m_csPlayThemeNone;
    }

    /// <summary>Stops auto-play on the way into or out of a dungeon. The main quest isn't notified, so that it continues outside.</summary>
    public void RestAutoPlay(bool bIdle) =>
        SetAutoPlay(null, m_itrAutoPlay is not CsPlayThemeQuestMain, bIdle);

    /// <summary>
    /// Called when the hero leaves a place. After a portal or a travel NPC on its route, the current walk or quest continues; a walk also
    /// continues after returning from the guild's island. A hero who is summoned elsewhere stops, and so does one who leaves a dungeon or
    /// one of its floors.
    /// </summary>
    void HandOverAutoPlay()
    {
        var enWay = Data.MyHeroInfo!.MyHeroEnterType;
        var bOnItsWay =
            enWay is EnMyHeroEnterType.Portal or EnMyHeroEnterType.ContinentTransmission or EnMyHeroEnterType.NationTransmission;
        if ((bOnItsWay || enWay == EnMyHeroEnterType.PrevContinent) && m_itrAutoPlay.IsSavable())
            (World.AutoPlayKey, World.AutoPlaySub) = (m_itrAutoPlay.GetTypeKey(), m_itrAutoPlay.GetTypeSub());
        else if (
            m_itrAutoPlay.GetType() == (int)EnAutoMode.Move
            || !bOnItsWay && !IsOfDungeon(enWay)
            || Data.GetContinent(Data.MyHeroInfo.LocationId) == null
        )
            SetAutoPlay(null);
    }

    /// <summary>Entering a dungeon, changing its floor and leaving it. The dungeons themselves decide what continues.</summary>
    static bool IsOfDungeon(EnMyHeroEnterType enWay) => enWay is EnMyHeroEnterType.InitEnter or EnMyHeroEnterType.PrevContinent;

    void OnEventAutoStop(EnAutoStateType enAutoStateType)
    {
        if (enAutoStateType is not (EnAutoStateType.Move or EnAutoStateType.Battle))
            return;
        (World.AutoPlayKey, World.AutoPlaySub) = (0, 0); // the hero may be about to set out in the next place
        SetAutoPlay(null, bNotify: false);
    }

    void OnEventQuestCompltedError()
    {
        ResetBattleMode();
        SetAutoPlay(null);
    }

    void OnEventDungeonEnter()
    {
        Log.Info("$$$$$$$$$$ OnEventDungeonEnter $$$$$$$$$$");
        ResetBattleMode();
        SetAutoPlay(null);
    }
}
