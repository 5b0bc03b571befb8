namespace Mrvn;

/// <summary>
/// Something a hero does for its guild. One manager plays them all, one at a time, so each kind only handles its own state.
/// </summary>
public abstract class CsQuestKindGuild : CsQuestKind
{
    readonly EnGuildPlayState m_enPlayState;

    protected CsQuestKindGuild(EnQuestType enType, EnAutoStateType enAutoState, EnGuildPlayState enPlayState)
        : base(enType, enAutoState, Color.Of(255, 102, 204))
    {
        m_enPlayState = enPlayState;
        Manager.EventStartAutoPlay += enState =>
        {
            if (enState == m_enPlayState)
                OnStart();
        };
        Manager.EventStopAutoPlay += (objCaller, enState) =>
        {
            if (enState == m_enPlayState)
                OnStop(objCaller ?? Manager);
        };
        Manager.EventChanged += OnChange;
    }

    protected static CsGuildManager Manager => CsGuildManager.Instance;
    protected static CsGameData Data => CsGameData.Instance;
    protected static bool IsMember => Manager.Guild != null;

    public override bool IsWaiting => Manager.WaitResponse;
    public override bool Auto => Manager.Auto && Manager.GuildPlayAutoState == m_enPlayState;
    public override void Start(int nParam) => Manager.StartAutoPlay(m_enPlayState);

    /// <summary>Ends only this kind: finishing a hunt must not stop what the hero is doing by then.</summary>
    public override void Stop(object objCaller)
    {
        if (Auto)
            Manager.StopAutoPlay(objCaller, m_enPlayState);
    }

    protected void StopForGood() => Stop(Manager);
}
