/*
 * Turns the state of a quest manager into what the board, the NPC and automatic play need for a
 * quest with one NPC abroad. The manager's State drives it: there is an entry unless it is None,
 * and Executed and Completed both count as done. The pick layer adds a decision in between: when
 * the work finishes, the player either hears that the find is the best or, during automatic play,
 * is asked about it, and the answer resumes the play. The closed classes at the end supply the
 * enum values, text keys and game data.
 */
namespace Mrvn;

/// <summary>The nation's quests that lead to an NPC abroad and back.</summary>
public abstract class CsQuestKindAbroad<TManager>(EnQuestType enType, EnAutoStateType enAutoState)
    : CsQuestKind<TManager>(enType, enAutoState, Color.Of(254, 148, 0))
    where TManager : CsAbroadQuestManager, new()
{
    static CsAbroadQuest Quest => Manager.Quest;
    /// <summary>
    /// Executed is enough to bring the quest home. Completed differs only in putting the entry
    /// first and, for picks, in leaving nothing to decide.
    /// </summary>
    static bool IsDone => Manager.State is EnAbroadState.Executed or EnAbroadState.Completed;

    public override IEnumerable<CsQuestEntry> Running => Manager.State == EnAbroadState.None || Quest is not { } quest ? [] :
    [
        new(0, Text("A38_TXT_01008", quest.Title), IsDone ? string.Format(quest.CompletionText, quest.QuestNpc?.Name) : quest.Goal)
        {
            Description = quest.Description,
            Done = IsDone,
            ComesFirst = Manager.State == EnAbroadState.Completed,
            Rewards = quest.Rewards,
        },
    ];

    /// <summary>
    /// Done is tested before IsOffered, so a finished quest is taken back even if the manager still
    /// offers one.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        Quest.QuestNpc?.NpcId != nNpcId ? EnQuestRole.None
        : IsDone ? EnQuestRole.TakesBack
        : Manager.IsOffered ? EnQuestRole.Gives
        : EnQuestRole.None;

    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.Gives => new([new(nNpcId, Quest.StartDialogue)], Quest.Rewards, Manager.Accept) { Title = Quest.Title },
        EnQuestRole.TakesBack => new([new(nNpcId, Quest.CompletionDialogue)], Quest.Rewards, Manager.Complete)
        {
            Title = Quest.Title,
            Done = true,
        },
        _ => null,
    };

    /// <summary>
    /// The level is given as the reason only while nothing is running; a quest under way yields
    /// null even if it is no longer offered.
    /// </summary>
    public override string? WhyNot => Manager.IsUsedUp ? Text("PUBLIC_TXT_TOMORROW")
        : Manager.State == EnAbroadState.None && !Manager.IsOffered ? Text("PUBLIC_REQ_LEVEL", Quest.RequiredHeroLevel)
        : null;
}

/// <summary>Quests where the find may be poor: the player then decides whether to look for a better one or to bring it home.</summary>
public abstract class CsQuestKindPick<TManager> : CsQuestKindAbroad<TManager> where TManager : CsPickQuestManager, new()
{
    /// <summary>How long the find is shown before the player is asked about it.</summary>
    const float c_flShow = 1.2f;

    readonly string m_strQuestion, m_strBest;

    protected CsQuestKindPick(EnQuestType enType, EnAutoStateType enAutoState, string strQuestion, string strBest)
        : base(enType, enAutoState)
    {
        (m_strQuestion, m_strBest) = (strQuestion, strBest);
        Manager.EventWorkFinished += OnPicked;
    }

    void OnPicked()
    {
        // Completed means that the find can't be bettered, so there is nothing to ask.
        if (Manager.State == EnAbroadState.Completed)
            Hub.OnEventToastMessage(EnToastType.Normal, Text(m_strBest));
        else if (Manager.Auto)
        {
            // The play has to stop first, because IsUndecided is false while the manager is on
            // automatic.
            Manager.StopAutoPlay(this);
            CsTimer.Once(c_flShow, () => CsPanelModal.AskWhenFree(this, IsUndecided, () => Start(0)), owner: this);
        }
    }

    static bool IsUndecided() => Manager.State == EnAbroadState.Executed && !Manager.Auto;

    public override void Start(int nParam)
    {
        // Only an Executed quest leaves a choice. In the other states, Completed included, this is
        // an ordinary start.
        if (Manager.State != EnAbroadState.Executed)
        {
            base.Start(nParam);
            return;
        }
        CsTimer.CancelAll(this); // the player was faster
        var strQuestion = Text(m_strQuestion, Manager.PickedGrade, CsPickQuestManager.BestGrade, Manager.PickCount);
        Hub.OnEventConfirm(strQuestion, Text("A49_BTN_00002"), () => GoOn(false), Text("A49_BTN_00001"), () => GoOn(true), true);
        CsPanelModal.EscapeOnlyCloses();
    }

    static void GoOn(bool bKeep)
    {
        // Set before the play starts, so that the run already follows the answer: true brings the
        // find home, false looks for a better one.
        Manager.LowPickComplete = bKeep;
        Manager.StartAutoPlay();
    }
}

public class CsQuestKindMysteryBox : CsQuestKindPick<CsMysteryBoxQuestManager>
{
    public CsQuestKindMysteryBox() : base(EnQuestType.MysteryBox, EnAutoStateType.MysteryBox, "A51_TXT_00001", "A51_TXT_00003") =>
        Manager.EventMysteryBoxQuestComplete += CheerUp;

    public override bool Exists => CsGameData.Instance.MysteryBoxQuest != null;
}

public class CsQuestKindSecretLetter : CsQuestKindPick<CsSecretLetterQuestManager>
{
    public CsQuestKindSecretLetter() : base(EnQuestType.SecretLetter, EnAutoStateType.SecretLetter, "A49_TXT_00001", "A49_TXT_00003") =>
        Manager.EventSecretLetterQuestComplete += CheerUp;

    public override bool Exists => CsGameData.Instance.SecretLetterQuest != null;
}

public class CsQuestKindDimensionRaid : CsQuestKindAbroad<CsDimensionRaidQuestManager>
{
    public CsQuestKindDimensionRaid() : base(EnQuestType.DimensionRaid, EnAutoStateType.DimensionRaid) =>
        Manager.EventDimensionRaidQuestComplete += CheerUp;

    public override bool Exists => CsGameData.Instance.DimensionRaidQuest != null;
}
