namespace Mrvn;

// One entry for each quest that the hero is on.
public partial class CsPanelQuest
{
    readonly Dictionary<(EnQuestType Type, int Param), (Node Node, CsQuestEntry Entry)> m_dicEntry = [];
    readonly CsSimpleTimer m_timer = new(1);
    Node m_trContent;
    Template? m_goQuestPanel;

    IEnumerator<Wait> LoadQuestPanel()
    {
        var request = UI.LoadAssetAsync<Template>("GUI/MainUI/QuestPanel");
        yield return Wait.For(request);
        m_goQuestPanel = request.asset;
        Kinds.All.ForEach(OnEventQuestChanged);
    }

    void OnEventQuestChanged(CsQuestKind kind)
    {
        if (m_goQuestPanel == null || Data.MyHeroInfo == null)
            return;
        if (kind.Auto)
            AutoCancelButtonOpen(kind.AutoState);
        else
            DisplayOffAutoCancel(kind.AutoState);
        UpdateQuestPanel(kind);
        DisplayMainQuestArrow();
    }

    void UpdateQuestPanel(CsQuestKind kind)
    {
        var running = kind.Running.ToList();
        if (m_dicEntry.Any(shown => shown.Key.Type == kind.Type && shown.Value.Entry.Done && !running.Exists(entry => entry.Done && entry.Param == shown.Key.Param)))
            UI.PlayUISound(EnUISoundType.QuestComplete);
        foreach (var (key, shown) in m_dicEntry.Where(shown => shown.Key.Type == kind.Type && !running.Exists(entry => entry.Param == shown.Key.Param)).ToArray())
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
        UI.SetText(node.Get("TextTarget"), entry.Target, false);
        UI.SetText(node.Get("TextTime"), TimeText(entry.Time ?? 0), false);
        node.Get("TextTime").Active = node.Get("ImageTime").Active = entry.Time > 0;
        node.Get("ImageComplete").Active = node.Get("QuestRenewal").Active = entry.Done;
        node.Get<Toggle>().SetSilently(kind.IsPlayed(entry.Param));
    }

    Node Create(CsQuestKind kind, int nParam)
    {
        var node = m_goQuestPanel!.Create(m_trContent, nParam == 0 ? kind.Type.ToString() : $"{kind.Type}{nParam}");
        node.Get<Label>("TextTitle").Color = kind.Color;
        node.Get<Toggle>().Changed.Set(bOn => OnValueChangedQuest(kind, nParam, bOn));
        return node;
    }

    void OnValueChangedQuest(CsQuestKind kind, int nParam, bool bOn)
    {
        if (bOn)
        {
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            kind.Start(nParam);
        }
        else
            kind.Stop(this);
        UpdateQuestPanel(kind);
    }

    /// <summary>The story, then what is done, then the others by kind.</summary>
    void Sort()
    {
        foreach (var (i, shown) in m_dicEntry.OrderBy(shown => shown.Key.Type != EnQuestType.MainQuest && !shown.Value.Entry.Done).ThenBy(shown => shown.Key).Index())
            shown.Value.Node.Order = i;
    }

    /// <summary>Whole hours are not cut.</summary>
    static string TimeText(float flSeconds) => TimeSpan.FromSeconds(flSeconds) is var time && time.TotalHours < 1
        ? Text("INPUT_TIME", time.Minutes.ToString("00"), time.Seconds.ToString("00"))
        : Text("INPUT_TIME_2", (int)time.TotalHours, time.Minutes.ToString("00"), time.Seconds.ToString("00"));

    public override void OnUpdate(float flTime)
    {
        if (m_timer.CheckSetTimer())
            foreach (var enType in m_dicEntry.Where(shown => shown.Value.Entry.Time != null).Select(shown => shown.Key.Type).Distinct().ToArray())
                UpdateQuestPanel(Kinds.Get(enType));
    }
}
