namespace Mrvn;

/// <summary>
/// All kinds of quests. Anything that shows quests iterates over these and listens here. To add a kind, just add a class.
/// </summary>
public class CsQuestKinds
{
    static readonly Type[] s_aType =
    [
        .. typeof(CsQuestKind).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(CsQuestKind)) && !type.IsAbstract),
    ];

    static readonly EnQuestType[] s_aMarked =
    [
        EnQuestType.MainQuest, EnQuestType.SecretLetter, EnQuestType.MysteryBox, EnQuestType.DimensionRaid, EnQuestType.SupplySupport,
        EnQuestType.ThreatOfFarm, EnQuestType.TrueHero, EnQuestType.HolyWar, EnQuestType.SubQuest, EnQuestType.Biography,
        EnQuestType.CreatureFarm, EnQuestType.JobChange,
    ];

    readonly SortedList<EnQuestType, CsQuestKind> m_listKind = [];

    public static CsQuestKinds Instance => CsSingleton<CsQuestKinds>.GetInstance();

    /// <summary>Something about the quests of this kind may have changed.</summary>
    public event Delegate<CsQuestKind>? EventQuestChanged;

    public CsQuestKinds()
    {
        foreach (var type in s_aType)
            Add((CsQuestKind)Activator.CreateInstance(type)!);
        CsGameEventUIToUI.Instance.EventMyHeroLevelUp += () => All.ForEach(kind => kind.OnChange());
    }

    public void Add(CsQuestKind kind)
    {
        m_listKind.Add(kind.Type, kind);
        kind.EventChanged += () => EventQuestChanged?.Invoke(kind);
    }

    public List<CsQuestKind> All => [.. m_listKind.Values.Where(kind => kind.Exists)];

    public CsQuestKind Get(EnQuestType enType) => m_listKind[enType];

    /// <summary>The kind that the hero plays in this state, or null if there is none.</summary>
    public CsQuestKind? Find(EnAutoStateType enAutoState) => All.Find(kind => kind.AutoState == enAutoState);

    /// <summary>An NPC's role in the hero's quests; the first kind with one wins. Abroad, NPCs have none.</summary>
    public (CsQuestKind? Kind, EnQuestRole Role) RoleOf(int nNpcId) => First(All, kind => kind.RoleOf(nNpcId));

    /// <summary>The mark above an NPC's head. Only these kinds have marks; the first one with a mark wins.</summary>
    public (CsQuestKind? Kind, EnQuestRole Role) MarkOf(int nNpcId) =>
        First(s_aMarked.Select(Get).Where(kind => kind.Exists), kind => kind.MarkOf(nNpcId));

    static (CsQuestKind?, EnQuestRole) First(IEnumerable<CsQuestKind> kinds, Func<CsQuestKind, EnQuestRole> ask) =>
        CsGameData.Instance.MyHeroInfo is not { Nation: { } nation } hero
        || hero.InitEntranceLocationParam != nation.NationId && !CsGuildManager.IsOnIsland
            ? default
        : kinds.Select(kind => (kind, ask(kind))).FirstOrDefault(found => found.Item2 != EnQuestRole.None);

    /// <summary>
    /// The player has spoken to an NPC. If the NPC has several quests, the player chooses one, unless the hero is playing one of them.
    /// </summary>
    public void Talk(int nNpcId)
    {
        var kinds = All.FindAll(kind => kind.RoleOf(nNpcId) != EnQuestRole.None);
        if (kinds.Count > 1 && !kinds.Exists(kind => kind.Auto) && CsGameData.Instance.GetNpcInfo(nNpcId) is { } npc)
            CsGameEventUIToUI.Instance.OnEventNpcTalk(
                new(
                    nNpcId,
                    npc.Name,
                    npc.Dialogue ?? "",
                    [.. kinds.Select(kind => new CsNpcChoice(kind.TitleWith(nNpcId), () => kind.Talk(nNpcId)))]
                )
            );
        else
            (kinds.Find(kind => kind.Auto) ?? kinds.FirstOrDefault())?.Talk(nNpcId);
    }
}
