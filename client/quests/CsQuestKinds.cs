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
    public (CsQuestKind? Kind, EnQuestRole Role) RoleOf(int nNpcId) => First(kind => kind.RoleOf(nNpcId));

    public (CsQuestKind? Kind, EnQuestRole Role) MarkOf(int nNpcId) => First(kind => kind.MarkOf(nNpcId));

    (CsQuestKind?, EnQuestRole) First(Func<CsQuestKind, EnQuestRole> ask) =>
        CsGameData.Instance.MyHeroInfo is not { Nation: { } nation } hero
        || hero.InitEntranceLocationParam != nation.NationId && !CsGuildManager.IsOnIsland
            ? default
        : All.Select(kind => (kind, ask(kind))).FirstOrDefault(found => found.Item2 != EnQuestRole.None);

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
