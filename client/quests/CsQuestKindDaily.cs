namespace Mrvn;

/// <summary>
/// The daily quest of one slot. Each slot is a kind of its own: it has its own entry on the board, and the hero plays one of them at a
/// time.
/// </summary>
public abstract class CsQuestKindDaily : CsQuestKind
{
    readonly int m_nSlot;

    /// <summary>The last reported state: the hero may switch from one slot's quest to another's.</summary>
    bool m_bAutoTold;

    protected CsQuestKindDaily(int nSlot)
        : base(EnQuestType.DailyQuest01 + nSlot, EnAutoStateType.DailyQuest01 + nSlot, Color.Of(40, 183, 197))
    {
        m_nSlot = nSlot;
        Manager.EventStartAutoPlay += () =>
        {
            m_bAutoTold = false; // what was reported before a new login ended without an event
            Tell(Manager);
        };
        Manager.EventStopAutoPlay += Tell;
        Manager.EventChanged += () => Tell(Manager);
        Manager.EventDailyQuestComplete += (_, _, nDone) =>
        {
            if (nDone == m_nSlot)
                CheerUp();
        };
    }

    static CsDailyQuestManager Manager => CsDailyQuestManager.Instance;
    static CsDailyQuest Rule => CsGameData.Instance.DailyQuest!;

    /// <summary>The quest in this slot, once the hero has accepted it.</summary>
    CsHeroDailyQuest? Quest =>
        Manager.HeroDailyQuestList.ElementAtOrDefault(m_nSlot) is { IsAccepted: true, DailyQuestMission: not null } quest ? quest : null;

    void Tell(object objCaller)
    {
        var bBefore = m_bAutoTold;
        m_bAutoTold = Auto;
        if (m_bAutoTold == bBefore)
            OnChange();
        else if (m_bAutoTold)
            OnStart();
        else
            OnStop(objCaller);
    }

    public override IEnumerable<CsQuestEntry> Running => Quest is not { } quest ? [] :
    [
        new(0, string.Format(Rule.Title, quest.DailyQuestMission!.Title), quest.Completed ? Text("A101_TXT_00001") : TargetOf(quest))
        {
            Name = quest.DailyQuestMission.Title,
            Goal = TargetOf(quest),
            Description = quest.DailyQuestMission.TargetTitle,
            Done = quest.Completed,
            ComesFirst = quest.Completed,
            Time = quest.Completed ? null : 0, // it completes itself some day, so the board has to keep checking
            CanAbandon = true,
            Rewards = Rewards,
        },
    ];

    /// <summary>What to kill or gather, with the hero's progress.</summary>
    public static string TargetOf(CsHeroDailyQuest quest)
    {
        var mission = quest.DailyQuestMission!;
        var strTarget = mission.Type == (int)EnDailyQuestType.Monster ? mission.TargetMonster?.Name : mission.TargetContinentObject?.Name;
        return string.Format(mission.TargetContent, strTarget, quest.ProgressCount, mission.TargetCount);
    }

    static CsQuestRewards Rewards =>
        new((EnQuestReward.Exp, Rule.GetDailyQuestReward(CsGameData.Instance.MyHeroInfo!.Level)?.ExpReward?.Value ?? 0));

    public override bool Auto => Quest is { } quest && Manager.AutoHeroDailyQuest == quest;

    /// <summary>The reward of a completed quest is collected on its page.</summary>
    public override void Start(int nParam)
    {
        if (Quest is { Completed: true })
            Hub.OnEventPopupOpen(EnMainMenu.DailyQuest, EnSubMenu.DailyQuest, null);
        else if (Quest is { } quest)
            Manager.StartAutoPlay(quest.Id);
    }

    public override void Stop(object objCaller)
    {
        if (Auto)
            Manager.StopAutoPlay(objCaller);
    }

    public override void Abandon(int nParam)
    {
        if (Quest is { } quest)
            Manager.SendDailyQuestAbandon(quest.Id);
    }
}

public class CsQuestKindDaily01() : CsQuestKindDaily(0);
public class CsQuestKindDaily02() : CsQuestKindDaily(1);
public class CsQuestKindDaily03() : CsQuestKindDaily(2);
