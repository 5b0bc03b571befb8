namespace Mrvn;

// One entry for each active quest.
public partial class CsPanelQuest
{
    readonly Dictionary<(EnQuestType Type, int Param), (Node Node, CsQuestEntry Entry)> m_dicEntry = [];
    readonly HashSet<(EnQuestType, int)> m_setTapped = [];

    /// <summary>Kinds whose entries say in words that they are completed.</summary>
    static readonly HashSet<EnQuestType> s_setUnmarked =
        [EnQuestType.ThreatOfFarm, EnQuestType.BountyHunter, EnQuestType.GuildFarm, EnQuestType.GuildHunting];

    /// <summary>The quests as they last were, including those that the player has hidden here: they end like any other.</summary>
    readonly Dictionary<EnQuestType, List<CsQuestEntry>> m_dicRunning = [];

    readonly CsSimpleTimer m_timer = new(1);
    Node m_trContent;
    Template? m_goQuestPanel;

    ScrollView QuestView => Get<ScrollView>("QuestPartyPanel/Quest/Scroll View");

    IEnumerator<Wait> LoadQuestPanel()
    {
        var request = UI.LoadAssetAsync<Template>("GUI/MainUI/QuestPanel");
        yield return Wait.For(request);
        m_goQuestPanel = request.asset;
        DrawAll();
    }

    void DrawAll() => Kinds.All.ForEach(OnEventQuestChanged);

    void OnEventQuestChanged(CsQuestKind kind)
    {
        if (m_goQuestPanel == null || Data.MyHeroInfo == null)
            return;
        if (IsOn(kind))
        {
            if (m_enAutoStateType != kind.AutoState || m_enShown == EnAutoStateType.None)
                AutoCancelButtonOpen(kind.AutoState);
        }
        else
            DisplayOffAutoCancel(kind.AutoState);
        UpdateQuestPanel(kind);
        DisplayMainQuestArrow();
    }

    /// <summary>
    /// Some quests are only shown in certain places. After a lost connection, a hero leaves a dungeon without any other event.
    /// </summary>
    void OnEventSceneLoadComplete(bool bChangeScene)
    {
        ShowPanels();
        DrawAll();
    }

    void UpdateQuestPanel(CsQuestKind kind)
    {
        var all = kind.Running.ToList();
        var running = all.FindAll(entry => kind.IsOfPlace && entry.IsOnBoard && CsQuestDisplay.IsShown(kind.Type, entry.Param));
        if (all.Count == 0)
            CsQuestDisplay.Reset(kind.Type, 0);
        m_dicRunning[kind.Type] = all;
        foreach (
            var (key, shown) in m_dicEntry
                .Where(shown => shown.Key.Type == kind.Type && !running.Exists(entry => entry.Param == shown.Key.Param))
                .ToArray()
        )
        {
            shown.Node.Destroy();
            m_dicEntry.Remove(key);
        }
        foreach (var entry in running)
            Draw(kind, entry);
        Sort();
    }

    void Draw(CsQuestKind kind, CsQuestEntry entry)
    {
        var node = m_dicEntry.TryGetValue((kind.Type, entry.Param), out var shown) ? shown.Node : Create(kind, entry.Param);
        m_dicEntry[(kind.Type, entry.Param)] = (node, entry);
        UI.SetText(node.Get("TextTitle"), entry.Title, false);
        UI.SetText(
            node.Get("TextTarget"),
            entry.Invitation != null && !m_setTapped.Contains((kind.Type, entry.Param)) ? entry.Invitation : entry.Target,
            false
        );
        UI.SetText(node.Get("TextTime"), Times.Clock(entry.Time ?? 0), false);
        node.Get("TextTime").Active = node.Get("ImageTime").Active = entry.Time > 0;
        node.Get("ImageComplete").Active = entry.Done && !s_setUnmarked.Contains(kind.Type);
        node.Get("QuestRenewal").Active = kind.Type == EnQuestType.MainQuest && MainQuests.IsExecuted;
        node.Get<Toggle>().SetSilently(kind.IsPlayed(entry.Param));
    }

