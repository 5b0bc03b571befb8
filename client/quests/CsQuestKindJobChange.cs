/*
 * Leads the hero through a job change: offer, acceptance, target and hand-in. A quest with a list
 * of difficulties is accepted through Talk and Choose, one without through the dialogue of
 * TalkWith. The variant on the guild island needs a trip first: GoToIsland sets a flag and leaves,
 * and Arrive starts the quest once a scene has loaded and the hero turns out to be there. The
 * progress itself is kept by the manager.
 */
namespace Mrvn;

/// <summary>The quests for changing to another job. Some of them can be done with the guild's help or alone.</summary>
public class CsQuestKindJobChange : CsQuestKind<CsJobChangeManager>
{
    /// <summary>The hero is on its way to the guild island. The monster there doesn't wait, so the quest starts on arrival.</summary>
    bool m_bToIsland;

    public CsQuestKindJobChange() : base(EnQuestType.JobChange, EnAutoStateType.JobChange, Color.Of(171, 130, 255))
    {
        // A finished scene load is the sign of arrival; Arrive itself sorts out the loads that
        // have nothing to do with the trip.
        CsGameEventToUI.Instance.EventSceneLoadComplete += _ => Arrive();
        Manager.EventJobChangeQuestComplete += CheerUp;
    }

    /// <summary>
    /// An accepted quest hides an offered one, so there is at most one entry. An offered quest is
    /// listed too, pointing to its NPC, and carries an invitation if it is the hero's first.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running =>
        Manager.AcceptedQuest is { } quest ?
        [
            new(0, Text("A38_TXT_01001", quest.Title), TargetOf(quest))
            {
                Name = Text("A38_BTN_00002"),
                Description = quest.Title,
                Done = Manager.IsExecuted,
                Time = TimeLeft,
                Rewards = RewardsOf(quest),
            },
        ]
        : Manager.OfferedQuest is { } offered ?
        [
            new(0, Text(IsFirst ? "A153_TXT_00003" : "A38_BTN_00002"), Text("A12_TXT_01002", offered.QuestNpc?.Name))
            {
                Name = Text("A38_BTN_00002"),
                Invitation = IsFirst ? Text("A12_TXT_00001") : null,
                Description = offered.Title,
                Rewards = RewardsOf(offered),
            },
        ]
        : [];

    static bool IsFirst => Manager.HeroJobChangeQuest == null;

    /// <summary>
    /// After execution the target is the NPC. Before that, a continent object goes before a monster
    /// as the name in the text, followed by progress and count. HeroJobChangeQuest has to be set
    /// whenever a quest is accepted.
    /// </summary>
    static string TargetOf(CsJobChangeQuest quest) => Manager.IsExecuted ? Text("A12_TXT_01002", quest.QuestNpc?.Name)
        : string.Format(
            quest.TargetContent,
            quest.TargetContinentObject?.Name ?? quest.TargetMonster?.Name,
            Manager.HeroJobChangeQuest!.ProgressCount,
            quest.TargetCount
        );

    /// <summary>How long the monster stays.</summary>
    static float? TimeLeft =>
        !Manager.IsExecuted && Manager.HeroJobChangeQuest!.RemainingTime - Time.Real is > 0 and var flLeft ? flLeft : null;

    /// <summary>
    /// The only reward is an item; without one the list is empty.
    /// </summary>
    static CsQuestRewards RewardsOf(CsJobChangeQuest quest) =>
        new() { Things = quest.CompletionItemReward is { } reward ? [CsQuestRewards.Item(reward)] : [] };

    /// <summary>
    /// Taking back is checked before giving, so an NPC who could do both first receives the
    /// finished quest.
    /// </summary>
    public override EnQuestRole RoleOf(int nNpcId) =>
        Manager.IsExecuted && Manager.AcceptedQuest!.QuestNpc?.NpcId == nNpcId ? EnQuestRole.TakesBack
        : Manager.OfferedQuest?.QuestNpc?.NpcId == nNpcId ? EnQuestRole.Gives : EnQuestRole.None;

