namespace Mrvn;

/// <summary>Fishing. It isn't a quest on the board: the hero is led to the water, and the panel there does the rest.</summary>
public class CsQuestKindFishing : CsQuestKind
{
    bool m_bOnWay;

    public CsQuestKindFishing()
        : base(EnQuestType.Fishing, EnAutoStateType.Fishing, Color.Of(175, 213, 122)) =>
        CsGameEventToUI.Instance.EventAutoStop += _ => End(this);

    static CsFishingQuestManager Manager => CsFishingQuestManager.Instance;

    public override IEnumerable<CsQuestEntry> Running => []; // the catch has a panel of its own
    public override bool IsOfPlace => true; // from the guild's island, the hero sails to the water on his own
    public override bool Auto => m_bOnWay;

    public override string? WhyNot =>
        Manager.BaitItemId != 0 ? null
        : !Manager.IsBaitAllowed ? Text("A46_TXT_02002")
        : Manager.BestBait == 0 ? Text("A46_TXT_02003")
        : null;

    public override void Start(int nParam)
    {
        Manager.FishingNpcAutoMove();
        if (!GoTo.HasSetOut(AutoState))
            return;
        m_bOnWay = true;
        OnStart();
    }

    public override void Stop(object objCaller)
    {
        CsGameEventToIngame.Instance.OnEventAutoStop(EnAutoStateType.Move);
        End(objCaller);
    }

    void End(object objCaller)
    {
        if (!m_bOnWay)
            return;
        m_bOnWay = false;
        OnStop(objCaller);
    }
}
