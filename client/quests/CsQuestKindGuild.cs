namespace Mrvn;

/// <summary>
/// Something that a hero does for its guild. One manager plays them all, one at a time, so each kind minds only its own state of it.
/// </summary>
public abstract class CsQuestKindGuild : CsQuestKind
{
    readonly EnGuildPlayState m_enPlayState;

    protected CsQuestKindGuild(EnQuestType enType, EnAutoStateType enAutoState, EnGuildPlayState enPlayState) : base(enType, enAutoState, Color.Of(255, 102, 204))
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

    protected override bool IsWaiting => Manager.WaitResponse;
    public override bool Auto => Manager.Auto && Manager.GuildPlayAutoState == m_enPlayState;
    public override void Start(int nParam) => Manager.StartAutoPlay(m_enPlayState);

    /// <summary>Only its own play: who ends a hunt doesn't end what the hero does meanwhile.</summary>
    public override void Stop(object objCaller)
    {
        if (Auto)
            Manager.StopAutoPlay(objCaller, m_enPlayState);
    }

    protected void StopForGood() => Stop(Manager);
}