    /// <summary>
    /// Talk handles quests with difficulties itself, so an offer that comes here from there has
    /// none and is accepted with difficulty 0.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) => RoleOf(nNpcId) switch
    {
        EnQuestRole.Gives when Manager.OfferedQuest is { } quest => new([new(nNpcId, quest.StartDialogue)], RewardsOf(quest), () =>
            Manager.SendJobChangeQuestAccept(quest.QuestNo, 0)
        )
        {
            Title = quest.Title,
        },
        EnQuestRole.TakesBack when Manager.AcceptedQuest is { } quest => new(
            [new(nNpcId, quest.CompletionDialogue)],
            RewardsOf(quest),
            Complete
        )
        {
            Title = quest.Title,
            Done = true,
        },
        _ => null,
    };

    static void Complete() => Manager.SendJobChangeQuestComplete(Manager.HeroJobChangeQuest!.InstanceId);

    // Difficulty

    public override void Talk(int nNpcId)
    {
        // An empty or missing list of difficulties fails the pattern and leads to the ordinary
        // dialogue. AsEnumerable is needed because the list's own Reverse would turn the manager's
        // list around in place and return nothing; this way only the choices are shown last to
        // first.
        if (
            RoleOf(nNpcId) == EnQuestRole.Gives
            && Manager.OfferedQuest is { QuestNpc: { } npc, JobChangeQuestDifficultyList: { Count: > 0 } difficulties } quest
        )
            Hub.OnEventNpcTalk(
                new(
                    nNpcId,
                    npc.Name,
                    quest.StartDialogue,
                    [
                        .. difficulties
                            .AsEnumerable()
                            .Reverse()
                            .Select(difficulty => new CsNpcChoice(difficulty.Name, () => Choose(difficulty))),
                    ]
                )
                {
                    Kind = this,
                }
            );
        else
            base.Talk(nNpcId);
    }

    /// <summary>
    /// The easy variant takes place on the guild island. A hero without a guild is shown where to find one, and can still choose the other
    /// variant.
    /// </summary>
    bool Choose(CsJobChangeQuestDifficulty difficulty)
    {
        // Nothing is sent in this case, so the quest stays on offer. Confirming opens the guild
        // menu.
        if (difficulty.IsTargetPlaceGuildTerritory && CsGuildManager.Instance.Guild == null)
        {
            Hub.OnEventConfirm(
                Text("A153_TXT_00001"),
                Text("A153_TXT_00002"),
                () => Hub.OnEventPopupOpen(EnMainMenu.Guild, EnSubMenu.GuildMember, null),
                Text("PUBLIC_BTN_YES"),
                null,
                true
            );
            return false;
        }
        // The request goes out before the trip, because Arrive only begins if the quest is
        // accepted by then. If it isn't, the hero reaches the island and nothing starts.
        Manager.SendJobChangeQuestAccept(difficulty.QuestNo, difficulty.Difficulty);
        if (difficulty.IsTargetPlaceGuildTerritory)
            GoToIsland();
        return true;
    }

    /// <summary>The quest takes place on the guild island.</summary>
    public static bool IsOnIsland => Manager.AcceptedQuest is { } quest && !Manager.IsExecuted
        && quest.JobChangeQuestDifficultyList.Exists(difficulty =>
            difficulty.IsTargetPlaceGuildTerritory && difficulty.Difficulty == Manager.HeroJobChangeQuest!.Difficulty
        );

    public override void Start(int nParam)
    {
        // The first IsOnIsland tells where the quest takes place, the one of CsGuildManager where
        // the hero is. Only a hero who is elsewhere has to travel; one already there starts at
        // once.
        if (IsOnIsland && !CsGuildManager.IsOnIsland)
            GoToIsland();
        else
            base.Start(nParam);
    }

    void GoToIsland()
    {
        // Set before leaving, since Arrive reads it when the next scene has loaded.
        m_bToIsland = true;
        Stop(this); // the hero can't walk there
        GoTo.GuildIsland(EnAutoStateType.JobChange);
    }

    void Arrive()
    {
        // The flag is read first and then cleared after whatever scene was loaded, so a trip that
        // ends elsewhere is forgotten and a later visit to the island doesn't start the quest
        // unasked.
        var bBegin = m_bToIsland && IsOnIsland && CsGuildManager.IsOnIsland;
        m_bToIsland = false;
        if (bBegin)
            base.Start(0);
    }
}