    Node Create(CsQuestKind kind, int nParam)
    {
        var node = m_goQuestPanel!.Create(m_trContent, nParam == 0 ? kind.Type.ToString() : $"{kind.Type}{nParam}");
        node.Get<Label>("TextTitle").Color = kind.Color;
        if (kind.TimeColor is { } color)
            node.Get<Label>("TextTime").Color = node.Get<Image>("ImageTime").Color = color;
        node.Get<Toggle>().Changed.Set(bOn => OnValueChangedQuest(kind, nParam, bOn));
        return node;
    }

    void OnValueChangedQuest(CsQuestKind kind, int nParam, bool bOn)
    {
        ToUI.OnEventJoystickReset(); // a player who is still steering the hero would take over again at once
        if (bOn)
        {
            m_setTapped.Add((kind.Type, nParam));
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            kind.Start(nParam);
        }
        else
            kind.Stop(this);
        if (!bOn && UI.AutoStateType != EnAutoStateType.None && !Kinds.All.Exists(other => other.Auto))
            GoOn(kind, nParam);
        UpdateQuestPanel(kind);
    }

    /// <summary>
    /// Tapping a quest that is already being played restarts it instead of stopping it (there is a button for that), and for the main quest
    /// also shows what to do.
    /// </summary>
    static void GoOn(CsQuestKind kind, int nParam)
    {
        kind.Start(nParam);
        if (kind.Type == EnQuestType.MainQuest && kind.Auto)
            Hub.OnEventToastMessage(EnToastType.Normal, Text(!ToIngame.OnEventCheckQuestAreaInHero() ? "PUBLIC_MQMOVE"
                : MainQuests.MainQuestState == EnMainQuestState.Accepted ? $"PUBLIC_MQGUIDE_{(int)MainQuests.MainQuest!.MainQuestType}"
                : "PUBLIC_MQGUIDE_0"
            )
        );
    }

    /// <summary>A quest may be completed just by time running out, which raises no event.</summary>
    void CountDown(CsQuestKind kind)
    {
        if (kind.Running.Any(entry => m_dicRunning[kind.Type].Exists(before => before.Param == entry.Param && before.Done != entry.Done)))
            kind.OnChange();
        else
            UpdateQuestPanel(kind);
    }

    /// <summary>The player has shown or hidden a quest on the board. Hidden quests are no longer played automatically.</summary>
    void OnEventDisplayQuestPanel(EnQuestType enQuestType, bool bIsOn, int nParam)
    {
        CsQuestDisplay.Set(enQuestType, nParam, bIsOn);
        if (Kinds.All.Find(kind => kind.Type == enQuestType) is not { } kind)
            return;
        if (!bIsOn && kind.IsPlayed(nParam))
            kind.Stop(this);
        if (m_goQuestPanel != null)
            UpdateQuestPanel(kind);
    }

    /// <summary>The class trial first, then the main quest and completed quests, then the others by kind.</summary>
    void Sort()
    {
        foreach (
            var (i, shown) in m_dicEntry
                .OrderBy(shown =>
                    shown.Key.Type switch
                    {
                        EnQuestType.JobChange => 0,
                        EnQuestType.MainQuest => 1,
                        _ => shown.Value.Entry.ComesFirst ? 2 : 3,
                    }
                )
                .ThenBy(shown => shown.Key)
                .Index()
        )
            shown.Value.Node.Order = i;
    }

    public override void OnUpdate(float flTime)
    {
        if (!m_timer.CheckSetTimer())
            return;
        foreach (var (enType, _) in m_dicRunning.Where(kind => kind.Value.Exists(entry => entry.Time != null)).ToArray())
            CountDown(Kinds.Get(enType));
        if (m_buttonPartyCall.Node.Active)
            UpdatePartyCall();
    }
}
