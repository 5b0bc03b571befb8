namespace Mrvn;

// What leads the hero while the player doesn't. There is always exactly one theme; the empty one stands for none.
public partial class CsMyPlayer
{
    readonly CsPlayTheme m_csPlayThemeNone = new();
    readonly List<CsPlayTheme> m_listPlayTheme = [];
    IAutoPlay m_itrAutoPlay;

    /// <summary>Hunts beside the active theme.</summary>
    IAutoPlay m_itrAutoBattlePlay;

    public CsMyPlayer() => m_itrAutoPlay = m_itrAutoBattlePlay = m_csPlayThemeNone;

    public IAutoPlay AutoPlay => m_itrAutoPlay;
    public bool IsAutoPlaying => !ReferenceEquals(m_itrAutoPlay, m_csPlayThemeNone);

    /// <summary>From where the active theme of walking counts as arrived.</summary>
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

    /// <summary>Changes the theme. Null: the player leads.</summary>
    /// <param name="bNotify">The old theme tells whoever started it.</param>
    /// <param name="bIdle">The hero stops where it is.</param>
    public void SetAutoPlay(IAutoPlay? itr, bool bNotify = true, bool bIdle = true)
    {
        Log.Info($"CsMyPlay.SetAutoPlay()  itr = {itr} // bNotify = {bNotify} bIdle = {bIdle} , {World.AutoBattleMode}");
        m_bTargetNpc = false;
        if (bIdle && !Dead && m_enState is not (EnState.Interaction or EnState.ReturnScroll))
            ChangeState(EnState.Idle);
        m_itrAutoPlay.Stop(bNotify);
        if (itr == null)
            EndAutoPlay();
        else
        {
            m_itrAutoPlay = itr;
            itr.Start();
            if (IsAutoQuestPlayTheme(itr))
                StartAutoBattleByAutoQuest();
        }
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

    /// <summary>The way leads into a dungeon or out of it. Who plays the story goes on with it there; all else ends.</summary>
    public void RestAutoPlay(bool bIdle) => SetAutoPlay(null, !CsMainQuestManager.Instance.Auto || m_itrAutoPlay is not (CsPlayThemeQuestMain or CsPlayThemeDungeonMainQuest), bIdle);

    /// <summary>
    /// The hero leaves the place. Behind a portal or an envoy, which lay on its way, it goes on with its walk or its quest, and with its walk also
    /// when it is home from the guild's island. Who is called away has something else to do there.
    /// </summary>
    void HandOverAutoPlay()
    {
        var enWay = Data.MyHeroInfo!.MyHeroEnterType;
        var bOnItsWay = enWay is EnMyHeroEnterType.Portal or EnMyHeroEnterType.ContinentTransmission or EnMyHeroEnterType.NationTransmission;
        if ((bOnItsWay || enWay == EnMyHeroEnterType.PrevContinent) && m_itrAutoPlay.IsSavable())
            (World.AutoPlayKey, World.AutoPlaySub) = (m_itrAutoPlay.GetTypeKey(), m_itrAutoPlay.GetTypeSub());
        else if (m_itrAutoPlay.GetType() == (int)EnAutoMode.Move || !bOnItsWay && !IsOfDungeon(enWay))
            SetAutoPlay(null);
    }

    /// <summary>Into a dungeon, through its floors and out of it: the dungeons themselves say who goes on.</summary>
    static bool IsOfDungeon(EnMyHeroEnterType enWay) => enWay is EnMyHeroEnterType.InitEnter or EnMyHeroEnterType.PrevContinent;

    void OnEventAutoStop(EnAutoStateType enAutoStateType)
    {
        if (enAutoStateType is EnAutoStateType.Move or EnAutoStateType.Battle)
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
